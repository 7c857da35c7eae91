/*
 * Hangs a pair of parameter maps on a copied object as an attribute and finds it again through one
 * static identifier. The attribute owns both maps from its construction on.
 */
#include "platform/objects/QelKvoAttrReframeDesignLimits.h"

#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelKvoAttrId.h"
#include "platform/objects/QelKvoObject.h"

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
  // The attribute is counted and its destructor is private, so the pointer gives back the
  // creator's reference instead of deleting.
  struct Release {
    void operator()(QelKvoAttrReframeDesignLimits* attribute) const { attribute->QelKvoAttribute::Release(); }
  };
  const std::unique_ptr<QelKvoAttrReframeDesignLimits, Release> attribute(
      new QelKvoAttrReframeDesignLimits(uv, w));
  // Without a copy, the attribute goes here together with both maps, so the caller never has to
  // free them.
  if (!copy) return QelNoObject();
  QelKvoAttrReframeDesignLimits* const held = attribute.get();
  copy->PutAttribute(held);
  // The creator's reference ends with this return; what the caller gets lives on the object's
  // hold.
  return held;
}

QelKvoAttrReframeDesignLimits* QelKvoAttrReframeDesignLimits::ReadReframeAssoc(const QelKvoObject* object) {
  return object ? static_cast<QelKvoAttrReframeDesignLimits*>(object->GetAttribute(&AttrId())) : nullptr;
}
