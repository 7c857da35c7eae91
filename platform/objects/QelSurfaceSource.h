#pragma once

#include "platform/framework/QelExport.h"

class QelIKvoUnknown;
class QelKvoQueryManager;
class QelMathFunctionXY;
class QelMathPoint;
class QelMathVector;
class QelSurface;
class QelSurLimits;
class QelSurParam;
class QelSurParamReference;

// A surface as the platform sees it: services that work on any surface ask these operations of it.
class QEL_EXPORT QelSurfaceSource {
 public:
  virtual void EvalPoint(const QelSurParam& param, QelMathPoint& point) const = 0;
  virtual void EvalFirstDeriv(const QelSurParam& param, QelMathVector& du, QelMathVector& dv) const = 0;
  virtual void GetLimits(QelSurLimits& limits) const = 0;
  virtual void GetMaxLimits(QelSurLimits& limits) const = 0;
  virtual void GetInternalMaxLimits(int i, int j, QelSurLimits& limits) const = 0;
  virtual void GetNumberOfArcs(int& nbU, int& nbV) const = 0;
  virtual const QelSurParamReference* GetParamReference() const = 0;
  // The functions of the next two live while the surface is locked.
  virtual void Lock(const void* owner) = 0;
  virtual void Unlock(const void* owner) = 0;
  // The three coordinates over one patch, in its local parameters.
  virtual void GetEquation(int i, int j, const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                           const QelMathFunctionXY*& z) const = 0;
  // The three coordinates over the whole surface, in global parameters.
  virtual void GetGlobalEquation(const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                                 const QelMathFunctionXY*& z) const = 0;
  // Passes a limits query on to what the surface stands on, or cuts the surface back to the limits.
  virtual void PropagateQuery(QelIKvoUnknown*, const QelSurLimits&, QelKvoQueryManager&) {}

 protected:
  ~QelSurfaceSource() = default;
};

// Null for null and for a removed object.
QEL_EXPORT QelSurfaceSource* QelSourceOf(const QelSurface* surface);
