/*
 * Keeps an angle and a continuity for a main object and one or two bounded objects. A record can
 * hang in up to three singly linked chains at once: one through _nextForMain and one for each
 * bounded object through _nextForBounded. The same object may be first in one record and second in
 * the next, so a walk along its chain asks FindRole at each record which link to follow. Before a
 * record is deleted, it must leave the chains that outlive it.
 */
#include "platform/interfaces/QelKvoSharpnessData.h"

#include <atomic>
#include <utility>

#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/objects/QelKvoObject.h"

namespace {

// Shared by the whole process and true until set otherwise; atomic, so threads can read and set it
// without a data race.
std::atomic<bool> noStoreOnFrozenTopology{true};

}  // namespace

// A bounded object given twice is stored once: (M, F, F) becomes {F, null}. Otherwise one object
// would have two roles in the same record.
QelKvoSharpnessData::QelKvoSharpnessData(QelKvoObject* main, QelKvoObject* bounded1, QelKvoObject* bounded2,
                                         double angle, short continuity)
    : _main(main),
      _bounded{bounded1, bounded2 == bounded1 ? nullptr : bounded2},
      _angle(angle),
      _continuity(continuity) {
  if (!main || !bounded1) QelKvonull();
}

QelKvoSharpnessData::QelKvoSharpnessData(const QelKvoSharpnessData& other)
    : QelKvoSharpnessData(other._main, other._bounded[0], other._bounded[1], other._angle,
                          other._continuity) {}

QelKvoSharpnessData& QelKvoSharpnessData::operator=(const QelKvoSharpnessData& other) {
  // Chains are left while the old pointers still stand, since these tell which objects to unlink
  // from. The record isn't linked to its new objects here.
  if (_main != other._main) {
    if (_main) _main->UnlinkSharpnessDataAsMain(this);
    _nextForMain = nullptr;
  }
  if (_bounded[0] != other._bounded[0] || _bounded[1] != other._bounded[1]) LeaveBoundedChains();
  _main = other._main;
  _bounded[0] = other._bounded[0];
  _bounded[1] = other._bounded[1];
  _angle = other._angle;
  _continuity = other._continuity;
  return *this;
}

void QelKvoSharpnessData::KeepTypes(QelGeometricType main, QelGeometricType bounded) {
  if (_main && !_main->IsATypeOf(main)) _main = nullptr;
  // The second object keeps its place when the first goes, because _nextForBounded goes by role.
  for (QelKvoObject*& object : _bounded) {
    if (object && !object->IsATypeOf(bounded)) object = nullptr;
  }
}

bool QelKvoSharpnessData::IsSameContext(const QelKvoSharpnessData* other) const {
  if (!other) return QelNoObject();
  return _main == other->_main &&
         other->IsEquivalentBoundingContext(_bounded[0], _bounded[1], false, GetSecondFaceOrientation());
}

// --- Chains

int QelKvoSharpnessData::FindRole(const QelKvoObject* bounded) const {
  // Without this test null would match an empty second place and get role 1.
  if (!bounded) return -1;
  return bounded == _bounded[0] ? 0 : bounded == _bounded[1] ? 1 : -1;
}

QelKvoSharpnessData* QelKvoSharpnessData::NextForBoundedKvoObject(const QelKvoObject* bounded) const {
  const int role = FindRole(bounded);
  return role < 0 ? nullptr : _nextForBounded[role];
}

unsigned QelKvoSharpnessData::CountForBoundedKvoObject(const QelKvoObject* bounded) const {
  // Counts from this record to the end of the chain: the third of five gives 3.
  unsigned count = 1;
  for (const auto* record = NextForBoundedKvoObject(bounded); record;
       record = record->NextForBoundedKvoObject(bounded)) {
    ++count;
  }
  return count;
}

void QelKvoSharpnessData::LinkAsBounded(QelKvoSharpnessData*& head, const QelKvoObject* bounded,
                                        QelKvoSharpnessData* record) {
  if (!record) return QelKvonull();
  const int role = record->FindRole(bounded);
  if (role < 0 || record == head) return;
  UnlinkAsBounded(head, bounded, record);  // a chain that holds it twice never ends
  // The record becomes the head and points to the former one: A, B turns into R, A, B.
  record->_nextForBounded[role] = std::exchange(head, record);
}

void QelKvoSharpnessData::UnlinkAsBounded(QelKvoSharpnessData*& head, const QelKvoObject* bounded,
                                          QelKvoSharpnessData* record) {
  if (!record) return QelKvonull();
  const int role = record->FindRole(bounded);
  if (role < 0) return;
  // Points at a link, not at a record, so the head is replaced like any other link. For F in the
  // chain {F, G}, {H, F} it passes link 0 of the first record and link 1 of the second.
  QelKvoSharpnessData** link = &head;
  while (*link && *link != record) {
    const int roleThere = (*link)->FindRole(bounded);
    if (roleThere < 0) return;
    link = &(*link)->_nextForBounded[roleThere];
  }
  if (*link) *link = std::exchange(record->_nextForBounded[role], nullptr);
}

void QelKvoSharpnessData::LeaveBoundedChains(const QelKvoObject* butOf) {
  for (QelKvoObject*& object : _bounded) {
    // The object in butOf keeps its place, as the caller takes that chain apart itself.
    if (!object || object == butOf) continue;
    object->UnlinkSharpnessDataAsBounded(this);
    object = nullptr;  // it won't tell this record when it goes
  }
}

// --- Ends

void QelKvoSharpnessData::DeleteForBoundedKvoObject(QelKvoObject* bounded) {
  if (!bounded) QelKvonull();
  for (QelKvoSharpnessData* record = this; record;) {
    const int role = record->FindRole(bounded);
    QelKvoSharpnessData* const next =
        role < 0 ? nullptr : std::exchange(record->_nextForBounded[role], nullptr);
    if (record->_main) record->_main->UnlinkSharpnessDataAsMain(record);
    record->LeaveBoundedChains(bounded);
    // This record is left to the caller, as the loop still runs in it; the later ones go.
    if (record != this) delete record;
    record = next;
  }
}

void QelKvoSharpnessData::DeleteForMainKvoObject() {
  LeaveBoundedChains();
  QelDeleteSharpnessDataForMainKvoObject(std::exchange(_nextForMain, nullptr));
}

void QelKvoSharpnessData::DeleteWithBoundedKvoObjectForMainKvoObject(const QelKvoObject* bounded) {
  if (!bounded) return QelKvonull();
  if (IsBoundedBy(bounded)) LeaveBoundedChains();
  // Moves on only past a record that stays, so neighbours are both caught: in A, B, C, D with B
  // and C to go, A's link is set to C and then to D.
  for (QelKvoSharpnessData* previous = this; QelKvoSharpnessData* const record = previous->_nextForMain;) {
    if (record->IsBoundedBy(bounded)) {
      previous->_nextForMain = record->_nextForMain;
      record->LeaveBoundedChains();
      delete record;
    } else {
      previous = record;
    }
  }
}

void QelKvoSharpnessData::QelDeleteSharpnessDataForMainKvoObject(QelKvoSharpnessData* first) {
  while (first) {
    first->LeaveBoundedChains();
    // The pointer moves on before the record it came from is deleted.
    delete std::exchange(first, first->_nextForMain);
  }
}

unsigned long long QelKvoSharpnessData::GetEstimatedMemoryBytesForMainKvoObject(
    const QelKvoSharpnessData* first) {
  unsigned long long bytes = 0;
  for (const QelKvoSharpnessData* record = first; record; record = record->_nextForMain)
    bytes += record->GetEstimatedMemoryBytes();
  return bytes;
}

bool QelKvoSharpnessData::NoStoreOnFrozenTopology() { return noStoreOnFrozenTopology; }

void QelKvoSharpnessData::SetNoStoreOnFrozenTopology(bool on) { noStoreOnFrozenTopology = on; }

// --- Dump

void QelKvoSharpnessData::DumpObjects(QelKvoOutput& output, const char* main, const char* bounded1,
                                      const char* bounded2) const {
  const auto dump = [&](const char* label, const QelKvoObject* object) {
    output << label;
    if (object) {
      output << object->IsA() << " " << object->GetTag() << "\n";
    } else {
      output << "NULL" << kError << "\n";
    }
  };
  dump(main, _main);
  dump(bounded1, _bounded[0]);
  // Makes up for the constructor's merging: {F, null} prints F under both labels.
  if (const QelKvoObject* const second = _bounded[1] ? _bounded[1] : _bounded[0]) {
    dump(bounded2, second);
  } else {
    output << bounded2 << "\n";
  }
}

void QelKvoSharpnessData::DumpContinuity(QelKvoOutput& output, int kind) const {
  if (kind == QelSharpnessSharp) {
    output << "SHARP\n";
  } else if (kind == QelSharpnessSmooth) {
    output << "SMOOTH\n";
  } else {
    output << _continuity << kError << "\n";
  }
}

void QelKvoSharpnessData::DumpLinks(QelKvoOutput& output) const {
  const auto dump = [&](const char* label, const QelKvoSharpnessData* next) {
    output << label << (next ? "YES" : "NULL") << "\n";
  };
  dump("                _pNextForMainKvoObject : ", _nextForMain);
  dump("            _pNextForBoundedKvoObject1 : ", _nextForBounded[0]);
  dump("            _pNextForBoundedKvoObject2 : ", _nextForBounded[1]);
}
