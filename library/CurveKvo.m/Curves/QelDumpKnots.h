#pragma once

class QelKnotVector;
class QelKvoOutput;

// The part of a dump that tells the knots of what goes through points: its properties, its arcs, and each
// knot with its multiplicity. Some dumps have a gap in front of this.
void QelDumpKnots(QelKvoOutput& output, const QelKnotVector& knots, const char* gap = "");
