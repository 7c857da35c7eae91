#pragma once

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "library/Shared.m/Foreign/QelForeignDataLink.h"
#include "platform/objects/QelCheckLimits.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKvoQueryManager.h"

// What a curve in space and a p-curve have in common whose geometry another software supplies: a shell that
// hands questions on to its data. Without data, which a model can have lost, they throw
// "GeoObInInvalidPointer".
template <class Curve, class Data>
class QelForeignCurveShell : public Curve {
 public:
  using Curve::Curve;

  Data* GetForeignData() const { return &_data.Get(); }

  // --- Limits and parameters
  using Curve::GetLimits;
  using Curve::GetMaxLimits;
  void GetLimits(QelCrvLimits& limits) const override { _data.Get().GetLimits(limits); }
  void GetMaxLimits(QelCrvLimits& limits) const override { _data.Get().GetMaxLimits(limits); }
  void GetInternalMaxLimits(int arc, QelCrvLimits& limits) const override {
    _data.Get().GetInternalMaxLimits(arc, limits);
  }
  void SetLimits(const QelCrvLimits& limits) override {
    QelCheckLimits(limits);
    _data.Get().SetLimits(limits);
    this->IsTrimmed(1);
  }
  const QelKnotVector* GetKnotVector() const override { return _data.Get().GetKnotVector(); }
  const QelCrvParamReference* GetParamReference() const override { return _data.Get().GetParamReference(); }
  bool IsClosed() const override { return _data.Get().IsClosed(); }
  unsigned QueryLimitsManagement(QelCrvLimits*) const override { return QelLimitsDecidedElsewhere; }

  // --- Motions
  bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation1D* map) const override {
    return _data.Get().IsInvariant(transformation, map);
  }
  bool IsConfused_Protected(const QelMathTransformation& transformation, const QelCurve* other,
                            QelMathTransformation1D* map) const override {
    return _data.Get().IsConfused(transformation, other, map);
  }
  void Clear() override {
    Curve::Clear();  // also frees the attributes
    _data.Forget();
  }

  // --- Links and queries
  // What the data needs, then what the curve does.
  void ListLinks(const QelKvoLinkList& list) const override {
    _data.ListLinks(list);
    Curve::ListLinks(list);
  }
  void PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits,
                      QelKvoQueryManager& manager) override {
    if (manager.QueryKind != QelKvoCutLimits) Curve::PropagateQuery(from, limits, manager);
  }

  // --- Record
  int _IsStreamable(int version, unsigned char& exact) const override {
    return _data.Get()._IsStreamable(version, exact);
  }
  void CheckLoaded() const override {
    Curve::CheckLoaded();
    _data.Get();
  }

 protected:
  QelForeignDataLink<Data> _data{this};
};
