#pragma once

#include <vector>

#include "library/PointKvo.m/Points/QelPointKvo.h"
#include "platform/interfaces/QelMacroPoint.h"
#include "platform/objects/QelKvoClass.h"

// A vertex: one point that stands for several at the same place, its components. It subscribes to them, and
// answers for its location with the best of them. Components can be macro points, but never in a circle.
class QEL_EXPORT QelMacroPointKvo final : public QelKvoClass<QelMacroPointKvo, QelPointKvo, QelMacroPoint> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelMacroPointKvo", 13};
  using QelKvoClass::QelKvoClass;

  // --- Components
  // Answers the point, also when it is there already; null, with a report, when it's refused. A macro point
  // brings its components along: all of them into an empty macro point, else those on curves and surfaces.
  QelPoint* Append(QelPoint* point);
  void Remove(QelPoint* point);
  // With the components of components, if that is asked for.
  bool Contains(const QelPoint* point, bool isRecursive = false) const;
  // The component after the given one; the first after null. With a support: the next one that lies on it.
  QelPoint* Next(const QelPoint* previous) const;
  QelPoint* Next(const QelPoint* previous, const QelGeometry* support) const;
  // The first cartesian point; without one the first component. Null when there is none.
  QelPoint* GetBestPoint() const;

  // --- Location. An empty macro point has none: input error QelErrorHoldsNothing.
  bool GetMathPoint(QelMathPoint& point) const override;
  void GetBoundingBox(QelMathBox& box) const override;

  void ListLinks(const QelKvoLinkList& list) const override;
  void Clear() override;
  std::size_t GetDynamicMemoryBytes() const override;

  // --- Copies and motions
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  void Move3D(QelTransfoManager& manager) override;

  // --- Queries, comparison, check and dump
  void GetAllGeometricRep(QelListPtrQelPoint& list, QelHashTabQelIKvoUnknown* seen) const override;
  void PropagateQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) override;
  void CompareGeometry(const QelGeometryKvo* other, QelCompareContext& context,
                       QelCompareResult& result) const override;
  void CheckUp(QelTwx_CHECKUP* report) override;
  // Runs the cleaner's rule for macro points, while the debug switch "Kvo_CHECK_Hjq_1_SERVICES" asks for it.
  static void CleanerCheck(QelIKvoObject* point);
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  int GetStreamPreferedRank() const override { return 9; }
  bool IsSmallerThan255BytesOnDisk() const override { return _points.size() < 16; }
  void Exchange(QelKvoStreamImpl& record) override;

 private:
  using Points = std::vector<QelPoint*>;

  // Takes these components in place of the present ones. A point that comes twice is kept once.
  void ReplaceAll(const Points& points);
  // What the point brings along, and itself.
  void ListAppended(QelPoint* point, Points& appended) const;
  void ComponentsHaveChanged(const char* operation);
  // This macro point and those inside it, each once.
  std::vector<const QelMacroPointKvo*> ListNested() const;
  bool IsInside(const QelPoint* point) const;

  Points _points;
  // Room for components, as former versions kept it; old comparisons look at it.
  std::size_t _capacity = kLeastCapacity;
  static constexpr std::size_t kLeastCapacity = 4;
};
