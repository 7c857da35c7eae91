#pragma once

#include <memory>

#include "platform/interfaces/QelDraftSurfaceCreationData.h"

class QelCompareContext;
class QelKvoOutput;
class QelMathTransformation;
class QelTransfoManager;
struct QelCompareResult;

// What a draft surface keeps of its creation data: all of them but the surface, which it holds itself. Limits
// are numbers without a parameter reference, so that they outlive every change of the supports' arcs.
// Directions stay as they were given.
using QelDraftData = std::unique_ptr<QelDraftSurfaceCreationData>;

// Null when the data's type isn't that of their class.
QelDraftData QelCopyDraftData(const QelDraftSurfaceCreationData& data);
// Names the objects by their own interfaces. One that is gone is refused.
void QelTakeDraftLinks(QelDraftSurfaceCreationData& data);
// Refuses numbers that aren't finite.
void QelCheckDraftData(const QelDraftSurfaceCreationData& data);
// Limits for the surface to keep, and for callers: with the references that the supports have now. Those on
// curves begin with the lower end.
void QelFreeDraftLimits(QelDraftSurfaceCreationData& data);
void QelBindDraftLimits(QelDraftSurfaceCreationData& data);

// The data of the moved draft. Angles are those between mirrored directions.
void QelMoveDraftData(QelDraftSurfaceCreationData& data, const QelMathTransformation& motion,
                      QelTransfoManager& manager);

// All but the lengths and limits of a draft of one side, which are compared, and shown, as the surface uses
// them.
bool SameData(const QelDraftSurfaceCreationData& first, const QelDraftSurfaceCreationData& second,
              QelCompareContext& context, QelCompareResult& result);
void QelDumpDraftData(QelKvoOutput& output, const QelDraftTwoSidesCreationData& data);

// Calls edit(link, name) for every object that the data can name, in the order of their records; link is a
// reference to the pointer, which can be null.
template <class Edit>
void QelEditDraftLinks(QelDraftSurfaceCreationData& data, Edit edit) {
  if (auto* const simple = dynamic_cast<QelSimpleDraftSurfaceCreationData*>(&data)) {
    edit(simple->NeutralCurve, "NeutralCurve");
    edit(simple->Profile, "Profile");
    edit(simple->EdgeCurve, "EdgeCurve");
    edit(simple->AngleLaw, "AngleLaw");
    edit(simple->MappingLaw, "MappingLaw");
    return;
  }
  if (auto* const surfaces = dynamic_cast<QelDraftBothSidesSurfaceCreationData*>(&data)) {
    edit(surfaces->Support1, "Support 1 du DraftBothSides");
    edit(surfaces->Support2, "Support 2 du DraftBothSides");
    edit(surfaces->Parting, "Parting");
  }
  if (auto* const curves = dynamic_cast<QelDraftBothSidesNeutralNeutralSurfaceCreationData*>(&data)) {
    edit(curves->Support1, "Support 1 of DraftBothSidesNeutralNeutral");
    edit(curves->Support2, "Support 2 of DraftBothSidesNeutralNeutral");
    edit(curves->Parting, "Parting");
  }
  if (auto* const sides = dynamic_cast<QelDraftTwoSidesCreationData*>(&data)) {
    edit(sides->Contact1, "Contact 1");
    edit(sides->Contact2, "Contact 2");
    edit(sides->ContactParting, "Contact Parting");
  }
}
// The same for those who only read.
template <class Visit>
void QelVisitDraftLinks(const QelDraftSurfaceCreationData& data, Visit visit) {
  QelEditDraftLinks(const_cast<QelDraftSurfaceCreationData&>(data),
                    [&](auto* link, const char* name) { visit(link, name); });
}
