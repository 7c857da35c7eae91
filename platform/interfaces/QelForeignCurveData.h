#pragma once

#include "platform/functions/QelCurveEquation.h"
#include "platform/interfaces/QelForeignCurveBaseData.h"

class QelCrvEvalCommand;
class QelCrvEvalLocal;
class QelCrvEvalResult;
class QelCrvParam;
class QelMathCurve;
class QelMathPoint;
enum QelSolutionDiagnostic : int;

// The data of a QelIForeignCurve, a curve in space. It has to tell points and derivatives, limits and the
// equations of its arcs; the rest follows from these unless the data knows better.
class QEL_EXPORT QelForeignCurveData : public QelForeignCurveBaseData {
 public:
  static constexpr const char* kName = "QelForeignCurveData";

  QelForeignCurveData* Clone(QelCloneManager& manager) const override = 0;

  // Evenly spread over the limits, from end to end.
  virtual void Eval(const QelCrvLimits& limits, int count, const QelCrvEvalCommand& command,
                    QelCrvEvalResult& result) const;
  // Sets what the command asks for, and the command.
  virtual void Eval(const QelCrvParam& param, const QelCrvEvalCommand& command,
                    QelCrvEvalLocal& result) const = 0;
  // A line or circle as plain mathematics, or null. It needn't have the curve's parameters: these are
  // measured. The caller deletes it.
  virtual QelMathCurve* GetMathCurve() const;
  virtual bool HasMathCurve() const;  // whether GetParam is offered
  // The parameter of a point on the curve; with limits, one that lies within them. By default internal error
  // QelErrorNotPossible.
  virtual QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelCrvParam& param,
                                         const QelCrvLimits& limits) const;
  virtual QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelCrvParam& param) const;
  // The coordinates over one arc, in its local parameter.
  virtual QelCurveEquation GetArcEquation(int arc) const = 0;
};
