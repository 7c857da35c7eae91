#pragma once

#include <memory>
#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathBox.h"

class QelCurveKvo;
class QelMathFunctionX;
class QelMathPiecewiseX;

// What a curve keeps of its own shape: the functions and the box of each arc, the functions over all arcs,
// and the box of the curve between its current limits. It follows the curve when arcs are added or taken away
// at the ends, and keeps what is still valid.
//
// Arc numbers run from 1 - offset to count - offset.
class QEL_EXPORT QelCurveKvoOptData {
 public:
  explicit QelCurveKvoOptData(const QelCurveKvo& owner);
  ~QelCurveKvoOptData();
  QelCurveKvoOptData(const QelCurveKvoOptData&) = delete;
  QelCurveKvoOptData& operator=(const QelCurveKvoOptData&) = delete;

  // Made when missing. An arc that the curve doesn't have is input error 0x20006.
  void GetArcEquation(int arc, const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                      const QelMathFunctionX*& z);
  void GetGlobalEquation(const QelMathFunctionX*& x, const QelMathFunctionX*& y, const QelMathFunctionX*& z);
  void GetArcBox(int arc, QelMathBox& box);
  void GetGlobalBox(QelMathBox& box);

  void UpdateArcRange();
  void ReleaseBoxes();
  void ReleaseEquations();

 private:
  struct Arc;

  const QelCurveKvo& _owner;
  std::vector<Arc> _arcs;
  std::unique_ptr<QelMathPiecewiseX> _global[3];
  QelMathBox _globalBox;
  int _indexOffset = 0;
};
