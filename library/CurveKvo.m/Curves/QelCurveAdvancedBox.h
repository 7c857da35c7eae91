#pragma once

class QelCrvLimits;
class QelCurveBaseKvo;
class QelMathOBB;
class QelMathOBBCloud;

// The oriented box of a piece of a curve, along its chord and towards its middle; along the axes of the given
// box when these are forced. 0; -1 when the curve has no equations.
int QelComputeOrientedBox(const QelCurveBaseKvo& curve, const QelCrvLimits& limits, QelMathOBB& box);

// One oriented box for each arc of the piece.
int QelComputeBoxCloud(const QelCurveBaseKvo& curve, const QelCrvLimits& limits, QelMathOBBCloud& cloud);
