/*
 * Gives tests typed access to the header, frames, links and data of a saved image. Frame positions
 * are gathered once in the constructor, so later edits to a length don't move them. Edit first and
 * call Seal last, since it recomputes the checksums.
 */
#pragma once

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <utility>
#include <vector>

#include "platform/stream/QelCrc32c.h"
#include "platform/stream/QelKvoImageFormat.h"

// An image whose fields can be changed as if it had been written so.
class QelTestImage {
  using Bytes = std::vector<unsigned char>;
  using Header = QelKvoImageFormat::Header;
  using Frame = QelKvoImageFormat::Frame;
  using Checksum = QelKvoImageFormat::Checksum;

 public:
  explicit QelTestImage(Bytes bytes) : _bytes(std::move(bytes)) {
    // Needs an intact image: each length leads to the next frame.
    for (std::size_t at = sizeof(Header); at < _bytes.size(); at += At<Frame>(at).length)
      _frames.push_back(at);
  }
  Header& GetHeader() { return At<Header>(0); }
  Frame& GetFrame(std::size_t number) { return At<Frame>(_frames[number - 1]); }
  std::uint32_t& GetLink(std::size_t number, std::size_t index) {
    return At<std::uint32_t>(_frames[number - 1] + sizeof(Frame) + index * sizeof(std::uint32_t));
  }
  template <class Value>
  Value& GetData(std::size_t number, std::size_t position) {
    const Frame& frame = GetFrame(number);
    // Both kinds of links precede the data: with two links and one late link, it starts 12 bytes
    // after the frame header.
    return At<Value>(_frames[number - 1] + sizeof(Frame) + (frame.links + frame.lateLinks) * 4 + position);
  }
  // Wherever the value stands.
  template <class Value>
  void PutData(std::size_t number, std::size_t position, Value value) {
    std::memcpy(&GetData<unsigned char>(number, position), &value, sizeof value);
  }
  const Bytes& Seal() {
    for (const std::size_t begin : _frames) {
      const std::size_t end = begin + At<Frame>(begin).length - sizeof(Checksum);
      // A frame whose altered length passes the end of the image keeps its old checksum.
      if (end + sizeof(Checksum) <= _bytes.size()) At<Checksum>(end) = QelCrc32c(&_bytes[begin], end - begin);
    }
    GetHeader().checksum = QelCrc32c(_bytes.data(), offsetof(Header, checksum));
    return _bytes;
  }

 private:
  template <class Value>
  Value& At(std::size_t position) {
    return *reinterpret_cast<Value*>(&_bytes[position]);
  }
  Bytes _bytes;
  std::vector<std::size_t> _frames;
};
