// What the functions of two variables store after their type number, and how it is read back: as functions
// that own everything below them, with empty memories.
#include "platform/functions/QelMathRecordsXY.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "platform/functions/QelMathCombinationXY.h"
#include "platform/functions/QelMathFractionXY.h"
#include "platform/functions/QelMathPiecewiseXY.h"
#include "platform/functions/QelMathPolynomXY.h"
#include "platform/functions/QelMathSingleMemoryXY.h"
#include "platform/mathematics/QelMathStream.h"

namespace {

// Bounds the fixed array in ReadPolynomial: degrees up to 30 in both variables need at most 31 *
// 31 = 961 coefficients.
constexpr int kMaxDegree = 30;
constexpr int kMaxTerms = 1024;
// Limits the product of the two counts, not just each one: 1024 by 1024 patches just fit, 2048 by
// 1024 don't.
constexpr int kMaxPatches = 1 << 20;

// Writes the type number; null, after a report, when the stream is closed.
QelMathStreamImpl* WriteHead(QelMathStream& stream, const QelMathFunctionXY* function) {
  QelMathFunctionGeneral::StreamHead(stream, function, function->IsA());
  return stream.GetImpl();
}

// Reads one nested function with its own type number; the caller owns it. A null result is refused
// as a bad value, because the composites are built from these pointers.
std::unique_ptr<const QelMathFunctionXY> ReadComponent(QelMathStream& stream, const QelTolerance& tolerance) {
  std::unique_ptr<const QelMathFunctionXY> component(
      QelMathFunctionGeneral::UnStreamXY(stream, tolerance, "Function"));
  if (!component) stream.GetImpl()->ThrowBadValue("Function");
  return component;
}

// Hands components over to the function that was made of them.
template <class... Components>
QelMathFunctionXY* Give(std::unique_ptr<QelMathCompositeXY> composite, Components&... components) {
  (composite->Own(components.release()), ...);
  // The composite owns its components by now, so this one pointer carries the whole tree to the
  // caller.
  return composite.release();
}

// Takes the two degrees, the two shifts and then (degreeX + 1) * (degreeY + 1) coefficients, so
// degrees 2 and 3 are followed by 12 of them. The tolerance is there only to fit the common
// signature of the readers.
QelMathFunctionXY* ReadPolynomial(QelMathStream& stream, const QelTolerance&) {
  QelMathStreamImpl& impl = *stream.GetImpl();
  std::int16_t degrees[2];
  double shifts[2], coefficients[(kMaxDegree + 1) * (kMaxDegree + 1)];
  impl.ReadShort(degrees, 2, "Degree");
  // Must come before the coefficients are read, since the degrees decide how many values go into
  // the fixed array.
  for (const int degree : degrees) impl.CheckIndex(degree, 0, kMaxDegree, "Degree");
  impl.ReadDouble(shifts, 2, "Origin");
  impl.ReadDouble(coefficients, (degrees[0] + 1) * (degrees[1] + 1), "Coefficients");
  return new QelMathPolynomXY(degrees[0], degrees[1], coefficients, shifts[0], shifts[1]);
}

QelMathFunctionXY* ReadFraction(QelMathStream& stream, const QelTolerance& tolerance) {
  // The two initializers run from left to right, so the numerator is read first. As two arguments
  // of one call they could be read in either order.
  auto numerator = ReadComponent(stream, tolerance), denominator = ReadComponent(stream, tolerance);
  // Give takes the two holders by reference and releases them only in its body, so the raw
  // pointers are still valid while the fraction is constructed.
  return Give(std::make_unique<QelMathFractionXY>(numerator.get(), denominator.get(), tolerance), numerator,
              denominator);
}

// The record holds the count n, then n + 1 coefficients, then n functions. The coefficient after
// the first n belongs to no function and is handed to the constructor by itself.
QelMathFunctionXY* ReadCombination(QelMathStream& stream, const QelTolerance& tolerance) {
  QelMathStreamImpl& impl = *stream.GetImpl();
  std::int32_t n = 0;
  impl.ReadLong(n, "Count");
  // Has to precede the vector below, whose size comes straight from the stream.
  impl.CheckIndex(n, 1, kMaxTerms, "Count");
  std::vector<double> coefficients(static_cast<std::size_t>(n) + 1);
  impl.ReadDouble(coefficients.data(), n + 1, "Coefficients");
  std::vector<std::unique_ptr<const QelMathFunctionXY>> functions;
  std::vector<const QelMathFunctionXY*> pointers;
  for (int i = 0; i < n; ++i) {
    functions.push_back(ReadComponent(stream, tolerance));
    pointers.push_back(functions.back().get());
  }
  auto combination =
      std::make_unique<QelMathCombinationXY>(n, pointers.data(), coefficients.data(), coefficients[n]);
  // Until here the vector owns the functions, so they are freed if reading a later one or making
  // the combination throws.
  for (auto& function : functions) combination->Own(function.release());
  return combination.release();
}

// Reads the n + 1 knots that bound n intervals.
std::vector<double> ReadKnots(QelMathStreamImpl& impl, int n) {
  // Counts in 64 bits, and before the vector is allocated.
  impl.CheckCount(n + 1LL, sizeof(double), "Knots");
  std::vector<double> knots(static_cast<std::size_t>(n) + 1);
  impl.ReadDouble(knots.data(), n + 1, "Knots");
  // Finds a knot that isn't smaller than its successor, so 0, 1, 1, 2 is refused as well as 0, 2,
  // 1: no interval may be empty or reversed.
  if (std::adjacent_find(knots.begin(), knots.end(), std::greater_equal<>()) != knots.end()) {
    impl.ThrowBadValue("Knots");
  }
  return knots;
}

// Expects both counts, the knots in u, the knots in v and then the patches, in the order in which
// Stream writes them.
QelMathFunctionXY* ReadPiecewise(QelMathStream& stream, const QelTolerance& tolerance) {
  QelMathStreamImpl& impl = *stream.GetImpl();
  std::int32_t counts[2];
  impl.ReadLong(counts, 2, "Count");
  for (const int count : counts) impl.CheckIndex(count, 1, kMaxPatches, "Count");
  // Two counts that pass singly can have a product near 2^40, which doesn't fit an int; hence the
  // wider type.
  impl.CheckIndex(static_cast<long long>(counts[0]) * counts[1], 1, kMaxPatches, "Count");
  const std::vector<double> knotsU = ReadKnots(impl, counts[0]), knotsV = ReadKnots(impl, counts[1]);
  // Checks the number of patches at the size of one short each, before the vector of pointers is
  // allocated.
  impl.CheckCount(static_cast<long long>(counts[0]) * counts[1], sizeof(std::int16_t), "Count");
  std::vector<std::unique_ptr<const QelMathFunctionXY>> patches(static_cast<std::size_t>(counts[0]) *
                                                                counts[1]);
  for (auto& patch : patches) patch = ReadComponent(stream, tolerance);
  return QelMathPiecewiseXY::CreateOwning(counts[0], knotsU.data(), counts[1], knotsV.data(),
                                          std::move(patches));
}

// Doesn't use ReadComponent because the constructor wants a pointer to a function that isn't
// const. The memory is made without ownership, which Give then hands over; the point (0, 0) is a
// mere placeholder.
QelMathFunctionXY* ReadSingleMemory(QelMathStream& stream, const QelTolerance& tolerance) {
  std::unique_ptr<QelMathFunctionXY> function(
      QelMathFunctionGeneral::UnStreamXY(stream, tolerance, "Function"));
  if (!function) stream.GetImpl()->ThrowBadValue("Function");
  auto memory = std::make_unique<QelMathSingleMemoryXY>(function.get(), 0.0, 0.0, tolerance, false);
  return Give(std::move(memory), function);
}

}  // namespace

// The labels come from the classes' own kInfo, so a reader can't drift from the number its class
// declares. A class with stream type 0, such as QelMathReparamXY, has no case here and gets null.
QelFunctionXYUnStream QelGetFunctionXYUnStream(short type) {
  switch (type) {
    case QelMathPolynomXY::kInfo.streamType:
      return ReadPolynomial;
    case QelMathFractionXY::kInfo.streamType:
      return ReadFraction;
    case QelMathCombinationXY::kInfo.streamType:
      return ReadCombination;
    case QelMathPiecewiseXY::kInfo.streamType:
      return ReadPiecewise;
    case QelMathSingleMemoryXY::kInfo.streamType:
      return ReadSingleMemory;
    default:
      return nullptr;
  }
}

// What the readers refuse can't be written either.

int QelMathPolynomXY::_IsStreamable(int, unsigned char& exact) const {
  exact = _degreeX <= kMaxDegree && _degreeY <= kMaxDegree;
  return exact;
}

// The order of the fields must stay that of ReadPolynomial: degree in x, degree in y, both shifts,
// coefficients.
void QelMathPolynomXY::Stream(QelMathStream& stream, const char*) const {
  QelMathStreamImpl* impl = WriteHead(stream, this);
  if (!impl) return;
  impl->CheckIndex(std::max(_degreeX, _degreeY), 0, kMaxDegree, "Degree");
  impl->WriteShort(static_cast<std::int16_t>(_degreeX), "Degree");
  impl->WriteShort(static_cast<std::int16_t>(_degreeY), "Degree");
  impl->WriteDouble(_shiftX, "Origin");
  impl->WriteDouble(_shiftY, "Origin");
  impl->WriteDouble(_coefficients.Data(), _coefficients.Size(), "Coefficients");
}

// The numerator has to come first among the components, as ReadFraction expects it there.
void QelMathFractionXY::Stream(QelMathStream& stream, const char*) const {
  if (WriteHead(stream, this)) StreamComponents(stream);
}

// Clears exact first because the base class isn't asked when there are too many terms, and exact
// would then stay unset.
int QelMathCombinationXY::_IsStreamable(int version, unsigned char& exact) const {
  exact = 0;
  return GetCount() <= kMaxTerms && QelMathCompositeXY::_IsStreamable(version, exact);
}

void QelMathCombinationXY::Stream(QelMathStream& stream, const char*) const {
  QelMathStreamImpl* impl = WriteHead(stream, this);
  if (!impl) return;
  impl->CheckIndex(GetCount(), 1, kMaxTerms, "Count");
  impl->WriteLong(GetCount(), "Count");
  impl->WriteDouble(_coefficients.Data(), _coefficients.Size(), "Coefficients");
  StreamComponents(stream);
}

// The stored point isn't part of the record; a memory that is read back starts at (0, 0).
void QelMathSingleMemoryXY::Stream(QelMathStream& stream, const char*) const {
  if (WriteHead(stream, this)) StreamComponents(stream);
}

short QelMathPiecewiseXY::GetStreamDomainType(char* domain) const {
  return IsClosed() ? QelMathFunctionGeneral::GetStreamDomainType(domain)
                    : QelMathFunctionClass::GetStreamDomainType(domain);
}

// Here exact doubles as the running verdict: the loop ends at the first patch that is null, can't
// be streamed or is only inexactly streamable, and the answer is then 0. With too many patches it
// doesn't start at all.
int QelMathPiecewiseXY::_IsStreamable(int version, unsigned char& exact) const {
  exact = GetNumberOfPatches() <= kMaxPatches;
  for (int k = 0; k < GetNumberOfPatches() && exact; ++k) {
    const QelMathFunctionXY* patch = GetFunction(k);
    if (!patch || !IsStreamable(patch, version, exact)) exact = 0;
  }
  return exact;
}

// For 3 by 2 patches this writes the counts 3 and 2, then 4 and 3 knots, then 6 patches by
// ascending index.
void QelMathPiecewiseXY::Stream(QelMathStream& stream, const char*) const {
  QelMathStreamImpl* impl = WriteHead(stream, this);
  if (!impl) return;
  impl->CheckIndex(GetNumberOfPatches(), 1, kMaxPatches, "Count");
  impl->WriteLong(GetNumberU(), "Count");
  impl->WriteLong(GetNumberV(), "Count");
  impl->WriteDouble(_knotsU.data(), GetNumberU() + 1, "Knots");
  impl->WriteDouble(_knotsV.data(), GetNumberV() + 1, "Knots");
  for (int k = 0; k < GetNumberOfPatches(); ++k) {
    QelMathFunctionGeneral::Stream(stream, GetFunction(k), "Function");
  }
}
