/*
 * Creates the compactor for derived classes, leaving it null without a stream, and shifts
 * parameter arrays to start at 0.
 */
#include "platform/stream/QelGeoDoubleCompactor.h"

QelGeoDoubleCompactor::QelGeoDoubleCompactor(unsigned version, QelMathStreamImpl* stream,
                                             QelMathStreamBits::FlowType flow)
    : _version(version),
      _flow(flow),
      _compactor(stream ? std::make_unique<QelDoubleCompactor>(*stream, flow) : nullptr) {}

QelGeoDoubleCompactor::~QelGeoDoubleCompactor() = default;

void QelGeoDoubleCompactor::ReframeParam(double* parameters, int count, bool) {
  // Saved first, because the loop overwrites parameters[0]: 2, 3, 5 become 0, 1, 3.
  const double first = count > 0 ? parameters[0] : 0.0;
  for (int i = 0; i < count; ++i) parameters[i] -= first;
}
