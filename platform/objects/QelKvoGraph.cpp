/*
 * Gives the abstract graph receiver its virtual destructor, which does nothing.
 */
#include "platform/objects/QelKvoGraph.h"

QelKvoGraph::~QelKvoGraph() = default;
