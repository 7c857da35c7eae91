#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMath3x3Matrix.h"
#include "platform/mathematics/QelMathDeformationKind.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathSystem.h"
#include "platform/mathematics/QelMathTransformation.h"

class QelMathStream;

// A map of space F = L * D * R: a deformation D between two affine maps, which are the identity at start.
//
// Angles that the deformation takes by an arc tangent lie in (limit - 2 pi, limit]. An evaluation handed the
// limit 0.0 uses the transformation's own, which is pi at start.
class QEL_EXPORT QelMathNonLinearTransformation : public QelMathSystem {
 public:
  virtual int GetKind() const;  // a QelMathDeformationKind
  virtual const char* IsA() const = 0;
  virtual QelMathNonLinearTransformation* Duplicate() const = 0;

  void Eval(const QelMathPoint& in, QelMathPoint& out, double arctanLimit) const;
  // Row k holds the derivatives of the output's coordinate k.
  void EvalJacobian(const QelMathPoint& p, QelMath3x3Matrix& j) const;
  // Holds one coordinate of the images of all points of a box.
  QelMathInterval Eval(int coordinate, const QelMathInterval& x, const QelMathInterval& y,
                       const QelMathInterval& z, double arctanLimit) const;

  virtual int GetNumberOfCoefficients() const = 0;
  virtual void GetCoefficients(double* coefficients) const = 0;
  double GetArctanLimit() const { return _arctanLimit; }
  void SetArctanLimit(double limit) { _arctanLimit = limit; }

  // Never null.
  QelMathTransformation* GetLeftTransformation() { return &_left; }
  QelMathTransformation* GetRightTransformation() { return &_right; }
  const QelMathTransformation* GetLeftTransformation() const { return &_left; }
  const QelMathTransformation* GetRightTransformation() const { return &_right; }
  void ComposeLeft(const QelMathTransformation& a) { _left = a * _left; }     // F becomes A * F
  void ComposeRight(const QelMathTransformation& a) { _right = _right * a; }  // F becomes F * A

  int IsStreamable(int version, unsigned char& exact) const;
  static void Stream(QelMathStream& stream, const QelMathNonLinearTransformation* transformation,
                     const char* label);
  // Makes a new one.
  static void UnStream(QelMathStream& stream, QelMathNonLinearTransformation*& transformation,
                       const QelTolerance& tolerance, const char* label);

 protected:
  using QelMathSystem::QelMathSystem;

  // The deformation D alone.
  virtual QelMathPoint Deform(const QelMathPoint& p, double arctanLimit) const = 0;
  virtual QelMath3x3Matrix DeformJacobian(const QelMathPoint& p) const = 0;
  virtual void Deform(const QelMathInterval in[3], QelMathInterval out[3], double arctanLimit) const = 0;

 private:
  double GetLimit(double given) const { return given == 0.0 ? _arctanLimit : given; }

  QelMathTransformation _left, _right;
  double _arctanLimit = QelPI;
};
