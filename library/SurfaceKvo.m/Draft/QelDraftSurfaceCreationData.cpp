/*
 * Decides whether two sets of draft creation data describe the same draft within a tolerance. Each
 * derived class first asks the class below it, so a comparison starts at the root, whose test of
 * the dynamic types makes the later downcasts valid. Links, orientations and type codes must match
 * exactly, while directions, angles, lengths and limits go through a Comparison built for the
 * call. One tolerance bounds each number by itself, whether it's a length, an angle or a component
 * of a direction.
 */
#include "platform/interfaces/QelDraftSurfaceCreationData.h"

#include <algorithm>
#include <cmath>
#include <typeinfo>

namespace {

// Near-equality isn't transitive: with a tolerance of 0.1, 0 agrees with 0.08 and 0.08 with 0.16,
// but 0 doesn't agree with 0.16.
class Comparison {
 public:
  explicit Comparison(double tolerance) : _tolerance(tolerance) {}

  // The bound is included, and a NaN on either side gives false.
  bool Same(double a, double b) const { return std::abs(a - b) <= _tolerance; }
  bool Same(const double (&a)[3], const double (&b)[3]) const { return SameValues(a, b); }
  // Only the first argument gives the number of values, so the second must have at least as many.
  template <class Values>
  bool SameValues(const Values& a, const Values& b) const {
    return std::equal(std::begin(a), std::end(a), std::begin(b),
                      [this](double x, double y) { return Same(x, y); });
  }
  bool Same(const QelCrvLimits& a, const QelCrvLimits& b) const {
    // Two empty limits are equal and an empty one differs from one that isn't. This is settled
    // first, so the extremities of an empty range never enter the comparison.
    if (a.IsEmpty() || b.IsEmpty()) return a.IsEmpty() == b.IsEmpty();
    return SameValues(a.GetExtremities(), b.GetExtremities());
  }
  bool Same(const QelSurLimits& a, const QelSurLimits& b) const {
    if (a.IsEmpty() || b.IsEmpty()) return a.IsEmpty() == b.IsEmpty();
    return SameValues(a.GetExtremities(), b.GetExtremities());
  }

 private:
  double _tolerance;
};

// The other one is of the same class: the base has tested that.
template <class Data>
const Data& As(const QelDraftSurfaceCreationData& other) {
  return static_cast<const Data&>(other);
}

}  // namespace

QelDraftSurfaceCreationData::~QelDraftSurfaceCreationData() = default;

bool QelDraftSurfaceCreationData::IsEqualTo(const QelDraftSurfaceCreationData& other,
                                            double tolerance) const {
  const Comparison compare(tolerance);
  // The types are the dynamic ones, so an object of a derived class differs from one of its base
  // even when the shared fields agree. Surface is compared by identity: two surfaces of the same
  // shape are still different.
  return typeid(*this) == typeid(other) && DraftDataType == other.DraftDataType && Surface == other.Surface &&
         compare.Same(Direction, other.Direction) && compare.Same(Angle, other.Angle);
}

bool QelSimpleDraftSurfaceCreationData::IsEqualTo(const QelDraftSurfaceCreationData& other,
                                                  double tolerance) const {
  if (!QelDraftSurfaceCreationData::IsEqualTo(other, tolerance)) return false;
  const auto& o = As<QelSimpleDraftSurfaceCreationData>(other);
  const Comparison compare(tolerance);
  return NeutralCurve == o.NeutralCurve && EdgeCurve == o.EdgeCurve && Profile == o.Profile &&
         AngleLaw == o.AngleLaw && MappingLaw == o.MappingLaw && SurfaceOrientation == o.SurfaceOrientation &&
         compare.Same(Length1, o.Length1) && compare.Same(Length2, o.Length2) &&
         compare.Same(NeutralLimits, o.NeutralLimits);
}

bool QelDraftTwoSidesCreationData::IsEqualTo(const QelDraftSurfaceCreationData& other,
                                             double tolerance) const {
  if (!QelDraftSurfaceCreationData::IsEqualTo(other, tolerance)) return false;
  const auto& o = As<QelDraftTwoSidesCreationData>(other);
  const Comparison compare(tolerance);
  return Contact1 == o.Contact1 && Contact2 == o.Contact2 && ContactParting == o.ContactParting &&
         Orientation1 == o.Orientation1 && Orientation2 == o.Orientation2 &&
         MixingFunction == o.MixingFunction && ConstraintType == o.ConstraintType &&
         DraftSide == o.DraftSide && compare.Same(Direction2, o.Direction2) && compare.Same(Beta, o.Beta) &&
         compare.Same(SmoothParameter, o.SmoothParameter);
}

bool QelDraftBothSidesSurfaceCreationData::IsEqualTo(const QelDraftSurfaceCreationData& other,
                                                     double tolerance) const {
  if (!QelDraftTwoSidesCreationData::IsEqualTo(other, tolerance)) return false;
  const auto& o = As<QelDraftBothSidesSurfaceCreationData>(other);
  const Comparison compare(tolerance);
  return Support1 == o.Support1 && Support2 == o.Support2 && Parting == o.Parting &&
         compare.Same(Support1Limits, o.Support1Limits) && compare.Same(Support2Limits, o.Support2Limits) &&
         compare.Same(PartingLimits, o.PartingLimits);
}

// It compares the same fields as its sibling above, yet the two never equal each other, because
// the root has already compared their types.
bool QelDraftBothSidesNeutralNeutralSurfaceCreationData::IsEqualTo(const QelDraftSurfaceCreationData& other,
                                                                   double tolerance) const {
  if (!QelDraftTwoSidesCreationData::IsEqualTo(other, tolerance)) return false;
  const auto& o = As<QelDraftBothSidesNeutralNeutralSurfaceCreationData>(other);
  const Comparison compare(tolerance);
  return Support1 == o.Support1 && Support2 == o.Support2 && Parting == o.Parting &&
         compare.Same(Support1Limits, o.Support1Limits) && compare.Same(Support2Limits, o.Support2Limits) &&
         compare.Same(PartingLimits, o.PartingLimits);
}
