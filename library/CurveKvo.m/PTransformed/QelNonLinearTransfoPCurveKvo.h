#pragma once

#include <memory>

#include "library/CurveKvo.m/PCurves/QelReferringPCurveKvo.h"
#include "platform/interfaces/QelNonLinearTransfoPCurve.h"
#include "platform/mathematics/QelMathNonLinearTransformation2D.h"
#include "platform/objects/QelKvoClass.h"

// The image of another p-curve, its source, under a map F of the plane that bends, and a shift:
//   (u, v)(t) = F(source(t)) + Shift.
// The curve owns F. Source and image can lie on different surfaces. Limits can be set beyond the
// greatest ones; what the source doesn't have of them isn't shown.
class QEL_EXPORT QelNonLinearTransfoPCurveKvo final
    : public QelKvoClass<QelNonLinearTransfoPCurveKvo, QelReferringPCurveKvo, QelNonLinearTransfoPCurve> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelNonLinearTransfoPCurveKvo", 156};
  using QelKvoClass::QelKvoClass;

  // --- Set-up, with the source's current limits
  void Set(QelPCurve* source, double shiftU, double shiftV,
           std::unique_ptr<QelMathNonLinearTransformation2D> transformation, QelSurface* support);

  // --- Limits and parameters
  void SetLimits(const QelCrvLimits& limits) override;
  // The map can tear the ends of a closed source apart.
  bool IsClosed() const override;
  unsigned QueryLimitsManagement(QelCrvLimits*) const override { return QelLimitsFollow; }

  // --- Evaluation
  void EvalOrdersUV(const QelCrvParam& param, int order, QelMathVector2D* out) const override;
  // The functions refer to the source's.
  QelCurveEquationUV GetArcEquationUV(int arc) const override;

  // --- Links and queries
  void ListLinks(const QelKvoLinkList& list) const override;
  void PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits, QelKvoQueryManager& manager) override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void CopyDefinition(const QelCurveKvo& source, QelCloneManager& manager) override;
  QelMathTransformation1D TransformDefinitionUV(const QelMathTransformation2D& transformation,
                                                double growth) override;
  void FollowMaps(const QelMathTransformation2D& ofSupport,
                  const QelMathTransformation2D& ofReference) override;
  bool CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                           QelCompareResult& result) const override;

 private:
  QelMathVector2D _shift;
  std::unique_ptr<QelMathNonLinearTransformation2D> _transformation;
};
