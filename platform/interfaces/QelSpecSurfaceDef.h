#pragma once

#include "platform/framework/QelKvoVirtual.h"

class QelIKvoUnknown;
class QelKvoOutput;
class QelKvoStream;
class QelSurface;

// The rule by which a QelSpecSurface is computed, such as the bisector along an edge.
//
// A definition that is given to a surface belongs to it. It refers to the surface that it made and to the
// objects that it needs; its QelSpecSurface holds them all.
class QEL_EXPORT QelSpecSurfaceDef : public QelKvoVirtual {
 public:
  virtual int GetType() const = 0;  // a QelSpecSurfaceKind
  // Makes the surface, which GetSurface then gives.
  virtual void CreateSurface() = 0;
  QelSurface* GetSurface() const { return _surface; }
  void SetSurface(QelSurface* surface) { _surface = surface; }
  virtual QelSpecSurfaceDef* Duplicate() const = 0;  // with the same surface and objects

  // The objects that the definition needs:
  //   definition->BeginningLinkObjects();
  //   while (definition->NextLinkObjects()) … definition->GetLinkObjects() …
  virtual int GetNumberOfLinkObjects() const = 0;
  virtual void BeginningLinkObjects() = 0;
  virtual int NextLinkObjects() = 0;  // 0: none is left
  virtual QelIKvoUnknown* GetLinkObjects() = 0;

  virtual void Dump(QelKvoOutput& output) const = 0;
  // The record begins with the type, a 16-bit number. Whoever makes the definition has read it already, and
  // has given it its surface and objects.
  virtual int IsStreamable(int version, unsigned char& exact) const = 0;
  virtual void Stream(QelKvoStream& stream) const = 0;
  virtual void UnStream(QelKvoStream& stream) = 0;

 private:
  QelSurface* _surface = nullptr;
};
