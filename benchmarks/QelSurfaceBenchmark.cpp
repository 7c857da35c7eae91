/*
 * Measures what evaluating analytic, free-form, offset, fillet and mapped surfaces costs.
 * CompareAtRandomParams prepares the parameters and times both sides;
 * ComparePointAndFirstDerivatives gives it plain formulas as the yardstick, and
 * CompareWithFormulas first checks at one parameter that formulas and surface agree. The offsets
 * and the linear image are measured against the surface they start from instead, and the fillet
 * against formulas with other numbers. What the formulas are built from goes through DoNotOptimize
 * first, so that the compiler cannot compute with known constants.
 */
#include <cmath>
#include <random>
#include <vector>

#include "benchmarks/QelBenchmarkYardsticks.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelGenericFillet.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLinearTransfoSurface.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelProcOffsetSurface.h"
#include "platform/interfaces/QelSphere.h"
#include "platform/interfaces/QelTorus.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathGridOfVectors.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelSurEvalLocal.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"

// A point of a surface with its first derivatives at random parameters, through the public interface, against
// the same formulas on plain numbers: what the way from the caller to the surface costs.

namespace {

constexpr int kBoth = QelSurEvalCommand::EvalPoint | QelSurEvalCommand::EvalFirstDerivative;

// yardstick(param) does the work that the surface is measured against.
template <class Yardstick>
void CompareAtRandomParams(benchmark::State& state, const QelSurface& surface, const Yardstick& yardstick) {
  constexpr int kCount = 20000;  // more than the processor learns to foresee
  std::mt19937 random(4);
  std::uniform_real_distribution<double> anywhere(-100, 100);
  std::vector<QelSurParam> params;
  // Made before the timing, so that neither side pays for creating a parameter, and both walk the
  // same list.
  for (int i = 0; i < kCount; ++i) params.push_back(surface.CreateParam(anywhere(random), anywhere(random)));
  const auto throughInterface = [&] {
    QelSurEvalLocal frame;
    for (const QelSurParam& param : params) {
      surface.EvalLocal(param, kBoth, frame);
      benchmark::DoNotOptimize(frame);
    }
  };
  CompareWithYardstick(state, kCount, throughInterface, [&] {
    // The yardstick's return value is not used, so it has to pass its results to DoNotOptimize
    // itself; otherwise its work could vanish.
    for (const QelSurParam& param : params) yardstick(param);
  });
}

// plain(u, v, out) writes the coordinates of the point, and of its derivatives along u and v.
template <class Plain>
void ComparePointAndFirstDerivatives(benchmark::State& state, const QelSurface& surface, const Plain& plain) {
  CompareAtRandomParams(state, surface, [&](const QelSurParam& param) {
    double out[3][3];
    plain(param.GetLocalParamU(), param.GetLocalParamV(), out);
    benchmark::DoNotOptimize(out);
  });
}

// The same for surfaces whose formulas the yardstick has: it must come to the same numbers.
template <class Plain>
void CompareWithFormulas(benchmark::State& state, const QelSurface& surface, const Plain& plain) {
  const QelSurParam param = surface.CreateParam(12, 34);
  QelSurEvalLocal frame;
  surface.EvalLocal(param, kBoth, frame);
  double out[3][3];
  plain(param.GetLocalParamU(), param.GetLocalParamV(), out);
  const QelMathVector own[] = {frame.GetPoint() - QelMathO, frame.GetFirstDerivU(), frame.GetFirstDerivV()};
  for (int i = 0; i < 3; ++i) {
    // The negated comparison also catches NaN, for which the test against 1e-9 is false. The error
    // ends the benchmark before anything is timed.
    if (!((own[i] - QelMathVector(out[i][0], out[i][1], out[i][2])).Norm() < 1e-9))
      return state.SkipWithError("the yardstick evaluates another surface");
  }
  ComparePointAndFirstDerivatives(state, surface, plain);
}

void PlanePointAndFirstDerivatives(benchmark::State& state) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  const QelPlane& plane = *factory->CreatePlane(
      QelMathPlane(QelMathPoint(1, 2, 3), QelMathVector(1, 0.3, -0.2), QelMathVector(0.1, 1, 0.7)));
  QelSurEvalLocal frame;
  // The coefficients are read from the surface at (0, 0), not from the vectors above. Those are
  // neither of unit length nor perpendicular, and whatever the plane makes of them, the yardstick
  // follows.
  plane.EvalLocal(plane.CreateParam(0, 0), kBoth, frame);
  double coefficients[3][3];  // origin, along u, along v
  for (int k = 0; k < 3; ++k) {
    coefficients[0][k] = frame.GetPoint()[k];
    coefficients[1][k] = frame.GetFirstDerivU()[k];
    coefficients[2][k] = frame.GetFirstDerivV()[k];
  }
  benchmark::DoNotOptimize(coefficients);
  CompareWithFormulas(state, plane, [&](double u, double v, double(&out)[3][3]) {
    for (int k = 0; k < 3; ++k) {
      out[0][k] = coefficients[0][k] + u * coefficients[1][k] + v * coefficients[2][k];
      out[1][k] = coefficients[1][k];
      out[2][k] = coefficients[2][k];
    }
  });
}
BENCHMARK(PlanePointAndFirstDerivatives);

QelSurface* CreateCylinder(QelGeoFactory& factory) {
  return factory.CreateCylinder(QelMathAxis(), 40, -100, 100, 0, Qel2PI);
}

// Bicubic, with 10 x 10 patches.
QelSurface* CreateFreeForm(QelGeoFactory& factory) {
  constexpr int kDegree = 3, kPatches = 10, kPoles = kPatches + kDegree;
  QelKnotVector knots(kDegree);
  // Ten patches of length 20 from -100 to 100, just the range of the random parameters.
  knots.SetUniformKnotVector(kDegree, false, kPatches, -100, 20, 0);
  QelMathGridOfPoints poles(kPoles, kPoles);
  for (int i = 0; i < kPoles; ++i)
    for (int j = 0; j < kPoles; ++j) poles.SetPoint(20 * i, 20 * j, 10 * std::sin(0.7 * i + 0.4 * j), i, j);
  return factory.CreateNurbsSurface(knots, knots, 0, poles, nullptr, QelKeepKnots);
}

// Against the surface that it is the offset of, evaluated to two orders more.
void OffsetPointAndFirstDerivatives(benchmark::State& state, QelSurface* (*create)(QelGeoFactory&)) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  QelSurface& reference = *create(*factory);
  const QelSurface& offset = *QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
                                  ->CreateProcOffsetSurface(3, &reference, reference.GetLimits());
  constexpr int kAll =
      kBoth | QelSurEvalCommand::EvalSecondDerivative | QelSurEvalCommand::EvalThirdDerivative;
  QelSurEvalLocal frame;
  // The parameters were created by the offset and are used on the reference as they stand, which
  // needs both surfaces to divide their range into the same patches.
  CompareAtRandomParams(state, offset, [&](const QelSurParam& param) {
    reference.EvalLocal(param, kAll, frame);
    benchmark::DoNotOptimize(frame);
  });
}
BENCHMARK_CAPTURE(OffsetPointAndFirstDerivatives, cylinder, &CreateCylinder);
BENCHMARK_CAPTURE(OffsetPointAndFirstDerivatives, freeForm, &CreateFreeForm);

// Against the reference's points with their first derivatives, which tell the normals.
void OffsetGridOfPoints(benchmark::State& state, QelSurface* (*create)(QelGeoFactory&)) {
  constexpr int kSide = 100;
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  QelSurface& reference = *create(*factory);
  const QelSurface& offset = *QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
                                  ->CreateProcOffsetSurface(3, &reference, reference.GetLimits());
  QelMathGridOfPoints points(kSide, kSide);
  // Room for two tangents per point, along u and along v: 200 x 100 vectors for 100 x 100 points.
  QelMathGridOfVectors tangents(2 * kSide, kSide);
  const auto evaluate = [&](const QelSurface& surface, int mask) {
    // Mask 1 asks for points alone, mask 3 for points and first derivatives; only the second gets
    // the array of tangents. Both sides overwrite the same points, since nothing compares them.
    surface.Eval(reference.GetLimits(), mask, &points, mask & 2 ? &tangents : nullptr, nullptr);
    benchmark::DoNotOptimize(points);
  };
  CompareWithYardstick(
      state, kSide * kSide, [&] { evaluate(offset, 1); }, [&] { evaluate(reference, 3); });
}
BENCHMARK_CAPTURE(OffsetGridOfPoints, cylinder, &CreateCylinder);
BENCHMARK_CAPTURE(OffsetGridOfPoints, freeForm, &CreateFreeForm);

// Perpendicular directions of length 3, as in 2 * -2 + 1 * 2 + 2 * 1 = 0, and none along a
// coordinate axis. So no term of the formulas drops out because of a zero coordinate.
const QelMathAxis kAxis({1, 2, 3}, {2, 1, 2}, {-2, 2, 1}, {-1, -2, 2});

// The origin and the directions of an axis system as plain numbers. The compiler must not know them: they go
// through DoNotOptimize, in an array, since a single number can come out of it as another one.
struct PlainFrame {
  double numbers[4][3];

  explicit PlainFrame(const QelElementarySurface& surface) {
    QelMathPoint origin;
    QelMathVector directions[3];
    surface.GetAxis(origin, directions[0], directions[1], directions[2]);
    // Row 0 is the origin and rows 1 to 3 are the directions, so frame[3][k] is coordinate k of
    // the third one.
    for (int k = 0; k < 3; ++k) {
      numbers[0][k] = origin[k];
      for (int i = 0; i < 3; ++i) numbers[i + 1][k] = directions[i][k];
    }
    benchmark::DoNotOptimize(numbers);
  }
  const double* operator[](int i) const { return numbers[i]; }
};

void CylinderPointAndFirstDerivatives(benchmark::State& state) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  const QelCylinder& cylinder = *factory->CreateCylinder(kAxis, 40, -100, 100, 0, Qel2PI);
  const PlainFrame frame(cylinder);
  double numbers[] = {cylinder.GetRadius(), 1 / cylinder.GetRadius()};
  benchmark::DoNotOptimize(numbers);
  // Copied out after the barrier, so the compiler cannot tell that speed is the reciprocal of
  // radius.
  const auto [radius, speed] = numbers;
  CompareWithFormulas(state, cylinder, [&](double u, double v, double(&out)[3][3]) {
    // u is a length along the circle, not an angle: with radius 40 a quarter turn ends at u = 20
    // pi, about 62.8.
    const double c = std::cos(speed * u), s = std::sin(speed * u);
    for (int k = 0; k < 3; ++k) {
      out[0][k] = frame[0][k] + radius * (c * frame[1][k] + s * frame[2][k]) + v * frame[3][k];
      // The factors radius and speed cancel to 1, so none is needed here.
      out[1][k] = c * frame[2][k] - s * frame[1][k];
      out[2][k] = frame[3][k];
    }
  });
}
BENCHMARK(CylinderPointAndFirstDerivatives);

void ConePointAndFirstDerivatives(benchmark::State& state) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  const QelCone& cone = *factory->CreateCone(kAxis, 40, 0.7, 0, Qel2PI, 0, 100);
  const PlainFrame frame(cone);
  // v is a length along the slanted line: at v = 10 the radius is 40 + 7.65 and the height 6.44,
  // from the cosine and sine of 0.7.
  double numbers[] = {cone.GetStartRadius(), std::cos(0.7), std::sin(0.7), 1 / cone.GetUScale()};
  benchmark::DoNotOptimize(numbers);
  const auto [startRadius, growth, slope, speed] = numbers;
  CompareWithFormulas(state, cone, [&](double u, double v, double(&out)[3][3]) {
    const double c = std::cos(speed * u), s = std::sin(speed * u), radius = startRadius + growth * v;
    for (int k = 0; k < 3; ++k) {
      const double radial = c * frame[1][k] + s * frame[2][k];
      out[0][k] = frame[0][k] + radius * radial + slope * v * frame[3][k];
      // Nothing cancels here: the radius grows with v while speed stays fixed.
      out[1][k] = speed * radius * (c * frame[2][k] - s * frame[1][k]);
      out[2][k] = growth * radial + slope * frame[3][k];
    }
  });
}
BENCHMARK(ConePointAndFirstDerivatives);

void SpherePointAndFirstDerivatives(benchmark::State& state) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  const QelSphere& sphere = *factory->CreateSphere(kAxis, 40, 0, Qel2PI, -QelPIBY2, QelPIBY2);
  const PlainFrame frame(sphere);
  double numbers[] = {sphere.GetRadius(), 1 / sphere.GetRadius()};
  benchmark::DoNotOptimize(numbers);
  const auto [radius, speed] = numbers;
  CompareWithFormulas(state, sphere, [&](double u, double v, double(&out)[3][3]) {
    const double c = std::cos(speed * u), s = std::sin(speed * u);
    const double across = std::cos(speed * v), along = std::sin(speed * v);
    for (int k = 0; k < 3; ++k) {
      const double radial = c * frame[1][k] + s * frame[2][k];
      out[0][k] = frame[0][k] + radius * (across * radial + along * frame[3][k]);
      // radius * speed is 1 again, which leaves across: it shrinks the derivative along u to zero
      // at the poles, where v is 20 pi or -20 pi.
      out[1][k] = across * (c * frame[2][k] - s * frame[1][k]);
      out[2][k] = across * frame[3][k] - along * radial;
    }
  });
}
BENCHMARK(SpherePointAndFirstDerivatives);

void TorusPointAndFirstDerivatives(benchmark::State& state) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  const QelTorus& torus = *factory->CreateTorus(kAxis, 40, 0, Qel2PI, 10, 0, Qel2PI);
  const PlainFrame frame(torus);
  double numbers[] = {torus.GetMajorRadius(), torus.GetMinorRadius()};
  benchmark::DoNotOptimize(numbers);
  const auto [major, minor] = numbers;
  // Each direction has a circle of its own: the speed is 1/40 along u and 1/10 along v.
  const double speedU = 1 / major, speedV = 1 / minor;
  CompareWithFormulas(state, torus, [&](double u, double v, double(&out)[3][3]) {
    const double c = std::cos(speedU * u), s = std::sin(speedU * u);
    const double across = std::cos(speedV * v), along = std::sin(speedV * v);
    // The distance from the axis, from 50 on the outside (v = 0) to 30 on the inside, so speedU *
    // radius below goes from 1.25 down to 0.75.
    const double radius = major + minor * across;
    for (int k = 0; k < 3; ++k) {
      const double radial = c * frame[1][k] + s * frame[2][k];
      out[0][k] = frame[0][k] + radius * radial + minor * along * frame[3][k];
      out[1][k] = speedU * radius * (c * frame[2][k] - s * frame[1][k]);
      out[2][k] = across * frame[3][k] - along * radial;
    }
  });
}
BENCHMARK(TorusPointAndFirstDerivatives);

// A ball on two planes, of which the centre, both contacts and the angle between them are quintics of u.
void GenericFilletPointAndFirstDerivatives(benchmark::State& state) {
  const double params[] = {-100, -30, 20, 100}, d1[] = {1, 0, 0, 1, 0, 0, 1, 0, 0, 0}, d2[10] = {};
  QelMathSetOfPointsND sets[] = {QelMathSetOfPointsND(1), QelMathSetOfPointsND(10), QelMathSetOfPointsND(10),
                                 QelMathSetOfPointsND(10)};
  for (const double u : params) {
    // Numbers 0 to 2 are the first contact, 3 to 5 the second, 6 to 8 the centre and 9 the angle.
    // Both contacts lie 100 from the centre, one along z and one along y, hence the right angle.
    // d1 is the derivative by u, with 1 where u stands, and d2 is zero because the section is
    // linear in u.
    const double section[] = {u, 100, 0, u, 0, 100, u, 100, 100, QelPIBY2};
    sets[0].AddPoint(&u);
    sets[1].AddPoint(section);
    sets[2].AddPoint(d1);
    sets[3].AddPoint(d2);
  }
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  QelGenericFillet& fillet = *QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
                                  ->CreateGenericFillet(&sets[0], &sets[1], &sets[2], &sets[3], 0, 3, 6, 9);
  fillet.SetLimits(QelSurLimits(-100, -100, 100, 100, fillet.GetParamReference()));
  double guides[10][6] =
      {};  // the same sections, arc by arc, as coefficients; which ones makes no difference
  for (int c = 0; c < 10; ++c) {
    // The powers of 0.01 keep the terms small: for u between -100 and 100 none exceeds c + 1 in
    // size.
    for (int n = 0; n < 6; ++n) guides[c][n] = (c + 1) * std::pow(0.01, n);
  }
  benchmark::DoNotOptimize(guides);
  // CompareWithFormulas would refuse this pair, because the guides are other numbers than the
  // sections of the fillet.
  ComparePointAndFirstDerivatives(state, fillet, [&](double u, double v, double(&out)[3][3]) {
    double value[10], slope[10];
    for (int c = 0; c < 10; ++c) {
      value[c] = guides[c][5];
      slope[c] = 0;
      for (int n = 4; n >= 0; --n) {
        slope[c] = slope[c] * u + value[c];
        value[c] = value[c] * u + guides[c][n];
      }
    }
    const double t = v / 100, angle = value[9], growth = slope[9];
    // The weights of the contacts are sin((1 - t) angle) / sin(angle) and sin(t angle) /
    // sin(angle). The sine and cosine of (1 - t) angle follow from the addition formulas, without
    // two more calls. At t = 0 the weights a and b are 1 and 0, which gives the first contact; at
    // t = 1 they are 0 and 1, the second.
    const double s = std::sin(angle), c = std::cos(angle), sineB = std::sin(t * angle),
                 cosineB = std::cos(t * angle), sineA = s * cosineB - c * sineB,
                 cosineA = c * cosineB + s * sineB, divisor = 1 / s;
    const double a = sineA * divisor, b = sineB * divisor;
    // Derivatives of a and b by the angle, times growth, the angle's own slope in u.
    const double aU = growth * ((1 - t) * cosineA - a * c) * divisor,
                 bU = growth * (t * cosineB - b * c) * divisor;
    // The factor 0.01 is the derivative of t = v / 100.
    const double aV = -0.01 * angle * cosineA * divisor, bV = 0.01 * angle * cosineB * divisor;
    for (int k = 0; k < 3; ++k) {
      // From the centre to the two contacts. Along u the guides move too, so the product rule
      // brings in their slopes; along v only the weights change.
      const double A = value[k] - value[6 + k], B = value[3 + k] - value[6 + k];
      out[0][k] = value[6 + k] + a * A + b * B;
      out[1][k] =
          slope[6 + k] + a * (slope[k] - slope[6 + k]) + b * (slope[3 + k] - slope[6 + k]) + aU * A + bU * B;
      out[2][k] = aV * A + bV * B;
    }
  });
}
BENCHMARK(GenericFilletPointAndFirstDerivatives);

// The image of a surface under a linear map, against that surface.
void LinearImagePointAndFirstDerivatives(benchmark::State& state) {
  constexpr int kCount = 1000;
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  QelCylinder* const cylinder = factory->CreateCylinder(QelMathAxis(), 40, -100, 100, 0, Qel2PI);
  // The map is neither a rotation nor an even scaling, so it changes angles as well as lengths.
  QelMathTransformation map(QelMath3x3Matrix({1, 0.3, 0}, {0, 2, 0.4}, {0.5, 0, 3}), {4, 5, 6});
  const QelSurface* const image = QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
                                      ->CreateLinearTransfoSurface(map, cylinder);
  const auto evaluate = [](const QelSurface& surface) {
    const QelSurParamReference* const reference = surface.GetParamReference();
    QelSurEvalLocal frame;
    for (int i = 0; i < kCount; ++i) {
      // Both sides build the parameter inside the loop, so its cost is in both timings. u runs
      // from 0 to 199.8 and v from 50 to -49.9, within the cylinder, whose full turn ends at 80
      // pi, about 251.
      surface.EvalLocal(QelSurParam(0.2 * i, 1, 50 - 0.1 * i, 1, reference), kBoth, frame);
      benchmark::DoNotOptimize(frame);
    }
  };
  CompareWithYardstick(
      state, kCount, [&] { evaluate(*image); }, [&] { evaluate(*cylinder); });
}
BENCHMARK(LinearImagePointAndFirstDerivatives);

}  // namespace
