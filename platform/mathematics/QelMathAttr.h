#pragma once

#include <vector>

#include "platform/framework/QelExport.h"

class QelTolerance;

// A named option that a caller hands to a solver or a sampler. Names are literals: they are not copied.
class QEL_EXPORT QelMathAttr {
 public:
  virtual ~QelMathAttr();
  const char* GetName() const { return _name; }

 protected:
  explicit QelMathAttr(const char* name) : _name(name) {}
  QelMathAttr(const QelMathAttr&) = default;
  QelMathAttr& operator=(const QelMathAttr&) = default;

 private:
  const char* _name;
};

// The options of one call, found by name. The list owns nothing.
class QEL_EXPORT QelMathAttrList {
 public:
  void Add(const QelMathAttr* attribute);  // null is ignored; of two with one name the later counts
  const QelMathAttr* Find(const char* name) const;
  // The attribute of that name when it is of class A, else null.
  template <class A>
  const A* Find(const char* name) const {
    return dynamic_cast<const A*>(Find(name));
  }

 private:
  std::vector<const QelMathAttr*> _attributes;
};

// A switch.
class QEL_EXPORT QelMathAttrString : public QelMathAttr {
 public:
  explicit QelMathAttrString(const char* name, int flag = 1) : QelMathAttr(name), _flag(flag) {}
  int GetFlag() const { return _flag; }

 private:
  int _flag;
};

class QEL_EXPORT QelMathAttrDoubleValue : public QelMathAttr {
 public:
  QelMathAttrDoubleValue(const char* name, double value, int flag = 1)
      : QelMathAttr(name), _value(value), _flag(flag) {}
  double GetValue() const { return _value; }
  int GetFlag() const { return _flag; }

 private:
  double _value;
  int _flag;
};

// Points to something that outlives the call, such as a set of points.
class QEL_EXPORT QelMathAttrPointerValue : public QelMathAttr {
 public:
  QelMathAttrPointerValue(const char* name, const void* pointer) : QelMathAttr(name), _pointer(pointer) {}
  const void* GetPointer() const { return _pointer; }

 private:
  const void* _pointer;
};

// The tolerance object to work with.
class QEL_EXPORT QelMathAttrTolObject : public QelMathAttr {
 public:
  static constexpr const char* kName = "Tolerance";
  explicit QelMathAttrTolObject(const QelTolerance& tolerance) : QelMathAttr(kName), _tolerance(&tolerance) {}
  const QelTolerance& GetToleranceObject() const { return *_tolerance; }

 private:
  const QelTolerance* _tolerance;
};

// How a function follows the model's scale S: its values grow with S to the power F, its variables with S to
// the power X. A curve's coordinate over its length is (1, 1), an angle over a length (0, 1), a coordinate
// over the two lengths of a surface (1, {1}, 2, {1, 1}). G is a third, reserved group.
class QEL_EXPORT QelMathAttrScaleOption : public QelMathAttr {
 public:
  static constexpr const char* kName = "ScaleOption";
  explicit QelMathAttrScaleOption(int powerF = 1, int powerX = 0);
  QelMathAttrScaleOption(int nF, const int* f, int nX, const int* x, int nG = 0, const int* g = nullptr);
  // (1, 1). It lives as long as the process: static objects of a host may still ask for boxes at its end.
  static const QelMathAttrScaleOption& OfCurves();

  // The powers of a group and their number n.
  const int* GetPowerScaleF(int& n) const { return Get(_f, n); }
  const int* GetPowerScaleX(int& n) const { return Get(_x, n); }
  const int* GetPowerScaleG(int& n) const { return Get(_g, n); }

  // Says only that somebody has checked the powers: no computation depends on it. 0 at start.
  int GetReview() const { return _review; }
  void SetReview(int review) { _review = review; }

 private:
  static const int* Get(const std::vector<int>& powers, int& n) {
    n = static_cast<int>(powers.size());
    return powers.data();
  }

  std::vector<int> _f, _x, _g;
  int _review = 0;
};
