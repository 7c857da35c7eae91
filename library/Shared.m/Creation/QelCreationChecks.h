#pragma once

#include <initializer_list>

class QelCrvLimits;
class QelCurve;
class QelEdgeCurve;
class QelGeometry;
class QelKnotVector;
class QelMapX;
class QelMathAxis;
class QelMathAxis2D;
class QelMathBox2D;
class QelMathGridOfPoints;
class QelMathLine;
class QelMathPlane;
class QelMathPoint;
class QelMathSetOfPoints;
class QelMathSetOfPointsND;
class QelMathSetOfPointsNDWithVectors;
class QelMathTransformation;
class QelMathVector;
class QelParamTurn;
class QelSurLimits;
class QelSurParam;

// What classes ask of the values that they are given. Each check throws an error that names the value at
// fault. A class's set-up and its setters call them before anything has changed; nobody else needs to, since
// creation and the interface go through them.
//
// Numbers that are not finite are input error QelErrorNotAbove everywhere.

void QelCheckPointer(const void* pointer, const char* name);   // QelErrorNoObject
void QelCheckCount(int count, int minimum, const char* name);  // QelErrorTooFew, with the minimum
void QelCheckComponents(int count, const char* name);          // at least one; QelErrorTooFew, with 0

void QelCheckNumber(double value, const char* name);
void QelCheckNumbers(int count, const double* values, const char* name);
void QelCheckPositive(double value, const char* name);  // QelErrorNotAbove
void QelCheckPoint(const QelMathPoint& point);
// Not zero, and so that its length can be computed.
void QelCheckDirection(const QelMathVector& direction, const char* name);
void QelCheckTransformation(const QelMathTransformation& transformation);
void QelCheckPlane(const QelMathPlane& plane);
// A plane that was made from parallel directions has none (QelErrorNotAbove).
void QelCheckPlaneDirections(const QelMathPlane& plane);
// Its directions span space. They may be left-handed.
void QelCheckAxis(const QelMathAxis& axis);
void QelCheckAxis(const QelMathAxis2D& axis);
void QelCheckParam(const QelSurParam& param);
// Empty limits pass: each class knows what they stand for.
void QelCheckOptionalLimits(const QelCrvLimits& limits);
void QelCheckOptionalLimits(const QelSurLimits& limits);

// Each parameter lies above the one before it (QelErrorNotBelow).
void QelCheckIncreasing(int count, const double* params);
// 1 or -1 (QelErrorNotAbove).
void QelCheckOrientation(int orientation);
// Refuses a start above the end, and cuts more than a turn to one.
void QelCheckAngles(double startAngle, double& endAngle);
// The parameters of the turn that follows from the value are finite and differ.
void QelCheckTurn(const QelParamTurn& turn, const char* name, double value);  // QelErrorNotAbove

void QelCheckCircle(double radius, const QelMathPlane& plane, double startAngle, double& endAngle);
void QelCheckEllipse(double major, double minor, const QelMathPlane& plane, double startAngle,
                     double& endAngle);
// The starting point lies off the axis, by more than the resolution.
void QelCheckHelix(const QelMathLine& axis, const QelMathPoint& start, double startAngle, double endAngle,
                   double pitch, int orientation, double radiusEvolution, double resolution);

// The arcs that an extrapolation added are among those that there are (QelErrorOutOfRange), and it didn't
// lower the degree.
void QelCheckExtrapolation(const QelKnotVector& knots);
// At least as many control points as the knots ask for (QelErrorOutOfRange), and a weight for each when the
// curve is rational.
void QelCheckNurbsCurve(const QelKnotVector& knots, int isRational, const QelMathSetOfPoints& points,
                        const double* weights);
void QelCheckPNurbs(const QelKnotVector& knots, int isRational, const double* uv, const double* weights);
// The weight of one pole of a surface; poles count from 0 and run through v first. At a corner it must not be
// 0: the surface passes through that pole, and would have no point there.
void QelCheckWeight(const QelKnotVector& u, const QelKnotVector& v, int place, double weight);
void QelCheckNurbsSurface(const QelKnotVector& u, const QelKnotVector& v, int isRational,
                          const QelMathGridOfPoints& points, const double* weights);

void QelCheckSet(const QelMathSetOfPointsND* set);
// A set has this many numbers for each point, also one that is to be filled.
void QelCheckDimension(const QelMathSetOfPointsND& set, int dimension);
// Increasing parameters, and sets of finite values, first and second derivatives. Whether there is one of
// each for every parameter, the class checks itself.
void QelCheckSamples(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* values,
                     const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2);
void QelCheckSamples(const QelMathSetOfPointsNDWithVectors* points, const double* params);
// The components from this index on, as many as the width says, lie inside the set's dimension
// (QelErrorIndex).
void QelCheckComponent(int index, int width, const QelMathSetOfPointsND& set);

// The part of a fillet by which its orientation is found: what lies beyond the sections has no say. Empty
// without a box; QelErrorOutOfRange when nothing is left of it.
QelMathBox2D QelCutToSections(const QelMathBox2D* box, const QelMathSetOfPointsND& params);
// Supports and contacts are all there or all missing.
void QelCheckSupports(std::initializer_list<const QelGeometry*> supports,
                      std::initializer_list<const QelGeometry*> contacts);
// Answers the curve's own interface. Another curve is no edge curve (QelErrorWrongKind).
QelEdgeCurve* QelCheckEdgeCurve(QelCurve* curve);
// The maps between the curves of an edge curve, and the largest distance between these.
void QelCheckMaps(int n, const QelMapX* const maps[], double gap);
