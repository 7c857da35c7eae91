#pragma once

#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelSurParamReference.h"

// Base of the references of surfaces whose patches lie between knots. Reference is the concrete class; it
// tells the knots by
//   const QelKnotVector* KnotsU() const, KnotsV() const;
// A direction without knots has one arc, numbered 1, on which local and global values are the same.
//
// The ends of a range are kept off the wrong side of a knot: a start on a knot belongs to the arc after it,
// an end on a knot to the arc before it. A class with a rule of its own for that defines the forms for
// ranges.
template <class Reference>
class QEL_EXPORT QelSurParamRefOnKnots : public QelSurParamReference {
 public:
  double ComputeGlobalParamU(const QelParamData& position) const final { return ToGlobal(U(), position); }
  double ComputeGlobalParamV(const QelParamData& position) const final { return ToGlobal(V(), position); }
  void ComputeGlobalParams(const QelParamData& positionU, double& u, const QelParamData& positionV,
                           double& v) const final {
    u = ToGlobal(U(), positionU);
    v = ToGlobal(V(), positionV);
  }
  void ComputeLocalPositionU(double u0, QelParamData& position0, double u1, QelParamData& position1,
                             QelKvoStreamKvoImpl*) const override {
    ToLocal(U(), u0, position0, u1, position1);
  }
  void ComputeLocalPositionU(double u, QelParamData& position) const final { ToLocal(U(), u, position); }
  void ComputeLocalPositionV(double v0, QelParamData& position0, double v1, QelParamData& position1,
                             QelKvoStreamKvoImpl*) const override {
    ToLocal(V(), v0, position0, v1, position1);
  }
  void ComputeLocalPositionV(double v, QelParamData& position) const final { ToLocal(V(), v, position); }
  void ComputeLocalPositions(double u, QelParamData& positionU, double v,
                             QelParamData& positionV) const final {
    ToLocal(U(), u, positionU);
    ToLocal(V(), v, positionV);
  }

 protected:
  explicit QelSurParamRefOnKnots(bool monoPatch = false) : QelSurParamReference(monoPatch) {}

 private:
  const QelKnotVector* U() const { return static_cast<const Reference*>(this)->KnotsU(); }
  const QelKnotVector* V() const { return static_cast<const Reference*>(this)->KnotsV(); }

  static double ToGlobal(const QelKnotVector* knots, const QelParamData& position) {
    return knots ? knots->ComputeGlobalParam(position) : position.LocalValue;
  }
  static void ToLocal(const QelKnotVector* knots, double value, QelParamData& position) {
    position = {value, 1};
    if (knots) knots->ComputeLocalPosition(value, position);
  }
  static void ToLocal(const QelKnotVector* knots, double value0, QelParamData& position0, double value1,
                      QelParamData& position1) {
    position0 = {value0, 1};
    position1 = {value1, 1};
    if (knots) knots->ComputeLocalPositions(value0, position0, value1, position1, QelGetDefaultTolerance());
  }
};
