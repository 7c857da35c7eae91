/*
 * Drives models into work that has to be refused, or that a callback, a lock or an attribute
 * disturbs, and checks what is left. The usual path is to build a model, start the work, then
 * compare object counts, tags or record bytes with what was there before. Callbacks get one
 * context pointer, through which a test tells them what to change. EventsOnImplicit is shared by
 * the whole process, so tests raise it just around the call under test and lower it again.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <functional>
#include <utility>
#include <vector>

#include "library/QelTestRecord.h"
#include "platform/framework/QelError.h"
#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelHelix.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelMacroPoint.h"
#include "platform/interfaces/QelOffsetSurface.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/interfaces/QelProcOffsetSurface.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/interfaces/QelSphere.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoAttrId.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelKvoStreamAttribute.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// Counts the ordinary container of the model, the same one that the tests register their callbacks
// on.
unsigned CountOf(const QelFactoryOwner& model) {
  return QelKvoContainer::GetContainer(model.get(), QelKvoOrdinary)->GetObjectCount();
}

// A helix follows only motions that keep angles. The first map has no inverse. The second one has, but moved
// there and back, an unbounded line would come back shorter.
TEST(RefusedWork, AMotionThatOneObjectRefusesMovesNone) {
  const QelMathPoint origin;
  // The first map flattens z and then lifts by 7, so (4, 3, 2) would land on (4, 3, 7) and its old
  // height would be lost. The second triples x and shifts y by 5, giving (12, 8, 2), which can be
  // undone for a point.
  for (const QelMathTransformation& motion :
       {QelMathTransformation(QelMath3x3Matrix({1, 0, 0}, {0, 1, 0}, {0, 0, 0}), {0, 0, 7}),
        QelMathTransformation(QelMath3x3Matrix({3, 0, 0}, {0, 1, 0}, {0, 0, 1}), {0, 5, 0})}) {
    const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0));
    // The helix is added last. Work that moved its objects one after another would have changed
    // the other three before it met the refusal.
    QelIKvoObject* const objects[] = {
        model->CreateCartesianPoint(4, 3, 2),
        model->CreateLine(QelMathPoint(1, 2, 3), QelMathDirection(2, 3, 6)),
        model->CreatePlane(QelMathPlane({7, -3, 2}, QelMathVector(2, 3, 6), QelMathVector(-3, 5, 4))),
        model->CreateHelix(QelMathLine(origin, QelMathVector(0, 0, 1)), {2, 0, 0}, 0, 9, 3, 1, 0)};
    std::vector<std::vector<unsigned char>> before;
    QelTransfoManager manager(motion, nullptr, QelMovedInPlace);
    for (QelIKvoObject* const object : objects) {
      // The whole record is kept, not just some coordinates, so a last digit changed by moving
      // there and back would show.
      before.push_back(QelTestRecord(*object).bytes);
      manager.Add(object, nullptr);
    }
    EXPECT_THROW(manager.Run(), QelError);
    for (std::size_t i = 0; i < before.size(); ++i)
      EXPECT_EQ(QelTestRecord(*objects[i]).bytes, before[i]) << objects[i]->IsA();
    EXPECT_EQ(CountOf(model), before.size());
  }
}

// What was made for the motion is still locked when it is taken back.
TEST(RefusedWork, AMotionThatIsRefusedUnderALockLeavesNothing) {
  const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0));
  QelSphere* const sphere =
      model->CreateSphere(QelMathAxis({3, 4, 5}, QelMathI, QelMathJ, QelMathK), 10, 0.5, 3, -0.5, 1);
  model->CreatePLine(sphere->CreateParam(5, 1), sphere->CreateParam(9, 5), sphere);
  QelSurface* const offset = QelGeoFactoryProtected::GetFactoryProtectedInterface(model.get())
                                 ->CreateProcOffsetSurface(1, sphere, sphere->GetLimits());
  const QelCurve* const line =
      model->CreatePLine(offset->CreateParam(6, 1), offset->CreateParam(8, 5), offset);
  const unsigned count = CountOf(model);
  {
    // The lock ends with this block, before the objects are counted, but holds through the whole
    // refused motion.
    const QelEquationLock lock(line);
    const QelMathTransformation mirror({{1, 0, 0}, {0, 1, 0}, {0, 0, -1}}, {});
    EXPECT_THROW(offset->ApplyTransformation(mirror), QelError);  // the line would slide
  }
  EXPECT_EQ(CountOf(model), count);
}

// Nothing is compared here: the test is that both locks can be released after their objects are
// gone. The plane goes by Remove, the circle with its model, and the locks are destroyed only at
// the end of the scope.
TEST(RefusedWork, ALockOutlivesItsObject) {
  QelFactoryOwner model(QelCreateKvoContainer(0, 1.0));
  QelPlane* const plane = model->CreatePlane(QelMathPlane());
  const QelEquationLock lock(plane);
  const QelEquationLock other(model->CreateCircle(2, QelMathPlane()));
  model->Remove(plane, 0);
  model.reset();
}

// Two planes and a line make three objects. Removing the first plane leaves three, since the line
// still lies on it. Once the line changes to the second plane, the first has lost its last user
// and two remain.
TEST(RefusedWork, WhatWasRemovedWhileInUseGoesWithItsLastUser) {
  const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0));
  QelPlane *const first = model->CreatePlane(QelMathPlane()), *const second =
                                                                  model->CreatePlane(QelMathPlane());
  QelPLine* const line = model->CreatePLine({0, 0, nullptr}, {3, 4, nullptr}, first);
  model->Remove(first, 0);
  EXPECT_EQ(CountOf(model), 3u);
  line->SetSupport(second);
  EXPECT_EQ(CountOf(model), 2u);
}

// The callback hears of the line's former plane, which goes with it, and of one that the offset makes.
TEST(RefusedWork, WhatACallbackRemovesWhileItChangesIsGoneAfterwards) {
  const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0));
  QelPlane *const first = model->CreatePlane(QelMathPlane()), *const second =
                                                                  model->CreatePlane(QelMathPlane());
  // Held through QelPtr because both are still asked IsNull after the callback has removed them.
  const QelPtr<QelPLine> line(model->CreatePLine({0, 0, nullptr}, {3, 4, nullptr}, first));
  const QelPtr<QelOffsetSurface> offset(model->CreateOffsetSurface(2, second, second->GetLimits()));
  model->Remove(first, 0);
  // The callback gets the address of this variable, so assigning it later picks the next object to
  // remove without another registration.
  QelIKvoObject* changing = line.Get();
  QelKvoContainer::GetContainer(model.get(), QelKvoOrdinary)
      ->SetCallback(
          [](QelIKvoObject* heard, int what, void* context) {
            // The model was declared before the context variable and so is destroyed after it. An
            // event that comes from the closing must return before the context is read.
            if (what == QelKvoClosed) return;
            QelIKvoObject* const object = *static_cast<QelIKvoObject**>(context);
            // One change can raise several events. The test for null keeps a later one from
            // removing the object twice, and the object that the event is about is left alone.
            if (object != heard && !object->IsNull()) object->GetContainer()->Remove(object, 0);
          },
          &changing);
  line->SetSupport(second);
  EXPECT_TRUE(line->IsNull());
  changing = offset.Get();
  QelKvoDebug::EventsOnImplicit = 1;
  offset->Init(3, second, second->GetLimits());
  QelKvoDebug::EventsOnImplicit = 0;
  EXPECT_TRUE(offset->IsNull());
  // The second plane is what remains: the line took the first plane with it, and the offset is
  // gone too.
  EXPECT_EQ(CountOf(model), 1u);
}

// The callback hears of the stretched cylinder, which is made when the first part is copied or moved.
TEST(RefusedWork, ACallbackCanChangeWhatIsBeingCopiedOrMoved) {
  for (const int type : {QelMovedCopies, QelMovedInPlace}) {
    const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0));
    QelGeoFactory* const factory = model->GetImplicitGeoFactory();
    QelPLine* lines[4];
    QelPoint* points[2];
    QelCylinder* const cylinder = factory->CreateCylinder(QelMathAxis(), 2, 0, 5, 0, QelPI);
    // Four lines for an edge that uses two: the other pair is what the callback swaps in.
    for (QelPLine*& line : lines) line = factory->CreatePLine({0, 0, nullptr}, {3, 4, nullptr}, cylinder);
    QelIntCurve* const edge = factory->CreateIntCurve(lines[0], lines[1]);
    QelMacroPoint* const vertex = factory->CreateMacroPoint();
    for (QelPoint*& point : points)
      point = vertex->Append(factory->CreatePointOnSurface({1, 1, nullptr}, cylinder));

    std::function<void()> change;
    QelKvoContainer::GetContainer(factory, QelKvoOrdinary)
        ->SetCallback(
            [](QelIKvoObject*, int, void* context) {
              // The change is taken out before it runs, so events that it raises itself find
              // nothing to do. It also leaves the variable empty, which later shows that the
              // callback was heard.
              const auto once = std::exchange(*static_cast<std::function<void()>*>(context), nullptr);
              if (once) once();
            },
            &change);
    const auto stretch = [&](auto* object) {
      // Stretching x alone by 3 turns a round cylinder into another kind of surface, so a new one
      // has to be made, and that raises the event.
      const QelMathTransformation motion({{3, 0, 0}, {0, 1, 0}, {0, 0, 1}}, {});
      QelTransfoManager manager(motion, factory, type);
      manager.Add(object, nullptr);
      QelKvoDebug::EventsOnImplicit = 1;
      manager.Run();
      QelKvoDebug::EventsOnImplicit = 0;
      EXPECT_FALSE(change) << "not heard";
      return static_cast<decltype(object)>(manager.ReadImage(object));
    };
    // Both lines of the edge are exchanged while the first is being worked on. The image must
    // still have two curves, which the nested Next calls walk through, starting from null.
    change = [&] { edge->Set(lines[2], lines[3]); };
    const QelIntCurve* const stretchedEdge = stretch(edge);
    EXPECT_NE(stretchedEdge->Next(stretchedEdge->Next(nullptr)), nullptr);
    // Here the vertex loses its second point halfway through, and its image is still expected to
    // have two.
    change = [&] { vertex->Remove(points[1]); };
    const QelMacroPoint* const stretchedVertex = stretch(vertex);
    EXPECT_NE(stretchedVertex->Next(stretchedVertex->Next(nullptr)), nullptr);
  }
}

// The offset makes a plane of its own before it begins to use the one that it's given.
TEST(RefusedWork, ACallbackCantRemoveWhatACreationStandsOn) {
  const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0));
  QelPlane* const plane = model->CreatePlane(QelMathPlane());
  QelSurLimits limits;
  plane->GetLimits(limits);
  QelKvoContainer::GetContainer(model.get(), QelKvoOrdinary)
      ->SetCallback(
          [](QelIKvoObject* object, int what, void* given) {
            if (what != QelKvoCreated) return;
            QelGeoFactory* const factory = object->GetContainer();
            EXPECT_THROW(factory->Remove(object, 0), QelError);  // the creation goes on with it
            // Unlike the removal above, this one is accepted, but it must wait for the creation.
            // The pointer went in as QelIKvoObject* and has to come out as the same type, since
            // void* doesn't adjust addresses between bases.
            factory->Remove(static_cast<QelIKvoObject*>(given), 0);
          },
          static_cast<QelIKvoObject*>(plane));
  QelKvoDebug::EventsOnImplicit = 1;
  QelOffsetSurface* const offset = model->CreateOffsetSurface(2, plane, limits);
  QelKvoDebug::EventsOnImplicit = 0;
  EXPECT_EQ(offset->GetReference(), plane);
  // The offset was the last user of the plane that the callback removed, so both go and the count
  // falls to 0.
  model->Remove(offset, 0);
  EXPECT_EQ(CountOf(model), 0u);
}

TEST(RefusedWork, ACallbackCantCloseAModelThatTheWorkReads) {
  // The circle lies in one model and the plane in the other. The projection creates objects beside
  // the plane while it still reads the circle, so the callback tries to close the model that is
  // only read.
  const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0)), read(QelCreateKvoContainer(0, 1.0));
  const QelCircle* const circle = read->CreateCircle(2, QelMathPlane());
  QelPlane* const plane = model->CreatePlane(QelMathPlane());
  QelKvoContainer::GetContainer(model.get(), QelKvoOrdinary)
      ->SetCallback(
          [](QelIKvoObject*, int what, void* factory) {
            if (what != QelKvoCreated) return;
            EXPECT_NE(QelCloseKvoContainer(static_cast<QelGeoFactory*>(factory)), 0);
          },
          read.get());
  QelPCurve* projected = nullptr;
  QelKvoDebug::EventsOnImplicit = 1;
  EXPECT_EQ(circle->CreateProjection(plane, projected), 0);
  QelKvoDebug::EventsOnImplicit = 0;
  EXPECT_TRUE(projected);
}

// What an application hangs on an object, and does while that is being saved.
struct Note final : QelKvoStreamAttribute {
  static const QelKvoAttrId& GetId() {
    // The id carries the function that makes a note on loading. Such a note has no act, so a
    // loaded copy doesn't repeat what the original did.
    static const QelKvoAttrId id("Note", "Tests", []() -> QelKvoStreamAttribute* { return new Note; });
    return id;
  }
  const QelKvoAttrId* GetAttrId() const override { return &GetId(); }
  int _IsStreamable(int, unsigned char&) const override { return 1; }
  void Stream(QelKvoStream&) const override {
    // Run from a copy, because the act may take the note off its object and so destroy the very
    // function that is running.
    if (const auto run = act) run();
  }

  std::function<void()> act;
};

TEST(RefusedWork, AnAttributeCantEndTheSaveOfItsObject) {
  const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0));
  // The acts capture this variable by reference, so they reach the point of the current round, not
  // the one from when they were written down.
  QelCartesianPoint* point = nullptr;
  // The counts build up, as the rounds share one model. The first leaves its point, 1. The second
  // adds another that loses just its note, 2. The third makes it 3 and removes the new one, 2
  // again.
  const struct {
    const char* what;
    std::function<void()> act;
    unsigned left;
  } cases[] = {{"closes the model", [&] { EXPECT_NE(QelCloseKvoContainer(model.get()), 0); }, 1},
               {"takes itself off", [&] { point->DeleteAllAttribute(); }, 2},
               {"removes its object", [&] { model->Remove(point, 0); }, 2}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    point = model->CreateCartesianPoint(1, 2, 3);
    auto* const note = new Note;
    note->act = c.act;
    point->PutAttribute(note);
    // After this the test holds no reference of its own, so taking the note off the point can
    // really end it.
    note->Release();
    // Read before the save, since in the last case the point no longer exists afterwards. The copy
    // must have it even then.
    const unsigned tag = point->GetTag();
    const QelFactoryOwner copy(QelDuplicateKvoContainer(model.get()));
    EXPECT_TRUE(copy->FindObjectFromTag(tag));
    EXPECT_EQ(CountOf(model), c.left);
  }
}

// The variable is read once in a process: this test needs its own.
TEST(PurgedEquations, CachesInUseStay) {
  // Has to come before the first model is made, or the value might already have been read.
  setenv("QelKvoFeaturePurgeEquations", "1", 1);
  const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0));
  const QelCircle* const circle = model->CreateCircle(2, QelMathPlane());
  QelPlane* const plane = model->CreatePlane(QelMathPlane());
  // The second round asks for the same boxes again, when equations from the first may have been
  // purged.
  for (int i = 0; i < 2; ++i) {
    QelMathBox box;
    circle->GetBoundingBox(box);
    EXPECT_NEAR(box.GetHigh().GetX(), 2, 0.01);
    plane->GetBoundingBox(box);
    EXPECT_GT(box.GetHigh().GetX(), 2);
  }
}

}  // namespace
