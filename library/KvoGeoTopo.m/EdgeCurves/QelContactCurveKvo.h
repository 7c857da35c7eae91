#pragma once

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "platform/interfaces/QelContactCurve.h"
#include "platform/objects/QelKvoClass.h"

// An edge curve seen as lying on one surface. It holds another edge curve and has no table of its own: that
// of the held one answers, and changes of the limits go there too. It lives in memory only.
class QEL_EXPORT QelContactCurveKvo final
    : public QelKvoClass<QelContactCurveKvo, QelEdgeCurveRefKvo, QelContactCurve> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelContactCurveKvo", 194};
  using QelKvoClass::QelKvoClass;

  // An operation without a name doesn't have the curve checked.
  void Set(QelCurve* edgeCurve, QelSurface* surface, const char* operation = "ContactCurve::Set");
  void SetSurface(QelSurface* surface);
  QelSurface* GetSurface() const { return _surface; }

  // Itself, empty, when it holds nothing.
  const QelEdgeCurveRefKvo& GetTableOwner() const override;
  void SetLimits(const QelCrvLimits& limits) override;
  void Lock(const void* owner) override;
  void Unlock(const void* owner) override;
  // A contact curve again, when the surface is one of the two and what is found is an edge curve.
  QelCurve* Simplify(QelSurface* first, QelSurface* second, QelMathFunctionX*& mapping) const override;

  void ListLinks(const QelKvoLinkList& list) const override;
  void Clear() override;

  // --- Copies and motions: with the held edge curve and the surface
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  void Move3D(QelTransfoManager& manager) override;
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double&, const QelCloneManager*) override {
    return nullptr;  // the held one sees to it
  }

  // Contact curves aren't compared, dumped or saved.
  void CompareGeometry(const QelGeometryKvo* other, QelCompareContext& context,
                       QelCompareResult& result) const override;
  void Dump(QelKvoOutput&) const override {}
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Stream(QelKvoStream&) const override {}
  void UnStream(QelListPtrQelIKvoObject&, QelKvoStream&) override {}

 private:
  QelHeldLink<QelEdgeCurve> _edgeCurve{this, QelHeldLocks::UntilReplaced};
  QelSurface* _surface = nullptr;
};
