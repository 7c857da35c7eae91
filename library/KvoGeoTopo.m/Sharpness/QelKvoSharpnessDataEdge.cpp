/*
 * Holds how sharp an edge is between two bounded objects, answers whether a given pair of them is
 * the one recorded, and prints the record. The base class takes the pair, the angle and the
 * continuity; convexity and the second face's orientation are kept here. The matching reads only
 * the pair and the orientation, never the angle or the convexity.
 */
#include "platform/interfaces/QelKvoSharpnessDataEdge.h"

#include "platform/framework/QelKvoOutput.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/mathematics/QelMathConstants.h"

QelKvoSharpnessDataEdge::QelKvoSharpnessDataEdge(QelKvoObject* edge, QelKvoObject* bounded1,
                                                 QelKvoObject* bounded2, short continuity, short convexity,
                                                 double angle, short secondFaceOrientation)
    : QelKvoSharpnessData(edge, bounded1, bounded2, angle, continuity),
      _convexity(convexity),
      _secondFaceOrientation(secondFaceOrientation) {
  KeepTypes(kEdgeType, QelPCurve::TypeCode);
}

bool QelKvoSharpnessDataEdge::IsEquivalentBoundingContext(const QelKvoObject* bounded1,
                                                          const QelKvoObject* bounded2, bool acceptSingle,
                                                          short orientation) const {
  // The order counts: a record of (A, B) doesn't match (B, A).
  if (bounded1 != GetBoundedKvoObject1()) return false;
  // An orientation of 0, asked for or recorded, fits anything; 1 against -1 is turned, 1 against 0
  // isn't.
  const bool isTurned =
      orientation != 0 && _secondFaceOrientation != 0 && orientation != _secondFaceOrientation;
  if (bounded2 == GetBoundedKvoObject2() && !isTurned) return true;
  // A record (A, none) also answers for (A, A), and here the orientation no longer matters.
  return acceptSingle && !GetBoundedKvoObject2() && (!bounded2 || bounded2 == bounded1);
}

void QelKvoSharpnessDataEdge::Dump(QelKvoOutput& output, bool isFull) const {
  DumpObjects(output, "QelKvoShapnessData :   Edge : ", "                     Curve1 : ",
              "                     Curve2 : ");
  output << "                SecondFace Ori = " << _secondFaceOrientation << "\n";
  output << "                _MinSharpAngle : " << GetMinSharpAngle() * QelRadianToDegree << " deg.\n";
  if (!isFull) return;

  constexpr short kKind = 3, kInverted = 12;
  output << "                _Continuity : ";
  // Both bits must be set, and the kind is in the two lowest: 14 prints the remark and then kind
  // 2, while 6 prints kind 2 alone.
  if ((GetContinuity() & kInverted) == kInverted) output << " (second face has been artificially inverted) ";
  DumpContinuity(output, GetContinuity() & kKind);
  output << "                 _Convexity : ";
  switch (_convexity) {
    case QelSharpnessConcave:
      output << "CONCAVE\n";
      break;
    case QelSharpnessConvexityUnknown:
      output << "UNKNOWN\n";
      break;
    case QelSharpnessConvex:
      output << "CONVEX\n";
      break;
    default:
      output << _convexity << kError << "\n";
  }
  if (!output.IsDedicatedToPersistentData()) DumpLinks(output);
}
