#pragma once

#include "platform/framework/QelOrderedSet.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/objects/QelGeometryKvo.h"

class QelCrvParam;
class QelPoint;

// Base of every point: a place in space. Each class tells where its point lies; boxes and the comparison of
// places follow from that.
class QEL_EXPORT QelPointKvo : public QelGeometryKvo {
 public:
  using QelGeometryKvo::QelGeometryKvo;

  // The location. False, with a null report and the point unchanged, when what the point lies on is missing.
  virtual bool GetMathPoint(QelMathPoint& point) const = 0;
  // What the point lies on, a curve or a surface; null for a point that stands by itself.
  virtual QelGeometry* GetSupport() const;

  // Of points on a curve or on an edge curve; the others refuse.
  virtual void GetParam(QelCrvParam& param) const;
  virtual void SetParam(const QelCrvParam& param);
  virtual QelCurve* GetCurve() const;
  virtual void SetCurve(QelCurve* curve);

  void GetBoundingBox(QelMathBox& box) const override;

  // Whether the other point lies where this one gets by the manager's transformation. When both lie on a
  // curve, or both on a surface, the manager has these to compare next.
  bool IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const override;

  // Adds the point's interface to the list, unless it is among those seen before.
  virtual void GetAllGeometricRep(QelListPtrQelPoint& list, QelHashTabQelIKvoUnknown* seen) const;
  // Tells the manager which part of the objects below this point is in use. Classes with links define it.
  virtual void PropagateQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager);
  void StartQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) override;

  int _IsStreamable(int version, unsigned char& exact) const override;
  void Stream(QelKvoStream& stream) const override { WriteExchange(stream); }
  void UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) override {
    ReadExchange(links, stream);
  }
  int GetStreamPreferedRank() const override;

 protected:
  // The line of a dump with the computed location; nothing in dumps that leave such values out.
  void DumpLocation(QelKvoOutput& output) const;

 private:
  // The last digits of a computation would make dumps differ.
  QelMathPoint RoundToResolution(const QelMathPoint& point) const;
};
