#pragma once

#include "platform/interfaces/QelForeignGeometryData.h"
#include "platform/objects/QelCrvParamRefMonoArc.h"

class QelCrvLimits;
class QelCurve;
class QelKnotVector;
class QelMathTransformation;
class QelMathTransformation1D;

// What foreign curves in space and in a parameter plane have in common. Parameters and limits that the data
// hands out carry its parameter reference.
class QEL_EXPORT QelForeignCurveBaseData : public QelForeignGeometryData {
 public:
  // Null: one arc. Belongs to the data.
  virtual const QelKnotVector* GetKnotVector() const;
  virtual void SetLimits(const QelCrvLimits& limits) = 0;
  virtual void GetLimits(QelCrvLimits& limits) const = 0;
  virtual void GetMaxLimits(QelCrvLimits& limits) const = 0;
  virtual void GetInternalMaxLimits(int arc, QelCrvLimits& limits) const;
  virtual bool IsClosed() const;
  // Whether the transformation maps the curve onto itself, or onto another one. The map, which can be null,
  // takes a parameter to that of the image point. By default as for any curve that can be evaluated, but a
  // curve in space without GetParam is only invariant under the identity.
  virtual bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation1D* map) const;
  virtual bool IsConfused(const QelMathTransformation& transformation, const QelCurve* other,
                          QelMathTransformation1D* map) const;

  // Converts through the knot vector, when there is one.
  const QelCrvParamReference* GetParamReference() const;

 private:
  class OnKnots final : public QelCrvParamReference {
   public:
    explicit OnKnots(const QelForeignCurveBaseData* data) : _data(data) {}
    double ComputeGlobalParam(const QelParamData& position) const override;
    void ComputeLocalPosition(double global, QelParamData& position) const override;
    void ComputeLocalPositions(double global1, QelParamData& position1, double global2,
                               QelParamData& position2) const override;

   private:
    const QelForeignCurveBaseData* _data;
  };

  QelCrvParamRefMonoArc _monoArc;
  OnKnots _onKnots{this};
};
