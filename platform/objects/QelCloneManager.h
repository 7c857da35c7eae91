#pragma once

#include <memory>

#include "platform/framework/QelExport.h"

class QelGeoFactory;
class QelIKvoObject;
class QelKvoObject;
class QelSoftwareConfiguration;

// What happens to an object that is linked but wasn't added.
enum QelCloneType : int {
  QelDuplicate = 1,  // in its own factory, outside objects are shared; what the object alone holds is copied
  QelMovedCopies = 10,     // copied and moved
  QelMovedInPlace = 11,    // moved, as long as nobody outside uses it
  QelDeepDuplicate = 100,  // copied
};

// Copies a set of objects into a factory and remembers the image of each. One run, one thread, one target. A
// failed copy leaves nothing behind.
class QEL_EXPORT QelCloneManager {
 public:
  QelCloneManager(QelGeoFactory* target, int type, QelSoftwareConfiguration* configuration = nullptr);
  virtual ~QelCloneManager();
  QelCloneManager(const QelCloneManager&) = delete;
  QelCloneManager& operator=(const QelCloneManager&) = delete;

  // Image null: copy the object. Another object: use that one. The object itself: leave it as it is. False
  // when the object already has another image.
  bool Add(const QelIKvoObject* object, QelIKvoObject* image);
  // Makes the missing images of everything that was added.
  virtual void Run();
  // The image, made now when it's missing. Null for null and for a failed copy. An image is its own image.
  virtual QelIKvoObject* ReadImage(const QelIKvoObject* object);

  QelGeoFactory* GetFactory() const;
  int GetType() const;
  QelSoftwareConfiguration* GetSoftwareConfiguration() const;
  // The stream version that the copies are for; 999: the current one.
  int GetQelBackTargetVersion() const;
  void SetQelBackTargetVersion(int version);
  // The target's infinite length isn't that of the object being copied.
  bool FactoryScaleIsChanging() const;
  // Whether points take over arc and local value as they are, and not the global value.
  bool KeepsParameters() const;
  void SetKeepsParameters(bool keeps);

 protected:
  struct Copies;  // what was added, its images, and what is being copied just now
  std::unique_ptr<Copies> copies_;
};
