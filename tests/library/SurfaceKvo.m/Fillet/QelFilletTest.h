#pragma once

#include <gtest/gtest.h>

#include "library/QelClassTest.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletSections.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletSurfaceKvo.h"
#include "library/SurfaceKvo.m/QelTestSections.h"
#include "platform/interfaces/QelConstantLaw.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelLinearLaw.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelGeoFactoryProtected.h"

// Makes a fillet as the factory does. The shape comes from the sections alone; it is said to touch a floor, a
// wall and, when it needs a third one, another wall, in a line on each.
constexpr int kTestSupports = 3;
inline QelFilletSurface* QelMakeTestFillet(QelGeoFactory& factory, const QelTestSections& s,
                                           const QelFilletSurfaceKvoToolData& tool,
                                           int configuration = QelFilletRegular) {
  QelFilletSurfaceKvo::Sides sides;
  const QelMathVector x(1, 0, 0), directions[kTestSupports] = {{0, 1, 0}, {0, 0, 1}, {0, 1, 2}};
  for (std::size_t k = 0; k < kTestSupports; ++k) {
    QelPlane* const support = factory.CreatePlane(QelMathPlane(QelMathO, x, directions[k]));
    QelGeometry* const contact =
        factory.CreatePLine(support->CreateParam(0, 0), support->CreateParam(100, 0), support);
    if (k < 2 || tool.GetType() == QelTriTangentFillet) sides[k] = {support, k == 1 ? -1 : 1, contact};
  }
  const QelFilletSections sections{&s.params, &s.values, &s.d1, &s.d2};
  return QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->Create<QelFilletSurfaceKvo>(
      [&](QelFilletSurfaceKvo& fillet) {
        fillet.Set({sections, configuration, sides}, tool);
      });
}

// A ball that moves on, from radius 5 to another one.
inline QelTestSections QelTestBallOnHelix(double lastRadius = 5) {
  const QelTestBall ball{QelMathPlane(), 30, 8, 5, 0.3, 1.9};
  return QelTestSections({0, 0.5, 1}, [&](const QelTestNumber& u) {
    QelTestArc arc = ball(u);
    arc.radius = u * (lastRadius - 5) + 5;
    return arc;
  });
}

// Tool data of each kind, with curves and laws of its own.
inline QelFilletSurfaceKvoToolData QelMakeTestTool(QelGeoFactory& factory, int type) {
  using Tool = QelFilletSurfaceKvoToolData;
  const auto kind = static_cast<QelFilletToolKind>(type);
  const auto line = [&](double z) { return factory.CreateLine({0, 0, z}, QelMathPoint(9, 0, z)); };
  const auto law = [&] { return factory.CreateLinearLaw(0, 5, 1, 7); };
  const auto mapping = [&] { return factory.CreateLinearLaw(0, 0, 1, 1); };
  switch (kind) {
    case QelVariableFillet:
    case QelVariableFilletG1:
    case QelVariableChordalFillet:
      return Tool(kind, 0, {line(1), law(), mapping()});
    case QelBiTangentCircleFillet:
      return Tool(kind, 0, {line(2), line(3), law(), mapping()});
    case QelSweepCircle:
      return Tool(kind, 5, {line(2)});
    case QelHoldCurveCircleFillet:
      return Tool(kind, 0, {line(2)});
    case QelConstantFillet:
    case QelConstantChordalFillet:
      return Tool(kind, 5);
    default:
      return Tool(kind);
  }
}

class QelFilletTest : public QelClassTest {
 protected:
  QelFilletSurface* Make(const QelTestSections& sections, int configuration = QelFilletRegular,
                         double radius = 5) {
    return QelMakeTestFillet(*factory, sections, QelFilletSurfaceKvoToolData(QelConstantFillet, radius),
                             configuration);
  }
  static const QelFilletSurfaceKvo& ImplOf(const QelFilletSurface* fillet) {
    return QelImplOf<const QelFilletSurfaceKvo>(*fillet);
  }
  // The surface that it holds; null, with a failure, when that is of another class.
  template <class I>
  static const I* Held(const QelSurface* fillet) {
    const QelSurface* const held = fillet->GetGeometricRep();
    const bool isThat = held && held->IsATypeOf(I::TypeCode);
    EXPECT_TRUE(isThat) << (held ? held->IsA() : "none");
    return isThat ? static_cast<const I*>(held) : nullptr;
  }
};
