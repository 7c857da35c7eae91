#pragma once

#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelHeldLink.h"

// Base of the surfaces that are computed from another one, their reference, point by point: images in space,
// and the same shape under other parameters.
//
// Such a surface holds its reference, locks it together with itself, and follows its changes. Its own are its
// current limits. A concrete class names the reference in ListLinks.
class QEL_EXPORT QelDerivedSurfaceKvo : public QelSurfaceKvo {
 public:
  using QelSurfaceKvo::QelSurfaceKvo;

  // Borrowed.
  QelSurface* GetReferenceSurface() const { return _reference.Get(); }

  // Those that were set, as far as the greatest limits still reach.
  using QelSurfaceKvo::GetLimits;
  void GetLimits(QelSurLimits& limits) const override;

  // --- Equations refer to those of the reference.
  void Lock(const void* owner) override;
  void Unlock(const void* owner) override;

  // The reference is copied along, unless it has to stay.
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  void Clear() override;

  void CheckLoaded() const override {
    if (!_reference.Get()) RefuseRecord();
  }

 protected:
  // Throws when there is none, or none any more.
  const QelSurfaceKvo& Reference() const {
    return QelImplOf<const QelSurfaceKvo>(GetReferenceSurface(), "Surface pointer");
  }
  // Without the changes of its current limits, when the kind is QelKvoSubscription.
  void SetReference(QelSurface* reference, int kind = QelKvoTrimSubscription) {
    _reference.Set(reference, kind);
  }
  auto FindMovedReference(QelTransfoManager& manager) const { return _reference.FindMoved(manager); }
  // How the reference's parameters changed when it was fitted to another model; null when they didn't.
  const QelMathTransformation2D* GetReframedParams() const;
  // For a copy that is being made: how they changed since the source's reference, also when the copies move.
  QelMathTransformation2D GetCopiedParams(QelCloneManager& manager) const;

  // The current limits as they were set.
  QelSurLimits GetStoredLimits() const;
  // Limits after their surface was copied or moved, in new parameters when there is a map. An end that was
  // that of the greatest limits stays there: on a plane it lies at the end of the model.
  static QelSurLimits FitLimits(const QelSurLimits& limits, const QelSurLimits& greatestBefore,
                                const QelSurLimits& greatest, const QelMathTransformation2D* map);

 private:
  QelHeldLink<QelSurface> _reference{this};
};
