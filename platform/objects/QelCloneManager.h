#pragma once

#include <memory>

#include "platform/framework/QelExport.h"

class QelGeoFactory;
class QelIKvoObject;
class QelKvoObject;
class QelSoftwareConfiguration;

// What happens to an object that is linked but wasn't added.
enum QelCloneType : int {
  // Shared when it is in the target factory, else copied. Laws are always copied, and so is what the object
  // is evaluated through, such as the reference of a trimmed p-curve.
  QelDuplicate = 1,
  QelMovedCopies = 10,     // copied and moved
  QelMovedInPlace = 11,    // moved, as long as nobody outside uses it
  QelDeepDuplicate = 100,  // copied
};

// Copies a set of objects into a factory and remembers the image of each. One run, one thread, one target.
//
// Coordinates are copied as they are, also into a model of another unit: 10 mm become 10 inches. Move the
// copies by a QelTransfoManager with a scaling to keep the size. Attributes and colours aren't copied;
// QelDuplicateKvoContainer keeps them.
//
// Copies are all or nothing: a copy that fails leaves nothing behind, and Run throws when one of the added
// objects can't be copied, and takes all copies of the run back. Without an open target factory, copying
// throws.
// The copies of added objects get the mode of the target handle; those of objects that they only need are
// ordinary.
class QEL_EXPORT QelCloneManager {
 public:
  // The configuration is referenced for the manager's life.
  QelCloneManager(QelGeoFactory* target, int type, QelSoftwareConfiguration* configuration = nullptr);
  virtual ~QelCloneManager();
  QelCloneManager(const QelCloneManager&) = delete;
  QelCloneManager& operator=(const QelCloneManager&) = delete;

  // Image null: copy the object. Another object: use that one. The object itself: leave it as it is. False
  // when the object already has another image.
  bool Add(const QelIKvoObject* object, QelIKvoObject* image);
  // Makes the missing images of everything that was added.
  void Run();
  // Whether objects stand for others that needn't have the same shape.
  bool HasGivenImages() const;
  // The image, made now when it's missing; so classes may ask for what they need while they are copied. Null
  // for null, for a failed copy, and for an object that is being copied just now. An image is its own image.
  QelIKvoObject* ReadImage(const QelIKvoObject* object);

  QelGeoFactory* GetFactory() const;
  int GetType() const;
  QelSoftwareConfiguration* GetSoftwareConfiguration() const;
  // The stream version that the copies are for; 999: the current one.
  int GetQelBackTargetVersion() const;
  void SetQelBackTargetVersion(int version);
  // The target's infinite length isn't that of the object being copied. Only known for copies that ReadImage
  // or Run make, not for a direct call of an object's Clone.
  bool FactoryScaleIsChanging() const;
  // Whether points take over arc and local value as they are, and not the global value.
  bool KeepsParameters() const;
  void SetKeepsParameters(bool keeps);

 protected:
  struct Record;  // what is known of one object
  struct Copies;  // all records, and what is being copied just now

  // What makes a missing image: a copy, unless a manager moves the object itself.
  virtual QelIKvoObject* MakeImage(Record& record);
  virtual QelIKvoObject* MakeCopy(const QelKvoObject& source);
  // Whether the copy that is being made uses this object too.
  virtual bool IsShared(const QelKvoObject& linked) const;
  virtual void MakeAllImages();
  // Takes back what MakeAllImages did before it threw.
  virtual void Undo();

  std::unique_ptr<Copies> _copies;

 private:
  void SetModeOfCopy(const Record& record) const;
};
