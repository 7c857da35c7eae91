/*
 * Checks the maps that take a parameter on a reference curve to the matching one on another curve,
 * and back. Each kind of map is tried with numbers that can be worked out by hand: converting,
 * composing, simplifying, inverting, exchanging a curve, cloning, cutting to limits and measuring
 * the gap. A map holds a range on both sides, and whatever changes one side has to keep the other
 * in step. Calls that return a map may give a new one or the same one, so the helpers in the
 * fixture settle who owns it.
 */
#include "platform/objects/QelMapX.h"

#include <gtest/gtest.h>

#include <cmath>
#include <initializer_list>
#include <memory>

#include "platform/functions/QelMathPolynomX.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/objects/QelCloneManager.h"
#include "platform/objects/QelLinearMapX.h"
#include "platform/objects/QelMathFunctionMapX.h"
#include "platform/objects/QelSetOfPointsMapX.h"
#include "platform/objects/QelTestGeometry.h"

namespace {

QelCrvLimits Range(double low, double high) { return QelCrvLimits(low, high, nullptr); }

// The parameter that corresponds to a value on the reference curve, or on the curve.
double Forth(const QelMapX& map, double value, short mode = 1) {
  // One object serves as input and output, so the conversion also has to work in place.
  QelCrvParam param(value, nullptr);
  map.GetEquivalentParam(map.GetRefCurve(), param, param, mode);
  return param.GetParam();
}
double Back(const QelMapX& map, double value) {
  QelCrvParam param(value, nullptr);
  map.GetEquivalentParam(map.GetCurve(), param, param);
  return param.GetParam();
}

void ExpectLimits(const QelMapX& map, const QelCurve* side, double low, double high) {
  QelCrvLimits limits;
  map.GetLimits(side, limits);
  const auto [l, h] = limits.GetExtremities();
  EXPECT_NEAR(l, low, 1e-12);
  EXPECT_NEAR(h, high, 1e-12);
}

// Each couple is a parameter on the reference curve, then the one on the other curve.
QelMathSetOfPointsND Couples(std::initializer_list<std::pair<double, double>> couples) {
  QelMathSetOfPointsND set(2);
  for (const auto& couple : couples) {
    const double values[] = {couple.first, couple.second};
    set.AddPoint(values);
  }
  return set;
}

class QelMapXTest : public testing::Test {
 protected:
  // All three run along the x axis with the parameter as x, so the distance between two points is
  // the difference of their parameters. Only the first has an inner arc end, at 0.
  std::unique_ptr<TestCurve> _a = TestCurve::Line({0, 0, 0}, {1, 0, 0}, {-100, 0, 100});
  std::unique_ptr<TestCurve> _b = TestCurve::Line({0, 0, 0}, {1, 0, 0}, {-100, 100});
  std::unique_ptr<TestCurve> _c = TestCurve::Line({0, 0, 0}, {1, 0, 0}, {-100, 100});
  // Taken from the owners above, which therefore must be declared first.
  QelCurve *const a = _a->Get(), *const b = _b->Get(), *const c = _c->Get();

  std::unique_ptr<QelMapX> Compose(const QelMapX& first, const QelMapX& second) {
    return std::unique_ptr<QelMapX>(first.CreateComposition(&second));
  }
  // Simplify gives either the map itself or a new one. The same pointer must not get a second
  // owner, so it is compared first. When there is a new map, the old one is deleted on return.
  std::unique_ptr<QelMapX> Simplify(std::unique_ptr<QelMapX> map) {
    QelMapX* const simple = map->Simplify();
    if (simple == map.get()) return map;
    return std::unique_ptr<QelMapX>(simple);
  }
};

TEST_F(QelMapXTest, LinearMapTakesOneRangeToTheOther) {
  // The scale is 20 / 10 = 2. In the same direction 3 goes to 5 + 2 * 3 = 11, against it to 25 - 2
  // * 3 = 19.
  const QelLinearMapX same(a, Range(0, 10), b, Range(5, 25), 0, 1),
      against(a, Range(0, 10), b, Range(5, 25), 0, -1);
  EXPECT_EQ(Forth(same, 3), 11);
  EXPECT_EQ(Back(same, 11), 3);
  EXPECT_EQ(Forth(against, 3), 19);
  EXPECT_EQ(against.GetScale(), -2);
  EXPECT_EQ(against.GetShift(), 25);
  EXPECT_EQ(against.GetOrientation(), -1);
  // A range without length gives no scale to convert back with.
  EXPECT_EQ(ErrorCodeOf([&] { QelLinearMapX(a, Range(0, 1), b, Range(2, 2), 0, 1); }), 0x20019u);
}

TEST_F(QelMapXTest, ACurveNamesItsSide) {
  QelLinearMapX map(a, Range(0, 10), b, Range(5, 25), 0, 1);
  QelCrvParam param(3.0, nullptr);
  // This curve is on neither side of the map, so it can't tell the direction.
  EXPECT_EQ(ErrorCodeOf([&] { map.GetEquivalentParam(c, param, param); }), 0x20019u);
  QelEdgeCurve* const edge = QelEdgeCurve::CreateFor(nullptr);
  // The edge curve now stands for the reference side: 3 becomes 11, and the result carries the
  // parameter reference of the other curve.
  map.SetEdgeCurve(edge);
  map.GetEquivalentParam(edge, param, param);
  EXPECT_EQ(param.GetParam(), 11);
  EXPECT_EQ(param.GetParamReference(), _b->GetParamReference());
  edge->Release();
}

TEST_F(QelMapXTest, BareMap) {
  // A map with a single curve: limits that are set have no effect, and values pass through
  // unchanged.
  QelMapX bare(a);
  bare.SetLimits(a, Range(0, 1));
  ExpectLimits(bare, a, -100, 100);
  EXPECT_TRUE(bare.IsATypeOf(0));
  EXPECT_EQ(Forth(bare, 7), 7);
  EXPECT_FALSE(QelLinearMapX(a, Range(0, 1), b, Range(0, 1), 0, 1).IsATypeOf(0));
}

// b = 2a + 5, c = -a + 10, so b = 11 is c = 7.
TEST_F(QelMapXTest, CompositionThroughTheCommonCurve) {
  QelLinearMapX ab(a, 0, 10, b, 5, 25, 0.1, 2, 5);
  const QelLinearMapX ac(a, 2, 20, c, -10, 8, 0.2, -1, 10);
  // Both maps start from a, so the first is run backwards: 11 on b is 3 on a, which is 7 on c.
  // Their ranges on a share 2 to 10, which gives 9 to 25 on b and 0 to 8 on c. The gaps add up,
  // 0.1 + 0.2.
  const auto bc = Compose(ab, ac);
  ASSERT_TRUE(bc);
  EXPECT_EQ(bc->GetRefCurve(), b);
  EXPECT_EQ(Forth(*bc, 11), 7);
  ExpectLimits(*bc, b, 9, 25);
  ExpectLimits(*bc, c, 0, 8);
  EXPECT_DOUBLE_EQ(bc->GetMaxGap(), 0.3);
  ab.Invert();  // from b to a
  const auto again = Compose(ab, ac);
  ASSERT_TRUE(again);
  EXPECT_DOUBLE_EQ(Forth(*again, 11), 7);
  // The second map must have the common curve as its reference. Here it only ends on it, so there
  // is no composition.
  EXPECT_EQ(Compose(ac, ab), nullptr);
}

TEST_F(QelMapXTest, CouplesAreJoinedLinearly) {
  const auto couples = Couples({{3, 3}, {0, 0}, {1, 2}, {1, 2}, {2, 1}});  // the last runs back
  // The empty ranges are replaced by those of the couples. Sorted, they are 0, 1, 2 and 3 on the
  // reference curve; the double at 1 is dropped, and so is the couple at 2, whose value falls from
  // 2 to 1. Three are left. So 2 lies halfway between 1 and 3 and gives 2.5, and 5 gives 3 + 2 *
  // 0.5 = 4.
  QelSetOfPointsMapX map(a, Range(0, 0), b, Range(0, 0), 0, &couples, 1);
  EXPECT_EQ(map.GetNbPoints(), 3);
  ExpectLimits(map, a, 0, 3);
  EXPECT_EQ(Forth(map, 2), 2.5);
  EXPECT_EQ(Forth(map, 5), 4);  // the end segments go on
  EXPECT_EQ(map.Simplify(), &map);
  // The first argument chooses the direction: 1 from the reference curve, 0 back to it.
  const std::unique_ptr<QelMathFunctionX> forth(map.CreateFunctionX(1, 0, nullptr)),
      back(map.CreateFunctionX(0, 0, nullptr));
  EXPECT_EQ(forth->Eval(2), 2.5);
  EXPECT_EQ(back->Eval(2.5), 2);
  map.Invert();
  EXPECT_EQ(map.GetRefCurve(), b);
  EXPECT_EQ(Forth(map, 2.5), 2);

  const auto plateau = Couples({{0, 5}, {1, 3}, {2, 3}, {4, 1}});
  const QelSetOfPointsMapX falling(a, 0, 4, b, 1, 5, 0, &plateau, 1);
  EXPECT_EQ(falling.GetOrientation(), -1);
  // All of 1 to 2 on the reference curve goes to 3, so the way back has to choose.
  EXPECT_EQ(Back(falling, 3), 1);  // the low end
  EXPECT_EQ(Back(falling, 2), 3);
  // Equal couples merge, and the one that is left makes no segment.
  const auto one = Couples({{1, 1}, {1, 1}});
  EXPECT_EQ(ErrorCodeOf([&] { QelSetOfPointsMapX(a, 0, 4, b, 1, 5, 0, &one, 1); }), 0x20013u);
}

TEST_F(QelMapXTest, CouplesComposeExactly) {
  const auto first = Couples({{0, 0}, {1, 2}, {3, 3}}), second = Couples({{0, 10}, {2.5, 5}, {3, 0}});
  const QelSetOfPointsMapX ab(a, 0, 3, b, 0, 3, 0, &first, 1), bc(b, 0, 3, c, 0, 10, 0, &second, 1);
  const auto ac = Compose(ab, bc);
  ASSERT_TRUE(ac);
  for (double t = 0; t <= 3; t += 0.125) EXPECT_NEAR(Forth(*ac, t), Forth(bc, Forth(ab, t)), 1e-14) << t;
  // The inner couple of the second map, at 2.5, lies at 2 on the first curve. The composition
  // needs it along with 0, 1 and 3, or the values around 2 would be off.
  EXPECT_EQ(static_cast<QelSetOfPointsMapX&>(*ac).GetNbPoints(), 4);
}

TEST_F(QelMapXTest, SimplestForm) {
  const auto shifted = Couples({{0, 1}, {1, 3}, {3, 7}}), equal = Couples({{0, 0}, {1, 1}, {3, 3}});
  // The couples lie on one straight line in each case. A scale of 2 leaves type 3, equal
  // parameters with different ranges type 2, and equal ranges as well type 1. The gap of 0.5 has
  // to survive each time.
  const struct {
    const QelMathSetOfPointsND& couples;
    double curveLow, curveHigh;
    int type;
  } cases[] = {{shifted, 1, 7, 3}, {equal, 0, 2, 2}, {equal, 0, 3, 1}};
  for (const auto& test : cases) {
    const auto simple = Simplify(std::make_unique<QelSetOfPointsMapX>(a, 0, 3, b, test.curveLow,
                                                                      test.curveHigh, 0.5, &test.couples, 1));
    EXPECT_EQ(simple->GetType(), test.type);
    EXPECT_EQ(simple->GetMaxGap(), 0.5);
    ExpectLimits(*simple, b, test.curveLow, test.curveHigh);
  }
}

// Whatever the kind of map, exchanging a curve for one with other parameters keeps the places together.
TEST_F(QelMapXTest, ExchangedCurveWithOtherParameters) {
  const auto couples = Couples({{0, 0}, {1, 2}, {3, 3}});
  const double square[] = {0, 0, 1};
  std::vector<std::unique_ptr<QelMapX>> maps;
  maps.push_back(std::make_unique<QelTrivialMapX>(a, 0, 3, b, 0));
  maps.push_back(std::make_unique<QelIdentityMapX>(a, 0, 3, b, 0, 3, 0));
  maps.push_back(std::make_unique<QelLinearMapX>(a, Range(0, 3), b, Range(1, 7), 0, -1));
  maps.push_back(std::make_unique<QelSetOfPointsMapX>(a, 0, 3, b, 0, 3, 0, &couples, 1));
  maps.push_back(std::make_unique<QelMathFunctionMapX>(a, Range(0, 3), b, Range(0, 9), 0,
                                                       new QelMathPolynomX(2, square)));
  // Takes t to 1 - 2t, so it also reverses the direction: the range 0 to 3 becomes -5 to 1, with
  // its ends exchanged.
  const QelMathTransformation1D change(-2, 1);
  for (auto& map : maps) {
    const int type = map->GetType();
    const double expected = Forth(*map, 2), reference = Back(*map, expected);
    EXPECT_NEAR(reference, 2, 1e-12) << type;
    const auto exchange = [&](const QelCurve* old, const QelCurve* image) {
      QelMapX* const result = map->SetCurve(old, image, &change);
      // SetCurve may answer with another kind of map when the present one can't hold the new
      // parameters. Resetting to the same pointer would delete the map that is still in use.
      if (result != map.get()) map.reset(result);
    };
    exchange(b, c);
    EXPECT_EQ(map->GetCurve(), c);
    EXPECT_NEAR(Forth(*map, 2), change.Apply(expected), 1e-12) << type;
    // By now b has left the map, so it can take the reference side.
    exchange(a, b);
    EXPECT_NEAR(Forth(*map, change.Apply(2)), change.Apply(expected), 1e-12) << type;
    EXPECT_NEAR(Back(*map, change.Apply(expected)), change.Apply(2), 1e-12) << type;
    ExpectLimits(*map, map->GetRefCurve(), -5, 1);
  }
  // A scale of 0 sends every parameter to one value and can't be undone, so the exchange is
  // refused.
  const QelMathTransformation1D constant(0, 1);
  EXPECT_EQ(ErrorCodeOf([&] { maps[0]->SetCurve(c, a, &constant); }), 0x20019u);
}

TEST_F(QelMapXTest, CloneLiesOnTheImagesOfTheCurves) {
  const QelLinearMapX map(a, 0, 10, b, 5, 25, 0.5, 2, 5);
  QelCloneManager manager(nullptr, QelDuplicate);
  manager.Add(a, a);
  // The clone looks up each curve here, so both must be added before. It keeps the numbers and
  // changes only the curve: 3 still gives 11.
  manager.Add(b, c);
  const std::unique_ptr<QelMapX> clone(map.Clone(manager));
  ASSERT_TRUE(clone);
  EXPECT_EQ(clone->GetRefCurve(), a);
  EXPECT_EQ(clone->GetCurve(), c);
  EXPECT_EQ(Forth(*clone, 3), 11);
}

TEST_F(QelMapXTest, CutToLimits) {
  QelLinearMapX map(a, 0, 10, b, 5, 25, 0, 2, 5);  // the points are b - a = a + 5 apart
  // The wanted range doesn't meet 0 to 10.
  EXPECT_EQ(map.Unextrapolate(Range(11, 12), 0, 0), -1);
  EXPECT_EQ(map.Unextrapolate(Range(2, 12), 14.9 * 14.9, 1), -1);
  // The tolerance is a squared distance. The common part is 2 to 10, and at 10 the points are 15
  // apart: too far for 14.9, near enough for 15.1. Even this success leaves the range at 0 to 10;
  // the map is cut only by the later call, whose last two arguments are 0.
  EXPECT_EQ(map.Unextrapolate(Range(2, 12), 15.1 * 15.1, 1), 0);
  EXPECT_EQ(map.Unextrapolate(Range(2, 12), -1, 1), -1);
  ExpectLimits(map, a, 0, 10);
  EXPECT_EQ(map.Unextrapolate(Range(2, 12), 0, 0), 0);
  ExpectLimits(map, a, 2, 10);
  ExpectLimits(map, b, 9, 25);

  QelLinearMapX same(a, Range(0, 10), b, Range(5, 25), 0, 1);
  // Limits that are unset, NaN or infinite are refused before anything changes, so the range is
  // still 5 to 25 afterwards.
  for (const QelCrvLimits& wrong : {QelCrvLimits(), Range(NAN, 3), Range(0, INFINITY)})
    EXPECT_EQ(ErrorCodeOf([&] { same.SetLimits(b, wrong); }), 0x2000Au);
  ExpectLimits(same, b, 5, 25);
}

TEST_F(QelMapXTest, ClosedCurves) {
  const auto arcs = TestCurve::Circle({0, 2, Qel2PI}), turn = TestCurve::Circle({0, Qel2PI});
  // The second circle starts a quarter turn later. A full turn of one is a full turn of the other, wherever
  // it starts.
  for (const auto& [reference, curve] :
       {std::pair(arcs->Get(), turn->Get()), std::pair(turn->Get(), arcs->Get())}) {
    QelLinearMapX map(reference, 0, Qel2PI, curve, 0, Qel2PI, 0, 1, -QelPIBY2);
    // 1 less a quarter turn is below the range of the circle, so a full turn is added.
    EXPECT_NEAR(Forth(map, 1), 1 - QelPIBY2 + Qel2PI, 1e-14);
    map.AdjustLimits();
    ExpectLimits(map, reference, 0, Qel2PI);
    ExpectLimits(map, curve, -QelPIBY2, -QelPIBY2 + Qel2PI);
  }

  // What leads on over a whole turn can start anywhere too.
  const auto other = TestCurve::Circle({0, Qel2PI});
  QelLinearMapX first(arcs->Get(), 0, Qel2PI, turn->Get(), 0, Qel2PI, 0, 1, -QelPIBY2);
  first.AdjustLimits();
  const QelLinearMapX second(turn->Get(), 0, Qel2PI, other->Get(), 0, Qel2PI, 0, 1, 0);
  // The first map has -pi/2 to 3pi/2 on the common circle, the second 0 to 2pi. Neither may cut
  // the other, as both are whole turns. The result starts where the common circle is at 0, which
  // is pi/2 on the first.
  ExpectLimits(*Compose(first, second), arcs->Get(), QelPIBY2, QelPIBY2 + Qel2PI);

  // An arc one turn away from the range it stands for.
  QelLinearMapX arc(a, 0, 2, turn->Get(), 1 + Qel2PI, 4 + Qel2PI, 0, 1, 0);
  // One turn lower the arc is 1 to 4, and 1 to 2 of that lies within the range 0 to 2 of the line.
  arc.AdjustLimits();
  ExpectLimits(arc, a, 1, 2);
  ExpectLimits(arc, turn->Get(), 1, 2);

  // What runs along a line beside the seam stays there.
  QelLinearMapX line(turn->Get(), 0, Qel2PI, a, 5, 5 + Qel2PI, 0, 1, 0);
  // The line doesn't repeat, so its range decides, and the range on the circle moves along with it
  // across the seam.
  line.AdjustLimits();
  ExpectLimits(line, turn->Get(), 5, 5 + Qel2PI);

  // Places on a piece that are wanted a turn apart are all kept.
  QelLinearMapX piece(turn->Get(), 6.4, 9.2, other->Get(), 6.4, 9.2, 0, 1, 0);
  // The piece also lies at about 0.117 to 2.917, one turn lower. The wanted 1 to 8 covers it from
  // 6.4 to 8 as it stands, and from 1 to 2.917 a turn lower, which is 7.28 to 9.2. Together that
  // is all of it, so nothing is cut and the range is given a turn lower.
  EXPECT_EQ(piece.Unextrapolate(Range(1, 8), 0, 0), 0);
  ExpectLimits(piece, turn->Get(), 6.4 - Qel2PI, 9.2 - Qel2PI);
}

TEST_F(QelMapXTest, GapIsTheLargestDistance) {
  // A parabola over the x axis, highest between two samples.
  const auto parabola = std::make_unique<TestCurve>(
      [](double t, QelMathPoint& p, QelMathVector& d1, QelMathVector& d2) {
        // The peak of 0.25 is at 0.5123, beside the places that even steps would hit. A mere
        // maximum of samples would miss the tolerance of 1e-12.
        p = {t, 0.25 - (t - 0.5123) * (t - 0.5123), 0};
        d1 = {1, -2 * (t - 0.5123), 0};
        d2 = {0, -2, 0};
      },
      std::vector<double>{0, 1});
  QelTrivialMapX map(a, 0, 1, parabola->Get(), 0);
  EXPECT_NEAR(map.ComputeMaxGap(), 0.25, 1e-12);
  // The map was made with a gap of 0; computing the gap also stores it.
  EXPECT_EQ(map.GetMaxGap(), map.ComputeMaxGap());

  // Couples stand where both curves meet. In between the gap has its maxima.
  const auto faster = std::make_unique<TestCurve>(
      [](double t, QelMathPoint& p, QelMathVector& d1, QelMathVector& d2) {
        p = {t * t, 0, 0};
        d1 = {2 * t, 0, 0};
        d2 = {2, 0, 0};
      },
      std::vector<double>{0, 1});
  QelMathSetOfPointsND couples(2);
  for (int i = 0; i <= 10; ++i) {
    // The second curve is at the square of its parameter, so the root meets the first curve.
    // Between two couples the gap rises to a quarter of the squared parameter step. The first step
    // is the widest, with sqrt(0.1), which gives 0.1 / 4 = 0.025.
    const double couple[] = {0.1 * i, std::sqrt(0.1 * i)};
    couples.AddPoint(couple);
  }
  QelSetOfPointsMapX even(a, Range(0, 1), faster->Get(), Range(0, 1), 0, &couples, 1);
  EXPECT_NEAR(even.ComputeMaxGap(), 0.025, 1e-12);
}

TEST_F(QelMapXTest, ApproximateParameterIsTheNearestPoint) {
  const QelLinearMapX map(a, 0, 10, b, 0, 10, 0, 1, 0.25);  // a shift that the points don't have
  QelCrvParam param(3.0, nullptr);
  // The map gives 3.25, and its point is 0.25 away from the one at 3. That is within 0.5, so the
  // value stands. With 0.01 below it is too far, and the nearest point is searched, which lies at
  // 3.
  map.GetApproximateEquivalentParam(a, param, 0.5, param);
  EXPECT_EQ(param.GetParam(), 3.25);
  param.SetParam(3.0);
  map.GetApproximateEquivalentParam(a, QelCrvParam(3.0, nullptr), 0.01, param);
  EXPECT_NEAR(param.GetParam(), 3, 1e-12);
}

}  // namespace
