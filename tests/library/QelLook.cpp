/*
 * Turns an object into a flat list of named numbers and a dump, so that two objects can be
 * compared without knowing their classes. The constructor of QelLook lets a Looker question the
 * object through the interfaces it has and append the answers to numbers, and then adds the dump.
 * DifferenceTo pairs the numbers of two looks by position. The methods of Looker must therefore
 * add their numbers in a fixed order, and put in substitutes where an answer is lacking.
 */
#include "library/QelLook.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <sstream>

#include "platform/framework/QelError.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelMathFunctionRN.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPoint.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathAABB.h"
#include "platform/mathematics/QelMathCurve.h"
#include "platform/mathematics/QelMathDirBox.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathOBB.h"
#include "platform/mathematics/QelMathOBBCloud.h"
#include "platform/mathematics/QelMathVector2D.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelMapX.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"

namespace {

// Writes straight into the caller's vector and so must not outlive it.
class Looker {
 public:
  Looker(std::vector<std::pair<const char*, double>>& numbers, bool withBoxes)
      : _numbers(numbers), _withBoxes(withBoxes) {}

  // The tests don't exclude each other: an object goes through each branch whose interface it has,
  // and its numbers follow in this order.
  void At(const QelIKvoObject& object) {
    if (const auto* const geometry = QelCast<const QelGeometry>(&object)) AtGeometry(*geometry);
    if (const auto* const point = QelCast<const QelPoint>(&object)) Add("place", point->GetMathPoint());
    if (const auto* const curve = QelCast<const QelCurve>(&object)) AtCurve(*curve);
    if (const auto* const curve = QelCast<const QelPCurve>(&object)) AtPCurve(*curve);
    if (const auto* const curve = QelCast<const QelEdgeCurve>(&object)) AtEdgeCurve(*curve);
    if (const auto* const surface = QelCast<const QelSurface>(&object)) AtSurface(*surface);
    if (const auto* const law = QelCast<const QelLaw>(&object)) AtLaw(*law);
  }

 private:
  // Flags and counts come here as well and are turned into double, so true is listed as 1.
  void Add(const char* name, double value) { _numbers.emplace_back(name, value); }
  void Add(const char* name, const QelMathPoint& point) {
    for (int k = 0; k < 3; ++k) Add(name, point[k]);
  }
  void Add(const char* name, const QelMathVector& vector) {
    for (int k = 0; k < 3; ++k) Add(name, vector[k]);
  }
  void Add(const char* name, const QelMathVector2D& vector) {
    for (int k = 0; k < 2; ++k) Add(name, vector[k]);
  }
  void Add(const char* name, const QelMathBox& box) {
    // An empty box is listed as six zeros, which keeps the later numbers at their positions.
    double ends[6] = {};
    if (!box.IsEmpty()) box.GetExtremities(ends[0], ends[1], ends[2], ends[3], ends[4], ends[5]);
    for (const double end : ends) Add(name, end);
  }
  void Add(const char* name, const QelCrvLimits& limits) {
    double low, high;
    limits.GetExtremities(low, high);
    Add(name, low);
    Add(name, high);
  }
  void Add(const char* name, const QelSurLimits& limits) {
    double ends[4] = {};
    if (!limits.IsEmpty()) limits.GetExtremities(ends[0], ends[1], ends[2], ends[3]);
    for (const double end : ends) Add(name, end);
  }
  void Add(const char* name, const QelSurParam& param) {
    Add(name, param.GetParamU());
    Add(name, param.GetParamV());
  }
  // Adds the degree and then the knots, so degree 2 with knots 0 and 1 gives 2, 0, 1. A null
  // pointer gives a single 0.
  void Add(const char* name, const QelKnotVector* knots) {
    Add(name, knots ? knots->GetDegree() : 0);
    for (int i = 0; knots && i < knots->GetNumberOfKnots(); ++i) Add(name, knots->GetKnots()[i]);
  }

  void AtGeometry(const QelGeometry& geometry) {
    if (!_withBoxes) return;
    Add("box", geometry.GetBoundingBox());
    QelMathOBB oriented;
    Add("whether there is an oriented box", geometry.GetAdvancedBoundingBox(oriented));
    // Added even if there is no oriented box, so the count doesn't depend on the answer above.
    for (int k = 0; k < 3; ++k) Add("oriented box", oriented.GetBox().GetHalfLength(k));
    QelMathOBBCloud cloud;
    Add("whether there is a cloud of boxes", geometry.GetAdvancedBoundingBox(cloud));
    Add("cloud of boxes", cloud.GetNumberOfChildren());
  }

  void AtCurve(const QelCurve& curve) {
    const QelCrvLimits limits = curve.GetLimits();
    Add("limits", limits);
    Add("maximum limits", curve.GetMaxLimits());
    Add("knots", curve.GetKnotVector());
    Add("arcs", curve.GetNumberOfComponent());
    Add("whether it is closed", curve.IsClosed());
    Add("whether it is a line or circle", curve.HasMathCurve());
    // Asks for the same fact in a second way, by really creating the curve; the unique_ptr deletes
    // it at once.
    Add("whether it is a line or circle", std::unique_ptr<QelMathCurve>(curve.GetMathCurve()) != nullptr);
    // Taken before the first equation is fetched and held to the end of the method, after their
    // last use.
    const QelEquationLock lock(&curve);
    const QelMathFunctionX *global[3], *local[3];
    curve.GetGlobalEquation(global[0], global[1], global[2]);
    for (const double ratio : {0.0, 0.3, 0.8, 1.0}) {
      QelCrvParam param;
      param.SetParam(ratio, limits);
      QelMathPoint point;
      QelMathVector first, second, third;
      // One call gives the point and three derivatives; they are listed in the order of the
      // arguments.
      curve.Eval(param, QelCrvEvalCommand::EvalUpToThirdDerivative, &point, &first, &second, &third);
      Add("point", point);
      Add("first derivative", first);
      Add("second derivative", second);
      Add("third derivative", third);
      Add("natural parameter", curve.GetNaturalParamFromParam(param));
      // The equation of an arc depends on where the parameter falls, so it is fetched anew for
      // each ratio, while the global equation serves them all.
      curve.GetEquation(param.GetArcNumber(), local[0], local[1], local[2]);
      for (int k = 0; k < 3; ++k) {
        Add("equation", global[k]->Eval(param.GetParam()));
        // The global equation takes the parameter of the whole curve, the one of an arc its local
        // parameter. Mixing them up would evaluate a different point.
        Add("equation of an arc", local[k]->Eval(param.GetLocalParam()));
      }
      if (!_withBoxes) continue;
      Add("box of an arc", curve.GetInternalBoundingBox(param.GetArcNumber()));
      Add("box of a whole arc", curve.GetInternalMaxBoundingBox(param.GetArcNumber()));
    }
  }

  void AtEdgeCurve(const QelEdgeCurve& edge) {
    Add("gap", edge.GetMaxGap());
    // Next starts with a null pointer and ends with one. The numbers of a component are listed
    // together before the next begins.
    for (const QelCurve* curve = edge.Next(nullptr); curve; curve = edge.Next(curve)) {
      Add("orientation of a component", edge.GetRelativeOrientation(curve));
      QelCrvLimits range;
      edge.GetMapX(curve)->GetLimits(curve, range);
      Add("range of a component", range);
      for (const double ratio : {0.0, 0.3, 1.0}) {
        QelCrvParam param;
        param.SetParam(ratio, edge.GetLimits());
        // param goes in as a place on the edge curve and comes out as the matching place on the
        // component. The lines below read the latter, so it is set afresh for each ratio.
        edge.GetEquivalentPoint(param, &edge, curve, param);
        Add("parameter on a component", param.GetParam());
        Add("point of a component", curve->EvalPoint(param));
      }
    }
  }

  // Covers what happens in the parameter plane: the place in u and v, its derivatives, and the
  // equations for both coordinates.
  void AtPCurve(const QelPCurve& curve) {
    if (_withBoxes) Add("box in the parameter plane", curve.GetBoundingBoxUV());
    const QelEquationLock lock(&curve);
    const QelMathFunctionX *u, *v;
    curve.GetGlobalEquationUV(u, v);
    for (const double ratio : {0.0, 0.3, 0.8, 1.0}) {
      QelCrvParam param;
      param.SetParam(ratio, curve.GetLimits());
      QelSurParam point;
      QelMathVector2D first, second, third;
      curve.EvalUV(param, QelCrvEvalCommand::EvalUpToThirdDerivative, point, &first, &second, &third);
      Add("u and v", point);
      Add("first derivative of u and v", first);
      Add("second derivative of u and v", second);
      Add("third derivative of u and v", third);
      Add("equation of u", u->Eval(param.GetParam()));
      Add("equation of v", v->Eval(param.GetParam()));
      if (_withBoxes)
        Add("box of an arc in the parameter plane", curve.GetInternalBoundingBoxUV(param.GetArcNumber()));
    }
  }

  void AtSurface(const QelSurface& surface) {
    const QelSurLimits limits = surface.GetLimits();
    Add("limits", limits);
    Add("maximum limits", surface.GetMaxLimits());
    Add("knots in u", surface.GetKnotVectorU());
    Add("knots in v", surface.GetKnotVectorV());
    Add("period in u", surface.IsPeriodicU());
    Add("period in v", surface.IsPeriodicV());
    Add("linear", surface.IsLinear());
    Add("circular", surface.IsCircular());
    if (_withBoxes) {
      QelMathDirBox normals;
      surface.GetDirBox(normals);
      Add("cone of normals", normals.GetAxis());
      Add("cone of normals", normals.GetHalfAngle());
    }
    const QelEquationLock lock(&surface);
    const QelMathFunctionXY *global[3], *local[3];
    surface.GetGlobalEquation(global[0], global[1], global[2]);
    // The equation is requested only if the surface says it has one; otherwise the null pointer
    // makes the loop skip it.
    const QelMathFunctionRN* const implicit =
        surface.HasImplicitEquation() ? surface.GetImplicitEquation() : nullptr;
    // Two opposite corners of the limits and two places inside, with different ratios for u and v
    // so that exchanging them would show.
    for (const auto& [ratioU, ratioV] : {std::pair(0.0, 0.0), {0.3, 0.6}, {0.8, 0.1}, {1.0, 1.0}}) {
      QelSurParam param;
      param.SetParam(ratioU, ratioV, limits);
      const QelMathPoint point = surface.EvalPoint(param);
      Add("point", point);
      // Shared by the three evaluations, which fill two, three and four vectors. Each set has to
      // be listed before the next call overwrites it.
      QelMathVector d[4];
      surface.EvalFirstDeriv(param, d[0], d[1]);
      for (int i = 0; i < 2; ++i) Add("first derivative", d[i]);
      surface.EvalSecondDeriv(param, d[0], d[1], d[2]);
      for (int i = 0; i < 3; ++i) Add("second derivative", d[i]);
      surface.EvalThirdDeriv(param, d[0], d[1], d[2], d[3]);
      for (int i = 0; i < 4; ++i) Add("third derivative", d[i]);
      const int i = param.GetPatchU(), j = param.GetPatchV();
      // As with the arcs of a curve, the patch belongs to the current parameter and its equation
      // takes local parameters.
      surface.GetEquation(i, j, local[0], local[1], local[2]);
      for (int k = 0; k < 3; ++k) {
        Add("equation", global[k]->Eval(param.GetParamU(), param.GetParamV()));
        Add("equation of a patch", local[k]->Eval(param.GetLocalParamU(), param.GetLocalParamV()));
      }
      if (_withBoxes) {
        Add("box of a patch", surface.GetInternalBoundingBox(i, j));
        Add("box of a whole patch", surface.GetInternalMaxBoundingBox(i, j));
      }
      if (implicit) {
        // On the surface itself an implicit equation gives about 0 whatever its coefficients are,
        // so it is evaluated at a point beside it: (1, 1, 1) moves to (3, -2, 6).
        const double beside[] = {point[0] + 2, point[1] - 3, point[2] + 5};
        Add("implicit equation", implicit->Eval(beside));
      }
    }
  }

  void AtLaw(const QelLaw& law) {
    double start, end, low, high;
    law.GetDomain(start, end);
    law.GetMinMax(low, high);
    for (const double value : {start, end}) Add("domain", value);
    for (const double value : {low, high}) Add("extremes", value);
    Add("scaling", law.GetScaling());
    Add("period", law.IsPeriodic());
    Add("continuity", law.GetContinuity());
    int options[3] = {};
    law.GetScaleOption(options[0], options[1], options[2]);
    for (const int option : options) Add("scale option", option);
    for (int i = 0; i < law.GetNumberOfConstraints(); ++i) Add("constraint", law.GetConstraintParam(i));
    const QelEquationLock lock(&law);
    QelMathFunctionX *global, *local;
    law.GetGlobalEquation(global);
    for (const double ratio : {0.0, 0.3, 0.8, 1.0}) {
      // On a domain from 2 to 12 the ratios give 2, 5, 10 and 12.
      const double t = start + ratio * (end - start);
      const int arc = law.GetArcIndex(t);
      law.GetEquation(arc, local);
      Add("value", law.Eval(t));
      Add("first derivative", law.EvalFirstDeriv(t));
      Add("second derivative", law.EvalSecondDeriv(t));
      Add("third derivative", law.EvalThirdDeriv(t));
      Add("equation", global->Eval(t));
      // Arcs count from 1 and constraints from 0, so arc - 1 is the constraint where the arc
      // starts. With constraints at 0, 4 and 10, t = 8 lies in arc 2 and its equation is evaluated
      // at 8 - 4 = 4.
      Add("equation of an arc", local->Eval(t - law.GetConstraintParam(arc - 1)));
    }
  }

  std::vector<std::pair<const char*, double>>& _numbers;
  // Two looks can be compared only if both were made with the same setting, since boxes add
  // numbers to the list.
  bool _withBoxes;
};

}  // namespace

QelLook::QelLook(const QelIKvoObject& object, bool withBoxes) {
  // The Looker is gone after this line; its numbers remain in the member it was given.
  Looker(numbers, withBoxes).At(object);
  QelKvoOutput output(3);
  output.SetDedicatedToPersistentData(1);
  QelDump(&object, output);
  dump = output.GetText();
}

// Returns an empty text if nothing differs, and otherwise describes only the first difference
// found. Numbers come first, then their count, then the dumps.
std::string QelLook::DifferenceTo(const QelLook& other, double precision) const {
  std::ostringstream text;
  // With 17 digits two different doubles are also printed differently.
  text.precision(17);
  // The tolerance grows with the largest number of this look, but not below 1: a largest number of
  // 1000 and a precision of 1e-9 allow 1e-6. A NaN leaves the size as it is, because the
  // comparison in std::max is then false.
  double size = 1;
  for (const auto& [name, value] : numbers) size = std::max(size, std::abs(value));
  // Stops at the end of the shorter list, so a differing number is reported by name before a mere
  // difference in length.
  for (std::size_t i = 0; i < std::min(numbers.size(), other.numbers.size()); ++i) {
    const auto& [name, value] = numbers[i];
    const double otherValue = other.numbers[i].second;
    // The plain equality is needed for infinities, as the difference of two equal ones is NaN and
    // would fail the tolerance. Two NaN count as equal too.
    if (value == otherValue || std::abs(value - otherValue) <= precision * size ||
        (std::isnan(value) && std::isnan(otherValue)))
      continue;
    text << name << ": " << value << " and " << otherValue;
    return text.str();
  }
  if (numbers.size() != other.numbers.size()) return "one has more arcs or patches";
  // Dumps must agree to the letter, whatever the precision.
  if (dump != other.dump) text << "dumps:\n" << dump << "\nand\n" << other.dump;
  return text.str();
}
