#pragma once

#include <vector>

#include "platform/objects/QelCloneManager.h"
#include "platform/objects/QelFunctionChange.h"

class QelCurve;
class QelGeometry;
class QelMathNonLinearTransformation;
class QelMathTransformation;
class QelMathTransformation1D;
class QelMathTransformation2D;
class QelSurface;

// Moves a set of objects: as moved copies, or in place (type QelMovedInPlace, where the target can be null).
//
// Copies: ReadImage answers moved copies, also of objects that are only needed.
//
// In place: the added objects move, with what can't do without them: points on edge curves, and some offset
// surfaces. What all these need moves too, as long as nothing else uses it. A needed object with other users
// stays; a moved copy takes its place for those that move. When an error occurs, or when parameters change on
// an object that others stand on, which would slide, every object gets back the definition that it had, and
// the error is thrown. Only a class without CopyFrom is moved back instead, which takes a transformation with
// an inverse.
//
// What would lose its shape is refused before anything has changed: in place every linear transformation
// without an inverse, and for copies one that leaves no more than a line of space. Copies can be flattened
// onto a plane.
//
// Classes record how an object's parameters change with the motion. The map of an object is its own, else
// that of its image, else that of the source it is the image of; a second record replaces the first.
class QEL_EXPORT QelTransfoManager : public QelCloneManager {
 public:
  QelTransfoManager(const QelMathTransformation& transformation, QelGeoFactory* target, int type,
                    QelSoftwareConfiguration* configuration = nullptr);
  // Moves free points only. For the rest, give a QelCloneManager the surfaces that
  // CreateNonLinearTransfoSurface makes as the images of theirs.
  QelTransfoManager(const QelMathNonLinearTransformation& transformation, QelGeoFactory* target, int type,
                    QelSoftwareConfiguration* configuration = nullptr);
  ~QelTransfoManager() override;

  const QelMathTransformation* GetMathTransformation() const;  // null for a non-linear one
  const QelMathTransformation* GetMathInverse() const;         // null when there is none
  const QelMathNonLinearTransformation* GetMathNonLinearTransformation() const;
  bool IsIdentity() const;
  // On true the ratio is above 0, also for a mirror, and exactly 1.0 for a motion without scaling. On false
  // the caller's value stays.
  bool IsSimilitude(double* ratio = nullptr) const;
  int GetOrientationChange() const;  // -1 for a mirror, else 1

  // The image, and the map that takes an old parameter to the image's; null when none was recorded.
  void ComputeW(const QelCurve* curve, QelCurve*& image, const QelMathTransformation1D*& map);
  void ComputeUV(const QelSurface* surface, QelSurface*& image, const QelMathTransformation2D*& map);
  void Compute(const QelGeometry* geometry, QelGeometry*& image);
  void SetTransfoW(const QelIKvoObject* object, const QelMathTransformation1D& map);
  void SetTransfoW(const QelIKvoObject* object, const QelMathTransformation1D* map);  // null: nothing
  // For a pattern on one face, such as bolt holes on a flange, the face is added as its own image. But its
  // parameters must turn with the holes, or their borders stay where they are, away from their walls: ask the
  // face's IsInvariant for the map, and give it here before Run.
  void SetTransfoUV(const QelIKvoObject* object, const QelMathTransformation2D& map);
  void SetTransfoUV(const QelIKvoObject* object, const QelMathTransformation2D* map);

  // Added as its own image, hence not moved.
  bool IsInvariant(const QelIKvoObject* object) const;
  // For objects that can move without what they stand on: leaves that where it is, unless it moves itself or
  // stands on something that does, and answers whether it stays. Others that need it get a moved copy.
  bool LeaveBehind(const QelIKvoObject* object);
  // In place: whether the object, or something that it stands on, moves itself.
  bool MovesItself(const QelIKvoObject* object) const;
  // For an object that is being moved: whether it's a copy, which stands on moved images already. There are
  // copies in place too, of what others need where it is.
  bool IsMovingCopy(const QelIKvoObject* object) const;
  // Whether the object, or what it is the image of, was added to be moved; and for PrepareMotion, a way to do
  // so. What the caller has given an image of stays as it is.
  bool IsAdded(const QelIKvoObject* object) const;
  void BringAlong(const QelIKvoObject* object);
  // In place: an object that stands on a moving one is about to be changed by it. Keeps its definition, which
  // it gets back when the motion fails. False when it must not be changed, since it moves itself.
  bool KeepUser(QelKvoObject& user);
  // What became of a function that moving objects share, for each way in which they need it changed. Objects
  // look here before they change it: see QelLawKvo::Follow.
  std::vector<QelFunctionVariant>& GetVariants(const QelIKvoObject* function);
  // Whether the second object is the first one moved, with all that they depend on. Classes add the pairs of
  // objects that have to correspond. The manager's images stay as they are.
  bool AreConfused(const QelGeometry* first, const QelGeometry* second);

  // Whether parameters that are lengths grow with a scaled copy. False unless the caller asks for it: then
  // the copy keeps the parameters of its source, and stored parameters stay valid. But those of B-spline
  // surfaces, of helices, and of some objects that stand on them grow with every scaled copy: ComputeUV and
  // ComputeW tell the map.
  bool IsIsoSimilitudeFixed() const;
  void SetIsoSimilitudeFixed(bool fixed);

 protected:
  QelIKvoObject* MakeImage(Record& record) override;
  QelIKvoObject* MakeCopy(const QelKvoObject& source) override;
  bool IsShared(const QelKvoObject& linked) const override;
  void MakeAllImages() override;
  void Undo() override;

 private:
  struct Motion;

  bool IsInPlace() const { return GetType() == QelMovedInPlace; }
  void CheckTransformation() const;
  void FindWhatMoves();
  void CheckOutsideUsers() const;
  void MoveBack();

  std::unique_ptr<Motion> _motion;
};

// Option 0: whether the manager makes copies. Option 1: QelIsoSimilitudeFixed.
QEL_EXPORT bool QelTransfoManagerFixed(const QelTransfoManager& manager, int option);
// Whether parameters that are lengths grow with the object: copies, asked for, and a ratio other than 1.
QEL_EXPORT bool QelIsoSimilitudeFixed(const QelTransfoManager& manager);
