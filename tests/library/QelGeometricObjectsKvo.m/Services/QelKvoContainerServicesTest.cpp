/*
 * Creates, saves, loads, duplicates and closes containers through the public functions and through
 * QelKvoDebug, and checks the answers, error codes and messages. The fixture owns one factory and
 * a file path that belongs to this process. Data goes from the factory into a file or a stream and
 * back into a second factory, where objects are found again by tag. When a test ends, the fixture
 * closes its factory, removes the file and then looks for containers left open, so a leak in a
 * test body fails that test.
 */
#include "platform/interfaces/QelKvoContainerServices.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <limits>
#include <memory>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCompareGeometry.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelRootSharedDataKvo.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/stream/QelKvoStream.h"

namespace {

// The literal doesn't fit into a signed int, so the cast gives the negative value -2147467259 that
// the functions return.
constexpr int kFailure = static_cast<int>(0x80004005u);

class QelKvoContainerServicesTest : public testing::Test {
 protected:
  ~QelKvoContainerServicesTest() override {
    // The factory has to go first, or the scan below would find the fixture's own container.
    // Removing the file does no harm in tests that never wrote one.
    factory.reset();
    std::filesystem::remove(path);
    EXPECT_EQ(QelKvoContainer::Scan(nullptr), nullptr) << "a container is left";
  }
  // Catches what is written to channel 2 while closing and puts the former output back before the
  // local one ends. Calls may nest, as in a callback: the inner call then restores the outer one's
  // output.
  int Close(QelGeoFactory* closed) {  // and keeps the messages
    QelKvoOutput output(3);
    QelKvoOutput* const previous = QelKvoOutput::Redirect(2, &output);
    const int result = QelCloseKvoContainer(closed);
    QelKvoOutput::Redirect(2, previous);
    messages = output.GetText();
    return result;
  }

  // Each test is a process of its own, and all run side by side.
  const std::string path = testing::TempDir() + "QelKvoContainerServicesTest_" + std::to_string(::getpid());
  // A test that has closed this factory itself calls release(), so that it isn't closed once more
  // at the end.
  QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
  std::string messages;
};

TEST_F(QelKvoContainerServicesTest, APointSurvivesSavingAndLoading) {
  // The values are chosen to reveal lost precision: 0.1 has no exact binary form and 1e-300 is far
  // below the range of a float.
  QelCartesianPoint* const point = factory->CreateCartesianPoint(0.1, -2, 1e-300);
  ASSERT_EQ(QelSaveKvoContainer(factory.get(), path.c_str()), 0);
  int version = 0;
  const QelFactoryOwner loaded(QelLoadKvoContainer(path.c_str(), &version));
  EXPECT_EQ(version, QelCurrentStreamVersion);
  EXPECT_EQ(QelKvoDebug::Services()._GetLastStreamVersion(loaded.get()), QelCurrentStreamVersion);
  // Saving doesn't change the answer for the original. It still gives 999, as for a factory that
  // was never loaded.
  EXPECT_EQ(QelKvoDebug::Services()._GetLastStreamVersion(factory.get()), 999);
  auto* const again = QelCast<QelCartesianPoint>(loaded->FindObjectFromTag(point->GetTag()));
  ASSERT_NE(again, nullptr);

  QelSoftwareConfiguration* const configuration = QelCreateSoftwareConfiguration(1);
  QelCompareContext context(configuration, 0);
  configuration->Release();
  const std::unique_ptr<QelCompareGeometry> compare(QelCompareGeometry::CreateCompareGeometry(&context));
  compare->SetGeometries(point, again);
  compare->Run();
  EXPECT_EQ(compare->GetOutcome(), QelCompareSame);
  // Moves y by the smallest possible step, from -2 to about -2 + 2.2e-16. The comparison has to
  // notice even this, which shows that the earlier match was exact to the last bit.
  again->SetY(std::nextafter(-2, 0));
  compare->Run();
  EXPECT_EQ(compare->GetOutcome(), QelCompareDifferent);

  QelKvoOutput output(3);
  QelDump(point, output);
  EXPECT_EQ(output.GetText(),
            "  Dump Cartesian Point values :\n  _____________________________\n( x=0.1, y=-2, z=1e-300 )\n");
}

TEST_F(QelKvoContainerServicesTest, ModelValuesAreSavedAndLoaded) {
  // Neither the scale nor the unit is the one of the fixture's factory, so values that were lost
  // and replaced by those would be noticed.
  const QelFactoryOwner large(QelCreateKvoContainer(QelScaleLarge, 25.4));
  std::stringstream stream;
  ASSERT_EQ(QelKvoDebug::Services()._QelSaveKvoContainer(large.get(), stream, 999), 0);
  const QelFactoryOwner loaded(QelKvoDebug::Services()._QelLoadKvoContainer(stream, nullptr));
  EXPECT_EQ(loaded->GetUnit(), 25.4);
  EXPECT_EQ(loaded->GetScaleCategory(), QelScaleLarge);
  // Compares addresses, not values: both models have the same scale and have to share one
  // tolerance object.
  EXPECT_EQ(&loaded->GetToleranceObject(), &large->GetToleranceObject());
  EXPECT_EQ(loaded->GetResolution(), large->GetResolution());
}

TEST_F(QelKvoContainerServicesTest, DuplicatesKeepTagsAndModes) {
  factory->CreateCartesianPoint(1, 0, 0);
  // The helper comes from the implicit factory, so the copy holds one object of each mode. Both
  // are looked up by the tags of the original.
  QelIKvoObject* const helper = factory->GetImplicitGeoFactory()->CreateCartesianPoint(2, 0, 0);
  const QelFactoryOwner copy(QelDuplicateKvoContainer(factory.get()));
  const auto* const first = QelCast<QelCartesianPoint>(copy->FindObjectFromTag(1));
  const auto* const second = QelCast<QelCartesianPoint>(copy->FindObjectFromTag(helper->GetTag()));
  ASSERT_TRUE(first && second);
  EXPECT_EQ(first->GetX(), 1);
  EXPECT_TRUE(first->IsExplicit());
  EXPECT_EQ(second->GetX(), 2);
  EXPECT_FALSE(second->IsExplicit());
}

TEST_F(QelKvoContainerServicesTest, MissingPiecesAreAnswered) {
  std::ostringstream output;
  QelKvoStream closed;
  closed.Close();
  EXPECT_EQ(QelSaveKvoContainer(nullptr, path.c_str()), kFailure);
  EXPECT_EQ(QelSaveKvoContainer(factory.get(), nullptr), kFailure);
  EXPECT_EQ(QelSaveKvoContainer(factory.get(), closed), kFailure);
  EXPECT_EQ(QelKvoDebug::Services()._QelSaveKvoContainer(nullptr, output, 999), kFailure);
  // The casts pick the overload, as a bare nullptr would fit both the factory and the object
  // version.
  EXPECT_EQ(QelKvoDebug::Services()._WriteContainer(static_cast<QelGeoFactory*>(nullptr), path.c_str()),
            kFailure);
  EXPECT_EQ(QelKvoDebug::Services()._WriteContainer(static_cast<QelIKvoObject*>(nullptr), path.c_str()),
            kFailure);
  // A refused save leaves nothing behind, neither a file nor a single byte in the stream.
  EXPECT_FALSE(std::filesystem::exists(path));
  EXPECT_EQ(output.str(), "");
  EXPECT_EQ(QelDuplicateKvoContainer(nullptr), nullptr);
  EXPECT_EQ(QelKvoDebug::Services()._GetLastStreamVersion(nullptr), 999);
}

TEST_F(QelKvoContainerServicesTest, RefusesValuesThatNoModelCanHave) {
  // NaN needs its own case, because a test such as unit <= 0 is false for it and would let it
  // pass.
  for (const double unit : {0.0, -1.0, std::numeric_limits<double>::quiet_NaN()})
    EXPECT_EQ(ErrorCodeOf([&] { QelCreateKvoContainer(0, unit); }), 0x20008u) << unit;
  // Scale categories run from 0 to 2, so 3 is the first one past the end.
  EXPECT_EQ(ErrorCodeOf([] { QelCreateKvoContainer(3, 1.0); }), 0x20009u);
}

TEST_F(QelKvoContainerServicesTest, ClosingTellsWhyAFactoryStays) {
  // The factory object has to outlast its closing, since the test goes on calling it through this
  // pointer.
  const QelPtr<QelGeoFactory> held(factory.get());
  QelRootSharedDataKvo* const data = QelRootSharedDataKvo::GetSharedData(factory.get());
  int link = 0;
  // While a replay is attached, closing fails with a message and the factory stays usable. Setting
  // it back to null lets the next attempt succeed.
  data->SetReplay(&link);
  EXPECT_EQ(Close(factory.get()), kFailure);
  EXPECT_EQ(messages, " *** WARNING::QelCloseKvoContainer *** Factory Kept due to KvoReplay\n");
  data->SetReplay(nullptr);
  EXPECT_EQ(Close(factory.get()), 0);
  EXPECT_EQ(messages, "");
  EXPECT_THROW(held->CreateCartesianPoint(1, 2, 3), QelGeoObInError);
  // Closing again succeeds but leaves a warning. The release hands over ownership here, so the
  // fixture doesn't try a third time.
  EXPECT_EQ(Close(factory.release()), 0);
  EXPECT_EQ(messages, " *** BigWarning::QelCloseKvoContainer *** Already Closed\n");
  EXPECT_EQ(Close(nullptr), kFailure);
  EXPECT_EQ(messages, " *** BigWarning::QelCloseKvoContainer *** NULL Explicit implementation\n");
}

TEST_F(QelKvoContainerServicesTest, ACallbackCantCloseItsFactory) {
  QelCartesianPoint* const point = factory->CreateCartesianPoint(1, 2, 3);
  std::string told;
  // Tries to close the factory from inside its own callback. This fails during an ordinary event
  // such as a removal, and is answered with 0 when the event is the closing itself, which is
  // already under way.
  auto close = [&](int what) {
    EXPECT_EQ(Close(factory.get()), what == QelKvoClosed ? 0 : kFailure);
    told += messages;
  };
  QelKvoContainer::GetContainer(factory.get(), QelKvoExplicit)
      ->SetCallback(
          [](QelIKvoObject*, int what, void* context) { (*static_cast<decltype(close)*>(context))(what); },
          &close);
  // Triggers the first attempt, which has to fail without harming the removal. The closing in the
  // next line triggers the second, and the collected text proves that there was one message for
  // each.
  factory->Remove(point, 0);
  EXPECT_EQ(Close(factory.get()), 0);
  factory.release();
  EXPECT_EQ(told,
            " *** WARNING::QelCloseKvoContainer *** Factory Kept due to its callback\n"
            " *** BigWarning::QelCloseKvoContainer *** Already Closed\n");
}

TEST_F(QelKvoContainerServicesTest, ACallbackThatThrowsKeepsNothingOpen) {
  const QelPtr<QelGeoFactory> held(factory.get());
  QelKvoContainer::GetContainer(factory.get(), QelKvoExplicit)->SetCallback([](QelIKvoObject*, int, void*) {
    throw std::runtime_error("from the application");
  });
  // The exception from the callback must not leave this call, and the factory has to end up closed
  // all the same. The next line shows it by refusing a new point.
  factory.reset();
  EXPECT_THROW(held->CreateCartesianPoint(1, 2, 3), QelGeoObInError);
}

TEST_F(QelKvoContainerServicesTest, ManyFactoriesLeaveNothingBehind) {
  factory->CreateCartesianPoint(1, 2, 3);
  ASSERT_EQ(QelSaveKvoContainer(factory.get(), path.c_str()), 0);
  factory.reset();
  // Cuts off the last byte, so loading gets almost to the end before it fails. By then a container
  // is already in the making and has to be cleaned up.
  std::filesystem::resize_file(path, std::filesystem::file_size(path) - 1);
  for (int i = 0; i < 1000; ++i) {
    const QelFactoryOwner other(QelCreateKvoContainer(i % 3, 1.0));
    other->CreateCartesianPoint(i, 0, 0);
    // Every tenth round also loads the damaged file, which makes 100 failed loads among 1000
    // factories. The fixture's final scan finds any container that one of them left open.
    if (i % 10 != 0) continue;
    EXPECT_THROW(QelLoadKvoContainer(path.c_str()), QelKvoStreamError);
  }
}

TEST_F(QelKvoContainerServicesTest, SizesOfObjectsInAStream) {
  QelCartesianPoint* const a = factory->CreateCartesianPoint(1, 2, 3);
  QelCartesianPoint* const b = factory->CreateCartesianPoint(1, 2, 3);
  struct Case {
    std::vector<QelIKvoObject*> objects;
    std::uint64_t size;
  };
  // A point takes 68 bytes. One that is listed twice counts once, two equal but separate points
  // count as 136, and null entries are skipped. A list of nothing but nulls gives the largest
  // 64-bit value, while an empty list gives 0.
  for (const Case& c : {Case{{}, 0},
                        {{a}, 68},
                        {{a, a}, 68},
                        {{a, b}, 136},
                        {{a, nullptr}, 68},
                        {{nullptr, nullptr, nullptr}, ~std::uint64_t{0}}}) {
    QelListPtrQelIKvoObject list;
    for (QelIKvoObject* const object : c.objects) list.Append(object);
    EXPECT_EQ(QelKvoDebug::Services()._GetCumulatedStreamSize(list), c.size) << c.objects.size();
  }
}

TEST_F(QelKvoContainerServicesTest, SingleObjectsAreStreamedOnce) {
  QelCartesianPoint* const point = factory->CreateCartesianPoint(1, 2, 3);
  factory->CreateCartesianPoint(4, 5, 6);
  QelKvoStream stream(0, 11, 0);
  QelKvoDebug::Services()._StreamObject(point, stream);
  const std::size_t length = stream.GetLength();
  // The stream remembers what it holds, so the second call adds no bytes.
  QelKvoDebug::Services()._StreamObject(point, stream);
  EXPECT_EQ(stream.GetLength(), length);
  stream.Close();

  // Writes a container for this one object. The second point isn't needed by it, so the loaded
  // model has a count of 1.
  ASSERT_EQ(QelKvoDebug::Services()._WriteContainer(point, path.c_str()), 0);
  const QelFactoryOwner loaded(QelLoadKvoContainer(path.c_str()));
  EXPECT_EQ(QelKvoContainer::GetContainer(loaded.get(), QelKvoOrdinary)->GetObjectCount(), 1u);
}

TEST_F(QelKvoContainerServicesTest, IncrementalSaves) {
  // Answers the former mode and stores the given one: 1 at the start, then the 0 just stored, then
  // 1. The mode thus ends as it began.
  EXPECT_EQ(QelKvoDebug::Services()._GetIncrementalStreamTestMode(0), 1);
  EXPECT_EQ(QelKvoDebug::Services()._GetIncrementalStreamTestMode(1), 0);
  EXPECT_EQ(QelKvoDebug::Services()._GetIncrementalStreamTestMode(1), 1);
  EXPECT_EQ(QelKvoDebug::IsIncrementalStreamActivated(), 0);
  QelKvoDebug::Services()._SetIncrementalStreamActivated();
  // The setter has no effect on this answer, which stays 0. The save below works nevertheless.
  EXPECT_EQ(QelKvoDebug::IsIncrementalStreamActivated(), 0);

  factory->CreateCartesianPoint(1, 2, 3);
  QelKvoStream stream(0, 11, 0);
  EXPECT_EQ(QelKvoDebug::Services()._KvoIncrementalSaveContainer(factory.get(), stream, 999, 0), 0);
  // The incremental save leaves a mark in the factory's shared data.
  EXPECT_TRUE(
      QelRootSharedDataKvo::GetSharedData(factory.get())->GetIncrementalData()->HasBeenSavedIncrementally());
  EXPECT_EQ(QelKvoDebug::Services()._CheckIncrementalStream(factory.get(), nullptr), 0);
  EXPECT_EQ(QelKvoDebug::Services()._CheckIncrementalStream(nullptr, nullptr), kFailure);
}

}  // namespace
