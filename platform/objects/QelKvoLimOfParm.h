/*
 * Pairs a curve or a surface with a copy of its limits, so that a report can show them later. Code
 * that needs just the object goes through the base class and GetObject.
 */
#pragma once

#include "platform/framework/QelExport.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelSurLimits.h"

class QelCurve;
class QelIKvoObject;
class QelKvoOutput;
class QelSurface;

// The limits of an object, kept for a report.
class QEL_EXPORT QelKvoLimOfParm {
 public:
  virtual ~QelKvoLimOfParm();
  // Answers 0 whatever the object is.
  static int QelKvoLimTag(const QelIKvoObject*) { return 0; }
  virtual QelIKvoObject* GetObject() const = 0;
};

class QEL_EXPORT QelKvoLimOfParmCurve : public QelKvoLimOfParm {
 public:
  // The limits are copied, so later changes of the curve don't reach them.
  QelKvoLimOfParmCurve(QelCurve* curve, const QelCrvLimits& limits, int = 0)
      : _curve(curve), _limits(limits) {}
  QelIKvoObject* GetObject() const override;
  const QelCrvLimits& GetLimits() const { return _limits; }
  // "[ low , high ]"
  static void Dump(const QelCrvLimits& limits, QelKvoOutput& output, int);

 private:
  // A plain pointer without a reference: the record doesn't keep the curve alive.
  QelCurve* _curve;
  QelCrvLimits _limits;
};

class QEL_EXPORT QelKvoLimOfParmSurface : public QelKvoLimOfParm {
 public:
  QelKvoLimOfParmSurface(QelSurface* surface, const QelSurLimits& limits, int = 0)
      : _surface(surface), _limits(limits) {}
  QelIKvoObject* GetObject() const override;
  const QelSurLimits& GetLimits() const { return _limits; }
  // The same for u, then for v.
  static void Dump(const QelSurLimits& limits, QelKvoOutput& output, int);

 private:
  // As for a curve, no reference is taken.
  QelSurface* _surface;
  QelSurLimits _limits;
};
