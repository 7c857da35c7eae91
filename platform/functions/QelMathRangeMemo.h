#pragma once

#include <memory>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathInterval.h"

class QelMathFunctionGeneral;
class QelMathFunctionX;
class QelMathFunctionXY;
class QelTolerance;

// What the parts of a function have answered at the last places, while its range is searched.
//
// Each coordinate of an offset or of a deformed surface needs all three of the surface below, and each order
// is asked for by itself. Without a memory the work would grow many times over with every surface that stands
// on another one.
//
// It serves the thread that made it until it's deleted; one made meanwhile leaves the work to the first.
// Until then the functions must not change. Where there is none, the functions are simply asked.
class QEL_EXPORT QelMathRangeMemo {
 public:
  // For functions that are made of coordinates of others.
  explicit QelMathRangeMemo(const QelMathFunctionGeneral& function);
  ~QelMathRangeMemo();
  QelMathRangeMemo(const QelMathRangeMemo&) = delete;
  QelMathRangeMemo& operator=(const QelMathRangeMemo&) = delete;

  static void EvalOrders(const QelMathFunctionXY& f, double x, double y, int order, double* out);
  static QelMathInterval EvalInterval(const QelMathFunctionXY& f, const QelMathInterval& x,
                                      const QelMathInterval& y, int orderX, int orderY,
                                      const QelTolerance& tolerance);
  static void EvalOrders(const QelMathFunctionX& f, double x, int order, double* out);
  static QelMathInterval EvalInterval(const QelMathFunctionX& f, const QelMathInterval& x, int order);

  // For every function that is deleted: the next one can get its address.
  static void Forget(const QelMathFunctionGeneral& f);

 private:
  struct Tables;
  std::unique_ptr<Tables> _tables;
};
