/*
 * Tests services that look at a whole model: which objects count as the user's own, which ones
 * nothing needs, how they are counted by type, and how tags are carried over from another model.
 * The first fixture puts one plane into the model and lets the tests build users on it, so that
 * the expected lists follow from who needs whom. The second sets up pairs of source and target
 * objects in two models, runs the tag synchronization and reads back all tags. Failures there have
 * to leave the tags as they were.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>
#include <memory>
#include <new>
#include <string>
#include <utility>
#include <vector>

#include "library/QelClassTest.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelTestAllocations.h"
#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPointOnCurve.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelKvoObject.h"
#include "platform/objects/QelTestSupport.h"

namespace {

// Services that go through a whole model.
class QelContainerWalksTest : public QelClassTest {
 protected:
  using Objects = QelListPtrQelIKvoObject;

  QelPLine* CreateLine(QelPlane* support) {
    return factory->CreatePLine(support->CreateParam(0, 0), support->CreateParam(3, 4), support);
  }
  Objects GetFederators(unsigned options = 0, QelGeometricType type = QelGeometry::TypeCode) {
    Objects federators;
    services._GetFederators(factory.get(), federators, options, type);
    return federators;
  }

  QelKvoDebug& services = QelKvoDebug::Services();
  // Made anew for each test of this fixture, so the plane is part of the expected lists and counts
  // even where a test doesn't mention it.
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
};

TEST_F(QelContainerWalksTest, WhatASurfaceKeepsMakesItNoHelper) {
  QelPCurve* kept = CreateLine(plane);
  QelPLine* const other = CreateLine(factory->CreatePlane(QelMathPlane()));
  const QelPtr<QelIKvoObject> border(kept), helper(other->GetSupport());
  // Now the line needs the plane and the plane keeps the line. The plane still has to count as
  // explicit, unlike the second plane, which is there only for its line.
  static_cast<QelSurfaceKvo&>(*plane->GetImplKvo()).GetProtectedPCurves().Add(kept);
  services._SynchronizeExplicitWithNullUseCount(factory.get());
  EXPECT_TRUE(plane->IsExplicit());
  EXPECT_FALSE(border->IsExplicit());
  EXPECT_FALSE(helper->IsExplicit());
  EXPECT_TRUE(other->IsExplicit());
  EXPECT_EQ(GetFederators(), (Objects{plane, other}));
  services._PurgeNonPersistent(0);
  EXPECT_TRUE(border && helper);
  // Two planes and two lines: the purge took none of them, not even the two that aren't explicit.
  EXPECT_EQ(GetCount(), 4u);
}

TEST_F(QelContainerWalksTest, FederatorsAreTheUsersObjects) {
  QelCircle* const circle = factory->CreateCircle(2, QelMathPlane(), 0, 1);
  QelPointOnCurve* const point = factory->CreatePointOnCurve(circle->CreateParam(0.5), circle);
  EXPECT_EQ(GetFederators(), (Objects{plane, circle, point}));
  // The circle is missing because the point stands on it. The plane has no user and stays.
  EXPECT_EQ(GetFederators(2), (Objects{plane, point}));  // only roots
  EXPECT_EQ(GetFederators(0, QelCurve::TypeCode), (Objects{circle}));
  services._Show(point);
  // Only the point was shown, and with this option only shown objects are given.
  EXPECT_EQ(GetFederators(1), (Objects{point}));
  point->QelAddRefFrom(this);  // an application's hold is no use
  EXPECT_EQ(GetFederators(2), (Objects{plane, point}));
  point->QelReleaseFrom(this);
}

TEST_F(QelContainerWalksTest, LeaksAreWhatNothingNeeds) {
  QelPLine* const line = CreateLine(plane);
  QelCartesianPoint* const point = factory->CreateCartesianPoint(1, 2, 3);
  Objects unused, unreached;
  // The line needs the plane, so starting from the line only the point is out of reach. The point
  // also has no user and is in both lists.
  EXPECT_TRUE(services._GetNewObjectLeaks(factory.get(), {line}, unused, unreached));
  EXPECT_EQ(unreached, (Objects{point}));
  EXPECT_EQ(unused, (Objects{point}));
  // Needs lead from the line to the plane and not back, so now the line is out of reach. The lists
  // are passed again and have to hold just the new answer.
  EXPECT_TRUE(services._GetNewObjectLeaks(factory.get(), {plane, point}, unused, unreached));
  EXPECT_EQ(unreached, (Objects{line}));
  EXPECT_FALSE(services._GetNewObjectLeaks(factory.get(), {line, point}, unused, unreached));

  EXPECT_FALSE(services._GetNotPersistent(factory.get(), unused, unreached));
  line->SetMode(QelKvoOrdinary);
  plane->SetMode(QelKvoOrdinary);
  EXPECT_TRUE(services._GetNotPersistent(factory.get(), unused, unreached));
  // Both are out of reach, but the plane is still used by the line, so only the line is unused.
  EXPECT_EQ(unreached, (Objects{plane, line}));
  EXPECT_EQ(unused, (Objects{line}));
  services._PurgeNonPersistent(1);
  // The point is left. The purge took the plane as well as the line, although the plane had a user
  // before.
  EXPECT_EQ(GetCount(), 1u);
}

TEST_F(QelContainerWalksTest, StatisticsRoundHalfUp) {
  struct Case {
    int circles, points;
    const char* percentages[2];
  };
  // Of 8 objects, 7 are 87.5% and 1 is 12.5%; both halves go up, so the column adds up to 101. Of
  // 1000, 87.6% and 12.4% become 88 and 12.
  for (const Case& c :
       {Case{3, 1, {"   75%", "   25%"}}, {7, 1, {"   88%", "   13%"}}, {876, 124, {"   88%", "   12%"}}}) {
    Objects objects;
    // The points go in first, yet the circles are expected on the first line, so the output
    // doesn't simply follow the list.
    for (int i = 0; i < c.points; ++i) objects.Append(factory->CreateCartesianPoint(i, 0, 0));
    for (int i = 0; i < c.circles; ++i) objects.Append(factory->CreateCircle(2, QelMathPlane(), 0, 1));
    QelKvoOutput output(3);
    services._DumpStatsGeometricTypes(objects, output);
    const auto line = [](const char* name, int count, const char* percentage) {
      const std::string number = std::to_string(count);
      // Right-aligns the name in 36 columns and the number in 10: QelCircleKvo has 12 letters and
      // gets 24 spaces. A name longer than 36 would make the unsigned count wrap around.
      return std::string(6 + 30 - std::strlen(name), ' ') + name + " : " +
             std::string(10 - number.size(), ' ') + number + percentage + "\n";
    };
    EXPECT_EQ(output.GetText(), line("QelCircleKvo", c.circles, c.percentages[0]) +
                                    line("QelCartesianPointKvo", c.points, c.percentages[1]));
  }
}

TEST_F(QelContainerWalksTest, ContentsByTag) {
  QelPLine* const line = CreateLine(plane);
  QelKvoContents* contents = nullptr;
  services._GetContents(factory.get(), contents);
  // The caller owns the contents. They are taken over before the assertion, so that a failure
  // there doesn't leak them.
  const std::unique_ptr<QelKvoContents> owner(contents);
  ASSERT_NE(contents, nullptr);
  EXPECT_EQ(contents->Size(), 2);
  EXPECT_EQ(*contents->Find(line->GetTag()), line);
}

// Objects take over tags of another model, where each pair gives the place of an object and the tag it gets.
class QelCarriedTagsTest : public QelClassTest {
 protected:
  // The tags of all objects afterwards.
  std::vector<unsigned> Carry(int count, const std::vector<std::pair<int, unsigned>>& pairs) {
    const QelFactoryOwner other(QelCreateKvoContainer(0, 1.0));
    std::vector<QelIKvoObject*> objects;
    while (static_cast<int>(objects.size()) < count)
      objects.push_back(factory->CreateCartesianPoint(1, 2, 3));
    QelKvoObjectMap map;
    for (const auto& [place, tag] : pairs) {
      QelIKvoObject* const source = other->CreateCartesianPoint(1, 2, 3);
      // The source gets the tag and two more marks, its stream origin and being shown, which a
      // fresh object doesn't have. They make visible below whether everything went to the same
      // target.
      source->GetImplKvo()->SetTag(tag);
      source->GetImplKvo()->SetStreamOrigin(QelKvoReadFromStream);
      source->GetImplKvo()->Show();
      map.Set(source, objects[static_cast<std::size_t>(place)]);
    }
    QelKvoDebug::Services()._SynchronizeTags(factory.get(), &map);
    std::vector<unsigned> tags;
    for (const QelIKvoObject* const object : objects) {
      tags.push_back(object->GetTag());
      EXPECT_EQ(factory->FindObjectFromTag(object->GetTag()), object);
      // What else the sources bring along goes to the same objects.
      const bool isCarried = std::any_of(pairs.begin(), pairs.end(),
                                         [&](const auto& pair) { return pair.second == object->GetTag(); });
      EXPECT_EQ(object->GetImplKvo()->IsShown(), isCarried);
      EXPECT_EQ(object->IsFromStream(), isCarried);
    }
    return tags;
  }
};

TEST_F(QelCarriedTagsTest, TagsChangePlaces) {
  // The objects start with 1, 2 and 3, so each wanted tag is still in use by another of them.
  // Giving them out one after the other would collide.
  EXPECT_EQ(Carry(3, {{0, 2}, {1, 3}, {2, 1}}), (std::vector<unsigned>{2, 3, 1}));
}

TEST_F(QelCarriedTagsTest, OthersMakeRoom) {
  // The tags start as 1 to 4. The first object takes 4, so the last one has to leave it and gets
  // 10, one above the highest carried tag. A source with tag 0 has nothing to give, and the third
  // object keeps 3.
  EXPECT_EQ(Carry(4, {{0, 4}, {1, 9}, {2, 0}}), (std::vector<unsigned>{4, 9, 3, 10}));
  EXPECT_EQ(factory->CreateCartesianPoint(1, 2, 3)->GetTag(), 11u);
}

TEST_F(QelCarriedTagsTest, NobodyUsesUpTheRange) {
  // The second tag is refused, and the valid 7 of the first pair must not have been given out by
  // then.
  EXPECT_EQ(ErrorCodeOf([&] { Carry(2, {{0, 7}, {1, 0xF0000000}}); }), 0x20002u);
  EXPECT_EQ(factory->FindObjectFromTag(7), nullptr);  // nothing has changed
}

TEST_F(QelCarriedTagsTest, ObjectsOfAnotherModelAreRefused) {
  const QelFactoryOwner other(QelCreateKvoContainer(0, 1.0));
  QelIKvoObject *const own = factory->CreateCartesianPoint(1, 2, 3), *const foreign =
                                                                         other->CreateCartesianPoint(1, 2, 3);
  QelKvoObjectMap map;
  // The second object of a pair has to belong to the model that is synchronized. Here it belongs
  // to the other one.
  map.Set(own, foreign);
  EXPECT_THROW(QelKvoDebug::Services()._SynchronizeTags(factory.get(), &map), QelFatalException);
}

TEST_F(QelCarriedTagsTest, WithoutMemoryNothingChanges) {
  const QelFactoryOwner other(QelCreateKvoContainer(0, 1.0));
  QelKvoObjectMap map;
  QelIKvoObject* objects[2];
  for (QelIKvoObject*& object : objects) object = factory->CreateCartesianPoint(1, 2, 3);
  // The sources get the tags 1 and 2 in the order they are made. The first goes to objects[1] and
  // the second to objects[0], so success means that the two tags are exchanged.
  for (const int k : {1, 0}) map.Set(other->CreateCartesianPoint(1, 2, 3), objects[k]);
  // Each round lets the allocations fail at a later point, until the call gets through. After each
  // failure both tags have to be the old ones, and the same map is used again.
  for (int n = 0;; ++n) {
    try {
      const QelFailingAllocations failing(n);
      QelKvoDebug::Services()._SynchronizeTags(factory.get(), &map);
    } catch (const std::bad_alloc&) {
      ASSERT_EQ(objects[0]->GetTag(), 1u);
      ASSERT_EQ(objects[1]->GetTag(), 2u);
      continue;
    }
    // At least one round must have failed, or the test would have shown nothing about missing
    // memory.
    EXPECT_GT(n, 0);
    EXPECT_EQ(objects[0]->GetTag(), 2u);
    EXPECT_EQ(objects[1]->GetTag(), 1u);
    break;
  }
}

}  // namespace
