#pragma once

#include "platform/interfaces/QelCurve.h"

class QelCrvEvalCommand;
class QelMathFunctionX;
class QelMathTransformation1D;
class QelMathTransformation2D;
class QelMathVector2D;
class QelSetOfCrvParams;
class QelSurLimits;
class QelSurParam;
class QelSurface;

// A curve drawn in the parameter plane of a surface, its support: t -> (u(t), v(t)). As a curve in space it
// is the image S(u(t), v(t)).
//
// Operations with UV in their name answer in the parameter plane, the inherited ones in space. The support
// belongs to its own container; it must be in the p-curve's factory for both to be saved together.
class QEL_EXPORT QelPCurve : public QelInterface<QelPCurve, QelCurve> {
 public:
  static constexpr const char* kName = "QelPCurve";
  static constexpr QelGeometricType TypeCode = 0x3700003;
  using QelInterface::QelInterface;

  using QelCurve::GetParam;

  QelSurface* GetSupport() const;
  // Equations taken before must not be evaluated afterwards.
  void SetSupport(QelSurface* support);

  void EvalUV(const QelCrvParam& param, const QelCrvEvalCommand& command, QelSurParam& point,
              QelMathVector2D* d1 = nullptr, QelMathVector2D* d2 = nullptr,
              QelMathVector2D* d3 = nullptr) const;
  QelSurParam EvalPointUV(const QelCrvParam& param) const;
  QelMathVector2D EvalFirstDerivUV(const QelCrvParam& param) const;
  QelMathVector2D EvalSecondDerivUV(const QelCrvParam& param) const;
  QelMathVector2D EvalThirdDerivUV(const QelCrvParam& param) const;

  // The curve owns them. To be asked for between Lock and Unlock, valid until the last Unlock. Without a lock
  // they are answered too, but the next operation that locks the object inside, as GetBoundingBox can,
  // deletes them.
  void GetEquationUV(int arc, const QelMathFunctionX*& u, const QelMathFunctionX*& v) const;
  void GetGlobalEquationUV(const QelMathFunctionX*& u, const QelMathFunctionX*& v) const;
  void LockEquation(void* holder);
  void UnLockEquation(void* holder);

  QelSurLimits GetBoundingBoxUV() const;
  void GetBoundingBoxUV(QelSurLimits& limits) const;
  QelSurLimits GetBoundingBoxUV(const QelCrvLimits& range) const;
  void GetBoundingBoxUV(const QelCrvLimits& range, QelSurLimits& limits) const;
  QelSurLimits GetInternalBoundingBoxUV(int arc) const;
  void GetInternalBoundingBoxUV(int arc, QelSurLimits& limits) const;
  void GetInternalMaxBoundingBoxUV(int arc, QelSurLimits& limits) const;

  // How far rounding can move the curve's points in the parameter plane: the size of their coordinates, times
  // the model's numerical tolerance. No distance in space. Parabolas, hyperbolas and curves given by
  // functions leave out how far from the origin they lie.
  double GetParamResolution(const QelCrvLimits& limits) const;
  // The same curve in space without the support, or null when there is no such simple curve. The parameters
  // in "in" are taken over into "out".
  QelCurve* CreateEquivalentCurve(QelGeoFactory* factory, const QelSetOfCrvParams* in = nullptr,
                                  QelSetOfCrvParams* out = nullptr) const;
  // The curve parameter of a point of the parameter plane; answers a QelSolutionDiagnostic. Kinds that don't
  // offer GetParam throw here too.
  [[nodiscard]] int GetParamUV(const QelSurParam& point, QelCrvParam& param) const;
  [[nodiscard]] int GetParam(const QelSurParam& point, QelCrvParam& param) const;

  bool IsInvariant2D(const QelMathTransformation2D& transformation,
                     QelMathTransformation1D* map = nullptr) const;
  // A new p-curve on the given support, or on this curve's own when that is null: the image under the
  // transformation of the parameter plane. The map takes a parameter of this curve to one of the result.
  // Answers 0, or 2 when there is no result.
  int CloneAndTransform2D(const QelMathTransformation2D* transformation, QelSurface* support,
                          QelPCurve*& result, QelMathTransformation1D* map) const;
  // The p-curve itself.
  QelCurve* GetCurve() const;
};

inline constexpr QelIID IID_QelPCurve = QelIIDFromName(QelPCurve::kName);
