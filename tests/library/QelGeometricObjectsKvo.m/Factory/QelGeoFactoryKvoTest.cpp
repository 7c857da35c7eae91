/*
 * Checks how the factory looks after its objects: tags, removal, undoing a failed creation, and
 * the counts that keep it alive. Its explicit and implicit handles work on one store with one
 * series of tags. Objects that others stand on outlive their removal until the last user is gone,
 * and a creation that fails leaves neither an object nor, when its arguments were refused, a gap
 * in the tags. The last tests follow the reference counts, including a factory made without a
 * container, which gets one when it first creates something.
 */
#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"

#include <gtest/gtest.h>

#include <limits>
#include <stdexcept>
#include <string>
#include <vector>

#include "library/QelClassTest.h"
#include "platform/framework/QelTestReports.h"
#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelInterfaceIdentifiers.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTestSupport.h"

namespace {

using QelGeoFactoryKvoTest = QelClassTest;

// Each handle finds and removes the object the other one made. The handles differ just in the kind
// they create, explicit or not.
TEST_F(QelGeoFactoryKvoTest, BothHandlesServeOneStore) {
  QelGeoFactory* const explicitFactory = factory->GetExplicitGeoFactory();
  QelGeoFactory* const ordinaryFactory = factory->GetImplicitGeoFactory();
  EXPECT_EQ(explicitFactory, factory->GetExplicitGeoFactory());
  ASSERT_NE(explicitFactory, ordinaryFactory);
  QelCartesianPoint* const first = explicitFactory->CreateCartesianPoint(1, 0, 0);
  QelCartesianPoint* const second = ordinaryFactory->CreateCartesianPoint(2, 0, 0);
  EXPECT_TRUE(first->IsExplicit());
  EXPECT_FALSE(second->IsExplicit());
  EXPECT_EQ(first->GetTag(), 1u);
  EXPECT_EQ(second->GetTag(), 2u);
  EXPECT_EQ(ordinaryFactory->FindObjectFromTag(1), first);
  EXPECT_EQ(explicitFactory->FindObjectFromTag(2), second);
  ordinaryFactory->Remove(first, QelRemoveAlone);
  explicitFactory->Remove(second, QelRemoveAlone);
  EXPECT_EQ(GetCount(), 0u);
}

TEST_F(QelGeoFactoryKvoTest, RemovesNothingButItsOwnObjects) {
  const QelFactoryOwner other(QelCreateKvoContainer(0, 1.0));
  QelCartesianPoint* const foreign = other->CreateCartesianPoint(1, 2, 3);
  // Has to exist before the removal, so that it hears the report. Removing a foreign object
  // reports and returns; it doesn't throw.
  const QelTestReports reports;
  factory->Remove(foreign, QelRemoveAlone);
  EXPECT_EQ(reports.GetTexts(), std::vector<std::string>{"Remove: the object belongs to another model"});
  // Null and the factory itself are passed over. What matters is that the factory can still create
  // a point afterwards.
  factory->Remove(static_cast<QelIKvoObject*>(nullptr), QelRemoveAlone);
  factory->Remove(factory.get(), QelRemoveAlone);
  EXPECT_EQ(foreign->GetX(), 1);
  EXPECT_NE(factory->CreateCartesianPoint(1, 2, 3), nullptr);
}

TEST_F(QelGeoFactoryKvoTest, RemovedSupportsStayUntilTheirLastUserGoes) {
  // Draws a line at height i on the plane, so the height read back tells whether the plane can
  // still be evaluated.
  const auto draw = [](QelGeoFactory* made, int i, QelPlane* plane) {
    return made->CreatePLine(QelSurParam(0, i, nullptr), QelSurParam(1, i, nullptr), plane);
  };
  for (QelGeoFactory* const made : {factory->GetExplicitGeoFactory(), factory->GetImplicitGeoFactory()}) {
    // These pointers hold on to the objects after they have left the model, so that IsNull can
    // still be asked of them.
    const QelPtr<QelPlane> plane(made->CreatePlane(QelMathPlane()));
    const QelPtr<QelPLine> line(draw(made, 1, plane.Get()));
    made->Remove(plane.Get(), QelRemoveAlone);
    // The plane has been removed, yet the line still gets its height of 1 from it.
    EXPECT_EQ(line->EvalPoint(line->GetStartLimit()).GetY(), 1);
    made->Remove(line.Get(), QelRemoveAlone);
    EXPECT_TRUE(plane->IsNull() && line->IsNull());
    EXPECT_EQ(GetCount(), 0u);
  }

  // Declared outside the block so that the pointers outlive the container. Closing it has to empty
  // all 10000 lines that share one plane.
  std::vector<QelPtr<QelPLine>> lines;
  {
    const QelFactoryOwner closed(QelCreateKvoContainer(0, 1.0));
    QelPlane* const plane = closed->CreatePlane(QelMathPlane());
    for (int i = 0; i < 10000; ++i) lines.emplace_back(draw(closed.get(), i, plane));
  }
  for (const QelPtr<QelPLine>& line : lines) ASSERT_TRUE(line->IsNull());
}

// The refused point uses up no tag: the points around it get 1 and 2.
TEST_F(QelGeoFactoryKvoTest, ARefusedObjectLeavesNoTrace) {
  const double nan = std::numeric_limits<double>::quiet_NaN();
  EXPECT_EQ(factory->CreateCartesianPoint(1, 0, 0)->GetTag(), 1u);
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreateCartesianPoint(1, nan, 0); }), 0x20008u);
  EXPECT_EQ(factory->CreateCartesianPoint(2, 0, 0)->GetTag(), 2u);
  EXPECT_EQ(GetCount(), 2u);
}

TEST_F(QelGeoFactoryKvoTest, ACallbackThatThrowsUndoesTheCreation) {
  // Static, because the callback captures nothing and can reach it just that way. It is cleared
  // first since it keeps its content if the test is repeated in one process.
  static std::vector<int> heard;
  heard.clear();
  QelKvoContainer::GetContainer(factory.get(), QelKvoOrdinary)
      ->SetCallback([](QelIKvoObject*, int what, void*) {
        // Noted before the throw, so the failing event is on the list too. The removal event
        // doesn't throw, which lets the undoing finish.
        heard.push_back(what);
        if (what == QelKvoCreated) throw std::runtime_error("no more points");
      });
  // A switch shared by the whole process, so it has to be set back to 0 before the test ends.
  QelKvoDebug::EventsOnImplicit = 1;
  EXPECT_THROW(factory->GetImplicitGeoFactory()->CreateCartesianPoint(1, 2, 3), std::runtime_error);
  EXPECT_EQ(heard, (std::vector<int>{QelKvoCreated, QelKvoRemoved}));
  EXPECT_EQ(GetCount(), 0u);
  factory->CreateCartesianPoint(1, 2, 3);  // explicit objects send no such event
  QelKvoDebug::EventsOnImplicit = 0;
  EXPECT_EQ(heard.size(), 2u);
}

TEST_F(QelGeoFactoryKvoTest, UnavailableMethodsSaySo) {
  // The code is the one for an unusable value, not the 0x20001 that a missing pointer gets in the
  // creation tests, although the argument is null.
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreateOrientable(nullptr); }), 0x20008u);
}

TEST_F(QelGeoFactoryKvoTest, QueriesForUnknownInterfacesEnd) {
  void* out = nullptr;
  EXPECT_EQ(factory->QueryInterface(IID_QelGeoMeshFactory, &out), QelResultNoInterface);
  EXPECT_EQ(factory->GetGeoMeshFactory(), nullptr);
  EXPECT_EQ(factory->GetGeoPolyFactory(true), nullptr);
  EXPECT_EQ(factory->QueryInterface(IID_QelGeoFactory, &out), QelResultDone);
  EXPECT_EQ(out, factory.get());
  // Gives back the count that the successful query took. The queries that failed took none.
  factory->Release();
}

TEST_F(QelGeoFactoryKvoTest, ReleasingItOnceTooOftenEndsNothing) {
  EXPECT_EQ(factory->Release(), 0u);
  EXPECT_NE(factory->CreateCartesianPoint(1, 2, 3), nullptr);
  // Makes up for the extra release, so that the count is right again when the fixture lets go of
  // the factory.
  factory->AddRef();
}

TEST_F(QelGeoFactoryKvoTest, AFactoryOfItsOwnMakesItsContainerOnFirstUse) {
  // Starts with a count of one and no container, so the root container and the implementation are
  // null until something is created.
  QelGeoFactoryProtected* const own = QelGeoFactoryKvo::CreateItself();
  EXPECT_EQ(own->FindRootContainer(), nullptr);
  EXPECT_EQ(own->GetImpl(), nullptr);
  EXPECT_EQ(own->AddRef(), 2u);
  EXPECT_EQ(own->Release(), 0u);  // nothing is bound
  // The cast reaches the basic creation method. This first call makes the container, and the point
  // gets tag 1 in it.
  EXPECT_EQ(static_cast<QelGeoFactoryKvo*>(own)->CreateCartesianPointBasic(1, 2, 3)->GetTag(), 1u);
  EXPECT_NE(own->FindRootContainer(), nullptr);
  own->Release();
}

TEST_F(QelGeoFactoryKvoTest, HoldingTheExtensionHoldsTheContainer) {
  QelGeoFactoryProtected* const extension =
      QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get());
  EXPECT_EQ(extension->AddRef(), 2u);
  EXPECT_EQ(factory->GetInterfaceCount(), 2u);
  // The extension and the factory share a count: a reference taken through one shows up in the
  // other.
  EXPECT_EQ(extension->Release(), 1u);  // the container's count
  EXPECT_EQ(factory->GetInterfaceCount(), 1u);
}

}  // namespace
