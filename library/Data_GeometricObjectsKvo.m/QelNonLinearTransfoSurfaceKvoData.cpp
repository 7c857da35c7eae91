/*
 * Exchanges a surface deformed by a nonlinear transformation. The reference and an optional
 * representation are links and come first, then the arc tangent limit, the transformation and, in
 * newer versions, the greatest limits. When reading, the deformation and the limits are checked
 * before they are stored.
 */
#include <cmath>

#include "library/SurfaceKvo.m/Transformed/QelNonLinearTransfoSurfaceKvo.h"
#include "platform/mathematics/QelMathNonLinearTransformation.h"
#include "platform/stream/QelKvoStream.h"
#include "platform/stream/QelKvoVersionDefinition.h"

namespace {

constexpr int kWithMaxLimits = 1007;
constexpr int kWithRepresentation = QelKvoVersionDefinition::kTrial;

}  // namespace

// Versions before 1007 can hold the surface, but not exactly, since its greatest limits are left
// out.
int QelNonLinearTransfoSurfaceKvo::_IsStreamable(int version, unsigned char& exact) const {
  if (!_deformation) {
    QelKvonull();
    return 0;
  }
  const int isStreamable = _deformation->IsStreamable(version, exact);
  if (version < kWithMaxLimits) exact = 0;
  return isStreamable;
}

void QelNonLinearTransfoSurfaceKvo::Exchange(QelKvoStreamImpl& record) {
  const bool isWriting = record.IsWriting();
  ExchangeReference(record);
  if (isWriting ? _representation && record.GetVersion() >= kWithRepresentation
                : record.GetRemainingLinks() > 0)
    record.Link(_representation, "Geometric representation");
  // At most one link may follow the reference.
  if (!isWriting && record.GetRemainingLinks() > 0) RefuseRecord();

  // The limit stands before the transformation it belongs to, so a reader keeps it until that one
  // has been made.
  double arctanLimit = isWriting ? _deformation->GetArctanLimit() : 0.0;
  record.Field(arctanLimit, "Arc tangent limit");
  if (isWriting) {
    QelMathNonLinearTransformation::Stream(record.GetStream(), _deformation.get(), "Transfo");
    if (record.GetVersion() >= kWithMaxLimits) record.WriteSurLimits(_greatest, "Max limits");
    return;
  }
  QelMathNonLinearTransformation* read = nullptr;
  QelMathNonLinearTransformation::UnStream(record.GetStream(), read, GetToleranceObject(), "Transfo");
  // Owned at once, so that it is freed if a later check throws.
  const std::shared_ptr<QelMathNonLinearTransformation> deformation(read);
  deformation->SetArctanLimit(arctanLimit);
  CheckDeformation(*deformation);
  QelSurLimits greatest;
  if (record.GetVersion() >= kWithMaxLimits) {
    record.ReadSurLimits(greatest, GetReferenceSurface(), "Max limits");
  } else {
    // An older record has no limits of its own and gets those of the reference.
    greatest = GetReferenceSurface()->GetMaxLimits();
  }
  const auto [u0, v0, u1, v1] = greatest.GetExtremities();
  if (greatest.IsEmpty() || !(u0 <= u1 && v0 <= v1)) RefuseRecord("Max limits");
  // The old deformation stays until the new one and its limits have passed.
  _deformation = deformation;
  StoreMaxLimits(greatest);
}
