#pragma once

#include <memory>

#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelSpecSurfaceDef.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathVector.h"
#include "platform/objects/QelCrvLimits.h"

class QelCrvParamReference;
class QelEdgeCurve;
class QelGeoFactory;
class QelMathTransformation;
class QelPCurve;

// The bisector along a curve on a surface, or along an edge between two surfaces: straight lines of one
// length leave the curve between the surfaces' normals N1 and N2, along (1 - Lambda) * N1 + Lambda * N2,
// turned about the curve by the angle, in degrees. With one surface its normal takes that place.
//
// V = 0 lies on the curve. Level, forced point, mapping and constraints are kept for whoever made the
// definition; the surface doesn't depend on them.
class QEL_EXPORT QelSpecBissectorSurfaceDef final : public QelSpecSurfaceDef {
 public:
  QelSpecBissectorSurfaceDef();  // for reading: no curves
  // Empty limits stand for the current ones of the first p-curve.
  QelSpecBissectorSurfaceDef(QelPCurve* curve, const QelCrvLimits& limits, double angle, double length);
  QelSpecBissectorSurfaceDef(QelEdgeCurve* edgeCurve, QelPCurve* first, QelPCurve* second,
                             const QelCrvLimits& onFirst, double angle, double length, double lambda);
  QelSpecBissectorSurfaceDef(const QelSpecBissectorSurfaceDef& other);

  int GetType() const override { return QelSpecSurfaceBissector; }
  // In the factory of the first p-curve, or in another one. Without a p-curve on a support this is reported,
  // and GetSurface gives null.
  void CreateSurface() override;
  void CreateSurface(QelGeoFactory* factory);
  QelSpecBissectorSurfaceDef* Duplicate() const override { return new QelSpecBissectorSurfaceDef(*this); }

  // One p-curve, with nulls beside it, or all three. The limits stay, as values on the first p-curve.
  void SetBissectorData(QelEdgeCurve* edgeCurve, QelPCurve* first, QelPCurve* second);
  void GetBissectorData(QelEdgeCurve*& edgeCurve, QelPCurve*& first, QelPCurve*& second,
                        QelCrvLimits& onFirst) const;
  void SetLimitsOnPCrv1(const QelCrvLimits& limits) { _limits = limits; }
  // For a scaled curve whose parameters grew: multiplies limits and length.
  void OperateOnCrvLimitsAndLengthParameter(const QelCrvParamReference* reference, double ratio);
  // Moves what stands in space, and takes the angle that the lines have with the moved surfaces' normals.
  void FollowMotion(const QelMathTransformation& motion, double angle);
  // Cuts the limits on the first p-curve.
  void Unextrapolation(const QelCrvLimits& onFirst);
  double GetAngle() const { return _angle; }
  double GetLength() const { return _length; }
  double GetLambda() const { return _lambda; }

  int GetLevel() const { return _level; }
  void SetLevel(int level) { _level = level; }
  void GetForceThroughPoint(short& flag, QelMathPoint& point) const;
  void SetForceThroughPoint(const QelMathPoint& point);
  // Couples of parameters, copied; null when there are none.
  const QelMathSetOfPointsND* GetMapping() const { return _mapping.get(); }
  void SetMapping(const QelMathSetOfPointsND* mapping);
  // At the start (0) and the end (1). Types: 0 none, 1 the point and the first vector, 2 all.
  void GetConstraints(short type[2], QelMathPoint point[2], QelMathVector v1[2], QelMathVector v2[2],
                      QelMathVector v3[2]) const;
  void SetConstraint(int end, short type, const QelMathPoint& point, const QelMathVector& v1,
                     const QelMathVector& v2, const QelMathVector& v3);

  // The edge curve, when there is one, then the p-curves.
  int GetNumberOfLinkObjects() const override;
  void BeginningLinkObjects() override { _currentLink = 0; }
  int NextLinkObjects() override;
  QelIKvoUnknown* GetLinkObjects() override { return GetLink(_currentLink); }

  void Dump(QelKvoOutput& output) const override;
  int IsStreamable(int version, unsigned char& exact) const override;
  void Stream(QelKvoStream& stream) const override;
  void UnStream(QelKvoStream& stream) override;
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }

 private:
  struct Constraint {
    short type = 0;
    QelMathPoint point;
    QelMathVector vectors[3];
  };

  QelIKvoUnknown* GetLink(int i) const;  // from 1

  QelEdgeCurve* _edgeCurve = nullptr;
  QelPCurve* _first = nullptr;
  QelPCurve* _second = nullptr;
  QelCrvLimits _limits;  // on the first p-curve
  double _angle = 0.0;
  double _length = 0.0;
  double _lambda = 0.0;
  int _level = 0;
  bool _isForced = false;
  QelMathPoint _forcedPoint;
  std::unique_ptr<const QelMathSetOfPointsND> _mapping;
  Constraint _constraints[2];
  int _currentLink = 0;
};
