/*
 * Keeps one process-wide list of functions that make binders. Declare only appends to it;
 * RunDeclared later works through the new entries in order, makes each binder and lets it register
 * its functions. One mutex guards the list and the count of finished entries.
 */
#include "platform/stream/QelKvoStreamBinder.h"

#include <mutex>
#include <vector>

#include "platform/framework/QelReport.h"
#include "platform/stream/QelKvoVersionDefinition.h"

namespace {

using Creator = QelBaseUnknown* (*)();

struct Declarations {
  std::mutex mutex;
  std::vector<Creator> creators;
  std::size_t done = 0;  // of them
};

Declarations& GetDeclarations() {
  // Never deleted, so it can be used during static initialization and shutdown, whatever the order
  // of static objects.
  static Declarations& declarations = *new Declarations;
  return declarations;
}

void Run(Creator creator) {
  QelBaseUnknown* const made = creator();
  if (!made) return QelKvonull();
  void* itf = nullptr;
  made->QueryInterface(IID_QelKvoStreamBinder, &itf);
  // The queried interface holds its own reference, so the first one can go, also when the query
  // failed.
  made->Release();
  if (!itf) return QelKvonull();
  auto* const binder = static_cast<QelKvoStreamBinder*>(static_cast<QelBaseUnknown*>(itf));
  const struct Releaser {
    QelKvoStreamBinder* binder;
    ~Releaser() { binder->Release(); }
  } releaser{binder};
  binder->RegisterStreamFunctions();
}

}  // namespace

const QelMetaClass& QelKvoStreamBinder::MetaObject() {
  static const QelMetaClass meta(ClassName(), QelClassKind::Interface, &QelBaseUnknown::MetaObject(),
                                 sizeof(QelKvoStreamBinder));
  return meta;
}

const QelMetaClass& QelKvoStreamBinder::GetMetaObject() const { return MetaObject(); }

void QelKvoStreamBinder::Declare(QelBaseUnknown* (*creator)()) {
  Declarations& declarations = GetDeclarations();
  const std::lock_guard guard(declarations.mutex);
  for (const Creator known : declarations.creators)
    if (known == creator) return;
  declarations.creators.push_back(creator);
}

void QelKvoStreamBinder::RunDeclared() {
  Declarations& declarations = GetDeclarations();
  // Held while binders run: RegisterStreamFunctions must not call Declare or RunDeclared on this
  // thread.
  const std::lock_guard guard(declarations.mutex);
  if (declarations.done == 0) QelKvoVersionDefinition::_DoMakeSureInit();
  // The count moves on after Run returns, so a binder that throws is tried again next time.
  for (; declarations.done < declarations.creators.size(); ++declarations.done)
    Run(declarations.creators[declarations.done]);
}
