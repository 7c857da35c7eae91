/*
 * Declares both halves of a switch between libraries: an abstract interface that a topology
 * library fills in, and static calls through which the rest reaches it. The static calls have the
 * same names and arguments as the virtual ones, so a new service needs an entry in both and a body
 * that forwards it. A caller that must tell a plain false from a missing implementation asks
 * FindKvoImplement first.
 */
#pragma once

#include "platform/framework/QelLists.h"

// Declared only, since they are passed by pointer or reference here.
class QelBody;
class QelEdgeCurve;
class QelGeoFactory;
class QelKvoContainer;
class QelKvoJournal;
class QelPointOnEdgeCurve;
class QelSoftwareConfiguration;
class QelTopData;
class QelTwxTopology;

// What another library does for topology, when there is one.
class QEL_EXPORT QelKvoTopoImplement {
 public:
  // Virtual, so that an implementation can be deleted through this base.
  virtual ~QelKvoTopoImplement();
  virtual QelBody* CreateBody(QelGeoFactory* factory) = 0;
  virtual void Remove(QelGeoFactory* factory, QelBody* body, QelTopData* data) = 0;
  virtual void CommonRemove(QelGeoFactory* factory, QelIKvoObject* object, int policy, QelKvoJournal* journal,
                            QelSoftwareConfiguration* configuration) = 0;
  virtual bool GetUselessPoecPCurve(QelGeoFactory* factory, QelListPtrQelIKvoObject& first,
                                    QelListPtrQelIKvoObject& second, unsigned char flag) = 0;
  // What is passed by reference is the implementation's to change; the forwarding call leaves it
  // alone when there is none.
  virtual bool Simplify(QelSoftwareConfiguration* configuration, QelGeometry* geometry,
                        QelEdgeCurve*& edgeCurve, short& orientation, unsigned char& done,
                        QelPointOnEdgeCurve*& start, QelPointOnEdgeCurve*& end) = 0;
  virtual bool CompactSubd(QelKvoContainer* container) = 0;
  virtual void UnlinkUselessGeometry(QelTwxTopology* topology, int event, QelPoint* point,
                                     unsigned char flag) = 0;
  virtual void CheckActivation() = 0;
};

// Without an implementation the creating and removing calls throw "unavailable method" with their name, and
// the others answer false or do nothing.
struct QEL_EXPORT QelKvoTopo {
  // Replaces whatever was set before, for all threads at once; null is allowed.
  static void SetImplement(QelKvoTopoImplement* implement);
  static bool FindKvoImplement();

  static QelBody* CreateBody(QelGeoFactory* factory);
  static void Remove(QelGeoFactory* factory, QelBody* body, QelTopData* data);
  static void CommonRemove(QelGeoFactory* factory, QelIKvoObject* object, int policy, QelKvoJournal* journal,
                           QelSoftwareConfiguration* configuration);
  static bool GetUselessPoecPCurve(QelGeoFactory* factory, QelListPtrQelIKvoObject& first,
                                   QelListPtrQelIKvoObject& second, unsigned char flag);
  static bool Simplify(QelSoftwareConfiguration* configuration, QelGeometry* geometry,
                       QelEdgeCurve*& edgeCurve, short& orientation, unsigned char& done,
                       QelPointOnEdgeCurve*& start, QelPointOnEdgeCurve*& end);
  static bool CompactSubd(QelKvoContainer* container);
  static void UnlinkUselessGeometry(QelTwxTopology* topology, int event, QelPoint* point, unsigned char flag);
  static void CheckActivation();
};
