/*
 * Collects what object checks find in a list and prints it. The reporting methods differ in
 * severity, in the arguments they take and in whether a constructor flag can drop the finding;
 * what passes goes through Add, which counts it and then stores it. Dump prints the title and the
 * findings in the order they came, and Tell does so only when something was counted. Enter keeps a
 * separate set of serial numbers, so that a check can skip objects it has already seen.
 */
#include "platform/objects/QelTwx_CHECKUP.h"

#include <cstdio>
#include <exception>
#include <memory>

#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/objects/QelKvoName.h"
#include "platform/objects/QelKvoObject.h"

namespace {

using Severity = QelKvoFinding::Severity;

const char* NameOf(Severity severity) {
  switch (severity) {
    case Severity::Offense:
      return "Offense";
    case Severity::PotDeVin:
      return "Offense of an old model";
    case Severity::Bribe:
      return "Accepted gap";
    case Severity::Warning:
      return "Warning";
    case Severity::Respect:
      return "Correct";
  }
  // Reached only by a value outside the enumeration, as each named severity has its case.
  return "";
}

std::string NameOf(const QelKvoObject* object) {
  return QelKvoName(object ? object->GetInterface() : nullptr);
}

// A std::string must not be built from a null pointer. Respect passes one as its diagnostic, and
// Dump leaves out the part that is then empty.
const char* TextOf(const char* text) { return text ? text : ""; }

}  // namespace

QelTwx_CHECKUP::QelTwx_CHECKUP(bool withWarnings, bool withRespect)
    : _withWarnings(withWarnings), _withRespect(withRespect) {}

// The caller owns the answer and must delete it. It's made with the default flags, so it drops
// warnings and respects. The unique_ptr holds it while the title is built, because the string
// operations can throw.
QelTwx_CHECKUP* QelTwx_CHECKUP::CreateCheckUpForCompleted(QelKvoObject* object, const char* text) {
  auto report = std::make_unique<QelTwx_CHECKUP>();
  report->_title = NameOf(object);
  if (text && *text) report->_title.append(" ").append(text);
  return report.release();
}

std::string QelTwx_CHECKUP::Number(double value, int width) {
  char text[32];
  // The width is a minimum, filled with blanks on the left: 2.5 with width 6 gives three blanks
  // and 2.5. %g keeps six significant digits, so 1234567 becomes 1.23457e+06.
  std::snprintf(text, sizeof text, "%*g", width, value);
  return text;
}

void QelTwx_CHECKUP::Offense(int category, QelKvoObject* object, const char* item, const char* diagnostic,
                             const Objects& objects, const Integers& integers, const Texts& texts, int rule) {
  Add(Severity::Offense, category, object, item, diagnostic, objects, integers, texts, rule);
}

void QelTwx_CHECKUP::PotDeVin(int category, QelKvoObject* object, const char* item, const char* diagnostic,
                              const Objects& objects, const Integers& integers, const Texts& texts) {
  Add(Severity::PotDeVin, category, object, item, diagnostic, objects, integers, texts, 0);
}

void QelTwx_CHECKUP::KeepItAsBribe(int category, QelKvoObject* object, const char* item,
                                   const char* diagnostic, const Objects& objects, const Integers& integers,
                                   const Texts& texts) {
  Add(Severity::Bribe, category, object, item, diagnostic, objects, integers, texts, 0);
}

void QelTwx_CHECKUP::Warning(QelKvoObject* object, const char* item, const char* diagnostic,
                             const Objects& objects, const Integers& integers, const Texts& texts, int rule) {
  if (!_withWarnings) return;
  Add(Severity::Warning, 0, object, item, diagnostic, objects, integers, texts, rule);
}

void QelTwx_CHECKUP::Respect(QelKvoObject* object, const char* item, const Objects& objects,
                             const Integers& integers, const Texts& texts) {
  if (!_withRespect) return;
  Add(Severity::Respect, 0, object, item, nullptr, objects, integers, texts, 0);
}

// A check must not end because there is no memory for what it found.
void QelTwx_CHECKUP::Add(Severity severity, int category, QelKvoObject* object, const char* item,
                         const char* diagnostic, const Objects& objects, const Integers& integers,
                         const Texts& texts, int rule) noexcept {
  // Counted before the finding is stored, so that Tell still answers the offense when the list
  // can't grow. The other severities leave the number alone.
  if (severity == Severity::Offense || severity == Severity::PotDeVin) ++_nbOffenses;
  // Add is noexcept: an exception that left it would end the program.
  try {
    _findings.push_back(
        {severity, category, object, TextOf(item), TextOf(diagnostic), objects, integers, texts, rule});
  } catch (const std::exception&) {
    qelkvoerror();
  }
}

void QelTwx_CHECKUP::Dump(QelKvoOutput& output) const {
  if (!_title.empty()) output << _title << '\n';
  for (const QelKvoFinding& finding : _findings) {
    // With item curve, diagnostic open, integer 3 and text 0.5, a line ends in "curve: open 3
    // 0.5". Category and rule aren't printed. The findings hold bare pointers, so their objects
    // must still exist here.
    output << "  " << NameOf(finding.severity) << ": " << NameOf(finding.object) << ", " << finding.item;
    if (!finding.diagnostic.empty()) output << ": " << finding.diagnostic;
    for (const QelIKvoObject* const object : finding.objects) output << ' ' << QelKvoName(object);
    for (const int integer : finding.integers) output << ' ' << integer;
    for (const std::string& text : finding.texts) output << ' ' << text;
    output << '\n';
  }
}

int QelTwx_CHECKUP::Tell() const {
  const int offenses = GetNbOffenses();
  if (offenses > 0) Dump(QelKvoOutput::GetErr());
  return offenses;
}

// The object must not be null. The insertion answers false for a serial number that is already in
// the set, which is mutable so that a const collector can be used.
bool QelTwx_CHECKUP::Enter(const QelKvoObject* object) const {
  return _visited.insert(object->GetSerial()).second;
}
