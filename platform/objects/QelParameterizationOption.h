#pragma once

// What happens to the knots given for a NURBS curve or surface. Any other value acts as QelKeepKnots.
enum QelParameterizationOption : int {
  QelKeepKnots = 0,
  // At creation to [0, length of the control polygon]; later to the parameter interval of the former
  // definition.
  QelRescaleKnots = 1
};
