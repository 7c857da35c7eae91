/*
 * Computes a surface S(u, v) = R(M(u, v)), a reference surface R read through a linear map M of
 * its parameters. The definition, owned here, holds the reference, the map and the limits. The
 * limits and the reference are also kept in the base class, so whatever changes them has to update
 * both sides; Store does so for a whole new definition. Evaluation maps the parameters, asks the
 * reference and applies the chain rule, while copies and motions make a new definition follow the
 * new reference.
 */
#include "library/SurfaceKvo.m/Procedural/QelProcSurfaceKvo.h"

#include <utility>

#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Surfaces/QelBorderLines.h"
#include "platform/functions/QelMathDerivationRulesXY.h"

QEL_KVO_CLASS_ENTRY(QelProcSurface, QelProcSurfaceKvo)

// --- Set-up

void QelProcSurfaceKvo::Set(std::unique_ptr<QelProcSurfaceDef> definition) {
  QelCheckPointer(definition.get(), "Definition");
  QelSurface* const reference = QelOwnInterface(definition->GetSurface());
  QelCheckPointer(GetImplKvo(reference), "Surface pointer");
  if (definition->GetType() != QelProcSurfaceLinear2DKind)
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(1, "Definition")
        .Explain("Definition: a kind that these surfaces don't have")
        .Throw("QelProcSurfaceKvo", __LINE__);
  // The cast relies on the kind tested above. The new owner takes over at once, so the definition
  // is freed if a later check throws.
  std::unique_ptr<QelProcSurfaceLinear2D> linear(static_cast<QelProcSurfaceLinear2D*>(definition.release()));
  linear->SetSurface(reference);
  if (linear->CheckInputLimits() != 0)
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(1, "Input Limits")
        .SetParameters(2, 0.0)
        .Explain("Input Limits: empty, or their image by the transformation leaves the surface")
        .Throw("QelProcSurfaceKvo", __LINE__);
  Store(std::move(linear));
  DefinitionHasChanged();
}

void QelProcSurfaceKvo::Store(std::unique_ptr<QelProcSurfaceLinear2D> definition) {
  QelSurLimits limits;
  definition->GetLimits(limits);
  // Limits and surface are read before the move, which leaves the argument null.
  SetReference(definition->GetSurface(), QelKvoSubscription);
  _definition = std::move(definition);
  StoreLimits(limits);
}

const QelProcSurfaceLinear2D& QelProcSurfaceKvo::Definition() const {
  QelCheckPointer(_definition.get(), "Definition");
  return *_definition;
}

// --- Limits and parameters

void QelProcSurfaceKvo::GetMaxLimits(QelSurLimits& limits) const {
  Definition().GetMaxLimits(limits);
  limits.SetParamReference(GetParamReference());
}

void QelProcSurfaceKvo::SetLimits(const QelSurLimits& limits) {
  QelDerivedSurfaceKvo::SetLimits(limits);
  // The stored limits are read back instead of passing the argument on, so that surface and
  // definition hold the same ones.
  _definition->SetLimits(GetStoredLimits(), GetParamReference());
}

void QelProcSurfaceKvo::AddBorderLines(std::vector<QelBorderLines>& lines) const {
  const std::size_t first = lines.size();
  Reference().AddBorderLines(lines);
  const QelMathTransformation2D& M = Definition().GetTransfo();
  const QelMath2x2Matrix& m = M.GetMatrix();
  // Only the lines that the reference has just added are converted; earlier ones are left alone. A
  // line across * p' = level with p' = m * p + t becomes (transposed m * across) * p = level -
  // across * t. For u' = 2u + 3, the line u' = 7 turns into 2u = 4, which is u = 2.
  for (std::size_t i = first; i < lines.size(); ++i) {
    const QelMathVector2D across = lines[i].across;
    const double shift = across * M.GetVector();
    for (double& level : lines[i].levels) level -= shift;
    lines[i].across = {m(0, 0) * across[0] + m(1, 0) * across[1], m(0, 1) * across[0] + m(1, 1) * across[1]};
  }
}

// --- Evaluation

void QelProcSurfaceKvo::EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const {
  const QelSurfaceKvo& reference = Reference();
  const QelMathTransformation2D& M = Definition().GetTransfo();
  const QelMathPoint2D uv = M * QelMathPoint2D(param.GetLocalParamU(), param.GetLocalParamV());
  const QelSurParam place(uv.GetX(), uv.GetY(), reference.GetParamReference());
  if (order == 0) return reference.EvalOrders(place, 0, out);
  QelMathVector R[NumberOfOrders(3)];
  reference.EvalOrders(place, order, R);
  const QelMath2x2Matrix& m = M.GetMatrix();
  // The first derivatives of the mapped parameters; the higher ones are zero because the map is
  // linear. Entry 0 can stay 0, as R was already taken at the mapped place. For a map that swaps u
  // and v, m(0, 0) is 0 and m(1, 0) is 1, so Su is Rv.
  const double u[NumberOfOrders(3)] = {0, m(0, 0), m(0, 1)}, v[NumberOfOrders(3)] = {0, m(1, 0), m(1, 1)};
  QelMathCompositionOrdersUV(order, R, u, v, out);
}

QelSurfaceEquation QelProcSurfaceKvo::CreateLocalEquation(int i, int j) const {
  return QelTakeOverEquation([&](QelMathFunctionXY*& x, QelMathFunctionXY*& y, QelMathFunctionXY*& z) {
    Definition().CreateLocalEquation(i, j, x, y, z);
  });
}

// --- Copies and motions

void QelProcSurfaceKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) {
  const auto& surface = static_cast<const QelProcSurfaceKvo&>(source);
  _definition.reset(surface.Definition().Duplicate());
  // The copy's reference must be set before this runs. The definition has to follow it before the
  // limits are fitted, since GetMaxLimits asks the definition.
  _definition->FollowSurface(GetReferenceSurface(), GetCopiedParams(manager), 1.0);
  StoreLimits(FitLimits(surface.GetLimits(), surface.GetMaxLimits(), GetMaxLimits(), nullptr));
  _definition->SetLimits(GetStoredLimits(), GetParamReference());
  // The other surface can be too short for it in a smaller model. No file could hold that.
  if (_definition->CheckInputLimits() != 0) RefuseOperation("Clone");
}

void QelProcSurfaceKvo::MoveDefinition(const QelMathTransformation&, QelTransfoManager& manager) {
  double ratio = 1.0;
  if (!manager.IsSimilitude(&ratio) || manager.IsInvariant(GetReferenceSurface())) RefuseOperation("Move3D");
  const auto [image, map] = FindMovedReference(manager);
  if (!image) return QelKvonull();
  const double growth = QelIsoSimilitudeFixed(manager) ? ratio : 1.0;
  const bool hasFollowed = !map || manager.IsMovingCopy(GetInterface());
  // The work is done on a duplicate, so that a refusal further down leaves the current definition
  // as it was. It gets the stored limits first, for them to follow the surface along with the map.
  std::unique_ptr<QelProcSurfaceLinear2D> moved(Definition().Duplicate());
  moved->SetLimits(GetStoredLimits(), GetParamReference());
  moved->FollowSurface(image, hasFollowed ? QelMathTransformation2D() : *map, growth);
  // The other surface can have become shorter than the limits, or have reached the model's end.
  QelSurLimits limits, greatest;
  moved->GetLimits(limits);
  moved->GetMaxLimits(greatest);
  moved->SetLimits(KeepWithin(greatest, limits), GetParamReference());
  if (moved->CheckInputLimits() != 0) RefuseOperation("Move3D");
  Store(std::move(moved));
  if (growth == 1.0) return;
  // With a growth other than 1 this surface's own parameters are scaled, and the manager is told
  // so under its interface: for growth 2, (1, 3) becomes (2, 6).
  QelMathTransformation2D own;
  own.SetCoef(growth, 0, 0, growth, 0, 0);
  manager.SetTransfoUV(GetInterface(), own);
}

// --- Links and queries

void QelProcSurfaceKvo::ListLinks(const QelKvoLinkList& list) const {
  list.Add(GetReferenceSurface(), QelNeeded::Referred, "Refer Surface");
}

void QelProcSurfaceKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                       QelKvoQueryManager& manager) {
  if (manager.QueryKind == QelKvoCutLimits) return;  // the other surface is cut itself
  if (manager.QueryKind != QelKvoCollectLimits) return QelSurfaceKvo::PropagateQuery(from, limits, manager);
  // Only the collecting of limits gets here; it goes on to the reference without the limits passed
  // in.
  manager.PropagateWithoutLimits(GetInterface(), GetReferenceSurface());
}

// --- Comparison and dump

bool QelProcSurfaceKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                          QelCompareResult& result) const {
  const auto& surface = static_cast<const QelProcSurfaceKvo&>(other);
  const double tolerance = context.GetTolerance();
  // The maps themselves are compared, so two surfaces with the same points through different maps
  // count as different.
  return CompareLimits(surface, context, result) &&
         SameData(GetLimits(), surface.GetLimits(), tolerance, result) &&
         SameData(Definition().GetTransfo(), surface.Definition().GetTransfo(), tolerance, result) &&
         CompareGeometricEntities(GetReferenceSurface(), surface.GetReferenceSurface(), context, result);
}

std::size_t QelProcSurfaceKvo::GetDynamicMemoryBytes() const {
  // Tests the pointer itself instead of calling Definition(), so that a surface not yet set can be
  // measured too.
  return QelDerivedSurfaceKvo::GetDynamicMemoryBytes() +
         (_definition ? _definition->GetEstimatedMemoryBytes() : 0);
}

void QelProcSurfaceKvo::Dump(QelKvoOutput& output) const {
  const QelSurface* const reference = GetReferenceSurface();
  if (!_definition || !reference) return QelKvonull();
  output << "  Dump ProcSurface values : \n"
         << "  ------------------  \n"
         << "  Proc Surface lineaire \n"
         << "  Reference surface = " << reference->IsA() << " de tag : " << reference->GetTag() << "\n";
  const QelMathTransformation2D& M = _definition->GetTransfo();
  if (M.IsIsometry()) output << "  Transformation is Isometry\n";
  // Filled by IsRotation and printed only when it says yes; a translation gets just the isometry
  // line.
  QelMathPoint2D center;
  double angle = 0.0;
  if (M.IsRotation(center, angle))
    output << "  Transformation is a rotation of center = ( " << center.GetX() << " , " << center.GetY()
           << " ) and angle  : " << angle << "\n";
  const auto [u0, v0, u1, v1] = GetLimits().GetExtremities();
  output << "  Limites d'entree : ( " << u0 << " , " << u1 << " ) et ( " << v0 << " , " << v1 << " ) \n";
}
