#pragma once

#include "platform/interfaces/QelProcCurveDef.h"

class QelKvoStreamImpl;
class QelProfileOffset;

// What the two offsets of profiles have in common: the distance, with a sign, and the range of the profile
// that the surface uses, which doesn't limit the offset.
class QEL_EXPORT QelProcOffsetProfileDef : public QelProcCurveDef {
 public:
  double GetOffsetRadius() const { return _radius; }
  double GetUMin() const { return _uMin; }
  double GetUMax() const { return _uMax; }

  // Where the profile has no normal, because it runs along the direction, internal error QelErrorNotPossible.
  // The third derivative needs the profile's fourth, which is a one-sided difference.
  void Eval(const QelCrvParam& param, const QelCrvEvalCommand& command, QelMathPoint* point,
            QelMathVector* d1, QelMathVector* d2, QelMathVector* d3) const final;
  bool IsFinite() const final;
  QelCurveEquation CreateLocalEquation(int arc) const final;
  // Only similitudes: the affine image of an offset is none.
  void ApplyTransformation(const QelMathTransformation& transformation,
                           const QelMathTransformation1D* map = nullptr) final;

 protected:
  QelProcOffsetProfileDef(QelCurve* curve, double radius, double uMin, double uMax)
      : QelProcCurveDef(curve), _radius(radius), _uMin(uMin), _uMax(uMax) {}

  void SetOffsetRadius(double radius) { _radius = radius; }
  virtual const char* GetName() const = 0;
  // Completes the formula, which has the radius.
  virtual void GetRule(QelProfileOffset& offset) const = 0;
  // Answers whether the normal changes its side in a mirror.
  virtual bool MoveRule(const QelMathTransformation& transformation, double ratio) = 0;

  // The head of both records.
  void WriteCommon(QelKvoStreamImpl& out) const;
  void ReadCommon(QelKvoStreamImpl& in);

 private:
  double _radius;
  double _uMin;
  double _uMax;
};
