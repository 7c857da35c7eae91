#include <cmath>
#include <memory>

#include "library/CurveKvo.m/QelPCurveChecks.h"
#include "library/QelClassTest.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/interfaces/QelForeignPCurveData.h"
#include "platform/interfaces/QelIForeignPCurve.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelKvoAttrId.h"
#include "platform/objects/QelSurParam.h"
#include "platform/stream/QelKvoStream.h"

namespace {

// A wave: Map * (t, sin t).
class TestWaveData final : public QelForeignPCurveData {
 public:
  static const QelKvoAttrId kId;
  static inline int count = 0;  // of all that live

  explicit TestWaveData(const QelMathTransformation2D& map = {}) : _map(map) { ++count; }

  const QelKvoAttrId* GetAttrId() const override { return &kId; }
  TestWaveData* Clone(QelCloneManager&) const override {
    auto* const copy = new TestWaveData(_map);
    copy->_low = _low;
    copy->_high = _high;
    return copy;
  }
  void ApplyTransformation2D(const QelMathTransformation2D& map, QelMathTransformation1D* params) override {
    _map = map * _map;
    if (params) *params = {};
  }

  void EvalUV(const QelCrvParam& param, const QelCrvEvalCommand&, QelSurParam* point, QelMathVector2D* d1,
              QelMathVector2D* d2, QelMathVector2D* d3) const override {
    const double t = param.GetParam(), sine = std::sin(t), cosine = std::cos(t);
    const QelMathPoint2D place = _map * QelMathPoint2D(t, sine);
    if (point) point->SetParam(place.GetX(), place.GetY(), nullptr);
    if (d1) *d1 = _map * QelMathVector2D(1, cosine);
    if (d2) *d2 = _map * QelMathVector2D(0, -sine);
    if (d3) *d3 = _map * QelMathVector2D(0, -cosine);
  }
  void SetLimits(const QelCrvLimits& limits) override { limits.GetExtremities(_low, _high); }
  void GetLimits(QelCrvLimits& limits) const override {
    limits.SetExtremities(_low, _high, GetParamReference());
  }
  void GetMaxLimits(QelCrvLimits& limits) const override { limits.SetExtremities(0, 4, GetParamReference()); }
  QelCurveEquationUV GetArcEquationUV(int) const override {
    const auto make = [this](int k) {
      const double line[] = {_map.GetVector()[k], _map.GetMatrix()(k, 0)};
      const QelMathPolynomX along(1, line);
      const QelMathTrigonometricX wave(0, _map.GetMatrix()(k, 1), 0, 1);
      const QelMathFunctionX* const terms[] = {&along, &wave};
      const double coefficients[] = {1, 1};
      const std::unique_ptr<QelMathFunctionX> sum(
          QelMathFunctionX::CreateCombination(2, terms, coefficients));
      return std::unique_ptr<QelMathFunctionX>(sum->DeepDuplicate());
    };
    return {make(0), make(1)};
  }

  int _IsStreamable(int, unsigned char& exact) const override { return exact = 1; }
  void Stream(QelKvoStream& stream) const override {
    double numbers[8] = {_low, _high};
    _map.GetCoef(numbers + 2);
    stream.GetImpl()->WriteDouble(numbers, 8, "Numbers");
  }
  void UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) override {
    double n[8];
    stream.GetImpl()->ReadDouble(n, 8, "Numbers");
    _low = n[0], _high = n[1];
    _map.SetCoef(n[2], n[3], n[4], n[5], n[6], n[7]);
  }

 private:
  ~TestWaveData() override { --count; }

  QelMathTransformation2D _map;
  double _low = 0, _high = 4;
};

const QelKvoAttrId TestWaveData::kId("TestSoftware", "TestWave",
                                     []() -> QelKvoStreamAttribute* { return new TestWaveData; });

TEST(QelForeignPCurveKvoTest, IsAPCurve) {
  QelCheckPCurves(
      [](QelGeoFactory& factory, QelSurface* support, const QelSurLimits& room) {
        const auto [u0, v0, u1, v1] = room.GetExtremities();
        const QelMathTransformation2D intoRoom({{0.25 * (u1 - u0), 0}, {0, 0.45 * (v1 - v0)}},
                                               {u0, 0.5 * (v0 + v1)});
        return factory.CreateForeignPCurve(new TestWaveData(intoRoom), support);
      },
      {.findsParams = false, .hasRecord = false});
  EXPECT_EQ(TestWaveData::count, 0);
}

class QelForeignPCurveTest : public QelClassTest {
 protected:
  QelSurface* const cylinder = TestCylinder::CreateIn(*factory, QelMathO, {10, 0, 0}, {0, 10, 0}).Get();
  QelIForeignPCurve* const curve = factory->CreateForeignPCurve(new TestWaveData, cylinder);
};

// A surface that somebody else uses stays; the curve moves on to a copy.
TEST_F(QelForeignPCurveTest, MovesWithoutItsNeighbours) {
  const QelPLine* const line = factory->CreatePLine({0, 0, nullptr}, {1, 1, nullptr}, cylinder);
  const QelMathPoint ofLine = line->EvalPoint(line->GetStartLimit());
  const QelMathTransformation up(QelMathVector(0, 0, 5));
  const QelMathPoint expected = up * curve->EvalPoint(curve->CreateParam(2));
  curve->ApplyTransformation(up);
  ExpectPoint(curve, 2, expected);
  EXPECT_EQ(line->EvalPoint(line->GetStartLimit()).DistanceTo(ofLine), 0);
}

TEST_F(QelForeignPCurveTest, NeedsDataAndSupport) {
  QelKvoOutput text(3);
  QelDump(curve, text);
  EXPECT_EQ(text.GetText(), " Foreign PCurve  : " + std::to_string(curve->GetTag()));
  EXPECT_THROW(factory->CreateForeignPCurve(new TestWaveData, nullptr), QelGeometricObjectsInputError);
  EXPECT_EQ(TestWaveData::count, 1);
  curve->DeleteAllAttribute();
  EXPECT_EQ(TestWaveData::count, 0);
  EXPECT_THROW(curve->EvalPoint(QelCrvParam()), QelGeoObInError);
  EXPECT_THROW(curve->GetForeignData(), QelGeoObInError);
}

TEST_F(QelForeignPCurveTest, IsSavedWithItsData) {
  const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0));
  QelIForeignPCurve* const other =
      model->CreateForeignPCurve(new TestWaveData, model->CreatePlane(QelMathPlane()));
  other->SetLimits(QelCrvLimits(1, 2, other->GetParamReference()));
  const QelFactoryOwner once(QelDuplicateKvoContainer(model.get()));
  const QelFactoryOwner twice(QelDuplicateKvoContainer(once.get()));
  const auto* const copy = static_cast<const QelCurve*>(twice->FindObjectFromTag(other->GetTag()));
  ASSERT_NE(copy, nullptr);
  ExpectLimits(copy, 1, 2);
  ExpectPoint(copy, 2, {2, std::sin(2.0), 0});
}

}  // namespace
