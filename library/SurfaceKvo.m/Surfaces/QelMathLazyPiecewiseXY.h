#pragma once

#include <algorithm>

#include "library/SurfaceKvo.m/Surfaces/QelSurfaceEquation.h"
#include "platform/functions/QelMathPiecewiseXY.h"

class QelSurfaceKvo;

// One coordinate of a surface over all its patches. The patches' functions are fetched from the surface one
// by one, when they are first needed. A patch that cannot be fetched evaluates to QelMathInfinite.
class QEL_EXPORT QelMathLazyPiecewiseXY final : public QelMathPiecewiseXY {
 public:
  // The three coordinates of a surface.
  static QelSurfaceEquation CreateXYZ(const QelSurfaceKvo& surface);

  // Takes over the surface's present grid. Patches that stayed keep their functions.
  void FollowGrid();
  // They are fetched anew.
  void ForgetPatches() { std::fill(_patches.begin(), _patches.end(), nullptr); }
  // The surface changes its shape: no patch of the new one may mix with those of the old. Copies forget it
  // too.
  void ForgetSurface() { _source->surface = nullptr; }

  const char* IsA() const override { return "QelMathLazyPiecewiseXY"; }
  bool IsAKindOf(const char* name) const override;
  bool IsOption(int option) const override;
  const QelMathFunctionXY* GetFunction(int k) const override;
  void GetInternalData(int& nbU, int& nbV, const double*& knotsU, const double*& knotsV,
                       const double*& extraU, const double*& extraV,
                       const QelMathFunctionXY* const*& patches) const override;
  QelMathFunctionXY* Duplicate() const override;

 private:
  struct Grid;
  struct Source {
    const QelSurfaceKvo* surface;
  };
  QelMathLazyPiecewiseXY(std::shared_ptr<Source> source, int coordinate, const Grid& grid);
  QelMathLazyPiecewiseXY(const QelMathLazyPiecewiseXY&) = default;

  int GetCountV() const;

  std::shared_ptr<Source> _source;  // the same for x, y, z and all copies
  int _coordinate;                  // 0 x, 1 y, 2 z
  int _firstU, _firstV;             // numbers of the first patch
};
