/*
 * Leaves streaming to the foreign data: a surface without data isn't streamable, and CheckLoaded
 * gets the data if there is an identifier for it.
 */
#include "library/SurfaceKvo.m/Foreign/QelForeignSurfaceKvo.h"

int QelForeignSurfaceKvo::_IsStreamable(int version, unsigned char& exact) const {
  exact = 1;
  const QelForeignSurfaceData* const data = _data.Find();
  return data ? data->_IsStreamable(version, exact) : 0;
}

// The data itself is written with the attributes.
void QelForeignSurfaceKvo::Exchange(QelKvoStreamImpl& record) { _data.Exchange(record, true); }

void QelForeignSurfaceKvo::CheckLoaded() const {
  QelSurfaceKvo::CheckLoaded();
  if (_data.HasIdentifier()) _data.Get();
}
