/*
 * Keeps the definition of a ruled surface built on a curve, optionally with a second curve and the
 * edge curve that relates both, and builds that surface on request. CreateSurface hands curves,
 * angle, length and lambda to a sampler, which QelLineSamples evaluates over the limits. These
 * limits are in the parameters of the first curve, so a change of that curve has to go through
 * SetBissectorData, which ties them to it again. The forced point, the mapping and the constraints
 * take no part in the building. Stream and UnStream must go through the same values in the same
 * order.
 */
#include "platform/interfaces/QelSpecBissectorSurfaceDef.h"

#include "library/SurfaceKvo.m/Bissector/QelLineSamples.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelBissectorSampler.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelGenericRuledSurface.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoName.h"
#include "platform/stream/QelKvoStream.h"

QelSpecBissectorSurfaceDef::QelSpecBissectorSurfaceDef() = default;

// With neither an edge curve nor a second curve, lambda is 0.
QelSpecBissectorSurfaceDef::QelSpecBissectorSurfaceDef(QelPCurve* curve, const QelCrvLimits& limits,
                                                       double angle, double length)
    : QelSpecBissectorSurfaceDef(nullptr, curve, nullptr, limits, angle, length, 0) {}

QelSpecBissectorSurfaceDef::QelSpecBissectorSurfaceDef(QelEdgeCurve* edgeCurve, QelPCurve* first,
                                                       QelPCurve* second, const QelCrvLimits& onFirst,
                                                       double angle, double length, double lambda)
    : _limits(onFirst), _angle(angle), _length(length), _lambda(lambda) {
  // Comes after _limits has its value, since it ties these limits to the first curve's parameters.
  SetBissectorData(edgeCurve, first, second);
}

// Both definitions refer to the same curves, while the mapping is owned and therefore duplicated.
QelSpecBissectorSurfaceDef::QelSpecBissectorSurfaceDef(const QelSpecBissectorSurfaceDef& other)
    : QelSpecSurfaceDef(other),
      _edgeCurve(other._edgeCurve),
      _first(other._first),
      _second(other._second),
      _limits(other._limits),
      _angle(other._angle),
      _length(other._length),
      _lambda(other._lambda),
      _level(other._level),
      _isForced(other._isForced),
      _forcedPoint(other._forcedPoint),
      _mapping(other._mapping ? other._mapping->Duplicate() : nullptr),
      _constraints{other._constraints[0], other._constraints[1]} {}

// --- The surface

void QelSpecBissectorSurfaceDef::CreateSurface() { CreateSurface(_first ? _first->GetContainer() : nullptr); }

// Drops the former surface before the checks, so after an early return the definition has none
// instead of an outdated one.
void QelSpecBissectorSurfaceDef::CreateSurface(QelGeoFactory* target) {
  SetSurface(nullptr);
  const auto hasSupport = [](const QelPCurve* curve) { return curve && curve->GetSupport(); };
  // The second curve is required only along with an edge curve, because only then is a parameter
  // map to it asked for.
  if (!hasSupport(_first) || (_edgeCurve && !hasSupport(_second))) return QelKvonull();
  QelGeoFactoryProtected* const factory = QelGeoFactoryProtected::GetFactoryProtectedInterface(target);
  if (!factory) return QelKvonull();

  // Stays null without an edge curve. The sampler gets a plain pointer to the map, so the map has
  // to live until the surface is created.
  std::unique_ptr<const QelMathFunctionX> toSecond;
  if (_edgeCurve) toSecond.reset(_edgeCurve->GetParamMap(_first, _second, 0, nullptr));
  QelBissectorSampler lines(_first, _second, toSecond.get(), _angle, _length, _lambda);
  // Empty limits stand for the whole first curve. The limits found here stay in the definition, so
  // later calls and the record see them filled.
  if (_limits.IsEmpty()) _limits = _first->GetLimits();
  SetSurface(QelLineSamples(lines, _limits.GetRange(), _first->GetToleranceObject()).CreateSurface(*factory));
}

// --- Curves and limits

void QelSpecBissectorSurfaceDef::SetBissectorData(QelEdgeCurve* edgeCurve, QelPCurve* first,
                                                  QelPCurve* second) {
  _edgeCurve = edgeCurve;
  _first = first;
  _second = second;
  const QelCrvParamReference* const reference = first ? first->GetParamReference() : nullptr;
  // Empty limits, and those that already have a reference, only change their reference. The others
  // hold bare parameters and are set anew below.
  if (_limits.IsEmpty() || _limits.GetParamReference()) return _limits.SetParamReference(reference);
  const auto [low, high] = _limits.GetExtremities();  // those without arcs find theirs
  _limits.SetExtremities(low, high, reference);
}

void QelSpecBissectorSurfaceDef::GetBissectorData(QelEdgeCurve*& edgeCurve, QelPCurve*& first,
                                                  QelPCurve*& second, QelCrvLimits& onFirst) const {
  edgeCurve = _edgeCurve;
  first = _first;
  second = _second;
  onFirst = _limits;
}

// Follows a change of the first curve's parameters by a factor. With ratio 2, a length of 5
// becomes 10, and local limits 1 and 3 become 2 and 6, while the arc numbers stay, since the curve
// is still divided in the same way.
void QelSpecBissectorSurfaceDef::OperateOnCrvLimitsAndLengthParameter(const QelCrvParamReference* reference,
                                                                      double ratio) {
  _length *= ratio;
  // Empty limits have nothing to scale, but the length above is scaled all the same.
  if (_limits.IsEmpty()) return;
  double low, high;
  int arcLow, arcHigh;
  _limits.GetLocalExtremities(low, high, arcLow, arcHigh);
  _limits.SetLocalExtremities(ratio * low, ratio * high, arcLow, arcHigh, 0, reference);
}

// The angle is not derived from the motion: the caller gives the one that holds afterwards. Length
// and limits are left alone here; OperateOnCrvLimitsAndLengthParameter scales them.
void QelSpecBissectorSurfaceDef::FollowMotion(const QelMathTransformation& motion, double angle) {
  _angle = angle;
  _forcedPoint = motion * _forcedPoint;
  for (Constraint& constraint : _constraints) {
    constraint.point = motion * constraint.point;
    for (QelMathVector& vector : constraint.vectors) vector = motion * vector;
  }
}

// Narrows the limits to those given. Limits 0 to 10 cut with 2 to 12 leave 2 to 10. If nothing is
// common, as with 0 to 1 and 2 to 5, the given ones are taken whole. Empty ones change nothing.
void QelSpecBissectorSurfaceDef::Unextrapolation(const QelCrvLimits& onFirst) {
  if (onFirst.IsEmpty()) return;
  QelCrvLimits cut = _limits;
  cut.SetToIntersection(onFirst);
  // Lines outside the limits are left when the surface was cut to whole pieces before; the curve may end
  // beside them now.
  _limits = cut.IsEmpty() ? onFirst : cut;
}

int QelSpecBissectorSurfaceDef::GetNumberOfLinkObjects() const {
  return (_edgeCurve ? 1 : 0) + (_first ? 1 : 0) + (_second ? 1 : 0);
}

// Counts from 1 and passes over null links, in step with GetNumberOfLinkObjects. Without an edge
// curve, 1 gives the first curve and 2 the second. Zero, negative numbers and those above the
// count give null.
QelIKvoUnknown* QelSpecBissectorSurfaceDef::GetLink(int i) const {
  for (QelIKvoUnknown* const link :
       {static_cast<QelIKvoUnknown*>(_edgeCurve), static_cast<QelIKvoUnknown*>(_first),
        static_cast<QelIKvoUnknown*>(_second)}) {
    // The counter goes down only at a link that is there, because the null test comes first.
    if (link && --i == 0) return link;
  }
  return nullptr;
}

// Steps to the next link and tells whether there is one. With two links and a start from 0 it
// returns 1, 1 and then 0. The position stops one past the count, so further calls keep returning
// 0.
int QelSpecBissectorSurfaceDef::NextLinkObjects() {
  if (_currentLink <= GetNumberOfLinkObjects()) ++_currentLink;
  return _currentLink <= GetNumberOfLinkObjects() ? 1 : 0;
}

// --- What is only kept

void QelSpecBissectorSurfaceDef::GetForceThroughPoint(short& flag, QelMathPoint& point) const {
  // The point is handed out even when the flag is 0, so callers have to look at the flag first.
  flag = _isForced ? 1 : 0;
  point = _forcedPoint;
}

void QelSpecBissectorSurfaceDef::SetForceThroughPoint(const QelMathPoint& point) {
  _isForced = true;
  _forcedPoint = point;
}

void QelSpecBissectorSurfaceDef::SetMapping(const QelMathSetOfPointsND* mapping) {
  // The caller keeps its own set. The duplicate is made before the old mapping is deleted, so even
  // the mapping held here can be passed in. Null removes it.
  _mapping.reset(mapping ? mapping->Duplicate() : nullptr);
}

void QelSpecBissectorSurfaceDef::GetConstraints(short type[2], QelMathPoint point[2], QelMathVector v1[2],
                                                QelMathVector v2[2], QelMathVector v3[2]) const {
  // Each array needs room for two entries, one for each end.
  for (int end = 0; end < 2; ++end) {
    const Constraint& constraint = _constraints[end];
    type[end] = constraint.type;
    point[end] = constraint.point;
    v1[end] = constraint.vectors[0];
    v2[end] = constraint.vectors[1];
    v3[end] = constraint.vectors[2];
  }
}

void QelSpecBissectorSurfaceDef::SetConstraint(int end, short type, const QelMathPoint& point,
                                               const QelMathVector& v1, const QelMathVector& v2,
                                               const QelMathVector& v3) {
  // Another end would write outside the array; the call then changes nothing.
  if (end < 0 || end > 1) return QelKvonull();
  _constraints[end] = {type, point, {v1, v2, v3}};
}

// --- Dump and record

void QelSpecBissectorSurfaceDef::Dump(QelKvoOutput& output) const {
  output << " Bissector Surface\n"
         << " Edge curve = " << QelKvoName(_edgeCurve) << "\n"
         << " PCurve 1   = " << QelKvoName(_first) << "\n"
         << " PCurve 2   = " << QelKvoName(_second) << "\n";
  // Empty limits have no extremities to print, so the line is left out.
  if (!_limits.IsEmpty()) {
    const auto [low, high] = _limits.GetExtremities();
    output << " From " << low << " to " << high << "\n";
  }
  output << " Angle  = " << _angle << "\n"
         << " Length = " << _length << "\n"
         << " Lambda = " << _lambda << "\n"
         << " Level  = " << _level << "\n";
}

// Only the mapping can restrict the version or clear the exact flag; the rest of the definition
// goes into any version.
int QelSpecBissectorSurfaceDef::IsStreamable(int version, unsigned char& exact) const {
  exact = 1;
  return _mapping ? _mapping->IsStreamable(version, exact) : 1;
}

void QelSpecBissectorSurfaceDef::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  // UnStream starts at the level, so the type must have been read before it is called.
  out->WriteShort(static_cast<std::int16_t>(GetType()), "Type");
  out->WriteLong(_level, "Level");
  out->WriteDouble(_angle, "Angle");
  out->WriteDouble(_length, "Length");
  out->WriteDouble(_lambda, "Lambda");
  out->WriteBoolean(_isForced, "IsForced");
  // The point is in the record only if the flag before it is set; the reader decides by that same
  // flag.
  if (_isForced) out->WritePoint(_forcedPoint, "ForcedPoint");
  QelMathSetOfPointsND::Stream(stream, _mapping.get(), "Mapping");
  for (const Constraint& constraint : _constraints) {
    out->WriteShort(constraint.type, "ConstraintType");
    out->WritePoint(constraint.point, "ConstraintPoint");
    for (const QelMathVector& vector : constraint.vectors) out->WriteVector(vector, "ConstraintVector");
  }
  out->WriteCrvLimits(_limits, "Limits");
}

void QelSpecBissectorSurfaceDef::UnStream(QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  std::int32_t level = 0;
  in->ReadLong(level, "Level");
  _level = level;
  in->ReadDouble(_angle, "Angle");
  in->ReadDouble(_length, "Length");
  in->ReadDouble(_lambda, "Lambda");
  in->ReadBoolean(_isForced, "IsForced");
  if (_isForced) in->ReadPoint(_forcedPoint, "ForcedPoint");
  QelMathSetOfPointsND* mapping = nullptr;
  QelMathSetOfPointsND::UnStream(stream, mapping, "Mapping");
  // Takes ownership at once, so the mapping is freed if the check below or a later read throws.
  _mapping.reset(mapping);
  // A missing mapping is accepted, but one that is there must have two dimensions.
  if (mapping && mapping->GetDimension() != 2) in->ThrowBadValue("Mapping");
  for (Constraint& constraint : _constraints) {
    in->ReadShort(constraint.type, "ConstraintType");
    in->CheckIndex(constraint.type, 0, 2, "ConstraintType");
    in->ReadPoint(constraint.point, "ConstraintPoint");
    for (QelMathVector& vector : constraint.vectors) in->ReadVector(vector, "ConstraintVector");
  }
  // The limits are read against the first curve, which this record does not contain, so the curve
  // has to be set before UnStream is called.
  in->ReadCrvLimits(_limits, _first, "Limits");
}
