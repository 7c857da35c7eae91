#pragma once

#include <cstddef>
#include <span>
#include <vector>

#include "library/SurfaceKvo.m/Surfaces/QelSurfaceEquation.h"
#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelMathVector.h"

class QelKvoStreamImpl;
class QelMathBox;
struct QelParamData;

// One patch of a B-spline surface, rational or not, in its local parameters u and v:
//   S(u, v) = O + N(u, v) / W(u, v),
// N the sum of the weighted poles w (P - O) and W that of the weights; W is 1 when the surface isn't
// rational. Near the origin O, which is one of the poles, the numbers keep their digits.
//
// Evaluated are sums of powers about the middle of the patch. They lose digits as the degrees add up, so that
// patches of high degrees are evaluated from their Bezier poles.
//
// A finished patch never changes: threads share it. Evaluating allocates nothing.
class QEL_EXPORT QelNurbsPatch {
 public:
  struct Form {
    int degreeU, degreeV;
    double lengthU, lengthV;
    bool isRational;
    QelMathVector origin;

    bool HasPowers() const { return degreeU + degreeV <= kMostPowers; }
  };
  // The patch alone, as a Bezier surface: pole (i, j) with its w (P - O) and w stands at
  // 4 * (j * (degreeU + 1) + i). In the same order, what is evaluated: the factors of the powers about the
  // middle, or the Bezier poles where the form has none.
  QelNurbsPatch(const Form& form, const std::vector<double>& bezier, const std::vector<double>& values);

  // S | Su, Sv | Suu, Suv, Svv | Suuu, Suuv, Suvv, Svvv up to an order of 0 to 3.
  void Eval(double u, double v, int order, QelMathVector* out) const;
  // The same for several v, one after the other.
  void EvalRow(double u, std::span<const QelParamData> v, int order, QelMathVector* out) const;

  // The coordinates as functions of u and v: polynomials, or O plus fractions with a common denominator.
  // Those of high degrees are made of pieces, on which sums of powers keep their digits.
  QelSurfaceEquation CreateFunctions(const QelTolerance& tolerance) const;
  // The box of the Bezier poles. It holds the patch while their weights are positive; false when one isn't.
  bool GetHull(QelMathBox& box) const;

  // Whether both are evaluated alike, bit for bit.
  bool IsSame(const QelNurbsPatch& other) const;
  // All but whether it's rational.
  void Exchange(QelKvoStreamImpl& record);

  std::size_t GetDynamicMemoryBytes() const { return _values.capacity() * sizeof(double); }

 private:
  static constexpr int kMostPowers = 12;  // degrees that may add up in a sum of powers

  bool HasPowers() const { return _form.HasPowers(); }
  std::size_t GetCount() const {
    return (static_cast<std::size_t>(_form.degreeU) + 1) * (static_cast<std::size_t>(_form.degreeV) + 1);
  }

  template <int Order>
  void EvalOrders(double u, double v, QelMathVector* out) const;
  template <int Order>
  void EvalRowOrders(double u, std::span<const QelParamData> v, QelMathVector* out) const;
  template <int Order, int DegreeV>
  void EvalRowOfDegree(double u, std::span<const QelParamData> v, QelMathVector* out) const;
  template <int Order, class Values>
  void Finish(const Values& values, QelMathVector* out) const;

  std::vector<double> MakePowers(std::size_t c, double middleU, double middleV) const;
  QelSurfaceEquation CreatePiece(std::vector<double> (&powers)[4], double lengthU, double lengthV,
                                 const QelTolerance& tolerance) const;

  Form _form;
  QelMathVector _low, _high;  // of the Bezier poles
  QelMathInterval _weights{1, 1};
  // Three coordinates and the weight for each (i, j), at 4 * (i * (degreeV + 1) + j): factors of u^i v^j,
  // with u and v from the middle, or Bezier poles.
  std::vector<double> _values;
};
