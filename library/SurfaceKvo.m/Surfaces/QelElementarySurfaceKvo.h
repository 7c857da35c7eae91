#pragma once

#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/objects/QelSurParamRefMonoPatch.h"

// Base of the plane, and through QelRevolvedSurfaceKvo of cylinder, cone, sphere and torus: one patch (1, 1),
// on which local and global parameters are the same, with an equation for each coordinate and an implicit
// one.
//
// A concrete class defines
//   GetMaxLimits, EvalOrders, CreateLocalEquation, CreateImplicitEquation, GetParam, GetMathCurve,
//   MakeIsoParametricCurve, CompareDefinition, Dump, Exchange, CopyDefinition and MoveDefinition,
// and its closed forms for boxes, motions and the offset. For these there are KeepWithinLimits and
// CheckOffsetLimits.
class QEL_EXPORT QelElementarySurfaceKvo : public QelSurfaceKvo {
 public:
  using QelSurfaceKvo::QelSurfaceKvo;

  const QelSurParamReference* GetParamReference() const final { return &_paramReference; }
  unsigned QueryLimitsManagement(QelSurLimits*) const override { return QelLimitsGrow; }

  void GetGlobalEquation(const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                         const QelMathFunctionXY*& z) const final;
  bool HasHomogeneousEquations() const final { return true; }
  bool HasImplicitEquation() const final { return true; }
  bool HasMathCurve(QelIsoParameter iso, const QelSurParam& param) const override;

  // The box of the whole surface: there is no other patch.
  void GetInternalDirBox(int i, int j, QelMathDirBox& box) const final;

 protected:
  QelSurParam ParamAt(double u, double v) const { return {u, 1, v, 1, &_paramReference}; }
  void SetLimitsOf(double startU, double startV, double endU, double endV, QelSurLimits& limits) const {
    limits.SetExtremities(startU, startV, endU, endV, &_paramReference);
  }
  // The current limits as they were given. Classes whose GetLimits cuts them to the model keep them whole,
  // for copies and records.
  QelSurLimits GetStoredLimits() const;
  // For the end of Exchange: curves on the surface leave out limits that are the same.
  void SaveLimitData(QelKvoStreamImpl& stream) const;

 private:
  QelSurParamRefMonoPatch _paramReference;
};
