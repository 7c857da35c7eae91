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

  void SetPoint(const QelMathPoint& value) { _orders[0] = value - QelMathO; }
  QelMathPoint GetPoint() const { return {_orders[0].GetX(), _orders[0].GetY(), _orders[0].GetZ()}; }
  void SetFirstDeriv(const QelMathVector& value) { _orders[1] = value; }
  const QelMathVector& GetFirstDeriv() const { return _orders[1]; }
  void SetSecondDeriv(const QelMathVector& value) { _orders[2] = value; }
  const QelMathVector& GetSecondDeriv() const { return _orders[2]; }
  void SetThirdDeriv(const QelMathVector& value) { _orders[3] = value; }
  const QelMathVector& GetThirdDeriv() const { return _orders[3]; }

  // All of them, for a curve that writes everything up to an order at once.
  QelMathVector* GetOrders() { return _orders; }
  const QelMathVector* GetOrders() const { return _orders; }

 private:
  QelCrvEvalCommand _command;
  QelMathVector _orders[4];
};
