#pragma once

#include <cstddef>
#include <cstdint>
#include <unordered_map>

#include "platform/stream/QelKvoVersionDefinition.h"

// The layout of an image: a header, then one frame for each record. All numbers are little-endian and stand
// without padding. Records have numbers from 1; 0 stands for no record.
namespace QelKvoImageFormat {

struct Header {
  unsigned char magic[8];
  std::uint16_t format;
  std::uint16_t minorFormat;
  std::uint32_t version;  // of the records
  std::uint64_t length;   // of the image, with this header
  std::uint32_t records;
  std::uint32_t contents;
  std::uint32_t options;
  std::uint32_t csvKinds;
  std::uint32_t flags;
  std::uint32_t buildNumber;
  unsigned char reserved[12];
  std::uint32_t checksum;  // of what stands before it
};
static_assert(sizeof(Header) == 64);

// Behind the frame's header stand the links, the late links, the data, the attributes and the checksum.
struct Frame {
  unsigned char mark[4];
  std::uint32_t length;  // of the frame, with its checksum
  std::uint32_t number;
  std::uint16_t type;
  std::uint16_t state;
  std::uint32_t tag;
  std::uint32_t colour;  // 0x00RRGGBB
  std::uint32_t links;
  std::uint32_t lateLinks;
  std::uint32_t attributes;
  std::uint32_t dataLength;
};
static_assert(sizeof(Frame) == 40);

using Checksum = std::uint32_t;
using Link = std::uint32_t;

constexpr unsigned char kMagic[8] = {0x89, 'Q', 'K', 'V', 'O', '\r', '\n', 0x1A};
constexpr unsigned char kFrameMark[4] = {'K', 'O', 'B', 'J'};
constexpr unsigned char kBlockMark[4] = {'K', 'G', 'E', 'O'};
constexpr std::size_t kBlockLead = sizeof kBlockMark + sizeof(std::uint32_t);  // and the length of the rest
constexpr std::uint16_t kFormat = 1;

constexpr std::size_t kLeastFrame = sizeof(Frame) + sizeof(Checksum);
// An attribute: its length, two names with their lengths, the number of links, the links, the length of the
// data, the data.
constexpr std::size_t kLeastAttribute = 4 + 2 + 2 + 4 + 4;

enum Contents : std::uint32_t { kWholeContainer = 1, kChosenObjects = 2, kLooseObjects = 3 };
enum Flags : std::uint32_t { kSaveFlag = 1, kIncremental = 2 };
enum State : std::uint16_t { kShown = 1, kExplicit = 2, kRemovable = 4, kHasColour = 8 };

// Types that the engine itself knows.
constexpr int kRootType = 1;
constexpr int kMacroPointType = 13;     // the only one that may link to later records
constexpr int kContactCurveType = 194;  // lives in memory only

// The functions of the types that one image uses, each looked up once.
class TypeFunctions {
 public:
  explicit TypeFunctions(int version) : _version(version) {}
  const QelKvoVersionDefinition::Functions& Of(int type) {
    if (type == _lastType) return *_last;  // neighbours are often alike
    auto found = _functions.find(type);
    if (found == _functions.end())
      found = _functions.emplace(type, QelKvoVersionDefinition::Find(type, _version)).first;
    _lastType = type;
    _last = &found->second;
    return *_last;
  }

 private:
  int _version;
  std::unordered_map<int, QelKvoVersionDefinition::Functions> _functions;
  int _lastType = -1;
  const QelKvoVersionDefinition::Functions* _last = nullptr;
};

}  // namespace QelKvoImageFormat
