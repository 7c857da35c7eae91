#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathVector.h"

class QelMathFunctionXY;
class QelSoftwareConfiguration;
class QelTolerance;

// The unit normal N = (Su x Sv) / |Su x Sv| of a surface and its derivatives. With the surface's three
// coordinate functions it also finds them where Su and Sv are parallel or vanish, as limits from the
// direction of the centre, a regular point inside. The functions are referred to.
//
// Each operation answers false, with N = (1, 0, 0) and no derivatives, when there is no normal.
class QEL_EXPORT QelMathNormal {
 public:
  explicit QelMathNormal(const QelTolerance&);
  QelMathNormal(const QelMathFunctionXY* X, const QelMathFunctionXY* Y, const QelMathFunctionXY* Z,
                double centreU, double centreV, const QelTolerance&, QelSoftwareConfiguration* = nullptr);

  // Evaluates a surface that isn't given by functions: S and its derivatives up to the order, in the order S
  // | Su, Sv | Suu, Suv, Svv | Suuu, Suuv, Suvv, Svvv.
  using Evaluator = void (*)(const void* surface, double u, double v, int order, QelMathVector* out);
  QelMathNormal(Evaluator evaluate, const void* surface, double centreU, double centreV, const QelTolerance&);

  // At an ordinary point, where Su and Sv span a plane: N | Nu, Nv | Nuu, Nuv, Nvv up to the order, from S
  // and its derivatives up to one order more, both as an evaluator writes them. Who knows the normal gives
  // it; on the other side of the surface it has other derivatives.
  static bool EvalRegular(const QelMathVector* S, int order, QelMathVector* out,
                          const QelMathVector* normal = nullptr);

  // Whether a derivative, times a range that the surface has in its direction, is rounding alone.
  static bool IsAtRest(const QelMathVector& way, const QelTolerance& tolerance);

  // The short forms take the surface's derivatives from the functions.
  bool EvalNormal(double u, double v, QelMathVector& N) const;
  bool EvalNormal(double u, double v, const QelMathVector& Su, const QelMathVector& Sv,
                  QelMathVector& N) const;
  bool EvalNormalAndDeriv(double u, double v, QelMathVector& N, QelMathVector& Nu, QelMathVector& Nv) const;
  bool EvalNormalAndDeriv(double u, double v, const QelMathVector& Su, const QelMathVector& Sv,
                          const QelMathVector& Suu, const QelMathVector& Suv, const QelMathVector& Svv,
                          QelMathVector& N, QelMathVector& Nu, QelMathVector& Nv) const;
  bool EvalNormalDerivAndSecondDeriv(double u, double v, QelMathVector& N, QelMathVector& Nu,
                                     QelMathVector& Nv, QelMathVector& Nuu, QelMathVector& Nuv,
                                     QelMathVector& Nvv) const;
  bool EvalNormalDerivAndSecondDeriv(double u, double v, const QelMathVector& Su, const QelMathVector& Sv,
                                     const QelMathVector& Suu, const QelMathVector& Suv,
                                     const QelMathVector& Svv, const QelMathVector& Suuu,
                                     const QelMathVector& Suuv, const QelMathVector& Suvv,
                                     const QelMathVector& Svvv, QelMathVector& N, QelMathVector& Nu,
                                     QelMathVector& Nv, QelMathVector& Nuu, QelMathVector& Nuv,
                                     QelMathVector& Nvv) const;

 private:
  struct Surface;  // a point's derivatives

  bool Eval(double u, double v, const Surface& S, int order, QelMathVector* out) const;
  bool EvalFetched(double u, double v, int order, QelMathVector* out) const;
  bool EvalLimit(double u, double v, int order, QelMathVector* out) const;
  bool IsAtRest(double u, double v, const Surface& S) const;
  void Fetch(double u, double v, int order, Surface& S) const;

  bool CanFetch() const { return _evaluate || (_x && _y && _z); }

  const QelMathFunctionXY *_x = nullptr, *_y = nullptr, *_z = nullptr;
  Evaluator _evaluate = nullptr;
  const void* _surface = nullptr;
  double _centreU = 0.0, _centreV = 0.0;
  const QelTolerance* _tolerance;
};
