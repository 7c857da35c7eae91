#pragma once

#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathVector.h"
#include "platform/objects/QelCrvEvalCommand.h"

// What was evaluated at one parameter of a curve. Parts that the command doesn't ask for keep their former
// content.
class QelCrvEvalLocal {
 public:
  void SetCommand(const QelCrvEvalCommand& command) { _command = command; }
  QelCrvEvalCommand GetCommand() const { return _command; }

  void SetPoint(const QelMathPoint& value) { _point = value; }
  const QelMathPoint& GetPoint() const { return _point; }
  void SetFirstDeriv(const QelMathVector& value) { _firstDeriv = value; }
  const QelMathVector& GetFirstDeriv() const { return _firstDeriv; }
  void SetSecondDeriv(const QelMathVector& value) { _secondDeriv = value; }
  const QelMathVector& GetSecondDeriv() const { return _secondDeriv; }
  void SetThirdDeriv(const QelMathVector& value) { _thirdDeriv = value; }
  const QelMathVector& GetThirdDeriv() const { return _thirdDeriv; }

 private:
  QelCrvEvalCommand _command;
  QelMathPoint _point;
  QelMathVector _firstDeriv;
  QelMathVector _secondDeriv;
  QelMathVector _thirdDeriv;
};
