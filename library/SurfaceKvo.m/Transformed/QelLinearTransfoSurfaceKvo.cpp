/*
 * Computes the image of a reference surface under a matrix and a shift, at the same parameters.
 * Evaluation lets the reference write its results into the caller's array and maps them there,
 * while equations become linear combinations of those of the reference. Set, copies and motions
 * all come down to one stored transformation, and set-up merges an image of an image into a single
 * step. Offsets and comparisons with a moved surface are handed on to the reference.
 */
#include "library/SurfaceKvo.m/Transformed/QelLinearTransfoSurfaceKvo.h"

#include <memory>

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/objects/QelGeoFactoryProtected.h"

QEL_KVO_CLASS_ENTRY(QelLinearTransfoSurface, QelLinearTransfoSurfaceKvo)

// --- Set-up

void QelLinearTransfoSurfaceKvo::Set(const QelMathTransformation& transformation, QelSurface* reference) {
  QelSurface* const given = QelOwnInterface(reference);
  QelCheckPointer(GetImplKvo(given), "Surface pointer");
  QelCheckTransformation(transformation);
  GetUses().RefuseCircle(given);
  // Read from the surface that was given, because below its own reference may take its place, with
  // other limits.
  const QelSurLimits limits = given->GetLimits();
  if (given->IsATypeOf(QelLinearTransfoSurface::TypeCode)) {
    const auto& image = QelImplOf<const QelLinearTransfoSurfaceKvo>(*given);
    // An image of an image refers straight to the innermost reference: a shift by 2 of an image
    // shifted by 3 is stored as one shift by 5. The product is checked too, before anything is
    // stored.
    const QelMathTransformation both = transformation * image._transformation;
    QelCheckTransformation(both);
    SetReference(image.GetReferenceSurface());
    _transformation = both;
  } else {
    SetReference(given);
    _transformation = transformation;
  }
  StoreLimits(limits);
  DefinitionHasChanged();
}

// --- Evaluation

namespace {

// Sums of columns. The numbers of a vector are computed at once, as far as the processor can.
[[gnu::always_inline]] inline void ApplyToAll(const QelMathTransformation& map, int count, QelMathVector* S) {
  typedef double Four __attribute__((vector_size(32)));
  const QelMath3x3Matrix& m = map.GetMatrix();
  const QelMathVector& t = map.GetVector();
  // The columns of the matrix, with a fourth number that is zero and never read back.
  const Four x = {m(0, 0), m(1, 0), m(2, 0)}, y = {m(0, 1), m(1, 1), m(2, 1)},
             z = {m(0, 2), m(1, 2), m(2, 2)}, shift = {t[0], t[1], t[2]};
  for (int n = 0; n < count; ++n) {
    // The whole image is computed before S[n] is overwritten, so the mapping can work in place.
    Four image = x * S[n][0] + y * S[n][1] + z * S[n][2];
    // Derivatives don't feel a shift. Under a scaling by 2 and a shift by 5, a coordinate 3
    // becomes 11, but its derivative 1 becomes 2.
    if (n == 0) image += shift;
    S[n] = {image[0], image[1], image[2]};
  }
}

#ifdef __x86_64__
// The loop is inlined here so that it is compiled with AVX instructions, which the rest of the
// program need not assume.
__attribute__((target("avx"))) void ApplyToAllAtOnce(const QelMathTransformation& map, int count,
                                                     QelMathVector* S) {
  ApplyToAll(map, count, S);
}
#endif

// The first one is a point, the others are its derivatives.
void Transform(const QelMathTransformation& map, int count, QelMathVector* S) {
#ifdef __x86_64__
  // Asked at run time, since a processor without AVX would stop at such an instruction.
  if (__builtin_cpu_supports("avx")) return ApplyToAllAtOnce(map, count, S);
#endif
  ApplyToAll(map, count, S);
}

}  // namespace

void QelLinearTransfoSurfaceKvo::EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const {
  Reference().EvalOrders(param, order, out);
  Transform(_transformation, NumberOfOrders(order), out);
}

void QelLinearTransfoSurfaceKvo::EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
                                         QelMathVector* out) const {
  Reference().EvalRow(u, v, order, out);
  const int count = NumberOfOrders(order);
  // Each v has its own block of count vectors that begins with a point, so each block is mapped
  // separately; one call over the whole row would shift only the first point. With a count of 3,
  // the third v starts at out + 6.
  for (std::size_t j = 0; j < v.size(); ++j) Transform(_transformation, count, out + j * count);
}

QelSurfaceEquation QelLinearTransfoSurfaceKvo::CreateLocalEquation(int i, int j) const {
  const QelMathFunctionXY* functions[3];
  Reference().GetEquation(i, j, functions[0], functions[1], functions[2]);
  QelSurfaceEquation equation;
  for (int row = 0; row < 3; ++row) {
    // Coordinates that don't count are left out: the fewer, the tighter the boxes.
    const QelMathFunctionXY* terms[3] = {functions[0]};
    // A row (0, 0, 2) with shift 5 keeps only the third function, with coefficient 2, and yields
    // 2z + 5.
    double coefficients[3] = {};
    int count = 0;
    for (int k = 0; k < 3; ++k) {
      const double coefficient = _transformation.GetMatrix()(row, k);
      if (coefficient == 0) continue;
      terms[count] = functions[k];
      coefficients[count++] = coefficient;
    }
    // A row of zeros still passes one term, the first function with coefficient 0, which leaves
    // just the shift.
    equation[row].reset(QelMathFunctionXY::CreateCombination(count == 0 ? 1 : count, terms, coefficients,
                                                             _transformation.GetVector()[row]));
  }
  return equation;
}

// --- Copies and motions

// T * A * R = B * Q exactly when B^-1 * T * A * R = Q.
bool QelLinearTransfoSurfaceKvo::IsMovedOnto(const QelMathTransformation& motion, const QelSurfaceKvo& other,
                                             QelMathTransformation2D* map) const {
  if (QelMathDirtyKvoLevel(0) < QelKvoVersionLevel_LinearTransfoSurface_IsConfused) return false;
  const auto& image = static_cast<const QelLinearTransfoSurfaceKvo&>(other);
  QelMathTransformation inverse;
  // For pure shifts, with 3 in this map, a motion by 2 and 1 in the other map, the reference has
  // to meet the other reference after a shift by 4. Without an inverse the answer is no.
  return image._transformation.GetInverse(inverse) == 0 &&
         Reference().IsConfused(inverse * motion * _transformation, image.GetReferenceSurface(), map);
}

void QelLinearTransfoSurfaceKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) {
  QelTransformedSurfaceKvo::CopyDefinition(source, manager);
  _transformation = static_cast<const QelLinearTransfoSurfaceKvo&>(source)._transformation;
}

void QelLinearTransfoSurfaceKvo::ComposeMap(const QelMathTransformation& motion,
                                            const QelMathTransformation& before) {
  // The map before acts on the reference's points first and the motion last. The product is
  // checked before it replaces the stored one.
  const QelMathTransformation moved = motion * _transformation * before;
  QelCheckTransformation(moved);
  _transformation = moved;
}

QelSurface* QelLinearTransfoSurfaceKvo::CreateOffset(QelGeoFactory* factory, double offset,
                                                     const QelSurLimits& limits,
                                                     QelMathTransformation2D*& map) const {
  // Only an isometry keeps distances: under a scaling by 2, an offset of 3 on the reference would
  // become 6 on the image.
  if (!_transformation.IsIsometry()) return QelSurfaceKvo::CreateOffset(factory, offset, limits, map);
  map = nullptr;
  if (!factory) return QelNoObject();
  QelSurLimits onReference = limits;
  onReference.SetParamReference(Reference().GetParamReference());
  // A mirror turns the normal round, and that of a reference can point against its derivatives.
  QelSurParam middle;
  middle.SetParam(0.49, 0.49, GetLimits());  // in the very middle symmetric surfaces can be singular
  QelMathDirection normal, ofReference;
  EvalNormal(middle, normal);
  Reference().EvalNormal(middle, ofReference);
  // Mirrored in the plane z = 0, a reference normal (0, 0, 1) becomes (0, 0, -1). If the image's
  // own normal is (0, 0, 1), the product is -1, and an offset of 5 is made as -5 on the reference.
  const double distance = normal * (_transformation * ofReference) < 0 ? -offset : offset;
  QelMathTransformation2D* given = nullptr;
  QelSurface* const inner = Reference().CreateOffset(factory, distance, onReference, given);
  // Owns the map until the image exists, so that it is freed when there is no inner surface or
  // when the creation throws.
  std::unique_ptr<QelMathTransformation2D> owned(given);
  if (!inner) return nullptr;
  try {
    QelMathTransformation copy = _transformation;
    QelSurface* const image = QelCreatorOf(factory).CreateLinearTransfoSurface(copy, inner);
    map = owned.release();
    return image;
  } catch (...) {
    // The inner surface is already in the factory and would stay behind there without its image.
    factory->Remove(inner, 0);
    throw;
  }
}

void QelLinearTransfoSurfaceKvo::ListLinks(const QelKvoLinkList& list) const {
  list.Add(GetReferenceSurface(), QelNeeded::FromOutside, "LinearTransfoSurface");
}

// --- Comparison and dump

bool QelLinearTransfoSurfaceKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                                   QelCompareResult& result) const {
  const auto& image = static_cast<const QelLinearTransfoSurfaceKvo&>(other);
  // The cheaper parts come first, and the references are compared only when limits and
  // transformation agree. Surfaces with the same points still differ here if their transformations
  // do.
  return CompareLimits(image, context, result) &&
         SameData(_transformation, image._transformation, context.GetTolerance(), result) &&
         CompareGeometricEntities(GetReferenceSurface(), image.GetReferenceSurface(), context, result);
}

void QelLinearTransfoSurfaceKvo::Dump(QelKvoOutput& output) const {
  output << " Dump LinearTransfoSurface values : \n"
         << " -------------------------------- \n";
  DumpReference(output);
  DumpLimits(output);
  _transformation.Dump(output);
}
