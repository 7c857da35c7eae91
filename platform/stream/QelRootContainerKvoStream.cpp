/*
 * Streams the model values of a container: scale, unit, size, resolution, last tag and options.
 * The functions have the forms that QelKvoVersionDefinition registers for a type. Reading fetches
 * and checks the whole record before it changes the container, so a refused value leaves the old
 * ones in place.
 */
#include <cstdint>

#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelRootContainerKvo.h"
#include "platform/objects/QelRootSharedDataKvo.h"
#include "platform/stream/QelKvoStream.h"

// The record of a whole container's model values. It comes first in an image: readers of other records use
// them.

QelIKvoObject* QelRootContainerKvo::CreationKvo(QelKvoContainer* container) {
  // Makes no new object: the container being loaded is itself the object of this record.
  return container ? container->GetInterface() : nullptr;
}

void QelRootContainerKvo::StreamV2R0(QelKvoObject* container, QelKvoStream& stream) {
  QelKvoStreamImpl* const out = stream.GetImpl();
  const QelRootSharedDataKvo* const data = static_cast<QelRootContainerKvo*>(container)->GetSharedData();
  if (!out || !data) return QelKvonull();
  // The record has no links, which is why UnStreamV2R0 ignores its list.
  out->WriteLinkedObjectsCount(container, 0, 0);
  out->WriteLong(data->GetToleranceObject().GetScaleCategory(), "ScaleCategory");
  out->WriteDouble(data->GetUnit(), "Unit");
  out->WriteDouble(data->GetModelSize(), "ModelSize");
  out->WriteDouble(data->GetResolution(QelResolutionLength), "Resolution");
  out->WriteULong(data->GetLastTag(), "LastTag");
  out->WriteULong(data->GetExplicitFactory(), "ExplicitFactory");
  out->WriteULong(data->GetOptions(), "Options");
}

void QelRootContainerKvo::UnStreamV2R0(QelKvoObject* container, QelListPtrQelIKvoObject&,
                                       QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  auto& root = *static_cast<QelRootContainerKvo*>(container);
  QelRootSharedDataKvo* const data = root.GetSharedData();
  if (!in || !data) return QelKvonull();
  std::int32_t category = 0;
  double unit = 0.0, modelSize = 0.0, resolution = 0.0;
  std::uint32_t lastTag = 0, isExplicit = 0, options = 0;
  in->ReadLong(category, "ScaleCategory");
  in->CheckIndex(category, QelScaleNormal, QelScaleSmall, "ScaleCategory");
  const auto readLength = [&](double& length, const char* label) {
    in->ReadDouble(length, label);
    // Written as a negation so that NaN is refused too, along with zero and negative lengths.
    if (!(length > 0.0)) in->ThrowBadValue(label);
  };
  readLength(unit, "Unit");
  readLength(modelSize, "ModelSize");
  readLength(resolution, "Resolution");
  // Equal values are refused as well: a resolution of 1000 with a model size of 1000 doesn't pass.
  if (!(resolution < modelSize)) in->ThrowBadValue("Resolution");
  in->ReadULong(lastTag, "LastTag");
  in->ReadULong(isExplicit, "ExplicitFactory");
  in->ReadULong(options, "Options");

  // From here on the values are applied; a new check belongs above this line.
  root.SetScaleCategory(category);
  root.SetUnit(unit);
  root.SetModelSizeAndResolution(modelSize, 1, resolution);
  data->SetLastTag(lastTag);
  data->SetExplicitFactory(isExplicit);
  data->SetOptions(options);
}

// Has the form of a correction function but leaves the container as it is.
void QelRootContainerKvo::ConvertToV2R1(QelKvoObject*) {}
