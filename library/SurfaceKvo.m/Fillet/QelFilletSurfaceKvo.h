#pragma once

#include <array>
#include <optional>

#include "library/SurfaceKvo.m/Fillet/QelFilletSections.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelSpecSurfaceBaseKvo.h"
#include "platform/interfaces/QelFilletSurface.h"
#include "platform/interfaces/QelFilletSurfaceKvoToolData.h"
#include "platform/objects/QelKvoClass.h"

class QelGenericFillet;
struct QelFilletDefinition;
struct QelFilletShape;

// The surface that rounds the edge between two supports with arcs that touch both, or fills the gap between
// three.
//
// It is made from sections, and holds the surface that these fit: a sphere, cylinder, cone or torus, else a
// generic fillet. From then on it knows what it touches and how it was made, and follows its supports, spines
// and laws when all of them move.
//
// On a held sphere the borders are curves of their own, which the fillet keeps.
//
// The way of its box: the held surface gives it, and nothing else of the fillet counts. GetHeldKind tells
// which one that is. For a sphere, cylinder, cone or torus go on in QelRevolvedSurfaceKvo; for a generic
// fillet in QelSurfaceKvo, with the equations of QelGenericFilletKvo::CreateLocalEquation. Fillets from files
// can also hold a circular sweep, which has its own equations.
class QEL_EXPORT QelFilletSurfaceKvo final
    : public QelKvoClass<QelFilletSurfaceKvo, QelSpecSurfaceBaseKvo, QelFilletSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelFilletSurfaceKvo", 241};
  using QelKvoClass::QelKvoClass;

  // A surface, curve or point that the fillet touches, the side on which it lies there, and the curve or
  // point of that support where the two meet. All are there, or none; a contact that doesn't lie on its
  // support is null.
  struct Side {
    QelGeometry* support = nullptr;
    int orientation = 0;
    QelGeometry* contact = nullptr;
  };
  using Sides = std::array<Side, 3>;  // the third one: only of tri-tangent fillets
  using Tool = QelFilletSurfaceKvoToolData;

  // Where a held sphere's borders stand among the curves that the fillet keeps, from 1; 0: there is none. A
  // sphere has two borders, or one that rolls around the pole at the end of v.
  struct KeptBorders {
    int rolling = 0, first = 0, second = 0;
    bool operator==(const KeptBorders&) const = default;
  };

  // --- Set-up
  void Set(const QelFilletDefinition& definition, const Tool& tool);

  // --- What it was made from
  const Side& GetSide(int k) const { return _sides[static_cast<std::size_t>(k)]; }
  int GetNumberOfSupports() const;
  const Tool* GetTool() const { return _tool ? &*_tool : nullptr; }
  bool IsMadeBy(QelFilletToolKind kind) const { return _tool && _tool->GetType() == kind; }
  int GetConfiguration() const { return _configuration; }

  // --- The held surface
  // A QelFilletHeldSurface; -1 for none.
  int GetHeldKind() const;
  QelGenericFillet* GetGenericFillet() const;  // null when it holds another surface
  // The first border of the held surface, at its low end, lies on support 2.
  bool AreSupportsSwapped() const { return _areSupportsSwapped; }
  // The held surface runs against the spine: a cone that gets narrower, or a mirrored cylinder or sphere.
  bool IsAxisSwapped() const { return _isAxisSwapped; }
  const KeptBorders& GetKeptBorders() const { return _borders; }

  // --- Queries
  double GetRadius() const;
  double GetRadius(const QelSurParam& param) const;
  int GetFilletOrientation() const;
  QelMathSetOfPointsNDWithVectors* GetCircularSweepPoints() const;
  QelSurface* CreateOffset(QelGeoFactory* factory, double offset, const QelSurLimits& limits,
                           QelMathTransformation2D*& map) const override;
  bool HasMathPLines() const override { return false; }

  // --- Copies and motions
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  bool IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const override;
  void Clear() override;

  // --- Links and limits queries
  void ListLinks(const QelKvoLinkList& list) const override;
  void DoLimitsRequest(QelKvoLimitsRequest request, QelKvoQueryManager& manager) override;
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;
  unsigned QueryLimitsManagement(QelSurLimits* limits) const override;

  // --- Dump and record
  void GetSessionType(QelUnicodeString& type) const override;
  void Dump(QelKvoOutput& output) const override;
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  // Older streams know no chords.
  bool IsKnownTo(int version) const override;
  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  // Refuses what can't define a fillet, and answers contacts that lie on their supports.
  static Sides ResolveSides(const Sides& given, bool isTriTangent);
  static Tool ResolveTool(const Tool& given);
  // Null: none fits.
  QelFilletShape FindShape(const QelFilletSections& sections, int configuration, const Sides& sides,
                           const Tool& tool) const;
  void KeepBorders(const QelFilletShape& shape);
  // Takes over all that the fillet refers to, apart from the held surface, or nothing.
  void Refer(const Sides& sides, const std::optional<Tool>& tool);
  using Links = std::array<QelIKvoObject*, 2 * std::tuple_size_v<Sides> + Tool::kMaxLinks>;
  static Links ListReferred(const Sides& sides, const std::optional<Tool>& tool);
  static void ScaleTool(Tool& tool, double ratio, QelTransfoManager& manager);
  void FollowSpine(QelTransfoManager& manager) const;
  void ExchangeTool(QelKvoStreamImpl& record, int type);
  void ExchangeBorders(QelKvoStreamImpl& record);
  // Both supports and contacts are there.
  bool HasSupports() const;
  bool LiesOnSurfaces() const;
  bool SharesParamsWithContacts() const;
  // Queries: the part between two values of u is in use.
  void WidenToContacts(const QelKvoQueryManager& manager, double& low, double& high) const;
  void PassQueryToContact(int k, double low, double high, double v, QelKvoQueryManager& manager) const;
  void PassQueryToCurve(QelCurve* curve, const QelCrvLimits& limits, QelKvoQueryManager& manager) const;
  // To the part of the curve that lies along the fillet at v.
  void PassRangeTo(QelCurve* curve, double low, double high, double v, QelKvoQueryManager& manager) const;
  bool CompareTool(const QelFilletSurfaceKvo& other, QelCompareContext& context,
                   QelCompareResult& result) const;

  Sides _sides;
  std::optional<Tool> _tool;
  int _configuration = 0;
  double _radius = 0.0;  // only of fillets from files; others know that of their tool
  bool _areSupportsSwapped = false, _isAxisSwapped = false;
  KeptBorders _borders;
};

// What every fillet is made from, whatever its tool. The configuration has the bits of
// QelFilletConfiguration.
struct QelFilletDefinition {
  QelFilletSections sections;
  int configuration = 0;
  QelFilletSurfaceKvo::Sides sides;
};
