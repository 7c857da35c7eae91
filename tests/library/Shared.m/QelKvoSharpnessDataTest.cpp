/*
 * Exercises the records that tell how two curves meet at an edge, or two edges at a vertex. A
 * record stands in a chain of its main object and in one of each object that it is about, so the
 * tests link, remove and assign records and then count along these chains. Constructing a record
 * doesn't link it, which is why Add does so by hand; what is linked to the edge is deleted with
 * it. The later tests check which pairs of objects a record matches and what its dump says.
 */
#include "platform/interfaces/QelKvoSharpnessData.h"

#include <gtest/gtest.h>

#include <utility>

#include "platform/framework/QelKvoOutput.h"
#include "platform/interfaces/QelKvoSharpnessDataEdge.h"
#include "platform/interfaces/QelKvoSharpnessDataVertex.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathConstants.h"
#include "platform/mathematics/QelMathPlane.h"
#include "tests/library/QelClassTest.h"
#include "tests/platform/framework/QelTestReports.h"
#include "tests/platform/objects/QelTestGeometry.h"

namespace {

// An edge or a vertex, which keeps the chain of its records and deletes them in the end.
class Topology final : public TestGeometryKvo {
 public:
  explicit Topology(QelGeometricType type) : _type(type) {}
  ~Topology() override { QelKvoSharpnessData::QelDeleteSharpnessDataForMainKvoObject(first); }

  QelGeometricType GetVolatileType() const override { return _type; }
  bool IsATypeOf(QelGeometricType code) const override { return QelIsTypeOf(_type, code); }
  int GetType() const override { return 0; }
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }
  QelKvoObject* NewSameType(QelKvoContainer*) const override { return nullptr; }

  void LinkSharpnessDataAsMain(QelKvoSharpnessData* data) override {
    // New records go to the front, so the head is the one linked last and its next is the former
    // head.
    data->SetNextForMainKvoObject(std::exchange(first, data));
  }
  void UnlinkSharpnessDataAsMain(QelKvoSharpnessData* data) override {
    // The head moves on first, then the walk bridges the gap that the record leaves further down.
    // The record keeps its own link, which is read here in both steps.
    if (first == data) first = data->NextForMainKvoObject();
    for (auto* record = first; record; record = record->NextForMainKvoObject()) {
      if (record->NextForMainKvoObject() == data)
        record->SetNextForMainKvoObject(data->NextForMainKvoObject());
    }
  }
  int GetCount() const {
    int count = 0;
    for (auto* record = first; record; record = record->NextForMainKvoObject()) ++count;
    return count;
  }

  QelKvoSharpnessData* first = nullptr;

 private:
  QelGeometricType _type;
};

class QelKvoSharpnessDataTest : public QelClassTest {
 protected:
  QelKvoObject* CreateCurve() {
    return factory->CreatePLine(plane->CreateParam(0, 0), plane->CreateParam(1, 0), plane)->GetImplKvo();
  }
  // The edge owns the record that is returned, so callers don't delete it. The second curve may be
  // null, and then the record joins the chain of the first alone.
  QelKvoSharpnessDataEdge* Add(QelKvoObject* first, QelKvoObject* second, short orientation = 0) {
    auto* const record = new QelKvoSharpnessDataEdge(&edge, first, second, 1, 1, 0.1, orientation);
    edge.LinkSharpnessDataAsMain(record);
    for (QelKvoObject* const curve : {first, second}) {
      if (curve) curve->LinkSharpnessDataAsBounded(record);
    }
    return record;
  }
  void Remove(QelKvoObject* curve) { factory->Remove(curve->GetInterface(), 0); }

  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  QelKvoObject* const a = CreateCurve();
  QelKvoObject* const b = CreateCurve();
  // Declared last and so destroyed first: its destructor deletes the records before the base class
  // of the fixture is torn down.
  Topology edge{0x8011005};
};

TEST_F(QelKvoSharpnessDataTest, GoesWithTheFirstOfItsObjects) {
  Add(a, b);
  QelKvoSharpnessDataEdge* const ofB = Add(b, nullptr);
  QelKvoSharpnessDataEdge* const ofA = Add(a, nullptr);
  // Counting starts at the record itself and follows the chain of the given object: ofA and then
  // the record of a and b make 2.
  EXPECT_EQ(ofA->CountForBoundedKvoObject(a), 2u);
  EXPECT_EQ(ofB->CountForBoundedKvoObject(b), 2u);
  EXPECT_EQ(ofB->CountForBoundedKvoObject(a), 1u);                 // a stranger
  a->LinkSharpnessDataAsBounded(ofA->NextForBoundedKvoObject(a));  // a second time changes the order only
  // The record of a and b has moved to the front of the chain of a, so nothing follows ofA any
  // more.
  EXPECT_EQ(ofA->CountForBoundedKvoObject(a), 1u);

  // Both records about a go with it. The shared one has to leave the chain of b as well, where ofB
  // then stands alone.
  Remove(a);
  EXPECT_EQ(edge.GetCount(), 1);
  EXPECT_EQ(edge.first, ofB);
  EXPECT_EQ(ofB->CountForBoundedKvoObject(b), 1u);

  Add(b, CreateCurve());
  // The head is emptied in the same step, or the destructor of the edge would delete these records
  // a second time.
  QelKvoSharpnessData::QelDeleteSharpnessDataForMainKvoObject(std::exchange(edge.first, nullptr));
  Remove(b);  // reads no record that is gone
}

TEST_F(QelKvoSharpnessDataTest, LeavesPartOfAChain) {
  QelKvoObject* const c = CreateCurve();
  Add(a, c);
  Add(b, nullptr);
  Add(c, a);
  QelKvoSharpnessDataEdge* const first = Add(b, c);
  // From the front the edge's chain holds (b, c), (c, a), (b) and (a, c). The second and the last
  // go, since a may stand in either place of the pair, and two are left.
  first->DeleteWithBoundedKvoObjectForMainKvoObject(a);
  EXPECT_EQ(edge.GetCount(), 2);
  EXPECT_EQ(first->CountForBoundedKvoObject(c), 1u);
  first->DeleteForMainKvoObject();
  EXPECT_EQ(edge.GetCount(), 1);
  Remove(b);  // no longer knows the record
  EXPECT_EQ(edge.GetCount(), 1);
}

TEST_F(QelKvoSharpnessDataTest, AssignsNoLinks) {
  Add(a, b);
  QelKvoSharpnessDataEdge* const first = Add(a, b);
  {
    // The copy stands in no chain. If the assignment took over links too, deleting along the
    // copy's chain would reach the records of the edge, and the two counts below would drop.
    QelKvoSharpnessDataEdge copy(&edge, a, nullptr, 2, 0, 0, 0);
    copy = *first;
    EXPECT_TRUE(copy.IsSameContext(first));
    copy.DeleteForMainKvoObject();
  }
  EXPECT_EQ(edge.GetCount(), 2);
  EXPECT_EQ(first->CountForBoundedKvoObject(a), 2u);

  // A record that stands in a chain leaves it with the object that it was about.
  QelKvoObject* const c = CreateCurve();
  // With its new contents the record is no longer about c, so removing c must not delete it: it
  // stays in the edge's chain beside the two from above, which makes 3.
  QelKvoSharpnessDataEdge* const other = Add(c, nullptr);
  *other = *first;
  Remove(c);
  EXPECT_EQ(edge.GetCount(), 3);
}

TEST_F(QelKvoSharpnessDataTest, KnowsTheJunctionItIsAbout) {
  Topology vertex(0x8010005), edge2(0x8011005);
  // Giving the same curve twice makes a record about one object; the second is left null.
  const QelKvoSharpnessDataEdge pair(&edge, a, b, 1, 1, 0, 1), single(&edge, a, a, 1, 1, 0, 0);
  const QelKvoSharpnessDataVertex corner(&vertex, &edge, &edge2, 1, 0), end(&vertex, &edge, nullptr, 1, 0);
  EXPECT_EQ(single.GetBoundedKvoObject2(), nullptr);
  // An orientation of 0 matches any, another one has to be equal. The curves at an edge must come
  // in the record's order, while the edges of the corner are found in reverse too. The same object
  // given twice matches a record about one object if acceptSingle is set.
  const struct {
    const QelKvoSharpnessData& record;
    QelKvoObject *first, *second;
    bool acceptSingle;
    short orientation;
    bool expected;
  } cases[] = {{pair, a, b, false, 0, true},
               {pair, a, b, false, 1, true},
               {pair, a, b, false, -1, false},
               {pair, b, a, false, 0, false},
               {pair, a, a, true, 0, false},
               {single, a, nullptr, false, 0, true},
               {single, a, a, false, 0, false},
               {single, a, a, true, 0, true},
               {corner, &edge2, &edge, false, 0, true},
               {end, &edge, &edge, false, 0, false},
               {end, &edge, &edge, true, 0, true}};
  for (const auto& [record, first, second, acceptSingle, orientation, expected] : cases) {
    EXPECT_EQ(record.IsEquivalentBoundingContext(first, second, acceptSingle, orientation), expected)
        << &record - &cases[0].record;
  }
  EXPECT_FALSE(corner.IsSameContext(&pair));

  QelTestReports reports;
  EXPECT_FALSE(pair.IsSameContext(nullptr));
  // The one report comes from the null argument above. A vertex as main object of an edge record,
  // or a plane in place of a curve, leaves the pointer null instead.
  const QelKvoSharpnessDataEdge wrong(&vertex, plane->GetImplKvo(), nullptr, 1, 1, 0, 0);
  EXPECT_EQ(reports.GetCount(), 1);  // objects of another type go without a word
  EXPECT_EQ(wrong.GetMainKvoObject(), nullptr);
  EXPECT_EQ(wrong.GetBoundedKvoObject1(), nullptr);
}

TEST_F(QelKvoSharpnessDataTest, DumpsWhatMeetsAndHow) {
  const std::string nameOfA = "QelPLineKvo " + std::to_string(a->GetTag());
  const std::string nameOfB = "QelPLineKvo " + std::to_string(b->GetTag());
  // The factory didn't make this edge, so it gets a tag by hand for the dump to name it by.
  edge.SetTag(7);
  const std::string nameOfEdge = std::string(edge.IsA()) + " 7";
  const auto dump = [](const QelKvoSharpnessData& record, bool isPersistent) {
    QelKvoOutput output(3);
    output.SetDedicatedToPersistentData(isPersistent);
    record.Dump(output, true);
    return output.GetText();
  };
  // A persistent dump leaves the chain links out. Values come as words: -1 as concave, 14 as
  // smooth with an inverted second face, and the angle of pi/2 in degrees.
  EXPECT_EQ(dump(QelKvoSharpnessDataEdge(&edge, a, b, 14, -1, QelPIBY2, 1), true),
            "QelKvoShapnessData :   Edge : " + nameOfEdge +
                "\n"
                "                     Curve1 : " +
                nameOfA +
                "\n"
                "                     Curve2 : " +
                nameOfB +
                "\n"
                "                SecondFace Ori = 1\n"
                "                _MinSharpAngle : 90 deg.\n"
                "                _Continuity :  (second face has been artificially inverted) SMOOTH\n"
                "                 _Convexity : CONCAVE\n");
  // With a single edge the dump names it in both places. The missing vertex and a continuity
  // without a word are marked as errors, and the links are NULL because the record was never
  // linked.
  EXPECT_EQ(dump(QelKvoSharpnessDataVertex(nullptr, &edge, nullptr, 5, 0), false),
            "QelKvoShapnessData : Vertex : NULL * * * ERROR * * *\n"
            "                      Edge1 : " +
                nameOfEdge +
                "\n"
                "                      Edge2 : " +
                nameOfEdge +
                "\n"
                "             _MinSharpAngle : 0 deg.\n"
                "                _Continuity : 5 * * * ERROR * * *\n"
                "                _pNextForMainKvoObject : NULL\n"
                "            _pNextForBoundedKvoObject1 : NULL\n"
                "            _pNextForBoundedKvoObject2 : NULL\n");
}

}  // namespace
