#include <gtest/gtest.h>

#include <cmath>
#include <string>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelForeignCurveData.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelIForeignCurve.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelPointOnCurve.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvEvalLocal.h"
#include "platform/objects/QelCrvEvalResult.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKvoAttrId.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/stream/QelKvoStream.h"

namespace {

// A circle: C(t) = Center + cos(Speed * t) * U + sin(Speed * t) * V. It can need a line, which it ignores.
class TestCircleData final : public QelForeignCurveData {
 public:
  static const QelKvoAttrId kId;
  static inline int count = 0;  // of all that live
  mutable int evaluationsOverLimits = 0;

  TestCircleData() { ++count; }
  TestCircleData(const QelMathPlane& plane, double radius) : TestCircleData() {
    plane.GetDirections(_u, _v);
    _center = plane.GetOrigin();
    _u *= radius;
    _v *= radius;
  }
  void Need(QelIKvoObject* line) { _line = line; }

  const QelKvoAttrId* GetAttrId() const override { return _id; }
  void SetId(const QelKvoAttrId* id) { _id = id; }
  TestCircleData* Clone(QelCloneManager& manager) const override {
    auto* const copy = new TestCircleData;
    copy->_center = _center;
    copy->_u = _u;
    copy->_v = _v;
    copy->_speed = _speed;
    copy->_low = _low;
    copy->_high = _high;
    copy->_line = manager.ReadImage(_line);
    return copy;
  }
  void Move3D(QelTransfoManager& manager) override {
    const QelMathTransformation& motion = *manager.GetMathTransformation();
    _center = motion * _center;
    _u = motion * _u;
    _v = motion * _v;
    double ratio = 1;
    if (!QelIsoSimilitudeFixed(manager) || !manager.IsSimilitude(&ratio)) return;
    _speed /= ratio;
    _low *= ratio;
    _high *= ratio;
  }
  void GetLinks(QelListPtrQelIKvoObject& links) const override {
    links.RemoveAll();
    if (_line) links.Append(_line);
  }

  void Eval(const QelCrvLimits& limits, int number, const QelCrvEvalCommand& command,
            QelCrvEvalResult& result) const override {
    ++evaluationsOverLimits;
    QelForeignCurveData::Eval(limits, number, command, result);
  }
  void Eval(const QelCrvParam& param, const QelCrvEvalCommand& command,
            QelCrvEvalLocal& result) const override {
    const double angle = _speed * param.GetParam(), c = std::cos(angle), s = std::sin(angle);
    result.SetCommand(command);
    result.SetPoint(_center + c * _u + s * _v);
    result.SetFirstDeriv(_speed * (c * _v - s * _u));
    result.SetSecondDeriv(-_speed * _speed * (c * _u + s * _v));
    result.SetThirdDeriv(-_speed * _speed * _speed * (c * _v - s * _u));
  }
  void SetLimits(const QelCrvLimits& limits) override { limits.GetExtremities(_low, _high); }
  void GetLimits(QelCrvLimits& limits) const override {
    limits.SetExtremities(_low, _high, GetParamReference());
  }
  void GetMaxLimits(QelCrvLimits& limits) const override {
    limits.SetExtremities(0, Qel2PI / _speed, GetParamReference());
  }
  bool IsClosed() const override { return true; }
  QelCurveEquation GetArcEquation(int) const override {
    const auto make = [this](int k) {
      return std::make_unique<QelMathTrigonometricX>(_u[k], _v[k], _center[k], _speed);
    };
    return {make(0), make(1), make(2)};
  }

  int _IsStreamable(int, unsigned char& exact) const override { return exact = 1; }
  void Stream(QelKvoStream& stream) const override {
    QelKvoStreamImpl& out = *stream.GetImpl();
    out.WriteLinkedObjectsCount(nullptr, 1, 0);
    out.WriteObject(nullptr, _line, "Line", 0);
    out.WritePoint(_center, "Center");
    out.WriteVector(_u, "U");
    out.WriteVector(_v, "V");
    const double numbers[] = {_speed, _low, _high};
    out.WriteDouble(numbers, 3, "Numbers");
  }
  void UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) override {
    QelKvoStreamImpl& in = *stream.GetImpl();
    _line = links[1];
    in.ReadPoint(_center, "Center");
    in.ReadVector(_u, "U");
    in.ReadVector(_v, "V");
    double numbers[3];
    in.ReadDouble(numbers, 3, "Numbers");
    _speed = numbers[0], _low = numbers[1], _high = numbers[2];
  }

 private:
  ~TestCircleData() override { --count; }

  const QelKvoAttrId* _id = &kId;
  QelMathPoint _center;
  QelMathVector _u, _v;
  double _speed = 1, _low = 0, _high = Qel2PI;
  QelIKvoObject* _line = nullptr;
};

const QelKvoAttrId TestCircleData::kId("TestSoftware", "TestCircle",
                                       []() -> QelKvoStreamAttribute* { return new TestCircleData; });

TEST(QelForeignCurveKvoTest, IsACurve) {
  QelCheckCurves([](QelGeoFactory& factory, const QelMathPlane& plane,
                    double size) { return factory.CreateForeignCurve(new TestCircleData(plane, size / 2)); },
                 {.findsParams = false, .hasRecord = false});
  EXPECT_EQ(TestCircleData::count, 0);
}

// The call takes the data over, whatever comes of it.
TEST(QelForeignCurveKvoTest, AClosedFactoryFreesTheDataItIsGiven) {
  QelFactoryOwner owner(QelCreateKvoContainer(0, 1.0));
  const QelPtr<QelGeoFactory> closed(owner.get());
  owner.reset();
  EXPECT_THROW(closed->CreateForeignCurve(new TestCircleData), QelGeoObInError);
  EXPECT_EQ(TestCircleData::count, 0);
}

class QelForeignCurveTest : public testing::Test {
 protected:
  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
  TestCircleData* const data = new TestCircleData(QelMathPlane(), 5);
  QelIForeignCurve* const curve = factory->CreateForeignCurve(data);
};

// Nobody evaluates the curve between the first load and the second save.
TEST_F(QelForeignCurveTest, IsSavedWithItsData) {
  data->Need(factory->CreateLine(QelMathPoint(0, 0, 0), QelMathPoint(1, 0, 0)));
  QelPointOnCurve* const point = factory->CreatePointOnCurve(curve->CreateParam(QelPI / 2), curve);
  QelKvoOutput text(3);
  QelDump(curve, text);
  EXPECT_EQ(text.GetText(), " Foreign Curve  : " + std::to_string(curve->GetTag()));

  const QelFactoryOwner once(QelDuplicateKvoContainer(factory.get()));
  const QelFactoryOwner twice(QelDuplicateKvoContainer(once.get()));
  const auto* const copy = QelCast<QelPointOnCurve>(twice->FindObjectFromTag(point->GetTag()));
  ASSERT_NE(copy, nullptr);
  EXPECT_LE(copy->GetMathPoint().DistanceTo({0, 5, 0}), 1e-14);
  QelListPtrQelIKvoObject links;
  QelRawCollint kinds;
  QelListValQelString names;
  copy->GetCurve()->GetLinks(links, QelKvoAllLinks, &kinds, &names);
  ASSERT_EQ(links.Size(), 1);
  EXPECT_TRUE(links[1]->IsATypeOf(QelLine::TypeCode));
  EXPECT_EQ(kinds[1], 2);
  EXPECT_EQ(names[1], "Support");
}

TEST_F(QelForeignCurveTest, IsNotLoadedWithoutItsSoftware) {
  const QelKvoAttrId unknown("LostSoftware", "TestCircle", QelKvoAttrId::NotRegistered());
  auto* const lost = new TestCircleData(QelMathPlane(), 5);
  lost->SetId(&unknown);
  QelIForeignCurve* const other = factory->CreateForeignCurve(lost);
  try {
    QelFactoryOwner(QelDuplicateKvoContainer(factory.get()));
    ADD_FAILURE() << "no error";
  } catch (const QelError& error) {
    EXPECT_STREQ(error.GetMessageId(), "GeoObIntUnsolvedForeignGeometrySoftware_ERR_1930");
    EXPECT_NE(std::string(error.what()).find("LostSoftware"), std::string::npos) << error.what();
  }
  factory->Remove(other, QelRemoveAlone);
  EXPECT_EQ(TestCircleData::count, 1);
}

TEST_F(QelForeignCurveTest, AsksItsDataForManyPointsAtOnce) {
  QelMathSetOfPoints points(5);
  curve->EvalPointsOnLimits(curve->GetLimits(), QelCrvEvalCommand::EvalPoint, &points, nullptr, nullptr);
  EXPECT_EQ(data->evaluationsOverLimits, 1);
  EXPECT_LE(points.GetPoints()[1].DistanceTo({0, 5, 0}), 1e-14);
}

TEST_F(QelForeignCurveTest, DataNeedsAnIdentifier) {
  auto* const nameless = new TestCircleData(QelMathPlane(), 5);
  nameless->SetId(nullptr);
  EXPECT_THROW(factory->CreateForeignCurve(nameless), QelError);
}

TEST_F(QelForeignCurveTest, ParametersGrowWhenAskedFor) {
  const QelMathTransformation triple(QelMathPoint(1, 0, 0), 3);
  const QelPointOnCurve* const point = factory->CreatePointOnCurve(curve->CreateParam(1.0), curve);
  for (const bool grow : {false, true}) {
    QelTransfoManager manager(triple, factory.get(), QelMovedCopies);
    manager.SetIsoSimilitudeFixed(grow);
    QelCurve* image = nullptr;
    const QelMathTransformation1D* map = nullptr;
    manager.ComputeW(curve, image, map);
    ASSERT_NE(image, nullptr);
    EXPECT_EQ(map != nullptr, grow);
    EXPECT_EQ(image->GetEndLimit().GetParam(), grow ? 3 * Qel2PI : Qel2PI);
    const auto* const copy = QelCast<QelPointOnCurve>(manager.ReadImage(point));
    ASSERT_NE(copy, nullptr);
    EXPECT_LE(copy->GetMathPoint().DistanceTo(triple * point->GetMathPoint()), 1e-14);
  }
}

TEST_F(QelForeignCurveTest, ThrowsWithoutData) {
  const auto messageOf = [](auto&& operation) -> std::string {
    try {
      operation();
    } catch (const QelError& error) {
      return error.GetMessageId();
    }
    return "";
  };
  curve->DeleteAllAttribute();
  EXPECT_EQ(TestCircleData::count, 0);
  EXPECT_EQ(messageOf([&] { curve->EvalPoint(QelCrvParam()); }), "GeoObInInvalidPointer");
  EXPECT_EQ(messageOf([&] { curve->GetForeignData(); }), "GeoObInInvalidPointer");
  QelListPtrQelIKvoObject links;
  curve->GetAllLinks(links);
  EXPECT_EQ(links.Size(), 0);
}

}  // namespace
