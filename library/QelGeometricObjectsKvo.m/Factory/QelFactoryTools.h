#pragma once

class QelGeoFactory;
class QelGeoFactoryProtected;
class QelIKvoObject;
class QelKvoObject;
class QelSoftwareConfiguration;

// For classes that make further objects.

// The creating side of a factory, which must be open.
QelGeoFactoryProtected& QelCreatorOf(const QelGeoFactory* factory);

// What an object made in the factory can stand on: the given one when it lives there, else its copy. Null
// when it can't be copied.
QelIKvoObject* QelBringIntoFactory(const QelKvoObject& object, QelGeoFactory* factory,
                                   QelSoftwareConfiguration* configuration);
