/*
 * Tests the public factory interface as a caller sees it: settings of the model, searches by tag
 * and type, attribute keys and the errors of refused creations. Most tests reach the interface
 * through a test container with simple objects, while the one on refusals uses a factory from the
 * library. The last test runs in a separate process, because it depends on the library not having
 * been started.
 */
#include "platform/interfaces/QelGeoFactory.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKvoAttrId.h"
#include "tests/platform/objects/QelTestObject.h"

namespace {

// The cast is unchecked, so the container's interface has to be a geometry factory.
QelGeoFactory& InterfaceOf(QelTestFactory& factory) {
  return *static_cast<QelGeoFactory*>(factory.Container().GetContainerInterface());
}

TEST(GeoFactory, AnswersForItsModel) {
  QelTestFactory owner;
  QelGeoFactory& factory = InterfaceOf(owner);
  EXPECT_EQ(factory.GetScaleCategory(), QelScaleNormal);
  factory.SetUnit(25.4);
  EXPECT_EQ(factory.GetUnit(), 25.4);

  const double r = factory.GetResolution();
  // Compare answers true when the points differ, not when they agree: twice the resolution apart
  // counts as different, half of it doesn't.
  EXPECT_TRUE(factory.Compare({0, 0, 0}, {0, 0, 2 * r}));
  EXPECT_FALSE(factory.Compare({0, 0, 0}, {0, 0, r / 2}));

  EXPECT_EQ(factory.GetGeoFactory(), &factory);
  EXPECT_EQ(factory.GetImplicitGeoFactory(), &factory);
  // The container's own interface is the implicit handle, and the explicit one is a second object.
  // It leads back to the first and reads the same unit.
  QelGeoFactory* const explicitOne = factory.GetExplicitGeoFactory();
  EXPECT_NE(explicitOne, &factory);
  EXPECT_EQ(explicitOne->GetImplicitGeoFactory(), &factory);
  EXPECT_EQ(explicitOne->GetUnit(), 25.4);
}

TEST(GeoFactory, FindsItsObjects) {
  QelTestFactory owner;
  QelGeoFactory& factory = InterfaceOf(owner);
  const auto make = [&] { return static_cast<QelGeometry*>(owner.Create()->GetInterface()); };
  QelGeometry* const first = make();
  QelGeometry* const second = make();
  EXPECT_EQ(factory.FindObjectFromTag(second->GetTag()), second);
  EXPECT_EQ(factory.FindObjectFromTag(0), nullptr);
  // The tag exists, but the second argument narrows the search and rules the object out.
  EXPECT_EQ(factory.FindObjectFromTag(first->GetTag(), 0x6000002), nullptr);
  factory.Tass();
  // Out of order and with an unknown tag on purpose. The results keep the order of the tags, and
  // the unknown one leaves a null in its place, so both lists can be read side by side.
  const unsigned tags[] = {second->GetTag(), 99, first->GetTag()};
  QelListPtrQelIKvoObject found;
  factory.FindObjectsFromTag(3, tags, found);
  EXPECT_EQ(found, (QelListPtrQelIKvoObject{second, nullptr, first}));

  // Null starts the walk and null ends it; in between the objects come in the order they were
  // made.
  EXPECT_EQ(factory.Next(nullptr, QelGeometry::TypeCode), first);
  EXPECT_EQ(factory.Next(first, QelGeometry::TypeCode), second);
  EXPECT_EQ(factory.Next(second, QelGeometry::TypeCode), nullptr);
  // The answer is a position counted from 1: the older object is the second argument here.
  EXPECT_EQ(factory.GetOldestElem(second, first), 2);
}

TEST(GeoFactory, KeepsEachKernelKeyOnce) {
  QelTestFactory owner;
  QelGeoFactory& factory = InterfaceOf(owner);
  // Keys are handed back by address, so they are static and outlive the factory.
  static const QelKvoAttrId a("GeoFactoryTest", "A"), b("GeoFactoryTest", "B");
  for (const QelKvoAttrId* const key : {&a, &b, &a}) factory.AddKernelAttributeKey(key);
  EXPECT_EQ(factory.GetNbKernelAttributeKeys(), 2);
  factory.RemoveKernelAttributeKey(&a);
  // Removing the first key closes the gap: the other moves to index 0, and an index past the end
  // gives null.
  EXPECT_EQ(factory.GetKernelAttributeKey(0), &b);
  EXPECT_EQ(factory.GetKernelAttributeKey(1), nullptr);
}

// Arrays that know their length are checked for it, and nothing is left of what is refused.
TEST(GeoFactory, RefusesWhatCannotBeCreated) {
  const QelFactoryOwner factory(QelCreateKvoContainer(QelScaleNormal, 1.0));
  EXPECT_THROW(factory->CreateCircle(-1, QelMathPlane()), QelGeometricObjectsInputError);
  // A different error class from the bad radius: the arguments are sound, and it is the creation
  // itself that can't be done.
  EXPECT_THROW(factory->CreateParabola(1, QelMathPlane()),
               QelGeometricObjectsInternalError);  // nobody makes it
  const double params[] = {0, 1, 2};
  // Three parameters against two values. The spans carry their lengths, so the mismatch is caught.
  EXPECT_THROW(factory->CreateSplineLaw(std::span(params), std::span(params, 2)),
               QelGeometricObjectsInputError);
  EXPECT_EQ(factory->Next(nullptr, QelGeometry::TypeCode), nullptr);
}

// In a process of its own, since other tests start the library.
TEST(GeoFactoryDeathTest, MakesNothingBeforeTheLibraryIsStarted) {
  // This style starts the test program anew for the child instead of going on from a copy of this
  // process, in which earlier tests may have started the library.
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  const auto create = [] {
    QelTestFactory owner;
    try {
      InterfaceOf(owner).CreateCircle(1, QelMathPlane());
    } catch (const QelGeometricObjectsInternalError&) {
      // Ends at once, without destructors or exit handlers, so nothing in the cleanup can change
      // the exit code. 0 stands for the expected error, and 1 for a circle that was made after
      // all.
      std::_Exit(0);
    }
    std::_Exit(1);
  };
  EXPECT_EXIT(create(), testing::ExitedWithCode(0), "");
}

}  // namespace
