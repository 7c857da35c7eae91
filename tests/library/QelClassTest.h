/*
 * Gives test classes a model to create objects in and checks that compare evaluated places, limits
 * and the number of objects with expected values. The checks are static and go through the
 * interfaces of curves and surfaces, so they need nothing from the fixture; GetCount alone reads
 * its model. A failed check names the parameter or the end at fault, and the test goes on.
 */
#pragma once

#include <gtest/gtest.h>

#include <array>

#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelSurLimits.h"

// What most tests of a class need: a model, and what they expect of places, limits and the model. Reports are
// counted by QelTestReports.
class QelClassTest : public testing::Test {
 protected:
  static void ExpectPoint(const QelCurve* curve, double t, const QelMathPoint& expected,
                          double tolerance = 1e-13) {
    EXPECT_LE(curve->EvalPoint(curve->CreateParam(t)).DistanceTo(expected), tolerance) << "at " << t;
  }
  static void ExpectPoint(const QelSurface* surface, double u, double v, const QelMathPoint& expected,
                          double tolerance = 1e-13) {
    EXPECT_LE(surface->EvalPoint(surface->CreateParam(u, v)).DistanceTo(expected), tolerance)
        << "at " << u << ", " << v;
  }
  static void ExpectLimits(const QelCurve* curve, double low, double high) {
    // These are the current limits, not the maximum ones.
    ExpectEnds(curve->GetLimits(), low, high);
  }
  static void ExpectEnds(const QelCrvLimits& limits, double low, double high) {
    const auto [start, end] = limits.GetExtremities();
    EXPECT_NEAR(start, low, 1e-13);
    EXPECT_NEAR(end, high, 1e-13);
  }
  // For curves of several arcs, where a parameter at a joint can belong to either neighbour, so
  // the number of the arc is compared as well.
  static void ExpectEnds(const QelCrvLimits& limits, double low, int lowArc, double high, int highArc) {
    ExpectEnds(limits, low, high);
    EXPECT_EQ(limits.GetLow().GetArcNumber(), lowArc);
    EXPECT_EQ(limits.GetHigh().GetArcNumber(), highArc);
  }
  static QelCrvLimits Limits(const QelCurve* curve, double low, double high) {
    // The limits carry the parameter reference of this curve, so they are meant for this curve.
    return {low, high, curve->GetParamReference()};
  }
  static void ExpectLimits(const QelSurface* surface, double u0, double v0, double u1, double v1) {
    // The order is that of GetExtremities: both low values, then both high ones, so end 2 in a
    // message is the high u.
    const double expected[] = {u0, v0, u1, v1};
    const std::array<double, 4> ends = surface->GetLimits().GetExtremities();
    for (int k = 0; k < 4; ++k) EXPECT_NEAR(ends[k], expected[k], 1e-13) << "end " << k;
  }
  // Of the objects in the model.
  unsigned GetCount() const {
    // Counts what the ordinary container holds. A test compares two counts to see what a call has
    // left behind.
    return QelKvoContainer::GetContainer(factory.get(), QelKvoOrdinary)->GetObjectCount();
  }

  // Google Test builds a new fixture for each test, so no test sees the objects of another.
  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
};
