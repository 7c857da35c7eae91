#pragma once

#include "platform/framework/QelBaseUnknown.h"

inline constexpr QelIID IID_QelKvoStreamBinder = QelIIDFromName("QelKvoStreamBinder");

// Registers the persistent types of a library. The streams ask for it before they first need it.
class QEL_EXPORT QelKvoStreamBinder : public QelBaseUnknown {
 public:
  static const char* ClassName() { return "QelKvoStreamBinder"; }
  static const QelMetaClass& MetaObject();
  const QelMetaClass& GetMetaObject() const override;

  virtual void RegisterStreamFunctions() = 0;

  // Names the function that makes a library's binder. It's called once, before the next save or load.
  static void Declare(QelBaseUnknown* (*creator)());
  // Runs the binders that haven't run yet. Safe from every thread.
  static void RunDeclared();
};
