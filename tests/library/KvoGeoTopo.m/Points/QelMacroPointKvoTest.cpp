/*
 * Exercises a point that stands for several others: how components are added, searched, compared,
 * stored, moved, cloned, checked and dumped. The fixture builds such points from lists and reads
 * their components back by stepping with Next, so most checks compare whole lists in order. A
 * recurring theme is nesting, since one of these points may hold another and takes over its
 * components too, while circles and duplicates are kept out. Expected texts and tags in some tests
 * depend on the order in which objects are created.
 */
#include "library/KvoGeoTopo.m/Points/QelMacroPointKvo.h"

#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <memory>
#include <string>
#include <vector>

#include "library/PointKvo.m/Points/QelPointTest.h"
#include "library/QelTestRecord.h"
#include "platform/framework/QelDebug.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/framework/QelTestReports.h"
#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPointOnCurve.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCompareGeometry.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/objects/QelTwx_CHECKUP.h"

namespace {

using Points = std::vector<QelPoint*>;

class QelMacroPointKvoTest : public QelPointTest {
 protected:
  QelMacroPoint* Create(const Points& components = {}) {
    QelMacroPoint* const macro = factory->CreateMacroPoint();
    for (QelPoint* const point : components) macro->Append(point);
    return macro;
  }
  QelPoint* CreateAt(double x) { return factory->CreateCartesianPoint(x, 0, 0); }
  QelPoint* CreateOn(QelCurve* curve, double t = 0) {
    return factory->CreatePointOnCurve(curve->CreateParam(t), curve);
  }
  QelPoint* CreateOn(QelSurface* surface) {
    return factory->CreatePointOnSurface(QelSurParam(0, 0, nullptr), surface);
  }
  // Starts at null and steps until Next returns null. The result keeps the stored order and lists
  // a nested macro point as a component of its own.
  static Points ComponentsOf(const QelMacroPoint* macro) {
    Points points;
    for (QelPoint* point = macro->Next(nullptr); point; point = macro->Next(point)) points.push_back(point);
    return points;
  }
  // Gives access to methods that the interface does not offer, such as the nested search. The cast
  // is unchecked and relies on the implementation being a QelMacroPointKvo.
  static const QelMacroPointKvo& ImplOf(const QelMacroPoint* macro) {
    return static_cast<const QelMacroPointKvo&>(*macro->GetImplKvo());
  }
  static int Compare(const QelMacroPoint* first, const QelMacroPoint* second, short level = 999) {
    auto* const configuration = new QelSoftwareConfiguration;
    configuration->SetLevel(level);
    QelCompareContext context(configuration, 0);
    // The reference that comes with new is given up once the context has been built from the
    // configuration, not earlier.
    configuration->Release();
    const std::unique_ptr<QelCompareGeometry> compare(QelCompareGeometry::CreateCompareGeometry(&context));
    compare->SetGeometries(first, second);
    compare->Run();
    return compare->GetOutcome();
  }

  // These initializers already use factory, so the base class must have it ready after its
  // constructor and not just in SetUp.
  QelLine* const line = factory->CreateLine(QelMathPoint(0, 0, 0), QelMathPoint(0, 10, 0));
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
};

TEST_F(QelMacroPointKvoTest, TakesTheComponentsOfAnotherOne) {
  QelPoint *const place = CreateAt(0), *const onLine = CreateOn(line), *const onPlane = CreateOn(plane);
  QelMacroPoint* const given = Create({place, onLine, onPlane});
  // Components of the appended macro point come first and the macro point itself comes last.
  EXPECT_EQ(ComponentsOf(Create({given})), (Points{place, onLine, onPlane, given}));
  QelPoint* const own = CreateAt(0);
  // The second own is dropped, so full starts as own and onLine.
  QelMacroPoint* const full = Create({own, onLine, own});
  EXPECT_EQ(full->Append(given), given);
  // Of what given brings, onLine is already there, and place is left out where own, a Cartesian
  // point at the same x = 0, already stands.
  EXPECT_EQ(ComponentsOf(full), (Points{own, onLine, onPlane, given}));

  // No circle, and nothing of what was refused stays.
  const QelTestReports reports;
  QelMacroPoint* const outer = Create({full});
  // The three cases are the point itself, one that holds it directly and one that holds it through
  // full. Together with the null below they make the four reports.
  for (QelMacroPoint* const refused : {given, full, outer}) EXPECT_EQ(given->Append(refused), nullptr);
  EXPECT_EQ(ComponentsOf(given), (Points{place, onLine, onPlane}));
  EXPECT_EQ(given->Append(nullptr), nullptr);
  EXPECT_EQ(reports.GetCount(), 4);

  full->Remove(onLine);
  EXPECT_EQ(ComponentsOf(full), (Points{own, onPlane, given}));
  EXPECT_FALSE(full->Contains(onLine));
  // With true the search also goes into nested macro points, and given still holds onLine.
  EXPECT_TRUE(ImplOf(full).Contains(onLine, true));
}

// Each one holds all that came before it.
TEST_F(QelMacroPointKvoTest, IsSearchedOnceHoweverOftenItIsHeld) {
  Points all{CreateAt(7)};
  // The braces select the vector's iterator range constructor, so each new point gets the earlier
  // ones, newest first. The last holds 39 macro points and the one Cartesian point, 40 in all.
  for (int i = 0; i < 40; ++i) all.push_back(Create({all.rbegin(), all.rend()}));
  const auto* const last = QelCast<QelMacroPoint>(all.back());
  EXPECT_EQ(ComponentsOf(last).size(), 40u);
  // Another point at x = 7 is not a component, as identity counts and not position, so the search
  // has to look everywhere. Following each path anew would reach the innermost point 2^39 times;
  // visiting each macro point once keeps this and the box below quick.
  EXPECT_FALSE(ImplOf(last).Contains(CreateAt(7), true));
  EXPECT_EQ(last->GetBoundingBox().GetLow().GetX(), 7);
  ExpectAt(last, {7, 0, 0});
}

TEST_F(QelMacroPointKvoTest, ACartesianPointTellsTheLocation) {
  QelMacroPoint* const macro = Create();
  EXPECT_EQ(ErrorCodeOf([&] { macro->GetMathPoint(); }), 0x2000Fu);
  EXPECT_TRUE(macro->GetBoundingBox().IsEmpty());
  macro->Append(CreateOn(line, 2));
  macro->Append(CreateOn(plane));
  // With no Cartesian point among them, the first component decides.
  ExpectAt(macro, line->EvalPoint(line->CreateParam(2)));
  QelPoint* const place = CreateAt(9);
  macro->Append(place);
  // Though appended last, the Cartesian point takes over, and removing it below hands the location
  // back to the first component.
  ExpectAt(macro, {9, 0, 0});
  EXPECT_EQ(macro->GetBoundingBox().GetHigh().GetX(), 9);
  // It hears of its components' changes.
  const unsigned stamp = StampOf(macro);
  // Changes the component directly, so the macro point's stamp can rise only if the change is
  // passed on to it.
  QelCast<QelCartesianPoint>(place)->SetX(8);
  EXPECT_GT(StampOf(macro), stamp);
  ExpectAt(macro, {8, 0, 0});
  macro->Remove(place);
  ExpectAt(macro, line->EvalPoint(line->CreateParam(2)));
}

TEST_F(QelMacroPointKvoTest, FindsTheComponentsOnASupport) {
  QelLine* const other = factory->CreateLine(QelMathPoint(0, 0, 0), QelMathPoint(10, 0, 0));
  QelPoint *const first = CreateOn(line), *const second = CreateOn(line), *const onPlane = CreateOn(plane);
  const QelMacroPoint* const macro = Create({CreateOn(other), first, onPlane, second});
  EXPECT_EQ(macro->Next(nullptr, line), first);
  EXPECT_EQ(macro->NextPointOnSupport(first, line), second);
  EXPECT_EQ(macro->Next(second, line), nullptr);
  // The start may be any component, even one off the support asked for: the search goes on from
  // its place in the list.
  EXPECT_EQ(macro->Next(first, plane), onPlane);
  EXPECT_EQ(macro->Next(nullptr, first), nullptr);  // no support
  EXPECT_EQ(macro->Next(CreateAt(1)), nullptr);     // not in it
}

TEST_F(QelMacroPointKvoTest, ComparesComponentsInTheirOrder) {
  QelPoint *const a = CreateAt(1), *const b = CreateAt(2);
  const QelMacroPoint* const macro = Create({a, b});
  // Of two Cartesian points the first one tells the location, so the order matters beyond the
  // comparison.
  ExpectAt(macro, {1, 0, 0});
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  // The duplicate keeps tags, so the same tag finds the counterpart.
  EXPECT_EQ(Compare(macro, QelCast<QelMacroPoint>(loaded->FindObjectFromTag(macro->GetTag()))),
            QelCompareSame);
  EXPECT_EQ(Compare(macro, Create({b, a})), QelCompareDifferent);
  EXPECT_EQ(Compare(macro, Create({a})), QelCompareDifferent);
  EXPECT_EQ(Compare(Create(), Create()), QelCompareSame);

  // Old comparisons also see that one had more components once.
  Points five;
  for (int i = 0; i < 5; ++i) five.push_back(CreateAt(i));
  QelMacroPoint *const shrunk = Create(five), *const grown = Create(five);
  QelPoint* const sixth = CreateAt(6);
  shrunk->Append(sixth);
  shrunk->Remove(sixth);
  // Both hold the same five points again, and a comparison at the default level sees no trace of
  // the sixth.
  EXPECT_EQ(Compare(shrunk, grown), QelCompareSame);
  EXPECT_EQ(Compare(shrunk, grown, QelKvoVersionLevel_CompareGeometry_CheckNbPointMax - 1),
            QelCompareDifferent);
}

TEST_F(QelMacroPointKvoTest, RecordsHoldTheLinks) {
  QelPoint *const a = CreateAt(1), *const b = CreateAt(2);
  const QelMacroPoint* const macro = Create({a, b});
  // From version 1009 on nothing but links is written. Version 1008 also stores their number in
  // four bytes, lowest first, hence 2, 0, 0, 0.
  EXPECT_TRUE(QelTestRecord(*macro, 1009).bytes.empty());
  QelTestRecord old(*macro, 1008);
  EXPECT_EQ(old.bytes, (std::vector<unsigned char>{2, 0, 0, 0}));
  const auto read = [&](const QelTestRecord& record, int version) {
    QelMacroPoint* const copy = Create();
    record.Read(*copy, version);
    return ComponentsOf(copy);
  };
  EXPECT_EQ(read(old, 1008), (Points{a, b}));
  old.bytes[0] = 3;
  // The count says 3 but there are two links, and such a record is refused instead of being read
  // in part.
  EXPECT_THROW(read(old, 1008), QelGeoObIntError);
  old.links = {a, a, b};
  // Three links now match the count. The repeated a is dropped only after that check, so a and b
  // remain.
  EXPECT_EQ(read(old, 1008), (Points{a, b}));

  // Two that hold each other, as in a damaged file: one of the links goes.
  QelMacroPoint *const inner = Create(), *const outer = Create({inner, a});
  old.links = {outer, b};
  // As outer already holds inner, the link back to outer is the one to go. At version 1009 the
  // bytes are not consulted: they still say 3, while there are two links.
  old.Read(*inner, 1009);
  EXPECT_EQ(ComponentsOf(inner), Points{b});

  EXPECT_TRUE(macro->GetImplKvo()->IsSmallerThan255BytesOnDisk());
  QelMacroPoint* const large = Create();
  // The size grows with the number of components: two stay under the bound, sixteen do not.
  for (int i = 0; i < 16; ++i) large->Append(CreateAt(i));
  EXPECT_FALSE(large->GetImplKvo()->IsSmallerThan255BytesOnDisk());
}

TEST_F(QelMacroPointKvoTest, MovesWithItsComponents) {
  const QelMathTransformation up(QelMathVector(0, 0, 5));
  QelPoint* const shared = CreateAt(2);
  QelMacroPoint* const macro = Create({CreateOn(line), shared});
  const QelMacroPoint* const other = Create({shared});
  macro->ApplyTransformation(up);
  for (const QelPoint* const point : ComponentsOf(macro)) EXPECT_EQ(point->GetZ(), 5);
  // A shared component must not drag the other macro point along, so macro moves a copy of it and
  // the original stays at z = 0.
  ExpectAt(other, {2, 0, 0});

  const QelFactoryOwner elsewhere(QelCreateKvoContainer(0, 1.0));
  QelTransfoManager manager(up, elsewhere.get(), QelMovedCopies);
  const auto* const copy = QelCast<QelMacroPoint>(manager.ReadImage(macro));
  ASSERT_NE(copy, nullptr);
  // The macro point already stands at z = 5, and the manager applies the same shift again for the
  // copies in the other container.
  for (const QelPoint* const point : ComponentsOf(copy)) EXPECT_EQ(point->GetZ(), 10);

  // Components with one image become one.
  QelCloneManager merging(factory.get(), QelDuplicate);
  QelPoint* const image = CreateAt(3);
  // Each component gets the same image beforehand, so the clone finds it twice and must store it
  // once.
  for (QelPoint* const point : ComponentsOf(macro)) merging.Add(point, image);
  EXPECT_EQ(ComponentsOf(QelCast<QelMacroPoint>(merging.ReadImage(macro))), Points{image});
}

// Switches are read once, so this takes processes of its own.
TEST_F(QelMacroPointKvoTest, ASwitchHasCopiesChecked) {
  // In this style the child process starts the test program afresh and so reads the switches from
  // the environment it inherits.
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  const auto copyAndExit = [&] {
    // The rule prints the tag of each point it is called for, which makes the checks visible in
    // the error output that the patterns below match.
    QelKvoCleanerRegisterRule(580, [](QelIKvoObject* point, QelTwx_CHECKUP*, const QelGeoClnCheckParameter*) {
      std::fprintf(stderr, "%u ", point->GetTag());
      return 0;
    });
    const QelMacroPoint* const macro = Create({CreateAt(1), CreateAt(2)});
    QelPoint* const image = CreateAt(3);
    QelCloneManager merging(factory.get(), QelDuplicate);
    for (QelPoint* const point : ComponentsOf(macro)) merging.Add(point, image);
    merging.ReadImage(macro);
    QelExit(0);
  };
  // Without the switches the rule is not called, so nothing may be printed.
  EXPECT_EXIT(copyAndExit(), testing::ExitedWithCode(0), "^$");
  const char* const names[] = {"QelKvoDebugAvailable", "Kvo_CHECK_Hjq_1_SERVICES"};
  for (const char* const name : names) setenv(name, "1", 1);
  // The tags follow from creation order: the fixture's line and plane take 1 and 2, the components
  // 3 and 4, the macro point 5, the image 6 and the clone 7. The rule runs twice on the original
  // and once on the clone, with the message in between. Dots match any character.
  EXPECT_EXIT(copyAndExit(), testing::ExitedWithCode(0),
              "^5 5  QelMacroPointKvo::Clone error for QelMacroPointKvo_5 image is QelMacroPointKvo_7 "
              "QelCartesianPointKvo.0._3 and QelCartesianPointKvo.1._4 have same image"
              "QelCartesianPointKvo_6 stored only once in MPT \n7 $");
  // The environment belongs to the whole process, so later tests would otherwise run with the
  // switches on.
  for (const char* const name : names) unsetenv(name);
}

TEST_F(QelMacroPointKvoTest, TheCheckFindsComponentsThatLieApart) {
  const double resolution = factory->GetResolution();
  // Gaps are multiples of the factory's resolution. The cases lie on either side of the bounds
  // between the three severities, not exactly on them.
  const struct {
    double gap;
    QelKvoFinding::Severity severity;
    const char *item, *diagnostic;
  } cases[] = {{0.5, QelKvoFinding::Severity::Respect, "IsDefined", ""},
               {99, QelKvoFinding::Severity::Warning, "Geometry", "Gap"},
               {200, QelKvoFinding::Severity::PotDeVin, "Geometry", "Gap"}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.gap);
    QelTwx_CHECKUP report(true, true);
    // Both components are Cartesian points on the x axis, so their distance is the gap itself, and
    // the finding reports it as its first text.
    Create({CreateAt(0), CreateAt(c.gap * resolution)})->GetImplKvo()->CheckUp(&report);
    ASSERT_EQ(report.GetFindings().size(), 1u);
    const QelKvoFinding& finding = report.GetFindings()[0];
    EXPECT_EQ(finding.severity, c.severity);
    EXPECT_EQ(finding.item, c.item);
    EXPECT_EQ(finding.diagnostic, c.diagnostic);
    EXPECT_EQ(finding.texts[0], QelTwx_CHECKUP::Number(c.gap * resolution));
  }
  // An empty macro point does not pass as 0, and the check accepts a null report.
  EXPECT_EQ(Create()->GetImplKvo()->Check(nullptr), 1);
}

TEST_F(QelMacroPointKvoTest, ListsWhatItStandsFor) {
  QelPoint *const a = CreateAt(1), *const b = CreateOn(line);
  const QelMacroPoint* const macro = Create({b, Create({a}), a});
  QelListPtrQelPoint list;
  ImplOf(macro).GetAllGeometricRep(list, nullptr);
  // The nested macro point is replaced by what it holds, and a, reached both directly and through
  // it, is listed once.
  EXPECT_EQ(list, (QelListPtrQelPoint{b, a}));
  QelKvoOutput output(3);
  Create({a})->GetImplKvo()->Dump(output);
  EXPECT_EQ(output.GetText(),
            "Number of components in Macro-Point : 1\n    Component #1 : QelCartesianPointKvo_" +
                std::to_string(a->GetTag()) + "\n");
}

// As when a vertex is merged again and again.
TEST_F(QelMacroPointKvoTest, ManyInsideEachOtherLoadAtOnce) {
  const auto ticksFor = [&](int depth) {
    const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0));
    QelPoint* point = model->CreateCartesianPoint(1, 2, 3);
    for (int i = 0; i < depth; ++i) {
      QelMacroPoint* const around = model->CreateMacroPoint();
      // Each level also takes over the components of the one inside, so level k holds k of them
      // and the links grow with the square of the depth.
      around->Append(point);
      point = around;
    }
    // The clock starts once the model is built, so the measurement covers the duplication and not
    // the nesting. It counts processor time, which other programs disturb less than wall time.
    const std::clock_t start = std::clock();
    EXPECT_TRUE(QelFactoryOwner(QelDuplicateKvoContainer(model.get())));
    return std::clock() - start;
  };
  const std::clock_t few = ticksFor(50);
  // Comparing two depths avoids a fixed time that would depend on the machine. The links grow from
  // 1275 to 20100, about 16 times. Cubic effort would give 64 times and still pass, while the
  // fourth power, 256 times, or a search along every path would not.
  EXPECT_LT(ticksFor(200), 80 * few);
}

}  // namespace
