/*
 * Keeps the sets for points and derivatives as large as the number of points, whichever of the
 * number and the command is set first.
 */
#include "platform/objects/QelCrvEvalResult.h"

#include "platform/framework/QelGeometricObjectsErrors.h"

QelCrvEvalResult::QelCrvEvalResult() : _points(0), _firstDeriv(0), _secondDeriv(0), _thirdDeriv(0) {}

void QelCrvEvalResult::SetNumberOfPoints(int count) {
  // Thrown before anything is stored, so the former number stays; 0 is allowed.
  if (count < 0)
    QelGeometricObjectsInputError(QelErrorTooFew)
        .SetParameters(2, "Number of Points", count)
        .Explain("Number of Points: ", count, ", must be at least 0")
        .Throw("QelCrvEvalResult", __LINE__);
  _count = count;
  Prepare();
}

void QelCrvEvalResult::SetCommand(const QelCrvEvalCommand& command) {
  _command = command;
  Prepare();
}

// A set whose getter gives null is passed over.
void QelCrvEvalResult::Prepare() {
  if (QelMathSetOfPoints* const points = GetPoints()) points->SetNumberOfPoints(_count);
  for (QelMathSetOfVectors* const vectors : {GetFirstDeriv(), GetSecondDeriv(), GetThirdDeriv()})
    if (vectors) vectors->SetNumberOfVectors(_count);
}
