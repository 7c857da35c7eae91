#pragma once

#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathVector.h"
#include "platform/objects/QelSurEvalCommand.h"

// What was evaluated at one parameter of a surface. Parts that the command doesn't ask for keep their former
// content.
class QelSurEvalLocal {
 public:
  void SetCommand(const QelSurEvalCommand& command) { _command = command; }
  QelSurEvalCommand GetCommand() const { return _command; }

  void SetPoint(const QelMathPoint& value) { _orders[0] = value - QelMathO; }
  QelMathPoint GetPoint() const { return {_orders[0].GetX(), _orders[0].GetY(), _orders[0].GetZ()}; }
  void SetNormal(const QelMathVector& value) { _normal = value; }
  const QelMathVector& GetNormal() const { return _normal; }
  void SetFirstDerivU(const QelMathVector& value) { _orders[1] = value; }
  const QelMathVector& GetFirstDerivU() const { return _orders[1]; }
  void SetFirstDerivV(const QelMathVector& value) { _orders[2] = value; }
  const QelMathVector& GetFirstDerivV() const { return _orders[2]; }
  void SetSecondDerivU2(const QelMathVector& value) { _orders[3] = value; }
  const QelMathVector& GetSecondDerivU2() const { return _orders[3]; }
  void SetSecondDerivUV(const QelMathVector& value) { _orders[4] = value; }
  const QelMathVector& GetSecondDerivUV() const { return _orders[4]; }
  void SetSecondDerivV2(const QelMathVector& value) { _orders[5] = value; }
  const QelMathVector& GetSecondDerivV2() const { return _orders[5]; }
  void SetThirdDerivU3(const QelMathVector& value) { _orders[6] = value; }
  const QelMathVector& GetThirdDerivU3() const { return _orders[6]; }
  void SetThirdDerivU2V(const QelMathVector& value) { _orders[7] = value; }
  const QelMathVector& GetThirdDerivU2V() const { return _orders[7]; }
  void SetThirdDerivUV2(const QelMathVector& value) { _orders[8] = value; }
  const QelMathVector& GetThirdDerivUV2() const { return _orders[8]; }
  void SetThirdDerivV3(const QelMathVector& value) { _orders[9] = value; }
  const QelMathVector& GetThirdDerivV3() const { return _orders[9]; }

  // All of them but the normal, for a surface that writes everything up to an order at once: S | Su, Sv |
  // Suu, Suv, Svv | Suuu, Suuv, Suvv, Svvv.
  QelMathVector* GetOrders() { return _orders; }

 private:
  QelSurEvalCommand _command;
  QelMathVector _normal;
  QelMathVector _orders[10];
};
