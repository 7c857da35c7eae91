/*
 * Finds the places where a function turns or jumps, by taking it apart. Run starts Visit on the
 * whole domain; Visit unwraps memories, pieces and periods recursively until it meets a
 * polynomial, a constant or some other function, which it cuts by stationary points, ends,
 * intervals or samples. All paths end in AddCut, which relies on being called from left to right.
 * _work counts along the way and stops a search that grows too long.
 */
#include "platform/functions/QelMathMonotoneParts.h"

#include <algorithm>
#include <cmath>

#include "platform/functions/QelMathDefinitionMemoryX.h"
#include "platform/functions/QelMathPeriodicX.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathSignChange.h"
#include "platform/functions/QelMathSingleMemoryX.h"

namespace {

constexpr int kMaxWork = 100000;
constexpr int kSamples = 64;  // parts of a function without interval forms

// The function behind a memory, else null.
const QelMathFunctionX* GetRemembered(const QelMathFunctionX& f) {
  if (const auto* const memory = dynamic_cast<const QelMathSingleMemoryX*>(&f)) return memory->GetFunctionX();
  if (const auto* const memory = dynamic_cast<const QelMathDefinitionMemoryX*>(&f))
    return memory->GetFunctionX();
  return nullptr;
}

// A slope that only touches zero still leaves the function monotone.
bool HasOneSign(const QelMathInterval& y) { return y.GetLow() >= 0.0 || y.GetHigh() <= 0.0; }

}  // namespace

double QelMathMonotoneParts::Piece::ToX(double value) const {
  if (value == t.GetLow()) return x.GetLow();
  if (value == t.GetHigh()) return x.GetHigh();
  // With t = [0, 2] and x = [10, 12], 0.5 gives 10.5. The clamp keeps rounding from carrying a cut
  // past the piece.
  return std::clamp(value + (x.GetLow() - t.GetLow()), x.GetLow(), x.GetHigh());
}

bool QelMathMonotoneParts::Run(const QelMathFunctionX& f, const QelMathInterval& domain) {
  _cuts.clear();
  _work = 0;
  Visit({f, domain, domain});
  return _work <= kMaxWork && std::none_of(_cuts.begin(), _cuts.end(), [](const Cut& cut) {
           return std::isnan(cut.before) || std::isnan(cut.after);
         });
}

void QelMathMonotoneParts::Visit(const Piece& piece) {
  const double low = piece.t.GetLow(), high = piece.t.GetHigh();
  // The type tests below must see the function itself, not its memory.
  if (const QelMathFunctionX* const f = GetRemembered(piece.f)) return Visit({*f, piece.t, piece.x});
  if (const auto* const polynomial = dynamic_cast<const QelMathPolynomX*>(&piece.f)) {
    double points[QelMathPolynomX::kMaxDegree + 1];
    const int count = polynomial->FindStationaryPoints(piece.t, points);
    AddCut(piece, low);
    for (int i = 0; i < count; ++i) AddCut(piece, points[i]);
    AddCut(piece, high);
  } else if (const auto* const pieces = dynamic_cast<const QelMathPiecewiseX*>(&piece.f)) {
    const double* const borders = pieces->GetBorders();
    const int first = pieces->FindPiece(low), last = pieces->FindPiece(high);
    // Each function counts its variable from its own border. With borders 0, 2, 5 and the interval
    // [1, 4], the first is visited on [1, 2] and the second on [0, 2], shifted by 2.
    for (int i = first; i <= last; ++i)
      VisitPart(piece, *pieces->GetFunction(i), i == first ? low : borders[i],
                i == last ? high : borders[i + 1], borders[i]);
  } else if (const auto* const periodic = dynamic_cast<const QelMathPeriodicX*>(&piece.f);
             periodic && periodic->GetFunction()) {
    const double period = periodic->GetPeriod(), origin = periodic->GetT0();
    const double first = std::floor((low - origin) / period);
    // An end right on a period's border opens no further turn: with period 2, origin 0 and [1, 4],
    // the turns are 0 and 1. The maximum keeps one turn for an interval of zero length.
    const double last = std::max(first, std::ceil((high - origin) / period) - 1.0);
    // Compared as doubles, since the difference may not fit an int. Too many turns push _work over
    // the limit, so the loop does not start and Run returns false.
    const int turns = last - first < kMaxWork ? static_cast<int>(last - first) : kMaxWork + 1;
    _work += turns;
    for (int k = 0; k <= turns && _work <= kMaxWork; ++k) {
      const double turn = first + k;
      VisitPart(piece, *periodic->GetFunction(), std::max(low, origin + turn * period),
                std::min(high, origin + (turn + 1.0) * period), turn * period);
    }
  } else if (IsConstant(piece)) {
    AddEnds(piece, low, high);
  } else if (piece.f.EvalFirstDeriv(QelMathInterval(low, low)).GetLength() >= QelMathInfinite) {
    CutBySamples(piece);  // not even a single abscissa has an interval value
  } else {
    // Relative to the length of the piece, which allows about 30 halvings.
    constexpr double kSmallest = 1e-9;
    CutByIntervals(piece, low, high, kSmallest * (high - low));
  }
}

void QelMathMonotoneParts::VisitPart(const Piece& piece, const QelMathFunctionX& f, double start, double end,
                                     double shift) {
  // The abscissas go through the outer piece's ToX, so nested shifts add up and cuts stay in the
  // variable of the domain.
  Visit({f, {start - shift, end - shift}, {piece.ToX(start), piece.ToX(end)}});
}

// Compares samples with the value at the low end. The slope is tested too, so that a wave with
// equal values at all samples is not taken for a constant.
bool QelMathMonotoneParts::IsConstant(const Piece& piece) {
  const double step = piece.t.GetLength() / kSamples;
  const double start = piece.f.Eval(piece.t.GetLow());
  for (int i = 1; i <= kSamples; ++i) {
    double f[2];
    piece.f.EvalOrders(QelMathSample(piece.t.GetLow(), piece.t.GetHigh(), i, kSamples + 1), 1, f);
    ++_work;
    // Written as a negation so that a NaN counts as not constant.
    if (!(std::abs(f[0] - start) <= _equal && std::abs(f[1]) * step <= _equal)) return false;
  }
  return true;
}

void QelMathMonotoneParts::CutBySamples(const Piece& piece) {
  for (int i = 0; i < kSamples; ++i)
    AddEndsAndExtreme(piece, QelMathSample(piece.t.GetLow(), piece.t.GetHigh(), i, kSamples + 1),
                      QelMathSample(piece.t.GetLow(), piece.t.GetHigh(), i + 1, kSamples + 1));
}

void QelMathMonotoneParts::CutByIntervals(const Piece& piece, double low, double high, double smallest) {
  if (_work > kMaxWork) return;
  const QelMathInterval part(low, high);
  if (_isForRoots) {
    ++_work;
    const QelMathInterval values = piece.f.Eval(part);
    // The values keep clear of zero, so there is no root to separate and the part stays whole,
    // monotone or not.
    if (values.GetLow() > _equal || values.GetHigh() < -_equal) return AddEnds(piece, low, high);
  }
  ++_work;
  const QelMathInterval slope = piece.f.EvalFirstDeriv(part);
  if (HasOneSign(slope)) return AddEnds(piece, low, high);
  // Extremes that differ from their surroundings by less than the precision are not looked for.
  const double variation = std::max(-slope.GetLow(), slope.GetHigh()) * (high - low);
  // The variation bounds how far the function can move: slopes in [-2, 1] over a length of 0.01
  // give at most 0.02.
  if (high - low <= smallest || variation <= 0.1 * _equal) return AddEndsAndExtreme(piece, low, high);
  ++_work;
  // The slope itself is then monotone and changes sign once at most, which its end values show.
  if (HasOneSign(piece.f.EvalSecondDeriv(part))) return AddEndsAndExtreme(piece, low, high);
  const double middle = 0.5 * (low + high);
  // The left half goes first, to keep the cuts in order.
  CutByIntervals(piece, low, middle, smallest);
  CutByIntervals(piece, middle, high, smallest);
}

void QelMathMonotoneParts::AddEnds(const Piece& piece, double low, double high) {
  AddCut(piece, low);
  AddCut(piece, high);
}

void QelMathMonotoneParts::AddEndsAndExtreme(const Piece& piece, double low, double high) {
  const auto slope = [&piece](double t) { return piece.f.EvalFirstDeriv(t); };
  const double before = slope(low), after = slope(high);
  _work += 2;
  AddCut(piece, low);
  // A slope of zero at an end needs no search, as that end becomes a cut anyway.
  if ((before < 0.0 && after > 0.0) || (before > 0.0 && after < 0.0))
    AddCut(piece, QelMathFindSignChange(slope, low, before, high, after));
  AddCut(piece, high);
}

void QelMathMonotoneParts::AddCut(const Piece& piece, double t) {
  const double value = piece.f.Eval(t);
  ++_work;
  const double x = piece.ToX(t);
  // Where parts meet, the cut exists already and only its right side is renewed. A piece that ends
  // at 2 with value 1, followed by one that starts there with 5, leaves the cut {2, 1, 5}.
  if (!_cuts.empty() && x <= _cuts.back().x) {
    _cuts.back().after = value;
    return;
  }
  _cuts.push_back({x, value, value});
}
