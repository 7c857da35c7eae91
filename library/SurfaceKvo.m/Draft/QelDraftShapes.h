#pragma once

#include <string>

#include "platform/framework/QelLists.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathVector.h"

class QelCurve;
class QelGeoFactory;
class QelMathLine;
class QelSurface;
class QelTolerance;

// The surfaces that a draft can hold, found from its neutral curve: a plane through a line, a cone through a
// circle about the pulling direction unless the angle is 0, and lines between two curves for all others.
// Angles are in degrees.
//
// What has no such surface is internal error QelErrorBadData, as is everything else that a draft refuses.
[[noreturn]] void QelRefuseDraft(const std::string& reason, int line);
void QelCheckDraftAngle(double angle);

// How the neutral curve and the rulings lie in the parameter plane.
struct QelDraftPlace {
  // What the draft was made with. Files hold drafts whose plane or cone was stretched into another surface.
  QelDraftType type = QelDraftGenericRuled;
  // Whether the line, or the cone's axis, points along the pulling direction and not against it.
  bool pointsUp = false;
  // On a plane:
  double lineScale = 0;             // u for one unit of the line's parameter
  double rulingU = 0, rulingV = 0;  // the unit vector of the rulings
};

// The rulings of a line, and those that lean against a surface with the normal n. d is the pulling direction.
QelMathVector QelFindDraftRuling(const QelMathLine& line, const QelMathVector& d, double angle);
QelMathVector QelFindSquareDraftRuling(const QelMathVector& n, const QelMathVector& d, double angle);
// On the plane that begins at the line's parameter 0 and has its first direction along the line.
QelDraftPlace QelPlaceDraftLine(const QelMathLine& line, const QelMathVector& ruling, const QelMathVector& d);

struct QelDraftRequest {
  QelMathInterval range;  // on the neutral curve
  QelMathVector direction;
  double angle, length1, length2;
  const QelListPtrQelCrvParam* exact;  // places on the curve where a ruled surface is exact; can be null
};
struct QelDraftShape {
  QelSurface* surface = nullptr;
  QelDraftPlace place;
  QelMathSetOfPointsND map{2};  // couples of parameters: on the neutral curve, u
};
// A new surface. Only that of a plane isn't trimmed yet.
QelDraftShape QelCreateDraftShape(QelGeoFactory* factory, const QelCurve& neutral,
                                  const QelDraftRequest& request, const QelTolerance& tolerance);
