/*
 * Reports the sizes in bytes of the basic types and of the library's classes. GetSizes fixes the
 * order of the report: basic types first, then edge curves, points, curves, surfaces and laws.
 * Classes that it names itself are measured with sizeof; the concrete classes come from
 * QelKvoGetClassList by way of ReportClasses, so a new entry in that list gets its line without a
 * change in GetSizes.
 */
#include "platform/interfaces/QelPtx_SizeOfGeometry.h"

#include <algorithm>
#include <iterator>

#include "library/CurveKvo.m/Nurbs/QelDenominatorPolynomX.h"
#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoClassList.h"
#include "library/SurfaceKvo.m/Nurbs/QelDenominatorPolynomXY.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelKvoSharpnessDataEdge.h"
#include "platform/interfaces/QelKvoSharpnessDataVertex.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/interfaces/QelMacroPoint.h"
#include "platform/interfaces/QelPointOnEdgeCurve.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelOwnedKvo.h"
#include "platform/objects/QelRootContainerKvo.h"
#include "platform/objects/QelRootSharedDataKvo.h"

QelPtx_SizeOfGeometry::~QelPtx_SizeOfGeometry() = default;

void QelPtx_SizeOfGeometry::ReportClasses(Module module) {
  struct Family {
    QelGeometricType code;
    Module module;
  };
  // A type code can fit more than one row, so the narrower families must stand before QelPoint and
  // QelCurve. A code that is both a QelMacroPoint and a QelPoint goes to EdgeCurves; with QelPoint
  // first it would move to Points. A listed class of a new kind needs a row of its own.
  constexpr Family kFamilies[] = {// the first that fits holds
                                  {QelEdgeCurve::TypeCode, Module::EdgeCurves},
                                  {QelPointOnEdgeCurve::TypeCode, Module::EdgeCurves},
                                  {QelMacroPoint::TypeCode, Module::EdgeCurves},
                                  {QelPoint::TypeCode, Module::Points},
                                  {QelCurve::TypeCode, Module::Curves},
                                  {QelSurface::TypeCode, Module::Surfaces},
                                  {QelLaw::TypeCode, Module::Laws}};
  for (const QelKvoListedClass& listed : QelKvoGetClassList()) {
    const auto* const family =
        std::find_if(std::begin(kFamilies), std::end(kFamilies),
                     [&](const Family& candidate) { return QelIsTypeOf(listed.typeCode, candidate.code); });
    // The list gives only the metaclass of a class, not its C++ type, so name and size are taken
    // from there and not from sizeof.
    if (family->module == module) Report(listed.implementation->IsA(), listed.implementation->GetSize());
  }
}

// Name and size come from the same argument and cannot drift apart. Types whose line has another
// text than their C++ name call Report directly.
#define QEL_REPORT(Class) Report(#Class, sizeof(Class))

void QelPtx_SizeOfGeometry::GetSizes() {
  Report("void *", sizeof(void*));
  QEL_REPORT(int);
  Report("QelLONG32", sizeof(std::int32_t));
  QEL_REPORT(double);
  QEL_REPORT(QelBaseUnknown);
  QEL_REPORT(QelIKvoObject);
  QEL_REPORT(QelCrvParam);
  QEL_REPORT(QelCrvLimits);
  QEL_REPORT(QelSurParam);
  QEL_REPORT(QelSurLimits);
  QEL_REPORT(QelKnotVector);
  QEL_REPORT(QelKvoObject);
  QEL_REPORT(QelKvoContainer);
  QEL_REPORT(QelGeoFactoryKvo);
  QEL_REPORT(QelRootContainerKvo);
  QEL_REPORT(QelRootSharedDataKvo);
  QEL_REPORT(QelGeometryKvo);

  QEL_REPORT(QelEdgeCurveRefKvo);
  // Each of these calls walks the whole list again and keeps one module, so the classes of a group
  // stay in the order of the list.
  ReportClasses(Module::EdgeCurves);
  QEL_REPORT(QelKvoSharpnessDataEdge);
  QEL_REPORT(QelKvoSharpnessDataVertex);

  ReportClasses(Module::Points);

  QEL_REPORT(QelOwnedKvo);
  QEL_REPORT(QelCurveBaseKvo);
  QEL_REPORT(QelCurveKvo);
  QEL_REPORT(QelPCurveKvo);
  QEL_REPORT(QelDenominatorPolynomX);
  Report("QelUnspecPLineKvoData", 0);  // no longer there, but readers of the report expect its line
  ReportClasses(Module::Curves);

  ReportClasses(Module::Surfaces);
  QEL_REPORT(QelDenominatorPolynomXY);

  ReportClasses(Module::Laws);
}
