/*
 * Tests how single values are written to a stream and read back: knot vectors, curve parameters,
 * limits, periodicity and blocks with a length in front. Most tests write with one stream and give
 * its bytes to another. Knot vector records are also built field by field, to show which
 * contradictions the reader refuses. The last test concerns limits that the engine of a stream
 * holds in memory for an object.
 */
#include "platform/stream/QelKvoStreamImpl.h"

#include <gtest/gtest.h>

#include <array>
#include <numeric>
#include <vector>

#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoPeriodicityInfo.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/stream/QelStreamTestObjects.h"

namespace {

TEST(QelKvoStreamImpl, GivesBackKnotVectors) {
  const double values[] = {-1.0, 0.0, 0.1, 5.0, 6.0};
  const int ends[] = {4, 1, 2, 3, 4}, seam[] = {2, 1, 1, 1, 2};
  std::vector<QelKnotVector> vectors{QelKnotVector(5), QelKnotVector(3, false, 5, values, ends, 2),
                                     QelKnotVector(3, true, 5, values, seam), QelKnotVector(3)};
  vectors[1].SetRightIndexOffset(-2);  // two arcs were cut off
  vectors[2].SetOriginalDegree(2);
  vectors[3].SetUniformKnotVector(3, false, 10, 0.0, 0.1, 1);
  // A quintic through many points has more vertices than the record has bits for their number.
  std::vector<double> many(30000);
  std::iota(many.begin(), many.end(), 0.0);
  std::vector<int> triple(many.size(), 3);
  triple.front() = triple.back() = 6;
  vectors.emplace_back(5, false, static_cast<int>(many.size()), many.data(), triple.data());
  for (const QelKnotVector& knots : vectors) {
    QelKvoStreamImpl out;
    out.WriteKnotVector(knots, "Knots");
    // One byte of flags and six 16-bit fields make 13 bytes; each knot adds 2 for its multiplicity
    // and 8 for its value.
    EXPECT_EQ(out.GetBytes().size(), 13u + 10 * static_cast<unsigned>(knots.GetNumberOfKnots()));
    QelKvoStreamImpl in(out.GetBytes());
    QelKnotVector read(1);
    in.ReadKnotVector(read, "Knots");
    EXPECT_EQ(read, knots);
    // These are compared one by one, so the test doesn't depend on what operator== covers.
    EXPECT_EQ(read.GetIndexOffset(), knots.GetIndexOffset());
    EXPECT_EQ(read.GetRightIndexOffset(), knots.GetRightIndexOffset());
    EXPECT_EQ(read.GetOriginalDegree(), knots.GetOriginalDegree());
    EXPECT_EQ(read.IsUniform(), knots.IsUniform());
    EXPECT_EQ(in.GetNumberOfBytesToRead(), 0);
  }
}

TEST(QelKvoStreamImpl, RefusesKnotVectorsThatCannotBe) {
  // Flags, degree, original degree, left and right offset, knots, vertices, two multiplicities, two knots.
  using Fields = std::array<int, 11>;
  // A cubic with two knots of multiplicity 4: 4 + 4 - (3 + 1) = 4 vertices, as the record says.
  const Fields sound{0, 3, 3, 0, 0, 2, 4, 4, 4, 0, 1};
  const auto write = [](const Fields& f) {
    QelKvoStreamImpl out;
    out.WriteUChar(static_cast<unsigned char>(f[0]), "");
    // All multiplicities come before the first knot value.
    for (int i = 1; i < 9; ++i) out.WriteShort(static_cast<std::int16_t>(f[static_cast<std::size_t>(i)]), "");
    out.WriteDouble(f[9], "");
    out.WriteDouble(f[10], "");
    return out.TakeBytes();
  };
  QelKnotVector knots(1);
  QelKvoStreamImpl in(write(sound));
  in.ReadKnotVector(knots, "Knots");
  EXPECT_EQ(knots, QelKnotVector(3));

  // Each case changes one field of the sound record. Five vertices (6, 5) contradict the
  // multiplicities, an original degree of 4 (2, 4) exceeds the degree, and a second knot of 0 (10,
  // 0) doesn't lie after the first.
  const struct {
    std::size_t field;
    int value;
  } cases[] = {{0, 4}, {1, 0}, {1, 256}, {2, 4}, {2, 0}, {3, 2}, {4, 2},
               {5, 0}, {5, 3}, {5, -1},  {6, 5}, {7, 0}, {8, 1}, {10, 0}};
  for (const auto& c : cases) {
    Fields changed = sound;
    changed[c.field] = c.value;
    QelKvoStreamImpl stream(write(changed));
    EXPECT_THROW(stream.ReadKnotVector(knots, "Knots"), QelKvoStreamError) << c.field << ' ' << c.value;
  }
}

TEST(QelKvoStreamImpl, GivesBackParametersAndLimits) {
  QelKvoStream out;
  QelKvoStreamImpl& values = *out.GetImpl();
  const QelCrvParam param(0.25, 3, nullptr);
  const QelCrvLimits limits({0.5, 2}, {0.125, 4}, nullptr);
  QelSurLimits patch(0.1, 0.2, 0.3, 0.4, nullptr);
  patch.SetState(1);
  const QelKvoPeriodicityInfo info{1, 2};
  values.WriteCrvParam(param, "");
  values.WriteCrvLimits(limits, "");
  values.WriteSurLimits(patch, "");
  info.Stream(out);
  // Limits that were never set are refused when they are written, not only when they are read.
  EXPECT_THROW(values.WriteCrvLimits(QelCrvLimits(), "Limits"), QelKvoStreamError);

  QelKvoStream in(values.GetBytes().data(), values.GetBytes().size());
  QelCrvParam readParam;
  QelCrvLimits readLimits;
  QelSurLimits readPatch;
  QelKvoPeriodicityInfo readInfo;
  // The values have to be read in the order in which they were written.
  in.GetImpl()->ReadCrvParam(readParam, nullptr, "");
  in.GetImpl()->ReadCrvLimits(readLimits, nullptr, "");
  in.GetImpl()->ReadSurLimits(readPatch, nullptr, "");
  readInfo.UnStream(in);
  EXPECT_EQ(readParam, param);
  EXPECT_EQ(readLimits, limits);
  EXPECT_EQ(readPatch, patch);
  // Both fields are checked at once: 1 * 10 + 2 = 12.
  EXPECT_EQ(readInfo.Kind * 10 + readInfo.Continuity, 12);
}

TEST(QelKvoStreamImpl, SkipsTheRestOfABlock) {
  QelKvoStreamImpl out;
  out.OpenWriteStreamHeader();
  out.WriteLong(1, "");
  out.WriteLong(2, "");
  out.CloseWriteStreamHeader();
  out.WriteLong(3, "");

  QelKvoStreamImpl in(out.GetBytes());
  std::int32_t value = 0;
  in.OpenReadStreamHeader();
  in.ReadLong(value, "");
  // Only the rest of the open block counts here, not the 4 bytes of the value behind it.
  EXPECT_EQ(in.GetNumberOfBytesToRead(), 4);
  // Closing skips the 2 that nobody read, so the next value read is the 3 after the block.
  in.CloseReadStreamHeader();
  in.ReadLong(value, "");
  EXPECT_EQ(value, 3);

  // The block announces 5 bytes, but only 4 follow.
  QelKvoStreamImpl tooLong(std::vector<unsigned char>{5, 0, 0, 0, 1, 2, 3, 4});
  EXPECT_THROW(tooLong.OpenReadStreamHeader(), QelKvoStreamError);
}

TEST(QelKvoStreamKvoImpl, KeepsLimitsOfCurvesAndSurfacesApart) {
  QelStreamTestModel model;
  QelIKvoObject* const curve = model.CreatePoint(0, 0, 0).GetInterface();
  QelIKvoObject* const surface = model.CreatePoint(0, 0, 0).GetInterface();
  QelKvoStream stream;
  QelKvoStreamKvoImpl& engine = *stream.GetImpl()->CastToKvoImpl();
  const std::array onCurve{1.0, 2.0}, asCurve{0.0, 0.0};
  const std::array onSurface{1.0, 2.0, 3.0, 4.0};
  const int arcs[] = {5, 6};
  // A curve has two limits and a surface four; the number of values tells them apart.
  engine.SaveLimitData_Partial(curve, onCurve, arcs);
  engine.SaveLimitData_Partial(surface, onSurface, nullptr);

  std::array found = asCurve;
  int foundArcs[2] = {};
  EXPECT_TRUE(engine.FindLimitData(curve->GetImplKvo(), found, foundArcs));
  EXPECT_EQ(found, onCurve);
  EXPECT_EQ(foundArcs[0] * 10 + foundArcs[1], 56);
  // It starts as 1, so the call has to clear it.
  unsigned char isFound = 1;
  found = asCurve;
  // Two limits are asked of an object that was saved with four. Nothing may be found, and the
  // values passed in have to stay as they are.
  engine.GetLimitData_Complementary(surface, found, foundArcs, isFound);
  EXPECT_EQ(isFound, 0);
  EXPECT_EQ(found, asCurve);
}

}  // namespace
