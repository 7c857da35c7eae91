/*
 * Answers the calls of the public fillet interface by fetching the implementation object and
 * passing questions on to it. Results come back through the return value, through reference
 * arguments, or both. Questions that don't suit the fillet's kind, and support indices out of
 * range, are thrown out before any data is read, while section edits on a fillet without a generic
 * one just answer false. Both ways to ask for borders meet in one call to QelCreateFilletBorders.
 */
#include "platform/interfaces/QelFilletSurface.h"

#include "library/SurfaceKvo.m/Fillet/QelFilletBorders.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletSurfaceKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelGenericFillet.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelParamOn.h"

namespace {

// Callers rely on this not returning: right after it they read data that only the accepted kinds
// are asked for. The line is theirs, so that the error points to the refused call.
[[noreturn]] void Refuse(const char* operation, int line) {
  QelGeometricObjectsInternalError(QelErrorNotPossible)
      .SetParameters(1, operation)
      .Throw("QelFilletSurfaceKvo", line);
}

// Both 0 and 2 are allowed. It has to run before GetSide, which gets the index as it is.
void CheckSupportIndex(int index, const char* operation, int line) {
  if (index < 0 || index > 2)
    QelGeometricObjectsInternalError(QelErrorNotPossible)
        .SetParameters(1, operation)
        .Explain("Support Index: ", index, ", must lie between 0 and 2")
        .Throw("QelFilletSurfaceKvo", line);
}

}  // namespace

// --- Shape

QelMathSetOfPointsNDWithVectors* QelFilletSurface::GetCircularSweepPoints() const {
  return Impl<QelFilletSurfaceKvo>().GetCircularSweepPoints();
}

double QelFilletSurface::GetRadius() const { return Impl<QelFilletSurfaceKvo>().GetRadius(); }

double QelFilletSurface::GetRadius(const QelSurParam& param) const {
  return Impl<QelFilletSurfaceKvo>().GetRadius(QelParamOn(*this, param));
}

int QelFilletSurface::GetFilletOrientation() const {
  return Impl<QelFilletSurfaceKvo>().GetFilletOrientation();
}

QelGeometry* QelFilletSurface::CreateSupportImage(QelGeoFactory* factory, const QelSurParam& from,
                                                  const QelSurParam& to, QelGeometry*& result) const {
  // Cleared before the factory is looked at, so that a caller who passes none doesn't keep an old
  // pointer.
  result = nullptr;
  if (!factory) return QelNoObject();
  return result = QelCreateBorder(Impl<QelFilletSurfaceKvo>(), *factory, from, to);
}

// False can mean two things: that there is no generic fillet to take the section, or that it
// answered false itself. The indices and arrays go through unchecked.
bool QelFilletSurface::InsertSection(int index, double u, const double* value, const double* d1,
                                     const double* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU) {
  QelGenericFillet* const held = Impl<QelFilletSurfaceKvo>().GetGenericFillet();
  return held && held->InsertSection(index, u, value, d1, d2, iTrace1, iTrace2, iCenter, iSectorU);
}

// As with InsertSection, a fillet that holds no generic one answers false and stays as it is.
bool QelFilletSurface::ModifySection(int index, double u, const double* value, const double* d1,
                                     const double* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU) {
  QelGenericFillet* const held = Impl<QelFilletSurfaceKvo>().GetGenericFillet();
  return held && held->ModifySection(index, u, value, d1, d2, iTrace1, iTrace2, iCenter, iSectorU);
}

void QelFilletSurface::MarkTrimmed() { Impl<QelFilletSurfaceKvo>().IsTrimmed(1); }

// --- What it was made from

bool QelFilletSurface::IsConstantFillet() const {
  return Impl<QelFilletSurfaceKvo>().IsMadeBy(QelConstantFillet);
}

void QelFilletSurface::GetConstantFilletData(double& radius) const {
  // The kind is tested before the tool data is touched, and a refused call leaves the caller's
  // radius unchanged.
  if (!IsConstantFillet()) Refuse("QelFilletSurfaceKvo::GetConstantFilletData", __LINE__);
  radius = GetToolData()->GetRadius();
}

void QelFilletSurface::GetVariableFilletData(QelCurve*& spine, QelLaw*& radius, QelLaw*& mapping) const {
  const auto& fillet = Impl<QelFilletSurfaceKvo>();
  // Either variable kind will do. The tool is dereferenced just below without a null test, so this
  // check must stay in front of it; the three results are set only after it has passed.
  if (!fillet.IsMadeBy(QelVariableFillet) && !fillet.IsMadeBy(QelVariableFilletG1))
    Refuse("QelFilletSurfaceKvo::GetVariableFilletData", __LINE__);
  const QelFilletSurfaceKvoToolData& tool = *fillet.GetTool();
  spine = tool.GetSpine();
  radius = tool.GetRadiusLaw();
  mapping = tool.GetMappingLaw();
}

// Drops the const that the implementation puts on its tool data. Whoever changes something through
// this pointer changes the fillet's own data, even though the surface is const here.
QelFilletSurfaceKvoToolData* QelFilletSurface::GetToolData() const {
  return const_cast<QelFilletSurfaceKvoToolData*>(Impl<QelFilletSurfaceKvo>().GetTool());
}

// The type of the local pointer selects the overload for any geometry, which also checks the
// index. A support that is no surface, such as a curve, comes back as null, but its orientation is
// still set. So null here doesn't prove that there is no support.
void QelFilletSurface::GetSurface(int index, QelSurface*& support, int& orientation) const {
  QelGeometry* any = nullptr;
  GetSurface(index, any, orientation);
  support = any && any->IsATypeOf(QelSurface::TypeCode) ? static_cast<QelSurface*>(any) : nullptr;
}

void QelFilletSurface::GetSurface(int index, QelGeometry*& support, int& orientation) const {
  CheckSupportIndex(index, "QelFilletSurfaceKvo::GetSurface", __LINE__);
  const QelFilletSurfaceKvo::Side& side = Impl<QelFilletSurfaceKvo>().GetSide(index);
  support = side.support;
  orientation = side.orientation;
}

// The same pointer is both stored in the argument and returned.
QelGeometry* QelFilletSurface::GetContact(int index, QelGeometry*& contact) const {
  CheckSupportIndex(index, "QelFilletSurfaceKvo::GetContact", __LINE__);
  return contact = Impl<QelFilletSurfaceKvo>().GetSide(index).contact;
}

void QelFilletSurface::GetNumberOfSupports(int& count) const {
  count = Impl<QelFilletSurfaceKvo>().GetNumberOfSupports();
}

// --- Borders

void QelFilletSurface::CreateBorders(QelGeoFactory* factory, int which, QelGeometry** border1,
                                     QelGeometry** border2, QelGeometry** startSection,
                                     QelGeometry** endSection, const double* borderStart,
                                     const double* borderEnd, const double* startAt, const double* endAt,
                                     int contactIndex) const {
  // Without a generic fillet the factory is withheld: the other overload then gets null, whatever
  // the caller passed.
  const bool isGeneric = Impl<QelFilletSurfaceKvo>().GetGenericFillet() != nullptr;
  // The bounds point into this array, so it has to live until the call below is done.
  QelCrvParam params[4];
  const QelCrvParam* bounds[4] = {};
  const double* const given[] = {borderStart, borderEnd, startAt, endAt};
  for (int k = 0; k < 4; ++k) {
    // A null pointer means that the bound isn't given, and it stays null. A pointer to 0.0 is a
    // real bound at 0. If only borderEnd is given, as 5.0, then bounds[1] points to a parameter of
    // 5 and the other three are null.
    if (!given[k]) continue;
    params[k].SetParam(*given[k]);
    bounds[k] = &params[k];
  }
  CreateBorders(isGeneric ? factory : nullptr, which, border1, border2, startSection, endSection, bounds[0],
                bounds[1], bounds[2], bounds[3], contactIndex);
}

void QelFilletSurface::CreateBorders(QelGeoFactory* factory, int which, QelGeometry** border1,
                                     QelGeometry** border2, QelGeometry** startSection,
                                     QelGeometry** endSection, const QelCrvParam* borderStart,
                                     const QelCrvParam* borderEnd, const QelCrvParam* startAt,
                                     const QelCrvParam* endAt, int contactIndex) const {
  // The request is filled by position. Results and bounds are two separate groups of four, and the
  // order within each must be kept, since swapped pointers of the same type would still compile.
  QelCreateFilletBorders(Impl<QelFilletSurfaceKvo>(), factory,
                         {which,
                          {border1, border2, startSection, endSection},
                          {borderStart, borderEnd, startAt, endAt},
                          contactIndex});
}
