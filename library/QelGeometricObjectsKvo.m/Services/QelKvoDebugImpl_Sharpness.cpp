// How surfaces meet along edge curves.
#include <initializer_list>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "library/KvoGeoTopo.m/Sharpness/QelSharpnessKvoData.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelServiceTools.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelOrderedSet.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelEdgeCurveIterator.h"
#include "platform/interfaces/QelGeometryCodes.h"

namespace {

// The name of a choice. The names are those of neighbouring numbers, from the first on.
void DumpChoice(QelKvoOutput& output, short value, int first, std::initializer_list<const char*> names) {
  const int place = value - first;
  if (place >= 0 && place < static_cast<int>(names.size())) {
    output << names.begin()[place];
  } else {
    output << value << "* * * ERROR * * *";
  }
}

void DumpCurve(QelKvoOutput& output, const QelPCurve* curve, int number) {
  if (const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(curve)) {
    output << implementation->IsA() << " " << implementation->GetTag();
  } else {
    output << "* * * ERROR pCurve" << number << " is NULL * * *";
  }
}

}  // namespace

void QelKvoDebugImpl::_DumpStaticSharpnessDataGeom(QelGeometry* geometry, const char* prefix,
                                                   QelKvoOutput& output) {
  if (!geometry) return QelKvonull();
  const QelEdgeCurveRefKvo* const edge = QelEdgeCurveRefKvo::Of(QelCast<QelCurve>(geometry));
  if (!edge) {
    output << prefix << "* * * ERROR : the Geometry is NOT a QelEdgeCurve * * *";
    return;
  }
  int number = 0;
  for (const QelSharpnessKvoData& data : edge->GetSharpnessKvoData()) {
    output << prefix << ++number << ") ";
    DumpCurve(output, data.first.Get(), 1);
    output << " / ";
    DumpCurve(output, data.second.Get(), 2);
    output << " : Continuity ";
    DumpChoice(output, data.continuity, QelSharpnessUnknown, {"UNKNOWN", "SHARP", "SMOOTH"});
    output << ", Convexity ";
    DumpChoice(output, data.convexity, QelSharpnessConcave, {"CONCAVE", "UNKNOWN", "CONVEX"});
    output << "\n";
  }
}

void QelKvoDebugImpl::_TransferSharpness(const QelListPtrQelCurve& from, QelEdgeCurve* to) {
  if (!QelFind<QelEdgeCurveRefKvo>(to)) return;
  QelOrderedSet<const QelEdgeCurve*> sources;
  for (const QelCurve* const curve : from) {
    const auto* const edge = QelCast<QelEdgeCurve>(curve);
    if (!edge) {
      QelKvonull();
      continue;
    }
    sources.Insert(edge);
    QelEdgeCurveIterator components(edge, 0);
    while (const QelCurve* const component = components.Next()) {
      if (const auto* const nested = QelCast<QelEdgeCurve>(component)) sources.Insert(nested);
    }
  }
  QelOrderedSet<const QelCurve*> targets;
  QelEdgeCurveIterator leaves(to);
  while (const QelCurve* const leaf = leaves.Next()) targets.Insert(leaf);

  for (const QelEdgeCurve* const source : sources) {
    for (const QelSharpnessKvoData& data : QelEdgeCurveRefKvo::Of(source)->GetSharpnessKvoData()) {
      if (targets.Contains(data.first.Get()) && targets.Contains(data.second.Get()))
        to->SetSharpness(data.first.Get(), data.second.Get(), data.continuity, data.convexity);
    }
  }
}
