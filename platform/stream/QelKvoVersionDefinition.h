#pragma once

#include "platform/framework/QelExport.h"
#include "platform/framework/QelLists.h"
#include "platform/framework/QelRecordLayout.h"

class QelKvoContainer;
class QelKvoObject;
class QelKvoStream;

// A version of the stored records, with the functions that were registered for it. Records compare the number
// with thresholds to know which fields they have.
//
// Valid numbers are 1000 to the current one, and the trial number 6666.
class QEL_EXPORT QelKvoVersionDefinition {
 public:
  static constexpr int kLowest = 1000;
  static constexpr int kCurrent = QelCurrentStreamVersion;
  static constexpr int kTrial = 6666;
  static constexpr int kAskForCurrent = 999;

  using Constructor = QelIKvoObject* (*)(QelKvoContainer*);
  using Streaming = void (*)(QelKvoObject*, QelKvoStream&);
  using Unstreaming = void (*)(QelKvoObject*, QelListPtrQelIKvoObject&, QelKvoStream&);
  using Correction = void (*)(QelKvoObject*);

  QelKvoVersionDefinition(const QelKvoVersionDefinition&) = delete;
  QelKvoVersionDefinition& operator=(const QelKvoVersionDefinition&) = delete;

  int GetNumber() const { return _number; }
  static QelKvoVersionDefinition* GetCurrent();
  // The definition with exactly this number, 999 for the current one; null when the number isn't valid.
  static QelKvoVersionDefinition* QueryVersionDefinition(int number);
  static constexpr bool IsValid(int number) {
    return (number >= kLowest && number <= kCurrent) || number == kTrial;
  }

  // Registrations for a persistent type from this version on. The same function twice changes nothing;
  // another one for the same type and version is a fatal error.
  void RegisterConstructor(int type, Constructor function);
  void RegisterStreaming(int type, Streaming function);
  void RegisterUnstreaming(int type, Unstreaming function);
  void RegisterCorrection(int type, Correction function);

  // What a stream of a version uses for a type: null functions where nothing is registered. A correction
  // mends the records from its named version on, up to the next one; without a named version it's never
  // found.
  struct Functions {
    Constructor constructor = nullptr;
    Streaming streaming = nullptr;      // null: the object's own Stream
    Unstreaming unstreaming = nullptr;  // null: the object's own UnStream
    Correction correction = nullptr;
  };
  static Functions Find(int type, int version);
  static Constructor FindConstructor(int type, int version) { return Find(type, version).constructor; }
  static Streaming FindStreaming(int type, int version) { return Find(type, version).streaming; }
  static Correction FindCorrection(int type, int version) { return Find(type, version).correction; }

  static unsigned _MakeSureInitDone;  // 0x1ACF45E once the named definitions are made
  static void _DoMakeSureInit();

 private:
  explicit QelKvoVersionDefinition(int number) : _number(number) {}

  const int _number;
};

// The version that whole containers are saved with.
QEL_EXPORT int QelKvoStreamVersionOfNKvoSaved();
