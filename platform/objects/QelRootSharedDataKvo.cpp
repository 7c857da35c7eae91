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
    : sessionNumber_(lastSession.fetch_add(1, std::memory_order_relaxed) + 1),
      buildNumber_(QelKvoBreakPoint::CurrentBuild()) {
  SetScaleCategory(category);
}

QelRootSharedDataKvo::~QelRootSharedDataKvo() = default;

QelRootSharedDataKvo* QelRootSharedDataKvo::GetSharedData(const QelGeoFactory* factory) {
  const QelKvoContainer* const container = QelKvoContainer::GetContainer(factory, QelKvoOrdinary);
  return container ? container->GetSharedData() : nullptr;
}

void QelRootSharedDataKvo::SetScaleCategory(QelScaleCategory category) {
  tolerance_ = &QelTolerance::Get(category);
  modelSize_ = tolerance_->GetModelSize();
  infinite_ = tolerance_->GetInfinite();
  resolution_ = tolerance_->GetLengthResolution();
}

void QelRootSharedDataKvo::SetModelSize(double size) {
  modelSize_ = size;
  infinite_ = 10.0 * size;
}

bool QelRootSharedDataKvo::HasBeenDone(int status) const {
  return std::find(underWay_.begin(), underWay_.end(), status) == underWay_.end();
}

void QelRootSharedDataKvo::DefineIsDoing(int status) {
  if (status == 0) {
    underWay_.clear();
  } else if (HasBeenDone(status)) {
    underWay_.push_back(status);
  }
}
