/*
 * Sends curve maps through a stream and back, then compares the copy with the source by its
 * properties, its bytes and a mapped parameter. Another test alters the bytes of a good record and
 * expects reading to throw. The fixture owns two curves, which the maps are built on and which the
 * reader is given as arguments.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <memory>
#include <vector>

#include "platform/functions/QelMathPolynomX.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelAdjustedMapX.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelLinearMapX.h"
#include "platform/objects/QelMathFunctionMapX.h"
#include "platform/objects/QelProjectCrvSurMapX.h"
#include "platform/stream/QelKvoStream.h"

namespace {

class QelMapXStreamTest : public testing::Test {
 protected:
  QelMapXStreamTest() : a(QelCurve::CreateFor(nullptr)), b(QelCurve::CreateFor(nullptr)) {}
  // Maps held as locals of a test body are gone before this runs, so the curves are released last.
  ~QelMapXStreamTest() override {
    a->Release();
    b->Release();
  }

  std::unique_ptr<QelMapX> Read(const std::vector<unsigned char>& bytes) {
    QelKvoStream stream(bytes.data(), bytes.size());
    // Stays null when the record holds a null map; otherwise the returned pointer takes ownership
    // of what was read.
    QelMapX* map = nullptr;
    QelMapX::UnStream(a, b, stream, map, "MapX");
    return std::unique_ptr<QelMapX>(map);
  }
  static std::vector<unsigned char> Write(const QelMapX* map) {
    QelKvoStream stream;
    QelMapX::Stream(stream, map, "MapX");
    return stream.GetImpl()->GetBytes();
  }

  QelCurve *const a, *const b;
};

TEST_F(QelMapXStreamTest, EveryKindComesBack) {
  QelMathSetOfPointsND couples(2);
  for (const auto& couple : {std::array{0.0, 5.0}, {1.0, 4.0}, {3.0, 0.0}}) couples.AddPoint(couple.data());
  const QelCrvLimits onA(0, 3, nullptr), onB(-1, 9, nullptr);
  // Coefficients of x² + 1, the same in either order.
  const double square[] = {1, 0, 1};
  std::vector<std::unique_ptr<QelMapX>> maps;
  maps.push_back(std::make_unique<QelMapX>(a));
  maps.push_back(std::make_unique<QelTrivialMapX>(a, onA, b, 0.1));
  maps.push_back(std::make_unique<QelIdentityMapX>(a, onA, b, onB, 0.2));
  maps.push_back(std::make_unique<QelLinearMapX>(a, onA, b, onB, 0.3, -1));
  // Must remain the fifth entry, because maps[4] is narrowed to the range 1 to 2 further down.
  maps.push_back(std::make_unique<QelMathFunctionMapX>(a, onA, b, onB, 0.4, new QelMathPolynomX(2, square)));
  maps.push_back(std::make_unique<QelSetOfPointsMapX>(a, onA, b, onB, 0.5, &couples, 1));
  maps.push_back(std::make_unique<QelProjectCrvSurMapX>(a, onA, b, onB, 0.6, &couples, 1));
  maps.push_back(std::make_unique<QelProjectInDirectionCrvSurMapX>(a, onA, b, onB, 0.7, &couples, 1,
                                                                   QelMathVector(0, 3, 4)));
  maps.push_back(
      std::make_unique<QelAdjustedMapX>(a, b, 0, QelAdjustedMapX::Bounds{0, 1, 5, 3, 0, 3, -1, 5}));
  // The range in use isn't the one on which a function was defined.
  maps[4]->SetLimits(a, QelCrvLimits(1, 2, nullptr));

  for (const auto& map : maps) {
    const std::vector<unsigned char> bytes = Write(map.get());
    const std::unique_ptr<QelMapX> read = Read(bytes);
    // Stops the test here, as the lines below dereference the result.
    ASSERT_TRUE(read);
    EXPECT_EQ(read->GetType(), map->GetType());
    EXPECT_EQ(read->IsAdjustedMapXType(), map->IsAdjustedMapXType());
    EXPECT_EQ(read->GetMaxGap(), map->GetMaxGap());
    // Writing the copy again also compares fields that have no getter here.
    EXPECT_EQ(Write(read.get()), bytes) << map->GetType();
    if (map->IsATypeOf(0)) continue;
    QelCrvParam expected, param;
    // 1.75 lies within both the full range 0 to 3 and the narrowed range 1 to 2.
    map->GetEquivalentParam(a, QelCrvParam(1.75, nullptr), expected);
    read->GetEquivalentParam(a, QelCrvParam(1.75, nullptr), param);
    EXPECT_EQ(param.GetParam(), expected.GetParam()) << map->GetType();
  }
  EXPECT_EQ(Read(Write(nullptr)), nullptr);
}

TEST_F(QelMapXStreamTest, DamagedRecordsAreRefused) {
  const QelCrvLimits range(0, 1, nullptr);
  const std::vector<unsigned char> linear =
      Write(std::make_unique<QelLinearMapX>(a, range, b, range, 0, 1).get());
  std::vector<unsigned char> kind = linear, scale = linear, cut = linear;
  kind[0] = 8;
  // Clears bytes 42 to 49, the sixth double after the two leading bytes, which makes that value
  // 0.0.
  std::fill(scale.begin() + 2 + 5 * 8, scale.begin() + 2 + 6 * 8, 0);
  // One missing byte is enough to leave the record incomplete.
  cut.resize(cut.size() - 1);
  for (const auto& bytes : {kind, scale, cut}) EXPECT_THROW(Read(bytes), QelKvoStreamError);
}

}  // namespace
