/*
 * Evaluates a function of two variables that is put together from a grid of patches, each written
 * in local variables that are 0 at its lower knots. The patches lie row by row, with the second
 * variable running fastest. A point or interval that leaves the knots by more than the margin is
 * first folded back by whole turns, then the finders name the patches it meets. Interval answers
 * are united over these patches, and second derivatives are bounded only after the borders between
 * them have been found smooth. A missing patch is a null pointer and leaves the answer infinite or
 * unbounded.
 */
#include "platform/functions/QelMathPiecewiseXY.h"

#include <algorithm>
#include <cmath>
#include <typeinfo>

#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathImageXY.h"
#include "platform/mathematics/QelTolerance.h"

// The knots and the patch pointers are copied, but extraU and extraV are kept as given, so those
// arrays must outlive the function.
QelMathPiecewiseXY::QelMathPiecewiseXY(int nbU, const double* knotsU, int nbV, const double* knotsV,
                                       const QelMathFunctionXY* const* patches, const double* extraU,
                                       const double* extraV)
    : _patches(patches, patches + nbU * nbV), _extraU(extraU), _extraV(extraV) {
  SetGrid(nbU, knotsU, nbV, knotsV);
}

// _ownsPatches is not taken over from the other function: with two owners, the shared patches
// would be deleted twice.
QelMathPiecewiseXY::QelMathPiecewiseXY(const QelMathPiecewiseXY& other)
    : QelMathFunctionClass(other),
      _patches(other._patches),
      _confirmedOptions(other._confirmedOptions.load()),
      _knotsU(other._knotsU),
      _knotsV(other._knotsV),
      _finderU(other._finderU),
      _finderV(other._finderV),
      _marginU(other._marginU),
      _marginV(other._marginV),
      _extraU(other._extraU),
      _extraV(other._extraV) {}

QelMathPiecewiseXY* QelMathPiecewiseXY::CreateOwning(
    int nbU, const double* knotsU, int nbV, const double* knotsV,
    std::vector<std::unique_ptr<const QelMathFunctionXY>> patches) {
  // The function is first built with null patches. If that throws, the unique pointers still own
  // everything; handing the patches over afterwards cannot fail. There must be nbU * nbV of them.
  const std::vector<const QelMathFunctionXY*> none(patches.size());
  auto* function = new QelMathPiecewiseXY(nbU, knotsU, nbV, knotsV, none.data(), nullptr, nullptr);
  for (std::size_t k = 0; k < patches.size(); ++k) function->_patches[k] = patches[k].release();
  function->_ownsPatches = true;
  return function;
}

QelMathPiecewiseXY::~QelMathPiecewiseXY() {
  if (!_ownsPatches) return;
  // Each entry is deleted, so an owned patch may stand at one place of the grid only.
  for (const QelMathFunctionXY* patch : _patches) delete patch;
}

bool QelMathPiecewiseXY::IsOption(int option) const {
  // True at once when every asked bit is already confirmed. With bits 1 and 2 confirmed, asking
  // for 2 leaves nothing, while asking for 6 leaves 4 and goes through the patches.
  if ((option & ~_confirmedOptions) == 0) return true;
  for (int k = 0; k < GetNumberOfPatches(); ++k) {
    const QelMathFunctionXY* patch = GetFunction(k);
    if (!patch || !patch->IsOption(option)) return false;
  }
  // Only a yes is remembered, and Extrapol clears it. A no is worked out again at the next call.
  _confirmedOptions |= option;
  return true;
}

int QelMathPiecewiseXY::GetDirectComponents(int size, const QelMathFunctionGeneral** out) const {
  const int count = GetNumberOfPatches();
  // With too little room nothing is written, and the caller learns from the result how much is
  // needed. Entries of missing patches are null.
  if (size >= count) {
    for (int k = 0; k < count; ++k) out[k] = GetFunction(k);
  }
  return count;
}

unsigned QelMathPiecewiseXY::GetDeepRevision() const {
  unsigned revision = GetRevision();
  for (const QelMathFunctionXY* patch : _patches) revision += patch ? patch->GetDeepRevision() : 0;
  return revision;
}

// Grid and patches

void QelMathPiecewiseXY::SetGrid(int nbU, const double* knotsU, int nbV, const double* knotsV) {
  // Knots may change only together with the finders, whose buckets are computed from them;
  // otherwise a search would name the wrong patch.
  _knotsU.assign(knotsU, knotsU + nbU + 1);
  _knotsV.assign(knotsV, knotsV + nbV + 1);
  _finderU.Prepare(nbU, _knotsU.data());
  _finderV.Prepare(nbV, _knotsV.data());
}

void QelMathPiecewiseXY::Extrapol(int nbU, const double* knotsU, int nbV, const double* knotsV,
                                  const QelMathFunctionXY* const* patches) {
  // The given grid replaces the old one as a whole, so patches that are to stay must be among the
  // new ones. After the swap `replaced` holds the old patches.
  std::vector<const QelMathFunctionXY*> replaced(patches, patches + nbU * nbV);
  _patches.swap(replaced);
  SetGrid(nbU, knotsU, nbV, knotsV);
  // The new patches may lack an option that the old ones had.
  _confirmedOptions = 0;
  Touch();
  if (!_ownsPatches) return;
  for (const QelMathFunctionXY* patch : replaced) {
    // A patch that was handed in again is still in use and must not be deleted.
    if (std::find(_patches.begin(), _patches.end(), patch) == _patches.end()) delete patch;
  }
}

const QelMathFunctionXY* QelMathPiecewiseXY::GetFunction(int k) const { return _patches[k]; }

void QelMathPiecewiseXY::GetInternalData(int& nbU, int& nbV, const double*& knotsU, const double*& knotsV,
                                         const double*& extraU, const double*& extraV,
                                         const QelMathFunctionXY* const*& patches) const {
  nbU = GetNumberU();
  nbV = GetNumberV();
  // These pointers lead into the function's own arrays and hold only until Extrapol or the
  // destructor runs.
  knotsU = _knotsU.data();
  knotsV = _knotsV.data();
  extraU = _extraU;
  extraV = _extraV;
  patches = _patches.data();
}

void QelMathPiecewiseXY::SetSeamMargins(double marginU, double marginV) {
  // Equal margins leave the revision alone, so whatever was computed for it stays valid.
  if (marginU == _marginU && marginV == _marginV) return;
  _marginU = marginU;
  _marginV = marginV;
  Touch();
}

// An infinite margin means that nothing is ever folded in that variable; a finite one makes the
// function repeat.
bool QelMathPiecewiseXY::IsClosed() const { return std::isfinite(_marginU) || std::isfinite(_marginV); }

// Evaluation

namespace {

// A value moved into the knots by whole turns, when it lies farther outside than the margin.
double Fold(double x, const std::vector<double>& knots, double margin) {
  const double first = knots.front(), last = knots.back();
  // Within the margin x stays where it is and the end patch is continued.
  if (x >= first - margin && x <= last + margin) [[likely]]
    return x;
  // With knots from 0 to 4 and margin 0.5, 4.3 stays, 5 becomes 5 - 1 * 4 = 1, and -1 becomes -1 +
  // 4 = 3, as floor rounds -0.25 down to -1.
  return x - std::floor((x - first) / (last - first)) * (last - first);
}

// The one or two parts of the knots' range that an interval covers; returns their number.
int FoldInterval(const QelMathInterval& x, const std::vector<double>& knots, double margin,
                 QelMathInterval (&parts)[2]) {
  const double first = knots.front(), last = knots.back(), width = x.GetHigh() - x.GetLow();
  parts[0] = x;
  if (x.GetLow() >= first - margin && x.GetHigh() <= last + margin) return 1;
  parts[0] = {first, last};
  // An interval at least one turn long meets everything. Written with a negation, the test also
  // takes this way when the width is NaN.
  if (!(width < last - first)) return 1;
  const double low = Fold(x.GetLow(), knots, margin), high = low + width;
  parts[0] = {low, high};
  if (high <= last + margin) return 1;
  // With knots from 0 to 4 and margin 0.5, [3, 5] becomes [3, 4] and [0, 1]. The low end may
  // itself lie in the margin behind the last knot, and max then keeps the part from running
  // backwards.
  parts[0] = {low, std::max(low, last)};
  parts[1] = {first, std::max(first, high - (last - first))};
  return 2;
}

}  // namespace

void QelMathPiecewiseXY::EvalOrders(double x, double y, int order, double* out) const {
  x = Fold(x, _knotsU, _marginU);
  y = Fold(y, _knotsV, _marginV);
  const int i = _finderU.Find(x, _knotsU.data()), j = _finderV.Find(y, _knotsV.data());
  // With 3 patches along V, place i = 1, j = 2 has index 1 * 3 + 2 = 5.
  const QelMathFunctionXY* patch = GetFunction(i * GetNumberV() + j);
  if (!patch) {
    std::fill_n(out, NumberOfOrders(order), QelMathInfinite);
    return;
  }
  patch->EvalOrders(x - _knotsU[i], y - _knotsV[j], order, out);
}

std::array<int, 4> QelMathPiecewiseXY::FindPatches(const QelMathInterval& x, const QelMathInterval& y) const {
  // The order is first and last in U, then first and last in V; the callers unpack it that way.
  return {_finderU.Find(x.GetLow(), _knotsU.data()), _finderU.Find(x.GetHigh(), _knotsU.data()),
          _finderV.Find(y.GetLow(), _knotsV.data()), _finderV.Find(y.GetHigh(), _knotsV.data())};
}

template <class Visit>
bool QelMathPiecewiseXY::ForEachPart(const QelMathInterval& x, const QelMathInterval& y,
                                     const Visit& visit) const {
  QelMathInterval partsU[2], partsV[2];
  const int countU = FoldInterval(x, _knotsU, _marginU, partsU);
  const int countV = FoldInterval(y, _knotsV, _marginV, partsV);
  // Runs through up to four pairs of parts. With 2 parts in U and 2 in V, k = 0 to 3 gives the
  // pairs (0, 0), (0, 1), (1, 0), (1, 1). The first refusal of `visit` ends it.
  for (int k = 0; k < countU * countV; ++k) {
    if (!visit(partsU[k / countV], partsV[k % countV])) return false;
  }
  return true;
}

template <class Range>
QelMathInterval QelMathPiecewiseXY::Unite(const QelMathInterval& x, const QelMathInterval& y,
                                          const Range& range) const {
  // The part of t that falls to patch i, in the patch's own variable. For knots 0, 2, 5 and t =
  // [1, 4], patch 0 gets [1, 2] and patch 1 gets [0, 2].
  const auto part = [](const std::vector<double>& knots, int i, int first, int last,
                       const QelMathInterval& t) {
    return QelMathInterval(i == first ? t.GetLow() : knots[i], i == last ? t.GetHigh() : knots[i + 1]) -
           knots[i];
  };
  QelMathInterval image;
  const bool isComplete = ForEachPart(x, y, [&](const QelMathInterval& u, const QelMathInterval& v) {
    const auto [firstU, lastU, firstV, lastV] = FindPatches(u, v);
    for (int i = firstU; i <= lastU; ++i) {
      for (int j = firstV; j <= lastV; ++j) {
        const QelMathFunctionXY* patch = GetFunction(i * GetNumberV() + j);
        // Nothing bounds the function where a patch is missing, so one gap makes the whole answer
        // the whole line.
        if (!patch) return false;
        image.AddInside(
            range(*patch, part(_knotsU, i, firstU, lastU, u), part(_knotsV, j, firstV, lastV, v)));
      }
    }
    return true;
  });
  return isComplete ? image : QelMathWholeLine();
}

// To judge by two places of the border.
bool QelMathPiecewiseXY::IsSmoothBehind(bool isInU, int i, int j) const {
  // The remainder leads from the last patch back to the first, which lets the same test serve the
  // seam of a closed function.
  const int nextI = isInU ? (i + 1) % GetNumberU() : i, nextJ = isInU ? j : (j + 1) % GetNumberV();
  const QelMathFunctionXY* const patch = GetFunction(i * GetNumberV() + j);
  const QelMathFunctionXY* const next = GetFunction(nextI * GetNumberV() + nextJ);
  if (!patch || !next) return false;
  const double lengthU = _knotsU[i + 1] - _knotsU[i], lengthV = _knotsV[j + 1] - _knotsV[j];
  for (const double ratio : {0.31, 0.78}) {
    double here[3], there[3];
    // The end of this patch is compared with the start of its neighbour at the same place along
    // their common border, so both use the same ratio of the same length.
    patch->EvalOrders(isInU ? lengthU : ratio * lengthU, isInU ? ratio * lengthV : lengthV, 1, here);
    next->EvalOrders(isInU ? 0 : ratio * lengthU, isInU ? ratio * lengthV : 0, 1, there);
    const double slope = std::abs(here[1]) + std::abs(here[2]) + std::abs(there[1]) + std::abs(there[2]);
    // The tolerance is relative to the slopes: 2 and 2.000001 differ by 1e-6, which is less than
    // 4e-6, and pass. Comparing with > lets two flat patches pass, where both sides are 0.
    if (std::abs(here[1] - there[1]) + std::abs(here[2] - there[2]) > 1e-6 * slope) return false;
  }
  return true;
}

bool QelMathPiecewiseXY::HasNoCrease(const QelMathInterval& x, const QelMathInterval& y) const {
  // The seams need x and y as they came. Once folded, the two parts lie at opposite ends of the
  // knots and no longer show that they meet.
  return HasNoCreaseAtSeams(x, y) &&
         ForEachPart(x, y, [&](const QelMathInterval& u, const QelMathInterval& v) {
           const auto [firstU, lastU, firstV, lastV] = FindPatches(u, v);
           for (int i = firstU; i <= lastU; ++i) {
             for (int j = firstV; j <= lastV; ++j) {
               // Only borders between two covered patches count, so the last row and the last
               // column don't look further.
               if ((i < lastU && !IsSmoothBehind(true, i, j)) || (j < lastV && !IsSmoothBehind(false, i, j)))
                 return false;
             }
           }
           return true;
         });
}

bool QelMathPiecewiseXY::HasNoCreaseAtSeams(const QelMathInterval& x, const QelMathInterval& y) const {
  const auto leaves = [](const QelMathInterval& t, const std::vector<double>& knots, double margin) {
    return t.GetLow() < knots.front() - margin || t.GetHigh() > knots.back() + margin;
  };
  // When the interval crosses the seam, the seam is examined along its whole length, even where y
  // doesn't reach. This may answer no too often, which only costs a wider bound. With an infinite
  // margin nothing leaves, and the loop doesn't start.
  for (int j = 0; leaves(x, _knotsU, _marginU) && j < GetNumberV(); ++j) {
    if (!IsSmoothBehind(true, GetNumberU() - 1, j)) return false;
  }
  for (int i = 0; leaves(y, _knotsV, _marginV) && i < GetNumberU(); ++i) {
    if (!IsSmoothBehind(false, i, GetNumberV() - 1)) return false;
  }
  return true;
}

// Where a first derivative jumps, the second ones are beyond all bounds.
QelMathInterval QelMathPiecewiseXY::EvalInterval(const QelMathInterval& x, const QelMathInterval& y,
                                                 int orderX, int orderY) const {
  // Values and first derivatives need no such test: the union takes in what the patches on both
  // sides of a border answer.
  if (orderX + orderY > 1 && !HasNoCrease(x, y)) return QelMathWholeLine();
  const QelTolerance& tolerance = GetWorkingTolerance();
  return Unite(x, y, [&](const QelMathFunctionXY& patch, const QelMathInterval& u, const QelMathInterval& v) {
    return orderX + orderY == 0 ? patch.Eval(u, v, tolerance) : patch.EvalInterval(u, v, orderX, orderY);
  });
}

QelMathInterval QelMathPiecewiseXY::ComputeImage(const QelMathInterval& x, const QelMathInterval& y,
                                                 const QelTolerance& tolerance,
                                                 const QelMathAttrScaleOption* scale) const {
  return Unite(x, y, [&](const QelMathFunctionXY& patch, const QelMathInterval& u, const QelMathInterval& v) {
    return patch.ComputeOptimalImage(u, v, tolerance, scale);
  });
}

// Copies

QelMathFunctionXY* QelMathPiecewiseXY::Duplicate() const { return new QelMathPiecewiseXY(*this); }

QelMathFunctionXY* QelMathPiecewiseXY::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  std::vector<std::unique_ptr<const QelMathFunctionXY>> copies;
  copies.reserve(static_cast<std::size_t>(GetNumberOfPatches()));
  for (int k = 0; k < GetNumberOfPatches(); ++k) {
    const QelMathFunctionXY* patch = GetFunction(k);
    copies.emplace_back(patch ? patch->DeepDuplicateWithTol(tolerance) : nullptr);
    // A missing patch or one that can't be copied ends the attempt; the copies made so far are
    // freed by their owners.
    if (!copies.back()) return QelNoObject();
  }
  QelMathPiecewiseXY* copy =
      CreateOwning(GetNumberU(), _knotsU.data(), GetNumberV(), _knotsV.data(), std::move(copies));
  // The copy has its own patches but shares these two arrays with the original, so they must
  // outlive both.
  copy->_extraU = _extraU;
  copy->_extraV = _extraV;
  copy->SetSeamMargins(_marginU, _marginV);
  return copy;
}

QelMathFunctionXY* QelMathPiecewiseXY::FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                                         const double* coefficients, double constant) const {
  std::vector<const QelMathPiecewiseXY*> terms;
  for (int i = 0; i < n; ++i) {
    // The type must match exactly; a derived class is refused as well, since its evaluation might
    // differ from that of the plain grid.
    if (typeid(*functions[i]) != typeid(QelMathPiecewiseXY)) return nullptr;
    terms.push_back(static_cast<const QelMathPiecewiseXY*>(functions[i]));
    if (terms.back()->_knotsU != _knotsU || terms.back()->_knotsV != _knotsV) return nullptr;
    // Different margins fold the same point to different places, so combining patch by patch would
    // not give the sum.
    if (terms.back()->_marginU != _marginU || terms.back()->_marginV != _marginV) return nullptr;
  }
  std::vector<std::unique_ptr<const QelMathFunctionXY>> combined;
  combined.reserve(static_cast<std::size_t>(GetNumberOfPatches()));
  std::vector<const QelMathFunctionXY*> patches(terms.size());
  for (int k = 0; k < GetNumberOfPatches(); ++k) {
    std::transform(terms.begin(), terms.end(), patches.begin(),
                   [=](const QelMathPiecewiseXY* term) { return term->GetFunction(k); });
    // A gap in any of the functions leaves nothing to combine at that place, and the whole attempt
    // is given up.
    if (std::find(patches.begin(), patches.end(), nullptr) != patches.end()) return nullptr;
    combined.emplace_back(CreateCombination(n, patches.data(), coefficients, constant));
  }
  QelMathPiecewiseXY* const result =
      CreateOwning(GetNumberU(), _knotsU.data(), GetNumberV(), _knotsV.data(), std::move(combined));
  // CreateOwning starts without extra arrays, and the result stays without them; only the margins
  // are taken over.
  result->SetSeamMargins(_marginU, _marginV);
  return result;
}

std::size_t QelMathPiecewiseXY::GetDynamicMemoryBytes() const {
  // Counts the array of patch pointers, but neither the patches themselves nor the extra arrays.
  return _patches.capacity() * sizeof(_patches[0]) +
         (_knotsU.capacity() + _knotsV.capacity()) * sizeof(double) + _finderU.GetDynamicMemoryBytes() +
         _finderV.GetDynamicMemoryBytes();
}
