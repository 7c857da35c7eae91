/*
 * Sizes and fills one grid for each part that the command asks for. A new command or size leads to
 * Prepare, which resizes the grids in use, and SetLocalResult then stores one evaluated parameter
 * at a time. The command governs both steps and the getters, so it has to be set first.
 */
#include "platform/objects/QelSurEvalResult.h"

#include <limits>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/objects/QelSurEvalLocal.h"

QelSurEvalResult::QelSurEvalResult() : _points(0, 0), _vectors(PartCount, QelMathGridOfVectors(0, 0)) {}

// Relies on the order of Part: SecondUV is 4, above FirstV (2) and not above SecondV2 (5), so it
// gets the second derivative bit.
int QelSurEvalResult::BitOf(int part) {
  if (part == Normal) return QelSurEvalCommand::EvalNormal;
  if (part <= FirstV) return QelSurEvalCommand::EvalFirstDerivative;
  return part <= SecondV2 ? QelSurEvalCommand::EvalSecondDerivative : QelSurEvalCommand::EvalThirdDerivative;
}

void QelSurEvalResult::SetCommand(const QelSurEvalCommand& command, int nbU, int nbV) {
  const QelSurEvalCommand former = _command;
  // Set before the sizing, since Prepare reads it to choose the grids; a refused size puts the
  // former one back.
  _command = command;
  try {
    SetNumberOfPoints(nbU, nbV);
  } catch (...) {
    _command = former;
    throw;
  }
}

void QelSurEvalResult::SetNumberOfPoints(int nbU, int nbV) {
  // Dividing avoids an overflow of the product: 50000 times 50000 is refused, as INT_MAX / 50000
  // is 42949. A zero nbV skips the division.
  if (nbU < 0 || nbV < 0 || (nbV > 0 && nbU > std::numeric_limits<int>::max() / nbV))
    QelGeometricObjectsInputError(QelErrorTooFew)
        .SetParameters(3, "Number of Points", nbU, nbV)
        .Explain("Number of Points: ", nbU, " times ", nbV, ", must be at least 0 and fit an int")
        .Throw("QelSurEvalResult", __LINE__);
  _nbU = nbU;
  _nbV = nbV;
  Prepare();
}

void QelSurEvalResult::Prepare() {
  if (QelMathGridOfPoints* const points = GetPoints()) points->SetSize(_nbU, _nbV);
  for (int part = 0; part < PartCount; ++part)
    if (Has(BitOf(part))) _vectors[part].SetSize(_nbU, _nbV);
}

void QelSurEvalResult::SetLocalResult(int i, int j, const QelSurEvalLocal& local) {
  if (Has(QelSurEvalCommand::EvalPoint)) _points.SetPoint(local.GetPoint(), i, j);
  // In the order of Part, because the loop uses one index for value, bit and grid.
  const QelMathVector* const values[PartCount] = {&local.GetNormal(),        &local.GetFirstDerivU(),
                                                  &local.GetFirstDerivV(),   &local.GetSecondDerivU2(),
                                                  &local.GetSecondDerivUV(), &local.GetSecondDerivV2(),
                                                  &local.GetThirdDerivU3(),  &local.GetThirdDerivU2V(),
                                                  &local.GetThirdDerivUV2(), &local.GetThirdDerivV3()};
  for (int part = 0; part < PartCount; ++part)
    if (Has(BitOf(part))) _vectors[part].SetVector(*values[part], i, j);
}
