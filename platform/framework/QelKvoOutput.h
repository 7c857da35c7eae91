#pragma once

#include <iosfwd>
#include <memory>
#include <string>
#include <string_view>

#include "platform/framework/QelExport.h"
#include "platform/framework/QelRecordLayout.h"

// Width of the next item written: blanks on its left fill it up.
struct QelKvoWidth {
  int value;
};
constexpr QelKvoWidth kvosetw(int width) { return {width}; }

// Text output of dumps and messages. Items follow each other without a separator, and the same values always
// give the same text, whatever the locale. In persistent-data mode texts of two objects can be compared:
// dumps then leave out pointers and computed values, and -0.0 is written as 0.
class QEL_EXPORT QelKvoOutput {
 public:
  // Where a mode writes to.
  enum Mode : int { Nowhere = 0, StandardOutput = 1, ErrorOutput = 2, Memory = 3, File = 4 };

  // When the file can't be opened, the stream is in the failed state.
  explicit QelKvoOutput(int mode, const char* file = nullptr);
  ~QelKvoOutput();
  QelKvoOutput(const QelKvoOutput&) = delete;
  QelKvoOutput& operator=(const QelKvoOutput&) = delete;

  static QelKvoOutput& GetOut();
  static QelKvoOutput& GetErr();
  static QelKvoOutput& GetOdt();  // debug output: nowhere unless debugging is available
  // Sends what goes to the standard or the error output to another one, null for the normal one. Answers the
  // previous one. For tests: no other thread may write meanwhile.
  static QelKvoOutput* Redirect(int mode, QelKvoOutput* target);

  std::ostream* GetStream() const;  // null when it writes nowhere
  std::string GetText() const;      // what was written into memory

  // Greatest number of significant digits; above 17 counts as 17. Setting it answers the previous value.
  int precision() const { return _precision; }
  int precision(int digits);
  // Sets the precision too: to every digit, or back to 15.
  void SetDedicatedToPersistentData(unsigned char on);
  bool IsDedicatedToPersistentData() const { return _isPersistent; }
  // Stream version whose data the dump shows.
  void SetVersionNumber(int version) { _version = version; }
  int GetVersionNumber() const { return _version; }

  // A number as this output writes it.
  std::string FormatNumber(double value) const;

  QelKvoOutput& operator<<(std::string_view text);
  QelKvoOutput& operator<<(const char* text);  // null writes nothing
  QelKvoOutput& operator<<(char character);
  // Smaller integers, bool and unsigned char are written as numbers too.
  QelKvoOutput& operator<<(int value);
  QelKvoOutput& operator<<(unsigned value);
  QelKvoOutput& operator<<(long value);
  QelKvoOutput& operator<<(unsigned long value);
  QelKvoOutput& operator<<(long long value);
  QelKvoOutput& operator<<(unsigned long long value);
  QelKvoOutput& operator<<(double value);
  QelKvoOutput& operator<<(const void* address);  // hexadecimal digits
  QelKvoOutput& operator<<(QelKvoWidth width);

 private:
  int _mode;
  int _precision;
  int _width = 0;
  int _version = QelCurrentStreamVersion;
  bool _isPersistent = false;
  std::unique_ptr<std::ostream> _own;
};

// Prints one of the texts that are fixed to the letter, slips, odd blanks and French included: people and
// programs around the modeler look for them. Nothing else is printed this way; new messages are reports or
// errors.
template <class... Items>
void QelPrintFixedTo(QelKvoOutput& output, const Items&... items) {
  (output << ... << items);
}
template <class... Items>
void QelPrintFixed(const Items&... items) {
  QelPrintFixedTo(QelKvoOutput::GetOut(), items...);
}
