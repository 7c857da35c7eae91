/*
 * Exchanges a line in the parameter plane in one of three layouts, which the version and the
 * settings of the stream decide. Exchange fills a Record from the line when writing, sends it
 * through the layout and, when reading, sets the equation and the limits from it. The compact
 * layout leaves out values that equal the range of the support or follow from flags, so Record
 * must know the support before anything is exchanged. The incremental reader uses Record to fetch
 * the limits without touching the line.
 */
#include <cmath>

#include "library/CurveKvo.m/PLine/QelPLineKvo.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelSurParamReference.h"
#include "platform/stream/QelKvoStreamKvoImpl.h"

namespace {

constexpr int kWithoutUnit = 1120, kWithKind = 1668;  // stream versions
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

// A plain == takes 0.0 and -0.0 for equal, and leaving out a -0.0 would lose its sign on reading.
// A NaN equals nothing and is therefore stored.
bool AreIdentical(double a, double b) { return a == b && std::signbit(a) == std::signbit(b); }

enum class Layout { WithKind, Compact, Legacy };

// From 1668 on, the option tells the two layouts with a kind apart. From 1120 to 1667 a switch
// decides whether there is a kind; below 1120 the layout is Legacy.
Layout FindLayout(const QelKvoStreamImpl& stream) {
  if (stream.GetVersion() >= kWithKind)
    return stream.GetOptions() & QelOptionKnownLimits ? Layout::Compact : Layout::WithKind;
  const bool hasKind = stream.GetVersion() >= kWithoutUnit && stream.IsCSVActivated(QelKindPLineWithKind);
  return hasKind ? Layout::WithKind : Layout::Legacy;
}

bool HasUnit(const QelKvoStreamImpl& stream) {
  return stream.GetVersion() < kWithoutUnit || !stream.IsCSVActivated(QelKindPLineWithoutUnit);
}

}  // namespace

// The numbers of a line, with the range of its support where the record leaves out what is equal to it.
struct QelPLineKvo::Record {
  QelIsoParameter kind = QelIsoParameterNone;
  QelMathVector2D origin, direction;
  double start = 0, end = 0;
  double low[2] = {}, high[2] = {};
  double infinite;

  // Supports other than planes and cylinders leave both ranges at 0. Writer and reader arrive at
  // the same ranges, as both start from the support.
  Record(const QelSurface* support, double infiniteLength) : infinite(infiniteLength) {
    const auto* const surface = static_cast<const QelSurfaceKvo*>(GetImplKvo(support));
    if (!surface || (surface->GetType() != kPlane && surface->GetType() != kCylinder)) return;
    surface->GetStartGlobalParam(low[0], low[1]);
    surface->GetEndGlobalParam(high[0], high[1]);
  }

  // A line of constant u or v has its direction from its kind.
  void SetKind(QelKvoStreamImpl& record, int stored) {
    if (record.IsWriting()) return;
    // The two low bits of a compact record can also hold 3, which is refused here.
    record.CheckIndex(stored, 0, 2, "InfoIso");
    kind = static_cast<QelIsoParameter>(stored);
    // A line of constant u runs along v, hence (0, 1). For a line of no kind the value is a filler
    // that the exchanged direction replaces.
    direction = kind == QelIsoParameterU ? QelMathVector2D(0, 1) : QelMathVector2D(1, 0);
  }

  unsigned FindFlags() const {
    unsigned flags = kind;
    if (kind != QelIsoParameterNone) {
      // With 1 for constant u and 2 for constant v, constant is the index of the fixed coordinate
      // and running that of the other. For u = 2 from v = -5 to 3 on a plane from (-3, -5) to (4,
      // 5), the start matches and the flags are 0x01 | 0x04 = 0x05; the origin 2 and the end 3 are
      // stored.
      const int constant = kind - 1, running = 1 - constant;
      if (AreIdentical(start, low[running])) flags |= kStart;
      if (AreIdentical(end, high[running])) flags |= kEnd;
      if (AreIdentical(origin[constant], low[constant])) flags |= kOrigin;
      return flags;
    }
    // The infinite line comes first, as it would pass the second test, too. From -4 to 4 the flag
    // is kEnd, and of the limits -4 alone is stored.
    if (start == -infinite && end == infinite) {
      flags |= kStart;
    } else if (start == -end) {
      flags |= kEnd;
    }
    if (origin[0] == -infinite && AreIdentical(origin[1], 0.0)) flags |= kOrigin;
    if (AreIdentical(origin[0], 0.0) && origin[1] == infinite) flags |= kOriginAbove;
    if (AreIdentical(direction[0], 0.0) && direction[1] == -1) flags |= kDown;
    if (direction[0] == -1 && AreIdentical(direction[1], 0.0)) flags |= kLeft;
    return flags;
  }

  void ExchangeCompact(QelKvoStreamImpl& record) {
    unsigned flags = record.IsWriting() ? FindFlags() : 0;
    record.FieldAs<unsigned char>(flags, "InfoIso");
    SetKind(record, flags & 0x03);
    if (kind != QelIsoParameterNone) {
      const int constant = kind - 1, running = 1 - constant;
      record.FieldUnless(flags & kOrigin, low[constant], origin[constant], constant == 0 ? "OrigU" : "OrigV");
      record.FieldUnless(flags & kStart, low[running], start, "Start");
      record.FieldUnless(flags & kEnd, high[running], end, "End");
      return;
    }
    record.FieldUnless(flags & kStart, -infinite, start, "Start");
    // Needs the start from the line above: with kEnd alone the end is its negative, so the two
    // can't change places.
    record.FieldUnless(flags & (kStart | kEnd), flags & kStart ? infinite : -start, end, "End");
    const bool hasOrigin = flags & (kOrigin | kOriginAbove), hasDirection = flags & (kDown | kLeft);
    record.FieldUnless(hasOrigin, flags & kOrigin ? -infinite : 0.0, origin[0], "OrigU");
    record.FieldUnless(hasOrigin, flags & kOrigin ? 0.0 : infinite, origin[1], "OrigV");
    record.FieldUnless(hasDirection, flags & kDown ? 0.0 : -1.0, direction[0], "DirU");
    record.FieldUnless(hasDirection, flags & kDown ? -1.0 : 0.0, direction[1], "DirV");
  }

  void ExchangeWithKind(QelKvoStreamImpl& record) {
    int stored = kind;
    record.FieldAs<std::int16_t>(stored, "InfoIso");
    SetKind(record, stored);
    // A line of constant u stores OrigU and no OrigV, one of constant v the reverse.
    if (kind != QelIsoParameterV) record.Field(origin[0], "OrigU");
    if (kind != QelIsoParameterU) record.Field(origin[1], "OrigV");
    if (kind == QelIsoParameterNone) {
      record.Field(direction[0], "DirU");
      record.Field(direction[1], "DirV");
    }
    record.Field(start, "Start");
    record.Field(end, "End");
  }

  // Read, the origin can be told in local values of an arc of the support, each coordinate by itself.
  void ExchangeLegacy(QelKvoStreamImpl& record, const QelSurfaceKvo& surface) {
    int arcs[] = {kGlobalValues, kGlobalValues}, offsets[2], counts[2];
    record.Field(origin[0], "OrigU");
    record.Field(origin[1], "OrigV");
    if (HasUnit(record)) record.Fields(arcs, 2, "QelPlineKvoFyl2");
    for (const int k : {0, 1}) {
      // Writing leaves this value in place, so the conversion happens on reading alone.
      if (arcs[k] == kGlobalValues) continue;
      surface.GetArcIndexing(offsets[0], counts[0], offsets[1], counts[1]);
      record.CheckIndex(arcs[k], 1 - offsets[k], counts[k] - offsets[k], "QelPlineKvoFyl2");
      const QelParamData place{origin[k], arcs[k]};
      const QelSurParamReference& reference = *surface.GetParamReference();
      origin[k] = k == 0 ? reference.ComputeGlobalParamU(place) : reference.ComputeGlobalParamV(place);
    }
    record.Field(direction[0], "DirU");
    record.Field(direction[1], "DirV");
    record.Field(start, "Start");
    record.Field(end, "End");
    // The unit is written as 1; what is read keeps the stream in step and is dropped.
    double unit = 1;
    if (HasUnit(record)) record.Field(unit, "Unit");
  }
};

void QelPLineKvo::Exchange(QelKvoStreamImpl& record) {
  ExchangeSupport(record);
  Record line(GetSupport(), GetInfinite());
  if (record.IsWriting()) {
    line.kind = GetStoredKind();
    line.origin = _origin;
    line.direction = _direction;
    line.start = _start;
    line.end = _end;
  }
  switch (FindLayout(record)) {
    case Layout::Compact:
      line.ExchangeCompact(record);
      break;
    case Layout::WithKind:
      line.ExchangeWithKind(record);
      break;
    case Layout::Legacy:
      line.ExchangeLegacy(record, Surface());
  }
  if (record.IsWriting()) return;

  if (!IsSoundSpeed(line.direction.Norm())) RefuseRecord("DirU");
  SetEquation(line.origin, line.direction);
  _start = line.start;
  _end = line.end;
  SaveLimitData(record);
}

void QelPLineKvo::SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream,
                                                             QelListPtrQelIKvoObject& links,
                                                             LimitCompactInfo& limits) {
  if (!stream || links.Size() == 0) return QelKvonull();
  const QelIKvoObject* const support = links[1];
  if (!QelKvoValidObject(support, QelSurface::TypeCode)) return QelKvonull();
  // A compact record can leave out limits that equal the support's range, so the support is needed
  // even for the limits alone.
  Record record(static_cast<const QelSurface*>(support), GetInfinite());
  stream->GetOptions() & QelOptionKnownLimits ? record.ExchangeCompact(*stream)
                                              : record.ExchangeWithKind(*stream);
  limits = {{record.start, record.end}, {1, 1}};
}
