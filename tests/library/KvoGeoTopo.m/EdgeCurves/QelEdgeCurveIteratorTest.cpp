/*
 * Walks the curves of an edge curve, going into edge curves nested within it. A small edge class
 * that only hands out a list of links stands in for a real one, which makes it easy to tie edges
 * in circles. The walk has to end in spite of them and give each curve once.
 */
#include "platform/interfaces/QelEdgeCurveIterator.h"

#include <gtest/gtest.h>

#include <vector>

#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLine.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/objects/QelGeometryKvo.h"
#include "platform/objects/QelKvoClass.h"

namespace {

// An edge curve that knows its curves and nothing else.
class Edge final : public QelKvoClass<Edge, QelGeometryKvo, QelEdgeCurve> {
 public:
  static constexpr QelKvoClassInfo kInfo{"Edge", 0};
  using QelKvoClass::QelKvoClass;

  const QelEdgeCurve* Get() const { return static_cast<const QelEdgeCurve*>(GetInterface()); }
  void GetLinksKvo(QelListPtrQelIKvoObject& links, QelKvoLinkType, QelRawCollint*,
                   QelListValQelString*) const override {
    // The links are the only way by which the iterator can learn of the curves, so their order
    // here is the order of the walk.
    for (const QelIKvoObject* const curve : curves) links.Append(const_cast<QelIKvoObject*>(curve));
  }
  void GetBoundingBox(QelMathBox&) const override {}
  void CompareGeometry(const QelGeometryKvo*, QelCompareContext&, QelCompareResult&) const override {}
  int _IsStreamable(int, unsigned char&) const override { return 0; }
  void Stream(QelKvoStream&) const override {}
  void UnStream(QelListPtrQelIKvoObject&, QelKvoStream&) override {}

  // Not owned: lines belong to the factory and the nested edges to the test.
  std::vector<const QelIKvoObject*> curves;
};

std::vector<const QelCurve*> Walk(const Edge& edge, int leafScan) {
  std::vector<const QelCurve*> found;
  QelEdgeCurveIterator curves(edge.Get(), leafScan);
  while (const QelCurve* const curve = curves.Next()) found.push_back(curve);
  // The end is final: asking again after the last curve gives null once more.
  EXPECT_EQ(curves.Next(), nullptr);
  return found;
}

TEST(QelEdgeCurveIterator, EntersNestedEdgeCurvesOnce) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  const auto makeLine = [&] { return factory->CreateLine(QelMathPoint(0, 0, 0), QelMathPoint(1, 0, 0)); };
  const QelCurve *const a = makeLine(), *const b = makeLine(), *const c = makeLine();
  const std::unique_ptr<Edge> outer(new Edge(nullptr)), inner(new Edge(nullptr)), empty(new Edge(nullptr));
  outer->curves = {a, inner->Get(), empty->Get(), c};
  // The inner edge leads back to the outer one and to itself.
  inner->curves = {b, outer->Get(), inner->Get()};  // both go in circles
  // With 1 only the curves that are no edge curves are given: b is found inside the inner edge,
  // and the empty edge leaves no trace.
  EXPECT_EQ(Walk(*outer, 1), (std::vector<const QelCurve*>{a, b, c}));
  // With 0 the nested edges are given too, each just before its own curves. The outer edge, where
  // the walk starts, is not among them although the inner one links to it.
  EXPECT_EQ(Walk(*outer, 0), (std::vector<const QelCurve*>{a, inner->Get(), b, empty->Get(), c}));
  EXPECT_EQ(Walk(*empty, 1), std::vector<const QelCurve*>());
}

}  // namespace
