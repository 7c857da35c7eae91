/*
 * Writes a set of points to a stream and builds it again from there. Both ways handle the fields
 * in the same order and check the dimension against the same limit, so a change to one needs the
 * matching change in the other.
 */
#include <memory>

#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathStream.h"

// The record of a set of points: dimension (0 when there is no set, and nothing follows), number of points,
// coordinates point after point.

namespace {
constexpr int kMaxDimension = 64;
}

int QelMathSetOfPointsND::IsStreamable(int, unsigned char& exact) const {
  exact = 1;
  return _dimension <= kMaxDimension;
}

void QelMathSetOfPointsND::Stream(QelMathStream& stream, const QelMathSetOfPointsND* set, const char* label) {
  QelMathStreamImpl* const impl = stream.GetImpl();
  if (!impl) return QelKvonull();
  // 0 can mark a missing set because the constructor raises smaller dimensions to 1.
  const int dimension = set ? set->_dimension : 0;
  impl->CheckIndex(dimension, 0, kMaxDimension, label);
  impl->WriteLong(dimension, label);
  if (!set) return;
  impl->WriteLong(set->GetNumberOfPoints(), label);
  impl->WriteDouble(set->_coordinates.data(), set->GetNumberOfPoints() * dimension, label);
}

void QelMathSetOfPointsND::UnStream(QelMathStream& stream, QelMathSetOfPointsND*& set, const char* label) {
  QelMathStreamImpl* const impl = stream.GetImpl();
  if (!impl) return QelKvonull();
  std::int32_t dimension = 0, count = 0;
  impl->ReadLong(dimension, label);
  impl->CheckIndex(dimension, 0, kMaxDimension, label);
  if (dimension == 0) {
    set = nullptr;
    return;
  }
  impl->ReadLong(count, label);
  impl->CheckCount(count, sizeof(double) * static_cast<std::size_t>(dimension), label);
  // Held here until everything is read, so a read that throws frees it and leaves the caller's
  // pointer as it was.
  auto read = std::make_unique<QelMathSetOfPointsND>(dimension);
  read->_coordinates.resize(static_cast<std::size_t>(count) * static_cast<std::size_t>(dimension));
  impl->ReadDouble(read->_coordinates.data(), count * dimension, label);
  set = read.release();
}
