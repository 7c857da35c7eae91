/*
 * Relates the parameters of two curves through a single function that the map owns. MapToCurve is
 * a plain evaluation of it, while MapToReference has to answer the parameter at which the function
 * takes a given value, which is unique only because the function runs one way. Both work on the
 * same function, so whatever changes a parameter has to keep it and the stored interval in step.
 */
#pragma once

#include <memory>

#include "platform/functions/QelMathFunctionX.h"
#include "platform/objects/QelIdentityMapX.h"

// curve = f(reference), f running one way over the reference curve's limits given at creation.
class QEL_EXPORT QelMathFunctionMapX : public QelIdentityMapX {
 public:
  // Takes the function over.
  QelMathFunctionMapX(const QelCurve* reference, const QelCrvLimits& limits, const QelCurve* curve,
                      const QelCrvLimits& curveLimits, double gap, QelMathFunctionX* function);

  short GetType() const override { return QelMathFunctionMapXType; }
  bool IsATypeOf(short type) const override {
    return type == QelMathFunctionMapXType || QelIdentityMapX::IsATypeOf(type);
  }
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }
  std::size_t GetDynamicMemoryBytes() const override;
  short GetOrientation() const override;
  const QelMathFunctionX* GetFunction() const { return _function.get(); }
  void GetMappingLimits(const QelCurve* side, double& start, double& end) const override;

  QelMapX* Duplicate() const override { return new QelMathFunctionMapX(*this); }
  void Invert() override;
  QelMapX* Simplify() override { return this; }
  QelMathFunctionX* CreateFunctionX(short way, unsigned char flag, const double* domain) const override;
  int IsStreamable(int version, unsigned char& exact) const override;
  void Dump(QelKvoOutput& output) const override;

 protected:
  // Has to be written by hand: the unique_ptr member deletes the implicit copy constructor, and
  // Duplicate needs one.
  QelMathFunctionMapX(const QelMathFunctionMapX& other);

  double MapToCurve(double reference) const override { return _function->Eval(reference); }
  double MapToReference(double curve) const override;
  // Both numbers stay unwritten, so callers must look at the answer first.
  bool GetAffineMap(double&, double&) const override { return false; }
  void ChangeParameter(bool onReference, double factor, double offset) override;

 private:
  std::unique_ptr<QelMathFunctionX> _function;
  QelMathInterval _domain;
};
