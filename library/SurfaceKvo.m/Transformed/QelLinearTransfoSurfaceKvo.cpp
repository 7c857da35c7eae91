#include "library/SurfaceKvo.m/Transformed/QelLinearTransfoSurfaceKvo.h"

#include <memory>

#include "library/QelGeometricObjectsKvo.m/QelGeometryClass.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/objects/QelGeoFactoryProtected.h"

QEL_KVO_CLASS_ENTRY(QelLinearTransfoSurface, QelLinearTransfoSurfaceKvo)

// --- Set-up

void QelLinearTransfoSurfaceKvo::Set(const QelMathTransformation& transformation, QelSurface* reference) {
  QelSurface* const given = QelOwnInterface(reference);
  QelCheckPointer(GetImplKvo(given), "Surface pointer");
  QelCheckTransformation(transformation);
  GetUses().RefuseCircle(given);
  const QelSurLimits limits = given->GetLimits();
  if (given->IsATypeOf(QelLinearTransfoSurface::TypeCode)) {
    const auto& image = QelImplOf<const QelLinearTransfoSurfaceKvo>(*given);
    const QelMathTransformation both = transformation * image._transformation;
    QelCheckTransformation(both);
    SetReference(image.GetReferenceSurface());
    _transformation = both;
  } else {
    SetReference(given);
    _transformation = transformation;
  }
  StoreLimits(limits);
  DefinitionHasChanged();
}

// --- Evaluation

void QelLinearTransfoSurfaceKvo::Transform(int count, QelMathVector* S) const {
  S[0] = _transformation * S[0] + _transformation.GetVector();
  for (int n = 1; n < count; ++n) S[n] = _transformation * S[n];
}

void QelLinearTransfoSurfaceKvo::EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const {
  Reference().EvalOrders(param, order, out);
  Transform(NumberOfOrders(order), out);
}

void QelLinearTransfoSurfaceKvo::EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
                                         QelMathVector* out) const {
  Reference().EvalRow(u, v, order, out);
  const int count = NumberOfOrders(order);
  for (std::size_t j = 0; j < v.size(); ++j) Transform(count, out + j * count);
}

QelSurfaceEquation QelLinearTransfoSurfaceKvo::CreateLocalEquation(int i, int j) const {
  const QelMathFunctionXY* functions[3];
  Reference().GetEquation(i, j, functions[0], functions[1], functions[2]);
  QelSurfaceEquation equation;
  for (int row = 0; row < 3; ++row) {
    // Coordinates that don't count are left out: the fewer, the tighter the boxes.
    const QelMathFunctionXY* terms[3] = {functions[0]};
    double coefficients[3] = {};
    int count = 0;
    for (int k = 0; k < 3; ++k) {
      const double coefficient = _transformation.GetMatrix()(row, k);
      if (coefficient == 0) continue;
      terms[count] = functions[k];
      coefficients[count++] = coefficient;
    }
    equation[row].reset(QelMathFunctionXY::CreateCombination(count == 0 ? 1 : count, terms, coefficients,
                                                             _transformation.GetVector()[row]));
  }
  return equation;
}

// --- Copies and motions

// T * A * R = B * Q exactly when B^-1 * T * A * R = Q.
bool QelLinearTransfoSurfaceKvo::IsMovedOnto(const QelMathTransformation& motion, const QelSurfaceKvo& other,
                                             QelMathTransformation2D* map) const {
  if (QelMathDirtyKvoLevel(0) < QelKvoVersionLevel_LinearTransfoSurface_IsConfused) return false;
  const auto& image = static_cast<const QelLinearTransfoSurfaceKvo&>(other);
  QelMathTransformation inverse;
  return image._transformation.GetInverse(inverse) == 0 &&
         Reference().IsConfused(inverse * motion * _transformation, image.GetReferenceSurface(), map);
}

void QelLinearTransfoSurfaceKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) {
  QelTransformedSurfaceKvo::CopyDefinition(source, manager);
  _transformation = static_cast<const QelLinearTransfoSurfaceKvo&>(source)._transformation;
}

void QelLinearTransfoSurfaceKvo::ComposeMap(const QelMathTransformation& motion,
                                            const QelMathTransformation& before) {
  const QelMathTransformation moved = motion * _transformation * before;
  QelCheckTransformation(moved);
  _transformation = moved;
}

QelSurface* QelLinearTransfoSurfaceKvo::CreateOffset(QelGeoFactory* factory, double offset,
                                                     const QelSurLimits& limits,
                                                     QelMathTransformation2D*& map) const {
  if (!_transformation.IsIsometry()) return QelSurfaceKvo::CreateOffset(factory, offset, limits, map);
  map = nullptr;
  if (!factory) return QelNoObject();
  QelSurLimits onReference = limits;
  onReference.SetParamReference(Reference().GetParamReference());
  // A mirror turns the normal round, and that of a reference can point against its derivatives.
  QelSurParam middle;
  middle.SetParam(0.49, 0.49, GetLimits());  // in the very middle symmetric surfaces can be singular
  QelMathDirection normal, ofReference;
  EvalNormal(middle, normal);
  Reference().EvalNormal(middle, ofReference);
  const double distance = normal * (_transformation * ofReference) < 0 ? -offset : offset;
  QelMathTransformation2D* given = nullptr;
  QelSurface* const inner = Reference().CreateOffset(factory, distance, onReference, given);
  std::unique_ptr<QelMathTransformation2D> owned(given);
  if (!inner) return nullptr;
  try {
    QelMathTransformation copy = _transformation;
    QelSurface* const image = QelCreatorOf(factory).CreateLinearTransfoSurface(copy, inner);
    map = owned.release();
    return image;
  } catch (...) {
    factory->Remove(inner, 0);
    throw;
  }
}

void QelLinearTransfoSurfaceKvo::ListLinks(const QelKvoLinkList& list) const {
  list.Add(GetReferenceSurface(), QelNeeded::FromOutside, "LinearTransfoSurface");
}

// --- Comparison and dump

bool QelLinearTransfoSurfaceKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                                   QelCompareResult& result) const {
  const auto& image = static_cast<const QelLinearTransfoSurfaceKvo&>(other);
  return CompareLimits(image, context, result) &&
         SameData(_transformation, image._transformation, context.GetTolerance(), result) &&
         CompareGeometricEntities(GetReferenceSurface(), image.GetReferenceSurface(), context, result);
}

void QelLinearTransfoSurfaceKvo::Dump(QelKvoOutput& output) const {
  output << " Dump LinearTransfoSurface values : \n"
         << " -------------------------------- \n";
  DumpReference(output);
  DumpLimits(output);
  _transformation.Dump(output);
}
