/*
 * Evaluates a surface as the deformation of a reference surface's points, and keeps it consistent
 * when it is copied, moved, cut or compared. Both Set overloads end in Store, which checks and
 * copies the deformation before it changes a member. Evaluation asks the reference for points and
 * derivatives and sends them through _deformation; the equations do the same for one coordinate
 * each. The greatest limits are kept in _greatest, but GetMaxLimits cuts them afresh to what the
 * reference offers at the time. A motion does not alter the stored deformation, it puts a changed
 * duplicate in its place.
 */
#include "library/SurfaceKvo.m/Transformed/QelNonLinearTransfoSurfaceKvo.h"

#include <cmath>
#include <vector>

#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Transformed/QelDeformedOrders.h"
#include "library/SurfaceKvo.m/Transformed/QelNonLinearTransfoSurfaceKvoFunctionXY.h"
#include "platform/mathematics/QelMathConicDeformation.h"
#include "platform/mathematics/QelMathCylindricDeformation.h"
#include "platform/mathematics/QelMathTurns.h"

QEL_KVO_CLASS_ENTRY(QelNonLinearTransfoSurface, QelNonLinearTransfoSurfaceKvo)

// --- Set-up

void QelNonLinearTransfoSurfaceKvo::CheckDeformation(const QelMathNonLinearTransformation& deformation) {
  QelCheckTransformation(*deformation.GetLeftTransformation());
  QelCheckTransformation(*deformation.GetRightTransformation());
  QelCheckNumber(deformation.GetArctanLimit(), "Arc tangent limit");
  double coefficient = 0.0;
  const int kind = deformation.GetKind();
  // There is room for one number only, so a kind above QelMathOtherDeformation must have a single
  // coefficient. The other kinds are not asked, and are reported with 0 when refused.
  if (kind > QelMathOtherDeformation) deformation.GetCoefficients(&coefficient);
  // Kinds from QelMathConicFolded on follow the conic rule, lower ones above
  // QelMathOtherDeformation the cylindric rule, and the rest are refused. CompareDefinition picks
  // its casts by the same boundary.
  const bool isKnown = kind >= QelMathConicFolded ? QelMathConicDeformation::IsValid(coefficient)
                                                  : kind > QelMathOtherDeformation &&
                                                        QelMathCylindricDeformation::IsValid(coefficient);
  if (!isKnown)
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(1, "Transformation")
        .SetParameters(2, coefficient)
        .Explain("Transformation: no deformation of kind ", kind, " has the coefficient ", coefficient)
        .Throw("QelNonLinearTransfoSurfaceKvo", __LINE__);
}

std::shared_ptr<const QelMathNonLinearTransformation> QelNonLinearTransfoSurfaceKvo::MakeOwn(
    const QelMathNonLinearTransformation& deformation) const {
  // The duplicate makes the surface independent of what the caller does with the given deformation
  // afterwards. Its tolerance is set while it can still be changed, since the surface holds it as
  // const.
  const std::shared_ptr<QelMathNonLinearTransformation> own(deformation.Duplicate());
  own->SetToleranceObject(GetToleranceObject());
  return own;
}

QelSurLimits QelNonLinearTransfoSurfaceKvo::CutTo(const QelSurface& reference, const QelSurLimits& limits) {
  QelCheckLimits(limits);
  // With limits [0, 10] in u and a reference that reaches over [4, 20], the cut is [4, 10]. With
  // [0, 3] nothing is left and the second check throws, so a caller never stores an empty range.
  QelSurLimits cut = limits;
  cut.SetToIntersection(reference.GetMaxLimits());
  QelCheckLimits(cut);
  return cut;
}

void QelNonLinearTransfoSurfaceKvo::Set(const QelMathNonLinearTransformation& deformation,
                                        QelSurface* reference) {
  QelSurface* const own = QelOwnInterface(reference);
  QelCheckPointer(GetImplKvo(own), "Surface pointer");
  Store(deformation, own, own->GetLimits(), own->GetMaxLimits());
}

void QelNonLinearTransfoSurfaceKvo::Set(const QelMathNonLinearTransformation& deformation,
                                        QelSurface* reference, const QelSurLimits& limits) {
  QelSurface* const own = QelOwnInterface(reference);
  QelCheckPointer(GetImplKvo(own), "Surface pointer");
  const QelSurLimits cut = CutTo(*own, limits);
  Store(deformation, own, cut, cut);
}

void QelNonLinearTransfoSurfaceKvo::Store(const QelMathNonLinearTransformation& deformation,
                                          QelSurface* reference, const QelSurLimits& current,
                                          const QelSurLimits& greatest) {
  // The check and the copy come before the first change of a member, so a refused deformation
  // leaves the surface as it was.
  CheckDeformation(deformation);
  const auto copy = MakeOwn(deformation);
  SetReference(reference);
  _deformation = copy;
  StoreMaxLimits(greatest);
  StoreLimits(current);
  DefinitionHasChanged();
}

// --- Limits and parameters

void QelNonLinearTransfoSurfaceKvo::StoreMaxLimits(const QelSurLimits& limits) {
  _greatest = limits;
  _greatest.SetParamReference(GetParamReference());
}

void QelNonLinearTransfoSurfaceKvo::GetMaxLimits(QelSurLimits& limits) const {
  QelTransformedSurfaceKvo::GetMaxLimits(limits);
  // If _greatest is [0, 10] in u and the reference now reaches over [2, 8], the result is [2, 8].
  // If the reference has moved off to [12, 20], the two no longer meet and the reach from the base
  // class stands, so that the result is not empty.
  QelSurLimits cut = limits;
  cut.SetToIntersection(_greatest);
  if (!cut.IsEmpty()) limits = cut;
}

void QelNonLinearTransfoSurfaceKvo::SetMaxLimits(const QelSurLimits& limits) {
  QelCheckPointer(GetReferenceSurface(), "Surface pointer");
  // The former limits are read before _greatest is overwritten, because GetMaxLimits depends on
  // it. The cut is made against the reference and not against the former limits, so the range can
  // also grow again: from [0, 5] to [0, 8] on a reference over [0, 10].
  const QelSurLimits before = GetMaxLimits(), cut = CutTo(*GetReferenceSurface(), limits);
  StoreMaxLimits(cut);
  StoreLimits(cut);
  IsTrimmed(1);
  MaxLimitsHaveChanged(before, GetMaxLimits());
}

bool QelNonLinearTransfoSurfaceKvo::IsPeriodicU() const {
  // A periodic reference is not enough: when the greatest limits keep half of a closed turn, the
  // two ends of the image no longer meet in u. The full range of the reference serves as the
  // measure of one turn.
  return QelTransformedSurfaceKvo::IsPeriodicU() &&
         QelMathTurns(Reference().GetMaxLimits().GetRangeU()).IsWholeTurn(GetMaxLimits().GetRangeU());
}

bool QelNonLinearTransfoSurfaceKvo::IsPeriodicV() const {
  return QelTransformedSurfaceKvo::IsPeriodicV() &&
         QelMathTurns(Reference().GetMaxLimits().GetRangeV()).IsWholeTurn(GetMaxLimits().GetRangeV());
}

// --- Evaluation

void QelNonLinearTransfoSurfaceKvo::EvalOrders(const QelSurParam& param, int order,
                                               QelMathVector* out) const {
  // The array first holds the point and derivatives of the reference, which are then replaced in
  // place by those of the image. Derivatives of the image need the lower orders too, so the
  // reference must deliver all orders up to the given one.
  Reference().EvalOrders(param, order, out);
  QelDeformOrders(*_deformation, order, out);
}

QelSurfaceEquation QelNonLinearTransfoSurfaceKvo::CreateLocalEquation(int i, int j) const {
  const QelMathFunctionXY* xyz[3];
  // The deformation mixes the coordinates, so each of the three functions gets all of x, y and z.
  // They share _deformation and keep it alive even after ComposeMap has put another one here.
  Reference().GetEquation(i, j, xyz[0], xyz[1], xyz[2]);
  QelSurfaceEquation equation;
  for (int k = 0; k < 3; ++k)
    equation[k] =
        std::make_unique<QelNonLinearTransfoSurfaceKvoFunctionXY>(_deformation, k, xyz, GetToleranceObject());
  return equation;
}

// --- Copies and motions

void QelNonLinearTransfoSurfaceKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) {
  const auto& image = static_cast<const QelNonLinearTransfoSurfaceKvo&>(source);
  // The two objects are compared by address, not by value. Only surfaces with the very same
  // tolerance object can share one deformation, since it carries that tolerance with it.
  const bool isSameScale = &GetToleranceObject() == &image._deformation->GetToleranceObject();
  _deformation = isSameScale ? image._deformation : MakeOwn(*image._deformation);
  // This call ends in the TakeLimits of this class, which carries over _greatest as well as the
  // current limits.
  QelTransformedSurfaceKvo::CopyDefinition(source, manager);
}

void QelNonLinearTransfoSurfaceKvo::ComposeMap(const QelMathTransformation& motion,
                                               const QelMathTransformation& before) {
  // The work is done on a duplicate because copies and equations may share the present
  // deformation. It replaces that one only after the check, so a refused result changes nothing.
  const std::shared_ptr<QelMathNonLinearTransformation> moved(_deformation->Duplicate());
  moved->ComposeRight(before);
  moved->ComposeLeft(motion);
  CheckDeformation(*moved);
  _deformation = moved;
}

void QelNonLinearTransfoSurfaceKvo::TakeLimits(const QelTransformedSurfaceKvo& image,
                                               const QelSurLimits& formerReach,
                                               const QelMathTransformation2D* map) {
  const QelSurLimits& greatest = static_cast<const QelNonLinearTransfoSurfaceKvo&>(image)._greatest;
  // The image can be this surface itself, as in MoveReference. The base class reads only the
  // stored current limits afterwards, which this line leaves alone.
  StoreMaxLimits(FitLimits(greatest, formerReach, Reference().GetMaxLimits(), map));
  QelTransformedSurfaceKvo::TakeLimits(image, formerReach, map);
}

// --- Links and queries

void QelNonLinearTransfoSurfaceKvo::ListLinks(const QelKvoLinkList& list) const {
  list.Add(GetReferenceSurface(), QelNeeded::FromOutside, "NonLinearTransfoSurface");
}

void QelNonLinearTransfoSurfaceKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                                   QelKvoQueryManager& manager) {
  // The base class ignores a cut, but this surface has greatest limits of its own and must follow
  // it. Other queries take the common path.
  if (manager.QueryKind != QelKvoCutLimits)
    return QelTransformedSurfaceKvo::PropagateQuery(from, limits, manager);
  QelCheckPointer(GetReferenceSurface(), "Surface pointer");
  const QelSurLimits before = GetMaxLimits();
  StoreMaxLimits(CutTo(*GetReferenceSurface(), limits));
  IsTrimmed(1);
  MaxLimitsHaveChanged(before, GetMaxLimits());
}

// --- Comparison and dump

bool QelNonLinearTransfoSurfaceKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                                      QelCompareResult& result) const {
  const auto& image = static_cast<const QelNonLinearTransfoSurfaceKvo&>(other);
  const QelMathNonLinearTransformation &a = *_deformation, &b = *image._deformation;
  const double tolerance = context.GetTolerance();
  // Equal kinds come first because the kind of one deformation decides the cast of both.
  if (a.GetKind() != b.GetKind()) return result.SetOutcome(QelCompareDifferent);
  const auto sameDeformation = [&] {
    return a.GetKind() >= QelMathConicFolded
               ? SameData(static_cast<const QelMathConicDeformation*>(&a),
                          static_cast<const QelMathConicDeformation*>(&b), tolerance, result)
               : SameData(static_cast<const QelMathCylindricDeformation*>(&a),
                          static_cast<const QelMathCylindricDeformation*>(&b), tolerance, result);
  };
  // The chain stops at the first difference, so the reference surfaces are compared only when
  // everything else agrees.
  return CompareLimits(image, context, result) && SameData(_greatest, image._greatest, tolerance, result) &&
         SameData(a.GetToleranceObject(), b.GetToleranceObject(), result) &&
         SameData(*a.GetLeftTransformation(), *b.GetLeftTransformation(), tolerance, result) &&
         SameData(*a.GetRightTransformation(), *b.GetRightTransformation(), tolerance, result) &&
         sameDeformation() &&
         CompareGeometricEntities(GetReferenceSurface(), image.GetReferenceSurface(), context, result);
}

void QelNonLinearTransfoSurfaceKvo::Dump(QelKvoOutput& output) const {
  output << " Dump NonLinearTransfoSurface values : \n"
         << " ----------------------------------- \n";
  DumpReference(output);
  if (!_deformation) return QelKvonull();
  output << " Transformation type " << _deformation->IsA() << "\n";
  DumpLimits(output);
  output << " Dump coefficients : \n"
         << " Arc tangent limit : " << _deformation->GetArctanLimit() << "\n";
  // The array is sized by the deformation itself, as GetCoefficients is given no length.
  std::vector<double> coefficients(static_cast<std::size_t>(_deformation->GetNumberOfCoefficients()));
  _deformation->GetCoefficients(coefficients.data());
  for (std::size_t k = 0; k < coefficients.size(); ++k)
    output << "   Coef [" << k << "] = " << coefficients[k] << "\n";
  output << " Transformation Right  : ";
  _deformation->GetRightTransformation()->Dump(output);
  output << "\n Transformation Left  : ";
  _deformation->GetLeftTransformation()->Dump(output);
  output << "\n GeometricRep: ";
  if (_representation) {
    output << _representation->IsA() << "_" << _representation->GetTag();
  } else {
    output << " None.";
  }
  output << "\n";
}
