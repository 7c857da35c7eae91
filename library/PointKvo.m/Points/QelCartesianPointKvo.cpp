/*
 * Stores, moves, copies and compares a point's location. Set is the checked way in and marks an
 * inserted point as modified; Move3D ends in it, while CopyFrom writes the member directly.
 */
#include "library/PointKvo.m/Points/QelCartesianPointKvo.h"

#include "library/Shared.m/Comparison/QelCompareEntities.h"
#include "library/Shared.m/Comparison/QelCompareValues.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "platform/mathematics/QelMathNonLinearTransformation.h"
#include "platform/mathematics/QelMathOutput.h"

QEL_KVO_CLASS_ENTRY(QelCartesianPoint, QelCartesianPointKvo)

void QelCartesianPointKvo::Set(const QelMathPoint& location) {
  // Comes before the assignment, so that a location that is refused leaves the old one in place.
  CheckPoint(location, QelThrowError);
  _location = location;
  if (IsInserted()) IsModified();
}

bool QelCartesianPointKvo::GetMathPoint(QelMathPoint& point) const {
  point = _location;
  return true;
}

// --- Copies and motions

bool QelCartesianPointKvo::CopyFrom(const QelKvoObject& source, QelCloneManager&) {
  _location = static_cast<const QelCartesianPointKvo&>(source)._location;
  return true;
}

// Takes the linear transformation if the manager has one, else the nonlinear one. A motion no
// longer than the tiny length changes nothing, so the point isn't marked as modified either.
void QelCartesianPointKvo::Move3D(QelTransfoManager& manager) {
  QelMathPoint moved;
  if (const QelMathTransformation* const linear = manager.GetMathTransformation()) {
    moved = *linear * _location;
  } else if (const auto* const nonLinear = manager.GetMathNonLinearTransformation()) {
    nonLinear->Eval(_location, moved, 0.0);
  } else {
    RefuseOperation("Move3D");
  }
  // Written so that a location that is no number gets to the check.
  if (moved.SquareDistanceTo(_location) <= GetToleranceObject().GetSquareTinyLength()) return;
  Set(moved);
}

// --- Comparison and dump

void QelCartesianPointKvo::CompareGeometry(const QelGeometryKvo* other, QelCompareContext& context,
                                           QelCompareResult& result) const {
  if (!MustCompareMembers(*this, other, result)) return;
  // Relies on the check above having ruled out null and objects of another class.
  const auto& point = static_cast<const QelCartesianPointKvo&>(*other);
  SameData(_location, point._location, context.GetTolerance(), result);
}

void QelCartesianPointKvo::Dump(QelKvoOutput& output) const {
  output << "  Dump Cartesian Point values :\n"
         << "  _____________________________\n"
         << _location << "\n";
}
