#pragma once

#include "platform/interfaces/QelPCurve.h"

class QelSurParam;
class QelSurface;
enum QelIsoParameter : int;

// A straight line in a surface's parameter plane.
//
// On a line of constant u that runs towards greater v the parameter is v, on one of constant v towards
// greater u it is u. Otherwise it is the length in the parameter plane, from halfway between the ends.
class QEL_EXPORT QelPLine : public QelInterface<QelPLine, QelPCurve> {
 public:
  static constexpr const char* kName = "QelPLine";
  static constexpr QelGeometricType TypeCode = 0x3740004;
  using QelInterface::QelInterface;

  // 1: u is constant, 2: v is constant, 0: neither.
  QelIsoParameter GetIsoKind() const;
  QelSurParam GetStartPoint() const;
  QelSurParam GetEndPoint() const;
  // The setters choose the parameter anew. Edges, walls and points on the line keep their values of it, so
  // set these anew, too.
  void Set(const QelSurParam& start, const QelSurParam& end, QelSurface* support);
  void SetStartPoint(const QelSurParam& start);
  void SetEndPoint(const QelSurParam& end);
};

inline constexpr QelIID IID_QelPLine = QelIIDFromName(QelPLine::kName);
