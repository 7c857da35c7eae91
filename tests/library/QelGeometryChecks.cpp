/*
 * Provides planes and motions for tests of curves and surfaces, and checks of boxes and of saved
 * copies. The box checks compare a box with samples or a single point. The record check sends the
 * whole factory through saving and loading, finds the copy by its tag, and compares first the
 * dumps and then the geometries.
 */
#include "library/QelGeometryChecks.h"

#include <gtest/gtest.h>

#include <cmath>
#include <memory>
#include <string>

#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometry.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCompareGeometry.h"

// Built on the first call and kept, so the reference stays valid.
const std::vector<QelMathPlane>& QelGetTestPlanes() {
  static const std::vector<QelMathPlane> planes = {
      QelMathPlane(),
      QelMathPlane({12.3, -45.6, 7.8}, QelMathVector(1, 0.3, -0.2), QelMathVector(0.1, 1, 0.7)),
      QelMathPlane({812345.6, -734567.8, 456789.1}, QelMathVector(-0.3, 0.8, 0.5),
                   QelMathVector(0.9, 0.2, -0.4)),
  };
  return planes;
}

std::vector<QelTestMotion> QelGetTestMotions(bool stretches) {
  const QelMathTransformation turn(0.7, QelMathLine(QelMathPoint(3, 1, 2), QelMathVector(1, 2, -1)));
  // Scales by 2.5 and flips x: a length of 2 becomes 5, and the handedness changes.
  const QelMathTransformation mirror(
      QelMath3x3Matrix(QelMathVector(-2.5, 0, 0), QelMathVector(0, 2.5, 0), QelMathVector(0, 0, 2.5)),
      QelMathVector(7, -8, 9));
  // The matrix has the determinant 1.85, so it can be inverted, but it changes angles and is no
  // similitude.
  const QelMathTransformation shear(
      QelMath3x3Matrix(QelMathVector(1, 0.1, 0), QelMathVector(0.75, 1, 0), QelMathVector(0, 0.2, 2)),
      QelMathVector(1, 2, 3));
  std::vector<QelTestMotion> motions = {
      {"turned", turn, false},
      {"turned and mirrored", turn * mirror, false},
      {"turned and mirrored, with growing parameters", turn * mirror, true}};
  if (stretches) motions.push_back({"sheared", shear, false});
  return motions;
}

void QelExpectTight(const QelMathBox& box, const QelMathBox& hull, double size) {
  const auto inner = hull.GetExtremities();
  const auto outer = box.GetExtremities();
  ASSERT_FALSE(box.IsEmpty());
  for (int i = 0; i < 6; i += 2) {
    // One percent of the size, plus a share for rounding that grows with the coordinates: for size
    // 10 near 812345 it is 0.1 + 0.016.
    const double slack = 0.01 * size + 1e-8 * (1 + std::abs(inner[i]) + std::abs(inner[i + 1]));
    // Holding the hull is checked without tolerance; slack applies only to how far the box may
    // reach beyond it.
    EXPECT_LE(outer[i], inner[i]);
    EXPECT_GE(outer[i], inner[i] - slack);
    EXPECT_GE(outer[i + 1], inner[i + 1]);
    EXPECT_LE(outer[i + 1], inner[i + 1] + slack);
  }
}

bool QelHolds(const QelMathOBB& box, const QelMathPoint& point) {
  const QelMathVector place = box.XYZtoUVW(point);
  for (int k = 0; k < 3; ++k) {
    // Written as a negated comparison so that a NaN coordinate counts as outside.
    if (!(std::abs(place[k]) <= box.GetBox().GetHalfLength(k))) return false;
  }
  return true;
}

namespace {

std::string TextOf(const QelGeometry& geometry) {
  QelKvoOutput output(3);
  output.SetDedicatedToPersistentData(1);
  QelDump(&geometry, output);
  return output.GetText();
}

}  // namespace

void QelCheckRecordAndDump(QelGeoFactory& factory, const QelGeometry& geometry) {
  // Closes the copied model at the end of the function, so copy is valid until then.
  const QelFactoryOwner copies(QelDuplicateKvoContainer(&factory));
  auto* const copy = QelCast<QelGeometry>(copies->FindObjectFromTag(geometry.GetTag()));
  ASSERT_NE(copy, nullptr);
  EXPECT_EQ(TextOf(*copy), TextOf(geometry));
  // Without this, two empty dumps would pass as equal.
  EXPECT_NE(TextOf(geometry), "");

  QelSoftwareConfiguration* const configuration = QelCreateSoftwareConfiguration(1);
  QelCompareContext context(configuration, 0);
  configuration->Release();
  context.SetCheckCurrentLimits(1);
  context.SetCheckMaximumLimits(1);
  const std::unique_ptr<QelCompareGeometry> compare(QelCompareGeometry::CreateCompareGeometry(&context));
  compare->SetGeometries(&geometry, copy);
  compare->Run();
  EXPECT_EQ(compare->GetOutcome(), QelCompareSame);
}
