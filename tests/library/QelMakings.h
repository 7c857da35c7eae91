#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <ostream>
#include <string>
#include <utility>
#include <vector>

#include "platform/interfaces/QelGeoFactory.h"
#include "platform/mathematics/QelMathPlane.h"

// The arguments of one call: numbers, objects that can be missing, and choices.
class QelRow {
 public:
  QelRow(std::vector<double> numbers) : _numbers(std::move(numbers)) {}

  double operator[](std::size_t i) const { return _numbers.at(i); }
  const double* From(std::size_t i) const { return &_numbers.at(i); }
  QelMathPoint Point(std::size_t i) const { return {_numbers.at(i), _numbers.at(i + 1), _numbers.at(i + 2)}; }
  QelMathVector Vector(std::size_t i) const { return Point(i) - QelMathO; }
  QelMathPlane Plane(std::size_t i) const { return {Point(i), Vector(i + 3), Vector(i + 6)}; }  // 9 numbers

  // An object that the call can't do without.
  template <class I>
  I* Link(I* object) {
    return _links++ == _missingLink ? nullptr : object;
  }
  // One of two answers to a question that isn't asked with a number.
  template <class Value>
  Value Choice(Value usual, Value other) {
    return _choices++ == _otherChoice ? other : usual;
  }

  std::size_t GetNumberOfNumbers() const { return _numbers.size(); }
  // Known after the call.
  int GetNumberOfLinks() const { return _links; }
  int GetNumberOfChoices() const { return _choices; }

  QelRow WithNumber(std::size_t i, double number) const {
    QelRow row(_numbers);
    row._numbers.at(i) = number;
    return row;
  }
  QelRow WithoutLink(int i) const {
    QelRow row(_numbers);
    row._missingLink = i;
    return row;
  }
  QelRow WithOtherChoice(int i) const {
    QelRow row(_numbers);
    row._otherChoice = i;
    return row;
  }

 private:
  std::vector<double> _numbers;
  int _links = 0, _missingLink = -1;
  int _choices = 0, _otherChoice = -1;
};

// A way to change an object.
struct QelChange {
  const char* name;
  QelRow row;
  std::function<void(QelIKvoObject* object, QelRow& row)> run;
};

// A way to make an object.
struct QelMaking {
  const char* name;
  QelRow row;
  std::function<QelIKvoObject*(QelGeoFactory& factory, QelRow& row)> make;
  std::vector<QelChange> changes;  // beside those that every object of the family allows
};

inline void PrintTo(const QelMaking& making, std::ostream* out) { *out << making.name; }

// Everything that can be made, and each way to make it, from numbers that all differ, none of them 0 or 1: a
// number that is left out, taken for another one or not checked shows. QelEveryObjectTest tries them. A new
// class adds a row for each of its creation methods, with its setters.
const std::vector<QelMaking>& QelGetMakings();
// The same for objects whose own record doesn't tell what they are: geometry of another software, whose data
// stands beside it, and contact curves, which live in memory only.
const std::vector<QelMaking>& QelGetMakingsWithoutRecord();

// For INSTANTIATE_TEST_SUITE_P.
std::string QelNameOfMaking(const testing::TestParamInfo<QelMaking>& test);
