#pragma once

#include "platform/framework/QelExport.h"

class QelKnotVector;
class QelKvoStreamImpl;

// The part of the records of splines and NURBS that tells how an extrapolation changed the knots: the number
// of arcs added behind, and the degree before. The arcs added in front are in the knot vector's own record.
struct QEL_EXPORT QelKvoKnotExtrapolation {
  static void Write(QelKvoStreamImpl* stream, const QelKnotVector& knots);
  static void Read(QelKvoStreamImpl* stream, QelKnotVector& knots);

  // The older form. The record around it tells whether it holds the degree.
  static void WriteV1(QelKvoStreamImpl* stream, const QelKnotVector& knots, bool withDegree);
  static void ReadV1(QelKvoStreamImpl* stream, QelKnotVector& knots, bool withDegree);
};
