#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "platform/mathematics/QelMathBox.h"

class QelCurveKvo;
class QelMathFunctionX;
class QelMathPiecewiseX;

// What a curve keeps of its own shape: the functions and the box of each arc, the functions over all arcs,
// and the box of the curve between its current limits. Each is made when it is first asked for.
//
// It follows the curve when arcs are added or taken away at the ends, or renumbered: what is still valid
// stays, and the functions over all arcs grow or shrink in place. Functions that go are given to the curve,
// which keeps them as long as it is locked.
//
// Several threads may ask at the same time: they compute aside, and the first result stays.
class QelCurveKvoOptData {
 public:
  explicit QelCurveKvoOptData(QelCurveKvo& owner);
  ~QelCurveKvoOptData();
  QelCurveKvoOptData(const QelCurveKvoOptData&) = delete;
  QelCurveKvoOptData& operator=(const QelCurveKvoOptData&) = delete;

  // An arc that the curve doesn't have is input error 0x20006.
  void GetArcEquation(int arc, const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                      const QelMathFunctionX*& z);
  void GetGlobalEquation(const QelMathFunctionX*& x, const QelMathFunctionX*& y, const QelMathFunctionX*& z);
  void GetArcBox(int arc, QelMathBox& box);
  void GetGlobalBox(QelMathBox& box);

  // The arcs changed at the ends. The box between the limits stays.
  void UpdateArcRange();
  void ReleaseGlobalBox();
  void ReleaseBoxes();
  void ReleaseEquations();

 private:
  struct Arc;
  struct Layout;

  Arc& Find(int arc);
  void BuildGlobalEquation();
  void Retire(Arc& arc);
  void RetireGlobalEquation();

  QelCurveKvo& _owner;
  std::unique_ptr<Layout> _layout;
  std::vector<Arc> _arcs;
  std::unique_ptr<QelMathPiecewiseX> _global[3];
  std::optional<QelMathBox> _globalBox;
};
