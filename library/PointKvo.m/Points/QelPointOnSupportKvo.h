#pragma once

#include "library/PointKvo.m/Points/QelPointKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

// Base of the points that lie on a curve or on a surface, their support. They subscribe to it and keep no
// more than a parameter on it: where the support goes, and when its shape changes, the point follows.
//
// A concrete class defines GetMathPoint, CompareParams, CopyFrom, Move3D, PropagateQuery, Dump and Exchange.
class QEL_EXPORT QelPointOnSupportKvo : public QelPointKvo {
 public:
  using QelPointKvo::QelPointKvo;

  // Null when the point has none, and never of another kind than the class's.
  QelGeometry* GetSupport() const final { return _support; }

  void ListLinks(const QelKvoLinkList& list) const override;
  void Clear() override;

  // Points of one class are the same when parameters and supports are.
  void CompareGeometry(const QelGeometryKvo* other, QelCompareContext& context,
                       QelCompareResult& result) const final;
  int GetStreamPreferedRank() const override { return 4; }

 protected:
  // Takes the support's own interface, or null, and tells nobody.
  void SubscribeToSupport(QelGeometry* support);
  // The parameter, against that of a point of the same class.
  virtual bool CompareParams(const QelPointOnSupportKvo& other, double tolerance,
                             QelCompareResult& result) const = 0;

  // The link of the record. A null one is a point without support.
  template <class I>
  void ExchangeSupport(QelKvoStreamImpl& record) {
    I* support = static_cast<I*>(_support);
    record.Link(support, "Support");
    if (!record.IsWriting()) _support = support;
  }

 private:
  QelGeometry* _support = nullptr;
};
