/*
 * Gives geometry objects their common behaviour: tolerances read from the container, word of
 * changed limits, motion in place, and checks of input. The tolerance queries look up the
 * container's shared data at each call and fall back on the default tolerance, so an object in no
 * container still answers. The value checks build their error in one helper, then throw or return
 * it; the count checks report and answer zero. The count of trims is shared by all objects and
 * threads.
 */
#include "platform/objects/QelGeometryKvo.h"

#include <atomic>
#include <cmath>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathEvalOption.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathGridOfVectors.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathSetOfVectors.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelRootSharedDataKvo.h"
#include "platform/objects/QelSurfaceSource.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// Relaxed access is enough for a bare tally: no increment is lost, but a reader gets no ordering
// with the other changes to the trimmed object.
std::atomic<unsigned long long> trimCount = 0;

const QelRootSharedDataKvo* DataOf(const QelKvoObject& object) {
  const QelKvoContainer* const container = object.GetOwningContainer();
  return container ? container->GetSharedData() : nullptr;
}

template <class... Demand>
QelGeometricObjectsInputError RefusedValue(const char* name, double value, const Demand&... demand) {
  QelGeometricObjectsInputError error(QelErrorNotAbove);
  error.SetParameters(2, name, value).Explain(name, ": ", value, ", must be ", demand...);
  return error;
}

}  // namespace

const QelMetaClass& QelGeometryKvo::MetaObject() {
  // Built on the first call. The parent's meta object is an argument, so it exists before this
  // one.
  static const QelMetaClass meta(ClassName(), QelClassKind::Implementation, &QelKvoObject::MetaObject(),
                                 sizeof(QelGeometryKvo));
  return meta;
}

const QelMetaClass& QelGeometryKvo::GetMetaObject() const { return MetaObject(); }

// The count, the modified mark and the stamp change before the subscribers are told, so a
// subscriber that reads them in its turn finds the new state.
void QelGeometryKvo::IsTrimmed(unsigned char) {
  trimCount.fetch_add(1, std::memory_order_relaxed);
  SetDiff_Modified(1);
  RaiseStamp();
  GetUses().Tell(true);
}

// A difference between two readings tells that some geometry was trimmed in between, but not
// which.
unsigned long long QelGeometryKvo::GetTrimCount() { return trimCount.load(std::memory_order_relaxed); }

QelGeoFactory* QelGeometryKvo::GetFactory() const { return GetContainer(0, QelKvoOrdinary); }

double QelGeometryKvo::GetResolution(QelResolutionType type) const {
  const QelRootSharedDataKvo* const data = DataOf(*this);
  return data ? data->GetResolution(type) : QelGetDefaultTolerance().GetLengthResolution();
}

double QelGeometryKvo::GetInfinite() const {
  const QelRootSharedDataKvo* const data = DataOf(*this);
  return data ? data->GetInfinite() : QelGetDefaultTolerance().GetInfinite();
}

double QelGeometryKvo::GetModelSize() const {
  const QelRootSharedDataKvo* const data = DataOf(*this);
  return data ? data->GetModelSize() : QelGetDefaultTolerance().GetModelSize();
}

void QelGeometryKvo::ApplyTransformation(const QelMathTransformation& transformation) {
  QelTransfoManager manager(transformation, nullptr, QelMovedInPlace);
  // When Add doesn't accept the object, nothing is run and the object stays where it is.
  if (manager.Add(GetInterface(), nullptr)) manager.Run();
}

int QelGeometryKvo::GetAdvancedBoundingBox(QelMathAdvancedBox&) const { return -1; }

bool QelGeometryKvo::IsAdvancedBoundingBoxTypeAvailable(QelMathAdvancedBoxTypeEnum) const { return false; }

QelCurveSource* QelGeometryKvo::AsCurve() { return nullptr; }

QelSurfaceSource* QelGeometryKvo::AsSurface() { return nullptr; }

QelCurveSource* QelSourceOf(const QelCurve* curve) {
  // IsNull comes first because a removed object has no implementation to take a source from.
  return curve && !curve->IsNull() ? QelImplOf<QelGeometryKvo>(*curve).AsCurve() : nullptr;
}

QelSurfaceSource* QelSourceOf(const QelSurface* surface) {
  // Asking with the type code gives null for a removed object and for one that isn't a surface, so
  // the cast below only meets surface implementations.
  QelKvoObject* const object = surface ? surface->GetImplKvo(QelSurface::TypeCode) : nullptr;
  return object ? static_cast<QelGeometryKvo*>(object)->AsSurface() : nullptr;
}

// --- Checks

std::unique_ptr<QelError> QelGeometryKvo::CheckPoint(const QelMathPoint& point, short flag) const {
  // Stops at the first coordinate that isn't finite: for (1, NaN, infinity) the error names the
  // NaN.
  for (const double coordinate : {point.GetX(), point.GetY(), point.GetZ()}) {
    if (std::isfinite(coordinate)) continue;
    const QelGeometricObjectsInputError error =
        RefusedValue("Point Coordinate", coordinate, "a finite number");
    if (flag != QelReturnError) error.Throw("QelGeometryKvo", __LINE__);
    return std::make_unique<QelGeometricObjectsInputError>(error);
  }
  return nullptr;
}

std::unique_ptr<QelError> QelGeometryKvo::CheckCurveLength(double length, short flag) const {
  // A NaN fails the comparison and infinity the second test, so both are refused. With a
  // resolution of 0.001, a length of 0.0005 comes back as an error even under QelThrowError, so a
  // caller has to look at the result with either flag.
  if (length >= GetResolution(QelResolutionLength) && std::isfinite(length)) return nullptr;
  const QelGeometricObjectsInputError error =
      RefusedValue("Curve Length", length, "finite, and at least ", GetResolution(QelResolutionLength));
  if (flag != QelReturnError && !std::isfinite(length)) error.Throw("QelGeometryKvo", __LINE__);
  return std::make_unique<QelGeometricObjectsInputError>(error);
}

std::unique_ptr<QelError> QelGeometryKvo::CheckContinuity(const QelKnotVector& knots, int order,
                                                          short flag) const {
  // Knots count from 1 and the two end knots are skipped: of five knots, 2, 3 and 4 are tested, of
  // two none. For degree 5 and order 2, multiplicity 3 passes and 4 is refused.
  for (int i = 2; i < knots.GetNumberOfKnots(); ++i) {
    const int multiplicity = knots.GetKnotMultiplicity(i);
    if (multiplicity <= knots.GetDegree() - order) continue;
    const QelGeometricObjectsInputError error =
        RefusedValue("Knot Multiplicity", multiplicity, "at most ", knots.GetDegree() - order);
    if (flag != QelReturnError) error.Throw("QelGeometryKvo", __LINE__);
    return std::make_unique<QelGeometricObjectsInputError>(error);
  }
  return nullptr;
}

void QelGeometryKvo::ThrowErrorOnArcNumber(int low, int high, int arc, const char* name) const {
  QelGeometricObjectsInputError(QelErrorIndex)
      .SetParameters(1, name)
      .SetParameters(2, low, high)
      .Explain(name, ": ", arc, ", must lie between ", low, " and ", high)
      .Throw("QelGeometryKvo", __LINE__);
}

int QelGeometryKvo::CheckEvalPointsCount(int mask, QelMathSetOfPoints*& points, QelMathSetOfVectors*& first,
                                         QelMathSetOfVectors*& second) const {
  const int sizes[] = {points ? points->GetNumberOfPoints() : 0, first ? first->GetNumberOfVectors() : 0,
                       second ? second->GetNumberOfVectors() : 0};
  int count = 0;
  for (int i = 0; i < 3; ++i) {
    if ((mask & 1 << i) == 0) continue;
    // The first set asked for fixes the count; later ones may be larger, not smaller. With mask 6,
    // 10 first and 12 second derivatives give 10, but with 8 second ones the answer is 0. A
    // missing set has size 0, which is refused even when it comes first.
    if (count == 0) count = sizes[i];
    if (sizes[i] < count || sizes[i] == 0) {
      QelKvonull();
      return 0;
    }
  }
  return count;
}

void QelGeometryKvo::CheckEvalPointsCount(int mask, QelMathGridOfPoints* points, QelMathGridOfVectors* first,
                                          QelMathGridOfVectors* second, int& nU, int& nV) const {
  nU = nV = 0;
  struct Grid {
    int bit, rows, columns, valuesPerPoint;
  };
  const Grid grids[] = {
      {QelMathValue, points ? points->GetNumberOfRows() : 0, points ? points->GetNumberOfColumns() : 0, 1},
      {QelMathFirstDeriv, first ? first->GetNumberOfRows() : 0, first ? first->GetNumberOfColumns() : 0, 2},
      {QelMathSecondDeriv, second ? second->GetNumberOfRows() : 0, second ? second->GetNumberOfColumns() : 0,
       3},
  };
  long long count = 0;
  for (const Grid& grid : grids) {
    if ((mask & grid.bit) == 0) continue;
    if (count == 0) {
      nU = grid.rows;
      // A point can take several columns: a 4 x 10 grid of first derivatives, asked for alone,
      // gives nU = 4 and nV = 5.
      nV = grid.columns / grid.valuesPerPoint;
      count = static_cast<long long>(nU) * nV;
    }
    // Grids are measured by their total: 4 x 5 points need 40 first and 60 second derivatives. The
    // products are long long because 50000 x 50000 doesn't fit a 32-bit int.
    const long long size = static_cast<long long>(grid.rows) * grid.columns;
    // A count of 0 here means that the first grid asked for is missing or too narrow for one
    // point, such as a single column for first derivatives.
    if (count == 0 || size < count * grid.valuesPerPoint) {
      QelKvonull();
      nU = nV = 0;
      return;
    }
  }
}
