// What the functions of one variable store after their type number, and how it is read back: as functions
// that own everything below them, with empty memories.
#include "platform/functions/QelMathRecordsX.h"

#include <algorithm>
#include <limits>
#include <memory>
#include <type_traits>
#include <vector>

#include "platform/functions/QelMathAngleFromUVX.h"
#include "platform/functions/QelMathArctanCosX.h"
#include "platform/functions/QelMathCombinationX.h"
#include "platform/functions/QelMathCompositionX.h"
#include "platform/functions/QelMathCubicX.h"
#include "platform/functions/QelMathDefinitionMemoryX.h"
#include "platform/functions/QelMathDerivX.h"
#include "platform/functions/QelMathFractionX.h"
#include "platform/functions/QelMathHyperbolicX.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathPeriodicX.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/functions/QelMathProdX.h"
#include "platform/functions/QelMathQuinticX.h"
#include "platform/functions/QelMathSingleMemoryX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/mathematics/QelMathStream.h"

namespace {

// Bounds the vector that ReadCombination allocates from a count in the stream: at most 1025
// numbers, one more than the terms.
constexpr int kMaxTerms = 1024;

// Writes the type number; null, after a report, when the stream is closed.
QelMathStreamImpl* WriteHead(QelMathStream& stream, const QelMathFunctionX* function) {
  QelMathFunctionGeneral::StreamHead(stream, function, function->IsA());
  return stream.GetImpl();
}

// Reads one nested function of any type. It's held by a unique_ptr from the start, so that it's
// freed if a later read throws.
std::unique_ptr<QelMathFunctionX> ReadComponent(QelMathStream& stream, const QelTolerance& tolerance,
                                                const char* label) {
  std::unique_ptr<QelMathFunctionX> component(QelMathFunctionGeneral::UnStreamX(stream, tolerance, label));
  if (!component) stream.GetImpl()->ThrowBadValue(label);
  return component;
}

// Functions that wait for the composite that takes them over.
class Components {
 public:
  // Reads the functions one after another, in the order in which StreamComponents writes them. If
  // one of them throws, the members built so far are destroyed and free the functions read before
  // it.
  Components(int count, QelMathStream& stream, const QelTolerance& tolerance, const char* label) {
    for (int i = 0; i < count; ++i) {
      _functions.push_back(ReadComponent(stream, tolerance, label));
      _pointers.push_back(_functions.back().get());
    }
  }
  const QelMathFunctionX* const* Get() const { return _pointers.data(); }
  // Called with the finished composite.
  QelMathFunctionX* Give(QelMathFunctionX* composite) {
    // The argument of Give is evaluated before this runs, so the functions are let go only once
    // the composite exists. If its constructor throws, they still belong to this object.
    for (auto& function : _functions) function.release();
    return composite;
  }

 private:
  // The owners. _pointers holds the same functions in the same order, as the plain array that
  // constructors take; it stays valid while this vector grows, because only the owners move and
  // not the functions.
  std::vector<std::unique_ptr<QelMathFunctionX>> _functions;
  std::vector<const QelMathFunctionX*> _pointers;
};

// Reads a number of components, at least 1. The upper limit is one below the largest int because
// callers compute n + 1 for coefficients or borders: 2147483646 + 1 still fits, one more would
// overflow.
int ReadCount(QelMathStreamImpl& impl, const char* label) {
  std::int32_t n = 0;
  impl.ReadLong(n, label);
  impl.CheckIndex(n, 1, std::numeric_limits<std::int32_t>::max() - 1, label);
  return n;
}

// Reads what QelMathPolynomX::Stream writes: the degree, the origin, then degree + 1 coefficients.
// A quintic has 5, its origin and six numbers. One layout serves the general polynomial and the
// classes of fixed degree.
template <class Polynomial>
QelMathFunctionX* ReadPolynomial(QelMathStream& stream, const QelTolerance&) {
  QelMathStreamImpl& impl = *stream.GetImpl();
  std::int16_t degree = 0;
  double origin = 0.0;
  impl.ReadShort(degree, "Degree");
  // This has to come before the coefficients are read, since it keeps degree + 1 within the array
  // below. Classes of fixed degree accept no other: a quintic stored with degree 4 would fill five
  // numbers, but its constructor takes six.
  if constexpr (std::is_same_v<Polynomial, QelMathPolynomX>)
    impl.CheckIndex(degree, 0, QelMathPolynomX::kMaxDegree, "Degree");
  else
    impl.CheckIndex(degree, Polynomial::kDegree, Polynomial::kDegree, "Degree");
  impl.ReadDouble(origin, "Origin");
  double coefficients[QelMathPolynomX::kMaxDegree + 1];
  impl.ReadDouble(coefficients, degree + 1, "Coefficients");
  if constexpr (std::is_same_v<Polynomial, QelMathPolynomX>) {
    return new QelMathPolynomX(degree, coefficients, origin);
  } else if constexpr (std::is_same_v<Polynomial, QelMathLinearX>) {
    // This constructor takes the two coefficients without an origin, so the origin is set
    // afterwards. The unique_ptr frees the function should that call throw.
    auto linear = std::make_unique<QelMathLinearX>(coefficients[0], coefficients[1]);
    linear->SetOrigin(origin);
    return linear.release();
  } else {
    return new Polynomial(coefficients, origin);
  }
}

// The record holds the two functions alone. The tolerance isn't stored, so the new fraction gets
// the one given for reading.
QelMathFunctionX* ReadFraction(QelMathStream& stream, const QelTolerance& tolerance) {
  Components f(2, stream, tolerance, "Function");
  return f.Give(new QelMathFractionXDel(f.Get()[0], f.Get()[1], tolerance));
}

QelMathFunctionX* ReadTrigonometric(QelMathStream& stream, const QelTolerance& tolerance) {
  double v[4];
  stream.GetImpl()->ReadDouble(v, 4, "Coefficients");
  return new QelMathTrigonometricX(v[0], v[1], v[2], v[3], &tolerance);
}

QelMathFunctionX* ReadArctanCos(QelMathStream& stream, const QelTolerance&) {
  double v[5];
  stream.GetImpl()->ReadDouble(v, 5, "Coefficients");
  return new QelMathArctanCosX(v[0], v[1], v[2], v[3], v[4]);
}

// Reads the side, the frame and the two functions, in the order of QelMathAngleFromUVX::Stream.
// The frame starts with the cosine and sine and ends with the origin, while the constructor takes
// the origin first: 0, 1, 3, 4 gives the origin (3, 4) with v[0] = 0 and v[1] = 1 after it.
QelMathFunctionX* ReadAngleFromUV(QelMathStream& stream, const QelTolerance& tolerance) {
  QelMathStreamImpl& impl = *stream.GetImpl();
  std::int16_t side = 0;
  double v[4];
  impl.ReadShort(side, "DomainSide");
  impl.CheckIndex(side, 0, 1, "DomainSide");
  impl.ReadDouble(v, 4, "Frame");
  Components uv(2, stream, tolerance, "Function");
  return uv.Give(new QelMathAngleFromUVXDel(uv.Get()[0], uv.Get()[1], QelMathPoint2D(v[2], v[3]), v[0], v[1],
                                            side, tolerance));
}

QelMathFunctionX* ReadHyperbolic(QelMathStream& stream, const QelTolerance&) {
  double v[4];
  stream.GetImpl()->ReadDouble(v, 4, "Coefficients");
  return new QelMathHyperbolicX(v[0], v[1], v[2], v[3]);
}

QelMathFunctionX* ReadCombination(QelMathStream& stream, const QelTolerance& tolerance) {
  QelMathStreamImpl& impl = *stream.GetImpl();
  const int n = ReadCount(impl, "Count");
  // ReadCount only keeps n + 1 from overflowing; this tighter limit must hold before the vector is
  // allocated. For n = 3 four numbers follow: 0 to 2 go with the functions, and number 3 is passed
  // on by itself.
  impl.CheckIndex(n, 1, kMaxTerms, "Count");
  std::vector<double> coefficients(static_cast<std::size_t>(n) + 1);
  impl.ReadDouble(coefficients.data(), n + 1, "Coefficients");
  Components functions(n, stream, tolerance, "Function");
  return functions.Give(new QelMathCombinationXDel(n, functions.Get(), coefficients.data(), coefficients[n]));
}

QelMathFunctionX* ReadPiecewise(QelMathStream& stream, const QelTolerance& tolerance) {
  QelMathStreamImpl& impl = *stream.GetImpl();
  const int n = ReadCount(impl, "Count");
  // Pieces have no fixed limit like kMaxTerms, so the count is checked with the size of a border
  // before memory is taken for it. The sum is formed in 64 bits. Three pieces have four borders.
  impl.CheckCount(n + 1LL, sizeof(double), "Borders");
  std::vector<double> borders(static_cast<std::size_t>(n) + 1);
  impl.ReadDouble(borders.data(), n + 1, "Borders");
  // Equal neighbours pass, so 0, 1, 1, 2 is accepted and 0, 2, 1 is refused.
  if (!std::is_sorted(borders.begin(), borders.end())) impl.ThrowBadValue("Borders");
  Components functions(n, stream, tolerance, "Function");
  return functions.Give(new QelMathPiecewiseXDel(n, borders.data(), functions.Get()));
}

QelMathFunctionX* ReadSingleMemory(QelMathStream& stream, const QelTolerance& tolerance) {
  Components f(1, stream, tolerance, "Function");
  return f.Give(new QelMathSingleMemoryXDel(f.Get()[0]));
}

// The limits stand before the function in the record, although the constructor takes them after
// it.
QelMathFunctionX* ReadDefinitionMemory(QelMathStream& stream, const QelTolerance& tolerance) {
  double v[2];
  stream.GetImpl()->ReadDouble(v, 2, "Limits");
  Components f(1, stream, tolerance, "Function");
  return f.Give(new QelMathDefinitionMemoryXDel(f.Get()[0], v[0], v[1]));
}

// The two functions must keep their stored order, as exchanging them generally gives a different
// composition.
QelMathFunctionX* ReadComposition(QelMathStream& stream, const QelTolerance& tolerance) {
  Components f(2, stream, tolerance, "Function");
  return f.Give(new QelMathCompositionXDel(f.Get()[0], f.Get()[1]));
}

QelMathFunctionX* ReadProduct(QelMathStream& stream, const QelTolerance& tolerance) {
  Components f(2, stream, tolerance, "Function");
  return f.Give(new QelMathProdXDel(f.Get()[0], f.Get()[1]));
}

QelMathFunctionX* ReadDerivative(QelMathStream& stream, const QelTolerance& tolerance) {
  Components f(1, stream, tolerance, "Function");
  return f.Give(new QelMathDerivXDel(f.Get()[0]));
}

QelMathFunctionX* ReadPeriodic(QelMathStream& stream, const QelTolerance& tolerance) {
  double v[2];
  stream.GetImpl()->ReadDouble(v, 2, "Period");
  // Written as a negation so that NaN is refused along with zero and negative periods: every
  // comparison with NaN is false.
  if (!(v[0] > 0.0)) stream.GetImpl()->ThrowBadValue("Period");
  Components f(1, stream, tolerance, "Function");
  return f.Give(new QelMathPeriodicXDel(f.Get()[0], v[0], v[1]));
}

}  // namespace

// Takes a type number and returns the reader for what follows that number, or null for a type it
// doesn't know, so the result needs a test before it's called. The function that a reader returns
// belongs to the caller. Each reader must take its fields in exactly the order of the matching
// Stream below; a change to one side needs the same change to the other.
QelMathFunctionX* (*QelGetFunctionXUnStream(short type))(QelMathStream&, const QelTolerance&) {
  switch (type) {
    case QelMathPolynomX::kInfo.streamType:
      return &ReadPolynomial<QelMathPolynomX>;
    case QelMathLinearX::kInfo.streamType:
      return &ReadPolynomial<QelMathLinearX>;
    case QelMathCubicX::kInfo.streamType:
      return &ReadPolynomial<QelMathCubicX>;
    case QelMathQuinticX::kInfo.streamType:
      return &ReadPolynomial<QelMathQuinticX>;
    case QelMathFractionX::kInfo.streamType:
      return &ReadFraction;
    case QelMathTrigonometricX::kInfo.streamType:
      return &ReadTrigonometric;
    case QelMathArctanCosX::kInfo.streamType:
      return &ReadArctanCos;
    case QelMathAngleFromUVX::kInfo.streamType:
      return &ReadAngleFromUV;
    case QelMathHyperbolicX::kInfo.streamType:
      return &ReadHyperbolic;
    case QelMathCombinationX::kInfo.streamType:
      return &ReadCombination;
    case QelMathPiecewiseX::kInfo.streamType:
      return &ReadPiecewise;
    case QelMathSingleMemoryX::kInfo.streamType:
      return &ReadSingleMemory;
    case QelMathDefinitionMemoryX::kInfo.streamType:
      return &ReadDefinitionMemory;
    case QelMathCompositionX::kInfo.streamType:
      return &ReadComposition;
    case QelMathProdX::kInfo.streamType:
      return &ReadProduct;
    case QelMathDerivX::kInfo.streamType:
      return &ReadDerivative;
    case QelMathPeriodicX::kInfo.streamType:
      return &ReadPeriodic;
    default:
      return nullptr;
  }
}

// The degree goes first because the reader needs it to know how many coefficients follow. It's
// written even where the type already fixes it, which lets ReadPolynomial handle all these classes
// alike.
void QelMathPolynomX::Stream(QelMathStream& stream, const char*) const {
  QelMathStreamImpl* const impl = WriteHead(stream, this);
  if (!impl) return;
  impl->WriteShort(static_cast<std::int16_t>(GetDegree()), "Degree");
  impl->WriteDouble(_origin, "Origin");
  impl->WriteDouble(GetCoefficients(), GetDegree() + 1, "Coefficients");
}

void QelMathTrigonometricX::Stream(QelMathStream& stream, const char*) const {
  // ReadTrigonometric passes the four numbers to the constructor by position. A different order
  // here would still read back without an error, but as another function.
  const double values[] = {_a, _b, _constant, _frequency};
  if (QelMathStreamImpl* const impl = WriteHead(stream, this)) impl->WriteDouble(values, 4, "Coefficients");
}

void QelMathArctanCosX::Stream(QelMathStream& stream, const char*) const {
  const double values[] = {_A, _B, _C, _D, _E};
  if (QelMathStreamImpl* const impl = WriteHead(stream, this)) impl->WriteDouble(values, 5, "Coefficients");
}

void QelMathHyperbolicX::Stream(QelMathStream& stream, const char*) const {
  // Four numbers under the same label as in the trigonometric record, so the type number alone
  // tells the two apart.
  const double values[] = {_A, _B, _C, _W};
  if (QelMathStreamImpl* const impl = WriteHead(stream, this)) impl->WriteDouble(values, 4, "Coefficients");
}

// Writes each component as a complete record with its own type number. Their number isn't written
// here: the reader knows it from the type, as two for a product, or from a count stored earlier.
// To be called only after WriteHead has returned a stream that is open, and after the numbers of
// the composite itself, since the readers take the components last.
void QelMathCompositeX::StreamComponents(QelMathStream& stream) const {
  for (const QelMathFunctionX* const component : _components) {
    // A gap can't be skipped, because the reader would take whatever follows for the missing
    // function.
    if (!component) stream.GetImpl()->ThrowBadValue("Function");
    QelMathFunctionGeneral::Stream(stream, component, "Function");
  }
}

// Compositions, products, fractions, derivatives and memories store their components alone.
void QelMathCompositeX::Stream(QelMathStream& stream, const char*) const {
  if (WriteHead(stream, this)) StreamComponents(stream);
}

void QelMathAngleFromUVX::Stream(QelMathStream& stream, const char*) const {
  QelMathStreamImpl* const impl = WriteHead(stream, this);
  if (!impl) return;
  // The same order as v[0] to v[3] in ReadAngleFromUV.
  const double frame[] = {_cosTheta, _sinTheta, _origin.GetX(), _origin.GetY()};
  impl->WriteShort(static_cast<std::int16_t>(_domainSide), "DomainSide");
  impl->WriteDouble(frame, 4, "Frame");
  StreamComponents(stream);
}

// What the reader refuses can't be written either.
int QelMathCombinationX::_IsStreamable(int version, unsigned char& exact) const {
  // Set first because with too many terms the && below never reaches the base class, and `exact`
  // would be left without a value.
  exact = 0;
  return GetCount() <= kMaxTerms && QelMathCompositeX::_IsStreamable(version, exact);
}

void QelMathCombinationX::Stream(QelMathStream& stream, const char*) const {
  QelMathStreamImpl* const impl = WriteHead(stream, this);
  if (!impl) return;
  // Stream can be called without asking _IsStreamable, so the limit is checked here again: 1024
  // terms pass, 1025 don't.
  impl->CheckIndex(GetCount(), 1, kMaxTerms, "Count");
  impl->WriteLong(GetCount(), "Count");
  impl->WriteDouble(GetCoefficients(), GetCount() + 1, "Coefficients");
  StreamComponents(stream);
}

void QelMathPiecewiseX::Stream(QelMathStream& stream, const char*) const {
  QelMathStreamImpl* const impl = WriteHead(stream, this);
  if (!impl) return;
  // The count comes first, as the reader sizes its borders by it and then reads that many
  // functions.
  impl->WriteLong(GetCount(), "Count");
  impl->WriteDouble(GetBorders(), GetCount() + 1, "Borders");
  StreamComponents(stream);
}

void QelMathDefinitionMemoryX::Stream(QelMathStream& stream, const char*) const {
  const double limits[] = {_min, _max};
  QelMathStreamImpl* const impl = WriteHead(stream, this);
  if (!impl) return;
  impl->WriteDouble(limits, 2, "Limits");
  StreamComponents(stream);
}

void QelMathPeriodicX::Stream(QelMathStream& stream, const char*) const {
  // The period has to stay in front: ReadPeriodic tests the first number for being positive, while
  // the origin may have any sign.
  const double values[] = {_period, _origin};
  QelMathStreamImpl* const impl = WriteHead(stream, this);
  if (!impl) return;
  impl->WriteDouble(values, 2, "Period");
  StreamComponents(stream);
}
