/*
 * Tests the binary stream that stores values one after another without their labels, so reads must
 * follow the order and types of the writes. A stream is written, its bytes are taken from the
 * implementation object, and a second stream reads them back. Damaged or impossible data must
 * raise QelKvoStreamError instead of yielding a value. An optional trace gives the same data as
 * text, and whole point sets are stored through the same streams.
 */
#include "platform/mathematics/QelMathStream.h"

#include <gtest/gtest.h>

#include <cmath>
#include <memory>
#include <string>

#include "platform/framework/QelKvoOutput.h"
#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"

namespace {

TEST(QelMathStream, ValuesComeBackBitForBit) {
  const QelMathVector nearUnit(0.6, 0.8000000000000002, 0.0);  // normalising would change it
  // Takes the vectors as they are; the first one is slightly longer than 1 and must stay so.
  const QelMathAxis axis = QelMathAxis::FromUnitVectors({1, 2, 3}, nearUnit, {0, 0, 1}, {0, 1, 0});
  const short shorts[] = {-1, 300};
  QelMathStream out;
  QelMathStreamImpl& w = *out.GetImpl();
  w.WriteDouble(0.1, "double");
  w.WriteShort(shorts, 2, "shorts");
  w.WriteULong(4000000000u, "ulong");
  w.WriteBoolean(true, "boolean");
  w.WriteVector(nearUnit, "direction");
  w.WriteAxis(axis, "axis");
  w.WriteString("axis of the mould", "text");
  w.WriteString(nullptr, "no text");
  // An axis takes twelve doubles, 96 bytes. The text takes a length of 4 bytes plus 17 characters
  // without an end mark, and the null text takes the 4 bytes alone.
  EXPECT_EQ(w.GetBytes().size(), 8u + 4 + 4 + 1 + 24 + 96 + 4 + 17 + 4);

  QelMathStream in(w.GetBytes().data(), w.GetBytes().size());
  QelMathStreamImpl& r = *in.GetImpl();
  double number;
  short read[2];
  unsigned ulong;
  bool boolean;
  QelMathDirection direction;
  QelMathAxis frame;
  char buffer[17];
  r.ReadDouble(number, "double");
  r.ReadShort(read, 2, "shorts");
  r.ReadULong(ulong, "ulong");
  r.ReadBoolean(boolean, "boolean");
  r.ReadVector(direction, "direction");
  r.ReadAxis(frame, "axis");
  EXPECT_EQ(number, 0.1);
  EXPECT_EQ(read[1], 300);
  EXPECT_EQ(ulong, 4000000000u);
  EXPECT_TRUE(boolean);
  EXPECT_EQ(direction.GetY(), nearUnit.GetY());
  QelMathVector d1, d2, d3;
  frame.GetDirections(d1, d2, d3);
  EXPECT_EQ(d1.GetY(), nearUnit.GetY());
  EXPECT_EQ(frame.GetOrigin().GetZ(), 3.0);
  const char* const text =
      r.ReadStringMemBook(buffer, sizeof buffer, "text");  // one too short for the end mark
  EXPECT_STREQ(text, "axis of the mould");
  // The 17 characters and their end mark need 18 bytes, so the text must be returned from other
  // memory than the buffer.
  EXPECT_NE(text, buffer);
  EXPECT_EQ(r.ReadStringMemBook(buffer, sizeof buffer, "no text"), buffer);
  EXPECT_EQ(r.GetNumberOfBytesToRead(), 0);
}

TEST(QelMathStream, BadValuesAreRefused) {
  QelMathStream out;
  const double bad = std::nan("");
  EXPECT_THROW(out.GetImpl()->WriteDouble(bad, ""), QelKvoStreamError);
  EXPECT_THROW(out.GetImpl()->WritePoint({0, 0, bad}, ""), QelKvoStreamError);
  // The explicit length 3 keeps the inner zero byte, at which a plain literal would have ended.
  std::string text("a\0b", 3);
  EXPECT_THROW(out.GetImpl()->Field(text, ""), QelKvoStreamError);

  const double infinite = HUGE_VAL;
  QelMathStream in(&infinite, sizeof infinite);
  QelMathStreamImpl& r = *in.GetImpl();
  double number = 0.0;
  // This variant lets infinity through, while ReadDouble below refuses the same eight bytes.
  r.ReadDoubleAsStored(number, "");
  EXPECT_EQ(number, infinite);
  r.SetReadRange(0, 8);
  EXPECT_THROW(r.ReadDouble(number, ""), QelKvoStreamError);
  r.SetReadRange(6, 100);  // F0 7F
  bool boolean = false;
  // The byte F0 is neither 0 nor 1.
  EXPECT_THROW(r.ReadBoolean(boolean, ""), QelKvoStreamError);
  r.SetReadRange(4, 8);
  EXPECT_THROW(r.ReadStringMemBook(nullptr, 0, ""), QelKvoStreamError);  // 2 GB announced
  r.SetReadRange(0, 8);
  // Two items of 4 bytes just fit the 8 bytes left, but three would need 12. Checking the count
  // first keeps a damaged one from causing a huge allocation.
  r.CheckCount(2, 4, "");
  EXPECT_THROW(r.CheckCount(3, 4, ""), QelKvoStreamError);
  EXPECT_THROW(r.CheckCount(-1, 4, ""), QelKvoStreamError);
  try {
    // Two doubles need 16 bytes and 8 are there. The target is null, so the refusal has to come
    // before anything is stored.
    r.ReadDouble(nullptr, 2, "Knots");
    FAIL();
  } catch (const QelKvoStreamError& error) {
    EXPECT_EQ(error.GetFault(), QelKvoStreamFaultValue);
    EXPECT_EQ(error.GetText(), "stream: bad value \"Knots\"");
  }
}

TEST(QelMathStream, TraceShowsLabelsAndLeavesBytesAlone) {
  const auto write = [](QelKvoOutput* trace, bool xml) {
    QelMathStream stream;
    QelMathStreamImpl& impl = *stream.GetImpl();
    impl.SetDump(trace, xml);
    impl.DumpCommentBegin("Line", 0);
    impl.WritePoint({1, 2, 3}, "Origin");
    impl.WriteString("a<b", "Name");
    impl.DumpCommentEnd();
    return impl.TakeBytes();
  };
  QelKvoOutput plain(3), xml(3);
  // The trace must not alter the stored bytes.
  EXPECT_EQ(write(&plain, false), write(nullptr, false));
  write(&xml, true);
  EXPECT_EQ(plain.GetText(), "Line {\n  Origin = ( x=1, y=2, z=3 )\n  Name = a<b\n}\n");
  EXPECT_EQ(xml.GetText(),
            "<block name=\"Line\">\n  <value name=\"Origin\">( x=1, y=2, z=3 )</value>\n"
            "  <value name=\"Name\">a&lt;b</value>\n</block>\n");
}

TEST(QelMathStream, SetsOfPoints) {
  QelMathSetOfPointsNDTwoTangents set(2);
  for (const double x : {1.0, 2.0, 3.0}) set.AddPoint(std::vector{x, x * x}.data());
  QelMathStream out;
  QelMathSetOfPointsND::Stream(out, &set, "Points");
  QelMathSetOfPointsND::Stream(out, nullptr, "Points");
  std::vector<unsigned char> bytes = out.GetImpl()->TakeBytes();
  // Two numbers of 4 bytes, then three points of two doubles; the null set takes 4 bytes. The end
  // tangents of the written class have no place in this size.
  EXPECT_EQ(bytes.size(), 4u + 4 + 48 + 4);

  QelMathStream in(bytes.data(), bytes.size());
  QelMathSetOfPointsND* read = nullptr;
  QelMathSetOfPointsND::UnStream(in, read, "Points");
  const std::unique_ptr<QelMathSetOfPointsND> owner(read);
  EXPECT_EQ(read->GetNumberOfPoints(), 3);
  EXPECT_EQ(read->GetPoint(2)[1], 9.0);
  // The first set already belongs to owner, so the pointer may be overwritten with null here.
  QelMathSetOfPointsND::UnStream(in, read, "Points");
  EXPECT_EQ(read, nullptr);

  // This is the high byte of the count, which turns 3 into 0x7F000003.
  bytes[7] = 0x7F;  // two milliards of points
  QelMathStream damaged(bytes.data(), bytes.size());
  EXPECT_THROW(QelMathSetOfPointsND::UnStream(damaged, read, "Points"), QelKvoStreamError);
}

}  // namespace
