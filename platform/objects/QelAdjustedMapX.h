#pragma once

#include "platform/objects/QelMapX.h"

// A linear map given by two corresponding ranges, with other ranges in use.
class QEL_EXPORT QelAdjustedMapX : public QelMapX {
 public:
  // Start and end of the mapping on the reference curve and on the curve, then of the ranges in use.
  struct Bounds {
    double RefMappingStart, RefMappingEnd, CrvMappingStart, CrvMappingEnd;
    double RefStart, RefEnd, CrvStart, CrvEnd;
  };

  // Mapping ranges without length, or bounds that aren't finite, are input error QelErrorNotOfEdge.
  QelAdjustedMapX(const QelCurve* reference, const QelCurve* curve, double gap, const Bounds& bounds);

  bool IsATypeOf(short) const override { return false; }
  bool IsAdjustedMapXType() const override { return true; }
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }
  short GetOrientation() const override;
  double GetRefMappingStart() const { return _bounds.RefMappingStart; }
  double GetRefMappingEnd() const { return _bounds.RefMappingEnd; }
  double GetCrvMappingStart() const { return _bounds.CrvMappingStart; }
  double GetCrvMappingEnd() const { return _bounds.CrvMappingEnd; }
  double GetRefStart() const { return _bounds.RefStart; }
  double GetRefEnd() const { return _bounds.RefEnd; }
  double GetCrvStart() const { return _bounds.CrvStart; }
  double GetCrvEnd() const { return _bounds.CrvEnd; }
  void GetMappingLimits(const QelCurve* side, double& start, double& end) const override;

  QelMapX* Duplicate() const override { return new QelAdjustedMapX(*this); }
  void Invert() override;
  void Dump(QelKvoOutput& output) const override;

 protected:
  double MapToCurve(double reference) const override;
  double MapToReference(double curve) const override;
  void SetRange(bool onReference, const QelMathInterval& range) override;
  bool GetAffineMap(double& scale, double& shift) const override;
  void ChangeParameter(bool onReference, double factor, double offset) override;

 private:
  Bounds _bounds;  // as given: a start can lie above its end
};
