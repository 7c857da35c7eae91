#pragma once

#include <vector>

#include "platform/framework/QelKvoVirtual.h"

class QelMathSetOfPointsND;
class QelMathVectorialFunctionX;
class QelSoftwareConfiguration;
class QelTolerance;

// Fits piecewise quintics to a vector function F(t): each piece takes F, F' and F'' at its ends, and is
// halved until its quality measure stays below the squared tolerance.
//
// The quintics of a piece of length h hold six coefficients for each component, from the constant on, in the
// local parameter [0, h].
class QEL_EXPORT QelMathExplicitInterpol : public QelKvoVirtual {
 public:
  // The configuration is accepted, without effect: the newest behaviour always holds.
  QelMathExplicitInterpol(QelSoftwareConfiguration* configuration, int dimension,
                          QelMathVectorialFunctionX* function, double squaredTolerance,
                          const QelTolerance& tolerance);
  ~QelMathExplicitInterpol() override;

  // Every initial parameter stays a sample. `parameters` and `functionParameters` both receive t, with
  // respect to which the derivatives are. Answers 0, or 1 when the smallest step was reached somewhere with
  // the tolerance unmet.
  int Run(const QelMathSetOfPointsND& initial, QelMathSetOfPointsND& parameters, QelMathSetOfPointsND& points,
          QelMathSetOfPointsND& firstDerivatives, QelMathSetOfPointsND& secondDerivatives,
          QelMathSetOfPointsND& functionParameters);
  // Initial parameters that must stay samples. All of them do: each run only checks the indices, from 0.
  void SetExactPoints(const int* indices, int count, const double* values);

 protected:
  // Measures for derived classes: the squared distance of the first three components, and the model's scale.
  virtual double GetSquare3DDistance(const double* a, const double* b) const;
  virtual double GetScale() const;
  // Moves t towards the nearest point of the quintics; true when the steps have come to an end.
  virtual bool NewtonOnQuintic(const double* point, const double* quintics, double h, double& t) const;
  // The squared misfit at the relative position t, in [0, 1], of the piece from x0 to x1.
  virtual double GetQuality(double x0, double x1, double t, double h, const double* quintics);

  static void EvalQuintics(int dimension, const double* quintics, double t, double* values);

  int GetDimension() const { return _dimension; }
  const QelMathVectorialFunctionX& GetFunction() const { return *_function; }
  const QelTolerance& GetToleranceObject() const { return *_tolerance; }
  // Room for a point of F and one of the quintics, for the quality measure.
  double* GetWorkPoint() { return _work.data(); }
  // The smallest piece, as a fraction of the whole range, or of the shortest part on which the function is
  // smooth.
  void SetSmallestStep(double fraction) { _smallestStep = fraction; }

 private:
  struct Sample;

  Sample Take(double t) const;
  bool IsFollowed(const Sample& start, const Sample& end);
  // Adds what is needed between two samples, and the second; answers as Run.
  int Refine(const Sample& start, const Sample& end, double shortest, std::vector<Sample>& samples);

  int _dimension;
  QelMathVectorialFunctionX* _function;
  double _squaredTolerance;
  const QelTolerance* _tolerance;
  double _smallestStep = 1e-6;
  std::vector<int> _exactPoints;
  std::vector<double> _work;
};
