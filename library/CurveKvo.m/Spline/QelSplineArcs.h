#pragma once

#include <initializer_list>
#include <memory>

#include "library/CurveKvo.m/Curves/QelCoordinateTypes.h"
#include "library/CurveKvo.m/Curves/QelHermiteNodes.h"
#include "library/CurveKvo.m/Curves/QelMultiArc.h"

class QelCompareContext;
struct QelCompareResult;
class QelKvoOutput;
class QelMathFunctionX;
class QelMathSetOfPointsND;
class QelMathSetOfPointsNDWithVectors;

// What splines through points have in common, in space and in the parameter plane of a surface: points with
// tangents and, in the quintic form, with second derivatives. Each point stands at a knot, its parameter;
// between two knots lies one arc, see QelHermiteNodes.
//
// Points count from 1. In space they keep their numbers, as arcs do: those that an extension adds in front
// get 0, -1, … In a parameter plane the first one is always 1.
template <class Base, int Dimension>
class QEL_EXPORT QelSplineArcs : public QelMultiArc<Base> {
 public:
  using QelMultiArc<Base>::QelMultiArc;
  using Point = typename QelCoordinateTypes<Dimension>::Point;
  using Vector = typename QelCoordinateTypes<Dimension>::Vector;
  using Map = typename QelCoordinateTypes<Dimension>::Map;

  int GetNumberOfPoints() const { return _nodes.GetCount(); }
  Point GetPoint(int i) const { return _nodes.Get<Point>(QelHermiteNodes::Points, FindNode(i)); }
  Vector GetTangent(int i) const { return _nodes.Get<Vector>(QelHermiteNodes::Tangents, FindNode(i)); }
  double GetParameter(int i) const { return _knots.GetKnots()[FindNode(i)]; }
  // The checked forms refuse a cubic curve while its model asks for continuous curvature.
  void SetPoint(int i, const Point& point);
  void SetPointUnchecked(int i, const Point& point);
  void SetTangent(int i, const Vector& tangent);
  void SetTangentUnchecked(int i, const Vector& tangent);

  // --- Limits and parameters
  using Base::GetMaxLimits;
  void SetLimits(const QelCrvLimits& limits) override;

  std::size_t GetDynamicMemoryBytes() const override;

 protected:
  using QelMultiArc<Base>::_knots;
  using QelMultiArc<Base>::_periodicity;
  using QelMultiArc<Base>::FindArc;

  // All that a set-up makes before it changes anything.
  struct Definition {
    QelKnotVector knots;
    QelHermiteNodes nodes;
  };
  // Quintic. The components are those of the sets that hold the coordinates.
  Definition Prepare(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
                     const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds,
                     std::initializer_list<int> components) const;
  // Cubic; one parameter for each point.
  Definition Prepare(const QelMathSetOfPointsNDWithVectors* points, const double* params) const;
  Definition Prepare(const double* params, QelHermiteNodes nodes) const;
  // With the greatest limits.
  void Store(Definition definition);
  // Goes on from one end through further points. The first or last of them is that end, and stays what it is.
  // The limits stay. A cubic curve becomes quintic when its curvature is continuous; otherwise, or without
  // second derivatives, it goes on as a cubic.
  void Extend(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
              const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds,
              std::initializer_list<int> components);

  int FindNode(int i) const;
  void CheckCurvature() const;
  void NodeHasChanged();
  void EvalSpline(const QelCrvParam& param, int order, Vector* out) const;
  std::unique_ptr<QelMathFunctionX> CreateArcFunction(int arc, int coordinate) const;

  void CopyDefinition(const QelCurveKvo& source, QelCloneManager& manager) override;
  // Moves the points, and lets the parameters grow.
  void MoveSpline(const Map& map, double growth);
  bool CompareSpline(const QelSplineArcs& other, QelCompareContext& context, QelCompareResult& result) const;
  void DumpKnots(QelKvoOutput& output) const;

  QelHermiteNodes _nodes{Dimension, 2};  // one at each knot
};
