/*
 * Evaluates a function of one variable by finding the piece at x, subtracting the border where
 * that piece starts and asking the piece at this local value. Changes to borders or pieces go
 * through SetPieces, which checks them, stores them and rebuilds the search table from them. Plain
 * polynomials are evaluated straight from that table, other pieces through virtual calls. Interval
 * questions go piece by piece through Hull, which unites the answers. Drop is called only after
 * SetPieces, because the owning twin looks at the new pieces to decide what to delete.
 */
#include "platform/functions/QelMathPiecewiseX.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <utility>

#include "platform/framework/QelGeometricObjectsErrors.h"

namespace {

[[noreturn]] void Refuse(int line) {
  QelGeometricObjectsInternalError(QelErrorNotPossible)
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
  // Has to come before the ranges below are formed: a negative n would put their ends before their
  // beginnings.
  if (n < 1) Refuse(__LINE__);
  SetPieces({borders, borders + n + 1}, {functions, functions + n});
}

void QelMathPiecewiseX::SetPieces(std::vector<double> borders,
                                  const std::vector<const QelMathFunctionX*>& functions) {
  if (!AreIncreasing(borders) || std::find(functions.begin(), functions.end(), nullptr) != functions.end())
    Refuse(__LINE__);
  // PrepareSearch reads both the components and _borders, so it must follow these two assignments.
  // Without it, evaluation would go on using the old starts and polynomials.
  SetComponents(static_cast<int>(functions.size()), functions.data());
  _borders = std::move(borders);
  PrepareSearch();
  Touch();
}

void QelMathPiecewiseX::Drop(const QelMathFunctionX*) {}

void QelMathPiecewiseXDel::Drop(const QelMathFunctionX* piece) {
  // The same piece may stand at several places. While one of them is left, the piece is still in
  // use and must live on.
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
    // The shared border is the last of the given ones here, and the first of them in the other
    // branch; it is skipped in both. Borders 0, 1 with -1, 0.1 put in front become -1, 0, 1.
    newBorders.insert(newBorders.begin(), borders, borders + count);
    newFunctions.insert(newFunctions.begin(), functions, functions + count);
  } else {
    newBorders.insert(newBorders.end(), borders + 1, borders + count + 1);
    newFunctions.insert(newFunctions.end(), functions, functions + count);
  }
  SetPieces(std::move(newBorders), newFunctions);
}

void QelMathPiecewiseX::Unextrapol(int first, int last) {
  // With 5 pieces, 2 and 2 pass since 2 < 3, and piece 2 stays with its two borders; 3 and 2 are
  // refused since 3 >= 3. Subtracting instead of adding first and last cannot overflow, as last is
  // not negative here.
  if (first < 0 || last < 0 || first >= GetCount() - last) Refuse(__LINE__);
  const std::vector<const QelMathFunctionX*> old(Components(), Components() + GetCount());
  SetPieces({_borders.begin() + first, _borders.end() - last}, {old.begin() + first, old.end() - last});
  // A piece that stood in several places goes once.
  std::vector<const QelMathFunctionX*> dropped(old.begin(), old.begin() + first);
  dropped.insert(dropped.end(), old.end() - last, old.end());
  // unique removes only neighbours that are equal, hence the sorting. std::less orders pointers to
  // unrelated objects too, which a plain < does not promise.
  std::sort(dropped.begin(), dropped.end(), std::less<>());
  dropped.erase(std::unique(dropped.begin(), dropped.end()), dropped.end());
  for (const QelMathFunctionX* const piece : dropped) Drop(piece);
}

void QelMathPiecewiseX::ChangeFirstFunction(double border, const QelMathFunctionX* function) {
  std::vector<double> borders(_borders);
  std::vector<const QelMathFunctionX*> functions(Components(), Components() + GetCount());
  borders.front() = border;
  const QelMathFunctionX* const old = std::exchange(functions.front(), function);
  // The new piece counts its variable from the new border. If it is the same object as the old
  // one, Drop still finds it among the components and keeps it.
  SetPieces(std::move(borders), functions);
  Drop(old);
}

void QelMathPiecewiseX::ChangeLastBorder(double border) {
  std::vector<double> borders(_borders);
  // No value of the function changes by this, since the last piece goes on behind its border
  // anyway.
  borders.back() = border;
  SetPieces(std::move(borders), {Components(), Components() + GetCount()});
}

int QelMathPiecewiseX::GetValidOptions() const {
  int options = 0;
  // Doubling visits one option bit after the other, so each is asked for by itself and one refusal
  // doesn't hide the others.
  for (int bit = QelMathValue; bit <= QelMathThirdDerivRange; bit *= 2)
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

void QelMathPiecewiseX::PrepareSearch() {
  _pieces.clear();
  for (int i = 0; i < GetCount(); ++i)
    _pieces.push_back({_borders[i], QelMathPolynomX::AsPlain(Component(i))});
  // Must be settled before the marks are added: their null polynomials would make the answer
  // false.
  _arePolynomials = std::all_of(_pieces.begin(), _pieces.end(), [](const Piece& p) { return p.polynomial; });
  // Two marks are needed because EvalBatch looks two starts ahead of the current piece, and
  // FindAtOnce looks one behind the mark it gets for a crowded bucket. Comparisons with NaN are
  // false, so the last piece has no end.
  _pieces.resize(_pieces.size() + 2, {std::numeric_limits<double>::quiet_NaN(), nullptr});
  _finder.Prepare(GetCount(), _borders.data());
}

// Other pieces don't matter: a memory asks this at each evaluation.
unsigned QelMathPiecewiseX::GetRevisionAt(double x) const {
  const Piece& piece = Find(x);
  // Mixes both revisions into one number: 2 for the function and 5 for the piece give 2000011.
  // Unsigned arithmetic may wrap round here without harm.
  return GetRevision() * 1000003u + Component(GetIndex(piece))->GetRevisionAt(x - piece.start);
}

double QelMathPiecewiseX::Eval(double x) const {
  const Piece& piece = Find(x);
  return Component(GetIndex(piece))->Eval(x - piece.start);
}

void QelMathPiecewiseX::Eval(double x, int options, double* f, double* d1, double* d2) const {
  double out[3];
  // The quick way also fails for a polynomial piece when x falls in a crowded bucket; EvalAnyPiece
  // then searches fully. Only results named in options are written, so the other pointers are not
  // touched.
  if (!EvalAtOnce(x, out)) return EvalAnyPiece(x, options, f, d1, d2);
  if (options & QelMathValue) *f = out[0];
  if (options & QelMathFirstDeriv) *d1 = out[1];
  if (options & QelMathSecondDeriv) *d2 = out[2];
}

void QelMathPiecewiseX::EvalAnyPiece(double x, int options, double* f, double* d1, double* d2) const {
  const Piece& piece = Find(x);
  Component(GetIndex(piece))->Eval(x - piece.start, options, f, d1, d2);
}

void QelMathPiecewiseX::EvalOrders(double x, int order, double* out) const {
  const Piece& piece = Find(x);
  Component(GetIndex(piece))->EvalOrders(x - piece.start, order, out);
}

void QelMathPiecewiseX::EvalBatch(int count, const double* x, int options, double* f, double* d1,
                                  double* d2) const {
  if (!_arePolynomials) return QelMathCompositeX::EvalBatch(count, x, options, f, d1, d2);
  // Neighbours often lie in the same piece or in the next.
  const Piece* piece = _pieces.data();
  for (int i = 0; i < count;) {
    // Tries the piece after the current one before searching. When that is the last piece,
    // piece[2] starts at NaN, the test fails and Find answers instead.
    piece = x[i] >= piece[1].start && x[i] < piece[2].start ? piece + 1 : &Find(x[i]);
    const double start = piece->start, end = piece[1].start;
    // The first value is evaluated without a test, so i moves on even for an x that lies before
    // the first border, behind the last one or is NaN. In the last piece the end is NaN, and each
    // value is looked up anew.
    do {
      double out[3];
      piece->polynomial->EvalHere<2>(x[i] - start, out);
      if (options & QelMathValue) f[i] = out[0];
      if (options & QelMathFirstDeriv) d1[i] = out[1];
      if (options & QelMathSecondDeriv) d2[i] = out[2];
    } while (++i < count && x[i] >= start && x[i] < end);
  }
}

template <class Image>
QelMathInterval QelMathPiecewiseX::Hull(const QelMathInterval& x, Image&& image) const {
  // For borders 0, 1, 3 and x = [0.5, 2], piece 0 is asked on [0.5, 1] and piece 1 on [0, 1], both
  // in their own variables. The outermost parts keep the ends of x, even beyond the borders.
  const int first = FindPiece(x.GetLow()), last = FindPiece(x.GetHigh());
  QelMathInterval hull;
  for (int i = first; i <= last; ++i) {
    // Without length a piece has no abscissa, unless it is the first one, which goes on before its border.
    if (i > first && i < last && _borders[i] == _borders[i + 1]) continue;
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
    // `left` is the last piece before border i that has a length. With borders 0, 1, 1, 2 piece 1
    // is passed over, and piece 0 at 1 is compared with piece 2 at 0, the two that really meet.
    // Order 0 needs no such test, as the hull holds the values on both sides of a jump.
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

QelMathFunctionX* QelMathPiecewiseX::FormalCombination(int n, const QelMathFunctionX* const* functions,
                                                       const double* coefficients, double constant) const {
  std::vector<std::unique_ptr<const QelMathFunctionX>> sums;
  sums.reserve(static_cast<std::size_t>(GetCount()));
  std::vector<const QelMathFunctionX*> pieces(static_cast<std::size_t>(n)), given;
  for (int k = 0; k < n; ++k) {
    if (!functions[k]->IsATypeOf(kInfo.kind)) return nullptr;
    // The borders must agree exactly, since piece i of each function is combined in one local
    // variable.
    if (static_cast<const QelMathPiecewiseX*>(functions[k])->_borders != _borders) return nullptr;
  }
  for (int i = 0; i < GetCount(); ++i) {
    for (int k = 0; k < n; ++k)
      pieces[k] = static_cast<const QelMathPiecewiseX*>(functions[k])->GetFunction(i);
    // n must be at least 1, as the first function's piece does the combining. The constant goes
    // into each sum, because just one piece answers at any x.
    sums.emplace_back(pieces[0]->FormalCombination(n, pieces.data(), coefficients, constant));
    if (!sums.back()) return nullptr;
    given.push_back(sums.back().get());
  }
  // The sums keep their owners until the new function stands, so nothing leaks if building it
  // throws. Only then do they let go, or each piece would be deleted twice.
  auto combined = std::make_unique<QelMathPiecewiseXDel>(GetCount(), _borders.data(), given.data());
  for (auto& sum : sums) sum.release();
  return combined.release();
}

// The copied search table points to the same polynomials, so the pieces must outlive the copy.
QelMathFunctionX* QelMathPiecewiseX::Duplicate() const { return new QelMathPiecewiseX(*this); }

QelMathFunctionX* QelMathPiecewiseX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  return CopyDeep(tolerance, [&](const QelMathFunctionX* const* f) {
    return new QelMathPiecewiseXDel(GetCount(), _borders.data(), f);
  });
}

std::size_t QelMathPiecewiseX::GetDynamicMemoryBytes() const {
  return QelMathCompositeX::GetDynamicMemoryBytes() + _borders.capacity() * sizeof(double) +
         _pieces.capacity() * sizeof(Piece) + _finder.GetDynamicMemoryBytes();
}
