/*
 * Errors are filled with texts and numbers, thrown, and then checked for the class they arrive as
 * and the sentence they give. The sentence comes from the class together with a code or a message
 * id, followed by the texts and then the numbers, unless Explain has replaced it.
 */
#include <gtest/gtest.h>

#include <memory>
#include <string>

#include "platform/framework/QelGeometricObjectsErrors.h"

TEST(QelErrorTest, IsThrownAsItsRealClassWithItsValues) {
  const std::unique_ptr<QelError> error = std::make_unique<QelGeometricObjectsInputError>(0x20009u);
  error->SetParameters(1, "StartU Limit").SetParameters(2, -1.0, 5);
  try {
    // Throw is called through a pointer to the base, so it has to find the real class itself. A
    // plain throw of *error would copy just the QelError part, and neither handler would catch it.
    error->Throw("QelTorusKvo", 42);
  } catch (const QelGeometricObjectsInternalError&) {
    FAIL() << "caught as another class";
  } catch (const QelGeometricObjectsInputError& caught) {
    EXPECT_EQ(caught.GetCode(), 0x20009u);
    EXPECT_EQ(caught.GetTexts(), std::vector<std::string>{"StartU Limit"});
    EXPECT_EQ(caught.GetNumbers(), (std::vector<double>{-1.0, 5.0}));
    EXPECT_EQ(caught.GetText(), "The value lies outside its range: StartU Limit, -1, 5");
    EXPECT_STREQ(caught.what(),
                 "The value lies outside its range: StartU Limit, -1, 5 "
                 "[QelGeometricObjectsInputError 0x20009, QelTorusKvo:42]");
    EXPECT_STREQ(caught.GetFile(), "QelTorusKvo");
    EXPECT_EQ(caught.GetLine(), 42);
  }
}

TEST(QelErrorTest, SentenceFollowsClassAndCodeOrMessageId) {
  EXPECT_EQ(
      QelGeometricObjectsInputError(0x20008).SetParameters(1, "Radius").SetParameters(1, 0.001).GetText(),
      "The value is not above its lower limit: Radius, 0.001");
  // The code is the same as above, but the class differs, and with it the sentence.
  EXPECT_EQ(QelGeometricObjectsInternalError(0x20008).SetParameters(1, "Invert").GetText(),
            "The operation is not possible on this object: Invert");
  EXPECT_EQ(QelGeoObIntError(13, "GeoObIntBadGeometry").SetParameters(1, "(CreateOffset)").GetText(),
            "The limits do not lie on the surface: (CreateOffset)");
  // An unknown message id stands for itself.
  EXPECT_EQ(QelGeoObInError(0, "SomethingElse").GetText(), "SomethingElse");
  QelGeometricObjectsInputError explained(0x20008);
  explained.SetParameters(2, "Radius", 0.0).Explain("Radius: ", -5, ", must be above 0");
  // Explain replaces the whole sentence, including the parameters in it, but not the stored
  // numbers.
  EXPECT_EQ(explained.GetText(), "Radius: -5, must be above 0");
  EXPECT_EQ(explained.GetNumbers(), std::vector<double>{0});  // what callers read stays
}

TEST(QelErrorTest, UnknownForeignSoftwareIsAnInputErrorOfTheCatalogue) {
  try {
    QelGeoObInErrorDataKvo(0, "GeoObIntUnsolvedForeignGeometrySoftware_ERR_1930")
        .SetData("Maker", "Product")
        .Throw("QelForeignCurveKvo", 1);
  } catch (const QelGeoObInError& caught) {
    // The message id begins with GeoObInt, yet the class decides: the error is a QelGeoObInError
    // and not a QelGeoObIntError.
    EXPECT_STREQ(caught.IsA(), "QelGeoObInErrorDataKvo");
    EXPECT_TRUE(caught.IsAKindOf(QelGeoObInError::ClassName()));
    EXPECT_TRUE(caught.IsAKindOf("QelError"));
    EXPECT_FALSE(caught.IsAKindOf("QelGeoObIntError"));
    EXPECT_STREQ(caught.GetCatalogue(), "QelGeometricObjects");
    EXPECT_EQ(caught.GetText(), "The software that defines this geometry is not installed: Maker, Product");
  }
}
