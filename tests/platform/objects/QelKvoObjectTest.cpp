/*
 * Puts kvo objects through their whole life: creation with or without a container, removal, the
 * one interface each object has, counted links, change notices, locked functions, attributes and
 * links held under lock. The tests that need a container build a QelTestFactory, create objects in
 * it and read back counts, either those that the objects report or public counters in the test
 * classes. A link both counts as use and, depending on its kind, carries notices, so the expected
 * numbers follow from the links made just before. Interfaces can outlive their implementations,
 * and a test that relies on this adds a reference before the removal.
 */
#include "platform/objects/QelKvoObject.h"

#include <gtest/gtest.h>

#include "platform/framework/QelFillDictionary.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/functions/QelMathFunctionGeneral.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelExportTie.h"
#include "platform/objects/QelHeldLink.h"
#include "platform/objects/QelKvoAttrId.h"
#include "platform/objects/QelKvoEquation.h"
#include "platform/objects/QelKvoName.h"
#include "platform/objects/QelKvoStreamAttribute.h"
#include "platform/objects/QelTestObject.h"

QEL_EXPORT_TIE(QelTestObject, QelTestObjectKvo)

TEST(QelKvoObjectTest, IsDestroyedOnceWhenNoContainerHasIt) {
  // The counter is static and shared by the whole test program, so the test compares with its
  // value at the start and not with zero.
  const int before = QelTestObjectKvo::alive;
  QelIKvoObject* const object = QelTestObjectKvo::CreateInContainer(nullptr);
  EXPECT_EQ(QelTestObjectKvo::alive, before + 1);
  EXPECT_STREQ(object->IsA(), "QelTestObject");
  EXPECT_TRUE(object->IsAKindOf("QelGeometry"));
  // The interface answers with the names of interface classes, and the name of the implementation
  // class means nothing to it. The implementation's own classes are asked through GetImplKvo, as
  // in the next check.
  EXPECT_FALSE(object->IsAKindOf("QelTestObjectKvo"));
  EXPECT_TRUE(object->GetImplKvo()->IsAKindOf("QelKvoObject"));
  EXPECT_EQ(object->GetImplKvo(0x6000002), nullptr);
  // Without a container the caller's reference is the only one, so this Release brings the count
  // to 0 and destroys the implementation along with the interface.
  EXPECT_EQ(object->Release(), 0u);
  EXPECT_EQ(QelTestObjectKvo::alive, before);
}

TEST(QelKvoObjectTest, OutlivesCallersThatReleaseItTooOftenInAContainer) {
  QelTestFactory factory;
  QelTestObjectKvo* const object = factory.Create();
  QelIKvoObject* const itf = object->GetInterface();
  // The count starts at 1, so the second Release is one too many. It stops at 0: the AddRef below
  // gives 1, not 0. GetInterface gives null in between, and then the same interface again, because
  // the container has kept the object all along.
  itf->Release();
  itf->Release();
  EXPECT_EQ(object->GetInterface(), nullptr);
  EXPECT_EQ(object->AddRef(), 1u);
  EXPECT_EQ(object->GetInterface(), itf);
}

TEST(QelKvoObjectTest, LeavesADeadInterfaceToWhoHoldsIt) {
  QelTestFactory factory;
  QelIKvoObject* const itf = factory.Create()->GetInterface();
  EXPECT_EQ(QelKvoName(itf), "QelTestObjectKvo_1");
  // This reference keeps the interface in memory when its implementation goes. Without it the
  // checks after the removal would read freed memory. The Release at the end of the test gives it
  // back.
  itf->AddRef();
  EXPECT_TRUE(factory.Container().RemovingObject(itf->GetImplKvo()));
  EXPECT_TRUE(itf->IsNull());
  EXPECT_FALSE(itf->IsATypeOf(0));
  EXPECT_EQ(QelOwnInterface(itf), nullptr);
  EXPECT_EQ(QelKvoName(itf), "NULL");
  // The queries above have an answer for an interface without implementation: null, false or
  // "NULL". GetTag has none and throws.
  EXPECT_THROW(itf->GetTag(), QelGeoObInError);
  itf->Release();
}

TEST(QelKvoObjectTest, HasOneInterface) {
  QelTestFactory factory;
  QelTestObjectKvo* const object = factory.Create();
  QelIKvoObject* const own = object->GetInterface();

  // The object has an interface already, so this gives the same one with a reference more. The
  // count becomes 2, and the Release below brings it back to 1.
  QelBaseUnknown* const tie = CreateTIEQelTestObjectQelTestObjectKvo(object, nullptr);
  EXPECT_EQ(tie, own);
  EXPECT_EQ(own->GetInterfaceCount(), 2u);
  tie->Release();
  // An interface class that isn't the object's own gives null and one report, not an exception.
  EXPECT_EQ(QelCreateTie(object, QelIIDFromName("QelPlane")), nullptr);
  EXPECT_EQ(factory.reports, 1);

  // A second interface is reported and not bound: callers that hold the first must still reach the
  // object through it.
  object->BindInterface(QelTestObject::CreateFor(object));
  EXPECT_EQ(factory.lastReport.number, 667);
  EXPECT_EQ(object->GetInterface(), own);
}

TEST(QelKvoObjectTest, OffersTheInterfacesThatOthersAddToItsClass) {
  // Static, because the lambda below captures nothing and can still name a static variable.
  static QelTestObjectKvo* answer = new QelTestObjectKvo;
  static const QelMetaClass added("QelAddedInterface", QelClassKind::Interface, nullptr);
  // The entry is made for QelOwnedKvo, and the query below finds it from a QelTestObjectKvo: what
  // is added to a class also holds for the classes derived from it.
  const QelFillDictionary entry(QelOwnedKvo::MetaObject(), added,
                                [](QelBaseUnknown*, QelBaseUnknown*) -> QelBaseUnknown* { return answer; });
  QelTestFactory factory;
  QelIKvoObject* const itf = factory.Create()->GetInterface();
  EXPECT_EQ(itf->QueryInterface("QelAddedInterface"), answer);
  EXPECT_EQ(itf->QueryInterface("QelUnknownInterface"), nullptr);
  answer->Release();
}

TEST(QelKvoObjectTest, CountsLinksByWhoHoldsThem) {
  QelTestFactory factory;
  // The factory links user to target, so target starts with a use count of 1. That is why the
  // first AddReference below gives 2.
  QelTestObjectKvo *const target = factory.Create(), *const user = factory.Create({target}),
                          *const other = factory.Create();
  QelIKvoObject* const itf = target->GetInterface();
  EXPECT_EQ(target->AddReference(other->GetInterface()), 2u);
  EXPECT_EQ(target->AddReference(), 3u);
  // Twice, with another kind, by one who holds nothing: no harm.
  EXPECT_EQ(target->ReleaseReference(other->GetInterface()), 2u);
  EXPECT_EQ(target->ReleaseReference(other->GetInterface()), 2u);
  // The first argument is the new target and the second the old one, so this gives up user's link.
  // It works although the link was made with another kind. The count goes from 2 to 1, then the
  // release without a holder takes it to 0, where a further release leaves it.
  user->SubscribeTo(nullptr, itf, QelKvoTrimSubscription);
  EXPECT_EQ(target->GetUseCount(11), 1u);
  EXPECT_EQ(target->ReleaseReference(nullptr), 0u);
  EXPECT_EQ(target->ReleaseReference(nullptr), 0u);
  // An object can't depend on itself.
  EXPECT_THROW(target->SubscribeTo(itf, nullptr), QelGeometricObjectsInputError);

  // A user that was removed took its links with it.
  QelIKvoObject* const removed = other->GetInterface();
  // Keeps the interface valid as a key for the release below, after its implementation has gone.
  removed->AddRef();
  // From 0 the count goes to 1 for the removed user and to 2 for the link without a holder. The
  // removal takes it back to 1. Releasing for the removed user again must not use up the link that
  // is left, so the answer is still 1.
  target->AddReference(removed);
  target->AddReference();
  factory.Container().RemovingObject(other);
  EXPECT_EQ(target->ReleaseReference(removed), 1u);
  EXPECT_EQ(target->ReleaseReference(nullptr), 0u);
  removed->Release();

  // The count in the flags stops at 1023, while GetUseCount goes on to 1500. The 1500 releases at
  // the end undo all these links, so the count must not have been lost when the field was full.
  for (int i = 0; i < 1500; ++i) target->AddReference();
  EXPECT_EQ(target->GetFlags() & QelKvoFlagUseCount, 1023u);
  EXPECT_EQ(target->GetUseCount(), 1500u);
  for (int i = 0; i < 1500; ++i) target->ReleaseReference(nullptr);
}

TEST(QelKvoObjectTest, TellsThoseWhoDependOnItDirectlyOrNot) {
  QelTestFactory factory;
  QelTestObjectKvo* const surface = factory.Create();
  QelTestObjectKvo* const curve = factory.Create({surface});
  QelTestObjectKvo* const offset = factory.Create();
  // This kind of link also hears of new limits, which the links made by the factory don't.
  offset->LinkTo(surface->GetInterface(), QelKvoTrimSubscription);
  QelTestObjectKvo* const onOffset = factory.Create({offset, surface});
  QelTestObjectKvo* const onlyRefers = factory.Create();
  // A counted reference without subscription: onlyRefers keeps surface in use but hears nothing of
  // its changes, so its number stays 0 throughout.
  surface->AddReference(onlyRefers->GetInterface());
  surface->LinkTo(curve->GetInterface(), QelKvoTrimSubscription);  // the surface keeps this curve

  // Reads the counters in one fixed order: surface, curve, offset, onOffset, onlyRefers.
  const auto drops = [&] {
    return std::vector{surface->drops, curve->drops, offset->drops, onOffset->drops, onlyRefers->drops};
  };
  const unsigned stamp = onOffset->GetStamp();
  // onOffset is reached twice, directly and by way of offset, but is told once: its counter and
  // its stamp both grow by 1. Surface and curve now link to each other, and the walk still has to
  // end.
  surface->IsModified();
  EXPECT_EQ(drops(), (std::vector{1, 1, 1, 1, 0}));
  EXPECT_EQ(onOffset->GetStamp(), stamp + 1);
  // New limits reach offset alone, from 1 to 2. It doesn't pass them on, so onOffset stays at 1.
  surface->IsTrimmed(1);
  EXPECT_EQ(drops(), (std::vector{1, 1, 2, 1, 0}));
  curve->IsModified();  // the surface doesn't depend on it
  EXPECT_EQ(drops(), (std::vector{1, 2, 2, 1, 0}));
}

namespace {

// Counts its living instances, so that a test can tell when the object that it was given to
// deletes it.
class Function : public QelMathFunctionGeneral {
 public:
  Function() { ++alive; }
  ~Function() override { --alive; }
  int GetNumberOfVariables() const override { return 1; }
  static inline int alive = 0;
};

}  // namespace

TEST(QelKvoObjectTest, KeepsReplacedFunctionsUntilTheLastUnlock) {
  QelTestFactory factory;
  QelTestObjectKvo* const object = factory.Create();
  // Nothing holds a lock, so no one can be using the function and it is deleted at once.
  object->RetireFunction(new Function);
  EXPECT_EQ(Function::alive, 0);
  // The test sets the lock count by hand and passes the locks that are left to
  // QelKvoEquationRelease. With 1 left someone may still be evaluating the retired function, so it
  // stays. With 0 it is deleted.
  object->locks = 2;
  object->RetireFunction(new Function);
  object->locks = 1;
  QelKvoEquationRelease(object, nullptr, 1);
  EXPECT_EQ(Function::alive, 1);
  object->locks = 0;
  QelKvoEquationRelease(object, nullptr, 0);
  EXPECT_EQ(Function::alive, 0);
}

namespace {

// An attribute with a single link. The destructor is private, so an attribute can't stand on the
// stack or be deleted from outside: it goes with its last Release.
class Attribute : public QelKvoStreamAttribute {
 public:
  explicit Attribute(const QelKvoAttrId& id) : _id(id) { ++alive; }
  const QelKvoAttrId* GetAttrId() const override { return &_id; }
  void GetLinks(QelListPtrQelIKvoObject& links) const override {
    // Empties the list that it is given, so a caller that gathers the links of several attributes
    // needs a separate list for each call.
    links.RemoveAll();
    links.Append(link);
  }
  QelIKvoObject* link = nullptr;
  static inline int alive = 0;

 private:
  ~Attribute() override { --alive; }
  // Held by reference, so the identifier must outlive the attribute. The test makes its
  // identifiers static.
  const QelKvoAttrId& _id;
};

}  // namespace

TEST(QelKvoObjectTest, HasOneAttributeOfEachIdentifier) {
  // name and sameName carry the same two strings. The lookup gives the first one declared, so
  // their order matters here.
  static const QelKvoAttrId color("Test", "Color"), name("Test", "Name"), sameName("Test", "Name");
  EXPECT_EQ(QelKvoAttrId::FindAttrId("Test", "Name"), &name);
  EXPECT_EQ(QelKvoAttrId::FindAttrId("Test", "Size"), nullptr);
  {
    QelTestFactory factory;
    QelTestObjectKvo* const object = factory.Create();
    for (const QelKvoAttrId* id : {&color, &name, &sameName}) {
      auto* const attribute = new Attribute(*id);
      attribute->link = object->GetInterface();
      // Putting the same attribute twice leaves it there once. The object takes a reference of its
      // own, so the Release below only gives back the one from new. Three attributes are made, but
      // two have equal identifiers, so 2 are left after the loop.
      object->PutAttribute(attribute);
      object->PutAttribute(attribute);
      attribute->Release();
    }
    EXPECT_EQ(Attribute::alive, 2);
    EXPECT_EQ(object->GetNextAttribute(object->GetAttribute(&color)), object->GetAttribute(&name));
    QelListPtrQelIKvoObject links;
    object->GetAllLinks(links);
    // Both attributes link to the same object and it is listed twice. Had the second attribute
    // been given the shared list, it would have emptied it and the size would be 1.
    EXPECT_EQ(links.Size(), 2);
    object->ReleaseAttribute(object->GetAttribute(&color));
    EXPECT_EQ(Attribute::alive, 1);
  }
  // The factory went at the end of the block, and the attribute that was left went with its
  // object.
  EXPECT_EQ(Attribute::alive, 0);
}

TEST(QelKvoObjectTest, RefusesLinksThatOnlyDamagedDataCanGive) {
  QelTestFactory factory;
  QelTestObjectKvo* object = factory.Create();
  // A null object is only false, while an object of another type than the one asked for is an
  // error.
  EXPECT_TRUE(QelKvoValidObject(object->GetInterface(), 0x3000002));
  EXPECT_FALSE(QelKvoValidObject(nullptr, 0x3000002));
  EXPECT_THROW(QelKvoValidObject(object->GetInterface(), 0x6000002), QelGeoObIntError);
  // With the first object this makes a chain of 1000, each on the one before, which is the longest
  // that passes. The next one makes 1001: it can still be created, but the check throws. On top of
  // that the factory itself refuses.
  for (int i = 0; i < 999; ++i) object = factory.Create({object});
  EXPECT_TRUE(QelKvoValidObject(object->GetInterface(), 1));
  object = factory.Create({object});
  EXPECT_THROW(QelKvoValidObject(object->GetInterface(), 1), QelGeoObIntError);
  EXPECT_THROW(factory.Create({object}), QelGeometricObjectsInputError) << "what can't be loaded isn't made";
}

namespace {

// A surface that only counts its locks.
class FlatKvo : public QelKvoClass<FlatKvo, QelGeometryKvo, QelSurface>, public QelSurfaceSource {
 public:
  static constexpr QelKvoClassInfo kInfo{"FlatKvo", 200};
  static constexpr QelGeometricType TypeCode = 0x6090004;
  using QelKvoClass::QelKvoClass;
  QelSurfaceSource* AsSurface() override { return this; }
  void Lock(const void*) override { ++locks; }
  void Unlock(const void*) override { --locks; }
  // From here on the overrides leave their outputs untouched, so a test can't use this surface for
  // points, limits or equations.
  void EvalPoint(const QelSurParam&, QelMathPoint&) const override {}
  void EvalFirstDeriv(const QelSurParam&, QelMathVector&, QelMathVector&) const override {}
  void GetLimits(QelSurLimits&) const override {}
  void GetMaxLimits(QelSurLimits&) const override {}
  void GetInternalMaxLimits(int, int, QelSurLimits&) const override {}
  void GetNumberOfArcs(int&, int&) const override {}
  const QelSurParamReference* GetParamReference() const override { return nullptr; }
  void GetEquation(int, int, const QelMathFunctionXY*&, const QelMathFunctionXY*&,
                   const QelMathFunctionXY*&) const override {}
  void GetGlobalEquation(const QelMathFunctionXY*&, const QelMathFunctionXY*&,
                         const QelMathFunctionXY*&) const override {}
  int _IsStreamable(int, unsigned char&) const override { return 0; }
  void Stream(QelKvoStream&) const override {}
  void UnStream(QelListPtrQelIKvoObject&, QelKvoStream&) override {}
  void GetBoundingBox(QelMathBox&) const override {}
  void CompareGeometry(const QelGeometryKvo*, QelCompareContext&, QelCompareResult&) const override {}

  // Has no lower bound: one Unlock too many would show as -1.
  int locks = 0;
};

}  // namespace

TEST(QelHeldLinkTest, GivesBackTheLocksThatItPut) {
  QelTestFactory factory;
  // Create gives the interface. The tests need the implementation behind it, to read its locks.
  const auto createFlat = [&] {
    return static_cast<FlatKvo*>(factory.protectedFactory.Create<FlatKvo>([](FlatKvo&) {})->GetImplKvo());
  };
  for (const QelHeldLocks rule : {QelHeldLocks::UntilLastUnlock, QelHeldLocks::UntilReplaced}) {
    const bool keeps = rule == QelHeldLocks::UntilLastUnlock;
    FlatKvo *const first = createFlat(), *const second = createFlat();
    QelTestObjectKvo* const owner = factory.Create();
    QelHeldLink<QelSurface> link(owner, rule);
    link.Set(static_cast<QelSurface*>(first->GetInterface()));
    // Each lock on the link is passed on to the surface that it holds.
    for (int i = 0; i < 3; ++i) link.Lock();
    EXPECT_EQ(first->locks, 3);
    // The new surface gets the 3 open locks under both rules. They differ in the old one:
    // UntilLastUnlock leaves it locked and in use until all locks are back, UntilReplaced lets go
    // of it at once.
    link.Set(static_cast<QelSurface*>(second->GetInterface()));
    EXPECT_EQ(first->locks, keeps ? 3 : 0);
    EXPECT_EQ(first->GetUseCount(), keeps ? 1u : 0u);
    EXPECT_EQ(second->locks, 3);
    // One more than was locked. The extra Unlock must not reach the surfaces, whose counters would
    // fall to -1.
    for (int i = 0; i < 4; ++i) link.Unlock();
    EXPECT_EQ(first->locks, 0);
    EXPECT_EQ(first->GetUseCount(), 0u);
    EXPECT_EQ(second->locks, 0);
    link.Lock();
    // Clearing with a lock still open gives back the lock and the link together, whatever the
    // rule.
    link.Clear();
    EXPECT_EQ(second->locks, 0);
    EXPECT_EQ(second->GetUseCount(), 0u);
  }
}

TEST(QelHeldLinkTest, RefusesWhatDependsOnTheOwner) {
  QelTestFactory factory;
  QelSurface* const surface = factory.protectedFactory.Create<FlatKvo>([](FlatKvo&) {});
  QelTestObjectKvo* const owner = factory.Create();
  QelHeldLink<QelSurface> link(owner);
  link.Set(surface, QelKvoSubscription);

  // This surface depends on owner through an object in between. Holding it would close a ring, so
  // Set throws and the link keeps what it had.
  QelSurface* const onOwner = factory.protectedFactory.Create<FlatKvo>(
      [&](FlatKvo& flat) { flat.SubscribeTo(factory.Create({owner})->GetInterface(), nullptr); });
  EXPECT_THROW(link.Set(onOwner), QelGeometricObjectsInputError);
  EXPECT_EQ(link.Get(), surface);
  // A surface can keep a curve that lies on it.
  surface->GetImplKvo()->SubscribeTo(owner->GetInterface(), nullptr, QelKvoTrimSubscription);
  // This one leads to owner too, by way of surface, but over trim subscriptions, which don't count
  // as dependence. So Set accepts it.
  QelSurface* const other = factory.protectedFactory.Create<FlatKvo>(
      [&](FlatKvo& flat) { flat.SubscribeTo(surface, nullptr, QelKvoTrimSubscription); });
  link.Set(other);
  EXPECT_EQ(link.Get(), other);
  link.Clear();
}
