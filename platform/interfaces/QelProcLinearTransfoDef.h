#pragma once

#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelProcCurveDef.h"
#include "platform/mathematics/QelMathTransformation.h"

// The image of a curve under an affine map: P(t) = T * C(t).
//
// With this definition a curve can follow motions that its own class can't, such as a helix a shear.
class QEL_EXPORT QelProcLinearTransfoDef final : public QelProcCurveDef {
 public:
  explicit QelProcLinearTransfoDef(QelCurve* curve, const QelMathTransformation& transformation = {})
      : QelProcCurveDef(curve), _transfo(transformation) {}

  int GetType() const override { return QelProcCurveLinearTransfo; }
  const QelMathTransformation& GetTransfo() const { return _transfo; }
  void SetTransfo(const QelMathTransformation& transformation) { _transfo = transformation; }
  QelProcLinearTransfoDef* Duplicate() const override { return new QelProcLinearTransfoDef(*this); }

  void Eval(const QelCrvParam& param, const QelCrvEvalCommand& command, QelMathPoint* point,
            QelMathVector* d1, QelMathVector* d2, QelMathVector* d3) const override;
  bool IsFinite() const override;
  QelCurveEquation CreateLocalEquation(int arc) const override;
  // Any transformation. The other curve stays where it is.
  void ApplyTransformation(const QelMathTransformation& transformation,
                           const QelMathTransformation1D* map = nullptr) override;

  void Stream(QelKvoStream& stream) const override;
  void UnStream(QelKvoStream& stream) override;
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }

 private:
  QelMathTransformation _transfo;
};
