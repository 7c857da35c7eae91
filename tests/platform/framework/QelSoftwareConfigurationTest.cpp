/*
 * Checks which level a caller gets: the one set in its own configuration, otherwise that of the
 * process. The shared configuration follows the process and refuses a level of its own.
 */
#include "platform/framework/QelSoftwareConfiguration.h"

#include <gtest/gtest.h>

TEST(QelSoftwareConfigurationTest, ProcessLevelOpensAndClosesGates) {
  QelSoftwareConfiguration* const shared = QelCreateSoftwareConfiguration(1);
  // The gate lies between these neighbours: 2809 must stay below it and 2810 must reach it,
  // whichever function is asked.
  for (const short level : {short{2809}, short{2810}}) {
    QelSetProcessKvoLevel(level);
    for (const short asked :
         {QelMathDirtyKvoLevel(0), QelMathDirtyKvoLevel(nullptr), QelMathDirtyKvoLevel(shared),
          GetGyvKvoLevel(), GetKvoLevel(nullptr, "Dummy"), GetKvoLevel(shared, "Dummy")}) {
      EXPECT_EQ(asked >= QelKvoVersionLevel_XScale_Geometry_28_1, level == 2810);
    }
  }
  // The next test expects the process at this level too.
  QelSetProcessKvoLevel(3000);
  shared->SetLevel(1);  // refused: everyone else uses it too
  EXPECT_EQ(QelMathDirtyKvoLevel(shared), 3000);
  shared->Release();
}

TEST(QelSoftwareConfigurationTest, OwnLevelsHoldForItsUsersOnly) {
  auto* const own = new QelSoftwareConfiguration;
  EXPECT_EQ(QelMathDirtyKvoLevel(own), 3000);
  own->SetLevel(2020);
  own->SetLevel("Dummy", 115);
  EXPECT_EQ(GetKvoLevel(own, ""), 2020);
  EXPECT_EQ(GetKvoLevel(own, "Dummy"), 115);
  EXPECT_EQ(own->GetValue("Dummy"), 115);
  EXPECT_EQ(own->GetValue(""), 0);
  EXPECT_EQ(QelMathDirtyKvoLevel(0), 3000);
  // The count starts at 1, so one AddRef and two releases bring it to 0.
  EXPECT_EQ(own->AddRef(), 2u);
  EXPECT_EQ(own->Release(), 1u);
  EXPECT_EQ(own->Release(), 0u);
}
