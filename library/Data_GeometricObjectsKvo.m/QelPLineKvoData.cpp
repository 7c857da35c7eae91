#include <cmath>

#include "library/CurveKvo.m/PLine/QelPLineKvo.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelSurParamReference.h"
#include "platform/stream/QelKvoStream.h"
#include "platform/stream/QelKvoStreamKvoImpl.h"

namespace {

constexpr int kWithoutUnit = 1120, kWithKind = 1668;  // stream versions
constexpr unsigned kCompactsLimits = 0x400000;        // option of a stream
constexpr int kGlobalValues = -19990323;              // stands in the place of an arc number
constexpr int kPlane = 200, kCylinder = 201;          // persistent types

// What the kind of a compact record also tells, so that the values need not be stored. On a line of constant
// u or v the first three compare with the support's range.
enum Flag : unsigned {
  kStart = 0x04,        // the start; on another line both limits, which are infinite
  kEnd = 0x08,          // the end; on another line the end is minus the start
  kOrigin = 0x10,       // the constant value; on another line the origin (-infinite, 0)
  kOriginAbove = 0x20,  // (0, infinite)
  kDown = 0x40,         // direction (0, -1)
  kLeft = 0x80,         // direction (-1, 0)
};

bool AreIdentical(double a, double b) { return a == b && std::signbit(a) == std::signbit(b); }

enum class Layout { WithKind, Compact, Legacy };

Layout FindLayout(const QelKvoStreamImpl& stream) {
  if (stream.GetVersion() >= kWithKind)
    return stream.GetOptions() & kCompactsLimits ? Layout::Compact : Layout::WithKind;
  return stream.GetVersion() >= kWithoutUnit && stream.IsCSVActivated(4) ? Layout::WithKind : Layout::Legacy;
}

bool HasUnit(const QelKvoStreamImpl& stream) {
  return stream.GetVersion() < kWithoutUnit || !stream.IsCSVActivated(3);
}

}  // namespace

// The numbers of a line, with the range of its support where the record leaves out what is equal to it.
struct QelPLineKvo::Record {
  QelMathVector2D origin, direction;
  double start = 0, end = 0;
  double low[2] = {}, high[2] = {};
  double infinite;

  Record(const QelSurface* support, double infiniteLength) : infinite(infiniteLength) {
    const auto* const surface = static_cast<const QelSurfaceKvo*>(GetImplKvo(support));
    if (!surface || (surface->GetType() != kPlane && surface->GetType() != kCylinder)) return;
    surface->GetStartGlobalParam(low[0], low[1]);
    surface->GetEndGlobalParam(high[0], high[1]);
  }

  void SetKind(QelIsoParameter kind) {
    direction = kind == QelIsoParameterU ? QelMathVector2D(0, 1) : QelMathVector2D(1, 0);
  }

  void WriteCompact(QelKvoStreamImpl& out, QelIsoParameter kind) const {
    unsigned flags = kind;
    const auto writeUnless = [&](bool isKnown, double value, const char* label) {
      if (!isKnown) out.WriteDouble(value, label);
    };
    if (kind != QelIsoParameterNone) {
      const int constant = kind - 1, running = 1 - constant;
      if (AreIdentical(start, low[running])) flags |= kStart;
      if (AreIdentical(end, high[running])) flags |= kEnd;
      if (AreIdentical(origin[constant], low[constant])) flags |= kOrigin;
      out.WriteUChar(static_cast<unsigned char>(flags), "InfoIso");
      writeUnless(flags & kOrigin, origin[constant], constant == 0 ? "OrigU" : "OrigV");
      writeUnless(flags & kStart, start, "Start");
      writeUnless(flags & kEnd, end, "End");
      return;
    }
    if (start == -infinite && end == infinite) {
      flags |= kStart;
    } else if (start == -end) {
      flags |= kEnd;
    }
    if (origin[0] == -infinite && AreIdentical(origin[1], 0.0)) flags |= kOrigin;
    if (AreIdentical(origin[0], 0.0) && origin[1] == infinite) flags |= kOriginAbove;
    if (AreIdentical(direction[0], 0.0) && direction[1] == -1) flags |= kDown;
    if (direction[0] == -1 && AreIdentical(direction[1], 0.0)) flags |= kLeft;
    out.WriteUChar(static_cast<unsigned char>(flags), "InfoIso");
    writeUnless(flags & kStart, start, "Start");
    writeUnless(flags & (kStart | kEnd), end, "End");
    writeUnless(flags & (kOrigin | kOriginAbove), origin[0], "OrigU");
    writeUnless(flags & (kOrigin | kOriginAbove), origin[1], "OrigV");
    writeUnless(flags & (kDown | kLeft), direction[0], "DirU");
    writeUnless(flags & (kDown | kLeft), direction[1], "DirV");
  }

  void ReadCompact(QelKvoStreamImpl& in) {
    unsigned char flags = 0;
    in.ReadUChar(flags, "InfoIso");
    const int kind = flags & 0x03;
    in.CheckIndex(kind, 0, 2, "InfoIso");
    const auto read = [&](bool isKnown, double known, double& value, const char* label) {
      value = known;
      if (!isKnown) in.ReadDouble(value, label);
    };
    if (kind != QelIsoParameterNone) {
      const int constant = kind - 1, running = 1 - constant;
      SetKind(static_cast<QelIsoParameter>(kind));
      read(flags & kOrigin, low[constant], origin[constant], constant == 0 ? "OrigU" : "OrigV");
      read(flags & kStart, low[running], start, "Start");
      read(flags & kEnd, high[running], end, "End");
      return;
    }
    read(flags & kStart, -infinite, start, "Start");
    read(flags & (kStart | kEnd), flags & kStart ? infinite : -start, end, "End");
    const bool hasOrigin = flags & (kOrigin | kOriginAbove), hasDirection = flags & (kDown | kLeft);
    read(hasOrigin, flags & kOrigin ? -infinite : 0.0, origin[0], "OrigU");
    read(hasOrigin, flags & kOrigin ? 0.0 : infinite, origin[1], "OrigV");
    read(hasDirection, flags & kDown ? 0.0 : -1.0, direction[0], "DirU");
    read(hasDirection, flags & kDown ? -1.0 : 0.0, direction[1], "DirV");
  }

  void WriteWithKind(QelKvoStreamImpl& out, QelIsoParameter kind) const {
    out.WriteShort(static_cast<std::int16_t>(kind), "InfoIso");
    if (kind != QelIsoParameterV) out.WriteDouble(origin[0], "OrigU");
    if (kind != QelIsoParameterU) out.WriteDouble(origin[1], "OrigV");
    if (kind == QelIsoParameterNone) {
      out.WriteDouble(direction[0], "DirU");
      out.WriteDouble(direction[1], "DirV");
    }
    out.WriteDouble(start, "Start");
    out.WriteDouble(end, "End");
  }

  void ReadWithKind(QelKvoStreamImpl& in) {
    std::int16_t kind = 0;
    in.ReadShort(kind, "InfoIso");
    in.CheckIndex(kind, 0, 2, "InfoIso");
    SetKind(static_cast<QelIsoParameter>(kind));
    if (kind != QelIsoParameterV) in.ReadDouble(origin[0], "OrigU");
    if (kind != QelIsoParameterU) in.ReadDouble(origin[1], "OrigV");
    if (kind == QelIsoParameterNone) {
      in.ReadDouble(direction[0], "DirU");
      in.ReadDouble(direction[1], "DirV");
    }
    in.ReadDouble(start, "Start");
    in.ReadDouble(end, "End");
  }

  void WriteLegacy(QelKvoStreamImpl& out) const {
    out.WriteDouble(origin[0], "OrigU");
    out.WriteDouble(origin[1], "OrigV");
    if (HasUnit(out)) {
      out.WriteLong(kGlobalValues, "QelPlineKvoFyl2");
      out.WriteLong(kGlobalValues, "QelPlineKvoFyl2");
    }
    out.WriteDouble(direction[0], "DirU");
    out.WriteDouble(direction[1], "DirV");
    out.WriteDouble(start, "Start");
    out.WriteDouble(end, "End");
    if (HasUnit(out)) out.WriteDouble(1.0, "Unit");
  }

  // The origin can be told in local values of an arc of the support, each coordinate by itself.
  void ReadLegacy(QelKvoStreamImpl& in, const QelSurfaceKvo& surface) {
    in.ReadDouble(origin[0], "OrigU");
    in.ReadDouble(origin[1], "OrigV");
    if (HasUnit(in)) {
      int arcs[2], offsets[2], counts[2];
      in.ReadLong(arcs[0], "QelPlineKvoFyl2");
      in.ReadLong(arcs[1], "QelPlineKvoFyl2");
      surface.GetArcIndexing(offsets[0], counts[0], offsets[1], counts[1]);
      for (const int k : {0, 1}) {
        if (arcs[k] == kGlobalValues) continue;
        in.CheckIndex(arcs[k], 1 - offsets[k], counts[k] - offsets[k], "QelPlineKvoFyl2");
        const QelParamData place{origin[k], arcs[k]};
        const QelSurParamReference& reference = *surface.GetParamReference();
        origin[k] = k == 0 ? reference.ComputeGlobalParamU(place) : reference.ComputeGlobalParamV(place);
      }
    }
    in.ReadDouble(direction[0], "DirU");
    in.ReadDouble(direction[1], "DirV");
    in.ReadDouble(start, "Start");
    in.ReadDouble(end, "End");
    double unit;
    if (HasUnit(in)) in.ReadDouble(unit, "Unit");
  }
};

void QelPLineKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  WriteSupport(*out);
  Record record(GetSupport(), GetInfinite());
  record.origin = _origin;
  record.direction = _direction;
  record.start = _start;
  record.end = _end;
  switch (FindLayout(*out)) {
    case Layout::Compact:
      return record.WriteCompact(*out, GetStoredKind());
    case Layout::WithKind:
      return record.WriteWithKind(*out, GetStoredKind());
    case Layout::Legacy:
      return record.WriteLegacy(*out);
  }
}

void QelPLineKvo::UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  ReadSupport(links);
  in->SkipRemainingLinkedObjectsToRead();
  Record record(GetSupport(), GetInfinite());
  switch (FindLayout(*in)) {
    case Layout::Compact:
      record.ReadCompact(*in);
      break;
    case Layout::WithKind:
      record.ReadWithKind(*in);
      break;
    case Layout::Legacy:
      record.ReadLegacy(*in, Surface());
  }
  if (record.direction.SquareNorm() == 0) in->ThrowBadValue("DirU");
  SetEquation(record.origin, record.direction);
  _start = record.start;
  _end = record.end;
  SaveLimitData(*in);
}

void QelPLineKvo::SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream,
                                                             QelListPtrQelIKvoObject& links,
                                                             LimitCompactInfo& limits) {
  if (!stream || links.Size() == 0) return QelKvonull();
  const QelIKvoObject* const support = links[1];
  if (!QelKvoValidObject(support, QelSurface::TypeCode)) return QelKvonull();
  Record record(static_cast<const QelSurface*>(support), GetInfinite());
  stream->GetOptions() & kCompactsLimits ? record.ReadCompact(*stream) : record.ReadWithKind(*stream);
  limits = {{record.start, record.end}, {1, 1}};
}
