/*
 * Supplies tests with a curve whose arcs are plain cubics, so that expected values can be worked
 * out by hand. The knots say which arc a parameter belongs to, and the coefficients of that arc
 * give the point and its derivatives. Define must run before anything is evaluated, and Create
 * sees to that while the object is being made.
 */
#pragma once

#include <array>
#include <utility>
#include <vector>

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "library/CurveKvo.m/Curves/QelMultiArc.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoClass.h"

// A curve of several arcs for the tests of the bases: one cubic for each arc, in its local parameter. The
// arcs need not join.
class TestCubics final : public QelKvoClass<TestCubics, QelMultiArc<QelCurveKvo>, QelCurve> {
 public:
  static constexpr QelKvoClassInfo kInfo{"TestCubics", 0};
  using QelKvoClass::QelKvoClass;
  using Cubic = std::array<QelMathVector, 4>;  // coefficients

  // The cubics over their knots, with the greatest limits.
  static QelCurve* Create(QelGeoFactory& factory, const std::vector<double>& knots,
                          const std::vector<Cubic>& arcs) {
    return QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->Create<TestCubics>(
        [&](TestCubics& curve) { curve.Define(knots, arcs); });
  }
  // The cast is not checked, so the curve must come from Create.
  static TestCubics& Of(QelCurve* curve) { return static_cast<TestCubics&>(*curve->GetImplKvo()); }

  // There must be one cubic for each span between neighbouring knots, so one fewer than knots; the
  // sizes are not compared. Each arc is evaluated in its local parameter.
  void Define(const std::vector<double>& knots, const std::vector<Cubic>& arcs, int indexOffset = 0) {
    std::vector<int> multiplicities(knots.size(), 1);
    // Fourfold end knots are what degree 3 takes for a range from the first knot to the last.
    multiplicities.front() = multiplicities.back() = 4;
    _knots.SetNonUniformKnotVector(3, false, static_cast<int>(knots.size()), knots.data(),
                                   multiplicities.data(), indexOffset);
    _arcs = arcs;
    double low, high;
    _knots.GetMaxExtremities(low, _start.ArcNumber, high, _end.ArcNumber);
    _start.LocalValue = low;
    _end.LocalValue = high;
  }
  const QelCurveMultiArcParamRef& Reference() const {
    return static_cast<const QelCurveMultiArcParamRef&>(*GetParamReference());
  }

  void SetLimits(const QelCrvLimits& limits) override { StoreLimits(limits); }
  void EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const override {
    const QelParamData position = Locate(param);
    // Arc numbers start at 1 minus the index offset. With offset 0 arc 1 is the first cubic, with
    // offset 2 it is arc -1, as -1 + 2 - 1 = 0.
    const Cubic& c = _arcs[position.ArcNumber + _knots.GetIndexOffset() - 1];
    const double t = position.LocalValue;
    // Nested multiplication, then its derivatives by the local parameter. With all coefficients 1
    // and t = 2 the four orders give 15, 17, 14 and 6. The caller provides room for order + 1
    // vectors, and entries beyond the third derivative are not written.
    out[0] = c[0] + t * (c[1] + t * (c[2] + t * c[3]));
    if (order >= 1) out[1] = c[1] + t * (2 * c[2] + 3 * t * c[3]);
    if (order >= 2) out[2] = 2 * c[2] + 6 * t * c[3];
    if (order >= 3) out[3] = 6 * c[3];
  }
  QelCurveEquation GetArcEquation(int arc) const override {
    const Cubic& c = _arcs[arc + _knots.GetIndexOffset() - 1];
    // Builds the polynomial of one coordinate, k = 0, 1, 2 for x, y, z, with the constant term
    // first.
    const auto make = [&c](int k) {
      const double coefficients[4] = {c[0][k], c[1][k], c[2][k], c[3][k]};
      return std::make_unique<QelMathPolynomX>(3, coefficients);
    };
    return {make(0), make(1), make(2)};
  }

  void Dump(QelKvoOutput&) const override {}
  // Nothing is written or read, so the cubics do not pass through a save and load.
  void Stream(QelKvoStream&) const override {}
  void UnStream(QelListPtrQelIKvoObject&, QelKvoStream&) override {}

 protected:
  void CopyDefinition(const QelCurveKvo& source, QelCloneManager&) override {
    const auto& curve = static_cast<const TestCubics&>(source);
    CopyKnotsAndLimits(curve);
    _arcs = curve._arcs;
  }
  void MoveDefinition(const QelMathTransformation& motion, const QelScaledParams&) override {
    for (Cubic& arc : _arcs) {
      // The constant term is a position, so it is moved as a point and takes the translation. The
      // other coefficients are vectors and take only the linear part: a shift by (1, 0, 0) changes
      // arc[0] alone, a scaling by 2 doubles all four. The local parameter keeps its meaning.
      arc[0] = motion * (QelMathO + arc[0]) - QelMathO;
      for (int k = 1; k < 4; ++k) arc[k] = motion * arc[k];
    }
  }
  // Any two curves count as equal here, whatever their coefficients.
  bool CompareDefinition(const QelCurveKvo&, QelCompareContext&, QelCompareResult&) const override {
    return true;
  }

 private:
  std::vector<Cubic> _arcs;
};
