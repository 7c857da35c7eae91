#pragma once

#include <memory>
#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/framework/QelKvoVirtual.h"
#include "platform/mathematics/QelMathInterval.h"

class QelCloneManager;
class QelCrvLimits;
class QelCrvParam;
class QelCurve;
class QelCurveSource;
class QelEdgeCurve;
class QelKvoOutput;
class QelKvoStream;
class QelMathFunctionX;
class QelMathTransformation1D;

enum QelMapXType : short {
  QelBareMapXType = 0,      // the reference curve alone; adjusted maps answer it too
  QelTrivialMapXType = 1,   // equal parameters over one range
  QelIdentityMapXType = 2,  // equal parameters, with a range for each curve
  QelLinearMapXType = 3,
  QelMathFunctionMapXType = 4,
  QelSetOfPointsMapXType = 5,    // linear between couples of parameters
  QelProjectCrvSurMapXType = 6,  // the same, from projecting a curve on a surface
  QelProjectInDirectionCrvSurMapXType = 7
};

// A map of parameters that ties a curve to a reference curve: it tells which parameters of the two stand for
// the same place. An edge curve owns a table of them.
//
// This class alone is the bare map: a reference curve without a second one, over the whole reference curve.
// The others keep a range of global values for each curve, and the gap, the largest distance between the two
// curves at corresponding parameters. A curve given as an argument names a side; one that is neither side is
// input error QelErrorNotOfEdge, except that the linked edge curve counts as the reference curve.
class QEL_EXPORT QelMapX : public QelKvoVirtual {
 public:
  explicit QelMapX(const QelCurve* reference);

  virtual short GetType() const { return QelBareMapXType; }  // a QelMapXType
  // Also of the types that the map's own extends; bare is only a bare map.
  virtual bool IsATypeOf(short type) const { return type == QelBareMapXType; }
  virtual bool IsAdjustedMapXType() const { return false; }
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }

  QelCurve* GetRefCurve() const { return _refCurve; }
  QelCurve* GetCurve() const { return _curve; }  // null when bare
  // Renames the two curves and changes nothing else.
  virtual void SetCurves(const QelCurve* reference, const QelCurve* curve);
  void SetEdgeCurve(const QelEdgeCurve* edgeCurve) { _edgeCurve = edgeCurve; }
  const QelEdgeCurve* GetEdgeCurve() const { return _edgeCurve; }
  virtual short GetOrientation() const { return 1; }  // -1 when the curves run against each other

  QelCrvLimits GetLimits(const QelCurve* side) const;
  virtual void GetLimits(const QelCurve* side, QelCrvLimits& limits) const;
  void GetLimits(const QelCurve* side, QelCrvParam& low, QelCrvParam& high) const;
  virtual void SetLimits(const QelCurve* side, const QelCrvLimits& limits);  // keeps the mapping
  // Where the mapping was defined; outside it goes on.
  virtual void GetMappingLimits(const QelCurve* side, double& start, double& end) const;

  // The parameter of the other curve; `result` may be `param`. It isn't clamped to the limits, but with mode
  // 1 moved into them by whole turns when that curve goes round.
  void GetEquivalentParam(const QelCurve* from, const QelCrvParam& param, QelCrvParam& result,
                          short mode = 1) const;
  // The same, moved to the nearest point of the other curve when the two are farther apart than the
  // tolerance.
  void GetApproximateEquivalentParam(const QelCurve* from, const QelCrvParam& param, const double& tolerance,
                                     QelCrvParam& result) const;

  // The range of global values of the other curve, as limits of it: on the curve, or on the reference curve.
  // On an open curve of several arcs whose ends meet they can't run over these; then they are its whole
  // range.
  QelMathInterval GetImage(bool toCurve, const QelMathInterval& range) const;

  virtual double GetMaxGap() const { return _maxGap; }
  // Where twice the largest distance of some places is less than what is enough, that is the answer.
  double MeasureMaxGap(double enough = 0) const;
  double ComputeMaxGap();
  void ForceMaxGap(double gap);

  virtual QelMapX* Duplicate() const;                      // on the same curves
  virtual QelMapX* Clone(QelCloneManager& manager) const;  // on the images of the curves; null without them
  virtual void Invert();                                   // exchanges the two sides
  // From this map's reference curve through its curve, when that is the other's reference curve, or from this
  // map's curve through the common reference curve, to the other's curve. Null when no curve is common, or
  // the ranges on it don't meet.
  QelMapX* CreateComposition(const QelMapX* other) const;
  // From reference to curve with way 1, else the inverse. The function goes on outside the domain; the other
  // two arguments change nothing.
  virtual QelMathFunctionX* CreateFunctionX(short way, unsigned char flag, const double* domain) const;
  // The simplest map that does the same: this one, or a new one; then the caller deletes both.
  virtual QelMapX* Simplify() { return this; }
  // Cuts both ranges so that they correspond; that of a curve that goes round moves by whole turns first.
  void AdjustLimits();
  // Replaces one side, the curve when it is `old`, else the reference curve, and follows the change of its
  // parameters (null: none). Answers this map, or a new one; then the caller deletes both.
  QelMapX* SetCurve(const QelCurve* old, const QelCurve* image, const QelMathTransformation1D* change);
  // Cuts both ranges to limits on the reference curve. Answers 0; -1, with nothing changed, when they miss
  // the range. With check 1 it cuts nothing and tells whether the new ends of the two curves lie close enough
  // together.
  virtual int Unextrapolate(const QelCrvLimits& onReference, double squaredGap, short check);

  virtual int IsStreamable(int version, unsigned char& exact) const;
  static void Stream(QelKvoStream& stream, const QelMapX* map, const char* label);
  static void UnStream(const QelCurve* reference, const QelCurve* curve, QelKvoStream& stream, QelMapX*& map,
                       const char* label);
  virtual void Dump(QelKvoOutput& output) const;

 protected:
  QelMapX(const QelCurve* reference, const QelMathInterval& refRange, const QelCurve* curve,
          const QelMathInterval& curveRange, double gap);
  QelMapX(const QelMapX&) = default;
  QelMapX& operator=(const QelMapX&) = delete;

  bool IsReferenceSide(const QelCurve* curve) const;
  bool IsBare() const { return !_curve; }
  // Not between equal parameters.
  bool CanChangeMapping() const { return !IsATypeOf(QelTrivialMapXType) || GetType() > QelIdentityMapXType; }
  // A change of parameters by this factor and offset isn't finite, or there is no way back.
  [[noreturn]] static void RefuseChange(double factor, double offset);
  // The simplest map that does the same as one that was just made, linked to this one's edge curve.
  QelMapX* Simplest(std::unique_ptr<QelMapX> made) const;

  // The range between two values; a NaN stays one.
  static QelMathInterval InOrder(double a, double b) {
    return a > b ? QelMathInterval(b, a) : QelMathInterval(a, b);
  }
  static QelMathInterval GetValues(const QelCrvLimits& limits);  // in order

  // The mapping and the ranges, in global values.
  virtual double MapToCurve(double reference) const { return reference; }
  virtual double MapToReference(double curve) const { return curve; }
  QelMathInterval GetRange(bool onReference) const {
    return IsBare() ? GetWholeRange() : onReference ? _refRange : _curveRange;
  }
  virtual void SetRange(bool onReference, const QelMathInterval& range);
  QelMathInterval MapRange(bool toCurve, const QelMathInterval& range) const;
  // True, with curve = scale * reference + shift, when the mapping is linear.
  virtual bool GetAffineMap(double& scale, double& shift) const;
  // Adds the couples (reference, curve) between which the mapping is linear.
  virtual void AddCouples(std::vector<double>& couples) const;
  // A parameter t of one side becomes factor * t + offset.
  virtual void ChangeParameter(bool onReference, double factor, double offset);

 private:
  QelMathInterval GetWholeRange() const;  // of the reference curve
  // For a value that was mapped out of the other curve's range: the same place, a number of turns away on
  // either curve, if that lies within.
  double MapByTurns(bool toCurve, double value, double mapped) const;
  double GetSquareGapAt(double reference) const;
  // The places on the reference curve between which both curves and the mapping are smooth, from end to end.
  std::vector<double> FindBorders(const QelCurveSource& source, const QelCurveSource& target) const;
  QelMapX* Compose(bool isInverse, const QelMapX& other) const;

  QelCurve* _refCurve;
  QelCurve* _curve = nullptr;
  QelMathInterval _refRange, _curveRange;  // unless bare
  const QelEdgeCurve* _edgeCurve = nullptr;
  double _maxGap = 0.0;
};
