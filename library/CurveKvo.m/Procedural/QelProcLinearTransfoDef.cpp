/*
 * Computes the affine image of a curve by evaluating the reference and applying the transformation
 * to the results. Arc equations are built the same way, each coordinate being a combination of the
 * reference's three. Further motions are multiplied into the transformation, whose twelve
 * coefficients are all that is streamed here.
 */
#include "platform/interfaces/QelProcLinearTransfoDef.h"

#include <algorithm>
#include <cmath>

#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/stream/QelKvoStream.h"

bool QelProcLinearTransfoDef::IsFinite() const {
  double coefficients[12];
  _transfo.GetCoef(coefficients);
  return std::all_of(coefficients, coefficients + 12, [](double c) { return std::isfinite(c); });
}

void QelProcLinearTransfoDef::Eval(const QelCrvParam& param, const QelCrvEvalCommand& command,
                                   QelMathPoint* point, QelMathVector* d1, QelMathVector* d2,
                                   QelMathVector* d3) const {
  // The reference writes straight into the caller's variables, which are then transformed in
  // place. A value is touched only if it was both asked for and given a place; otherwise it may
  // hold nothing the reference wrote.
  GetCurve()->Eval(param, command, point, d1, d2, d3);
  if (command & QelCrvEvalCommand::EvalPoint && point) *point = _transfo * *point;
  if (command & QelCrvEvalCommand::EvalFirstDerivative && d1) *d1 = _transfo * *d1;
  if (command & QelCrvEvalCommand::EvalSecondDerivative && d2) *d2 = _transfo * *d2;
  if (command & QelCrvEvalCommand::EvalThirdDerivative && d3) *d3 = _transfo * *d3;
}

QelCurveEquation QelProcLinearTransfoDef::CreateLocalEquation(int arc) const {
  const QelMathFunctionX* functions[3];
  GetCurve()->GetEquation(arc, functions[0], functions[1], functions[2]);
  const auto make = [&](int row) {
    // Coordinates that don't count are left out: the fewer, the tighter the boxes.
    const QelMathFunctionX* terms[3] = {functions[0]};
    // A matrix row 0, 2, 0 with a translation of 5 gives one term, 2 * y + 5. A row of zeros still
    // passes one term, the first function with coefficient 0, and so yields the constant
    // translation.
    double coefficients[3] = {};
    int count = 0;
    for (int k = 0; k < 3; ++k) {
      const double coefficient = _transfo.GetMatrix()(row, k);
      if (coefficient == 0) continue;
      terms[count] = functions[k];
      coefficients[count++] = coefficient;
    }
    return std::unique_ptr<QelMathFunctionX>(QelMathFunctionX::CreateCombination(
        count == 0 ? 1 : count, terms, coefficients, _transfo.GetVector()[row]));
  };
  return {make(0), make(1), make(2)};
}

void QelProcLinearTransfoDef::ApplyTransformation(const QelMathTransformation& transformation,
                                                  const QelMathTransformation1D*) {
  // The new motion stands on the left, as it acts after the present one. The parameter map isn't
  // needed: no parameter is stored here.
  _transfo = transformation * _transfo;
}

void QelProcLinearTransfoDef::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  double coefficients[12];
  _transfo.GetCoef(coefficients);
  out->WriteDouble(coefficients, 12, "Transformation");
}

void QelProcLinearTransfoDef::UnStream(QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  double coefficients[12];
  in->ReadDouble(coefficients, 12, "Transformation");
  _transfo.SetCoef(coefficients);
}
