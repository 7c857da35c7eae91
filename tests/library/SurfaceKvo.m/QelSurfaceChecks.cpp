/*
 * Puts a surface of whatever kind through one set of checks, comparing its answers with each other
 * and with a grid of sampled points and normals. QelCheckSurfaces has the caller's maker build the
 * surface on several planes and in three sizes, and gives it to a SurfaceChecker, then again after
 * trimming and, for ordinary cases, after a scaling with a mirror. The checker samples the surface
 * once on construction and derives its tolerances from these samples, so a changed surface needs a
 * new checker. QelSurfaceAbilities says which answers a kind of surface can give and which checks
 * to leave out.
 */
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "library/QelGeometryChecks.h"
#include "platform/functions/QelMathFunctionRN.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/functions/QelTestFunctionXY.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathAABB.h"
#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathDirBox.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathGridOfVectors.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathOBBCloud.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathPoint2D.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelSurEvalLocal.h"
#include "platform/objects/QelSurEvalResult.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// The gap between 1 and the next double, about 2.2e-16. The tolerances are multiples of it, scaled
// by the sizes involved.
constexpr double kRounding = std::numeric_limits<double>::epsilon();
constexpr int kSide = 41;  // samples in u and in v
constexpr int kEverything = QelSurEvalCommand::EvalPoint | QelSurEvalCommand::EvalFirstDerivative |
                            QelSurEvalCommand::EvalNormal | QelSurEvalCommand::EvalSecondDerivative |
                            QelSurEvalCommand::EvalThirdDerivative;

// Holds one surface to the samples taken when the checker was made. Run goes through the checks;
// the private methods share the samples, the limits and the tolerances, and leave the surface's
// limits and place as they found them.
class SurfaceChecker {
 public:
  SurfaceChecker(QelGeoFactory& factory, const QelMathPlane& plane, QelSurface& surface,
                 const QelSurfaceAbilities& abilities)
      : _factory(factory),
        _plane(plane),
        _surface(surface),
        _abilities(abilities),
        _limits(surface.GetLimits()) {
    // The samples come first because HullOf reads them, and the size and the noise are computed
    // from the hull.
    _surface.EvalMultiple(_limits, kSide, kSide, QelSurEvalCommand::EvalPoint | QelSurEvalCommand::EvalNormal,
                          _samples);
    const QelMathBox hull = HullOf(0, kSide - 1, 0, kSide - 1);
    _size = hull.GetLow().DistanceTo(hull.GetHigh());
    // Coordinates far from the origin round more coarsely, so the distance from it counts as well
    // as the size. A surface of size 40 beside the origin gets about 100 * 2.2e-16 * 41 = 9e-13.
    _noise = 100 * kRounding * (_size + hull.GetLow().DistanceTo(QelMathO) + 1);
  }

  // Functions are looked at closely where they aren't lost in large numbers.
  void Run(bool withFunctions = false) {
    // Without limits or extent the tolerances below would mean nothing, so these two end the run.
    // A fatal failure within one of the checks ends only that check, and the next ones still run.
    ASSERT_FALSE(_limits.IsEmpty());
    ASSERT_GT(_size, 0);
    CheckDerivatives();
    CheckOtherEvaluations();
    CheckEquations();
    CheckTurns();
    if (withFunctions) CheckPatchFunctions();
    CheckParams();
    CheckParamsOfPoints();
    CheckBoxes();
    CheckOrientedBoxes();
    CheckDirectionBoxes();
    CheckMotions();
    CheckInvariance();
    CheckIsoparametrics();
    CheckLinesAndCircles();
    CheckOffsets();
    // Periodic knots are an offence by definition.
    const auto isPeriodic = [](const QelKnotVector* knots) { return knots && knots->IsPeriodic() ? 1 : 0; };
    EXPECT_EQ(_surface.Completed(),
              isPeriodic(_surface.GetKnotVectorU()) + isPeriodic(_surface.GetKnotVectorV()));
    if (_abilities.hasRecord) QelCheckRecordAndDump(_factory, _surface);
  }

 private:
  // v runs fastest in what EvalMultiple fills, so sample (i, j) is at i * 41 + j, and (1, 2) is at
  // 43.
  const QelMathPoint& Sample(int i, int j) { return _samples.GetPoints()->GetPoints()[i * kSide + j]; }
  const QelMathVector& Normal(int i, int j) { return _samples.GetNormals()->GetVectors()[i * kSide + j]; }
  QelSurParam ParamOf(int i, int j) const {
    QelSurParam param;
    // The ratios are the ones EvalMultiple uses for its grid, so this parameter belongs to
    // Sample(i, j). Index 20 is the middle of the range.
    param.SetParam(i / (kSide - 1.0), j / (kSide - 1.0), _limits);
    return param;
  }
  QelMathBox HullOf(int i0, int i1, int j0, int j1) {
    // A hull of samples lies within the true extent and can fall short of it between samples.
    QelMathBox hull;
    for (int i = i0; i <= i1; ++i) {
      for (int j = j0; j <= j1; ++j) hull.AddInside(Sample(i, j));
    }
    return hull;
  }
  // Calls use(i, j) for some samples, those of the corners and the edges among them.
  template <class Use>
  static void ForSomeSamples(Use&& use) {
    for (const int i : {0, 1, 17, 20, kSide - 1}) {
      for (const int j : {0, 13, 20, kSide - 2, kSide - 1}) use(i, j);
    }
  }

  // Calls check(param, stepU, stepV) at places inside of some of the patches, with small parts of their
  // widths.
  template <class Check>
  void InsidePatches(Check&& check) {
    QelSurParam low, high;
    _limits.GetExtremities(low, high);
    const int arcsU = high.GetPatchU() - low.GetPatchU(), arcsV = high.GetPatchV() - low.GetPatchV();
    // The stride lets at most four patches through in each direction: with 10 arcs it is 1 + 10 /
    // 4 = 3, which visits the patches 0, 3, 6 and 9 after the first. Up to three arcs, it visits
    // every patch.
    for (int i = low.GetPatchU(); i <= high.GetPatchU(); i += 1 + arcsU / 4) {
      for (int j = low.GetPatchV(); j <= high.GetPatchV(); j += 1 + arcsV / 4) {
        QelSurParam start, end;
        _surface.GetInternalLimits(i, j).GetExtremities(start, end);
        const double u = start.GetLocalParamU(), v = start.GetLocalParamV();
        const double widthU = end.GetLocalParamU() - u, widthV = end.GetLocalParamV() - v;
        // Limits that end on a border between patches can leave a patch of no width, where no step
        // could be taken. Written this way, the test also skips a width that isn't a number.
        if (!(widthU > 0 && widthV > 0)) continue;
        for (const double ratio : {0.1, 0.47, 0.9}) {
          // The places run against each other in u and v: ratio 0.1 is near the start of u and the
          // end of v. A tenth of the width remains on the nearest side, far more than the two
          // thousandths that the differences step away.
          const QelSurParam param = _surface.CreateParam(u + ratio * widthU, i, v + (1 - ratio) * widthV, j);
          check(param, widthU / 1000, widthV / 1000);
        }
      }
    }
  }

  // What rounding can leave of a derivative that vanishes, such as those along a pole.
  double DerivativeNoise(const QelSurParam& param, int orderU, int orderV) const {
    QelSurParam start, end;
    // The whole patch is measured, not its trimmed part, as its functions are defined on all of
    // it.
    _surface.GetInternalMaxLimits(param.GetPatchU(), param.GetPatchV()).GetExtremities(start, end);
    const double widthU = end.GetLocalParamU() - start.GetLocalParamU(),
                 widthV = end.GetLocalParamV() - start.GetLocalParamV();
    // Each order of derivation divides by the width once more. For size 40 and width 2, a second
    // derivative in u gets 100 * 2.2e-16 * 40 / 4, about 2.2e-13.
    return 100 * kRounding * _size / (std::pow(widthU, orderU) * std::pow(widthV, orderV));
  }
  // For a place in S | Su, Sv | Suu, ...
  double DerivativeNoise(const QelSurParam& param, int place) const {
    // Takes away the rows of 1, 2, 3 entries until the place lies within its row. Place 4 becomes
    // 3 in order 1 and then 1 in order 2: once in u and once in v, which is Suv.
    int order = 0;
    while (place > order) place -= ++order;
    return DerivativeNoise(param, order - place, place);
  }

  // All derivatives up to the third at one parameter, in rows by order and within a row by the
  // number of derivations in v. The index arithmetic of the checks relies on this order.
  struct Values {
    QelMathVector orders[10];  // S | Su, Sv | ...
    QelMathVector normal;
    Values(const QelSurface& surface, const QelSurParam& param) {
      QelSurEvalLocal local;
      surface.EvalLocal(param, kEverything, local);
      // The point is kept as a vector from the origin, so that differences of points and of
      // derivatives are taken by the same code.
      const QelMathVector values[] = {local.GetPoint() - QelMathO, local.GetFirstDerivU(),
                                      local.GetFirstDerivV(),      local.GetSecondDerivU2(),
                                      local.GetSecondDerivUV(),    local.GetSecondDerivV2(),
                                      local.GetThirdDerivU3(),     local.GetThirdDerivU2V(),
                                      local.GetThirdDerivUV2(),    local.GetThirdDerivV3()};
      std::copy(values, values + 10, orders);
      normal = local.GetNormal();
    }
  };

  // Every derivative against differences of the one below, in u and in v.
  void CheckDerivatives() {
    InsidePatches([&](const QelSurParam& param, double stepU, double stepV) {
      const Values here(_surface, param);
      for (const bool alongV : {false, true}) {
        const double step = alongV ? stepV : stepU;
        const auto at = [&](int steps) {
          return Values(
              _surface,
              _surface.CreateParam(param.GetLocalParamU() + (alongV ? 0 : steps * step), param.GetPatchU(),
                                   param.GetLocalParamV() + (alongV ? steps * step : 0), param.GetPatchV()));
        };
        // Values at two steps on both sides, for the five-point formula (a - 8b + 8c - d) / 12h,
        // whose error falls with the fourth power of the step. All of them stay on the patch of
        // the parameter, so no border is crossed.
        const Values a = at(-2), b = at(-1), c = at(1), d = at(2);
        for (int order = 0, k = 0; order < 3; ++order) {
          for (int inV = 0; inV <= order; ++inV, ++k) {
            const QelMathVector expected =
                (a.orders[k] - 8 * b.orders[k] + 8 * c.orders[k] - d.orders[k]) / (12 * step);
            // The derivative in u of entry k stands order + 1 places further, the one in v one
            // more. For Su, k = 1 and order = 1, that gives 3 for Suu and 4 for Suv.
            const QelMathVector derivative = here.orders[k + order + 1 + (alongV ? 1 : 0)];
            // A thousand steps are the width of the patch, so below / (1000 * step) is the size a
            // derivative would have if the value changed by its own amount across it. This keeps
            // the bound meaningful where the derivative itself vanishes.
            const double below = k == 0 ? _size : here.orders[k].Norm();
            // Rounding in the values is divided by the step in the difference, hence noise / step
            // in the bound. Points round by their distance from the origin, derivatives by their
            // own size and that of the patch's functions.
            const double noise =
                k == 0 ? _noise : 100 * kRounding * below + DerivativeNoise(param, order - inV, inV);
            EXPECT_LE((derivative - expected).Norm(),
                      1e-5 * (derivative.Norm() + below / (1000 * step)) + noise / step)
                << "derivative of order " << order - inV << ", " << inV << " along " << (alongV ? "v" : "u")
                << " at " << param.GetLocalParamU() << ", " << param.GetLocalParamV() << " on patch "
                << param.GetPatchU() << ", " << param.GetPatchV();
          }
        }
      }
      const QelMathVector cross = here.orders[1] ^ here.orders[2];
      EXPECT_NEAR(here.normal.Norm(), 1, 1e-14);
      // The normal must point to the side of Su ^ Sv, not only along the same line; the opposite
      // one would make the left side negative.
      EXPECT_GE(here.normal * cross, (1 - 1e-12) * cross.Norm());
    });
  }

  // All forms give the same numbers; one parameter costs no allocation.
  void CheckOtherEvaluations() {
    constexpr int kU = 4, kV = 3;
    QelSurEvalResult all;
    _surface.EvalMultiple(_limits, kU, kV, kEverything, all);
    QelMathGridOfPoints points(kU, kV);
    // Each place holds two first derivatives or three second ones side by side, which the doubled
    // and tripled widths make room for.
    QelMathGridOfVectors firsts(kU, 2 * kV), seconds(kU, 3 * kV);
    _surface.Eval(_limits, 7, &points, &firsts, &seconds);
    for (int i = 0; i < kU; ++i) {
      for (int j = 0; j < kV; ++j) {
        QelSurParam param;
        param.SetParam(i / (kU - 1.0), j / (kV - 1.0), _limits);
        QelMathPoint point;
        QelMathDirection normal;
        QelMathVector d[10];
        QelSurEvalLocal local;
        // What receives the results is constructed before the count starts, so only allocations of
        // the evaluations themselves are counted.
        EXPECT_EQ(CountAllocations([&] {
                    _surface.EvalPoint(param, point);
                    _surface.EvalNormal(param, normal);
                    _surface.EvalFirstDeriv(param, d[1], d[2]);
                    _surface.EvalSecondDeriv(param, d[3], d[4], d[5]);
                    _surface.EvalThirdDeriv(param, d[6], d[7], d[8], d[9]);
                    _surface.EvalLocal(param, kEverything, local);
                  }),
                  0u);
        // Here order is an index into Values::orders, such as 4 for Suv, from which
        // DerivativeNoise finds the true orders. The default 0 serves for normals, which get no
        // such allowance.
        const auto expectSame = [&](const QelMathVector& a, const QelMathVector& b, int order = 0) {
          EXPECT_LE((a - b).Norm(), 1e-9 * a.Norm() + (order > 0 ? DerivativeNoise(param, order) : 0))
              << "order " << order << " at " << i << ", " << j;
        };
        const int place = i * kV + j;
        // Without a reference it holds global values.
        const auto [u, v] = param.GetParams();
        EXPECT_LE(point.DistanceTo(_surface.EvalPoint(QelSurParam(u, v, nullptr))), 10 * _noise);
        EXPECT_LE(point.DistanceTo(local.GetPoint()), _noise);
        EXPECT_LE(point.DistanceTo(all.GetPoints()->GetPoints()[place]), _noise);
        expectSame(normal, local.GetNormal());
        expectSame(normal, all.GetNormals()->GetVectors()[place]);
        const Values values(_surface, param);
        for (int k = 1; k < 10; ++k) expectSame(d[k], values.orders[k], k);
        expectSame(d[1], all.GetFirstDerivU()->GetVectors()[place], 1);
        expectSame(d[4], all.GetSecondDerivUV()->GetVectors()[place], 4);
        expectSame(d[9], all.GetThirdDerivV3()->GetVectors()[place], 9);
        if (!_abilities.fillsGrids) continue;
        EXPECT_LE(point.DistanceTo(points.GetPoints()[place]), _noise);
        // In these grids u runs fastest, unlike in the grid of points, where v does. For i = 1 and
        // j = 2 the point is at 1 * 3 + 2 = 5, but Su is at 2 * (1 + 4 * 2) = 18 and Sv at 19.
        for (int k = 0; k < 2; ++k) expectSame(d[1 + k], firsts.GetVectors()[2 * (i + kU * j) + k], 1 + k);
        for (int k = 0; k < 3; ++k) expectSame(d[3 + k], seconds.GetVectors()[3 * (i + kU * j) + k], 3 + k);
      }
    }
  }

  void CheckEquations() {
    // Held for as long as the functions are in use, here and in the other checks that ask the
    // surface for its equations.
    QelEquationLock lock(&_surface);
    const QelMathFunctionXY* global[3];
    _surface.GetGlobalEquation(global[0], global[1], global[2]);
    const QelMathFunctionRN* const implicit =
        _surface.HasImplicitEquation() ? _surface.GetImplicitEquation() : nullptr;
    EXPECT_EQ(implicit != nullptr, _surface.HasImplicitEquation());
    InsidePatches([&](const QelSurParam& param, double, double) {
      const QelMathFunctionXY* local[3];
      _surface.GetEquation(param.GetPatchU(), param.GetPatchV(), local[0], local[1], local[2]);
      const Values values(_surface, param);
      double f[10];
      const auto [u, v] = param.GetParams();
      for (int k = 0; k < 3; ++k) {
        // The global functions take the surface's own parameters, the functions of a patch take
        // the local ones. Both must reach the point that the evaluation gave.
        EXPECT_NEAR(global[k]->Eval(u, v), values.orders[0][k], _noise);
        // Fills f with the value and nine derivatives in the order of Values::orders, so the same
        // index serves both.
        local[k]->EvalOrders(param.GetLocalParamU(), param.GetLocalParamV(), 3, f);
        EXPECT_NEAR(f[0], values.orders[0][k], _noise);
        for (int n = 1; n < 10; ++n)
          EXPECT_NEAR(f[n], values.orders[n][k], 1e-9 * values.orders[n].Norm() + DerivativeNoise(param, n));
      }
      if (!implicit) return;
      const double point[] = {values.orders[0][0], values.orders[0][1], values.orders[0][2]};
      const QelMathVector gradient(implicit->EvalFirstDeriv(0, point), implicit->EvalFirstDeriv(1, point),
                                   implicit->EvalFirstDeriv(2, point));
      // Near the surface the implicit function grows as the gradient times the distance. Dividing
      // by the gradient thus bounds the distance, however the equation is scaled.
      EXPECT_LE(std::abs(implicit->Eval(point)), 10 * _noise * gradient.Norm());
      // The cross product vanishes for both directions of the gradient, so the sign of the
      // equation is left open.
      EXPECT_LE((gradient ^ values.normal).Norm(), 1e-6 * gradient.Norm());
    });
  }

  // A surface that closes is at the same place whole turns away, and so are its functions.
  void CheckTurns() {
    const QelSurLimits whole = _surface.GetMaxLimits();
    // The period is the length of the greatest limits. A direction that isn't periodic gets 0, so
    // the turns below leave its parameter alone.
    const double turnU = _surface.IsPeriodicU() ? whole.GetRangeU().GetLength() : 0;
    const double turnV = _surface.IsPeriodicV() ? whole.GetRangeV().GetLength() : 0;
    if (turnU == 0 && turnV == 0) return;
    const QelEquationLock lock(&_surface);
    const QelMathFunctionXY* xyz[3];
    _surface.GetGlobalEquation(xyz[0], xyz[1], xyz[2]);
    ForSomeSamples([&](int i, int j) {
      const auto [u, v] = ParamOf(i, j).GetParams();
      for (const int turns : {-2, 1}) {
        // Two turns back and one forward, both outside of the sampled range. With a period of 2
        // pi, u = 1 becomes about -11.6 and 7.3, and CreateParam as well as the global functions
        // must bring them back to the same point.
        const double a = u + turns * turnU, b = v + turns * turnV;
        const QelMathPoint place = _surface.EvalPoint(_surface.CreateParam(a, b));
        EXPECT_LE(place.DistanceTo(Sample(i, j)), 1e-9 * _size + _noise) << a << " " << b;
        EXPECT_LE(place.DistanceTo({xyz[0]->Eval(a, b), xyz[1]->Eval(a, b), xyz[2]->Eval(a, b)}),
                  1e-9 * _size + _noise)
            << a << " " << b;
      }
    });
  }

  // The functions of the first patch, as functions.
  void CheckPatchFunctions() {
    const QelEquationLock lock(&_surface);
    QelSurParam low, high;
    _limits.GetExtremities(low, high);
    // The patch numbers have to be read before low and high are used again for the limits of that
    // patch.
    const int i = low.GetPatchU(), j = low.GetPatchV();
    const QelMathFunctionXY* functions[3];
    _surface.GetEquation(i, j, functions[0], functions[1], functions[2]);
    _surface.GetInternalLimits(i, j).GetExtremities(low, high);
    for (const QelMathFunctionXY* const function : functions)
      CheckFunctionXY(*function, {low.GetLocalParamU(), high.GetLocalParamU()},
                      {low.GetLocalParamV(), high.GetLocalParamV()}, 1e-7);
  }

  void CheckParams() {
    QelSurParam low, high;
    _limits.GetExtremities(low, high);
    EXPECT_TRUE(_surface.GetStartLimit() == low);
    EXPECT_TRUE(_surface.GetEndLimit() == high);
    double u, v;
    const auto [u0, v0, u1, v1] = _limits.GetExtremities();
    // Relative to the largest parameter, with 1 added so that limits close to zero keep a margin.
    const double margin = 1e-9 * (1 + std::max({std::abs(u0), std::abs(v0), std::abs(u1), std::abs(v1)}));
    EXPECT_TRUE(_surface.GetMaxLimits().IsContaining(_limits, margin));
    for (const double ratio : {0.0, 0.3, 1.0}) {
      const double askedU = u0 + ratio * (u1 - u0), askedV = v0 + ratio * (v1 - v0);
      const QelSurParam param = _surface.CreateParam(askedU, askedV);
      param.GetParams(u, v);
      EXPECT_NEAR(u, askedU, margin);
      EXPECT_NEAR(v, askedV, margin);
      // A parameter taken apart into its patches and local values and put together again must name
      // the same point.
      EXPECT_LE(_surface.EvalPoint(param).DistanceTo(_surface.EvalPoint(_surface.CreateParam(
                    param.GetLocalParamU(), param.GetPatchU(), param.GetLocalParamV(), param.GetPatchV()))),
                _noise);
    }
    // Empty limits have to be refused, and the refusal must leave the old ones in place.
    EXPECT_NE(ErrorCodeOf([&] { _surface.SetLimits(QelSurLimits()); }), 0u);
    EXPECT_TRUE(_surface.GetLimits() == _limits);
  }

  void CheckParamsOfPoints() {
    QelSurParam found;
    if (!_abilities.findsParams) {
      // A surface that can't find parameters has to say so by this error, not by reporting no
      // solution.
      EXPECT_EQ(ErrorCodeOf([&] { _surface.GetParam(Sample(0, 0), found); }), 0x20008u);
      return;
    }
    ForSomeSamples([&](int i, int j) {
      ASSERT_NE(_surface.GetParam(Sample(i, j), found), QelSolutionNone) << "sample " << i << ", " << j;
      // Points are compared, not parameters, because a seam or a pole has several parameters for
      // the same point.
      EXPECT_LE(_surface.EvalPoint(found).DistanceTo(Sample(i, j)), 10 * _noise + 1e-9 * _size);
      ASSERT_NE(_surface.GetParam(Sample(i, j), found, _limits), QelSolutionNone)
          << "sample " << i << ", " << j;
      // On a closed surface a solution may lie a whole turn outside of the limits. The call that
      // is given the limits has to return one within them.
      EXPECT_TRUE(_limits.IsContaining(found)) << "sample " << i << ", " << j;
      EXPECT_LE(_surface.EvalPoint(found).DistanceTo(Sample(i, j)), 10 * _noise + 1e-9 * _size);
    });
  }

  void CheckBoxes() {
    const QelMathBox whole = HullOf(0, kSide - 1, 0, kSide - 1);
    QelExpectTight(_surface.GetBoundingBox(), whole, _size);
    // The corners fall on samples 5 to 25 in u and 10 to 40 in v, so the hull of just these
    // samples is the measure for the part's box.
    const QelSurLimits part(ParamOf(5, 10), ParamOf(25, 40));
    QelMathBox box;
    _surface.GetBox(part, box);
    QelExpectTight(box, HullOf(5, 25, 10, 40), _size);
    // Given in reverse, it is the same part.
    const QelSurLimits reversed(ParamOf(25, 40), ParamOf(5, 10));
    _surface.GetBox(reversed, box);
    QelExpectTight(box, HullOf(5, 25, 10, 40), _size);
    QelMathOBBCloud cloud;
    EXPECT_EQ(_surface.GetAdvancedBox(reversed, cloud), 0);
    QelMathAABB aligned;
    EXPECT_EQ(_surface.GetAdvancedBox(_limits, aligned), 0);
    QelExpectTight(aligned.GetBox(), whole, _size);

    QelSurParam low, high;
    _limits.GetExtremities(low, high);
    // The boxes of trimmed patches together must fit the surface tightly. Those of whole patches
    // may reach beyond the limits, so they only have to hold the samples.
    QelMathBox ofPatches, ofWholePatches;
    for (int i = low.GetPatchU(); i <= high.GetPatchU(); ++i) {
      for (int j = low.GetPatchV(); j <= high.GetPatchV(); ++j) {
        ofPatches.AddInside(_surface.GetInternalBoundingBox(i, j));
        ofWholePatches.AddInside(_surface.GetInternalMaxBoundingBox(i, j));
      }
    }
    QelExpectTight(ofPatches, whole, _size);
    ForSomeSamples([&](int i, int j) {
      // A box shrunk to one point turns the test for intersection into one for containment.
      EXPECT_TRUE(ofWholePatches.IsIntersecting(QelMathBox(Sample(i, j), Sample(i, j))));
    });
  }

  void CheckOrientedBoxes() {
    QelMathOBB box;
    ASSERT_EQ(_surface.GetAdvancedBoundingBox(box), 0);
    QelMathOBBCloud cloud;
    ASSERT_EQ(_surface.GetAdvancedBoundingBox(cloud), 0);
    // The farthest that samples reach from the middle along each axis of the box, against which
    // its half lengths are judged at the end.
    double reached[3] = {};
    for (int i = 0; i < kSide; ++i) {
      for (int j = 0; j < kSide; ++j) {
        EXPECT_TRUE(QelHolds(box, Sample(i, j))) << "sample " << i << ", " << j;
        bool isHeld = false;
        // A sample needs to be in just one box of the cloud; which one doesn't matter.
        for (int k = 0; k < cloud.GetNumberOfChildren(); ++k)
          isHeld |= QelHolds(cloud.GetChild(k), Sample(i, j));
        EXPECT_TRUE(isHeld) << "sample " << i << ", " << j;
        const QelMathVector place = box.XYZtoUVW(Sample(i, j));
        for (int k = 0; k < 3; ++k) reached[k] = std::max(reached[k], std::abs(place[k]));
      }
    }
    const QelTolerance& tolerance = _surface.GetToleranceObject();
    // No sample is farther from the origin than this, as the size is the diagonal of their hull.
    const double farthest = Sample(0, 0).DistanceTo(QelMathO) + _size;
    const double margin = tolerance.GetLengthResolution() + 10 * tolerance.Margin(farthest, farthest);
    // The box may exceed the samples by one hundredth of the size, which covers what bulges
    // between them, and by the tolerance of the model.
    for (int k = 0; k < 3; ++k) EXPECT_LE(box.GetBox().GetHalfLength(k), reached[k] + 0.01 * _size + margin);
  }

  void CheckDirectionBoxes() {
    QelMathDirBox cone;
    _surface.GetDirBox(cone);
    ASSERT_FALSE(cone.IsEmpty());
    double widest = 0;  // angle between two normals
    for (int i = 0; i < kSide; ++i) {
      for (int j = 0; j < kSide; ++j) {
        EXPECT_LE(cone.GetAxis().GetAngleTo(Normal(i, j)), cone.GetHalfAngle() + 1e-9)
            << "sample " << i << ", " << j;
        // Measured only from the corner's and the middle normal, so the true widest angle can be
        // greater, never smaller. This keeps the cost at one pass over the samples.
        widest = std::max(widest, Normal(0, 0).GetAngleTo(Normal(i, j)));
        widest = std::max(widest, Normal(kSide / 2, kSide / 2).GetAngleTo(Normal(i, j)));
      }
    }
    // For normals that spread farther than this the cone is only required to hold them all, not to
    // be narrow.
    if (widest < 1.5) {
      EXPECT_LE(cone.GetHalfAngle(), widest + 0.2);
    }
  }

  void CheckMotions() {
    for (const auto& [name, motion, paramsGrow] : QelGetTestMotions(_abilities.stretches)) {
      SCOPED_TRACE(name);
      CheckMotion(motion, paramsGrow);
    }
  }

  // Copies the surface under the motion into a container of its own and compares the copy with the
  // moved samples. The original stays where it is, which the checks after this one need.
  void CheckMotion(const QelMathTransformation& motion, bool paramsGrow) {
    const QelFactoryOwner target(QelCreateKvoContainer(0, 1.0));
    QelTransfoManager manager(motion, target.get(), QelMovedCopies);
    manager.SetIsoSimilitudeFixed(paramsGrow);
    manager.Add(&_surface, nullptr);
    manager.Run();
    QelSurface* image = nullptr;
    const QelMathTransformation2D* map = nullptr;
    manager.ComputeUV(&_surface, image, map);
    ASSERT_NE(image, nullptr);
    // No map means that the parameters are unchanged, and the default map is the identity.
    const QelMathTransformation2D known = map ? *map : QelMathTransformation2D();
    ExpectImage(motion, *image, known);
    // The copy is trimmed like the original.
    QelSurLimits trimmed;
    _limits.ApplyTransformation2D(known, trimmed);
    const auto [u0, v0, u1, v1] = trimmed.GetExtremities();
    const double margin = 1e-9 * std::max({std::abs(u0), std::abs(v0), std::abs(u1), std::abs(v1)});
    EXPECT_TRUE(image->GetLimits().IsContaining(OnSameTurn(trimmed, *image), margin));

    QelMathTransformation2D found;
    // Every surface must recognize itself, and the map it reports must hold as well; it may be a
    // map other than the identity.
    EXPECT_TRUE(_surface.IsConfused(QelMathTransformation(), &_surface, &found));
    ExpectImage(QelMathTransformation(), _surface, found);
    if (_abilities.findsMotions && motion.IsSimilitude()) {
      ASSERT_TRUE(_surface.IsConfused(motion, image, &found));
      ExpectImage(motion, *image, found);
      // About 0.91 of the size away, in a direction not parallel to an axis. A copy that far off
      // must not be taken for the image, or the comparison would accept too much.
      const QelMathTransformation beside(_size * QelMathVector(0.3, -0.5, 0.7));
      EXPECT_FALSE(_surface.IsConfused(beside * motion, image));
    }
    // The copy is moved in place, not the checked surface, whose samples must remain valid.
    CheckMotionInPlace(*image, motion);
  }

  // Where a parameter goes around, the same range can start one turn earlier or later.
  static QelSurLimits OnSameTurn(const QelSurLimits& range, const QelSurface& surface) {
    double low[2], high[2], start[2], end[2], first[2], last[2];
    range.GetExtremities(low[0], low[1], high[0], high[1]);
    surface.GetLimits().GetExtremities(start[0], start[1], end[0], end[1]);
    surface.GetMaxLimits().GetExtremities(first[0], first[1], last[0], last[1]);
    const bool isPeriodic[] = {surface.IsPeriodicU(), surface.IsPeriodicV()};
    for (const int k : {0, 1}) {
      if (!isPeriodic[k]) continue;
      // Whole turns only, so the range keeps its length. With period 6.28, a range from 0.5 and a
      // surface that starts at 6.78 give round(1) = 1 turn, and the range is moved up by 6.28.
      const double period = last[k] - first[k], shift = period * std::round((start[k] - low[k]) / period);
      low[k] += shift;
      high[k] += shift;
    }
    return {low[0], low[1], high[0], high[1], surface.GetParamReference()};
  }

  void CheckMotionInPlace(QelSurface& surface, const QelMathTransformation& motion) {
    QelTransfoManager manager(motion, nullptr, QelMovedInPlace);
    manager.Add(&surface, nullptr);
    // Parameter and point are taken before the manager runs, since the surface itself changes.
    const QelSurParam corner = surface.GetStartLimit();
    const QelMathPoint start = surface.EvalPoint(corner);
    const auto [u, v] = corner.GetParams();
    if (const unsigned error = ErrorCodeOf([&] { manager.Run(); })) {
      EXPECT_EQ(error, 0x20008u);
      EXPECT_FALSE(motion.IsSimilitude());  // only these can be refused
      // A refused motion must not have changed anything, so the point has to be exactly the same,
      // without a tolerance.
      EXPECT_EQ(surface.EvalPoint(corner).DistanceTo(start), 0);
      return;
    }
    QelSurface* moved = nullptr;
    const QelMathTransformation2D* map = nullptr;
    manager.ComputeUV(&surface, moved, map);
    // The motion may change the parameters too, so the old corner is sent through the map before
    // the moved surface is evaluated.
    const QelMathPoint2D place = (map ? *map : QelMathTransformation2D()) * QelMathPoint2D(u, v);
    EXPECT_EQ(moved, &surface);
    EXPECT_LE((motion * start).DistanceTo(surface.EvalPoint(surface.CreateParam(place.GetX(), place.GetY()))),
              50 * _noise);
  }

  // S'(W(u, v)) = T(S(u, v))
  void ExpectImage(const QelMathTransformation& motion, const QelSurface& image,
                   const QelMathTransformation2D& map) {
    // The strides 5 and 8 both divide 40, so the borders are included: 9 * 6 = 54 places. The
    // samples stand for S, which leaves image as the only surface evaluated.
    for (int i = 0; i < kSide; i += 5) {
      for (int j = 0; j < kSide; j += 8) {
        const auto [u, v] = ParamOf(i, j).GetParams();
        const QelMathPoint2D moved = map * QelMathPoint2D(u, v);
        const QelMathPoint point = image.EvalPoint(image.CreateParam(moved.GetX(), moved.GetY()));
        EXPECT_LE((motion * Sample(i, j)).DistanceTo(point), 20 * _noise + 1e-10 * _size)
            << "sample " << i << ", " << j;
      }
    }
  }

  void CheckInvariance() {
    const QelMathVector normal = _plane.GetNormal();
    QelMathVector first;
    _plane.GetFirstDirection(first);
    // The mirror is I - 2 n n', followed by a shift of twice the plane's distance from the origin
    // along n. For the plane z = 3 it turns z into -z + 6, so 5 goes to 1 and 3 stays.
    const QelMathTransformation mirror(QelMath3x3Matrix(QelMathVector(1, 0, 0) - 2 * normal[0] * normal,
                                                        QelMathVector(0, 1, 0) - 2 * normal[1] * normal,
                                                        QelMathVector(0, 0, 1) - 2 * normal[2] * normal),
                                       2 * ((_plane.GetOrigin() - QelMathO) * normal) * normal);
    // A turn about the plane's normal, a shift along it, the mirror in the plane and a shift
    // within the plane. How many of them the surface admits depends on its kind, and
    // invariantMotions gives that number.
    const QelMathTransformation motions[] = {
        QelMathTransformation(1.9, QelMathLine(_plane.GetOrigin(), normal)),
        QelMathTransformation(0.3 * _size * normal), mirror, QelMathTransformation(0.05 * _size * first)};
    int invariant = 0;
    for (const QelMathTransformation& motion : motions) {
      QelMathTransformation2D map;
      // The surface as a whole stays in place while its points may slide along it. The map tells
      // where each goes, and ExpectImage holds it to that.
      if (!_surface.IsInvariant(motion, &map)) continue;
      ++invariant;
      ExpectImage(motion, _surface, map);
    }
    // A negative number leaves the count open; the maps of the motions that were accepted have
    // been checked all the same.
    if (_abilities.invariantMotions >= 0) {
      EXPECT_EQ(invariant, _abilities.invariantMotions);
    }
  }

  void CheckIsoparametrics() {
    if (!_abilities.makesIsoparametrics) return;
    const QelFactoryOwner target(QelCreateKvoContainer(0, 1.0));
    for (const QelIsoParameter iso : {QelIsoParameterU, QelIsoParameterV}) {
      // Both borders and the middle, since poles and seams lie on borders.
      for (const int fixed : {0, 20, kSide - 1}) {
        const bool isU = iso == QelIsoParameterU;
        const auto [u, v] = (isU ? ParamOf(fixed, 7) : ParamOf(7, fixed)).GetParams();
        const QelCurve* curve = nullptr;
        const unsigned error = ErrorCodeOf(
            [&] { curve = _surface.MakeIsoParametricCurve(iso, QelSurParam(u, v, nullptr), target.get()); });
        const auto at = [&](int k) { return isU ? Sample(fixed, k) : Sample(k, fixed); };
        // At a pole there is no circle, but a line in the parameter plane is a curve there too.
        const bool isPole = at(0).DistanceTo(at(13)) + at(13).DistanceTo(at(20)) <= 10 * _noise;
        // At a pole an error or no curve is accepted. A curve that is returned there is still
        // compared with the samples.
        if (isPole && (error != 0 || !curve)) continue;
        EXPECT_EQ(error, 0u);
        ASSERT_NE(curve, nullptr);
        for (int k = 0; k < kSide; k += 8) {
          QelCrvParam param;
          // The curve has to be trimmed like the surface, so that equal ratios of both ranges give
          // the same point.
          param.SetParam(k / (kSide - 1.0), curve->GetLimits());
          EXPECT_LE(curve->EvalPoint(param).DistanceTo(at(k)), 20 * _noise + 1e-10 * _size)
              << "curve of constant " << (isU ? "u" : "v") << " " << fixed << ", sample " << k;
        }
      }
    }
  }

  // Lines and circles of constant u or v: what is said about them is true, they run through the surface's
  // points at its own parameters, and the mappings tell lengths along lines and angles on circles.
  void CheckLinesAndCircles() {
    const QelSurParam place = ParamOf(17, 13);
    double u, v;
    place.GetParams(u, v);
    for (const QelIsoParameter iso : {QelIsoParameterU, QelIsoParameterV}) {
      const bool isU = iso == QelIsoParameterU;
      SCOPED_TRACE(isU ? "constant u" : "constant v");
      // The curve belongs to the caller. None is returned where the surface has neither a line nor
      // a circle to offer, and HasMathCurve must agree with that.
      const std::unique_ptr<QelMathCurve> curve(_surface.GetMathCurve(iso, place));
      EXPECT_EQ(_surface.HasMathCurve(iso, place), curve != nullptr);
      const auto* const line = dynamic_cast<const QelMathLine*>(curve.get());
      const auto* const circle = dynamic_cast<const QelMathCircle*>(curve.get());
      EXPECT_EQ((_surface.IsLinear() & iso) != 0, line != nullptr);
      EXPECT_EQ((_surface.IsCircular() & iso) != 0, circle != nullptr);
      if (!line && !circle) continue;
      for (int k = 0; k < kSide; k += 8) {
        double along[2];
        (isU ? ParamOf(17, k) : ParamOf(k, 13)).GetParams(along[0], along[1]);
        // The parameter that varies: v on a curve of constant u, and u on one of constant v. The
        // line or circle takes it as its own, without conversion.
        const double t = along[isU ? 1 : 0];
        const QelMathPoint point = line ? line->EvalPoint(t) : circle->EvalPoint(t);
        EXPECT_LE(point.DistanceTo(isU ? Sample(17, k) : Sample(k, 13)), 20 * _noise + 1e-10 * _size);
      }
      // Leaves out the mapping where the abilities say that it doesn't measure lengths or angles:
      // for lines of constant u without measuresLines, and for constant v with mapsToProfile.
      if (isU ? line && !_abilities.measuresLines : _abilities.mapsToProfile) continue;
      QelMathTransformation1D mapping;
      isU ? _surface.GetMappingV(mapping) : _surface.GetMappingU(mapping);
      const double speed = Values(_surface, place).orders[isU ? 2 : 1].Norm();
      // The mapping's slope is length per parameter on a line and angle per parameter on a circle,
      // where the radius turns it into length. With radius 2 and a slope of 0.5 this is 1, the
      // speed of a parameter that measures arc length.
      EXPECT_NEAR(std::abs(mapping.Apply(1) - mapping.Apply(0)) * (line ? 1 : circle->GetRadius()), speed,
                  1e-9 * speed);
    }
  }

  void CheckOffsets() {
    if (!_abilities.makesOffsets) return;
    // One offset to each side of the surface, as the sign follows the normal.
    for (const double distance : {0.1 * _size, -0.02 * _size}) {
      SCOPED_TRACE("offset");
      QelMathTransformation2D* given = nullptr;
      const QelFactoryOwner target(QelCreateKvoContainer(0, 1.0));
      const QelSurface* const offset = _surface.CreateOffset(target.get(), distance, _limits, given);
      // The map belongs to the caller. It is taken over before the offset is tested, so that it is
      // freed also when the assertion leaves the function.
      const std::unique_ptr<QelMathTransformation2D> map(given);
      ASSERT_NE(offset, nullptr);
      ForSomeSamples([&](int i, int j) {
        const auto [u, v] = ParamOf(i, j).GetParams();
        const QelMathPoint2D place = (map ? *map : QelMathTransformation2D()) * QelMathPoint2D(u, v);
        const QelMathPoint point = offset->EvalPoint(offset->CreateParam(place.GetX(), place.GetY()));
        // Each offset point lies on the normal of its sample at the signed distance. The allowance
        // grows with the size, as an offset adds the rounding of the normal to that of the point.
        EXPECT_LE(point.DistanceTo(Sample(i, j) + distance * Normal(i, j)), 20 * _noise + 1e-9 * _size)
            << "sample " << i << ", " << j;
      });
    }
  }

  QelGeoFactory& _factory;
  const QelMathPlane& _plane;
  QelSurface& _surface;
  const QelSurfaceAbilities& _abilities;
  // Taken on construction and constant from then on, so CheckParams can tell whether a refused
  // change left the surface's limits alone.
  const QelSurLimits _limits;
  // Filled once, in the constructor. Images, offsets and curves are compared with these samples,
  // not with a new evaluation of the surface.
  QelSurEvalResult _samples;
  double _size;   // of the surface
  double _noise;  // what rounding can do to a point
};

}  // namespace

// The maker is called anew for each plane and size and must return a surface that belongs to the
// given factory. Each one is checked as it was made and once more when trimmed.
void QelCheckSurfaces(const QelSurfaceMaker& make, QelSurfaceAbilities abilities) {
  for (const QelMathPlane& plane : QelGetTestPlanes()) {
    for (const double size : {0.1, 40.0, 1e6}) {
      SCOPED_TRACE("size " + std::to_string(size) + ", from the origin " +
                   std::to_string(plane.GetOrigin().DistanceTo(QelMathO)));
      const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
      QelSurface* const surface = make(*factory, plane, size);
      ASSERT_NE(surface, nullptr);
      // Function checks and the scaled round run only at moderate size and close to the origin,
      // where rounding doesn't hide small differences.
      const bool isOrdinary = size == 40.0 && plane.GetOrigin().DistanceTo(QelMathO) < 100;
      SurfaceChecker(*factory, plane, *surface, abilities).Run(isOrdinary);

      SCOPED_TRACE("trimmed");
      const auto [u0, v0, u1, v1] = surface->GetLimits().GetExtremities();
      // Keeps 20 to 73 percent of u and 10 to 60 percent of v, so a range from 0 to 10 in u
      // becomes 2 to 7.3. All four borders move inward, off the places where the surface began and
      // ended.
      surface->SetLimits(QelSurLimits(u0 + 0.2 * (u1 - u0), v0 + 0.1 * (v1 - v0), u0 + 0.73 * (u1 - u0),
                                      v0 + 0.6 * (v1 - v0), surface->GetParamReference()));
      // A new checker, because the limits and the samples of the first one describe the surface
      // before trimming.
      SurfaceChecker(*factory, plane, *surface, abilities).Run();
      // Also ends the loops over the remaining planes and sizes, which keeps one fault from being
      // reported many times.
      if (testing::Test::HasFailure()) return;  // the others would say the same
      if (!isOrdinary) continue;
      SCOPED_TRACE("scaled and mirrored");
      const QelMathTransformation motion = QelGetTestMotions(false)[1].motion;
      // Changes the surface itself, still trimmed, so the last round covers limits and parameters
      // that went through a motion.
      surface->ApplyTransformation(motion);
      QelMathVector first, second;
      plane.GetDirections(first, second);
      // The plane has to follow the surface, since CheckInvariance takes its axis, its mirror and
      // its shifts from it.
      const QelMathPlane moved(motion * plane.GetOrigin(), motion * first, motion * second);
      SurfaceChecker(*factory, moved, *surface, abilities).Run();
    }
  }
}
