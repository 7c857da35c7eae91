// Takes in a surface that another software supplies, and works on it as on any other one.
#include <cmath>
#include <cstdio>

#include "platform/interfaces/QelGeometricObjects.h"

// What the other software knows: a roof of straight beams that lean more and more,
// S(u, v) = Origin + u * U + v * V + u * v * Twist.
struct Shape {
  QelMathPoint origin;
  QelMathVector u{1, 0, 0}, v{0, 1, 0}, twist;
  double limits[4] = {};  // low u, low v, high u, high v
};

// How the library asks for it.
class Roof final : public QelForeignSurfaceData {
 public:
  static const QelKvoAttrId kId;

  explicit Roof(const Shape& shape = {}) : _shape(shape) {}

  // --- Evaluation
  void EvalPoint(const QelSurParam& param, QelMathPoint& point) const override {
    const auto [u, v] = param.GetParams();
    point = _shape.origin + (u * _shape.u + v * _shape.v + u * v * _shape.twist);
  }
  void EvalFirstDeriv(const QelSurParam& param, QelMathVector& du, QelMathVector& dv) const override {
    const auto [u, v] = param.GetParams();
    du = _shape.u + v * _shape.twist;
    dv = _shape.v + u * _shape.twist;
  }
  void EvalSecondDeriv(const QelSurParam&, QelMathVector& duu, QelMathVector& duv,
                       QelMathVector& dvv) const override {
    duu = dvv = QelMathVector();
    duv = _shape.twist;
  }
  void EvalThirdDeriv(const QelSurParam&, QelMathVector& duuu, QelMathVector& duuv, QelMathVector& duvv,
                      QelMathVector& dvvv) const override {
    duuu = duuv = duvv = dvvv = QelMathVector();
  }
  // The coordinates as functions. Boxes come from them.
  void CreateLocalEquation(int, int, QelMathFunctionXY*& x, QelMathFunctionXY*& y,
                           QelMathFunctionXY*& z) const override {
    const auto create = [this](int k) {
      const double coefficients[] = {_shape.origin[k], _shape.v[k], _shape.u[k], _shape.twist[k]};
      return new QelMathPolynomXY(1, 1, coefficients, 0, 0);
    };
    x = create(0);
    y = create(1);
    z = create(2);
  }

  // --- Limits
  void GetLimits(QelSurLimits& limits) const override {
    const double* const ends = _shape.limits;
    limits.SetExtremities(ends[0], ends[1], ends[2], ends[3], GetParamReference());
  }
  void SetLimits(const QelSurLimits& limits) override {
    double* const ends = _shape.limits;
    limits.GetExtremities(ends[0], ends[1], ends[2], ends[3]);
  }
  void GetMaxLimits(QelSurLimits& limits) const override {
    limits.SetExtremities(-1e6, -1e6, 1e6, 1e6, GetParamReference());
  }

  // --- Copies and motions
  Roof* Clone(QelCloneManager&) const override { return new Roof(_shape); }
  void Move3D(QelTransfoManager& manager) override {
    const QelMathTransformation& motion = *manager.GetMathTransformation();
    double ratio = 1;  // by which the parameters grow
    if (QelIsoSimilitudeFixed(manager)) manager.IsSimilitude(&ratio);
    _shape.origin = motion * _shape.origin;
    _shape.u = motion * _shape.u / ratio;
    _shape.v = motion * _shape.v / ratio;
    _shape.twist = motion * _shape.twist / (ratio * ratio);
    for (double& limit : _shape.limits) limit *= ratio;
  }

  // --- Files. The identifier tells which class can read the record.
  const QelKvoAttrId* GetAttrId() const override { return &kId; }
  int _IsStreamable(int, unsigned char& exact) const override { return exact = 1; }
  void Stream(QelKvoStream& stream) const override {
    Shape shape = _shape;
    Exchange(*stream.GetImpl(), shape);
  }
  void UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) override {
    Exchange(*stream.GetImpl(), _shape);
  }

 private:
  // Writes or reads, as the record does.
  static void Exchange(QelKvoStreamImpl& record, Shape& shape) {
    record.Field(shape.origin, "Origin");
    record.Field(shape.u, "U");
    record.Field(shape.v, "V");
    record.Field(shape.twist, "Twist");
    record.Fields(shape.limits, 4, "Limits");
  }

  Shape _shape;
};

const QelKvoAttrId Roof::kId("RoofSoftware", "Roof", []() -> QelKvoStreamAttribute* { return new Roof; });

int main() {
  const QelFactoryOwner model(QelCreateKvoContainer(QelScaleNormal, 1.0));
  Shape shape;
  shape.twist = {0, 0, 0.0002};
  shape.limits[2] = 8000;
  shape.limits[3] = 5000;
  QelIForeignSurface* const roof = model->CreateForeignSurface(new Roof(shape));

  // The library's own geometry stands on it: the underside, 200 mm below, and a round window.
  const QelOffsetSurface* const underside = model->CreateOffsetSurface(-200, roof, roof->GetLimits());
  const QelPCircle* const window = model->CreatePCircle(600, roof->CreateParam(4000, 2500), 0, Qel2PI, roof);

  // Both follow when the roof is lifted, and a copy of the whole model has them too.
  roof->ApplyTransformation(QelMathTransformation(QelMathVector(0, 0, 3000)));
  const QelFactoryOwner copy(QelDuplicateKvoContainer(model.get()));
  const auto* const copiedUnderside = QelCast<QelSurface>(copy->FindObjectFromTag(underside->GetTag()));
  const auto* const copiedWindow = QelCast<QelCurve>(copy->FindObjectFromTag(window->GetTag()));

  const QelMathPoint edge = copiedWindow->EvalPoint(copiedWindow->GetStartLimit());
  const QelMathPoint below = copiedUnderside->EvalPoint(copiedUnderside->CreateParam(4600, 2500));
  std::printf("The window begins at (%.0f, %.0f, %.0f), %.3f mm above the underside.\n", edge.GetX(),
              edge.GetY(), edge.GetZ(), edge.DistanceTo(below));
  return edge.DistanceTo({4600, 2500, 5300}) < 1e-9 && std::abs(edge.DistanceTo(below) - 200) < 1e-9 ? 0 : 1;
}
