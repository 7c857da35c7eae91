#pragma once

#include <cstdint>

#include "platform/framework/QelBaseUnknown.h"
#include "platform/framework/QelGeometricType.h"

class QelIKvoUnknown;
class QelKvoContainer;
class QelTolerance;

// Marks of an object's flags word. The low ten bits hold the use count, 1023 for "that or more".
enum QelKvoFlag : std::uint32_t {
  QelKvoFlagUseCount = 0x3FF,
  QelKvoFlagExplicit = 0x400,
  QelKvoFlagFrozen = 0x2000,
  QelKvoFlagNoMoreModifiable = 0x4000,
  QelKvoFlagShown = 0x20000,
  QelKvoFlagHasSubscribers = 0x40000,  // containers only
  QelKvoFlagBeingDestroyed = 0x80000,
  QelKvoFlagRemovable = 0x100000,  // goes with the last object that uses it
  QelKvoFlagRemovalRefused = 0x200000,
  QelKvoFlagIsTold = 0x800000,  // of a change, just now
  QelKvoFlagPersistent = 0x1000000,
  QelKvoFlagStreamOrigin = 0x6000000,
  QelKvoFlagStreamed = 0x8000000,
  QelKvoFlagInterfaceOutOfLine = 0x10000000,  // containers only
};

// Where an object comes from.
enum QelKvoStreamOrigin : int {
  QelKvoMadeInMemory = 0,
  QelKvoReadFromStream = 1,
  QelKvoReplacesReadObject = 2
};

// The part of every implementation object that ties it to its container: the link and the marks.
class QEL_EXPORT QelKvoFusion : public QelBaseUnknown {
 public:
  // The container that the object is bound to; null when unbound. A container answers its ordinary handle.
  virtual QelKvoContainer* GetImplicitOfCKvoContainer() const;
  QelKvoContainer* GetOwningContainer() const;
  // The container's tolerance; the default one when unbound.
  const QelTolerance& GetToleranceObject() const;

  virtual QelGeometricType GetVolatileType() const = 0;
  virtual bool IsATypeOf(QelGeometricType code) const = 0;
  // 1 when the other's implementation has the same type code, else 0.
  int IsSameTypeAs(const QelIKvoUnknown* other) const;

  bool HasFlag(std::uint32_t mask) const { return (_flags & mask) != 0; }
  bool IsExplicit() const { return (_flags & QelKvoFlagExplicit) != 0; }
  bool IsFrozen() const { return (_flags & (QelKvoFlagFrozen | QelKvoFlagNoMoreModifiable)) != 0; }
  bool IsShown() const { return (_flags & QelKvoFlagShown) != 0; }
  bool IsBeingDestroyed() const { return (_flags & QelKvoFlagBeingDestroyed) != 0; }
  bool IsRemovable() const { return (_flags & QelKvoFlagRemovable) != 0; }
  void SetRemovable(bool on) { SetFlag(QelKvoFlagRemovable, on); }
  bool IsRemovalRefused() const { return (_flags & QelKvoFlagRemovalRefused) != 0; }
  bool IsPersistenceMarked() const { return (_flags & QelKvoFlagPersistent) != 0; }
  void SetPersistenceMarked(bool on) { SetFlag(QelKvoFlagPersistent, on); }
  bool IsStreamed() const { return (_flags & QelKvoFlagStreamed) != 0; }
  void SetStreamed(bool on) { SetFlag(QelKvoFlagStreamed, on); }
  QelKvoStreamOrigin GetStreamOrigin() const {
    return static_cast<QelKvoStreamOrigin>((_flags & QelKvoFlagStreamOrigin) >> 25);
  }
  void SetStreamOrigin(QelKvoStreamOrigin origin) {
    _flags = (_flags & ~QelKvoFlagStreamOrigin) | static_cast<std::uint32_t>(origin) << 25;
  }

 protected:
  QelKvoFusion() = default;

  void SetFlag(std::uint32_t mask, bool on) { _flags = on ? _flags | mask : _flags & ~mask; }

  std::uint32_t _flags = 0;  // without the use count
  QelKvoContainer* _container = nullptr;
};
