#pragma once

#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelProcSurfaceDef.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelSurLimits.h"

// A surface R under new parameters: S(u, v) = R(M(u, v)), M being an affine map of the parameter plane. It
// has one patch, however many the other surface has.
class QEL_EXPORT QelProcSurfaceLinear2D final : public QelProcSurfaceDef {
 public:
  // The limits are those of the new surface, and its greatest ones unless M keeps or exchanges the directions
  // of u and v: then it reaches as far as the other surface does.
  QelProcSurfaceLinear2D(QelSurface* surface, const QelMathTransformation2D& transfo,
                         const QelSurLimits& limits);
  explicit QelProcSurfaceLinear2D(QelSurface* surface);  // for reading

  int GetType() const override { return QelProcSurfaceLinear2DKind; }
  const QelMathTransformation2D& GetTransfo() const { return _transfo; }
  void GetTransfo(QelMathTransformation2D& transfo) const { transfo = _transfo; }
  // R is replaced: the map takes its parameters to those of the new one. The surface's own grow by a factor.
  void FollowSurface(QelSurface* surface, const QelMathTransformation2D& map, double growth);
  // Whether there is another surface, M has an inverse, and the limits are in order.
  bool IsSound() const;
  // 0 when all that is so, and the limits lie on the other surface.
  int CheckInputLimits() const;
  QelProcSurfaceLinear2D* Duplicate() const override;

  void GetLimits(QelSurLimits& limits) const override { limits = _limits; }
  void SetLimits(const QelSurLimits& limits, const QelSurParamReference* reference) override;
  void GetMaxLimits(QelSurLimits& limits) const override;
  void CreateLocalEquation(int i, int j, QelMathFunctionXY*& x, QelMathFunctionXY*& y,
                           QelMathFunctionXY*& z) const override;

  void Stream(QelKvoStream& stream) const override;
  // Leaves the current limits as they are.
  void UnStream(QelKvoStream& stream) override;
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }

 private:
  bool KeepsDirections() const;
  QelSurLimits GetMaxLimitsOfSurface(const QelSurLimits& part) const;  // where this part lies on it

  QelMathTransformation2D _transfo;
  QelSurLimits _limits;
  QelSurLimits _inputLimits;
};
