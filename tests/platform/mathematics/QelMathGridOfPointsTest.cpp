/*
 * Checks that a point index out of range is reported and changes neither the grid nor the output
 * point.
 */
#include "platform/mathematics/QelMathGridOfPoints.h"

#include <gtest/gtest.h>

#include "platform/framework/QelReport.h"
#include "platform/framework/QelTestReports.h"

namespace {

TEST(QelMathGridOfPoints, WrongIndexIsReportedAndWritesNothing) {
  const QelTestReports reports;
  QelMathGridOfPoints grid(2, 3);
  grid.SetPoint(1.0, 2.0, 3.0, 1, 0);
  grid.SetPoint(9.0, 9.0, 9.0, 0, 3);  // would be point (1, 0)
  QelMathPoint p(7.0, 0.0, 0.0);
  grid.GetPoint(-1, 0, p);
  EXPECT_EQ(reports.GetCount(), 2);
  EXPECT_EQ(p.GetX(), 7.0);
  // Index 3 is point (1, 0), as 1 * 3 + 0 = 3.
  EXPECT_EQ(grid.GetPoints()[3].GetZ(), 3.0);
}

}  // namespace
