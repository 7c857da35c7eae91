/*
 * Holds how sharp the passage between two edges is at their vertex, matches it against a given
 * pair of edges and prints it. All data goes to the base class; what differs from the record of an
 * edge is the matching.
 */
#include "platform/interfaces/QelKvoSharpnessDataVertex.h"

#include "platform/framework/QelKvoOutput.h"
#include "platform/mathematics/QelMathConstants.h"

QelKvoSharpnessDataVertex::QelKvoSharpnessDataVertex(QelKvoObject* vertex, QelKvoObject* edge1,
                                                     QelKvoObject* edge2, short continuity, double angle)
    : QelKvoSharpnessData(vertex, edge1, edge2, angle, continuity) {
  KeepTypes(kVertexType, kEdgeType);
}

bool QelKvoSharpnessDataVertex::IsEquivalentBoundingContext(const QelKvoObject* edge1,
                                                            const QelKvoObject* edge2, bool acceptSingle,
                                                            short) const {
  const QelKvoObject* const own1 = GetBoundedKvoObject1();
  const QelKvoObject* const own2 = GetBoundedKvoObject2();
  // Either order will do, and the orientation parameter is ignored. A record (E, none) matches (E,
  // none) here already, whatever acceptSingle says.
  if ((edge1 == own1 && edge2 == own2) || (edge1 == own2 && edge2 == own1)) return true;
  // Asked for (E, E), a record (E, none) answers only with acceptSingle.
  return acceptSingle && edge1 == edge2 && edge1 == own1 && !own2;
}

void QelKvoSharpnessDataVertex::Dump(QelKvoOutput& output, bool isFull) const {
  DumpObjects(output, "QelKvoShapnessData : Vertex : ", "                      Edge1 : ",
              "                      Edge2 : ");
  output << "             _MinSharpAngle : " << GetMinSharpAngle() * QelRadianToDegree << " deg.\n";
  if (!isFull) return;
  output << "                _Continuity : ";
  DumpContinuity(output, GetContinuity());
  DumpLinks(output);
}
