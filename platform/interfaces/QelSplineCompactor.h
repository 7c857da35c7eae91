#pragma once

#include "platform/stream/QelGeoDoubleCompactor.h"

class QelKnotVector;

// Stores the points and tangents of a spline through points, each against what the point before lets expect:
// the smoother the spline, the fewer the bytes. Nothing is lost.
//
// Each array holds one value for each knot, coordinate after coordinate. Second derivatives are not stored:
// they make the prediction better, and the reader must have the same ones. A pass without knots, points or
// tangents is reported and does nothing.
class QEL_EXPORT QelSplineCompactor : public QelGeoDoubleCompactor {
 public:
  using QelGeoDoubleCompactor::QelGeoDoubleCompactor;

  // The arrays stay the caller's; when reading they are filled.
  void SetKnotVector(QelKnotVector* knots) { _knotVector = knots; }
  void SetDimension(short dimension) { _dimension = dimension; }
  void SetArray(double* points, double* tangents, double* seconds) {
    _points = points;
    _tangents = tangents;
    _seconds = seconds;
  }
  void Run();

  static void StaticStream(QelMathStreamImpl* stream, unsigned version, QelKnotVector* knots, short dimension,
                           double* points, double* tangents, double* seconds);
  static void StaticUnstream(QelMathStreamImpl* stream, unsigned version, QelKnotVector* knots,
                             short dimension, double* points, double* tangents, double* seconds);

 private:
  void HandleFirst(double& value);
  void HandleNode(int node, double* values, const double* references, int order);
  void PredictPoint(int node, double* references) const;

  const QelKnotVector* _knotVector = nullptr;
  int _dimension = 0;
  double* _points = nullptr;
  double* _tangents = nullptr;
  double* _seconds = nullptr;
};
