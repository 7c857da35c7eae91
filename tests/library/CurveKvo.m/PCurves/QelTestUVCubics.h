/*
 * Gives tests a p-curve made of cubic arcs in u and v that meet with equal places and tangents at
 * given nodes. Create builds the object in a factory and hands it to Define, which turns the nodes
 * into one array of coefficients per arc, a knot vector and the limits. Evaluation then finds the
 * arc of a parameter through the knots and works in that arc's local value. So the arcs and the
 * knots have to be changed together.
 */
#pragma once

#include <array>
#include <vector>

#include "library/CurveKvo.m/Curves/QelMultiArc.h"
#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoClass.h"

// A p-curve of several arcs for the tests of the base, which does all that can be left to it: cubics through
// nodes with tangents.
class TestUVCubics final : public QelKvoClass<TestUVCubics, QelMultiArc<QelPCurveKvo>, QelPCurve> {
 public:
  static constexpr QelKvoClassInfo kInfo{"TestUVCubics", 0};
  using QelKvoClass::QelKvoClass;

  // The tangent is the derivative by t, not a unit direction. From node to node t has to grow, as
  // Define divides by the step.
  struct Node {
    double t;
    QelMathVector2D point, tangent;
  };
  static QelPCurve* Create(QelGeoFactory& factory, QelSurface* support, const std::vector<Node>& nodes) {
    return QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->Create<TestUVCubics>(
        [&](TestUVCubics& curve) {
          curve.SubscribeToSupport(curve.CheckSurfacePointer(support));
          curve.Define(nodes);
        });
  }
  // The cast checks nothing, so the curve has to come from Create.
  static TestUVCubics& Of(QelPCurve* curve) { return static_cast<TestUVCubics&>(*curve->GetImplKvo()); }

  void Define(const std::vector<Node>& nodes, int indexOffset = 0) {
    std::vector<double> values;
    std::vector<int> multiplicities(nodes.size(), 1);
    // A cubic that starts and ends at its outer nodes needs these knots four times, the inner ones
    // once. Reading front and back needs a node to be there.
    multiplicities.front() = multiplicities.back() = 4;
    _arcs.clear();
    for (std::size_t i = 0; i < nodes.size(); ++i) {
      values.push_back(nodes[i].t);
      if (i == 0) continue;
      const Node &a = nodes[i - 1], &b = nodes[i];
      const double h = b.t - a.t;
      const QelMathVector2D chord = b.point - a.point;
      // Coefficients run from the constant up, in the distance from node a. With h = 2, a chord of
      // 4 and both tangents 1 they are 1.5 and -0.5 for the square and the cube: at 2 this gives 2
      // + 6 - 4 = 4 with slope 1 + 6 - 6 = 1.
      _arcs.push_back({a.point, a.tangent, (3 * chord - h * (2 * a.tangent + b.tangent)) / (h * h),
                       (h * (a.tangent + b.tangent) - 2 * chord) / (h * h * h)});
    }
    _knots.SetNonUniformKnotVector(3, false, static_cast<int>(nodes.size()), values.data(),
                                   multiplicities.data(), indexOffset);
    double low, high;
    // A new definition resets the limits to the whole curve.
    _knots.GetMaxExtremities(low, _start.ArcNumber, high, _end.ArcNumber);
    _start.LocalValue = low;
    _end.LocalValue = high;
  }

  void SetLimits(const QelCrvLimits& limits) override { StoreLimits(limits); }
  void EvalOrdersUV(const QelCrvParam& param, int order, QelMathVector2D* out) const override {
    const QelParamData position = Locate(param);
    // With an index offset of 0 the first arc has number 1, with 1 it has number 0.
    const Cubic& c = _arcs[position.ArcNumber + _knots.GetIndexOffset() - 1];
    const double t = position.LocalValue;
    out[0] = c[0] + t * (c[1] + t * (c[2] + t * c[3]));
    if (order >= 1) out[1] = c[1] + t * (2 * c[2] + 3 * t * c[3]);
    if (order >= 2) out[2] = 2 * c[2] + 6 * t * c[3];
    if (order >= 3) out[3] = 6 * c[3];
  }
  QelCurveEquationUV GetArcEquationUV(int arc) const override {
    const Cubic& c = _arcs[arc + _knots.GetIndexOffset() - 1];
    const auto make = [&c](int k) {
      const double coefficients[4] = {c[0][k], c[1][k], c[2][k], c[3][k]};
      return std::make_unique<QelMathPolynomX>(3, coefficients);
    };
    return {make(0), make(1)};
  }
  double GetParamResolution(const QelCrvLimits&) const override { return 1e-12; }

  void Dump(QelKvoOutput&) const override {}
  void Stream(QelKvoStream&) const override {}
  void UnStream(QelListPtrQelIKvoObject&, QelKvoStream&) override {}

 protected:
  void CopyDefinition(const QelCurveKvo& source, QelCloneManager&) override {
    const auto& curve = static_cast<const TestUVCubics&>(source);
    CopyKnotsAndLimits(curve);
    _arcs = curve._arcs;
  }
  QelMathTransformation1D TransformDefinitionUV(const QelMathTransformation2D& map, double) override {
    for (Cubic& arc : _arcs) {
      // The constant is a place and is mapped as a point, the rest as vectors. The local parameter
      // stays the same.
      arc[0] = map * (QelMathPoint2D() + arc[0]) - QelMathPoint2D();
      for (int k = 1; k < 4; ++k) arc[k] = map * arc[k];
    }
    return {};
  }
  bool CompareDefinitionUV(const QelPCurveKvo&, QelCompareContext&, QelCompareResult&) const override {
    return true;
  }

 private:
  using Cubic = std::array<QelMathVector2D, 4>;  // coefficients
  std::vector<Cubic> _arcs;
};
