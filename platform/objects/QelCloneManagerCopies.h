#pragma once

#include <optional>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <vector>

#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelCloneManager.h"
#include "platform/objects/QelFunctionChange.h"
#include "platform/objects/QelIKvoObject.h"

class QelKvoContainer;

// The interface is held, so its address means this object as long as the manager lives, also when the object
// itself is removed.
struct QelCloneManager::Record {
  QelPtr<QelIKvoObject> object;
  QelIKvoObject* image = nullptr;
  const Record* source = nullptr;  // of the object that this one is the image of

  bool isAdded = false;  // to be copied
  bool isGiven = false;  // the image is the caller's
  bool isCopied = false;
  bool isUnderWay = false;
  bool isMoved = false;  // in place

  // How the parameters on the object change; see QelTransfoManager.
  std::optional<QelMathTransformation1D> mapW;
  std::optional<QelMathTransformation2D> mapUV;
  std::vector<QelFunctionVariant> variants;  // of a function
};

struct QelCloneManager::Copies {
  // One copy that is being made.
  struct Work {
    const QelKvoObject* source;
    std::optional<std::unordered_set<const QelKvoObject*>> held;  // what the source is evaluated through
  };

  Copies(QelGeoFactory* factory, int kind) : target(factory), heldTarget(factory), type(kind) {}

  Record& Know(const QelIKvoObject* object) {
    Record& record = records[object];  // stays where it is
    if (!record.object.Get()) record.object = const_cast<QelIKvoObject*>(object);
    return record;
  }
  Record* Find(const QelIKvoObject* object) {
    const auto found = records.find(object);
    return found == records.end() ? nullptr : &found->second;
  }
  void SetImage(Record& record, QelIKvoObject* image) {
    Record& own = Know(image);  // holds the image, before anything goes on with it
    record.image = image;
    if (&own != &record && !own.source) own.source = &record;
  }
  // Null when the image is missing, or was removed.
  QelIKvoObject* GetImage(const Record& record) const {
    if (record.image) return record.image->IsNull() ? nullptr : record.image;
    return record.source ? record.object.Get() : nullptr;
  }

  QelGeoFactory* target;
  QelPtr<QelGeoFactory> heldTarget;  // closing the factory leaves the pointer valid
  int type;
  QelSoftwareConfiguration* configuration = nullptr;
  int backTargetVersion = 999;
  bool keepsParameters = false;

  std::unordered_map<const QelIKvoObject*, Record> records;
  std::vector<Record*> added;  // with and without image, in the order in which they came
  bool hasConflict = false;    // an image was refused
  bool hasGivenImages = false;

  std::vector<Work> underWay;  // the innermost copy last
  // The containers that got copies in this run, each with the last tag that it had given before.
  std::vector<std::pair<QelKvoContainer*, unsigned>> marks;
};
