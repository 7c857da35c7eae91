/*
 * Builds a fillet from sections, holds the surface that fits them, and answers questions about
 * both. Set resolves the tool and the sides first, then tries the canonical shapes in turn and
 * falls back on a generic fillet, and only then takes over links, flags and borders. Later queries
 * choose their way by the kind of the held surface, and turn to the kept tool where that surface
 * can't tell the answer alone. Sides and tool change together in Refer, so that the list of links
 * always matches the members.
 */
#include "library/SurfaceKvo.m/Fillet/QelFilletSurfaceKvo.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <memory>

#include "library/LawKvo.m/Laws/QelCompareLaws.h"
#include "library/Shared.m/Notices/QelSubscribeToAll.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletShapes.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletToolTable.h"
#include "library/SurfaceKvo.m/GenericFillet/QelGenericFilletKvo.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelContactOnSupport.h"
#include "platform/interfaces/QelCircularSweep.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelGenericFillet.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelProcOffsetSurface.h"
#include "platform/interfaces/QelSphere.h"
#include "platform/interfaces/QelTorus.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelGeoFactoryProtected.h"

QEL_KVO_CLASS_ENTRY(QelFilletSurface, QelFilletSurfaceKvo)

// --- Set-up

void QelFilletSurfaceKvo::Set(const QelFilletDefinition& definition, const Tool& givenTool) {
  const auto& [sections, configuration, givenSides] = definition;
  sections.Check();
  // Tool and sides are checked and resolved before anything is created or linked, so a definition
  // that is refused here leaves the fillet as it was.
  const Tool tool = ResolveTool(givenTool);
  const bool isTriTangent = tool.GetType() == QelTriTangentFillet;
  const Sides sides = ResolveSides(givenSides, isTriTangent);

  QelUnfinishedWork work(GetFactory());
  QelFilletShape shape = FindShape(sections, configuration, sides, tool);
  // Kept as a flag because shape.surface is filled in right below and would no longer tell the two
  // cases apart.
  const bool isGeneric = !shape.surface;
  if (isGeneric)
    shape.surface = QelCreatorOf(GetFactory()).Create<QelGenericFilletKvo>([&](QelGenericFilletKvo& fillet) {
      fillet.Set(definition.sections);
    });
  Adopt(shape.surface, [&] {
    // Refer also sets _sides and _tool, which IsMadeBy, GetRadius and the comparisons read from
    // here on.
    Refer(sides, tool);
    Hold(shape.surface);
  });
  // This bit only told where to look for the torus.
  _configuration = configuration & (GetHeldKind() == QelFilletHoldsTorus ? ~QelFilletPlaneCylinder : ~0);
  // When no canonical shape fits, both flags come from the empty shape that FindShape answered, in
  // which only the surface has been filled since.
  _areSupportsSwapped = shape.areSupportsSwapped;
  _isAxisSwapped = shape.isAxisSwapped;
  // Zero sends GetRadius() to the tool, which knows the radius of a fillet that is built here.
  _radius = 0.0;
  // The borders need the radius of the held sphere, so they can't be made before the surface is
  // adopted.
  KeepBorders(shape);
  if (isGeneric) {
    // Told for each generic fillet: true with a constant tool, false with the others.
    QelImplOf<QelGenericFilletKvo>(*shape.surface).SetOrthogonal(tool.GetType() == QelConstantFillet);
    if (isTriTangent) {  // the arcs go on beyond trace 2, by as much again
      const auto [lowU, lowV, highU, highV] = GetLimits().GetExtremities();
      // Doubling highV adds as much again when v starts at 0: limits from 0 to 1 become 0 to 2.
      // The held surface keeps its own parameter reference, and u stays as it is.
      GetHeld()->SetLimits({lowU, lowV, highU, 2 * highV, GetHeld()->GetParamReference()});
    }
  }
  work.Finish();
  // Told last, when held surface, links, flags and borders agree with one another.
  DefinitionHasChanged();
}

// Checks the sides and answers copies that point to own interfaces. Only a tri-tangent fillet has
// its third side looked at; for the others that side stays empty, whatever was given there. Only a
// tri-tangent fillet insists here on a first support, while the others may have no supports at
// all.
QelFilletSurfaceKvo::Sides QelFilletSurfaceKvo::ResolveSides(const Sides& given, bool isTriTangent) {
  if (isTriTangent) {
    QelCheckPointer(given[0].support, "Surface pointer");
    QelCheckSupports({given[0].support, given[1].support, given[2].support},
                     {given[0].contact, given[1].contact, given[2].contact});
  } else {
    QelCheckSupports({given[0].support, given[1].support}, {given[0].contact, given[1].contact});
  }
  Sides sides;
  for (std::size_t k = 0; k < (isTriTangent ? 3 : 2); ++k) {
    // A side without a support stays wholly empty, orientation and contact included, which keeps
    // the rule that all three are there or none.
    if (!given[k].support) continue;
    Side& side = sides[k] = given[k];
    side.support = QelOwnInterface(side.support);
    side.contact = QelOwnInterface(side.contact);
    QelCheckPointer(side.support, "Surface pointer");  // a removed one is none
    QelCheckPointer(side.contact, "Contact pointer");
    // Stands after the null checks, since a contact that doesn't lie on its support may well come
    // back null and is then kept so. A tri-tangent fillet leaves the contact as given when the
    // support is a curve or a point.
    if (!isTriTangent || side.support->IsATypeOf(QelSurface::TypeCode))
      side.contact = QelContactOnSupport(side.contact, side.support);
  }
  return sides;
}

// The table entry for the tool's type says which size and links it has. The tool is copied whole
// first, so what the entry doesn't name is passed on as given, while each link that it names must
// resolve to an object.
QelFilletSurfaceKvo::Tool QelFilletSurfaceKvo::ResolveTool(const Tool& given) {
  const QelFilletToolInfo& info = QelGetFilletToolInfo(given);
  Tool tool = given;
  // The size here is the name of a number, null for tools that have none; the value itself comes
  // from the tool.
  if (info.size) QelCheckNumber(given.GetSize(), info.size);
  const auto links = info.GetLinks();
  for (std::size_t k = 0; k < links.size(); ++k) {
    QelIKvoObject* const own = QelOwnInterface(given.GetLinks()[k]);
    QelCheckPointer(own, links[k].IsCurve() ? "Curve pointer" : "Law pointer");
    tool.SetLink(static_cast<int>(k), own);
  }
  return tool;
}

// Asks one finder after the other and takes the first that answers a surface. The order counts: if
// both the cylinder and the torus finder could answer, the cylinder is taken and the torus is
// never tried.
QelFilletShape QelFilletSurfaceKvo::FindShape(const QelFilletSections& sections, int configuration,
                                              const Sides& sides, const Tool& tool) const {
  const QelGeometry* const support = sides[0].support;
  // Canonical shapes are looked for only with a first support. The empty shape tells Set to make a
  // generic fillet.
  if (!support) return {};
  QelFilletFit fit{sections, *GetFactory(), GetToleranceObject()};
  fit.configuration = configuration;
  fit.isSupport1Surface = support->IsATypeOf(QelSurface::TypeCode);
  fit.isTriTangent = tool.GetType() == QelTriTangentFillet;
  // With another tool there is no single radius to give, and the fit keeps the value it starts
  // with.
  if (tool.GetType() == QelConstantFillet) fit.constantRadius = tool.GetRadius();
  for (const auto find :
       {QelFindFilletSphere, QelFindFilletCylinder, QelFindFilletCone, QelFindFilletTorus}) {
    QelFilletShape shape = find(fit);
    if (shape.surface) return shape;
  }
  return {};
}

// Makes the border curves that go with a held sphere and notes where they stand. The held surface
// is cast to a sphere without a test, so a shape of another kind has to come with no borders;
// there is room for two.
void QelFilletSurfaceKvo::KeepBorders(const QelFilletShape& shape) {
  int places[2] = {};
  for (std::size_t k = 0; k < shape.borders.size(); ++k) {
    const double radius = static_cast<const QelSphere*>(GetHeld())->GetRadius();
    QelPCurve* border = QelCreateFilletSphereBorder(shape.borders[k], GetOwnSurface(), radius, *GetFactory());
    QelCheckPointer(border, "Curve pointer");
    places[k] = GetProtectedPCurves().Add(border);
  }
  // A single border is the rolling one, two are the first and the second. If Add answers 4 and 5,
  // the places kept are 0, 4, 5; with 4 alone they are 4, 0, 0. Without borders both places are
  // still 0, and so is all that is kept.
  _borders = shape.borders.size() == 1 ? KeptBorders{places[0], 0, 0} : KeptBorders{0, places[0], places[1]};
}

// Lays the links out in fixed places: support and contact of each side in turn take the first six,
// and those of the tool follow. Missing ones stay null in their place, so two lists can be matched
// place by place.
QelFilletSurfaceKvo::Links QelFilletSurfaceKvo::ListReferred(const Sides& sides,
                                                             const std::optional<Tool>& tool) {
  Links links{};
  std::size_t n = 0;
  for (const Side& side : sides) {
    links[n++] = side.support;
    links[n++] = side.contact;
  }
  if (tool) std::copy(tool->GetLinks().begin(), tool->GetLinks().end(), links.begin() + n);
  return links;
}

void QelFilletSurfaceKvo::Refer(const Sides& sides, const std::optional<Tool>& tool) {
  // Both lists are drawn up before the members change, because the former one is read from them.
  // The members follow only after the links have been replaced.
  const Links next = ListReferred(sides, tool), former = ListReferred(_sides, _tool);
  QelNewLinks(*this, next).Replace(former);
  _sides = sides;
  _tool = tool;
}

// --- What it was made from

int QelFilletSurfaceKvo::GetNumberOfSupports() const {
  // The tool alone decides on three. For other fillets one support or contact found is enough to
  // answer 2, since sides come complete or not at all.
  if (IsMadeBy(QelTriTangentFillet)) return 3;
  for (const Side& side : _sides)
    if (side.support || side.contact) return 2;
  return 0;
}

// --- The held surface

int QelFilletSurfaceKvo::GetHeldKind() const {
  // In the order of QelFilletHeldSurface.
  constexpr QelGeometricType kTypes[] = {QelGenericFillet::TypeCode, QelCircularSweep::TypeCode,
                                         QelCylinder::TypeCode,      QelTorus::TypeCode,
                                         QelSphere::TypeCode,        QelCone::TypeCode};
  const QelSurface* const held = GetHeld();
  // The same answer as for a type that isn't in the list, so callers take any negative kind as
  // nothing they can work with.
  if (!GetImplKvo(held)) return -1;
  // The index is the answer, so a cylinder gives 2. The names in the dump are read with the same
  // index, and both lists have to keep the same order.
  for (int kind = 0; kind < static_cast<int>(std::size(kTypes)); ++kind)
    if (held->IsATypeOf(kTypes[kind])) return kind;
  return -1;
}

QelGenericFillet* QelFilletSurfaceKvo::GetGenericFillet() const {
  return GetHeldKind() == QelFilletHoldsGenericFillet ? static_cast<QelGenericFillet*>(GetHeld()) : nullptr;
}

// --- Queries

double QelFilletSurfaceKvo::GetRadius() const {
  // A kept radius comes first. Zero counts as none and leads to the tool; without a tool the zero
  // itself is the answer.
  return _radius != 0 || !_tool ? _radius : _tool->GetRadius();
}

// Canonical surfaces tell their own radius, and among them only the cone needs the parameter. For
// a generic fillet or a circular sweep a constant tool answers without any evaluation.
double QelFilletSurfaceKvo::GetRadius(const QelSurParam& param) const {
  const QelSurface* const held = GetHeld();
  const auto toolRadius = [&] { return IsMadeBy(QelConstantFillet) ? _tool->GetRadius() : 0.0; };
  switch (GetHeldKind()) {
    case QelFilletHoldsCylinder:
      return static_cast<const QelCylinder*>(held)->GetRadius();
    case QelFilletHoldsSphere:
      return static_cast<const QelSphere*>(held)->GetRadius();
    case QelFilletHoldsTorus:
      // The arcs of the fillet run around the tube, so the minor radius is theirs; the major one
      // belongs to the path of their centres.
      return static_cast<const QelTorus*>(held)->GetMinorRadius();
    case QelFilletHoldsCone:
      return static_cast<const QelCone*>(held)->GetRadius(param.GetParamV());
    case QelFilletHoldsGenericFillet:
      return IsMadeBy(QelConstantFillet) ? toolRadius() : GetGenericFillet()->GetRadius(param);
    case QelFilletHoldsCircularSweep: {
      if (IsMadeBy(QelConstantFillet)) return toolRadius();
      // v is even on the arc, so its second derivative points to the centre.
      QelMathVector S[6];
      EvalOrders(param, 2, S);
      // For a circle the first derivative in v has length r * w and the second r * w * w, with w
      // the angle per unit of v, so the square of the first over the second is r. With r = 5 and w
      // = 2 that is 100 / 20 = 5.
      return S[2].SquareNorm() / S[5].Norm();
    }
    default:
      QelKvonull();
      return 0.0;
  }
}

// Answers on which side of the surface the arc centres lie: -1 when they lie against the normal, 1
// when they lie along it.
int QelFilletSurfaceKvo::GetFilletOrientation() const {
  switch (GetHeldKind()) {
    case QelFilletHoldsGenericFillet:
      return GetGenericFillet()->GetFilletOrientation();
    case QelFilletHoldsCylinder:
    case QelFilletHoldsSphere:
      return -1;
    case QelFilletHoldsTorus:
    case QelFilletHoldsCone: {  // a mirror turns the normal of these two
      QelMathVector x, y, z;
      static_cast<const QelElementarySurface*>(GetHeld())->GetAxis().GetDirections(x, y, z);
      // The triple product is positive for right-handed axes. With x, y, z as usual it is 1 and
      // the answer -1; with z turned round it is -1 and the answer 1.
      return (x ^ y) * z > 0 ? -1 : 1;
    }
    case QelFilletHoldsCircularSweep: {
      // The centre is where the normals from both ends of the middle arc meet.
      const auto [lowU, lowV, highU, highV] = GetLimits().GetExtremities();
      const double middle = 0.5 * (lowU + highU);
      // Moves both ends by one radius along the normal, in the given sense, and measures how far
      // apart they land. For a quarter arc of radius 2 around the origin with outward normals,
      // sense -1 brings (2, 0) and (0, 2) both to the origin, gap 0, while sense 1 gives (4, 0)
      // and (0, 4), gap about 5.66.
      const auto gapAt = [&](int sense) {
        QelMathPoint ends[2];
        for (int k = 0; k < 2; ++k) {
          QelSurParam param;
          CreateParam(middle, k == 0 ? lowV : highV, param);
          QelMathDirection normal;
          EvalNormal(param, normal);
          ends[k] = EvalPoint(param) + sense * GetRadius(param) * normal;
        }
        return ends[0].DistanceTo(ends[1]);
      };
      // A tie goes to -1, the answer that cylinders and spheres give.
      return gapAt(-1) <= gapAt(1) ? -1 : 1;
    }
    default:
      QelKvonull();
      return 0;
  }
}

// A held sweep gives its own points, and for a cylinder they are worked out here. Other kinds have
// none and answer null.
QelMathSetOfPointsNDWithVectors* QelFilletSurfaceKvo::GetCircularSweepPoints() const {
  if (GetHeldKind() < 0) return QelNoObject();
  if (GetHeldKind() == QelFilletHoldsCircularSweep)
    return static_cast<const QelCircularSweep*>(GetHeld())->GetCircularSweepPoints();
  if (GetHeldKind() != QelFilletHoldsCylinder) return nullptr;

  // Both end sections: centre, border on support 1, border on support 2, and their direction of travel.
  const auto& cylinder = *static_cast<const QelCylinder*>(GetHeld());
  const QelMathAxis axis = cylinder.GetAxis();
  QelMathVector x, y, z;
  axis.GetDirections(x, y, z);
  const auto [lowU, lowV, highU, highV] = GetLimits().GetExtremities();
  // Nine numbers for each section, three points with three coordinates, and room for two sections.
  auto points = std::make_unique<QelMathSetOfPointsNDWithVectors>(9, 2);
  for (const bool isEnd : {false, true}) {
    const QelMathPoint center =
        axis.GetOrigin() + (isEnd ? cylinder.GetAxisEnd() : cylinder.GetAxisStart()) * z;
    const double v = isEnd ? highV : lowV;
    // On the cylinder u runs across the arc, so its two extremes at one v are the two borders of
    // that section.
    const QelMathPoint low = GetOwnSurface()->EvalPoint(GetOwnSurface()->CreateParam(lowU, v));
    const QelMathPoint high = GetOwnSurface()->EvalPoint(GetOwnSurface()->CreateParam(highU, v));
    // When the supports are swapped the low end lies on support 2, so the two change places and
    // support 1 still comes right after the centre.
    const QelMathPoint places[] = {center, _areSupportsSwapped ? high : low,
                                   _areSupportsSwapped ? low : high};
    double section[9], travel[9];
    for (int i = 0; i < 9; ++i) {
      // i / 3 picks the point and i % 3 the coordinate: i = 5 is the z of the border on support 1.
      section[i] = places[i / 3][i % 3];
      travel[i] = z[i % 3];
    }
    points->AddPoint(section, travel);
  }
  // The caller owns the set from here on. Until now the pointer would have freed it if an
  // evaluation threw.
  return points.release();
}

// Where the radius changes, or the arcs don't stand across the spine, the offset of an arc is none.
QelSurface* QelFilletSurfaceKvo::CreateOffset(QelGeoFactory* factory, double offset,
                                              const QelSurLimits& limits,
                                              QelMathTransformation2D*& map) const {
  const bool hasPlainArcs =
      IsMadeBy(QelConstantFillet) || IsMadeBy(QelSweepCircle) || IsMadeBy(QelHoldCurveCircleFillet);
  // A held canonical surface, a fillet without a tool and the three kinds with plain arcs are left
  // to the base class. The others get a procedural offset.
  if (GetHeldKind() != QelFilletHoldsGenericFillet || !_tool || hasPlainArcs)
    return QelSpecSurfaceBaseKvo::CreateOffset(factory, offset, limits, map);
  // Cleared before the factory is looked at, so the map is null on both ways out below.
  map = nullptr;
  if (!factory) return QelNoObject();
  QelSurLimits onHeld = limits;
  // The new surface is built on the held one, not on this fillet, so its limits must carry the
  // held surface's parameter reference.
  onHeld.SetParamReference(GetHeld()->GetParamReference());
  return QelCreatorOf(factory).CreateProcOffsetSurface(offset, GetHeld(), onHeld);
}

// --- Links

void QelFilletSurfaceKvo::Clear() {
  QelSpecSurfaceBaseKvo::Clear();
  _sides = {};  // the links to all that the fillet refers to go with it
  // Without a tool IsMadeBy is false for each kind, and GetRadius() falls back on the kept radius.
  _tool.reset();
}

void QelFilletSurfaceKvo::ListLinks(const QelKvoLinkList& list) const {
  constexpr QelNeeded outside = QelNeeded::FromOutside;
  ListHeld(list, "FilletSurface");
  list.Add(_sides[0].support, outside, "Support1");
  list.Add(_sides[1].support, outside, "Support2");
  list.Add(_sides[0].contact, outside, "Contact1");
  list.Add(_sides[1].contact, outside, "Contact2");
  list.Add(_sides[2].support, outside, "Surface3");
  list.Add(_sides[2].contact, outside, "Contact3");
  // The table needs a tool to find the entry, and without one there are no more links to list.
  if (!_tool) return;
  const auto links = QelGetFilletToolInfo(*_tool).GetLinks();
  for (std::size_t k = 0; k < links.size(); ++k)
    list.Add(_tool->GetLinks()[k], links[k].IsCurve() ? QelNeeded::Evaluated : outside, links[k].name);
}

// --- Comparison

bool QelFilletSurfaceKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                            QelCompareResult& result) const {
  // The cast makes no test, so the caller must pass another fillet of this class.
  const auto& fillet = static_cast<const QelFilletSurfaceKvo&>(other);
  if (!CompareGeometricEntities(GetHeld(), fillet.GetHeld(), context, result)) return false;
  // Flags and numbers that must match exactly come before the checks that need a tolerance or go
  // through further geometry.
  bool isSame = GetHeldKind() == fillet.GetHeldKind() && _areSupportsSwapped == fillet._areSupportsSwapped &&
                _isAxisSwapped == fillet._isAxisSwapped && _configuration == fillet._configuration &&
                _borders == fillet._borders;
  for (std::size_t k = 0; k < _sides.size(); ++k)
    isSame = isSame && _sides[k].orientation == fillet._sides[k].orientation;
  if (!isSame) return result.SetOutcome(QelCompareDifferent);
  if (!CompareLimits(other, context, result) ||
      !SameData(_radius, fillet._radius, context.GetTolerance(), result) ||
      !CompareTool(fillet, context, result))
    return false;
  // The pointer to member lets one walk serve supports and contacts alike. Sides are paired by
  // index, empty ones too, and the walk stops at the first pair that differs.
  const auto isSideSame = [&](QelGeometry* Side::*link) {
    return std::equal(_sides.begin(), _sides.end(), fillet._sides.begin(), [&](const Side& a, const Side& b) {
      return CompareGeometricEntities(a.*link, b.*link, context, result);
    });
  };
  return isSideSame(&Side::support) && isSideSame(&Side::contact);
}

bool QelFilletSurfaceKvo::CompareTool(const QelFilletSurfaceKvo& other, QelCompareContext& context,
                                      QelCompareResult& result) const {
  if (!_tool && !other._tool) return result.SetOutcome(QelCompareSame);
  // Types must match before anything else is read, because the table entry of this tool is used
  // below for the links of both.
  if (!_tool || !other._tool || _tool->GetType() != other._tool->GetType())
    return result.SetOutcome(QelCompareDifferent);
  // Tools of hold curves tell too little to be compared.
  if (_tool->GetType() == QelHoldCurveFillet) return result.SetOutcome(QelCompareError);
  const double tolerance = context.GetTolerance();
  if (!SameData(_tool->GetSize(), other._tool->GetSize(), tolerance, result)) return false;
  const auto links = QelGetFilletToolInfo(*_tool).GetLinks();
  for (std::size_t k = 0; k < links.size(); ++k) {
    // Links are kept as plain object pointers; the table entry tells whether to take them for
    // curves or for laws.
    const QelIKvoObject *const a = _tool->GetLinks()[k], *const b = other._tool->GetLinks()[k];
    const bool isSame =
        links[k].IsCurve()
            ? CompareGeometricEntities(static_cast<const QelGeometry*>(a), static_cast<const QelGeometry*>(b),
                                       context, result)
            : SameData(static_cast<const QelLaw*>(a), static_cast<const QelLaw*>(b), tolerance, result);
    if (!isSame) return false;
  }
  return true;
}
