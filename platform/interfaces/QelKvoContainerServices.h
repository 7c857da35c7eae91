#pragma once

#include <memory>

#include "platform/framework/QelExport.h"

class QelGeoFactory;
class QelIKvoObject;
class QelKvoOutput;
class QelKvoStream;

// Where a program begins: these functions make, save, load and close the models that everything else works
// in. Each starts the library when it isn't running yet.
//
// A factory pointer is borrowed from its container. Answers of type int are 0 for success and 0x80004005 when
// there is no factory, or none that is open, or the path is null.

// A new factory with an empty container. The scale category is a QelScaleCategory: QelScaleNormal serves
// lengths from 0.001 to a million model units, QelScaleLarge a hundred times as much, QelScaleSmall a
// hundredth. The unit tells how many millimetres a model unit has.
QEL_EXPORT QelGeoFactory* QelCreateKvoContainer(int scaleCategory, double unit);

// Deletes the model. Every pointer into it becomes invalid, that of the factory too. An object that was held
// with AddRef answers IsNull; a factory that was held refuses to create anything. A factory that a replay or
// another client still needs is kept: 0x80004005. A held one that is closed already answers 0.
[[nodiscard]] QEL_EXPORT int QelCloseKvoContainer(QelGeoFactory* factory);

// Saves all objects; version 999 is the current one, older ones are numbered from 1000, and any other is
// input error QelErrorOutOfRange. When saving fails, the reason is thrown as a QelKvoStreamError, and a file
// that was there before is unchanged.
[[nodiscard]] QEL_EXPORT int QelSaveKvoContainer(QelGeoFactory* factory, const char* path, int version = 999);
[[nodiscard]] QEL_EXPORT int QelSaveKvoContainer(QelGeoFactory* factory, QelKvoStream& stream);

// A new factory with the objects of a file, under the tags that they were saved with. The version is the one
// that the file was saved in. When the file can't be read, a QelKvoStreamError tells why, and nothing stays.
QEL_EXPORT QelGeoFactory* QelLoadKvoContainer(const char* path, int* version = nullptr);
// The same from memory, or from a C++ stream.
QEL_EXPORT QelGeoFactory* QelLoadKvoContainer(QelKvoStream& stream);

// A new factory with copies of all objects, under the same tags; null when there is no open factory. Objects
// that can't be saved can't be copied either: QelKvoStreamError.
QEL_EXPORT QelGeoFactory* QelDuplicateKvoContainer(QelGeoFactory* factory);

// Writes the object's definition as text.
QEL_EXPORT void QelDump(const QelIKvoObject* object, QelKvoOutput& output);

// Closes a factory at the end of a scope.
struct QelContainerCloser {
  void operator()(QelGeoFactory* factory) const { static_cast<void>(QelCloseKvoContainer(factory)); }
};
using QelFactoryOwner = std::unique_ptr<QelGeoFactory, QelContainerCloser>;
