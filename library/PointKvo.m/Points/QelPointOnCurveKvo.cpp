/*
 * Keeps a point on a curve as an arc number and a local value on that arc, and evaluates the curve
 * whenever the location is asked for. Set and SetParam try the new location before they change
 * anything. Copies and motions carry the parameter over to the image curve, through TakePlace or
 * Set. Notices about renumbered arcs or changed knots rewrite the parameter in place. The stored
 * parameter has no reference, so GetParam, GetMathPoint and the queries add the curve's own each
 * time.
 */
#include "library/PointKvo.m/Points/QelPointOnCurveKvo.h"

#include "library/PointKvo.m/Points/QelCarryParam.h"
#include "library/Shared.m/Comparison/QelCompareLimits.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCurveSource.h"

QEL_KVO_CLASS_ENTRY(QelPointOnCurve, QelPointOnCurveKvo)

// --- Set-up

void QelPointOnCurveKvo::Set(const QelCrvParam& param, QelCurve* curve) {
  QelCurve* const own = QelOwnInterface(curve);
  // Tested after the conversion, so a curve that yields no interface of its own is refused like a
  // null one.
  QelCheckPointer(own, "Curve pointer");
  QelCheckNumber(param.GetLocalParam(), "Parameter");
  const QelCurveSource& source = *QelSourceOf(own);
  const QelCrvParam given = QelGivenOnCurve(param, source);
  // The location is tried on the new curve before the subscription changes, so a throw here leaves
  // the point on its old curve with its old parameter.
  CheckPoint(QelEvalOn(source, given), QelThrowError);
  SubscribeToSupport(own);
  _place = QelWithoutReference(given);
  // Set also serves points that aren't inserted yet; for those no modification is recorded.
  if (IsInserted()) IsModified();
}

void QelPointOnCurveKvo::SetParam(const QelCrvParam& param) {
  QelCheckNumber(param.GetLocalParam(), "Parameter");
  const QelCurveSource* const curve = QelSourceOf(GetCurve());
  if (!curve) return QelKvonull();
  const QelCrvParam given = QelGivenOnCurve(param, *curve);
  // Giving the same place again ends here, without a modification.
  if (given == _place) return;
  CheckPoint(QelEvalOn(*curve, given), QelThrowError);
  _place = QelWithoutReference(given);
  IsModified();
}

void QelPointOnCurveKvo::SetCurve(QelCurve* curve) {
  QelCurve* const own = QelOwnInterface(curve);
  if (!own) return QelKvonull();
  if (own == GetCurve()) return;
  // Only the link changes: arc 2 at local value 0.5 is now read as arc 2 at 0.5 of the new curve,
  // wherever that lies in space.
  SubscribeToSupport(own);
  IsModified();
}

QelCrvParam QelPointOnCurveKvo::GetParam() const {
  const QelCurveSource* const curve = QelSourceOf(GetCurve());
  // Without a usable curve the bare parameter comes back, so the arc number and the local value
  // can still be read.
  return curve ? QelOnCurve(_place, *curve) : _place;
}

QelCurve* QelPointOnCurveKvo::GetCurve() const { return static_cast<QelCurve*>(GetSupport()); }

bool QelPointOnCurveKvo::GetMathPoint(QelMathPoint& point) const {
  const QelCurveSource* const curve = QelSourceOf(GetCurve());
  // The output point is left as it was when there is no curve to evaluate.
  if (!curve) return QelNoObject();
  point = QelEvalOn(*curve, QelOnCurve(_place, *curve));
  return true;
}

// --- Copies and motions

bool QelPointOnCurveKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  const auto& point = static_cast<const QelPointOnCurveKvo&>(source);
  // A plain copy brings no map of the parameters, hence the null. If the curve has no image,
  // TakePlace answers false and the copy fails.
  return TakePlace(point, QelCast<QelCurve>(manager.ReadImage(point.GetSupport())), nullptr, manager);
}

QelGeometry* QelPointOnCurveKvo::CloneAndMove3D(QelTransfoManager& manager) const {
  QelCurve* image = nullptr;
  const QelMathTransformation1D* map = nullptr;
  manager.ComputeW(GetCurve(), image, map);
  // The copy is created only when the image has a source. That is the one condition on which
  // TakePlace can fail, so its answer needn't be tested below.
  QelIKvoObject* const copy = QelSourceOf(image) ? CreateOfSameType(manager.GetFactory()) : nullptr;
  if (!copy) return QelNoObject();
  static_cast<QelPointOnCurveKvo&>(*copy->GetImplKvo()).TakePlace(*this, image, map, manager);
  return static_cast<QelGeometry*>(copy);
}

bool QelPointOnCurveKvo::TakePlace(const QelPointOnCurveKvo& source, QelCurve* image,
                                   const QelMathTransformation1D* map, const QelCloneManager& manager) {
  const QelCurveSource* const curve = QelSourceOf(image);
  if (!curve) return false;
  // A map means that the values on the image differ from those on the source, so it overrules the
  // manager's wish to keep parameters.
  const bool isKept = manager.KeepsParameters() && !map;
  // Kept parameters go over as arc and local value. Otherwise the start is GetParam, which has the
  // old curve's reference, while _place has none.
  const QelCrvParam carried =
      isKept ? source._place : QelCarryParam(source.GetParam(), curve->GetParamReference(), map);
  SubscribeToSupport(QelOwnInterface(image));
  _place = QelWithoutReference(carried);
  return true;
}

void QelPointOnCurveKvo::Move3D(QelTransfoManager& manager) {
  QelCurve* image = nullptr;
  const QelMathTransformation1D* map = nullptr;
  manager.ComputeW(GetCurve(), image, map);
  const QelCurveSource* const curve = QelSourceOf(image);
  if (!curve) return QelKvonull();
  // Set does the rest: it checks the carried location, subscribes to the image and records the
  // modification. If the check throws, the point hasn't moved.
  Set(QelCarryParam(GetParam(), curve->GetParamReference(), map), image);
}

// --- Queries and notices

void QelPointOnCurveKvo::PropagateQuery(QelIKvoUnknown*, QelKvoQueryManager& manager) {
  QelCurveSource* const curve = QelSourceOf(GetCurve());
  if (!curve) return;
  const QelCrvParam param = QelOnCurve(_place, *curve);
  // A point covers a range of no length: both ends are the same parameter.
  const QelCrvLimits limits(param, param, QelLimitsInOrder);
  QelIKvoObject* const itf = GetInterface();
  if (manager.MustPropagateToCurve(itf, limits, GetCurve())) curve->PropagateQuery(itf, limits, manager);
}

int QelPointOnCurveKvo::IsIndexOffsetSensitive(QelListPtrQelIKvoObject& sensitive) {
  // The arc number in _place depends on how the curve counts its arcs, so the curve is named as
  // the object whose renumbering matters here.
  sensitive.Append(GetSupport());
  return 1;
}

void QelPointOnCurveKvo::UpdateAfterCleanNegativeOffsets(QelIKvoObject* support, short offset, short) {
  // The offset of any other object is refused, since it would shift a number that belongs to this
  // curve.
  if (!support || support != GetSupport()) return QelKvonull();
  // The arc number shifts and the local value stays: with an offset of 2, arc -1 at 0.25 becomes
  // arc 1 at 0.25.
  _place = {_place.GetLocalParam(), _place.GetArcNumber() + offset, nullptr};
  SetDiff_Modified(1);
}

void QelPointOnCurveKvo::FollowKnots(const QelKnotChange& change) {
  // Changes to other curves pass by without marking the point as modified.
  if (!change.Concerns(GetCurve())) return;
  _place = change.Carry(_place);
  SetDiff_Modified(1);
}

// --- Comparison and dump

bool QelPointOnCurveKvo::CompareParams(const QelPointOnSupportKvo& other, double tolerance,
                                       QelCompareResult& result) const {
  // The cast relies on the base class passing a point of the same class.
  return SameData(_place, static_cast<const QelPointOnCurveKvo&>(other)._place, tolerance, result);
}

void QelPointOnCurveKvo::Dump(QelKvoOutput& output) const {
  output << " Dump Point on Curve Values :\n"
         << " ____________________________\n"
         << " Parameter is : ( GlobalParam=" << GetParam().GetParam()
         << " ) ( ArcNumber=" << _place.GetArcNumber() << ", LocalParam=" << _place.GetLocalParam() << " )\n";
  const QelCurve* const curve = GetCurve();
  // Tested after the parameters are written, so a point without a curve still shows its values;
  // only its location is left out.
  if (!QelSourceOf(curve)) {
    output << " No support (this is invalid!)\n";
    return;
  }
  output << " Supporting curve is " << curve->IsA() << " " << curve->GetTag() << "\n";
  DumpLocation(output);
}
