#include "platform/functions/QelMathHermite.h"

void QelMathHermiteShiftedQuintic(double p0, double d0, double s0, double p1, double d1, double s1, double h,
                                  double* c) {
  if (h == 0.0) return QelMathHermiteQuintic(p0, d0, s0, p1, d1, s1, h, c);
  // Half sums and half differences of the ends' data, brought to the size of values; H is half the length.
  const double H = 0.5 * h;
  const double m = 0.5 * (p1 + p0), q = 0.5 * (p1 - p0);
  const double dm = 0.5 * (d1 + d0) * H, dq = 0.5 * (d1 - d0) * H;
  const double sm = 0.5 * (s1 + s0) * H * H, sq = 0.5 * (s1 - s0) * H * H;
  c[0] = m - (5.0 * dq - sm) / 8.0;
  c[1] = (15.0 * q - 7.0 * dm + sq) / (8.0 * H);
  c[2] = (3.0 * dq - sm) / (4.0 * H * H);
  c[3] = (5.0 * dm - 5.0 * q - sq) / (4.0 * H * H * H);
  c[4] = (sm - dq) / (8.0 * H * H * H * H);
  c[5] = (sq - 3.0 * dm + 3.0 * q) / (8.0 * H * H * H * H * H);
}
