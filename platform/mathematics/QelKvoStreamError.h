#pragma once

#include <cstdint>
#include <string>

#include "platform/framework/QelError.h"

enum QelKvoStreamFault : int {
  QelKvoStreamFaultOpen = 1,
  QelKvoStreamFaultWrite = 2,
  QelKvoStreamFaultFormat = 3,  // not a container file
  QelKvoStreamFaultNewer = 4,   // saved by a newer release
  QelKvoStreamFaultShort = 5,
  QelKvoStreamFaultDamaged = 6,
  QelKvoStreamFaultType = 7,  // a type that the stream's version doesn't have
  QelKvoStreamFaultLink = 8,  // a linked object that is missing or of the wrong kind
  QelKvoStreamFaultValue = 9,
  QelKvoStreamFaultNotWritable = 10
};

// A model can't be saved or loaded.
class QEL_EXPORT QelKvoStreamError final : public QelErrorClass<QelKvoStreamError> {
 public:
  static constexpr const char* kName = "QelKvoStreamError";
  // The sentence starts with the path, or with "stream" when it is empty. Type, tag and label are those of
  // the object and the value at fault, 0 and "" when there is none.
  QelKvoStreamError(int fault, const std::string& path, const std::string& detail, int type = 0,
                    std::uint32_t tag = 0, const char* label = "");

  int GetFault() const { return _fault; }
  int GetType() const { return _type; }
  std::uint32_t GetTag() const { return _tag; }
  const char* GetLabel() const { return _label.c_str(); }

 private:
  int _fault, _type;
  std::uint32_t _tag;
  std::string _label;
};
