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

  void SetPoint(const QelMathPoint& value) { _point = value; }
  const QelMathPoint& GetPoint() const { return _point; }
  void SetNormal(const QelMathVector& value) { _normal = value; }
  const QelMathVector& GetNormal() const { return _normal; }
  void SetFirstDerivU(const QelMathVector& value) { _firstDerivU = value; }
  const QelMathVector& GetFirstDerivU() const { return _firstDerivU; }
  void SetFirstDerivV(const QelMathVector& value) { _firstDerivV = value; }
  const QelMathVector& GetFirstDerivV() const { return _firstDerivV; }
  void SetSecondDerivU2(const QelMathVector& value) { _secondDerivU2 = value; }
  const QelMathVector& GetSecondDerivU2() const { return _secondDerivU2; }
  void SetSecondDerivUV(const QelMathVector& value) { _secondDerivUV = value; }
  const QelMathVector& GetSecondDerivUV() const { return _secondDerivUV; }
  void SetSecondDerivV2(const QelMathVector& value) { _secondDerivV2 = value; }
  const QelMathVector& GetSecondDerivV2() const { return _secondDerivV2; }
  void SetThirdDerivU3(const QelMathVector& value) { _thirdDerivU3 = value; }
  const QelMathVector& GetThirdDerivU3() const { return _thirdDerivU3; }
  void SetThirdDerivU2V(const QelMathVector& value) { _thirdDerivU2V = value; }
  const QelMathVector& GetThirdDerivU2V() const { return _thirdDerivU2V; }
  void SetThirdDerivUV2(const QelMathVector& value) { _thirdDerivUV2 = value; }
  const QelMathVector& GetThirdDerivUV2() const { return _thirdDerivUV2; }
  void SetThirdDerivV3(const QelMathVector& value) { _thirdDerivV3 = value; }
  const QelMathVector& GetThirdDerivV3() const { return _thirdDerivV3; }

 private:
  QelSurEvalCommand _command;
  QelMathPoint _point;
  QelMathVector _normal;
  QelMathVector _firstDerivU, _firstDerivV;
  QelMathVector _secondDerivU2, _secondDerivUV, _secondDerivV2;
  QelMathVector _thirdDerivU3, _thirdDerivU2V, _thirdDerivUV2, _thirdDerivV3;
};
