#pragma once

#include <array>

#include "library/SurfaceKvo.m/SpecSurfaces/QelSpecSurfaceBaseKvo.h"

class QelRuledBandFit;
struct QelBorderRequest;

// Base of the surfaces that a straight segment sweeps while its ends run along two supports: swept segments
// and chamfers.
//
// It holds a plane, a cone or a ruled surface, whichever fits: u runs along the supports, v from one to the
// other. It knows the supports, the contact on each, and one more curve that led the segment. Without the
// first support there are none of these. A chamfer that has it has all supports and contacts; a swept segment
// can lack the others.
//
// A concrete class defines
//   a set-up, which gives Take a fit, and a plane when it found one;
//   ListLinks, by ListBand;
//   Dump, _IsStreamable and the record, of which ExchangeBand is the first part, and what it alone has.
class QEL_EXPORT QelRuledBandKvo : public QelSpecSurfaceBaseKvo {
 public:
  using QelSpecSurfaceBaseKvo::QelSpecSurfaceBaseKvo;

  // --- What it was made from. Sides are numbered 0 and 1.
  struct Side {
    QelGeometry* support = nullptr;
    QelGeometry* contact = nullptr;
  };
  struct Links {
    std::array<Side, 2> sides;
    QelGeometry* leader = nullptr;  // the spine or the curve that was held

    std::array<QelGeometry*, 5> List() const {
      return {sides[0].support, sides[1].support, sides[0].contact, sides[1].contact, leader};
    }
  };
  const Links& GetBandLinks() const { return _links; }
  bool HasSupports() const { return _links.sides[0].support != nullptr; }
  // Internal error QelErrorNotPossible with the operation's name for another side.
  const Side& GetSide(int side, const char* operation) const;

  // --- The held surface
  int GetHeldKind() const;  // a QelRuledHeldSurface; -1 for none
  // v runs from side 1 to side 0.
  bool AreBordersSwapped() const { return _areBordersSwapped; }

  // --- Borders
  // Bounds are values of u on a ruled surface, else parameters on a contact. Without a curve to find them on
  // they don't count, or, when they must be found, nothing is made. Sections without bounds stand at the
  // borders' ends.
  void CreateBorders(QelGeoFactory* factory, const QelBorderRequest& request, bool mustFindBounds) const;

  // --- Copies and motions
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  void Clear() override;

  // --- Queries and dump
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;
  void GetSessionType(QelUnicodeString& type) const override;

 protected:
  // Holds the plane, or without one what else fits.
  void Take(const QelRuledBandFit& fit, QelSurface* plane, bool trustsTangents, const Links& links);
  // Lists the held surface first.
  void ListBand(const QelKvoLinkList& list, const char* held, const std::array<const char*, 5>& names) const;
  // The leader is stored with some stream versions only.
  void ExchangeBand(QelKvoStreamImpl& record, bool withLeader);

  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;
  const char* GetHeldKindName() const;

 private:
  // Takes over all of them, or none.
  void Refer(const Links& links);
  const QelCurve* FindContactCurve(int side) const;  // null when it's a point
  bool FindBounds(const QelBorderRequest& request, bool mustFind, double (&u)[4]) const;
  QelSurParam ParamOn(int side, double u) const;

  Links _links;
  bool _areBordersSwapped = false;
};
