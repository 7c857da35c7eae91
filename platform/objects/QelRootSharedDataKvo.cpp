#include "platform/objects/QelRootSharedDataKvo.h"

#include <algorithm>
#include <atomic>

#include "platform/framework/QelKvoChecks.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKvoContainer.h"

int QelRootSharedDataKvo::_HistoricalBinary = 0;

namespace {
std::atomic<unsigned> lastSession{0};
}

QelRootSharedDataKvo::QelRootSharedDataKvo(QelScaleCategory category)
    : _sessionNumber(lastSession.fetch_add(1, std::memory_order_relaxed) + 1),
      _buildNumber(QelKvoBreakPoint::CurrentBuild()) {
  SetScaleCategory(category);
}

QelRootSharedDataKvo::~QelRootSharedDataKvo() = default;

QelRootSharedDataKvo* QelRootSharedDataKvo::GetSharedData(const QelGeoFactory* factory) {
  const QelKvoContainer* const container = QelKvoContainer::GetContainer(factory, QelKvoOrdinary);
  return container ? container->GetSharedData() : nullptr;
}

void QelRootSharedDataKvo::SetScaleCategory(QelScaleCategory category) {
  _tolerance = &QelTolerance::Get(category);
  _modelSize = _tolerance->GetModelSize();
  _infinite = _tolerance->GetInfinite();
  _resolution = _tolerance->GetLengthResolution();
}

void QelRootSharedDataKvo::SetModelSize(double size) {
  _modelSize = size;
  _infinite = 10.0 * size;
}

bool QelRootSharedDataKvo::HasBeenDone(int status) const {
  return std::find(_underWay.begin(), _underWay.end(), status) == _underWay.end();
}

void QelRootSharedDataKvo::DefineIsDoing(int status) {
  if (status == 0) {
    _underWay.clear();
  } else if (HasBeenDone(status)) {
    _underWay.push_back(status);
  }
}
