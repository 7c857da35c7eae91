#pragma once

#include "platform/objects/QelCompareGeometry.h"

// The library's comparison of two geometries. The services object makes it for QelCompareGeometry.
class QEL_EXPORT QelCompareGeometryKvo final : public QelCompareGeometry {
 public:
  explicit QelCompareGeometryKvo(QelCompareContext* context) : context_(context) {}

  const QelGeometry* GetFirstGeometry() const override { return first_; }
  const QelGeometry* GetSecondGeometry() const override { return second_; }
  bool GetCheckCurrentLimits() const override;
  bool GetCheckCircleMaxLimits() const override;
  bool GetCheckExtrapolatedSurfaces() const override;
  bool GetCheckMaximumLimits() const override;
  const QelCompareResult* GetResult() const override { return &result_; }
  QelCompareGeometryOutcome GetOutcome() const override {
    return static_cast<QelCompareGeometryOutcome>(result_.Outcome);
  }
  QelCompareContext* GetCompareContext() const override;
  int GetNumCacheElements() const override;
  bool GetCacheElement(int index, const QelGeometry*& first, const QelGeometry*& second,
                       QelCompareResult& result) const override;
  int GetNumCheckSumValues() const override;
  bool ComputeCheckSumValues(QelRawCollint& values) const override;
  void SetStoreSameComparedGeometries(unsigned char on) override;
  bool GetStoreSameComparedGeometries() const override;
  int GetNumSameComparedGeometries() const override;
  bool GetSameComparedGeometries(int index, const QelGeometry*& first,
                                 const QelGeometry*& second) const override;
  void ClearSameComparedGeometries() override;

  void SetCompareContext(QelCompareContext* context) override { context_ = context; }
  void SetFirstGeometry(const QelGeometry* first) override { first_ = first; }
  void SetSecondGeometry(const QelGeometry* second) override { second_ = second; }
  void SetGeometries(const QelGeometry* first, const QelGeometry* second) override {
    first_ = first;
    second_ = second;
  }
  void SetCheckCurrentLimits(unsigned char on) override;
  void SetCheckCircleMaxLimits(unsigned char on) override;
  void SetCheckExtrapolatedSurfaces(unsigned char on) override;
  void SetCheckMaximumLimits(unsigned char on) override;

  // Never throws an error of the modeler: it ends in the outcome "error".
  void Run() override;
  // Always true: the sizes are those of this very build.
  bool CheckDataSizes(bool& isInClassTable, QelString& name, std::uint64_t& recorded,
                      std::uint64_t& built) const override;

 private:
  const QelGeometry* first_ = nullptr;
  const QelGeometry* second_ = nullptr;
  QelCompareResult result_;
  QelCompareContext* context_;
};
