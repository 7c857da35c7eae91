#pragma once

#include <array>

#include "library/SurfaceKvo.m/Specification/QelSpecSurfaceBaseKvo.h"

class QelCrvParam;
class QelRuledBandFit;

// Base of the surfaces that a straight segment sweeps while its ends run along two supports: swept segments
// and chamfers.
//
// It holds a plane, a cone or a ruled surface, whichever fits: u runs along the supports, v from one to the
// other. It knows the supports, the contact on each, and one more curve that led the segment. Supports and
// contacts are all there, or none.
//
// A concrete class defines
//   a set-up, which gives Take a fit, and a plane when it found one;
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
  // Internal error 0x20008 with the operation's name for another side.
  const Side& GetSide(int side, const char* operation) const;

  // --- The held surface
  int GetHeldKind() const;  // a QelRuledHeldSurface; -1 for none
  // v runs from side 1 to side 0.
  bool AreBordersSwapped() const { return _areBordersSwapped; }

  // --- Borders, in the given factory
  // The segment between two parameters: a p-line, or a point when they give the same place.
  QelGeometry* CreateBorder(QelGeoFactory* factory, const QelSurParam& from, const QelSurParam& to) const;
  // The borders in the order of QelBorderMask: on side 0, on side 1, the first and the last segment. Results
  // that are asked for are null when there is nothing to make. The bounds, null for the full border, tell
  // where the borders start and end, and where the two segments are; these stand at the borders' ends
  // otherwise. On a ruled surface they are its u, else parameters on a contact curve. Without a curve to find
  // them on, they count as null, or, when they must be found, nothing is made.
  using Results = std::array<QelGeometry**, 4>;
  using Bounds = std::array<const QelCrvParam*, 4>;
  void CreateBorders(QelGeoFactory* factory, int which, const Results& results, const Bounds& bounds,
                     int contactIndex, bool mustFindBounds) const;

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
  // The u of a place on a contact; the other value where it has none.
  double FindU(const QelCurve& contact, const QelCrvParam& bound, bool isStart, double other) const;
  QelSurParam ParamOn(int side, double u) const;
  QelGeometry* CreateSideBorder(QelGeoFactory* factory, int side, double from, double to) const;

  Links _links;
  bool _areBordersSwapped = false;
};
