#pragma once

#include <memory>

#include "library/CurveKvo.m/Curves/QelCurveBaseKvo.h"
#include "library/CurveKvo.m/Curves/QelCurveKvoOptData.h"
#include "platform/objects/QelEquationLocks.h"

class QelScaledParams;

// Base of the parametric curves: curves in space and p-curves. It keeps boxes and, while the curve is locked,
// the equations; both are made when they are first asked for.
//
// A concrete class defines
//   SetLimits, GetLimits, GetMaxLimits, IsClosed, GetParamReference, EvalOrders, GetArcEquation,
//   CopyDefinition, MoveDefinition, CompareDefinition, Dump, Exchange
// and, where it can, GetParam, HasMathCurve and GetMathCurve. QelMonoArc and QelMultiArc, from which nearly
// all classes derive, supply the limits and the reference.
class QEL_EXPORT QelCurveKvo : public QelCurveBaseKvo {
 public:
  explicit QelCurveKvo(QelKvoContainer* container = nullptr);
  ~QelCurveKvo() override;

  // --- Limits and parameters
  using QelCurveBaseKvo::GetMaxLimits;
  int GetNumberOfComponent() const override;
  void GetInternalMaxLimits(int arc, QelCrvLimits& limits) const override;
  // Arcs of the maximum limits: the arc numbers run from 1 - offset to count - offset.
  void GetArcRange(int& indexOffset, int& count) const;
  const QelKnotVector* GetKnotVectorU() const override { return GetKnotVector(); }
  void CreateParam(double global, QelCrvParam& param) const override;
  void CreateParam(double local, int arc, QelCrvParam& param) const override;
  QelCrvParam CreateParamUnfolded(double global) const override;
  QelCrvParam CreateParamUnfolded(double local, int arc) const override;
  // Curves that cannot tell the parameter of a point throw internal error QelErrorNotPossible. A class that
  // can defines the first form; the second one follows from it, see KeepWithinLimits.
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelCrvParam& param) const override;
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelCrvParam& param,
                                 const QelCrvLimits& limits) const override;

  // --- Equations
  void Lock(const void* owner) override;
  void Unlock(const void* owner) override;
  bool IsLocked(int* count = nullptr) const override;
  void GetEquation(int arc, const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                   const QelMathFunctionX*& z) const override;
  void GetGlobalEquation(const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                         const QelMathFunctionX*& z) const override;
  // Makes the three coordinates over one arc, in its local parameter. The arc exists.
  virtual QelCurveEquation GetArcEquation(int arc) const = 0;
  bool HasMathCurve() const override { return false; }
  // Of lines and circles, as GetMathCurve tells them.
  int CreateProjection(QelPlane* plane, QelPCurve*& result, const QelSetOfCrvParams* in,
                       QelSetOfCrvParams* out) const override;

  // --- Boxes
  void GetBoundingBox(QelMathBox& box) const override;
  // A single point gets a box of the length resolution around it.
  void GetBox(const QelCrvLimits& limits, QelMathBox& box) const override;
  void GetInternalMaxBoundingBox(int arc, QelMathBox& box) const override;
  void GetInternalBoundingBox(int arc, QelMathBox& box) const override;
  std::shared_ptr<const QelCurveOutline> GetOutline(const QelCrvLimits& limits) const override;
  // The box of a piece of one arc, between two local values. A class can give a quicker or tighter one.
  virtual void ComputeArcBox(int arc, double low, double high, QelMathBox& box) const;
  // The box of a whole arc.
  virtual void GetArcMaxBox(int arc, QelMathBox& box) const;

  // --- Copies and motions. A class defines CopyDefinition and MoveDefinition, or all three itself.
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  void Move3D(QelTransfoManager& manager) override;
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override;

  // --- Changes
  void IsModified() override;
  void IsTrimmed(unsigned char mode) override;
  void DropCaches() override;
  void DestroyOptData() override;
  bool IsOptData() const override;
  void Clear() override;
  // Arcs were added or taken away at the ends, or renumbered; the others kept their shape.
  void UpdateArcRange() { IsTrimmed(1); }

  // --- Comparison and checks
  // Settles null, other classes and the object itself, then asks CompareDefinition.
  void CompareGeometry(const QelGeometryKvo* other, QelCompareContext& context,
                       QelCompareResult& result) const override;
  void CheckUp(QelTwx_CHECKUP* report) override;
  int GetStreamPreferedRank() const override { return 2; }

 protected:
  // For lines, whose speed is the length that a parameter of 1 covers. Parameters of faster and slower ones
  // would lose all digits beside those of other curves.
  static bool IsSoundSpeed(double speed) { return speed >= 1e-15 && speed <= 1e15; }
  // Takes over what defines a curve of the same class. The copy is in its factory already.
  virtual void CopyDefinition(const QelCurveKvo& source, QelCloneManager& manager);
  // Applies a motion that is not the identity. A motion that the class can't follow is refused before
  // anything has changed.
  virtual void MoveDefinition(const QelMathTransformation& motion, const QelScaledParams& params);
  // For motions that the class can't follow: a curve behind the affine map, over this one, or over a copy in
  // the manager's factory when that is another one. Its parameters are this curve's.
  QelGeometry* CreateLinearTransfoCopy(QelTransfoManager& manager) const;
  // For the end of set-ups and of every change of the definition: tells the users and runs the cleaner rule,
  // unless the curve is only being made.
  void DefinitionHasChanged();

  // The checks of one object; each check-up asks for them once.
  virtual void CheckDefinition(QelTwx_CHECKUP& report);

  // Compares what defines the curve with another one of the same class. False ends the comparison.
  virtual bool CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                                 QelCompareResult& result) const = 0;

  // How far rounding can put the parameter of a point on the curve beside the true one.
  virtual double GetParamMargin(const QelMathPoint& point, const QelCrvParam& param) const;
  // Brings the parameter found for a point into the limits: moved by a period on a closed curve, or onto an
  // end that it misses by no more than the margin. Answers 0, and leaves the output alone, when it lies
  // outside.
  QelSolutionDiagnostic KeepWithinLimits(QelSolutionDiagnostic found, const QelCrvParam& candidate,
                                         double margin, const QelCrvLimits& limits, QelCrvParam& param) const;
  // Cleaner rule 600, with its result noted on the object.
  static void CleanerCheckRule600(QelIKvoObject* object);
  // Empties the cache of functions, with the first lock and with the last unlock.
  virtual void ReleaseEquations();

 private:
  friend class QelCurveKvoOptData;

  QelCurveKvoOptData& OptData() const;
  void CheckLocked() const;
  void PurgeOnRequest();
  void ReportChangeUnderLock() const;
  void ComputeBox(const QelCrvLimits& limits, QelMathBox& box) const;

  QelEquationLocks _locks{*this};
  mutable std::unique_ptr<QelCurveKvoOptData> _optData;
};

// True when the limits contain the parameter. One that lies outside by no more than the tolerance moves onto
// the nearer end.
QEL_EXPORT bool ClampParamToLimits(QelCrvParam& param, const QelCrvLimits& limits, double tolerance);
