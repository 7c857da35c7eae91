/*
 * Checks that tiny errors in parameters don't send curves, lines on surfaces or seam points
 * somewhere else. For one making after another, a test hands ExpectNoStrays a function that builds
 * a part with its ends moved by a given amount. ExpectNoStrays takes the box of the exact part,
 * and ListStrays then puts each moved part through the operations of a program and returns the
 * names of those that miss, so an empty string means success. Seams are checked separately by
 * ExpectSeamAtStart, which wants one answer for both ends.
 */
#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "library/QelMakings.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelTestReports.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelNurbsCurve.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelSimCurve.h"
#include "platform/interfaces/QelTrimmedPCurve.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCurveTurns.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelProjectPointOnCurve.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"

// Parameters are computed, so they lie beside a seam or border by rounding. What a program gets for them must
// lie no farther from what it gets for the exact ones than the resolution of lengths.

namespace {

constexpr double kResolution = 1e-3;
// Both ends and a place off the middle. On a whole turn the ends coincide, so only the third tells
// a curve from its reverse, which would be at 0.7 there.
constexpr double kRatios[] = {0, 0.3, 1};

// The limits needn't be those that the curve has at the moment. They say which stretch is meant.
struct Part {
  QelCurve* curve;
  QelCrvLimits limits;

  QelMathPoint At(double ratio) const {
    QelCrvParam param;
    // The ratio is taken along the limits: with limits of 10 and 20, 0.3 stands for the parameter
    // 13.
    param.SetParam(ratio, limits);
    return curve->EvalPoint(param);
  }
};

// How far the ends of a part move along its curve, and beside it when that is a line on a surface. A closed
// curve also has the same part some turns on.
struct Move {
  double start, end, besideStart, besideEnd;
  int turns = 0;
};
using Create = std::function<Part(const Move&)>;

// A distance that isn't a number also fails here, because the comparison is then false.
bool IsSame(const QelMathPoint& a, const QelMathPoint& b) { return a.DistanceTo(b) < kResolution; }

// The box is asked of the curve itself, so the first part must carry the curve's own limits. It's
// widened by the resolution, so that places on its rim count as inside.
bool IsSamePart(const Part& made, const Part& part) {
  QelMathBox box = made.curve->GetBoundingBox();
  box.Inflate(kResolution);
  for (const double ratio : kRatios) {
    const QelMathPoint place = part.At(ratio);
    if (!IsSame(made.At(ratio), place) || !box.IsIntersecting(QelMathBox(place, place))) return false;
  }
  return true;
}

// Whether each place on the edge is the same on all of its curves, and on the way from one to another.
bool AreTied(const QelEdgeCurve* edge, const std::vector<QelCurve*>& curves) {
  for (const double ratio : kRatios) {
    QelCrvParam param, on, onOther;
    param.SetParam(ratio, edge->GetLimits());
    const QelMathPoint place = edge->EvalPoint(param);
    for (const QelCurve* const curve : curves) {
      // Goes from the edge to one curve and from there to another, itself included. Three curves
      // and three ratios make 27 comparisons, all with the place on the edge, so an error in
      // either step shows.
      edge->GetEquivalentPoint(param, edge, curve, on);
      for (const QelCurve* const other : curves) {
        edge->GetEquivalentPoint(on, curve, other, onOther);
        if (!IsSame(other->EvalPoint(onOther), place)) return false;
      }
    }
  }
  return true;
}

// Not every curve can be projected.
bool IsProjected(const QelCurve* curve, const Part& part) {
  // The plane is oblique to the three axes: its normal has the direction (-18, -26, 19). A
  // projection that dropped a coordinate would not pass.
  const QelMathPlane sketch(QelMathO, QelMathVector(2, 3, 6), QelMathVector(-3, 5, 4));
  QelPCurve* image = nullptr;
  if (curve->CreateProjection(curve->GetContainer()->CreatePlane(sketch), image) != QelProjectionDone)
    return true;
  // Compares the middle of the image with the middle of the part. The way between them must run
  // along the normal, so its cross product with the normal has to vanish.
  const QelMathVector way = Part{image, image->GetLimits()}.At(0.5) - part.At(0.5);
  return (way ^ sketch.GetNormal()).Norm() < kResolution;
}

// Works with a part as a program does, and lists what doesn't lead to it.
std::string ListStrays(const Create& create, const Move& move, const QelMathBox& exactBox) {
  const Part part = create(move);
  QelCurve* const curve = part.curve;
  QelGeoFactory& factory = *curve->GetContainer();
  std::string strays;
  // Runs one check and notes its name when the result is wrong. An error adds its own text
  // instead, unless it was to be expected: an open curve that ends at 1 may refuse a limit of
  // 1.0000001. A wrong result is never excused in this way.
  const auto check = [&](const char* name, const auto& isRight) {
    const QelTestReports reports;
    try {
      if (!isRight()) strays += std::string(name) + ", ";
    } catch (const QelError& error) {
      // Beyond its ends a curve has no parts. On a closed one, only its own limits stay in one turn.
      const bool isBeyond = !curve->GetMaxLimits().IsContaining(part.limits);
      if (!isBeyond || (curve->IsClosed() && std::string(name) != "limits")) strays += error.GetText();
    }
  };
  check("box", [&] {
    QelMathBox box;
    curve->GetBox(part.limits, box);
    const auto ends = box.GetExtremities(), exact = exactBox.GetExtremities();
    // Written as a negated comparison so that a box with numbers that aren't numbers fails as
    // well.
    for (std::size_t k = 0; k < ends.size(); ++k)
      if (!(std::abs(ends[k] - exact[k]) < 2 * kResolution)) return false;  // that of a point has a margin
    return !box.IsEmpty();
  });
  check("nearest place", [&] {
    for (const double ratio : kRatios) {
      QelCrvParam param;
      double distance;
      // One solution is demanded, and its place is compared, not its parameter: near a seam,
      // either end would be a right answer.
      if (QelProjectPointOnCurve(part.At(ratio), curve, part.limits, 0, param, distance) != 1 ||
          !IsSame(curve->EvalPoint(param), part.At(ratio)))
        return false;
    }
    return true;
  });
  // Of an edge in an edge. Each curve has another rounding.
  check("edge", [&] {
    // The second curve has the opposite rounding and lies a turn on, the third is exact and lies
    // two turns on. With a move of 1e-7, the first two differ by 2e-7 at their ends, besides the
    // turn.
    const Part other = create({-move.start, -move.end, -move.besideStart, -move.besideEnd, 1});
    const Part exact = create({0, 0, 0, 0, 2});
    QelCrvLimits limits[] = {exact.limits, other.limits};
    // Two curves are joined first, and the result is merged with the curve under test, so the
    // merged edge has to pass through an inner edge to reach them.
    QelCurve* const inner =
        factory.CreateSimCurve({exact.curve, other.curve}, {&limits[0], &limits[1]}, {1, 1}, 0);
    QelEdgeCurve* const edge = factory.CreateMergedCurve(curve, part.limits, inner, inner->GetLimits());
    return IsSamePart({edge, edge->GetLimits()}, part) && IsProjected(edge, part) &&
           AreTied(edge, {curve, other.curve, exact.curve});
  });
  auto* const pcurve = QelCast<QelPCurve>(curve);
  if (pcurve && pcurve->GetNumberOfComponent() == 1 && part.limits.GetRange().GetLength() > kResolution)
    check("trimmed curve", [&] {
      QelCurve* const trimmed = factory.CreateTrimmedPCurve(pcurve->GetSupport(), pcurve, part.limits);
      return IsSamePart({trimmed, trimmed->GetLimits()}, part);
    });
  // This comes last because it changes the curve, while the checks before it pass the limits along
  // separately. Reading the limits back shows what the curve has kept of them.
  check("limits", [&] {
    curve->SetLimits(part.limits);
    return IsSamePart({curve, curve->GetLimits()}, part) && IsProjected(curve, part);
  });
  return strays;
}

void ExpectNoStrays(const Create& create) {
  const Part exact = create({0, 0, 0, 0});
  QelMathBox box;
  exact.curve->GetBox(exact.limits, box);
  // The smallest move is lost in larger numbers: 20 + 1e-15 is 20 again in a double, while beside
  // 0 it remains.
  for (const double d : {0.0, 1e-15, 1e-12, 1e-7}) {
    // The four patterns move the part forwards, backwards, make it shorter and make it longer. In
    // the last two, the ends also go to opposite sides, so a line on a surface tilts.
    for (const Move& move : {Move{d, d, d, d}, {-d, -d, -d, -d}, {d, -d, -d, d}, {-d, d, d, -d}})
      EXPECT_EQ(ListStrays(create, move, box), "")
          << "moved by " << move.start << ", " << move.end << ", beside by " << move.besideStart << ", "
          << move.besideEnd;
  }
}

// The greatest range; of what is endless, the part in use.
QelMathInterval GetEnds(const QelMathInterval& greatest, const QelMathInterval& used) {
  // A range of 80 is used whole, while one of 2e6 gives way to the limits in use.
  return greatest.GetLength() < 1e4 ? greatest : used;
}

// Where both ends are the same place, it's found at the start.
void ExpectSeamAtStart(const QelCurve* curve) {
  if (!QelTurnsOf(curve).ComesBack()) return;
  const QelCrvLimits whole = curve->GetMaxLimits();
  const auto [start, end] = whole.GetExtremities();
  // Places just inside either end count as the seam too: the one at end - 1e-12 must be found at
  // the start, not at the end.
  for (const double t : {start, start + 1e-12, end - 1e-12, end}) {
    const QelMathPoint place = curve->EvalPoint({t, curve->GetParamReference()});
    QelCrvParam param;
    double distance;
    EXPECT_EQ(QelProjectPointOnCurve(place, curve, whole, 0, param, distance), 1);
    EXPECT_NEAR(param.GetParam(), start, 1e-9);
    // The same answer is wanted from the curve's own search, with and without limits. Only the
    // error for a search that isn't offered is let through.
    try {
      EXPECT_NE(curve->GetParam(place, param), QelSolutionNone);
      EXPECT_NEAR(param.GetParam(), start, 1e-9);
      EXPECT_NE(curve->GetParam(place, param, whole), QelSolutionNone);
      EXPECT_NEAR(param.GetParam(), start, 1e-9);
    } catch (const QelGeometricObjectsInternalError&) {  // not offered by this kind of curve
    }
  }
}

// Each test has a model of its own, which owns what is made in it. Make builds a new object at
// each call and gives null when the making is of another kind, and the tests then skip what needs
// that kind.
class Rounding : public testing::TestWithParam<QelMaking> {
 protected:
  template <class I>
  I* Make() {
    // A copy, since the function takes the row by a reference that it could write to.
    QelRow row = GetParam().row;
    return QelCast<I>(GetParam().make(*factory, row));
  }
  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
};

TEST_P(Rounding, LeavesPartsOfCurvesWhereTheyAre) {
  const auto* const curve = Make<QelCurve>();
  if (!curve) return;
  const QelMathInterval ends = GetEnds(curve->GetMaxLimits().GetRange(), curve->GetLimits().GetRange());
  const double length = ends.GetLength();
  // The whole, a stretch at the start, one at the end, and one across the seam. Over a range of 0
  // to 80 the last runs from 64 to 96, which only a closed curve can have.
  for (const auto& [from, to] : {std::pair(0.0, 1.0), {0.0, 0.4}, {0.6, 1.0}, {0.8, 1.2}}) {
    if (to > 1 && !curve->IsClosed()) continue;
    SCOPED_TRACE(testing::Message() << "from " << from << " to " << to);
    // The two names come from a structured binding, which C++17 doesn't let a lambda capture
    // directly, so they are copied under the same names.
    ExpectNoStrays([&, from = from, to = to](const Move& move) {
      // Made anew for each part, because the check of the limits changes the curve that it gets.
      auto* const made = Make<QelCurve>();
      // An open curve ignores the turns. A closed one with a range of 0 to 80 starts at 80 for one
      // turn and at 160 for two.
      const double start = ends.GetLow() + (made->IsClosed() ? move.turns : 0) * length;
      return Part{
          made,
          {start + from * length + move.start, start + to * length + move.end, made->GetParamReference()}};
    });
  }
}

TEST_P(Rounding, LeavesLinesOnBordersWhereTheyAre) {
  const auto* const surface = Make<QelSurface>();
  if (!surface) return;
  const QelSurLimits greatest = surface->GetMaxLimits(), used = surface->GetLimits();
  const QelMathInterval u = GetEnds(greatest.GetRangeU(), used.GetRangeU()),
                        v = GetEnds(greatest.GetRangeV(), used.GetRangeV());
  for (const bool isAlongU : {true, false}) {
    const QelMathInterval& along = isAlongU ? u : v;
    const QelMathInterval& across = isAlongU ? v : u;
    if (along.GetLength() > 1e4 || across.GetLength() > 1e4) return;  // without borders
    if (along.GetLength() == 0) continue;                             // the border is a point
    for (const double border : {across.GetLow(), across.GetHigh()}) {
      SCOPED_TRACE(testing::Message() << (isAlongU ? "along u at " : "along v at ") << border);
      // The line follows the border in one direction and is moved off it in the other, by amounts
      // that can differ at its ends. Half of the moves therefore begin or end it outside the
      // surface.
      ExpectNoStrays([&](const Move& move) {
        auto* const made = Make<QelSurface>();
        const auto at = [&](double t, double level) {
          return isAlongU ? made->CreateParam(t, level) : made->CreateParam(level, t);
        };
        QelPLine* const line =
            factory->CreatePLine(at(along.GetLow() + move.start, border + move.besideStart),
                                 at(along.GetHigh() + move.end, border + move.besideEnd), made);
        return Part{line, line->GetLimits()};
      });
    }
  }
}

TEST_P(Rounding, LeavesPlacesOnSeamsAtTheStart) {
  if (const auto* const curve = Make<QelCurve>()) ExpectSeamAtStart(curve);
  if (auto* const curve = Make<QelPCurve>();
      curve && curve->IsClosed() && curve->GetNumberOfComponent() == 1) {
    // The trimmed curves are still one turn long but begin elsewhere. From a range of 0 to 80 they
    // run from 0 to 80, 24 to 104 and 216 to 296, and each must find its seam at its own start.
    const auto [start, end] = curve->GetMaxLimits().GetExtremities();
    for (const double shift : {0.0, 0.3 * (end - start), 2.7 * (end - start)})
      ExpectSeamAtStart(factory->CreateTrimmedPCurve(
          curve->GetSupport(), curve, {start + shift, end + shift, curve->GetParamReference()}));
  }

  auto* const surface = Make<QelSurface>();
  if (!surface) return;
  const QelSurLimits whole = surface->GetMaxLimits();
  QelSurParam inside;
  // Fixes the other parameter at 0.3 of its range, away from borders where the surface may shrink
  // to a point.
  inside.SetParam(0.3, 0.3, surface->GetLimits());
  for (const bool isAlongU : {true, false}) {
    if (!(isAlongU ? surface->IsPeriodicU() : surface->IsPeriodicV())) continue;
    SCOPED_TRACE(isAlongU ? "along u" : "along v");
    const QelMathInterval range = isAlongU ? whole.GetRangeU() : whole.GetRangeV();
    const auto at = [&](double t) {
      return isAlongU ? surface->CreateParam(t, inside.GetParamV())
                      : surface->CreateParam(inside.GetParamU(), t);
    };
    for (const double shift : {0.0, 0.3 * range.GetLength()})
      ExpectSeamAtStart(
          factory->CreatePLine(at(range.GetLow() + shift), at(range.GetHigh() + shift), surface));
    const auto find = [&](double t) {
      QelSurParam param;
      EXPECT_NE(surface->GetParam(surface->EvalPoint(at(t)), param), QelSolutionNone);
      return isAlongU ? param.GetParamU() : param.GetParamV();
    };
    try {
      // Even a place just below the low end, outside the range, has to come back as the low end,
      // and so do the three around the high end.
      for (const double beside : {-1e-12, 0.0, 1e-12})
        for (const double end : {range.GetLow(), range.GetHigh()})
          EXPECT_NEAR(find(end + beside), range.GetLow(), 1e-9);
    } catch (const QelGeometricObjectsInternalError&) {  // not offered by this kind of surface
    }
  }
}

// With seams at 0, where numbers are finest.
const std::vector<QelMaking>& GetWholeTurns() {
  static const std::vector<QelMaking> makings = {
      {"Bore",
       {{}},
       [](QelGeoFactory& f, QelRow&) { return f.CreateCylinder(QelMathAxis(), 20, 0, 50, 0, Qel2PI); },
       {}},
      {"Loop",
       {{}},
       [](QelGeoFactory& f, QelRow&) {
         // A periodic curve of degree 2 whose last knot closes the turn, so four single knots go
         // with three poles. The spans of 20, 30 and 30 are uneven, so an error in the parameter
         // can't hide behind symmetry.
         const double knots[] = {0, 20, 50, 80}, corners[][3] = {{0, 0, 0}, {30, 0, 5}, {20, 40, 0}};
         const int multiplicities[] = {1, 1, 1, 1};
         QelMathSetOfPoints poles(3);
         for (int i = 0; i < 3; ++i) poles.SetPoint({corners[i][0], corners[i][1], corners[i][2]}, i);
         return f.CreateNurbsCurve(QelKnotVector(2, true, 4, knots, multiplicities), 0, poles, nullptr,
                                   QelKeepKnots);
       },
       {}},
  };
  return makings;
}

// The prefixes keep the names of the three sets apart, as they run the same tests.
INSTANTIATE_TEST_SUITE_P(Makings, Rounding, testing::ValuesIn(QelGetMakings()), QelNameOfMaking);
INSTANTIATE_TEST_SUITE_P(MakingsWithoutRecord, Rounding, testing::ValuesIn(QelGetMakingsWithoutRecord()),
                         QelNameOfMaking);
INSTANTIATE_TEST_SUITE_P(WholeTurns, Rounding, testing::ValuesIn(GetWholeTurns()), QelNameOfMaking);

}  // namespace
