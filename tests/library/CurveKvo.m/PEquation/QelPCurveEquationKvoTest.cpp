/*
 * Tests p-curves whose u and v are each a function of the parameter. They cover refused limits and
 * functions, maps of the parameter plane, replacing a function and loading a curve with a pole at
 * its end. The fixture shares a plane, the functions t and t squared and a quarter turn, so that
 * expected places can be worked out by hand. Maps are applied to the implementation object through
 * Apply, and the results are read back through the interface.
 */
#include "platform/interfaces/QelPCurveEquation.h"

#include <cmath>
#include <limits>
#include <string>
#include <vector>

#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"
#include "library/CurveKvo.m/QelPCurveChecks.h"
#include "library/QelClassTest.h"
#include "platform/framework/QelError.h"
#include "platform/functions/QelMathFractionX.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// Coefficients start with the constant, so {0, 0, 1} is t squared. The list must not be empty,
// else the degree would be -1.
QelMathPolynomX Polynomial(std::vector<double> coefficients) {
  return {static_cast<int>(coefficients.size()) - 1, coefficients.data()};
}

class QelPCurveEquationKvoTest : public QelClassTest {
 protected:
  static void ExpectPlace(const QelPCurve* curve, double t, double u, double v) {
    const auto [foundU, foundV] = curve->EvalPointUV(curve->CreateParam(t)).GetParams();
    EXPECT_NEAR(foundU, u, 1e-14) << t;
    EXPECT_NEAR(foundV, v, 1e-14) << t;
  }
  static void Apply(QelPCurve* curve, const QelMathTransformation2D& map, QelTransfoManager* manager,
                    QelMathTransformation1D* params = nullptr) {
    static_cast<QelPCurveKvo&>(*curve->GetImplKvo()).ApplyTransformation2D(manager, map, params);
  }

  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  const QelMathPolynomX t = Polynomial({0, 1}), square = Polynomial({0, 0, 1});
  // Takes (u, v) to (-v, u): the curve (t, t * t) becomes (-t * t, t).
  const QelMathTransformation2D quarterTurn{QelMath2x2Matrix({0, 1}, {-1, 0}), {}};
};

TEST_F(QelPCurveEquationKvoTest, IsAPCurve) {
  QelCheckPCurves(
      [](QelGeoFactory& made, QelSurface* support, const QelSurLimits& room) {
        const auto [u0, v0, u1, v1] = room.GetExtremities();
        // Within the greatest limits, 0 to 2.1, u goes from u0 over 0.861 of the width (0.42 +
        // 0.441), so it stays in the room. The functions are locals here, and the curve is used
        // after they are gone.
        const QelMathPolynomX u = Polynomial({u0, 0.2 * (u1 - u0), 0.1 * (u1 - u0)});
        const QelMathTrigonometricX v(0.3 * (v1 - v0), 0.2 * (v1 - v0), 0.5 * (v0 + v1), 1.7);
        return made.CreatePCurveEquation(&u, &v, 0.1, 2, 0, 2.1, support);
      },
      {.findsParams = false});
}

TEST_F(QelPCurveEquationKvoTest, RefusesLimitsWithoutLength) {
  const auto create = [&](double start, double end, double maxStart, double maxEnd) {
    return factory->CreatePCurveEquation(&t, &square, start, end, maxStart, maxEnd, plane);
  };
  // Without an error the text is empty, and the searches below then fail the test.
  const auto messageOf = [&](double start, double end, double maxStart, double maxEnd) -> std::string {
    try {
      create(start, end, maxStart, maxEnd);
    } catch (const QelError& error) {
      // The number is 0 in both cases, though the lengths asked for are -1 and 0.
      EXPECT_EQ(error.GetNumbers(), std::vector<double>{0});
      return error.what();
    }
    return "";
  };
  // Both pairs are reversed here, and the message is about the inner one.
  EXPECT_NE(messageOf(1, 0, 1, 0).find("End - Start"), std::string::npos);
  EXPECT_NE(messageOf(0, 1, 2, 2).find("MaxEnd - MaxStart"), std::string::npos);
  QelPCurve* const curve = create(0, 1, 0, 1);
  curve->SetLimits(QelCrvLimits(-1, 3, curve->GetParamReference()));  // beyond the greatest ones
  // A refused change leaves the limits of the call before.
  EXPECT_EQ(ErrorCodeOf([&] { curve->SetLimits(QelCrvLimits(2, 2, curve->GetParamReference())); }), 0x20008u);
  ExpectLimits(curve, -1, 3);
}

TEST_F(QelPCurveEquationKvoTest, RefusesFunctionsWithoutGoodValues) {
  const double infinite = std::numeric_limits<double>::infinity();
  const QelMathPolynomX one = Polynomial({1}), steep = Polynomial({1, infinite});
  const QelMathFractionX flat(&one, &steep, QelGetDefaultTolerance());  // 0, with a derivative that is none
  QelPCurveEquation* const curve = factory->CreatePCurveEquation(&t, &square, 0, 1, 0, 1, plane);
  // The casts give both entries one type, without which the list could not be deduced.
  for (const QelMathFunctionX* const function :
       {static_cast<const QelMathFunctionX*>(&steep), static_cast<const QelMathFunctionX*>(&flat)}) {
    EXPECT_EQ(ErrorCodeOf([&] { factory->CreatePCurveEquation(&t, function, 0, 1, 0, 1, plane); }), 0x20008u);
    EXPECT_EQ(ErrorCodeOf([&] { curve->SetEquationU(function); }), 0x20008u);
  }
  // The refused functions have not replaced u: the curve still gives 0.5 and its square.
  ExpectPlace(curve, 0.5, 0.5, 0.25);
}

// The growth of the parameter outlives later maps.
TEST_F(QelPCurveEquationKvoTest, ParametersCanGrow) {
  QelPCurve* const curve = factory->CreatePCurveEquation(&t, &square, 0, 1, 0, 1, plane);
  QelTransfoManager manager(QelMathTransformation(QelMathO, 2), factory.get(), QelDuplicate);
  manager.SetIsoSimilitudeFixed(true);
  QelMathTransformation1D params;
  Apply(curve, {QelMath2x2Matrix({2, 0}, {0, 2}), {}}, &manager, &params);
  // The curve now runs from 0 to 2, where 2 stands for the old 1.
  EXPECT_EQ(params.Apply(1), 2);
  // The same params object is passed again, so the identity has to be written by this call over
  // the doubling from before.
  Apply(curve, quarterTurn, nullptr, &params);
  EXPECT_TRUE(params.IsIdentity());
  ExpectEnds(curve->GetLimits(), 0, 2);
  ExpectEnds(curve->GetMaxLimits(), 0, 2);
  // Parameter 2 means 1 in the functions: (1, 1) is doubled to (2, 2) and turned to (-2, 2). Had
  // the growth been lost, it would be (-8, 4).
  ExpectPlace(curve, 2, -2, 2);
}

// Where a function has a pole, the other coordinate is as good as before.
TEST_F(QelPCurveEquationKvoTest, MapsLeaveOutWhatDoesNotCount) {
  const QelMathPolynomX one = Polynomial({1});
  const QelMathFractionX pole(&one, &t, QelGetDefaultTolerance());
  QelPCurve* const curve = factory->CreatePCurveEquation(&t, &pole, 0, 1, 0, 1, plane);
  Apply(curve, quarterTurn, nullptr);
  // The new v is t plus 0 times 1 / t. At 0 that product would be 0 times infinity, which is not a
  // number, so a term with factor 0 has to be left out.
  EXPECT_EQ(curve->EvalPointUV(curve->CreateParam(0)).GetParamV(), 0);
}

TEST_F(QelPCurveEquationKvoTest, TakesItsOwnFunctions) {
  QelPCurveEquation* const curve = factory->CreatePCurveEquation(&t, &square, 0, 2, 0, 2, plane);
  Apply(curve, quarterTurn, nullptr);
  // Taken before the functions are fetched and held to the end, as u and v are still evaluated
  // after both have been replaced.
  const QelEquationLock lock(curve);
  const QelMathFunctionX *u, *v;
  curve->GetGlobalEquationUV(u, v);
  // The argument is the function the curve holds already, so it must not be lost before it has
  // been taken over.
  curve->SetEquationU(u);
  ExpectPlace(curve, 2, -4, 2);
  curve->SetEquationV(&square);
  ExpectPlace(curve, 2, -4, 4);
  EXPECT_EQ(u->Eval(2), -4);
  // The pointer still gives the former v, t, while the curve itself gives 4.
  EXPECT_EQ(v->Eval(2), 2);
}

TEST_F(QelPCurveEquationKvoTest, IsLoadedWithoutThePolesAtItsEnds) {
  // t / (t - 1) has its pole at 1, just where the curve ends.
  const QelMathPolynomX denominator = Polynomial({-1, 1});
  const QelMathFractionX pole(&t, &denominator, QelGetDefaultTolerance());
  const QelPCurve* const curve = factory->CreatePCurveEquation(&pole, &t, 0, 1, 0, 1, plane);
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  const auto* const copy = static_cast<const QelPCurve*>(loaded->FindObjectFromTag(curve->GetTag()));
  const double end = copy->GetEndLimit().GetParam();
  EXPECT_LT(end, 1);
  // The end moves by less than 1e-9, which is enough for a finite u. The greatest limit moves
  // along with it, while the start, without a pole, stays at exactly 0.
  EXPECT_GT(end, 1 - 1e-9);
  EXPECT_EQ(copy->GetMaxLimits().GetHigh().GetParam(), end);
  EXPECT_EQ(copy->GetMaxLimits().GetLow().GetParam(), 0);
  EXPECT_TRUE(std::isfinite(copy->EvalPointUV(copy->GetEndLimit()).GetParamU()));
}

}  // namespace
