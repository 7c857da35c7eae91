/*
 * Checks which version definition a number leads to, which registered function a lookup picks for
 * a type and version, and the CRC-32C code. Registrations made through the static definitions are
 * seen by later lookups, so the two registering tests use different type numbers to stay apart.
 */
#include "platform/stream/QelKvoVersionDefinition.h"

#include <gtest/gtest.h>

#include <string>

#include "platform/framework/QelReport.h"
#include "platform/stream/QelCrc32c.h"
#include "platform/stream/QelKvoVersions.h"

namespace {

using Definition = QelKvoVersionDefinition;

// Types that no class has.
constexpr int kType = 60001, kCorrectedType = 60002;

// These four functions serve as distinct addresses to register and compare; the tests never call
// them.
QelIKvoObject* MakeOld(QelKvoContainer*) { return nullptr; }
QelIKvoObject* MakeNew(QelKvoContainer*) { return nullptr; }
void CorrectFirst(QelKvoObject*) {}
void CorrectSecond(QelKvoObject*) {}

TEST(QelKvoVersionDefinition, IsFoundByItsNumber) {
  EXPECT_EQ(Definition::GetCurrent()->GetNumber(), Definition::kCurrent);
  EXPECT_EQ(Definition::QueryVersionDefinition(999), Definition::GetCurrent());
  EXPECT_EQ(Definition::QueryVersionDefinition(1005), QelKvoVersionFyl4::GetDefinition());
  EXPECT_EQ(Definition::QueryVersionDefinition(1234)->GetNumber(), 1234);
  EXPECT_EQ(Definition::QueryVersionDefinition(6666)->GetNumber(), 6666);
  for (const int number : {0, -1, 998, Definition::kCurrent + 1, 6665, 6667})
    EXPECT_EQ(Definition::QueryVersionDefinition(number), nullptr) << number;
}

TEST(QelKvoVersionDefinition, FindsTheNewestFunctionNotAboveAVersion) {
  QelKvoVersionFyl4::GetDefinition()->RegisterConstructor(kType, &MakeOld);
  // Registering the same function twice is accepted, while a different one for the same type and
  // version throws.
  QelKvoVersionFyl4::GetDefinition()->RegisterConstructor(kType, &MakeOld);
  Definition::QueryVersionDefinition(1300)->RegisterConstructor(kType, &MakeNew);
  EXPECT_THROW(QelKvoVersionFyl4::GetDefinition()->RegisterConstructor(kType, &MakeNew), QelFatalException);

  EXPECT_EQ(Definition::FindConstructor(kType, 1004), nullptr);
  EXPECT_EQ(Definition::FindConstructor(kType, 1005), &MakeOld);
  // The lookup falls back to the nearest registration at or below the version: 1299 still gets the
  // one from 1005, since the next starts at 1300.
  EXPECT_EQ(Definition::FindConstructor(kType, 1299), &MakeOld);
  EXPECT_EQ(Definition::FindConstructor(kType, 6666), &MakeNew);
  EXPECT_EQ(Definition::FindStreaming(kType, 1710), nullptr);
}

TEST(QelKvoVersionDefinition, CorrectsUntilTheNextNamedVersion) {
  QelKvoVersionV2R0::GetDefinition()->RegisterCorrection(kCorrectedType, &CorrectFirst);
  QelKvoVersionFyl4::GetDefinition()->RegisterCorrection(kCorrectedType, &CorrectSecond);
  // Unlike a constructor, a correction ends at the next named version: the one from 1005 still
  // covers 1006 but not 1007.
  const struct {
    int version;
    Definition::Correction correction;
  } cases[] = {{1000, &CorrectFirst},  {1001, nullptr}, {1004, nullptr}, {1005, &CorrectSecond},
               {1006, &CorrectSecond}, {1007, nullptr}, {1710, nullptr}};
  for (const auto& c : cases)
    EXPECT_EQ(Definition::FindCorrection(kCorrectedType, c.version), c.correction) << c.version;
}

TEST(QelCrc32c, ChecksBytesInOneOrSeveralPieces) {
  EXPECT_EQ(QelCrc32c("123456789", 9), 0xE3069283u);
  // The third argument is the checksum of the preceding bytes, so pieces chain to the same result.
  EXPECT_EQ(QelCrc32c("89", 2, QelCrc32c("1234567", 7)), 0xE3069283u);
  EXPECT_EQ(QelCrc32c(nullptr, 0), 0u);
  EXPECT_EQ(QelCrc32cByTables("123456789", 9), 0xE3069283u);
  const std::string text = "A text that is longer than eight bytes";
  // Sizes 0 to 38 cover every remainder modulo eight.
  for (std::size_t size = 0; size <= text.size(); ++size)
    EXPECT_EQ(QelCrc32c(text.data(), size, 7), QelCrc32cByTables(text.data(), size, 7)) << size;
}

}  // namespace
