/*
 * Declares the interface through which two geometries are compared. Everything but the creation
 * and the destructor is pure virtual, so callers depend on no concrete comparer. The methods for
 * switches, cache, checksum and same pairs match those of QelCompareContext, which keeps such data
 * itself.
 */
#pragma once

#include <cstdint>

#include "platform/framework/QelLists.h"
#include "platform/framework/QelString.h"
#include "platform/objects/QelCompareResult.h"

class QelCompareContext;
class QelGeometry;

// Compares two geometries: give it the two, run it, read the outcome. It owns neither them nor the context.
class QEL_EXPORT QelCompareGeometry {
 public:
  // A new one, which the caller deletes; null before the library is started.
  static QelCompareGeometry* CreateCompareGeometry(QelCompareContext* context);
  // Virtual, because callers delete a concrete comparer through this base.
  virtual ~QelCompareGeometry();

  virtual const QelGeometry* GetFirstGeometry() const = 0;
  virtual const QelGeometry* GetSecondGeometry() const = 0;
  virtual bool GetCheckCurrentLimits() const = 0;
  virtual bool GetCheckCircleMaxLimits() const = 0;
  virtual bool GetCheckExtrapolatedSurfaces() const = 0;
  virtual bool GetCheckMaximumLimits() const = 0;
  virtual const QelCompareResult* GetResult() const = 0;
  virtual QelCompareGeometryOutcome GetOutcome() const = 0;
  virtual QelCompareContext* GetCompareContext() const = 0;
  virtual int GetNumCacheElements() const = 0;
  virtual bool GetCacheElement(int index, const QelGeometry*& first, const QelGeometry*& second,
                               QelCompareResult& result) const = 0;
  virtual int GetNumCheckSumValues() const = 0;
  virtual bool ComputeCheckSumValues(QelRawCollint& values) const = 0;
  virtual void SetStoreSameComparedGeometries(unsigned char on) = 0;
  virtual bool GetStoreSameComparedGeometries() const = 0;
  virtual int GetNumSameComparedGeometries() const = 0;
  virtual bool GetSameComparedGeometries(int index, const QelGeometry*& first,
                                         const QelGeometry*& second) const = 0;
  virtual void ClearSameComparedGeometries() = 0;

  // Since nothing is owned, the caller keeps the context and both geometries alive for as long as
  // the comparer works with them.
  virtual void SetCompareContext(QelCompareContext* context) = 0;
  virtual void SetFirstGeometry(const QelGeometry* first) = 0;
  virtual void SetSecondGeometry(const QelGeometry* second) = 0;
  virtual void SetGeometries(const QelGeometry* first, const QelGeometry* second) = 0;
  // The switches come as unsigned char, and QelCompareContext takes each value other than 0 as on.
  virtual void SetCheckCurrentLimits(unsigned char on) = 0;
  virtual void SetCheckCircleMaxLimits(unsigned char on) = 0;
  virtual void SetCheckExtrapolatedSurfaces(unsigned char on) = 0;
  virtual void SetCheckMaximumLimits(unsigned char on) = 0;

  // Gives no answer itself: GetOutcome has it, and besides same, different, smaller and larger it
  // can be not comparable or an error.
  virtual void Run() = 0;
  // Always true; the arguments stay as they are.
  virtual bool CheckDataSizes(bool& isInClassTable, QelString& name, std::uint64_t& recorded,
                              std::uint64_t& built) const = 0;
};
