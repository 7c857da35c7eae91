/*
 * Keeps options as borrowed pointers in the order of adding, finds them by the text of their
 * names, and builds the groups of powers of the scale option.
 */
#include "platform/mathematics/QelMathAttr.h"

#include <cstddef>
#include <cstring>

QelMathAttr::~QelMathAttr() = default;

void QelMathAttrList::Add(const QelMathAttr* attribute) {
  if (attribute) _attributes.push_back(attribute);
}

const QelMathAttr* QelMathAttrList::Find(const char* name) const {
  if (!name) return nullptr;
  // Runs from the newest entry to the oldest, so that a later option hides an earlier one of the
  // same name.
  for (std::size_t i = _attributes.size(); i-- > 0;)
    if (std::strcmp(_attributes[i]->GetName(), name) == 0) return _attributes[i];
  return nullptr;
}

QelMathAttrScaleOption::QelMathAttrScaleOption(int powerF, int powerX)
    : QelMathAttr(kName), _f{powerF}, _x{powerX} {}

QelMathAttrScaleOption::QelMathAttrScaleOption(int nF, const int* f, int nX, const int* x, int nG,
                                               const int* g)
    : QelMathAttr(kName), _f(f, f + nF), _x(x, x + nX), _g(g, g + nG) {}

const QelMathAttrScaleOption& QelMathAttrScaleOption::OfCurves() {
  // Made on first use and never deleted, so that no destructor ends it at exit.
  static const QelMathAttrScaleOption& option = *new QelMathAttrScaleOption(1, 1);
  return option;
}
