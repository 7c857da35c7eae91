#pragma once

#include <cstddef>
#include <cstring>

#include "platform/functions/QelMathFunctionGeneral.h"

// What distinguishes one class of functions from the others.
struct QelMathFunctionInfo {
  const char* name;
  int kind;          // the code that IsATypeOf knows
  short streamType;  // the type number of its record, 0 when it has none
  const char* streamDomain =
      QelMathFunctionDomainType_Mathematics;  // of three characters: whose number it is
};

// Answers the questions about the class of a function from its constant `kInfo`:
//   class QelMathProdX : public QelMathFunctionClass<QelMathProdX, QelMathCompositeX> {
//     static constexpr QelMathFunctionInfo kInfo{"QelMathProdX", 91, 91};
template <class C, class Base>
class QEL_EXPORT QelMathFunctionClass : public Base {
 public:
  const char* IsA() const override { return C::kInfo.name; }
  bool IsAKindOf(const char* name) const override {
    return (name && std::strcmp(name, C::kInfo.name) == 0) || Base::IsAKindOf(name);
  }
  bool IsATypeOf(int code) const override { return code == C::kInfo.kind || Base::IsATypeOf(code); }
  std::size_t GetStaticMemoryBytes() const override { return sizeof(C); }
  short GetStreamDomainType(char* domain) const override {
    if (domain) std::memcpy(domain, C::kInfo.streamDomain, 3);
    return C::kInfo.streamType;
  }

 protected:
  using Base::Base;
};
