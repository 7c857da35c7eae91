/*
 * Gives the tests an object whose dependencies are plain data: LinkTo and Unlink change the
 * container's subscriptions and the links vector together, and the listing, cloning and moving
 * methods walk that vector. The two must stay in step, since each later subscription change names
 * its old target and kind from the vector. QelTestFactory creates such objects in a container and
 * routes reports into its own counters while it lives.
 */
#pragma once

#include <string>
#include <vector>

#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometry.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoClass.h"
#include "platform/objects/QelOwnedKvo.h"
#include "platform/objects/QelRootSharedDataKvo.h"
#include "platform/objects/QelTransfoManager.h"

// A geometric object that knows nothing but the objects it depends on.
class QelTestObject : public QelInterface<QelTestObject, QelGeometry> {
 public:
  static constexpr const char* kName = "QelTestObject";
  using QelInterface::QelInterface;
};

class QelTestObjectKvo : public QelKvoClass<QelTestObjectKvo, QelOwnedKvo, QelTestObject> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelTestObjectKvo", 100};
  static constexpr QelGeometricType TypeCode = 0x3500003;
  // The constructor and destructor keep the static count balanced, so a test can see that a failed
  // creation left no object behind.
  explicit QelTestObjectKvo(QelKvoContainer* container = nullptr) : QelKvoClass(container) { ++alive; }
  ~QelTestObjectKvo() override { --alive; }

  // Nothing filters duplicates: linking twice to one target subscribes twice and stores two
  // entries, and each needs its own Unlink.
  void LinkTo(QelIKvoObject* target, int kind = QelKvoSubscription) {
    SubscribeTo(target, nullptr, kind);
    links.push_back({target, kind});
  }
  // The index must be below links.size(). The subscription goes first, because it reads the entry
  // that is then erased, and later entries move down by one.
  void Unlink(std::size_t i) {
    SubscribeTo(nullptr, links[i].target, links[i].kind);
    links.erase(links.begin() + static_cast<std::ptrdiff_t>(i));
  }

  // Unlinks from the front until nothing is left. With isForgetful set, the loop ends before its
  // first step and every link stays.
  void Clear() override {
    while (!links.empty() && !isForgetful) Unlink(0);
  }
  void DropCaches() override { ++drops; }
  bool IsLocked(int* count) const override {
    if (count) *count = locks;
    return locks > 0;
  }
  // A target linked twice is listed twice. The optional kinds list gets one 0 per link, whatever
  // kind the link was made with.
  void GetLinksKvo(QelListPtrQelIKvoObject& list, QelKvoLinkType, QelRawCollint* kinds,
                   QelListValQelString*) const override {
    for (const Link& link : links) {
      list.Append(link.target);
      if (kinds) kinds->Append(0);
    }
  }
  // Cycles of links can't be copied: the manager reports them, and the copy goes without.
  QelIKvoObject* Clone(QelCloneManager& manager) const override {
    QelIKvoObject* const copy = CreateOfSameType(manager.GetFactory());
    if (!copy) return nullptr;
    // The cast relies on CreateOfSameType giving this very class. Only the position and links are
    // carried over, while drops, locks and isForgetful start with their defaults.
    auto& object = static_cast<QelTestObjectKvo&>(*copy->GetImplKvo());
    object.position = position;
    for (const Link& link : links) {
      QelIKvoObject* const image = manager.ReadImage(link.target);
      if (image) object.LinkTo(image, link.kind);
    }
    return copy;
  }
  // Without a matrix the position stays, but the links are still redirected to the images that the
  // manager knows.
  void Move3D(QelTransfoManager& manager) override {
    if (manager.GetMathTransformation()) position = *manager.GetMathTransformation() * position;
    for (Link& link : links) {
      QelIKvoObject* const image = manager.ReadImage(link.target);
      if (!image || image == link.target) continue;
      // The old target must still be in the link here, because the subscription is exchanged from
      // it to the image. Only then is the entry overwritten.
      SubscribeTo(image, link.target, link.kind);
      link.target = image;
    }
  }
  // The cleaner test registers a rule under this number, and while it is registered, creating such
  // an object throws.
  int GetCleanerRule() const override { return 611; }
  int _IsStreamable(int, unsigned char&) const override { return 0; }
  void Stream(QelKvoStream&) const override {}
  void UnStream(QelListPtrQelIKvoObject&, QelKvoStream&) override {}
  void GetBoundingBox(QelMathBox& box) const override { box.SetEmpty(); }
  void CompareGeometry(const QelGeometryKvo*, QelCompareContext&, QelCompareResult&) const override {}

  // The pointer doesn't own its target. The kind is kept because unsubscribing needs the same one.
  struct Link {
    QelIKvoObject* target;
    int kind;
  };
  std::vector<Link> links;
  QelMathPoint position;
  int drops = 0;  // how often it was told to forget what it computed
  int locks = 0;
  bool isForgetful = false;  // its Clear leaves the links to the container
  static inline int alive = 0;
};

// The cast is unchecked: the interface must not be null and must belong to a QelTestObjectKvo or a
// class derived from it.
inline QelTestObjectKvo* ImplOf(QelIKvoObject* itf) {
  return static_cast<QelTestObjectKvo*>(itf->GetImplKvo());
}

// A factory with its container, which is closed at the end. It counts the reports.
class QelTestFactory {
 public:
  // The handler gets this object's address as its context, so the factory must not change its
  // place while it is registered.
  explicit QelTestFactory(QelKvoMode mode = QelKvoOrdinary) : protectedFactory(mode) {
    QelSetReportHandler(
        [](const QelReport& report, void* context) {
          ++static_cast<QelTestFactory*>(context)->reports;
          static_cast<QelTestFactory*>(context)->lastReport = report;
        },
        this);
  }
  // This body runs before the members are destroyed, so a report made while the container closes
  // can't write into counters that are already gone.
  ~QelTestFactory() { QelSetReportHandler(nullptr, nullptr); }

  QelTestObjectKvo* Create(const std::vector<QelTestObjectKvo*>& needed = {}) {
    return ImplOf(protectedFactory.Create<QelTestObjectKvo>([&](QelTestObjectKvo& object) {
      for (const QelTestObjectKvo* target : needed) object.LinkTo(target->GetInterface());
    }));
  }
  QelRootContainerKvo& Container() { return *protectedFactory.GetRootContainer(); }

  QelGeoFactoryProtected protectedFactory;
  int reports = 0;
  QelReport lastReport{};
};
