#pragma once

// A position along one direction: the arc, and the distance in parameter from the start of that arc.
struct QelParamData {
  double LocalValue = 0.0;
  int ArcNumber = 0;
};
