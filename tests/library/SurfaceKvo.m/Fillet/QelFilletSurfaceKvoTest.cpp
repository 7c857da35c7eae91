/*
 * Builds fillet surfaces from sampled arcs and checks how they behave as surfaces and as objects
 * of a model. A section function gives an arc for each parameter, QelTestSections samples it
 * together with its derivatives, and the factory makes a fillet from the samples plus either tool
 * data or explicit supports and contacts. The tests then save, load, copy, move, remove or query
 * that fillet and compare the result with the ball or the objects it was made from. Expected
 * places and radii are worked out before a transformation runs, because moving in place also
 * changes the spine and the laws they come from.
 */
#include "library/SurfaceKvo.m/Fillet/QelFilletSurfaceKvo.h"

#include <unistd.h>

#include <array>
#include <cmath>
#include <cstdio>
#include <memory>
#include <string>
#include <vector>

#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletTest.h"
#include "library/SurfaceKvo.m/GenericFillet/QelGenericFilletKvo.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCircularSweep.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelGenericFillet.h"
#include "platform/interfaces/QelHelix.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelMacroPoint.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPCurveEquation.h"
#include "platform/interfaces/QelPSpline.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCompareGeometry.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// A ball along a line or a circle; see QelTestBall.
QelSurfaceMaker Roll(double pathRadius, double endAngle, double growth = 0) {
  // The maker captures its numbers by value, since it is called after Roll has returned. Lengths
  // are multiples of size, so one maker serves models of different scale.
  return [=](QelGeoFactory& factory, const QelMathPlane& plane, double size) -> QelSurface* {
    // A path radius of 0 means a straight path: the ball then advances by 1 per unit of the
    // parameter, so the parameter runs up to size. On a circle it doesn't advance, and the
    // parameter runs up to 1.5 whatever the size.
    const double last = pathRadius == 0 ? size : 1.5;
    const QelTestBall ball{plane, pathRadius * size, pathRadius == 0 ? 1.0 : 0.0, size / 4, 0.3, endAngle};
    const auto arc = [&](const QelTestNumber& u) {
      QelTestArc result = ball(u);
      // The factor runs from 1 at u = 0 to 1 + growth at u = last. With a growth of 0.5 the radius
      // goes from size / 4 to 3/8 of size; with 0 it stays constant.
      result.radius = result.radius * (u * (growth / last) + 1);
      return result;
    };
    // The middle section lies at a third and not at the half, so the sections are unevenly spaced.
    // The tool keeps the size of the first arc even when the arcs grow.
    return QelMakeTestFillet(factory, QelTestSections({0, last / 3, last}, arc),
                             QelFilletSurfaceKvoToolData(QelConstantFillet, size / 4));
  };
}

TEST(QelFilletSurfaceKvoTest, IsASurface) {
  // The three makers give a cylinder, a cone and a torus. Each shape slides along itself in its
  // own way, so each has its own expected invariantMotions.
  QelCheckSurfaces(Roll(0, 1.9), {.invariantMotions = 3});
  QelCheckSurfaces(Roll(0, 1.9, 0.5), {.invariantMotions = 1});
  QelCheckSurfaces(Roll(0.3, 1.9), {.invariantMotions = 2});
}

TEST(QelFilletSurfaceKvoTest, IsASurfaceThatABallSweeps) {
  // Quintics don't hit the offset of a helix exactly enough.
  constexpr QelSurfaceAbilities abilities = {
      .findsParams = false, .makesOffsets = false, .stretches = false, .findsMotions = false};
  QelCheckSurfaces(
      [](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
        // Here the path has a radius and also climbs, by 0.1 of size per unit of the parameter, so
        // it is a helix.
        const QelTestBall ball{plane, 0.5 * size, 0.1 * size, 0.2 * size, 0.4, 1.9};
        return QelMakeTestFillet(factory, QelTestSections({0, 0.6, 1.2}, ball),
                                 QelFilletSurfaceKvoToolData(QelConstantFillet, 0.2 * size));
      },
      abilities);
}

// Gives the tests fillets that differ in their tool alone, and the text by which two of them are
// compared.
class QelFilletSurfaceTest : public QelFilletTest {
 protected:
  // Each kind gets the same sections, so a difference between two of these fillets comes from the
  // tool. The tool's links are made in the fixture's factory too, and therefore show up in
  // GetCount().
  QelFilletSurface* MakeBy(int type) {
    return QelMakeTestFillet(*factory, QelTestBallOnHelix(7), QelMakeTestTool(*factory, type));
  }
  // The text names linked objects by class and tag. Equal dumps therefore mean that two fillets
  // refer to objects with the same tags, not merely to similar ones.
  static std::string Dump(const QelIKvoObject* object) {
    QelKvoOutput output(3);
    QelDump(object, output);
    return output.GetText();
  }
  // Relies on the hold curve kind having the highest number. If a kind is added after it, the
  // tables below need another entry per row: a missing one would be filled with 0 and be taken as
  // "comes back as kind 0".
  static constexpr int kTypes = QelHoldCurveFillet + 1;
};

// Older files know fewer kinds; those that have a simpler form there are saved as that.
TEST_F(QelFilletSurfaceTest, IsSavedWithEachKindOfTool) {
  struct Case {
    int version;
    // The index is the kind that is saved. In the row for 1119, kind 7 comes back as kind 1, kind
    // 8 as kind 0, and kind 9 can't be saved.
    int types[kTypes];  // after loading; -1: refused
  };
  for (const Case& c :
       {Case{1710, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9}}, Case{1119, {0, 1, 2, 3, 4, 5, 6, 1, 0, -1}},
        Case{1103, {0, 1, 2, 3, 4, 5, 0, 1, 0, -1}}, Case{1005, {0, 1, 2, -1, -1, -1, 0, 1, 0, -1}}}) {
    for (int type = 0; type < kTypes; ++type) {
      SCOPED_TRACE(std::to_string(c.version) + ", type " + std::to_string(type));
      const QelFilletSurface* const fillet = MakeBy(type);
      unsigned char isExact = 0;
      const bool canBeSaved = ImplOf(fillet)._IsStreamable(c.version, isExact) != 0;
      ASSERT_EQ(canBeSaved, c.types[type] >= 0);
      // Saving is exact if the kind survives it. Kind 7 in version 1119 can be saved, but not
      // exactly, because it returns as kind 1.
      EXPECT_EQ(isExact != 0, c.types[type] == type);
      EXPECT_EQ(QelImplOf<const QelGenericFilletKvo>(*fillet->GetGeometricRep()).IsOrthogonal(),
                type == QelConstantFillet);
      if (!canBeSaved) continue;
      // The record is read into a finished fillet that has a tool of its own, so the check of the
      // type below shows that reading replaces that tool.
      QelFilletSurface* const read = MakeBy(QelConstantFillet);
      const QelTestRecord record(*fillet, c.version);
      // Read tells how many bytes it used. A smaller number than the size would mean that writing
      // and reading disagree about the layout.
      EXPECT_EQ(record.Read(*read, c.version), record.bytes.size());
      const QelFilletSurfaceKvoToolData& tool = *read->GetToolData();
      EXPECT_EQ(tool.GetType(), c.types[type]);
      // Size and links have to survive even where the kind is replaced by a simpler one.
      EXPECT_EQ(tool.GetSize(), fillet->GetToolData()->GetSize());
      EXPECT_EQ(tool.GetLinks(), fillet->GetToolData()->GetLinks());
      // A replaced kind writes other bytes and prints another tool, so the comparisons below hold
      // just for a kind that came back as itself.
      if (tool.GetType() != type) continue;
      EXPECT_EQ(QelTestRecord(*read, c.version).bytes, record.bytes);
      // From "Refers" on, the dump tells the held surface, the supports and the tool. Equal text
      // shows that the fillet that was read links to the same objects as the one that was saved.
      EXPECT_EQ(Dump(read).substr(Dump(read).find("  Refers")),
                Dump(fillet).substr(Dump(fillet).find("  Refers")));
    }
  }
}

// Whole models, also for older programs, which know fewer kinds.
TEST_F(QelFilletSurfaceTest, ComesBackFromAFileWithEachKindOfTool) {
  // The process id keeps test processes that run side by side from overwriting each other's file.
  const std::string path = testing::TempDir() + "QelFilletSurfaceTest_" + std::to_string(::getpid());
  for (const int version : {1710, 1119}) {
    const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0));
    std::vector<QelFilletSurface*> fillets;
    // Version 1119 has no form for the hold curve kind, as the table above shows with -1, so a
    // model for it goes without such a fillet.
    for (int type = 0; type < kTypes; ++type)
      if (version == 1710 || type != QelHoldCurveFillet)
        fillets.push_back(QelMakeTestFillet(*model, QelTestBallOnHelix(7), QelMakeTestTool(*model, type)));
    ASSERT_EQ(QelSaveKvoContainer(model.get(), path.c_str(), version), 0);
    const QelFactoryOwner loaded(QelLoadKvoContainer(path.c_str()));
    // The model is in memory by now, so the file can go before the checks that may end the test
    // early.
    std::remove(path.c_str());
    for (const QelFilletSurface* const fillet : fillets) {
      const int type = fillet->GetToolData()->GetType();
      SCOPED_TRACE(std::to_string(version) + ", type " + std::to_string(type));
      // Tags survive saving and loading, so they pair each fillet with its loaded counterpart.
      const auto* const read = QelCast<const QelFilletSurface>(loaded->FindObjectFromTag(fillet->GetTag()));
      ASSERT_NE(read, nullptr);
      const bool hadChords = type == QelConstantChordalFillet || type == QelVariableChordalFillet;
      // In version 1119 the two chordal kinds become the plain constant and variable kinds. Their
      // dumps would differ by the tool, so the kind is the one thing to check.
      if (version == 1119 && hadChords) {
        EXPECT_EQ(read->GetToolData()->GetType(),
                  type == QelConstantChordalFillet ? QelConstantFillet : QelVariableFillet);
        continue;
      }
      EXPECT_EQ(Dump(read), Dump(fillet));
      QelCompareContext context(nullptr, 1e-12);
      const std::unique_ptr<QelCompareGeometry> comparison(
          QelCompareGeometry::CreateCompareGeometry(&context));
      comparison->SetGeometries(read, fillet);
      comparison->Run();
      // Tools of hold curves tell too little to be compared.
      EXPECT_EQ(comparison->GetOutcome(), type == QelHoldCurveFillet ? QelCompareError : QelCompareSame);
    }
  }
}

// It hears of changes of all that it was made from, and keeps it when it's removed.
TEST_F(QelFilletSurfaceTest, DependsOnWhatItWasMadeFrom) {
  for (int type = 0; type < kTypes; ++type) {
    SCOPED_TRACE(type);
    const unsigned before = GetCount();
    QelFilletSurface* const fillet = MakeBy(type);
    std::vector<QelIKvoObject*> links;
    // There are three sides for each kind. Those without a third support leave null entries, which
    // are erased below before the links are used.
    for (int k = 0; k < 3; ++k) {
      const QelFilletSurfaceKvo::Side& side = ImplOf(fillet).GetSide(k);
      links.insert(links.end(), {side.support, side.contact});
    }
    const auto& ofTool = fillet->GetToolData()->GetLinks();
    links.insert(links.end(), ofTool.begin(), ofTool.end());
    std::erase(links, nullptr);
    for (QelIKvoObject* const link : links) {
      SCOPED_TRACE(link->IsA());
      // The stamp is read afresh for each link, so each change has to raise it by itself and can't
      // profit from the one before.
      const unsigned stamp = ImplOf(fillet).GetStamp();
      // A line on a surface is a geometry too, so it has to be recognised before the last branch,
      // which moves whatever is left as a geometry.
      if (auto* const law = QelCast<QelLaw>(link))
        law->MultiplyScaling(2);
      else if (auto* const contact = QelCast<QelPLine>(link))
        contact->SetStartPoint(contact->GetSupport()->CreateParam(1, 2));
      else
        static_cast<QelGeometry*>(link)->ApplyTransformation(QelMathTransformation(QelMathVector(1, 2, 3)));
      EXPECT_GT(ImplOf(fillet).GetStamp(), stamp);
    }
    // This is taken after the changes above and before the links are removed, so that the removal
    // is the one thing that could alter the text.
    const std::string dump = Dump(fillet);
    // Removing an object that the fillet still uses must leave it alive. It goes away when the
    // fillet does, which the count at the end confirms.
    for (QelIKvoObject* const link : links) factory->Remove(link, 0);
    EXPECT_EQ(Dump(fillet), dump);
    // The duplicate of the container has to bring the removed but still used links along, or the
    // dump of the loaded fillet would miss them.
    const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
    EXPECT_EQ(Dump(loaded->FindObjectFromTag(fillet->GetTag())), dump);
    factory->Remove(fillet, 0);
    // What remains for the other kinds is the third support and its line, which such a fillet
    // doesn't link to. A tri-tangent fillet uses all three supports, so nothing is left.
    EXPECT_EQ(GetCount(), before + (type == QelTriTangentFillet ? 0 : 2));  // the third wall isn't touched
  }
}

// Files can hold fillets around a circular sweep, which are not made any more.
TEST_F(QelFilletSurfaceTest, ReadsThoseThatHoldACircularSweep) {
  const QelTestBall ball{QelMathPlane(), 30, 0, 5, 0.3, 1.9};
  const std::vector<double> params{0, 0.2, 0.4, 0.6, 0.8, 1};
  const QelTestSections s(params, ball);
  // Nine numbers per section: three points of three coordinates each.
  QelMathSetOfPointsNDWithVectors arcs(9);
  for (int k = 0; k < s.values.GetNumberOfPoints(); ++k) {
    double places[9], travels[9];
    for (int i = 0; i < 9; ++i) {  // the centre comes first
      // The sections store the two ends of the arc at 0 and 3 and the centre at 6, while the sweep
      // wants the centre first. So i = 0, 1, 2 reads from 6, 7, 8, and i = 3 to 8 reads from 0 to
      // 5.
      const int from = i < 3 ? 6 + i : i - 3;
      places[i] = s.values.GetPoint(k)[from];
      travels[i] = s.d1.GetPoint(k)[from];
    }
    arcs.AddPoint(places, travels);
  }
  QelCircularSweep* const sweep = QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
                                      ->CreateCircularSweep(&arcs, params.data());
  // No fillet is made around a sweep here. Instead the record of an ordinary fillet is altered:
  // the link to its held surface is swapped for the sweep, and the leading bytes are set to match.
  QelTestRecord record(*MakeBy(QelHoldCurveFillet));
  record.links.Replace(1, sweep);
  record.bytes[0] = record.bytes[1] = 0;  // the kind of the held surface
  QelFilletSurface* const fillet = MakeBy(QelConstantFillet);
  record.Read(*fillet);
  ASSERT_NE(Held<QelCircularSweep>(fillet), nullptr);
  // 0.7 lies between the sections at 0.6 and 0.8, so this tests the surface between its samples.
  // That is why the tolerances are wide.
  const QelSurParam param = fillet->CreateParam(0.7, 0.2);
  EXPECT_NEAR(fillet->GetRadius(param), 5, 1e-3);
  // Going from the surface along its normal by the radius, on the side that the orientation tells,
  // must lead to the centre of the ball.
  const QelMathPoint center =
      fillet->EvalPoint(param) + fillet->GetFilletOrientation() * 5 * fillet->EvalNormal(param);
  EXPECT_LE(center.DistanceTo(ball.GetCentre(0.7)), 1e-2);
  // Another kind in these bytes has to be refused with an error and not be read as some other
  // surface.
  record.bytes[0] = record.bytes[1] = 1;
  EXPECT_THROW(record.Read(*fillet), QelError);
}

// Copying for an older target version yields a QelGenericFillet in place of the fillet where that
// version doesn't know the fillet's kind, and a message says so.
TEST_F(QelFilletSurfaceTest, IsCopiedAsItsShapeWhereItIsUnknown) {
  QelKvoOutput output(3);
  // Messages of channel 1 are caught in output for the length of the test. The former output is
  // kept, so that it can be put back.
  QelKvoOutput* const former = QelKvoOutput::Redirect(1, &output);
  struct Case {
    int tool, version;
    bool isReplaced;
  };
  // The limit for the chordal kind lies between 1119, where it is replaced, and 1120, where it is
  // kept. Older isn't simply replaced, though: with 999 the copy stays a fillet.
  for (const auto& [tool, version, isReplaced] :
       {Case{QelConstantChordalFillet, 1119, true}, Case{QelConstantChordalFillet, 1120, false},
        Case{QelConstantChordalFillet, 999, false}, Case{QelConstantFillet, 1001, true},
        Case{QelHoldCurveFillet, 1119, true}}) {
    QelCloneManager copier(factory.get(), QelDuplicate);
    // The version has to be set before ReadImage, which makes the copy on demand; no Add or Run is
    // needed.
    copier.SetQelBackTargetVersion(version);
    const QelIKvoObject* const copy = copier.ReadImage(MakeBy(tool));
    ASSERT_NE(copy, nullptr);
    EXPECT_EQ(copy->IsATypeOf(QelGenericFillet::TypeCode), isReplaced) << tool << ", " << version;
  }
  // The channel must be given back before output goes out of scope, or later messages would go to
  // an object that is gone.
  QelKvoOutput::Redirect(1, former);
  EXPECT_NE(output.GetText().find("QelBack : on renvoie QelGenericFillet "), std::string::npos);
}

// Removing a fillet releases its links without deleting them, because they were made on their own
// and not removed. The surface that the fillet holds goes with it.
TEST_F(QelFilletSurfaceTest, GivesBackAllThatItNeeds) {
  for (int type = 0; type < kTypes; ++type) {
    SCOPED_TRACE(type);
    const unsigned before = GetCount();
    QelFilletSurface* const fillet = MakeBy(type);
    // This is a copy, because the fillet and its tool are gone by the time the links are looked at
    // again.
    const QelFilletSurfaceKvoToolData::Links links = fillet->GetToolData()->GetLinks();
    unsigned others = 2 * kTestSupports;  // with their lines
    for (const QelIKvoObject* const link : links) {
      if (!link) continue;
      // One use is the fillet's own. A higher count would mean that the fillet registers a link
      // twice, and then the removal below could leave a use behind.
      EXPECT_EQ(link->GetUseCount(), 1u);
      ++others;
    }
    factory->Remove(fillet, 0);
    EXPECT_EQ(GetCount(), before + others);
    for (const QelIKvoObject* const link : links)
      if (link) {
        EXPECT_EQ(link->GetUseCount(), 0u);
      }
  }
}

// Copying a single fillet creates more than one object, because it needs its held surface and its
// other links. These come along as needs of the copy, so removing the copy takes them away and the
// count returns to where it was.
TEST_F(QelFilletSurfaceTest, CopiesTakeWhatTheyHoldAlong) {
  const QelFilletSurface* const fillet = MakeBy(QelConstantFillet);
  const unsigned before = GetCount();
  QelCloneManager copier(factory.get(), QelDuplicate);
  copier.Add(fillet, nullptr);
  copier.Run();
  EXPECT_GT(GetCount(), before + 1);
  factory->Remove(copier.ReadImage(fillet), 0);
  EXPECT_EQ(GetCount(), before);
}

// Its sections know where they are on the spine, also when a mirror turns that about, or when a helix that is
// scaled in place gets longer parameters.
TEST_F(QelFilletSurfaceTest, FindsItsSectionsOnTheMovedSpine) {
  // The matrix turns x about and doubles all lengths, then everything is shifted by (5, 6, 7). So
  // both the sense and the length of the spine change.
  const QelMathTransformation mirror(QelMath3x3Matrix({-2, 0, 0}, {0, 2, 0}, {0, 0, 2}), {5, 6, 7});
  constexpr double params[] = {6, 8, 9}, slopes[] = {2, 3, 4}, seconds[] = {1, 0, 1};
  QelMathSetOfPointsND onSpine[] = {QelMathSetOfPointsND(1), QelMathSetOfPointsND(1),
                                    QelMathSetOfPointsND(1)};
  for (int i = 0; i < 3; ++i) {
    // Each point has one coordinate, so the address of a single number is enough.
    onSpine[0].AddPoint(params + i);
    onSpine[1].AddPoint(slopes + i);
    onSpine[2].AddPoint(seconds + i);
  }
  for (const bool isHelix : {false, true}) {
    for (const int mode : {0, 1, 2}) {  // copies, copies whose parameters grow, in place
      SCOPED_TRACE(testing::Message() << isHelix << ", mode " << mode);
      QelSurface* const support = factory->CreateCylinder(QelMathAxis(), 30, -20, 20, 0, 3);
      QelCurve* spine = nullptr;
      if (isHelix) {
        spine = factory->CreateHelix(QelMathLine(QelMathO, QelMathK), {30, 0, 0}, 0, 2, 10, 1, 0);
      } else {
        spine = factory->CreatePCircle(10, support->CreateParam(45, 0), 0.5, 2.5, support);
      }
      auto tool = QelMakeTestTool(*factory, QelVariableFillet);
      // Link 0 of this tool is its spine. It has to be set before the fillet is made, so that the
      // fillet is built on this curve.
      tool.SetLink(0, spine);
      const QelFilletSurface* const fillet = QelMakeTestFillet(*factory, QelTestBallOnHelix(7), tool);
      ImplOf(fillet).GetGenericFillet()->SetPointSpine(onSpine[0], onSpine[1], onSpine[2], 0);
      std::vector<QelMathPoint> places;
      // The places are taken before the manager runs. In place, the spine itself moves, and
      // evaluating it afterwards would apply the motion twice.
      for (const double t : params) places.push_back(mirror * spine->EvalPoint(spine->CreateParam(t)));

      QelTransfoManager manager(mirror, factory.get(), mode == 2 ? QelMovedInPlace : QelMovedCopies);
      manager.SetIsoSimilitudeFixed(mode == 1);
      manager.Add(fillet, nullptr);
      manager.Run();
      const auto& moved = ImplOf(static_cast<const QelFilletSurface*>(manager.ReadImage(fillet)));
      // The parameters may differ from 6, 8 and 9 after the motion. What counts is that they lead
      // to the mirrored places on the moved spine.
      const QelCurve* const movedSpine = moved.GetTool()->GetSpine();
      int count = 0;
      const double *found = nullptr, *d1 = nullptr, *d2 = nullptr;
      moved.GetGenericFillet()->GetPointSpine(count, found, d1, d2);
      ASSERT_EQ(count, 3);
      for (std::size_t k = 0; k < places.size(); ++k)
        EXPECT_LE(movedSpine->EvalPoint(movedSpine->CreateParam(found[k])).DistanceTo(places[k]), 1e-9);
    }
  }
}

// Laws that fillets share are scaled once, in place and in copies.
TEST_F(QelFilletSurfaceTest, SharesItsLawsWithItsCopies) {
  const auto tool = QelMakeTestTool(*factory, QelVariableFillet);
  // Both fillets are made from one tool, so they refer to the same radius law.
  QelFilletSurface* const fillets[] = {QelMakeTestFillet(*factory, QelTestBallOnHelix(7), tool),
                                       QelMakeTestFillet(*factory, QelTestBallOnHelix(7), tool)};
  QelLaw* const law = tool.GetRadiusLaw();
  const QelMathTransformation scaling(QelMathO, 2.5);
  // The order matters: making copies leaves the law as it was, so the pass in place still starts
  // from a value of 5 at 0. The other way round, the copies would start from 12.5.
  for (const int type : {QelMovedCopies, QelMovedInPlace}) {
    SCOPED_TRACE(type);
    QelTransfoManager manager(scaling, factory.get(), type);
    // Both fillets go into one manager, as the law can be recognised as already scaled just within
    // a single run.
    for (QelFilletSurface* const fillet : fillets) manager.Add(fillet, nullptr);
    manager.Run();
    QelLaw* moved[2];
    for (int k = 0; k < 2; ++k)
      moved[k] = static_cast<QelFilletSurface*>(manager.ReadImage(fillets[k]))->GetToolData()->GetRadiusLaw();
    EXPECT_EQ(moved[0], moved[1]);
    EXPECT_EQ(moved[0] == law, type == QelMovedInPlace);
    // 5 times 2.5 is 12.5. Scaling the law once for each fillet would give 31.25.
    EXPECT_NEAR(moved[0]->Eval(0), 12.5, 1e-12);
    EXPECT_NEAR(law->Eval(0), type == QelMovedInPlace ? 12.5 : 5, 1e-12);
  }
}

// A fillet scales the values of its law, a helix the parameters or nothing.
TEST_F(QelFilletSurfaceTest, SharesItsLawWithAHelix) {
  const QelMathTransformation scaling(QelMathO, 2.5);
  for (const int type : {QelMovedCopies, QelMovedInPlace}) {
    // Whichever is added first could be the one that scales the shared law, so both orders are
    // tried.
    for (const bool isHelixFirst : {false, true}) {
      SCOPED_TRACE(std::to_string(type) + (isHelixFirst ? " helix first" : " fillet first"));
      const auto tool = QelMakeTestTool(*factory, QelVariableFillet);
      const QelFilletSurface* const fillet = QelMakeTestFillet(*factory, QelTestBallOnHelix(7), tool);
      QelLaw* const law = tool.GetRadiusLaw();
      QelHelix* const helix = factory->CreateHelix(QelMathLine(QelMathO, QelMathK), {1, 0, 0}, 0, 1, 1, 1, 0);
      // The helix takes the same law that the fillet uses for its radius. Scaling the law's values
      // for the fillet must therefore not bend the helix out of shape.
      helix->Set(QelMathO, QelMathK, QelMathI, 1, 1, 1, law, law, law, 0, 1);
      const QelMathPoint middle = scaling * helix->EvalPoint(helix->CreateParam(0.5));
      const double radius = 2.5 * law->Eval(0.5);

      QelTransfoManager manager(scaling, factory.get(), type);
      manager.Add(isHelixFirst ? static_cast<const QelIKvoObject*>(helix) : fillet, nullptr);
      manager.Add(isHelixFirst ? static_cast<const QelIKvoObject*>(fillet) : helix, nullptr);
      manager.Run();
      const auto* const curve = static_cast<const QelHelix*>(manager.ReadImage(helix));
      const auto* const surface = static_cast<const QelFilletSurface*>(manager.ReadImage(fillet));
      // In copies the parameters of the helix grow with it, so the middle moves from 0.5 to 1.25.
      // In place they stay, and 0.5 remains the middle.
      const double factor = type == QelMovedCopies ? 2.5 : 1;
      EXPECT_LT(curve->EvalPoint(curve->CreateParam(factor * 0.5)).DistanceTo(middle), 1e-12);
      EXPECT_NEAR(surface->GetToolData()->GetRadiusLaw()->Eval(0.5), radius, 1e-12);
    }
  }
}

// A mapping law starts from the fillet's parameters. When these grow with it, so does the law's domain.
TEST_F(QelFilletSurfaceTest, ScalesItsLaws) {
  for (const int type : {QelVariableFillet, QelBiTangentCircleFillet, QelVariableChordalFillet}) {
    for (const bool doParamsGrow : {false, true}) {
      SCOPED_TRACE(std::to_string(type) + (doParamsGrow ? " with its parameters" : ""));
      const QelFilletSurface* const fillet = MakeBy(type);
      QelTransfoManager manager(QelMathTransformation(QelMathO, 2.5), factory.get(), QelMovedCopies);
      manager.SetIsoSimilitudeFixed(doParamsGrow);
      const auto& tool = *static_cast<const QelFilletSurface*>(manager.ReadImage(fillet))->GetToolData();
      // The chordal kind keeps its values in a chord law, the other two in a radius law.
      const QelLaw* const law = type == QelVariableChordalFillet ? tool.GetChordLaw() : tool.GetRadiusLaw();
      // The law starts with a value of 7 at 1, and 7 times 2.5 is 17.5. Its values are scaled
      // whether the parameters grow or not.
      EXPECT_NEAR(law->Eval(1), 17.5, 1e-12);
      double start, end;
      tool.GetMappingLaw()->GetDomain(start, end);
      EXPECT_EQ(end, doParamsGrow ? 2.5 : 1);
      // The values of the mapping law aren't scaled. With a domain that now ends at 2.5, the end
      // still maps to 1, where the radius or chord law has its end.
      EXPECT_NEAR(tool.GetMappingLaw()->Eval(end), 1, 1e-12);
    }
  }
}

// A fillet and its moved copy count as the same when compared under the motion that made the copy;
// a fillet with other sections does not. One case turns a ball on a line by a right angle about a
// skew axis, the other copies a helical fillet without moving it.
TEST_F(QelFilletSurfaceTest, IsConfusedWithItsMovedCopy) {
  const QelTestBall line{QelMathPlane(), 0, 1, 5, 0.3, 1.9};
  const QelMathTransformation turn(QelPIBY2, QelMathLine(QelMathO, QelMathVector(1, 2, 3)));
  struct Case {
    QelFilletSurface* fillet;
    QelMathTransformation motion;
  };
  for (const Case& c : {Case{Make(QelTestSections({0, 4, 9}, line)), turn},
                        Case{Make(QelTestBallOnHelix()), QelMathTransformation()}}) {
    QelTransfoManager copier(c.motion, factory.get(), QelMovedCopies);
    copier.Add(c.fillet, nullptr);
    copier.Run();
    const auto* const copy = static_cast<const QelFilletSurface*>(copier.ReadImage(c.fillet));
    EXPECT_NE(copy, c.fillet);
    // A fresh manager does the comparison, so it can't rely on what the copier remembers about the
    // pair and has to compare the geometry.
    QelTransfoManager manager(c.motion, factory.get(), QelMovedCopies);
    EXPECT_TRUE(manager.AreConfused(c.fillet, copy));
    EXPECT_FALSE(manager.AreConfused(c.fillet, Make(QelTestBallOnHelix(6))));
  }
}

// The orientations tell on which side of a support's normal the fillet lies.
TEST_F(QelFilletSurfaceTest, StaysOnItsSideOfTheSupports) {
  const QelMathTransformation mirror(QelMath3x3Matrix({-1, 0, 0}, {0, 1, 0}, {0, 0, 1}),
                                     QelMathVector(3, 0, 0)),
      turn(2, QelMathLine(QelMathO, QelMathVector(1, 2, 3)));
  const auto findSides = [](const QelFilletSurface* fillet) {
    const auto [u0, v0, u1, v1] = fillet->GetLimits().GetExtremities();
    // One corner of the fillet stands for the whole of it, as the fillet lies on one side of each
    // support.
    const QelMathPoint point = fillet->EvalPoint(fillet->CreateParam(u0, v0));
    std::array<bool, 2> areAbove;
    for (int k = 0; k < 2; ++k) {
      QelSurface* support;
      int orientation;
      fillet->GetSurface(k, support, orientation);
      const QelSurParam origin = support->CreateParam(0, 0);
      // The sign of the distance along the normal, turned by the orientation, tells the side. One
      // normal at (0, 0) is enough for this if the support is flat.
      areAbove[static_cast<std::size_t>(k)] =
          (point - support->EvalPoint(origin)) * (orientation * support->EvalNormal(origin)) > 0;
    }
    return areAbove;
  };
  // The mirror and its product with the turn reverse handedness, while the turn alone does not. So
  // the orientations are checked both where they may have to change and where they may not.
  for (const QelMathTransformation& motion : {mirror, turn, mirror * turn}) {
    QelFilletSurface* const fillet = MakeBy(QelConstantFillet);
    const auto before = findSides(fillet);
    QelTransfoManager copier(motion, factory.get(), QelMovedCopies);
    // The copy is checked first, while the fillet still stands where it was made; after that the
    // fillet itself is moved.
    EXPECT_EQ(findSides(static_cast<const QelFilletSurface*>(copier.ReadImage(fillet))), before);
    fillet->ApplyTransformation(motion);
    EXPECT_EQ(findSides(fillet), before);
  }
}

// Another fillet needs the supports where they are: the one that moves gets its own.
TEST_F(QelFilletSurfaceTest, LeavesSharedSupportsInPlace) {
  QelPlane* const floor = factory->CreatePlane(QelMathPlane());
  QelPlane* const wall =
      factory->CreatePlane(QelMathPlane(QelMathO, QelMathVector(1, 0, 0), QelMathVector(0, 0, 1)));
  const auto lineOn = [&](QelSurface* plane) {
    return factory->CreatePLine(plane->CreateParam(0, 5), plane->CreateParam(100, 5), plane);
  };
  QelPLine *const onFloor = lineOn(floor), *const onWall = lineOn(wall);
  // The arc has its centre at (u, 5, 5) and a radius of 5. It starts at (u, 5, 0) on the floor and
  // ends a quarter turn later at (u, 0, 5) on the wall, right on the two lines made above.
  const QelTestSections s({0, 100}, [](const QelTestNumber& u) {
    return QelTestArc{{u, 5, 5}, {0, 0, -1}, {0, -1, 0}, 5, 0, QelPIBY2};
  });
  const auto create = [&] {
    int orientation = 0;
    return factory->CreateFilletSurface(&s.params, &s.values, &s.d1, &s.d2, 0, 3, 6, 9, QelFilletRegular, 5.0,
                                        floor, wall, 1, 1, onFloor, onWall, orientation);
  };
  QelFilletSurface *const moved = create(), *const staying = create();
  const std::string before = Dump(staying);
  moved->ApplyTransformation(QelMathTransformation(QelMathPoint(1, 2, 3), 2));
  // The dump names the supports by tag, so this shows that the second fillet wasn't given other
  // ones either.
  EXPECT_EQ(Dump(staying), before);
  ExpectPoint(floor, 1, 2, {1, 2, 0});
  for (int k = 0; k < 2; ++k) {
    QelSurface* support = nullptr;
    QelGeometry* contact = nullptr;
    int orientation = 0;
    moved->GetSurface(k, support, orientation);
    EXPECT_NE(support, k == 0 ? floor : wall);
    const auto* const line = QelCast<const QelPCurve>(moved->GetContact(k, contact));
    ASSERT_NE(line, nullptr);
    // The contact has to move over to the new support as well. If it still lay on the old plane,
    // the fillet and its border would drift apart.
    EXPECT_EQ(line->GetSupport(), support);
    const QelMathPoint start = line->EvalPoint(line->GetStartLimit());
    QelSurParam param;
    // The start of the contact is looked up on the moved fillet and evaluated there. Getting the
    // same point back shows that the contact still lies on the surface.
    moved->GetParam(start, param);
    EXPECT_LE(moved->EvalPoint(param).DistanceTo(start), 1e-12);
  }
}

// The centres of the arcs lie on the side that the orientation tells, also after a mirror.
TEST_F(QelFilletSurfaceTest, TellsOnWhichSideTheCentresAre) {
  const QelTestBall line{QelMathPlane(), 0, 1, 5, 0.3, 1.9}, ring{QelMathPlane(), 30, 0, 5, 0.3, 1.9};
  const auto growing = [&](const QelTestNumber& u) {
    QelTestArc arc = line(u);
    arc.radius = u + 5;
    return arc;
  };
  const QelMathTransformation mirror(QelMath3x3Matrix({-1, 0, 0}, {0, 1, 0}, {0, 0, 1}),
                                     QelMathVector(3, 0, 0));
  for (QelFilletSurface* const fillet :
       {Make(QelTestSections({0, 4, 9}, line)), Make(QelTestSections({0, 4, 9}, growing)),
        Make(QelTestSections({0, 1, 2}, ring)), Make(QelTestBallOnHelix())}) {
    SCOPED_TRACE(fillet->GetGeometricRep()->IsA());
    // The second pass mirrors the same fillet in place, so the plain pass has to come first.
    for (const bool isMirrored : {false, true}) {
      SCOPED_TRACE(isMirrored);
      if (isMirrored) fillet->ApplyTransformation(mirror);
      const auto [u0, v0, u1, v1] = fillet->GetLimits().GetExtremities();
      // For these two kinds of held surface the path runs along v and the arc along u; for the
      // others it is the other way round.
      const bool isAlongV =
          fillet->GetGeometricRep()->IsATypeOf(0x6051005) || fillet->GetGeometricRep()->IsATypeOf(0x6053005);
      // These are the two ends of the first arc.
      const QelSurParam ends[] = {fillet->CreateParam(u0, v0),
                                  isAlongV ? fillet->CreateParam(u1, v0) : fillet->CreateParam(u0, v1)};
      // From both ends of an arc the right sense leads towards one centre, while the wrong one
      // leads away from it in two directions. The gaps are compared and not required to be zero,
      // because on a cone the normal is tilted out of the plane of the arc.
      const auto gapAt = [&](double sense) {
        QelMathPoint centers[2];
        for (int k = 0; k < 2; ++k)
          centers[k] =
              fillet->EvalPoint(ends[k]) + sense * fillet->GetRadius(ends[k]) * fillet->EvalNormal(ends[k]);
        return centers[0].DistanceTo(centers[1]);
      };
      EXPECT_LT(gapAt(fillet->GetFilletOrientation()), gapAt(-fillet->GetFilletOrientation()));
    }
  }
}

// An edge curve and a macro point stand for what lies on each surface around them.
TEST_F(QelFilletSurfaceTest, TouchesItsSupportsWhereTheContactsLie) {
  QelPlane* const floor = factory->CreatePlane(QelMathPlane());
  QelPlane* const wall =
      factory->CreatePlane(QelMathPlane(QelMathO, QelMathVector(1, 0, 0), QelMathVector(0, 0, 1)));
  const auto lineOn = [&](QelSurface* plane) {
    return factory->CreatePLine(plane->CreateParam(0, 0), plane->CreateParam(9, 0), plane);
  };
  QelPLine *const onFloor = lineOn(floor), *const onWall = lineOn(wall);
  QelGeometry* const edge = factory->CreateIntCurve(onFloor, onWall);
  QelMacroPoint *const vertex = factory->CreateMacroPoint(), *const elsewhere = factory->CreateMacroPoint();
  QelPoint* const point = factory->CreatePointOnSurface(wall->CreateParam(0, 0), wall);
  vertex->Append(point);
  // This point happens to lie at the origin of the floor, but it isn't a point on that surface. So
  // it gives no contact there: what counts is the surface an element belongs to, not its position.
  elsewhere->Append(factory->CreateCartesianPoint(0, 0, 0));

  const QelTestSections s = QelTestBallOnHelix();
  int orientation = 0;
  // The orientations 1, 2 and 3 aren't meant as senses. They differ so that the dump shows whether
  // each one stays with its support.
  const QelFilletSurface* const fillet =
      factory->CreateTriTangentFilletSurface(&s.params, &s.values, &s.d1, &s.d2, 0, 3, 6, 9, 0, floor, wall,
                                             floor, 1, 2, 3, edge, vertex, elsewhere, orientation);
  QelGeometry* contact;
  // From the edge curve the fillet picks the curve that lies on its first support, and below, from
  // the vertex, the point on its second one.
  EXPECT_EQ(fillet->GetContact(0, contact), onFloor);
  EXPECT_EQ(fillet->GetContact(1, contact), point);
  EXPECT_EQ(fillet->GetContact(2, contact), nullptr);
  const std::string held = "QelGenericFillet " + std::to_string(fillet->GetGeometricRep()->GetTag());
  const auto named = [](const QelIKvoObject* object) {
    return object->IsA() + (" " + std::to_string(object->GetTag()));
  };
  // The text is compared to the letter, with its double and trailing blanks. The tags are looked
  // up at run time, as they depend on what the factory made before.
  EXPECT_EQ(Dump(fillet),
            "  FilletSurface of Type =  GenericFillet \n"
            "  Refers to Surface : " +
                held +
                "\n"
                "  Support 1 is " +
                named(floor) +
                " with orientation 1\n"
                "  Support 2 is " +
                named(wall) +
                " with orientation 2\n"
                "  Support 3 is " +
                named(floor) +
                " with orientation 3\n"
                "  Contact 1 is " +
                named(onFloor) +
                "\n"
                "  Contact 2 is " +
                named(point) +
                "\n"
                "  Radius            : 0\n"
                "  BordersWithSupportsSwapped   : 0\n"
                "  Configuration = 0 [  ] \n"
                "  === Tool Information ===\n"
                "  Type :  TriTangentFillet \n"
                "    Support 3 is " +
                named(floor) +
                " with orientation 3\n"
                "    Contact 3 is NULL\n");
}

// It holds a generic fillet, whatever its shape.
TEST_F(QelFilletSurfaceTest, CanDoWithoutSupports) {
  // These sections would fit a cylinder exactly. Without supports the fillet holds a generic
  // fillet all the same.
  const QelTestSections s({0, 4, 9}, QelTestBall{QelMathPlane(), 0, 1, 5, 0.3, 1.9});
  QelCurve* const spine = factory->CreateLine(QelMathO, QelMathPoint(9, 0, 0));
  QelLaw* const law = factory->CreateLinearLaw(0, 5, 1, 7);
  // The count starts at -1, so that the 0 expected below must have been written by the call.
  int orientation = 0, count = -1;
  const QelFilletSurface* const fillets[] = {
      factory->CreateFilletSurface(&s.params, &s.values, &s.d1, &s.d2, 0, 3, 6, 9, QelFilletRegular, 5.0,
                                   nullptr, nullptr, 1, 1, nullptr, nullptr, orientation),
      factory->CreateFilletSurface(&s.params, &s.values, &s.d1, &s.d2, 0, 3, 6, 9, QelFilletRegular, spine,
                                   law, law, nullptr, nullptr, 1, 1, nullptr, nullptr, orientation, 0)};
  constexpr int links[] = {1, 8};  // the second one lists its missing supports
  for (int k = 0; k < 2; ++k) {
    ASSERT_NE(Held<QelGenericFillet>(fillets[k]), nullptr);
    const QelTestRecord record(*fillets[k]);
    EXPECT_EQ(record.links.Size(), links[k]);
    // An object of the same class without data is filled from the record. Nothing of a former
    // fillet can cover up what reading leaves out.
    auto* const read =
        static_cast<QelFilletSurface*>(QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
                                           ->CreateEmpty(*fillets[k]->GetImplKvo()));
    record.Read(*read);
    read->GetNumberOfSupports(count);
    EXPECT_EQ(count, 0);
    EXPECT_EQ(QelTestRecord(*read).bytes, record.bytes);
  }
}

// On an edge, with a small opening, and along a circle on a plane.
TEST_F(QelFilletSurfaceTest, TellsWhichPartOfItsContactIsInUse) {
  // The ball has a radius of 10 and runs along a circle of radius 40 at height 0. The arc ends
  // right below the centre, so it touches the plane at height -10 along a circle of radius 40.
  const QelTestBall ball{QelMathPlane(), 40, 0, 10, QelPIBY2 - 0.3, QelPIBY2};
  const QelTestSections s({0, 1, 2}, [&](const QelTestNumber& u) {
    QelTestArc arc = ball(u);
    // The opening shrinks from 0.3 at u = 0 to 0.26 at u = 2.
    arc.startAngle = arc.startAngle + u * u * 0.01;  // or a torus would fit
    return arc;
  });
  QelPlane* const floor = factory->CreatePlane(
      QelMathPlane(QelMathPoint(0, 0, -10), QelMathVector(1, 0, 0), QelMathVector(0, 1, 0)));
  QelGeometry* const edge = factory->CreateLine(QelMathO, QelMathPoint(9, 0, 0));
  struct Case {
    double radius, start, end;  // of the contact
    bool isWhole;               // all of it is used
  };
  // The second one lies beside the fillet, and the third one starts beside the part that is in use.
  for (const auto& [radius, from, to, isWhole] :
       {Case{40, 0, 2, false}, Case{41, 0, 2, true}, Case{40, 0.5, 0.5 + Qel2PI, true}}) {
    SCOPED_TRACE(QelNumberText(radius) + ", " + QelNumberText(from));
    QelPCurve* const contact = factory->CreatePCircle(radius, floor->CreateParam(0, 0), from, to, floor);
    int orientation = 0;
    QelFilletSurface* const fillet =
        factory->CreateFilletSurface(&s.params, &s.values, &s.d1, &s.d2, 0, 3, 6, 9, QelFilletRegular, 10.0,
                                     edge, floor, 1, 1, edge, contact, orientation);
    ASSERT_NE(Held<QelGenericFillet>(fillet), nullptr);
    const auto [u0, v0, u1, v1] = fillet->GetLimits().GetExtremities();
    QelKvoQueryManager manager;
    fillet->PropagateQuery(nullptr, {u0, v0, 0.5 * (u0 + u1), v1, fillet->GetParamReference()}, manager);
    QelCrvLimits used;
    ASSERT_TRUE(manager.GetRecordedCurveLimits(contact, used));
    // If all of the contact counts as used, the answer has to reach its maximal limits and not
    // merely the current ones.
    const auto [start, end] = (isWhole ? contact->GetMaxLimits() : contact->GetLimits()).GetExtremities();
    EXPECT_NEAR(used.GetRange().GetLow(), start, 1e-8);
    EXPECT_NEAR(used.GetRange().GetHigh(), isWhole ? end : 0.5 * (start + end), 1e-8);
  }
}

// A fillet and the splines along its contacts have the same parameters, and are cut together.
TEST_F(QelFilletSurfaceTest, IsUsedWhereItsContactsAre) {
  const QelTestSections s({0, 5, 10}, [](const QelTestNumber& u) {
    const QelTestNumber radius = u * u * 0.01 + 5;
    // The radius grows from 5 at u = 0 to 6 at u = 10. The arc starts on the floor at (u, radius,
    // 0) and ends on the wall at (u, 0, radius).
    return QelTestArc{{u, radius, radius}, {0, 0, -1}, {0, -1, 0}, radius, 0, QelPIBY2};
  });
  QelPlane* const floor = factory->CreatePlane(QelMathPlane());
  QelPlane* const wall =
      factory->CreatePlane(QelMathPlane(QelMathO, QelMathVector(1, 0, 0), QelMathVector(0, 0, 1)));
  // The numbers 0 and 1 pick x and y of the arc's start, 3 and 5 pick x and z of its end. These
  // are the coordinates on the floor and the wall, so the splines have the very parameters of the
  // fillet.
  QelPCurve* const onFloor = factory->CreatePSpline(&s.params, &s.values, &s.d1, &s.d2, 0, 1, floor);
  QelPCurve* const onWall = factory->CreatePSpline(&s.params, &s.values, &s.d1, &s.d2, 3, 5, wall);
  int orientation = 0;
  QelFilletSurface* const fillet =
      factory->CreateFilletSurface(&s.params, &s.values, &s.d1, &s.d2, 0, 3, 6, 9, QelFilletRegular, 5.0,
                                   floor, wall, 1, 1, onFloor, onWall, orientation);
  auto& impl = QelImplOf<QelFilletSurfaceKvo>(*fillet);
  EXPECT_EQ(impl.QueryLimitsManagement(nullptr), 0x71u);
  EXPECT_EQ(ImplOf(MakeBy(QelTriTangentFillet)).QueryLimitsManagement(nullptr), 1u);

  struct Case {
    // Where the two contacts and the held surface are cut. The fillet asks for new limits as soon
    // as one of the three differs: 8, 8 and 8 agree, while 8.5 on the wall or on the held surface
    // doesn't.
    double floorEnd, wallEnd, filletEnd;
    bool asks;
  };
  for (const Case& c : {Case{8, 8, 8, false}, Case{8, 8.5, 8, true}, Case{8, 8, 8.5, true}}) {
    QelKvoQueryManager manager;
    manager.MustPropagateToCurve(nullptr, Limits(onFloor, 0, c.floorEnd), onFloor);
    manager.MustPropagateToCurve(nullptr, Limits(onWall, 0, c.wallEnd), onWall);
    auto* const held = const_cast<QelSurface*>(fillet->GetGeometricRep());
    manager.MustPropagateToSurface(nullptr, {0, 0, c.filletEnd, 1, held->GetParamReference()}, held);
    impl.DoLimitsRequest(QelKvoAskLimits, manager);
    EXPECT_EQ(manager.HasLimitsRequest(fillet), c.asks) << c.wallEnd << ", " << c.filletEnd;
  }
  QelKvoQueryManager manager;
  // The wall's spline is already used from 1 to 9, while the fillet is asked for 2 to 6. As all
  // are cut together, the floor's spline has to cover both ranges, which gives 1 to 9.
  manager.MustPropagateToCurve(nullptr, Limits(onWall, 1, 9), onWall);
  fillet->PropagateQuery(nullptr, {2, 0, 6, 1, fillet->GetParamReference()}, manager);
  QelCrvLimits used;
  ASSERT_TRUE(manager.GetRecordedCurveLimits(onFloor, used));
  ExpectEnds(used, 1, 9);

  // Contacts of other kinds are looked for along their own border.
  const double coefficients[] = {5, 0, 0.01};
  const QelMathLinearX along(0, 1);
  const QelMathPolynomX across(2, coefficients);
  QelPCurve* contacts[2];
  for (const int k : {0, 1})
    contacts[k] = factory->CreatePCurveEquation(&along, &across, 0, 10, 0, 10, k == 0 ? floor : wall);
  const QelFilletSurface* const other =
      factory->CreateFilletSurface(&s.params, &s.values, &s.d1, &s.d2, 0, 3, 6, 9, QelFilletRegular, 5.0,
                                   floor, wall, 1, 1, contacts[0], contacts[1], orientation);
  // A new manager holds no ranges from before, so each contact gets just what the fillet covers, 2
  // to 6. The ends are searched for on the border, hence the tolerance.
  QelKvoQueryManager query;
  QelImplOf<QelFilletSurfaceKvo>(*other).PropagateQuery(nullptr, {2, 0, 6, 1, other->GetParamReference()},
                                                        query);
  for (const QelPCurve* const contact : contacts) {
    ASSERT_TRUE(query.GetRecordedCurveLimits(contact, used));
    EXPECT_NEAR(used.GetRange().GetLow(), 2, 1e-8);
    EXPECT_NEAR(used.GetRange().GetHigh(), 6, 1e-8);
  }
}

// The data a fillet gives back depends on its kind: asking a constant fillet for a spine and laws
// throws. Supports are numbered from 0, so index 1 is the second one, and 3 is out of range for
// each kind.
TEST_F(QelFilletSurfaceTest, AnswersWhatItWasMadeFrom) {
  QelFilletSurface* const fillet = MakeBy(QelConstantFillet);
  EXPECT_EQ(fillet->GetRadius(), 5);
  double radius = 0;
  fillet->GetConstantFilletData(radius);
  EXPECT_EQ(radius, 5);
  QelCurve* spine;
  QelLaw *law, *mapping;
  EXPECT_THROW(fillet->GetVariableFilletData(spine, law, mapping), QelGeometricObjectsInternalError);
  QelSurface* support = nullptr;
  int orientation = 0, count = 0;
  fillet->GetSurface(1, support, orientation);
  EXPECT_NE(support, nullptr);
  EXPECT_EQ(orientation, -1);
  EXPECT_THROW(fillet->GetSurface(3, support, orientation), QelGeometricObjectsInternalError);
  fillet->GetNumberOfSupports(count);
  EXPECT_EQ(count, 2);
  MakeBy(QelTriTangentFillet)->GetNumberOfSupports(count);
  EXPECT_EQ(count, 3);
}

}  // namespace
