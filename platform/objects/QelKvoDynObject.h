/*
 * Carries a flags word and a colour for one owner, and lets derived classes clear, measure and
 * dump what they add. QelKvoObject takes an object whose flags are all 0 for useless and can free
 * it.
 */
#pragma once

#include <cstddef>
#include <cstdint>

#include "platform/framework/QelExport.h"

class QelKvoFusion;
class QelKvoOutput;

enum QelKvoDynFlag : std::uint32_t {
  QelKvoDynHasColor = 0x200,
  QelKvoDynFollowed = 0x800,   // by the incremental save
  QelKvoDynModified = 0x1000,  // since the last one
};

// What only some objects need to remember. Classes derive their own.
class QEL_EXPORT QelKvoDynObject {
 public:
  explicit QelKvoDynObject(QelKvoFusion* owner) : _owner(owner) {}
  QelKvoDynObject(const QelKvoDynObject&) = delete;
  QelKvoDynObject& operator=(const QelKvoDynObject&) = delete;
  virtual ~QelKvoDynObject();

  virtual void Clear();
  virtual std::size_t GetDynamicMemoryBytes() const;
  virtual std::size_t GetStaticMemoryBytes() const;
  virtual void Dump(QelKvoOutput& output) const;

  QelKvoFusion* GetOwner() const { return _owner; }
  std::uint32_t GetFlags() const { return _flags; }
  // One common bit is enough: the mask 0xA00 matches an object that has a colour but isn't
  // followed.
  bool HasFlag(std::uint32_t mask) const { return (_flags & mask) != 0; }
  void SetFlag(std::uint32_t mask, bool on) { _flags = on ? _flags | mask : _flags & ~mask; }

  struct Color {
    unsigned char red = 0, green = 0, blue = 0;
  };
  const Color& GetColor() const { return _color; }
  // The flag tells a black that was set from the black that _color starts with.
  void SetColor(const Color& color) {
    _color = color;
    SetFlag(QelKvoDynHasColor, true);
  }

 private:
  QelKvoFusion* _owner;
  std::uint32_t _flags = 0;
  Color _color;
};
