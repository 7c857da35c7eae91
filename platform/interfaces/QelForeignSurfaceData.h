#pragma once

#include "platform/interfaces/QelForeignGeometryData.h"
#include "platform/objects/QelSurParamRefMonoPatch.h"

class QelCurve;
class QelGeoFactory;
class QelGeometry;
class QelKnotVector;
class QelMathBox;
class QelMathCurve;
class QelMathFunctionRN;
class QelMathFunctionXY;
class QelMathPoint;
class QelMathTransformation;
class QelMathTransformation2D;
class QelMathVector;
class QelSurEvalCommand;
class QelSurEvalLocal;
class QelSurEvalResult;
class QelSurface;
class QelSurfaceKvo;
class QelSurLimits;
class QelSurParam;
enum QelIsoParameter : int;
enum QelSolutionDiagnostic : int;

// The data of a QelIForeignSurface. It has to tell points and derivatives, limits and the equations of its
// patches; the rest follows from these unless the data knows better. Parameters and limits that it hands out
// carry its parameter reference.
class QEL_EXPORT QelForeignSurfaceData : public QelForeignGeometryData {
 public:
  static constexpr const char* kName = "QelForeignSurfaceData";

  QelForeignSurfaceData* Clone(QelCloneManager& manager) const override = 0;
  // The moved copy of the whole surface.
  virtual QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const;

  virtual void EvalPoint(const QelSurParam& param, QelMathPoint& point) const = 0;
  virtual void EvalFirstDeriv(const QelSurParam& param, QelMathVector& du, QelMathVector& dv) const = 0;
  virtual void EvalSecondDeriv(const QelSurParam& param, QelMathVector& duu, QelMathVector& duv,
                               QelMathVector& dvv) const = 0;
  virtual void EvalThirdDeriv(const QelSurParam& param, QelMathVector& duuu, QelMathVector& duuv,
                              QelMathVector& duvv, QelMathVector& dvvv) const = 0;
  virtual void EvalMultiple(const QelSurLimits& limits, int nbU, int nbV, const QelSurEvalCommand& command,
                            QelSurEvalResult& result) const;
  // All that the command asks for at once, by default from the operations above. The surface asks this one,
  // also for points alone.
  virtual void EvalLocal(const QelSurParam& param, const QelSurEvalCommand& command,
                         QelSurEvalLocal& result) const;
  virtual void GetBox(const QelSurLimits& limits, QelMathBox& box) const;

  virtual void SetLimits(const QelSurLimits& limits) = 0;
  virtual void GetLimits(QelSurLimits& limits) const = 0;
  virtual void GetMaxLimits(QelSurLimits& limits) const = 0;
  virtual void GetInternalMaxLimits(int i, int j, QelSurLimits& limits) const;
  // Whether anything changed. By default nothing does.
  virtual int UpdateMaxLimits(const QelSurLimits& first, const QelSurLimits& second);
  // Null: one patch in this direction. They belong to the data.
  virtual const QelKnotVector* GetKnotVectorU() const;
  virtual const QelKnotVector* GetKnotVectorV() const;
  virtual bool IsPeriodicU() const;
  virtual bool IsPeriodicV() const;

  // New functions for the coordinates over one patch, in its local parameters. The surface deletes them.
  virtual void CreateLocalEquation(int i, int j, QelMathFunctionXY*& x, QelMathFunctionXY*& y,
                                   QelMathFunctionXY*& z) const = 0;
  virtual bool HasImplicitEquation() const;
  virtual QelMathFunctionRN* CreateImplicitEquation() const;

  // The curves of constant u or v.
  virtual QelIsoParameter IsLinear() const;
  virtual QelIsoParameter IsCircular() const;
  virtual QelMathCurve* GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const;
  virtual bool HasMathCurve(QelIsoParameter iso, const QelSurParam& param) const;
  // By default a p-line.
  QelCurve* ExtractIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                      QelGeoFactory* factory) const;

  // By default internal error QelErrorNotPossible.
  virtual QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param) const;
  virtual QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param,
                                         const QelSurLimits& limits) const;
  virtual QelSolutionDiagnostic GetParamOnIsopar(const QelMathPoint& point, QelIsoParameter iso,
                                                 const QelSurParam& from, const QelSurParam& to,
                                                 double& ratio) const;
  // Whether the transformation maps the surface onto itself, or onto another one. By default the first takes
  // an implicit equation, unless nothing moves, and the second is false.
  virtual bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation2D* map) const;
  virtual bool IsConfused(const QelMathTransformation& transformation, const QelSurface* other,
                          QelMathTransformation2D* map) const;
  // Null: the surface makes its offset as others do.
  virtual QelSurface* CreateOffset(QelGeoFactory* factory, double offset, const QelSurLimits& limits,
                                   QelMathTransformation2D*& map) const;

  // Converts through the knot vectors, when there are any.
  const QelSurParamReference* GetParamReference() const;

 private:
  class OnKnots final : public QelSurParamRefOnKnots<OnKnots> {
   public:
    explicit OnKnots(const QelForeignSurfaceData* data) : _data(data) {}
    const QelKnotVector* KnotsU() const { return _data->GetKnotVectorU(); }
    const QelKnotVector* KnotsV() const { return _data->GetKnotVectorV(); }

   private:
    const QelForeignSurfaceData* _data;
  };

  const QelSurfaceKvo& Surface() const;

  QelSurParamRefMonoPatch _monoPatch;
  OnKnots _onKnots{this};
};
