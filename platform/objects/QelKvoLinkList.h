#pragma once

#include "platform/framework/QelLists.h"
#include "platform/framework/QelString.h"
#include "platform/objects/QelIKvoObject.h"

// What a needed object is to the one that needs it.
enum class QelNeeded : int {
  FromOutside = 0,  // a support, a contact, a law
  Referred = 1,     // the object refers to it
  Evaluated = 2,    // the object is evaluated through it, and changes it: a copy gets a copy of its own
};

// Collects the objects that another one needs, with one call for each. A null link keeps its place.
class QelKvoLinkList {
 public:
  QelKvoLinkList(QelListPtrQelIKvoObject& links, QelRawCollint* kinds, QelListValQelString* names)
      : _links(links), _kinds(kinds), _names(names) {}

  void Add(QelIKvoObject* link, QelNeeded kind, const char* name) const {
    _links.Append(link);
    if (_kinds) _kinds->Append(static_cast<int>(kind));
    if (_names) _names->Append(name);
  }

 private:
  QelListPtrQelIKvoObject& _links;
  QelRawCollint* _kinds;
  QelListValQelString* _names;
};
