/*
 * Compares a written table of interfaces with what the classes themselves declare: name, base,
 * type code and identifier. Part of the check happens while compiling, because building a row
 * through MakeRow asserts the shape of the class. The tests then read the finished table, first
 * row by row and then in pairs, where the answer from the type codes has to agree with the answer
 * from the metaclasses. A new interface is covered as soon as it has a row.
 */
#include <gtest/gtest.h>

#include <set>
#include <type_traits>

#include "platform/interfaces/QelGeometricObjects.h"
#include "platform/interfaces/QelInterfaceIdentifiers.h"
#include "platform/stream/QelKvoStreamBinder.h"

namespace {

// One interface with the written expectation next to what the class says. The two codes are kept
// apart so that a test can compare them.
struct Row {
  const char* name;
  const char* base;
  QelGeometricType code;
  QelGeometricType declaredCode;
  QelIID id;
  // A function rather than an object, so the metaclass is fetched when a test asks for it and not
  // while the table is being built.
  const QelMetaClass& (*meta)();
};

// True when a class's own operator delete can be called from here with just the pointer. A deleted
// or inaccessible one makes the requirement false instead of stopping the build, which is what
// lets MakeRow assert the opposite.
template <class I>
concept CanBeDeleted = requires(I* itf) {
  I::operator delete(itf);
};

template <class I, class Base>
Row MakeRow(const char* name, const char* base, QelGeometricType code, const QelIID& id) {
  // An interface may add no data: its size has to stay that of QelIKvoUnknown. It also has to name
  // exactly this Base in its QelInterface parent, so a wrong base in the table doesn't compile.
  static_assert(std::is_base_of_v<QelInterface<I, Base>, I> && sizeof(I) == sizeof(QelIKvoUnknown));
  static_assert(std::is_constructible_v<I, QelBaseUnknown*> && !std::is_abstract_v<I>);
  static_assert(!CanBeDeleted<I>, "the model would crash later");
  return {name, base, code, I::TypeCode, id, &I::MetaObject};
}
// Name, base and identifier all come from the same two words: QEL_ROW(QelLine, QelCurve,
// 0x3500003) passes "QelLine", "QelCurve", the code and IID_QelLine. Only the code is written by
// hand.
#define QEL_ROW(I, Base, code) MakeRow<I, Base>(#I, #Base, code, IID_##I)

// What files and other libraries know of the interfaces.
const Row kRows[] = {
    QEL_ROW(QelGeometry, QelIKvoObject, 0x1),
    QEL_ROW(QelCurve, QelGeometry, 0x3000002),
    QEL_ROW(QelLine, QelCurve, 0x3500003),
    QEL_ROW(QelConic, QelCurve, 0x3300003),
    QEL_ROW(QelCircle, QelConic, 0x3310004),
    QEL_ROW(QelEllipse, QelConic, 0x3320004),
    QEL_ROW(QelHelix, QelCurve, 0x3b00003),
    QEL_ROW(QelProcCurve, QelCurve, 0x3a00003),
    QEL_ROW(QelSplineCurve, QelCurve, 0x3800003),
    QEL_ROW(QelNurbsCurve, QelCurve, 0x3600003),
    QEL_ROW(QelIForeignCurve, QelCurve, 0x3900003),
    QEL_ROW(QelPCurve, QelCurve, 0x3700003),
    QEL_ROW(QelPLine, QelPCurve, 0x3740004),
    QEL_ROW(QelPCircle, QelPCurve, 0x3710004),
    QEL_ROW(QelPEllipse, QelPCurve, 0x3730004),
    QEL_ROW(QelPHyperbola, QelPCurve, 0x3790004),
    QEL_ROW(QelPParabola, QelPCurve, 0x3780004),
    QEL_ROW(QelPCurveEquation, QelPCurve, 0x3720004),
    QEL_ROW(QelNonLinearTransfoPCurve, QelPCurve, 0x37a0004),
    QEL_ROW(QelTrimmedPCurve, QelPCurve, 0x37b0004),
    QEL_ROW(QelPNurbs, QelPCurve, 0x3750004),
    QEL_ROW(QelPSpline, QelPCurve, 0x3770004),
    QEL_ROW(QelIForeignPCurve, QelPCurve, 0x3760004),
    QEL_ROW(QelEdgeCurve, QelCurve, 0x3400003),
    QEL_ROW(QelIntCurve, QelEdgeCurve, 0x3410004),
    QEL_ROW(QelSimCurve, QelEdgeCurve, 0x3430004),
    QEL_ROW(QelMergedCurve, QelEdgeCurve, 0x3420004),
    QEL_ROW(QelContactCurve, QelEdgeCurve, 0x3440004),
    QEL_ROW(QelPoint, QelGeometry, 0x4000002),
    QEL_ROW(QelCartesianPoint, QelPoint, 0x4100003),
    QEL_ROW(QelPointOnCurve, QelPoint, 0x4300003),
    QEL_ROW(QelPointOnSurface, QelPoint, 0x4400003),
    QEL_ROW(QelPointOnEdgeCurve, QelPointOnCurve, 0x4310004),
    QEL_ROW(QelMacroPoint, QelPoint, 0x4200003),
    QEL_ROW(QelLaw, QelIKvoObject, 0x10000001),
    QEL_ROW(QelConstantLaw, QelLaw, 0x12000002),
    QEL_ROW(QelLinearLaw, QelLaw, 0x13000002),
    QEL_ROW(QelSTypeLaw, QelLaw, 0x14000002),
    QEL_ROW(QelCompositeLaw, QelLaw, 0x11000002),
    QEL_ROW(QelSplineLaw, QelLaw, 0x15000002),
    QEL_ROW(QelSurface, QelGeometry, 0x6000002),
    QEL_ROW(QelPlane, QelSurface, 0x6090004),
    QEL_ROW(QelElementarySurface, QelSurface, 0x6050004),
    QEL_ROW(QelCylinder, QelElementarySurface, 0x6051005),
    QEL_ROW(QelCone, QelElementarySurface, 0x6053005),
    QEL_ROW(QelSphere, QelElementarySurface, 0x6052005),
    QEL_ROW(QelTorus, QelElementarySurface, 0x6054005),
    QEL_ROW(QelNurbsSurface, QelSurface, 0x6070004),
    QEL_ROW(QelRevolutionSurface, QelSurface, 0x60a0004),
    QEL_ROW(QelTabulatedCylinder, QelSurface, 0x60d0004),
    QEL_ROW(QelRuledSurface, QelSurface, 0x60b0004),
    QEL_ROW(QelLinearTransfoSurface, QelSurface, 0x6120004),
    QEL_ROW(QelNonLinearTransfoSurface, QelSurface, 0x6110004),
    QEL_ROW(QelProcSurface, QelSurface, 0x6170004),
    QEL_ROW(QelSpecSurface, QelSurface, 0x6160004),
    QEL_ROW(QelSweepSurface, QelSurface, 0x60c0004),
    QEL_ROW(QelSweepSegmentSurface, QelSurface, 0x6150004),
    QEL_ROW(QelOffsetSurface, QelSurface, 0x6080004),
    QEL_ROW(QelProcOffsetSurface, QelSurface, 0x60e0004),
    QEL_ROW(QelGenericRuledSurface, QelSurface, 0x6100004),
    QEL_ROW(QelDirectionalSurface, QelSurface, 0x6130004),
    QEL_ROW(QelDraftSurface, QelSurface, 0x6040004),
    QEL_ROW(QelIForeignSurface, QelSurface, 0x6140004),
    QEL_ROW(QelCircularSweep, QelSurface, 0x6030004),
    QEL_ROW(QelFilletSurface, QelSurface, 0x6060004),
    QEL_ROW(QelGenericFillet, QelSurface, 0x60f0004),
    QEL_ROW(QelChamferSurface, QelSurface, 0x6010004),
    QEL_ROW(QelGeoFactory, QelIKvoObject, 0x20000001),
};

TEST(Interfaces, NamesBasesAndTypeCodes) {
  // These three identifiers have no row of their own. With them in the set from the start, a row
  // that reuses one of them fails too.
  std::set<QelIID> ids{IID_QelGeoMeshFactory, IID_QelKvoStreamBinder, IID_QelIDweGeomObjKvoItfBldr};
  for (const Row& row : kRows) {
    SCOPED_TRACE(row.name);
    const QelMetaClass& meta = row.meta();
    EXPECT_STREQ(meta.IsA(), row.name);
    EXPECT_STREQ(meta.GetBase()->IsA(), row.base);
    EXPECT_EQ(meta.ClassId(), row.id);
    EXPECT_EQ(row.declaredCode, row.code);
    // The second part of the result is false when the identifier was there before, so two rows
    // with the same one are caught at the later row.
    EXPECT_TRUE(ids.insert(row.id).second);
  }
}

// A cast goes by type codes alone, so they must tell the same tree as the classes.
TEST(Interfaces, TypeCodesFollowTheClasses) {
  for (const Row& own : kRows) {
    for (const Row& asked : kRows) {
      // Each ordered pair is tried, a row with itself included, so a code that matches too much
      // fails like one that matches too little. QelCircle asked for QelCurve has to give true both
      // ways, QelCurve asked for QelCircle false.
      EXPECT_EQ(QelIsTypeOf(own.declaredCode, asked.declaredCode), own.meta().IsAKindOf(asked.name))
          << own.name << " asked for " << asked.name;
    }
  }
}

}  // namespace
