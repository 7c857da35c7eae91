#pragma once

#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathGridOfVectors.h"
#include "platform/objects/QelSurEvalCommand.h"

class QelSurEvalLocal;

// What was evaluated at nbU x nbV parameters of a surface: value (i, j) is at index i * nbV + j of each grid.
// There is a grid for each part that the command asks for. Preparing the object again reuses the memory.
class QEL_EXPORT QelSurEvalResult {
 public:
  QelSurEvalResult();

  void SetCommand(const QelSurEvalCommand& command, int nbU, int nbV);
  void SetNumberOfPoints(int nbU, int nbV);
  void SetLocalResult(int i, int j, const QelSurEvalLocal& local);

  // Null when not asked for.
  QelMathGridOfPoints* GetPoints() { return Has(QelSurEvalCommand::EvalPoint) ? &_points : nullptr; }
  QelMathGridOfVectors* GetNormals() { return Get(Normal); }
  QelMathGridOfVectors* GetFirstDerivU() { return Get(FirstU); }
  QelMathGridOfVectors* GetFirstDerivV() { return Get(FirstV); }
  QelMathGridOfVectors* GetSecondDerivU2() { return Get(SecondU2); }
  QelMathGridOfVectors* GetSecondDerivUV() { return Get(SecondUV); }
  QelMathGridOfVectors* GetSecondDerivV2() { return Get(SecondV2); }
  QelMathGridOfVectors* GetThirdDerivU3() { return Get(ThirdU3); }
  QelMathGridOfVectors* GetThirdDerivU2V() { return Get(ThirdU2V); }
  QelMathGridOfVectors* GetThirdDerivUV2() { return Get(ThirdUV2); }
  QelMathGridOfVectors* GetThirdDerivV3() { return Get(ThirdV3); }

 private:
  enum Part {
    Normal,
    FirstU,
    FirstV,
    SecondU2,
    SecondUV,
    SecondV2,
    ThirdU3,
    ThirdU2V,
    ThirdUV2,
    ThirdV3,
    PartCount
  };

  static int BitOf(int part);
  bool Has(int bit) const { return (_command & bit) != 0; }
  QelMathGridOfVectors* Get(Part part) { return Has(BitOf(part)) ? &_vectors[part] : nullptr; }
  void Prepare();

  QelSurEvalCommand _command{0};
  int _nbU = 0;
  int _nbV = 0;
  QelMathGridOfPoints _points;
  std::vector<QelMathGridOfVectors> _vectors;
};
