#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveTestModel.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "library/QelMakings.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelDebug.h"
#include "platform/framework/QelKvoChecks.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelTestReports.h"
#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelConstantLaw.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelMacroPoint.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelPointOnCurve.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/objects/QelGeoOperator.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelKvoGraph.h"
#include "platform/objects/QelKvoLimOfParm.h"
#include "platform/objects/QelKvoName.h"
#include "platform/objects/QelKvoTopo.h"
#include "platform/objects/QelRootSharedDataKvo.h"
#include "platform/objects/QelTwxTempoULONGPTR.h"
#include "platform/objects/QelTwx_CHECKUP.h"

namespace {

// What the modeler asks of single objects, and of a factory about itself.
class QelInspectionServicesTest : public QelEdgeCurveTest {
 protected:
  // Gives tests direct access to the data behind the factory, to set up states such as a replay or
  // a stream version without going through a real load or replay.
  QelRootSharedDataKvo& Data() { return *QelRootSharedDataKvo::GetSharedData(factory.get()); }

  QelKvoDebug& services = QelKvoDebug::Services();
};

TEST_F(QelInspectionServicesTest, AppearanceIsSavedAndTold) {
  QelIKvoObject* const point = factory->GetImplicitGeoFactory()->CreateCartesianPoint(1, 2, 3);
  int heard = 0;
  QelKvoContainer& container = *QelKvoContainer::GetContainer(factory.get(), QelKvoOrdinary);
  // The callback adds up the codes it gets instead of storing the last one, so a second
  // notification would change the sum.
  container.SetCallback([](QelIKvoObject*, int what, void* sum) { *static_cast<int*>(sum) += what; }, &heard);
  // The value 9 marks the colors as untouched: a point without a color answers 0 and must leave
  // them alone.
  unsigned char red = 9, green = 9, blue = 9;
  EXPECT_EQ(services._GetColor(point, red, green, blue), 0);
  EXPECT_EQ(red, 9);
  services._PutColor(point, 10, 20, 30);
  EXPECT_EQ(heard, QelKvoAppearanceChanged);  // also of a helper
  EXPECT_EQ(services._IsNoShow(point), 1);
  services._Show(point);
  // The sum is unchanged, so showing the point hasn't been told as a further change.
  EXPECT_EQ(heard, QelKvoAppearanceChanged);
  // The callback writes to a local variable and must be gone before this function ends.
  container.SetCallback(nullptr);

  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  QelIKvoObject* const read = loaded->FindObjectFromTag(point->GetTag());
  EXPECT_EQ(services._GetColor(read, red, green, blue), 1);
  // Packs three channels into one number: 10 * 10000 + 20 * 100 + 30 = 102030. Swapped or lost
  // channels would give another sum.
  EXPECT_EQ(red * 10000 + green * 100 + blue, 102030);
  EXPECT_EQ(services._IsNoShow(read), 0);
  services._NoShow(read);
  EXPECT_EQ(services._IsNoShow(read), 1);
  // A null object counts as not shown.
  EXPECT_EQ(services._IsNoShow(nullptr), 1);
}

TEST_F(QelInspectionServicesTest, WhatIsCountedAsUsedStays) {
  const QelPtr<QelCartesianPoint> point(factory->CreateCartesianPoint(1, 2, 3));
  int count = 0;
  // A step of 1 adds a use and 0 takes one back, so the count goes 1, 2, 1 and one use is left for
  // the removal below.
  for (const auto& [step, expected] : {std::pair{1, 1}, {1, 2}, {0, 1}}) {
    services._IncDecUseCount(point.Get(), step, count, 0, nullptr);
    EXPECT_EQ(count, expected);
  }
  // With one use left the object survives this call. It goes with the second Remove, after the
  // last use has been given back.
  factory->Remove(point.Get(), 0);
  EXPECT_TRUE(point);
  services._IncDecUseCount(point.Get(), 0, count, 0, nullptr);
  unsigned char wasRemovable = 0;
  services._SetRemovable(point.Get(), 0, &wasRemovable);
  EXPECT_EQ(wasRemovable, 1);  // it was waiting for its last user
  factory->Remove(point.Get(), 0);
  EXPECT_FALSE(point);
}

TEST_F(QelInspectionServicesTest, LocksAndKnotsOfCurvesAndSurfaces) {
  QelPCurve* const curve = CreateStraight(0, 10);
  QelIntCurve* const edge = factory->CreateIntCurve(curve, CreateStraight(0, 10));
  QelConstantLaw* const law = factory->CreateConstantLaw(0, 1, 2);
  // Locks the support once, so that one of the four cases has a count other than 0. The lock is
  // taken back at the end of the test.
  curve->GetSupport()->GetImplKvo()->LockEquation(nullptr);
  struct Case {
    QelIKvoObject* object;
    bool isGeometry;
    int locks;
  };
  for (const Case& c :
       {Case{curve->GetSupport(), true, 1}, {curve, true, 0}, {edge, true, 0}, {law, false, 0}}) {
    // Starts at 7 to prove that the service writes the count even for the law, which isn't
    // geometry and is answered with 0.
    int count = 7;
    EXPECT_EQ(services._GetLockCount(c.object, count), c.isGeometry) << c.object->IsA();
    EXPECT_EQ(count, c.locks) << c.object->IsA();
    EXPECT_EQ(services._DelKnotVectorOptData(c.object), c.isGeometry) << c.object->IsA();
  }
  curve->GetSupport()->GetImplKvo()->UnLockEquation(nullptr);
}

TEST_F(QelInspectionServicesTest, PartsOfCurvesSurfacesAndPoints) {
  QelPCurveEquation* const a = CreateStraight(0, 10);
  QelPCurve* kept = a;
  QelSurface* const plane = a->GetSupport();
  static_cast<QelSurfaceKvo&>(*plane->GetImplKvo()).GetProtectedPCurves().Add(kept);
  EXPECT_EQ(services._GetNumberOfProtectedPCurves(plane), 1);
  // The index counts from 1.
  EXPECT_EQ(services._GetProtectedPCurve(plane, 1), a);

  QelMacroPoint* const vertex = factory->CreateMacroPoint();
  vertex->Append(factory->CreatePointOnCurve(a->CreateParam(3), a));
  // The vertex now has two representations, one on a curve and one with plain coordinates. The
  // plain one is expected as the best, although it was appended later.
  QelPoint* const best = vertex->Append(factory->CreateCartesianPoint(3, 0, 0));
  EXPECT_EQ(services._GetBestPoint(vertex), best);
  QelListPtrQelPoint points;
  services._GetAllGeometricRep(vertex, points);
  EXPECT_EQ(points.Size(), 2);

  QelCircle* const circle = factory->CreateCircle(2, QelMathPlane(), 0, 1);
  std::vector<std::unique_ptr<QelKvoLimOfParm>> limits;
  // Null and the vertex have no limits to offer and are left out without a gap, so four inputs
  // give two results in the order of the input.
  services._GetMaxLimOfParms({circle, nullptr, vertex, plane}, 0, limits);
  // Stops the test here on a wrong size, since the lines below index into the vector.
  ASSERT_EQ(limits.size(), 2u);
  EXPECT_EQ(limits[0]->GetObject(), circle);
  // The cast holds because the first result belongs to the circle, a curve. The limits compared
  // are the maximal ones, not the current ones.
  EXPECT_EQ(static_cast<QelKvoLimOfParmCurve&>(*limits[0]).GetLimits(), circle->GetMaxLimits());
  EXPECT_EQ(limits[1]->GetObject(), plane);
}

TEST_F(QelInspectionServicesTest, SharpnessGoesOverToEdgesWithTheSameCurves) {
  QelPCurve *const a = CreateStraight(0, 10), *const b = CreateStraight(0, 10),
                   *const c = CreateStraight(0, 10);
  QelIntCurve* const inner = factory->CreateIntCurve(a, b);
  QelMergedCurve* const edge = factory->CreateMergedCurve(inner, {}, c, {});
  edge->SetSharpness(a, b, 2, 1);  // the nested edge curve keeps this
  edge->SetSharpness(a, c, 5, -1);
  QelKvoOutput output(3);
  // The edge lists just the pair a and c that it stores itself. The pair a and b is kept by the
  // nested edge and doesn't appear. Continuity 5 is written with an error mark, and convexity -1
  // as CONCAVE.
  services._DumpStaticSharpnessDataGeom(edge, "> ", output);
  // A curve that isn't an edge curve gives an error line without a line break. It follows the
  // first dump in the same text.
  services._DumpStaticSharpnessDataGeom(a, "> ", output);
  const std::string tag = " " + std::to_string(a->GetTag()), other = " " + std::to_string(c->GetTag());
  EXPECT_EQ(output.GetText(), "> 1) QelPCurveEquationKvo" + tag + " / QelPCurveEquationKvo" + other +
                                  " : Continuity 5* * * ERROR * * *, Convexity CONCAVE\n"
                                  "> * * * ERROR : the Geometry is NOT a QelEdgeCurve * * *");

  // Holds the same two curves in the opposite order, so the transfer has to match them by identity
  // and not by position. It also has to look into the nested edge, where the values 2 and 1 are
  // stored.
  QelIntCurve* const target = factory->CreateIntCurve(b, a);
  services._TransferSharpness({edge}, target);
  short continuity = 0, convexity = 0;
  EXPECT_EQ(target->GetSharpness(a, b, &continuity, &convexity), 1);
  EXPECT_EQ(continuity, 2);
  EXPECT_EQ(convexity, 1);
}

// Counts what it's told.
struct Graph final : QelKvoGraph {
  void AddNode(QelIKvoObject*) override { ++nodes; }
  void AddEdge(QelIKvoObject*, QelIKvoObject*) override { ++edges; }
  int nodes = 0, edges = 0;
};

TEST_F(QelInspectionServicesTest, EveryObjectCanBeInspected) {
  for (const QelMaking& making : QelGetMakings()) {
    SCOPED_TRACE(making.name);
    // Works on a copy, so the shared table of makings stays as it is whatever make does with the
    // row.
    QelRow row = making.row;
    QelIKvoObject* const object = making.make(*factory, row);
    QelUnicodeString text;
    services._GetDump(object, text);
    EXPECT_TRUE(text.starts_with(QelKvoName(object) + "\n"));
    // The static part is the size in the class description, and the total is this plus the dynamic
    // part. A class with a wrong description fails here under its own name.
    EXPECT_EQ(services._GetStaticMemoryBytes(object), object->GetImplKvo()->GetMetaObject().GetSize());
    EXPECT_EQ(services._GetSize(object),
              services._GetStaticMemoryBytes(object) + services._GetDynamicMemoryBytes(object));
    Graph graph;
    services._BuildGraph(&graph, object);
    QelListPtrQelIKvoObject needed;
    services._GetAllDependancies({object}, needed);
    // The list of needed objects leaves out the object itself, while the graph has a node for it,
    // hence the one more.
    EXPECT_EQ(graph.nodes, needed.Size() + 1);
  }
}

TEST_F(QelInspectionServicesTest, GraphsOfObjectsAndFactories) {
  QelPCurve* const curve = CreateStraight(0, 10);
  factory->CreateCartesianPoint(1, 2, 3);
  Graph needed, all;
  services._BuildGraph(&needed, curve);
  services._BuildGraph(&all, factory.get());
  // The curve's graph holds the curve and its support. The factory's graph adds the lone point as
  // a third node, and the single edge is the link from the curve to its support.
  EXPECT_EQ(needed.nodes, 2);
  EXPECT_EQ(all.nodes, 3);
  EXPECT_EQ(all.edges, 1);
}

TEST_F(QelInspectionServicesTest, FactoriesTellAboutThemselves) {
  QelGeoFactory* const model = factory.get();
  const QelFactoryOwner other(QelCreateKvoContainer(0, 1.0));
  factory->CreateCartesianPoint(1, 2, 3);
  // The first object of a factory gets tag 1, which the test relies on further down to find the
  // point again.
  EXPECT_EQ(services._GetMaxTag(model), 1u);
  EXPECT_NE(services._GetSessionIdNumber(model), services._GetSessionIdNumber(other.get()));
  EXPECT_EQ(services._GetSessionIdNumber(nullptr), 0u);

  Data().SetBuildNumber(7);  // counts for a model from a file only
  EXPECT_EQ(services._GetKvoBuildVersion(model), QelKvoBreakPoint::CurrentBuild());
  Data().SetStreamVersion(1710);
  EXPECT_EQ(services._GetKvoBuildVersion(model), 7u);

  EXPECT_EQ(services._GetUsageContext(nullptr), 3u);
  EXPECT_EQ(services._GetUsageContext(model), 0u);
  // Any address other than null marks a replay, and the fixture's own serves here. The answer 2 is
  // the same question put to an object instead of its factory.
  Data().SetReplay(this);
  EXPECT_EQ(services._GetUsageContext(factory->FindObjectFromTag(1)), 2u);
  Data().SetUsageContext(4);
  // The usage context 4 takes precedence over the replay, which is still attached at this moment.
  EXPECT_EQ(services._GetUsageContext(model), 1u);
  services._DetachFactoryFromReplay(model);
  EXPECT_EQ(Data().GetReplay(), nullptr);

  // Answers the former value and stores the new one: first 0, then the 5 just stored. The second
  // call also restores 0. Without a factory the answer is -1.
  EXPECT_EQ(services._SetFactoryCurrentUpDownCallingMethod(5, model), 0);
  EXPECT_EQ(services._SetFactoryCurrentUpDownCallingMethod(0, model), 5);
  EXPECT_EQ(services._SetFactoryCurrentUpDownCallingMethod(5, nullptr), -1);

  const QelGeoOperator geoOperator(model);
  EXPECT_FALSE(services._Is_MixedPolyExactInputs_Allowed(&geoOperator));
  // Bit 25 is the option that this service looks at. Without it the answer was false for the same
  // operator.
  Data().SetOptions(1u << 25);
  EXPECT_TRUE(services._Is_MixedPolyExactInputs_Allowed(&geoOperator));

  const std::unique_ptr<QelTwxTempoULONGPTR> map(services._CreateTempoULONGPTR(model));
  EXPECT_EQ(map->GetFactory(), model);
  const QelTestReports reports;
  // With a marker set, no second map is handed out, and this counts as a normal answer without a
  // report. A null factory gives null as well, but leaves a report.
  Data().SetTemporaryMapMarker(this);
  EXPECT_EQ(services._CreateTempoULONGPTR(model), nullptr);
  EXPECT_EQ(reports.GetCount(), 0);
  EXPECT_EQ(services._CreateTempoULONGPTR(nullptr), nullptr);
  EXPECT_EQ(reports.GetCount(), 1);
}

// Counts how often topology looks whether its checks are on.
struct Topology final : QelKvoTopoImplement {
  QelBody* CreateBody(QelGeoFactory*) override { return nullptr; }
  void Remove(QelGeoFactory*, QelBody*, QelTopData*) override {}
  void CommonRemove(QelGeoFactory*, QelIKvoObject*, int, QelKvoJournal*, QelSoftwareConfiguration*) override {
  }
  bool GetUselessPoecPCurve(QelGeoFactory*, QelListPtrQelIKvoObject&, QelListPtrQelIKvoObject&,
                            unsigned char) override {
    return true;
  }
  bool Simplify(QelSoftwareConfiguration*, QelGeometry*, QelEdgeCurve*&, short&, unsigned char&,
                QelPointOnEdgeCurve*&, QelPointOnEdgeCurve*&) override {
    return true;
  }
  // Answers true so that a call arriving here differs from one made while no topology is set,
  // which gives false.
  bool CompactSubd(QelKvoContainer*) override { return true; }
  void UnlinkUselessGeometry(QelTwxTopology*, int, QelPoint*, unsigned char) override {}
  void CheckActivation() override { ++activations; }
  int activations = 0;
};

TEST_F(QelInspectionServicesTest, EachCheckHasItsSwitch) {
  QelTrace on(1);
  QelTrace** const switches[] = {&QelKvoDebugImpl::_QelKvoCheckCurve, &QelKvoDebugImpl::_QelKvoCheckEdgeCurve,
                                 &QelKvoDebugImpl::_QelKvoCheckPOEC};
  for (int k = 0; k < 3; ++k) {
    // Switches one check on and leaves the other two as they were. All three are read before the
    // old pointer returns, so an answer that follows the wrong switch shows up.
    QelTrace* const former = std::exchange(*switches[k], &on);
    const int active[] = {services._CheckCurveActive(), services._CheckEdgeCurveActive(),
                          services._CheckPOECActive()};
    for (int i = 0; i < 3; ++i) EXPECT_EQ(active[i], i == k) << k;
    *switches[k] = former;
  }
}

TEST_F(QelInspectionServicesTest, WhatACleanerRuleFindsIsWritten) {
  QelKvoCleanerRegisterRule(
      610,
      [](QelIKvoObject* object, QelTwx_CHECKUP* report, const QelGeoClnCheckParameter* parameter) -> int {
        // A parameter of size 0 makes the rule find nothing, so the first round writes no text.
        // The second reports an offense.
        if (parameter->size == 0) return 0;
        report->Offense(QelKvoInconsistent, object->GetImplKvo(), "Plane", "tilted");
        return 1;
      });
  QelKvoOutput errors(3);
  // Channel 2 is caught in a local output, so the former one has to be put back before that output
  // ends.
  QelKvoOutput* const former = QelKvoOutput::Redirect(2, &errors);
  for (const unsigned size : {0u, 1u}) {
    const QelGeoClnCheckParameter parameter{610, size, nullptr};
    // Selects the rule and its parameter for the check in the next line, so the two calls belong
    // together in this order.
    services._KvoCleanerCheckSelectRuleBegin(610, &parameter);
    services._KvoCleanerSpecificCheck(factory->CreateCartesianPoint(1, 2, 3), "after a move");
  }
  QelKvoOutput::Redirect(2, former);
  QelKvoCleanerRegisterRule(610, nullptr);
  // The text names object 2 because the round without findings had already created point 1.
  EXPECT_EQ(errors.GetText(),
            "QelCartesianPointKvo_2 after a move\n  Offense: QelCartesianPointKvo_2, Plane: tilted\n");
}

TEST_F(QelInspectionServicesTest, ChecksOfUpwardLinksCanBeSuspended) {
  QelTrace on(1);
  Topology topology;
  QelKvoTopo::SetImplement(&topology);
  // The trace has to be on first, since the first case expects the checks to be on without any
  // change.
  QelTrace* const former = std::exchange(QelKvoDebugImpl::_QelKvoCheckUpwardLinks, &on);
  struct Case {
    int state, answer, isOn, activations;
  };
  // The answer is the state before the call. Topology is told when the state changes: 1 to 1 gives
  // no activation, 1 to 0 the first and 0 to 1 the second. The state 5 counts as on, so it adds
  // none.
  for (const Case& c : {Case{1, 1, 1, 0}, {0, 1, 0, 1}, {1, 0, 1, 2}, {5, 1, 1, 2}}) {
    EXPECT_EQ(services._CheckUpwardLinksTemporaryChange(c.state), c.answer) << c.state;
    EXPECT_EQ(services._CheckUpwardLinksIsOn(), c.isOn) << c.state;
    EXPECT_EQ(topology.activations, c.activations) << c.state;
  }
  EXPECT_TRUE(services._CompactSubd(factory.get()));
  QelKvoDebugImpl::_QelKvoCheckUpwardLinks = former;
  // Takes the local topology out before it ends. The last line shows that the service then answers
  // false instead of calling it.
  QelKvoTopo::SetImplement(nullptr);
  EXPECT_FALSE(services._CompactSubd(factory.get()));
}

}  // namespace
