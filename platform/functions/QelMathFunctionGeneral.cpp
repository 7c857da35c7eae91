/*
 * Holds the defaults of the common function base: class and kind queries, the options offered, and
 * answers for functions without components or tolerance.
 */
#include "platform/functions/QelMathFunctionGeneral.h"

#include <cstring>

#include "platform/functions/QelMathRangeMemo.h"

const char QelMathFunctionDomainType_Mathematics[4] = "MTH";
const char QelMathFunctionDomainType_GeometricObjectsKvo[4] = "GOK";

// Drops what the memo holds for this object before its address can belong to another function.
QelMathFunctionGeneral::~QelMathFunctionGeneral() { QelMathRangeMemo::Forget(*this); }

const char* QelMathFunctionGeneral::IsA() const { return "QelMathFunctionGeneral"; }

bool QelMathFunctionGeneral::IsAKindOf(const char* name) const {
  return name && std::strcmp(name, "QelMathFunctionGeneral") == 0;
}

bool QelMathFunctionGeneral::IsATypeOf(int code) const { return code == 0; }

// Every function answers at points.
bool QelMathFunctionGeneral::IsOption(int option) const { return (option & ~QelMathAtPoints) == 0; }

int QelMathFunctionGeneral::GetDirectComponents(int, const QelMathFunctionGeneral**) const { return 0; }

const QelTolerance* QelMathFunctionGeneral::GetToleranceObject() const { return nullptr; }
