/*
 * Packs or unpacks the points and tangents of a spline with one and the same walk over the nodes.
 * The first node is stored in full, each later value against a reference taken from the node
 * before. A reader forms its references from what it has just read, so both directions must visit
 * nodes and coordinates in the same order. Second derivatives are not streamed here: they only
 * sharpen the prediction, and a reader needs them in place beforehand.
 */
#include "platform/interfaces/QelSplineCompactor.h"

#include <algorithm>
#include <vector>

#include "platform/framework/QelReport.h"
#include "platform/objects/QelKnotVector.h"

void QelSplineCompactor::Run() {
  if (!_compactor) return;
  if (!_knotVector || _dimension < 1 || !_points || !_tangents) return QelKvonull();
  const int count = _knotVector->GetNumberOfKnots();
  for (int c = 0; c < _dimension; ++c) {
    // The arrays hold one coordinate for all nodes, then the next: with 4 nodes, the second
    // coordinate of node 2 stands at 1 * 4 + 2 = 6.
    HandleFirst(_points[c * count]);
    HandleFirst(_tangents[c * count]);
  }

  const int known = _seconds ? 3 : 2;  // values at each node
  std::vector<double> references(_dimension);
  for (int node = 1; node < count; ++node) {
    PredictPoint(node, references.data());
    // The last argument grows with the values known so far and stops at node 2: 1, then 4 with
    // second derivatives, 0, then 2 without. Only writing uses it.
    HandleNode(node, _points, references.data(), std::min(node, 2) * known - 2);
    // Tangents are expected to stay. Beyond the second coordinate they are stored against the point's.
    for (int c = 0; c < std::min(_dimension, 2); ++c) references[c] = _tangents[c * count + node - 1];
    HandleNode(node, _tangents, references.data(), 0);
  }
  if (_flow == QelMathStreamBits::Write) _compactor->EndWrite();
}

void QelSplineCompactor::HandleFirst(double& value) {
  if (_flow == QelMathStreamBits::Write) {
    _compactor->WriteDoubleStandard(value);
  } else {
    value = _compactor->ReadDoubleStandard();
  }
}

void QelSplineCompactor::HandleNode(int node, double* values, const double* references, int order) {
  constexpr int kPrecision = -25;
  const int count = _knotVector->GetNumberOfKnots();
  for (int c = 0; c < _dimension; ++c) {
    // Both directions turn the reference into fixed point in the same way, before the value is
    // coded.
    const QelFixedPoint64::Number reference = QelFixedPoint64::FromDouble(references[c]);
    double* const value = values + c * count + node;
    if (_flow == QelMathStreamBits::Write) {
      _compactor->WriteDoubleWithRef(value, reference, 1, kPrecision, order);
    } else {
      _compactor->ReadDoubleWithRef(reference, 1, kPrecision, value);
    }
  }
}

// The Taylor polynomial of the node before. The reader must get the same bits: the order of the operations
// counts, and none may be fused with another.
void QelSplineCompactor::PredictPoint(int node, double* references) const {
  const double* const knots = _knotVector->GetKnots();
  // Needs a node before, so node is at least 1. For h = 2, point 1, tangent 3 and second
  // derivative 4, the prediction is 7 + 8 = 15.
  const double h = knots[node] - knots[node - 1];
  for (int c = 0; c < _dimension; ++c) {
    const int before = c * _knotVector->GetNumberOfKnots() + node - 1;
    references[c] = h * _tangents[before] + _points[before];
    if (_seconds) references[c] += h * h * _seconds[before] * 0.5;
  }
}

namespace {

void RunOnce(QelMathStreamImpl* stream, unsigned version, QelMathStreamBits::FlowType flow,
             QelKnotVector* knots, short dimension, double* points, double* tangents, double* seconds) {
  QelSplineCompactor compactor(version, stream, flow);
  compactor.SetKnotVector(knots);
  compactor.SetDimension(dimension);
  compactor.SetArray(points, tangents, seconds);
  compactor.Run();
}

}  // namespace

void QelSplineCompactor::StaticStream(QelMathStreamImpl* stream, unsigned version, QelKnotVector* knots,
                                      short dimension, double* points, double* tangents, double* seconds) {
  RunOnce(stream, version, QelMathStreamBits::Write, knots, dimension, points, tangents, seconds);
}

void QelSplineCompactor::StaticUnstream(QelMathStreamImpl* stream, unsigned version, QelKnotVector* knots,
                                        short dimension, double* points, double* tangents, double* seconds) {
  RunOnce(stream, version, QelMathStreamBits::Read, knots, dimension, points, tangents, seconds);
}
