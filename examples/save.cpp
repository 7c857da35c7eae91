// Saves a model, loads it back and compares the two, before and after a change.
#include <cstdio>
#include <memory>
#include <sstream>
#include <string>

#include "platform/interfaces/QelGeometricObjects.h"

std::istringstream Dump(const QelIKvoObject* object) {
  QelKvoOutput output(3);                     // into memory
  output.SetDedicatedToPersistentData(true);  // only what is saved, so that two objects can be compared
  QelDump(object, output);
  return std::istringstream(output.GetText());
}

// Prints the objects of the first model that differ from those of the second one, and answers their number.
int CountDifferences(const QelGeoFactory* first, const QelGeoFactory* second) {
  QelCompareContext exact(nullptr, 0.0);
  exact.SetCheckCurrentLimits(1);  // else a line that was shortened is still the same line
  const std::unique_ptr<QelCompareGeometry> comparison(QelCompareGeometry::CreateCompareGeometry(&exact));
  int count = 0;
  const QelGeometricType any = QelGeometry::TypeCode;
  for (QelGeometry* object = first->Next(nullptr, any); object; object = first->Next(object, any)) {
    // Saving and loading keep the tags.
    const QelGeometry* const other = QelCast<QelGeometry>(second->FindObjectFromTag(object->GetTag()));
    comparison->SetGeometries(object, other);
    comparison->Run();
    if (comparison->GetOutcome() == QelCompareSame) continue;

    ++count;
    std::printf("  %s %u differs\n", object->IsA(), object->GetTag());
    std::istringstream lines = Dump(object), otherLines = Dump(other);
    for (std::string line, otherLine; std::getline(lines, line) && std::getline(otherLines, otherLine);) {
      if (line != otherLine) std::printf("    now%s\n    was%s\n", line.c_str(), otherLine.c_str());
    }
  }
  return count;
}

int main() {
  const QelFactoryOwner model(QelCreateKvoContainer(QelScaleNormal, 1.0));
  QelCircle* const circle = model->CreateCircle(10, QelMathPlane());
  model->CreatePointOnCurve(circle->GetStartLimit(), circle);
  QelLine* const line = model->CreateLine(QelMathPoint(0, 0, 0), QelMathPoint(30, 40, 0));

  const char* const path = "saved-by-the-example.model";
  if (QelSaveKvoContainer(model.get(), path) != 0) return 1;
  const QelFactoryOwner saved(QelLoadKvoContainer(path));
  std::remove(path);

  const int before = CountDifferences(model.get(), saved.get());
  std::printf("%d differences after loading\n", before);
  // The point lies on the circle, so it differs too.
  circle->SetCenter({5, 0, 0});
  line->SetLimits({line->GetStartLimit(), line->CreateParam(0)});
  const int after = CountDifferences(model.get(), saved.get());
  std::printf("%d differences after the circle has moved and the line is shorter\n", after);
  return before == 0 && after == 3 ? 0 : 1;
}
