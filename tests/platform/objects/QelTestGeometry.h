/*
 * Provides a curve and a surface given by simple formulas, so that tests can work out the expected
 * points, derivatives and equations by hand. In both, one knot vector supplies the parameter
 * reference, the number of arcs and the limits, so these agree with one another. Evaluation goes
 * straight to the formula with global parameters, while the surface's equations use parameters
 * local to a patch. Operations without a use here are empty and leave their output arguments as
 * they were.
 */
#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "platform/functions/QelMathPolynomXY.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathVector.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCrvParamRefMonoArc.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelGeometryKvo.h"
#include "platform/objects/QelKvoClass.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurfaceSource.h"
#include "platform/objects/QelTestSupport.h"

// The operations that test geometry has no use for.
class TestGeometryKvo : public QelGeometryKvo {
 public:
  using QelGeometryKvo::QelGeometryKvo;
  int _IsStreamable(int, unsigned char&) const override { return 0; }
  void Stream(QelKvoStream&) const override {}
  void UnStream(QelListPtrQelIKvoObject&, QelKvoStream&) override {}
  void GetBoundingBox(QelMathBox&) const override {}
  void CompareGeometry(const QelGeometryKvo*, QelCompareContext&, QelCompareResult&) const override {}
};

// A curve given by its formula t -> C(t), C'(t), C''(t), with one arc between two neighbouring knots.
class TestCurve final : public QelKvoClass<TestCurve, TestGeometryKvo, QelCurve>, public QelCurveSource {
 public:
  static constexpr QelKvoClassInfo kInfo{"TestCurve", 0};
  using Formula = std::function<void(double t, QelMathPoint&, QelMathVector&, QelMathVector&)>;

  // The container is ignored and the formula is empty, so the limits can be asked for, but Eval
  // would throw std::bad_function_call.
  explicit TestCurve(QelKvoContainer* = nullptr) : TestCurve({}, {0, 1}) {}
  TestCurve(Formula formula, std::vector<double> knots, bool closed = false)
      : _formula(std::move(formula)),
        _knots(closed, static_cast<int>(knots.size()), knots.data(), 2, 0, QelGetDefaultTolerance()),
        _reference(_knots) {}
  // a + t * b
  static std::unique_ptr<TestCurve> Line(const QelMathPoint& a, const QelMathVector& b,
                                         std::vector<double> knots) {
    // The formula captures a and b by value because it outlives this call. The vector b need not
    // have unit length: a step of 1 in t moves the point by the whole of b.
    return std::make_unique<TestCurve>(
        [=](double t, QelMathPoint& c, QelMathVector& d1, QelMathVector& d2) {
          c = a + t * b;
          d1 = b;
          d2 = {};
        },
        std::move(knots));
  }
  // The unit circle, closed, or a helix that rises by `pitch` a radian.
  static std::unique_ptr<TestCurve> Circle(std::vector<double> knots, double pitch = 0) {
    // Whether the curve is closed follows from the pitch alone. The knots are not checked against
    // it, so for a circle they have to span a full turn of two pi.
    return std::make_unique<TestCurve>(
        [=](double t, QelMathPoint& c, QelMathVector& d1, QelMathVector& d2) {
          c = {std::cos(t), std::sin(t), pitch * t};
          d1 = {-std::sin(t), std::cos(t), pitch};
          d2 = {-std::cos(t), -std::sin(t), 0};
        },
        std::move(knots), pitch == 0);
  }

  QelCurve* Get() const { return static_cast<QelCurve*>(GetInterface()); }
  // The limits below carry the same pointer that is returned here. It points to a member and is
  // good only as long as the curve lives.
  const QelCrvParamReference* GetParamReference() const override {
    if (_knots.GetNumberOfArcs() == 1) return &_monoArc;
    return &_reference;
  }

  QelCurveSource* AsCurve() override { return this; }
  // The formula computes all its results in one go, and only those with a non-null pointer are
  // handed out. The command is ignored, and the last output is not written.
  void Eval(const QelCrvParam& param, const QelCrvEvalCommand&, QelMathPoint* point, QelMathVector* first,
            QelMathVector* second, QelMathVector*) const override {
    QelMathPoint c;
    QelMathVector d1, d2;
    _formula(param.GetParam(), c, d1, d2);
    if (point) *point = c;
    if (first) *first = d1;
    if (second) *second = d2;
  }
  void GetLimits(QelCrvLimits& limits) const override { GetMaxLimits(limits); }
  void GetMaxLimits(QelCrvLimits& limits) const override {
    const double* const knots = _knots.GetKnots();
    // There is one more knot than arcs, so this index is the last knot: 0, 1, 3 makes two arcs and
    // limits of 0 to 3.
    limits.SetExtremities(knots[0], knots[_knots.GetNumberOfArcs()], GetParamReference());
  }
  // Arcs count from 1, so with knots 0, 1, 3 arc 2 runs from 1 to 3. An arc outside 1 to the
  // number of arcs would read beyond the knots.
  void GetInternalMaxLimits(int arc, QelCrvLimits& limits) const override {
    const double* const knots = _knots.GetKnots();
    limits.SetExtremities(knots[arc - 1], knots[arc], GetParamReference());
  }
  int GetNumberOfComponent() const override { return _knots.GetNumberOfArcs(); }
  bool IsClosed() const override { return _knots.IsPeriodic(); }
  void Lock(const void*) override {}
  void Unlock(const void*) override {}
  void GetEquation(int, const QelMathFunctionX*&, const QelMathFunctionX*&,
                   const QelMathFunctionX*&) const override {}

 private:
  Formula _formula;
  // Must stay ahead of _reference, which is built from it; members are initialised in the order of
  // declaration.
  QelKnotVector _knots;
  CurveReferenceOnKnots _reference;
  QelCrvParamRefMonoArc _monoArc;
};

// The surface (u, v, z(u, v)) over the same knots in both directions, z(u, v) = k * (u - v)^2.
class TestSurface final : public QelKvoClass<TestSurface, TestGeometryKvo, QelSurface>,
                          public QelSurfaceSource {
 public:
  static constexpr QelKvoClassInfo kInfo{"TestSurface", 0};

  // With a factor of 0 the surface is the plane z = 0 over the unit square.
  explicit TestSurface(QelKvoContainer* = nullptr) : TestSurface(0, {0, 1}) {}
  TestSurface(double k, std::vector<double> knots)
      : _k(k),
        _knots(false, static_cast<int>(knots.size()), knots.data(), 2, 0, QelGetDefaultTolerance()),
        _reference(_knots) {}

  QelSurface* Get() const { return static_cast<QelSurface*>(GetInterface()); }
  int GetLockCount() const { return _locks; }
  // Unlike the curve, the surface returns the reference on knots even when there is a single
  // patch.
  const QelSurParamReference* GetParamReference() const override { return &_reference; }

  QelSurfaceSource* AsSurface() override { return this; }
  // With k = 1 the point at (3, 1) has z = 4, and the derivatives there are (1, 0, 4) and (0, 1,
  // -4).
  void EvalPoint(const QelSurParam& param, QelMathPoint& point) const override {
    const auto [u, v] = param.GetParams();
    point = {u, v, _k * (u - v) * (u - v)};
  }
  void EvalFirstDeriv(const QelSurParam& param, QelMathVector& du, QelMathVector& dv) const override {
    const auto [u, v] = param.GetParams();
    du = {1, 0, 2 * _k * (u - v)};
    dv = {0, 1, -2 * _k * (u - v)};
  }
  void GetLimits(QelSurLimits& limits) const override { GetMaxLimits(limits); }
  void GetMaxLimits(QelSurLimits& limits) const override {
    const double low = _knots.GetKnots()[0], high = _knots.GetKnots()[_knots.GetNumberOfArcs()];
    limits.SetExtremities(low, low, high, high, &_reference);
  }
  // The index i goes with u and j with v, both from 1. With knots 0, 1, 3 the patch (2, 1) covers
  // u from 1 to 3 and v from 0 to 1.
  void GetInternalMaxLimits(int i, int j, QelSurLimits& limits) const override {
    const double* const knots = _knots.GetKnots();
    limits.SetExtremities(knots[i - 1], knots[j - 1], knots[i], knots[j], &_reference);
  }
  void GetNumberOfArcs(int& nbU, int& nbV) const override { nbU = nbV = _knots.GetNumberOfArcs(); }
  // Counts locks whoever takes them, so a test can see from a count of 0 that they were balanced
  // in total, not that each owner released its own.
  void Lock(const void*) override { ++_locks; }
  void Unlock(const void*) override { --_locks; }
  // In local parameters s, t of the patch that starts at (a, b).
  void GetEquation(int i, int j, const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                   const QelMathFunctionXY*& z) const override {
    // With u = a + s and v = b + t, z is k * (d + s - t)^2. The coefficients run through the
    // powers of t first, then of s: 1, t, t^2, s, st, and so on. For k = 1, a = 1, b = 0 they are
    // 1, -2, 1, 2, -2, 0, 1, 0, 0; at s = 1, t = 0 that sums to 4, which is (2 - 0)^2.
    const double a = _knots.GetKnots()[i - 1], b = _knots.GetKnots()[j - 1], d = a - b;
    const double cx[] = {a, 0, 1, 0}, cy[] = {b, 1, 0, 0};
    const double cz[] = {_k * d * d, -2 * _k * d, _k, 2 * _k * d, -2 * _k, 0, _k, 0, 0};
    // The surface owns the functions it hands out. Each call adds three and removes none, so
    // pointers from earlier calls stay good until the surface goes.
    _functions.push_back(std::make_unique<QelMathPolynomXY>(1, 1, cx, 0.0, 0.0));
    x = _functions.back().get();
    _functions.push_back(std::make_unique<QelMathPolynomXY>(1, 1, cy, 0.0, 0.0));
    y = _functions.back().get();
    _functions.push_back(std::make_unique<QelMathPolynomXY>(2, 2, cz, 0.0, 0.0));
    z = _functions.back().get();
  }
  void GetGlobalEquation(const QelMathFunctionXY*&, const QelMathFunctionXY*&,
                         const QelMathFunctionXY*&) const override {}

 private:
  double _k;
  QelKnotVector _knots;
  SurfaceReferenceOnKnots _reference;
  int _locks = 0;
  // Holds pointers rather than the functions themselves, so that growth of the vector does not
  // move a function that a caller still uses.
  mutable std::vector<std::unique_ptr<const QelMathFunctionXY>> _functions;
};
