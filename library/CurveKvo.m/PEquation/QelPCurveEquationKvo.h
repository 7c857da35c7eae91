#pragma once

#include <atomic>
#include <memory>

#include "library/CurveKvo.m/PCurves/QelMonoArcPCurveKvo.h"
#include "platform/interfaces/QelPCurveEquation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelKvoClass.h"

// A p-curve given by two functions of any kind: (u, v)(t) = (U(t), V(t)), between greatest limits of its own.
// The current limits can lie beyond these.
//
// The curve keeps the functions as they were given, and what was done to it since: a map of the parameter
// plane, and the growth of the parameter,
//   (U, V)(t) = Map * (X, Y)(t / growth).
// U and V are made anew from these after each map. So they stay simple, however often the curve moves.
class QEL_EXPORT QelPCurveEquationKvo final
    : public QelKvoClass<QelPCurveEquationKvo, QelMonoArcPCurveKvo, QelPCurveEquation> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelPCurveEquationKvo", 155};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. The functions are copied.
  void Set(const QelMathFunctionX* u, const QelMathFunctionX* v, double start, double end, double maxStart,
           double maxEnd, QelSurface* support);
  void SetEquationU(const QelMathFunctionX* u) { SetEquation(0, u); }
  void SetEquationV(const QelMathFunctionX* v) { SetEquation(1, v); }

  // --- Limits and parameters
  using QelCurveKvo::GetMaxLimits;
  void GetMaxLimits(QelCrvLimits& limits) const override { SetLimitsOf(_maxStart, _maxEnd, limits); }
  void SetLimits(const QelCrvLimits& limits) override;
  bool IsClosed() const override;
  double GetParamResolution(const QelCrvLimits& limits) const override;

  // --- Evaluation
  void EvalOrdersUV(const QelCrvParam& param, int order, QelMathVector2D* out) const override;
  QelCurveEquationUV GetArcEquationUV(int arc) const override;

  // --- Changes
  void DropCaches() override;

  // --- Dump
  std::size_t GetDynamicMemoryBytes() const override;
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  QelCrvLimits GetKeptLimits(const QelCrvLimits&) const override { return GetMaxLimits(); }
  void CopyDefinition(const QelCurveKvo& source, QelCloneManager& manager) override;
  QelMathTransformation1D TransformDefinitionUV(const QelMathTransformation2D& transformation,
                                                double growth) override;
  bool CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                           QelCompareResult& result) const override;

 private:
  struct Definition {
    QelCurveEquationUV given;  // X and Y
    QelMathTransformation2D map;
    double growth = 1;
  };

  // U or V.
  const QelMathFunctionX& Coordinate(int k) const { return *(_moved[k] ? _moved : _definition.given)[k]; }
  void SetEquation(int k, const QelMathFunctionX* function);
  void CheckRanges(double start, double end, double maxStart, double maxEnd) const;
  std::unique_ptr<QelMathFunctionX> CopyOf(const QelMathFunctionX& function) const;
  static QelCurveEquationUV MakeMoved(const Definition& definition);

  Definition _definition;
  QelCurveEquationUV _moved;  // U and V, where they aren't X and Y
  double _maxStart = 0, _maxEnd = 0;
  mutable std::atomic<signed char> _isClosed{-1};  // -1 until somebody asks
};
