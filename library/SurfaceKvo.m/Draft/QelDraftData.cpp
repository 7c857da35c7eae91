/*
 * Copies, checks, moves, compares and dumps the data from which draft surfaces are created. The
 * data has a simple form and two forms with two sides, told apart by dynamic_cast, so a further
 * form would need branches of its own in these functions. Limits can be freed from the parameter
 * references of their supports and bound to them again. A motion replaces the supports and adapts
 * limits, laws, angles and orientations to the images, in an order that matters where an old link
 * is still needed to find a map.
 */
#include "library/SurfaceKvo.m/Draft/QelDraftData.h"

#include <array>
#include <typeinfo>

#include "library/LawKvo.m/Laws/QelCompareLaws.h"
#include "library/LawKvo.m/Laws/QelLawKvo.h"
#include "library/Shared.m/Comparison/QelSameData.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/Shared.m/QelScaledParams.h"
#include "library/SurfaceKvo.m/Offset/QelProcOffsetSurfaceKvo.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"

// --- Copies

namespace {

// The copy, when the type is one of the class.
template <class Data>
QelDraftData CopyOf(const QelDraftSurfaceCreationData& data, bool isTypeOfClass) {
  // The cast is valid because CopyAsItIs has tested the class before it calls this. A type that
  // doesn't fit the class gives null instead of a copy.
  return isTypeOfClass ? std::make_unique<Data>(static_cast<const Data&>(data)) : nullptr;
}

QelDraftData CopyAsItIs(const QelDraftSurfaceCreationData& data) {
  const int type = data.GetDataType();
  // The simple class stands for several types, so it accepts all but the two that belong to the
  // other classes. A simple object whose type says QelDraftBothSides gives null.
  if (dynamic_cast<const QelSimpleDraftSurfaceCreationData*>(&data))
    return CopyOf<QelSimpleDraftSurfaceCreationData>(
        data, type != QelDraftBothSides && type != QelDraftNeutralNeutral);
  if (dynamic_cast<const QelDraftBothSidesSurfaceCreationData*>(&data))
    return CopyOf<QelDraftBothSidesSurfaceCreationData>(data, type == QelDraftBothSides);
  if (dynamic_cast<const QelDraftBothSidesNeutralNeutralSurfaceCreationData*>(&data))
    return CopyOf<QelDraftBothSidesNeutralNeutralSurfaceCreationData>(data, type == QelDraftNeutralNeutral);
  return nullptr;
}

}  // namespace

QelDraftData QelCopyDraftData(const QelDraftSurfaceCreationData& data) {
  QelDraftData copy = CopyAsItIs(data);
  // The copy starts without a surface, so it never points to the one that belongs to the source.
  // Callers must expect null when class and type don't match.
  if (copy) copy->Surface = nullptr;
  return copy;
}

void QelTakeDraftLinks(QelDraftSurfaceCreationData& data) {
  QelEditDraftLinks(data, [](auto*& link, const char* name) {
    // A missing link is allowed and stays null. The check after the conversion therefore fails
    // only for a link that was given but has no interface of its own. Links are replaced in the
    // data itself, one by one, so an error leaves the earlier ones already replaced.
    if (!link) return;
    link = QelOwnInterface(link);
    QelCheckPointer(link, name);
  });
}

void QelCheckDraftData(const QelDraftSurfaceCreationData& data) {
  QelCheckNumbers(3, data.Direction, "Direction");
  QelCheckNumber(data.Angle, "Angle");
  if (const auto* const simple = dynamic_cast<const QelSimpleDraftSurfaceCreationData*>(&data)) {
    QelCheckNumber(simple->Length1, "Length");
    QelCheckNumber(simple->Length2, "Length");
    QelCheckOptionalLimits(simple->NeutralLimits);
  }
  // The branches aren't alternatives: data with two sides passes through this one for the common
  // numbers, then through the one of its own class for the limits.
  if (const auto* const sides = dynamic_cast<const QelDraftTwoSidesCreationData*>(&data)) {
    QelCheckNumbers(3, sides->Direction2, "Direction");
    QelCheckNumber(sides->Beta, "Angle");
    QelCheckNumber(sides->SmoothParameter, "Smooth Parameter");
  }
  if (const auto* const surfaces = dynamic_cast<const QelDraftBothSidesSurfaceCreationData*>(&data)) {
    for (const auto* const limits :
         {&surfaces->Support1Limits, &surfaces->Support2Limits, &surfaces->PartingLimits})
      QelCheckOptionalLimits(*limits);
  }
  if (const auto* const curves =
          dynamic_cast<const QelDraftBothSidesNeutralNeutralSurfaceCreationData*>(&data)) {
    // One loop as above isn't possible here: the supports are curves and the parting is a surface,
    // so their limits have different types.
    QelCheckOptionalLimits(curves->Support1Limits);
    QelCheckOptionalLimits(curves->Support2Limits);
    QelCheckOptionalLimits(curves->PartingLimits);
  }
}

namespace {

// Calls edit(support, limits) for all limits, with the support that they lie on.
template <class Edit>
void EditLimits(QelDraftSurfaceCreationData& data, Edit edit) {
  // The two classes with two sides use the same member names with different types, so a generic
  // lambda serves both and edit must accept limits of curves and of surfaces.
  const auto editSides = [&](auto& sides) {
    edit(sides.Support1, sides.Support1Limits);
    edit(sides.Support2, sides.Support2Limits);
    edit(sides.Parting, sides.PartingLimits);
  };
  if (auto* const simple = dynamic_cast<QelSimpleDraftSurfaceCreationData*>(&data))
    edit(simple->NeutralCurve, simple->NeutralLimits);
  if (auto* const surfaces = dynamic_cast<QelDraftBothSidesSurfaceCreationData*>(&data)) editSides(*surfaces);
  if (auto* const curves = dynamic_cast<QelDraftBothSidesNeutralNeutralSurfaceCreationData*>(&data))
    editSides(*curves);
}

void SetReference(QelCrvLimits& limits, const QelCrvParamReference* reference) {
  // Limits on a curve are built again from their two ends to get another reference, whereas limits
  // on a surface take it directly. A null reference leaves bare numbers.
  const auto [start, end] = limits.GetExtremities();
  limits = QelCrvLimits(start, end, reference, QelLimitsInOrder);
}
void SetReference(QelSurLimits& limits, const QelSurParamReference* reference) {
  limits.SetParamReference(reference);
}

}  // namespace

void QelFreeDraftLimits(QelDraftSurfaceCreationData& data) {
  EditLimits(data, [](const auto*, auto& limits) {
    // Empty limits are passed over so that they stay empty and are not rebuilt from ends that mean
    // nothing.
    if (!limits.IsEmpty()) SetReference(limits, nullptr);
  });
}

// The counterpart of QelFreeDraftLimits: the numbers stay and only the reference is set. Limits
// whose support is missing keep the reference they have.
void QelBindDraftLimits(QelDraftSurfaceCreationData& data) {
  EditLimits(data, [](const auto* support, auto& limits) {
    const bool isThere = support && !support->IsNull();  // its model can be closed
    if (isThere && !limits.IsEmpty()) SetReference(limits, support->GetParamReference());
  });
}

// --- Motions

namespace {

void MoveDirection(double (&direction)[3], const QelMathTransformation& motion) {
  QelMathVector moved = motion * QelMathVector(direction[0], direction[1], direction[2]);
  // Only the pointing is kept: a scaling by 2 takes (0, 0, 1) to (0, 0, 2), which is stored as (0,
  // 0, 1) again. A zero vector can't be normalized and stays as it is.
  if (!(moved.SquareNorm() > 0)) return;  // it isn't known
  moved.Normalize();
  for (int k = 0; k < 3; ++k) direction[k] = moved[k];
}

// Whether the image's normal is the image of the normal (1) or points against it (-1).
int GetSideOfNormal(const QelMathTransformation& motion, const QelMathTransformation2D* map) {
  // An offset of 1 serves as a probe: its moved value may be scaled, but only the sign counts. A
  // result of -2 gives -1.
  return QelProcOffsetSurfaceKvo::GetMovedOffset(1, motion, map) < 0 ? -1 : 1;
}

// Takes the image of a support, and answers the side of its normal.
int MoveSupport(QelSurface*& surface, QelSurLimits& limits, const QelMathTransformation& motion,
                QelTransfoManager& manager) {
  // A missing support counts as not turned, so that the caller can multiply its orientation by the
  // answer without a test.
  if (!surface) return 1;
  const QelMathTransformation2D* map = nullptr;
  QelSurface* image = nullptr;
  manager.ComputeUV(surface, image, map);
  // The limits are copied first because the result is written over the source. A null map means
  // that the parameters stayed the same.
  if (map && !limits.IsEmpty()) QelSurLimits(limits).ApplyTransformation2D(*map, limits);
  surface = image;
  return GetSideOfNormal(motion, map);
}

// Answers how parameters on the curve changed.
QelMathTransformation1D MoveSupport(QelCurve*& curve, QelCrvLimits& limits, QelTransfoManager& manager) {
  // Without a curve, or without a map, the answer is the default transformation, which callers
  // take as no change of parameters.
  if (!curve) return {};
  const QelMathTransformation1D* map = nullptr;
  QelCurve* image = nullptr;
  manager.ComputeW(curve, image, map);
  if (map && !limits.IsEmpty()) QelCrvLimits(limits).ApplyTransformation1D(*map, limits);
  curve = image;
  return map ? *map : QelMathTransformation1D();
}

// The first law starts from the parameters on the neutral curve, and the angle gets the sign.
void MoveLaws(QelSimpleDraftSurfaceCreationData& data, QelFunctionChange ofParams, double sign,
              QelTransfoManager& manager) {
  // With a mapping law, only that law sees the curve's parameters; the angle law reads the
  // mapping's results, which the motion leaves alone. For t' = 2t + 1 the mapping law follows
  // scale 2 and shift 1 and the angle law only the sign. Without a mapping law, the angle law
  // follows all of it.
  if (data.MappingLaw) {
    data.MappingLaw = QelLawKvo::Follow(data.MappingLaw, ofParams, manager);
    ofParams = {};
  }
  ofParams.factor = sign;
  data.AngleLaw = QelLawKvo::Follow(data.AngleLaw, ofParams, manager);
}

void MoveSimple(QelSimpleDraftSurfaceCreationData& data, const QelMathTransformation& motion,
                QelTransfoManager& manager) {
  const double factor = QelScaledParams(manager).GetParamFactor();
  data.Length1 *= factor;
  data.Length2 *= factor;
  QelFunctionChange ofParams;
  double sign = 1;
  if (data.NeutralCurve) {
    MoveSupport(data.NeutralCurve, data.NeutralLimits, manager).GetCoef(ofParams.scale, ofParams.shift);
  } else if (!data.NeutralLimits.IsEmpty()) {
    // With no neutral curve there is no map to apply, and the limits are scaled like the lengths:
    // a factor of 2 turns 3 to 7 into 6 to 14.
    const auto [low, high] = data.NeutralLimits.GetExtremities();
    data.NeutralLimits.SetExtremities(factor * low, factor * high, nullptr);
  }
  if (data.Profile) {
    // The support must be read before the next call replaces the profile by its image, because the
    // manager is asked for the image of the old support.
    const QelSurface* const support = static_cast<const QelPCurve*>(data.Profile)->GetSupport();
    QelCrvLimits none;
    MoveSupport(data.Profile, none, manager);
    QelSurface* image = nullptr;
    const QelMathTransformation2D* map = nullptr;
    manager.ComputeUV(support, image, map);
    // With a profile, a turned normal is answered by the orientation flag, and the angle keeps its
    // sign.
    if (GetSideOfNormal(motion, map) < 0) data.SurfaceOrientation = !data.SurfaceOrientation;
  } else if (motion.IsReflection() != (ofParams.scale < 0)) {
    // The lines lean to the side of T x d, where T runs along the curve.
    sign = -1;
  }
  // A mirror that keeps the direction of the neutral curve turns an angle of 5 into -5. If the
  // image of the curve also runs the other way, the two changes cancel and the angle stays 5. The
  // angle law gets the same sign, so that the number and the law agree.
  data.Angle *= sign;
  MoveLaws(data, ofParams, sign, manager);
  QelCrvLimits none;
  MoveSupport(data.EdgeCurve, none, manager);
}

void MoveContact(QelGeometry*& contact, QelTransfoManager& manager) {
  if (!contact) return;
  QelGeometry* image = nullptr;
  manager.Compute(contact, image);
  contact = image;
}

}  // namespace

void QelMoveDraftData(QelDraftSurfaceCreationData& data, const QelMathTransformation& motion,
                      QelTransfoManager& manager) {
  MoveDirection(data.Direction, motion);
  if (auto* const simple = dynamic_cast<QelSimpleDraftSurfaceCreationData*>(&data))
    MoveSimple(*simple, motion, manager);
  if (auto* const surfaces = dynamic_cast<QelDraftBothSidesSurfaceCreationData*>(&data)) {
    // Each orientation is relative to the normal of its support, so it changes sign exactly when
    // the image's normal lies on the other side.
    surfaces->Orientation1 *= MoveSupport(surfaces->Support1, surfaces->Support1Limits, motion, manager);
    surfaces->Orientation2 *= MoveSupport(surfaces->Support2, surfaces->Support2Limits, motion, manager);
    // The parting has no orientation of its own here, so the answer about its normal isn't used.
    MoveSupport(surfaces->Parting, surfaces->PartingLimits, motion, manager);
  }
  if (auto* const curves = dynamic_cast<QelDraftBothSidesNeutralNeutralSurfaceCreationData*>(&data)) {
    // The supports are curves here and have no normal to compare, so both orientations follow the
    // change that the manager gives for the motion as a whole.
    curves->Orientation1 *= manager.GetOrientationChange();
    curves->Orientation2 *= manager.GetOrientationChange();
    MoveSupport(curves->Support1, curves->Support1Limits, manager);
    MoveSupport(curves->Support2, curves->Support2Limits, manager);
    MoveSupport(curves->Parting, curves->PartingLimits, motion, manager);
  }
  // The members common to both forms with two sides are moved once, here, and must not be moved in
  // the branches above as well.
  if (auto* const sides = dynamic_cast<QelDraftTwoSidesCreationData*>(&data)) {
    MoveDirection(sides->Direction2, motion);
    // The loop goes over the addresses of the members, since each contact is replaced in the data
    // by its image.
    for (QelGeometry** const contact : {&sides->Contact1, &sides->Contact2, &sides->ContactParting})
      MoveContact(*contact, manager);
  }
}

// --- Comparison

namespace {

// Records don't hold the limits of supports: those of a loaded draft are unknown.
template <class Limits>
bool SameLimits(const Limits& first, const Limits& second, double tolerance, QelCompareResult& result) {
  // Empty limits match all others. Two drafts can therefore both equal a loaded one and still
  // differ from each other, so results can't be chained.
  return first.IsEmpty() || second.IsEmpty() || SameData(first, second, tolerance, result);
}

template <class Data>
bool SameSides(const Data& first, const Data& second, QelCompareContext& context, QelCompareResult& result) {
  const double tolerance = context.GetTolerance();
  // Limits, then contacts, then supports: the first difference ends the comparison, so the
  // geometry of the supports is looked at only when the rest agrees.
  return SameLimits(first.Support1Limits, second.Support1Limits, tolerance, result) &&
         SameLimits(first.Support2Limits, second.Support2Limits, tolerance, result) &&
         SameLimits(first.PartingLimits, second.PartingLimits, tolerance, result) &&
         CompareGeometricEntities(first.Contact1, second.Contact1, context, result) &&
         CompareGeometricEntities(first.Contact2, second.Contact2, context, result) &&
         CompareGeometricEntities(first.ContactParting, second.ContactParting, context, result) &&
         CompareGeometricEntities(first.Support1, second.Support1, context, result) &&
         CompareGeometricEntities(first.Support2, second.Support2, context, result) &&
         CompareGeometricEntities(first.Parting, second.Parting, context, result);
}

bool SameSimple(const QelSimpleDraftSurfaceCreationData& first,
                const QelSimpleDraftSurfaceCreationData& second, QelCompareContext& context,
                QelCompareResult& result) {
  const double tolerance = context.GetTolerance();
  // A flag has no tolerance, so it is compared exactly, and before any geometry.
  if (first.SurfaceOrientation != second.SurfaceOrientation) return result.SetOutcome(QelCompareDifferent);
  return SameData(first.AngleLaw, second.AngleLaw, tolerance, result) &&
         SameData(first.MappingLaw, second.MappingLaw, tolerance, result) &&
         CompareGeometricEntities(first.EdgeCurve, second.EdgeCurve, context, result) &&
         CompareGeometricEntities(first.Profile, second.Profile, context, result) &&
         CompareGeometricEntities(first.NeutralCurve, second.NeutralCurve, context, result);
}

// Motions keep no more of a direction than where it points.
bool SameDirection(const double (&first)[3], const double (&second)[3], double tolerance,
                   QelCompareResult& result) {
  // Works on normalized copies, so (0, 0, 2) and (0, 0, 5) are the same direction. A zero vector
  // stays zero and so isn't taken for a unit vector.
  QelMathVector directions[] = {{first[0], first[1], first[2]}, {second[0], second[1], second[2]}};
  for (QelMathVector& direction : directions) {
    if (direction.SquareNorm() > 0) direction.Normalize();
  }
  // Hands the three components over as an array, which needs them to lie one after the other in
  // QelMathVector.
  return SameData(&directions[0][0], &directions[1][0], 3, tolerance, result);
}

bool SameTwoSides(const QelDraftTwoSidesCreationData& first, const QelDraftTwoSidesCreationData& second,
                  double tolerance, QelCompareResult& result) {
  constexpr int kLastMixingFunction = 2;
  // A mixing function above the last known one gives an error and not a difference, even when both
  // sides have the same value.
  if (first.MixingFunction > kLastMixingFunction || second.MixingFunction > kLastMixingFunction)
    return result.SetOutcome(QelCompareError);
  const auto choices = [](const QelDraftTwoSidesCreationData& data) {
    return std::array<int, 5>{data.MixingFunction, data.DraftSide, data.ConstraintType, data.Orientation1,
                              data.Orientation2};
  };
  // These five are choices, not measures, so they must be equal exactly.
  if (choices(first) != choices(second)) return result.SetOutcome(QelCompareDifferent);
  return SameData(first.Beta, second.Beta, tolerance, result) &&
         SameData(first.SmoothParameter, second.SmoothParameter, tolerance, result) &&
         SameDirection(first.Direction2, second.Direction2, tolerance, result);
}

}  // namespace

bool SameData(const QelDraftSurfaceCreationData& first, const QelDraftSurfaceCreationData& second,
              QelCompareContext& context, QelCompareResult& result) {
  // The exact classes must agree, not just a common base. All casts of second below rest on this,
  // since only first is tested after it.
  if (typeid(first) != typeid(second)) return result.SetOutcome(QelCompareDifferent);
  const double tolerance = context.GetTolerance();
  if (!SameData(first.Angle, second.Angle, tolerance, result) ||
      !SameDirection(first.Direction, second.Direction, tolerance, result))
    return false;
  if (const auto* const simple = dynamic_cast<const QelSimpleDraftSurfaceCreationData*>(&first))
    return SameSimple(*simple, static_cast<const QelSimpleDraftSurfaceCreationData&>(second), context,
                      result);
  // Whatever isn't simple is taken to have two sides, without a test. A further class that doesn't
  // derive from QelDraftTwoSidesCreationData must be handled before this line.
  if (!SameTwoSides(static_cast<const QelDraftTwoSidesCreationData&>(first),
                    static_cast<const QelDraftTwoSidesCreationData&>(second), tolerance, result))
    return false;
  if (const auto* const surfaces = dynamic_cast<const QelDraftBothSidesSurfaceCreationData*>(&first))
    return SameSides(*surfaces, static_cast<const QelDraftBothSidesSurfaceCreationData&>(second), context,
                     result);
  using NeutralNeutral = QelDraftBothSidesNeutralNeutralSurfaceCreationData;
  // Only one class is left here, so the cast needs no test of its own.
  return SameSides(static_cast<const NeutralNeutral&>(first), static_cast<const NeutralNeutral&>(second),
                   context, result);
}

// --- Dump

void QelDumpDraftData(QelKvoOutput& output, const QelDraftTwoSidesCreationData& data) {
  const auto dumpVector = [&](const char* label, const double(&v)[3]) {
    output << label << "= ( " << v[0] << " , " << v[1] << " , " << v[2] << " )\n";
  };
  dumpVector(" Direction1\t", data.Direction);
  dumpVector(" Direction2\t", data.Direction2);
  // The value 1 is the driven case and all others are printed as fitted. Only the setting that
  // goes with the case is shown: the constraint type for the first, the smooth parameter for the
  // second.
  const bool isDriven = data.MixingFunction == 1;
  output << " Alpha\t\t= " << data.Angle << "\n"
         << " Beta\t\t= " << data.Beta << "\n"
         << " MixingFunction\t= " << (isDriven ? "Drinving-Driven" : "Fitted") << "\n";
  if (isDriven) {
    output << " ConstraintType\t= " << data.ConstraintType << "\n";
  } else {
    output << " SmoothParameter\t= " << data.SmoothParameter << "\n";
  }
  output << " DraftSide\t\t= " << data.DraftSide << "\n";

  // The labels rely on the order of the visit: the two supports and the parting must be its first
  // three links. Links after them are not printed.
  const char* const labels[] = {" Support 1\t= ", " Support 2\t= ", " Parting\t\t= "};
  const int orientations[] = {data.Orientation1, data.Orientation2};
  int k = 0;
  QelVisitDraftLinks(data, [&](const QelIKvoObject* link, const char*) {
    if (k < 3 && link) {
      output << labels[k] << link->IsA() << " " << link->GetTag();
      if (k < 2) output << " with orientation " << orientations[k];
      output << "\n";
    }
    // Missing links are counted too. If support 1 is null, support 2 still comes with k = 1 and
    // gets its own label and orientation.
    ++k;
  });
}
