#pragma once

class QelIKvoObject;

// How a function follows what it drives: F(t) becomes factor * F((t - shift) / scale).
struct QelFunctionChange {
  double factor = 1, scale = 1, shift = 0;
  bool operator==(const QelFunctionChange&) const = default;
};
struct QelFunctionVariant {
  QelFunctionChange change;
  QelIKvoObject* function;
};
