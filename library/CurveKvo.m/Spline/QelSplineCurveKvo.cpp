/*
 * Sets up, edits, projects, compares and dumps a spline in space that is held as knots plus nodes
 * with a point, a tangent and, when quintic, a second derivative each. Both forms of Set go
 * through Prepare and then Store. SetParameter instead changes one knot in place and carries the
 * limits along. The projection hands the same knots and the mapped nodes to a plane, so the curve
 * and its image share their parameters.
 */
#include "library/CurveKvo.m/Spline/QelSplineCurveKvo.h"

#include <algorithm>
#include <functional>

#include "library/CurveKvo.m/Curves/QelKnotChange.h"
#include "library/CurveKvo.m/Curves/QelPlaneProjection.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "platform/interfaces/QelPSpline.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelKvoPeriodicityManager.h"
#include "platform/objects/QelSurParam.h"

QEL_KVO_CLASS_ENTRY(QelSplineCurve, QelSplineCurveKvo)

// --- Set-up

void QelSplineCurveKvo::Set(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
                            const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds, int ix,
                            int iy, int iz) {
  Store(Prepare(params, points, tangents, seconds, {ix, iy, iz}));
  CleanerCheckRule600(GetInterface());
}

void QelSplineCurveKvo::Set(const QelMathSetOfPointsNDWithVectors* points, const double* params) {
  Store(Prepare(points, params));
  CleanerCheckRule600(GetInterface());
}

void QelSplineCurveKvo::SetParameter(int i, double value) {
  // FindNode gives an index one lower than the one SetKnotValue takes, hence the node + 1 below.
  const int node = FindNode(i);
  const auto [start, end] = GetLimits().GetExtremities();
  // Read ahead of the change, because the greatest limits follow the knots and the old ends are
  // gone afterwards.
  const auto before = GetMaxLimits().GetExtremities();
  QelKnotChange change(*this);
  _knots.SetKnotValue(node + 1, value, QelGetDefaultTolerance());
  const auto after = GetMaxLimits().GetExtremities();
  const double margin = GetToleranceObject().Margin(before[0], before[1]);
  // Maps an old parameter to the new range. If the ends were 0 and 10 and the last knot goes to 8,
  // a limit at 10 moves to 8, one at 9 is cut to 8 and one at 3 stays. If the first knot goes from
  // 0 to -2, a limit at 0 follows it to -2.
  const auto move = [&](double t) {
    if (t <= before[0] + margin) return after[0];
    if (t >= before[1] - margin) return after[1];
    return std::clamp(t, after[0], after[1]);
  };
  PlaceLimits(move(start), move(end));
  // The lambda is passed by reference and refers to locals itself, so it must not be kept beyond
  // this call.
  change.Tell(std::ref(move));  // which needs no memory
  IsModified();
}

// --- Projection

int QelSplineCurveKvo::CreateProjection(QelPlane* plane, QelPCurve*& result, const QelSetOfCrvParams* in,
                                        QelSetOfCrvParams* out) const {
  // Cubic curves are turned down here, before result or out is touched.
  if (!plane || !_nodes.IsQuintic()) return QelProjectionNotHandled;
  QelMathSetOfPointsND params(1), points(2), tangents(2), seconds(2);
  for (int i = 0; i < _nodes.GetCount(); ++i) {
    // Knots are taken over unchanged, so limits and parameters of the curve hold for its image
    // without conversion.
    params.AddPoint(_knots.GetKnots() + i);
    QelSurParam image;
    plane->GetParam(_nodes.Get<QelMathPoint>(QelHermiteNodes::Points, i), image);
    points.AddPoint(image.GetParams().data());
    const auto addVector = [&](QelMathSetOfPointsND& set, QelHermiteNodes::Order order) {
      // Derivatives are mapped as vectors, without the plane's origin. As the map is linear, the
      // arcs between the mapped nodes are the images of the arcs in space.
      QelMathVector2D vector = QelProjectVector(*plane, _nodes.Get<QelMathVector>(order, i));
      set.AddPoint(&vector[0]);
    };
    addVector(tangents, QelHermiteNodes::Tangents);
    addVector(seconds, QelHermiteNodes::Seconds);
  }
  result = plane->GetContainer()->CreatePSpline(&params, &points, &tangents, &seconds, 0, 1, plane);
  const auto [start, end] = GetLimits().GetExtremities();
  result->SetLimits({start, end, result->GetParamReference()});
  QelCarryParams(GetLimits(), result, false, in, out);
  return QelProjectionDone;
}

// --- Motions, comparison and dump

void QelSplineCurveKvo::MoveDefinition(const QelMathTransformation& motion, const QelScaledParams& params) {
  MoveSpline(motion, params.GetParamFactor());
}

bool QelSplineCurveKvo::CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                                          QelCompareResult& result) const {
  // The cast is unchecked: other has to be a spline curve of this class already.
  return CompareSpline(static_cast<const QelSplineCurveKvo&>(other), context, result);
}

void QelSplineCurveKvo::Dump(QelKvoOutput& output) const {
  const auto [start, end] = GetLimits().GetExtremities();
  const int count = _nodes.GetCount();
  output << " Dump Spline values :\n"
         << " -------------------- \n"
         << " Start  = " << start << " End    = " << end << "\n";
  QelKvoPeriodicityManager::Dump(GetInterface(), output);
  output << "  Dump Nodal Vector values : \n"
         << "  ------------------------ : \n"
         << "        Nombre de Knots  = " << count << "\n";
  DumpKnots(output);
  output << " Number of definition  points = " << count << "\n"
         << " Spline points\n";
  // Points are fetched as vectors too, so that one lambda prints all three orders.
  const auto dump = [&](const char* label, QelHermiteNodes::Order order, int node) {
    const auto value = _nodes.Get<QelMathVector>(order, node);
    output << label << value[0] << " , " << value[1] << " , " << value[2] << " ] \n";
  };
  for (int i = 0; i < count; ++i) {
    output << " ---- Point number " << i + 1 << "\n";
    dump("     Point = [ ", QelHermiteNodes::Points, i);
    dump("     Tangent = [ ", QelHermiteNodes::Tangents, i);
    if (_nodes.IsQuintic()) dump("     d2     = [ ", QelHermiteNodes::Seconds, i);
  }
}
