/*
 * Gives the factory's methods bodies that do no work: each hands its own qualified name, and its
 * arguments if it has any, to QelUnavailable. No body reads or writes a member, calls another
 * factory method or builds an object, so there is no state to share and no order of calls to keep.
 * None has a return statement, so those with a result rely on QelUnavailable not coming back. A
 * call that lands here therefore gives its caller neither an object nor a null to test. Overloads
 * pass the same name, and only the arguments tell them apart.
 */
#include "platform/interfaces/QelGeoFactory.h"

#include "platform/interfaces/QelUnavailable.h"

// If QelUnavailable came back, control would run off the end of a function that owes a double,
// which is undefined behaviour. The same holds for the other bodies whose result isn't void.
double QelGeoFactory::GetModelSize() const { QelUnavailable("QelGeoFactory::GetModelSize"); }

double QelGeoFactory::GetUnit() const { QelUnavailable("QelGeoFactory::GetUnit"); }

double QelGeoFactory::GetInfinite() const { QelUnavailable("QelGeoFactory::GetInfinite"); }

// The type is passed on without being looked at, so all kinds of resolution end alike.
double QelGeoFactory::GetResolution(QelResolutionType type) const {
  QelUnavailable("QelGeoFactory::GetResolution", type);
}

// The size is a const reference here but a plain double in SetModelSizeAndResolution. Definition
// and declaration have to agree on this, or the compiler takes them for different overloads.
void QelGeoFactory::SetModelSize(const double& size) { QelUnavailable("QelGeoFactory::SetModelSize", size); }

// Neither number is stored, whatever withResolution says, so there is no half-done state such as a
// new size with the old resolution.
void QelGeoFactory::SetModelSizeAndResolution(double size, bool withResolution, double resolution) {
  QelUnavailable("QelGeoFactory::SetModelSizeAndResolution", size, withResolution, resolution);
}

// The unit isn't kept, and GetUnit doesn't look for one either.
void QelGeoFactory::SetUnit(double unit) { QelUnavailable("QelGeoFactory::SetUnit", unit); }

int QelGeoFactory::GetScaleCategory() const { QelUnavailable("QelGeoFactory::GetScaleCategory"); }

void QelGeoFactory::SetScaleCategory(int category) {
  QelUnavailable("QelGeoFactory::SetScaleCategory", category);
}

// The result is a reference, which can't be null. There is no tolerance object here to bind it to,
// so not returning is the only way to end.
const QelTolerance& QelGeoFactory::GetToleranceObject() const {
  QelUnavailable("QelGeoFactory::GetToleranceObject");
}

// The other factory isn't dereferenced here: null, this factory and a different one take the same
// path.
int QelGeoFactory::CompareTolerances(QelGeoFactory* other, bool flag) const {
  QelUnavailable("QelGeoFactory::CompareTolerances", other, flag);
}

// No distance is worked out and no tolerance is asked for. Two identical points don't get true,
// nor do two distant ones get false.
bool QelGeoFactory::Compare(const QelMathPoint& first, const QelMathPoint& second) const {
  QelUnavailable("QelGeoFactory::Compare", first, second);
}

// The three getters for factories don't fall back on this object or on one another. Each stops
// under its own name, which tells which one was asked.
QelGeoFactory* QelGeoFactory::GetExplicitGeoFactory() const {
  QelUnavailable("QelGeoFactory::GetExplicitGeoFactory");
}

QelGeoFactory* QelGeoFactory::GetImplicitGeoFactory() const {
  QelUnavailable("QelGeoFactory::GetImplicitGeoFactory");
}

QelGeoFactory* QelGeoFactory::GetGeoFactory() const { QelUnavailable("QelGeoFactory::GetGeoFactory"); }

// An unknown tag doesn't lead to a null result here, so a caller can't mistake the end of this
// call for a search that found nothing.
QelIKvoObject* QelGeoFactory::FindObjectFromTag(unsigned tag, QelGeometricType typeCode) const {
  QelUnavailable("QelGeoFactory::FindObjectFromTag", tag, typeCode);
}

// The list is neither emptied nor filled in this body, and tags isn't indexed: a count of 0 with
// null tags goes the same way as a count of 3.
void QelGeoFactory::FindObjectsFromTag(int count, const unsigned* tags,
                                       QelListPtrQelIKvoObject& objects) const {
  QelUnavailable("QelGeoFactory::FindObjectsFromTag", count, tags, objects);
}

// A walk through the geometry stops at its first step, whether previous is null or an element. The
// null that could end such a loop doesn't come from here.
QelGeometry* QelGeoFactory::Next(QelGeometry* previous, QelGeometricType typeCode) const {
  QelUnavailable("QelGeoFactory::Next", previous, typeCode);
}

int QelGeoFactory::GetOldestElem(const QelGeometry* first, const QelGeometry* second) const {
  QelUnavailable("QelGeoFactory::GetOldestElem", first, second);
}

// The second argument picks among the three Remove overloads. For a plain QelIKvoObject pointer, a
// literal 0 is an int and selects this one, while nullptr selects the one with the journal.
void QelGeoFactory::Remove(QelIKvoObject* object, int policy) {
  QelUnavailable("QelGeoFactory::Remove", object, policy);
}

// The object stays in place, and no entry is written to the journal by this body.
void QelGeoFactory::Remove(QelIKvoObject* object, QelKvoJournal* journal) {
  QelUnavailable("QelGeoFactory::Remove", object, journal);
}

void QelGeoFactory::Remove(QelBody* body, QelTopData* data) {
  QelUnavailable("QelGeoFactory::Remove", body, data);
}

// The id isn't compared with a range, so a negative one ends in the same way as one that names a
// datum.
QelGeometry* QelGeoFactory::GetDatum(int id) const { QelUnavailable("QelGeoFactory::GetDatum", id); }

// With no arguments, the name is all that QelUnavailable receives.
void QelGeoFactory::Tass() { QelUnavailable("QelGeoFactory::Tass"); }

// Nothing is attached to the law, so this method and GetScaleOption hold no setting between them.
void QelGeoFactory::SetScaleOption(QelLaw* law, int fPower, int xPower, int reviewLevel) {
  QelUnavailable("QelGeoFactory::SetScaleOption", law, fPower, xPower, reviewLevel);
}

// The three int references could carry results out, but the body assigns none of them: variables
// that held 1, 2 and 3 are passed on with these values.
int QelGeoFactory::GetScaleOption(QelLaw* law, int& fPower, int& xPower, int& reviewLevel) const {
  QelUnavailable("QelGeoFactory::GetScaleOption", law, fPower, xPower, reviewLevel);
}

// The query isn't carried on to other objects from here, and the body adds nothing to the manager.
void QelGeoFactory::PropagateQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) {
  QelUnavailable("QelGeoFactory::PropagateQuery", from, manager);
}

// The pointer isn't stored, so this body makes no demand on how long the key lives.
void QelGeoFactory::AddKernelAttributeKey(const QelKvoAttrId* key) {
  QelUnavailable("QelGeoFactory::AddKernelAttributeKey", key);
}

// There is no list to search. Removing a key that was not added, or the same one twice, takes the
// path of a first removal.
void QelGeoFactory::RemoveKernelAttributeKey(const QelKvoAttrId* key) {
  QelUnavailable("QelGeoFactory::RemoveKernelAttributeKey", key);
}

// A loop over the keys needs this count before it asks GetKernelAttributeKey for one, so it stops
// here. No 0 is returned that would make the loop an empty one.
int QelGeoFactory::GetNbKernelAttributeKeys() const {
  QelUnavailable("QelGeoFactory::GetNbKernelAttributeKeys");
}

// The index isn't compared with the count; 0 is treated like an index beyond the end.
const QelKvoAttrId* QelGeoFactory::GetKernelAttributeKey(int i) const {
  QelUnavailable("QelGeoFactory::GetKernelAttributeKey", i);
}

// As with the other creation methods, nothing is returned to show that no object was made. A test
// of the result for null doesn't cover this case.
QelBody* QelGeoFactory::CreateBody() { QelUnavailable("QelGeoFactory::CreateBody"); }

QelGeoMeshFactory* QelGeoFactory::GetGeoMeshFactory() const {
  QelUnavailable("QelGeoFactory::GetGeoMeshFactory");
}

// The flag makes no difference: false doesn't turn the end of the call into a null result.
QelGeoPolyFactory* QelGeoFactory::GetGeoPolyFactory(bool create) const {
  QelUnavailable("QelGeoFactory::GetGeoPolyFactory", create);
}

// The coordinates aren't checked against the model size, so infinite values are passed on like
// ordinary ones.
QelCartesianPoint* QelGeoFactory::CreateCartesianPoint(double x, double y, double z) {
  QelUnavailable("QelGeoFactory::CreateCartesianPoint", x, y, z);
}

// The parameter comes before the curve that it belongs to, as it does before the surface in
// CreatePointOnSurface. It isn't compared with the curve's limits.
QelPointOnCurve* QelGeoFactory::CreatePointOnCurve(const QelCrvParam& param, QelCurve* curve) {
  QelUnavailable("QelGeoFactory::CreatePointOnCurve", param, curve);
}

QelPointOnSurface* QelGeoFactory::CreatePointOnSurface(const QelSurParam& param, QelSurface* surface) {
  QelUnavailable("QelGeoFactory::CreatePointOnSurface", param, surface);
}

// The count isn't used to walk the arrays: with n = 2, no element of curves or params is read. The
// edge curve is a separate argument behind them and isn't included in n by this body.
QelPointOnEdgeCurve* QelGeoFactory::CreatePointOnEdgeCurve(int n, QelCurve** curves, QelCrvParam* params,
                                                           QelCurve* edgeCurve) {
  QelUnavailable("QelGeoFactory::CreatePointOnEdgeCurve", n, curves, params, edgeCurve);
}

QelMacroPoint* QelGeoFactory::CreateMacroPoint() { QelUnavailable("QelGeoFactory::CreateMacroPoint"); }

// The type of the second argument selects the overload: a point here, a direction in the next. Two
// equal points, which fix no direction, aren't singled out.
QelLine* QelGeoFactory::CreateLine(const QelMathPoint& first, const QelMathPoint& second) {
  QelUnavailable("QelGeoFactory::CreateLine", first, second);
}

QelLine* QelGeoFactory::CreateLine(const QelMathPoint& origin, const QelMathDirection& direction) {
  QelUnavailable("QelGeoFactory::CreateLine", origin, direction);
}

// The radius comes before the plane, the angles behind it. A radius of 0 or an end angle below the
// start angle meets no test here.
QelCircle* QelGeoFactory::CreateCircle(double radius, const QelMathPlane& plane, double startAngle,
                                       double endAngle) {
  QelUnavailable("QelGeoFactory::CreateCircle", radius, plane, startAngle, endAngle);
}

// The two axes aren't compared, so 2 and 5 are passed on in this order and not swapped.
QelEllipse* QelGeoFactory::CreateEllipse(double major, double minor, const QelMathPlane& plane,
                                         double startAngle, double endAngle) {
  QelUnavailable("QelGeoFactory::CreateEllipse", major, minor, plane, startAngle, endAngle);
}

// No radius is among the arguments. What can give it is the distance of the start point from the
// axis: 5 for an axis along z through the origin and a start at (3, 4, 0). It isn't computed here.
QelHelix* QelGeoFactory::CreateHelix(const QelMathLine& axis, const QelMathPoint& start, double startAngle,
                                     double endAngle, double pitch, int orientation, double radiusEvolution) {
  QelUnavailable("QelGeoFactory::CreateHelix", axis, start, startAngle, endAngle, pitch, orientation,
                 radiusEvolution);
}

// The weights are a pointer, which can be null by its type, and isRational isn't compared with it.
QelNurbsCurve* QelGeoFactory::CreateNurbsCurve(const QelKnotVector& knots, int isRational,
                                               const QelMathSetOfPoints& points, const double* weights,
                                               QelParameterizationOption option, int check) {
  QelUnavailable("QelGeoFactory::CreateNurbsCurve", knots, isRational, points, weights, option, check);
}

// This overload takes its parameters as a point set and puts them first. The next two take them as
// a plain array of doubles and put it last.
QelSplineCurve* QelGeoFactory::CreateSplineCurve(const QelMathSetOfPointsND* params,
                                                 const QelMathSetOfPointsND* points,
                                                 const QelMathSetOfPointsND* d1,
                                                 const QelMathSetOfPointsND* d2, int ix, int iy, int iz) {
  QelUnavailable("QelGeoFactory::CreateSplineCurve", params, points, d1, d2, ix, iy, iz);
}

// No length comes with params. The body doesn't read the array, nor does it check it against the
// number of points.
QelSplineCurve* QelGeoFactory::CreateSplineCurve(const QelMathSetOfPointsNDWithVectors* points,
                                                 const double* params) {
  QelUnavailable("QelGeoFactory::CreateSplineCurve", points, params);
}

// Unlike the first overload, this one has no sets for derivatives; the three indices still stand
// in the order x, y, z.
QelSplineCurve* QelGeoFactory::CreateSplineCurve(const QelMathSetOfPointsND* points, int ix, int iy, int iz,
                                                 const double* params) {
  QelUnavailable("QelGeoFactory::CreateSplineCurve", points, ix, iy, iz, params);
}

// Whoever makes the data holds its first reference, and giving it to a creation method hands that
// over. This body itself neither adds nor releases one.
QelIForeignCurve* QelGeoFactory::CreateForeignCurve(QelForeignCurveData* data) {
  QelUnavailable("QelGeoFactory::CreateForeignCurve", data);
}

// QelForeignSurfaceData::ExtractIsoParametricCurve ends in a call of this method. If that call
// lands here, the extraction doesn't give a curve, nor the null that it returns for a wrong
// direction.
QelPLine* QelGeoFactory::CreatePLine(const QelSurParam& start, const QelSurParam& end, QelSurface* support) {
  QelUnavailable("QelGeoFactory::CreatePLine", start, end, support);
}

// The centre is a QelSurParam, a place in the parameter plane of the support and not a point in
// space.
QelPCircle* QelGeoFactory::CreatePCircle(double radius, const QelSurParam& center, double startAngle,
                                         double endAngle, QelSurface* support) {
  QelUnavailable("QelGeoFactory::CreatePCircle", radius, center, startAngle, endAngle, support);
}

// The offset angle stands before the centre, apart from the start and end angles. All three are
// plain doubles, so a mix-up compiles.
QelPEllipse* QelGeoFactory::CreatePEllipse(double major, double minor, double offsetAngle,
                                           const QelSurParam& center, double startAngle, double endAngle,
                                           QelSurface* support) {
  QelUnavailable("QelGeoFactory::CreatePEllipse", major, minor, offsetAngle, center, startAngle, endAngle,
                 support);
}

// The limits are a bare pointer without a count. The body doesn't read through it, so null isn't
// dereferenced here.
QelPParabola* QelGeoFactory::CreatePParabola(const QelMathAxis2D& axis, double focal, const double* limits,
                                             QelSurface* support) {
  QelUnavailable("QelGeoFactory::CreatePParabola", axis, focal, limits, support);
}

// The doubles a and b are neighbours of one type: a swapped pair compiles and is passed on
// swapped.
QelPHyperbola* QelGeoFactory::CreatePHyperbola(const QelMathAxis2D& axis, double a, double b,
                                               const double* limits, QelSurface* support) {
  QelUnavailable("QelGeoFactory::CreatePHyperbola", axis, a, b, limits, support);
}

// The knot vector is a reference to non-const, whereas CreateNurbsCurve takes a const one. A
// constant or temporary vector can't be given here, although this body changes nothing in it.
QelPNurbs* QelGeoFactory::CreatePNurbs(QelKnotVector& knots, int isRational, const double* uv,
                                       const double* weights, QelSurface* support,
                                       QelParameterizationOption option, int check) {
  QelUnavailable("QelGeoFactory::CreatePNurbs", knots, isRational, uv, weights, support, option, check);
}

// Two indices, iu and iv, take the place of the three that the spline in space has, and the
// support follows them.
QelPSpline* QelGeoFactory::CreatePSpline(const QelMathSetOfPointsND* params,
                                         const QelMathSetOfPointsND* points, const QelMathSetOfPointsND* d1,
                                         const QelMathSetOfPointsND* d2, int iu, int iv,
                                         QelSurface* support) {
  QelUnavailable("QelGeoFactory::CreatePSpline", params, points, d1, d2, iu, iv, support);
}

// The parameters aren't last as in CreateSplineCurve, since the support comes behind them.
QelPSpline* QelGeoFactory::CreatePSpline(const QelMathSetOfPointsNDWithVectors* points, const double* params,
                                         QelSurface* support) {
  QelUnavailable("QelGeoFactory::CreatePSpline", points, params, support);
}

// The support comes first here; the other methods for p-curves place it behind their geometry. It
// isn't compared with the surface of the reference curve.
QelTrimmedPCurve* QelGeoFactory::CreateTrimmedPCurve(QelSurface* support, QelPCurve* reference,
                                                     const QelCrvLimits& limits) {
  QelUnavailable("QelGeoFactory::CreateTrimmedPCurve", support, reference, limits);
}

// Foreign p-curve data doesn't know its surface, so the support has to be given beside it. The
// first reference to the data goes over as in CreateForeignCurve.
QelIForeignPCurve* QelGeoFactory::CreateForeignPCurve(QelForeignPCurveData* data, QelSurface* support) {
  QelUnavailable("QelGeoFactory::CreateForeignPCurve", data, support);
}

// Nothing tests that the range from start to end lies within the maximal one: 0 to 5 inside 0 to 3
// is passed on just as 0 to 3 inside 0 to 5.
QelPCurveEquation* QelGeoFactory::CreatePCurveEquation(const QelMathFunctionX* u, const QelMathFunctionX* v,
                                                       double start, double end, double maxStart,
                                                       double maxEnd, QelSurface* support) {
  QelUnavailable("QelGeoFactory::CreatePCurveEquation", u, v, start, end, maxStart, maxEnd, support);
}

QelIntCurve* QelGeoFactory::CreateIntCurve(QelPCurve* first, QelPCurve* second) {
  QelUnavailable("QelGeoFactory::CreateIntCurve", first, second);
}

// An array parameter is really a pointer to its first element, so the length is lost and n is the
// only count that goes along.
QelIntCurve* QelGeoFactory::CreateIntCurve(int n, QelMapX* maps[], double gap) {
  QelUnavailable("QelGeoFactory::CreateIntCurve", n, maps, gap);
}

// The three lists aren't compared in length: two curves with limits for only one of them are
// passed on as they are.
QelSimCurve* QelGeoFactory::CreateSimCurve(const QelListPtrQelCurve& curves,
                                           const QelListPtrQelCrvLimits& limits,
                                           const QelRawCollint& orientations, double gap) {
  QelUnavailable("QelGeoFactory::CreateSimCurve", curves, limits, orientations, gap);
}

// The parameters are the same as for the overloads of CreateIntCurve and CreateMergedCurve that
// take maps. Only the name tells the three apart in what QelUnavailable receives, so it has to
// match the method.
QelSimCurve* QelGeoFactory::CreateSimCurve(int n, QelMapX* maps[], double gap) {
  QelUnavailable("QelGeoFactory::CreateSimCurve", n, maps, gap);
}

QelMergedCurve* QelGeoFactory::CreateMergedCurve(int n, QelMapX* maps[], double gap) {
  QelUnavailable("QelGeoFactory::CreateMergedCurve", n, maps, gap);
}

// Each curve is followed directly by its own limits. The next overload keeps this order and adds
// the couples and the gap behind it.
QelMergedCurve* QelGeoFactory::CreateMergedCurve(QelCurve* first, const QelCrvLimits& firstLimits,
                                                 QelCurve* second, const QelCrvLimits& secondLimits) {
  QelUnavailable("QelGeoFactory::CreateMergedCurve", first, firstLimits, second, secondLimits);
}

QelMergedCurve* QelGeoFactory::CreateMergedCurve(QelCurve* first, const QelCrvLimits& firstLimits,
                                                 QelCurve* second, const QelCrvLimits& secondLimits,
                                                 const QelMathSetOfPointsND& couples, double gap) {
  QelUnavailable("QelGeoFactory::CreateMergedCurve", first, firstLimits, second, secondLimits, couples, gap);
}

// The two bounds come first and the value last, not in pairs as in CreateLinearLaw.
QelConstantLaw* QelGeoFactory::CreateConstantLaw(double t1, double t2, double value) {
  QelUnavailable("QelGeoFactory::CreateConstantLaw", t1, t2, value);
}

// The arguments are pairs of parameter and value. With 0, 1, 10, 5 a linear law would run from 1
// at 0 to 5 at 10 and give 3 at 5; none of this is worked out here.
QelLinearLaw* QelGeoFactory::CreateLinearLaw(double t1, double v1, double t2, double v2) {
  QelUnavailable("QelGeoFactory::CreateLinearLaw", t1, v1, t2, v2);
}

// Each end is a group of three, with its order behind its parameter and value.
QelSTypeLaw* QelGeoFactory::CreateSTypeLaw(double t1, double v1, int order1, double t2, double v2,
                                           int order2) {
  QelUnavailable("QelGeoFactory::CreateSTypeLaw", t1, v1, order1, t2, v2, order2);
}

// One count stands for two arrays whose lengths can't be seen from the pointers, and neither array
// is read.
QelSplineLaw* QelGeoFactory::CreateSplineLaw(int n, const double* params, const double* values) {
  QelUnavailable("QelGeoFactory::CreateSplineLaw", n, params, values);
}

// The functions are const but the array that holds their pointers isn't. This body replaces no
// entry and takes over no function.
QelCompositeLaw* QelGeoFactory::CreateCompositeLaw(int n, const double* params,
                                                   const QelMathFunctionX** functions) {
  QelUnavailable("QelGeoFactory::CreateCompositeLaw", n, params, functions);
}

// The law is const and serves as input only. The two bounds aren't put in order.
QelCompositeLaw* QelGeoFactory::CreateC2ExtrapolationCompositeLaw(const QelLaw* law, double minValue,
                                                                  double maxValue, int mode) {
  QelUnavailable("QelGeoFactory::CreateC2ExtrapolationCompositeLaw", law, minValue, maxValue, mode);
}

QelPlane* QelGeoFactory::CreatePlane(const QelMathPlane& plane) {
  QelUnavailable("QelGeoFactory::CreatePlane", plane);
}

// Three points on one line fix no plane. There is no test for this, for example with (0, 0, 0),
// (1, 0, 0) and (2, 0, 0).
QelPlane* QelGeoFactory::CreatePlane(const QelMathPoint& origin, const QelMathPoint& second,
                                     const QelMathPoint& third) {
  QelUnavailable("QelGeoFactory::CreatePlane", origin, second, third);
}

// The range along the axis comes before the angles; CreateCone has it the other way round, with
// the angles before the range along the rule.
QelCylinder* QelGeoFactory::CreateCylinder(const QelMathAxis& axis, double radius, double axisStart,
                                           double axisEnd, double startAngle, double endAngle) {
  QelUnavailable("QelGeoFactory::CreateCylinder", axis, radius, axisStart, axisEnd, startAngle, endAngle);
}

QelCone* QelGeoFactory::CreateCone(const QelMathAxis& axis, double startRadius, double coneAngle,
                                   double startAngle, double endAngle, double startRule, double endRule) {
  QelUnavailable("QelGeoFactory::CreateCone", axis, startRadius, coneAngle, startAngle, endAngle, startRule,
                 endRule);
}

// Two pairs of bounds of the same type follow the radius, the mer pair before the par pair. The
// compiler can't notice an exchange.
QelSphere* QelGeoFactory::CreateSphere(const QelMathAxis& axis, double radius, double merStart, double merEnd,
                                       double parStart, double parEnd) {
  QelUnavailable("QelGeoFactory::CreateSphere", axis, radius, merStart, merEnd, parStart, parEnd);
}

// Each radius is followed by its own pair of bounds. The radii aren't compared: 2 and 5, which
// describe a torus that cuts itself, go the same way as 5 and 2.
QelTorus* QelGeoFactory::CreateTorus(const QelMathAxis& axis, double majorRadius, double majorStart,
                                     double majorEnd, double minorRadius, double minorStart,
                                     double minorEnd) {
  QelUnavailable("QelGeoFactory::CreateTorus", axis, majorRadius, majorStart, majorEnd, minorRadius,
                 minorStart, minorEnd);
}

// The knot vector of u comes before that of v. The size of the grid isn't checked against either.
QelNurbsSurface* QelGeoFactory::CreateNurbsSurface(const QelKnotVector& u, const QelKnotVector& v,
                                                   int isRational, const QelMathGridOfPoints& points,
                                                   const double* weights, QelParameterizationOption option,
                                                   int check) {
  QelUnavailable("QelGeoFactory::CreateNurbsSurface", u, v, isRational, points, weights, option, check);
}

QelRevolutionSurface* QelGeoFactory::CreateRevolutionSurface(QelCurve* profile, const QelMathAxis& axis,
                                                             double startAngle, double endAngle) {
  QelUnavailable("QelGeoFactory::CreateRevolutionSurface", profile, axis, startAngle, endAngle);
}

// The limits stand directly behind the profile that they restrict. The overload without them
// differs in nothing else, and CreateTabulatedCylinder has the same pair.
QelRevolutionSurface* QelGeoFactory::CreateRevolutionSurface(QelCurve* profile, const QelCrvLimits& limits,
                                                             const QelMathAxis& axis, double startAngle,
                                                             double endAngle) {
  QelUnavailable("QelGeoFactory::CreateRevolutionSurface", profile, limits, axis, startAngle, endAngle);
}

QelTabulatedCylinder* QelGeoFactory::CreateTabulatedCylinder(QelCurve* profile,
                                                             const QelMathDirection& direction, double start,
                                                             double end) {
  QelUnavailable("QelGeoFactory::CreateTabulatedCylinder", profile, direction, start, end);
}

QelTabulatedCylinder* QelGeoFactory::CreateTabulatedCylinder(QelCurve* profile, const QelCrvLimits& limits,
                                                             const QelMathDirection& direction, double start,
                                                             double end) {
  QelUnavailable("QelGeoFactory::CreateTabulatedCylinder", profile, limits, direction, start, end);
}

// The arguments form two like groups, each a curve followed by its own two numbers.
QelRuledSurface* QelGeoFactory::CreateRuledSurface(const QelCurve* first, double vA, double vStart,
                                                   const QelCurve* second, double vB, double vEnd) {
  QelUnavailable("QelGeoFactory::CreateRuledSurface", first, vA, vStart, second, vB, vEnd);
}

// Limits and stops are pointers where other methods take references, so their types allow null for
// either. They are passed on without being looked at.
QelRuledSurface* QelGeoFactory::CreateRuledSurface(const QelCurve* curve, const QelMathDirection& direction,
                                                   double angle, double vStart, double vEnd,
                                                   const QelCrvLimits* limits,
                                                   const QelListPtrQelCrvParam* stops) {
  QelUnavailable("QelGeoFactory::CreateRuledSurface", curve, direction, angle, vStart, vEnd, limits, stops);
}

// The third argument selects the overload: a surface here, limits in the next. The sign of the
// offset plays no part in either.
QelOffsetSurface* QelGeoFactory::CreateOffsetSurface(double offset, QelSurface* reference,
                                                     QelSurface* offsetGeometry) {
  QelUnavailable("QelGeoFactory::CreateOffsetSurface", offset, reference, offsetGeometry);
}

QelOffsetSurface* QelGeoFactory::CreateOffsetSurface(double offset, QelSurface* reference,
                                                     const QelSurLimits& limits) {
  QelUnavailable("QelGeoFactory::CreateOffsetSurface", offset, reference, limits);
}

// The data's first reference goes over with the call, as for the foreign curves. There is no
// support argument, since a surface stands on its own.
QelIForeignSurface* QelGeoFactory::CreateForeignSurface(QelForeignSurfaceData* data) {
  QelUnavailable("QelGeoFactory::CreateForeignSurface", data);
}

// A bare nullptr fits this overload and the next equally well and doesn't compile; it needs a
// pointer of a definite type.
QelDraftSurface* QelGeoFactory::CreateDraftSurface(QelDraftSurfaceCreationData* data) {
  QelUnavailable("QelGeoFactory::CreateDraftSurface", data);
}

QelDraftSurface* QelGeoFactory::CreateDraftSurface(const QelSurface* surface) {
  QelUnavailable("QelGeoFactory::CreateDraftSurface", surface);
}

// The map is a reference to non-const, so the signature lets points be written into it. This body
// adds none.
QelDraftSurface* QelGeoFactory::CreateDraftSurface(const QelCurve* neutral, const QelMathDirection& direction,
                                                   double angle, double length1, double length2,
                                                   QelMathSetOfPointsND& map, const QelCrvLimits* limits,
                                                   const QelListPtrQelCrvParam* exact) {
  QelUnavailable("QelGeoFactory::CreateDraftSurface", neutral, direction, angle, length1, length2, map,
                 limits, exact);
}

// This is the overload with one radius for the whole fillet. The orientation at the end is a
// reference through which a value could come back, but it isn't assigned here.
QelFilletSurface* QelGeoFactory::CreateFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double radius, QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2,
    QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  QelUnavailable("QelGeoFactory::CreateFilletSurface", params, sections, d1, d2, iTrace1, iTrace2, iCenter,
                 iSectorU, configuration, radius, support1, support2, orientation1, orientation2, contact1,
                 contact2, orientation);
}

// Spine, radius law and mapping law replace the single radius, in the order in which
// QelFilletSurfaceKvoToolData lists the links of variable fillets. One more int follows the
// orientation.
QelFilletSurface* QelGeoFactory::CreateFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* spine, QelLaw* radius, QelLaw* mapping, QelGeometry* support1, QelGeometry* support2,
    int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation,
    int g1) {
  QelUnavailable("QelGeoFactory::CreateFilletSurface", params, sections, d1, d2, iTrace1, iTrace2, iCenter,
                 iSectorU, configuration, spine, radius, mapping, support1, support2, orientation1,
                 orientation2, contact1, contact2, orientation, g1);
}

// The parameter types are those of CreateFilletSurface with a single radius, so only the method
// name says that the number is a chord. The two differ: on a circle of radius 5, a chord of 5
// spans just 60 degrees.
QelFilletSurface* QelGeoFactory::CreateChordalFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double chord, QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2,
    QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  QelUnavailable("QelGeoFactory::CreateChordalFilletSurface", params, sections, d1, d2, iTrace1, iTrace2,
                 iCenter, iSectorU, configuration, chord, support1, support2, orientation1, orientation2,
                 contact1, contact2, orientation);
}

// A law of radii would compile here as well, since the types match those of the variable
// CreateFilletSurface.
QelFilletSurface* QelGeoFactory::CreateChordalFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* spine, QelLaw* chord, QelLaw* mapping, QelGeometry* support1, QelGeometry* support2,
    int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation,
    int flag) {
  QelUnavailable("QelGeoFactory::CreateChordalFilletSurface", params, sections, d1, d2, iTrace1, iTrace2,
                 iCenter, iSectorU, configuration, spine, chord, mapping, support1, support2, orientation1,
                 orientation2, contact1, contact2, orientation, flag);
}

// The two spines and two laws follow the order of the links in QelFilletSurfaceKvoToolData. The
// spines have the same type, so the one of the circles has to be kept in front by care alone.
QelFilletSurface* QelGeoFactory::CreateBiTangentCircleFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* circleSpine, QelCurve* radiusSpine, QelLaw* radius, QelLaw* mapping, QelGeometry* support1,
    QelGeometry* support2, int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2,
    int& orientation) {
  QelUnavailable("QelGeoFactory::CreateBiTangentCircleFilletSurface", params, sections, d1, d2, iTrace1,
                 iTrace2, iCenter, iSectorU, configuration, circleSpine, radiusSpine, radius, mapping,
                 support1, support2, orientation1, orientation2, contact1, contact2, orientation);
}

// The radius is a number here and the spine of the circles is the only link, as the tool data has
// it for QelSweepCircle.
QelFilletSurface* QelGeoFactory::CreateSweepCircleSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double radius, QelCurve* circleSpine, QelGeometry* support1, QelGeometry* support2, int orientation1,
    int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  QelUnavailable("QelGeoFactory::CreateSweepCircleSurface", params, sections, d1, d2, iTrace1, iTrace2,
                 iCenter, iSectorU, configuration, radius, circleSpine, support1, support2, orientation1,
                 orientation2, contact1, contact2, orientation);
}

// There is no radius, chord or law, because a circle that touches three supports has its size
// fixed by them. Supports, orientations and contacts therefore come in threes.
QelFilletSurface* QelGeoFactory::CreateTriTangentFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelGeometry* support1, QelGeometry* support2, QelGeometry* support3, int orientation1, int orientation2,
    int orientation3, QelGeometry* contact1, QelGeometry* contact2, QelGeometry* contact3, int& orientation) {
  QelUnavailable("QelGeoFactory::CreateTriTangentFilletSurface", params, sections, d1, d2, iTrace1, iTrace2,
                 iCenter, iSectorU, configuration, support1, support2, support3, orientation1, orientation2,
                 orientation3, contact1, contact2, contact3, orientation);
}

// A chamfer has no arc, so the indices of centre and sector are absent. The supports have to be
// surfaces, where the fillets accept other geometry, and no orientation comes back.
QelChamferSurface* QelGeoFactory::CreateChamferSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, short planeOnMiddleOfTrack, int toolType,
    double first, double second, QelSurface* surface1, QelSurface* surface2, int orientation1,
    int orientation2, QelGeometry* contact1, QelGeometry* contact2) {
  QelUnavailable("QelGeoFactory::CreateChamferSurface", params, sections, d1, d2, iTrace1, iTrace2,
                 planeOnMiddleOfTrack, toolType, first, second, surface1, surface2, orientation1,
                 orientation2, contact1, contact2);
}

// Degree and count are const references, so literals can be passed too. Neither is checked against
// the arrays, whose lengths the pointers don't tell.
QelBezierCurve* QelGeoFactory::CreateBezierCurve(const int& degree, const int& count, const int* orders,
                                                 const QelMathPoint* points) {
  QelUnavailable("QelGeoFactory::CreateBezierCurve", degree, count, orders, points);
}

// Unlike CreatePParabola, this has no argument for limits. CreateHyperbola differs from
// CreatePHyperbola in the same way.
QelParabola* QelGeoFactory::CreateParabola(const double& focal, const QelMathPlane& plane) {
  QelUnavailable("QelGeoFactory::CreateParabola", focal, plane);
}

QelHyperbola* QelGeoFactory::CreateHyperbola(const double& a, const double& b, const QelMathPlane& plane) {
  QelUnavailable("QelGeoFactory::CreateHyperbola", a, b, plane);
}

// The argument isn't handed back as it is: a caller can't count on getting at least its own
// geometry as the result.
QelGeometry* QelGeoFactory::CreateOrientable(QelGeometry* geometry) {
  QelUnavailable("QelGeoFactory::CreateOrientable", geometry);
}
