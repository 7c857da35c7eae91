#pragma once

#include "platform/framework/QelKvoVirtual.h"

class QelKvoStream;
class QelMathFunctionXY;
class QelSurface;
class QelSurLimits;
class QelSurParamReference;

// The rule by which a QelProcSurface is computed from another surface.
//
// A definition that is given to a surface belongs to it. It refers to the other surface, and the surface that
// owns the definition holds that one.
class QEL_EXPORT QelProcSurfaceDef : public QelKvoVirtual {
 public:
  virtual int GetType() const = 0;  // a QelProcSurfaceKind
  QelSurface* GetSurface() const { return _surface; }
  void SetSurface(QelSurface* surface) { _surface = surface; }
  virtual QelProcSurfaceDef* Duplicate() const = 0;  // on the same surface

  // Of the procedural surface, in its parameters. By default it has one patch.
  virtual void GetLimits(QelSurLimits& limits) const = 0;
  virtual void SetLimits(const QelSurLimits& limits, const QelSurParamReference* reference) = 0;
  virtual void GetMaxLimits(QelSurLimits& limits) const = 0;
  virtual void GetInternalLimits(int i, int j, QelSurLimits& limits) const;
  virtual void GetInternalMaxLimits(int i, int j, QelSurLimits& limits) const;
  virtual void GetNumberOfComponent(int& nbU, int& nbV) const;
  virtual void GetEquationsSize(int& offsetU, int& nbU, int& offsetV, int& nbV, int& extra) const;
  // The three coordinates over one patch. The caller owns them. They refer to the other surface's own
  // functions: it must be locked as long as they are used.
  virtual void CreateLocalEquation(int i, int j, QelMathFunctionXY*& x, QelMathFunctionXY*& y,
                                   QelMathFunctionXY*& z) const = 0;

  // The record begins with the type, a 32-bit number. Whoever makes the definition has read it already.
  virtual int IsStreamable(int version, unsigned char& exact) const;
  virtual void Stream(QelKvoStream& stream) const = 0;
  virtual void UnStream(QelKvoStream& stream) = 0;

 protected:
  explicit QelProcSurfaceDef(QelSurface* surface) : _surface(surface) {}

 private:
  QelSurface* _surface;
};
