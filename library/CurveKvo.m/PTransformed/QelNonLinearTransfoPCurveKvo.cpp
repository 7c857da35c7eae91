/*
 * Bends a p-curve: EvalOrdersUV takes point and derivatives from the source at the same parameter,
 * passes them through the map with QelTransfoPCrvEquationX::EvalImage and adds the shift.
 * GetArcEquationUV gives out the same formula as a pair of functions. Set has to come first, as it
 * fills in the map that these methods dereference. Later motions of the support or the source are
 * worked into the map by FollowMaps, which leaves the shift at zero.
 */
#include "library/CurveKvo.m/PTransformed/QelNonLinearTransfoPCurveKvo.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "library/CurveKvo.m/PTransformed/QelTransfoPCrvEquationX.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathCylindricDeformation2D.h"
#include "platform/objects/QelSurLimits.h"

QEL_KVO_CLASS_ENTRY(QelNonLinearTransfoPCurve, QelNonLinearTransfoPCurveKvo)

// --- Set-up

namespace {

void CheckMap(const QelMathTransformation2D& map) {
  double coefficients[6];
  map.GetCoef(coefficients);
  QelCheckNumbers(6, coefficients, "Transformation");
}

// Serves Set for a map from outside and FollowMaps for a composed one. Both call it before they
// store the map, so a refusal leaves the curve with its former one.
void CheckDeformation(const QelMathNonLinearTransformation2D& deformation) {
  std::vector<double> coefficients(static_cast<std::size_t>(deformation.GetNumberOfCoefficients()));
  deformation.GetCoefficients(coefficients.data());
  QelCheckNumbers(static_cast<int>(coefficients.size()), coefficients.data(), "Transformation");
  CheckMap(*deformation.GetLeftTransformation());
  CheckMap(*deformation.GetRightTransformation());
  // The first coefficient is tested as a radius for the two cylindric kinds alone; of other kinds
  // just the numbers themselves are checked.
  const bool isCylindric =
      deformation.GetKind() == QelMathCylindricFolded || deformation.GetKind() == QelMathCylindricUnfolded;
  if (isCylindric && !QelMathCylindricDeformation2D::IsValid(coefficients[0]))
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(1, "Transformation")
        .SetParameters(1, coefficients[0])
        .Explain("Transformation: its radius, ", coefficients[0], ", is too small")
        .Throw("QelNonLinearTransfoPCurveKvo", __LINE__);
}

}  // namespace

void QelNonLinearTransfoPCurveKvo::Set(QelPCurve* source, double shiftU, double shiftV,
                                       std::unique_ptr<QelMathNonLinearTransformation2D> transformation,
                                       QelSurface* support) {
  // The checks stand before SubscribeToBoth, so refused input throws while links, shift, map and
  // limits are still the former ones.
  QelPCurve* const ownSource = CheckReferencePointer(source);
  QelSurface* const ownSupport = CheckSurfacePointer(support);
  QelCheckPointer(transformation.get(), "Transformation");
  // The map gets this curve's tolerances, because EvalImage later reads the scale for its
  // difference step from the map.
  transformation->SetToleranceObject(GetToleranceObject());
  CheckDeformation(*transformation);
  QelCheckNumber(shiftU, "ShiftU");
  QelCheckNumber(shiftV, "ShiftV");
  // Read before the links change, and kept as plain numbers in the source's parameter, which this
  // curve shares.
  const auto [start, end] = ownSource->GetLimits().GetExtremities();
  SubscribeToBoth(ownSource, ownSupport);
  _shift = {shiftU, shiftV};
  _transformation = std::move(transformation);
  _start = start;
  _end = end;
  DefinitionHasChanged();
}

// --- Limits and parameters

void QelNonLinearTransfoPCurveKvo::SetLimits(const QelCrvLimits& limits) {
  QelCheckLimits(limits);
  // The limits aren't compared with the source's range, since this curve may be given limits
  // beyond it.
  limits.GetExtremities(_start, _end);
  IsTrimmed(1);
}

// Needs both: a source that closes, and images of its two ends that still meet. Without a source
// the answer is false.
bool QelNonLinearTransfoPCurveKvo::IsClosed() const {
  const QelPCurveKvo* const source = FindReference();
  return source && source->IsClosed() && DoEndsMeet();
}

// --- Evaluation

void QelNonLinearTransfoPCurveKvo::EvalOrdersUV(const QelCrvParam& param, int order,
                                                QelMathVector2D* out) const {
  // Room for the point and three derivatives, so the order must lie between 0 and 3.
  QelMathVector2D source[4];
  Reference().EvalOrdersUV(param, order, source);
  double u[4], v[4], image[2][4];
  // EvalImage wants one array for each coordinate, with the value at index 0 and the i-th
  // derivative at index i.
  for (int i = 0; i <= order; ++i) u[i] = source[i][0], v[i] = source[i][1];
  for (const int k : {0, 1}) QelTransfoPCrvEquationX::EvalImage(*_transformation, k, u, v, order, image[k]);
  for (int i = 0; i <= order; ++i) out[i] = {image[0][i], image[1][i]};
  // The shift is constant, so it moves the point and leaves the derivatives alone. With an image
  // of (1, 2), a first derivative of (4, 0) and a shift of (10, 0), the result is (11, 2) and
  // still (4, 0).
  out[0] += _shift;
}

QelCurveEquationUV QelNonLinearTransfoPCurveKvo::GetArcEquationUV(int arc) const {
  const QelMathFunctionX *u, *v;
  // u and v stay the source's functions. The two new functions point to them and copy the map, so
  // a later change of _transformation doesn't reach functions that were made before.
  Reference().GetEquationUV(arc, u, v);
  if (!u || !v) return {};  // reported
  const auto make = [&](int k) {
    return std::make_unique<QelTransfoPCrvEquationX>(k, _shift[k], *_transformation, u, v);
  };
  return {make(0), make(1)};
}

// --- Copies and motions

void QelNonLinearTransfoPCurveKvo::CopyDefinition(const QelCurveKvo& source, QelCloneManager&) {
  // The cast relies on the caller to pass a curve of this class, and the source must have its map
  // already.
  const auto& curve = static_cast<const QelNonLinearTransfoPCurveKvo&>(source);
  std::unique_ptr<QelMathNonLinearTransformation2D> own(curve._transformation->Duplicate());
  // The duplicate is switched to the tolerances of the curve that will own it, which can differ
  // from those of the curve it comes from.
  own->SetToleranceObject(GetToleranceObject());
  _transformation = std::move(own);
  _shift = curve._shift;
}

// With T and S, the maps of the support and of the source's, a source point p moves to S p. F(p) + Shift has
// to move by T, so the new F is T * (F + Shift) * S^-1, without a shift.
void QelNonLinearTransfoPCurveKvo::FollowMaps(const QelMathTransformation2D& ofSupport,
                                              const QelMathTransformation2D& ofReference) {
  // With both maps the identity nothing is rebuilt, and the shift stays a separate number.
  const bool isReferenceInPlace = IsIdentity2D(ofReference, 1);
  if (isReferenceInPlace && IsIdentity2D(ofSupport, 1)) return;
  QelMathTransformation2D back;
  // A source map that can't be inverted is refused before anything has changed. For a source in
  // place, back keeps its initial value, which has to be the identity.
  if (!isReferenceInPlace && ofReference.GetInverse(back) != 0) RefuseOperation("Move3D");
  std::unique_ptr<QelMathNonLinearTransformation2D> moved(_transformation->Duplicate());
  // The product applies the shift first and the support's map second. Say F(p) = (1, 0), the shift
  // is (2, 0) and the support triples: the point (3, 0) has to go to (9, 0), and the new map gives
  // 3 * (1 + 2) = 9. That is why the shift is cleared below; kept, it would add 2 again.
  moved->ComposeLeft(ofSupport * QelMathTransformation2D(_shift));
  moved->ComposeRight(back);
  // Composing can spoil the coefficients, so the new map is checked while the old one is still in
  // place.
  CheckDeformation(*moved);
  _transformation = std::move(moved);
  _shift = {};
}

// The image moves while the source stays, hence the empty second map. The parameter remains the
// source's, so the map of parameters that is returned is a default one.
QelMathTransformation1D QelNonLinearTransfoPCurveKvo::TransformDefinitionUV(
    const QelMathTransformation2D& transformation, double) {
  FollowMaps(transformation, {});
  return {};
}

// --- Links and queries

void QelNonLinearTransfoPCurveKvo::ListLinks(const QelKvoLinkList& list) const {
  QelReferringPCurveKvo::ListLinks(list);
  list.Add(GetReference(), QelNeeded::FromOutside, "Source");
}

void QelNonLinearTransfoPCurveKvo::PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits,
                                                  QelKvoQueryManager& manager) {
  // A query that cuts limits ends here and isn't passed on to the source. Kinds other than
  // collecting go to the general curve class.
  if (manager.QueryKind == QelKvoCutLimits) return;
  if (manager.QueryKind != QelKvoCollectLimits) return QelCurveBaseKvo::PropagateQuery(from, limits, manager);
  QelCurve* const own = GetOwnCurve();
  QelPCurve* const source = GetReference();
  // Support and source are both needed to pass the query on, so a curve that lacks one reports
  // this and stops.
  if (!own || !FindSurface() || !FindReference()) return QelKvonull();
  NeedSupport(limits, manager);
  manager.PropagateWithoutLimits(own, source);  // it reaches as far as the source
}

// --- Comparison and dump

bool QelNonLinearTransfoPCurveKvo::CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                                                       QelCompareResult& result) const {
  const auto& curve = static_cast<const QelNonLinearTransfoPCurveKvo&>(other);
  const QelMathNonLinearTransformation2D &own = *_transformation, &others = *curve._transformation;
  const double tolerance = context.GetTolerance();
  // The chain stops at the first difference, and the comparison of the sources, which may have to
  // look into whole curves, comes last.
  const bool isSame =
      SameData(_shift, curve._shift, tolerance, result) && CompareLimits(curve, context, result) &&
      SameData(*own.GetLeftTransformation(), *others.GetLeftTransformation(), tolerance, result) &&
      SameData(*own.GetRightTransformation(), *others.GetRightTransformation(), tolerance, result) &&
      CompareGeometricEntities(GetReference(), curve.GetReference(), context, result);
  if (!isSame) return false;
  // From here on both kinds are equal, so the test of the own kind below covers both casts.
  if (own.GetKind() != others.GetKind()) return result.SetOutcome(QelCompareDifferent);
  // For a kind that isn't cylindric there is no comparison of coefficients, so the outcome is an
  // error and not a difference.
  if (own.GetKind() != QelMathCylindricFolded && own.GetKind() != QelMathCylindricUnfolded)
    return result.SetOutcome(QelCompareError);
  return SameData(&static_cast<const QelMathCylindricDeformation2D&>(own),
                  &static_cast<const QelMathCylindricDeformation2D&>(others), tolerance, result);
}

void QelNonLinearTransfoPCurveKvo::Dump(QelKvoOutput& output) const {
  // A curve before Set has no map to print, and one that lost its source can't name it.
  if (!_transformation || !FindReference()) return QelKvonull();
  const QelMathNonLinearTransformation2D& map = *_transformation;
  output << " Dump NonLinearTransfoPCurve values :\n"
         << " ____________________________________\n"
         << " Refers to PCurve " << GetReference()->IsA() << " " << GetReference()->GetTag() << "\n"
         << " Transformation type " << map.IsA() << "\n"
         << " Limit   = [ " << _start << " , " << _end << " ]\n"
         << " ShiftU  =  " << _shift[0] << "\n"
         << " ShiftV  =  " << _shift[1] << "\n"
         << " Dump coefficients : \n";
  std::vector<double> coefficients(static_cast<std::size_t>(map.GetNumberOfCoefficients()));
  map.GetCoefficients(coefficients.data());
  for (std::size_t i = 0; i < coefficients.size(); ++i)
    output << "   Coef [" << static_cast<int>(i) << "] = " << coefficients[i] << "\n";
  output << " Transformation Right  : ";
  map.GetRightTransformation()->Dump(output);
  output << "\n Transformation Left  : ";
  map.GetLeftTransformation()->Dump(output);
  output << "\n";
}
