#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathDeformationKind.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelMathPlaneMapValue.h"
#include "platform/mathematics/QelMathPoint2D.h"
#include "platform/mathematics/QelMathSystem.h"
#include "platform/mathematics/QelMathTransformation2D.h"

class QelMathStream;

// A map of the plane, or of a surface's parameters, F = L * D * R: a deformation D between two affine maps,
// which are the identity at start.
class QEL_EXPORT QelMathNonLinearTransformation2D : public QelMathSystem {
 public:
  virtual int GetKind() const;  // a QelMathDeformationKind
  virtual const char* IsA() const = 0;
  virtual QelMathNonLinearTransformation2D* Duplicate() const = 0;

  // One coordinate of the image, 0 or 1, with its partial derivatives. The mask is 1 for the value, 3 for
  // first derivatives too, 7 for all. Only what it asks for is written.
  void Eval(int coordinate, double u, double v, int mask, double& f, double& fu, double& fv, double& fuu,
            double& fuv, double& fvv) const;
  // Holds one coordinate of the images of all points of a box.
  QelMathInterval Eval(int coordinate, const QelMathInterval& u, const QelMathInterval& v) const;
  // The same for its partial derivatives.
  void EvalSlopes(int coordinate, const QelMathInterval& u, const QelMathInterval& v, QelMathInterval& fu,
                  QelMathInterval& fv) const;

  virtual int GetNumberOfCoefficients() const = 0;
  virtual void GetCoefficients(double* coefficients) const = 0;

  // Never null.
  QelMathTransformation2D* GetLeftTransformation() { return &_left; }
  QelMathTransformation2D* GetRightTransformation() { return &_right; }
  const QelMathTransformation2D* GetLeftTransformation() const { return &_left; }
  const QelMathTransformation2D* GetRightTransformation() const { return &_right; }
  void ComposeLeft(const QelMathTransformation2D& a) { _left = a * _left; }     // F becomes A * F
  void ComposeRight(const QelMathTransformation2D& a) { _right = _right * a; }  // F becomes F * A

  int IsStreamable(int version, unsigned char& exact) const;
  static void Stream(QelMathStream& stream, const QelMathNonLinearTransformation2D* transformation,
                     const char* label);
  // Makes a new one.
  static void UnStream(QelMathStream& stream, QelMathNonLinearTransformation2D*& transformation,
                       const QelTolerance& tolerance, const char* label);

 protected:
  using QelMathSystem::QelMathSystem;

  // The deformation D alone, up to the derivatives of an order from 0 to 2.
  virtual QelMathPlaneMapValue Deform(const QelMathPoint2D& p, int order) const = 0;
  virtual void Deform(const QelMathInterval in[2], QelMathInterval out[2]) const = 0;
  virtual void DeformSlopes(const QelMathInterval in[2], QelMathInterval out[2][2]) const = 0;

 private:
  QelMathTransformation2D _left, _right;
};
