#pragma once

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "library/CurveKvo.m/Curves/QelHermiteNodes.h"
#include "library/CurveKvo.m/Curves/QelMultiArc.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/objects/QelKvoClass.h"

// A smooth curve through points with given tangents and, in the quintic form, given second derivatives. Each
// point stands at a knot, its parameter; between two knots lies one arc, see QelHermiteNodes.
//
// Points and arcs count from 1 and keep their numbers: those that an extension adds in front get 0, -1, …
class QEL_EXPORT QelSplineCurveKvo final
    : public QelKvoClass<QelSplineCurveKvo, QelMultiArc<QelCurveKvo>, QelSplineCurve> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelSplineCurveKvo", 120};
  using QelKvoClass::QelKvoClass;

  // --- Set-up, with the greatest limits
  // Quintic. The components are those of the sets that hold the coordinates.
  void Set(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
           const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds, int ix, int iy, int iz);
  // Cubic, in space; one parameter for each point.
  void Set(const QelMathSetOfPointsNDWithVectors* points, const double* params);

  int GetNumberOfPoints() const { return _nodes.GetCount(); }
  QelMathPoint GetPoint(int i) const {
    return _nodes.Get<QelMathPoint>(QelHermiteNodes::Points, FindNode(i));
  }
  QelMathVector GetTangent(int i) const {
    return _nodes.Get<QelMathVector>(QelHermiteNodes::Tangents, FindNode(i));
  }
  double GetParameter(int i) const { return _knots.GetKnots()[FindNode(i)]; }
  // The checked forms refuse a cubic curve while its model asks for continuous curvature.
  void SetPoint(int i, const QelMathPoint& point);
  void SetPointUnchecked(int i, const QelMathPoint& point);
  void SetTangent(int i, const QelMathVector& tangent);
  void SetTangentUnchecked(int i, const QelMathVector& tangent);
  // Moves a knot between its neighbours. The limits stay, as far as the curve still reaches; one that stands
  // on an end moves with it.
  void SetParameter(int i, double value);
  // Goes on from one end through further points. The first or last of them is that end, and stays what it is.
  // The limits stay. A cubic curve becomes quintic when its curvature is continuous; otherwise, or without
  // second derivatives, it goes on as a cubic.
  void Extrapol(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
                const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds, int ix, int iy,
                int iz);

  // --- Limits and parameters
  // Within the greatest limits.
  void SetLimits(const QelCrvLimits& limits) override;
  unsigned QueryLimitsManagement(QelCrvLimits*) const override { return 4; }

  // --- Evaluation
  void EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const override;
  QelCurveEquation GetArcEquation(int arc) const override;
  // Of quintic curves.
  int CreateProjection(QelPlane* plane, QelPCurve*& result, const QelSetOfCrvParams* in,
                       QelSetOfCrvParams* out) const override;

  // --- Dump
  std::size_t GetDynamicMemoryBytes() const override;
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void CopyDefinition(const QelCurveKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, const QelScaledParams& params) override;
  bool CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  void Define(const double* params, QelHermiteNodes nodes);
  int FindNode(int i) const;
  void CheckCurvature() const;
  void NodeHasChanged();
  // From global values.
  void PlaceLimits(double start, double end);

  QelHermiteNodes _nodes{3, 2};  // one at each knot
};
