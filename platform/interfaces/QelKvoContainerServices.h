#pragma once

#include "platform/framework/QelExport.h"

class QelGeoFactory;
class QelIKvoObject;
class QelKvoOutput;
class QelKvoStream;

// Where a program begins: these functions make, save, load and close the models that everything else works
// in. Each starts the library when it isn't running yet.

// A new factory with an empty container. The scale category is a QelScaleCategory; the unit tells how many
// millimetres a model unit has. Close the factory when the model isn't needed any more: the pointer is
// borrowed from its container.
QEL_EXPORT QelGeoFactory* QelCreateKvoContainer(int scaleCategory, double unit);

// Deletes the model. Every interface pointer into it becomes invalid, that of the factory too, unless its
// holder called AddRef. Answers 0 when the factory is closed, and 0x80004005 for null and for one that is
// kept open.
QEL_EXPORT int QelCloseKvoContainer(QelGeoFactory* factory);
