/*
 * Streams the reference surface, the offset and the four limits of an offset surface. Old records
 * can hold limits that are local to patches, and the reader makes them global through the
 * reference surface, which is therefore checked and set first.
 */
#include "library/SurfaceKvo.m/Offset/QelProcOffsetSurfaceKvo.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCheckLimits.h"
#include "platform/objects/QelSurParamReference.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

constexpr int kGlobalValues = 1007;  // the first version that always stores them

}  // namespace

void QelProcOffsetSurfaceKvo::Exchange(QelKvoStreamImpl& record) {
  QelSurface* reference = GetReferenceSurface();
  double startU = 0.0, startV = 0.0, endU = 0.0, endV = 0.0;
  if (record.IsWriting()) GetStoredLimits().GetExtremities(startU, startV, endU, endV);
  record.PlainLink(reference, "Reference");
  record.Field(_offset, "Offset");
  record.Field(startU, "MinU");
  record.Field(startV, "MinV");
  record.Field(endU, "MaxU");
  record.Field(endV, "MaxV");
  if (record.IsWriting()) return;

  if (!GetImplKvo(reference)) RefuseRecord("Reference");
  SetReference(reference);
  // Old records can tell local values, with the patches that they belong to.
  if (record.GetVersion() < kGlobalValues && record.HasMore(1)) {
    std::int32_t patches[4] = {};
    // The patch numbers stand in the order of the limits: start u, start v, end u, end v.
    record.Fields(patches, 4, "PartNumber");
    const QelSurParamReference& global = *reference->GetParamReference();
    startU = global.ComputeGlobalParamU({startU, patches[0]});
    startV = global.ComputeGlobalParamV({startV, patches[1]});
    endU = global.ComputeGlobalParamU({endU, patches[2]});
    endV = global.ComputeGlobalParamV({endV, patches[3]});
  }
  // Tested after the conversion, as local values of different patches can't be compared. The
  // negated form also refuses values that are not numbers, while equal limits pass.
  if (!(startU <= endU)) RefuseRecord("MaxU");
  if (!(startV <= endV)) RefuseRecord("MaxV");
  StoreLimits(startU, startV, endU, endV);
}
