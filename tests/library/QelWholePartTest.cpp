/*
 * Fills a model from a random seed and puts its objects through saving, loading, copying and
 * moving. What an object shows of itself is recorded as a QelLook beforehand, and after a step the
 * look of its counterpart is compared with that record, within a precision. A last test lets
 * memory run out at ever later allocations and checks that neither model is left half done.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <exception>
#include <random>
#include <set>
#include <string>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoClassList.h"
#include "library/QelLook.h"
#include "library/QelTestParts.h"
#include "platform/framework/QelTestReports.h"
#include "platform/functions/QelTestAllocations.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometry.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelTransfoManager.h"

// What must hold for a model with one object of each class, most of which stand on others.

namespace {

class WholePart : public testing::TestWithParam<unsigned> {
 protected:
  // The parameter is the seed. The model is declared further down but exists already, since
  // members are initialised before the constructor's body runs.
  WholePart() {
    std::mt19937 random(GetParam());
    QelTestParts(random).Fill(*model);
  }
  // The count ends the loop, not a null pointer, so in an empty container the body never runs,
  // whatever GetFirstInternal answers. The order is that of the container, and a later test
  // compares two such lists element by element.
  static std::vector<QelIKvoObject*> ListObjects(const QelGeoFactory& factory) {
    const QelKvoContainer& container = *QelKvoContainer::GetContainer(&factory, QelKvoOrdinary);
    std::vector<QelIKvoObject*> objects;
    for (const QelKvoObject* object = container.GetFirstInternal();
         objects.size() < container.GetObjectCount(); object = container.GetNextInternal(object))
      objects.push_back(object->GetInterface());
    return objects;
  }
  // What depends on the scale of the model is left out: how far an object can reach. Tags are too.
  static QelLook LookAt(const QelIKvoObject& object) {
    QelLook look(object, false);
    std::erase_if(look.numbers,
                  [](const auto& entry) { return std::string("maximum limits") == entry.first; });
    look.dump.clear();
    return look;
  }

  const QelFactoryOwner model{QelCreateKvoContainer(QelScaleNormal, 1.0)};
};

// Strikes the name of each object's class from the set of listed ones, so a failure prints the
// classes that are missing. Several objects of one class do no harm, as erasing a name twice does
// nothing.
TEST_P(WholePart, HoldsEveryClass) {
  std::set<std::string> missing;
  for (const QelKvoListedClass& entry : QelKvoGetClassList()) missing.insert(entry.implementation->IsA());
  for (const QelIKvoObject* const object : ListObjects(*model)) missing.erase(object->GetImplKvo()->IsA());
  EXPECT_EQ(missing, std::set<std::string>());
}

// Saved and loaded, without a report, copied into a model of another scale, moved there and back.
TEST_P(WholePart, IsTheSameAtEveryStep) {
  // The reports are collected within the lambda, so what later steps report doesn't count here.
  // The caller has to take ownership of the model it gets.
  const auto duplicate = [this] {
    const QelTestReports reports;
    QelGeoFactory* const copy = QelDuplicateKvoContainer(model.get());
    EXPECT_EQ(reports.GetTexts(), std::vector<std::string>());
    return copy;
  };
  const QelFactoryOwner loaded(duplicate());
  const QelFactoryOwner larger(QelCreateKvoContainer(QelScaleLarge, 1.0));
  // Declared after both models, as are the managers below, so that they are destroyed before the
  // models whose objects they refer to.
  QelCloneManager copies(larger.get(), QelDeepDuplicate);
  const QelMathTransformation there(0.7, QelMathLine({3, 2, 4}, QelMathVector(2, 3, -5)));
  // Turns about the same axis by the opposite angle, which undoes the first motion except for
  // rounding.
  const QelMathTransformation back(-0.7, QelMathLine({3, 2, 4}, QelMathVector(2, 3, -5)));
  QelTransfoManager goes(there, nullptr, QelMovedInPlace), returns(back, nullptr, QelMovedInPlace);

  // The look is taken from the source before any step, so each step is measured against the
  // original and not against the step before it, where small errors could add up unseen.
  struct Object {
    const QelIKvoObject* source;
    std::string name;
    QelLook look;
  };
  std::vector<Object> objects;
  for (const QelIKvoObject* const object : ListObjects(*model))
    objects.push_back({object, object->GetImplKvo()->IsA(), LookAt(*object)});
  // What is as long as the model allows is longer in the other one.
  std::erase_if(objects, [](const Object& object) {
    // A single number beyond 1e6 takes the whole object off the list, so it is neither compared
    // nor handed to the managers itself.
    return std::any_of(object.look.numbers.begin(), object.look.numbers.end(),
                       [](const auto& entry) { return std::abs(entry.second) > 1e6; });
  });
  // An object for which find answers null has no counterpart at this step and is passed over.
  const auto expectSame = [&](const char* step, double precision, const auto& find) {
    for (Object& object : objects) {
      const QelIKvoObject* const now = find(object.source);
      if (!now) continue;
      const QelLook look = LookAt(*now);
      EXPECT_EQ(look.DifferenceTo(object.look, precision), "") << object.name << " " << step;
    }
  };
  // Relies on loading to keep the tags, as nothing else connects an object with its loaded
  // counterpart.
  const auto findLoaded = [&](const QelIKvoObject* source) {
    return loaded->FindObjectFromTag(source->GetTag());
  };
  expectSame("loaded", 1e-12, findLoaded);

  for (const Object& object : objects) {
    if (const QelIKvoObject* const source = findLoaded(object.source)) copies.Add(source, nullptr);
  }
  copies.Run();
  // Goes from the source to its copy in two steps, by tag into the loaded model and from there by
  // the image that the clone manager keeps. It is of use only after copies.Run.
  const auto findCopy = [&](const QelIKvoObject* source) {
    const QelIKvoObject* const from = findLoaded(source);
    return from ? copies.ReadImage(from) : nullptr;
  };
  expectSame("copied", 1e-9, findCopy);

  // Both managers get the same pointers before either runs. That works because they move in place:
  // the objects that the first has moved are the very ones the second has to move back.
  for (const Object& object : objects) {
    const QelIKvoObject* const copy = findCopy(object.source);
    if (!copy || !QelCast<const QelGeometry>(copy)) continue;
    goes.Add(copy, nullptr);
    returns.Add(copy, nullptr);
  }
  goes.Run();
  returns.Run();
  expectSame("moved there and back", 1e-9, findCopy);
}

// Memory can run out anywhere on the way: then nothing was copied, or nothing has moved.
TEST_P(WholePart, IsCopiedOrMovedAsAWholeOrNotAtAll) {
  const QelMathTransformation motion(0.7, QelMathLine({3, 2, 4}, QelMathVector(2, 3, -5)));
  const std::vector<QelIKvoObject*> objects = ListObjects(*model);
  std::vector<QelLook> looks;
  for (const QelIKvoObject* const object : objects) looks.push_back(LookAt(*object));
  // Copying has to come first. Once moving in place succeeds, the model no longer matches the
  // looks taken above.
  for (const int type : {QelMovedCopies, QelMovedInPlace}) {
    // Lets a later allocation fail in each round until a run gets through. The steps grow with n
    // to save time: 0, 1, 2, 3, 4, 6, 8, 11, 14, 18 and so on.
    for (int n = 0, isDone = false; !isDone; n += 1 + n / 4) {
      SCOPED_TRACE(testing::Message() << "type " << type << ", allocation " << n);
      const QelFactoryOwner other(QelCreateKvoContainer(QelScaleNormal, 1.0));
      QelTransfoManager manager(motion, other.get(), type);
      for (const QelIKvoObject* const object : objects)
        if (QelCast<const QelGeometry>(object)) manager.Add(object, nullptr);
      try {
        // Lives within the try block alone, so the checks below can allocate again.
        const QelFailingAllocations failing(n);
        manager.Run();
        isDone = true;
      } catch (const std::exception&) {
        // An exception that came without a failed allocation is a real error and goes on to fail
        // the test.
        if (!QelFailingAllocations::HasFailed()) throw;
      }
      // The other model holds something in one case only, after copies were made to the end.
      // Moving in place leaves it empty even on success.
      EXPECT_EQ(ListObjects(*other).empty(), !isDone || type == QelMovedInPlace);
      if (isDone && type == QelMovedInPlace) return;
      // Compares pointers: the model must hold the same objects in the same order, with none added
      // or lost.
      ASSERT_EQ(ListObjects(*model), objects);
      // Geometry of another software is moved back.
      for (std::size_t i = 0; i < objects.size(); ++i)
        ASSERT_EQ(LookAt(*objects[i]).DifferenceTo(looks[i], 1e-12), "") << objects[i]->GetImplKvo()->IsA();
    }
  }
}

// The end of the range is excluded, so the seeds are 1 to 4.
INSTANTIATE_TEST_SUITE_P(Parts, WholePart, testing::Range(1u, 5u));

}  // namespace
