#pragma once

class QelCurve;
class QelGeometry;
class QelMathSetOfPointsND;

// What a swept segment is made from: samples of the lines that both ends of the segment run along, and the
// objects that they lie on. Owns nothing. Without a support the guide, the contacts and the spine are not
// kept.
//
// Each point holds the coordinates of side 1 from OffsetT1 on, and those of side 2 from OffsetT2 on.
class QelSweepSegmentSurfaceCreationData {
 public:
  const QelMathSetOfPointsND* Parameters = nullptr;
  const QelMathSetOfPointsND* Points = nullptr;
  const QelMathSetOfPointsND* Tangents = nullptr;
  const QelMathSetOfPointsND* SecondDerivatives = nullptr;
  int OffsetT1 = 0;
  int OffsetT2 = 0;
  QelGeometry* Support = nullptr;  // of side 1
  QelGeometry* Guide = nullptr;    // of side 2
  QelGeometry* ContactOnSupport = nullptr;
  QelGeometry* ContactOnGuide = nullptr;
  QelCurve* Spine = nullptr;
};
