#pragma once

#include <optional>

#include "library/SurfaceKvo.m/ArcSweep/QelArcSweepKvo.h"
#include "platform/interfaces/QelGenericFillet.h"
#include "platform/objects/QelKvoClass.h"

class QelMathBox2D;
class QelMathSetOfPointsND;
struct QelFilletSections;

// The surface of circular arcs between two traces. At each knot in u stands a section: the arc's ends on
// trace 1 and on trace 2, its centre and its opening, and sometimes the parameter on the spine that belongs
// to it. Between the knots all these numbers are quintics.
//
// v grows along the arcs, from 0 on trace 1 to the creation extent on trace 2, and can go on beyond both. The
// extent is the mean radius at creation, or the mean length of the arcs when they are short.
//
// The ends of a half-round arc don't tell in which plane it lies. It takes the one across the travel of its
// centre, and the side where the other arcs are. See QelMovingArc.
//
// Not to be confused with QelFilletSurfaceKvo, which knows what it touches, and holds one of these where
// there is nothing simpler.
class QEL_EXPORT QelGenericFilletKvo final
    : public QelKvoClass<QelGenericFilletKvo, QelArcSweepKvo, QelGenericFillet> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelGenericFilletKvo", 216};
  using QelKvoClass::QelKvoClass;

  // Where the numbers of a section begin.
  static constexpr int kTrace1 = 0, kTrace2 = 3, kCentre = 6, kOpening = 9, kSpine = 10;
  // The same in what callers give; -1 for a spine that isn't there.
  struct Places {
    int trace1, trace2, centre, opening, spine = -1;
  };

  // --- Set-up
  // The box is the part of the parameter plane by which the orientation is found.
  void Set(const QelFilletSections& given, const QelMathBox2D* box = nullptr);

  // --- Sections
  void GetDefinitionPoints(QelMathSetOfPointsND& params, QelMathSetOfPointsND& sections,
                           QelMathSetOfPointsND& d1, QelMathSetOfPointsND& d2) const;
  int GetNumberOfSections() const { return GetSweep().nodes.GetCount(); }
  bool HasSpine() const { return GetSweep().nodes.GetDimension() > kSpine; }
  // One number for each section; null without a spine.
  const double* GetSpineParams(QelHermiteNodes::Order order) const;
  void SetPointSpine(const QelMathSetOfPointsND& points, const QelMathSetOfPointsND& tangents,
                     const QelMathSetOfPointsND& seconds, int component);
  // The spine has other parameters now; the map takes the former ones to them.
  void ChangeSpineParams(const QelMathTransformation1D& map);
  // At creation.
  double GetMeanRadius() const { return _meanRadius; }
  // 1 when the normal points to the arcs' centres, -1 when it points away from them.
  int GetFilletOrientation() const { return _orientation; }
  // Whether the sections stand across the travel of the centre.
  bool IsOrthogonal() const { return _isOrthogonal; }
  void SetOrthogonal(bool isOrthogonal);
  // The centres of the sections that the limits reach, and how far the curve between them can bend away from
  // its chords.
  void GetCenterCurvePoints(const QelSurLimits& limits, QelMathSetOfPointsND& points,
                            double& deviation) const;

  // --- Changes of the sections. Those that answer false have changed nothing, apart from ExtrapolV. Arcs
  // keep their numbers, but where a section is inserted those on one side of it move on by one.
  // One section, as its numbers with their derivatives.
  struct Section {
    const double *value, *d1, *d2;
    Places places;
  };
  // A new section at a place counted from 0. The spine's parameter follows that of the neighbours, so that a
  // fillet with a spine takes none at its ends.
  bool InsertSection(int index, double u, const Section& section);
  // Counted from 1.
  bool ModifySection(int index, double u, const Section& section);
  // Goes on from one end through further sections; the first or last of them is that end, and stays what it
  // is. The limits stay.
  void Extrapol(const QelFilletSections& given, int iSpine);
  // Keeps the arcs that the limits meet.
  bool Unextrapol(const QelSurLimits& limits, int splitOption);
  // Moves the greatest limits out to v. False when a full turn ended before: then they reach as far as that.
  bool ExtrapolV(double v, bool limitToOneTurn);

  // --- Limits and parameters
  using QelSurfaceKvo::GetMaxLimits;
  void GetMaxLimits(QelSurLimits& limits) const override;
  // In v the greatest limits follow.
  void SetLimits(const QelSurLimits& limits) override;
  double GetCreationExtentV() const { return _extentV; }
  const QelMathInterval& GetCreationLimitsU() const { return _creationU; }

  // What an extension in u did to an end, and whether it can go on.
  struct End {
    bool isExtrapolated = false;
    bool isExtrapolationReached = false;
    bool operator==(const End&) const = default;
  };
  const End& GetMinU() const { return _minU; }
  const End& GetMaxU() const { return _maxU; }
  void SetExtrapolationReached(bool atMaxU, bool reached);

  // --- Evaluation
  // Where the arcs have no opening, the normal points to their centre, or away from it.
  void ComputeNormal(const QelSurParam& param, const QelMathVector& Su, const QelMathVector& Sv,
                     QelMathDirection& normal) const override;
  QelSurfaceEquation CreateLocalEquation(int i, int j) const override;

  // --- Iso-parametric curves: splines along the traces
  QelCurve* MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                   QelGeoFactory* factory) const override;

  // --- Boxes: clouds have several along wide arcs
  bool IsAdvancedBoundingBoxTypeAvailable(QelMathAdvancedBoxTypeEnum type) const override;
  int GetAdvancedBox(const QelSurLimits& limits, QelMathAdvancedBox& box) const override;

  // --- Copies
  // A fillet again, where the normals are the arcs' radii.
  QelSurface* CreateOffset(QelGeoFactory* factory, double offset, const QelSurLimits& limits,
                           QelMathTransformation2D*& map) const override;

  // --- Queries and dump
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  // In place also under maps that make ellipses of the arcs, unless one is half-round.
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  bool IsMovedOnto(const QelMathTransformation& motion, const QelSurfaceKvo& other,
                   QelMathTransformation2D* map) const override;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  // With the arcs between the sections. The side is that of half-round arcs when there are no others.
  static Sweep CreateSweep(QelKnotVector knots, QelHermiteNodes nodes, double span, int side);
  static QelHermiteNodes ReadSections(const QelMathSetOfPointsND& sections, const QelMathSetOfPointsND& d1,
                                      const QelMathSetOfPointsND& d2, const Places& places);
  // Of the sections as they are.
  static double GetMeanRadius(const QelHermiteNodes& nodes);
  // With room for the parameters on the spine.
  static QelHermiteNodes WithSpine(const QelHermiteNodes& nodes);
  // In v, from one trace to the other: an arc without an opening has a length in v all the same.
  double GetSpan() const { return _extentV > 0 ? _extentV : _meanRadius; }
  int FindOrientation(const QelMathBox2D& box) const;
  // On which side of the surface the arc's centre lies there: 1, -1, or 0 when nothing tells.
  int FindSide(double u, double v) const;
  bool CompareSections(const QelGenericFilletKvo& other, double tolerance, QelCompareResult& result) const;
  // With other radii; none when one would vanish.
  std::optional<QelHermiteNodes> OffsetSections(double growth) const;
  bool IsOffset(const Sweep& moved, double offset) const;
  // Everything, bit for bit.
  void TakeOver(const QelGenericFilletKvo& other);
  // Lets the surface go around when the first and the last section are the same.
  void Store(Sweep sweep);

  // Parts of the record.
  static void ExchangeSections(QelKvoStreamImpl& record, QelKnotVector& knots, QelHermiteNodes& nodes);
  static void ExchangeLimits(QelKvoStreamImpl& record, const QelKnotVector& knots, double (&limits)[4],
                             double& radius, double& minV, double& maxV, std::int32_t& orientation);

  double _meanRadius = 0;
  double _extentV = 0;
  bool _isExtentRadius = true;  // not the length of the arcs
  QelMathInterval _maxV;        // the greatest limits in v
  QelMathInterval _creationU;
  int _orientation = 0;
  bool _isOrthogonal = false;
  End _minU, _maxU;
};
