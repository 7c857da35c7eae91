#pragma once

#include "platform/framework/QelExport.h"

class QelKnotVector;
class QelKvoStreamImpl;

// The part of the records of splines and NURBS that tells how an extrapolation changed the knots: the number
// of arcs added behind, and the degree before. The arcs added in front are in the knot vector's own record.
struct QEL_EXPORT QelKvoKnotExtrapolation {
  static void Exchange(QelKvoStreamImpl& record, QelKnotVector& knots);
  // The older form. The record around it tells whether it holds the degree.
  static void ExchangeV1(QelKvoStreamImpl& record, QelKnotVector& knots, bool withDegree);

 private:
  static void ExchangeDegree(QelKvoStreamImpl& record, QelKnotVector& knots);
};
