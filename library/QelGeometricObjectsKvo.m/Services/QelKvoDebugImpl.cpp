/*
 * Sets up and clears the static state of the services object: the pointer to itself and the four
 * traces for deeper checks. Code that uses a trace has to test it for null, before the constructor
 * as well as after the destructor.
 */
#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"

#include "platform/framework/QelDebug.h"

QelKvoDebugImpl* QelKvoDebugImpl::_TheOne = nullptr;
QelTrace* QelKvoDebugImpl::_QelKvoCheckCurve = nullptr;
QelTrace* QelKvoDebugImpl::_QelKvoCheckEdgeCurve = nullptr;
QelTrace* QelKvoDebugImpl::_QelKvoCheckPOEC = nullptr;
QelTrace* QelKvoDebugImpl::_QelKvoCheckUpwardLinks = nullptr;

QelKvoDebugImpl::QelKvoDebugImpl() {
  _TheOne = this;
  QelMathDebug* const debug = QelMathDebug::GetDebugOnly();
  // Without debugging the object is complete at this point and the four traces stay null.
  if (!debug) return;
  // The traces differ in name and description; the remaining settings are shared here.
  const auto create = [debug](const char* name, const char* description) {
    return debug->CreateTrace(name, description, 0, "STDERR", 1024);
  };
  _QelKvoCheckCurve = create("QelCheckCurve", "Deeper CheckUp with QelCheckCurve analysis");
  _QelKvoCheckEdgeCurve = create("CheckEdgeCurve", "CheckUp at Creation/Modification of EdgeCurve");
  _QelKvoCheckPOEC = create("CheckPOEC", "CheckUp at Creation/Modification of POEC");
  _QelKvoCheckUpwardLinks = create("CheckUpwards", "Check topological upward links on fly");
}

QelKvoDebugImpl::~QelKvoDebugImpl() {
  _TheOne = nullptr;
  // The traces themselves live as long as the process.
  _QelKvoCheckCurve = _QelKvoCheckEdgeCurve = _QelKvoCheckPOEC = _QelKvoCheckUpwardLinks = nullptr;
}
