#include <gtest/gtest.h>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "library/QelClassTest.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelSimCurve.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelSurParam.h"

namespace {

TEST(QelEdgeCurveServicesTest, IntersectionsAreCurves) {
  QelCheckCurves([](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
    QelPCurve* curves[2];
    for (QelPCurve*& curve : curves) {
      curve = factory.CreatePCircle(size / 2, QelSurParam(size / 3, 0, nullptr), 0.3, 4,
                                    factory.CreatePlane(plane));
    }
    return factory.CreateIntCurve(curves[0], curves[1]);
  });
}

TEST(QelEdgeCurveServicesTest, SimilarCurvesAreCurves) {
  QelCheckCurves([](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
    QelCurve* const circle = factory.CreateCircle(size / 2, plane, 0.3, 4);
    QelCurve* const drawn =
        factory.CreatePCircle(size / 2, QelSurParam(0, 0, nullptr), 0.3, 4, factory.CreatePlane(plane));
    QelListPtrQelCurve curves;
    QelListPtrQelCrvLimits limits;
    QelRawCollint orientations;
    QelCrvLimits ranges[] = {drawn->GetLimits(), circle->GetLimits()};
    for (QelCurve* const curve : {drawn, circle}) curves.Append(curve);
    for (QelCrvLimits& range : ranges) limits.Append(&range);
    for (int i = 0; i < 2; ++i) orientations.Append(1);
    return factory.CreateSimCurve(curves, limits, orientations, 0);
  });
}

TEST(QelEdgeCurveServicesTest, MergedEdgesAreCurves) {
  QelCheckCurves([](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
    QelPLine* lines[3];
    for (QelPLine*& line : lines)
      line = factory.CreatePLine(QelSurParam(0, 0, nullptr), QelSurParam(size, size / 2, nullptr),
                                 factory.CreatePlane(plane));
    QelCurve* const inner = factory.CreateIntCurve(lines[0], lines[1]);
    return factory.CreateMergedCurve(inner, inner->GetLimits(), lines[2], lines[2]->GetLimits());
  });
}

}  // namespace
