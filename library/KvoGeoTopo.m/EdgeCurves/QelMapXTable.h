#pragma once

#include <atomic>
#include <cstddef>
#include <memory>
#include <utility>
#include <vector>

#include "platform/interfaces/QelCurve.h"
#include "platform/objects/QelMapX.h"

class QelEdgeCurveRefKvo;
class QelPCurve;
class QelSurface;

// The curves that run along one edge, and which of their parameters are the same place. One of them is the
// reference curve R(t). Each other curve C has a map-x m: R(t) and C(m(t)) are the same place, up to the
// maximum gap.
//
// Curves are counted from 0, the reference curve; curve i is that of map-x i - 1. The table of a single curve
// has one map-x, a bare one. A curve can be an edge curve with a table of its own: what is in there is on the
// edge too, and is found, walked and reached like the direct curves.
//
// The table owns its map-x, not the curves: its edge curve holds them. That one itself isn't in the table.
class QEL_EXPORT QelMapXTable {
 public:
  // A map-x that stays is shared with the new table while the two are exchanged.
  using Maps = std::vector<std::shared_ptr<QelMapX>>;

  QelMapXTable() = default;
  QelMapXTable(Maps maps, double gap) : _maps(std::move(maps)), _gap(gap) {}
  ~QelMapXTable() { ForgetContents(); }
  QelMapXTable(const QelMapXTable&) = delete;
  QelMapXTable& operator=(const QelMapXTable&) = delete;
  void Swap(QelMapXTable& other);
  // A nested edge curve may have got another table.
  void ForgetContents();

  // --- Direct curves
  const Maps& GetMaps() const { return _maps; }
  int GetNbMapX() const { return static_cast<int>(_maps.size()); }
  int GetNbCurves() const;
  QelCurve* GetRefCurve() const { return _maps.empty() ? nullptr : _maps.front()->GetRefCurve(); }
  // The reference curve of the reference curve, and so on: no edge curve any more.
  QelCurve* GetCurveRep() const;
  // A curve by its number, and its map-x; of the reference curve the first one.
  QelCurve* GetICurve(int i, QelMapX** map = nullptr) const;
  // The map-x of a curve; the first one for the reference curve. Null for another curve.
  QelMapX* GetMapX(const QelCurve* curve) const;
  // One after the other; null gives the first, and ends the walk.
  const QelCurve* Next(const QelCurve* previous) const;

  // --- All curves
  // The same walk through nested edge curves; they themselves are left out.
  const QelCurve* NextThru(const QelCurve* previous) const;
  const QelPCurve* NextOnSupport(const QelCurve* previous, const QelSurface* support) const;
  bool IsContaining(const QelCurve* curve) const { return FindPlace(curve) >= 0; }
  // The number of the direct curve that is, or contains, the given one.
  int GetPlace(const QelCurve* curve) const;
  // The edge curve at such a number. One of another model can be gone: input error QelErrorNoObject.
  const QelEdgeCurveRefKvo& GetNested(int place) const;
  // 1: as the reference curve, -1: against it.
  short GetRelativeOrientation(const QelCurve* curve) const;
  // Input error QelErrorNotOfEdge, that of all functions here that need a curve of the edge.
  [[noreturn]] static void RefuseStranger();

  // --- Parameters from one curve to another
  // How one passes a map-x: as the mode says, or with a tolerance to the nearest point.
  struct Way {
    short mode = 1;
    const double* tolerance = nullptr;
  };
  // False when one of the curves is a stranger.
  bool Carry(const QelCrvParam& param, const QelCurve* from, const QelCurve* to, QelCrvParam& result,
             const Way& way) const;
  // The limits on a curve that correspond to those on the reference curve, in order. Ends can't be mapped one
  // by one: on a closed curve with its seam elsewhere those of a whole turn are one parameter.
  QelCrvLimits MapLimits(const QelCrvLimits& limits, const QelCurve* to) const;
  // A new one, from the first curve to the second.
  std::unique_ptr<QelMapX> CreateMapX(const QelCurve* first, const QelCurve* second) const;

  // --- Distances between any two curves
  static constexpr double kNotMeasured = -1.0;
  // Measures the gap of maps that are, or may become, a table. Tells it to each that nobody shares.
  static double ComputeGap(const Maps& maps);
  double MeasureGap() const { return ComputeGap(Maps(_maps)); }  // tells nobody: the copy shares all
  // How well the curves fitted when they were put together, as it was told or measured.
  double GetKnownGap() const { return _gap; }
  void SetGap(double gap) { _gap = gap; }
  // The same, measured when it isn't known, or is too large to be true in a model of this size.
  double GetGap(double modelSize) const;
  // How far curves are from the reference curve now. Only what is above the gap is measured exactly.
  double GetDistance(double gap) const;
  double GetKnownDistance() const { return _distance; }  // or kNotMeasured
  void SetDistance(double distance) { _distance = distance; }
  void ForgetDistance() { _distance = kNotMeasured; }
  // The gap was just measured.
  void TakeGapAsDistance();

 private:
  // Everything on the edge, also inside nested edge curves.
  struct Contents;

  const Contents& GetContents() const;
  int FindPlace(const QelCurve* curve) const;  // -1 for a stranger
  QelCurve* CurveAt(int place) const { return place == 0 ? GetRefCurve() : MapAt(place).GetCurve(); }
  QelMapX& MapAt(int place) const { return *_maps[static_cast<std::size_t>(place) - 1]; }
  // Moves a parameter into the range of a direct curve's map-x, or to where an edge's only curve ends.
  void Clamp(QelCrvParam& param, const QelCurve* curve) const;

  Maps _maps;
  mutable std::atomic<double> _gap{0.0};
  mutable std::atomic<double> _distance{kNotMeasured};
  mutable std::atomic<const Contents*> _contents{nullptr};  // made when it's first asked for
};
