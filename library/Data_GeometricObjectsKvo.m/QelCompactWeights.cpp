/*
 * Shortens rows of weights by leaving out what repeats: a row equal to the one before, weights
 * equal to the first, and weights equal to their mirror image. ExchangeRow picks the code when
 * writing and follows it when reading, with one sequence of fields for both. The check at the end
 * runs a round trip through memory.
 */
#include "library/Data_GeometricObjectsKvo.m/QelCompactWeights.h"

#include <algorithm>
#include <cstdint>

#include "platform/framework/QelError.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/stream/QelKvoStream.h"

namespace {

// Also the number of bits in the mask, so that no shift runs past it.
constexpr int kMostKnown = 16;  // weights from either end that can be left out
// How a row is stored.
constexpr unsigned char kPlain = 0, kMirrored = 1, kAsBefore = 2, kWithRepeats = 5;
// In place of the mask of mirrored weights, in rows too short for its last bit: the weight at both ends, and
// that of all others.
constexpr std::uint16_t kEndsAndRest = 0x8000;

void ExchangeRow(QelKvoStreamImpl& record, int count, const double* before, double* row) {
  const int half = count / 2, known = std::min(half, kMostKnown);
  // Bit k tells that weight k equals weight count - 1 - k.
  std::uint16_t mirrored = 0;
  std::uint16_t repeats = 0;  // of the first weight, right behind it
  unsigned char code = kPlain;
  if (record.IsWriting()) {
    for (int k = 0; k < known; ++k)
      mirrored |= static_cast<std::uint16_t>((row[k] == row[count - 1 - k]) << k);
    while (repeats + 1 < known && row[repeats + 1] == row[0]) ++repeats;
    // The order matters: a copy of the row before needs nothing but its code, and repeats come
    // before mirroring because code 5 stores the mask as well.
    code = before && std::equal(row, row + count, before) ? kAsBefore
           : repeats > 0                                  ? kWithRepeats
           : mirrored                                     ? kMirrored
                                                          : kPlain;
  }
  record.Field(code, "DoCompact");
  if (code == kPlain) return record.Fields(row, count, "ColumnWeights");
  if (code == kAsBefore && before) {
    if (!record.IsWriting()) std::copy_n(before, count, row);
    return;
  }
  // Also reached by a first row that claims to be like the one before, since it has none.
  if (code != kMirrored && code != kWithRepeats) record.ThrowBadValue("DoCompact");

  const char* const label = "_Data.Weights";
  record.Field(mirrored, "InfoCompact");
  // With fewer than 16 pairs the last bit can't belong to a pair. Writing never sets it then, so
  // this form is only read.
  if (half < kMostKnown && mirrored & kEndsAndRest) {
    double rest = 0;
    record.Field(row[0], label);
    record.Field(rest, label);
    std::fill(row + 1, row + count - 1, rest);
    row[count - 1] = row[0];
    return;
  }
  if (code == kWithRepeats) record.Field(repeats, "NbRepeatFirstWeight");
  // The row 1 1 2 1 1 has mask 3 and one repeat: weight 0 is stored, weight 1 and both mirrored
  // ones are left out, then the middle 2 follows. Two weights stand for five.
  for (int k = 0; k < half; ++k) {
    const bool isRepeated = k > 0 && k < known && k <= repeats, isMirrored = k < known && mirrored >> k & 1;
    record.FieldUnless(isRepeated, row[0], row[k], label);
    record.FieldUnless(isMirrored, row[k], row[count - 1 - k], label);
  }
  // The middle weight of an odd row has no partner and is stored in any case.
  if (count % 2 == 1) record.Field(row[half], label);
}

}  // namespace

void QelExchangeCompactWeights(QelKvoStreamImpl& record, int rows, std::vector<double>& weights) {
  // The vector must have its full size before reading too, since the length of a row comes from
  // it; rows must not be 0.
  const int count = static_cast<int>(weights.size()) / rows;
  for (int i = 0; i < rows; ++i) {
    double* const row = weights.data() + static_cast<std::ptrdiff_t>(i) * count;
    ExchangeRow(record, count, i > 0 ? row - count : nullptr, row);
  }
}

void QelCheckCompactWeights(int rows, const std::vector<double>& weights) {
  constexpr int kWrite = 11;  // stream type
  QelPrintFixed("NurbsSurfaceNbPointV : ", static_cast<int>(weights.size()) / rows, "\n");
  // A copy is written because the exchange takes weights it may change.
  std::vector<double> written = weights, read(weights.size());
  QelKvoStream out(weights.size() * sizeof(double), kWrite, 0);
  QelExchangeCompactWeights(*out.GetImpl(), rows, written);
  std::vector<unsigned char> bytes(out.GetLength());
  if (out.GetMemoryCopy(bytes.data(), bytes.size()) != bytes.size()) {
    return QelPrintFixed("NurbsSurfaceWeightsCompactError\n");
  }
  QelKvoStream in(bytes.data(), bytes.size());
  QelExchangeCompactWeights(*in.GetImpl(), rows, read);
  QelPrintFixed(read == weights ? "NurbsSurfaceWeightsCompactCheck : OK\n"
                                : "NurbsSurfaceWeightsCompactError : \n");
}
