/*
 * Writes edge curves in records of several versions and reads them back, either directly through a
 * test record or through a saved container. Most tests read into another edge of the same kind but
 * with different curves, so whatever the record fails to bring back shows. Old records hold less
 * than newer ones, so further tests look at what is worked out on reading, what is refused on
 * writing and which damaged numbers are rejected. Some patch or build the bytes themselves and so
 * depend on the layout of the record.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <cstddef>
#include <cstdio>
#include <cstring>
#include <string>
#include <vector>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveTestModel.h"
#include "library/QelTestRecord.h"
#include "platform/framework/QelTestReports.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelMacroPoint.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPNurbs.h"
#include "platform/interfaces/QelPointOnEdgeCurve.h"
#include "platform/interfaces/QelSimCurve.h"
#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelSetOfPointsMapX.h"
#include "platform/objects/QelSurParam.h"
#include "platform/stream/LimitCompactInfo.h"

namespace {

class QelEdgeCurveRecordTest : public QelEdgeCurveTest {
 protected:
  // Not every test writes the file. Removing one that isn't there merely fails, and the result is
  // ignored.
  ~QelEdgeCurveRecordTest() override { std::remove(path.c_str()); }

  // Neither option, each of the two alone, and both together.
  static constexpr unsigned kOptions[] = {0, 0x4000, 0x400000, 0x404000};

  // Of the same kind, with other curves, to read a record into.
  QelIntCurve* CreateOther() { return factory->CreateIntCurve(CreateStraight(0, 1), CreateStraight(0, 1)); }

  QelPointOnEdgeCurve* CreatePoint(QelCurve* curve, double param, QelCurve* edge) {
    QelCrvParam given(param, nullptr);
    return factory->CreatePointOnEdgeCurve(1, &curve, &given, edge);
  }
  template <class I>
  static I* ReadInto(I* other, const QelIKvoObject* edge, int version) {
    const QelTestRecord record(*edge, version);
    EXPECT_EQ(record.Read(*other, version), record.bytes.size());
    return other;
  }

  // The process number keeps test runs at the same time from writing to one file.
  const std::string path = testing::TempDir() + "QelEdgeCurveRecordTest_" + std::to_string(::getpid());
  QelPCurve* const a = CreateStraight(0, 10);
  QelPCurve* const b = CreateStraight(5, 25, 12.5, -0.5);  // b = 25 - 2 * a
};

TEST_F(QelEdgeCurveRecordTest, ComesBackToTheLastBit) {
  QelPLine* const line = factory->CreatePLine(QelSurParam(0, 0, nullptr), QelSurParam(10, 0, nullptr),
                                              factory->CreatePlane(QelMathPlane()));
  QelIntCurve* const edge = factory->CreateIntCurve(line, a);
  // Ties in b as a third curve, which runs against the line.
  const QelLinearMapX map(line, line->GetLimits(), b, b->GetLimits(), 0, -1);
  edge->SetMapX(&map);
  edge->SetSharpness(line, a, 1, -1);
  edge->SetSharpness(b, a, 2, 0);
  // The second limit has no exact binary form, so any rounding on the way would show in the bytes.
  for (const double end : {10.0, 10.0 / 3}) {
    edge->SetLimits(Limits(edge, 0, end));
    for (const int version : {1002, 1003, 1012, 1710}) {
      for (const unsigned options : kOptions) {
        const QelTestRecord record(*edge, version, options);
        QelIntCurve* const other = CreateOther();
        EXPECT_EQ(record.Read(*other, version, options), record.bytes.size());
        // Writing the read edge again and comparing the bytes covers all that the record holds,
        // without asking for each value.
        const QelTestRecord again(*other, version, options);
        EXPECT_EQ(again.bytes, record.bytes) << version << " " << options;
        // Before 1003 the links are the three curves. From then on there are four more, as many as
        // the two sharpness calls name.
        EXPECT_EQ(again.links.Size(), version < 1003 ? 3 : 7);

        LimitCompactInfo limits;
        QelKvoStream in(record.bytes.data(), record.bytes.size());
        // The reader can't tell the version or the options from the bytes, so both have to be set
        // as they were for writing.
        in.GetImpl()->SetVersion(version);
        in.GetImpl()->SetOptions(options);
        // A copy, because reading takes a list that it may change.
        QelListPtrQelIKvoObject links = record.links;
        const unsigned before = GetCount();
        // Reads only the limits out of the full record. The limit has to be exact, and no object
        // may be created on the way.
        other->GetImplKvo()->SpecificUnstreamLimitsForIncrementalStream(in.GetImpl(), links, limits);
        EXPECT_EQ(limits.values[1], end);
        EXPECT_EQ(GetCount(), before);
      }
    }
  }
}

// A vertex, its points and all curves of its edges, through files.
TEST_F(QelEdgeCurveRecordTest, FilesOfEachVersionKeepAllLinks) {
  // Parameter 1.5 on this curve, 19 on b and 3 on a are all the place x = 3, where the vertex
  // stands.
  QelPCurve* const c = CreateStraight(0, 5, 0, 2);
  QelIntCurve* const inner = factory->CreateIntCurve(a, b);
  QelPointOnEdgeCurve* const onInner = CreatePoint(b, 19, inner);
  QelMacroPoint* const vertex = factory->CreateMacroPoint();
  vertex->Append(onInner);
  const auto linksOf = [](QelGeoFactory& model) {
    std::vector<std::vector<unsigned>> tags;
    // Tags count up from 1, and the walk stops at the first one without an object. The count
    // compared further down shows that no gap ended it early.
    for (unsigned tag = 1; const QelIKvoObject* const object = model.FindObjectFromTag(tag); ++tag) {
      tags.emplace_back();
      QelListPtrQelIKvoObject links;
      object->GetLinks(links, QelKvoOwnLinks);
      for (const QelIKvoObject* const link : links) tags.back().push_back(link->GetTag());
    }
    return tags;
  };
  for (const int version : {1000, 1001, 1002, 1003, 1005, 1007, 1009, 1010, 1012, 1708, 1710}) {
    // The versions must rise in this list: the merged curve is added once and stays in the model
    // for all later rounds, and the versions before could not save it.
    if (version == 1002) {  // the first one that knows these
      QelMergedCurve* const edge = factory->CreateMergedCurve(inner, {}, c, {});
      edge->SetLimits(Limits(edge, 2, 4));
      vertex->Append(CreatePoint(c, 1.5, edge));
    }
    SCOPED_TRACE(version);
    ASSERT_EQ(QelSaveKvoContainer(factory.get(), path.c_str(), version), 0);
    const QelFactoryOwner loaded(QelLoadKvoContainer(path.c_str()));
    EXPECT_EQ(linksOf(*loaded), linksOf(*factory));
    EXPECT_EQ(linksOf(*loaded).size(), GetCount());
    auto* const read = QelCast<QelMacroPoint>(loaded->FindObjectFromTag(vertex->GetTag()));
    ASSERT_NE(read, nullptr);
    for (QelPoint* point = read->Next(nullptr); point; point = read->Next(point))
      EXPECT_LT(point->GetMathPoint().DistanceTo({3, 0, 0}), 1e-12);
  }
}

TEST_F(QelEdgeCurveRecordTest, LeavesOutWhatIsKnown) {
  QelPLine* const line = factory->CreatePLine(QelSurParam(0, 0, nullptr), QelSurParam(10, 0, nullptr),
                                              factory->CreatePlane(QelMathPlane()));
  const QelMergedCurve* const edge = factory->CreateMergedCurve(line, {}, nullptr, {});
  // Each option alone saves 17 or 16 bytes of 34. Together they save 29 and not 33, so part of
  // what they leave out is the same.
  const std::size_t expected[] = {34, 17, 18, 5};
  for (int i = 0; i < 4; ++i) {
    const QelTestRecord record(*edge, 1710, kOptions[i]);
    EXPECT_EQ(record.bytes.size(), expected[i]);
    // This one starts with two curves, so the reader has to drop the second as well as replace the
    // first.
    QelMergedCurve* const other = factory->CreateMergedCurve(a, {}, b, {});
    record.Read(*other, 1710, kOptions[i]);
    EXPECT_EQ(other->GetRefCurve(), line);
    EXPECT_EQ(other->Next(line), nullptr);
    // The limits come back in full even from the shortest record, where they are taken from the
    // line.
    ExpectLimits(other, 0, 10);
  }
}

TEST_F(QelEdgeCurveRecordTest, OldIntersectionsKeepTheirDirection) {
  // A linear law.
  const QelIntCurve* const linear = factory->CreateIntCurve(a, b);
  // On b = 25 - 2 * a parameter 3 gives 25 - 6 = 19.
  ExpectEquivalent(ReadInto(CreateOther(), linear, 1001), a, 3, b, 19);
  ExpectRange(ReadInto(CreateOther(), linear, 1001), b, 5, 25);

  // Without one, the curves tell the direction.
  QelPCurve* const back = CreateStraight(0, 10, 10, -1);
  // The middle couple lies off the straight line between the others, which would give 6 at 4, so
  // no linear law fits all three.
  const double values[][2] = {{0, 10}, {4, 7}, {10, 0}};
  QelMathSetOfPointsND couples(2);
  for (const auto& couple : values) couples.AddPoint(couple);
  // The last argument claims the same direction although the second values fall. The expected ends
  // below follow the curves and not this claim.
  QelSetOfPointsMapX map(a, a->GetLimits(), back, back->GetLimits(), 0, &couples, 1);
  QelMapX* maps[] = {&map};
  const QelIntCurve* const read = ReadInto(CreateOther(), factory->CreateIntCurve(1, maps, 1), 1001);
  ExpectEquivalent(read, a, 0, back, 10);
  ExpectEquivalent(read, a, 10, back, 0);
  EXPECT_LT(read->GetMaxGap(), 1e-9);  // the record doesn't tell it
}

TEST_F(QelEdgeCurveRecordTest, OldRecordsOfACurveTiedToItselfKeepItsRange) {
  // Both sides are one and the same curve, so its range must not be cut or widened by being set
  // twice.
  const QelIntCurve* const edge = factory->CreateIntCurve(a, a);
  const auto* const read = ReadInto(CreateOther(), edge, 1001);
  EXPECT_EQ(read->GetMaxLimits().GetExtremities(), a->GetMaxLimits().GetExtremities());
}

// The edge is the straight part of a border that turns a corner, or comes back to its start, and of a line
// without an end.
TEST_F(QelEdgeCurveRecordTest, OldEdgesNeedNotMeetBeyondTheirEnds) {
  // The first five points are spaced so that x equals the parameter from 0 to 30 on the straight
  // part. After that the open border uses seven points and ends at a corner, while the closed one
  // uses all eight and returns to its start.
  const double uv[] = {0, 0, 5, 0, 15, 0, 25, 0, 35, 0, 35, 30, 0, 30, 0, 0};
  const double at[] = {0, 10, 20, 30, 40, 50, 60};
  // With degree 2 the number of points is the sum of the multiplicities less 3: 10 - 3 = 7 for the
  // open border and 11 - 3 = 8 for the closed one.
  const int open[] = {3, 1, 1, 1, 1, 3}, closed[] = {3, 1, 1, 1, 1, 1, 3};
  for (const bool isClosed : {false, true}) {
    QelKnotVector knots(2, 0, isClosed ? 7 : 6, at, isClosed ? closed : open);
    QelPlane* const plane = factory->CreatePlane(QelMathPlane());
    QelPNurbs* const border = factory->CreatePNurbs(knots, 0, uv, nullptr, plane, QelKeepKnots);
    // The limits stay within the straight part, so that the edge lies on the line although the
    // whole border doesn't.
    border->SetLimits(Limits(border, 2, 28));
    QelPLine* const line =
        factory->CreatePLine(QelSurParam(2, 0, nullptr), QelSurParam(28, 0, nullptr), plane);
    auto* const read = ReadInto(CreateOther(), factory->CreateIntCurve(line, border), 1001);
    // The gap is taken over the edge only. Beyond its ends the border leaves the line by far more.
    EXPECT_LT(read->GetMaxGap(), 1e-9);
    EXPECT_LT(read->ComputeMaxGap(), 1e-9);
    ExpectEquivalent(read, line, 3, border, 3);
  }
}

// They could not be saved again, or not for long.
TEST_F(QelEdgeCurveRecordTest, OldLimitsThatTheOtherCurveCannotHaveAreRefused) {
  QelTestRecord record(*factory->CreateIntCurve(a, b), 1001);
  // The limits are the first two numbers of the record. On b the upper one would be 25 - 2e308,
  // which is beyond the range of a double.
  const double limits[] = {0, 1e308};  // twice as much on b
  std::memcpy(record.bytes.data(), limits, sizeof limits);
  EXPECT_THROW(record.Read(*CreateOther(), 1001), QelError);

  // A law that takes the curves far apart, one under which a range vanishes, and two that leave a single
  // parameter of it: by their scale, and since the other curve runs through its length at once. The law
  // stands at the end.
  QelPCurve* const fast = CreateStraight(0, 1e-9, 0, 1e9);
  const struct {
    QelPCurve* other;
    double law[2];
  } cases[] = {{b, {1, -1e100}}, {b, {1e-100, 0}}, {b, {1e-38, 5}}, {fast, {1e-3, 5}}};
  for (const auto& [other, law] : cases) {
    QelTestRecord damaged(*factory->CreateIntCurve(a, other), 1001);
    // The law takes the last 16 bytes, so it is found from the end, whatever stands before it.
    std::memcpy(damaged.bytes.data() + damaged.bytes.size() - sizeof law, law, sizeof law);
    EXPECT_THROW(damaged.Read(*CreateOther(), 1001), QelError) << law[0] << " " << law[1];
  }

  // Two equal curves, and limits of both that go on without end.
  QelPCurve* const same = CreateStraight(0, 10);
  const auto create = [&] {
    QelListPtrQelCurve curves;
    QelListPtrQelCrvLimits ranges;
    QelRawCollint orientations;
    QelCrvLimits range = a->GetLimits();
    for (QelCurve* const curve : {a, same}) {
      curves.Append(curve);
      ranges.Append(&range);
      orientations.Append(1);
    }
    return factory->CreateSimCurve(curves, ranges, orientations, 0);
  };
  QelSimCurve* const similar = create();
  // The upper limit must be a number that can be recognised in the bytes, and 4 occurs in none of
  // the full ranges.
  similar->SetLimits(Limits(similar, 2, 4));
  QelTestRecord endless(*similar, 1001);
  const double end = 4, far = 1e214;
  const auto* const wanted = reinterpret_cast<const unsigned char*>(&end);
  auto found = endless.bytes.begin();
  // Replaces every 4 in the record, so the limits of both curves agree and only their size is
  // wrong. The search starts again at the same place, which ends because the new bytes no longer
  // match.
  while ((found = std::search(found, endless.bytes.end(), wanted, wanted + sizeof end)) !=
         endless.bytes.end())
    std::memcpy(&*found, &far, sizeof far);
  EXPECT_THROW(endless.Read(*create(), 1001), QelError);
}

TEST_F(QelEdgeCurveRecordTest, OldVersionsRefuseWhatTheyCannotHold) {
  QelIntCurve* const edge = factory->CreateIntCurve(a, b);
  QelPCurve* const c = CreateStraight(0, 10);
  // Adds a third curve to the intersection, which the record of 1001 has no room for.
  const QelLinearMapX map(a, a->GetLimits(), c, c->GetLimits(), 0, 1);
  edge->SetMapX(&map);
  try {
    static_cast<void>(QelSaveKvoContainer(factory.get(), path.c_str(), 1001));
    ADD_FAILURE() << "saved";
  } catch (const QelKvoStreamError& error) {
    // The message has to name the kind of object that could not be saved.
    EXPECT_NE(error.GetText().find("QelIntCurve"), std::string::npos) << error.GetText();
  }
  // The same model and path work with the next version, so the failed attempt has left neither of
  // them unusable.
  EXPECT_EQ(QelSaveKvoContainer(factory.get(), path.c_str(), 1002), 0);
  const QelFactoryOwner loaded(QelLoadKvoContainer(path.c_str()));
  const auto* const read = QelCast<QelIntCurve>(loaded->FindObjectFromTag(edge->GetTag()));
  ASSERT_NE(read, nullptr);
  const auto* const third = static_cast<const QelCurve*>(loaded->FindObjectFromTag(c->GetTag()));
  // The tie to the third curve has to survive too: both run from 0 to 10 in the same direction, so
  // 3 stays 3.
  ExpectEquivalent(read, read->GetRefCurve(), 3, third, 3);
  unsigned char exact = 1;
  // A merged curve is refused as a whole by this version, even with only two curves.
  EXPECT_FALSE(factory->CreateMergedCurve(a, {}, b, {})->GetImplKvo()->_IsStreamable(1001, exact));
}

// Couples tie curves that run at different speeds. The old record has no room for them.
TEST_F(QelEdgeCurveRecordTest, OldVersionsTellWhatTheyLeaveOut) {
  QelMathSetOfPointsND couples(2);
  for (const double t : {0.0, 3.0, 10.0}) {
    // At 3 an even law would give 19. The couple says 10, so the second curve first runs fast and
    // then slowly.
    const double couple[] = {t, t == 3 ? 10 : 25 - 2 * t};
    couples.AddPoint(couple);
  }
  const QelSetOfPointsMapX uneven(a, a->GetLimits(), b, b->GetLimits(), 0, &couples, -1);
  // The even edge has to come first: both stay in the model, so after the uneven one each save in
  // 1001 would report.
  for (const bool isEven : {true, false}) {
    QelIntCurve* const edge = factory->CreateIntCurve(a, b);
    if (!isEven) edge->SetMapX(&uneven);
    for (const int version : {1001, 1710}) {
      const QelTestReports reports;
      EXPECT_EQ(QelSaveKvoContainer(factory.get(), path.c_str(), version), 0);
      // A save that loses the couples still succeeds, but says so exactly once. The truth value is
      // compared with the count as 1 or 0.
      EXPECT_EQ(reports.GetCount(), !isEven && version == 1001) << version;
    }
  }
}

TEST_F(QelEdgeCurveRecordTest, OldSimilarCurvesKnowTheirRange) {
  QelPCurve* const c = CreateStraight(0, 5, 0, 2);
  QelListPtrQelCurve curves;
  QelListPtrQelCrvLimits limits;
  QelRawCollint orientations;
  QelCrvLimits ranges[] = {a->GetLimits(), b->GetLimits(), c->GetLimits()};
  for (QelCurve* const curve : {a, b, c}) curves.Append(curve);
  for (QelCrvLimits& range : ranges) limits.Append(&range);
  // The second curve runs against the others, so 3 on a is 19 on b and 1.5 on c.
  for (const int orientation : {1, -1, 1}) orientations.Append(orientation);
  QelSimCurve* const edge = factory->CreateSimCurve(curves, limits, orientations, 0.01);
  edge->SetLimits(Limits(edge, 2, 4));

  QelPCurve* const joining = CreateStraight(0, 1, 0, 10);
  for (const int version : {1001, 1710}) {
    // Has the same curves but its full limits, so limits of 2 to 4 can only come from the record.
    QelSimCurve* const other = factory->CreateSimCurve(curves, limits, orientations, 0.01);
    ReadInto(other, edge, version);
    ExpectLimits(other, 2, 4);
    ExpectEquivalent(other, a, 3, b, 19);
    ExpectEquivalent(other, b, 19, c, 1.5);
    ExpectEnds(other->GetMaxLimits(), 0, 10);
    EXPECT_EQ(other->GetMaxGap(), 0.01);
    if (version < 1710) continue;  // the old record knows the current limits only
    // A curve can still be appended after reading, and is tied in over the full range: it covers 0
    // to 10 in a parameter range of 1, so 3 on a is 0.3 on it.
    other->Append(joining);
    ExpectEquivalent(other, a, 3, joining, 0.3);
  }

  // On b the limits are 25 and 25 - 2e-17, which round to the same double. The range is still
  // accepted, since it has a length on a.
  edge->SetLimits(Limits(edge, 0, 1e-17));  // a single parameter of b
  const QelSimCurve* const tiny =
      ReadInto(factory->CreateSimCurve(curves, limits, orientations, 0.01), edge, 1001);
  ExpectLimits(tiny, 0, 1e-17);
  ExpectEquivalent(tiny, a, 0, b, 25);
}

// This record was written by versions that are gone.
TEST_F(QelEdgeCurveRecordTest, ReadsOldMergedCurves) {
  for (const bool isFirstReference : {true, false}) {
    for (const int couples : {0, 2}) {
      // Written number by number, in the order in which the reader takes them.
      QelKvoStream out;
      QelKvoStreamImpl& record = *out.GetImpl();
      record.WriteShort(isFirstReference ? 1 : 0, "");
      record.WriteShort(1, "");
      // The value 9 occurs in none of the expected results, so it would show if one of these were
      // taken for a limit or a gap.
      for (int i = 0; i < 3; ++i) record.WriteDouble(9, "");
      record.WriteLong(couples == 0 ? 0 : 2, "");  // no set at all, or one of pairs
      if (couples > 0) {
        record.WriteLong(couples, "");
        // Two pairs tie the ends: 0 on a to 25 on b, and 10 to 5. Without them the same tie is
        // expected, so it has to come from the curves.
        for (const double value : {0.0, 25.0, 10.0, 5.0}) record.WriteDouble(value, "");
      }
      record.WriteDouble(0.25, "");
      // The limits are given on the reference curve, so they are those of a or of b.
      for (const double value : isFirstReference ? std::vector<double>{0, 10} : std::vector<double>{5, 25})
        record.WriteDouble(value, "");
      for (int i = 0; i < 2; ++i) record.WriteLong(1, "");

      // Starts with a single unrelated curve, so that both curves, the limits and the gap must
      // come from the record.
      QelMergedCurve* const edge = factory->CreateMergedCurve(CreateStraight(0, 1), {}, nullptr, {});
      QelListPtrQelIKvoObject links;
      // The order counts: the flag at the start of the record picks the reference from these two
      // by its place.
      for (QelIKvoObject* const curve : {a, b}) links.Append(curve);
      QelKvoStream in(record.GetBytes().data(), record.GetBytes().size());
      in.GetImpl()->SetVersion(1001);
      edge->GetImplKvo()->UnStream(links, in);
      EXPECT_EQ(edge->GetRefCurve(), isFirstReference ? a : b);
      ExpectEquivalent(edge, a, 3, b, 19);
      // The edge takes its parameters from the reference, so the same stretch reads 0 to 10 on a
      // and 5 to 25 on b.
      ExpectLimits(edge, isFirstReference ? 0 : 5, isFirstReference ? 10 : 25);
      EXPECT_EQ(edge->GetMaxGap(), 0.25);
    }
  }
}

}  // namespace
