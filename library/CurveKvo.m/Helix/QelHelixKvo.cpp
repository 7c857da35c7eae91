#include "library/CurveKvo.m/Helix/QelHelixKvo.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>
#include <utility>

#include "library/LawKvo.m/Laws/QelCompareLaws.h"
#include "library/LawKvo.m/Laws/QelLawKvo.h"
#include "library/Shared.m/Notices/QelSubscribeToAll.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "platform/functions/QelMathCombinationX.h"
#include "platform/functions/QelMathDerivationRules.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathProdX.h"
#include "platform/functions/QelMathSolverX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathOBB.h"
#include "platform/mathematics/QelMathOutput.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelCrvEvalCommand.h"

QEL_KVO_CLASS_ENTRY(QelHelix, QelHelixKvo)

namespace {

using Function = std::unique_ptr<QelMathFunctionX>;

// factor * f + constant, independent of f.
Function Scale(const QelMathFunctionX& f, double factor, double constant) {
  QelMathFunctionX* const copy = f.DeepDuplicate();
  return Function(QelMathCombinationXDel::Create(1, &copy, &factor, constant));
}

// A function constant + slope * t.
struct Line {
  double constant, slope;
};
std::optional<Line> AsLine(const QelMathFunctionX& f) {
  if (!f.IsATypeOf(QelMathPolynomX::kInfo.kind)) return std::nullopt;
  const auto& polynomial = static_cast<const QelMathPolynomX&>(f);
  if (polynomial.GetDegree() > 1) return std::nullopt;
  return Line{f.Eval(0.0), polynomial.GetDegree() == 1 ? polynomial.GetCoefficients()[1] : 0.0};
}

[[noreturn]] void Refuse(const char* text, int line) {
  QelGeometricObjectsInternalError(QelErrorNotPossible).SetParameters(1, text).Throw("QelHelixKvo", line);
}

}  // namespace

QelHelixKvo::QelHelixKvo(QelKvoContainer* container) : QelKvoClass(container) { PrepareConstantPitch(); }

QelHelixKvo::~QelHelixKvo() = default;

// --- Set-up

void QelHelixKvo::Set(const QelMathLine& axis, const QelMathPoint& startingPoint, double startAngle,
                      double endAngle, double pitch, int orientation, double radiusEvolution) {
  QelCheckHelix(axis, startingPoint, startAngle, endAngle, pitch, orientation, radiusEvolution,
                GetResolution(QelResolutionLength));
  QelMathVector direction = axis.GetDirection();
  direction.Normalize();
  const double radius =
      startingPoint.DistanceTo(QelMathLine(axis.GetOrigin(), direction).Project(startingPoint));
  QelCheckNumber(radius, "Radius");
  const double unit = IsInserted() && !IsDrivenByLaws() ? _unit * (radius / _radius) : 1;
  QelCheckNumber(radius * startAngle / unit, "Start Angle");
  QelCheckNumber(radius * endAngle / unit, "End Angle");
  Functions made =
      MakeFunctions(QelMathLine(axis.GetOrigin(), direction), startingPoint, pitch, radiusEvolution, unit);
  HoldLaws({});
  _axisOrigin = axis.GetOrigin();
  _w = direction;
  _startingPoint = startingPoint;
  _pitch = pitch;
  _radiusEvolution = radiusEvolution;
  _unit = unit;
  _orientation = orientation;
  _ratioU = _ratioV = _ratioZ = 1.0;
  _theta0 = 0.0;
  PrepareConstantPitch(std::move(made));
  _start = _radius * startAngle / _unit;
  _end = _radius * endAngle / _unit;
  DefinitionHasChanged();
}

void QelHelixKvo::Set(const QelMathPoint& center, const QelMathVector& unitZ, const QelMathVector& unitU,
                      double ratioU, double ratioV, double ratioZ, QelLaw* radiusLaw, QelLaw* zLaw,
                      QelLaw* thetaLaw, double theta0, int orientation) {
  CheckPoint(center, QelThrowError);
  const double area = (unitZ ^ unitU).SquareNorm();
  if (!(area > 0 && std::isfinite(area)))  // no frame
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, "Direction", area)
        .Explain("Directions: they are parallel, or one is no finite vector")
        .Throw("QelHelixKvo", __LINE__);
  QelCheckNumber(ratioU, "RatioU");
  QelCheckNumber(ratioV, "RatioV");
  QelCheckNumber(ratioZ, "RatioZ");
  QelCheckPointer(GetImplKvo(radiusLaw), "Radius Law");
  QelCheckPointer(GetImplKvo(zLaw), "Z Law");
  QelCheckPointer(GetImplKvo(thetaLaw), "Theta Law");
  QelCheckNumber(theta0, "Theta0");
  QelCheckOrientation(orientation);
  const Laws laws{QelOwnInterface(radiusLaw), QelOwnInterface(zLaw), QelOwnInterface(thetaLaw)};
  LawFunctions made = MakeFunctions(laws);
  CheckDomain(made);
  HoldLaws(laws);
  _center = center;
  _w = unitZ;
  _u = unitU;
  _ratioU = ratioU;
  _ratioV = ratioV;
  _ratioZ = ratioZ;
  _theta0 = theta0;
  _orientation = orientation;
  PrepareLaws(std::move(made));
  const double margin = GetToleranceObject().Margin(_domainStart, _domainEnd);
  if (!(_start >= _domainStart - margin && _end <= _domainEnd + margin)) {
    _start = _domainStart;
    _end = _domainEnd;
  }
  DefinitionHasChanged();
}

void QelHelixKvo::SetTrigonometricOrientation(int orientation) {
  QelCheckOrientation(orientation);
  _orientation = orientation;
  DefinitionHasChanged();
}

void QelHelixKvo::SetTheta0(double theta0) {
  QelCheckNumber(theta0, "Theta0");
  if (IsDrivenByLaws()) {
    _theta0 = theta0;
  } else {
    const QelMathPoint start = _center + _radius * (std::cos(theta0) * _u + std::sin(theta0) * _v);
    Functions made = MakeFunctions(QelMathLine(_axisOrigin, _w), start, _pitch, _radiusEvolution, _unit);
    _startingPoint = start;
    PrepareConstantPitch(std::move(made));
  }
  DefinitionHasChanged();
}

void QelHelixKvo::HoldLaws(const Laws& laws) {
  QelNewLinks held(*this, laws);
  for (int k = 0; k < kCount; ++k) {
    auto* const law = static_cast<QelLawKvo*>(GetImplKvo(laws[k]));
    // Parameters are lengths, and so are radii and heights.
    if (law && law->GetScaleOptionState() == 0) law->SetScaleOption(1, k == kAngle ? 0 : 1, 1);
  }
  held.Replace(_laws);
  _laws = laws;
}

void QelHelixKvo::Prepare() { IsDrivenByLaws() ? PrepareLaws(MakeFunctions(_laws)) : PrepareConstantPitch(); }

QelHelixKvo::Functions QelHelixKvo::MakeFunctions(const QelMathLine& axis, const QelMathPoint& startingPoint,
                                                  double pitch, double radiusEvolution, double unit) {
  const double radius = (startingPoint - axis.Project(startingPoint)).Norm(), turn = Qel2PI * radius / unit;
  return {std::make_unique<QelMathLinearX>(radius, radiusEvolution / turn),
          std::make_unique<QelMathLinearX>(0.0, pitch / turn),
          std::make_unique<QelMathLinearX>(0.0, unit / radius)};
}

void QelHelixKvo::PrepareConstantPitch() {
  PrepareConstantPitch(
      MakeFunctions(QelMathLine(_axisOrigin, _w), _startingPoint, _pitch, _radiusEvolution, _unit));
}

void QelHelixKvo::PrepareConstantPitch(Functions made) {
  _center = QelMathLine(_axisOrigin, _w).Project(_startingPoint);
  _u = _startingPoint - _center;
  _radius = _u.Norm();
  _u /= _radius;
  _v = _w ^ _u;
  _functions.swap(made);
}

QelHelixKvo::LawFunctions QelHelixKvo::MakeFunctions(const Laws& laws) {
  LawFunctions made{{}, -std::numeric_limits<double>::infinity(), std::numeric_limits<double>::infinity()};
  for (int k = 0; k < kCount; ++k) {
    const auto* const law = static_cast<const QelLawKvo*>(GetImplKvo(laws[k]));
    if (!law) return {};
    made.functions[k] = law->MakeGlobalEquation();
    double start, end;
    law->GetDomain(start, end);
    made.start = std::max(made.start, start);
    made.end = std::min(made.end, end);
  }
  return made;
}

void QelHelixKvo::CheckDomain(const LawFunctions& made) const {
  const double length = made.end - made.start;
  if (!made.functions[0] || length > GetToleranceObject().Margin(made.start, made.end)) return;
  QelGeometricObjectsInputError(QelErrorOutOfRange)
      .SetParameters(2, "Domain", length)
      .Explain("Domain: the laws have no parameters in common, the last one starts at ", made.start,
               ", the first one ends at ", made.end)
      .Throw("QelHelixKvo", __LINE__);
}

void QelHelixKvo::PrepareLaws(LawFunctions made) {
  _v = _w ^ _u;
  if (!made.functions[0]) return;  // laws of a factory that was closed leave the helix as it is
  _functions.swap(made.functions);
  _domainStart = made.start;
  _domainEnd = made.end;
}

void QelHelixKvo::GetSessionType(QelUnicodeString& type) const {
  QelMonoArcCurveKvo::GetSessionType(type);
  type.Append(IsDrivenByLaws() ? ".VariablePitch" : ".ConstantPitch");
}

void QelHelixKvo::ListLinks(const QelKvoLinkList& list) const {
  if (!IsDrivenByLaws()) return;
  constexpr const char* kNames[] = {"Radius Law", "Z Law", "Theta Law"};
  for (int k = 0; k < kCount; ++k) list.Add(_laws[k], QelNeeded::FromOutside, kNames[k]);
}

// --- Limits and parameters

void QelHelixKvo::GetLimits(QelCrvLimits& limits) const {
  double start = _start, end = _end;
  if (IsDrivenByLaws()) QelCutToRange({_domainStart, _domainEnd}, start, end);
  SetLimitsOf(start, end, limits);
}

void QelHelixKvo::GetMaxLimits(QelCrvLimits& limits) const {
  if (IsDrivenByLaws()) return SetLimitsOf(_domainStart, _domainEnd, limits);
  // Its length says little about the room that it takes.
  SetLimitsOf(std::min(-GetInfinite(), _start), std::max(GetInfinite(), _end), limits);
}

double QelHelixKvo::GetAngleAt(double t) const { return _functions[kAngle]->Eval(t); }

double QelHelixKvo::GetHeightAt(double t) const { return _functions[kHeight]->Eval(t); }

namespace {

// Next to a place where the law is flat, the solver finds that one as well. They are apart where the law
// stands still between them.
bool IsOnePlace(const QelMathFunctionX& difference, const QelMathInterval& between,
                const QelTolerance& tolerance) {
  constexpr double kSame = 2e-9;  // twice as near as the solver's zeros
  const double quarter = 0.25 * between.GetLength();
  const QelMathInterval slope =
      difference.EvalFirstDeriv(QelMathInterval(between.GetLow() + quarter, between.GetHigh() - quarter));
  return ComputeOptimalImageFunctionX(&difference, between, tolerance, nullptr, 0, nullptr).GetLength() <=
             kSame &&
         !(slope.GetLow() == 0 && slope.GetHigh() == 0);
}

}  // namespace

void QelHelixKvo::GetParameterFromAngle(double angle, QelCrvParam& param) const {
  const QelMathFunctionX* const function = _functions[kAngle].get();
  const std::optional<Line> line = AsLine(*function);
  if (line && line->slope != 0) {
    param = ParamAt((angle - line->constant) / line->slope);
    return;
  }
  constexpr double kMinus = -1.0;
  const Function difference(QelMathFunctionX::CreateCombination(1, &function, &kMinus, angle));
  const QelMathAttrTolObject tolerance(GetToleranceObject());
  const QelMathAttrScaleOption scale(0, 1);
  QelMathAttrList attributes;
  attributes.Add(&tolerance);
  attributes.Add(&scale);
  QelMathSetOfPointsND solutions(1);
  SolveFunctionX(difference.get(), QelMathInterval::Between(_start, _end), solutions, &attributes, 0,
                 nullptr);
  int count = solutions.GetNumberOfPoints();
  double nearest = count > 0 ? *solutions.GetPoint(0) : 0;
  for (int i = solutions.GetNumberOfPoints() - 1; i > 0; --i) {
    const double place = *solutions.GetPoint(i);
    if (!IsOnePlace(*difference, {*solutions.GetPoint(i - 1), place}, GetToleranceObject())) continue;
    --count;
    if (std::abs(difference->Eval(place)) < std::abs(difference->Eval(nearest))) nearest = place;
  }
  if (count != 1) {
    QelPrintFixed("QelHelixKvo::GetParameterFromAngle, invalid number of solution: ", count, "\n");
    Refuse("QelHelixKvo::GetParameterFromAngle, invalid number of solutions", __LINE__);
  }
  param = ParamAt(nearest);
}

void QelHelixKvo::GetParameterFromZ(double z, QelCrvParam& param) const {
  const std::optional<Line> line = AsLine(*_functions[kHeight]);
  if (!line) Refuse("QelHelixKvo::GetParameterFromZ, forbidden on variable Helix", __LINE__);
  if (!(std::abs(line->slope) > GetToleranceObject().GetNumerical()))
    Refuse("QelHelixKvo::GetParameterFromZ, forbidden on spirale", __LINE__);
  param = ParamAt((z - line->constant) / line->slope);
}

double QelHelixKvo::GetTurnLength() const {
  const auto isLine = [](const auto& function) { return AsLine(*function).has_value(); };
  return std::all_of(_functions.begin(), _functions.end(), isLine)
             ? Qel2PI / std::abs(AsLine(*_functions[kAngle])->slope)
             : std::numeric_limits<double>::infinity();
}

// --- Evaluation

void QelHelixKvo::EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const {
  double values[kCount][4];
  for (int k = 0; k < kCount; ++k) _functions[k]->EvalOrders(param.GetLocalParam(), order, values[k]);
  double* const angle = values[kAngle];
  for (int i = 0; i <= order; ++i) angle[i] *= _orientation;
  angle[0] += _theta0;

  const double c = std::cos(angle[0]), s = std::sin(angle[0]);
  const double cosine[4] = {c, -s, -c, s}, sine[4] = {s, c, -s, -c};
  double wave[4], x[4], y[4];  // coordinates along U and V
  QelMathCompositionOrders(order, cosine, angle, wave);
  QelMathProductOrders(order, values[kRadius], wave, x);
  QelMathCompositionOrders(order, sine, angle, wave);
  QelMathProductOrders(order, values[kRadius], wave, y);
  for (int i = 0; i <= order; ++i)
    out[i] = _ratioU * x[i] * _u + _ratioV * y[i] * _v + _ratioZ * values[kHeight][i] * _w;
  out[0] += _center - QelMathO;
}

Function QelHelixKvo::MakeCoordinate(int k) const {
  auto wave = std::make_unique<QelMathTrigonometricX>(_ratioU * _u[k], _ratioV * _v[k], 0.0, 1.0,
                                                      &GetToleranceObject());
  Function angle = Scale(*_functions[kAngle], _orientation, _theta0);
  Function around(QelMathFunctionX::CreateCompositionXDel(wave.release(), angle.release()));
  const QelMathFunctionX& radius = *_functions[kRadius];
  const std::optional<Line> line = AsLine(radius);
  if (line && line->slope == 0) {
    around = Scale(*around, line->constant, 0.0);
  } else {
    Function factor(radius.DeepDuplicate());
    around.reset(new QelMathProdXDel(factor.release(), around.release()));
  }
  Function along = Scale(*_functions[kHeight], _ratioZ * _w[k], _center[k]);
  QelMathFunctionX* const parts[] = {around.release(), along.release()};
  constexpr double kOnes[] = {1.0, 1.0};
  return Function(QelMathCombinationXDel::Create(2, parts, kOnes));
}

QelCurveEquation QelHelixKvo::GetArcEquation(int) const {
  return {MakeCoordinate(0), MakeCoordinate(1), MakeCoordinate(2)};
}

// --- Boxes

// When radius, height and angle grow evenly, then points one turn apart are evenly spaced on a line. So every
// coordinate has its extremes in the first or in the last turn.
void QelHelixKvo::ComputeArcBox(int arc, double low, double high, QelMathBox& box) const {
  const double turn = GetTurnLength();
  if (!(high - low > 2 * turn)) return QelMonoArcCurveKvo::ComputeArcBox(arc, low, high, box);
  QelMonoArcCurveKvo::ComputeArcBox(arc, low, low + turn, box);
  QelMathBox last;
  QelMonoArcCurveKvo::ComputeArcBox(arc, high - turn, high, last);
  box.AddInside(last);
}

int QelHelixKvo::GetAdvancedBox(const QelCrvLimits& limits, QelMathAdvancedBox& box) const {
  const auto [low, high] = limits.IsEmpty() ? std::array{0.0, 0.0} : limits.GetExtremities();
  if (box.GetType() != QelMathOBBType || IsDrivenByLaws() || _radiusEvolution != 0 ||
      !(std::abs(high - low) > 2 * GetTurnLength()) || static_cast<QelMathOBB&>(box).IsDirectionForced())
    return QelMonoArcCurveKvo::GetAdvancedBox(limits, box);
  const double bottom = GetHeightAt(low), top = GetHeightAt(high);
  const double half[3] = {0.5 * std::abs(top - bottom), _radius, _radius};
  auto& oriented = static_cast<QelMathOBB&>(box);
  oriented.Set(QelMathOBBBase(_w, _u, _v, half, _center + 0.5 * (bottom + top) * _w));
  oriented.Inflate(GetToleranceObject().GetLengthResolution());
  return 0;
}

// --- Copies and motions

QelIKvoObject* QelHelixKvo::Clone(QelCloneManager& manager) const {
  for (QelLaw* const law : _laws) {  // without them there is no copy
    if (!law || manager.ReadImage(law)) continue;
    return QelNoObject();
  }
  return QelMonoArcCurveKvo::Clone(manager);
}

void QelHelixKvo::CopyDefinition(const QelCurveKvo& source, QelCloneManager& manager) {
  const auto& helix = static_cast<const QelHelixKvo&>(source);
  CopyLimits(helix);
  _orientation = helix._orientation;
  _axisOrigin = helix._axisOrigin;
  _startingPoint = helix._startingPoint;
  _pitch = helix._pitch;
  _radiusEvolution = helix._radiusEvolution;
  _unit = helix._unit;
  _center = helix._center;
  _u = helix._u;
  _w = helix._w;
  _ratioU = helix._ratioU;
  _ratioV = helix._ratioV;
  _ratioZ = helix._ratioZ;
  _theta0 = helix._theta0;
  Laws images;
  for (int k = 0; k < kCount; ++k) images[k] = static_cast<QelLaw*>(manager.ReadImage(helix._laws[k]));
  HoldLaws(images);
  Prepare();
}

void QelHelixKvo::Move3D(QelTransfoManager& manager) {
  double ratio = 1.0;
  if (!manager.IsSimilitude(&ratio)) RefuseOperation("Move3D");
  if (manager.IsIdentity()) return;
  const QelMathTransformation& motion = *manager.GetMathTransformation();
  CheckPoint(motion * _center, QelThrowError);
  bool paramsGrow = ratio != 1.0;
  if (IsDrivenByLaws()) {
    paramsGrow = StretchLaws(manager, ratio);
    MoveFrame(motion, ratio);
  } else {
    // Very far away, rounding puts the starting point on the axis: no helix is left, nor a record that loads.
    const QelMathLine axis(motion * _axisOrigin, motion * _w);
    if (!(axis.DistanceTo(motion * _startingPoint) > 0)) RefuseOperation("Move3D");
    MoveConstantPitch(motion, ratio);
  }
  if (motion.IsReflection()) _orientation = -_orientation;
  if (paramsGrow) {
    _start *= ratio;
    _end *= ratio;
    manager.SetTransfoW(GetInterface(), QelMathTransformation1D(ratio, 0.0));
  }
  DefinitionHasChanged();
}

QelGeometry* QelHelixKvo::CloneAndMove3D(QelTransfoManager& manager) const {
  return manager.GetMathTransformation() && !manager.IsSimilitude()
             ? CreateLinearTransfoCopy(manager)
             : QelMonoArcCurveKvo::CloneAndMove3D(manager);
}

void QelHelixKvo::MoveConstantPitch(const QelMathTransformation& motion, double ratio) {
  _startingPoint = motion * _startingPoint;
  _axisOrigin = motion * _axisOrigin;
  _w = motion * _w;
  _w.Normalize();
  _pitch *= ratio;
  _radiusEvolution *= ratio;
  PrepareConstantPitch();
}

// The directions keep their lengths. A mirror turns V about, and with it the sense of the whole angle.
void QelHelixKvo::MoveFrame(const QelMathTransformation& motion, double ratio) {
  _center = motion * _center;
  _u = motion * _u / ratio;
  _w = motion * _w / ratio;
  _v = _w ^ _u;
  _ratioU *= ratio;
  _ratioV *= ratio;
  _ratioZ *= ratio;
  if (motion.IsReflection()) _theta0 = -_theta0;
}

bool QelHelixKvo::StretchLaws(QelTransfoManager& manager, double ratio) {
  const auto isKept = [&](const QelLaw* law) { return manager.IsInvariant(law); };
  const bool follow =
      ratio != 1.0 && QelTransfoManagerFixed(manager, 0) && std::none_of(_laws.begin(), _laws.end(), isKept);
  Laws laws = _laws;
  const Telling telling{_isTelling};  // between two of them, the domains can lie apart
  for (QelLaw*& law : laws) law = QelLawKvo::Follow(law, {.scale = follow ? ratio : 1.0}, manager);
  if (!follow && laws == _laws) return false;
  if (laws != _laws) HoldLaws(laws);
  Prepare();
  return follow;
}

// The angle of a point is known up to whole turns. Which turn it is, radius and height tell.
double QelHelixKvo::FindParam(const QelMathPoint& point) const {
  const QelMathVector arm = point - _center;
  const double x = arm * _u, y = arm * _v;
  double angle = _orientation * std::atan2(y, x);
  const double square = _radiusEvolution * _radiusEvolution + _pitch * _pitch;
  if (square > 0) {
    const double turns = ((std::hypot(x, y) - _radius) * _radiusEvolution + arm * _w * _pitch) / square;
    angle += Qel2PI * std::round(turns - angle / Qel2PI);
  }
  return angle * _radius / _unit;
}

// Helices of constant pitch have greatest limits of one length, whatever their size, so samples between these
// would not meet.
bool QelHelixKvo::IsConfused_Protected(const QelMathTransformation& transformation, const QelCurve* other,
                                       QelMathTransformation1D* map) const {
  const QelKvoObject* const object = GetImplKvo(other);
  if (!object || (object == this && transformation.IsIdentity()) || !object->IsATypeOf(QelHelix::TypeCode) ||
      IsDrivenByLaws() || static_cast<const QelHelixKvo*>(object)->IsDrivenByLaws())
    return QelMonoArcCurveKvo::IsConfused_Protected(transformation, other, map);

  const auto& helix = static_cast<const QelHelixKvo&>(*object);
  const double start = helix.FindParam(transformation * _startingPoint);
  const QelMathVector moved = transformation * EvalFirstDeriv(ParamAt(0.0));
  const QelMathVector own = helix.EvalFirstDeriv(ParamAt(start));
  const QelMathTransformation1D found(moved * own / own.SquareNorm(), start);
  const double turn = GetTurnLength();
  for (const double t : {0.0, 0.2 * turn, 0.5 * turn, turn, _start, _end}) {
    const QelMathPoint image = transformation * EvalPoint(ParamAt(t));
    const QelMathPoint point = helix.EvalPoint(ParamAt(found.Apply(t)));
    const double margin = GetToleranceObject().Margin(image.DistanceTo(QelMathO), point.DistanceTo(QelMathO));
    if (!(image.DistanceTo(point) <= margin)) return false;
  }
  if (map) *map = found;
  return true;
}

void QelHelixKvo::IsModified() {
  const Telling telling{_isTelling};
  QelMonoArcCurveKvo::IsModified();
}

// Runs also when a law has changed, and then its function is another one.
void QelHelixKvo::DropCaches() {
  QelMonoArcCurveKvo::DropCaches();
  if (!IsDrivenByLaws() || _isTelling || IsBeingDestroyed()) return;
  LawFunctions made = MakeFunctions(_laws);
  CheckDomain(made);
  PrepareLaws(std::move(made));
}

// The laws can't be cut.
void QelHelixKvo::PropagateQuery(QelIKvoUnknown*, const QelCrvLimits&, QelKvoQueryManager& manager) {
  if (manager.QueryKind > QelKvoCutLimits) QelKvonull();
}

// --- Comparison and dump

bool QelHelixKvo::CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                                    QelCompareResult& result) const {
  const auto& helix = static_cast<const QelHelixKvo&>(other);
  const double tolerance = context.GetTolerance();
  const auto isSame = [&](const auto& member) {
    return SameData(this->*member, helix.*member, tolerance, result);
  };
  const auto areSame = [&](auto... members) { return (isSame(members) && ...); };
  if (_orientation != helix._orientation || IsDrivenByLaws() != helix.IsDrivenByLaws())
    return result.SetOutcome(QelCompareDifferent);
  if (!CompareLimits(helix, context, result) ||
      !areSame(&QelHelixKvo::_u, &QelHelixKvo::_v, &QelHelixKvo::_w))
    return false;
  if (!IsDrivenByLaws())
    return areSame(&QelHelixKvo::_radius, &QelHelixKvo::_radiusEvolution, &QelHelixKvo::_pitch,
                   &QelHelixKvo::_unit, &QelHelixKvo::_axisOrigin, &QelHelixKvo::_startingPoint);
  return areSame(&QelHelixKvo::_ratioU, &QelHelixKvo::_ratioV, &QelHelixKvo::_ratioZ, &QelHelixKvo::_theta0,
                 &QelHelixKvo::_center) &&
         std::equal(_laws.begin(), _laws.end(), helix._laws.begin(),
                    [&](QelLaw* a, QelLaw* b) { return SameData(a, b, tolerance, result); });
}

void QelHelixKvo::Dump(QelKvoOutput& output) const {
  constexpr const char* kRule = " ---------------------\n";
  output << kRule << " Dump Helix Values :\n" << kRule;
  output << " Type of Helix " << (IsDrivenByLaws() ? "1 ( VariablePitch)\n" : "0 ( ConstantPitch)\n");
  if (IsDrivenByLaws()) {
    output << " Origin of Axis is " << _center << "\n"
           << " Main direction of Helix is " << _w << "\n"
           << " Direction U is " << _u << "\n"
           << " Direction V is " << _v << "\n"
           << kRule << " RatioU is " << _ratioU << "\n"
           << " RatioV is " << _ratioV << "\n"
           << " RatioZ is " << _ratioZ << "\n"
           << kRule;
    constexpr const char* kNames[] = {" Radius", " Z", " Theta"};
    for (int k = 0; k < kCount; ++k) {
      const QelKvoObject* const law = GetImplKvo(_laws[k]);
      output << kNames[k] << " Law is a  " << (law ? law->IsA() : "NULL") << " with tag "
             << (law ? law->GetTag() : 0) << "\n"
             << kRule;
    }
    output << " Theta0 is " << _theta0 << "\n";
  } else {
    output << " Starting Point is " << _startingPoint << "\n"
           << " Origin of Axis is " << _center << "\n"
           << " Direction of Axis is " << _w << "\n"
           << kRule << " Pitch is " << _pitch << "\n"
           << " Radius Evolution on one revolution is " << _radiusEvolution << "\n";
    if (_unit != 1) output << " Parametrization unit is " << _unit << "\n";
  }
  output << (_orientation < 0 ? " Orientation is ClockWise\n" : " Orientation is CounterClockWise\n") << kRule
         << " Going from " << _start << " to " << _end << "\n";
}
