#pragma once

#include <cstddef>
#include <random>

class QelGeoFactory;
class QelIKvoObject;

// Makes objects of every class, on others of the same model, as those of a real part stand on each other: an
// edge on two curves on two surfaces, a fillet between them, a point on the edge. Random numbers choose which
// ones it takes and where they lie, so the same seed gives the same part.
class QelTestParts {
 public:
  explicit QelTestParts(std::mt19937& random) : _random(random) {}

  // Kinds of objects are numbered from 0; what others stand on comes first.
  static std::size_t GetNumberOfKinds();
  // Null when the model holds nothing that such an object can stand on, or the choice doesn't fit.
  QelIKvoObject* Make(std::size_t kind, QelGeoFactory& factory) const;
  // One object of each class.
  void Fill(QelGeoFactory& factory) const;

 private:
  std::mt19937& _random;
};
