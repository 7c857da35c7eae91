#pragma once

#include <initializer_list>
#include <memory>
#include <vector>

#include "platform/functions/QelMathFunctionClass.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/functions/QelMathKernelXY.h"
#include "platform/functions/QelMathSmallArray.h"

// Base of the functions of two variables that are made of functions. A composite refers to its components and
// never touches them in its destructor, except for those that it was told to own: deep copies, functions read
// from a stream and closed forms own what was made for them. When a component is missing, the function
// answers QelMathInfinite and the whole line, so that what is made from it is recognisably wrong.
class QEL_EXPORT QelMathCompositeXY : public QelMathKernelXY {
 public:
  bool IsComplete() const { return _isComplete; }  // no component is missing
  // True when every component answers true.
  bool IsOption(int option) const override;
  int GetDirectComponents(int size, const QelMathFunctionGeneral** out) const override;
  const QelTolerance* GetToleranceObject() const override { return _tolerance; }
  unsigned GetDeepRevision() const override;
  std::size_t GetDynamicMemoryBytes() const override;
  int _IsStreamable(int version, unsigned char& exact) const override;

  // Null after a null report when a component is missing or can't be copied.
  QelMathFunctionXY* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;
  // Deletes the function with this one, once.
  void Own(const QelMathFunctionGeneral* function);
  void OwnComponents();

 protected:
  QelMathCompositeXY(std::initializer_list<const QelMathFunctionGeneral*> components,
                     const QelTolerance* tolerance);
  QelMathCompositeXY(int count, const QelMathFunctionXY* const* components, const QelTolerance* tolerance);
  QelMathCompositeXY(const QelMathCompositeXY&);  // shares the components, owns none

  int GetCount() const { return _components.Size(); }
  // Null when it is missing.
  const QelMathFunctionXY* Component(int i) const {
    return static_cast<const QelMathFunctionXY*>(_components[i]);
  }
  // For the classes made of functions of one variable.
  const QelMathFunctionX* ComponentX(int i) const {
    return static_cast<const QelMathFunctionX*>(_components[i]);
  }

  static void FillLost(int order, double* out);
  // An enclosure of the component's value or derivative, by the operations that its class may narrow.
  QelMathInterval EvalComponent(int i, const QelMathInterval& x, const QelMathInterval& y, int orderX,
                                int orderY) const;
  void StreamComponents(QelMathStream& stream) const;

 private:
  QelMathSmallArray<const QelMathFunctionGeneral*, 2> _components;
  bool _isComplete;
  const QelTolerance* _tolerance;
  std::vector<std::unique_ptr<const QelMathFunctionGeneral>> _owned;
};
