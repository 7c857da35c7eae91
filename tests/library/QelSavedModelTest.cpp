/*
 * Tests the agreement between what a model takes in and what it can write and read. Numbers that
 * would spoil a saved model must be refused when an object is created, and again when a file is
 * loaded. What was accepted must come back from a copy with exactly the same limits.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <sstream>
#include <string>

#include "platform/framework/QelError.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelHelix.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelProcCurve.h"
#include "platform/interfaces/QelProcOffsetTabProfileDef.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelSurParam.h"
#include "platform/stream/QelTestImage.h"

// What a model accepts, it can save, and gets back as it was.

namespace {

TEST(QelSavedModelTest, WhatCannotBeSavedIsRefused) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  QelCurve* const ellipse = factory->CreateEllipse(10, 5, QelMathPlane());
  auto& creator = *QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get());
  const QelMathVector z(0, 0, 1);
  // A double holds 1e160 itself, but not its square: 1e320 is beyond the greatest double, about
  // 1.8e308. The same goes for the radius of 1e300 below.
  EXPECT_THROW(factory->CreatePLine(QelSurParam(0, 0, nullptr), QelSurParam(1e160, 0, nullptr), plane),
               QelError);
  EXPECT_THROW(factory->CreateHelix(QelMathLine(QelMathO, z), {1e300, 0, 0}, 0, 1, 1, 1, 0), QelError);
  // A value that isn't a number makes ordinary comparisons false, so a check that only asks
  // whether it is too small or too large would let it pass.
  EXPECT_THROW(creator.CreateProcCurve(new QelProcOffsetTabProfileDef(
                   ellipse, z, std::numeric_limits<double>::quiet_NaN(), 0, 1)),
               QelError);
  // Saves and reads the model after the refusals. Something half made and left behind by them
  // could make this throw.
  QelFactoryOwner(QelDuplicateKvoContainer(factory.get()));
}

TEST(QelSavedModelTest, LongLinesComeBackAsTheyWere) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  const double infinite = factory->GetInfinite();
  for (int i = 0; i < 200; ++i)
    factory->CreateLine(QelMathPoint(i, 2, 3), QelMathDirection(std::cos(i), std::sin(i), 0.1 * i));
  // A line along the diagonal, about 2.8 times as long as the model's infinite number.
  factory->CreateLine(QelMathPoint(-infinite, -infinite, 0), QelMathPoint(infinite, infinite, 0));
  const QelFactoryOwner copy(QelDuplicateKvoContainer(factory.get()));
  int differences = 0;
  for (QelGeometry* line = factory->Next(nullptr, QelLine::TypeCode); line;
       line = factory->Next(line, QelLine::TypeCode)) {
    // Lines are matched by tag, so the order in which the copy lists them doesn't matter.
    const auto* const read = QelCast<QelLine>(copy->FindObjectFromTag(line->GetTag()));
    ASSERT_NE(read, nullptr);
    // Compared for equality, without tolerance. The differences are counted, so many bad lines
    // give one failure.
    differences += !(read->GetLimits() == static_cast<QelLine*>(line)->GetLimits());
  }
  EXPECT_EQ(differences, 0);
}

// Numbers that each record may hold, while what follows from them can't be written.
TEST(QelSavedModelTest, WhatCouldNotBeSavedAgainIsNotLoaded) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  factory->CreateCone(QelMathAxis(), 1, 0.5, 0, 1, 0, 20);
  std::ostringstream file;
  ASSERT_EQ(QelKvoDebug::Services()._QelSaveKvoContainer(factory.get(), file, 999), 0);
  const std::string saved = file.str();
  QelTestImage image({saved.begin(), saved.end()});
  // Both numbers are finite, but multiplied they give 1e320, which overflows to infinity in a
  // double. Only work with the two together can notice it.
  image.PutData(2, 136, 1e300);  // length of the rules
  image.PutData(2, 152, 1e20);   // parameter for each unit of length
  std::stringstream damaged;
  for (const unsigned char byte : image.Seal()) damaged.put(static_cast<char>(byte));
  try {
    // If loading succeeds after all, the model is destroyed at once and the next line reports the
    // failure.
    QelFactoryOwner(QelKvoDebug::Services()._QelLoadKvoContainer(damaged, nullptr));
    ADD_FAILURE();
  } catch (const QelError& error) {
    // The whole text is compared, so the refusal must name the damaged record and the value that
    // couldn't be formed.
    EXPECT_EQ(error.GetText(), "stream: record 2 (type 202, tag 1): bad value \"EndRuleLength\"");
  }
}

}  // namespace
