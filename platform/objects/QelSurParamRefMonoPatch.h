#pragma once

#include "platform/objects/QelSurParamRefOnKnots.h"

// The reference of a surface with one patch, numbered (1, 1).
class QEL_EXPORT QelSurParamRefMonoPatch final : public QelSurParamRefOnKnots<QelSurParamRefMonoPatch> {
 public:
  QelSurParamRefMonoPatch() : QelSurParamRefOnKnots(true) {}
  static constexpr const QelKnotVector* KnotsU() { return nullptr; }
  static constexpr const QelKnotVector* KnotsV() { return nullptr; }
};

// One reference for the whole process, never destroyed: for surfaces that embed none.
QEL_EXPORT const QelSurParamReference* QelGetDefaultSurParamReference();
