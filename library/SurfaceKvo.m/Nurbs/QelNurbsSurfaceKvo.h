#pragma once

#include "library/SurfaceKvo.m/Nurbs/QelNurbsNet.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvoParamReference.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/objects/QelKvoClass.h"
#include "platform/objects/QelKvoPeriodicityInfo.h"

// A B-spline surface, rational or not, see QelNurbsNet. Between two knots in u and two in v lies one patch,
// whose local parameters start at 0.
//
// Poles count from 1; in a direction that goes around, the numbers of poles and patches go on by whole turns.
class QEL_EXPORT QelNurbsSurfaceKvo final
    : public QelKvoClass<QelNurbsSurfaceKvo, QelSurfaceKvo, QelNurbsSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelNurbsSurfaceKvo", 231};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. The limits leave out what is extrapolated behind. The grid may hold more poles than the knots
  // ask for. With a check other than 0 the knots must leave the continuity that the model asks for.
  void Set(const QelKnotVector& u, const QelKnotVector& v, bool isRational, const QelMathGridOfPoints& points,
           const double* weights, QelParameterizationOption option, int check);
  // Takes over a definition that goes on at the borders. The patches that were there keep their numbers, and
  // their shape bit for bit; the limits stay.
  void SetExtrapolated(const QelKnotVector& u, const QelKnotVector& v, const QelMathGridOfPoints& points,
                       const double* weights);
  // Cuts off the patches that the limits don't meet; those that stay keep their numbers, and their shape bit
  // for bit. False, and nothing has changed, when the surface is locked or, unless forced, when this would
  // cut into what was there before an extrapolation.
  bool CutToLimits(const QelSurLimits& limits, bool isForced);

  QelMathPoint GetControlPoint(int i, int j) const { return _net.GetPole(FindPole(i, j)); }
  void SetControlPoint(int i, int j, const QelMathPoint& point);
  bool IsRational() const { return _net.IsRational(); }
  double GetWeight(int i, int j) const;  // 1 when not rational
  void SetWeight(int i, int j, double weight);

  // Knot = coefficient * given knot + shift.
  struct Scaling {
    double coefficient = 1.0;
    double shift = 0.0;
  };
  const Scaling& GetScalingU() const { return _scalingU; }
  const Scaling& GetScalingV() const { return _scalingV; }

  // What an extrapolation leaves for the next one. The surface only keeps it.
  struct Extrapolation {
    double alpha[4] = {};
    double beta[4] = {};
    short u = 0, v = 0, type = 0;
    bool operator==(const Extrapolation&) const = default;
  };
  const Extrapolation& GetExtrapolation() const { return _extrapolation; }
  void SetExtrapolation(const double alpha[4], const double beta[4], short u, short v);

  // --- Limits and parameters
  using QelSurfaceKvo::GetMaxLimits;
  void GetMaxLimits(QelSurLimits& limits) const override;
  void GetInternalMaxLimits(int i, int j, QelSurLimits& limits) const override;
  // Without what was extrapolated.
  void GetUnextrapolatedLimits(QelSurLimits& limits) const;
  bool IsExtrapolated(int side) const;
  unsigned QueryLimitsManagement(QelSurLimits* limits) const override;
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;
  int IsIndexOffsetSensitive(QelListPtrQelIKvoObject& sensitive) override;
  void UpdateAfterCleanNegativeOffsets(QelIKvoObject* support, short offset, short second) override;
  const QelKnotVector* GetKnotVectorU() const override { return &_net.GetKnotsU(); }
  const QelKnotVector* GetKnotVectorV() const override { return &_net.GetKnotsV(); }
  const QelSurParamReference* GetParamReference() const override { return &_reference; }
  bool QelKvoPeriodicityManager_GetInfo(unsigned char direction, QelKvoPeriodicityInfo& info) const override;
  void QelKvoPeriodicityManager_SetInfo(unsigned char direction, const QelKvoPeriodicityInfo& info) override;

  // --- Evaluation
  void EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const override;
  void EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
               QelMathVector* out) const override;
  bool HasHomogeneousEquations() const override { return true; }
  QelSurfaceEquation CreateLocalEquation(int i, int j) const override;
  QelIsoParameter IsLinear() const override;
  QelCurve* MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                   QelGeoFactory* factory) const override;

  // --- Boxes
  // No larger than that of the patch's Bezier poles, as long as these hold it.
  void ComputeTrimmedBox(int i, int j, const QelMathInterval& u, const QelMathInterval& v,
                         QelMathBox& box) const override;

  // --- Changes
  void IsModified() override;
  void IsTrimmed(unsigned char mode) override;

  // --- Copies and motions
  // Every affine image of a NURBS surface is another one.
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override;

  // --- Dump
  std::size_t GetDynamicMemoryBytes() const override;
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  struct Record;

  int FindPole(int i, int j) const;
  int FindArc(const QelKnotVector& knots, int arc) const;
  const QelNurbsPatch& FindPatch(int i, int j) const {
    return _net.GetPatch(FindArc(_net.GetKnotsU(), i), FindArc(_net.GetKnotsV(), j));
  }

  QelNurbsNet _net{GetToleranceObject()};
  Scaling _scalingU, _scalingV;
  Extrapolation _extrapolation;
  QelKvoPeriodicityInfo _periodicityU, _periodicityV;  // a change of the surface erases them
  QelSurfaceKvoParamReference _reference{this};
};
