#pragma once

#include <cstdint>
#include <exception>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/framework/QelExport.h"

// Base of all errors that the modeler throws. An error is made, given the values at fault, and thrown:
//   QelGeometricObjectsInputError(QelErrorOutOfRange).SetParameters(1, "Radius").SetParameters(2, low, high)
//       .Throw("QelCircleKvo", __LINE__);
class QEL_EXPORT QelError : public std::exception {
 public:
  static constexpr const char* kName = "QelError";
  static const char* ClassName() { return kName; }
  virtual const char* IsA() const noexcept { return kName; }
  virtual bool IsAKindOf(const char* name) const noexcept;

  std::uint32_t GetCode() const { return _code; }
  // Both are empty for errors that have a code only.
  const char* GetMessageId() const { return _messageId.c_str(); }
  const char* GetCatalogue() const { return _catalogue.c_str(); }

  // Adds texts to the texts and numbers to the numbers. The count is that of the values.
  template <class... T>
  QelError& SetParameters([[maybe_unused]] int count, const T&... values) {
    (Add(values), ...);
    return *this;
  }
  // What is wrong with one value, for users, in place of the general sentence and the parameters:
  //   Explain("Radius: ", radius, ", must be above 0")
  template <class... T>
  QelError& Explain(const T&... parts) {
    (AddExplanation(parts), ...);
    return *this;
  }
  const std::vector<std::string>& GetTexts() const { return _texts; }
  const std::vector<double>& GetNumbers() const { return _numbers; }

  // Where it was thrown: "" and 0 before.
  const char* GetFile() const { return _file.c_str(); }
  int GetLine() const { return _line; }

  // One sentence for a user: what is wrong, and the values at fault.
  std::string GetText() const;
  // For a log: the sentence, class, code, file and line. Before the error is thrown only what is wrong.
  const char* what() const noexcept override;

  // Throws a copy of the error's real class.
  [[noreturn]] void Throw(const char* file, int line) const;

 protected:
  QelError(std::uint32_t code, std::string sentence, std::string messageId = {}, std::string catalogue = {});
  QelError(const QelError&) = default;
  QelError& operator=(const QelError&) = default;

  void SetThrownAt(const char* file, int line);
  // What Throw does. The compiler forgets that a virtual function never returns, so callers use Throw.
  [[noreturn]] virtual void ThrowCopy(const char* file, int line) const = 0;

 private:
  template <class T>
  void Add(const T& value) {
    if constexpr (std::is_arithmetic_v<T>) {
      _numbers.push_back(static_cast<double>(value));
    } else if constexpr (std::is_pointer_v<T>) {
      _texts.emplace_back(value ? value : "");
    } else {
      _texts.emplace_back(std::string_view(value));
    }
  }

  void AddExplanation(double number);
  void AddExplanation(std::string_view text) { _explanation += text; }

  std::uint32_t _code;
  int _line = 0;
  std::string _sentence, _messageId, _catalogue, _explanation, _file, _what;
  std::vector<std::string> _texts;
  std::vector<double> _numbers;
};

// What every concrete class C of errors has alike. C defines kName, its name.
template <class C, class Base = QelError>
class QEL_EXPORT QelErrorClass : public Base {
 public:
  static const char* ClassName() { return C::kName; }
  const char* IsA() const noexcept override { return C::kName; }
  bool IsAKindOf(const char* name) const noexcept override {
    return (name && std::string_view(name) == C::kName) || Base::IsAKindOf(name);
  }

 protected:
  using Base::Base;
  [[noreturn]] void ThrowCopy(const char* file, int line) const override {
    C thrown(static_cast<const C&>(*this));
    thrown.SetThrownAt(file, line);
    throw thrown;
  }
};
