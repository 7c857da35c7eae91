#include "platform/interfaces/QelGeoFactory.h"

#include <algorithm>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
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

// --- Creation. The forms that don't take spans stand in QelGeoFactoryKvo*.cpp, in one file for each family.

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
