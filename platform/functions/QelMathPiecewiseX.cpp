#include "platform/functions/QelMathPiecewiseX.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "platform/framework/QelGeometricObjectsErrors.h"

namespace {

[[noreturn]] void Refuse(int line) {
  QelGeometricObjectsInternalError(0x20008)
      .SetParameters(1, "QelMathPiecewiseX")
      .Throw("QelMathPiecewiseX", line);
}

// False also for borders that are no numbers.
bool AreIncreasing(const std::vector<double>& borders) {
  for (std::size_t i = 1; i < borders.size(); ++i)
    if (!(borders[i - 1] <= borders[i])) return false;
  return true;
}

}  // namespace

QelMathPiecewiseX::QelMathPiecewiseX(int n, const double* borders, const QelMathFunctionX* const* functions)
    : QelMathFunctionClass(0, nullptr) {
  if (n < 1) Refuse(__LINE__);
  SetPieces({borders, borders + n + 1}, {functions, functions + n});
}

void QelMathPiecewiseX::SetPieces(std::vector<double> borders,
                                  const std::vector<const QelMathFunctionX*>& functions) {
  if (!AreIncreasing(borders) || std::find(functions.begin(), functions.end(), nullptr) != functions.end())
    Refuse(__LINE__);
  SetComponents(static_cast<int>(functions.size()), functions.data());
  _borders = std::move(borders);
  _piecesPerUnit = GetCount() / (_borders.back() - _borders.front());
  Touch();
}

void QelMathPiecewiseX::Drop(const QelMathFunctionX*) {}

void QelMathPiecewiseXDel::Drop(const QelMathFunctionX* piece) {
  for (int i = 0; i < GetCount(); ++i)
    if (Component(i) == piece) return;
  delete piece;
}

void QelMathPiecewiseX::Extrapol(int side, int count, const double* borders,
                                 const QelMathFunctionX* const* functions) {
  if (count < 1) return;
  std::vector<double> newBorders(_borders);
  std::vector<const QelMathFunctionX*> newFunctions(Components(), Components() + GetCount());
  if (side < 0) {
    newBorders.insert(newBorders.begin(), borders, borders + count);
    newFunctions.insert(newFunctions.begin(), functions, functions + count);
  } else {
    newBorders.insert(newBorders.end(), borders + 1, borders + count + 1);
    newFunctions.insert(newFunctions.end(), functions, functions + count);
  }
  SetPieces(std::move(newBorders), newFunctions);
}

void QelMathPiecewiseX::Unextrapol(int first, int last) {
  if (first < 0 || last < 0 || first >= GetCount() - last) Refuse(__LINE__);
  const std::vector<const QelMathFunctionX*> old(Components(), Components() + GetCount());
  SetPieces({_borders.begin() + first, _borders.end() - last}, {old.begin() + first, old.end() - last});
  // A piece that stood in several places goes once.
  std::vector<const QelMathFunctionX*> dropped(old.begin(), old.begin() + first);
  dropped.insert(dropped.end(), old.end() - last, old.end());
  std::sort(dropped.begin(), dropped.end(), std::less<>());
  dropped.erase(std::unique(dropped.begin(), dropped.end()), dropped.end());
  for (const QelMathFunctionX* const piece : dropped) Drop(piece);
}

void QelMathPiecewiseX::ChangeFirstFunction(double border, const QelMathFunctionX* function) {
  std::vector<double> borders(_borders);
  std::vector<const QelMathFunctionX*> functions(Components(), Components() + GetCount());
  borders.front() = border;
  const QelMathFunctionX* const old = std::exchange(functions.front(), function);
  SetPieces(std::move(borders), functions);
  Drop(old);
}

void QelMathPiecewiseX::ChangeLastBorder(double border) {
  std::vector<double> borders(_borders);
  borders.back() = border;
  SetPieces(std::move(borders), {Components(), Components() + GetCount()});
}

int QelMathPiecewiseX::GetValidOptions() const {
  int options = 0;
  for (int bit = 1; bit <= 128; bit *= 2)
    if (IsOption(bit)) options |= bit;
  return options;
}

std::unique_ptr<unsigned char[]> QelMathPiecewiseX::GetIsImages() const {
  return std::make_unique<unsigned char[]>(GetCount());
}
std::unique_ptr<unsigned char[]> QelMathPiecewiseX::GetIsImagesD() const { return GetIsImages(); }
std::unique_ptr<QelMathInterval[]> QelMathPiecewiseX::GetImages() const {
  return std::make_unique<QelMathInterval[]>(GetCount());
}
std::unique_ptr<QelMathInterval[]> QelMathPiecewiseX::GetImagesD() const { return GetImages(); }

int QelMathPiecewiseX::FindPiece(double x) const {
  const double* const borders = _borders.data();
  const int last = GetCount() - 1;
  // Right at once for evenly spaced borders.
  const double guess = (x - borders[0]) * _piecesPerUnit;
  const int i = guess > 0.0 ? (guess < last ? static_cast<int>(guess) : last) : 0;
  if ((borders[i] <= x || i == 0) && (x < borders[i + 1] || i == last)) return i;
  // Halving without branches that a processor could guess wrong.
  int first = 0;
  for (int count = last + 1; count > 1;) {
    const int half = count / 2;
    first += borders[first + half] <= x ? half : 0;
    count -= half;
  }
  return first;
}

double QelMathPiecewiseX::Eval(double x) const {
  const int i = FindPiece(x);
  return Component(i)->Eval(x - _borders[i]);
}

void QelMathPiecewiseX::Eval(double x, int options, double* f, double* d1, double* d2) const {
  const int i = FindPiece(x);
  Component(i)->Eval(x - _borders[i], options, f, d1, d2);
}

void QelMathPiecewiseX::EvalOrders(double x, int order, double* out) const {
  const int i = FindPiece(x);
  Component(i)->EvalOrders(x - _borders[i], order, out);
}

// Neighbours in the same piece are evaluated together.
void QelMathPiecewiseX::EvalBatch(int count, const double* x, int options, double* f, double* d1,
                                  double* d2) const {
  constexpr int kBlock = 64;
  double local[kBlock];
  for (int start = 0; start < count;) {
    const int i = FindPiece(x[start]);
    const double border = _borders[i];
    const double low = i == 0 ? -QeldoubleMax : border;
    const double high = i == GetCount() - 1 ? QeldoubleMax : _borders[i + 1];
    int n = 0;
    do {
      local[n] = x[start + n] - border;
      ++n;
    } while (n < kBlock && start + n < count && x[start + n] >= low && x[start + n] < high);
    Component(i)->EvalBatch(n, local, options, options & 1 ? f + start : nullptr,
                            options & 2 ? d1 + start : nullptr, options & 4 ? d2 + start : nullptr);
    start += n;
  }
}

template <class Image>
QelMathInterval QelMathPiecewiseX::Hull(const QelMathInterval& x, Image&& image) const {
  const int first = FindPiece(x.GetLow()), last = FindPiece(x.GetHigh());
  QelMathInterval hull;
  for (int i = first; i <= last; ++i) {
    if (i < last && _borders[i] == _borders[i + 1]) continue;  // no abscissa belongs to it
    const double low = i == first ? x.GetLow() : _borders[i];
    const double high = i == last ? x.GetHigh() : _borders[i + 1];
    hull.AddInside(image(*Component(i), QelMathInterval(low - _borders[i], high - _borders[i])));
  }
  return hull;
}

// Where a value or a derivative jumps, the next derivative is beyond all bounds.
QelMathInterval QelMathPiecewiseX::EvalInterval(const QelMathInterval& x, int order) const {
  if (order > 0) {
    const int last = FindPiece(x.GetHigh());
    for (int left = FindPiece(x.GetLow()), i = left + 1; i <= last; ++i) {
      if (i < last && _borders[i] == _borders[i + 1]) continue;
      if (!IsSmooth(*Component(left), _borders[i] - _borders[left], *Component(i), 0.0, order - 1))
        return QelMathWholeLine();
      left = i;
    }
  }
  return Hull(x, [order](const QelMathFunctionX& piece, const QelMathInterval& part) {
    return piece.EvalIntervalOrder(part, order);
  });
}

QelMathInterval QelMathPiecewiseX::ComputeOptimalImage(const QelMathInterval& x,
                                                       const QelTolerance& tolerance,
                                                       const QelMathAttrScaleOption* scale) const {
  if (x.IsEmpty()) return x;
  return Hull(x, [&](const QelMathFunctionX& piece, const QelMathInterval& part) {
    return piece.ComputeOptimalImage(part, tolerance, scale);
  });
}

QelMathFunctionX* QelMathPiecewiseX::Duplicate() const { return new QelMathPiecewiseX(*this); }

QelMathFunctionX* QelMathPiecewiseX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  return new QelMathPiecewiseXDel(GetCount(), _borders.data(), CopyComponents(tolerance).get());
}

std::size_t QelMathPiecewiseX::GetDynamicMemoryBytes() const {
  return QelMathCompositeX::GetDynamicMemoryBytes() + _borders.capacity() * sizeof(double);
}
