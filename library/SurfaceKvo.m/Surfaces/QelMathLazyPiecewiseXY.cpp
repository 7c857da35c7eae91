/*
 * Presents x, y and z of a surface as piecewise functions whose patches start as null and are
 * filled on demand. A Grid reads knots and patch numbers from the surface, CreateXYZ builds the
 * three functions on one shared Source, and GetFunction asks the surface for a patch and keeps its
 * own coordinate. When the surface gains or loses patches, FollowGrid must run, as table places
 * are turned into patch numbers through _firstU and _firstV. After ForgetSurface, functions
 * already fetched are still returned, but no further ones are fetched.
 */
#include "library/SurfaceKvo.m/Surfaces/QelMathLazyPiecewiseXY.h"

#include <algorithm>
#include <atomic>
#include <cstring>
#include <limits>

#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelError.h"
#include "platform/framework/QelReport.h"
#include "platform/objects/QelKnotVector.h"

// The surface's patches: the knots between them, and what is known of their functions.
struct QelMathLazyPiecewiseXY::Grid {
  int firstU = 1, firstV = 1;
  std::vector<double> knotsU, knotsV;
  double marginU, marginV;  // see SetSeamMargins

  int CountU() const { return static_cast<int>(knotsU.size()) - 1; }
  int CountV() const { return static_cast<int>(knotsV.size()) - 1; }

  // A part of a closed surface doesn't go around.
  static double FindSeamMargin(const QelKnotVector* knots, int count) {
    const bool isWhole = knots && knots->GetNumberOfArcs() == count;
    return isWhole ? knots->GetSeamMargin() : std::numeric_limits<double>::infinity();
  }

  // False when a direction has several arcs but no knots between them.
  bool Read(const QelSurfaceKvo& surface) {
    int offsetU, countU, offsetV, countV;
    surface.GetArcIndexing(offsetU, countU, offsetV, countV);
    // Patch numbers start at 1 minus the offset: with offset 2 and 5 arcs they run from -1 to 3.
    firstU = 1 - offsetU;
    firstV = 1 - offsetV;
    QelSurLimits patch;
    knotsU = {0.0, 1.0};  // the only patch goes on outside
    knotsV = {0.0, 1.0};
    if (surface.GetKnotVectorU()) {
      knotsU.resize(countU + 1);
      for (int i = 0; i < countU; ++i) {
        surface.GetInternalMaxLimits(firstU + i, firstV, patch);
        knotsU[i] = patch.GetRangeU().GetLow();
        knotsU[i + 1] = patch.GetRangeU().GetHigh();
      }
    }
    if (surface.GetKnotVectorV()) {
      knotsV.resize(countV + 1);
      for (int j = 0; j < countV; ++j) {
        surface.GetInternalMaxLimits(firstU, firstV + j, patch);
        knotsV[j] = patch.GetRangeV().GetLow();
        knotsV[j + 1] = patch.GetRangeV().GetHigh();
      }
    }
    marginU = FindSeamMargin(surface.GetKnotVectorU(), countU);
    marginV = FindSeamMargin(surface.GetKnotVectorV(), countV);
    return CountU() == countU && CountV() == countV;
  }
};

// The base starts with a table of null pointers, which GetFunction takes as not yet fetched.
QelMathLazyPiecewiseXY::QelMathLazyPiecewiseXY(std::shared_ptr<Source> source, int coordinate,
                                               const Grid& grid)
    : QelMathPiecewiseXY(grid.CountU(), grid.knotsU.data(), grid.CountV(), grid.knotsV.data(),
                         std::vector<const QelMathFunctionXY*>(grid.CountU() * grid.CountV()).data(), nullptr,
                         nullptr),
      _source(std::move(source)),
      _coordinate(coordinate),
      _firstU(grid.firstU),
      _firstV(grid.firstV) {
  SetSeamMargins(grid.marginU, grid.marginV);
}

QelSurfaceEquation QelMathLazyPiecewiseXY::CreateXYZ(const QelSurfaceKvo& surface) {
  Grid grid;
  if (!grid.Read(surface)) {
    QelKvonull();
    return {};
  }
  // A plain pointer, which doesn't keep the surface alive. As the three share it, one
  // ForgetSurface reaches them all.
  const auto source = std::make_shared<Source>(Source{&surface});
  std::unique_ptr<QelMathLazyPiecewiseXY> xyz[3];
  for (int k = 0; k < 3; ++k) xyz[k].reset(new QelMathLazyPiecewiseXY(source, k, grid));
  return {std::move(xyz[0]), std::move(xyz[1]), std::move(xyz[2])};
}

void QelMathLazyPiecewiseXY::FollowGrid() {
  Grid grid;
  if (!_source->surface || !grid.Read(*_source->surface)) return QelKvonull();
  // The 0 never divides: without patches the loop below doesn't run.
  const int nbV = GetNumberOfPatches() > 0 ? GetCountV() : 0;
  std::vector<const QelMathFunctionXY*> patches(grid.CountU() * grid.CountV());
  for (int k = 0; k < GetNumberOfPatches(); ++k) {
    // From the place in the old table to the patch number, then to the place in the new grid. With
    // 2 patches in v, k = 3 is the second in both directions; if the first number in u drops from
    // 1 to 0 and v stays, i becomes 2 and j stays 1.
    const int i = _firstU + k / nbV - grid.firstU, j = _firstV + k % nbV - grid.firstV;
    if (i >= 0 && i < grid.CountU() && j >= 0 && j < grid.CountV())
      patches[i * grid.CountV() + j] = _patches[k];
  }
  // Only after the loop, which needs the old numbers.
  _firstU = grid.firstU;
  _firstV = grid.firstV;
  Extrapol(grid.CountU(), grid.knotsU.data(), grid.CountV(), grid.knotsV.data(), patches.data());
  SetSeamMargins(grid.marginU, grid.marginV);
}

bool QelMathLazyPiecewiseXY::IsAKindOf(const char* name) const {
  return (name && std::strcmp(name, IsA()) == 0) || QelMathPiecewiseXY::IsAKindOf(name);
}

bool QelMathLazyPiecewiseXY::IsOption(int option) const {
  if ((option & ~_confirmedOptions) == 0) return true;
  const QelSurfaceKvo* const surface = _source->surface;
  if (!surface || !surface->HasHomogeneousEquations()) return QelMathPiecewiseXY::IsOption(option);
  // With homogeneous equations the first patch speaks for all. Only a yes is remembered; a no is
  // asked again.
  const QelMathFunctionXY* const patch = GetFunction(0);
  if (!patch || !patch->IsOption(option)) return false;
  _confirmedOptions |= option;
  return true;
}

const QelMathFunctionXY* QelMathLazyPiecewiseXY::GetFunction(int k) const {
  const QelSurfaceKvo* const surface = _source->surface;
  // This const method fills the table, perhaps in several threads at once, so the entry is read
  // and written atomically.
  const std::atomic_ref<const QelMathFunctionXY*> patch(_patches[k]);
  if (const QelMathFunctionXY* const known = patch.load(); known || !surface) return known;
  const int nbV = GetCountV();
  const QelMathFunctionXY* xyz[3] = {};
  try {
    surface->GetEquation(_firstU + k / nbV, _firstV + k % nbV, xyz[0], xyz[1], xyz[2]);
  } catch (const QelError&) {  // a surface without functions there; without memory there is no answer
    // Nothing is stored, so the next call asks the surface again.
    return nullptr;
  }
  patch.store(xyz[_coordinate]);  // another thread stores the same one
  return xyz[_coordinate];
}

void QelMathLazyPiecewiseXY::GetInternalData(int& nbU, int& nbV, const double*& knotsU, const double*& knotsV,
                                             const double*& extraU, const double*& extraV,
                                             const QelMathFunctionXY* const*& patches) const {
  // The caller reads the table itself, past GetFunction, so it's filled first. Patches that can't
  // be fetched stay null in it.
  for (int k = 0; k < GetNumberOfPatches(); ++k) GetFunction(k);
  QelMathPiecewiseXY::GetInternalData(nbU, nbV, knotsU, knotsV, extraU, extraV, patches);
}

QelMathFunctionXY* QelMathLazyPiecewiseXY::Duplicate() const { return new QelMathLazyPiecewiseXY(*this); }

int QelMathLazyPiecewiseXY::GetCountV() const {
  int nbU, nbV;
  const double *knotsU, *knotsV, *extraU, *extraV;
  const QelMathFunctionXY* const* patches;
  // It must be the base's version: the override calls GetFunction, which calls GetCountV for a
  // patch not yet fetched, and they would go on without end.
  QelMathPiecewiseXY::GetInternalData(nbU, nbV, knotsU, knotsV, extraU, extraV, patches);
  return nbV;
}
