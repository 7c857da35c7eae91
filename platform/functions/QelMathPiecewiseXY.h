#pragma once

#include <array>
#include <atomic>
#include <limits>
#include <memory>
#include <vector>

#include "platform/functions/QelMathFunctionClass.h"
#include "platform/functions/QelMathKernelXY.h"
#include "platform/functions/QelMathPieceFinder.h"

// A function over a grid of patches. Patch (i, j) has the index i * nbV + j and is evaluated at its local
// parameters (x - knotsU[i], y - knotsV[j]). An inner knot belongs to the patch that starts there; outside
// the knots the end patches continue, or the grid repeats when it is closed. The patches are referred to, and
// may be fetched when they are first needed.
class QEL_EXPORT QelMathPiecewiseXY : public QelMathFunctionClass<QelMathPiecewiseXY, QelMathKernelXY> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathPiecewiseXY", 60, 260};

  // nbU + 1 and nbV + 1 increasing knots. The last two arrays are handed back by GetInternalData, nothing
  // else.
  QelMathPiecewiseXY(int nbU, const double* knotsU, int nbV, const double* knotsV,
                     const QelMathFunctionXY* const* patches, const double* extraU, const double* extraV);
  QelMathPiecewiseXY(const QelMathPiecewiseXY&);
  // A function that deletes its patches.
  static QelMathPiecewiseXY* CreateOwning(int nbU, const double* knotsU, int nbV, const double* knotsV,
                                          std::vector<std::unique_ptr<const QelMathFunctionXY>> patches);
  ~QelMathPiecewiseXY() override;

  // Remembers what was once confirmed.
  bool IsOption(int option) const override;
  int GetDirectComponents(int size, const QelMathFunctionGeneral** out) const override;
  unsigned GetDeepRevision() const override;

  // Replaces grid and patches.
  virtual void Extrapol(int nbU, const double* knotsU, int nbV, const double* knotsV,
                        const QelMathFunctionXY* const* patches);
  // Closes the grid: the function goes around in a direction with a finite margin. So far outside the knots
  // the end patches still continue, so that rounding doesn't change the side of the seam. Such a function has
  // no record.
  void SetSeamMargins(double marginU, double marginV);
  // Patch k. Every evaluation reaches the patches through this operation.
  virtual const QelMathFunctionXY* GetFunction(int k) const;
  virtual void GetInternalData(int& nbU, int& nbV, const double*& knotsU, const double*& knotsV,
                               const double*& extraU, const double*& extraV,
                               const QelMathFunctionXY* const*& patches) const;

  using QelMathKernelXY::Eval;
  void EvalOrders(double x, double y, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                               int orderY) const override;
  QelMathInterval ComputeImage(const QelMathInterval& x, const QelMathInterval& y, const QelTolerance&,
                               const QelMathAttrScaleOption* scale) const override;

  QelMathFunctionXY* Duplicate() const override;
  // Owns copies of all patches.
  QelMathFunctionXY* DeepDuplicateWithTol(const QelTolerance*) const override;
  // For functions of this very class over the same grid: patch by patch.
  QelMathFunctionXY* FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                       const double* coefficients, double constant) const override;

  std::size_t GetDynamicMemoryBytes() const override;
  short GetStreamDomainType(char* domain) const override;
  int _IsStreamable(int version, unsigned char& exact) const override;

  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 protected:
  int GetNumberOfPatches() const { return static_cast<int>(_patches.size()); }

  mutable std::vector<const QelMathFunctionXY*> _patches;  // entries may be null until they are fetched
  mutable std::atomic<int> _confirmedOptions = 0;
  bool _ownsPatches = false;  // the patches are deleted with the function

 private:
  int GetNumberU() const { return static_cast<int>(_knotsU.size()) - 1; }
  int GetNumberV() const { return static_cast<int>(_knotsV.size()) - 1; }
  // Hands over the parts of the grid that a box covers, until one answers false: several across a seam.
  template <class Visit>
  bool ForEachPart(const QelMathInterval& x, const QelMathInterval& y, const Visit& visit) const;
  // The union of what the patches that the box meets answer over their local parts of it.
  template <class Range>
  QelMathInterval Unite(const QelMathInterval& x, const QelMathInterval& y, const Range& range) const;

  // First and last patch in u, then in v, under a box.
  std::array<int, 4> FindPatches(const QelMathInterval& x, const QelMathInterval& y) const;
  // Whether the first derivatives go on from patch to patch within the box.
  bool HasNoCrease(const QelMathInterval& x, const QelMathInterval& y) const;
  // Whether the first derivatives go on from a patch to the one behind it in u, or else in v.
  bool IsSmoothBehind(bool isInU, int i, int j) const;
  // The same for all patches along the seams that a box crosses.
  bool HasNoCreaseAtSeams(const QelMathInterval& x, const QelMathInterval& y) const;
  bool IsClosed() const;
  void SetGrid(int nbU, const double* knotsU, int nbV, const double* knotsV);

  std::vector<double> _knotsU, _knotsV;
  QelMathPieceFinder _finderU, _finderV;
  double _marginU = std::numeric_limits<double>::infinity();
  double _marginV = std::numeric_limits<double>::infinity();
  const double *_extraU, *_extraV;
};
