#include "library/CurveKvo.m/PConics/QelPCircleKvo.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/stream/LimitCompactInfo.h"
#include "platform/stream/QelKvoStream.h"

namespace {

constexpr unsigned kIsCompact = 0x2000;  // option of a stream

// A plane has one patch, which a compact record needn't tell.
bool HasPatches(const QelKvoStreamImpl& stream, const QelIKvoObject* support) {
  return !(stream.GetOptions() & kIsCompact) || !support->IsATypeOf(QelPlane::TypeCode);
}

}  // namespace

// The numbers of a circle, as they stand one after another.
struct QelPCircleKvo::Record {
  double radius = 0, start = 0, end = 0, unit = 1;

  void Read(QelKvoStreamImpl& in) {
    in.ReadDouble(radius, "Radius");
    in.ReadDouble(start, "Start");
    in.ReadDouble(end, "End");
    unsigned char isOne = 0;
    if (in.GetOptions() & kIsCompact) in.ReadUChar(isOne, "InfoUnit");
    unit = 1;
    if (isOne == 0) in.ReadDouble(unit, "Unit");
  }
  void Write(QelKvoStreamImpl& out) const {
    out.WriteDouble(radius, "Radius");
    out.WriteDouble(start, "Start");
    out.WriteDouble(end, "End");
    const bool isCompact = out.GetOptions() & kIsCompact;
    if (isCompact) out.WriteUChar(unit == 1, "InfoUnit");
    if (!isCompact || unit != 1) out.WriteDouble(unit, "Unit");
  }
};

void QelPCircleKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  WriteSupport(*out);
  WriteCenter(*out, HasPatches(*out, GetSupport()));
  Record{GetRadius(), _start, _end, GetTurn().GetUnit()}.Write(*out);
  WriteTurn(*out);
}

void QelPCircleKvo::UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  ReadSupport(links);
  in->SkipRemainingLinkedObjectsToRead();
  const QelMathVector2D center = ReadCenter(*in, Surface(), HasPatches(*in, GetSupport()));
  Record record;
  record.Read(*in);
  FinishReading(*in, {center, record.radius, record.radius, 0}, record.start, record.end, record.unit);
}

void QelPCircleKvo::SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream,
                                                               QelListPtrQelIKvoObject& links,
                                                               LimitCompactInfo& limits) {
  if (!stream || links.Size() == 0) return QelKvonull();
  QelIKvoObject* const support = links[1];
  if (!QelKvoValidObject(support, QelSurface::TypeCode)) return QelKvonull();
  ReadCenter(*stream, QelImplOf<const QelSurfaceKvo>(*support), HasPatches(*stream, support));
  Record record;
  record.Read(*stream);
  limits = {{record.start, record.end}, {1, 1}};
}
