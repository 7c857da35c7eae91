/*
 * Picks the geometry that represents a contact on one given support, by the types of both. The
 * result is existing geometry, not a new object.
 */
#include "library/SurfaceKvo.m/SpecSurfaces/QelContactOnSupport.h"

#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelMacroPoint.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelSurface.h"

QelGeometry* QelContactOnSupport(QelGeometry* contact, QelGeometry* support) {
  // Without a support there is nothing to choose by, so the contact comes back unchanged.
  if (!contact || !support) return contact;
  const bool isOnSurface = support->IsATypeOf(QelSurface::TypeCode);
  const bool isOnCurve = support->IsATypeOf(QelCurve::TypeCode);
  if (contact->IsATypeOf(QelEdgeCurve::TypeCode)) {
    const auto* const edge = static_cast<const QelEdgeCurve*>(contact);
    if (isOnSurface)
      return const_cast<QelPCurve*>(edge->NextOnSupport(nullptr, static_cast<const QelSurface*>(support)));
    // This test has to precede the plain curve case, because an edge curve is a curve too.
    if (support->IsATypeOf(QelEdgeCurve::TypeCode))
      return static_cast<const QelEdgeCurve*>(support)->GetRefCurve();
    return isOnCurve ? support : nullptr;
  }
  if (contact->IsATypeOf(QelMacroPoint::TypeCode))
    return isOnSurface || isOnCurve
               ? static_cast<const QelMacroPoint*>(contact)->NextPointOnSupport(nullptr, support)
               : nullptr;
  return contact;
}
