#pragma once

#include <vector>

#include "platform/objects/QelIdentityMapX.h"

class QelMathSetOfPointsND;

// Couples of corresponding parameters, joined linearly; the end segments go on. Where one side stays
// constant, the first of its couples counts.
class QEL_EXPORT QelSetOfPointsMapX : public QelIdentityMapX {
 public:
  // Couples (reference, curve), or (curve, reference) when `direct` is 0, in any order. Couples that repeat
  // another or run against the direction from first to last are left out; fewer than two left: input error
  // QelErrorOnePoint. When all limits are 0, the ends of the couples take their place.
  QelSetOfPointsMapX(const QelCurve* reference, const QelCrvLimits& limits, const QelCurve* curve,
                     const QelCrvLimits& curveLimits, double gap, const QelMathSetOfPointsND* couples,
                     short direct);
  QelSetOfPointsMapX(const QelCurve* reference, double low, double high, const QelCurve* curve,
                     double curveLow, double curveHigh, double gap, const QelMathSetOfPointsND* couples,
                     short direct);

  short GetType() const override { return QelSetOfPointsMapXType; }
  bool IsATypeOf(short type) const override {
    return type == QelSetOfPointsMapXType || QelIdentityMapX::IsATypeOf(type);
  }
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }
  std::size_t GetDynamicMemoryBytes() const override;
  short GetOrientation() const override { return _onCurve.back() < _onCurve.front() ? -1 : 1; }
  int GetNbPoints() const { return static_cast<int>(_onReference.size()); }
  void GetCouple(int i, double& onReference, double& onCurve) const;  // from 0, by growing reference value
  short GetOriginAllocation() const { return 0; }
  void GetMappingLimits(const QelCurve* side, double& start, double& end) const override;

  QelMapX* Duplicate() const override { return new QelSetOfPointsMapX(*this); }
  void Invert() override;
  QelMapX* Simplify() override;
  QelMathFunctionX* CreateFunctionX(short way, unsigned char flag, const double* domain) const override;
  void Dump(QelKvoOutput& output) const override;

 protected:
  double MapToCurve(double reference) const override;
  double MapToReference(double curve) const override;
  bool GetAffineMap(double&, double&) const override { return false; }
  void AddCouples(std::vector<double>& couples) const override;
  void ChangeParameter(bool onReference, double factor, double offset) override;

 private:
  void SortByReference();

  std::vector<double> _onReference;  // never falling
  std::vector<double> _onCurve;      // running one way
};
