#pragma once

#include <array>
#include <functional>

#include "platform/framework/QelExport.h"

class QelCrvParam;
class QelCurve;
class QelGeoFactory;
class QelGeometry;
class QelSurfaceKvo;
class QelSurParam;

// For surfaces between two supports: fillets, chamfers and swept segments.

// Asks for borders, in the order of QelBorderMask: along support 1, along support 2, the first and the last
// section.
struct QEL_EXPORT QelBorderRequest {
  using Borders = std::array<QelGeometry*, 4>;

  int which = 0;
  std::array<QelGeometry**, 4> results{};
  // Where the borders start and end, and where the two sections are; null for the surface's own ends. Each
  // surface tells whose parameters these are: its own u, or those of the contact of that index.
  std::array<const QelCrvParam*, 4> bounds{};
  int contactIndex = 0;

  bool IsWanted(int k) const { return (which & 1 << k) && results[static_cast<std::size_t>(k)]; }
  // Calls make, which fills in the borders that are wanted, or answers false: then all results are null, and
  // nothing of what it made stays.
  void Answer(QelGeoFactory* factory, const std::function<bool(Borders& made)>& make) const;
  // Two places on a ring don't tell which way a border runs between them: it takes that of the contact. Moves
  // the u of both ends by whole turns to where it does, within the surface's range if the border fits there.
  // An end that still lies outside by less than the resolution becomes the range's end.
  // Sections that have the same bound as an end follow it.
  void FollowContact(const QelSurfaceKvo& surface, const QelCurve& contact, double (&u)[4]) const;

 private:
  double FindEndU(const QelSurfaceKvo& surface, const QelCurve& contact, double startU, double endU) const;
  bool HaveSameBound(std::size_t k, std::size_t other) const;
  void Store(const Borders& made) const;
};

// The segment between two parameters of the surface: a p-line, or a point when they give the same place.
QEL_EXPORT QelGeometry* QelCreateBorder(const QelSurfaceKvo& surface, QelGeoFactory& factory,
                                        const QelSurParam& from, const QelSurParam& to);
// The u of a place that bounds a border. On the seam of a closed surface it counts as the end that it's given
// for.
QEL_EXPORT double QelFindBorderU(const QelSurfaceKvo& surface, const QelSurParam& at, bool isStart);
