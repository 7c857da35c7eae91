#include "platform/interfaces/QelGeoFactory.h"

#include <algorithm>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/Factory/QelCreationChecks.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelTolerance.h"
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
QelGeoFactoryProtected& Creator(const QelGeoFactory& factory) {
  QelGeoFactoryProtected* const creator = QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory);
  if (!creator)
    QelGeoObInError(0, "GeoObInInvalidPointer")
        .SetParameters(1, factory.IsA())
        .Throw("QelGeoFactory", __LINE__);
  return *creator;
}

// A factory that was made before the library was started has no such object.
QelGeoFactoryKvo& LibraryFactory(QelGeoFactoryProtected& factory, const char* operation) {
  if (!factory.IsAKindOf(QelGeoFactoryKvo::ClassName())) QelThrowUnavailable(operation);
  return static_cast<QelGeoFactoryKvo&>(factory);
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
  LibraryFactory(Impl<QelGeoFactoryProtected>(), "QelGeoFactory::Remove")
      .CommonRemove(object, policy, nullptr, nullptr);
}

void QelGeoFactory::Remove(QelIKvoObject* object, QelKvoJournal* journal) {
  LibraryFactory(Impl<QelGeoFactoryProtected>(), "QelGeoFactory::Remove")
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
  return LibraryFactory(Impl<QelGeoFactoryProtected>(), "QelGeoFactory::GetGeoMeshFactory")
      .GetGeoMeshFactory();
}

QelGeoPolyFactory* QelGeoFactory::GetGeoPolyFactory(bool) const { return nullptr; }

QelCartesianPoint* QelGeoFactory::CreateCartesianPoint(double x, double y, double z) {
  return Creator(*this).CreateCartesianPoint(x, y, z);
}

QelPointOnCurve* QelGeoFactory::CreatePointOnCurve(const QelCrvParam& param, QelCurve* curve) {
  return Creator(*this).CreatePointOnCurve(param, curve);
}

QelPointOnSurface* QelGeoFactory::CreatePointOnSurface(const QelSurParam& param, QelSurface* surface) {
  return Creator(*this).CreatePointOnSurface(param, surface);
}

QelPointOnEdgeCurve* QelGeoFactory::CreatePointOnEdgeCurve(int n, QelCurve** curves, QelCrvParam* params,
                                                           QelCurve* edgeCurve) {
  return Creator(*this).CreatePointOnEdgeCurve(n, curves, params, edgeCurve);
}

QelMacroPoint* QelGeoFactory::CreateMacroPoint() { return Creator(*this).CreateMacroPoint(); }

QelLine* QelGeoFactory::CreateLine(const QelMathPoint& first, const QelMathPoint& second) {
  return Creator(*this).CreateLine(first, second);
}

QelLine* QelGeoFactory::CreateLine(const QelMathPoint& origin, const QelMathDirection& direction) {
  return Creator(*this).CreateLine(origin, direction);
}

QelCircle* QelGeoFactory::CreateCircle(double radius, const QelMathPlane& plane, double startAngle,
                                       double endAngle) {
  return Creator(*this).CreateCircle(radius, plane, startAngle, endAngle);
}

QelEllipse* QelGeoFactory::CreateEllipse(double major, double minor, const QelMathPlane& plane,
                                         double startAngle, double endAngle) {
  return Creator(*this).CreateEllipse(major, minor, plane, startAngle, endAngle);
}

QelHelix* QelGeoFactory::CreateHelix(const QelMathLine& axis, const QelMathPoint& start, double startAngle,
                                     double endAngle, double pitch, int orientation, double radiusEvolution) {
  return Creator(*this).CreateHelix(axis, start, startAngle, endAngle, pitch, orientation, radiusEvolution);
}

QelNurbsCurve* QelGeoFactory::CreateNurbsCurve(const QelKnotVector& knots, int isRational,
                                               const QelMathSetOfPoints& points, const double* weights,
                                               QelParameterizationOption option, int check) {
  return Creator(*this).CreateNurbsCurve(knots, isRational, points, weights, option, check);
}

QelSplineCurve* QelGeoFactory::CreateSplineCurve(const QelMathSetOfPointsND* params,
                                                 const QelMathSetOfPointsND* points,
                                                 const QelMathSetOfPointsND* d1,
                                                 const QelMathSetOfPointsND* d2, int ix, int iy, int iz) {
  return Creator(*this).CreateSplineCurve(params, points, d1, d2, ix, iy, iz);
}

QelSplineCurve* QelGeoFactory::CreateSplineCurve(const QelMathSetOfPointsNDWithVectors* points,
                                                 const double* params) {
  return Creator(*this).CreateSplineCurve(points, params);
}

QelSplineCurve* QelGeoFactory::CreateSplineCurve(const QelMathSetOfPointsND* points, int ix, int iy, int iz,
                                                 const double* params) {
  return Creator(*this).CreateSplineCurve(points, ix, iy, iz, params);
}

QelIForeignCurve* QelGeoFactory::CreateForeignCurve(QelForeignCurveData* data) {
  return Creator(*this).CreateForeignCurve(data);
}

QelPLine* QelGeoFactory::CreatePLine(const QelSurParam& start, const QelSurParam& end, QelSurface* support) {
  return Creator(*this).CreatePLine(start, end, support);
}

QelPCircle* QelGeoFactory::CreatePCircle(double radius, const QelSurParam& center, double startAngle,
                                         double endAngle, QelSurface* support) {
  return Creator(*this).CreatePCircle(radius, center, startAngle, endAngle, support);
}

QelPEllipse* QelGeoFactory::CreatePEllipse(double major, double minor, double offsetAngle,
                                           const QelSurParam& center, double startAngle, double endAngle,
                                           QelSurface* support) {
  return Creator(*this).CreatePEllipse(major, minor, offsetAngle, center, startAngle, endAngle, support);
}

QelPParabola* QelGeoFactory::CreatePParabola(const QelMathAxis2D& axis, double focal, const double* limits,
                                             QelSurface* support) {
  return Creator(*this).CreatePParabola(axis, focal, limits, support);
}

QelPHyperbola* QelGeoFactory::CreatePHyperbola(const QelMathAxis2D& axis, double a, double b,
                                               const double* limits, QelSurface* support) {
  return Creator(*this).CreatePHyperbola(axis, a, b, limits, support);
}

QelPNurbs* QelGeoFactory::CreatePNurbs(QelKnotVector& knots, int isRational, const double* uv,
                                       const double* weights, QelSurface* support,
                                       QelParameterizationOption option, int check) {
  return Creator(*this).CreatePNurbs(knots, isRational, uv, weights, support, option, check);
}

QelPSpline* QelGeoFactory::CreatePSpline(const QelMathSetOfPointsND* params,
                                         const QelMathSetOfPointsND* points, const QelMathSetOfPointsND* d1,
                                         const QelMathSetOfPointsND* d2, int iu, int iv,
                                         QelSurface* support) {
  return Creator(*this).CreatePSpline(params, points, d1, d2, iu, iv, support);
}

QelPSpline* QelGeoFactory::CreatePSpline(const QelMathSetOfPointsNDWithVectors* points, const double* params,
                                         QelSurface* support) {
  return Creator(*this).CreatePSpline(points, params, support);
}

QelTrimmedPCurve* QelGeoFactory::CreateTrimmedPCurve(QelSurface* support, QelPCurve* reference,
                                                     const QelCrvLimits& limits) {
  return Creator(*this).CreateTrimmedPCurve(support, reference, limits);
}

QelIForeignPCurve* QelGeoFactory::CreateForeignPCurve(QelForeignPCurveData* data, QelSurface* support) {
  return Creator(*this).CreateForeignPCurve(data, support);
}

QelPCurveEquation* QelGeoFactory::CreatePCurveEquation(const QelMathFunctionX* u, const QelMathFunctionX* v,
                                                       double start, double end, double maxStart,
                                                       double maxEnd, QelSurface* support) {
  return Creator(*this).CreatePCurveEquation(u, v, start, end, maxStart, maxEnd, support);
}

QelIntCurve* QelGeoFactory::CreateIntCurve(QelPCurve* first, QelPCurve* second) {
  return Creator(*this).CreateIntCurve(first, second);
}

QelIntCurve* QelGeoFactory::CreateIntCurve(int n, QelMapX* maps[], double gap) {
  return Creator(*this).CreateIntCurve(n, maps, gap);
}

QelSimCurve* QelGeoFactory::CreateSimCurve(const QelListPtrQelCurve& curves,
                                           const QelListPtrQelCrvLimits& limits,
                                           const QelRawCollint& orientations, double gap) {
  return Creator(*this).CreateSimCurve(curves, limits, orientations, gap);
}

QelSimCurve* QelGeoFactory::CreateSimCurve(int n, QelMapX* maps[], double gap) {
  return Creator(*this).CreateSimCurve(n, maps, gap);
}

QelMergedCurve* QelGeoFactory::CreateMergedCurve(int n, QelMapX* maps[], double gap) {
  return Creator(*this).CreateMergedCurve(n, maps, gap);
}

QelMergedCurve* QelGeoFactory::CreateMergedCurve(QelCurve* first, const QelCrvLimits& firstLimits,
                                                 QelCurve* second, const QelCrvLimits& secondLimits) {
  return Creator(*this).CreateMergedCurve(first, firstLimits, second, secondLimits);
}

QelMergedCurve* QelGeoFactory::CreateMergedCurve(QelCurve* first, const QelCrvLimits& firstLimits,
                                                 QelCurve* second, const QelCrvLimits& secondLimits,
                                                 const QelMathSetOfPointsND& couples, double gap) {
  return Creator(*this).CreateMergedCurve(first, firstLimits, second, secondLimits, couples, gap);
}

QelConstantLaw* QelGeoFactory::CreateConstantLaw(double t1, double t2, double value) {
  return Creator(*this).CreateConstantLaw(t1, t2, value);
}

QelLinearLaw* QelGeoFactory::CreateLinearLaw(double t1, double v1, double t2, double v2) {
  return Creator(*this).CreateLinearLaw(t1, v1, t2, v2);
}

QelSTypeLaw* QelGeoFactory::CreateSTypeLaw(double t1, double v1, int order1, double t2, double v2,
                                           int order2) {
  return Creator(*this).CreateSTypeLaw(t1, v1, order1, t2, v2, order2);
}

QelSplineLaw* QelGeoFactory::CreateSplineLaw(int n, const double* params, const double* values) {
  return Creator(*this).CreateSplineLaw(n, params, values);
}

QelCompositeLaw* QelGeoFactory::CreateCompositeLaw(int n, const double* params,
                                                   const QelMathFunctionX** functions) {
  return Creator(*this).CreateCompositeLaw(n, params, functions);
}

QelCompositeLaw* QelGeoFactory::CreateC2ExtrapolationCompositeLaw(const QelLaw* law, double minValue,
                                                                  double maxValue, int mode) {
  return Creator(*this).CreateC2ExtrapolationCompositeLaw(law, minValue, maxValue, mode);
}

QelPlane* QelGeoFactory::CreatePlane(const QelMathPlane& plane) { return Creator(*this).CreatePlane(plane); }

QelPlane* QelGeoFactory::CreatePlane(const QelMathPoint& origin, const QelMathPoint& second,
                                     const QelMathPoint& third) {
  return Creator(*this).CreatePlane(origin, second, third);
}

QelCylinder* QelGeoFactory::CreateCylinder(const QelMathAxis& axis, double radius, double axisStart,
                                           double axisEnd, double startAngle, double endAngle) {
  return Creator(*this).CreateCylinder(axis, radius, axisStart, axisEnd, startAngle, endAngle);
}

QelCone* QelGeoFactory::CreateCone(const QelMathAxis& axis, double startRadius, double coneAngle,
                                   double startAngle, double endAngle, double startRule, double endRule) {
  return Creator(*this).CreateCone(axis, startRadius, coneAngle, startAngle, endAngle, startRule, endRule);
}

QelSphere* QelGeoFactory::CreateSphere(const QelMathAxis& axis, double radius, double merStart, double merEnd,
                                       double parStart, double parEnd) {
  return Creator(*this).CreateSphere(axis, radius, merStart, merEnd, parStart, parEnd);
}

QelTorus* QelGeoFactory::CreateTorus(const QelMathAxis& axis, double majorRadius, double majorStart,
                                     double majorEnd, double minorRadius, double minorStart,
                                     double minorEnd) {
  return Creator(*this).CreateTorus(axis, majorRadius, majorStart, majorEnd, minorRadius, minorStart,
                                    minorEnd);
}

QelNurbsSurface* QelGeoFactory::CreateNurbsSurface(const QelKnotVector& u, const QelKnotVector& v,
                                                   int isRational, const QelMathGridOfPoints& points,
                                                   const double* weights, QelParameterizationOption option,
                                                   int check) {
  return Creator(*this).CreateNurbsSurface(u, v, isRational, points, weights, option, check);
}

QelRevolutionSurface* QelGeoFactory::CreateRevolutionSurface(QelCurve* profile, const QelMathAxis& axis,
                                                             double startAngle, double endAngle) {
  return Creator(*this).CreateRevolutionSurface(profile, axis, startAngle, endAngle);
}

QelRevolutionSurface* QelGeoFactory::CreateRevolutionSurface(QelCurve* profile, const QelCrvLimits& limits,
                                                             const QelMathAxis& axis, double startAngle,
                                                             double endAngle) {
  return Creator(*this).CreateRevolutionSurface(profile, limits, axis, startAngle, endAngle);
}

QelTabulatedCylinder* QelGeoFactory::CreateTabulatedCylinder(QelCurve* profile,
                                                             const QelMathDirection& direction, double start,
                                                             double end) {
  return Creator(*this).CreateTabulatedCylinder(profile, direction, start, end);
}

QelTabulatedCylinder* QelGeoFactory::CreateTabulatedCylinder(QelCurve* profile, const QelCrvLimits& limits,
                                                             const QelMathDirection& direction, double start,
                                                             double end) {
  return Creator(*this).CreateTabulatedCylinder(profile, limits, direction, start, end);
}

QelRuledSurface* QelGeoFactory::CreateRuledSurface(const QelCurve* first, double vA, double vStart,
                                                   const QelCurve* second, double vB, double vEnd) {
  return Creator(*this).CreateRuledSurface(first, vA, vStart, second, vB, vEnd);
}

QelRuledSurface* QelGeoFactory::CreateRuledSurface(const QelCurve* curve, const QelMathDirection& direction,
                                                   double angle, double vStart, double vEnd,
                                                   const QelCrvLimits* limits,
                                                   const QelListPtrQelCrvParam* stops) {
  return Creator(*this).CreateRuledSurface(curve, direction, angle, vStart, vEnd, limits, stops);
}

QelOffsetSurface* QelGeoFactory::CreateOffsetSurface(double offset, QelSurface* reference,
                                                     QelSurface* offsetGeometry) {
  return Creator(*this).CreateOffsetSurface(offset, reference, offsetGeometry);
}

QelOffsetSurface* QelGeoFactory::CreateOffsetSurface(double offset, QelSurface* reference,
                                                     const QelSurLimits& limits) {
  return Creator(*this).CreateOffsetSurface(offset, reference, limits);
}

QelIForeignSurface* QelGeoFactory::CreateForeignSurface(QelForeignSurfaceData* data) {
  return Creator(*this).CreateForeignSurface(data);
}

QelDraftSurface* QelGeoFactory::CreateDraftSurface(QelDraftSurfaceCreationData* data) {
  return Creator(*this).CreateDraftSurface(data);
}

QelDraftSurface* QelGeoFactory::CreateDraftSurface(const QelSurface* surface) {
  return Creator(*this).CreateDraftSurface(surface);
}

QelDraftSurface* QelGeoFactory::CreateDraftSurface(const QelCurve* neutral, const QelMathDirection& direction,
                                                   double angle, double length1, double length2,
                                                   QelMathSetOfPointsND& map, const QelCrvLimits* limits,
                                                   const QelListPtrQelCrvParam* exact) {
  return Creator(*this).CreateDraftSurface(neutral, direction, angle, length1, length2, map, limits, exact);
}

QelFilletSurface* QelGeoFactory::CreateFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double radius, QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2,
    QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  return Creator(*this).CreateFilletSurface(params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU,
                                            configuration, radius, support1, support2, orientation1,
                                            orientation2, contact1, contact2, orientation);
}

QelFilletSurface* QelGeoFactory::CreateFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* spine, QelLaw* radius, QelLaw* mapping, QelGeometry* support1, QelGeometry* support2,
    int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation,
    int g1) {
  return Creator(*this).CreateFilletSurface(params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU,
                                            configuration, spine, radius, mapping, support1, support2,
                                            orientation1, orientation2, contact1, contact2, orientation, g1);
}

QelFilletSurface* QelGeoFactory::CreateChordalFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double chord, QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2,
    QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  return Creator(*this).CreateChordalFilletSurface(
      params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU, configuration, chord, support1, support2,
      orientation1, orientation2, contact1, contact2, orientation);
}

QelFilletSurface* QelGeoFactory::CreateChordalFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* spine, QelLaw* chord, QelLaw* mapping, QelGeometry* support1, QelGeometry* support2,
    int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation,
    int flag) {
  return Creator(*this).CreateChordalFilletSurface(
      params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU, configuration, spine, chord, mapping,
      support1, support2, orientation1, orientation2, contact1, contact2, orientation, flag);
}

QelFilletSurface* QelGeoFactory::CreateBiTangentCircleFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* circleSpine, QelCurve* radiusSpine, QelLaw* radius, QelLaw* mapping, QelGeometry* support1,
    QelGeometry* support2, int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2,
    int& orientation) {
  return Creator(*this).CreateBiTangentCircleFilletSurface(
      params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU, configuration, circleSpine, radiusSpine,
      radius, mapping, support1, support2, orientation1, orientation2, contact1, contact2, orientation);
}

QelFilletSurface* QelGeoFactory::CreateSweepCircleSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double radius, QelCurve* circleSpine, QelGeometry* support1, QelGeometry* support2, int orientation1,
    int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  return Creator(*this).CreateSweepCircleSurface(
      params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU, configuration, radius, circleSpine,
      support1, support2, orientation1, orientation2, contact1, contact2, orientation);
}

QelFilletSurface* QelGeoFactory::CreateTriTangentFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelGeometry* support1, QelGeometry* support2, QelGeometry* support3, int orientation1, int orientation2,
    int orientation3, QelGeometry* contact1, QelGeometry* contact2, QelGeometry* contact3, int& orientation) {
  return Creator(*this).CreateTriTangentFilletSurface(
      params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU, configuration, support1, support2,
      support3, orientation1, orientation2, orientation3, contact1, contact2, contact3, orientation);
}

QelChamferSurface* QelGeoFactory::CreateChamferSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, short planeOnMiddleOfTrack, int toolType,
    double first, double second, QelSurface* surface1, QelSurface* surface2, int orientation1,
    int orientation2, QelGeometry* contact1, QelGeometry* contact2) {
  return Creator(*this).CreateChamferSurface(params, sections, d1, d2, iTrace1, iTrace2, planeOnMiddleOfTrack,
                                             toolType, first, second, surface1, surface2, orientation1,
                                             orientation2, contact1, contact2);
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
  return Creator(*this).CreateBezierCurve(degree, count, orders, points);
}

QelParabola* QelGeoFactory::CreateParabola(const double& focal, const QelMathPlane& plane) {
  return Creator(*this).CreateParabola(focal, plane);
}

QelHyperbola* QelGeoFactory::CreateHyperbola(const double& a, const double& b, const QelMathPlane& plane) {
  return Creator(*this).CreateHyperbola(a, b, plane);
}

QelGeometry* QelGeoFactory::CreateOrientable(QelGeometry* geometry) {
  return Creator(*this).CreateOrientable(geometry);
}
