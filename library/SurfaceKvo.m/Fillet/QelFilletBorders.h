#pragma once

#include <array>

#include "platform/framework/QelExport.h"

class QelCrvParam;
class QelFilletSurfaceKvo;
class QelGeoFactory;
class QelGeometry;
class QelSurParam;

// The four borders of a fillet, in the order of QelBorderMask: on support 1, on support 2, the first and the
// last section.
struct QelFilletBorderRequest {
  int which = 0;
  std::array<QelGeometry**, 4> results{};  // null when there is nothing to make
  // Where the borders start and end, and where the two sections are; null for the fillet's own ends. On
  // generic fillets and circular sweeps these are values of u, else parameters on the contact of that index.
  std::array<const QelCrvParam*, 4> bounds{};
  int contactIndex = 0;
};

// Makes the borders in the given factory, as curves or points of the fillet. One that holds a cone needs all
// four bounds: of a part of a cone nothing else tells where it begins.
QEL_EXPORT void QelCreateFilletBorders(const QelFilletSurfaceKvo& fillet, QelGeoFactory* factory,
                                       const QelFilletBorderRequest& request);

// The segment between two parameters of the fillet; a point when they give the same place.
QEL_EXPORT QelGeometry* QelCreateFilletSegment(const QelFilletSurfaceKvo& fillet, QelGeoFactory& factory,
                                               const QelSurParam& from, const QelSurParam& to);
