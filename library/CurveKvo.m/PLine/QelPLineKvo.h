#pragma once

#include <cmath>

#include "library/CurveKvo.m/PCurves/QelMonoArcPCurveKvo.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/objects/QelKvoClass.h"

struct LimitCompactInfo;

// A straight line in the parameter plane of a surface: (u, v)(t) = Origin + t * Direction, t from Start to
// End.
//
// A line of constant u that runs towards greater v is stored as (u, 0) + v * (0, 1): its parameter is v
// itself. Likewise one of constant v. On any other line the parameter is the length in the parameter plane, 0
// in the middle; a transformation of the plane can stretch the direction.
class QEL_EXPORT QelPLineKvo final : public QelKvoClass<QelPLineKvo, QelMonoArcPCurveKvo, QelPLine> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelPLineKvo", 150};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. A refused change leaves the line as it was.
  void Set(const QelSurParam& start, const QelSurParam& end, QelSurface* support);
  void SetStartPoint(const QelSurParam& start);
  void SetEndPoint(const QelSurParam& end);
  QelSurParam GetStartPoint() const { return EvalPointUV(ParamAt(_start)); }
  QelSurParam GetEndPoint() const { return EvalPointUV(ParamAt(_end)); }
  // Which parameter is constant, whatever the direction in which the line runs.
  QelIsoParameter GetIsoKind() const;

  // --- Limits and parameters
  // As far as the line runs within the support. On a plane it may be longer. One that runs around the support
  // has one turn, which lies where the line is.
  using QelCurveKvo::GetMaxLimits;
  void GetMaxLimits(QelCrvLimits& limits) const override;
  void GetMaxLimitsAround(const QelMathInterval& range, QelCrvLimits& limits) const override;
  bool IsClosed() const override { return false; }
  // The length in the parameter plane.
  double GetNaturalParamFromParam(const QelCrvParam& param) const override;
  void GetParamFromNaturalParam(double natural, QelCrvParam& param) const override;
  double GetParamResolution(const QelCrvLimits& limits) const override;
  // The foot of the perpendicular from the point.
  QelSolutionDiagnostic GetParamUV(const QelSurParam& point, QelCrvParam& param) const override;

  // --- Evaluation and shape
  void EvalOrdersUV(const QelCrvParam& param, int order, QelMathVector2D* out) const override;
  QelCurveEquationUV GetArcEquationUV(int arc) const override;
  // Lines on planes, rulings, and the circles of constant u or v.
  bool HasMathCurve() const override;
  QelMathCurve* GetMathCurve() const override;
  QelCurve* CreateEquivalentCurve(QelGeoFactory* factory, const QelSetOfCrvParams* in,
                                  QelSetOfCrvParams* out) const override;

  // --- Boxes
  using QelPCurveKvo::GetBoundingBoxUV;
  void GetBoundingBoxUV(const QelCrvLimits& limits, QelSurLimits& box) const override;
  void GetBoundingBox(QelMathBox& box) const override;
  void GetBox(const QelCrvLimits& limits, QelMathBox& box) const override;
  int GetAdvancedBox(const QelCrvLimits& limits, QelMathAdvancedBox& box) const override;

  // --- Copies and motions
  bool IsInvariant2D(const QelMathTransformation2D& transformation,
                     QelMathTransformation1D* map) const override;
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override;
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double& oldInfinite,
                                                     const QelCloneManager* manager) override;
  void ReframeRange(double& start, double& end, double oldInfinite) const override;
  unsigned QueryLimitsManagement(QelCrvLimits*) const override { return QelLimitsFollow | QelLimitsGrow; }

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;
  void SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream, QelListPtrQelIKvoObject& links,
                                                  LimitCompactInfo& limits) override;

 protected:
  void CopyDefinition(const QelCurveKvo& source, QelCloneManager& manager) override;
  QelMathTransformation1D TransformDefinitionUV(const QelMathTransformation2D& transformation,
                                                double growth) override;
  bool CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                           QelCompareResult& result) const override;
  double GetSupportMargin() const override { return 0.001; }
  bool StaysOnSupport(const QelSurLimits& limits, const QelSurLimits& box, double gap,
                      std::string& text) const override;

 private:
  struct Record;

  QelMathVector2D PointAt(double t) const { return _origin + t * _direction; }
  // Whether the parameter is u or v itself.
  QelIsoParameter GetStoredKind() const;
  static void CheckExtremities(const QelMathVector2D& start, const QelMathVector2D& end);
  void ComputeFromExtremities(const QelMathVector2D& start, const QelMathVector2D& end);
  // Takes rounding off a line that is nearly one of constant u or v. The limits stay.
  void SetEquation(const QelMathVector2D& origin, const QelMathVector2D& direction);
  bool FindLimitsOnSupport(double& low, double& high) const;
  bool RunsAround() const;
  double FindEndTowards(double t, double end) const;
  bool IsInside(const QelMathVector2D& place, int k, const QelMathInterval& range) const;
  // The axis that the line follows more closely: 0 for u, 1 for v.
  int GetMainAxis() const { return std::abs(_direction[0]) > std::abs(_direction[1]) ? 0 : 1; }
  void CutToSupport();
  void ReframeCoordinates(double& from, double& to, int axis, double oldInfinite) const;

  QelMathVector2D _origin;
  QelMathVector2D _direction{0, 1};
};
