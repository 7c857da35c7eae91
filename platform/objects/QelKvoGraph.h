#pragma once

#include "platform/framework/QelExport.h"

class QelIKvoObject;

// Receives objects and their links: one node for each object, one edge for each link.
class QEL_EXPORT QelKvoGraph {
 public:
  virtual ~QelKvoGraph();
  virtual void AddNode(QelIKvoObject* object) = 0;
  virtual void AddEdge(QelIKvoObject* from, QelIKvoObject* to) = 0;
};
