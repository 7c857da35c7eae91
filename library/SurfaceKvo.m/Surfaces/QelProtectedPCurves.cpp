#include "library/SurfaceKvo.m/Surfaces/QelProtectedPCurves.h"

#include <algorithm>

#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelTransfoManager.h"

QelSurface* QelProtectedPCurves::GetSurface() const {
  return static_cast<QelSurface*>(_surface.GetInterface());
}

int QelProtectedPCurves::Add(QelPCurve*& pcurve) {
  if (!pcurve || pcurve->GetSupport() != GetSurface()) return 0;
  const auto found = std::find(_pcurves.begin(), _pcurves.end(), pcurve);
  if (found != _pcurves.end()) return static_cast<int>(found - _pcurves.begin()) + 1;
  Put(_pcurves.size(), pcurve);
  pcurve = nullptr;
  return GetCount();
}

void QelProtectedPCurves::Put(std::size_t place, QelPCurve* pcurve) {
  if (place >= _pcurves.size()) _pcurves.resize(place + 1);
  _surface.SubscribeTo(pcurve, _pcurves[place], QelKvoTrimSubscription);
  _pcurves[place] = pcurve;
  if (QelKvoObject* const object = QelKvoObject::GetImplKvo(pcurve)) {
    object->SetMode(QelKvoOrdinary);  // it lives for the surface now
    object->SetRemovable(true);       // and goes with it
  }
}

QelPCurve* QelProtectedPCurves::Get(int k) const {
  return k >= 1 && k <= GetCount() ? _pcurves[k - 1] : nullptr;
}

void QelProtectedPCurves::CopyFrom(const QelProtectedPCurves& source, const QelMathTransformation2D* map) {
  QelSurface* const own = GetSurface();
  // A callback that hears of an image can change the source.
  const std::vector<QelPCurve*> pcurves = source._pcurves;
  const std::size_t count = pcurves.size();
  // While a surface moves, its former definition is kept aside, outside the model. It shares the curves,
  // which have their own former definitions.
  const bool isKeptAside = !_surface.IsInserted() || !source._surface.IsInserted();
  if (isKeptAside) {
    for (std::size_t place = 0; place < count; ++place) Put(place, pcurves[place]);
  } else if (count > 0) {
    // This surface stands for the source, so copies lie on it, also in another factory.
    QelGeoFactory* const factory = own->GetContainer();
    QelCloneManager copier(factory, QelDuplicate);
    copier.Add(source.GetSurface(), own);
    for (std::size_t place = 0; place < count; ++place) {
      auto* image = static_cast<QelPCurve*>(copier.ReadImage(pcurves[place]));
      if (image && map) {
        QelPCurve* transformed = nullptr;
        QelMathTransformation1D alongCurve;
        image->CloneAndTransform2D(map, own, transformed, &alongCurve);
        factory->Remove(image, 0);
        QelCheckPointer(transformed, "Curve pointer");
        image = transformed;
      }
      Put(place, image);
    }
  }
  for (std::size_t place = count; place < _pcurves.size(); ++place) Put(place, nullptr);
  _pcurves.resize(count);
}

void QelProtectedPCurves::Move(QelTransfoManager& manager) {
  // A moved copy is already where it belongs, and so are its curves, which it has for itself. The manager
  // would copy them once more, and with them the surface that they lie on, without end.
  const bool isCopy = manager.IsMovingCopy(GetSurface());
  if (isCopy) manager.Add(GetSurface(), GetSurface());
  for (std::size_t place = 0; place < _pcurves.size(); ++place) {
    if (!_pcurves[place]) continue;
    if (isCopy) {
      QelImplOf<QelKvoObject>(*_pcurves[place]).Move3D(manager);
      continue;
    }
    QelCurve* image = nullptr;
    const QelMathTransformation1D* map = nullptr;
    manager.ComputeW(_pcurves[place], image, map);
    QelCheckPointer(image, "Curve pointer");  // it must not stay behind
    if (image != _pcurves[place]) Put(place, static_cast<QelPCurve*>(image));
  }
}

void QelProtectedPCurves::GetLinks(QelListPtrQelIKvoObject& links) const {
  links.RemoveAll();
  for (QelPCurve* const pcurve : _pcurves) links.Append(pcurve);
}

void QelProtectedPCurves::SetLinks(QelListPtrQelIKvoObject& links) {
  for (QelIKvoObject* const link : links) {
    QelIKvoObject* const own = QelKvoValidObject(link, QelPCurve::TypeCode) ? QelOwnInterface(link) : nullptr;
    Put(_pcurves.size(), static_cast<QelPCurve*>(own));
  }
}
