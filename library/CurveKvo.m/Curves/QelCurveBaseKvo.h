#pragma once

#include <functional>

#include "platform/framework/QelOrderedSet.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathVector.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelOwnedKvo.h"

class QelCrvEvalLocal;
class QelCrvEvalResult;
class QelMathCurve;
class QelPCurve;
class QelPlane;
class QelSetOfCrvParams;
struct QelKvoPeriodicityInfo;
enum QelSolutionDiagnostic : int;

// Base of everything that behaves as a curve t -> C(t): curves in space, p-curves and edge curves. The
// operations of the interface QelCurve end here.
//
// What follows from other operations is given once. Besides what QelCurveSource asks for, a class must define
// EvalOrders, SetLimits, its parameters and those of points, the functions over the whole curve,
// HasMathCurve, its boxes, copies, motions, the comparison and its record.
class QEL_EXPORT QelCurveBaseKvo : public QelOwnedKvo, public QelCurveSource {
 public:
  using QelOwnedKvo::QelOwnedKvo;

  QelCurveSource* AsCurve() final { return this; }

  // --- Limits and parameters
  void GetLimits(QelCrvLimits& limits) const override = 0;
  void GetMaxLimits(QelCrvLimits& limits) const override = 0;
  void GetInternalMaxLimits(int arc, QelCrvLimits& limits) const override = 0;
  QelCrvLimits GetLimits() const;
  QelCrvLimits GetMaxLimits() const;
  virtual void SetLimits(const QelCrvLimits& limits) = 0;
  // The part of the current limits on one arc.
  virtual void GetInternalLimits(int arc, QelCrvLimits& limits) const;
  virtual void GetStartLimit(QelCrvParam& param) const;
  virtual void GetEndLimit(QelCrvParam& param) const;
  virtual void GetStartLocalParam(double& local, int& arc) const;
  virtual void GetEndLocalParam(double& local, int& arc) const;
  virtual void GetStartGlobalParam(double& global) const;
  virtual void GetEndGlobalParam(double& global) const;
  // The arc number a stands in the place a + offset, counted from 1.
  virtual int GetIndexOffset() const;
  virtual const QelKnotVector* GetKnotVector() const { return nullptr; }
  void AddBorders(const QelMathInterval& range, std::vector<double>& borders) const override;
  // On a closed curve the value is folded into the maximum limits by whole periods; their end stays the end.
  virtual void CreateParam(double global, QelCrvParam& param) const = 0;
  virtual void CreateParam(double local, int arc, QelCrvParam& param) const = 0;
  // As given.
  virtual QelCrvParam CreateParamUnfolded(double global) const = 0;
  virtual QelCrvParam CreateParamUnfolded(double local, int arc) const = 0;
  virtual double GetNaturalParamFromParam(const QelCrvParam& param) const;
  virtual void GetParamFromNaturalParam(double natural, QelCrvParam& param) const;
  // Fits a range of parameters on this curve, copied from a model of another infinite length, to its own
  // model: see QelModelRoom.h. By default parameters don't depend on the model's size.
  virtual void ReframeRange(double& start, double& end, double oldInfinite) const;
  using RangeChange = std::function<void(double& start, double& end)>;
  // The same for a place on the curve, which ends where the curve does.
  double ReframeParam(double global, double oldInfinite) const;
  // The parameter of a point on the curve; with limits, one that lies within them.
  virtual QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelCrvParam& param) const = 0;
  virtual QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelCrvParam& param,
                                         const QelCrvLimits& limits) const = 0;

  // --- Evaluation. Concrete classes define this form; it allocates nothing and takes no lock. It writes
  // the point, as a vector from the origin, and the derivatives up to the order, 0 to 3.
  virtual void EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const = 0;
  // What the command asks for; null outputs are skipped. A class may have a quicker way.
  void Eval(const QelCrvParam& param, const QelCrvEvalCommand& command, QelMathPoint* point,
            QelMathVector* d1, QelMathVector* d2, QelMathVector* d3) const override;
  void Eval(const QelCrvParam& param, const QelCrvEvalCommand& command, QelCrvEvalLocal& result) const;
  // At parameters evenly spread over the limits, from end to end.
  virtual void Eval(const QelCrvLimits& limits, int count, const QelCrvEvalCommand& command,
                    QelCrvEvalResult& result) const;
  void Eval(const QelCrvLimits& limits, int mask, QelMathSetOfPoints* points, QelMathSetOfVectors* d1,
            QelMathSetOfVectors* d2) const;
  QelMathPoint EvalPoint(const QelCrvParam& param) const;
  QelMathVector EvalFirstDeriv(const QelCrvParam& param) const;
  QelMathVector EvalSecondDeriv(const QelCrvParam& param) const;
  QelMathVector EvalThirdDeriv(const QelCrvParam& param) const;
  // Where one single sample of a range is taken: 0 at its start.
  virtual double GetRatioOfSingleSample() const { return 0.0; }

  // --- Equations and shape. Functions live until the last Unlock.
  void Lock(const void* owner) override = 0;
  void Unlock(const void* owner) override = 0;
  void LockEquation(void* owner) override { Lock(owner); }
  void UnLockEquation(void* owner) override { Unlock(owner); }
  virtual void GetGlobalEquation(const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                                 const QelMathFunctionX*& z) const = 0;
  // Whether the curve is a line or a circle, so that GetMathCurve gives it.
  virtual bool HasMathCurve() const = 0;
  // A line or circle as plain mathematics, or null. The caller deletes it.
  virtual QelMathCurve* GetMathCurve() const { return nullptr; }
  virtual bool IsContaining(const QelCurve*) const { return false; }
  virtual const QelCurve* GetGeometricRep(QelCrvLimits& limits, short& orientation) const;
  virtual void GetAllGeometricRep(QelListPtrQelCurve& list, QelHashTabQelIKvoUnknown* seen) const;
  // Onto a plane. Answers a QelProjectionDiagnostic; by default the projection isn't handled.
  virtual int CreateProjection(QelPlane* plane, QelPCurve*& result, const QelSetOfCrvParams* in,
                               QelSetOfCrvParams* out) const;

  // --- Boxes
  virtual void GetBox(const QelCrvLimits& limits, QelMathBox& box) const = 0;
  virtual int GetAdvancedBox(const QelCrvLimits& limits, QelMathAdvancedBox& box) const;
  virtual void GetInternalMaxBoundingBox(int arc, QelMathBox& box) const = 0;
  virtual void GetInternalBoundingBox(int arc, QelMathBox& box) const = 0;
  int GetAdvancedBoundingBox(QelMathAdvancedBox& box) const override;
  bool IsAdvancedBoundingBoxTypeAvailable(QelMathAdvancedBoxTypeEnum type) const override;

  // --- Motions
  // Whether the transformation maps the curve onto itself, or onto the other curve. The map takes a parameter
  // to that of the image point.
  virtual bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation1D* map) const;
  bool IsConfused(const QelMathTransformation& transformation, const QelCurve* other,
                  QelMathTransformation1D* map) const {
    return IsConfused_Protected(transformation, other, map);
  }
  virtual bool IsConfused_Protected(const QelMathTransformation& transformation, const QelCurve* other,
                                    QelMathTransformation1D* map) const;
  bool IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const override;

  // --- Queries and notices
  void PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits, QelKvoQueryManager& manager) override;
  void StartQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) override;
  virtual unsigned QueryLimitsManagement(QelCrvLimits*) const { return 0; }
  unsigned GetLimitsManagement() const override { return QueryLimitsManagement(nullptr); }
  // How smoothly the curve closes; false when nothing is known of it.
  virtual bool QelKvoPeriodicityManager_GetInfo(QelKvoPeriodicityInfo& info) const;
  virtual void QelKvoPeriodicityManager_SetInfo(const QelKvoPeriodicityInfo& info);
  void MaxLimitsHaveChanged(const QelCrvLimits& before, const QelCrvLimits& after);

  int _IsStreamable(int version, unsigned char& exact) const override;
  void Stream(QelKvoStream& stream) const override { WriteExchange(stream); }
  void UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) override {
    ReadExchange(links, stream);
  }

 protected:
  // The curve's own interface; null once nobody holds it any more.
  QelCurve* GetOwnCurve() const;
  // What both evaluations over limits do; null for what isn't wanted. A class may have a quicker way.
  virtual void EvalSamples(const QelCrvLimits& limits, int count, QelMathPoint* points, QelMathVector* d1,
                           QelMathVector* d2, QelMathVector* d3) const;
  // Compares the limits, as far as the context asks for them.
  bool CompareLimits(const QelCurveBaseKvo& other, QelCompareContext& context,
                     QelCompareResult& result) const;
  // Runs the cleaner's rule for new parameters.
  void PerformCurveCheck(const QelCrvParam& param) const {
    if (QelKvoCleanerIsActive(1)) [[unlikely]]
      RunParamRule(param);
  }

 private:
  void RunParamRule(const QelCrvParam& param) const;
};

// Locks a curve while its equations are in use, also within const operations: the lock count is no part of
// what the curve is.
class QelCurveLock {
 public:
  explicit QelCurveLock(const QelCurveSource& curve) : _curve(const_cast<QelCurveSource&>(curve)) {
    _curve.Lock(this);
  }
  ~QelCurveLock() { _curve.Unlock(this); }
  QelCurveLock(const QelCurveLock&) = delete;
  QelCurveLock& operator=(const QelCurveLock&) = delete;

 private:
  QelCurveSource& _curve;
};
