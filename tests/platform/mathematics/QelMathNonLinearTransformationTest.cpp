/*
 * Tests the maps that roll a plane onto a cylinder or a cone and unroll it again. Known points fix
 * the formulas; after that the maps are checked against themselves: derivatives against central
 * differences, interval results against sampled points, and records against the object they were
 * written from. MakeAll supplies the 3D maps with affine maps composed on both sides, so that
 * these checks cover the chain rule and the stored affine maps too. The 2D cylinder map gets its
 * own derivative test and shares the test of records.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <memory>
#include <random>
#include <vector>

#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/mathematics/QelMathConicDeformation.h"
#include "platform/mathematics/QelMathCylindricDeformation.h"
#include "platform/mathematics/QelMathCylindricDeformation2D.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathStream.h"

namespace {

QelMathPoint Eval(const QelMathNonLinearTransformation& f, const QelMathPoint& p, double limit = 0.0) {
  QelMathPoint image;
  f.Eval(p, image, limit);
  return image;
}

// Gives one map of each 3D class. The stretch mixes the axes, scales them unequally and has a
// negative determinant, so a factor left out or transposed in the composition shows in the
// results.
std::vector<std::unique_ptr<QelMathNonLinearTransformation>> MakeAll() {
  std::vector<std::unique_ptr<QelMathNonLinearTransformation>> all;
  all.push_back(std::make_unique<QelMathCylindricDeformationFolded>(10.0));
  all.push_back(std::make_unique<QelMathCylindricDeformationUnfolded>(-10.0));
  all.push_back(std::make_unique<QelMathConicDeformationFolded>(0.5));
  all.push_back(std::make_unique<QelMathConicDeformationUnfolded>(1.2));
  const QelMathTransformation stretch(QelMath3x3Matrix({1, 0.2, 0}, {0.1, -2, 0.3}, {0, 0.5, 0.7}),
                                      {1, 2, 3});
  const QelMathTransformation turn(0.3, QelMathLine(QelMathPoint(1, 0, 0), QelMathVector(1, 1, 2)));
  for (const auto& f : all) {
    f->ComposeLeft(stretch);
    f->ComposeRight(turn);
  }
  return all;
}

TEST(QelMathNonLinearTransformation, FoldsAndUnfolds) {
  // Cylinder: x = 5 pi on radius 10 is the angle pi / 2 about an axis at z = -10, and height 1
  // makes the distance 11, hence (11, 2, -10). With radius -10 the axis lies at z = 10 and the
  // distance shrinks to 9. Cone: the distance 4 from the apex is kept, giving radius 4 sin(alpha)
  // = 2 and height 2 sqrt(3), while the flat angle pi / 8 grows to pi / 8 / sin(alpha) = pi / 4.
  const double alpha = QelPI / 6, half = QelPI / 8;
  const struct {
    std::unique_ptr<QelMathNonLinearTransformation> fold, unfold;
    QelMathPoint flat, folded;
  } cases[] = {
      {std::make_unique<QelMathCylindricDeformationFolded>(10.0),
       std::make_unique<QelMathCylindricDeformationUnfolded>(10.0),
       {5 * QelPI, 2, 1},
       {11, 2, -10}},
      {std::make_unique<QelMathCylindricDeformationFolded>(-10.0),
       std::make_unique<QelMathCylindricDeformationUnfolded>(-10.0),
       {5 * QelPI, 2, 1},
       {9, 2, 10}},
      {std::make_unique<QelMathConicDeformationFolded>(alpha),
       std::make_unique<QelMathConicDeformationUnfolded>(alpha),
       {4 * std::cos(half), 4 * std::sin(half), 0},
       {QelSQRT2, QelSQRT2, 2 * std::sqrt(3.0)}},
  };
  for (const auto& c : cases) {
    EXPECT_NEAR(Eval(*c.fold, c.flat).DistanceTo(c.folded), 0.0, 1e-14);
    EXPECT_NEAR(Eval(*c.unfold, c.folded).DistanceTo(c.flat), 0.0, 1e-14);
  }
  // The window of the angles: behind the cut the plane begins one turn earlier.
  EXPECT_NEAR(Eval(*cases[0].unfold, {11, 2, -10}, QelPI / 4).GetX(), 5 * QelPI - 20 * QelPI, 1e-13);
}

TEST(QelMathNonLinearTransformation, DerivativesMatchDifferences) {
  const QelMathPoint p(1.5, 0.7, -0.4);
  // The error of a central difference falls with h squared, about 1e-10 here, while rounding adds
  // about 1e-16 / h = 1e-11. Both stay below the bound 1e-8; a much smaller h would let rounding
  // win.
  const double h = 1e-5;
  for (const auto& f : MakeAll()) {
    QelMath3x3Matrix jacobian;
    f->EvalJacobian(p, jacobian);
    for (int column = 0; column < 3; ++column) {
      QelMathVector step;
      step[column] = h;
      const QelMathVector difference = (Eval(*f, p + step) - Eval(*f, p - step)) / (2 * h);
      EXPECT_NEAR((jacobian.GetColumn(column) - difference).Norm(), 0.0, 1e-8) << f->IsA() << column;
    }
  }
  // On the cone's axis the derivatives stay finite.
  QelMath3x3Matrix jacobian;
  // The distance from the axis is 0 here and the polar angle has no derivative, so a plain
  // division by that distance would give infinity or NaN.
  QelMathConicDeformationUnfolded(0.5).EvalJacobian(QelMathPoint(0, 0, 3), jacobian);
  EXPECT_TRUE(std::isfinite(jacobian.GetDeterminant()));
}

TEST(QelMathNonLinearTransformation, BoxHoldsImages) {
  // The fixed seed repeats the same points on each run.
  std::mt19937 random(1);
  const auto pick = [&](const QelMathInterval& range) {
    return std::uniform_real_distribution<>(range.GetLow(), range.GetHigh())(random);
  };
  // The second box surrounds the axes, the last is crossed by the cuts of the angles.
  const QelMathInterval boxes[][3] = {
      {{1, 2}, {0.5, 1}, {-1, 0}}, {{-4, 4}, {-3, 3}, {-15, 15}}, {{-5, -4}, {-1, 1}, {-15, -12}}};
  for (const auto& f : MakeAll())
    for (const auto& [x, y, z] : boxes) {
      // Each call bounds one coordinate of the image over the whole box. The bounds may be wider
      // than needed, but where a cut crosses the box they must cover the values on both sides of
      // the jump.
      const QelMathInterval image[] = {f->Eval(0, x, y, z, 0.0), f->Eval(1, x, y, z, 0.0),
                                       f->Eval(2, x, y, z, 0.0)};
      for (int i = 0; i < 200; ++i) {
        const QelMathPoint p = Eval(*f, {pick(x), pick(y), pick(z)});
        for (int k = 0; k < 3; ++k) EXPECT_TRUE(image[k].IsContaining(p[k])) << f->IsA() << " " << k;
      }
    }
}

TEST(QelMathNonLinearTransformation2D, DerivativesMatchDifferences) {
  for (const bool isFolded : {true, false}) {
    QelMathCylindricDeformation2D f(isFolded ? 3.0 : -3.0, isFolded);
    QelMathTransformation2D map;
    map.SetCoef(1, 0.2, 0.5, -2, 1, 3);
    f.ComposeLeft(map);
    f.ComposeRight(map);
    const double u = 0.4, v = 0.3, h = 1e-5;
    for (const int k : {0, 1}) {
      double c[6], lowU[6], highU[6], lowV[6], highV[6];
      const auto eval = [&](double atU, double atV, double* out) {
        // The six results are the value, the derivatives in u and v, then those in uu, uv and vv.
        // The argument 7 asks for all of them.
        f.Eval(k, atU, atV, 7, out[0], out[1], out[2], out[3], out[4], out[5]);
      };
      eval(u, v, c);
      eval(u - h, v, lowU);
      eval(u + h, v, highU);
      eval(u, v - h, lowV);
      eval(u, v + h, highV);
      const auto inU = [&](int i) { return (highU[i] - lowU[i]) / (2 * h); };
      const auto inV = [&](int i) { return (highV[i] - lowV[i]) / (2 * h); };
      // Each derivative is compared with the difference of the result one order below: uv, for
      // instance, comes from the u derivative (index 1) stepped in v.
      const double differences[] = {inU(0), inV(0), inU(1), inV(1), inV(2)};
      for (int i = 0; i < 5; ++i) EXPECT_NEAR(c[i + 1], differences[i], 1e-6) << isFolded << k << i;

      const QelMathInterval image = f.Eval(k, QelMathInterval(u - h, u + h), QelMathInterval(v, v));
      EXPECT_TRUE(image.IsContaining(lowU[0]) && image.IsContaining(highU[0]));
      QelMathInterval slopes[2];
      f.EvalSlopes(k, QelMathInterval(u - h, u + h), QelMathInterval(v, v), slopes[0], slopes[1]);
      for (const int i : {0, 1}) {
        EXPECT_TRUE(slopes[i].IsContaining(lowU[i + 1]) && slopes[i].IsContaining(highU[i + 1]));
        // Over a range of 2e-5 the slopes hardly change, so this rejects bounds that are correct
        // but uselessly wide.
        EXPECT_LT(slopes[i].GetLength(), 1e-3);
      }
      double value = 0.0, untouched = 5.0;
      // With 1 in place of 7 just the value is written, and the other arguments keep their 5.0.
      f.Eval(k, u, v, 1, value, untouched, untouched, untouched, untouched, untouched);
      EXPECT_EQ(value, c[0]);
      EXPECT_EQ(untouched, 5.0);
    }
  }
}

TEST(QelMathNonLinearTransformation, Records) {
  for (const auto& f : MakeAll()) {
    f->SetArctanLimit(1.0);
    QelMathStream out;
    QelMathNonLinearTransformation::Stream(out, f.get(), "Transfo");
    const auto& bytes = out.GetImpl()->GetBytes();
    // The last term is the two affine maps of twelve doubles each, 192 of the 221 bytes. The plain
    // 2D map below has none and ends after 21 bytes.
    EXPECT_EQ(bytes.size(), 2u + 2 + 8 + 8 + 8 + 1 + 2 * 12 * 8);

    QelMathStream in(bytes.data(), bytes.size());
    QelMathNonLinearTransformation* read = nullptr;
    QelMathNonLinearTransformation::UnStream(in, read, QelGetDefaultTolerance(), "Transfo");
    // UnStream hands over a new object, which the caller has to delete.
    const std::unique_ptr<QelMathNonLinearTransformation> owner(read);
    EXPECT_STREQ(read->IsA(), f->IsA());
    EXPECT_EQ(read->GetArctanLimit(), 1.0);
    const QelMathPoint p(1, 2, 3);
    EXPECT_EQ(Eval(*read, p).DistanceTo(Eval(*f, p)), 0.0);
  }

  QelMathStream out;
  const QelMathCylindricDeformation2D plain(10.0, false, 2.0);
  QelMathNonLinearTransformation2D::Stream(out, &plain, "Transfo");
  std::vector<unsigned char> bytes = out.GetImpl()->TakeBytes();
  EXPECT_EQ(bytes.size(), 2u + 2 + 16 + 1);
  // Captures the bytes by reference, so each call reads them as they stand after the latest
  // change.
  const auto read = [&] {
    QelMathStream in(bytes.data(), bytes.size());
    QelMathNonLinearTransformation2D* transformation = nullptr;
    QelMathNonLinearTransformation2D::UnStream(in, transformation, QelGetDefaultTolerance(), "Transfo");
    return std::unique_ptr<QelMathNonLinearTransformation2D>(transformation);
  };
  EXPECT_EQ(read()->GetKind(), 2);
  bytes[0] = 3;  // no such kind
  EXPECT_THROW(read(), QelKvoStreamError);
  // The valid kind is put back first; otherwise the next refusal would prove nothing about the
  // radius.
  bytes[0] = 2;
  std::fill_n(bytes.begin() + 4, 8, 0);  // radius 0
  EXPECT_THROW(read(), QelKvoStreamError);
}

}  // namespace
