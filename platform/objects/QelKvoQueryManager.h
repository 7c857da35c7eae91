#pragma once

#include <memory>

#include "platform/framework/QelLists.h"

class QelCrvLimits;
class QelCrvParam;
class QelCurve;
class QelIKvoObject;
class QelIKvoUnknown;
class QelMathPoint;
class QelPoint;
class QelSoftwareConfiguration;
class QelSurface;
class QelSurLimits;

enum QelKvoQueryKind : int { QelKvoCollectLimits = 1, QelKvoCutLimits = 2 };

// Finds which part of each curve and surface is in use, then lets the objects cut back to it. Objects pass a
// query on to what they stand on, as long as it brings something new there; so a query always ends.
class QEL_EXPORT QelKvoQueryManager {
 public:
  explicit QelKvoQueryManager(QelSoftwareConfiguration* configuration = nullptr);
  ~QelKvoQueryManager();
  QelKvoQueryManager(const QelKvoQueryManager&) = delete;
  QelKvoQueryManager& operator=(const QelKvoQueryManager&) = delete;

  int QueryKind = QelKvoCollectLimits;
  bool Forced = false;  // cuts even what has no extension; classes that can't cut return silently

  // What is in use so far; false when nothing is.
  bool GetRecordedCurveLimits(const QelCurve* curve, QelCrvLimits& limits) const;
  bool GetRecordedSurfaceLimits(const QelSurface* surface, QelSurLimits& limits) const;

  // Widens what is recorded for the target. True when it grew: the query has to go on there.
  bool MustPropagateToCurve(QelIKvoUnknown* source, const QelCrvLimits& limits, QelCurve* target);
  bool MustPropagateToSurface(QelIKvoUnknown* source, const QelSurLimits& limits, QelSurface* target);
  // True the first time. For points and laws.
  bool MustPropagateToPoint(QelIKvoUnknown* source, QelIKvoObject* target);
  // The target counts as used up to its maximum limits, and passes that on.
  void PropagateWithoutLimits(QelIKvoUnknown* source, QelIKvoObject* target);
  // The object can't follow the query: it keeps all its limits, and all that it stands on is in use. The kind
  // is QelKvoAskLimits.
  void AddLimitsRequest(int kind, const QelIKvoObject* object);
  bool HasLimitsRequest(const QelIKvoObject* object) const;

  void ProjectPointOnCurve(const QelMathPoint& point, const QelCurve* curve, const QelCrvLimits& limits,
                           double tolerance, int& status, QelCrvParam& param, double& distance);
  QelSoftwareConfiguration* GetSoftwareConfiguration() const;

  // Collects from the given objects, then cuts everything that was reached and can follow. The given objects
  // themselves keep their current limits. Others that these don't need can jump, vertices too: give all that
  // must stay.
  void Run(const QelListPtrQelIKvoObject& objects);

 private:
  struct Records;
  void CollectRequests();
  void KeepWhole(const QelIKvoObject* object);

  std::unique_ptr<Records> _records;
};
