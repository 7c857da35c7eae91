#pragma once

#include "platform/framework/QelExport.h"
#include "platform/framework/QelGeometricType.h"
#include "platform/framework/QelKvoVirtual.h"

class QelKvoObject;
class QelKvoOutput;

// Tells how sharp a junction of the model is: of two faces along an edge, or of two edges at a vertex. Its
// main object is what it describes, the edge or the vertex. Its bounded objects are what meets there: the two
// curves of the edge on its faces, or the two edges. The second one is null when there is but one.
//
// A record stands in three chains at once: that of its main object, and one for each bounded object. The
// objects keep the head of their chain, and the records the links. The layer that knows edges and vertices
// makes the records and keeps their chains; p-curves keep their own. None of the objects is owned.
//
// Not to be confused with QelSharpnessKvoData, which an edge curve keeps for two of its p-curves.
class QEL_EXPORT QelKvoSharpnessData : public QelKvoVirtual {
 public:
  QelKvoSharpnessData(const QelKvoSharpnessData& other);  // in no chain
  // Leaves the main object's chain when that one changes, and those of both bounded objects when either does.
  QelKvoSharpnessData& operator=(const QelKvoSharpnessData& other);

  virtual const char* IsA() const = 0;

  QelKvoObject* GetMainKvoObject() const { return _main; }
  QelKvoObject* GetBoundedKvoObject1() const { return _bounded[0]; }
  QelKvoObject* GetBoundedKvoObject2() const { return _bounded[1]; }
  bool IsBoundedBy(const QelKvoObject* object) const { return FindRole(object) >= 0; }
  double GetMinSharpAngle() const { return _angle; }  // in radians
  short GetContinuity() const { return _continuity; }

  virtual short GetSecondFaceOrientation() const { return 0; }  // 0 when it wasn't given

  // Whether both describe the same junction.
  bool IsSameContext(const QelKvoSharpnessData* other) const;
  // Whether the record is about these two. A single object also stands for a pair of equal ones if accepted.
  // The orientation is that of the second face, 0 when it doesn't matter.
  virtual bool IsEquivalentBoundingContext(const QelKvoObject* bounded1, const QelKvoObject* bounded2,
                                           bool acceptSingle, short orientation) const = 0;
  virtual void Dump(QelKvoOutput& output, bool isFull) const = 0;

  // --- Chains. The main object's is linked by whoever keeps its head.
  QelKvoSharpnessData* NextForMainKvoObject() const { return _nextForMain; }
  void SetNextForMainKvoObject(QelKvoSharpnessData* next) { _nextForMain = next; }
  QelKvoSharpnessData* NextForBoundedKvoObject(const QelKvoObject* bounded) const;  // null for a stranger
  // The records from this one to the end of the object's chain; 1 for a stranger.
  unsigned CountForBoundedKvoObject(const QelKvoObject* bounded) const;
  // Puts a record in front of a bounded object's chain, or takes it out, whoever keeps the head. A record
  // about other objects, and one that isn't in the chain, change nothing.
  static void LinkAsBounded(QelKvoSharpnessData*& head, const QelKvoObject* bounded,
                            QelKvoSharpnessData* record);
  static void UnlinkAsBounded(QelKvoSharpnessData*& head, const QelKvoObject* bounded,
                              QelKvoSharpnessData* record);

  // --- Ends. What is deleted has left the chains of the other objects before.
  // For a bounded object that goes: deletes the records after this one in its chain, and takes this one out
  // of all other chains. This one is the caller's to delete.
  void DeleteForBoundedKvoObject(QelKvoObject* bounded);
  // The same for the main object.
  void DeleteForMainKvoObject();
  // Deletes the records after this one in the main object's chain that are about the bounded object. This one
  // stays; if it's about it too, it forgets its bounded objects.
  void DeleteWithBoundedKvoObjectForMainKvoObject(const QelKvoObject* bounded);
  // Deletes a main object's whole chain.
  static void QelDeleteSharpnessDataForMainKvoObject(QelKvoSharpnessData* first);
  static unsigned long long GetEstimatedMemoryBytesForMainKvoObject(const QelKvoSharpnessData* first);

  // Whether records are left out for a topology that can't change any more. True until it's set.
  static bool NoStoreOnFrozenTopology();
  static void SetNoStoreOnFrozenTopology(bool on);

 protected:
  // Of topology, which another layer makes.
  static constexpr QelGeometricType kVertexType = 0x8010005, kEdgeType = 0x8011005;
  static constexpr const char* kError = " * * * ERROR * * *";  // follows a value in a dump

  QelKvoSharpnessData(QelKvoObject* main, QelKvoObject* bounded1, QelKvoObject* bounded2, double angle,
                      short continuity);
  // Forgets objects of another type.
  void KeepTypes(QelGeometricType main, QelGeometricType bounded);

  // --- Parts of the dumps
  void DumpObjects(QelKvoOutput& output, const char* main, const char* bounded1, const char* bounded2) const;
  // The name of a kind of continuity, sharp or smooth.
  void DumpContinuity(QelKvoOutput& output, int kind) const;
  void DumpLinks(QelKvoOutput& output) const;

 private:
  int FindRole(const QelKvoObject* bounded) const;  // its place among the bounded objects, or -1
  // Leaves the chains of the bounded objects but one, and forgets these objects.
  void LeaveBoundedChains(const QelKvoObject* butOf = nullptr);

  QelKvoObject* _main;
  QelKvoObject* _bounded[2];
  double _angle;
  short _continuity;
  QelKvoSharpnessData* _nextForMain = nullptr;
  QelKvoSharpnessData* _nextForBounded[2] = {};
};
