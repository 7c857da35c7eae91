#pragma once

#include "library/SurfaceKvo.m/Ruled/QelRuledSurfaceBaseKvo.h"
#include "platform/interfaces/QelGenericRuledSurface.h"
#include "platform/objects/QelKvoClass.h"

// The surface of straight lines between two curves T1 and T2 that are known by samples: quintics between
// points with first and second derivatives, so that the curvature is continuous. See QelRuledSurfaceBaseKvo,
// where T1 is A and T2 is B.
//
// A new surface has T1 at v = 0, and T2 at the mean length of the lines.
class QEL_EXPORT QelGenericRuledSurfaceKvo final
    : public QelKvoClass<QelGenericRuledSurfaceKvo, QelRuledSurfaceBaseKvo, QelGenericRuledSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelGenericRuledSurfaceKvo", 243};
  explicit QelGenericRuledSurfaceKvo(QelKvoContainer* container = nullptr);

  // --- Set-up. The offsets are the components of the sets at which T1 and T2 begin.
  void Set(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
           const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds, int offsetT1,
           int offsetT2);
  // The samples: parameters in a set of dimension 1, the others with T1 and T2 side by side.
  void GetDefinitionPoints(QelMathSetOfPointsND& params, QelMathSetOfPointsND& points,
                           QelMathSetOfPointsND& tangents, QelMathSetOfPointsND& seconds) const;

  // The v of T1 and T2. New ones, at least a tiny length apart, become the limits too.
  void GetOriginalVRange(double& start, double& end) const;
  void SetVRange(double start, double end);
  // Puts the curves of these v in the place of T1 and T2. The surface stays, and so do its parameters.
  void ReplaceCurves(double start, double end);

  // Goes on from one end through further samples. The first or last of them is that end, and stays what it
  // is. The limits stay, and so do the numbers of the arcs.
  void Extrapolation(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
                     const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds, int offsetT1,
                     int offsetT2);
  // Drops the arcs that the limits don't meet. False, and nothing has changed, when the surface is locked,
  // when the limits leave it or meet no arc, and for any split option but 0.
  bool Unextrapol(const QelSurLimits& limits, int splitOption);

  // --- Iso-parametric curves: T1 and T2 are splines
  QelCurve* MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                   QelGeoFactory* factory) const override;
  QelIsoParameter IsLinear() const override;
  QelMathCurve* GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const override;
  bool HasMathCurve(QelIsoParameter iso, const QelSurParam& param) const override;

  // --- Queries and dump
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  // Along the first line and along the curve, the longer one first.
  QelBoxAxes FindBoxAxes(const QelSurLimits& limits) const override;

 private:
  // Lets the surface go around when both curves end where they start.
  void FindClosure();
};
