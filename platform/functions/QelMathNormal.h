#pragma once

#include <cmath>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathVector.h"

class QelMathFunctionXY;
class QelSoftwareConfiguration;
class QelTolerance;

// The unit normal N = (Su x Sv) / |Su x Sv| of a patch and its derivatives. Who gives the patch itself, and
// not only derivatives, also gets them where Su and Sv are parallel or vanish, and next to such places, where
// they are mostly rounding: as limits along the patch, seen from the side of its centre. The patch is
// referred to.
//
// Each operation answers false, with N = (1, 0, 0) and no derivatives, when there is no normal.
class QEL_EXPORT QelMathNormal {
 public:
  // A place inside the patch, and how far this goes on around it, or about: between knots, parameters start
  // at 0. The very middle is a bad one: symmetric patches can be singular there.
  struct Centre {
    double u, v;
    double reachU = std::abs(u), reachV = std::abs(v);
  };

  explicit QelMathNormal(const QelTolerance&);
  // The configuration is accepted, without effect: the newest behaviour always holds.
  QelMathNormal(const QelMathFunctionXY* X, const QelMathFunctionXY* Y, const QelMathFunctionXY* Z,
                double centreU, double centreV, const QelTolerance&, QelSoftwareConfiguration* = nullptr);

  // Evaluates a surface that isn't given by functions: S and its derivatives up to the order, in the order S
  // | Su, Sv | Suu, Suv, Svv | Suuu, Suuv, Suvv, Svvv.
  using Evaluator = void (*)(const void* surface, double u, double v, int order, QelMathVector* out);
  QelMathNormal(Evaluator evaluate, const void* surface, const Centre&, const QelTolerance&);

  // At an ordinary point, where Su and Sv span a plane: N | Nu, Nv | Nuu, Nuv, Nvv up to the order, from S
  // and its derivatives up to one order more, both as an evaluator writes them. Who knows the normal gives
  // it; on the other side of the surface it has other derivatives. Elsewhere false, and nothing is written.
  static bool EvalRegular(const QelMathVector* S, int order, QelMathVector* out,
                          const QelMathVector* normal = nullptr);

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
  class Limit;

  bool Eval(double u, double v, const Surface& S, int order, QelMathVector* out) const;
  bool EvalFetched(double u, double v, int order, QelMathVector* out) const;
  bool EvalLimit(double u, double v, int order, QelMathVector* out) const;
  bool IsRoughTip(double u, double v, double width, const QelMathVector& N) const;
  double GetSquareWidth(double u, double v, const QelMathVector& Su, const QelMathVector& Sv) const;
  void Fetch(double u, double v, int order, Surface& S) const;

  bool CanFetch() const { return _evaluate || (_x && _y && _z); }

  const QelMathFunctionXY *_x = nullptr, *_y = nullptr, *_z = nullptr;
  Evaluator _evaluate = nullptr;
  const void* _surface = nullptr;
  Centre _centre{};
  const QelTolerance* _tolerance;
};
