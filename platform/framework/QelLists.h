#pragma once

#include <algorithm>
#include <cstddef>
#include <initializer_list>
#include <string>
#include <vector>

#include "platform/framework/QelExport.h"

// What the lists do with a position that they don't have.
QEL_EXPORT void QelReportOutsideList();                      // null report
[[noreturn]] QEL_EXPORT void QelThrowOutsideList(int size);  // input error QelErrorIndex with 1 and the size

// What both kinds of list share. Positions run from 1.
template <class Element>
class QelList {
 public:
  QelList() = default;
  QelList(std::initializer_list<Element> elements) : _elements(elements) {}

  int Size() const { return static_cast<int>(_elements.size()); }
  // Makes the list that long; elements that are added get the value.
  void Size(int count, const Element& value = Element()) {
    _elements.resize(static_cast<std::size_t>(std::max(count, 0)), value);
  }
  void Append(const Element& element) { _elements.push_back(element); }
  void RemoveAll() { _elements.clear(); }

  auto begin() { return _elements.begin(); }
  auto end() { return _elements.end(); }
  auto begin() const { return _elements.begin(); }
  auto end() const { return _elements.end(); }

  bool operator==(const QelList&) const = default;

 protected:
  bool Has(int position) const { return position >= 1 && position <= Size(); }
  template <class Value>
  int Find(const Value& value) const {
    const auto found = std::find(begin(), end(), value);
    return found == end() ? 0 : static_cast<int>(found - begin()) + 1;
  }

  std::vector<Element> _elements;
};

// Pointers to objects that the list doesn't own. Outside 1 to Size() it answers null, with a null report.
template <class T>
class QelListPtr : public QelList<T*> {
 public:
  using QelList<T*>::QelList;

  T* operator[](int position) const {
    if (this->Has(position)) return this->_elements[static_cast<std::size_t>(position - 1)];
    QelReportOutsideList();
    return nullptr;
  }
  void Replace(int position, T* element) {
    if (!this->Has(position)) return QelReportOutsideList();
    this->_elements[static_cast<std::size_t>(position - 1)] = element;
  }
  // Position of the first such element, 0 when there is none.
  int Locate(const T* element) const { return this->Find(element); }
  void RemovePosition(int position) {
    if (!this->Has(position)) return QelReportOutsideList();
    this->_elements.erase(this->begin() + (position - 1));
  }
};

// Values. Outside 1 to Size() it throws.
template <class T>
class QelListVal : public QelList<T> {
 public:
  using QelList<T>::QelList;

  T& operator[](int position) {
    if (!this->Has(position)) QelThrowOutsideList(this->Size());
    return this->_elements[static_cast<std::size_t>(position - 1)];
  }
  const T& operator[](int position) const {
    if (!this->Has(position)) QelThrowOutsideList(this->Size());
    return this->_elements[static_cast<std::size_t>(position - 1)];
  }
  // Position of the first such element, 0 when there is none.
  int Locate(const T& value) const { return this->Find(value); }
  void RemovePosition(int position) {
    if (!this->Has(position)) QelThrowOutsideList(this->Size());
    this->_elements.erase(this->begin() + (position - 1));
  }
};

using QelRawCollint = QelListVal<int>;
using QelListValQelString = QelListVal<std::string>;

class QelCrvLimits;
class QelCrvParam;
class QelCurve;
class QelGeometry;
class QelIKvoObject;
class QelPCurve;
class QelPoint;
using QelListPtrQelCrvLimits = QelListPtr<QelCrvLimits>;
using QelListPtrQelCrvParam = QelListPtr<QelCrvParam>;
using QelListPtrQelCurve = QelListPtr<QelCurve>;
using QelListPtrQelGeometry = QelListPtr<QelGeometry>;
using QelListPtrQelIKvoObject = QelListPtr<QelIKvoObject>;
using QelListPtrQelPCurve = QelListPtr<QelPCurve>;
using QelListPtrQelPoint = QelListPtr<QelPoint>;
