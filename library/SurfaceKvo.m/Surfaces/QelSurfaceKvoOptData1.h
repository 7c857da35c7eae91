#pragma once

#include <map>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "library/SurfaceKvo.m/Surfaces/QelSurfaceEquation.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathDirBox.h"
#include "platform/mathematics/QelMathOBB.h"

class QelMathFunctionRN;
class QelMathFunctionX;
class QelSurfaceKvo;

// What a surface keeps of its own shape: equations and boxes of the whole and of its patches. Everything is
// made when it is first asked for, and can be thrown away at any time.
//
// Patches are known by their numbers, so they stay what they are when patches are added or taken away at the
// ends of the grid. Several threads may ask at the same time: each computes without holding the mutex, and
// the first result is kept.
class QEL_EXPORT QelSurfaceKvoOptData1 {
 public:
  explicit QelSurfaceKvoOptData1(const QelSurfaceKvo& surface);
  ~QelSurfaceKvoOptData1();
  QelSurfaceKvoOptData1(const QelSurfaceKvoOptData1&) = delete;
  QelSurfaceKvoOptData1& operator=(const QelSurfaceKvoOptData1&) = delete;

  // Follows the surface's grid. Patches that are no longer there lose their equations, and a changed grid all
  // boxes.
  void Update();

  // --- Equations. A patch that the surface doesn't have is internal error QelErrorNotPossible.
  bool IsEquationComputed(int i, int j) const;
  void GetEquation(int i, int j, const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                   const QelMathFunctionXY*& z);
  void GetGlobalEquation(const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                         const QelMathFunctionXY*& z);
  QelMathFunctionRN* GetImplicitEquation();
  const std::vector<std::unique_ptr<QelMathFunctionX>>& GetFunctions();
  // Under a first lock: drops those of the patches. The functions over all patches fetch them anew.
  void RenewEquations();

  // --- Boxes
  void GetBoundingBox(QelMathBox& box);
  void GetInternalBox(int i, int j, QelMathBox& box);
  int GetInternalOBB(int i, int j, QelMathOBB& box);  // 0 done, -1 refused
  void GetDirBox(QelMathDirBox& box);
  void GetInternalDirBox(int i, int j, QelMathDirBox& box);

  // --- Ends. The surface's lock holders keep the equations that they have.
  void DeleteEquations();
  void DeleteImplicitEquation();
  void DeleteBoxes();

  std::size_t GetDynamicMemoryBytes() const;

 private:
  using PatchNumbers = std::pair<int, int>;
  struct Grid {
    int offsetU = 0, countU = 0, offsetV = 0, countV = 0;
    bool Contains(int i, int j) const {
      return i > -offsetU && i <= countU - offsetU && j > -offsetV && j <= countV - offsetV;
    }
    bool operator==(const Grid&) const = default;
  };
  struct DirBoxes {
    QelMathDirBox whole;
    std::map<PatchNumbers, QelMathDirBox> patches;  // of those that the current limits meet
  };

  Grid ReadGrid() const;
  // Brings a patch of a closed surface back from other turns. With the operation's name for the error.
  void FindPatch(int& i, int& j, const char* operation);
  void Retire(QelSurfaceEquation& equation);
  QelMathBox ComputeBoundingBox() const;
  DirBoxes ComputeDirBoxes() const;
  const DirBoxes& GetDirBoxes();

  const QelSurfaceKvo& _surface;
  Grid _grid;
  std::map<PatchNumbers, QelSurfaceEquation> _equations;
  QelSurfaceEquation _globalEquation;
  std::unique_ptr<QelMathFunctionRN> _implicitEquation;
  std::vector<std::unique_ptr<QelMathFunctionX>> _functions;
  std::map<PatchNumbers, std::optional<QelMathBox>> _boxes;
  std::map<PatchNumbers, QelMathOBB> _orientedBoxes;
  std::optional<QelMathBox> _boundingBox;
  std::unique_ptr<DirBoxes> _dirBoxes;
};
