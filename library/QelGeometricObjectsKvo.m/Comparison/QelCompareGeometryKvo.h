/*
 * Holds the two geometries, the context and the result of a comparison. Geometries and context are
 * plain pointers that this class doesn't delete, so they must outlive their use here. The order is
 * to set the geometries, call Run and then read the result; the setters don't clear an earlier
 * one.
 */
#pragma once

#include "platform/objects/QelCompareGeometry.h"

// The library's comparison of two geometries. The services object makes it for QelCompareGeometry.
class QEL_EXPORT QelCompareGeometryKvo final : public QelCompareGeometry {
 public:
  // A null context is accepted: calls that need one report it, and Run ends in an error.
  explicit QelCompareGeometryKvo(QelCompareContext* context) : _context(context) {}

  const QelGeometry* GetFirstGeometry() const override { return _first; }
  const QelGeometry* GetSecondGeometry() const override { return _second; }
  bool GetCheckCurrentLimits() const override;
  bool GetCheckCircleMaxLimits() const override;
  bool GetCheckExtrapolatedSurfaces() const override;
  bool GetCheckMaximumLimits() const override;
  // Points into this object, so the next Run overwrites what the caller sees through it.
  const QelCompareResult* GetResult() const override { return &_result; }
  QelCompareGeometryOutcome GetOutcome() const override {
    // The cast requires both sets of outcome values to use the same numbers.
    return static_cast<QelCompareGeometryOutcome>(_result.Outcome);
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

  // Neither the result nor the geometries are touched; the new context counts from the next call
  // on.
  void SetCompareContext(QelCompareContext* context) override { _context = context; }
  void SetFirstGeometry(const QelGeometry* first) override { _first = first; }
  void SetSecondGeometry(const QelGeometry* second) override { _second = second; }
  void SetGeometries(const QelGeometry* first, const QelGeometry* second) override {
    _first = first;
    _second = second;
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
  const QelGeometry* _first = nullptr;
  const QelGeometry* _second = nullptr;
  // Until the first Run it holds the default values of QelCompareResult.
  QelCompareResult _result;
  // Has no default here because the constructor sets it.
  QelCompareContext* _context;
};
