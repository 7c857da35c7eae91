#pragma once

#include <bit>

class QelSurEvalCommand;

// What to evaluate on a curve: a mask whose bits are not those of QelSurEvalCommand.
class QelCrvEvalCommand {
 public:
  enum : int {
    EvalPoint = 1,
    EvalFirstDerivative = 2,
    EvalSecondDerivative = 4,
    EvalThirdDerivative = 8,
    EvalUpToFirstDerivative = 3,
    EvalUpToSecondDerivative = 7,
    EvalUpToThirdDerivative = 15
  };

  constexpr QelCrvEvalCommand(int bits = EvalPoint) noexcept : _bits(bits) {}
  QelCrvEvalCommand(const QelSurEvalCommand&) = delete;
  constexpr operator int() const noexcept { return _bits; }
  // The point and all derivatives up to the order.
  static constexpr QelCrvEvalCommand UpToOrder(int order) noexcept { return (2 << order) - 1; }
  // Of the derivatives that are asked for; 0 for the point alone.
  constexpr int GetHighestOrder() const noexcept {
    return std::bit_width((static_cast<unsigned>(_bits) & EvalUpToThirdDerivative) | EvalPoint) - 1;
  }

 private:
  int _bits;
};
