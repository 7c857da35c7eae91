#pragma once

#include <memory>

#include "platform/framework/QelError.h"
#include "platform/mathematics/QelResolutionType.h"
#include "platform/objects/QelKvoObject.h"
#include "platform/objects/QelKvoValidObject.h"

class QelCompareContext;
class QelCurveSource;
class QelMathAdvancedBox;
class QelMathBox;
class QelMathGridOfPoints;
class QelMathGridOfVectors;
class QelMathPoint;
class QelMathSetOfPoints;
class QelMathSetOfVectors;
class QelMathTransformation;
class QelSurfaceSource;
enum QelMathAdvancedBoxTypeEnum : int;

struct QelCompareResult;

// What a check does with a value that it refuses.
enum QelCheckFlag : short {
  QelReturnError = 0,  // the object is half made: the caller destroys it, then throws
  QelThrowError = 1    // before anything has changed; of lengths only those that aren't finite
};

// Base of the implementation of curves, surfaces and points. Laws derive from QelKvoObject.
//
// An object can outlive what it stands on, when that was in another factory. An answer that can say "nothing"
// then says so, with a null report: an empty box, no limits, null, false. Where a point or a derivative would
// have to be invented, the query throws. Edge curves, and surfaces that are evaluated through another one,
// can throw in place of the other answers too.
class QEL_EXPORT QelGeometryKvo : public QelKvoObject {
 public:
  using QelKvoObject::QelKvoObject;

  static const char* ClassName() { return "QelGeometryKvo"; }
  static const QelMetaClass& MetaObject();
  const QelMetaClass& GetMetaObject() const override;

  // A command, not a question: only the current limits changed. Tells those who subscribed with kind 1. The
  // mode is accepted, without effect.
  virtual void IsTrimmed(unsigned char mode);
  // How often that happened to any geometry. For those who must know of the limits of all that an object
  // stands on, although the object itself isn't told.
  static unsigned long long GetTrimCount();

  // The factory that makes what this object needs beside it; null when the object is in none.
  virtual QelGeoFactory* GetFactory() const;
  // Values of the container; of the default tolerance when the object is in none.
  double GetResolution(QelResolutionType type) const;
  double GetInfinite() const;
  double GetModelSize() const;

  // Moves the object in place, with what it alone depends on.
  virtual void ApplyTransformation(const QelMathTransformation& transformation);

  virtual void GetBoundingBox(QelMathBox& box) const = 0;
  virtual int GetAdvancedBoundingBox(QelMathAdvancedBox& box) const;  // 0 done, -1 refused
  virtual bool IsAdvancedBoundingBoxTypeAvailable(QelMathAdvancedBoxTypeEnum type) const;

  virtual void CompareGeometry(const QelGeometryKvo* other, QelCompareContext& context,
                               QelCompareResult& result) const = 0;

  // The object as a curve or a surface that lower layers can evaluate; null when it is none.
  virtual QelCurveSource* AsCurve();
  virtual QelSurfaceSource* AsSurface();

  // Checks. Null when all is well, else the error; the flag is a QelCheckFlag.
  std::unique_ptr<QelError> CheckPoint(const QelMathPoint& point, short flag) const;
  std::unique_ptr<QelError> CheckCurveLength(double length, short flag) const;
  // Every inner knot leaves the given order of continuity.
  virtual std::unique_ptr<QelError> CheckContinuity(const QelKnotVector& knots, int order, short flag) const;
  [[noreturn]] void ThrowErrorOnArcNumber(int low, int high, int arc, const char* name = "Arc Number") const;

  // The number of points to evaluate: the size of the first set that the mask of QelMathEvalOption asks for.
  // 0, with a report, when a set that is asked for is missing or smaller.
  int CheckEvalPointsCount(int mask, QelMathSetOfPoints*& points, QelMathSetOfVectors*& first,
                           QelMathSetOfVectors*& second) const;
  // The same for grids; the first derivatives take 2 vectors a point, the second ones 3.
  void CheckEvalPointsCount(int mask, QelMathGridOfPoints* points, QelMathGridOfVectors* first,
                            QelMathGridOfVectors* second, int& nU, int& nV) const;

  // Takes over a link of the record that is being read: stores the object's own interface and subscribes to
  // it. Throws when it isn't of the type that I stands for.
  template <class I>
  void UnStreamData(QelKvoStream&, QelIKvoObject* linked, I*& field, int kind, const char* /*label*/) {
    QelIKvoObject* const own = QelKvoValidObject(linked, I::TypeCode) ? QelOwnInterface(linked) : nullptr;
    SubscribeTo(own, field, kind);
    field = static_cast<I*>(own);
  }

  // Equations go with the last unlock, so none are retained.
  void RemoveRetainingEquationObject(QelGeometryKvo*) {}
};
