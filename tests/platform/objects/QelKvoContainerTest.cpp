/*
 * Checks the life of objects in a container: creation, numbering, use by others, removal and
 * closing. A removal is refused while something still needs the object, be it a dependent object,
 * a global reference, a datum slot or a running callback, and ongoing work can delay it. The
 * interface of an object is counted separately and can outlive it, answering IsNull from then on.
 * Ordinary and explicit handles work on one store with one run of tags. Several tests compare the
 * count of living test objects with its value at the start, so an object left behind shows as a
 * difference.
 */
#include "platform/objects/QelKvoContainer.h"

#include <gtest/gtest.h>

#include <chrono>
#include <stdexcept>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelOngoingWork.h"
#include "platform/objects/QelTestObject.h"

TEST(QelKvoContainerTest, RemovesWhatNobodyOutsideUses) {
  QelTestFactory factory;
  QelKvoContainer& container = factory.Container();
  QelTestObjectKvo* const plane = factory.Create();
  QelTestObjectKvo* const line = factory.Create({plane});
  QelIKvoObject* const planeInterface = plane->GetInterface();
  // This reference keeps only the interface alive. It doesn't keep the plane in the container.
  planeInterface->AddRef();
  // Refused because the line is built on the plane.
  EXPECT_FALSE(container.RemovingObject(plane));
  EXPECT_EQ(container.GetObjectCount(), 2u);
  // With the line gone nobody needs the plane, so it goes in the same call and the count drops
  // from 2 to 0.
  EXPECT_TRUE(container.RemovingObject(line));
  EXPECT_EQ(container.GetObjectCount(), 0u);
  EXPECT_TRUE(planeInterface->IsNull());
  planeInterface->Release();

  QelTestObjectKvo* const held = factory.Create();
  held->QelAddRefFrom(nullptr);
  EXPECT_EQ(container.KvoGlobalAddRef_GetUseCount(held->GetInterface()), 1u);
  EXPECT_FALSE(container.RemovingObject(held));
  held->QelReleaseFrom(nullptr);
  // Only one reference was taken, so the second release must find nothing and not push the count
  // below zero.
  held->QelReleaseFrom(nullptr);
  EXPECT_FALSE(container.HasKvoGlobalAddRef());
  EXPECT_TRUE(container.RemovingObject(held));
}

TEST(QelKvoContainerTest, RemovesASurfaceWithTheCurvesThatItKeeps) {
  QelTestFactory factory;
  QelKvoContainer& container = factory.Container();
  QelTestObjectKvo* const surface = factory.Create();
  QelTestObjectKvo* ownCurves[] = {factory.Create({surface}), factory.Create({surface})};
  // The curves rest on the surface and the surface links back to them. In such a ring every member
  // is in use, so uses from inside it must not count as a reason to stay.
  for (QelTestObjectKvo* curve : ownCurves) {
    surface->LinkTo(curve->GetInterface(), QelKvoTrimSubscription);
    curve->isForgetful = true;
  }
  QelTestObjectKvo* const other = factory.Create({surface});
  EXPECT_TRUE(container.RemovingObject(other));
  // The curve just removed was outside the ring. The surface and its two curves remain.
  EXPECT_EQ(container.GetObjectCount(), 3u);
  QelTestObjectKvo* const user = factory.Create({ownCurves[1]});
  // Someone outside uses one curve of the ring, which holds the surface as well. Once that user
  // goes, the ring goes with it.
  EXPECT_FALSE(container.RemovingObject(surface));
  EXPECT_TRUE(container.RemovingObject(user));
  EXPECT_EQ(container.GetObjectCount(), 0u);
}

TEST(QelKvoContainerTest, RemovesExplicitObjectsAndTakesHelpersAlongOnlyWhenAsked) {
  for (const bool takesHelpers : {false, true}) {
    QelTestFactory factory(QelKvoExplicit);
    QelKvoContainer& container = factory.Container();
    QelTestObjectKvo* const helper = factory.Create();
    helper->SetMode(QelKvoOrdinary);
    QelTestObjectKvo* const line = factory.Create({helper});
    EXPECT_TRUE(line->IsExplicit());
    const QelReleaseReferenceScope scope(takesHelpers);
    EXPECT_TRUE(container.RemovingObject(line));
    // Without the scope's consent the helper stays behind as the only object, until
    // CleanNewerUnused collects it as unused.
    EXPECT_EQ(container.GetObjectCount(), takesHelpers ? 0u : 1u);
    container.CleanNewerUnused(0);
    EXPECT_EQ(container.GetObjectCount(), 0u);
  }
}

TEST(QelKvoContainerTest, KeepsDatumObjects) {
  QelTestFactory factory;
  QelKvoContainer& container = factory.Container();
  QelTestObjectKvo* const object = factory.Create();
  auto* const datum = static_cast<QelGeometry*>(object->GetInterface());
  // The same object fills two slots. Clearing slot 1 leaves slot 2 in force, so the second removal
  // is refused too.
  for (const int id : {1, 2}) container.SetDatum(id, datum);
  for (const int id : {1, 2}) {
    EXPECT_FALSE(container.RemovingObject(object));
    EXPECT_EQ(container.GetDatum(id), datum);
    container.SetDatum(id, nullptr);
  }
  container.SetDatum(3, datum);
  // This removes the object in spite of its slot, so the slot has to be cleared as well or it
  // would refer to something gone.
  container.RemoveNewer(0);  // as after work that failed
  EXPECT_EQ(container.GetDatum(3), nullptr);
  EXPECT_EQ(container.GetObjectCount(), 0u);
}

TEST(QelKvoContainerTest, LeavesDeadInterfacesInOtherContainers) {
  QelTestFactory user;
  QelTestObjectKvo* curve = nullptr;
  {
    QelTestFactory support;
    curve = user.Create({support.Create()});
  }
  // The other container has closed with its object, but the link still leads to an interface that
  // can be asked. Removing the curve has to cope with such a dead target.
  EXPECT_TRUE(curve->links[0].target->IsNull());
  EXPECT_TRUE(user.Container().RemovingObject(curve));
}

TEST(QelKvoContainerTest, ARefusedCreationLeavesNothing) {
  QelTestFactory factory;
  QelGeoFactoryProtected& create = factory.protectedFactory;
  const int before = QelTestObjectKvo::alive;
  const auto fail = [](QelTestObjectKvo&) { throw std::runtime_error("refused"); };
  // Creation can end without an object in three ways: the setup throws, it destroys the object and
  // then throws, or it destroys the object and returns, which yields null. None of them uses up a
  // tag, so the next object gets 2.
  const auto destroyAndFail = [](QelTestObjectKvo& object) {
    object.SelfDestruction();
    throw std::runtime_error("refused");
  };
  const auto destroyAndReturn = [](QelTestObjectKvo& object) { object.SelfDestruction(); };
  EXPECT_EQ(factory.Create()->GetTag(), 1u);
  EXPECT_THROW(create.Create<QelTestObjectKvo>(fail), std::runtime_error);
  EXPECT_THROW(create.Create<QelTestObjectKvo>(destroyAndFail), std::runtime_error);
  EXPECT_EQ(create.Create<QelTestObjectKvo>(destroyAndReturn), nullptr);
  QelTestObjectKvo* const second = factory.Create();
  EXPECT_EQ(second->GetTag(), 2u);
  second->SelfDestruction();  // refused: it's in use
  EXPECT_FALSE(second->IsBeingDestroyed());
  EXPECT_EQ(factory.reports, 1);
  EXPECT_EQ(QelTestObjectKvo::alive, before + 2);

  // Static so that the callback can reach it without capturing anything. It is cleared because it
  // would keep its content if the test ran again.
  static std::vector<int> heard;
  heard.clear();
  factory.Container().SetCallback([](QelIKvoObject*, int what, void*) {
    heard.push_back(what);
    if (what == QelKvoCreated) throw std::runtime_error("callback");
  });
  // The switch is global, so it is turned off again right after the one call that needs it.
  QelKvoDebug::EventsOnImplicit = 1;
  EXPECT_THROW(factory.Create(), std::runtime_error);
  QelKvoDebug::EventsOnImplicit = 0;
  // An exception from the callback undoes the creation: the removal is announced too, and the two
  // earlier objects are all that remains.
  EXPECT_EQ(heard, (std::vector<int>{QelKvoCreated, QelKvoRemoved}));
  EXPECT_EQ(factory.Container().GetObjectCount(), 2u);
}

TEST(QelKvoContainerTest, ACallbackCantRemoveWhatItHearsOf) {
  QelTestFactory factory;
  const int before = QelTestObjectKvo::alive;
  factory.Container().SetCallback(
      [](QelIKvoObject* heard, int what, void* context) {
        auto& model = *static_cast<QelTestFactory*>(context);
        // The object is still being worked on while the callback runs, so a removal from inside is
        // refused and not carried out halfway.
        EXPECT_FALSE(model.Container().RemovingObject(ImplOf(heard)));
        if (what == QelKvoRemoved) {
          // Nothing new may be built on an object that is on its way out.
          EXPECT_THROW(model.Create({ImplOf(heard)}), QelGeoObInError);
        }
      },
      &factory);
  QelKvoDebug::EventsOnImplicit = 1;
  QelTestObjectKvo* const object = factory.Create();
  QelKvoDebug::EventsOnImplicit = 0;
  EXPECT_TRUE(object->IsInserted());
  EXPECT_TRUE(factory.Container().RemovingObject(object));
  EXPECT_EQ(QelTestObjectKvo::alive, before);
  EXPECT_EQ(factory.Container().GetObjectCount(), 0u);
}

TEST(QelKvoContainerTest, ACallbackLeavesOngoingWorkWhatItNeeds) {
  QelTestFactory factory;
  const QelPtr<QelIKvoObject> given(factory.Create()->GetInterface());
  const auto removeAll = [](QelIKvoObject*, int what, void* container) {
    // Reacts to creations alone, so the removals that it causes don't set off further ones.
    if (what != QelKvoCreated) return;
    auto& model = *static_cast<QelKvoContainer*>(container);
    for (const unsigned tag : {1, 2, 3}) model.RemovingObject(ImplOf(model.FindObjectFromTag(tag)));
  };
  {
    const QelOngoingWork work;
    factory.Create();
    factory.Container().SetCallback(removeAll, &factory.Container());
    QelKvoDebug::EventsOnImplicit = 1;
    factory.Create();
    QelKvoDebug::EventsOnImplicit = 0;
    // While the work lasts nothing disappears, although the callback asked for the removal of all
    // three.
    EXPECT_EQ(factory.Container().GetObjectCount(), 3u);
  }
  EXPECT_TRUE(given->IsNull());  // it waited
  // Object 1 went when the work ended. Object 2, made during the work, and object 3, which was
  // just being announced, stay.
  EXPECT_EQ(factory.Container().GetObjectCount(), 2u);
}

TEST(QelKvoContainerTest, TagsAreFreshUnlessALoaderKeepsThem) {
  QelTestFactory factory;
  QelKvoContainer& container = factory.Container();
  // Inserts an object by hand with a wanted tag. The tag is set before Add, because Add decides
  // whether it can stand.
  const auto insert = [&](unsigned tag) {
    auto* const object = new QelTestObjectKvo;
    container.SetContainerImpl(object);
    object->SetTag(tag);
    EXPECT_TRUE(container.Add(object, 0));
    return object->GetTag();
  };
  EXPECT_EQ(insert(5), 5u);
  // 5 is taken, so the next tag after the highest is given. 3 is free and kept, without lowering
  // the highest. 0xFFFFFFFF isn't accepted and becomes 7, one after 6.
  EXPECT_EQ(insert(5), 6u);
  EXPECT_EQ(insert(3), 3u);
  EXPECT_EQ(insert(0xFFFFFFFF), 7u);
  EXPECT_EQ(factory.Create()->GetTag(), 8u);
  EXPECT_EQ(container.FindObjectFromTag(3)->GetTag(), 3u);
  // The second argument narrows the search, so a tag that exists can still give null.
  EXPECT_EQ(container.FindObjectFromTag(3, 0x6000002), nullptr);
  EXPECT_EQ(container.FindObjectFromTag(4), nullptr);
  // With the last tag at the maximum no number is left. Creation has to throw instead of starting
  // again at 0, and adds nothing.
  container.GetSharedData()->SetLastTag(0xFFFFFFFF);
  EXPECT_THROW(factory.Create(), QelGeometricObjectsInternalError);
  EXPECT_EQ(container.GetObjectCount(), 5u);

  int walked = 0;
  // Null starts the walk and null ends it, and each child leads to the next.
  for (QelGeometry* child = nullptr; (child = container.GetNextChild(child, 0x3000002));) ++walked;
  EXPECT_EQ(walked, 5);
}

TEST(QelKvoContainerTest, BothHandlesServeOneStore) {
  QelTestFactory factory;
  QelIKvoObject* const itf = factory.Container().GetInterface();
  QelKvoContainer* const ordinary = QelKvoContainer::GetContainer(itf, QelKvoOrdinary);
  QelKvoContainer* const expl = QelKvoContainer::GetContainer(itf, QelKvoExplicit);
  EXPECT_TRUE(expl->IsExplicit());
  auto* const explicitFactory = static_cast<QelGeoFactory*>(expl->GetInterface());
  QelTestObject* const object = QelGeoFactoryProtected::GetFactoryProtectedInterface(explicitFactory)
                                    ->Create<QelTestObjectKvo>([](QelTestObjectKvo&) {});
  EXPECT_TRUE(object->IsExplicit());
  // The object answers with the handle of the mode asked for, yet the ordinary handle finds it as
  // well.
  EXPECT_EQ(object->GetContainer(1, QelKvoExplicit), explicitFactory);
  EXPECT_EQ(ordinary->FindObjectFromTag(1), object);
  // Tags are shared between the handles, so the second object gets 2 whichever factory makes it.
  EXPECT_EQ(QelKvoObject::CreateOfSameType(object, explicitFactory)->GetTag(), 2u);
  EXPECT_TRUE(expl->RemovingObject(object->GetImplKvo()));
}

TEST(QelKvoContainerTest, TheModelsValuesAreFixedOnceItHoldsObjects) {
  QelTestFactory factory;
  QelRootContainerKvo& container = factory.Container();
  EXPECT_EQ(container.GetInfinite(), 1e7);
  // A resolution of 0 lets the container derive one: size 1e5 gives 1e-4, and infinite becomes ten
  // times the size.
  container.SetModelSizeAndResolution(1e5, 0, 0.0);
  EXPECT_EQ(container.GetInfinite(), 1e6);
  EXPECT_DOUBLE_EQ(container.GetResolution(QelResolutionLength), 1e-4);
  // No file could hold a model below its resolution.
  EXPECT_THROW(container.SetModelSize(1e-4), QelGeometricObjectsInputError);
  // The resolution 20 exceeds the size 10. Both refusals leave the earlier size of 1e5.
  EXPECT_THROW(container.SetModelSizeAndResolution(10, 1, 20), QelGeometricObjectsInputError);
  EXPECT_EQ(container.GetModelSize(), 1e5);
  container.SetScaleCategory(QelScaleLarge);
  EXPECT_EQ(factory.Create()->GetToleranceObject().GetScale(), 100.0);
  // Even the size already in force is refused now, because the container holds an object. The unit
  // can still be changed, as long as it isn't 0.
  EXPECT_THROW(container.SetModelSize(1e5), QelGeometricObjectsInputError);
  EXPECT_THROW(container.SetScaleCategory(0), QelGeometricObjectsInputError);
  EXPECT_THROW(container.SetUnit(0.0), QelGeometricObjectsInputError);
  container.SetUnit(25.4);
  EXPECT_EQ(container.GetUnit(), 25.4);
}

TEST(QelKvoContainerTest, ClosingLeavesNoObjectAndNoContainer) {
  // Null means that no container is open, so one left over from an earlier test would show here.
  EXPECT_EQ(QelKvoContainer::Scan(nullptr), nullptr);
  const int before = QelTestObjectKvo::alive;
  std::vector<QelIKvoObject*> held;
  {
    QelTestFactory factory;
    QelTestObjectKvo* const surface = factory.Create();
    for (int i = 0; i < 10000; ++i) {
      held.push_back(factory.Create({surface})->GetInterface());
      // One reference for each curve, paired with the Release in the last loop.
      held.back()->AddRef();
    }
    EXPECT_EQ(QelKvoContainer::Scan(nullptr), factory.Container().GetHandle(QelKvoOrdinary));

    // Closed as callers close it: everything answers neutrally from then on.
    QelIKvoObject* const itf = factory.Container().GetInterface();
    factory.Container().RemoveAllContents(1);
    itf->Release();
    EXPECT_EQ(QelTestObjectKvo::alive, before);
    EXPECT_EQ(QelKvoContainer::Scan(nullptr), nullptr);
    EXPECT_EQ(QelGeoFactoryProtected::GetFactoryProtectedInterface(static_cast<QelGeoFactory*>(itf)),
              nullptr);
    // The factory outlives its container's closing, so a request for a new object returns null and
    // doesn't throw.
    EXPECT_EQ(factory.protectedFactory.Create<QelTestObjectKvo>([](QelTestObjectKvo&) {}), nullptr);
  }
  for (QelIKvoObject* itf : held) {
    // The references taken above keep the interfaces readable after their objects and the
    // container are gone.
    EXPECT_TRUE(itf->IsNull());
    itf->Release();
  }
}
