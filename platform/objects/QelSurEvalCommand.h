#pragma once

class QelCrvEvalCommand;

// What to evaluate on a surface: a mask whose bits are not those of QelCrvEvalCommand.
class QelSurEvalCommand {
 public:
  enum : int {
    EvalPoint = 1,
    EvalFirstDerivative = 2,
    EvalNormal = 4,
    EvalSecondDerivative = 8,
    EvalThirdDerivative = 16
  };

  constexpr QelSurEvalCommand(int bits = EvalPoint) noexcept : _bits(bits) {}
  QelSurEvalCommand(const QelCrvEvalCommand&) = delete;
  constexpr operator int() const noexcept { return _bits; }

 private:
  int _bits;
};
