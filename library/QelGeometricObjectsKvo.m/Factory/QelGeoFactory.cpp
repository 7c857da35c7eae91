#include "platform/interfaces/QelGeoFactory.h"

#include <algorithm>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/Shared.m/Foreign/QelForeignDataLink.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelForeignCurveData.h"
#include "platform/interfaces/QelForeignPCurveData.h"
#include "platform/interfaces/QelForeignSurfaceData.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoTopo.h"
#include "platform/objects/QelRootContainerKvo.h"
#include "platform/objects/QelRootSharedDataKvo.h"

namespace {

QelGeoFactory* FactoryOf(const QelKvoContainer* handle) {
  return static_cast<QelGeoFactory*>(handle->GetContainerInterface());
}

// Null once the container is closed.
std::vector<const QelKvoAttrId*>* KernelKeys(QelGeoFactoryProtected& factory) {
  QelRootSharedDataKvo* const data = factory.GetRootContainer()->GetSharedData();
  return data ? &data->GetKernelAttributeKeys() : nullptr;
}

// What makes the objects. Somebody can still hold a factory that is closed: it makes none.
QelGeoFactoryKvo& Creator(const QelGeoFactory& factory) {
  QelGeoFactoryProtected* const creator = QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory);
  if (!creator)
    QelGeoObInError(0, "GeoObInInvalidPointer")
        .SetParameters(1, factory.IsA())
        .Throw("QelGeoFactory", __LINE__);
  return QelGeoFactoryKvo::Of(*creator, "QelGeoFactory::Create");
}

// The array, when it holds at least the given number of values.
const double* Checked(std::span<const double> values, int needed, const char* name) {
  QelCheckCount(static_cast<int>(values.size()), needed, name);
  return values.data();
}

}  // namespace

double QelGeoFactory::GetModelSize() const {
  return Impl<QelGeoFactoryProtected>().GetRootContainer()->GetModelSize();
}

double QelGeoFactory::GetUnit() const { return Impl<QelGeoFactoryProtected>().GetRootContainer()->GetUnit(); }

double QelGeoFactory::GetInfinite() const {
  return Impl<QelGeoFactoryProtected>().GetRootContainer()->GetInfinite();
}

double QelGeoFactory::GetResolution(QelResolutionType type) const {
  return Impl<QelGeoFactoryProtected>().GetRootContainer()->GetResolution(type);
}

void QelGeoFactory::SetModelSize(const double& size) {
  Impl<QelGeoFactoryProtected>().GetRootContainer()->SetModelSize(size);
}

void QelGeoFactory::SetModelSizeAndResolution(double size, bool withResolution, double resolution) {
  Impl<QelGeoFactoryProtected>().GetRootContainer()->SetModelSizeAndResolution(size, withResolution,
                                                                               resolution);
}

void QelGeoFactory::SetUnit(double unit) { Impl<QelGeoFactoryProtected>().GetRootContainer()->SetUnit(unit); }

int QelGeoFactory::GetScaleCategory() const { return GetToleranceObject().GetScaleCategory(); }

void QelGeoFactory::SetScaleCategory(int category) {
  Impl<QelGeoFactoryProtected>().GetRootContainer()->SetScaleCategory(category);
}

const QelTolerance& QelGeoFactory::GetToleranceObject() const {
  return Impl<QelGeoFactoryProtected>().GetRootContainer()->GetToleranceObject();
}

int QelGeoFactory::CompareTolerances(QelGeoFactory* other, bool flag) const {
  return Impl<QelGeoFactoryProtected>().GetRootContainer()->CompareTolerances(other, flag);
}

bool QelGeoFactory::Compare(const QelMathPoint& first, const QelMathPoint& second) const {
  return Impl<QelGeoFactoryProtected>().Compare(first, second);
}

QelGeoFactory* QelGeoFactory::GetExplicitGeoFactory() const {
  return FactoryOf(Impl<QelGeoFactoryProtected>().GetRootContainer()->GetHandle(QelKvoExplicit));
}

QelGeoFactory* QelGeoFactory::GetImplicitGeoFactory() const {
  return FactoryOf(Impl<QelGeoFactoryProtected>().GetRootContainer()->GetHandle(QelKvoOrdinary));
}

QelGeoFactory* QelGeoFactory::GetGeoFactory() const {
  return FactoryOf(Impl<QelGeoFactoryProtected>().GetRootContainer());
}

QelIKvoObject* QelGeoFactory::FindObjectFromTag(unsigned tag, QelGeometricType typeCode) const {
  return Impl<QelGeoFactoryProtected>().GetRootContainer()->FindObjectFromTag(tag, typeCode);
}

void QelGeoFactory::FindObjectsFromTag(int count, const unsigned* tags,
                                       QelListPtrQelIKvoObject& objects) const {
  Impl<QelGeoFactoryProtected>().GetRootContainer()->FindObjectsFromTag(count, tags, objects);
}

QelGeometry* QelGeoFactory::Next(QelGeometry* previous, QelGeometricType typeCode) const {
  return Impl<QelGeoFactoryProtected>().GetRootContainer()->GetNextChild(previous, typeCode);
}

int QelGeoFactory::GetOldestElem(const QelGeometry* first, const QelGeometry* second) const {
  return Impl<QelGeoFactoryProtected>().GetRootContainer()->GetOldestElem(first, second);
}

void QelGeoFactory::Remove(QelIKvoObject* object, int policy) {
  QelGeoFactoryKvo::Of(Impl<QelGeoFactoryProtected>(), "QelGeoFactory::Remove")
      .CommonRemove(object, policy, nullptr, nullptr);
}

void QelGeoFactory::Remove(QelIKvoObject* object, QelKvoJournal* journal) {
  QelGeoFactoryKvo::Of(Impl<QelGeoFactoryProtected>(), "QelGeoFactory::Remove")
      .CommonRemove(object, 1, journal, nullptr);
}

void QelGeoFactory::Remove(QelBody* body, QelTopData* data) { QelKvoTopo::Remove(this, body, data); }

QelGeometry* QelGeoFactory::GetDatum(int id) const {
  return Impl<QelGeoFactoryProtected>().GetRootContainer()->GetDatum(id);
}

void QelGeoFactory::Tass() {
  const QelRootContainerKvo* const container = Impl<QelGeoFactoryProtected>().FindRootContainer();
  if (container && container->GetSharedData()) container->QuickTagClose();
}

void QelGeoFactory::SetScaleOption(QelLaw* law, int fPower, int xPower, int reviewLevel) {
  if (law && !law->IsNull()) law->SetScaleOption(xPower, fPower, reviewLevel);
}

int QelGeoFactory::GetScaleOption(QelLaw* law, int& fPower, int& xPower, int& reviewLevel) const {
  return law && !law->IsNull() ? law->GetScaleOption(xPower, fPower, reviewLevel) : 0;
}

void QelGeoFactory::PropagateQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) {
  Impl<QelGeoFactoryProtected>().GetRootContainer()->GetImplicitOfCKvoContainer()->PropagateQuery(from,
                                                                                                  manager);
}

void QelGeoFactory::AddKernelAttributeKey(const QelKvoAttrId* key) {
  auto* const keys = KernelKeys(Impl<QelGeoFactoryProtected>());
  if (keys && key && std::find(keys->begin(), keys->end(), key) == keys->end()) keys->push_back(key);
}

void QelGeoFactory::RemoveKernelAttributeKey(const QelKvoAttrId* key) {
  if (auto* const keys = KernelKeys(Impl<QelGeoFactoryProtected>())) std::erase(*keys, key);
}

int QelGeoFactory::GetNbKernelAttributeKeys() const {
  const auto* const keys = KernelKeys(Impl<QelGeoFactoryProtected>());
  return keys ? static_cast<int>(keys->size()) : 0;
}

const QelKvoAttrId* QelGeoFactory::GetKernelAttributeKey(int i) const {
  const auto* const keys = KernelKeys(Impl<QelGeoFactoryProtected>());
  return i >= 0 && i < GetNbKernelAttributeKeys() ? (*keys)[static_cast<std::size_t>(i)] : nullptr;
}

QelBody* QelGeoFactory::CreateBody() { return QelKvoTopo::CreateBody(this); }

QelGeoMeshFactory* QelGeoFactory::GetGeoMeshFactory() const {
  return QelGeoFactoryKvo::Of(Impl<QelGeoFactoryProtected>(), "QelGeoFactory::GetGeoMeshFactory")
      .GetGeoMeshFactory();
}

QelGeoPolyFactory* QelGeoFactory::GetGeoPolyFactory(bool) const { return nullptr; }

QelCartesianPoint* QelGeoFactory::CreateCartesianPoint(double x, double y, double z) {
  return Creator(*this).CreateCartesianPointBasic(x, y, z);
}

QelPointOnCurve* QelGeoFactory::CreatePointOnCurve(const QelCrvParam& param, QelCurve* curve) {
  return Creator(*this).CreatePointOnCurveBasic(param, curve);
}

QelPointOnSurface* QelGeoFactory::CreatePointOnSurface(const QelSurParam& param, QelSurface* surface) {
  return Creator(*this).CreatePointOnSurfaceBasic(param, surface);
}

QelPointOnEdgeCurve* QelGeoFactory::CreatePointOnEdgeCurve(int n, QelCurve** curves, QelCrvParam* params,
                                                           QelCurve* edgeCurve) {
  return Creator(*this).CreatePointOnEdgeCurveBasic(n, curves, params, edgeCurve);
}

QelMacroPoint* QelGeoFactory::CreateMacroPoint() { return Creator(*this).CreateMacroPointBasic(); }

QelLine* QelGeoFactory::CreateLine(const QelMathPoint& first, const QelMathPoint& second) {
  return Creator(*this).CreateLineBasic(first, second);
}

QelLine* QelGeoFactory::CreateLine(const QelMathPoint& origin, const QelMathDirection& direction) {
  return Creator(*this).CreateLineBasic(origin, direction);
}

QelCircle* QelGeoFactory::CreateCircle(double radius, const QelMathPlane& plane, double startAngle,
                                       double endAngle) {
  return Creator(*this).CreateCircleBasic(radius, plane, startAngle, endAngle);
}

QelEllipse* QelGeoFactory::CreateEllipse(double major, double minor, const QelMathPlane& plane,
                                         double startAngle, double endAngle) {
  return Creator(*this).CreateEllipseBasic(major, minor, plane, startAngle, endAngle);
}

QelHelix* QelGeoFactory::CreateHelix(const QelMathLine& axis, const QelMathPoint& start, double startAngle,
                                     double endAngle, double pitch, int orientation, double radiusEvolution) {
  return Creator(*this).CreateHelixBasic(axis, start, startAngle, endAngle, pitch, orientation,
                                         radiusEvolution);
}

QelNurbsCurve* QelGeoFactory::CreateNurbsCurve(const QelKnotVector& knots, int isRational,
                                               const QelMathSetOfPoints& points, const double* weights,
                                               QelParameterizationOption option, int check) {
  return Creator(*this).CreateNurbsCurveBasic(knots, isRational, points, weights, option, check);
}

QelSplineCurve* QelGeoFactory::CreateSplineCurve(const QelMathSetOfPointsND* params,
                                                 const QelMathSetOfPointsND* points,
                                                 const QelMathSetOfPointsND* d1,
                                                 const QelMathSetOfPointsND* d2, int ix, int iy, int iz) {
  return Creator(*this).CreateSplineCurveBasic(params, points, d1, d2, ix, iy, iz);
}

QelSplineCurve* QelGeoFactory::CreateSplineCurve(const QelMathSetOfPointsNDWithVectors* points,
                                                 const double* params) {
  return Creator(*this).CreateSplineCurveBasic(points, params);
}

QelSplineCurve* QelGeoFactory::CreateSplineCurve(const QelMathSetOfPointsND* points, int ix, int iy, int iz,
                                                 const double* params) {
  return Creator(*this).CreateSplineCurveBasic(points, ix, iy, iz, params);
}

QelIForeignCurve* QelGeoFactory::CreateForeignCurve(QelForeignCurveData* data) {
  QelForeignDataOwner<QelForeignCurveData> owned(data);
  return Creator(*this).CreateForeignCurveBasic(owned.release());
}

QelPLine* QelGeoFactory::CreatePLine(const QelSurParam& start, const QelSurParam& end, QelSurface* support) {
  return Creator(*this).CreatePLineBasic(support, start, end);
}

QelPCircle* QelGeoFactory::CreatePCircle(double radius, const QelSurParam& center, double startAngle,
                                         double endAngle, QelSurface* support) {
  return Creator(*this).CreatePCircleBasic(radius, center, startAngle, endAngle, support);
}

QelPEllipse* QelGeoFactory::CreatePEllipse(double major, double minor, double offsetAngle,
                                           const QelSurParam& center, double startAngle, double endAngle,
                                           QelSurface* support) {
  return Creator(*this).CreatePEllipseBasic(major, minor, offsetAngle, center, startAngle, endAngle, support);
}

QelPParabola* QelGeoFactory::CreatePParabola(const QelMathAxis2D& axis, double focal, const double* limits,
                                             QelSurface* support) {
  return Creator(*this).CreatePParabolaBasic(axis, focal, limits, support);
}

QelPHyperbola* QelGeoFactory::CreatePHyperbola(const QelMathAxis2D& axis, double a, double b,
                                               const double* limits, QelSurface* support) {
  return Creator(*this).CreatePHyperbolaBasic(axis, a, b, limits, support);
}

QelPNurbs* QelGeoFactory::CreatePNurbs(QelKnotVector& knots, int isRational, const double* uv,
                                       const double* weights, QelSurface* support,
                                       QelParameterizationOption option, int check) {
  return Creator(*this).CreatePNurbsBasic(knots, isRational, uv, weights, support, option, check);
}

QelPSpline* QelGeoFactory::CreatePSpline(const QelMathSetOfPointsND* params,
                                         const QelMathSetOfPointsND* points, const QelMathSetOfPointsND* d1,
                                         const QelMathSetOfPointsND* d2, int iu, int iv,
                                         QelSurface* support) {
  return Creator(*this).CreatePSplineBasic(params, points, d1, d2, iu, iv, support);
}

QelPSpline* QelGeoFactory::CreatePSpline(const QelMathSetOfPointsNDWithVectors* points, const double* params,
                                         QelSurface* support) {
  return Creator(*this).CreatePSplineBasic(points, params, support);
}

QelTrimmedPCurve* QelGeoFactory::CreateTrimmedPCurve(QelSurface* support, QelPCurve* reference,
                                                     const QelCrvLimits& limits) {
  return Creator(*this).CreateTrimmedPCurveBasic(support, reference, limits);
}

QelIForeignPCurve* QelGeoFactory::CreateForeignPCurve(QelForeignPCurveData* data, QelSurface* support) {
  QelForeignDataOwner<QelForeignPCurveData> owned(data);
  return Creator(*this).CreateForeignPCurveBasic(owned.release(), support);
}

QelPCurveEquation* QelGeoFactory::CreatePCurveEquation(const QelMathFunctionX* u, const QelMathFunctionX* v,
                                                       double start, double end, double maxStart,
                                                       double maxEnd, QelSurface* support) {
  return Creator(*this).CreatePCurveEquationBasic(u, v, start, end, maxStart, maxEnd, support);
}

QelIntCurve* QelGeoFactory::CreateIntCurve(QelPCurve* first, QelPCurve* second) {
  return Creator(*this).CreateIntCurveBasic(first, second);
}

QelIntCurve* QelGeoFactory::CreateIntCurve(int n, QelMapX* maps[], double gap) {
  return Creator(*this).CreateIntCurveBasic(n, maps, gap);
}

QelSimCurve* QelGeoFactory::CreateSimCurve(const QelListPtrQelCurve& curves,
                                           const QelListPtrQelCrvLimits& limits,
                                           const QelRawCollint& orientations, double gap) {
  return Creator(*this).CreateSimCurveBasic(curves, limits, orientations, gap);
}

QelSimCurve* QelGeoFactory::CreateSimCurve(int n, QelMapX* maps[], double gap) {
  return Creator(*this).CreateSimCurveBasic(n, maps, gap);
}

QelMergedCurve* QelGeoFactory::CreateMergedCurve(int n, QelMapX* maps[], double gap) {
  return Creator(*this).CreateMergedCurveBasic(n, maps, gap);
}

QelMergedCurve* QelGeoFactory::CreateMergedCurve(QelCurve* first, const QelCrvLimits& firstLimits,
                                                 QelCurve* second, const QelCrvLimits& secondLimits) {
  return Creator(*this).CreateMergedCurveBasic(first, firstLimits, second, secondLimits);
}

QelMergedCurve* QelGeoFactory::CreateMergedCurve(QelCurve* first, const QelCrvLimits& firstLimits,
                                                 QelCurve* second, const QelCrvLimits& secondLimits,
                                                 const QelMathSetOfPointsND& couples, double gap) {
  return Creator(*this).CreateMergedCurveBasic(first, firstLimits, second, secondLimits, couples, gap);
}

QelConstantLaw* QelGeoFactory::CreateConstantLaw(double t1, double t2, double value) {
  return Creator(*this).CreateConstantLawBasic(t1, t2, value);
}

QelLinearLaw* QelGeoFactory::CreateLinearLaw(double t1, double v1, double t2, double v2) {
  return Creator(*this).CreateLinearLawBasic(t1, v1, t2, v2);
}

QelSTypeLaw* QelGeoFactory::CreateSTypeLaw(double t1, double v1, int order1, double t2, double v2,
                                           int order2) {
  return Creator(*this).CreateSTypeLawBasic(t1, v1, order1, t2, v2, order2);
}

QelSplineLaw* QelGeoFactory::CreateSplineLaw(int n, const double* params, const double* values) {
  return Creator(*this).CreateSplineLawBasic(n, params, values);
}

QelCompositeLaw* QelGeoFactory::CreateCompositeLaw(int n, const double* params,
                                                   const QelMathFunctionX** functions) {
  return Creator(*this).CreateCompositeLawBasic(n, params, functions);
}

QelCompositeLaw* QelGeoFactory::CreateC2ExtrapolationCompositeLaw(const QelLaw* law, double minValue,
                                                                  double maxValue, int mode) {
  return Creator(*this).CreateC2ExtrapolationCompositeLawBasic(law, minValue, maxValue, mode);
}

QelPlane* QelGeoFactory::CreatePlane(const QelMathPlane& plane) {
  return Creator(*this).CreatePlaneBasic(plane);
}

QelPlane* QelGeoFactory::CreatePlane(const QelMathPoint& origin, const QelMathPoint& second,
                                     const QelMathPoint& third) {
  return Creator(*this).CreatePlaneBasic(origin, second, third);
}

QelCylinder* QelGeoFactory::CreateCylinder(const QelMathAxis& axis, double radius, double axisStart,
                                           double axisEnd, double startAngle, double endAngle) {
  return Creator(*this).CreateCylinderBasic(axis, radius, axisStart, axisEnd, startAngle, endAngle);
}

QelCone* QelGeoFactory::CreateCone(const QelMathAxis& axis, double startRadius, double coneAngle,
                                   double startAngle, double endAngle, double startRule, double endRule) {
  return Creator(*this).CreateConeBasic(axis, startRadius, coneAngle, startAngle, endAngle, startRule,
                                        endRule);
}

QelSphere* QelGeoFactory::CreateSphere(const QelMathAxis& axis, double radius, double merStart, double merEnd,
                                       double parStart, double parEnd) {
  return Creator(*this).CreateSphereBasic(axis, radius, merStart, merEnd, parStart, parEnd);
}

QelTorus* QelGeoFactory::CreateTorus(const QelMathAxis& axis, double majorRadius, double majorStart,
                                     double majorEnd, double minorRadius, double minorStart,
                                     double minorEnd) {
  return Creator(*this).CreateTorusBasic(axis, majorRadius, majorStart, majorEnd, minorRadius, minorStart,
                                         minorEnd);
}

QelNurbsSurface* QelGeoFactory::CreateNurbsSurface(const QelKnotVector& u, const QelKnotVector& v,
                                                   int isRational, const QelMathGridOfPoints& points,
                                                   const double* weights, QelParameterizationOption option,
                                                   int check) {
  return Creator(*this).CreateNurbsSurfaceBasic(u, v, isRational, points, weights, option, check);
}

QelRevolutionSurface* QelGeoFactory::CreateRevolutionSurface(QelCurve* profile, const QelMathAxis& axis,
                                                             double startAngle, double endAngle) {
  QelCheckPointer(profile, "Curve pointer");
  return CreateRevolutionSurface(profile, profile->GetLimits(), axis, startAngle, endAngle);
}

QelRevolutionSurface* QelGeoFactory::CreateRevolutionSurface(QelCurve* profile, const QelCrvLimits& limits,
                                                             const QelMathAxis& axis, double startAngle,
                                                             double endAngle) {
  return Creator(*this).CreateRevolutionSurfaceBasic(profile, limits, axis, startAngle, endAngle);
}

QelTabulatedCylinder* QelGeoFactory::CreateTabulatedCylinder(QelCurve* profile,
                                                             const QelMathDirection& direction, double start,
                                                             double end) {
  QelCheckPointer(profile, "Curve pointer");
  return CreateTabulatedCylinder(profile, profile->GetLimits(), direction, start, end);
}

QelTabulatedCylinder* QelGeoFactory::CreateTabulatedCylinder(QelCurve* profile, const QelCrvLimits& limits,
                                                             const QelMathDirection& direction, double start,
                                                             double end) {
  return Creator(*this).CreateTabulatedCylinderBasic(profile, limits, direction, start, end);
}

QelRuledSurface* QelGeoFactory::CreateRuledSurface(const QelCurve* first, double vA, double vStart,
                                                   const QelCurve* second, double vB, double vEnd) {
  return Creator(*this).CreateRuledSurfaceBasic(first, vA, vStart, second, vB, vEnd);
}

QelRuledSurface* QelGeoFactory::CreateRuledSurface(const QelCurve* curve, const QelMathDirection& direction,
                                                   double angle, double vStart, double vEnd,
                                                   const QelCrvLimits* limits,
                                                   const QelListPtrQelCrvParam* stops) {
  return Creator(*this).CreateRuledSurfaceBasic(curve, direction, angle, vStart, vEnd, limits, stops);
}

QelOffsetSurface* QelGeoFactory::CreateOffsetSurface(double offset, QelSurface* reference,
                                                     QelSurface* offsetGeometry) {
  return Creator(*this).CreateOffsetSurfaceBasic(offset, reference, offsetGeometry);
}

QelOffsetSurface* QelGeoFactory::CreateOffsetSurface(double offset, QelSurface* reference,
                                                     const QelSurLimits& limits) {
  return Creator(*this).CreateOffsetSurfaceBasic(offset, reference, limits);
}

QelIForeignSurface* QelGeoFactory::CreateForeignSurface(QelForeignSurfaceData* data) {
  QelForeignDataOwner<QelForeignSurfaceData> owned(data);
  return Creator(*this).CreateForeignSurfaceBasic(owned.release());
}

QelDraftSurface* QelGeoFactory::CreateDraftSurface(QelDraftSurfaceCreationData* data) {
  return Creator(*this).CreateDraftSurfaceBasic(data);
}

QelDraftSurface* QelGeoFactory::CreateDraftSurface(const QelSurface* surface) {
  return Creator(*this).CreateDraftSurfaceBasic(surface);
}

QelDraftSurface* QelGeoFactory::CreateDraftSurface(const QelCurve* neutral, const QelMathDirection& direction,
                                                   double angle, double length1, double length2,
                                                   QelMathSetOfPointsND& map, const QelCrvLimits* limits,
                                                   const QelListPtrQelCrvParam* exact) {
  return Creator(*this).CreateDraftSurfaceBasic(neutral, direction, angle, length1, length2, map, limits,
                                                exact);
}

QelFilletSurface* QelGeoFactory::CreateFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double radius, QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2,
    QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  return Creator(*this).CreateFilletSurfaceBasic(params, sections, d1, d2, iTrace1, iTrace2, iCenter,
                                                 iSectorU, configuration, radius, support1, support2,
                                                 orientation1, orientation2, contact1, contact2, orientation);
}

QelFilletSurface* QelGeoFactory::CreateFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* spine, QelLaw* radius, QelLaw* mapping, QelGeometry* support1, QelGeometry* support2,
    int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation,
    int g1) {
  return Creator(*this).CreateFilletSurfaceBasic(
      params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU, configuration, spine, radius, mapping,
      support1, support2, orientation1, orientation2, contact1, contact2, orientation, g1);
}

QelFilletSurface* QelGeoFactory::CreateChordalFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double chord, QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2,
    QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  return Creator(*this).CreateChordalFilletSurfaceBasic(
      params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU, configuration, chord, support1, support2,
      orientation1, orientation2, contact1, contact2, orientation);
}

QelFilletSurface* QelGeoFactory::CreateChordalFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* spine, QelLaw* chord, QelLaw* mapping, QelGeometry* support1, QelGeometry* support2,
    int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation,
    int flag) {
  return Creator(*this).CreateChordalFilletSurfaceBasic(
      params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU, configuration, spine, chord, mapping,
      support1, support2, orientation1, orientation2, contact1, contact2, orientation, flag);
}

QelFilletSurface* QelGeoFactory::CreateBiTangentCircleFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* circleSpine, QelCurve* radiusSpine, QelLaw* radius, QelLaw* mapping, QelGeometry* support1,
    QelGeometry* support2, int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2,
    int& orientation) {
  return Creator(*this).CreateBiTangentCircleFilletSurfaceBasic(
      params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU, configuration, circleSpine, radiusSpine,
      radius, mapping, support1, support2, orientation1, orientation2, contact1, contact2, orientation);
}

QelFilletSurface* QelGeoFactory::CreateSweepCircleSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double radius, QelCurve* circleSpine, QelGeometry* support1, QelGeometry* support2, int orientation1,
    int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  return Creator(*this).CreateSweepCircleSurfaceBasic(
      params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU, configuration, radius, circleSpine,
      support1, support2, orientation1, orientation2, contact1, contact2, orientation);
}

QelFilletSurface* QelGeoFactory::CreateTriTangentFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelGeometry* support1, QelGeometry* support2, QelGeometry* support3, int orientation1, int orientation2,
    int orientation3, QelGeometry* contact1, QelGeometry* contact2, QelGeometry* contact3, int& orientation) {
  return Creator(*this).CreateTriTangentFilletSurfaceBasic(
      params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU, configuration, support1, support2,
      support3, orientation1, orientation2, orientation3, contact1, contact2, contact3, orientation);
}

QelChamferSurface* QelGeoFactory::CreateChamferSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, short planeOnMiddleOfTrack, int toolType,
    double first, double second, QelSurface* surface1, QelSurface* surface2, int orientation1,
    int orientation2, QelGeometry* contact1, QelGeometry* contact2) {
  return Creator(*this).CreateChamferSurfaceBasic(params, sections, d1, d2, iTrace1, iTrace2,
                                                  planeOnMiddleOfTrack, toolType, first, second, surface1,
                                                  surface2, orientation1, orientation2, contact1, contact2);
}

QelSplineCurve* QelGeoFactory::CreateSplineCurve(const QelMathSetOfPointsNDWithVectors* points,
                                                 std::span<const double> params) {
  return CreateSplineCurve(points, Checked(params, points ? points->GetNumberOfPoints() : 0, "Parameters"));
}

QelSplineCurve* QelGeoFactory::CreateSplineCurve(const QelMathSetOfPointsND* points, int ix, int iy, int iz,
                                                 std::span<const double> params) {
  return CreateSplineCurve(points, ix, iy, iz,
                           Checked(params, points ? points->GetNumberOfPoints() : 0, "Parameters"));
}

QelPNurbs* QelGeoFactory::CreatePNurbs(QelKnotVector& knots, int isRational, std::span<const double> uv,
                                       std::span<const double> weights, QelSurface* support,
                                       QelParameterizationOption option, int check) {
  const int n = knots.GetNumberOfVertices();
  return CreatePNurbs(knots, isRational, Checked(uv, 2 * n, "Control Points"),
                      Checked(weights, isRational ? n : 0, "Weights"), support, option, check);
}

QelPSpline* QelGeoFactory::CreatePSpline(const QelMathSetOfPointsNDWithVectors* points,
                                         std::span<const double> params, QelSurface* support) {
  return CreatePSpline(points, Checked(params, points ? points->GetNumberOfPoints() : 0, "Parameters"),
                       support);
}

QelSplineLaw* QelGeoFactory::CreateSplineLaw(std::span<const double> params, std::span<const double> values) {
  const int n = static_cast<int>(params.size());
  return CreateSplineLaw(n, params.data(), Checked(values, n, "Values"));
}

QelCompositeLaw* QelGeoFactory::CreateCompositeLaw(std::span<const double> params,
                                                   std::span<const QelMathFunctionX*> functions) {
  const int n = static_cast<int>(functions.size());
  return CreateCompositeLaw(n, Checked(params, n + 1, "Parameters"), functions.data());
}

QelBezierCurve* QelGeoFactory::CreateBezierCurve(const int& degree, const int& count, const int* orders,
                                                 const QelMathPoint* points) {
  return Creator(*this).CreateBezierCurveBasic(degree, count, orders, points);
}

QelParabola* QelGeoFactory::CreateParabola(const double& focal, const QelMathPlane& plane) {
  return Creator(*this).CreateParabolaBasic(focal, plane);
}

QelHyperbola* QelGeoFactory::CreateHyperbola(const double& a, const double& b, const QelMathPlane& plane) {
  return Creator(*this).CreateHyperbolaBasic(a, b, plane);
}

QelGeometry* QelGeoFactory::CreateOrientable(QelGeometry* geometry) {
  return Creator(*this).CreateOrientableBasic(geometry);
}
