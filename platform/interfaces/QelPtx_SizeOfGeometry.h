#pragma once

#include <cstdint>

#include "platform/framework/QelExport.h"

// Tells how many bytes an object of each class takes by itself. Whoever wants to know derives from this
// class, says what happens with a name and a size, and calls GetSizes.
class QEL_EXPORT QelPtx_SizeOfGeometry {
 public:
  virtual ~QelPtx_SizeOfGeometry();

  // First the values and bases that everything stands on, then each module: edge curves, points, curves,
  // surfaces, laws.
  void GetSizes();

 protected:
  virtual void Report(const char* name, std::uint64_t size) = 0;

 private:
  enum class Module { EdgeCurves, Points, Curves, Surfaces, Laws };

  void ReportClasses(Module module);
};
