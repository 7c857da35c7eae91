#pragma once

#include <cstddef>
#include <initializer_list>
#include <memory>
#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathPoint.h"

class QelMathStream;
class QelTolerance;

// A growing list of points with any number of coordinates, from index 0. It keeps a current point for walks:
//   for (set.BeginningPoint(); set.Next();) set.GetPoint(x);
class QEL_EXPORT QelMathSetOfPointsND {
 public:
  explicit QelMathSetOfPointsND(int dimension, int capacity = 0);
  QelMathSetOfPointsND(std::initializer_list<QelMathPoint> points);  // of space: dimension 3
  QelMathSetOfPointsND(const QelMathSetOfPointsND&) = default;
  QelMathSetOfPointsND& operator=(const QelMathSetOfPointsND&) = default;
  virtual ~QelMathSetOfPointsND();
  virtual QelMathSetOfPointsND* Duplicate() const;  // of the same class

  int GetDimension() const { return _dimension; }
  int GetNumberOfPoints() const { return static_cast<int>(_coordinates.size()) / _dimension; }
  int GetMaxNumberOfPoints() const { return static_cast<int>(_coordinates.capacity()) / _dimension; }

  // The point's coordinates, valid until the set changes; null, with a report, for a wrong index.
  const double* GetPoint(int i) const;
  void GetPoint(double* out) const;  // the current point
  // The current point. The first Next after BeginningPoint reaches point 0; Next answers 0 past the end.
  void BeginningPoint() { _current = -1; }
  int Next();

  // Coordinates are given as an array of the set's dimension; null changes nothing and is reported.
  virtual void Reset();  // removes all points
  virtual void AddPoint(const double* point);
  // Adds a point unless one within tol is there already. Answers 1 when it was added, else 0.
  int AddNewPoint(const double* point, double tol);
  void ReplacePoint(int i, const double* point);

  // The chosen coordinates of all points lie within eps of the line from the first point to the farthest one;
  // two points always do. An eps of 0.0 stands for 1e-4 times the length resolution.
  virtual int IsLinear(int count, const int* index, double eps, const QelTolerance& tolerance) const;
  // The three chosen coordinates of all points lie within eps of one circle, of which a1 points to the first
  // point and a2 along it: angles grow along the points. A maxRadius of 0.0 allows any radius below the
  // infinite length. Answers 0, and leaves the outputs alone, for fewer than three points and points on a
  // line.
  virtual int FindCircle(const int index[3], double& radius, QelMathPoint& centre, QelMathVector& a1,
                         QelMathVector& a2, double eps, double maxRadius,
                         const QelTolerance& tolerance) const;

  // Only dimension and coordinates are stored: a plain set is read back. Null is stored too.
  static void Stream(QelMathStream& stream, const QelMathSetOfPointsND* set, const char* label);
  static void UnStream(QelMathStream& stream, QelMathSetOfPointsND*& set, const char* label);  // new
  int IsStreamable(int version, unsigned char& exact) const;

 protected:
  // The values of point i in an array that holds them point after point.
  const double* At(const std::vector<double>& values, int i) const {
    return values.data() + std::ptrdiff_t{i} * _dimension;
  }
  // Appends the values of one point; they may stand in the same array.
  void Append(std::vector<double>& values, const double* point) const;
  static double GetTolerance(double eps, const QelTolerance& tolerance);

 private:
  int _dimension;
  int _current = -1;
  std::vector<double> _coordinates;  // point after point
};

// Points with one vector each, of the same dimension.
class QEL_EXPORT QelMathSetOfPointsNDWithVectors : public QelMathSetOfPointsND {
 public:
  explicit QelMathSetOfPointsNDWithVectors(int dimension, int capacity = 0);
  QelMathSetOfPointsNDWithVectors* Duplicate() const override;

  void Reset() override;
  void AddPoint(const double* point) override;  // with a zero vector
  void AddPoint(const double* point, const double* vector);
  const double* GetVector(int i) const;  // as GetPoint

 private:
  std::vector<double> _vectors;
};

// Points of a curve with its tangents at both ends, where they are known.
class QEL_EXPORT QelMathSetOfPointsNDTwoTangents : public QelMathSetOfPointsND {
 public:
  using QelMathSetOfPointsND::QelMathSetOfPointsND;
  QelMathSetOfPointsNDTwoTangents* Duplicate() const override;

  void SetFirstTangent(const double* tangent) { SetTangent(_firstTangent, tangent); }  // null: not known
  void SetLastTangent(const double* tangent) { SetTangent(_lastTangent, tangent); }
  const double* GetFirstTangent() const { return _firstTangent.empty() ? nullptr : _firstTangent.data(); }
  const double* GetLastTangent() const { return _lastTangent.empty() ? nullptr : _lastTangent.data(); }
  void SetPeriodic(int periodic) { _isPeriodic = periodic != 0; }

  // Two points are on the circle that leaves the first along its tangent, when it reaches the last along that
  // one's.
  int FindCircle(const int index[3], double& radius, QelMathPoint& centre, QelMathVector& a1,
                 QelMathVector& a2, double eps, double maxRadius,
                 const QelTolerance& tolerance) const override;

  // The tangents of the smoothest cubic spline through the points at the parameters t. The value of
  // coordinate c at point i stands at c * n + i. Answers 0; 1, with nothing written, when the parameters do
  // not increase.
  int ComputeTangents(const double* t, double* out) const;

 private:
  void SetTangent(std::vector<double>& own, const double* tangent);

  std::vector<double> _firstTangent, _lastTangent;
  bool _isPeriodic = false;
};
