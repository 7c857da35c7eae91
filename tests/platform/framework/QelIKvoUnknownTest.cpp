/*
 * A small lamp class shows how an interface and its implementation live and die together. The
 * implementation creates its interface, callers hold that by counted references, and the last
 * Release deletes the implementation. If the implementation goes first, the interface stays as an
 * empty shell until its holders let go. Two further tests cover the dictionary of creators and the
 * ids of interfaces.
 */
#include "platform/framework/QelIKvoUnknown.h"

#include <gtest/gtest.h>

#include "platform/framework/QelFillDictionary.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelInterface.h"

namespace {

// A lamp, its two interfaces and its implementation, which deletes itself when nobody holds the interface.
class Device : public QelInterface<Device, QelIKvoUnknown> {
 public:
  static constexpr const char* kName = "Device";
  using QelInterface::QelInterface;
};

class Lamp : public QelInterface<Lamp, Device> {
 public:
  static constexpr const char* kName = "Lamp";
  using QelInterface::QelInterface;
  int GetPower() const;
};

class LampKvo : public QelBaseUnknown {
 public:
  // The interface starts with one reference, which GetInterface hands out without adding another.
  explicit LampKvo(int power) : _power(power), _itf(Lamp::CreateFor(this)) { ++alive; }
  // Detach must come before the object is gone, or an interface that is still held would point to
  // freed memory.
  ~LampKvo() override {
    --alive;
    _itf->Detach();
  }
  static const QelMetaClass& MetaObject() {
    static const QelMetaClass meta("LampKvo", QelClassKind::Implementation, &QelBaseUnknown::MetaObject());
    return meta;
  }
  const QelMetaClass& GetMetaObject() const override { return MetaObject(); }
  // This object must come from new and must not be used after the call. The destructor then
  // detaches the interface whose last reference was just dropped.
  void OnInterfaceUnused() noexcept override { delete this; }
  Lamp* GetInterface() const { return _itf; }

  const int _power;
  static inline int alive = 0;

 private:
  Lamp* _itf;
};

// Impl throws when the implementation is gone, so there is no null to check here.
int Lamp::GetPower() const { return Impl<LampKvo>()._power; }

}  // namespace

TEST(QelIKvoUnknownTest, KnowsItsInterfacesAndNotItsImplementationClass) {
  Lamp* const lamp = (new LampKvo(60))->GetInterface();
  EXPECT_STREQ(lamp->IsA(), "Lamp");
  EXPECT_STREQ(lamp->GetImpl()->IsA(), "LampKvo");
  EXPECT_TRUE(lamp->IsAKindOf("Device"));
  EXPECT_FALSE(lamp->IsAKindOf("LampKvo"));
  EXPECT_FALSE(lamp->IsAKindOf(nullptr));
  EXPECT_EQ(lamp->GetPower(), 60);

  void* out = nullptr;
  EXPECT_EQ(lamp->QueryInterface(QelIIDFromName("Device"), &out), QelResultDone);
  EXPECT_EQ(out, lamp);
  // The successful query added a reference, which the next line gives back. The failing ones below
  // add none.
  EXPECT_EQ(lamp->GetInterfaceCount(), 2u);
  EXPECT_EQ(lamp->Release(), 1u);
  EXPECT_EQ(lamp->QueryInterface(QelIIDFromName("Fridge"), &out), QelResultNoInterface);
  // A failed query also clears the pointer, which still held the lamp from before.
  EXPECT_EQ(out, nullptr);
  EXPECT_EQ(lamp->QueryInterface(QelIIDFromName("Device"), nullptr), QelResultFailure);
  EXPECT_EQ(lamp->QueryInterface("Fridge"), nullptr);

  EXPECT_EQ(lamp->Release(), 0u);
  EXPECT_EQ(LampKvo::alive, 0);
}

TEST(QelIKvoUnknownTest, OutlivesItsImplementationWhileItIsHeld) {
  auto* const implementation = new LampKvo(40);
  Lamp* const lamp = implementation->GetInterface();
  // This second reference keeps the interface alive, since deleting the implementation takes one
  // away.
  lamp->AddRef();
  delete implementation;
  EXPECT_TRUE(lamp->IsNull());
  EXPECT_EQ(lamp->GetImpl(), nullptr);
  EXPECT_EQ(lamp->QueryInterface("Lamp"), nullptr);
  try {
    lamp->GetPower();
    FAIL() << "answers without implementation";
  } catch (const QelGeoObInError& error) {
    EXPECT_STREQ(error.GetMessageId(), "GeoObInInvalidPointer");
    ASSERT_EQ(error.GetTexts().size(), 1u);
    EXPECT_EQ(error.GetTexts()[0], "Lamp");
  }
  // One reference was left, so this makes it two, and it takes both releases to reach 0 without an
  // implementation to delete.
  EXPECT_EQ(lamp->AddRef(), 2u);
  EXPECT_EQ(lamp->Release(), 1u);
  EXPECT_EQ(lamp->Release(), 0u);  // the leak check tells whether it's gone
}

TEST(QelFillDictionaryTest, FindsTheCreatorOfTheClassOrOfItsNearestBase) {
  static const QelMetaClass base("DictionaryBase", QelClassKind::Implementation, nullptr);
  static const QelMetaClass derived("DictionaryDerived", QelClassKind::Implementation, &base);
  // The two creators return different arguments, so they are different functions and can be told
  // apart by address.
  const QelTieCreator first = [](QelBaseUnknown* object, QelBaseUnknown*) { return object; };
  const QelTieCreator second = [](QelBaseUnknown*, QelBaseUnknown* outer) { return outer; };
  // Other classes may have entries already, so only the increase is compared.
  const std::size_t before = QelFillDictionary::GetCount();
  QelFillDictionary(base, Lamp::MetaObject(), first);
  QelFillDictionary(derived, Device::MetaObject(), second);
  QelFillDictionary(base, Lamp::MetaObject(), second);  // entered already
  EXPECT_EQ(QelFillDictionary::GetCount(), before + 2);
  // The derived class has no entry for Lamp, so its base answers, still with the first creator: a
  // repeated entry doesn't replace it. The search goes only upwards, so base finds nothing for
  // Device.
  EXPECT_EQ(QelFillDictionary::Find(derived, Lamp::MetaObject().ClassId()), first);
  EXPECT_EQ(QelFillDictionary::Find(derived, Device::MetaObject().ClassId()), second);
  EXPECT_EQ(QelFillDictionary::Find(base, Device::MetaObject().ClassId()), nullptr);
}

TEST(QelIIDTest, ReadsTheWrittenForm) {
  constexpr QelIID id = QelIIDFromText("{6F47C98D-E088-4AD8-9F80-D52A93901307}");
  // Both halves are checked by the compiler: hi holds the first 16 hex digits, across the dashes,
  // and lo the rest.
  static_assert(id.hi == 0x6F47C98DE0884AD8u && id.lo == 0x9F80D52A93901307u);
  static_assert(QelIIDFromName("QelCircle") != QelIIDFromName("QelCylinder"));
}
