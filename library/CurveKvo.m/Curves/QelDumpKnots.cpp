/*
 * Writes the knot section of a text dump: degree and flags, the range of arc numbers, then a line
 * for each knot.
 */
#include "library/CurveKvo.m/Curves/QelDumpKnots.h"

#include "platform/framework/QelKvoOutput.h"
#include "platform/objects/QelKnotVector.h"

void QelDumpKnots(QelKvoOutput& output, const QelKnotVector& knots, const char* gap) {
  // With 3 arcs and an index offset of 1, the arcs are ranked from 0 to 2.
  const int arcs = knots.GetNumberOfArcs(), offset = knots.GetIndexOffset();
  output << "        Degree           = " << knots.GetDegree() << "\n"
         << "        IsPeriodic       = " << (knots.IsPeriodic() ? 1 : 0) << "\n"
         << "        IsUniform        = " << (knots.IsUniform() ? 1 : 0) << "\n"
         << " Knot Vector defines " << arcs << " Arc(s)  ranked from " << 1 - offset << "  to  "
         << arcs - offset << "\n";
  // There is one knot more than arcs. The array counts from 0, the multiplicities from 1.
  for (int i = 0; i <= arcs; ++i)
    output << " Knot:  " << i + 1 << " Value= " << knots.GetKnots()[i] << gap
           << "Mult=  " << knots.GetKnotMultiplicity(i + 1) << "\n";
}
