#pragma once

#include <initializer_list>
#include <memory>

#include "platform/functions/QelMathFunctionClass.h"
#include "platform/functions/QelMathKernelX.h"
#include "platform/functions/QelMathSmallArray.h"

// Base of the functions that are made of functions. A composite refers to its components and never touches
// them in its destructor, so that both may go in any order; the twin of its class whose name ends in Del
// deletes them. When a component is missing, the function answers QelMathInfinite and the whole line, so
// that what is made from it is recognisably wrong.
//
// Not to be confused with QelMathCompositionX, one of these functions: outer(inner(x)).
class QEL_EXPORT QelMathCompositeX : public QelMathKernelX {
 public:
  bool IsOption(int option) const override;
  int GetDirectComponents(int size, const QelMathFunctionGeneral** out) const override;
  unsigned GetDeepRevision() const override;
  std::size_t GetDynamicMemoryBytes() const override;
  QelMathFunctionX* DeepDuplicate() const override { return DeepDuplicateWithTol(nullptr); }
  QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const override = 0;

  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;
  int _IsStreamable(int version, unsigned char& exact) const override;

 protected:
  QelMathCompositeX(int count, const QelMathFunctionX* const* components);
  QelMathCompositeX(std::initializer_list<const QelMathFunctionX*> components)
      : QelMathCompositeX(static_cast<int>(components.size()), components.begin()) {}
  QelMathCompositeX(const QelMathCompositeX&) = default;

  int GetCount() const { return _components.Size(); }
  const QelMathFunctionX* Component(int i) const { return _components[i]; }
  const QelMathFunctionX* const* Components() const { return _components.Data(); }
  bool IsComplete() const { return _isComplete; }
  void SetComponents(int count, const QelMathFunctionX* const* components);

  static void FillLost(int order, double* out);
  // True when g goes on at y, up to a derivative, as f ends at x.
  static bool IsSmooth(const QelMathFunctionX& f, double x, const QelMathFunctionX& g, double y, int order);
  void StreamComponents(QelMathStream& stream) const;
  // New deep copies, null for a missing component. They are deleted unless somebody takes them over.
  class Copies {
   public:
    Copies(const QelMathCompositeX& composite, const QelTolerance* tolerance);
    Copies(const Copies&) = delete;
    Copies& operator=(const Copies&) = delete;
    ~Copies();
    // Makes a function that owns them from the array of the copies.
    template <class Make>
    auto* Give(const Make& make) {
      auto* const owner = make(const_cast<const QelMathFunctionX* const*>(_copies.get()));
      _count = 0;
      return owner;
    }

   private:
    void DeleteAll();

    int _count = 0;
    std::unique_ptr<const QelMathFunctionX*[]> _copies;
  };
  template <class Make>
  auto* CopyDeep(const QelTolerance* tolerance, const Make& make) const {
    return Copies(*this, tolerance).Give(make);
  }
  // For the owning twins: each distinct component goes once.
  void DeleteComponents();

 private:
  QelMathSmallArray<const QelMathFunctionX*, 4> _components;
  bool _isComplete;
};

// The owning twin of a composite class.
template <class C>
class QEL_EXPORT QelMathOwningX : public C {
 public:
  QelMathOwningX(const QelMathOwningX&) = delete;
  ~QelMathOwningX() override { this->DeleteComponents(); }

 protected:
  using C::C;
};
