/*
 * Stores a function of u and v built from three component functions, and builds it again from the
 * record. Stream writes a head, the numbers and then the functions; UnStream takes up after the
 * head and must read in the same order. Marks between the parts show where the two no longer
 * agree.
 */
#include "library/SurfaceKvo.m/Offset/QelOffsetSurfaceKvoFunctionXY.h"
#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelMathStream.h"

namespace {

// Before, between and after the three functions: tells a record that got out of step.
constexpr std::int16_t kMark = 1962, kVersion = 1;

void ReadMark(QelMathStreamImpl& in) {
  std::int16_t mark = 0;
  in.ReadShort(mark, "CheckValue");
  // With the same lower and upper bound, CheckIndex admits just the mark itself.
  in.CheckIndex(mark, kMark, kMark, "CheckValue");
}

}  // namespace

void QelOffsetSurfaceKvoFunctionXY::Stream(QelMathStream& stream, const char*) const {
  StreamHead(stream, this, IsA());
  QelMathStreamImpl* const out = stream.GetImpl();
  if (!out) return;  // reported
  out->WriteShort(kVersion, "Version");
  out->WriteShort(static_cast<std::int16_t>(_coordinate), "NumCoord");
  out->WriteDouble(_offset, "Offset");
  out->WriteDouble(_centre.u, "CenterU");
  out->WriteDouble(_centre.v, "CenterV");
  out->WriteDouble(_constant, "Constant");
  for (int k = 0; k < 3; ++k) out->WriteDouble(_coefficients[k], "Coefficient");
  out->WriteShort(kMark, "CheckValue");
  for (int k = 0; k < 3; ++k) {
    QelMathFunctionGeneral::Stream(stream, Component(k), "Function");
    out->WriteShort(kMark, "CheckValue");
  }
}

QelMathFunctionXY* QelOffsetSurfaceKvoFunctionXY::UnStream(QelMathStream& stream,
                                                           const QelTolerance& tolerance) {
  QelMathStreamImpl* const in = stream.GetImpl();
  if (!in) return QelNoObject();
  std::int16_t version = 0, coordinate = 0;
  double offset, centre[2], constant, coefficients[3];
  in->ReadShort(version, "Version");
  in->ReadShort(coordinate, "NumCoord");
  in->CheckIndex(coordinate, -1, 2, "NumCoord");
  in->ReadDouble(offset, "Offset");
  in->ReadDouble(centre, 2, "Center");
  in->ReadDouble(constant, "Constant");
  in->ReadDouble(coefficients, 3, "Coefficient");
  ReadMark(*in);
  // Owned here until the end, so that a throw halfway through frees what was already read.
  std::unique_ptr<const QelMathFunctionXY> functions[3];
  for (auto& function : functions) {
    function.reset(QelMathFunctionGeneral::UnStreamXY(stream, tolerance, "Function"));
    if (!function) in->ThrowBadValue("Function");
    ReadMark(*in);
  }
  const Definition definition{
      functions[0].get(), functions[1].get(), functions[2].get(), offset, {centre[0], centre[1]}};
  const QelMathVector axis(coefficients[0], coefficients[1], coefficients[2]);
  // -1 selects the form with axis and constant; 0 to 2 pick a coordinate, and then the
  // coefficients and the constant were read just to stay in step.
  auto read = coordinate < 0
                  ? std::make_unique<QelOffsetSurfaceKvoFunctionXY>(definition, axis, constant, tolerance)
                  : std::make_unique<QelOffsetSurfaceKvoFunctionXY>(definition, coordinate, tolerance);
  // The definition holds plain pointers, so the new function has to take over the components, or
  // they would die with the array.
  for (auto& function : functions) read->Own(function.release());
  return read.release();
}
