#pragma once

#include "library/PointKvo.m/Points/QelPointKvo.h"

// Base of the points that lie on a curve or on a surface, their support. They subscribe to it and keep no
// more than a parameter on it: where the support goes, and when its shape changes, the point follows.
//
// A concrete class defines GetMathPoint, CompareParams, CopyFrom, Move3D, PropagateQuery, Dump, Stream and
// UnStream.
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
  // The line of a dump with the computed location; nothing in dumps that leave such values out.
  void DumpLocation(QelKvoOutput& output) const;

  // The link of the record. Throws when there is none, or when it is something else than an I. A null link is
  // a point without support.
  void WriteSupport(QelKvoStreamImpl& stream) const;
  template <class I>
  void ReadSupport(QelListPtrQelIKvoObject& links, QelKvoStream& stream) {
    CheckLinkOfRecord(links);
    I* support = static_cast<I*>(_support);
    UnStreamData(stream, links[1], support, QelKvoSubscription, "Support");
    _support = support;
  }

 private:
  static void CheckLinkOfRecord(const QelListPtrQelIKvoObject& links);

  QelGeometry* _support = nullptr;
};
