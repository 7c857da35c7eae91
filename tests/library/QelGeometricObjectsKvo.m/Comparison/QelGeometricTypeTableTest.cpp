/*
 * Checks that the name of a geometry class leads to the numeric code of its type. One test builds
 * the implementation names from the interfaces themselves and asks the table directly, so names
 * and codes are not written out a second time. The other sends texts with codes written by hand
 * through the debug services, which covers base classes, names without the usual ending, a name
 * inside a longer text and names without a code. The answer for no code is 0, and a null name
 * gives the same answer but is also reported.
 */
#include "library/QelGeometricObjectsKvo.m/Comparison/QelGeometricTypeTable.h"

#include <gtest/gtest.h>

#include <string>

#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "platform/framework/QelReport.h"
#include "platform/framework/QelTestReports.h"
#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelChamferSurface.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelCircularSweep.h"
#include "platform/interfaces/QelCompositeLaw.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelConic.h"
#include "platform/interfaces/QelConstantLaw.h"
#include "platform/interfaces/QelContactCurve.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelDirectionalSurface.h"
#include "platform/interfaces/QelDraftSurface.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelElementarySurface.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelFilletSurface.h"
#include "platform/interfaces/QelGenericFillet.h"
#include "platform/interfaces/QelGenericRuledSurface.h"
#include "platform/interfaces/QelGeometry.h"
#include "platform/interfaces/QelHelix.h"
#include "platform/interfaces/QelIForeignCurve.h"
#include "platform/interfaces/QelIForeignPCurve.h"
#include "platform/interfaces/QelIForeignSurface.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelLinearLaw.h"
#include "platform/interfaces/QelLinearTransfoSurface.h"
#include "platform/interfaces/QelMacroPoint.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelNonLinearTransfoPCurve.h"
#include "platform/interfaces/QelNonLinearTransfoSurface.h"
#include "platform/interfaces/QelNurbsCurve.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/interfaces/QelOffsetSurface.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPCurveEquation.h"
#include "platform/interfaces/QelPEllipse.h"
#include "platform/interfaces/QelPHyperbola.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPNurbs.h"
#include "platform/interfaces/QelPParabola.h"
#include "platform/interfaces/QelPSpline.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPoint.h"
#include "platform/interfaces/QelPointOnCurve.h"
#include "platform/interfaces/QelPointOnEdgeCurve.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/interfaces/QelProcCurve.h"
#include "platform/interfaces/QelProcOffsetSurface.h"
#include "platform/interfaces/QelProcSurface.h"
#include "platform/interfaces/QelRevolutionSurface.h"
#include "platform/interfaces/QelRuledSurface.h"
#include "platform/interfaces/QelSTypeLaw.h"
#include "platform/interfaces/QelSimCurve.h"
#include "platform/interfaces/QelSpecSurface.h"
#include "platform/interfaces/QelSphere.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/interfaces/QelSplineLaw.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/interfaces/QelSweepSegmentSurface.h"
#include "platform/interfaces/QelSweepSurface.h"
#include "platform/interfaces/QelTabulatedCylinder.h"
#include "platform/interfaces/QelTorus.h"
#include "platform/interfaces/QelTrimmedPCurve.h"

namespace {

// The name of the implementation class gives the code of its interface.
template <class... I>
void ExpectCodesOf() {
  // Joins the interface name and the ending Kvo, so QelCircle is looked up as QelCircleKvo and
  // must give QelCircle::TypeCode. The joined string lives until the lookup has returned. The fold
  // below calls this once for each type, from left to right, and a failure names its interface and
  // doesn't stop the rest.
  const auto expect = [](const std::string& interfaceName, QelGeometricType code) {
    EXPECT_EQ(QelGeometricTypeOfName((interfaceName + "Kvo").c_str()), code) << interfaceName;
  };
  (expect(I::kName, I::TypeCode), ...);
}

TEST(GeometricTypeTable, ImplementationClasses) {
  // A class is checked here only if it is listed, so a new implementation class needs its entry
  // both in the table and in this list. Classes that don't follow the rule of interface name plus
  // Kvo belong in the test below.
  ExpectCodesOf<QelCartesianPoint, QelMacroPoint, QelPointOnCurve, QelPointOnEdgeCurve, QelPointOnSurface,
                QelCircle, QelEllipse, QelHelix, QelLine, QelNurbsCurve, QelProcCurve, QelSplineCurve,
                QelPCircle, QelPCurveEquation, QelPEllipse, QelPHyperbola, QelPLine, QelPNurbs, QelPParabola,
                QelPSpline, QelNonLinearTransfoPCurve, QelTrimmedPCurve, QelContactCurve, QelIntCurve,
                QelMergedCurve, QelSimCurve, QelCompositeLaw, QelConstantLaw, QelLinearLaw, QelSTypeLaw,
                QelSplineLaw, QelChamferSurface, QelCircularSweep, QelCone, QelCylinder,
                QelDirectionalSurface, QelDraftSurface, QelFilletSurface, QelGenericFillet,
                QelGenericRuledSurface, QelLinearTransfoSurface, QelNonLinearTransfoSurface, QelNurbsSurface,
                QelOffsetSurface, QelPlane, QelProcOffsetSurface, QelProcSurface, QelRevolutionSurface,
                QelRuledSurface, QelSpecSurface, QelSphere, QelSweepSegmentSurface, QelSweepSurface,
                QelTabulatedCylinder, QelTorus>();
}

TEST(GeometricTypeTable, OtherTexts) {
  // The codes are written out because these texts don't all follow from an interface.
  // QelForeignCurveKvo has no code, while the interface name QelIForeignCurve has one without any
  // ending. In the text with words around QelLawKvo the name must be found in the middle, so the
  // whole text need not match.
  const struct {
    const char* text;
    QelGeometricType code;
  } cases[] = {
      {"QelForeignCurveKvo", 0},          {"QelForeignPCurveKvo", 0},   {"QelForeignSurfaceKvo", 0},
      {"QelIForeignCurve", 0x3900003},    {"QelGeometryKvo", 1},        {"QelPointKvo", 0x4000002},
      {"QelEdgeCurveRefKvo", 0x3400003},  {"QelEdgeDomain", 0x8110004}, {"QelVertexInFace", 0x8102005},
      {"one QelLawKvo here", 0x10000001}, {"QelUnknownGeometry", 0},    {"", 0},
  };
  // Comes before the first use of Services, through which the loop below asks for its codes.
  QelKvoDebugImpl_INIT();
  // Goes through the debug services and not straight to the table, so the path by which they pass
  // a text on is covered too.
  for (const auto& c : cases)
    EXPECT_EQ(QelKvoDebug::Services()._GetQelGeometricType(c.text), c.code) << c.text;

  // Made after the loop and just before the null name, so that the single report expected below
  // belongs to that call.
  const QelTestReports reports;
  // Null gives 0 just as an unknown name does; the report is what tells the two apart.
  EXPECT_EQ(QelGeometricTypeOfName(nullptr), 0u);
  EXPECT_EQ(reports.GetCount(), 1);
}

}  // namespace
