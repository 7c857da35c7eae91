#pragma once

#include <memory>

#include "platform/framework/QelLists.h"
#include "platform/objects/QelCompareResult.h"

class QelGeometry;
class QelSoftwareConfiguration;

// What to compare, with which absolute tolerance, and what was compared already. Belongs to one thread.
class QEL_EXPORT QelCompareContext {
 public:
  // Without a configuration (null) the process's own holds.
  QelCompareContext(QelSoftwareConfiguration* configuration, double tolerance);
  ~QelCompareContext();
  QelCompareContext(const QelCompareContext&) = delete;
  QelCompareContext& operator=(const QelCompareContext&) = delete;

  double GetTolerance() const;  // 0: exact comparison
  QelSoftwareConfiguration* GetSoftwareConfiguration() const;

  // The switches are off at first. What each one adds to the comparison:
  // - current limits: the part of each curve and surface that is in use;
  // - circle's maximum limits: where the turn of a circle, ellipse or cylinder begins;
  // - maximum limits: how far each curve and surface can be extended;
  // - extrapolated surfaces: maximum limits that only reach farther don't make a difference, but the outcome
  //   QelCompareSmaller or QelCompareLarger; current limits do so for generic fillets alone;
  // - store: the pairs that are the same are kept for GetSameComparedGeometries.
  bool GetCheckCurrentLimits() const;
  bool GetCheckCircleMaxLimits() const;
  bool GetCheckExtrapolatedSurfaces() const;
  bool GetCheckMaximumLimits() const;
  bool GetStoreSameComparedGeometries() const;
  // What the setters change also makes the former results useless: they empty the cache.
  void SetCheckCurrentLimits(unsigned char on);
  void SetCheckCircleMaxLimits(unsigned char on);
  void SetCheckExtrapolatedSurfaces(unsigned char on);
  void SetCheckMaximumLimits(unsigned char on);
  void SetStoreSameComparedGeometries(unsigned char on);

  // On a hit only the outcome is written. No hit: a pair that changed since, that was found different with
  // fewer allowances, or whose comparison ended before it found anything.
  bool GetComparison(const QelGeometry* const& first, const QelGeometry* const& second,
                     QelCompareResult& result);
  void StoreComparison(const QelGeometry* first, const QelGeometry* second, const QelCompareResult& result);

  // Indices run from 0; outside the answer is false.
  int GetNumCacheElements() const;
  bool GetCacheElement(int index, const QelGeometry*& first, const QelGeometry*& second,
                       QelCompareResult& result) const;
  int GetNumSameComparedGeometries() const;
  bool GetSameComparedGeometries(int index, const QelGeometry*& first, const QelGeometry*& second) const;
  void ClearSameComparedGeometries();

  // Number of pairs, numbers with outcome 1 to 6, and a hash of what was compared in which order.
  int GetNumCheckSumValues() const { return 8; }
  bool ComputeCheckSumValues(QelRawCollint& values) const;

 private:
  struct Data;
  std::unique_ptr<Data> _data;
};
