#pragma once

#include <initializer_list>

#include "library/CurveKvo.m/Curves/QelHermiteNodes.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvoParamReference.h"
#include "platform/objects/QelKnotVector.h"

// Base of the surfaces of straight lines between two curves A and B, each at the same parameter of both:
//   S(u, v) = A(u) + w * (B(u) - A(u)),    w = (v - vA) / (vB - vA).
// v goes on beyond both curves, as far as the infinite length of the model.
//
// It owns the curves: splines through points with derivatives, one pair at each of its knots in u.
class QEL_EXPORT QelRuledSurfaceBaseKvo : public QelSurfaceKvo {
 public:
  // --- Limits and parameters
  using QelSurfaceKvo::GetMaxLimits;
  void GetMaxLimits(QelSurLimits& limits) const override;
  const QelKnotVector* GetKnotVectorU() const override { return &_knots; }
  const QelSurParamReference* GetParamReference() const override { return &_paramReference; }
  unsigned QueryLimitsManagement(QelSurLimits*) const override {
    return QelLimitsCanBeCut | QelLimitsDecidedElsewhere;
  }

  // --- Evaluation
  void EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const override;
  void EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
               QelMathVector* out) const override;
  QelSurfaceEquation CreateLocalEquation(int i, int j) const override;

  // --- Copies
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double& oldInfinite,
                                                     const QelCloneManager* manager) override;

  std::size_t GetDynamicMemoryBytes() const override;

 protected:
  explicit QelRuledSurfaceBaseKvo(QelKvoContainer* container = nullptr);

  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

  // A line of the dump for each point, with its text.
  struct DumpLine {
    const char* text;
    const QelHermiteNodes& nodes;
    QelHermiteNodes::Order order;
  };
  void DumpPoints(QelKvoOutput& output, std::initializer_list<DumpLine> lines) const;

  // The end of the record: the limits, and where v is on the two curves, which records of versions before the
  // given one can lack. After reading, the surface takes over the knots and curves that were read before.
  void ExchangeRanges(QelKvoStreamImpl& record, int versionWithCurves, QelKnotVector knots, QelHermiteNodes a,
                      QelHermiteNodes b);

  QelKnotVector _knots{3};
  QelHermiteNodes _a{3, 2}, _b{3, 2};
  double _vA = 0.0, _vB = 1.0;

 private:
  // One coordinate on an arc, from 0: the coefficients of A and of B - A. Differences are taken here, where
  // far from the origin they lose nothing.
  struct Polynomials {
    double a[6], difference[6];
    int degree;
  };
  Polynomials GetPolynomials(int place, int coordinate) const;
  // Where the arc stands, from 0.
  int FindArc(int arc) const;

  QelSurfaceKvoParamReference _paramReference{this};
};
