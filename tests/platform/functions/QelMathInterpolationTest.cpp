// Sampling and interpolation of vector functions.
#include <gtest/gtest.h>

#include <cmath>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/functions/QelBissectorInterpol.h"
#include "platform/functions/QelMathHermite.h"
#include "platform/functions/QelMathQuinticX.h"
#include "platform/functions/QelMathVectorialFunctionX.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

// A circle of radius 100 with a third coordinate that has a corner or, for a jump, two values.
class Spiral : public QelMathVectorialFunctionX {
 public:
  // The default corner at -10 lies outside the ranges sampled below, so the function is smooth
  // there.
  explicit Spiral(double corner = -10, double jump = 0)
      : QelMathVectorialFunctionX(nullptr, 3, QelGetDefaultTolerance()), _corner(corner), _jump(jump) {}

  void Eval(double t, double* f, double* d1) const override {
    Eval(t, f);
    EvalFirstDeriv(t, d1);
  }
  void Eval(double t, double* f) const override {
    // Catches a sampler that steps outside its domain, even if the result would look right.
    EXPECT_TRUE(t >= _domainLow && t <= _domainHigh);
    // The value at the corner belongs to the right side: with a jump of 1 the third coordinate
    // nears 0 from the left and is 1 at the corner itself.
    Set(f, 100 * std::cos(t), 100 * std::sin(t), std::abs(t - _corner) + (t < _corner ? 0 : _jump));
  }
  void EvalFirstDeriv(double t, double* d1) const override {
    // At the corner this is the slope of the right side; a jump leaves no trace in it.
    Set(d1, -100 * std::sin(t), 100 * std::cos(t), t < _corner ? -1 : 1);
  }
  void EvalSecondDeriv(double t, double* d2) const override {
    Set(d2, -100 * std::cos(t), -100 * std::sin(t), 0);
  }

 private:
  static void Set(double* out, double x, double y, double z) {
    out[0] = x;
    out[1] = y;
    out[2] = z;
  }

  double _corner;
  double _jump;
};

}  // namespace

TEST(QelMathVectorialFunctionXTest, SamplesFollowTheFunction) {
  Spiral spiral;
  // Unsorted on purpose, with one stop twice, one beyond the range and one a single step of a
  // double above 0.5. None of this may disturb the strictly rising parameters checked below.
  const double stops[] = {1.234567, 99, 0.5, std::nextafter(0.5, 1), 1.234567};
  QelMathSetOfPointsND stopSet(1);
  for (const double& stop : stops) stopSet.AddPoint(&stop);
  // The attribute is handed a pointer to the set and the list one to the attribute, so both stay
  // alive here until sampling is done.
  QelMathAttrPointerValue stopAttribute(AttrStopParam, &stopSet);
  QelMathAttrList attributes;
  attributes.Add(&stopAttribute);

  QelMathSetOfPointsNDWithVectors points(3);
  QelMathSetOfPointsND parameters(1);
  points.AddPoint(stops);  // an old point that must go
  const int n = spiral.Sample({0, 3}, points, parameters, &attributes);
  // Ends the test on a mismatch, because the loops below index both sets up to n.
  ASSERT_EQ(n, points.GetNumberOfPoints());
  ASSERT_EQ(n, parameters.GetNumberOfPoints());
  EXPECT_EQ(0, *parameters.GetPoint(0));
  EXPECT_EQ(3, *parameters.GetPoint(n - 1));
  int found = 0;
  // Compared exactly, as a stop must be hit and not just approached. A stop sampled twice would
  // raise the count to 3.
  for (int i = 0; i < n; ++i) found += *parameters.GetPoint(i) == 0.5 || *parameters.GetPoint(i) == 1.234567;
  EXPECT_EQ(2, found);
  for (int i = 1; i < n; ++i) {
    const double t0 = *parameters.GetPoint(i - 1), t1 = *parameters.GetPoint(i);
    ASSERT_LT(t0, t1);
    double c[4];
    // Rebuilds the first coordinate between two neighbours from their points and vectors. The
    // cubic counts from t0, so its middle is at half the step, where its error tends to be
    // largest.
    QelMathPointsToCubic(points.GetPoint(i - 1)[0], points.GetVector(i - 1)[0], points.GetPoint(i)[0],
                         points.GetVector(i)[0], t1 - t0, c);
    EXPECT_NEAR(100 * std::cos(0.5 * (t0 + t1)), QelMathPolynomX(3, c).Eval(0.5 * (t1 - t0)), 1.1e-4);
  }
  // Keeps the sampler from reaching its precision by sheer number of points.
  EXPECT_LT(n, 100);

  QelMathSetOfPointsNDTwoTangents withTangents(3);
  ASSERT_LT(4, spiral.Sample({0, 3}, withTangents, parameters));
  // The second coordinate is 100 sin t, so its slope is 100 at t = 0 and 100 cos 3 at the other
  // end.
  EXPECT_EQ(100, withTangents.GetFirstTangent()[1]);
  EXPECT_EQ(100 * std::cos(3.0), withTangents.GetLastTangent()[1]);

  // However short the step across 1.1 becomes, the values on its two sides still differ by about
  // 1, so refining cannot end by success.
  Spiral jump(1.1, 1);  // cannot be followed
  EXPECT_THROW(jump.Sample({0, 3}, points, parameters), QelGeometricObjectsInternalError);
}

TEST(QelMathExplicitInterpolTest, FitsWithinTheTolerance) {
  const struct {
    const char* name;
    Spiral spiral;
    // The expected result of Run: 0 for a smooth function, 1 when a corner is met.
    int answer;
  } cases[] = {{"smooth", Spiral(), 0}, {"a corner", Spiral(1.1), 1}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    // A copy, because the cases are const and the interpolation is given a pointer to a function
    // it may change.
    Spiral spiral = c.spiral;
    QelMathSetOfPointsND initial(1), t(1), f(3), d1(3), d2(3), own(1);
    for (const double& start : {0.0, 0.7, 3.0}) initial.AddPoint(&start);
    QelBissectorInterpol interpolation(nullptr, QelGetDefaultTolerance(), 3, &spiral, 1e-8);
    interpolation.SetHFactor(0.001);
    // An index into the initial parameters, not a parameter: 1 means 0.7.
    const int exact[] = {1};
    interpolation.SetExactPoints(exact, 1, nullptr);
    EXPECT_EQ(c.answer, interpolation.Run(initial, t, f, d1, d2, own));
    const int n = t.GetNumberOfPoints();
    // More than the three initial points shows that some were inserted; the upper limit shows that
    // refining stops, at a corner too.
    ASSERT_TRUE(n > 3 && n < 200) << n;
    bool isInitialKept = false;
    for (int i = 1; i < n; ++i) {
      const double t0 = *t.GetPoint(i - 1), t1 = *t.GetPoint(i), middle = 0.5 * (t1 - t0);
      // Looks for the exact number, since a parameter marked as exact may not be shifted.
      isInitialKept |= t1 == 0.7;
      EXPECT_EQ(t1, *own.GetPoint(i));
      // Joins two neighbours by their values, slopes and second derivatives. The loop looks at the
      // first coordinate, which is smooth in both cases, so the same bounds hold although the
      // third one has a corner.
      const QelMathQuinticX x(f.GetPoint(i - 1)[0], d1.GetPoint(i - 1)[0], d2.GetPoint(i - 1)[0],
                              f.GetPoint(i)[0], d1.GetPoint(i)[0], d2.GetPoint(i)[0], t1 - t0);
      // Nodes carry the function's own values without any smoothing; the tolerance applies between
      // them.
      EXPECT_EQ(f.GetPoint(i - 1)[0], 100 * std::cos(t0));
      EXPECT_NEAR(100 * std::cos(t0 + middle), x.Eval(middle), 1e-4);
    }
    EXPECT_TRUE(isInitialKept);
    // The initial parameters have the indices 0 to 2, so 3 is the first one out of range and has
    // to be refused as an input error.
    const int wrong[] = {3};
    interpolation.SetExactPoints(wrong, 1, nullptr);
    EXPECT_THROW(interpolation.Run(initial, t, f, d1, d2, own), QelGeometricObjectsInputError);
  }
}
