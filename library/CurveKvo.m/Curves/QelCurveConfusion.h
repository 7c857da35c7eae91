#pragma once

class QelCurveBaseKvo;
class QelMathTransformation;
class QelMathTransformation1D;

// Whether the transformation maps one curve onto the other, over their greatest limits. The map, which can be
// null, takes a parameter of the first to that of its image on the second.
bool QelAreCurvesConfused(const QelCurveBaseKvo& first, const QelMathTransformation& transformation,
                          const QelCurveBaseKvo& second, QelMathTransformation1D* map);

// The same for a curve and itself. It must be able to find the parameters of points.
bool QelIsCurveInvariant(const QelCurveBaseKvo& curve, const QelMathTransformation& transformation,
                         QelMathTransformation1D* map);
