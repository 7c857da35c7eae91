/*
 * Compares whole models through the debug services and checks both the verdict and the list of
 * differing objects. The inherited factory often holds the first model; the second is a copy made
 * by saving and loading, a container filled by hand, or the same factory again. What the services
 * write lands in output, which the tests read or print when a comparison fails. The comparisons of
 * a test share the list differences, so an expected size also depends on what the list held
 * before.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <string>
#include <string_view>
#include <utility>

#include "library/QelClassTest.h"
#include "library/QelMakings.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelContactCurve.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelNurbsCurve.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/interfaces/QelTabulatedCylinder.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelKvoName.h"
#include "platform/objects/QelParameterizationOption.h"

namespace {

// Comparisons of two whole models. They write what they find to the standard output.
class QelModelComparisonTest : public QelClassTest {
 protected:
  // The body runs after the members are built, and the destructor's body before they are
  // destroyed, so the pointer is registered only while output lives.
  QelModelComparisonTest() { QelKvoOutput::Redirect(1, &output); }
  ~QelModelComparisonTest() override { QelKvoOutput::Redirect(1, nullptr); }

  // A quarter of the circle of radius 2, when it has the right weights.
  QelNurbsCurve* CreateArc(bool isRational) {
    // The middle weight is the cosine of half the 90 degree angle. At parameter 0.5 it gives x = y
    // = (0.5 + 0.7071) / (0.5 + 0.3536) = 1.4142, a point at distance 2 from the origin; without
    // weights x = y = 1.5, which is outside the circle.
    const double ends[] = {0, 1}, weights[] = {1, std::sqrt(0.5), 1};
    const int multiplicities[] = {3, 3};
    QelMathSetOfPoints poles(3);
    poles.SetPoint({2, 0, 0}, 0);
    poles.SetPoint({2, 2, 0}, 1);
    poles.SetPoint({0, 2, 0}, 2);
    return factory->CreateNurbsCurve(QelKnotVector(2, false, 2, ends, multiplicities), isRational, poles,
                                     isRational ? weights : nullptr, QelKeepKnots);
  }

  QelKvoOutput output{3};
  QelKvoDebug& services = QelKvoDebug::Services();
  QelListPtrQelIKvoObject differences;
};

// The search for contact curves starts again from nullptr after each removal, since a removed
// object can't serve as the place to go on from.
TEST_F(QelModelComparisonTest, ASavedModelIsTheSame) {
  for (const QelMaking& making : QelGetMakings()) {
    QelRow row = making.row;
    making.make(*factory, row);
  }
  // Contact curves are never saved.
  while (QelGeometry* const contact = factory->Next(nullptr, QelContactCurve::TypeCode))
    factory->Remove(contact, 0);
  QelCartesianPoint* const point = factory->CreateCartesianPoint(1, 2, 3);
  const QelFactoryOwner copy(QelDuplicateKvoContainer(factory.get()));
  EXPECT_TRUE(services._CompareFactories(factory.get(), copy.get(), differences)) << output.GetText();
  EXPECT_EQ(differences.Size(), 0);
  constexpr QelGeometricType kAny = QelGeometry::TypeCode;
  for (QelGeometry* object = nullptr; (object = factory->Next(object, kAny));) {
    // Tags survive saving and loading, so they pair the objects of the two models. The distance
    // has to be exactly 0, as no digit may be lost on the way.
    const QelIKvoObject* const read = copy->FindObjectFromTag(object->GetTag());
    if (const auto* const curve = QelCast<QelCurve>(object)) {
      EXPECT_EQ(services._MaxSquareDistanceCrvCrv(curve, QelCast<QelCurve>(read)), 0.0) << QelKvoName(object);
    }
    if (const auto* const surface = QelCast<QelSurface>(object)) {
      EXPECT_EQ(services._MaxSquareDistanceSurSur(surface, QelCast<QelSurface>(read)), 0.0)
          << QelKvoName(object);
    }
  }

  auto* const copied = QelCast<QelCartesianPoint>(copy->FindObjectFromTag(point->GetTag()));
  copied->SetY(4);
  EXPECT_FALSE(services._CompareFactories(factory.get(), copy.get(), differences));
  // The list gets the object of the second model, not its partner point in the first.
  EXPECT_EQ(differences, (QelListPtrQelIKvoObject{copied}));
  copy->Remove(copied, 0);
  differences.RemoveAll();
  // With the partner gone, only the verdict and the message can tell of the difference.
  EXPECT_FALSE(services._CompareFactories(factory.get(), copy.get(), differences));
  EXPECT_EQ(differences.Size(), 0);  // nothing is there to be listed
  EXPECT_TRUE(output.GetText().ends_with("The object which tag is :" + std::to_string(point->GetTag()) +
                                         "has no correspondant in second Factory\n"));
}

// What can't be told any more is the same as nothing.
TEST_F(QelModelComparisonTest, AnObjectOnAClosedModelDiffers) {
  QelFactoryOwner other(QelCreateKvoContainer(0, 1.0));
  QelCurve* const profile = other->CreateLine(QelMathO, QelMathPoint(5, 0, 0));
  QelIKvoObject* const swept = factory->CreateTabulatedCylinder(profile, QelMathDirection(0, 0, 1), 0, 3);
  // This point has no tie to the other model, so it must stay out of the list at the end.
  factory->CreateCartesianPoint(1, 2, 3);
  EXPECT_TRUE(services._CompareFactories(factory.get(), factory.get(), differences)) << output.GetText();
  // The swept surface lies in factory but its profile in other. Closing other takes the profile
  // away, and the surface then differs even from itself.
  other.reset();
  EXPECT_FALSE(services._CompareFactories(factory.get(), factory.get(), differences));
  EXPECT_EQ(differences, (QelListPtrQelIKvoObject{swept}));
}

// Also what dumps don't tell, such as the functions of a curve by equations.
TEST_F(QelModelComparisonTest, TheLastNumberOfEachDefinitionCounts) {
  for (const QelMaking& making : QelGetMakings()) {
    const std::size_t count = making.row.GetNumberOfNumbers();
    // The last numbers of these drafts are limits of their supports, which no file holds.
    if (count == 0 || std::string_view(making.name).starts_with("DraftSurface between")) continue;
    const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0)), other(QelCreateKvoContainer(0, 1.0));
    // One percent more turns 10 into 10.1. A last number of 0 would stay 0 and leave both models
    // alike, so the rows used here must end in something else.
    QelRow row = making.row, otherRow = row.WithNumber(count - 1, 1.01 * row[count - 1]);
    making.make(*model, row);
    making.make(*other, otherRow);
    EXPECT_FALSE(services._CompareFactories(model.get(), other.get(), differences)) << making.name;
  }
}

TEST_F(QelModelComparisonTest, DistancesOfCurves) {
  const QelNurbsCurve* const arc = CreateArc(true);
  EXPECT_EQ(services._MaxSquareDistanceCrvCrv(arc, arc), 0.0);
  // Points with the same parameter are compared, not nearest points. At 0.5 the squared distance
  // is 2 * 0.0858 * 0.0858 = 0.0147, but near 0.25 it reaches 0.0195, as the two curves also run
  // at different speeds.
  EXPECT_NEAR(services._MaxSquareDistanceCrvCrv(arc, CreateArc(false)), 0.0195341628, 1e-10);
  const QelPtr<QelCurve> gone(CreateArc(true));
  factory->Remove(gone.Get(), 0);
  EXPECT_EQ(services._MaxSquareDistanceCrvCrv(arc, gone.Get()), std::numeric_limits<double>::infinity());
}

TEST_F(QelModelComparisonTest, ApproximationsMayDifferByLessThanAThousandth) {
  const double ends[] = {0, 1};
  const int multiplicities[] = {2, 2};
  const QelKnotVector knots(1, false, 2, ends, multiplicities);
  QelMathGridOfPoints poles(2, 2);
  // The index i counts through the corners: 0 to 3 give (0, 0), (5, 0), (0, 5) and (5, 5).
  for (int i = 0; i < 4; ++i) poles.SetPoint({i % 2 * 5.0, i / 2 * 5.0, 0}, i % 2, i / 2);
  for (const auto& [error, isClose] : {std::pair{0.0009, true}, {0.0011, false}}) {
    const QelFactoryOwner exact(QelCreateKvoContainer(0, 1.0)), approximated(QelCreateKvoContainer(0, 1.0));
    exact->CreateNurbsSurface(knots, knots, 0, poles, nullptr, QelKeepKnots);
    QelMathGridOfPoints moved = poles;
    // A patch of degree 1 passes through its corner poles, so lifting this one by error makes
    // error the largest distance between the surfaces.
    moved.SetPoint({5, 5, error}, 1, 1);
    approximated->CreateNurbsSurface(knots, knots, 0, moved, nullptr, QelKeepKnots);
    EXPECT_EQ(services._CompareExactAndApproxNurbs(exact.get(), approximated.get(), differences), isClose);
    EXPECT_EQ(differences.Size(), isClose ? 0 : 1);
    // This comparison accepts both rounds, even with the pole 0.0011 off; each model holds just
    // one surface.
    EXPECT_TRUE(services._CompareExactAndApproxPNurbs(exact.get(), approximated.get(), differences));
  }
}

TEST_F(QelModelComparisonTest, OnlyChosenObjectsAreShown) {
  QelGeoFactory& helpers = *factory->GetImplicitGeoFactory();
  QelIKvoObject *const a = helpers.CreateCartesianPoint(1, 0, 0), *const b =
                                                                      helpers.CreateCartesianPoint(2, 0, 0);
  services._Show(a);
  // Showing b also hides what the list leaves out, which is why a is shown beforehand. The null
  // and the factory itself in the list must do no harm.
  services._SynchroShow(factory.get(), {b, nullptr, factory.get()});
  EXPECT_EQ(services._IsNoShow(a), 1);
  EXPECT_EQ(services._IsNoShow(b), 0);
  EXPECT_TRUE(b->IsExplicit());
}

}  // namespace
