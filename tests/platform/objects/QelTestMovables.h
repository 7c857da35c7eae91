/*
 * Provides a line, points on it and a law that scales with it, as a small graph on which tests can
 * try copying, moving, comparing and limit queries. Copying asks the manager for the images of the
 * linked objects and connects the copy to them. Moving does the same in place, then changes the
 * data and, if the parameters of the line changed, records the map from old to new with the
 * manager. A point on the line reads that map to correct its own parameter. Links change together
 * with their subscriptions, and a line can be told to fail at set stages.
 */
#pragma once

#include <string>
#include <vector>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/interfaces/QelPoint.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCrvParamRefMonoArc.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelKvoAttrReframeDesignLimits.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelTransfoManager.h"
#include "tests/platform/objects/QelTestGeometry.h"
#include "tests/platform/objects/QelTestObject.h"

// Small geometry that can be copied and moved, and that stands on other geometry.

class QelTestLine : public QelInterface<QelTestLine, QelCurve> {
 public:
  static constexpr const char* kName = "QelTestLine";
  using QelInterface::QelInterface;
};
class QelTestPoint : public QelInterface<QelTestPoint, QelPoint> {
 public:
  static constexpr const char* kName = "QelTestPoint";
  using QelInterface::QelInterface;
};
class QelTestLaw : public QelInterface<QelTestLaw, QelLaw> {
 public:
  static constexpr const char* kName = "QelTestLaw";
  using QelInterface::QelInterface;
};

template <class Impl, class I>
Impl* ImplAs(I* itf) {
  // Null stays null, but the type is not checked, so the caller must know which implementation
  // stands behind the interface.
  return itf ? static_cast<Impl*>(itf->GetImplKvo()) : nullptr;
}

// A value that its users scale.
class QelTestLawKvo : public QelKvoClass<QelTestLawKvo, QelKvoObject, QelTestLaw> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelTestLawKvo", 390};
  static constexpr QelGeometricType TypeCode = 0x1F000002;
  using QelKvoClass::QelKvoClass;

  QelIKvoObject* Clone(QelCloneManager& manager) const override {
    QelIKvoObject* const copy = CreateOfSameType(manager.GetFactory());
    // The new object starts with a value of 1, so the value has to be carried over.
    ImplAs<QelTestLawKvo>(copy)->value = value;
    return copy;
  }
  int _IsStreamable(int, unsigned char&) const override { return 0; }
  void Stream(QelKvoStream&) const override {}
  void UnStream(QelListPtrQelIKvoObject&, QelKvoStream&) override {}

  double value = 1;
};

// What a test asks of an object that is copied or moved.
enum class QelTestFailure { None, ThrowsWhenCopied, HasNoCopy, ThrowsWhenMoved };

// The line origin + unit * t * direction. It always runs towards growing x, so some motions reverse its
// parameters. It can be a copy at a distance: then it is evaluated through the line that it holds, lies on a
// support, scales a law, and keeps points of its own, which lie on it.
class QelTestLineKvo : public QelKvoClass<QelTestLineKvo, TestGeometryKvo, QelTestLine>,
                       public QelCurveSource {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelTestLineKvo", 190};
  static constexpr QelGeometricType TypeCode = 0x3F00003;
  using QelKvoClass::QelKvoClass;

  // The length of a parameter step is kept in unit, so that direction can keep its length under a
  // scaling motion.
  QelMathPoint GetPoint(double t) const { return origin + (unit * t) * direction; }
  // The subscription changes before the field does, because it needs the old target as well as the
  // new one. Passing null as next lets go of the link.
  void Stand(QelIKvoObject*& field, QelIKvoObject* next) {
    SubscribeTo(next, field);
    field = next;
  }
  // Own points are held by another kind of subscription than the links, and Clear has to name the
  // same kind to end it.
  void Keep(QelIKvoObject* point) {
    SubscribeTo(point, nullptr, QelKvoTrimSubscription);
    ownPoints.push_back(point);
  }

  // Ends the subscriptions while the fields still name their targets, and only then lets the base
  // class clear.
  void Clear() override {
    for (QelIKvoObject** const link : {&held, &support, &law}) Stand(*link, nullptr);
    for (QelIKvoObject* const point : ownPoints) SubscribeTo(nullptr, point, QelKvoTrimSubscription);
    ownPoints.clear();
    QelKvoClass::Clear();
  }
  void GetLinksKvo(QelListPtrQelIKvoObject& links, QelKvoLinkType, QelRawCollint* kinds,
                   QelListValQelString*) const override {
    // Entries can be null, and kinds runs parallel to links. The own points are not listed, so
    // Clone, Move3D and PropagateQuery each have to see to them.
    links = {held, support, law};
    if (kinds) *kinds = {2, 0, 0};
  }

  QelIKvoObject* Clone(QelCloneManager& manager) const override;
  void Move3D(QelTransfoManager& manager) override;
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override;
  bool IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const override;
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double& oldInfinite,
                                                     const QelCloneManager* manager) override;

  unsigned GetLimitsManagement() const override { return management; }
  // Only registers the request; low and high change later, when PropagateQuery gets a forced query
  // for cut limits.
  void DoLimitsRequest(QelKvoLimitsRequest, QelKvoQueryManager& manager) override {
    manager.AddLimitsRequest(1, GetInterface());
  }
  void StartQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) override {
    PropagateQuery(from, QelCrvLimits(low, high, &reference), manager);
  }
  void PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits, QelKvoQueryManager& manager) override;

  QelCurveSource* AsCurve() override { return this; }
  // Uses the line's own origin, unit and direction, whether or not held is set, and writes nothing
  // but the point.
  void Eval(const QelCrvParam& param, const QelCrvEvalCommand&, QelMathPoint* point, QelMathVector*,
            QelMathVector*, QelMathVector*) const override {
    if (point) *point = GetPoint(param.GetParam());
  }
  void GetLimits(QelCrvLimits& limits) const override { limits = QelCrvLimits(low, high, &reference); }
  // This range is fixed: moving or reframing the line changes low and high but not these bounds.
  void GetMaxLimits(QelCrvLimits& limits) const override { limits = QelCrvLimits(-100, 100, &reference); }
  void GetInternalMaxLimits(int, QelCrvLimits& limits) const override { GetMaxLimits(limits); }
  int GetNumberOfComponent() const override { return 1; }
  bool IsClosed() const override { return false; }
  const QelCrvParamReference* GetParamReference() const override { return &reference; }
  void Lock(const void*) override {}
  void Unlock(const void*) override {}
  void GetEquation(int, const QelMathFunctionX*&, const QelMathFunctionX*&,
                   const QelMathFunctionX*&) const override {}

  QelMathPoint origin;
  QelMathVector direction{1, 0, 0};
  double unit = 1, low = 0, high = 10;
  // To be changed through Stand only, so that each pointer has its matching subscription.
  QelIKvoObject *held = nullptr, *support = nullptr, *law = nullptr;
  std::vector<QelIKvoObject*> ownPoints;
  QelTestFailure failure = QelTestFailure::None;
  unsigned management = 0;
  QelCrvParamRefMonoArc reference;

 private:
  // Serves both for the failures that a test orders and for motions that are not similitudes.
  static void FailIf(bool fails) {
    if (fails) QelGeometricObjectsInternalError(0x20008).SetParameters(1, "Test").Throw("Test", __LINE__);
  }
  // Lines that share a law scale it once.
  static void ScaleLaw(QelIKvoObject* shared, double ratio, QelTransfoManager& manager) {
    // Existing variants mean that another line has already scaled this law. With value 2, ratio 3
    // and two lines on the law, the first makes it 6 and the second leaves it at 6.
    if (!shared || manager.IsInvariant(shared) || !manager.GetVariants(shared).empty()) return;
    // The law is entered as its own variant, which is the mark that the test above looks for.
    manager.GetVariants(shared).push_back({{ratio, 1, 0}, shared});
    ImplAs<QelTestLawKvo>(shared)->value *= ratio;
  }
  void MoveData(const QelMathTransformation& motion, double ratio, QelMathTransformation1D& map);
};

// The point of a line at the parameter t.
class QelTestPointKvo : public QelKvoClass<QelTestPointKvo, TestGeometryKvo, QelTestPoint> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelTestPointKvo", 290};
  static constexpr QelGeometricType TypeCode = 0x4F00003;
  using QelKvoClass::QelKvoClass;

  // Needs a line: with a null link the reference would have nothing to refer to.
  QelTestLineKvo& Line() const { return *ImplAs<QelTestLineKvo>(line); }
  QelMathPoint GetPoint() const { return Line().GetPoint(t); }
  void SetLine(QelCurve* next) {
    // Comes before the assignment, while the field still holds the old line.
    SubscribeTo(next, line);
    line = next;
  }

  void Clear() override {
    SetLine(nullptr);
    QelKvoClass::Clear();
  }
  void GetLinksKvo(QelListPtrQelIKvoObject& links, QelKvoLinkType, QelRawCollint* kinds,
                   QelListValQelString*) const override {
    links = {line};
    if (kinds) *kinds = {0};
  }
  QelIKvoObject* Clone(QelCloneManager& manager) const override {
    // A point cannot do without its line, so if the line has no image the point has no copy
    // either, and nothing is created.
    QelIKvoObject* const image = manager.ReadImage(line);
    QelIKvoObject* const copy = image ? CreateOfSameType(manager.GetFactory()) : nullptr;
    if (!copy) return nullptr;
    ImplAs<QelTestPointKvo>(copy)->SetLine(static_cast<QelCurve*>(image));
    ImplAs<QelTestPointKvo>(copy)->t = t;
    return copy;
  }
  void Move3D(QelTransfoManager& manager) override {
    QelCurve* image = nullptr;
    const QelMathTransformation1D* map = nullptr;
    // The line may have been replaced, reversed or both. If it was reversed, the map takes t = 3
    // to -3, which is the same place on the new line; without a map t stays.
    manager.ComputeW(line, image, map);
    if (image != line) SetLine(image);
    if (map) t = map->Apply(t);
    IsModified();
  }
  bool IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const override {
    const auto* const point = ImplAs<QelTestPointKvo>(other);
    if ((*manager.GetMathTransformation() * GetPoint()).DistanceTo(point->GetPoint()) > 1e-9) return false;
    // True holds only for the points themselves. The two lines are passed to the manager as a
    // further pair to compare.
    manager.Add(line, point->line);
    return true;
  }
  void StartQuery(QelIKvoUnknown*, QelKvoQueryManager& manager) override {
    // The query covers a range without length, since the point uses the line at t alone.
    const QelCrvLimits limits(t, t, &Line().reference);
    if (manager.MustPropagateToCurve(GetInterface(), limits, line)) {
      Line().PropagateQuery(GetInterface(), limits, manager);
    }
  }

  QelCurve* line = nullptr;
  double t = 0;
};

// --- The line's operations

inline QelIKvoObject* QelTestLineKvo::Clone(QelCloneManager& manager) const {
  // The images are read before the copy is created, so an exception from here leaves no copy
  // begun.
  QelIKvoObject* const images[] = {manager.ReadImage(held), manager.ReadImage(support),
                                   manager.ReadImage(law)};
  QelIKvoObject* const result = CreateOfSameType(manager.GetFactory());
  if (!result) return nullptr;
  auto& copy = *ImplAs<QelTestLineKvo>(result);
  copy.Stand(copy.held, images[0]);
  copy.Stand(copy.support, images[1]);
  copy.Stand(copy.law, images[2]);
  // Thrown when the links are already in place, so whoever cleans up meets a half-made copy with
  // live subscriptions.
  FailIf(failure == QelTestFailure::ThrowsWhenCopied);
  if (failure == QelTestFailure::HasNoCopy) return nullptr;  // and leaves what it has begun
  copy.origin = origin;
  copy.direction = direction;
  copy.unit = unit;
  copy.low = low;
  copy.high = high;
  ReframeDesignRange(&copy, GetInfinite(), manager);
  if (!ownPoints.empty()) {
    QelCloneManager own(manager.GetFactory(), QelDuplicate);
    // Entering the line with its finished copy as a known pair makes the points find the new line
    // when they ask for the image of theirs, instead of copying the line again.
    own.Add(GetInterface(), result);
    for (const QelIKvoObject* point : ownPoints) own.Add(point, nullptr);
    own.Run();
    // Keep subscribes the copy to its points, so that they belong to it as the originals belong to
    // this line.
    for (const QelIKvoObject* point : ownPoints) copy.Keep(own.ReadImage(point));
  }
  return result;
}

inline void QelTestLineKvo::MoveData(const QelMathTransformation& motion, double ratio,
                                     QelMathTransformation1D& map) {
  // The ratio moves from direction into unit: under a scaling by 2, direction (1, 0, 0) stays as
  // it is and unit goes from 1 to 2.
  origin = motion * origin;
  direction = (motion * direction) / ratio;
  unit *= ratio;
  // A direction with x = 0 is left alone, so such a line is not reversed.
  if (direction.GetX() >= 0) return;
  direction = -direction;
  // A range of 0 to 10 becomes -10 to 0. The exchange stores the new high while low still has its
  // old value. As the origin stays, the point once at t is now at -t.
  low = -std::exchange(high, -low);
  // The reversal is applied after whatever map the caller passed in.
  map = QelMathTransformation1D(-1, 0) * map;
}

inline void QelTestLineKvo::Move3D(QelTransfoManager& manager) {
  double ratio = 1;
  FailIf(!manager.IsSimilitude(&ratio));
  // Read before this line changes, so an ordered failure below comes when the linked objects have
  // been dealt with but this line has not.
  QelIKvoObject* const images[] = {manager.ReadImage(held), manager.ReadImage(support),
                                   manager.ReadImage(law)};
  FailIf(failure == QelTestFailure::ThrowsWhenMoved);
  Stand(held, images[0]);
  Stand(support, images[1]);
  Stand(law, images[2]);
  // Follows Stand, because it is the image of the law that has to be scaled, not the law that the
  // line stood on before.
  ScaleLaw(law, ratio, manager);
  QelMathTransformation1D map;
  MoveData(*manager.GetMathTransformation(), ratio, map);
  // No entry is made for an identity, so points on the line then find no change of parameter here.
  if (!map.IsIdentity()) manager.SetTransfoW(GetInterface(), map);
  // The own points are not among the links, so the line asks for them itself. It does so after the
  // map is set, since a point needs it to correct its parameter.
  for (const QelIKvoObject* point : ownPoints) manager.ReadImage(point);
  IsModified();
}

inline QelGeometry* QelTestLineKvo::CloneAndMove3D(QelTransfoManager& manager) const {
  // The copy already stands on the images that this manager supplies; what remains is to move its
  // data.
  QelIKvoObject* const result = Clone(manager);
  if (!result) return nullptr;
  auto& copy = *ImplAs<QelTestLineKvo>(result);
  double ratio = 1;
  FailIf(!manager.IsSimilitude(&ratio));
  ScaleLaw(copy.law, ratio, manager);
  QelMathTransformation1D map;
  // Here the parameters grow with the geometry. For ratio 2, unit 1 and range 0 to 10, unit
  // becomes 0.5 and the range 0 to 20; MoveData then brings unit back to 1. The old end at 10 is
  // now at 20, as the map says.
  if (QelIsoSimilitudeFixed(manager)) {
    map = {ratio, 0};
    copy.unit /= ratio;
    copy.low *= ratio;
    copy.high *= ratio;
  }
  copy.MoveData(*manager.GetMathTransformation(), ratio, map);
  // Entered under the original line, because that is the one by which points standing on it look
  // up the change.
  if (!map.IsIdentity()) manager.SetTransfoW(GetInterface(), map);
  return static_cast<QelGeometry*>(result);
}

inline bool QelTestLineKvo::IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const {
  const auto* const line = ImplAs<QelTestLineKvo>(other);
  const QelMathTransformation& motion = *manager.GetMathTransformation();
  // Both lines are linear in t, so if they agree at two different parameters they agree at all of
  // them. Both are evaluated at this line's limits; the limits of the other are not compared.
  for (const double t : {low, high}) {
    if ((motion * GetPoint(t)).DistanceTo(line->GetPoint(t)) > 1e-9) return false;
  }
  // If only one line has the link, the pair goes to the manager with a null in it, and the
  // decision is left there. The law is not compared.
  if (held || line->held) manager.Add(held, line->held);
  if (support || line->support) manager.Add(support, line->support);
  return true;
}

inline QelKvoAttrReframeDesignLimits* QelTestLineKvo::ReframeDesignLimits(const double& oldInfinite,
                                                                          const QelCloneManager*) {
  // If the infinite size grows from 1000 to 1500, the shift is 500 and a high of 10 becomes 510.
  // Low stays, and the returned link carries the map from t to t + 500.
  const double shift = GetInfinite() - oldInfinite;
  high += shift;
  return QelKvoAttrReframeDesignLimits::CreateReframeLink(this, nullptr,
                                                          new QelMathTransformation1D(1, shift));
}

inline void QelTestLineKvo::PropagateQuery(QelIKvoUnknown*, const QelCrvLimits& limits,
                                           QelKvoQueryManager& manager) {
  // A forced query for cut limits takes over the range and stops here: nothing is passed on to the
  // objects below.
  if (manager.QueryKind == QelKvoCutLimits && manager.Forced) return limits.GetExtremities(low, high);
  auto* const own = static_cast<QelTestLine*>(GetInterface());
  // The held line gets the limits unchanged, since both lines are taken to share their parameters.
  // The manager decides first whether it needs the query at all.
  if (auto* const line = static_cast<QelCurve*>(held);
      line && manager.MustPropagateToCurve(own, limits, line)) {
    ImplAs<QelTestLineKvo>(line)->PropagateQuery(own, limits, manager);
  }
  // A range on this line means nothing to a support, a law or an own point, so they are reached
  // without limits.
  if (support) manager.PropagateWithoutLimits(own, support);
  if (law) manager.PropagateWithoutLimits(own, law);
  for (QelIKvoObject* const point : ownPoints) manager.PropagateWithoutLimits(own, point);
}
