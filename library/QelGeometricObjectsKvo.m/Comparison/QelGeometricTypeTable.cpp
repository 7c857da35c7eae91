#include "library/QelGeometricObjectsKvo.m/Comparison/QelGeometricTypeTable.h"

#include <algorithm>
#include <iterator>
#include <string_view>

#include "platform/framework/QelReport.h"

namespace {

struct NamedType {
  std::string_view name;
  QelGeometricType type;
};

// The first name found in a text decides, so each stands before those that it contains. Classes that other
// libraries implement have their codes here too.
constexpr NamedType kTypes[] = {
    {"QelGeometry", 0x1},
    {"QelCloudOfPoints", 0x2000002},
    {"QelCurve", 0x3000002},
    {"QelPointOnCurve", 0x4300003},
    {"QelPointOnEdgeCurve", 0x4310004},
    {"QelPointOnSurface", 0x4400003},
    {"QelPoint", 0x4000002},
    {"QelSurface", 0x6000002},
    {"QelUserGeometry", 0x7000002},
    {"QelTopology", 0x8000002},
    {"QelBoundedCurve", 0x3200003},
    {"QelBSplineCurve", 0x3210004},
    {"QelConic", 0x3300003},
    {"QelCircle", 0x3310004},
    {"QelEllipse", 0x3320004},
    {"QelHyperbola", 0x3330004},
    {"QelParabola", 0x3340004},
    {"QelEdgeCurve", 0x3400003},
    {"QelIntCurve", 0x3410004},
    {"QelMergedCurve", 0x3420004},
    {"QelSimCurve", 0x3430004},
    {"QelContactCurve", 0x3440004},
    {"QelLinearTransfoSurface", 0x6120004},
    {"QelLinearLaw", 0x13000002},
    {"QelLine", 0x3500003},
    {"QelNurbsCurve", 0x3600003},
    {"QelPCurveEquation", 0x3720004},
    {"QelPCurve", 0x3700003},
    {"QelPCircle", 0x3710004},
    {"QelPEllipse", 0x3730004},
    {"QelPParabola", 0x3780004},
    {"QelPHyperbola", 0x3790004},
    {"QelPLine", 0x3740004},
    {"QelPNurbs", 0x3750004},
    {"QelIForeignPCurve", 0x3760004},
    {"QelPSpline", 0x3770004},
    {"QelNonLinearTransfoPCurve", 0x37A0004},
    {"QelTrimmedPCurve", 0x37B0004},
    {"QelSplineCurve", 0x3800003},
    {"QelIForeignCurve", 0x3900003},
    {"QelProcCurve", 0x3A00003},
    {"QelHelix", 0x3B00003},
    {"QelCartesianPoint", 0x4100003},
    {"QelMacroPoint", 0x4200003},
    {"QelChamferSurface", 0x6010004},
    {"QelBoundedSurface", 0x6020004},
    {"QelBSplineSurface", 0x6021005},
    {"QelCircularSweep", 0x6030004},
    {"QelDraftSurface", 0x6040004},
    {"QelElementarySurface", 0x6050004},
    {"QelCylinder", 0x6051005},
    {"QelSphere", 0x6052005},
    {"QelCone", 0x6053005},
    {"QelTorus", 0x6054005},
    {"QelFilletSurface", 0x6060004},
    {"QelNurbsSurface", 0x6070004},
    {"QelOffsetSurface", 0x6080004},
    {"QelPlane", 0x6090004},
    {"QelRevolutionSurface", 0x60A0004},
    {"QelRuledSurface", 0x60B0004},
    {"QelSweepSurface", 0x60C0004},
    {"QelTabulatedCylinder", 0x60D0004},
    {"QelProcOffsetSurface", 0x60E0004},
    {"QelGenericFillet", 0x60F0004},
    {"QelGenericRuledSurface", 0x6100004},
    {"QelNonLinearTransfoSurface", 0x6110004},
    {"QelDirectionalSurface", 0x6130004},
    {"QelIForeignSurface", 0x6140004},
    {"QelSweepSegmentSurface", 0x6150004},
    {"QelSpecSurface", 0x6160004},
    {"QelProcSurface", 0x6170004},
    {"QelTopObject", 0x8000003},
    {"QelDomain", 0x8100003},
    {"QelBody", 0x8000004},
    {"QelCell", 0x8010004},
    {"QelVertexDomain", 0x8100004},
    {"QelVertexInFace", 0x8102005},
    {"QelVertexInVolume", 0x8103005},
    {"QelVertex", 0x8010005},
    {"QelEdgeDomain", 0x8110004},
    {"QelEdge", 0x8011005},
    {"QelFace", 0x8012005},
    {"QelVolume", 0x8013005},
    {"QelLoop", 0x8112005},
    {"QelWire", 0x8113005},
    {"QelLump", 0x8133005},
    {"QelShell", 0x8123005},
    {"QelSetOfPoints", 0x2100003},
    {"QelClay", 0xB000002},
    {"QelCloud", 0xB100003},
    {"QelScan", 0xB200003},
    {"QelTessClay", 0xC000002},
    {"QelTessCloud", 0xC100003},
    {"QelTessScan", 0xC200003},
    {"QelCldGenEntity", 0xD000002},
    {"QelCldBody", 0xD100003},
    {"QelCldCell", 0xD200003},
    {"QelCldUniCell", 0xD210004},
    {"QelCldCloud", 0xD211005},
    {"QelCldScanOnPolygon", 0xD212106},
    {"QelCldScan", 0xD212005},
    {"QelCldGrid", 0xD213005},
    {"QelCldPolygon", 0xD214005},
    {"QelCldVectors", 0xD215005},
    {"QelCldMultiCell", 0xD220004},
    {"QelCldSetOfScans", 0xD222005},
    {"QelCldSetOfGrids", 0xD223005},
    {"QelCldSubPolygon", 0xD214106},
    {"QelCldSetOfPointsF", 0xE100003},
    {"QelCldSetOfPointsD", 0xE200003},
    {"QelCldSetOfPoints", 0xE000002},
    {"QelLaw", 0x10000001},
    {"QelCompositeLaw", 0x11000002},
    {"QelConstantLaw", 0x12000002},
    {"QelSTypeLaw", 0x14000002},
    {"QelSplineLaw", 0x15000002},
    {"QelGeoFactory", 0x20000001},
    {"QelSubdivMeshGeo", 0xF200003},
    {"QelSubdivMesh", 0xF100003},
    {"QelSubdivCellSurface", 0x6180004},
    {"QelSubdivGridSurface", 0x6190004},
};

constexpr bool IsFoundFirst(const NamedType& entry) {
  return std::none_of(std::begin(kTypes), &entry, [&](const NamedType& earlier) {
    return entry.name.find(earlier.name) != std::string_view::npos;
  });
}
static_assert(std::all_of(std::begin(kTypes), std::end(kTypes), IsFoundFirst), "a name hides a later one");

}  // namespace

QelGeometricType QelGeometricTypeOfName(const char* name) {
  if (!name) {
    QelKvonull();
    return 0;
  }
  const std::string_view text(name);
  for (const NamedType& entry : kTypes) {
    if (text.find(entry.name) != std::string_view::npos) return entry.type;
  }
  return 0;
}
