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
  explicit QelKvoDynObject(QelKvoFusion* owner) : owner_(owner) {}
  QelKvoDynObject(const QelKvoDynObject&) = delete;
  QelKvoDynObject& operator=(const QelKvoDynObject&) = delete;
  virtual ~QelKvoDynObject();

  virtual void Clear();
  virtual std::size_t GetDynamicMemoryBytes() const;
  virtual std::size_t GetStaticMemoryBytes() const;
  virtual void Dump(QelKvoOutput& output) const;

  QelKvoFusion* GetOwner() const { return owner_; }
  std::uint32_t GetFlags() const { return flags_; }
  bool HasFlag(std::uint32_t mask) const { return (flags_ & mask) != 0; }
  void SetFlag(std::uint32_t mask, bool on) { flags_ = on ? flags_ | mask : flags_ & ~mask; }

  struct Color {
    unsigned char red = 0, green = 0, blue = 0;
  };
  const Color& GetColor() const { return color_; }
  void SetColor(const Color& color) {
    color_ = color;
    SetFlag(QelKvoDynHasColor, true);
  }

 private:
  QelKvoFusion* owner_;
  std::uint32_t flags_ = 0;
  Color color_;
};
