// Records of functions, of one and of two variables: a type number, then what the kind stores.
#include <string>
#include <vector>

#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathFunctionGeneral.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/functions/QelMathRecordsX.h"
#include "platform/functions/QelMathRecordsXY.h"
#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/mathematics/QelMathStream.h"

namespace {

// Counts how many functions are being read, written or asked inside one another.
class Nesting {
 public:
  // The count is tied to the object's lifetime, so it also falls again when an exception leaves
  // the scope.
  Nesting() { ++depth; }
  ~Nesting() { --depth; }
  // A copy would lower the count on destruction without having raised it.
  Nesting(const Nesting&) = delete;
  Nesting& operator=(const Nesting&) = delete;

  // The constructor has already counted the current level, so 64 levels pass and the 65th is
  // refused.
  bool IsTooDeep() const { return depth > kMaxDepth; }

 private:
  static constexpr int kMaxDepth = 64;
  // One count for each thread, so that work in one does not use up the depth of another.
  static thread_local int depth;
};

thread_local int Nesting::depth = 0;

using Selector = QelFunctionXYUnStream (*)(short type);

// Filled when the program starts, before anything is read, and read until its very end.
std::vector<Selector>& Selectors() {
  // Created at first use, so registration works in any start order, and never destroyed, so a late
  // reader at exit still finds it.
  static std::vector<Selector>& selectors = *new std::vector<Selector>;
  return selectors;
}

// The first reader found wins: the two built-in tables, then the selectors in order of
// registration. A selector therefore cannot replace a type that the tables know.
QelMathFunctionGeneral* ReadData(short type, QelMathStream& stream, const QelTolerance& tolerance) {
  if (const auto read = QelGetFunctionXUnStream(type)) return read(stream, tolerance);
  if (const auto read = QelGetFunctionXYUnStream(type)) return read(stream, tolerance);
  for (const Selector select : Selectors())
    if (const auto read = select(type)) return read(stream, tolerance);
  return nullptr;
}

}  // namespace

void QelMathFunctionGeneral::RegisterSelector(QelFunctionXYUnStream (*selector)(short type)) {
  // Registering a selector twice has no effect, nor does a null one.
  for (const Selector known : Selectors())
    if (known == selector) return;
  if (selector) Selectors().push_back(selector);
}

void QelMathFunctionGeneral::StreamHead(QelMathStream& stream, const QelMathFunctionGeneral* function,
                                        const char* name) {
  if (!stream.GetImpl()) return QelKvonull();
  stream.GetImpl()->WriteShort(function ? function->GetStreamDomainType(nullptr) : short{0}, name);
}

void QelMathFunctionGeneral::Stream(QelMathStream& stream, const QelMathFunctionGeneral* function,
                                    const char* label) {
  if (!stream.GetImpl()) return QelKvonull();
  if (!function) return StreamHead(stream, nullptr, label);
  const Nesting nesting;
  if (nesting.IsTooDeep()) stream.GetImpl()->ThrowBadValue(label);
  // Refused before anything is written. The number 0 would otherwise go into the stream and read
  // back as a missing function.
  if (function->GetStreamDomainType(nullptr) == 0)
    QelKvoStreamError(QelKvoStreamFaultNotWritable, "", function->IsA(), 0, 0, label)
        .Throw("QelMathFunctionRecords", __LINE__);
  // The virtual form writes the type number itself, through StreamHead, so none is written here.
  function->Stream(stream, label);
}

QelMathFunctionGeneral* QelMathFunctionGeneral::UnStream(QelMathStream& stream, const QelTolerance& tolerance,
                                                         const char* label) {
  QelMathStreamImpl* const impl = stream.GetImpl();
  if (!impl) return QelNoObject();
  short type = 0;
  impl->ReadShort(type, label);
  // A missing function is a valid record, so null here is not an error, unlike the null of an
  // unknown type below.
  if (type == 0) return nullptr;
  const Nesting nesting;
  if (nesting.IsTooDeep()) impl->ThrowBadValue(label);
  QelMathFunctionGeneral* const function = ReadData(type, stream, tolerance);
  if (!function) impl->ThrowBadValue(label);
  return function;
}

namespace {

std::unique_ptr<QelMathFunctionGeneral> ReadOfVariables(int variables, QelMathStream& stream,
                                                        const QelTolerance& tolerance, const char* label) {
  // Held by a smart pointer so that a function with the wrong number of variables is freed when
  // the error is thrown. A missing function passes as null.
  std::unique_ptr<QelMathFunctionGeneral> function(
      QelMathFunctionGeneral::UnStream(stream, tolerance, label));
  if (function && function->GetNumberOfVariables() != variables) stream.GetImpl()->ThrowBadValue(label);
  return function;
}

}  // namespace

QelMathFunctionX* QelMathFunctionGeneral::UnStreamX(QelMathStream& stream, const QelTolerance& tolerance,
                                                    const char* label) {
  // The check of the number of variables is what justifies this cast. The caller takes over the
  // function.
  return static_cast<QelMathFunctionX*>(ReadOfVariables(1, stream, tolerance, label).release());
}

QelMathFunctionXY* QelMathFunctionGeneral::UnStreamXY(QelMathStream& stream, const QelTolerance& tolerance,
                                                      const char* label) {
  return static_cast<QelMathFunctionXY*>(ReadOfVariables(2, stream, tolerance, label).release());
}

int QelMathFunctionGeneral::IsStreamable(const QelMathFunctionGeneral* function, int version,
                                         unsigned char& exact) {
  exact = 1;
  if (!function) return 1;
  const Nesting nesting;
  // Depth is tested first, so that the descent into components ends at the limit.
  if (!nesting.IsTooDeep() && function->GetStreamDomainType(nullptr) != 0 &&
      function->_IsStreamable(version, exact))
    return 1;
  // Overwrites whatever _IsStreamable has left, so a result of 0 always comes with `exact` 0.
  exact = 0;
  return 0;
}

short QelMathFunctionGeneral::GetStreamDomainType(char* domain) const {
  // Only the first character is written, which makes the domain an empty string.
  if (domain) *domain = '\0';
  return 0;
}

void QelMathFunctionGeneral::Stream(QelMathStream& stream, const char* label) const {
  StreamHead(stream, this, label);
}

int QelMathFunctionGeneral::_IsStreamable(int, unsigned char& exact) const {
  // By default a type number is enough, whatever the version, and the record then counts as
  // lossless.
  exact = GetStreamDomainType(nullptr) != 0;
  return exact;
}
