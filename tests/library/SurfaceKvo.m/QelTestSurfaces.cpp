/*
 * Builds three test surfaces from short formulas: a grid of patches cut from one polynomial, a
 * closed NURBS tube and a cylinder. The two classes are made through CreateSurface, whose set-up
 * lambda fills the definition first and stores the limits last. Points and derivatives then come
 * from EvalOrders, while the local equations offer the same formulas as function objects, so a
 * change to one has to be made in the other too. Derivatives lie by rising order: the value at 0,
 * u at 1, v at 2, uu at 3, uuu at 6. Copies and moves act on the stored coefficients and vectors.
 */
#include "library/SurfaceKvo.m/QelTestSurfaces.h"

#include <cmath>
#include <stdexcept>

#include "platform/functions/QelMathFunctionRN.h"
#include "platform/functions/QelMathKernelXY.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// Hands back the implementation instead of what Create answers, so that callers reach the class's
// own members, such as SetRadius. The cast is unchecked and relies on Create being given the same
// Surface.
template <class Surface, class SetUp>
Surface& CreateSurface(QelGeoFactory& factory, SetUp&& setUp) {
  QelGeoFactoryProtected* const layer = QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory);
  return static_cast<Surface&>(*layer->Create<Surface>(setUp)->GetImplKvo());
}

}  // namespace

// --- Polynomials

TestPatches& TestPatches::CreateIn(QelGeoFactory& factory, const Terms& terms,
                                   const std::vector<double>& knotsU, const std::vector<double>& knotsV) {
  return CreateSurface<TestPatches>(factory, [&](TestPatches& surface) {
    surface.SetShape(terms);
    surface.SetGrid(knotsU, knotsV);
    // GetMaxLimits reads the knots, so the grid has to be set before this.
    surface.StoreLimits(surface.GetMaxLimits());
  });
}

// Coefficients without a term are zero. Terms with the same coordinate, i and j do not add up: the
// later one replaces the earlier.
void TestPatches::SetShape(const Terms& terms) {
  for (auto& coordinate : _shape) std::fill(coordinate, coordinate + kCount, 0.0);
  // i steps by whole rows and j within a row. i = j = 0 lands at index 0, which MoveDefinition
  // takes for the constant term.
  for (const Term& term : terms) _shape[term.coordinate][term.i * (kDegree + 1) + term.j] = term.factor;
}

void TestPatches::SetGrid(const std::vector<double>& knotsU, const std::vector<double>& knotsV, int offsetU) {
  const auto knots = [](const std::vector<double>& values, int offset) {
    return QelKnotVector(false, static_cast<int>(values.size()), values.data(), 2, offset,
                         QelGetDefaultTolerance());
  };
  _knotsU = knots(knotsU, offsetU);
  _knotsV = knots(knotsV, 0);
}

// n arcs have n + 1 knots, so the number of arcs is the index of the last knot: 0, 1, 3 make two
// arcs, and knot 2 is the 3.
void TestPatches::GetMaxLimits(QelSurLimits& limits) const {
  limits.SetExtremities(_knotsU.GetKnots()[0], _knotsV.GetKnots()[0],
                        _knotsU.GetKnots()[_knotsU.GetNumberOfArcs()],
                        _knotsV.GetKnots()[_knotsV.GetNumberOfArcs()], &_reference);
}

void TestPatches::EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const {
  // Room for 1 + 2 + 3 + 4 numbers, so order may be 3 at most.
  double f[10];
  const auto [u, v] = param.GetParams();
  for (int k = 0; k < 3; ++k) {
    QelMathPolynomXY(kDegree, kDegree, _shape[k], 0, 0).EvalOrders(u, v, order, f);
    for (int n = 0; n < NumberOfOrders(order); ++n) out[n][k] = f[n];
  }
}

QelSurfaceEquation TestPatches::CreateLocalEquation(int i, int j) const {
  // A refusal here is not counted, whereas an attempt that throws below is.
  if (!hasEquations) return {};
  ++_numberOfEquations;
  // The start of patch (i, j). All patches share their coefficients; this shift alone tells their
  // equations apart.
  const double u = _reference.ComputeGlobalParamU({0, i}), v = _reference.ComputeGlobalParamV({0, j});
  QelSurfaceEquation equation;
  for (int k = 0; k < 3; ++k) {
    // The first coordinate is already built by now; unwinding destroys it, and the caller gets no
    // half-filled equation.
    if (k == 1 && fails) throw std::runtime_error("no equation");
    equation[k] = std::make_unique<QelMathPolynomXY>(kDegree, kDegree, _shape[k], -u, -v);
  }
  return equation;
}

void TestPatches::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager&) {
  const auto& patches = static_cast<const TestPatches&>(source);
  for (int k = 0; k < 3; ++k) std::copy(patches._shape[k], patches._shape[k] + kCount, _shape[k]);
  _knotsU = patches._knotsU;
  _knotsV = patches._knotsV;
  StoreLimits(patches.GetLimits());
  // Copied before the test below, which reads it.
  bringsPCurves = patches.bringsPCurves;
  if (bringsPCurves) GetProtectedPCurves().CopyFrom(patches.GetProtectedPCurves());
}

void TestPatches::MoveDefinition(const QelMathTransformation& transformation, QelTransfoManager& manager) {
  for (int n = 0; n < kCount; ++n) {
    // The map mixes the coordinates, so all three are read before any is written back.
    QelMathVector moved = transformation * QelMathVector(_shape[0][n], _shape[1][n], _shape[2][n]);
    // The linear part acts on every coefficient, the shift on the constant term alone: a move by
    // (5, 0, 0) adds 5 to _shape[0][0] and changes nothing else.
    if (n == 0) moved += transformation.GetVector();
    for (int k = 0; k < 3; ++k) _shape[k][n] = moved[k];
  }
  if (bringsPCurves) GetProtectedPCurves().Move(manager);
}

// A straight line of degree 1 in u, from height 0 to 5, and a closed section of degree 2 in v. The
// section is periodic with period 4 - 1 = 3, so its three arcs need just the three corners as
// poles, and the first is not repeated at the end.
QelSurface* QelCreateTestTube(QelGeoFactory& factory) {
  const double ends[] = {0, 1}, around[] = {1, 2, 3, 4};
  const int twice[] = {2, 2}, once[] = {1, 1, 1, 1};
  const QelMathPoint corners[] = {{0, 0, 0}, {9, 0, 0}, {0, 9, 0}};
  QelMathGridOfPoints poles(2, 3);
  for (int i = 0; i < 2; ++i)
    for (int j = 0; j < 3; ++j) poles.SetPoint(corners[j] + QelMathVector(0, 0, 5 * i), i, j);
  return factory.CreateNurbsSurface(QelKnotVector(1, false, 2, ends, twice),
                                    QelKnotVector(2, true, 4, around, once), 0, poles, nullptr, QelKeepKnots,
                                    0);
}

// --- Cylinder

namespace {

// o + a cos(x) + b sin(x) + w y
class TestTurn final : public QelMathFunctionClass<TestTurn, QelMathKernelXY> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"TestTurn", 0, 0};
  TestTurn(double o, double a, double b, double w) : _o(o), _a(a), _b(b), _w(w) {}
  void EvalOrders(double x, double y, int order, double* out) const override {
    // The derivatives not set below, mixed ones and higher ones in y, are zero.
    std::fill_n(out, NumberOfOrders(order), 0.0);
    out[0] = _o + _a * std::cos(x) + _b * std::sin(x) + _w * y;
    if (order >= 1) out[1] = _b * std::cos(x) - _a * std::sin(x), out[2] = _w;
    if (order >= 2) out[3] = -_a * std::cos(x) - _b * std::sin(x);
    if (order >= 3) out[6] = _a * std::sin(x) - _b * std::cos(x);
  }
  QelMathInterval EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                               int orderY) const override {
    // y occurs only in w y, so the first derivative in y is the constant w, and any further
    // derivative is zero.
    if (orderY > 0) return orderY == 1 && orderX == 0 ? QelMathInterval(_w, _w) : QelMathInterval(0, 0);
    double a = _a, b = _b;
    // Each derivative turns (a, b) into (b, -a). From 2 cos + 3 sin the first step gives (3, -2),
    // the second (-2, -3).
    for (int k = 0; k < orderX; ++k) std::swap(a, b), b = -b;
    const QelMathInterval turned = ACosPlusBSin(x, a, b);
    // o and w y vanish once there is a derivative in x.
    return orderX > 0 ? turned : turned + y * _w + _o;
  }
  QelMathFunctionXY* Duplicate() const override { return new TestTurn(*this); }
  QelMathFunctionXY* DeepDuplicateWithTol(const QelTolerance*) const override { return Duplicate(); }

 private:
  double _o, _a, _b, _w;
};

// -1 on the axis, 0 on the surface.
class TestDistance final : public QelMathFunctionRN {
 public:
  // Divided by their squared lengths, a and b yield the cosine and sine of the angle for a point
  // on the surface. With a = (2, 0, 0) the stored vector is (0.5, 0, 0), and a point 4 along it
  // gives 2 * 2 - 1 = 3.
  TestDistance(const QelMathPoint& origin, const QelMathVector& a, const QelMathVector& b)
      : QelMathFunctionRN(3), _origin(origin), _a(a / a.SquareNorm()), _b(b / b.SquareNorm()) {}
  using QelMathFunctionRN::Eval;
  using QelMathFunctionRN::EvalFirstDeriv;
  double Eval(const double* p) const override {
    const QelMathVector d = QelMathPoint(p[0], p[1], p[2]) - _origin;
    return (d * _a) * (d * _a) + (d * _b) * (d * _b) - 1;
  }
  double EvalFirstDeriv(int i, const double* p) const override {
    const QelMathVector d = QelMathPoint(p[0], p[1], p[2]) - _origin;
    return 2 * (d * _a) * _a[i] + 2 * (d * _b) * _b[i];
  }
  QelMathFunctionRN* Duplicate() const override { return new TestDistance(*this); }

 private:
  QelMathPoint _origin;
  QelMathVector _a, _b;
};

}  // namespace

// a and b must be perpendicular, of equal length and not zero: the radius is read from a alone,
// and the axis comes from their product. It is made a unit vector, so v starts out as a length.
TestCylinder& TestCylinder::CreateIn(QelGeoFactory& factory, const QelMathPoint& origin,
                                     const QelMathVector& a, const QelMathVector& b, double startU,
                                     double endU, double height) {
  return CreateSurface<TestCylinder>(factory, [&](TestCylinder& surface) {
    surface._origin = origin;
    surface._a = a;
    surface._b = b;
    surface._w = a ^ b;
    surface._w.Normalize();
    surface.StoreLimits(startU, 0, endU, height);
  });
}

// The axis vector keeps its length, so heights stay as they are. The present radius must not be
// zero, as it is the divisor.
void TestCylinder::SetRadius(double radius) {
  const double ratio = radius / _a.Norm();
  _a *= ratio;
  _b *= ratio;
  IsModified();
}

void TestCylinder::GetMaxLimits(QelSurLimits& limits) const {
  // Follows the radius: 3 allows heights from -300 to 300.
  const double reach = 100 * _a.Norm();
  SetLimitsOf(0, -reach, Qel2PI, reach, limits);
}

void TestCylinder::EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const {
  const double u = param.GetLocalParamU(), v = param.GetLocalParamV();
  const QelMathVector outwards = std::cos(u) * _a + std::sin(u) * _b;
  const QelMathVector along = std::cos(u) * _b - std::sin(u) * _a;
  std::fill_n(out, NumberOfOrders(order), QelMathVector());
  out[0] = (_origin - QelMathO) + outwards + v * _w;
  if (order >= 1) out[1] = along, out[2] = _w;
  if (order >= 2) out[3] = -outwards;
  if (order >= 3) out[6] = -along;
}

// Along the axis only the point moves.
void TestCylinder::EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
                           QelMathVector* out) const {
  if (v.empty()) return;
  const int count = NumberOfOrders(order);
  EvalOrders(ParamAt(u.LocalValue, v[0].LocalValue), order, out);
  for (std::size_t j = 1; j < v.size(); ++j) {
    std::copy(out, out + count, out + j * count);
    // Measured from the first value, not the previous one, so rounding does not add up along the
    // row.
    out[j * count] += (v[j].LocalValue - v[0].LocalValue) * _w;
  }
}

// Drops the point onto the surface along the radius; how far off it was is not looked at. a and b
// are equally long, so their length cancels in the angle, which comes out between -pi and pi.
QelSolutionDiagnostic TestCylinder::GetParam(const QelMathPoint& point, QelSurParam& param,
                                             const QelSurLimits& limits) const {
  const QelMathVector d = point - _origin;
  const double size = d.Norm() + point.DistanceTo(QelMathO) + 1;
  // Rounding grows with the distances involved. On a small radius a length error is a larger
  // angle: radius 0.1 makes the margin ten times as wide. Above 1 it is not narrowed, since it
  // serves the height as well.
  const double margin = size * GetToleranceObject().GetNumerical() / std::min(1.0, _a.Norm());
  return KeepWithinLimits(std::atan2(d * _b, d * _a), d * _w / _w.SquareNorm(), margin, margin, limits,
                          param);
}

// One formula holds for the whole surface, so the patch indices don't matter.
QelSurfaceEquation TestCylinder::CreateLocalEquation(int, int) const {
  QelSurfaceEquation equation;
  for (int k = 0; k < 3; ++k) equation[k] = std::make_unique<TestTurn>(_origin[k], _a[k], _b[k], _w[k]);
  return equation;
}

std::unique_ptr<QelMathFunctionRN> TestCylinder::CreateImplicitEquation() const {
  return std::make_unique<TestDistance>(_origin, _a, _b);
}

// The curve named U holds u fixed and runs along the axis, hence a line; the one named V is a
// circle.
QelIsoParameter TestCylinder::IsLinear() const { return QelIsoParameterU; }
QelIsoParameter TestCylinder::IsCircular() const { return QelIsoParameterV; }
void TestCylinder::GetMappingU(QelMathTransformation1D& map) const { map.SetCoef(1, 0); }
// A move that scales also scales w: by 2, and a step of 1 in v is 2 long.
void TestCylinder::GetMappingV(QelMathTransformation1D& map) const { map.SetCoef(_w.Norm(), 0); }

QelMathCurve* TestCylinder::GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const {
  if (iso == QelIsoParameterU) return new QelMathLine(EvalPoint(ParamAt(param.GetParamU(), 0)), _w);
  return new QelMathCircle(_origin + param.GetParamV() * _w, _a, _b, _a.Norm(), 1, 0);
}

// Unlike GetMathCurve, this makes a curve in the factory, trimmed to the present limits.
QelCurve* TestCylinder::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                               QelGeoFactory* factory) const {
  const auto [u0, v0, u1, v1] = GetLimits().GetExtremities();
  const auto [u, v] = param.GetParams();
  if (iso == QelIsoParameterU)
    return factory->CreateLine(EvalPoint(ParamAt(u, v0)), EvalPoint(ParamAt(u, v1)));
  const QelMathPlane plane(_origin + v * _w, _a, _b);
  return factory->CreateCircle(_a.Norm(), plane, u0, u1);
}

void TestCylinder::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager&) {
  const auto& cylinder = static_cast<const TestCylinder&>(source);
  _origin = cylinder._origin;
  _a = cylinder._a;
  _b = cylinder._b;
  // Copied, not computed from a and b: after a mirror it may point against their product.
  _w = cylinder._w;
  StoreLimits(cylinder.GetLimits());
}

// Origin and vectors move alike, so a moved point keeps its u and v, and the limits need no
// change.
void TestCylinder::MoveDefinition(const QelMathTransformation& transformation, QelTransfoManager&) {
  _origin = transformation * _origin;
  _a = transformation * _a;
  _b = transformation * _b;
  _w = transformation * _w;
}
