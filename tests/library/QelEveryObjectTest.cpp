/*
 * Puts one object of every making through the same demands: it refuses unusable arguments, depends
 * on all its arguments, stays as it was after a refused change, tells its users of accepted ones,
 * and survives saving, loading and damaged records. A making holds a function and a row of
 * arguments, and the fixture varies the row one number, choice or link at a time and runs the
 * function again. Changes come with rows of their own, those of the making joined by those common
 * to its family. Objects are judged by three means: the comparison of the library, the bytes of
 * their record, and a QelLook, which gathers what they answer. Faults are collected as text, so an
 * empty string means success and a failure lists all culprits at once.
 */
#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <cstring>
#include <limits>
#include <memory>
#include <new>
#include <set>
#include <sstream>
#include <string>
#include <thread>

#include "library/LawKvo.m/Laws/QelCompareLaws.h"
#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoClassList.h"
#include "library/QelLook.h"
#include "library/QelMakings.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelSpecSurfaceBaseKvo.h"
#include "platform/framework/QelError.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelTestReports.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/mathematics/QelMathVector2D.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCompareGeometry.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoLinkList.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelSurEvalCommand.h"
#include "platform/objects/QelSurEvalLocal.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelTestMovables.h"
#include "platform/objects/QelTestObject.h"
#include "platform/objects/QelTransfoManager.h"

// What must hold for every object, whatever its class. A new one joins with a row in QelMakings.cpp.

namespace {

// None of these can be a length, an angle or a coordinate. NaN needs its own try, since a check
// such as x < 0 lets it pass.
constexpr double kBadNumbers[] = {std::numeric_limits<double>::quiet_NaN(),
                                  std::numeric_limits<double>::infinity(),
                                  -std::numeric_limits<double>::infinity()};
constexpr double kPrecision = 1e-12;  // of what went through a file
constexpr double kTolerance = 1e-6;   // of comparisons, so that rounding alone makes no difference

// What every object of a family allows.
std::vector<QelChange> ListCommonChanges(const QelIKvoObject& object) {
  // The order of the list has no meaning, as the tests make a new object for each change. An
  // object can belong to several families and then gets the changes of each.
  std::vector<QelChange> changes;
  if (QelCast<const QelCurve>(&object)) {
    // The new limits are taken from the present ones, so they fit any curve: limits from 0 to 10
    // become 2 to 7. The row is empty, as there is no number that a test could spoil.
    changes.push_back({"SetLimits", {{}}, [](QelIKvoObject* o, QelRow&) {
                         auto& curve = static_cast<QelCurve&>(*o);
                         QelCrvParam low, high;
                         low.SetParam(0.2, curve.GetLimits());
                         high.SetParam(0.7, curve.GetLimits());
                         curve.SetLimits(QelCrvLimits(low, high));
                       }});
  }
  if (QelCast<const QelSurface>(&object)) {
    // The ratios differ in u and v, so that swapped directions would show.
    changes.push_back({"SetLimits", {{}}, [](QelIKvoObject* o, QelRow&) {
                         auto& surface = static_cast<QelSurface&>(*o);
                         QelSurParam low, high;
                         low.SetParam(0.2, 0.1, surface.GetLimits());
                         high.SetParam(0.7, 0.6, surface.GetLimits());
                         surface.SetLimits(QelSurLimits(low, high));
                       }});
  }
  if (QelCast<const QelGeometry>(&object)) {
    // The row holds the angle 0.7, then a point of the axis at 1 to 3, (3, 2, 4), and its
    // direction at 4 to 6, (2, 3, -5). None of the numbers is 0, so each can be varied by a
    // factor.
    changes.push_back({"ApplyTransformation", {{0.7, 3, 2, 4, 2, 3, -5}}, [](QelIKvoObject* o, QelRow& a) {
                         static_cast<QelGeometry&>(*o).ApplyTransformation(
                             QelMathTransformation(a[0], QelMathLine(a.Point(1), a.Vector(4))));
                       }});
  }
  if (QelCast<const QelCurve>(&object) || QelCast<const QelSurface>(&object)) {
    // The middle stays, and so do lengths: only directions tell.
    changes.push_back({"turned about its middle", {{0.7}}, [](QelIKvoObject* o, QelRow& a) {
                         auto& geometry = static_cast<QelGeometry&>(*o);
                         // The box is read before the motion, as it belongs to the object where it
                         // stands now.
                         const QelMathBox box = geometry.GetBoundingBox();
                         const QelMathPoint middle = box.GetLow() + 0.5 * (box.GetHigh() - box.GetLow());
                         geometry.ApplyTransformation(
                             QelMathTransformation(a[0], QelMathLine(middle, QelMathVector(2, 3, -5))));
                       }});
  }
  if (QelCast<const QelLaw>(&object)) {
    // The row holds the two ends of the new domain in order.
    changes.push_back({"SetDomain", {{-3, 14}}, [](QelIKvoObject* o, QelRow& a) {
                         static_cast<QelLaw&>(*o).SetDomain(a[0], a[1]);
                       }});
    changes.push_back({"MultiplyScaling", {{-2.5}}, [](QelIKvoObject* o, QelRow& a) {
                         static_cast<QelLaw&>(*o).MultiplyScaling(a[0]);
                       }});
    changes.push_back({"SetScaleOption", {{}}, [](QelIKvoObject* o, QelRow& a) {
                         // The row notes each call of Choice while the change runs. The number of
                         // choices is therefore known only after a first run, and
                         // ListWithoutEffect then asks for the other value of each.
                         const int x = a.Choice(2, 5), f = a.Choice(3, 6);
                         static_cast<QelLaw&>(*o).SetScaleOption(x, f, 4);  // a review makes no difference
                       }});
  }
  return changes;
}

// Laws have a comparison of their own; everything else is compared as geometry. Both objects must
// be of the same family, as the first one alone decides which way is taken.
bool AreSame(const QelIKvoObject* first, const QelIKvoObject* second) {
  if (const auto* const law = QelCast<const QelLaw>(first)) {
    QelCompareResult result;
    SameData(law, QelCast<const QelLaw>(second), kTolerance, result);
    return result.Outcome == QelCompareSame;
  }
  QelCompareContext context(nullptr, kTolerance);
  // Without these two, a curve and a shortened one on the same line could pass as the same.
  context.SetCheckCurrentLimits(1);
  context.SetCheckMaximumLimits(1);
  const std::unique_ptr<QelCompareGeometry> compare(QelCompareGeometry::CreateCompareGeometry(&context));
  compare->SetGeometries(QelCast<const QelGeometry>(first), QelCast<const QelGeometry>(second));
  compare->Run();
  // For what the comparison leaves out, the records must tell.
  if (compare->GetOutcome() == QelCompareNotComparable)
    return QelWriteRecord(*first) == QelWriteRecord(*second);
  return compare->GetOutcome() == QelCompareSame;
}

// Whether a call says that it does nothing: it throws one of the library's errors, or reports.
template <class Call>
bool IsRefused(const Call& call) {
  // This must exist before the call, so that it can count what the call reports. Exceptions of
  // other kinds aren't taken for a refusal: they pass through and fail the test.
  const QelTestReports reports;
  try {
    call();
  } catch (const QelError&) {
    return true;
  }
  return reports.GetCount() > 0;
}

// Keeps a value of a law, as a helix keeps its functions, and can run out of memory when it takes a new one.
class TestFollower final : public QelKvoClass<TestFollower, QelKvoObject, QelTestLaw> {
 public:
  static constexpr QelKvoClassInfo kInfo{"TestFollower", 0};
  static constexpr QelGeometricType TypeCode = 0x1F000002;
  using QelKvoClass::QelKvoClass;

  // The law is set before the caches are dropped, because DropCaches reads the value from it. From
  // then on, a change of the law brings DropCaches about again.
  void Follow(QelLaw* next) {
    SubscribeTo(next, law);
    law = next;
    DropCaches();
  }
  void DropCaches() override {
    if (law && failsNext) {
      // The failure is used up before it is thrown, so it happens once. When the law then goes
      // back to its old state and tells its followers again, this one can take the old value.
      failsNext = false;
      throw std::bad_alloc();
    }
    // The value changes here and nowhere else, so after a failure it's still the one from before
    // the call.
    if (law) value = law->Eval(1);
  }
  void Clear() override {
    // The subscription ends while the pointer to the law is still known, and before the base class
    // clears its part.
    SubscribeTo(nullptr, law);
    law = nullptr;
    QelKvoObject::Clear();
  }
  int _IsStreamable(int, unsigned char&) const override { return 0; }
  void Stream(QelKvoStream&) const override {}
  void UnStream(QelListPtrQelIKvoObject&, QelKvoStream&) override {}

  QelLaw* law = nullptr;
  double value = 0;
  // Set by a test just before the change that has to fail.
  bool failsNext = false;
};

// Each test gets an empty model of its own and the making that it's run for. Objects made during a
// test stay in that model unless the test removes them.
class EveryObject : public testing::TestWithParam<QelMaking> {
 protected:
  const QelMaking& making = GetParam();
  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};

  // Takes the row by value, as making an object changes it. Callers can pass the same row as often
  // as they like.
  QelIKvoObject* Make(QelRow row) { return making.make(*factory, row); }
  QelIKvoObject* Make() { return Make(making.row); }

  std::vector<QelChange> ListChanges() {
    std::vector<QelChange> changes = making.changes;
    // An object is made just to see which families it belongs to.
    for (QelChange& change : ListCommonChanges(*Make())) changes.push_back(std::move(change));
    return changes;
  }

  // Calls fails(row) with a fault in each number and each object that a call needs, and lists those that
  // don't fail.
  template <class Call, class Fails>
  static std::string ListAccepted(const QelRow& row, const Call& call, const Fails& fails) {
    // The first call uses sound values and must succeed. It also tells how many links the call
    // takes, which the row doesn't know before. A call with 7 numbers and 2 links is then tried 23
    // times: 3 bad values for each number, and once without each link.
    QelRow used = row;
    call(used);
    std::ostringstream accepted;
    for (std::size_t i = 0; i < row.GetNumberOfNumbers(); ++i) {
      for (const double bad : kBadNumbers)
        if (!fails(row.WithNumber(i, bad))) accepted << "number " << i << " = " << bad << ", ";
    }
    // Each try leaves out one link and keeps the rest, so that a missing check is put down to the
    // right pointer.
    for (int i = 0; i < used.GetNumberOfLinks(); ++i)
      if (!fails(row.WithoutLink(i))) accepted << "no pointer " << i << ", ";
    return accepted.str();
  }

  // Makes an object with another value for each number and each choice, and lists those with which it's still
  // the same.
  template <class MakeWith>
  static std::string ListWithoutEffect(const QelRow& row, const MakeWith& make) {
    // As above, the first run shows how many choices there are, and its object is the one that all
    // others are compared with.
    QelRow used = row;
    const QelIKvoObject* const object = make(used);
    std::ostringstream list;
    const auto compare = [&](QelRow other, const char* what, std::size_t i) {
      if (AreSame(object, make(other))) list << what << i << ", ";
    };
    // One percent is far beyond the tolerance of the comparison: 3 becomes 3.03. A number of 0
    // would stay 0 and be listed as without effect, so rows have to do without it.
    for (std::size_t i = 0; i < row.GetNumberOfNumbers(); ++i)
      compare(row.WithNumber(i, 1.01 * row[i]), "number ", i);
    for (int i = 0; i < used.GetNumberOfChoices(); ++i)
      compare(row.WithOtherChoice(i), "choice ", static_cast<std::size_t>(i));
    return list.str();
  }

  // Nothing that the object is evaluated through stays locked either.
  static void ExpectUnlocked(const QelIKvoObject& object) {
    // An evaluation can lock the objects below this one. A lock left behind shows on them, not on
    // the object that was asked.
    for (const QelKvoObject* const needed : object.GetImplKvo()->GetUses().GetNeededObjects())
      EXPECT_FALSE(needed->IsLocked()) << needed->IsA();
  }
};

TEST_P(EveryObject, IsMadeFromUsableArgumentsOnly) {
  const auto make = [&](QelRow row) { return making.make(*factory, row); };
  // Three bad values for each number and a null for each link: what is made in spite of them ends
  // up in the list.
  EXPECT_EQ(ListAccepted(
                making.row, [&](QelRow& row) { making.make(*factory, row); },
                [&](const QelRow& row) { return IsRefused([&] { make(row); }); }),
            "");
}

TEST_P(EveryObject, IsDefinedByEachOfItsArguments) {
  const QelIKvoObject* const object = Make();
  ASSERT_NE(object, nullptr);
  // Two objects from the same row must be the same. Otherwise the differences found below would
  // prove nothing.
  EXPECT_TRUE(AreSame(object, Make()));
  EXPECT_EQ(ListWithoutEffect(making.row, [&](QelRow& row) { return making.make(*factory, row); }), "");
  for (const QelChange& change : ListChanges()) {
    SCOPED_TRACE(change.name);
    const auto makeAndChange = [&](QelRow& row) {
      // Each row changes a new object. On one object the changes would add up, and a number
      // without effect could hide behind an earlier one.
      QelIKvoObject* const changed = Make();
      change.run(changed, row);
      return changed;
    };
    EXPECT_EQ(ListWithoutEffect(change.row, makeAndChange), "");
  }
}

TEST_P(EveryObject, RefusedChangesChangeNothing) {
  for (const QelChange& change : ListChanges()) {
    SCOPED_TRACE(change.name);
    QelIKvoObject* const object = Make();
    // The look is taken before any fault, so it also makes the object compute what it may keep. A
    // refused change that spoils this shows in the last comparison, even if the record is still
    // right.
    const QelLook before(*object);
    const std::vector<unsigned char> record = QelWriteRecord(*object);
    const auto isRefused = [&](QelRow row) { return IsRefused([&] { change.run(object, row); }); };
    // The sound run works on another object, since it does change something. The faults all go to
    // the same one, whose record must be unchanged after each of them.
    EXPECT_EQ(ListAccepted(
                  change.row, [&](QelRow& row) { change.run(Make(), row); },
                  [&](const QelRow& row) { return isRefused(row) && QelWriteRecord(*object) == record; }),
              "");
    EXPECT_EQ(QelLook(*object).DifferenceTo(before), "");
  }
}

// What comes of a number can be none, or one that a record refuses. Surfaces that are computed from samples
// take any length, and as long as that.
TEST_P(EveryObject, SavesWhateverItsSettersAccept) {
  if (dynamic_cast<QelSpecSurfaceBaseKvo*>(Make()->GetImplKvo())) return;
  std::ostringstream lost;
  for (const QelChange& change : ListChanges()) {
    for (std::size_t i = 0; i < change.row.GetNumberOfNumbers(); ++i) {
      // The smallest positive double, one whose square becomes 0, and two whose double is
      // infinite. All are finite, so a check for NaN and infinity alone lets them in.
      for (const double odd : {5e-324, 1e-300, -1.7e308, 1.7e308}) {
        // Each value gets a model of its own, because an accepted one stays in its object and
        // would spoil the next duplicate.
        const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0));
        QelRow usual = making.row, row = change.row.WithNumber(i, odd);
        QelIKvoObject* const object = making.make(*model, usual);
        // A refusal is a good answer here. What matters is that an accepted value can also be
        // loaded again.
        if (IsRefused([&] { change.run(object, row); })) continue;
        try {
          // Duplicating the model writes its objects and reads them back, so a value that a record
          // refuses comes out as an error.
          const QelFactoryOwner loaded(QelDuplicateKvoContainer(model.get()));
        } catch (const QelError& error) {
          lost << change.name << ", number " << i << " = " << odd << ": " << error.GetText() << "\n";
        }
      }
    }
  }
  EXPECT_EQ(lost.str(), "");
}

// In place nothing can become flat, and no copy a point or a line.
TEST_P(EveryObject, RefusesMotionsThatWouldTakeItsShape) {
  QelIKvoObject* const object = Make();
  const std::vector<unsigned char> record = QelWriteRecord(*object);
  // Copies that were begun and then given up would show in this number.
  const unsigned count = QelKvoContainer::GetContainer(factory.get(), QelKvoOrdinary)->GetObjectCount();
  const QelMathVector none, x(1, 0, 0), y(0, 1, 0);
  // A matrix of null vectors sends everything to one point. Two vectors and a null one leave a
  // plane, and three parallel ones a line. The last two cases ask for copies, where a flat image
  // isn't among the refusals.
  const struct {
    const char* what;
    QelMathTransformation motion;
    int type;
  } cases[] = {{"to a point", {QelMath3x3Matrix(none, none, none), y}, QelMovedInPlace},
               {"onto a plane", {QelMath3x3Matrix(x, y, none), y}, QelMovedInPlace},
               {"copy to a point", {QelMath3x3Matrix(none, none, none), y}, QelMovedCopies},
               {"copy onto a line", {QelMath3x3Matrix(x, x, 2 * x), y}, QelMovedCopies}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    QelTransfoManager manager(c.motion, factory.get(), c.type);
    manager.Add(object, nullptr);
    // The input is judged when the manager runs, not when the object is added. After the throw,
    // both the object and the model must be as before.
    EXPECT_THROW(manager.Run(), QelGeometricObjectsInputError);
    EXPECT_EQ(QelWriteRecord(*object), record);
    EXPECT_EQ(QelKvoContainer::GetContainer(factory.get(), QelKvoOrdinary)->GetObjectCount(), count);
  }
  if (const auto* const curve = QelCast<const QelPCurve>(object)) {
    QelMathTransformation2D toAPoint;
    // With a matrix of zeros, every place in the parameters goes to (1, 1), so nothing of the
    // curve would be left.
    toAPoint.SetCoef(0, 0, 0, 0, 1, 1);
    QelPCurve* copy = nullptr;
    EXPECT_THROW(curve->CloneAndTransform2D(&toAPoint, nullptr, copy, nullptr), QelError);
    EXPECT_EQ(copy, nullptr);
  }
}

TEST_P(EveryObject, ChangesOfALawThatAUserCantFollowAreUndone) {
  if (!QelCast<const QelLaw>(Make())) return;
  for (const QelChange& change : ListChanges()) {
    SCOPED_TRACE(change.name);
    auto* const law = static_cast<QelLaw*>(Make());
    // Two followers, because one of them is told before the other. When the later one fails, the
    // earlier one has already taken the new value and must get the old one back.
    TestFollower* followers[2];
    for (TestFollower*& follower : followers)
      follower =
          ImplAs<TestFollower>(QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
                                   ->Create<TestFollower>([&](TestFollower& made) { made.Follow(law); }));
    const QelLook before(*law);
    const std::vector<unsigned char> record = QelWriteRecord(*law);
    const double value = law->Eval(1);
    const auto run = [&] {
      QelRow row = change.row;
      change.run(law, row);
    };
    // Each follower fails once, so both orders are covered: failing before the other has heard of
    // the change, and after it. The values are compared exactly, as they come from the same
    // evaluation of the same law.
    for (TestFollower* const failing : followers) {
      failing->failsNext = true;
      EXPECT_THROW(run(), std::bad_alloc);
      EXPECT_EQ(QelLook(*law).DifferenceTo(before), "");
      EXPECT_EQ(QelWriteRecord(*law), record);
      for (const TestFollower* const follower : followers) EXPECT_EQ(follower->value, value);
    }
    // Now nobody fails. The change must go through and reach both followers, which also shows that
    // the failed tries before it have left the law in working order.
    run();
    EXPECT_NE(QelWriteRecord(*law), record);
    for (const TestFollower* const follower : followers) EXPECT_EQ(follower->value, law->Eval(1));
  }
}

TEST_P(EveryObject, TellsItsChanges) {
  for (const QelChange& change : ListChanges()) {
    SCOPED_TRACE(change.name);
    const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0));
    // Two rows, since making an object uses up the one that it's given. The second object isn't
    // touched and shows at the end that the change made a difference.
    QelRow row = making.row;
    QelIKvoObject* const object = making.make(*model, row);
    QelRow again = making.row;
    const QelIKvoObject* const unchanged = making.make(*model, again);
    // The user stands for whatever is built on the object. It has to learn of the change although
    // nothing was called on it.
    QelIKvoObject* const user =
        QelGeoFactoryProtected::GetFactoryProtectedInterface(model.get())
            ->Create<QelTestObjectKvo>([&](QelTestObjectKvo& made) { made.LinkTo(object, 1); });
    const QelLook before(*object);  // from now on it keeps what it has computed
    // A stamp that grows tells others that what they have kept is out of date, so it must never
    // stay the same over a change.
    const unsigned stamp = object->GetImplKvo()->GetStamp(), stampOfUser = user->GetImplKvo()->GetStamp();
    row = change.row;
    change.run(object, row);
    EXPECT_GT(object->GetImplKvo()->GetStamp(), stamp);
    EXPECT_GT(user->GetImplKvo()->GetStamp(), stampOfUser);
    EXPECT_FALSE(AreSame(object, unchanged));
    const QelLook after(*object);
    ExpectUnlocked(*object);
    model->Remove(user, 0);

    const QelFactoryOwner loaded(QelDuplicateKvoContainer(model.get()));
    // The loaded object has the same tag and has computed everything anew. If the changed one
    // still answered from something kept since the first look, the two would differ here.
    EXPECT_EQ(after.DifferenceTo(QelLook(*loaded->FindObjectFromTag(object->GetTag())), kPrecision), "");
  }
}

// Offsets, drafts and fillets stand on the shape that they hold, not on what it was made from.
TEST_P(EveryObject, LimitsQueriesReachAllThatItStandsOn) {
  const QelIKvoObject* const object = Make();
  QelKvoQueryManager query;
  // The query starts at the object and notes the limits in which it uses each object below it. The
  // loop then asks for each of them whether the query came by.
  object->GetImplKvo()->StartQuery(nullptr, query);
  const bool holdsShape = dynamic_cast<const QelSpecSurfaceBaseKvo*>(object->GetImplKvo());
  // For a surface that holds its shape, the needed objects are those of the shape. Other objects
  // are asked for their own.
  const QelIKvoObject* const base =
      holdsShape ? static_cast<const QelSurface*>(object)->GetGeometricRep() : object;
  std::string missed;
  for (const QelKvoObject* const needed : base->GetImplKvo()->GetUses().GetNeededObjects()) {
    QelIKvoObject* const itf = needed->GetInterface();
    if (itf == object) continue;
    QelCrvLimits ofCurve;
    QelSurLimits ofSurface;
    bool isReached;
    // Curves and surfaces count as reached when limits were recorded for them, whatever these are.
    // Their values aren't looked at.
    if (const auto* const curve = QelCast<const QelCurve>(itf)) {
      isReached = query.GetRecordedCurveLimits(curve, ofCurve);
    } else if (const auto* const surface = QelCast<const QelSurface>(itf)) {
      isReached = query.GetRecordedSurfaceLimits(surface, ofSurface);
    } else {
      // There are no limits to record here. If the query no longer has to go there, it has been
      // there already.
      isReached = !query.MustPropagateToPoint(nullptr, itf);  // a point or a law
    }
    if (!isReached) missed += std::string(needed->IsA()) + " ";
  }
  EXPECT_EQ(missed, "");
}

// An offset, a draft or a fillet holds a shape of its own. Whatever becomes of the supports, curves and laws
// that it was made from, the shape stays, and so does what the surface remembers of them.
TEST_P(EveryObject, KeepsTheShapeThatItWasGiven) {
  QelIKvoObject* const object = Make();
  if (!dynamic_cast<const QelSpecSurfaceBaseKvo*>(object->GetImplKvo())) return;
  const QelLook before(*object);
  QelListPtrQelIKvoObject links;
  QelRawCollint kinds;
  // The two lists run side by side and count from 1: the kind at i belongs to the link at i.
  object->GetImplKvo()->GetLinksKvo(links, QelKvoOwnLinks, &kinds, nullptr);
  for (int i = 1; i <= links.Size(); ++i) {
    // Links can be null, and the object also has links of other kinds, such as those to its own
    // shape. Removing these would take away what has to stay.
    if (!links[i] || kinds[i] != static_cast<int>(QelNeeded::FromOutside)) continue;
    SCOPED_TRACE(links[i]->IsA());
    // The link is first moved and cut, then removed, and the surface must answer as before after
    // both. The changes to one link stay in place while the next is treated.
    for (QelChange& change : ListCommonChanges(*links[i])) change.run(links[i], change.row);
    factory->Remove(links[i], 0);
    EXPECT_EQ(QelLook(*object).DifferenceTo(before), "");
  }
  // By now the links from outside are gone, so the record has to do without them too.
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  EXPECT_EQ(QelLook(*loaded->FindObjectFromTag(object->GetTag())).DifferenceTo(before, kPrecision), "");
}

// Two ends that are the same place can stand the wrong way round by rounding. Some classes refuse that.
TEST_P(EveryObject, CanBeSavedWithEndsThatRoundingReversed) {
  QelIKvoObject* const object = Make();
  constexpr double kRounding = 1e-13;
  // Both ends go to the middle of the limits, the low one higher by the rounding. Limits from 0 to
  // 10 become 5 + 1e-13 to 5.
  const auto reverse = [&] {
    if (auto* const curve = QelCast<QelCurve>(object)) {
      const auto [start, end] = curve->GetLimits().GetExtremities();
      const double t = 0.5 * (start + end);
      curve->SetLimits(QelCrvLimits(t + kRounding, t, curve->GetParamReference()));
    } else if (auto* const surface = QelCast<QelSurface>(object)) {
      double u, v;
      surface->GetLimits().GetMiddle(u, v);
      surface->SetLimits(QelSurLimits(u + kRounding, v + kRounding, u, v, surface->GetParamReference()));
    }
  };
  // A class that refuses such limits has nothing to save. For the others, loading must take what
  // the setter took.
  if (IsRefused(reverse)) return;
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  EXPECT_TRUE(AreSame(object, loaded->FindObjectFromTag(object->GetTag())));
}

// Derivatives of one order, alone or with the others. Each class finds its own way through the mask.
TEST_P(EveryObject, GivesEachOrderAlone) {
  const QelIKvoObject* const object = Make();
  // The difference must be exactly 0, not just small: an order must be computed the same way
  // whether or not others are asked for.
  const auto expectSame = [](const auto& alone, const auto& among, int bit) {
    EXPECT_EQ((alone - among).Norm(), 0) << "command " << bit;
  };
  if (const auto* const curve = QelCast<const QelCurve>(object)) {
    QelCrvParam param;
    param.SetParam(0.3, curve->GetLimits());
    // Bit k of the command stands for the derivative of order k: 1 for the point, 2, 4 and 8 for
    // the first to third. Pointers are given for the orders asked for and are null for the rest,
    // so writing an unasked one would crash.
    const auto evaluate = [&](int command) {
      QelMathPoint point;
      std::array<QelMathVector, 4> orders;
      curve->Eval(param, command, command & 1 ? &point : nullptr, command & 2 ? &orders[1] : nullptr,
                  command & 4 ? &orders[2] : nullptr, command & 8 ? &orders[3] : nullptr);
      // The point becomes a vector from the origin, so that all four orders can be compared alike.
      orders[0] = point - QelMathO;
      return orders;
    };
    const auto all = evaluate(15);
    // For k = 2, command 4 is evaluated alone and its third entry compared with that of command
    // 15. The other entries of the lone evaluation mean nothing.
    for (int k = 0; k < 4; ++k) expectSame(evaluate(1 << k)[k], all[k], 1 << k);
  }
  if (const auto* const curve = QelCast<const QelPCurve>(object)) {
    QelCrvParam param;
    param.SetParam(0.3, curve->GetLimits());
    const auto evaluate = [&](int command) {
      // The place is passed by reference and can't be left out, so here it's given even when it
      // isn't asked for.
      QelSurParam point;
      std::array<QelMathVector2D, 4> orders;
      curve->EvalUV(param, command, point, command & 2 ? &orders[1] : nullptr,
                    command & 4 ? &orders[2] : nullptr, command & 8 ? &orders[3] : nullptr);
      orders[0] = {point.GetParamU(), point.GetParamV()};
      return orders;
    };
    const auto all = evaluate(15);
    for (int k = 0; k < 4; ++k) expectSame(evaluate(1 << k)[k], all[k], 1 << k);
  }
  if (const auto* const surface = QelCast<const QelSurface>(object)) {
    QelSurParam param;
    param.SetParam(0.3, 0.6, surface->GetLimits());
    const auto evaluate = [&](int command) {
      QelSurEvalLocal result;
      surface->EvalLocal(param, command, result);
      return result;
    };
    QelSurEvalLocal all = evaluate(31);
    // The normal has bit 4 to itself and isn't among the orders, so it's compared apart. This
    // shifts the second derivatives to 8 and the third to 16.
    expectSame(evaluate(4).GetNormal(), all.GetNormal(), 4);
    // The orders lie in one array: the point at 0, two first derivatives at 1 and 2, three second
    // ones at 3 to 5, four third ones at 6 to 9.
    const std::pair<int, std::vector<int>> orders[] = {
        {1, {0}}, {2, {1, 2}}, {8, {3, 4, 5}}, {16, {6, 7, 8, 9}}};
    for (const auto& [command, places] : orders)
      for (const int place : places)
        expectSame(evaluate(command).GetOrders()[place], all.GetOrders()[place], command);
  }
  if (const auto* const law = QelCast<const QelLaw>(object)) {
    double start, end;
    law->GetDomain(start, end);
    const double t = start + 0.3 * (end - start);
    const auto evaluate = [&](int command) {
      // Laws are evaluated at a list of parameters, here at one, so a single number is enough room
      // for each order.
      std::array<double, 4> orders{};
      law->Eval(&t, 1, command, command & 1 ? &orders[0] : nullptr, command & 2 ? &orders[1] : nullptr,
                command & 4 ? &orders[2] : nullptr, command & 8 ? &orders[3] : nullptr);
      return orders;
    };
    const auto all = evaluate(15);
    for (int k = 0; k < 4; ++k) EXPECT_EQ(evaluate(1 << k)[k], all[k]) << "command " << (1 << k);
  }
}

// A record is read to its last byte. With a wrong byte or number it is refused, or gives an object that can
// be asked everything, saved and loaded again.
TEST_P(EveryObject, IsReadFromSoundRecordsOnly) {
  const QelIKvoObject* const object = Make();
  const QelTestRecord record(*object);
  const auto createEmpty = [&] {
    // Gives an object of the same class without content, which is what a record is read into.
    return QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
        ->CreateEmpty(*object->GetImplKvo());
  };
  // Returns the number of bytes read. Whatever was accepted must answer all questions and write a
  // record that can be read again. Errors of the library count as a refusal, while any other
  // exception fails the test.
  const auto read = [&](const QelTestRecord& from) {
    QelIKvoObject* const copy = createEmpty();
    std::size_t length = 0;  // that was read; 0 when it was refused
    try {
      length = from.Read(*copy);
    } catch (const QelError&) {
    }
    if (length > 0) {
      EXPECT_FALSE(QelLook(*copy, false).numbers.empty());
      QelIKvoObject* const again = createEmpty();
      EXPECT_NO_THROW(QelTestRecord(*copy).Read(*again));
      factory->Remove(again, 0);
    }
    // The copy goes away whether it was read or refused, so that the many tries don't fill the
    // model.
    factory->Remove(copy, 0);
    return length;
  };
  EXPECT_EQ(read(record), record.bytes.size());
  if (record.bytes.empty()) return;  // it holds links alone
  QelTestRecord damaged = record;
  // The last byte is missing, so reading must not run past the end, nor be content with what there
  // is.
  damaged.bytes.pop_back();
  EXPECT_EQ(read(damaged), 0u);
  for (std::size_t i = 0; i < record.bytes.size(); ++i) {
    // Flips the lowest bit, a high one and all of them, which makes a number slightly wrong, much
    // too large or negative, depending on where the byte lies. Either answer will do, so the
    // length isn't checked: the demands are made inside read.
    for (const int flipped : {0x01, 0x40, 0xff}) {
      SCOPED_TRACE(testing::Message() << "byte " << i << ", flipped " << flipped);
      damaged = record;
      damaged.bytes[i] ^= static_cast<unsigned char>(flipped);
      read(damaged);
    }
    // A large but usable number and one whose square overflows, written at every byte, since the
    // test doesn't know where the numbers of a record begin.
    for (const double number : {1e9, 1e300}) {
      // A number takes 8 bytes. In a record of 20, the last place where it fits is byte 12.
      if (i + sizeof number > record.bytes.size()) break;
      SCOPED_TRACE(testing::Message() << number << " at byte " << i);
      damaged = record;
      std::memcpy(&damaged.bytes[i], &number, sizeof number);
      read(damaged);
    }
  }
}

TEST(EveryClass, HasAMaking) {
  std::set<std::string> missing;
  // Starts with the names of all listed classes and strikes out those that some making gives.
  // Several makings can give the same class, and erasing a name twice does no harm. What is left
  // is printed by the comparison at the end.
  for (const QelKvoListedClass& entry : QelKvoGetClassList()) missing.insert(entry.implementation->IsA());
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  for (const auto* const makings : {&QelGetMakings(), &QelGetMakingsWithoutRecord()}) {
    for (const QelMaking& making : *makings) {
      QelRow row = making.row;
      missing.erase(making.make(*factory, row)->GetImplKvo()->IsA());
    }
  }
  EXPECT_EQ(missing, std::set<std::string>());
}

// A fixture of its own lets this test also run for makings without a record, which the tests above
// that write and load records couldn't take.
class EveryThread : public EveryObject {};

TEST_P(EveryThread, GetsTheSameAnswers) {
  const QelIKvoObject* const object = Make();
  // The object hasn't been asked anything yet, so the threads compute what it keeps at the same
  // time. The vector has its full size before they start, as each thread writes to its own element
  // through a reference.
  std::vector<std::unique_ptr<QelLook>> looks(4);
  std::vector<std::thread> threads;
  for (std::unique_ptr<QelLook>& look : looks)
    threads.emplace_back([&] { look = std::make_unique<QelLook>(*object); });
  // All threads must have ended before a look is read, and before the vector that they write to
  // goes away.
  for (std::thread& thread : threads) thread.join();
  // Rounding is no excuse here: every thread must get exactly the numbers of the first.
  for (const std::unique_ptr<QelLook>& look : looks) EXPECT_EQ(look->DifferenceTo(*looks[0]), "");
  ExpectUnlocked(*object);
}

// The suites take their names from the makings, so a failed test tells which object it was.
INSTANTIATE_TEST_SUITE_P(Makings, EveryObject, testing::ValuesIn(QelGetMakings()), QelNameOfMaking);
INSTANTIATE_TEST_SUITE_P(Makings, EveryThread, testing::ValuesIn(QelGetMakings()), QelNameOfMaking);
INSTANTIATE_TEST_SUITE_P(MakingsWithoutRecord, EveryThread, testing::ValuesIn(QelGetMakingsWithoutRecord()),
                         QelNameOfMaking);

}  // namespace
