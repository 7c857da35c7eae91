/*
 * Passes topology calls on to one implementation that is registered for the whole process.
 * CreateBody, Remove and CommonRemove can't do without it and reach it through NeedTopology; the
 * other calls read the pointer themselves and get by without one. Nothing here owns the
 * implementation: it has to outlive the calls made to it, and registering another one doesn't
 * delete the one before.
 */
#include "platform/objects/QelKvoTopo.h"

#include <atomic>

#include "platform/framework/QelGeometricObjectsErrors.h"

namespace {

// Atomic, so one thread can register while others call. This covers the pointer alone, not what
// the implementation does with its own data.
std::atomic<QelKvoTopoImplement*> topology{nullptr};

// Topology's own implementation, without which there is nothing to create or to remove.
QelKvoTopoImplement& NeedTopology(const char* method) {
  // Read once into a local: a second read after the test could already find null.
  QelKvoTopoImplement* const implement = topology;
  if (!implement) {
    QelGeometricObjectsInternalError(QelErrorNotPossible)
        .SetParameters(1, method)
        .Throw("QelKvoTopo", __LINE__);
  }
  return *implement;
}

}  // namespace

QelKvoTopoImplement::~QelKvoTopoImplement() = default;

// A null takes the implementation out again; a call that has read the old pointer still goes on
// with it.
void QelKvoTopo::SetImplement(QelKvoTopoImplement* implement) { topology = implement; }
bool QelKvoTopo::FindKvoImplement() { return topology != nullptr; }

QelBody* QelKvoTopo::CreateBody(QelGeoFactory* factory) {
  return NeedTopology("CreateBody").CreateBody(factory);
}

void QelKvoTopo::Remove(QelGeoFactory* factory, QelBody* body, QelTopData* data) {
  NeedTopology("Remove").Remove(factory, body, data);
}

void QelKvoTopo::CommonRemove(QelGeoFactory* factory, QelIKvoObject* object, int policy,
                              QelKvoJournal* journal, QelSoftwareConfiguration* configuration) {
  NeedTopology("CommonRemove").CommonRemove(factory, object, policy, journal, configuration);
}

bool QelKvoTopo::GetUselessPoecPCurve(QelGeoFactory* factory, QelListPtrQelIKvoObject& first,
                                      QelListPtrQelIKvoObject& second, unsigned char flag) {
  // Without an implementation the answer is false and both lists stay as they came.
  QelKvoTopoImplement* const implement = topology;
  return implement && implement->GetUselessPoecPCurve(factory, first, second, flag);
}

bool QelKvoTopo::Simplify(QelSoftwareConfiguration* configuration, QelGeometry* geometry,
                          QelEdgeCurve*& edgeCurve, short& orientation, unsigned char& done,
                          QelPointOnEdgeCurve*& start, QelPointOnEdgeCurve*& end) {
  QelKvoTopoImplement* const implement = topology;
  return implement && implement->Simplify(configuration, geometry, edgeCurve, orientation, done, start, end);
}

bool QelKvoTopo::CompactSubd(QelKvoContainer* container) {
  QelKvoTopoImplement* const implement = topology;
  return implement && implement->CompactSubd(container);
}

void QelKvoTopo::UnlinkUselessGeometry(QelTwxTopology* topologyObject, int event, QelPoint* point,
                                       unsigned char flag) {
  if (QelKvoTopoImplement* const implement = topology) {
    implement->UnlinkUselessGeometry(topologyObject, event, point, flag);
  }
}

void QelKvoTopo::CheckActivation() {
  if (QelKvoTopoImplement* const implement = topology) implement->CheckActivation();
}
