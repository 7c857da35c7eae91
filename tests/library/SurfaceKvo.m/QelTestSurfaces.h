/*
 * Supplies surfaces of known geometry on which the general surface operations can be tested. A
 * test builds one in a factory, keeps the reference to adjust it, and passes Get() to the code
 * under test. One kind evaluates polynomials, and lets a test change shape and grid, make
 * equations throw or go missing, and count them. The other is a cylinder with its own answers for
 * points, curves and its implicit equation. Both share a base that stubs out streaming and
 * comparing.
 */
#pragma once

#include <atomic>
#include <vector>

#include "library/SurfaceKvo.m/Surfaces/QelElementarySurfaceKvo.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvoParamReference.h"
#include "platform/functions/QelMathPolynomXY.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoClass.h"

// What test surfaces have no use for.
template <class Base>
class TestSurfaceBase : public Base {
 public:
  using Base::Base;
  // Nothing is written or read, so a surface sent through a stream would come back without its
  // shape.
  void Stream(QelKvoStream&) const override {}
  void UnStream(QelListPtrQelIKvoObject&, QelKvoStream&) override {}

 protected:
  bool CompareDefinition(const QelSurfaceKvo&, QelCompareContext&, QelCompareResult&) const override {
    return false;
  }
};

// A surface of polynomials, each of the third degree in u and in v, over a grid of patches that tests can
// change. Everything else is the general operations'.
class TestPatches final : public QelKvoClass<TestPatches, TestSurfaceBase<QelSurfaceKvo>, QelSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"TestPatches", 0};
  using QelKvoClass::QelKvoClass;

  // factor * u^i * v^j in one coordinate.
  struct Term {
    // coordinate picks a row of _shape, so it has to be 0 to 2; i and j have to be 0 to 3, as
    // kDegree is 3.
    int coordinate, i, j;
    double factor;
  };
  using Terms = std::vector<Term>;
  static TestPatches& CreateIn(QelGeoFactory& factory, const Terms& terms, const std::vector<double>& knotsU,
                               const std::vector<double>& knotsV);
  void SetShape(const Terms& terms);
  void SetGrid(const std::vector<double>& knotsU, const std::vector<double>& knotsV, int offsetU = 0);

  QelSurface* Get() const { return GetOwnSurface(); }
  int GetNumberOfEquations() const { return _numberOfEquations; }  // made so far
  bool fails = false;                                              // equations throw
  bool hasEquations = true;
  bool turnsNormal = false;    // against Su x Sv
  bool mayTurnNormal = false;  // and that's no fault
  bool bringsPCurves = false;  // gives copies its protected p-curves, and moves them

  // Both methods hand out the address of a member, so the pointers last just as long as the
  // surface.
  const QelKnotVector* GetKnotVectorU() const override { return &_knotsU; }
  const QelKnotVector* GetKnotVectorV() const override { return &_knotsV; }
  using QelSurfaceKvo::GetMaxLimits;
  // Without the using-declaration above, this override would hide the base's other overloads of
  // GetMaxLimits.
  void GetMaxLimits(QelSurLimits& limits) const override;
  const QelSurParamReference* GetParamReference() const override { return &_reference; }
  void EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const override;
  QelSurfaceEquation CreateLocalEquation(int i, int j) const override;

 protected:
  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;

 protected:
  void ComputeNormal(const QelSurParam& param, const QelMathVector& Su, const QelMathVector& Sv,
                     QelMathDirection& normal) const override {
    // Swapping the derivatives changes the sign of their cross product: Su = (1, 0, 0) and Sv =
    // (0, 1, 0) give (0, 0, -1) instead of (0, 0, 1). The computing itself stays with the base
    // class.
    QelSurfaceKvo::ComputeNormal(param, turnsNormal ? Sv : Su, turnsNormal ? Su : Sv, normal);
  }
  // Separate from turnsNormal, so that a test can turn the normal with or without announcing it.
  bool CanNormalBeReversed() const override { return mayTurnNormal; }

 private:
  // The powers 0 to 3 in each direction make 4 * 4 = 16 coefficients.
  static constexpr int kDegree = 3, kCount = (kDegree + 1) * (kDegree + 1);

  // One table serves the whole grid, with a row for each coordinate. For example, u^2 * v is at 2
  // * 4 + 1 = 9.
  double _shape[3][kCount] = {};  // u^i * v^j at i * (kDegree + 1) + j
  QelKnotVector _knotsU{kDegree}, _knotsV{kDegree};
  // Built with the address of this very surface, so another surface needs a reference of its own.
  QelSurfaceKvoParamReference _reference{this};
  // CreateLocalEquation is const, so the count has to be mutable. Being atomic, it stays right
  // when several threads ask for equations.
  mutable std::atomic<int> _numberOfEquations{0};
};

// A NURBS surface from u = 0 to 1 that goes around from v = 1 to 4.
QelSurface* QelCreateTestTube(QelGeoFactory& factory);

// O + cos(u) A + sin(u) B + v W: a cylinder of radius |A|, as long as nobody stretches it.
class TestCylinder final
    : public QelKvoClass<TestCylinder, TestSurfaceBase<QelElementarySurfaceKvo>, QelSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"TestCylinder", 0};
  using QelKvoClass::QelKvoClass;

  static TestCylinder& CreateIn(QelGeoFactory& factory, const QelMathPoint& origin, const QelMathVector& a,
                                const QelMathVector& b, double startU = 0, double endU = Qel2PI,
                                double height = 1);
  void SetRadius(double radius);

  QelSurface* Get() const { return GetOwnSurface(); }

  using QelSurfaceKvo::GetMaxLimits;
  void GetMaxLimits(QelSurLimits& limits) const override;
  // This is about the formula, not the limits: a cylinder that covers just a part of the turn
  // answers true as well.
  bool IsPeriodicU() const override { return true; }
  void EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const override;
  void EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
               QelMathVector* out) const override;
  using QelSurfaceKvo::GetParam;
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param,
                                 const QelSurLimits& limits) const override;
  QelSurfaceEquation CreateLocalEquation(int i, int j) const override;
  std::unique_ptr<QelMathFunctionRN> CreateImplicitEquation() const override;
  QelIsoParameter IsLinear() const override;
  QelIsoParameter IsCircular() const override;
  void GetMappingU(QelMathTransformation1D& map) const override;
  void GetMappingV(QelMathTransformation1D& map) const override;
  // The formula gives a curve either way: with u fixed a line along W, with v fixed an ellipse,
  // which is a circle while A and B are perpendicular and equally long.
  bool HasMathCurve(QelIsoParameter, const QelSurParam&) const override { return true; }
  QelMathCurve* GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const override;
  QelCurve* MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                   QelGeoFactory* factory) const override;

 protected:
  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;

 private:
  QelMathPoint _origin;
  // By default the radius is 1 around the z direction: u = pi / 2 and v = 2 lead to the place (0,
  // 1, 2) away from _origin.
  QelMathVector _a{1, 0, 0}, _b{0, 1, 0}, _w{0, 0, 1};
};
