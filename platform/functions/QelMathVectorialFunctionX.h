#pragma once

#include "platform/framework/QelKvoVirtual.h"
#include "platform/mathematics/QelMathInterval.h"

class QelMathAttrList;
class QelMathSetOfPointsND;
class QelSoftwareConfiguration;
class QelTolerance;

// The attribute (QelMathAttrPointerValue) that holds a QelMathSetOfPointsND of dimension 1: parameters at
// which Sample must take a sample.
inline constexpr const char* AttrStopParam = "StopParam";

// A vector function F(t) that derived classes supply, with a sampler that follows its shape.
class QEL_EXPORT QelMathVectorialFunctionX : public QelKvoVirtual {
 public:
  QelMathVectorialFunctionX(QelSoftwareConfiguration* configuration, int dimension,
                            const QelTolerance& tolerance);

  int GetDimension() const { return _dimension; }
  const QelTolerance& GetToleranceObject() const { return *_tolerance; }
  // The interval on which the function is about to be evaluated.
  void SetDomain(const QelMathInterval& domain);

  // Each array receives GetDimension() numbers. Errors that they throw pass through.
  virtual void Eval(double t, double* f, double* d1) const = 0;
  virtual void Eval(double t, double* f) const = 0;
  virtual void EvalFirstDeriv(double t, double* d1) const = 0;
  virtual void EvalSecondDeriv(double t, double* d2) const = 0;

  // Samples as densely as cubic Hermite interpolation needs to follow F, both ends included, and returns
  // their number. Both sets are emptied first. A set with two end tangents receives F' at the ends, a set
  // with vectors F' at every point.
  int Sample(const QelMathInterval& interval, QelMathSetOfPointsND& points, QelMathSetOfPointsND& parameters,
             const QelMathAttrList* attributes = nullptr);

 protected:
  // The domain's ends; infinite until Sample or an interpolation sets them.
  double _domainLow = -QelMathInfinite;
  double _domainHigh = QelMathInfinite;

 private:
  int _dimension;
  const QelTolerance* _tolerance;
};
