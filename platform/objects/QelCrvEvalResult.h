#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathSetOfVectors.h"
#include "platform/objects/QelCrvEvalCommand.h"

// What was evaluated at several parameters of a curve, numbered from 0. There is a set for each part that the
// command asks for. Preparing the object again reuses the memory; command and count may come in either order.
class QEL_EXPORT QelCrvEvalResult {
 public:
  QelCrvEvalResult();

  void SetNumberOfPoints(int count);
  void SetCommand(const QelCrvEvalCommand& command);
  int GetNumberOfPoints() const { return _count; }

  // Null when not asked for.
  QelMathSetOfPoints* GetPoints() { return Has(QelCrvEvalCommand::EvalPoint) ? &_points : nullptr; }
  QelMathSetOfVectors* GetFirstDeriv() {
    return Has(QelCrvEvalCommand::EvalFirstDerivative) ? &_firstDeriv : nullptr;
  }
  QelMathSetOfVectors* GetSecondDeriv() {
    return Has(QelCrvEvalCommand::EvalSecondDerivative) ? &_secondDeriv : nullptr;
  }
  QelMathSetOfVectors* GetThirdDeriv() {
    return Has(QelCrvEvalCommand::EvalThirdDerivative) ? &_thirdDeriv : nullptr;
  }

 private:
  bool Has(int bit) const { return (_command & bit) != 0; }
  void Prepare();

  QelCrvEvalCommand _command{0};
  int _count = 0;
  QelMathSetOfPoints _points;
  QelMathSetOfVectors _firstDeriv;
  QelMathSetOfVectors _secondDeriv;
  QelMathSetOfVectors _thirdDeriv;
};
