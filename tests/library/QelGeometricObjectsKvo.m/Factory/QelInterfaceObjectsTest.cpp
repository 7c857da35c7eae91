/*
 * Checks how an interface object stands in for the implementation behind it: which casts it
 * answers, what a holder sees once the implementation is deleted, and when an equation lock is
 * given back. The smallest possible circle implementation is made with new, without a factory, so
 * the tests delete it themselves and whatever a QelPtr still holds afterwards is the interface
 * alone.
 */
#include <gtest/gtest.h>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/objects/QelGeometryKvo.h"
#include "platform/objects/QelKvoClass.h"

namespace {

// A circle that knows its box and nothing else.
class Ring final : public QelKvoClass<Ring, QelGeometryKvo, QelCircle> {
 public:
  static constexpr QelKvoClassInfo kInfo{"Ring", 101};
  using QelKvoClass::QelKvoClass;

  void GetBoundingBox(QelMathBox& box) const override { box = QelMathBox({-1, -1, 0}, {1, 1, 0}); }
  void CompareGeometry(const QelGeometryKvo*, QelCompareContext&, QelCompareResult&) const override {}
  int _IsStreamable(int, unsigned char&) const override { return 0; }
  void Stream(QelKvoStream&) const override {}
  void UnStream(QelListPtrQelIKvoObject&, QelKvoStream&) override {}
};

TEST(InterfaceObjects, AnswerForTheirImplementation) {
  Ring* const ring = new Ring(nullptr);
  QelIKvoObject* const object = ring->GetInterface();
  EXPECT_STREQ(object->IsA(), "QelCircle");
  QelCircle* const circle = QelCast<QelCircle>(object);
  ASSERT_EQ(circle, object);
  // Going up to the base QelConic keeps the same address, while QelLine is another branch and
  // gives null.
  EXPECT_EQ(QelCast<QelConic>(object), circle);
  EXPECT_EQ(QelCast<QelLine>(object), nullptr);
  EXPECT_EQ(QelCast<QelCircle>(static_cast<QelIKvoObject*>(nullptr)), nullptr);

  EXPECT_EQ(circle->GetBoundingBox().GetHigh().GetX(), 1);
  delete ring;
}

TEST(InterfaceObjects, OutliveTheirImplementationWhenHeld) {
  Ring* const ring = new Ring(nullptr);
  const QelPtr<QelCircle> held(static_cast<QelCircle*>(ring->GetInterface()));
  QelPtr<QelCircle> copy = held;
  EXPECT_TRUE(copy);
  delete ring;
  // The held interface can still be called and reports itself null. The pointer's truth test
  // follows that, so copy turns false although nobody reset it.
  EXPECT_TRUE(held->IsNull());
  EXPECT_FALSE(copy);
  EXPECT_EQ(QelCast<QelCircle>(held.Get()), nullptr);
  copy = QelPtr<QelCircle>();
  try {
    held->GetBoundingBox();
    FAIL();
  } catch (const QelGeoObInError& error) {
    EXPECT_STREQ(error.GetMessageId(), "GeoObInInvalidPointer");
  }
}

// An object that goes while it is locked has nothing left to unlock.
TEST(InterfaceObjects, EquationLockGivesBackWhatIsThere) {
  struct Locked {
    void Lock() { ++locks; }
    void Unlock() { --locks; }
    bool IsNull() const { return gone; }
    int locks = 0;
    bool gone = false;
  } object;
  {
    const QelEquationLock lock(&object);
    EXPECT_EQ(object.locks, 1);
  }
  EXPECT_EQ(object.locks, 0);
  {
    const QelEquationLock lock(&object);
    // The count went from 0 to 1 when the lock was taken. The lock's end now finds IsNull true and
    // skips Unlock, so the 1 stays.
    object.gone = true;
  }
  EXPECT_EQ(object.locks, 1);
}

}  // namespace
