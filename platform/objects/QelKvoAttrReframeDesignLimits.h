#pragma once

#include <memory>

#include "platform/objects/QelKvoStreamAttribute.h"

class QelKvoObject;
class QelMathTransformation1D;
class QelMathTransformation2D;

// Tells how the parameters of a copy changed when its limits were fitted to another factory's infinite
// length. It holds for the copies of one clone manager, which deletes it when it ends.
class QEL_EXPORT QelKvoAttrReframeDesignLimits : public QelKvoStreamAttribute {
 public:
  // Hangs both maps, which it takes over and which can be null, on a copy.
  static QelKvoAttrReframeDesignLimits* CreateReframeLink(QelKvoObject* copy, QelMathTransformation2D* uv,
                                                          QelMathTransformation1D* w);
  // That of the object; null when there is none.
  static QelKvoAttrReframeDesignLimits* ReadReframeAssoc(const QelKvoObject* object);
  static const QelKvoAttrId& AttrId();

  const QelKvoAttrId* GetAttrId() const override;
  const QelMathTransformation2D* GetMapUV() const { return _uv.get(); }
  const QelMathTransformation1D* GetMapW() const { return _w.get(); }

 private:
  QelKvoAttrReframeDesignLimits(QelMathTransformation2D* uv, QelMathTransformation1D* w);
  ~QelKvoAttrReframeDesignLimits() override;

  std::unique_ptr<QelMathTransformation2D> _uv;
  std::unique_ptr<QelMathTransformation1D> _w;
};
