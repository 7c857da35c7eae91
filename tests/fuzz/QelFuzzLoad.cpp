#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <iostream>
#include <iterator>
#include <new>
#include <vector>

#include "fuzz/QelFuzzSeeds.h"
#include "platform/framework/QelError.h"
#include "platform/framework/QelRecordLayout.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelIForeignSurface.h"
#include "platform/stream/QelCrc32c.h"
#include "platform/stream/QelKvoImageFormat.h"

using namespace QelKvoImageFormat;

namespace {

using Bytes = std::vector<unsigned char>;

template <class Value>
Value Get(const Bytes& bytes, std::size_t position) {
  Value value;
  std::memcpy(&value, bytes.data() + position, sizeof value);
  return value;
}

template <class Value>
void Put(Bytes& bytes, std::size_t position, const Value& value) {
  std::memcpy(bytes.data() + position, &value, sizeof value);
}

// Mends what a change anywhere breaks: lengths, numbers and checksums. Without that hardly any input would
// get past the first check. A frame reaches to the mark of the next one.
void Mend(Bytes& bytes) {
  if (bytes.size() < sizeof(Header) + kLeastFrame) return;
  const auto findMark = [&](std::size_t from) {
    const auto found = std::search(bytes.begin() + static_cast<std::ptrdiff_t>(std::min(from, bytes.size())),
                                   bytes.end(), std::begin(kFrameMark), std::end(kFrameMark));
    return static_cast<std::size_t>(found - bytes.begin());
  };
  std::uint32_t count = 0;
  for (std::size_t begin = sizeof(Header), end; begin + kLeastFrame <= bytes.size(); begin = end) {
    end = findMark(begin + kLeastFrame);
    auto frame = Get<Frame>(bytes, begin);
    std::copy(std::begin(kFrameMark), std::end(kFrameMark), frame.mark);
    frame.length = static_cast<std::uint32_t>(end - begin);
    frame.number = ++count;
    const std::size_t besideData = kLeastFrame + (std::size_t{frame.links} + frame.lateLinks) * sizeof(Link);
    if (frame.attributes == 0 && besideData <= frame.length)
      frame.dataLength = static_cast<std::uint32_t>(frame.length - besideData);
    Put(bytes, begin, frame);
    const std::size_t checked = end - begin - sizeof(Checksum);
    Put(bytes, begin + checked, QelCrc32c(bytes.data() + begin, checked));
  }
  auto header = Get<Header>(bytes, 0);
  std::copy(std::begin(kMagic), std::end(kMagic), header.magic);
  header.format = kFormat;
  header.length = bytes.size();
  header.records = count;
  header.checksum = QelCrc32c(&header, offsetof(Header, checksum));
  Put(bytes, 0, header);
}

void Check(bool condition, const char* text) {
  if (condition) return;
  std::cerr << text << '\n';
  std::abort();
}

// Whether all objects of a type can be saved in a stream version.
bool CanBeSaved(QelGeoFactory& factory, QelGeometricType typeCode, int version) {
  unsigned char exact;
  for (QelGeometry* object = nullptr; (object = factory.Next(object, typeCode));)
    if (!object->GetImplKvo()->_IsStreamable(version, exact)) return false;
  return true;
}

}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
  QelDeclareFuzzTypes();
  return 0;
}

// An image is refused and leaves nothing behind, or it gives a model that can be saved and loaded again.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  Bytes image(data, data + size);
  Mend(image);
  QelStreamTestModel model;
  try {
    model.Load(image);
  } catch (const QelError&) {
    Check(model.Container().GetObjectCount() == 0 && QelStreamThingKvo::alive == 0,
          "a refused image left objects");
    return 0;
  }
  QelGeoFactory& factory = model.GetFactory();
  // A foreign surface can be loaded without its data, but not saved.
  if (!CanBeSaved(factory, QelIForeignSurface::TypeCode, QelCurrentStreamVersion)) return 0;
  // A damaged file may name a version that is older than what it holds, and nobody writes the oldest records.
  const int version = model.Data()->GetStreamVersion();
  const bool isKept = version != 999 && CanBeSaved(factory, QelGeometry::TypeCode, version);
  const Bytes saved = model.Save(isKept ? version : QelCurrentStreamVersion);
  QelStreamTestModel copy;
  copy.Load(saved);
  // Global limits go through local ones, so their last bits may change.
  Check(copy.Save(copy.Data()->GetStreamVersion()).size() == saved.size(),
        "a loaded model is saved in another way");
  return 0;
}
