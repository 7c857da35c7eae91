/*
 * Compares the many ways to evaluate one function of two variables with each other, taking
 * EvalOrders as the reference. CheckFunctionXY builds a FunctionXYCheck, whose constructor samples
 * the function to find _size, the scale of the tolerances, and then calls Run, which goes through
 * the checks. These only read the shared state, so their order is free. A program that uses this
 * also needs QelTestAllocations.cpp, where the counting operator new is defined.
 */
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>

#include "platform/functions/QelMathFunctionXY.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelTestAllocations.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathStream.h"
#include "platform/mathematics/QelTolerance.h"

// What holds for every function of two variables, whatever its class. One line in the test of a class:
//   CheckFunctionXY(function, {0, 1}, {-1, 2});
// Derivatives are compared with differences of the function itself, enclosures with dense samples, copies and
// records with the original, bit for bit.
class FunctionXYCheck {
 public:
  FunctionXYCheck(const QelMathFunctionXY& f, const QelMathInterval& x, const QelMathInterval& y,
                  double precision)
      : _f(f), _x(x), _y(y), _precision(precision) {
    // EvalOrders with order 3 writes ten results, sorted by order and within one order by the
    // number of derivatives in y: f, fx, fy, fxx, fxy, fyy, fxxx, fxxy, fxyy, fyyy. The indices in
    // the checks rest on this layout.
    double v[10];
    for (int i = 0; i < kPoints; ++i) {
      for (int j = 0; j < kPoints; ++j) {
        _f.EvalOrders(X(i, kPoints), Y(j, kPoints), 3, v);
        for (const double value : v) _size = std::max(_size, std::abs(value));
      }
    }
  }

  void Run() const {
    // With an infinite _size the tolerances would be infinite too, and comparisons would pass
    // whatever the values, so Run stops here.
    ASSERT_TRUE(std::isfinite(_size));
    CheckDerivatives();
    CheckPointForms();
    CheckGrids();
    CheckBoxes();
    CheckImage();
    CheckDerivedFunctions();
    CheckCopies();
    CheckAllocations();
  }

 private:
  static constexpr int kPoints = 5;

  double X(int i, int n) const { return QelMathSample(_x.GetLow(), _x.GetHigh(), i, n); }
  double Y(int j, int n) const { return QelMathSample(_y.GetLow(), _y.GetHigh(), j, n); }
  // Different roads to one number may round differently.
  double Rounding() const { return 1e-12 * _size; }

  void CheckDerivatives() const {
    // The differences reach two steps to either side, so f must also be defined slightly beyond a
    // sample that lies on the border. Both ranges need a length above 0, or the division by h
    // gives no number.
    const double hx = 1e-3 * _x.GetLength(), hy = 1e-3 * _y.GetLength();
    for (int i = 0; i < kPoints; ++i) {
      for (int j = 0; j < kPoints; ++j) {
        const double x = X(i, kPoints), y = Y(j, kPoints);
        SCOPED_TRACE(testing::Message() << "derivatives at " << x << ", " << y);
        double v[10], at[8][10];
        _f.EvalOrders(x, y, 3, v);
        for (int k = 0; k < 4; ++k) {
          // The steps are -2, -1, 1 and 2 for k from 0 to 3.
          const double step = k < 2 ? k - 2 : k - 1;
          _f.EvalOrders(x + step * hx, y, 3, at[k]);
          _f.EvalOrders(x, y + step * hy, 3, at[4 + k]);
        }
        // Central difference over four points, whose error shrinks with h^4. first is 0 for the
        // neighbours in x and 4 for those in y. For a result equal to x it gives (8 * 2h - 4h) /
        // 12h = 1.
        const auto difference = [&](int first, int index, double h) {
          return (8 * (at[first + 2][index] - at[first + 1][index]) -
                  (at[first + 3][index] - at[first][index])) /
                 (12 * h);
        };
        for (int n = 1; n <= 3; ++n) {
          // Each result of order n is checked as a derivative of one of order n - 1. For n = 2,
          // start is 3 and lower is 1: fxx and fxy come from fx and fy along x, while fyy has no
          // derivative in x and comes from fy along y.
          const int start = n * (n + 1) / 2, lower = n * (n - 1) / 2;
          for (int k = 0; k < n; ++k) {
            EXPECT_NEAR(v[start + k], difference(0, lower + k, hx), _precision * _size)
                << "order " << n << ' ' << k;
          }
          EXPECT_NEAR(v[start + n], difference(4, lower + n - 1, hy), _precision * _size)
              << "order " << n << " y";
        }
      }
    }
  }

  void CheckPointForms() const {
    for (int i = 0; i < kPoints; ++i) {
      // For i from 0 to 4 the index of y is 1, 4, 2, 0, 3, so each row and column is met once
      // without a full grid.
      const double x = X(i, kPoints), y = Y((3 * i + 1) % kPoints, kPoints);
      SCOPED_TRACE(testing::Message() << "forms at " << x << ", " << y);
      double v[10];
      _f.EvalOrders(x, y, 3, v);
      const double single[10] = {_f.Eval(x, y),
                                 _f.EvalFirstDerivX(x, y),
                                 _f.EvalFirstDerivY(x, y),
                                 _f.EvalSecondDerivX2(x, y),
                                 _f.EvalSecondDerivXY(x, y),
                                 _f.EvalSecondDerivY2(x, y),
                                 _f.EvalThirdDerivX3(x, y),
                                 _f.EvalThirdDerivX2Y(x, y),
                                 _f.EvalThirdDerivXY2(x, y),
                                 _f.EvalThirdDerivY3(x, y)};
      double all[10], masked[6];
      _f.EvalAllThirdDerivs(x, y, all + 6, all + 7, all + 8, all + 9);
      // The mask selects by order: 1 the value, 2 the first derivatives, 4 the second. Outputs
      // that aren't asked for may be null.
      _f.Eval(x, y, 1, masked, nullptr, nullptr, nullptr, nullptr, nullptr);
      _f.Eval(x, y, 2, nullptr, masked + 1, masked + 2, nullptr, nullptr, nullptr);
      _f.Eval(x, y, 4, nullptr, nullptr, nullptr, masked + 3, masked + 4, masked + 5);
      for (int k = 0; k < 10; ++k) {
        EXPECT_NEAR(single[k], v[k], Rounding()) << k;
        // At this point all is filled only from index 6 on, so masked covers the first six.
        EXPECT_NEAR(k < 6 ? masked[k] : all[k], v[k], Rounding()) << k;
      }
      _f.EvalUpToThirdDeriv(x, y, all, all + 1, all + 2, all + 3, all + 4, all + 5, all + 6, all + 7, all + 8,
                            all + 9);
      for (int k = 0; k < 10; ++k) EXPECT_NEAR(all[k], v[k], Rounding()) << k;
    }
  }

  void CheckGrids() const {
    const int counts[2] = {3, 4};
    double grid[6][12], f[12], fx[12], fy[12], xs[3], ys[4], v[6];
    for (int i = 0; i < 3; ++i) xs[i] = X(i, 3);
    for (int j = 0; j < 4; ++j) ys[j] = Y(j, 4);
    _f.Eval({_x, _y}, counts, 7, grid[0], grid[1], grid[2], grid[3], grid[4], grid[5]);
    _f.EvalGrid(3, xs, 4, ys, 3, f, fx, fy);
    // y runs fastest: entry 6 belongs to xs[1] and ys[2], as 6 / 4 = 1 and 6 % 4 = 2. The
    // different counts 3 and 4 bring a swap of x and y to light.
    for (int k = 0; k < 12; ++k) {
      _f.EvalOrders(xs[k / 4], ys[k % 4], 2, v);
      for (int c = 0; c < 6; ++c) EXPECT_NEAR(grid[c][k], v[c], Rounding()) << "grid " << c << ' ' << k;
      EXPECT_NEAR(f[k], v[0], Rounding());
      EXPECT_NEAR(fx[k], v[1], Rounding());
      EXPECT_NEAR(fy[k], v[2], Rounding());
    }
  }

  // Over the whole domain and over parts of it, down to one point.
  void CheckBoxes() const {
    const double parts[4][2] = {{0, 1}, {0.2, 0.5}, {0.7, 0.71}, {0.4, 0.4}};
    const auto part = [](const QelMathInterval& t, const double(&range)[2]) {
      return QelMathInterval(t.GetLow() + range[0] * t.GetLength(), t.GetLow() + range[1] * t.GetLength());
    };
    for (int p = 0; p < 4; ++p) {
      // (p * 3) % 4 is 0, 3, 2, 1, so the whole domain and the narrow part are paired with
      // themselves, while [0.2, 0.5] is paired with a single point, once in each direction.
      const QelMathInterval x = part(_x, parts[p]), y = part(_y, parts[(p * 3) % 4]);
      const QelTolerance& tolerance = QelGetDefaultTolerance();
      const QelMathInterval single[6] = {_f.Eval(x, y, tolerance),   _f.EvalFirstDerivX(x, y),
                                         _f.EvalFirstDerivY(x, y),   _f.EvalSecondDerivX2(x, y),
                                         _f.EvalSecondDerivXY(x, y), _f.EvalSecondDerivY2(x, y)};
      QelMathInterval masked[6];
      _f.Eval(x, y, 112, masked, masked + 1, masked + 2, masked + 3, masked + 4, masked + 5, tolerance);
      for (int k = 0; k < 6; ++k) {
        EXPECT_EQ(masked[k].GetLow(), single[k].GetLow()) << k;
        EXPECT_EQ(masked[k].GetHigh(), single[k].GetHigh()) << k;
      }
      constexpr int n = 21;
      for (int i = 0; i < n; ++i) {
        for (int j = 0; j < n; ++j) {
          double v[6];
          _f.EvalOrders(QelMathSample(x.GetLow(), x.GetHigh(), i, n),
                        QelMathSample(y.GetLow(), y.GetHigh(), j, n), 2, v);
          for (int k = 0; k < 6; ++k) {
            // Shows only that the enclosure holds the samples; one that is too wide passes.
            EXPECT_LE(single[k].GetLow(), v[k] + Rounding()) << "box " << p << ", result " << k;
            EXPECT_GE(single[k].GetHigh(), v[k] - Rounding()) << "box " << p << ", result " << k;
          }
        }
      }
    }
  }

  void CheckImage() const {
    const QelTolerance& tolerance = QelGetDefaultTolerance();
    // Both ends of a range may come in any order.
    const QelMathInterval image =
        _f.ComputeOptimalImage(QelMathInterval(_x.GetHigh(), _x.GetLow()), _y, tolerance, nullptr);
    constexpr int n = 65;
    for (int i = 0; i < n; ++i) {
      for (int j = 0; j < n; ++j) {
        const double f = _f.Eval(X(i, n), Y(j, n));
        EXPECT_LE(image.GetLow(), f + Rounding());
        EXPECT_GE(image.GetHigh(), f - Rounding());
      }
    }
    QelMathSetOfPointsND lowest(2), highest(2);
    ASSERT_EQ(_f.Minimize({_x, _y}, lowest, nullptr), 0);
    ASSERT_EQ(_f.Maximize({_x, _y}, highest, nullptr), 0);
    ASSERT_GE(lowest.GetNumberOfPoints(), 1);
    ASSERT_GE(highest.GetNumberOfPoints(), 1);
    const double* low = lowest.GetPoint(0);
    const double* high = highest.GetPoint(0);
    // The samples above show that the image isn't too small. That it isn't too large shows here,
    // where its ends have to agree with values that f takes at the points found.
    EXPECT_NEAR(image.GetLow(), _f.Eval(low[0], low[1]), 1.01e-5 + Rounding());
    EXPECT_NEAR(image.GetHigh(), _f.Eval(high[0], high[1]), 1.01e-5 + Rounding());
  }

  void CheckDerivedFunctions() const {
    const std::unique_ptr<QelMathFunctionXY> derivX(_f.CreateDerivX()), derivY(_f.CreateDerivY());
    const double x = X(1, 4), y = Y(2, 4);
    const std::unique_ptr<QelMathFunctionX> isoparX(_f.CreateIsoparX(x)), isoparY(_f.CreateIsoparY(y));
    // The line through (x, y) with the direction (1, 2).
    const QelMathLinearX u(x, 1.0), v(y, 2.0);
    const std::unique_ptr<QelMathFunctionX> onLine(_f.CreateCompositionX(&u, &v));
    ASSERT_TRUE(derivX && derivY && isoparX && isoparY && onLine);
    double f[10], fx[6], fy[6], alongY[4], alongX[4], alongLine[4];
    _f.EvalOrders(x, y, 3, f);
    derivX->EvalOrders(x, y, 2, fx);
    derivY->EvalOrders(x, y, 2, fy);
    isoparX->EvalOrders(y, 3, alongY);
    isoparY->EvalOrders(x, 3, alongX);
    onLine->EvalOrders(0.0, 3, alongLine);
    // Where the results of a derived function stand in f: fx[4] is the xy derivative of fx, so
    // fxxy, which is f[7]. pureX and pureY pick the derivatives in one variable only.
    const int inX[6] = {1, 3, 4, 6, 7, 8}, inY[6] = {2, 4, 5, 7, 8, 9}, pureX[4] = {0, 1, 3, 6},
              pureY[4] = {0, 2, 5, 9};
    for (int k = 0; k < 6; ++k) {
      EXPECT_NEAR(fx[k], f[inX[k]], Rounding()) << k;
      EXPECT_NEAR(fy[k], f[inY[k]], Rounding()) << k;
    }
    // Chain rule for f(x + t, y + 2t): each derivative in y brings a factor 2, times the binomial
    // coefficient, so fxyy gets 3 * 2 * 2 = 12.
    const double expected[4] = {f[0], f[1] + 2 * f[2], f[3] + 4 * f[4] + 4 * f[5],
                                f[6] + 6 * f[7] + 12 * f[8] + 8 * f[9]};
    for (int k = 0; k < 4; ++k) {
      EXPECT_NEAR(alongY[k], f[pureY[k]], Rounding()) << k;
      EXPECT_NEAR(alongX[k], f[pureX[k]], Rounding()) << k;
      // The coefficients of the third derivative add up to 27, and rounding errors can grow by as
      // much, hence the wider tolerance.
      EXPECT_NEAR(alongLine[k], expected[k], 100 * Rounding()) << k;
    }
  }

  void CheckSame(const QelMathFunctionXY* other, const char* what) const {
    ASSERT_NE(other, nullptr) << what;
    for (int i = 0; i < kPoints; ++i) {
      double a[10], b[10];
      _f.EvalOrders(X(i, kPoints), Y(kPoints - 1 - i, kPoints), 3, a);
      other->EvalOrders(X(i, kPoints), Y(kPoints - 1 - i, kPoints), 3, b);
      // Compares bits, so 0 and -0 differ here, though == calls them equal.
      EXPECT_EQ(std::memcmp(a, b, sizeof a), 0) << what;
    }
  }

  void CheckCopies() const {
    // The temporary pointer lives until the end of the statement, so the copy still exists while
    // it is compared and is deleted afterwards.
    CheckSame(std::unique_ptr<QelMathFunctionXY>(_f.Duplicate()).get(), "duplicate");
    CheckSame(std::unique_ptr<QelMathFunctionXY>(_f.DeepDuplicate()).get(), "deep duplicate");
    unsigned char exact = 0;
    // A function that can't be streamed ends the check here, so whatever holds for the others too
    // has to come before.
    if (!QelMathFunctionGeneral::IsStreamable(&_f, 1710, exact)) return;
    QelMathStream out;
    QelMathFunctionGeneral::Stream(out, &_f, "Function");
    const auto& bytes = out.GetImpl()->GetBytes();
    QelMathStream in(bytes.data(), bytes.size());
    const std::unique_ptr<QelMathFunctionXY> read(
        QelMathFunctionGeneral::UnStreamXY(in, QelGetDefaultTolerance(), "Function"));
    CheckSame(read.get(), "read back");
    // The reader must take exactly the bytes written, or whatever follows in a stream would be
    // read from the wrong place.
    EXPECT_EQ(in.GetImpl()->GetNumberOfBytesToRead(), 0);
  }

  void CheckAllocations() const {
    // The arrays are on the stack and filled before counting starts, so a count above 0 comes from
    // the evaluations themselves.
    const double x = X(1, 3), y = Y(1, 3), xs[2] = {x, X(2, 3)}, ys[2] = {y, Y(2, 3)};
    const int counts[2] = {2, 2};
    double v[10], grid[6][4];
    EXPECT_EQ(CountAllocations([&] {
                for (int order = 0; order <= 3; ++order) _f.EvalOrders(x, y, order, v);
                v[0] = _f.Eval(x, y) + _f.EvalFirstDerivX(x, y) + _f.EvalSecondDerivXY(x, y) +
                       _f.EvalThirdDerivY3(x, y);
                _f.Eval(x, y, 7, v, v + 1, v + 2, v + 3, v + 4, v + 5);
                _f.EvalAllThirdDerivs(x, y, v, v + 1, v + 2, v + 3);
                _f.Eval({_x, _y}, counts, 7, grid[0], grid[1], grid[2], grid[3], grid[4], grid[5]);
                _f.EvalGrid(2, xs, 2, ys, 3, grid[0], grid[1], grid[2]);
              }),
              0u);
  }

  const QelMathFunctionXY& _f;
  QelMathInterval _x, _y;
  double _precision;
  double _size = 0.0;  // the largest value or derivative
};

// The precision is that of the derivatives, relative to the largest of them.
inline void CheckFunctionXY(const QelMathFunctionXY& f, const QelMathInterval& x, const QelMathInterval& y,
                            double precision = 1e-9) {
  SCOPED_TRACE(f.IsA());
  FunctionXYCheck(f, x, y, precision).Run();
}
