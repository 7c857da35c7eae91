#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <stdexcept>
#include <string>
#include <vector>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/functions/QelMathPolynomXY.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelForeignSurfaceData.h"
#include "platform/interfaces/QelIForeignSurface.h"
#include "platform/interfaces/QelOffsetSurface.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelKvoAttrId.h"
#include "platform/objects/QelSurEvalResult.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/stream/QelKvoStream.h"

namespace {

// A paraboloid: S(u, v) = O + u * U + v * V + (u^2 + v^2) / 2 * W.
class TestBowlData final : public QelForeignSurfaceData {
 public:
  enum Mood { Good, Throws, AnswersNoNumbers, LocksItsSurface };
  static const QelKvoAttrId kId;
  static inline int count = 0;  // of all that live
  mutable int grids = 0, places = 0;
  Mood mood = Good;

  TestBowlData() { ++count; }
  TestBowlData(const QelMathPlane& plane, double size) : TestBowlData() {
    plane.GetDirections(_u, _v);
    _o = plane.GetOrigin() - QelMathO;
    _w = plane.GetNormal() / size;
    _limits[2] = _limits[3] = size / 2;
  }

  const QelKvoAttrId* GetAttrId() const override { return &kId; }
  TestBowlData* Clone(QelCloneManager&) const override {
    auto* const copy = new TestBowlData;
    copy->_o = _o, copy->_u = _u, copy->_v = _v, copy->_w = _w;
    std::copy(std::begin(_limits), std::end(_limits), copy->_limits);
    return copy;
  }
  void Move3D(QelTransfoManager& manager) override {
    const QelMathTransformation& motion = *manager.GetMathTransformation();
    double growth = 1;
    if (QelIsoSimilitudeFixed(manager)) manager.IsSimilitude(&growth);
    _o = motion * (QelMathO + _o) - QelMathO;
    _u = motion * _u / growth;
    _v = motion * _v / growth;
    _w = motion * _w / (growth * growth);
    for (double& limit : _limits) limit *= growth;
  }

  void EvalPoint(const QelSurParam& param, QelMathPoint& point) const override {
    ++places;
    Behave();
    const double u = param.GetLocalParamU(), v = param.GetLocalParamV();
    point = QelMathO + (_o + u * _u + v * _v + (u * u + v * v) / 2 * _w);
    if (mood == AnswersNoNumbers) point.SetCoord(std::numeric_limits<double>::quiet_NaN(), HUGE_VAL, 0);
  }
  void EvalFirstDeriv(const QelSurParam& param, QelMathVector& du, QelMathVector& dv) const override {
    du = _u + param.GetLocalParamU() * _w;
    dv = _v + param.GetLocalParamV() * _w;
  }
  void EvalSecondDeriv(const QelSurParam&, QelMathVector& duu, QelMathVector& duv,
                       QelMathVector& dvv) const override {
    duu = dvv = _w;
    duv = QelMathVector();
  }
  void EvalThirdDeriv(const QelSurParam&, QelMathVector& duuu, QelMathVector& duuv, QelMathVector& duvv,
                      QelMathVector& dvvv) const override {
    duuu = duuv = duvv = dvvv = QelMathVector();
  }
  void EvalMultiple(const QelSurLimits& limits, int nbU, int nbV, const QelSurEvalCommand& command,
                    QelSurEvalResult& result) const override {
    ++grids;
    QelForeignSurfaceData::EvalMultiple(limits, nbU, nbV, command, result);
  }
  void SetLimits(const QelSurLimits& limits) override {
    limits.GetExtremities(_limits[0], _limits[1], _limits[2], _limits[3]);
  }
  void GetLimits(QelSurLimits& limits) const override {
    limits.SetExtremities(_limits[0], _limits[1], _limits[2], _limits[3], GetParamReference());
  }
  void GetMaxLimits(QelSurLimits& limits) const override {
    limits.SetExtremities(-_reach, -_reach, _reach, _reach, GetParamReference());
  }
  int UpdateMaxLimits(const QelSurLimits& first, const QelSurLimits&) override {
    const double reach = first.GetExtremities()[2];
    if (reach <= _reach) return 0;
    _reach = reach;
    return 1;
  }
  void CreateLocalEquation(int, int, QelMathFunctionXY*& x, QelMathFunctionXY*& y,
                           QelMathFunctionXY*& z) const override {
    Behave();
    const auto make = [this](int k) {
      const double none = mood == AnswersNoNumbers ? std::numeric_limits<double>::quiet_NaN() : 0;
      const double half = _w[k] / 2, c[] = {_o[k], _v[k], half, _u[k], none, 0, half, 0, 0};
      return new QelMathPolynomXY(2, 2, c, 0, 0);
    };
    x = make(0), y = make(1), z = make(2);
  }

  int _IsStreamable(int, unsigned char& exact) const override { return exact = 1; }
  void Stream(QelKvoStream& stream) const override {
    QelKvoStreamImpl& out = *stream.GetImpl();
    for (const QelMathVector& vector : {_o, _u, _v, _w}) out.WriteVector(vector, "Vector");
    out.WriteDouble(_limits, 4, "Limits");
  }
  void UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) override {
    QelKvoStreamImpl& in = *stream.GetImpl();
    for (QelMathVector* const vector : {&_o, &_u, &_v, &_w}) in.ReadVector(*vector, "Vector");
    in.ReadDouble(_limits, 4, "Limits");
  }

 private:
  ~TestBowlData() override { --count; }
  void Behave() const {
    if (mood == Throws) throw std::runtime_error("no answer");
    if (mood != LocksItsSurface) return;
    auto* const surface = static_cast<QelSurface*>(GetOwningObject());
    surface->Lock();
    surface->Unlock();
  }

  QelMathVector _o, _u, _v, _w;
  double _limits[4] = {0, 0, 1, 1};
  double _reach = 1e6;
};

const QelKvoAttrId TestBowlData::kId("TestSoftware", "TestBowl",
                                     []() -> QelKvoStreamAttribute* { return new TestBowlData; });

TEST(QelForeignSurfaceKvoTest, IsASurface) {
  QelCheckSurfaces([](QelGeoFactory& factory, const QelMathPlane& plane,
                      double size) { return factory.CreateForeignSurface(new TestBowlData(plane, size)); },
                   {.findsParams = false, .hasRecord = false, .findsMotions = false, .fillsGrids = false});
  EXPECT_EQ(TestBowlData::count, 0);
}

class QelForeignSurfaceTest : public QelClassTest {
 protected:
  // z = (x^2 + y^2) / 200
  TestBowlData* const data = new TestBowlData(QelMathPlane(), 100);
  QelIForeignSurface* const surface = factory->CreateForeignSurface(data);
};

// Nobody evaluates the surface between the first load and the second save.
TEST_F(QelForeignSurfaceTest, IsSavedWithItsData) {
  const QelPLine* const line =
      factory->CreatePLine(surface->CreateParam(0, 0), surface->CreateParam(30, 40), surface);
  const QelFactoryOwner once(QelDuplicateKvoContainer(factory.get()));
  const QelFactoryOwner twice(QelDuplicateKvoContainer(once.get()));
  const auto* const copy = QelCast<QelPLine>(twice->FindObjectFromTag(line->GetTag()));
  ASSERT_NE(copy, nullptr);
  EXPECT_LE(copy->EvalPoint(copy->GetEndLimit()).DistanceTo({30, 40, 12.5}), 1e-12);
}

TEST_F(QelForeignSurfaceTest, AsksItsDataOnceForAGrid) {
  QelSurEvalResult result;
  surface->EvalMultiple(surface->GetLimits(), 3, 3, QelSurEvalCommand::EvalPoint, result);
  EXPECT_EQ(data->grids, 1);
  EXPECT_LE(result.GetPoints()->GetPoints()[8].DistanceTo({50, 50, 25}), 1e-13);
  QelMathGridOfPoints points(2, 2);
  surface->Eval(surface->GetLimits(), 1, &points, nullptr, nullptr);
  for (int k = 0; k < 4; ++k) EXPECT_EQ(points.GetPoints()[k].DistanceTo(QelMathO), 0);
}

TEST_F(QelForeignSurfaceTest, TellsWhenItReachesFarther) {
  const QelSurLimits farther(-2e6, -2e6, 2e6, 2e6, surface->GetParamReference());
  EXPECT_NE(surface->UpdateMaxLimits(farther, farther), 0);
  EXPECT_EQ(surface->GetMaxLimits().GetExtremities()[2], 2e6);
  EXPECT_EQ(surface->UpdateMaxLimits(farther, farther), 0);
}

// Whatever the data does, the surface and the model work again afterwards.
TEST_F(QelForeignSurfaceTest, SurvivesItsData) {
  const QelPLine* const line =
      factory->CreatePLine(surface->CreateParam(0, 0), surface->CreateParam(30, 40), surface);
  const auto useAll = [&] {
    QelMathBox box;
    const auto tryTo = [](const auto& operation) {
      try {
        operation();
      } catch (const std::exception&) {
      }
    };
    tryTo([&] { surface->EvalNormal(surface->CreateParam(1, 2)); });
    tryTo([&] { box = surface->GetBoundingBox(); });
    tryTo([&] { box = line->GetBoundingBox(); });
    tryTo([&] { line->EvalPoint(line->GetEndLimit()); });
    tryTo([&] { factory->CreateOffsetSurface(2, surface, QelSurLimits())->GetBoundingBox(box); });
    tryTo([&] { QelFactoryOwner(QelDuplicateKvoContainer(factory.get())); });
  };
  for (const auto mood :
       {TestBowlData::Throws, TestBowlData::AnswersNoNumbers, TestBowlData::LocksItsSurface}) {
    SCOPED_TRACE(static_cast<int>(mood));
    data->mood = mood;
    useAll();
    data->mood = TestBowlData::Good;
    surface->SetLimits(surface->GetLimits());  // forgets the boxes
    EXPECT_FALSE(surface->GetImplKvo()->IsLocked(nullptr));
    ExpectPoint(surface, 30, 40, {30, 40, 12.5});
    EXPECT_NEAR(surface->GetBoundingBox().GetHigh().GetZ(), 25, 1e-3);
  }
}

TEST_F(QelForeignSurfaceTest, ThrowsWithoutData) {
  const auto messageOf = [](auto&& operation) -> std::string {
    try {
      operation();
    } catch (const QelError& error) {
      return error.GetMessageId();
    }
    return "";
  };
  surface->DeleteAllAttribute();
  EXPECT_EQ(TestBowlData::count, 0);
  EXPECT_EQ(messageOf([&] { surface->EvalPoint(QelSurParam()); }), "GeoObInInvalidPointer");
  EXPECT_EQ(messageOf([&] { surface->GetForeignData(); }), "GeoObInInvalidPointer");
  EXPECT_EQ(QelWriteRecord(*surface), std::vector<unsigned char>{0});
  unsigned char exact = 1;
  EXPECT_EQ(surface->GetImplKvo()->_IsStreamable(1710, exact), 0);
}

}  // namespace
