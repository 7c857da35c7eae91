#pragma once

#include "platform/framework/QelKvoVirtual.h"
#include "platform/mathematics/QelMathEvalOption.h"
#include "platform/mathematics/QelMathInterval.h"

class QelMathFunctionX;
class QelMathFunctionXY;
class QelMathStream;
class QelTolerance;

// The three characters that tell whose records a function uses: the platform's or the geometry library's.
QEL_EXPORT extern const char QelMathFunctionDomainType_Mathematics[4];
QEL_EXPORT extern const char QelMathFunctionDomainType_GeometricObjectsKvo[4];

// Reads what follows the type number in the record of one kind of function.
using QelFunctionXYUnStream = QelMathFunctionXY* (*)(QelMathStream&, const QelTolerance&);

// The answer of an interval form that a function does not offer: true, and recognisably of no use.
constexpr QelMathInterval QelMathWholeLine() { return {-QelMathInfinite, QelMathInfinite}; }

// Base of the real functions of one, two and n variables. A function is a reference object: it is handed
// around by pointer, copied by Duplicate and never assigned. Evaluation allocates nothing, takes no lock and
// throws nothing: invalid numbers in give invalid numbers out.
class QEL_EXPORT QelMathFunctionGeneral : public QelKvoVirtual {
 public:
  ~QelMathFunctionGeneral() override;
  QelMathFunctionGeneral& operator=(const QelMathFunctionGeneral&) = delete;

  // The class; an owning twin ("...Del") answers the name of the class that it owns for.
  virtual const char* IsA() const;
  virtual bool IsAKindOf(const char* name) const;
  // The codes of the function's own kind and of the kinds that it is a special case of; 0 is every function.
  virtual bool IsATypeOf(int code) const;
  // True when everything asked is offered; a mask of QelMathEvalOption.
  virtual bool IsOption(int option) const;
  virtual int GetNumberOfVariables() const = 0;
  // The number of functions that this one is made of; they are written when `size` is at least that number.
  virtual int GetDirectComponents(int size, const QelMathFunctionGeneral** out) const;
  virtual const QelTolerance* GetToleranceObject() const;  // null when the function has none

  // Rises with every change in place, so that whoever remembers a value can tell that it is old.
  unsigned GetRevision() const { return _revision; }
  // The same for the function with all that it is made of.
  virtual unsigned GetDeepRevision() const { return _revision; }

  // Records: a 16-bit type number, then the data of that type. A missing function is the number 0.
  static void Stream(QelMathStream& stream, const QelMathFunctionGeneral* function, const char* label);
  static void StreamHead(QelMathStream& stream, const QelMathFunctionGeneral* function, const char* name);
  // A new function that owns everything below it; null for a missing one.
  static QelMathFunctionGeneral* UnStream(QelMathStream& stream, const QelTolerance& tolerance,
                                          const char* label);
  // The same, refusing functions of another number of variables.
  static QelMathFunctionX* UnStreamX(QelMathStream& stream, const QelTolerance& tolerance, const char* label);
  static QelMathFunctionXY* UnStreamXY(QelMathStream& stream, const QelTolerance& tolerance,
                                       const char* label);
  // 1 when the function and all that it is made of can be written at a stream version, else 0; `exact` tells
  // whether it comes back without loss.
  static int IsStreamable(const QelMathFunctionGeneral* function, int version, unsigned char& exact);
  // Adds the reader that the selector knows for a type number (null when it knows none).
  static void RegisterSelector(QelFunctionXYUnStream (*selector)(short type));

  // Copies three characters, without an end mark, to `domain`, unless it is null, and returns the type
  // number; 0 when the function cannot be written.
  virtual short GetStreamDomainType(char* domain) const;
  virtual void Stream(QelMathStream& stream, const char* label) const;  // starts with StreamHead
  virtual int _IsStreamable(int version, unsigned char& exact) const;

 protected:
  QelMathFunctionGeneral() = default;
  QelMathFunctionGeneral(const QelMathFunctionGeneral&) = default;

  // Called by everything that changes the function in place.
  void Touch() { ++_revision; }

 private:
  unsigned _revision = 0;
};
