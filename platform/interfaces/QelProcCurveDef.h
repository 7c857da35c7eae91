#pragma once

#include "platform/framework/QelKvoVirtual.h"
#include "platform/functions/QelCurveEquation.h"
#include "platform/interfaces/QelCurve.h"

class QelCrvEvalCommand;
class QelCrvParam;
class QelKvoStream;
class QelMathPoint;
class QelMathTransformation;
class QelMathTransformation1D;
class QelMathVector;

// The rule by which a QelProcCurve is computed from another curve: at each parameter from the other curve's
// point and derivatives there.
//
// A definition that is given to a curve belongs to it. It refers to the other curve, and the curve that owns
// the definition holds that one.
class QEL_EXPORT QelProcCurveDef : public QelKvoVirtual {
 public:
  virtual int GetType() const = 0;  // a QelProcCurveKind
  QelCurve* GetCurve() const { return _curve; }
  void SetCurve(QelCurve* curve) { _curve = curve; }
  virtual QelProcCurveDef* Duplicate() const = 0;  // on the same curve
  virtual bool IsFinite() const = 0;               // all its numbers are

  // Writes what the command asks for and skips null outputs.
  virtual void Eval(const QelCrvParam& param, const QelCrvEvalCommand& command, QelMathPoint* point,
                    QelMathVector* d1, QelMathVector* d2, QelMathVector* d3) const = 0;
  // The three coordinates over one arc, in its local parameter. They refer to the other curve's own
  // functions: it must be locked as long as they are used.
  virtual QelCurveEquation CreateLocalEquation(int arc) const = 0;

  // Makes the rule give the moved shape. The map takes an old parameter to that of the moved curve; null when
  // they stay.
  virtual void ApplyTransformation(const QelMathTransformation& transformation,
                                   const QelMathTransformation1D* map = nullptr) = 0;

  // The record: what the definition holds besides its type and the curve.
  virtual int IsStreamable(int version, unsigned char& exact) const;
  virtual void Stream(QelKvoStream& stream) const = 0;
  virtual void UnStream(QelKvoStream& stream) = 0;

 protected:
  explicit QelProcCurveDef(QelCurve* curve) : _curve(curve) {}

 private:
  QelCurve* _curve;
};
