// What holds for the comparison of values of any kind, tried on all pairs of a small random collection.
#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <random>
#include <set>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareTestSupport.h"
#include "library/Shared.m/Comparison/QelSameData.h"
#include "platform/functions/QelMathAngleFromUVX.h"
#include "platform/functions/QelMathArctanCosX.h"
#include "platform/functions/QelMathCombinationX.h"
#include "platform/functions/QelMathCubicX.h"
#include "platform/functions/QelMathDefinitionMemoryX.h"
#include "platform/functions/QelMathFractionX.h"
#include "platform/functions/QelMathHyperbolicX.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathPeriodicX.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/functions/QelMathProdX.h"
#include "platform/functions/QelMathScaleFunctionX.h"
#include "platform/functions/QelMathSingleMemoryX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathCylindricDeformation.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelMathPoint2D.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelSurLimits.h"

namespace {

// Few values, so that many pairs agree in part.
class Source {
 public:
  explicit Source(unsigned seed) : _engine(seed) {}
  // Answers 0 to n - 1, and n must be positive. The plain remainder is used because the standard
  // fixes the sequence of mt19937 but not the results of its distributions.
  int Below(int n) { return static_cast<int>(_engine() % static_cast<unsigned>(n)); }
  double Number() {
    // 1.0 and 1.0 + 1e-7 differ at tolerance 0 and agree at 1e-6, the two tolerances tried below.
    // The other values are far apart at both.
    constexpr double kNumbers[] = {0.0, 1.0, 1.0 + 1e-7, 2.0};
    return kNumbers[Below(4)];
  }
  // Seven draws in eight give 0.5, which Number never gives, so objects with many numbers still
  // have a fair chance to agree in all of them.
  double Rarely() { return Below(8) ? 0.5 : Number(); }  // for values of many numbers

 private:
  std::mt19937 _engine;
};

// The outcome to expect when the two objects change places. Same, different, not comparable and
// the -1 of OutcomeOf stay as they are.
int Mirrored(int outcome) {
  return outcome == QelCompareSmaller  ? QelCompareLarger
         : outcome == QelCompareLarger ? QelCompareSmaller
                                       : outcome;
}

// Make draws a value, Copy answers a copy of it. Answers the outcomes that occurred.
template <class T>
std::set<int> CheckProperties(
    const char* name, const std::function<std::unique_ptr<T>(Source&)>& make,
    const std::function<bool(const T&, const T&, double, QelCompareResult&)>& compare,
    const std::function<std::unique_ptr<T>(const T&)>& copy = [](const T& value) {
      // Copying through T would slice an object of a derived class, so kinds held by a base class
      // pass their own copy. This default is then not instantiated.
      return std::make_unique<T>(value);
    }) {
  SCOPED_TRACE(name);
  // Each call starts again from the same seed, so the values of one kind don't depend on which
  // kinds were checked before it.
  Source source(7);
  std::vector<std::unique_ptr<T>> values;
  for (int i = 0; i < 40; ++i) values.push_back(make(source));

  std::set<int> outcomes;
  for (const double tolerance : {0.0, 1e-6}) {
    // The two bits of allowed run through all four permissions: 0 allows neither, 1 only smaller,
    // 2 only larger, 3 both.
    for (int allowed = 0; allowed < 4; ++allowed) {
      const bool smaller = allowed & 1, larger = allowed & 2;
      // The result is passed on by value, so every comparison starts with fresh permissions and no
      // outcome from the pair before.
      const auto outcomeOf = [&](const T& first, const T& second, const QelCompareResult& start) {
        return OutcomeOf([&](auto& result) { return compare(first, second, tolerance, result); }, start);
      };
      for (const auto& first : values) {
        EXPECT_EQ(outcomeOf(*first, *first, Allowing(smaller, larger)), QelCompareSame);
        // A comparison that merely looked at the addresses would pass the line above but fail
        // here.
        EXPECT_EQ(outcomeOf(*first, *copy(*first), Allowing(smaller, larger)), QelCompareSame);
        for (const auto& second : values) {
          const int outcome = outcomeOf(*first, *second, Allowing(smaller, larger));
          // The permissions change places together with the objects. If only smaller is allowed
          // and first is smaller, the reverse run must be allowed larger to find the mirrored
          // outcome; with unchanged permissions it could not.
          EXPECT_EQ(outcomeOf(*second, *first, Allowing(larger, smaller)), Mirrored(outcome));
          outcomes.insert(outcome);
        }
      }
      // Stops after the first round of permissions with a failure, as 1600 ordered pairs could
      // each report one. HasFailure looks at the whole running test, so after a failed kind the
      // later kinds in that test also end early, with fewer outcomes.
      if (testing::Test::HasFailure()) return outcomes;
    }
  }
  return outcomes;
}

// Gives the overloads of SameData one signature, so that the address of the right one can be
// passed for each T.
template <class T>
bool CompareValues(const T& first, const T& second, double tolerance, QelCompareResult& result) {
  return SameData(first, second, tolerance, result);
}

const std::set<int> kSameOrDifferent{1, 2}, kWithExtents{1, 2, 3, 4};

TEST(CompareProperties, Values) {
  // T is whatever draw returns, so a kind needs only a lambda that makes one value. The sets must
  // be equal: an expected outcome that never occurs fails just as an unexpected one does.
  const auto check = [](const char* name, auto draw, const std::set<int>& expected = kSameOrDifferent) {
    using T = decltype(draw(std::declval<Source&>()));
    EXPECT_EQ(CheckProperties<T>(
                  name, [&](Source& s) { return std::make_unique<T>(draw(s)); }, &CompareValues<T>),
              expected)
        << name;
  };
  check("number", [](Source& s) { return s.Number(); });
  check("point", [](Source& s) { return QelMathPoint(s.Number(), s.Rarely(), s.Rarely()); });
  check("vector", [](Source& s) { return QelMathVector(s.Number(), s.Rarely(), s.Rarely()); });
  check("point of a plane", [](Source& s) { return QelMathPoint2D(s.Number(), s.Number()); });
  check("vector of a plane", [](Source& s) { return QelMathVector2D(s.Number(), s.Number()); });
  check("interval", [](Source& s) { return QelMathInterval(s.Number(), s.Number()); });
  // The three directions form a triangular matrix with ones on its diagonal. Its determinant is 1
  // whatever is drawn, so they are never dependent.
  check("frame", [](Source& s) {
    return QelMathAxis(QelMathPoint(s.Rarely(), s.Rarely(), s.Rarely()), {1, s.Rarely(), 0},
                       {0, 1, s.Rarely()}, {0, 0, 1});
  });
  check("transformation", [](Source& s) {
    // The second argument lies between 2 and 4, so it is never zero.
    return QelMathTransformation(QelMathPoint(s.Rarely(), s.Rarely(), 0), 2 + s.Rarely());
  });
  check("transformation of a plane", [](Source& s) {
    QelMathTransformation2D t;
    t.SetCoef(s.Rarely(), s.Rarely(), s.Rarely(), s.Rarely(), s.Rarely(), s.Rarely());
    return t;
  });
  check("parameter", [](Source& s) { return QelCrvParam(s.Number(), 1 + s.Below(2), nullptr); });
  check("surface parameter",
        [](Source& s) { return QelSurParam(s.Number(), 1 + s.Below(2), s.Rarely(), 1, nullptr); });
  check(
      "limits",
      [](Source& s) {
        // One in eight is default-constructed, so such limits meet both their like and limits that
        // were set.
        if (s.Below(8) == 0) return QelCrvLimits();
        const QelCrvParam low(s.Number(), 1 + s.Below(2), nullptr);
        // The arc of the upper end is 0 to 2 above that of the lower end, so it never comes before
        // it: from arc 2 it may be 2, 3 or 4.
        return QelCrvLimits(low, QelCrvParam(s.Number(), low.GetArcNumber() + s.Below(3), nullptr));
      },
      kWithExtents);
  check(
      "surface limits",
      [](Source& s) {
        // Negating the first two numbers keeps each lower bound at or below its upper one. A drawn
        // 0.0 becomes -0.0, which must still count as equal to 0.0.
        return s.Below(8) ? QelSurLimits(-s.Number(), -s.Rarely(), s.Number(), s.Rarely(), nullptr)
                          : QelSurLimits();
      },
      kWithExtents);
}

TEST(CompareProperties, PointSetsAndScaleOptions) {
  EXPECT_EQ(CheckProperties<QelMathSetOfPointsND>(
                "set of points",
                [](Source& s) {
                  // The second argument is drawn apart from the number of points, so it may be 0
                  // although two points are added, and sets with equal points may differ in it.
                  auto set = std::make_unique<QelMathSetOfPointsND>(2, s.Below(9));
                  for (int i = s.Below(3); i > 0; --i) {
                    const double point[] = {s.Number(), s.Rarely()};
                    set->AddPoint(point);
                  }
                  return set;
                },
                [](const auto& first, const auto& second, double tolerance, QelCompareResult& result) {
                  // The caller knows the number of points of its first set.
                  return SameData(&first, &second, 2, first.GetNumberOfPoints(), tolerance, result);
                }),
            kSameOrDifferent);
  EXPECT_EQ(CheckProperties<QelMathAttrScaleOption>(
                "scale option",
                [](Source& s) {
                  const int powers[] = {s.Below(2), s.Below(2)};
                  auto option =
                      std::make_unique<QelMathAttrScaleOption>(s.Below(2), powers, s.Below(3), powers);
                  option->SetReview(s.Below(3));
                  return option;
                },
                [](const auto& first, const auto& second, double, QelCompareResult& result) {
                  // This overload takes no tolerance, so the rounds for 0 and 1e-6 ask the same
                  // question twice.
                  return SameData(first, second, result);
                }),
            kSameOrDifferent);
}

std::unique_ptr<QelKnotVector> DrawKnots(Source& s) {
  std::vector<double> knots;
  std::vector<int> multiplicities;
  // The first knot is at most 2 and the last at least 5, so the ranges of any two vectors overlap
  // from 2 to 5.
  const int first = s.Below(3), last = 5 + s.Below(2);
  for (int knot = first; knot <= last; ++knot) {
    // Only inner knots are dropped, so at least the two ends remain. With first 1, last 5 and 3
    // dropped, the knots are 1, 2, 4, 5.
    if (knot > first && knot < last && s.Below(6) == 0) continue;
    // The shift of 1e-7 is far below the spacing of 1, so the knots keep increasing. It counts at
    // tolerance 0 and not at 1e-6.
    knots.push_back(knot + (s.Below(6) ? 0.0 : 1e-7));
    multiplicities.push_back(s.Below(6) ? 1 : 2);
  }
  // Both ends get 4, one more than the 3 passed first to the constructor, whatever the loop drew
  // for them.
  multiplicities.front() = multiplicities.back() = 4;
  return std::make_unique<QelKnotVector>(3, false, static_cast<int>(knots.size()), knots.data(),
                                         multiplicities.data(), s.Below(4) ? 0 : 2);
}

TEST(CompareProperties, KnotVectors) {
  EXPECT_EQ(CheckProperties<QelKnotVector>("knot vector", &DrawKnots, &CompareValues<QelKnotVector>),
            kSameOrDifferent);
  EXPECT_EQ(CheckProperties<QelKnotVector>(
                "common run", &DrawKnots,
                [](const auto& first, const auto& second, double tolerance, QelCompareResult& result) {
                  int start[2] = {0, 0}, length = 0, mirroredStart[2] = {0, 0}, mirroredLength = 0;
                  QelCompareResult mirrored;
                  // The reverse comparison writes to a result of its own, so the one under test
                  // stays untouched. Its starts are passed in reverse too, so index 0 belongs to
                  // first and index 1 to second in both arrays.
                  SameData(second, first, tolerance, false, false, mirroredStart[1], mirroredStart[0],
                           mirroredLength, mirrored);
                  const bool isSame =
                      SameData(first, second, tolerance, false, false, start[0], start[1], length, result);
                  EXPECT_EQ(length, mirroredLength);
                  EXPECT_EQ(start[0], mirroredStart[0]);
                  EXPECT_EQ(start[1], mirroredStart[1]);
                  // The knots of the run are checked only when the vectors are found the same. At
                  // tolerance 0 EXPECT_NEAR demands equal numbers.
                  for (int i = 0; isSame && i < length; ++i) {
                    EXPECT_NEAR(first.GetKnots()[start[0] + i], second.GetKnots()[start[1] + i], tolerance);
                  }
                  return isSame;
                }),
            kSameOrDifferent);
}

// A function of any class with a readable definition, owning what it is made of.
std::unique_ptr<QelMathFunctionX> DrawFunction(Source& s, int depth) {
  // Gives up ownership with release, because the composed functions take raw pointers and delete
  // them. Each level lowers depth by one, which ends the recursion.
  const auto component = [&] { return DrawFunction(s, depth - 1).release(); };
  // The leading coefficient is always 1 and the borders always increase, since the last is at
  // least 2.
  const double c[] = {1, s.Rarely(), s.Rarely(), s.Rarely()}, borders[] = {0, 1, 2 + s.Rarely()};
  QelMathFunctionX* f = nullptr;
  // Cases 0 to 5 need no components and are the only ones left at depth 0. A new class without
  // components must be numbered among them, and both bounds must follow the cases.
  switch (s.Below(depth > 0 ? 14 : 6)) {
    case 0:
      f = new QelMathPolynomX(s.Below(3), c, s.Rarely());
      break;
    case 1:
      f = new QelMathLinearX(c[1], c[2]);
      break;
    case 2:
      f = new QelMathCubicX(c, s.Rarely());
      break;
    case 3:
      // One in three gets a tolerance object and the others null, so both forms meet in the pairs.
      f = new QelMathTrigonometricX(c[1], c[2], c[3], 1, s.Below(3) ? nullptr : &QelGetDefaultTolerance());
      break;
    case 4:
      f = new QelMathArctanCosX(1, c[1], 1, c[2], c[3]);
      break;
    case 5:
      f = new QelMathHyperbolicX(1, c[1], c[2], c[3]);
      break;
    case 6:
      f = new QelMathFractionXDel(component(), component(), QelGetDefaultTolerance());
      break;
    case 7:
      f = new QelMathAngleFromUVXDel(component(), component(), {0, s.Rarely()}, 1, 0, s.Below(2),
                                     QelGetDefaultTolerance());
      break;
    case 8: {
      const QelMathFunctionX* const parts[] = {component(), component()};
      f = new QelMathCombinationXDel(2, parts, c, 1);
      break;
    }
    case 9: {
      const QelMathFunctionX* const parts[] = {component(), component()};
      // Two parts need three borders, which is the length of the array above.
      f = new QelMathPiecewiseXDel(2, borders, parts);
      break;
    }
    case 10:
      f = new QelMathSingleMemoryXDel(component(), s.Number());
      break;
    case 11:
      f = new QelMathDefinitionMemoryXDel(component(), 0, 1 + s.Rarely());
      break;
    case 12:
      f = new QelMathPeriodicXDel(component(), 1 + s.Rarely(), 0);
      break;
    case 13:
      f = new QelMathScaleFunctionXDel(component(), 1, s.Rarely());
      break;
  }
  return std::unique_ptr<QelMathFunctionX>(f);
}

TEST(CompareProperties, Functions) {
  const auto compare = [](const auto& first, const auto& second, double tolerance, QelCompareResult& result) {
    return SameData(&first, &second, tolerance, result);
  };
  const auto copy = [](const QelMathFunctionX& f) {
    // The copy has components of its own, so the comparison must go down into them to find the two
    // the same.
    return std::unique_ptr<QelMathFunctionX>(f.DeepDuplicate());
  };
  // Functions may also be not comparable, and all three outcomes must occur at every depth, even
  // at 0 where no function has components.
  const std::set<int> expected{QelCompareSame, QelCompareDifferent, QelCompareNotComparable};
  for (const int depth : {0, 1, 3}) {
    EXPECT_EQ(CheckProperties<QelMathFunctionX>(
                  "function", [=](Source& s) { return DrawFunction(s, depth); }, compare, copy),
              expected);
  }
}

TEST(CompareProperties, Deformations) {
  EXPECT_EQ(CheckProperties<QelMathCylindricDeformation>(
                "deformation",
                [](Source& s) {
                  std::unique_ptr<QelMathCylindricDeformation> d;
                  const double radius = 1 + s.Number();
                  // Both classes are mixed in one collection. A folded and an unfolded deformation
                  // may only be the same or different; not comparable would fail the expected set.
                  if (s.Below(2)) {
                    d = std::make_unique<QelMathCylindricDeformationFolded>(radius);
                  } else {
                    d = std::make_unique<QelMathCylindricDeformationUnfolded>(radius);
                  }
                  d->SetArctanLimit(s.Rarely());
                  return d;
                },
                [](const auto& first, const auto& second, double tolerance, QelCompareResult& result) {
                  return SameData(&first, &second, tolerance, result);
                },
                [](const auto& d) {
                  // Duplicate answers a more general type, so its result is cast back. The
                  // unique_ptr then owns the copy.
                  return std::unique_ptr<QelMathCylindricDeformation>(
                      static_cast<QelMathCylindricDeformation*>(d.Duplicate()));
                }),
            kSameOrDifferent);
}

}  // namespace
