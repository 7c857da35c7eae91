/*
 * Checks what the library registers when it starts: the ties and constructors of the listed
 * classes, the versions from which they load, and their type families. The first tests look at the
 * tables directly in the test process. Those of QelKvoProcessTest need a library that hasn't
 * started yet, or one that is shutting down, so they run in child processes and judge them by exit
 * code and error output.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <thread>
#include <utility>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "library/QelGeometricObjectsKvo.m/StartUp/QelIDweGeomObjKvoItfBldr.h"
#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoClassList.h"
#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoStreamBinderGeoKvo.h"
#include "library/Shared.m/QelKvoSwitches.h"
#include "platform/framework/QelDebug.h"
#include "platform/framework/QelKvoObjectBuilder.h"
#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelInterfaceIdentifiers.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/objects/QelKvoObject.h"

namespace {

TEST(QelKvoStartUpTest, EveryClassIsInTheDictionary) {
  QelKvoDebugImpl_INIT();
  const std::size_t others = 3;  // stream binder, factory, builder
  EXPECT_EQ(QelFillDictionary::GetCount(), QelKvoGetClassList().size() + others);
  for (const QelKvoListedClass& listed : QelKvoGetClassList()) {
    EXPECT_EQ(QelFillDictionary::Find(*listed.implementation, listed.itf->ClassId()), listed.tie);
    QelIKvoObject* const object = listed.constructor(nullptr);
    ASSERT_NE(object, nullptr);
    // The tie must find the object that the constructor made instead of making a second one. It
    // adds a reference to the constructor's, so the first release below leaves 1 and the second
    // gives up the last.
    EXPECT_EQ(listed.tie(object->GetImplKvo(), nullptr), object) << object->IsA();
    EXPECT_EQ(object->Release(), 1u);
    object->Release();
  }
}

TEST(QelKvoStartUpTest, EveryClassCanBeLoadedFromItsVersionOn) {
  QelKvoStreamBinderGeoKvo().RegisterStreamFunctions();
  for (const QelKvoListedClass& listed : QelKvoGetClassList()) {
    ASSERT_NE(listed.version, nullptr);
    const int type = listed.persistentType, version = listed.version->GetNumber();
    // A class introduced in version 1005, for instance, must have no constructor for 1004 and one
    // for 1005.
    EXPECT_EQ(QelKvoVersionDefinition::FindConstructor(type, version - 1), nullptr) << type;
    const auto constructor = QelKvoVersionDefinition::FindConstructor(type, version);
    ASSERT_NE(constructor, nullptr) << type;
    QelIKvoObject* const object = constructor(nullptr);
    EXPECT_EQ(object->GetImplKvo()->GetType(), type);
    object->Release();
  }
}

TEST(QelKvoStartUpTest, TheClassesFormTheirFamilies) {
  const auto classes = QelKvoGetClassList();
  struct Family {
    QelGeometricType code;
    long size;
  };
  // The sizes are linked: 23, 25 and 5 for the codes 0x3000002, 0x6000002 and 0x4000002 add up to
  // the 53 of 0x1. A new class may change more than one row.
  for (const auto& [code, size] : {Family{0x1, 53},
                                   {0x3000002, 23},
                                   {0x3700003, 11},
                                   {0x3400003, 4},
                                   {0x3300003, 2},
                                   {0x6000002, 25},
                                   {0x6050004, 4},
                                   {0x4000002, 5},
                                   {0x10000001, 5}}) {
    long found = 0;
    for (const QelKvoListedClass& listed : classes) found += QelIsTypeOf(listed.typeCode, code);
    EXPECT_EQ(found, size) << std::hex << code;
  }
  // Counts ordered pairs in which one class is a kind of the other. A class is left out against
  // itself by address, so two classes sharing a type code would count twice.
  int relations = 0;
  for (const QelKvoListedClass& a : classes)
    for (const QelKvoListedClass& b : classes) relations += &a != &b && QelIsTypeOf(a.typeCode, b.typeCode);
  EXPECT_EQ(relations, 1);  // a point on an edge curve is a point on a curve

  QelKvoStreamBinderGeoKvo().RegisterStreamFunctions();
  // The numbers grow by the classes each version adds, such as two from 1005 to 1007. Only
  // persistent types below 400 are looked up.
  for (const auto& [version, size] : {std::pair{1000, 54}, {1005, 55}, {1007, 57}, {1010, 58}, {1012, 59}}) {
    int found = 0;
    for (int type = 0; type < 400; ++type)
      found += QelKvoVersionDefinition::FindConstructor(type, version) != nullptr;
    EXPECT_EQ(found, size) << version;
  }
}

TEST(QelKvoStartUpTest, TheBuilderOfNewerInterfacesComesFromOutside) {
  // Has to run before a builder is registered in this process; the registration below isn't
  // undone.
  EXPECT_EQ(QelKvoGetGeomObjKvoItfBldr(), nullptr);
  static QelIDweGeomObjKvoItfBldr builder;  // once found, it's kept
  QelKvoObjectBuilder::GetSingleton().Register(IID_QelIDweGeomObjKvoItfBldr, &builder);
  EXPECT_EQ(QelKvoGetGeomObjKvoItfBldr(), &builder);
}

// Each case runs in a process of its own, which it starts or ends.
class QelKvoProcessTest : public testing::Test {
 protected:
  // In this style the child starts the test program anew and runs the test up to its EXPECT_EXIT,
  // so nothing the library set up in the parent reaches it.
  QelKvoProcessTest() { GTEST_FLAG_SET(death_test_style, "threadsafe"); }
  ~QelKvoProcessTest() override {
    // The environment belongs to the whole process, so the variables would otherwise stay set for
    // later tests.
    for (const char* const name : kSwitches) unsetenv(name);
  }
  static constexpr const char* kSwitches[] = {
      "QelKvoDebugAvailable",      "CompactRationalWeightsCheck", "QelCylinderKvo_NonIsoparametricOffset",
      "QelRollback_CurveEmptyBox", "Kvo_TrivialMapxCompose",      "KvoLawForceDummyScaleOptionReviewed",
      "KvoLawForceScaleCheck",     "KvoNurbsLinearTransfo"};

  // Writes to the error output because that is what EXPECT_EXIT matches.
  [[noreturn]] static void PrintSwitchesAndExit() {
    QelKvoDebugImpl_INIT();
    const QelKvoSwitches& s = QelKvoSwitches::Get();
    std::fprintf(stderr, "%d%d%d%d %d %d %d %d", s.CompactRationalWeightsCheck,
                 s.QelCylinderKvo_NonIsoparametricOffset, s.QelRollback_CurveEmptyBox,
                 s.Kvo_TrivialMapxCompose, s.KvoLawForceDummyScaleOptionReviewed, s.KvoLawForceScaleCheck,
                 s.KvoNurbsLinearTransfo, QelKvoDebugImpl::_QelKvoCheckPOEC != nullptr);
    QelExit(0);
  }
};

TEST_F(QelKvoProcessTest, SwitchesCountOnlyWhileDebuggingIsAvailable) {
  for (const char* const name : kSwitches) setenv(name, "7", 1);
  // With the value 7 the first three switches read 1, Kvo_TrivialMapxCompose stays 0, the two
  // scale switches keep the 7, and the last two read 1.
  EXPECT_EXIT(PrintSwitchesAndExit(), testing::ExitedWithCode(0), "1110 7 7 1 1");
  // The other variables still hold 7, so the zeros come from this one alone.
  setenv("QelKvoDebugAvailable", "0", 1);
  EXPECT_EXIT(PrintSwitchesAndExit(), testing::ExitedWithCode(0), "0000 0 0 0 0");
}

// Saves and loads its model for the first time when the program ends.
struct LastModel {
  QelFactoryOwner factory;
  ~LastModel() {
    const QelFactoryOwner copy(QelDuplicateKvoContainer(factory.get()));
    // Leaves at once with a code that fails the test. The program is already exiting, so std::exit
    // must not be called again.
    if (!copy->FindObjectFromTag(1)) std::_Exit(1);
  }
};

TEST_F(QelKvoProcessTest, AFactoryMayOutliveTheServices) {
  // std::exit destroys static objects in reverse order of their construction, so the model is
  // saved when later ones are gone. The pattern demands an empty error output.
  EXPECT_EXIT(
      {
        static LastModel model;  // goes after everything that the next line registers
        model.factory.reset(QelCreateKvoContainer(0, 1.0));
        model.factory->CreateCartesianPoint(1, 2, 3);
        std::exit(0);
      },
      testing::ExitedWithCode(0), "^$");
}

TEST_F(QelKvoProcessTest, ManyThreadsMayStartTheLibrary) {
  EXPECT_EXIT(
      {
        std::vector<std::thread> threads;
        for (int i = 0; i < 8; ++i) {
          // Each thread has containers of its own, so all that the threads share is the library's
          // first start. A failure ends the process, as the parent sees only the exit code.
          threads.emplace_back([] {
            const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
            factory->CreateCartesianPoint(1, 2, 3);
            const QelFactoryOwner copy(QelDuplicateKvoContainer(factory.get()));
            if (!copy->FindObjectFromTag(1)) std::_Exit(1);
          });
        }
        for (std::thread& thread : threads) thread.join();
        std::exit(0);
      },
      testing::ExitedWithCode(0), "^$");
}

}  // namespace
