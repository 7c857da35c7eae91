/*
 * Runs random sequences of edge operations and compares the edges with a model simple enough to
 * compute by hand. Each base curve is recorded with its start and direction when it is created,
 * and an edge takes the place of its innermost reference curve. Maps are built from these records
 * alone, so the geometry and the library's own parameter mapping have to agree with them. Curves
 * and edges made on the way go back into the pool that later steps pick from, which nests edges in
 * edges.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <map>
#include <memory>
#include <random>
#include <vector>

#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPointOnEdgeCurve.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelLinearMapX.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/objects/QelTwx_CHECKUP.h"

// Edges are joined, cut, simplified, copied and saved at random. All their curves run through one circle, or
// one segment, each from a start of its own and in a direction of its own. So whatever the maps call the same
// place must be one point, and no edge may get shorter than the circle or the segment.

namespace {

class EdgeWalk {
 public:
  EdgeWalk(unsigned seed, bool isCircle) : _random(seed), _isCircle(isCircle) {}

  // The picks come before the choice, whether it needs them or not. While there is no curve, or no
  // edge to work on, a step tries to make one instead.
  void Step() {
    QelCurve *const a = Pick<QelCurve>(), *const b = Pick<QelCurve>();
    auto* const edge = Pick<QelEdgeCurve>();
    const int choice = Choose(9);
    if (choice < 2 || !a) {
      _curves.push_back(CreateCurve());
    } else if (choice < 4 || !edge) {
      // An edge must not hold a curve twice, or itself by way of another edge, so such a pair ends
      // the step.
      if (a == b || a->IsContaining(b) || b->IsContaining(a)) return;
      const std::unique_ptr<QelMapX> map = MakeMap(a, b);
      QelMapX* maps[] = {map.get()};
      Keep(_model->CreateMergedCurve(1, maps, 0));
    } else if (choice == 4) {
      QelCurve* const reference = edge->GetRefCurve();
      // The reference curve counts as well, since the new map starts from it.
      if (edge->IsContaining(a) || a->IsContaining(edge) || a->IsContaining(reference) || a == edge) return;
      edge->SetMapX(MakeMap(reference, a).get());
    } else if (choice == 5) {
      const auto [low, high] = edge->GetMaxLimits().GetExtremities();
      // Around a circle the part may run over the seam, up to 1.6 turns from low. A segment has no
      // seam: 0.4 + 0.6 keeps the end within its range.
      const double start = low + Draw(0, _isCircle ? 1 : 0.4) * (high - low);
      edge->SetLimits({start, start + Draw(0.1, 0.6) * (high - low), edge->GetParamReference()});
    } else if (choice == 6) {
      edge->UpdateMapX();
    } else if (choice == 7) {
      // Simplify may return null, but a mapping it hands out belongs to the caller either way.
      QelMathFunctionX* mapping = nullptr;
      if (QelCurve* const part = edge->Simplify(PickSupport(*edge), PickSupport(*edge), mapping)) Keep(part);
      delete mapping;
    } else {
      // Both containers last until the end of this block, so the copies must be checked inside it.
      const QelFactoryOwner other(QelCreateKvoContainer(Choose(3), 1.0)),
          loaded(QelDuplicateKvoContainer(_model.get()));
      const QelMathTransformation turn(Draw(0, 3), QelMathLine({1, 2, 4}, QelMathVector(2, 3, -5)));
      QelTransfoManager manager(turn, other.get(), QelMovedCopies);
      Check(*QelCast<QelEdgeCurve>(manager.ReadImage(edge)));
      Check(*QelCast<QelEdgeCurve>(loaded->FindObjectFromTag(edge->GetTag())));
    }
    if (edge) Check(*edge);
    // A step adds one curve at most, so 26 are here and the newest, at index 25, stays. The
    // dropped curve is only out of the pool: edges may still use it, and its place stays recorded.
    if (_curves.size() > 25) _curves.erase(_curves.begin() + Choose(25));
  }

 private:
  // Along the curve the place is start + direction * parameter, as a length.
  struct Place {
    double start, direction;
  };

  int Choose(int count) { return std::uniform_int_distribution<int>(0, count - 1)(_random); }
  double Draw(double low, double high) { return std::uniform_real_distribution<double>(low, high)(_random); }
  // Null if the pool has no curve of this kind.
  template <class I>
  I* Pick() {
    std::vector<I*> all;
    for (QelCurve* const curve : _curves)
      if (I* const found = QelCast<I>(curve)) all.push_back(found);
    return all.empty() ? nullptr : all[static_cast<std::size_t>(Choose(static_cast<int>(all.size())))];
  }
  // The leading null is a choice of its own, so Simplify also runs without a given support.
  QelSurface* PickSupport(const QelEdgeCurve& edge) {
    std::vector<QelSurface*> all{nullptr};
    for (const QelCurve* curve = edge.NextThru(nullptr); curve; curve = edge.NextThru(curve))
      if (const auto* const pcurve = QelCast<const QelPCurve>(curve)) all.push_back(pcurve->GetSupport());
    return all[static_cast<std::size_t>(Choose(static_cast<int>(all.size())))];
  }
  void Keep(QelCurve* curve) {
    _curves.push_back(curve);
    if (auto* const edge = QelCast<QelEdgeCurve>(curve)) Check(*edge);
  }

  QelCurve* CreateCurve() {
    const double start = Draw(0, kLength), direction = Choose(2) == 0 ? 1 : -1;
    const QelMathVector x =
        _isCircle ? QelMathVector(std::cos(start), std::sin(start), 0) : QelMathVector(direction, 0, 0);
    // With z this makes a right-handed system for either direction; direction -1 turns the axis
    // over, and the curve runs backwards.
    const QelMathVector y = direction * QelMathVector(-x[1], x[0], 0), z(0, 0, direction);
    QelCurve* curve;
    if (!_isCircle) {
      QelPlane* const plane = _model->CreatePlane(QelMathPlane({start, 0, 0}, x, y));
      // Both directions cover x from 0 to kLength. With start 2 the local range is -2 to kLength -
      // 2 forwards, and 2 - kLength to 2 backwards.
      const double low = direction > 0 ? -start : start - kLength;
      curve =
          _model->CreatePLine(QelSurParam(low, 0, nullptr), QelSurParam(low + kLength, 0, nullptr), plane);
      // The line's parameter needn't begin at low. If it begins at 0 in the forward example, the
      // recorded start is 2 + (-2 - 0) = 0.
      _places[curve] = {start + direction * (low - curve->GetStartLimit().GetParam()), direction};
      return curve;
    }
    // All three have radius 1 and begin at x, so the parameter is both the angle and the length.
    switch (Choose(3)) {
      case 0:
        curve = _model->CreateCircle(1, QelMathPlane(QelMathO, x, y));
        break;
      case 1:
        curve = _model->CreatePCircle(1, QelSurParam(0, 0, nullptr), 0, kLength,
                                      _model->CreatePlane(QelMathPlane(QelMathO, x, y)));
        break;
      default:
        curve =
            _model->CreatePLine(QelSurParam(0, 0, nullptr), QelSurParam(kLength, 0, nullptr),
                                _model->CreateCylinder(QelMathAxis(QelMathO, x, y, z), 1, -1, 1, 0, kLength));
    }
    _places[curve] = {start, direction};
    return curve;
  }

  // An edge has the parameters of its reference curve, which may be an edge itself. A base curve
  // without a record makes at() throw.
  Place PlaceOf(const QelCurve* curve) const {
    while (const auto* const edge = QelCast<const QelEdgeCurve>(curve)) curve = edge->GetRefCurve();
    return _places.at(curve);
  }
  // SetLimits may have cut an edge's limits, while a map has to cover all of it.
  static QelCrvLimits RangeOf(const QelCurve* curve) {
    return QelCast<const QelEdgeCurve>(curve) ? curve->GetMaxLimits() : curve->GetLimits();
  }
  // Solves first.start + d1 * t = second.start + d2 * s for s; dividing by d2 is multiplying, as
  // it is 1 or -1. Starts 5 and 2 with directions 1 and -1 give s = -t - 3: t = 1 and s = -4 are
  // both at 6.
  std::unique_ptr<QelMapX> MakeMap(const QelCurve* from, const QelCurve* to) const {
    const Place first = PlaceOf(from), second = PlaceOf(to);
    const auto [low, high] = RangeOf(from).GetExtremities();
    const auto [toLow, toHigh] = RangeOf(to).GetExtremities();
    return std::make_unique<QelLinearMapX>(from, low, high, to, toLow, toHigh, 0,
                                           first.direction * second.direction,
                                           (first.start - second.start) * second.direction);
  }

  void Check(QelEdgeCurve& edge) const {
    EXPECT_LT(edge.GetMaxGap(), 1e-9);
    EXPECT_NEAR(edge.GetMaxLimits().GetRange().GetLength(), kLength, 1e-9);
    for (const double ratio : {0.0, 0.3, 1.0}) {
      QelCrvParam param, found;
      param.SetParam(ratio, edge.GetLimits());
      const QelMathPoint point = edge.EvalPoint(param);
      for (const QelCurve* curve = edge.NextThru(nullptr); curve; curve = edge.NextThru(curve)) {
        const QelCrvParam there = edge.GetEquivalentPoint(param, &edge, curve);
        EXPECT_LT(curve->EvalPoint(there).DistanceTo(point), 1e-9) << curve->IsA();
      }
      // Only points are compared: at the ends of a whole circle, two parameters fit one point.
      EXPECT_NE(edge.GetParam(point, found, edge.GetLimits()), QelSolutionNone);
      EXPECT_LT(edge.EvalPoint(found).DistanceTo(point), 1e-9);
      QelCurve* own = &edge;
      QelPointOnEdgeCurve* const vertex = edge.GetContainer()->CreatePointOnEdgeCurve(1, &own, &param, own);
      QelTwx_CHECKUP report(true, true);
      vertex->CheckGeometry(0, &report);
      EXPECT_EQ(report.GetFindings().size(), 0u);
      // No vertex may stay on the edge when later steps change it.
      edge.GetContainer()->Remove(vertex, 0);
    }
  }

  // The circumference at radius 1 and the length of the segment, so one check of the range fits
  // both.
  static constexpr double kLength = 2 * QelPI;
  std::mt19937 _random;
  const bool _isCircle;
  const QelFactoryOwner _model{QelCreateKvoContainer(0, 1.0)};
  std::vector<QelCurve*> _curves;
  // Looked up by address and never iterated, so the order of addresses can't change a walk.
  std::map<const QelCurve*, Place> _places;
};

// Every third seed walks on the segment, the others on the circle. A failure ends its walk and
// keeps later ones from taking steps, so the trace names the seed that failed.
TEST(QelEdgeWalkTest, AllCurvesOfAnEdgeStayTogether) {
  for (unsigned seed = 0; seed < 30; ++seed) {
    SCOPED_TRACE(seed);
    EdgeWalk walk(seed, seed % 3 != 0);
    for (int i = 0; i < 80 && !testing::Test::HasFailure(); ++i) walk.Step();
  }
}

}  // namespace
