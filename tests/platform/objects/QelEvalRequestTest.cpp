/*
 * Checks how results of curve and surface evaluations are stored, and that evaluating costs no
 * heap allocation. A command names the parts wanted, and a result object then holds arrays for
 * those parts alone, even when its size was set before the command. Local results carry the values
 * of one point and are put into the arrays by row and column. The allocation checks compare two
 * readings of GetAllocationCount, so whatever allocates between the readings fails them.
 */
#include <gtest/gtest.h>

#include <limits>
#include <type_traits>

#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvEvalLocal.h"
#include "platform/objects/QelCrvEvalResult.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelSurEvalLocal.h"
#include "platform/objects/QelSurEvalResult.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelTestSupport.h"

namespace {

// Curve and surface commands must stay separate types: the first check rules out an implicit
// conversion from curve to surface, the second a direct construction the other way round.
static_assert(!std::is_convertible_v<QelCrvEvalCommand, QelSurEvalCommand>);
static_assert(!std::is_constructible_v<QelCrvEvalCommand, QelSurEvalCommand>);
static_assert(std::is_trivially_copyable_v<QelCrvEvalLocal> && std::is_trivially_copyable_v<QelSurEvalLocal>);

TEST(QelCrvEvalResult, ASetForEachPartAskedFor) {
  QelCrvEvalResult result;
  result.SetNumberOfPoints(3);
  EXPECT_EQ(result.GetPoints(), nullptr);
  result.SetCommand(QelCrvEvalCommand::EvalPoint | QelCrvEvalCommand::EvalSecondDerivative);
  ASSERT_NE(result.GetPoints(), nullptr);
  EXPECT_EQ(result.GetPoints()->GetNumberOfPoints(), 3);
  EXPECT_EQ(result.GetFirstDeriv(), nullptr);
  EXPECT_EQ(result.GetSecondDeriv()->GetNumberOfVectors(), 3);

  const std::size_t before = GetAllocationCount();
  // Shrinking to 2 and growing back to 3 has to reuse the memory, since 3 points fitted before.
  result.SetNumberOfPoints(2);
  result.SetNumberOfPoints(3);
  EXPECT_EQ(GetAllocationCount(), before);
  EXPECT_EQ(ErrorCodeOf([&] { result.SetNumberOfPoints(-1); }), 0x20005u);
  EXPECT_EQ(result.GetNumberOfPoints(), 3);
}

TEST(QelSurEvalResult, StoresWhatWasAskedForRowByRow) {
  QelSurEvalResult result;
  result.SetCommand(QelSurEvalCommand::EvalNormal | QelSurEvalCommand::EvalThirdDerivative, 2, 3);
  QelSurEvalLocal local;
  local.SetPoint({9, 9, 9});
  local.SetNormal({0, 0, 1});
  local.SetThirdDerivUV2({1, 2, 3});
  // Row and column count from 0 and a row has 3 columns, so these values land at 1 * 3 + 2 = 5,
  // the last of 6 places.
  result.SetLocalResult(1, 2, local);
  // The local result does carry a point, but the command didn't ask for points, so it's dropped.
  EXPECT_EQ(result.GetPoints(), nullptr);
  EXPECT_EQ(result.GetSecondDerivUV(), nullptr);
  EXPECT_EQ(result.GetNormals()->GetVectors()[5].GetZ(), 1);
  EXPECT_EQ(result.GetThirdDerivUV2()->GetVectors()[5].GetY(), 2);
  // Third derivatives are asked for as a group. This one was never set in the local result, so a
  // zero is stored for it.
  EXPECT_EQ(result.GetThirdDerivU3()->GetVectors()[5].GetY(), 0);
  // 65536 rows of 65536 points make 2^32, more than a 32-bit int can count. The call is refused
  // and the 2 by 3 grid stays.
  EXPECT_EQ(ErrorCodeOf([&] { result.SetNumberOfPoints(1 << 16, 1 << 16); }), 0x20005u);
  EXPECT_EQ(result.GetNormals()->GetNumberOfRows(), 2);
}

// What one evaluation of a piecewise cubic takes: parameters, the basis of the arc and a local result.
TEST(QelEvalRequest, AllocatesNothing) {
  const double knots[] = {0, 1, 2, 4};
  const QelKnotVector vector(false, 4, knots, 2, 0, QelGetDefaultTolerance());
  const CurveReferenceOnKnots curve(vector);
  const SurfaceReferenceOnKnots surface(vector);
  double sum = 0;

  // Read after the knot vector is built, so that only the limits and the evaluations are measured.
  const std::size_t before = GetAllocationCount();
  const QelCrvLimits limits(0, 4, &curve);
  const QelSurLimits surLimits(0, 0, 4, 4, &surface);
  for (int i = 0; i <= 10000; ++i) {
    QelCrvParam param;
    param.SetParam(i * 1e-4, limits);
    // Four cubic basis functions with four coefficients each fill the 16 places, so a buffer on
    // the stack is enough.
    double basis[16];
    vector.GetShiftedBasisCoefficients(param.GetArcNumber(), basis);
    QelCrvEvalLocal local;
    local.SetCommand(QelCrvEvalCommand::EvalUpToFirstDerivative);
    local.SetPoint({basis[0], param.GetLocalParam(), limits.IsContaining(param) ? 1.0 : 0.0});
    QelSurParam surParam;
    surParam.SetParam(i * 1e-4, 0.5, surLimits);
    QelSurEvalLocal surLocal;
    surLocal.SetCommand(QelSurEvalCommand::EvalNormal);
    surLocal.SetPoint(local.GetPoint());
    sum += surLocal.GetPoint().GetZ() + surParam.GetParamU();
  }
  EXPECT_EQ(GetAllocationCount(), before);
  EXPECT_NEAR(sum, 10001 + 20002, 1e-6);
}

}  // namespace
