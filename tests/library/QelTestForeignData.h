/*
 * Supplies three simple shapes through the interfaces for foreign geometry, with formulas that a
 * test can work out itself. The same coefficients feed point evaluation, derivatives, equations,
 * motion and saving, so a change to one formula has to be carried through the others. Static
 * counts show whether objects are released, and further counters show which kinds of evaluation
 * were asked for. Switches make a shape describe itself differently or misbehave.
 */
#pragma once

#include <algorithm>
#include <atomic>
#include <cmath>
#include <iterator>
#include <limits>
#include <memory>
#include <stdexcept>

#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathPolynomXY.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/interfaces/QelForeignCurveData.h"
#include "platform/interfaces/QelForeignPCurveData.h"
#include "platform/interfaces/QelForeignSurfaceData.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvEvalLocal.h"
#include "platform/objects/QelCrvEvalResult.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKvoAttrId.h"
#include "platform/objects/QelSurEvalResult.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/stream/QelKvoStream.h"

// What another software could supply: a curve, a curve on a surface, and a surface.

// A circle: C(t) = Center + cos(Speed * t) * U + sin(Speed * t) * V. It can need a line, which it ignores.
class TestCircleData final : public QelForeignCurveData {
 public:
  static const QelKvoAttrId kId;
  // Raised by the default constructor, to which the other one delegates, and lowered by the
  // destructor. It returns to its old value only if everything made in between was released.
  static inline int count = 0;  // of all that live
  // Mutable because evaluation is const, and atomic so that evaluations in several threads lose no
  // count.
  mutable std::atomic<int> evaluationsOverLimits{0};
  bool tellsShape = false;  // as a circle that starts elsewhere and turns the other way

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
    // Comes before the copy is made. If it threw afterwards, the copy would be left over and the
    // count would stay one too high.
    QelIKvoObject* const line = manager.ReadImage(GetLine());  // can fail
    auto* const copy = new TestCircleData;
    copy->_center = _center;
    copy->_u = _u;
    copy->_v = _v;
    copy->_speed = _speed;
    copy->_low = _low;
    copy->_high = _high;
    copy->_line = line;
    copy->tellsShape = tellsShape;
    return copy;
  }
  // The vectors carry the new size. Under a similitude the parameters grow with it: for a ratio of
  // 2 the radius doubles, the speed halves, and a full turn goes from 2 pi to 4 pi. Since speed
  // times parameter is unchanged, the limits still mark the same places. Under other motions the
  // limits stay as they are, and the circle may become an ellipse.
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
    if (_line) links.Append(_line.Get());
  }

  void Eval(const QelCrvLimits& limits, int number, const QelCrvEvalCommand& command,
            QelCrvEvalResult& result) const override {
    // Counts the request for a whole range, then leaves the work to the base class.
    ++evaluationsOverLimits;
    QelForeignCurveData::Eval(limits, number, command, result);
  }
  void Eval(const QelCrvParam& param, const QelCrvEvalCommand& command,
            QelCrvEvalLocal& result) const override {
    // Each derivative brings another factor of the speed. At angle 0 the point is Center + U, and
    // the derivatives are Speed * V, -Speed^2 * U and -Speed^3 * V.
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
    // One turn from 0, whatever the limits in use: a speed of 2 gives 0 to pi.
    limits.SetExtremities(0, Qel2PI / _speed, GetParamReference());
  }
  bool IsClosed() const override { return true; }
  bool HasMathCurve() const override { return tellsShape; }
  QelMathCurve* GetMathCurve() const override {
    // U and V are exchanged, so this circle starts at V and turns towards U. Its parameters
    // therefore don't match those of Eval, though the places are the same. A new object is made at
    // each call.
    return tellsShape ? new QelMathCircle(_center, _v, _u, _u.Norm(), 1, 0) : nullptr;
  }
  QelCurveEquation GetArcEquation(int) const override {
    // Gives coordinate k as U[k] * cos(Speed * t) + V[k] * sin(Speed * t) + Center[k], the same
    // sum that Eval forms with vectors.
    const auto make = [this](int k) {
      return std::make_unique<QelMathTrigonometricX>(_u[k], _v[k], _center[k], _speed);
    };
    return {make(0), make(1), make(2)};
  }

  int _IsStreamable(int, unsigned char& exact) const override { return exact = 1; }
  void Stream(QelKvoStream& stream) const override {
    QelKvoStreamImpl& out = *stream.GetImpl();
    // One link is announced even without a line, and null is then written for it, so the layout
    // stays the same.
    out.WriteLinkedObjectsCount(nullptr, 1, 0);
    out.WriteObject(nullptr, GetLine(), "Line", 0);
    out.WritePoint(_center, "Center");
    out.WriteVector(_u, "U");
    out.WriteVector(_v, "V");
    const double numbers[] = {_speed, _low, _high};
    out.WriteDouble(numbers, 3, "Numbers");
  }
  void UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) override {
    QelKvoStreamImpl& in = *stream.GetImpl();
    // The list counts from 1. The values after it must be read in the order in which Stream writes
    // them.
    _line = links.Size() > 0 ? links[1] : nullptr;
    in.ReadPoint(_center, "Center");
    in.ReadVector(_u, "U");
    in.ReadVector(_v, "V");
    double numbers[3];
    in.ReadDouble(numbers, 3, "Numbers");
    _speed = numbers[0], _low = numbers[1], _high = numbers[2];
  }

 private:
  // Private, so an object can't stand on the stack or be deleted from outside.
  ~TestCircleData() override { --count; }
  QelIKvoObject* GetLine() const { return _line ? _line.Get() : nullptr; }

  const QelKvoAttrId* _id = &kId;
  QelMathPoint _center;
  QelMathVector _u, _v;
  double _speed = 1, _low = 0, _high = Qel2PI;
  QelPtr<QelIKvoObject> _line;  // it can go before the curve does
};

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
    // The new map is applied after the old one. The point at t moves along with it, so the
    // parameters need no change, and a default transformation is handed back for them.
    _map = map * _map;
    if (params) *params = {};
  }

  void EvalUV(const QelCrvParam& param, const QelCrvEvalCommand&, QelSurParam* point, QelMathVector2D* d1,
              QelMathVector2D* d2, QelMathVector2D* d3) const override {
    const double t = param.GetParam(), sine = std::sin(t), cosine = std::cos(t);
    const QelMathPoint2D place = _map * QelMathPoint2D(t, sine);
    if (point) point->SetParam(place.GetX(), place.GetY(), nullptr);
    // Mapped as vectors, so the shift of the map drops out. Without a map, t = 0 gives the point
    // (0, 0) and the derivatives (1, 1), (0, 0) and (0, -1).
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
      // Coordinate k is Shift[k] + Matrix(k, 0) * t + Matrix(k, 1) * sin t: a straight part and a
      // wave, built apart and added with weights of 1.
      const double line[] = {_map.GetVector()[k], _map.GetMatrix()(k, 0)};
      const QelMathPolynomX along(1, line);
      const QelMathTrigonometricX wave(0, _map.GetMatrix()(k, 1), 0, 1);
      const QelMathFunctionX* const terms[] = {&along, &wave};
      const double coefficients[] = {1, 1};
      const std::unique_ptr<QelMathFunctionX> sum(
          QelMathFunctionX::CreateCombination(2, terms, coefficients));
      // The terms are locals that end with this call, so a deep duplicate goes out, which doesn't
      // depend on them.
      return std::unique_ptr<QelMathFunctionX>(sum->DeepDuplicate());
    };
    return {make(0), make(1)};
  }

  int _IsStreamable(int, unsigned char& exact) const override { return exact = 1; }
  void Stream(QelKvoStream& stream) const override {
    // Two limits, then six coefficients of the map. UnStream hands them to SetCoef in the same
    // order.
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

// A paraboloid: S(u, v) = O + u * U + v * V + (u^2 + v^2) / 2 * W.
class TestBowlData final : public QelForeignSurfaceData {
 public:
  // Chooses how a request for a point or an equation goes wrong: by an exception, by values that
  // aren't finite, or by an attempt to lock the surface while it is being evaluated. The
  // derivatives don't look at it.
  enum Mood { Good, Throws, AnswersNoNumbers, LocksItsSurface };
  static const QelKvoAttrId kId;
  static inline int count = 0;  // of all that live
  mutable std::atomic<int> grids{0}, places{0};
  Mood mood = Good;

  TestBowlData() { ++count; }
  TestBowlData(const QelMathPlane& plane, double size) : TestBowlData() {
    plane.GetDirections(_u, _v);
    // Kept as a vector from the origin, so it can be used by coordinate and saved like the other
    // three.
    _o = plane.GetOrigin() - QelMathO;
    _w = plane.GetNormal() / size;
    // The limits are stored as low u, low v, high u, high v. A size of 10 gives 0 to 5 both ways,
    // and at (5, 5) the bowl rises by (25 + 25) / 2 / 10 = 2.5.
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
    // The parameters grow with the shape, so U and V are divided by the growth, and W, which goes
    // with squares, by its square. For a growth of 2, the new surface at (2u, 2v) is the moved old
    // place at (u, v).
    _u = motion * _u / growth;
    _v = motion * _v / growth;
    _w = motion * _w / (growth * growth);
    for (double& limit : _limits) limit *= growth;
  }

  void EvalPoint(const QelSurParam& param, QelMathPoint& point) const override {
    // Counted before Behave, so a request that ends in an exception is counted too.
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
  // The greatest range is a square around 0 and can only grow. A first range that reaches to 2e6
  // in u widens it from 1e6 and gives 1, a smaller one changes nothing and gives 0.
  int UpdateMaxLimits(const QelSurLimits& first, const QelSurLimits&) override {
    const double reach = first.GetRangeU().GetHigh();
    if (reach <= _reach) return 0;
    _reach = reach;
    return 1;
  }
  void CreateLocalEquation(int, int, QelMathFunctionXY*& x, QelMathFunctionXY*& y,
                           QelMathFunctionXY*& z) const override {
    // Runs before anything is made, so an exception leaves no function behind.
    Behave();
    const auto make = [this](int k) {
      const double none = mood == AnswersNoNumbers ? std::numeric_limits<double>::quiet_NaN() : 0;
      // The coefficients run through the powers of v first, then those of u: 1, v, v^2, u, uv, u^2
      // v, u^2 and so on. Both squares get half of W. The one for uv is 0, or not a number when
      // the mood asks for that, which then spoils each value.
      const double half = _w[k] / 2, c[] = {_o[k], _v[k], half, _u[k], none, 0, half, 0, 0};
      return new QelMathPolynomXY(2, 2, c, 0, 0);
    };
    x = make(0), y = make(1), z = make(2);
  }

  int _IsStreamable(int, unsigned char& exact) const override { return exact = 1; }
  void Stream(QelKvoStream& stream) const override {
    QelKvoStreamImpl& out = *stream.GetImpl();
    // The four vectors share one name in the stream, so their order alone tells them apart, and
    // UnStream must keep to it.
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
    // Needs data that already belongs to a surface. Lock and Unlock come as a pair, so nothing
    // stays locked if the attempt succeeds.
    auto* const surface = static_cast<QelSurface*>(GetOwningObject());
    surface->Lock();
    surface->Unlock();
  }

  QelMathVector _o, _u, _v, _w;
  double _limits[4] = {0, 0, 1, 1};
  double _reach = 1e6;
};
