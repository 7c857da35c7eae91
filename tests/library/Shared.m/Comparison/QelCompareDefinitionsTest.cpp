/*
 * Compares two bisector definitions that start out with equal data, after changing one property in
 * each. A table names the property, how to set it from a number and the outcome expected when the
 * numbers differ. Each row is run with different numbers and again with equal ones, so it shows
 * both that a property counts and that setting it alone makes no difference.
 */
#include "library/Shared.m/Comparison/QelCompareDefinitions.h"

#include <array>
#include <functional>

#include "library/QelClassTest.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareTestSupport.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelSpecBissectorSurfaceDef.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelCompareContext.h"

namespace {

using Definition = QelSpecBissectorSurfaceDef;

class QelCompareDefinitionsTest : public QelClassTest {
 protected:
  // Makes a new plane at each call, so two curves of the same height are equal in content but are
  // different objects on different surfaces.
  QelPCurve* CreateCurve(double height) {
    QelSurface* const plane = factory->CreatePlane(QelMathPlane());
    return factory->CreatePLine(plane->CreateParam(0, 0), plane->CreateParam(100, height), plane);
  }
  // The array has three coordinates, which is enough for both dimensions in use, 2 and 3.
  static void SetMapping(Definition& definition, int dimension, double value) {
    QelMathSetOfPointsND mapping(dimension);
    mapping.AddPoint(std::array{value, 5.0, 6.0}.data());
    definition.SetMapping(&mapping);
  }
  // The rows below show that the last vector counts with type 2 but not with type 1.
  static void Constrain(Definition& definition, short type, double x, double last) {
    definition.SetConstraint(1, type, {x, 0, 0}, {0, 1, 0}, {0, 0, 1}, {last, 0, 0});
  }
  // The outcome for two definitions that are the same but for what the changes make of them.
  int CompareAfter(const std::function<void(Definition&)>& changeFirst,
                   const std::function<void(Definition&)>& changeSecond) {
    Definition first(curve, {10, 60, nullptr}, 30, 5);
    // Gets a curve of its own, so that equal definitions can't pass merely because they share a
    // pointer.
    Definition second(CreateCurve(0), {10, 60, nullptr}, 30, 5);
    changeFirst(first);
    changeSecond(second);
    QelCompareContext context(nullptr, 1e-3);
    return OutcomeOf([&](QelCompareResult& result) {
      return SameData(static_cast<const Definition*>(&first), static_cast<const Definition*>(&second),
                      context, result);
    });
  }

  QelPCurve* const curve = CreateCurve(0);
};

TEST_F(QelCompareDefinitionsTest, OfBisectors) {
  const auto nothing = [](Definition&) {};
  EXPECT_EQ(CompareAfter(nothing, nothing), QelCompareSame);
  const struct {
    const char* name;
    std::function<void(Definition&, double)> set;
    int outcome;
  } rows[] = {
      {"level", [](Definition& d, double x) { d.SetLevel(static_cast<int>(x)); }, QelCompareDifferent},
      {"point",
       [](Definition& d, double x) {
         d.SetForceThroughPoint({x, 2, 3});
       },
       QelCompareDifferent},
      {"mapping", [](Definition& d, double x) { SetMapping(d, 2, x); }, QelCompareDifferent},
      {"mapping in space", [](Definition& d, double x) { SetMapping(d, 3, x); }, QelCompareError},
      {"constrained point", [](Definition& d, double x) { Constrain(d, 1, x, 0); }, QelCompareDifferent},
      {"last vector of a full constraint", [](Definition& d, double x) { Constrain(d, 2, 0, x); },
       QelCompareDifferent},
      {"last vector, which doesn't count", [](Definition& d, double x) { Constrain(d, 1, 0, x); },
       QelCompareSame},
      {"limits",
       [](Definition& d, double x) {
         d.SetLimitsOnPCrv1({x, 60, nullptr});
       },
       QelCompareDifferent},
      {"curve", [&](Definition& d, double x) { d.SetBissectorData(nullptr, CreateCurve(x), nullptr); },
       QelCompareDifferent},
  };
  for (const auto& row : rows) {
    SCOPED_TRACE(row.name);
    // The inner function takes x by value, because x is gone once setTo returns. The row can be
    // taken by reference, as it outlives both calls.
    const auto setTo = [&](double x) { return [&row, x](Definition& d) { row.set(d, x); }; };
    EXPECT_EQ(CompareAfter(setTo(1), setTo(2)), row.outcome);
    // A mapping in space is an error even against an equal one. Any other row must give the same
    // again; for the curve that means two separate curves, both ending at (100, 1).
    EXPECT_EQ(CompareAfter(setTo(1), setTo(1)),
              row.outcome == QelCompareError ? QelCompareError : QelCompareSame);
  }
  // A mapping on one side and none on the other is a difference, not an error.
  const auto withMapping = [](Definition& d) { SetMapping(d, 2, 1); };
  EXPECT_EQ(CompareAfter(withMapping, nothing), QelCompareDifferent);
}

}  // namespace
