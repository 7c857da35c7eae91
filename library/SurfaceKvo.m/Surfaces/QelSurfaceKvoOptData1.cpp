/*
 * Makes on demand, and keeps, what is costly to find about one surface: its equations, functions,
 * boxes and cones of normals. The getters mostly share one course: look under the global mutex,
 * compute through the surface with the mutex released, then lock again and store the result unless
 * another thread was quicker. What depends on the patches first goes through Update, which
 * compares the surface's grid with the one remembered and drops what no longer fits. Functions are
 * lent as bare pointers, so those dropped are handed to the surface's RetireFunction instead of
 * being deleted on the spot.
 */
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvoOptData1.h"

#include <algorithm>
#include <span>

#include "library/SurfaceKvo.m/Surfaces/QelMathLazyPiecewiseXY.h"
#include "library/SurfaceKvo.m/Surfaces/QelNormalCone.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoMutex.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathFunctionRN.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/objects/QelKeptResult.h"
#include "platform/objects/QelPatchRanges.h"

// ReadGrid uses _surface, so that member has to be declared before _grid in the class: members are
// initialised in the order of declaration.
QelSurfaceKvoOptData1::QelSurfaceKvoOptData1(const QelSurfaceKvo& surface)
    : _surface(surface), _grid(ReadGrid()) {}

QelSurfaceKvoOptData1::~QelSurfaceKvoOptData1() = default;

QelSurfaceKvoOptData1::Grid QelSurfaceKvoOptData1::ReadGrid() const {
  Grid grid;
  _surface.GetArcIndexing(grid.offsetU, grid.countU, grid.offsetV, grid.countV);
  return grid;
}

void QelSurfaceKvoOptData1::Update() {
  const Grid grid = ReadGrid();
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  if (grid == _grid) return;
  _grid = grid;
  // A box may depend on the grid as a whole, so all go, while equations of patches still in the
  // grid stay. DeleteBoxes locks the mutex that is held here already, so it must be one that a
  // thread can take twice.
  DeleteBoxes();
  for (auto patch = _equations.begin(); patch != _equations.end();) {
    if (grid.Contains(patch->first.first, patch->first.second)) {
      ++patch;
    } else {
      Retire(patch->second);
      patch = _equations.erase(patch);
    }
  }
  // Holders of the global equation go on with the new grid. One that the class made itself is made anew.
  if (!_globalEquation[0]) return;
  for (const auto& coordinate : _globalEquation) {
    auto* const lazy = dynamic_cast<QelMathLazyPiecewiseXY*>(coordinate.get());
    // One coordinate of another kind retires all three. The return is needed because Retire
    // empties the very pointers this loop walks over.
    if (!lazy) return Retire(_globalEquation);
    lazy->FollowGrid();
  }
}

// Prepares i and j as a key: the grid is brought up to date, then the patch is moved to the first
// turn, in the caller's own variables. Without the move, one patch could be kept under several
// keys. A patch outside the grid throws; with offsetU 2 and countU 5, the message allows i from -1
// to 3.
void QelSurfaceKvoOptData1::FindPatch(int& i, int& j, const char* operation) {
  Update();
  _surface.MovePatchToFirstTurn(i, j);
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  if (_grid.Contains(i, j)) return;
  QelGeometricObjectsInternalError(QelErrorNotPossible)
      .SetParameters(1, operation)
      .Explain("Patch: ", i, ", ", j, ", must lie between ", 1 - _grid.offsetU, ", ", 1 - _grid.offsetV,
               " and ", _grid.countU - _grid.offsetU, ", ", _grid.countV - _grid.offsetV)
      .Throw("QelSurfaceKvoOptData1", __LINE__);
}

// --- Equations

namespace {

void Give(const QelSurfaceEquation& equation, const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
          const QelMathFunctionXY*& z) {
  x = equation[0].get();
  y = equation[1].get();
  z = equation[2].get();
}

}  // namespace

bool QelSurfaceKvoOptData1::IsEquationComputed(int i, int j) const {
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  return _equations.contains({i, j});
}

void QelSurfaceKvoOptData1::GetEquation(int i, int j, const QelMathFunctionXY*& x,
                                        const QelMathFunctionXY*& y, const QelMathFunctionXY*& z) {
  FindPatch(i, j, "QelSurfaceKvoOptData1::GetEquation");
  {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    const auto found = _equations.find({i, j});
    if (found != _equations.end()) return Give(found->second, x, y, z);
  }
  QelSurfaceEquation created = _surface.CreateLocalEquation(i, j);
  x = y = z = nullptr;
  // An incomplete equation is not stored, so the caller gets three nulls and the next call tries
  // again.
  if (!created[0] || !created[1] || !created[2]) return;
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  // If another thread stored this patch meanwhile, try_emplace keeps that equation and ours is
  // destroyed on return. The pointers come from the map, so all callers share the same functions.
  Give(_equations.try_emplace({i, j}, std::move(created)).first->second, x, y, z);
}

void QelSurfaceKvoOptData1::GetGlobalEquation(const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                                              const QelMathFunctionXY*& z) {
  Update();
  {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    if (_globalEquation[0]) return Give(_globalEquation, x, y, z);
  }
  QelSurfaceEquation created = _surface.CreateGlobalEquation();
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  if (!_globalEquation[0]) _globalEquation = std::move(created);
  Give(_globalEquation, x, y, z);
}

// No Update here: the implicit equation is kept whatever the grid does, until
// DeleteImplicitEquation. A null result is not remembered and is asked for again at the next call.
QelMathFunctionRN* QelSurfaceKvoOptData1::GetImplicitEquation() {
  {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    if (_implicitEquation) return _implicitEquation.get();
  }
  std::unique_ptr<QelMathFunctionRN> created = _surface.CreateImplicitEquation();
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  if (!_implicitEquation) _implicitEquation = std::move(created);
  return _implicitEquation.get();
}

const std::vector<std::unique_ptr<QelMathFunctionX>>& QelSurfaceKvoOptData1::GetFunctions() {
  {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    if (!_functions.empty()) return _functions;
  }
  std::vector<std::unique_ptr<QelMathFunctionX>> created = _surface.CreateFunctions();
  // An empty list stands for not yet made, so an empty result could not be kept as an answer.
  if (created.empty()) {
    QelGeometricObjectsInternalError(QelErrorNotPossible)
        .SetParameters(1, "QelSurfaceKvoOptData1::GetFunctions")
        .Throw("QelSurfaceKvoOptData1", __LINE__);
  }
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  if (_functions.empty()) _functions = std::move(created);
  return _functions;
}

// Hands the three functions over to the surface and leaves null pointers behind. A lazy one must
// forget the surface first, while it is still owned here. A coordinate that was never made skips
// that step, and RetireFunction is then called with null.
void QelSurfaceKvoOptData1::Retire(QelSurfaceEquation& equation) {
  for (auto& coordinate : equation) {
    if (auto* const lazy = dynamic_cast<QelMathLazyPiecewiseXY*>(coordinate.get())) lazy->ForgetSurface();
    const_cast<QelSurfaceKvo&>(_surface).RetireFunction(coordinate.release());
  }
}

// Lazy global functions stay in place and only forget their patches, so pointers to them remain
// usable. The patch equations are retired, and GetEquation makes them anew when next asked.
void QelSurfaceKvoOptData1::RenewEquations() {
  if (_equations.empty() && !_globalEquation[0]) return;
  for (const auto& coordinate : _globalEquation) {
    auto* const lazy = dynamic_cast<QelMathLazyPiecewiseXY*>(coordinate.get());
    lazy ? lazy->ForgetPatches() : Retire(_globalEquation);
  }
  for (auto& patch : _equations) Retire(patch.second);
  _equations.clear();
}

void QelSurfaceKvoOptData1::DeleteEquations() {
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  Retire(_globalEquation);
  for (auto& patch : _equations) Retire(patch.second);
  _equations.clear();
  // release() leaves nulls in the list, so clear() deletes no function that a caller may still
  // hold.
  for (auto& function : _functions) const_cast<QelSurfaceKvo&>(_surface).RetireFunction(function.release());
  _functions.clear();
}

void QelSurfaceKvoOptData1::DeleteImplicitEquation() {
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  const_cast<QelSurfaceKvo&>(_surface).RetireFunction(_implicitEquation.release());
}

// --- Boxes

void QelSurfaceKvoOptData1::GetBoundingBox(QelMathBox& box) {
  Update();
  box = QelKeptResult(
      [this]() -> auto& { return _boundingBox; }, [this] { return ComputeBoundingBox(); });
}

QelMathBox QelSurfaceKvoOptData1::ComputeBoundingBox() const {
  QelMathBox box;
  // The true lets whole patches take their kept boxes, so this also fills _boxes along the way.
  // ComputeBox does not ask for the bounding box itself, so nothing runs in a circle.
  _surface.ComputeBox(_surface.GetLimits(), true, box);
  return box;
}

void QelSurfaceKvoOptData1::GetInternalBox(int i, int j, QelMathBox& box) {
  FindPatch(i, j, "QelSurfaceKvoOptData1::GetInternalBox");
  box = QelKeptResult(
      [&]() -> auto& {
        // A patch asked for the first time gets an empty slot here, for the box that the second
        // function makes.
        return _boxes[{i, j}];
      },
      [&] {
        QelMathBox made;
        _surface.ComputeInternalBox(i, j, made);
        return made;
      });
}

int QelSurfaceKvoOptData1::GetInternalOBB(int i, int j, QelMathOBB& box) {
  FindPatch(i, j, "QelSurfaceKvoOptData1::GetInternalOBB");
  {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    const auto found = _orientedBoxes.find({i, j});
    if (found != _orientedBoxes.end()) {
      box = found->second;
      return 0;
    }
  }
  QelSurLimits limits;
  _surface.GetInternalMaxLimits(i, j, limits);
  const int result = _surface.GetAdvancedBox(limits, box);
  // A failure is not kept, so each later call computes again.
  if (result < 0) return result;
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  _orientedBoxes.try_emplace({i, j}, box);
  return 0;
}

const QelSurfaceKvoOptData1::DirBoxes& QelSurfaceKvoOptData1::GetDirBoxes() {
  Update();
  {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    if (_dirBoxes) return *_dirBoxes;
  }
  auto created = std::make_unique<DirBoxes>(ComputeDirBoxes());
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  if (!_dirBoxes) _dirBoxes = std::move(created);
  return *_dirBoxes;
}

// Finds the cones of all patches in one pass and joins them into the whole, so the normals of a
// patch are bounded only once. The ranges come from the surface's limits: a cut patch is measured
// over its remaining part, and one outside them gets no entry.
QelSurfaceKvoOptData1::DirBoxes QelSurfaceKvoOptData1::ComputeDirBoxes() const {
  const QelEquationLock lock(&_surface);
  const QelPatchRanges ranges(_surface, _surface.GetLimits());
  DirBoxes boxes;
  QelNormalCone whole;
  for (const auto& u : ranges.GetU()) {
    for (const auto& v : ranges.GetV()) {
      QelNormalCone ofPatch;
      _surface.AddNormals(u.arc, v.arc, u.local, v.local, ofPatch);
      boxes.patches[{u.arc, v.arc}] = ofPatch.Get();
      whole.Add(ofPatch);
    }
  }
  boxes.whole = whole.Get();
  return boxes;
}

void QelSurfaceKvoOptData1::GetDirBox(QelMathDirBox& box) { box = GetDirBoxes().whole; }

void QelSurfaceKvoOptData1::GetInternalDirBox(int i, int j, QelMathDirBox& box) {
  const DirBoxes& boxes = GetDirBoxes();
  const auto found = boxes.patches.find({i, j});
  // A patch without an entry gets a default box instead of an error.
  box = found != boxes.patches.end() ? found->second : QelMathDirBox();
}

void QelSurfaceKvoOptData1::DeleteBoxes() {
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  _boxes.clear();
  _orientedBoxes.clear();
  _boundingBox.reset();
  _dirBoxes.reset();
}

// Equations that nobody dropped are what a search for lost memory looks for: each kind gets a line.
std::size_t QelSurfaceKvoOptData1::GetDynamicMemoryBytes() const {
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  const auto sizeOf = [](const auto& functions) {
    std::size_t size = 0;
    for (const auto& function : functions) {
      if (function) size += function->GetStaticMemoryBytes() + function->GetDynamicMemoryBytes();
    }
    return size;
  };
  std::size_t ofPatches = 0;
  for (const auto& patch : _equations) ofPatches += sizeOf(patch.second);
  // The span shows the single implicit equation as a list of one, so sizeOf can serve all four
  // kinds. Two patches with three functions of 100 bytes each count as 600.
  const std::pair<const char*, std::size_t> kinds[] = {
      {"Local Equations", ofPatches},
      {"Global Equations", sizeOf(_globalEquation)},
      {"Functions", sizeOf(_functions)},
      {"Implicit Equations", sizeOf(std::span(&_implicitEquation, 1))},
  };
  // The operand of sizeof is not evaluated, so begin() is harmless on an empty map. Only the
  // entries are counted, not what the map needs to link them.
  std::size_t bytes = sizeof *this + _boxes.size() * sizeof(*_boxes.begin()) +
                      _orientedBoxes.size() * sizeof(*_orientedBoxes.begin());
  for (const auto& [kind, size] : kinds) {
    if (size == 0) continue;
    bytes += size;
    QelPrintFixed(" ", _surface.GetShortName(), " Tag= ", _surface.GetTag(), " ", kind,
                  " exist for size = ", size, "\n");
  }
  return bytes;
}
