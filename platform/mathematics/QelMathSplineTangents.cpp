#include "platform/mathematics/QelMathSplineTangents.h"

#include <cstddef>
#include <vector>

namespace {

// One equation lower * m[i - 1] + diagonal * m[i] + upper * m[i + 1] = right.
struct Row {
  double lower, diagonal, upper, right;
};

// Elimination without pivoting: the rows of a spline are dominated by their diagonals.
void Solve(std::vector<Row> rows, double* solution) {
  const std::size_t n = rows.size();
  for (std::size_t i = 1; i < n; ++i) {
    const double factor = rows[i].lower / rows[i - 1].diagonal;
    rows[i].diagonal -= factor * rows[i - 1].upper;
    rows[i].right -= factor * rows[i - 1].right;
  }
  for (std::size_t i = n; i-- > 0;) {
    const double next = i + 1 < n ? rows[i].upper * solution[i + 1] : 0.0;
    solution[i] = (rows[i].right - next) / rows[i].diagonal;
  }
}

// The second derivative is continuous between two spans of lengths h and slopes d.
Row InnerRow(double hBefore, double hAfter, double dBefore, double dAfter) {
  return {hAfter, 2.0 * (hBefore + hAfter), hBefore, 3.0 * (hAfter * dBefore + hBefore * dAfter)};
}

void SolveOpen(const std::vector<double>& h, const std::vector<double>& d, const double* firstTangent,
               const double* lastTangent, double* tangents) {
  std::vector<Row> rows;
  rows.reserve(h.size() + 1);
  rows.push_back(firstTangent ? Row{0.0, 1.0, 0.0, *firstTangent} : Row{0.0, 2.0, 1.0, 3.0 * d.front()});
  for (std::size_t i = 1; i < h.size(); ++i) rows.push_back(InnerRow(h[i - 1], h[i], d[i - 1], d[i]));
  rows.push_back(lastTangent ? Row{0.0, 1.0, 0.0, *lastTangent} : Row{1.0, 2.0, 0.0, 3.0 * d.back()});
  Solve(rows, tangents);
}

// The tangent m at the seam stands at both ends of the inner rows, whose solution therefore is p + q * m. The
// row of the seam itself then gives m.
void SolvePeriodic(const std::vector<double>& h, const std::vector<double>& d, double* tangents) {
  const std::size_t n = h.size();
  std::vector<double> p(n + 1, 0.0), q(n + 1, 0.0);
  q.front() = q.back() = 1.0;
  if (n > 1) {
    std::vector<Row> rows;
    rows.reserve(n - 1);
    for (std::size_t i = 1; i < n; ++i) rows.push_back(InnerRow(h[i - 1], h[i], d[i - 1], d[i]));
    Solve(rows, p.data() + 1);
    for (Row& row : rows) row.right = 0.0;
    rows.front().right -= rows.front().lower;
    rows.back().right -= rows.back().upper;
    Solve(rows, q.data() + 1);
  }
  const Row seam = InnerRow(h.back(), h.front(), d.back(), d.front());
  const double m = (seam.right - seam.lower * p[n - 1] - seam.upper * p[1]) /
                   (seam.lower * q[n - 1] + seam.diagonal + seam.upper * q[1]);
  for (std::size_t i = 0; i <= n; ++i) tangents[i] = p[i] + q[i] * m;
}

}  // namespace

void QelMathSplineTangents(int n, const double* parameters, const double* values, const double* firstTangent,
                           const double* lastTangent, bool periodic, double* tangents) {
  if (n < 2) {
    const double* const known = firstTangent ? firstTangent : lastTangent;
    if (n == 1) tangents[0] = known ? *known : 0.0;
    return;
  }
  std::vector<double> h, d;
  h.reserve(static_cast<std::size_t>(n - 1));
  d.reserve(static_cast<std::size_t>(n - 1));
  for (int i = 1; i < n; ++i) {
    h.push_back(parameters[i] - parameters[i - 1]);
    d.push_back((values[i] - values[i - 1]) / h.back());
  }
  if (periodic)
    SolvePeriodic(h, d, tangents);
  else
    SolveOpen(h, d, firstTangent, lastTangent, tangents);
}
