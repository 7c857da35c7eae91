/*
 * Writes non-linear transformations to a stream and makes them anew from it, in space and in the
 * plane. Both share the templates for the deformation and for the affine maps, and the space
 * record puts two more numbers between these parts. Nothing in the record marks where a field
 * starts, so reader and writer must keep the same order and counts. The reader checks kind, count
 * and first coefficient before it builds an object, and hands that object over when the whole
 * record has been read.
 */
#include <algorithm>
#include <cstdint>
#include <memory>
#include <vector>

#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelMathConicDeformation.h"
#include "platform/mathematics/QelMathCylindricDeformation.h"
#include "platform/mathematics/QelMathCylindricDeformation2D.h"
#include "platform/mathematics/QelMathStream.h"

// The record of a non-linear transformation: kind, coefficients, in space also the arc-tangent limit and the
// cone's constant, then those affine maps that are not the identity.

namespace {

// Bits of the byte that says which affine maps follow: 0 for none, 3 for both, left before right.
enum AffineMaps : unsigned char { kLeft = 1, kRight = 2 };

// The number of doubles that a map's GetCoef fills and its record takes: 12 in space, 6 in the
// plane.
template <class Map>
constexpr int kSize = 12;
template <>
constexpr int kSize<QelMathTransformation2D> = 6;

// Two overloads give ReadMap one way to set a map, since the plane map takes its six coefficients
// one by one.
void SetCoef(QelMathTransformation& map, const double* c) { map.SetCoef(c); }
void SetCoef(QelMathTransformation2D& map, const double* c) {
  map.SetCoef(c[0], c[1], c[2], c[3], c[4], c[5]);
}

// Exactly: the map must come back bit for bit.
template <class Map>
bool IsIdentity(const Map& map) {
  // Compares with the coefficients of a default-made map, without a tolerance: a map that is off
  // by the last digit is still written.
  double own[kSize<Map>], identity[kSize<Map>];
  map.GetCoef(own);
  Map().GetCoef(identity);
  return std::equal(own, own + kSize<Map>, identity);
}

// Writes the coefficients in the order of GetCoef; ReadMap hands them to SetCoef in that same
// order.
template <class Map>
void WriteMap(QelMathStreamImpl& impl, const Map& map, const char* label) {
  double c[kSize<Map>];
  map.GetCoef(c);
  impl.WriteDouble(c, kSize<Map>, label);
}

template <class Map>
void ReadMap(QelMathStreamImpl& impl, Map& map, const char* label) {
  double c[kSize<Map>];
  impl.ReadDouble(c, kSize<Map>, label);
  SetCoef(map, c);
}

// The first coefficient: a cylinder's radius, or the half-angle of a cone. Cylinders have kinds 1 and 2 in
// the plane as in space.
bool IsValid(int kind, double coefficient) {
  // Relies on the cylinder kinds being numbered below the cone kinds.
  return kind <= QelMathCylindricUnfolded ? QelMathCylindricDeformation::IsValid(coefficient)
                                          : QelMathConicDeformation::IsValid(coefficient);
}

// Writes kind, number of coefficients and the coefficients. The checks come before the first
// write, so a refused deformation leaves no partial record. The kind is tested first, so
// coefficients[0] is not touched for a deformation of kind QelMathOtherDeformation.
template <class Transformation>
void WriteDeformation(QelMathStreamImpl& impl, const Transformation& transformation, const char* label) {
  const int kind = transformation.GetKind(), n = transformation.GetNumberOfCoefficients();
  std::vector<double> coefficients(static_cast<std::size_t>(n));
  transformation.GetCoefficients(coefficients.data());
  if (kind == QelMathOtherDeformation || !IsValid(kind, coefficients[0])) impl.ThrowBadValue(label);
  impl.WriteShort(static_cast<std::int16_t>(kind), label);
  impl.WriteShort(static_cast<std::int16_t>(n), label);
  impl.WriteDouble(coefficients.data(), n, label);
}

// Reads the kind, which must be known, and the coefficients, whose number must be the expected one.
int ReadDeformation(QelMathStreamImpl& impl, int highestKind, int expected, double* coefficients,
                    const char* label) {
  std::int16_t kind = 0, n = 0;
  impl.ReadShort(kind, label);
  impl.CheckIndex(kind, QelMathCylindricFolded, highestKind, label);
  impl.ReadShort(n, label);
  // Equal bounds admit just the expected number. This must precede the read below, as the caller's
  // array has room for no more.
  impl.CheckIndex(n, expected, expected, label);
  impl.ReadDouble(coefficients, n, label);
  return kind;
}

// Writes the byte of flags and then the maps it announces. With only the right map set, the byte
// is 2 and 12 doubles follow in space, 6 in the plane.
template <class Transformation>
void WriteMaps(QelMathStreamImpl& impl, const Transformation& transformation, const char* label) {
  const auto& left = *transformation.GetLeftTransformation();
  const auto& right = *transformation.GetRightTransformation();
  const bool hasLeft = !IsIdentity(left), hasRight = !IsIdentity(right);
  impl.WriteUChar(static_cast<unsigned char>((hasLeft ? kLeft : 0) | (hasRight ? kRight : 0)), label);
  if (hasLeft) WriteMap(impl, left, label);
  if (hasRight) WriteMap(impl, right, label);
}

// A map without its bit is left untouched, so the transformation must be newly made, with both
// maps still the identity.
template <class Transformation>
void ReadMaps(QelMathStreamImpl& impl, Transformation& transformation, const char* label) {
  unsigned char maps = 0;
  impl.ReadUChar(maps, label);
  impl.CheckIndex(maps, 0, kLeft | kRight, label);
  if (maps & kLeft) ReadMap(impl, *transformation.GetLeftTransformation(), label);
  if (maps & kRight) ReadMap(impl, *transformation.GetRightTransformation(), label);
}

// Needs a kind that ReadDeformation has checked: any value without a case of its own becomes an
// unfolded cone.
std::unique_ptr<QelMathNonLinearTransformation> Make(int kind, double coefficient,
                                                     const QelTolerance& tolerance) {
  switch (kind) {
    case QelMathCylindricFolded:
      return std::make_unique<QelMathCylindricDeformationFolded>(coefficient, tolerance);
    case QelMathCylindricUnfolded:
      return std::make_unique<QelMathCylindricDeformationUnfolded>(coefficient, tolerance);
    case QelMathConicFolded:
      return std::make_unique<QelMathConicDeformationFolded>(coefficient, tolerance);
    default:
      return std::make_unique<QelMathConicDeformationUnfolded>(coefficient, tolerance);
  }
}

}  // namespace

// Agrees with WriteDeformation, which refuses the same kind. The version plays no part.
int QelMathNonLinearTransformation::IsStreamable(int, unsigned char& exact) const {
  exact = 1;
  return GetKind() != QelMathOtherDeformation;
}

void QelMathNonLinearTransformation::Stream(QelMathStream& stream,
                                            const QelMathNonLinearTransformation* transformation,
                                            const char* label) {
  QelMathStreamImpl* const impl = stream.GetImpl();
  if (!impl || !transformation) return QelKvonull();
  // Null for a cylinder. The record then holds 0.0 in place of the cone's constant, so its layout
  // is the same for all kinds.
  const auto* const cone = dynamic_cast<const QelMathConicDeformation*>(transformation);
  WriteDeformation(*impl, *transformation, label);
  impl->WriteDouble(transformation->GetArctanLimit(), label);
  impl->WriteDouble(cone ? cone->GetC() : 0.0, label);
  WriteMaps(*impl, *transformation, label);
}

void QelMathNonLinearTransformation::UnStream(QelMathStream& stream,
                                              QelMathNonLinearTransformation*& transformation,
                                              const QelTolerance& tolerance, const char* label) {
  QelMathStreamImpl* const impl = stream.GetImpl();
  if (!impl) return QelKvonull();
  double coefficient = 0.0, arctanLimit = 0.0, constant = 0.0;
  // Space has kinds up to 4, and one coefficient for each: the radius or the half-angle.
  const int kind = ReadDeformation(*impl, 4, 1, &coefficient, label);
  if (!IsValid(kind, coefficient)) impl->ThrowBadValue(label);
  // The unique_ptr frees the object if a later read throws. The caller's pointer is set in the
  // last step, and from then on the caller owns the object.
  auto read = Make(kind, coefficient, tolerance);
  impl->ReadDouble(arctanLimit, label);
  // Must be read although it is not used, or the maps would be read from the wrong place.
  impl->ReadDouble(constant, label);  // the deformation computes its own
  read->SetArctanLimit(arctanLimit);
  ReadMaps(*impl, *read, label);
  transformation = read.release();
}

int QelMathNonLinearTransformation2D::IsStreamable(int, unsigned char& exact) const {
  exact = 1;
  return GetKind() != QelMathOtherDeformation;
}

// Has no separate arc-tangent limit as in space: in the plane it is the second coefficient, which
// WriteDeformation already covers.
void QelMathNonLinearTransformation2D::Stream(QelMathStream& stream,
                                              const QelMathNonLinearTransformation2D* transformation,
                                              const char* label) {
  QelMathStreamImpl* const impl = stream.GetImpl();
  if (!impl || !transformation) return QelKvonull();
  WriteDeformation(*impl, *transformation, label);
  WriteMaps(*impl, *transformation, label);
}

void QelMathNonLinearTransformation2D::UnStream(QelMathStream& stream,
                                                QelMathNonLinearTransformation2D*& transformation,
                                                const QelTolerance& tolerance, const char* label) {
  QelMathStreamImpl* const impl = stream.GetImpl();
  if (!impl) return QelKvonull();
  double coefficients[2];  // radius, arc-tangent limit
  // Admits the two cylinder kinds, as the plane has no cone. The kind then becomes the folded flag
  // of a single class.
  const int kind = ReadDeformation(*impl, QelMathCylindricUnfolded, 2, coefficients, label);
  if (!IsValid(kind, coefficients[0])) impl->ThrowBadValue(label);
  auto read = std::make_unique<QelMathCylindricDeformation2D>(coefficients[0], kind == QelMathCylindricFolded,
                                                              coefficients[1], tolerance);
  // As in space, the caller's pointer keeps its old value until the maps are read too.
  ReadMaps(*impl, *read, label);
  transformation = read.release();
}
