/*
 * Makes the two borders of a fillet, numbered 0 and 1, and its two end sections, numbered 2 and 3,
 * as far as a request wants them. The request's Answer hands over the list to fill, and
 * BorderMaker chooses a way by the surface that the fillet holds: lines of constant parameters, or
 * on a sphere the borders that the fillet keeps. Bounds are first turned into parameters of the
 * surface or of a kept border, and geometry is created only after that. The same step places the
 * sections.
 */
#include "library/SurfaceKvo.m/Fillet/QelFilletBorders.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletBorderMap.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletSurfaceKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCloneManager.h"
#include "platform/objects/QelCrvLimits.h"

namespace {

// The values are indexes into the request's bounds and the arrays of parameters; 2 and 3 are also
// the numbers of the sections among what is made. Each start stands right before its end, which
// FindParams relies on.
enum Place { kBorderStart, kBorderEnd, kStartSection, kEndSection };
constexpr bool IsStart(int place) { return place == kBorderStart || place == kStartSection; }

// Keeps references to what it is given, so it mustn't outlive the call that builds it. Each way
// returns its failures before it creates the first piece, which is what MakeAll promises.
class BorderMaker {
 public:
  BorderMaker(const QelFilletSurfaceKvo& fillet, QelGeoFactory& factory, const QelBorderRequest& request,
              QelBorderRequest::Borders& made)
      : _fillet(fillet),
        _own(static_cast<QelFilletSurface*>(fillet.GetInterface())),
        _factory(factory),
        _request(request),
        _made(made) {}

  // False, with nothing made, when something is missing.
  bool MakeAll() {
    switch (_fillet.GetHeldKind()) {
      case QelFilletHoldsSphere:
        // A rolling border other than 0 is the only kept one, opposite the pole; with 0 the fillet
        // keeps a first and a second.
        return _fillet.GetKeptBorders().rolling != 0 ? MakeAroundPole() : MakeBetweenTwo();
      case QelFilletHoldsCylinder:
      case QelFilletHoldsCone:
        return MakeOnGrid(true);
      default:
        return MakeOnGrid(false);
    }
  }

 private:
  // Creation is put off into make, so that nothing unwanted gets into the factory; the entry of an
  // unwanted k stays as it was.
  template <class Make>
  void MakeIfWanted(int k, const Make& make) {
    if (_request.IsWanted(k)) _made[static_cast<std::size_t>(k)] = make();
  }
  void MakeSegment(int k, const QelSurParam& from, const QelSurParam& to) {
    MakeIfWanted(k, [&] { return QelCreateBorder(_fillet, _factory, from, to); });
  }
  void MakePoint(int k, const QelSurParam& at) {
    MakeIfWanted(k, [&]() -> QelGeometry* { return _factory.CreatePointOnSurface(at, _own); });
  }
  QelSurParam At(double u, double v) const {
    QelSurParam param;
    _fillet.CreateParam(u, v, param);
    return param;
  }

  // --- Bounds
  const QelCrvParam* GetBound(int place) const { return _request.bounds[static_cast<std::size_t>(place)]; }
  bool HasBound() const {
    if (_fillet.GetConfiguration() == QelFilletTriTangent) return false;  // it's made as a whole
    for (const QelCrvParam* const bound : _request.bounds)
      if (bound) return true;
    return false;
  }
  // Null for an index other than 0 and 1, and for a contact that isn't a curve: bounds are
  // parameters on a curve, and have no meaning without one.
  const QelCurve* FindContact(int index) const {
    const QelGeometry* const contact = index == 0 || index == 1 ? _fillet.GetSide(index).contact : nullptr;
    return contact && contact->IsATypeOf(QelCurve::TypeCode) ? static_cast<const QelCurve*>(contact)
                                                             : nullptr;
  }
  // From a parameter on the contact, through the point there, to the surface's parameters. The
  // place must have a bound.
  QelSurParam Project(const QelCurve& contact, int place) const {
    QelSurParam param;
    _fillet.GetParam(contact.EvalPoint(*GetBound(place)), param);
    return param;
  }

  // --- Cylinder, cone, torus, generic fillet, circular sweep: the borders are two lines of the surface's
  // parameters, and the sections run across.
  bool MakeOnGrid(bool runsAlongV) {
    const auto [lowU, lowV, highU, highV] = _fillet.GetLimits().GetExtremities();
    double start = runsAlongV ? lowV : lowU, end = runsAlongV ? highV : highU;
    double first = runsAlongV ? lowU : lowV, second = runsAlongV ? highU : highV;
    const int kind = _fillet.GetHeldKind();
    // A cone needs no such exchange: it is refused unless all four bounds are given, and these
    // replace start and end.
    if (kind == QelFilletHoldsCylinder && _fillet.IsAxisSwapped()) std::swap(start, end);
    // Border 0 belongs to the first support, which is on the high side when the supports are
    // swapped.
    if (_fillet.AreSupportsSwapped()) std::swap(first, second);

    double along[4];
    const bool areParams = kind == QelFilletHoldsGenericFillet || kind == QelFilletHoldsCircularSweep;
    const QelCurve* const contact = FindContact(_request.contactIndex);
    for (int place = 0; place < 4; ++place) {
      along[place] = IsStart(place) ? start : end;
      if (!GetBound(place)) {
        if (kind == QelFilletHoldsCone) return QelNoObject();
      } else if (areParams) {
        along[place] = GetBound(place)->GetParam();
      } else if (!contact) {
        return QelNoObject();
      } else {
        const QelSurParam param = Project(*contact, place);
        // On a closed direction a point can have more than one u, so the search is told which end
        // of the border is meant.
        along[place] = runsAlongV ? param.GetParamV() : QelFindBorderU(_fillet, param, IsStart(place));
      }
    }
    // Only values of u that come from the contact are followed; given parameters, and the v of
    // cylinders and cones, stay as they are.
    if (contact && !areParams && !runsAlongV) _request.FollowContact(_fillet, *contact, along);
    if (kind == QelFilletHoldsCone) {  // its borders run from section to section
      along[kBorderStart] = along[kStartSection];
      along[kBorderEnd] = along[kEndSection];
    }
    // Along and across change places with the direction of the borders: a cylinder takes (across,
    // along), a torus (along, across).
    const auto at = [&](int place, double across) {
      return runsAlongV ? At(across, along[place]) : At(along[place], across);
    };
    MakeSegment(0, at(kBorderStart, first), at(kBorderEnd, first));
    MakeSegment(1, at(kBorderStart, second), at(kBorderEnd, second));
    MakeSegment(2, at(kStartSection, first), at(kStartSection, second));
    MakeSegment(3, at(kEndSection, first), at(kEndSection, second));
    return true;
  }

  // --- Sphere: borders that the fillet keeps

  // The parameters of all bounds on a kept border. Two that are the same leave the whole of a rolling border,
  // and of others what follows them.
  bool FindParams(const QelPCurve& border, int contactIndex, bool isRolling, double (&params)[4]) const {
    const auto [start, end] = border.GetLimits().GetExtremities();
    for (int place = 0; place < 4; ++place) params[place] = IsStart(place) ? start : end;
    // The whole border needs no contact, so this has to come before the search for one.
    if (!HasBound()) return true;
    const QelCurve* const contact = FindContact(contactIndex);
    if (!contact) return QelNoObject();
    const QelFilletBorderMap map(border);
    double u[4];
    for (int place = 0; place < 4; ++place) {
      // A border that runs against u starts at its high end: with slope -1 a start gives false and
      // an end gives true.
      const bool isAtLowU = IsStart(place) == (map.slope > 0);
      // Places without a bound are turned into u as well, because FollowContact takes all four in
      // the same terms.
      u[place] = GetBound(place) ? QelFindBorderU(_fillet, Project(*contact, place), isAtLowU)
                                 : map.GetU(params[place]);
    }
    _request.FollowContact(_fillet, *contact, u);
    // Back to the border's own parameter. With t from 0 to 2 and u from 1 to 5 the map is u = 1 +
    // 2 * t, so a bound at u = 3 gives t = 1.
    for (int place = 0; place < 4; ++place) params[place] = map.GetParam(u[place]);
    // Compares start with end, for the border and then for the sections. On a border from 0 to 10
    // with both at 4, a rolling one gets 0 and 10 for each pair; another gets 4 and 10 for the
    // border, while its two sections both stay at 4.
    for (const int place : {kBorderStart, kStartSection}) {
      if (std::abs(params[place] - params[place + 1]) >= _fillet.GetToleranceObject().GetTinyLength())
        continue;
      if (isRolling) params[place] = start;
      if (isRolling || place == kBorderStart) params[place + 1] = end;
    }
    return true;
  }
  QelSurParam On(const QelPCurve& border, double t) const {
    const auto [u, v] = border.EvalPointUV(border.CreateParam(t)).GetParams();
    return At(u, v);
  }
  // The fillet stands for itself, or the copy would lie on a copy of it.
  QelGeometry* CopyBorder(const QelPCurve& border, const double (&params)[4]) const {
    QelCloneManager copier(&_factory, QelDuplicate);
    copier.Add(_own, _own);
    copier.Add(&border, nullptr);
    copier.Run();
    auto* const copy = static_cast<QelPCurve*>(copier.ReadImage(&border));
    const int isOrdered = copy->IsATypeOf(QelPLine::TypeCode) ? 0 : 1;  // only p-lines can run backwards
    // Only the border's pair of places trims the copy; the other two are for the sections.
    copy->SetLimits({params[kBorderStart], params[kBorderEnd], copy->GetParamReference(), isOrdered});
    return copy;
  }

  // Both borders are worked out before either is copied, so that a failure at the second leaves
  // nothing behind. One contact serves for both.
  bool MakeBetweenTwo() {
    const QelFilletSurfaceKvo::KeptBorders& kept = _fillet.GetKeptBorders();
    const QelPCurve* const borders[] = {_fillet.GetProtectedPCurves().Get(kept.first),
                                        _fillet.GetProtectedPCurves().Get(kept.second)};
    double params[2][4];
    for (int k = 0; k < 2; ++k)
      if (!borders[k] || !FindParams(*borders[k], _request.contactIndex, false, params[k]))
        return QelNoObject();
    for (int k = 0; k < 2; ++k) MakeIfWanted(k, [&] { return CopyBorder(*borders[k], params[k]); });
    // Here k is at once the number of the section and the place of its parameter on each border,
    // so a section joins the points that belong to the same bound.
    for (const int k : {kStartSection, kEndSection})
      MakeSegment(k, On(*borders[0], params[0][k]), On(*borders[1], params[1][k]));
    return true;
  }

  // One border shrinks to the pole, and the sections run from there to the other one, or back.
  bool MakeAroundPole() {
    const QelPCurve* const rolling = _fillet.GetProtectedPCurves().Get(_fillet.GetKeptBorders().rolling);
    const bool isTriTangent = _fillet.GetConfiguration() == QelFilletTriTangent;
    const QelGeometry* const contact1 = _fillet.GetSide(0).contact;
    // The bounds refer to the first side's contact if that is a p-curve, else to the second's.
    const bool isOnFirst = contact1 && contact1->IsATypeOf(QelPCurve::TypeCode);
    double params[4];
    if (!rolling || !FindParams(*rolling, isOnFirst ? 0 : 1, true, params)) return QelNoObject();

    auto [lowU, lowV, highU, highV] = _fillet.GetLimits().GetExtremities();
    // From here on highV is the v of the pole, whichever way the axis runs.
    if (_fillet.IsAxisSwapped()) std::swap(lowV, highV);
    const int atPole = _fillet.AreSupportsSwapped() ? 0 : 1;
    // At a pole u doesn't change the point, but the parameter still needs one; it takes that of
    // the start section.
    MakePoint(atPole, At(On(*rolling, params[kStartSection]).GetParamU(), highV));
    // With three tangent supports the second border is a point too, at the other end in v.
    if (isTriTangent)
      MakePoint(1 - atPole, At(lowU, lowV));
    else
      MakeIfWanted(1 - atPole, [&] { return CopyBorder(*rolling, params); });
    for (const int k : {kStartSection, kEndSection}) {
      QelSurParam border = On(*rolling, params[k]);
      // The border's v is the middle between the pole and the new end: with the pole at 1.5 and
      // the border at 0.5, the section goes on to 2 * 0.5 - 1.5 = -0.5.
      const double u = border.GetParamU();
      // Tri-tangent sections go on beyond the rolling border, by as much again.
      if (isTriTangent) border = At(u, 2 * border.GetParamV() - highV);
      // Sections run from border 0 to border 1, so they begin at the pole when that is border 0.
      // Both ends have the same u, which keeps the section on a meridian.
      atPole == 0 ? MakeSegment(k, At(u, highV), border) : MakeSegment(k, border, At(u, highV));
    }
    return true;
  }

  const QelFilletSurfaceKvo& _fillet;
  QelFilletSurface* _own;
  QelGeoFactory& _factory;
  const QelBorderRequest& _request;
  QelBorderRequest::Borders& _made;
};

}  // namespace

void QelCreateFilletBorders(const QelFilletSurfaceKvo& fillet, QelGeoFactory* factory,
                            const QelBorderRequest& request) {
  request.Answer(factory, [&](QelBorderRequest::Borders& made) {
    // A negative kind means that there is no surface to work on, so it is refused before a maker
    // is built.
    return fillet.GetHeldKind() < 0 ? QelNoObject() : BorderMaker(fillet, *factory, request, made).MakeAll();
  });
}
