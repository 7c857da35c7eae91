#pragma once

#include <memory>
#include <vector>

#include "platform/framework/QelExport.h"

class QelCrvEvalCommand;
class QelCrvLimits;
class QelCrvParam;
class QelCrvParamReference;
class QelCurve;
struct QelCurveOutline;
class QelIKvoUnknown;
class QelKvoQueryManager;
class QelMathFunctionX;
class QelMathInterval;
class QelMathPoint;
class QelMathVector;

// A curve as the platform sees it: services that work on any curve ask these operations of it.
class QEL_EXPORT QelCurveSource {
 public:
  // Null outputs are skipped.
  virtual void Eval(const QelCrvParam& param, const QelCrvEvalCommand& command, QelMathPoint* point,
                    QelMathVector* first, QelMathVector* second, QelMathVector* third) const = 0;
  virtual void GetLimits(QelCrvLimits& limits) const = 0;
  virtual void GetMaxLimits(QelCrvLimits& limits) const = 0;
  // The same for what stands on the curve, or is made from it, between these parameters: the greatest limits
  // of what goes around lie where its current ones are, and those of its users are others.
  virtual void GetMaxLimitsAround(const QelMathInterval& range, QelCrvLimits& limits) const;
  virtual void GetInternalMaxLimits(int arc, QelCrvLimits& limits) const = 0;
  virtual int GetNumberOfComponent() const = 0;  // of arcs
  // Adds the global values inside a range between which the curve is smooth, in any order. By default the
  // borders of its arcs. On a closed curve the range lies within one turn: see QelCurveBorders, which whoever
  // samples a curve asks.
  virtual void AddBorders(const QelMathInterval& range, std::vector<double>& borders) const;
  // Its smooth parts, over these limits or more. A curve can keep them.
  virtual std::shared_ptr<const QelCurveOutline> GetOutline(const QelCrvLimits& limits) const;
  virtual bool IsClosed() const = 0;
  virtual const QelCrvParamReference* GetParamReference() const = 0;
  // The functions of GetEquation live while the curve is locked.
  virtual void Lock(const void* owner) = 0;
  virtual void Unlock(const void* owner) = 0;
  // The three coordinates over one arc, in its local parameter.
  virtual void GetEquation(int arc, const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                           const QelMathFunctionX*& z) const = 0;
  // Passes a limits query on to what the curve stands on, or cuts the curve back to the limits.
  virtual void PropagateQuery(QelIKvoUnknown*, const QelCrvLimits&, QelKvoQueryManager&) {}

 protected:
  ~QelCurveSource() = default;
};

// Null for null and for a removed object.
QEL_EXPORT QelCurveSource* QelSourceOf(const QelCurve* curve);
