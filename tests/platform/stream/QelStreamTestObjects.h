#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometry.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoAttrId.h"
#include "platform/objects/QelKvoClass.h"
#include "platform/objects/QelKvoStreamAttribute.h"
#include "platform/objects/QelOwnedKvo.h"
#include "platform/objects/QelRootContainerKvo.h"
#include "platform/objects/QelRootSharedDataKvo.h"
#include "platform/stream/QelKvoStream.h"
#include "platform/stream/QelKvoStreamKvoImpl.h"

// Small objects that can be saved. Their persistent types and type codes are numbers that no class of the
// library has: nothing takes them for a point or a curve.

class QelStreamThing : public QelInterface<QelStreamThing, QelGeometry> {
 public:
  static constexpr const char* kName = "QelStreamThing";
  using QelInterface::QelInterface;
};

// Counts the objects that live: what a failed load leaves behind shows here.
class QelStreamThingKvo : public QelOwnedKvo {
 public:
  explicit QelStreamThingKvo(QelKvoContainer* container) : QelOwnedKvo(container) { ++alive; }
  ~QelStreamThingKvo() override { --alive; }
  int _IsStreamable(int, unsigned char&) const override { return 1; }
  void GetBoundingBox(QelMathBox& box) const override { box.SetEmpty(); }
  void CompareGeometry(const QelGeometryKvo*, QelCompareContext&, QelCompareResult&) const override {}

  static inline int alive = 0;
};

template <int kType>
class QelStreamPointKvo final
    : public QelKvoClass<QelStreamPointKvo<kType>, QelStreamThingKvo, QelStreamThing> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelStreamPointKvo", kType};
  static constexpr QelGeometricType TypeCode = 0xE310004;
  using QelKvoClass<QelStreamPointKvo, QelStreamThingKvo, QelStreamThing>::QelKvoClass;

  void Stream(QelKvoStream& stream) const override {
    QelKvoStreamImpl* const out = stream.GetImpl();
    out->WriteLinkedObjectsCount(this, 0, 0);
    out->WritePoint(point, "Point");
  }
  void UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) override {
    stream.GetImpl()->ReadPoint(point, "Point");
  }

  QelMathPoint point;
};

// Needs other objects: the first one must be a point. Keeps values, and from version 1007 on a scale.
class QelStreamUserBaseKvo : public QelStreamThingKvo {
 public:
  using QelStreamThingKvo::QelStreamThingKvo;

  void Need(QelIKvoObject* object) {
    SubscribeTo(object, nullptr);
    needed.push_back(object);
  }
  void Protect(QelIKvoObject* object) {
    SubscribeTo(object, nullptr, QelKvoTrimSubscription);
    late.push_back(object);
  }
  void Clear() override;
  void Stream(QelKvoStream& stream) const override;
  void UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) override;
  void GetLateStreamLinks(QelListPtrQelIKvoObject& links) const override;
  void SetLateStreamLinks(QelListPtrQelIKvoObject& links) override;

  std::vector<QelIKvoObject*> needed, late;
  std::vector<double> values;
  double scale = 1.0;
  int corrections = 0;  // how often the correction ran
};

template <int kType>
class QelStreamUserKvo final
    : public QelKvoClass<QelStreamUserKvo<kType>, QelStreamUserBaseKvo, QelStreamThing> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelStreamUserKvo", kType};
  static constexpr QelGeometricType TypeCode = 0xD310004;
  using QelKvoClass<QelStreamUserKvo, QelStreamUserBaseKvo, QelStreamThing>::QelKvoClass;
};

using QelTestPointKvo = QelStreamPointKvo<9010>;
using QelTestUserKvo = QelStreamUserKvo<9001>;   // corrected in streams of version 1000
using QelTestNewerKvo = QelStreamUserKvo<9012>;  // exists from version 1012 on
// Stand for the library's types that the engine treats in its own way, where the library isn't there or
// doesn't have them.
using QelTestCartesianPointKvo = QelStreamPointKvo<10>;
using QelTestMacroPointKvo = QelStreamUserKvo<13>;
using QelTestContactCurveKvo = QelStreamUserKvo<194>;

void QelDeclareStreamTestTypes();
void QelDeclareStreamStandIns();

// Holds a text and one link.
class QelStreamTestAttribute final : public QelKvoStreamAttribute {
 public:
  explicit QelStreamTestAttribute(const QelKvoAttrId& id) : _id(id) {}
  // Known to the reader, needed by other records, not known to the reader.
  static const QelKvoAttrId& GetKnownId();
  static const QelKvoAttrId& GetNeededId();
  static const QelKvoAttrId& GetForeignId();

  const QelKvoAttrId* GetAttrId() const override { return &_id; }
  bool IsNeededByRecords() const override { return &_id == &GetNeededId(); }
  int _IsStreamable(int, unsigned char&) const override { return 1; }
  void Stream(QelKvoStream& stream) const override;
  void UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) override;

  std::string text;
  QelIKvoObject* link = nullptr;

 private:
  const QelKvoAttrId& _id;
};

// A factory for such objects.
class QelStreamTestModel {
 public:
  explicit QelStreamTestModel(QelKvoMode mode = QelKvoOrdinary) : factory(mode) {
    factory.InitRootContainer();
  }

  template <class Impl>
  Impl& Create() {
    return *static_cast<Impl*>(factory.Create<Impl>([](Impl&) {})->GetImplKvo());
  }
  QelTestPointKvo& CreatePoint(double x, double y, double z) {
    auto& object = Create<QelTestPointKvo>();
    object.point = QelMathPoint(x, y, z);
    return object;
  }
  template <class Impl = QelTestUserKvo>
  Impl& CreateUser(const std::vector<QelKvoObject*>& needed, std::vector<double> values = {}) {
    auto& object = Create<Impl>();
    for (const QelKvoObject* const other : needed) object.Need(other->GetInterface());
    object.values = std::move(values);
    return object;
  }

  QelRootContainerKvo& Container() { return *factory.GetRootContainer(); }
  // What makes the library's objects, once it has been started.
  QelGeoFactory& GetFactory() { return *static_cast<QelGeoFactory*>(Container().GetInterface()); }
  QelRootSharedDataKvo* Data() { return Container().GetSharedData(); }
  // The image of the whole model.
  std::vector<unsigned char> Save(int version = 999);
  void Load(const std::vector<unsigned char>& image);
  template <class Impl>
  Impl& Find(unsigned tag) {
    return *static_cast<Impl*>(Container().FindObjectFromTag(tag)->GetImplKvo());
  }

  QelGeoFactoryProtected factory;
};

std::vector<unsigned char> QelBytesOf(const QelKvoStream& stream);
