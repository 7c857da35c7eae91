#pragma once

#include <cstdint>

#include "platform/functions/QelMathFunctionGeneral.h"
#include "platform/mathematics/QelMathInterval.h"

class QelMathAttrList;
class QelMathAttrScaleOption;
class QelMathFunctionX;
class QelMathFunctionXY;
class QelMathSetOfPointsND;
class QelSoftwareConfiguration;

// Bits 12, 13 and 15 select the evaluations that give all third derivatives in one call.
QEL_EXPORT extern const std::uint32_t _QelNewThirdDeriv;

// A real function f(x, y), such as one coordinate of a surface patch over the patch's local parameters.
//
// Masks of QelMathEvalOption choose what an evaluation writes, up to the second derivatives. Outputs that are
// not asked for stay untouched and may be null; other bits are ignored.
//
// A function made from others refers to them, also in closed form unless it is a polynomial: it is valid
// while they live, and never touches them when it is deleted. Copies made by DeepDuplicate and functions read
// from a stream own what they need. Evaluation neither allocates nor throws. What a function lacks makes it
// answer QelMathInfinite, or the whole line for an interval.
//
// Configurations are accepted, without effect: the newest behaviour always holds.
class QEL_EXPORT QelMathFunctionXY : public QelMathFunctionGeneral {
 public:
  const char* IsA() const override;
  bool IsAKindOf(const char* name) const override;
  int GetNumberOfVariables() const override { return 2; }

  // At a point.
  virtual double Eval(double x, double y) const = 0;
  virtual void Eval(double x, double y, int mask, double* f, double* fx, double* fy, double* fxx, double* fxy,
                    double* fyy) const;
  virtual double EvalFirstDerivX(double x, double y) const = 0;
  virtual double EvalFirstDerivY(double x, double y) const = 0;
  virtual double EvalSecondDerivX2(double x, double y) const = 0;
  virtual double EvalSecondDerivXY(double x, double y) const = 0;
  virtual double EvalSecondDerivY2(double x, double y) const = 0;
  virtual double EvalThirdDerivX3(double x, double y) const = 0;
  virtual double EvalThirdDerivX2Y(double x, double y) const = 0;
  virtual double EvalThirdDerivXY2(double x, double y) const = 0;
  virtual double EvalThirdDerivY3(double x, double y) const = 0;
  virtual void EvalAllThirdDerivs(double x, double y, double* fxxx, double* fxxy, double* fxyy,
                                  double* fyyy) const;
  virtual void EvalUpToThirdDeriv(double x, double y, double* f, double* fx, double* fy, double* fxx,
                                  double* fxy, double* fyy, double* fxxx, double* fxxy, double* fxyy,
                                  double* fyyy) const;
  // Everything up to the order (0 to 3) in one pass: f | fx, fy | fxx, fxy, fyy | fxxx, fxxy, fxyy, fyyy.
  // Functions made from others call this one.
  virtual void EvalOrders(double x, double y, int order, double* out) const;
  static constexpr int NumberOfOrders(int order) { return (order + 1) * (order + 2) / 2; }

  // On a grid: result (i, j) stands at i * (number of y values) + j. The first form takes counts[0] by
  // counts[1] points at equal steps over the box, its sides included.
  virtual void Eval(const QelMathIntervalND& box, const int* counts, int mask, double* f, double* fx,
                    double* fy, double* fxx, double* fxy, double* fyy) const;
  virtual void EvalGrid(int nX, const double* xs, int nY, const double* ys, int mask, double* f, double* fx,
                        double* fy) const;

  // Over a box: an interval that holds every value there.
  virtual QelMathInterval Eval(const QelMathInterval& x, const QelMathInterval& y,
                               const QelTolerance&) const = 0;
  virtual void Eval(const QelMathInterval& x, const QelMathInterval& y, int mask, QelMathInterval* f,
                    QelMathInterval* fx, QelMathInterval* fy, QelMathInterval* fxx, QelMathInterval* fxy,
                    QelMathInterval* fyy, const QelTolerance&) const;
  virtual QelMathInterval EvalFirstDerivX(const QelMathInterval& x, const QelMathInterval& y) const = 0;
  virtual QelMathInterval EvalFirstDerivY(const QelMathInterval& x, const QelMathInterval& y) const = 0;
  virtual QelMathInterval EvalSecondDerivX2(const QelMathInterval& x, const QelMathInterval& y) const = 0;
  virtual QelMathInterval EvalSecondDerivXY(const QelMathInterval& x, const QelMathInterval& y) const = 0;
  virtual QelMathInterval EvalSecondDerivY2(const QelMathInterval& x, const QelMathInterval& y) const = 0;
  // The derivative of these orders in x and in y; the whole line for those that a class does not offer.
  virtual QelMathInterval EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                                       int orderY) const;

  // The range over a box. It holds every value and exceeds the true range at each end by at most
  // 0.01 * resolution * scale^F + 1e-12 * max |f|, F being the scale option's power of the values (1
  // without), or by more where the search would take long. Of a function that is no polynomial or fraction of
  // such it can miss a bump narrower than a tenth of the box. The ends of a range may come in any order.
  QelMathInterval ComputeOptimalImage(const QelMathInterval& x, const QelMathInterval& y, const QelTolerance&,
                                      const QelMathAttrScaleOption* scale) const;
  // The same from a known enclosure, by subdivision of the box; never wider than that enclosure.
  virtual QelMathInterval RComputeOptimalImage(const QelMathInterval& x, const QelMathInterval& y,
                                               const QelMathInterval& start, const QelTolerance&,
                                               const QelMathAttrScaleOption* scale) const;
  // The range of a polynomial through samples, widened by what the polynomial may miss. False when that is
  // more than the precision of an optimal image; the image is then unchanged.
  bool ComputeImageByChebyshev(const QelMathInterval& x, const QelMathInterval& y, QelMathInterval& image,
                               const QelTolerance&, const QelMathAttrScaleOption* scale = nullptr) const;

  // Local extremes over the closed box, the lowest (highest) point first, as far as 17 x 17 samples show
  // them; 0, or 8 and no point for an empty box or values that are no numbers.
  virtual int Minimize(const QelMathIntervalND& box, QelMathSetOfPointsND& points, const QelMathAttrList*,
                       QelSoftwareConfiguration* = nullptr) const;
  virtual int Maximize(const QelMathIntervalND& box, QelMathSetOfPointsND& points, const QelMathAttrList*,
                       QelSoftwareConfiguration* = nullptr) const;

  // Derived functions: new ones, the caller's.
  virtual QelMathFunctionXY* CreateDerivX() const;
  virtual QelMathFunctionXY* CreateDerivY() const;
  virtual QelMathFunctionX* CreateIsoparX(double x) const;  // y -> f(x, y)
  virtual QelMathFunctionX* CreateIsoparY(double y) const;  // x -> f(x, y)
  virtual QelMathFunctionX* CreateCompositionX(const QelMathFunctionX* u, const QelMathFunctionX* v) const;

  // Duplicate shares the components; the deep copies own copies of them. A null tolerance keeps the
  // function's.
  virtual QelMathFunctionXY* Duplicate() const;
  virtual QelMathFunctionXY* DeepDuplicate() const;
  virtual QelMathFunctionXY* DeepDuplicateWithTol(const QelTolerance*) const;

  // The sum of coefficient * function, plus the constant, in closed form; null when there is none.
  virtual QelMathFunctionXY* FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                               const double* coefficients, double constant) const;
  // The same in any case: a closed form, else a function that refers to the given ones. Null after a null
  // report when n < 1 or a function is missing.
  static QelMathFunctionXY* CreateCombination(int n, const QelMathFunctionXY* const* functions,
                                              const double* coefficients, double constant = 0.0);

 protected:
  QelMathFunctionXY() = default;
  QelMathFunctionXY(const QelMathFunctionXY&) = default;

  // The optimal image for ranges in order. A class overrides it where it knows more than its interval values.
  virtual QelMathInterval ComputeImage(const QelMathInterval& x, const QelMathInterval& y,
                                       const QelTolerance&, const QelMathAttrScaleOption* scale) const;
  // The function's own tolerance, else the default one.
  const QelTolerance& GetWorkingTolerance() const;
};

// The function's optimal image; the whole line after a null report without function. The flag and the
// configuration are accepted, without effect: the newest behaviour always holds.
QEL_EXPORT QelMathInterval ComputeOptimalImageFunctionXY(const QelMathFunctionXY* function,
                                                         const QelMathInterval& x, const QelMathInterval& y,
                                                         const QelTolerance&,
                                                         const QelMathAttrScaleOption* scale = nullptr,
                                                         int flag = 0, QelSoftwareConfiguration* = nullptr);
