#pragma once

// The deformations of space and of a plane that the platform defines. Files hold these numbers.
enum QelMathDeformationKind : int {
  QelMathOtherDeformation = 0,  // a caller's own: it can't be saved
  QelMathCylindricFolded = 1,
  QelMathCylindricUnfolded = 2,
  QelMathConicFolded = 3,  // in space only
  QelMathConicUnfolded = 4
};
