#pragma once

#include <array>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "platform/functions/QelCurveEquation.h"
#include "platform/objects/QelCrvLimits.h"

class QelCurveKvo;
class QelMathPeriodicX;
class QelMathPiecewiseX;

// What a curve keeps of its shape, in space or in a parameter plane: the coordinate functions and the box of
// each arc, the functions over all arcs, and the box of the curve between its current limits. Each is made
// when it is first asked for.
//
// It follows the curve when arcs are added or taken away at the ends, or renumbered: what is still valid
// stays, and the functions over all arcs grow or shrink in place. Functions that go are given to the curve,
// which keeps them as long as it is locked.
//
// Several threads may ask at the same time: they compute aside, and the first result stays.
template <int kCoordinates, class Box>
class QelArcCache {
 public:
  explicit QelArcCache(QelCurveKvo& owner);
  virtual ~QelArcCache();
  QelArcCache(const QelArcCache&) = delete;
  QelArcCache& operator=(const QelArcCache&) = delete;

  using Equation = std::array<std::unique_ptr<QelMathFunctionX>, kCoordinates>;
  using Functions = const QelMathFunctionX* [kCoordinates];
  // An arc that the curve doesn't have is input error QelErrorIndex. Nulls, with a null report, when the
  // curve has no functions.
  void GetArcEquation(int arc, Functions& functions);
  void GetGlobalEquation(Functions& functions);
  void GetArcBox(int arc, Box& box);
  void GetGlobalBox(Box& box);

  // The arcs changed at the ends.
  // Answers false when there is no memory for that: then the cache has to go.
  [[nodiscard]] bool UpdateArcRange();
  void ReleaseEquations();
  void ReleaseBoxes();

 protected:
  // What the cache keeps.
  virtual Equation MakeArcEquation(int arc) const = 0;
  virtual void MakeArcBox(int arc, Box& box) const = 0;
  virtual void MakeBox(const QelCrvLimits& limits, Box& box) const = 0;

 private:
  struct Arc {
    Equation equation;
    std::optional<Box> box;
  };
  // The arcs of the curve's greatest limits: their numbers, and the global values between them. Arc a starts
  // at borders[a + indexOffset - 1].
  struct Layout {
    explicit Layout(const QelCurveKvo& curve);
    int GetNumberOfArcs() const { return static_cast<int>(borders.size()) - 1; }

    int indexOffset;
    std::vector<double> borders;
    std::array<double, 2> ends;  // of the limits: those of a single arc can move without its function
  };

  Arc& Find(int arc);
  void BuildGlobalEquation();
  void FollowArcs();
  // Whether the functions over all arcs repeat outside, as a closed curve does and a part of one doesn't.
  bool GoesAround() const;
  void Retire(Arc& arc);

  QelCurveKvo& _owner;
  Layout _layout;
  std::vector<Arc> _arcs;
  std::vector<int> _withEquation;  // places of arcs: an unlock goes through these alone
  std::unique_ptr<QelMathPiecewiseX> _global[kCoordinates];
  std::unique_ptr<QelMathPeriodicX> _repeated[kCoordinates];  // the same by whole turns, for closed curves
  std::optional<std::pair<QelCrvLimits, Box>> _globalBox;
};
