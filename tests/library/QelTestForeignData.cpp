/*
 * Defines the ids that mark the three kinds of test data in a saved model, each with a function
 * that makes an empty object to be read into.
 */
#include "library/QelTestForeignData.h"

const QelKvoAttrId TestCircleData::kId("TestSoftware", "TestCircle",
                                       []() -> QelKvoStreamAttribute* { return new TestCircleData; });
const QelKvoAttrId TestWaveData::kId("TestSoftware", "TestWave",
                                     []() -> QelKvoStreamAttribute* { return new TestWaveData; });
const QelKvoAttrId TestBowlData::kId("TestSoftware", "TestBowl",
                                     []() -> QelKvoStreamAttribute* { return new TestBowlData; });
