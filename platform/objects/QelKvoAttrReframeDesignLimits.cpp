#include "platform/objects/QelKvoAttrReframeDesignLimits.h"

#include <cmath>

#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelKvoAttrId.h"
#include "platform/objects/QelKvoObject.h"
#include "platform/objects/QelTransfoManager.h"

double QelReframe(double value, double oldInfinite, double infinite) {
  if (!(std::abs(value) > 0.9 * oldInfinite)) return value;
  if (infinite < oldInfinite && std::abs(value) < oldInfinite) return value * infinite / oldInfinite;
  const double change = infinite - oldInfinite;
  return value > 0 ? value + change : value - change;
}

double QelMovedInfinite(double oldInfinite, const QelCloneManager* manager) {
  const auto* const mover = dynamic_cast<const QelTransfoManager*>(manager);
  double ratio = 1.0;
  // Where parameters grow instead of their unit, those of the copy are still the old ones.
  return mover && mover->IsSimilitude(&ratio) && !QelIsoSimilitudeFixed(*mover) ? ratio * oldInfinite
                                                                                : oldInfinite;
}

QelKvoAttrReframeDesignLimits::QelKvoAttrReframeDesignLimits(QelMathTransformation2D* uv,
                                                             QelMathTransformation1D* w)
    : _uv(uv), _w(w) {}

QelKvoAttrReframeDesignLimits::~QelKvoAttrReframeDesignLimits() = default;

const QelKvoAttrId& QelKvoAttrReframeDesignLimits::AttrId() {
  static const QelKvoAttrId id("QelKvoAttrReframeDesignLimits", "QelGeometricObjects");
  return id;
}

const QelKvoAttrId* QelKvoAttrReframeDesignLimits::GetAttrId() const { return &AttrId(); }

QelKvoAttrReframeDesignLimits* QelKvoAttrReframeDesignLimits::CreateReframeLink(QelKvoObject* copy,
                                                                                QelMathTransformation2D* uv,
                                                                                QelMathTransformation1D* w) {
  struct Release {
    void operator()(QelKvoAttrReframeDesignLimits* attribute) const { attribute->QelKvoAttribute::Release(); }
  };
  const std::unique_ptr<QelKvoAttrReframeDesignLimits, Release> attribute(
      new QelKvoAttrReframeDesignLimits(uv, w));
  if (!copy) return QelNoObject();
  QelKvoAttrReframeDesignLimits* const held = attribute.get();
  copy->PutAttribute(held);
  return held;
}

QelKvoAttrReframeDesignLimits* QelKvoAttrReframeDesignLimits::ReadReframeAssoc(const QelKvoObject* object) {
  return object ? static_cast<QelKvoAttrReframeDesignLimits*>(object->GetAttribute(&AttrId())) : nullptr;
}
