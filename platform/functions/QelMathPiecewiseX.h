#pragma once

#include <cstddef>
#include <memory>
#include <vector>

#include "platform/functions/QelMathCompositeX.h"
#include "platform/functions/QelMathPieceFinder.h"
#include "platform/functions/QelMathPolynomX.h"

// n pieces over n + 1 increasing borders. Piece i is written in its local variable, 0 at border i. An inner
// border belongs to the piece that starts there; the end pieces continue outside. A single piece on [0, 1]
// is thus the function itself.
class QEL_EXPORT QelMathPiecewiseX : public QelMathFunctionClass<QelMathPiecewiseX, QelMathCompositeX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathPiecewiseX", 60, 60};

  // Invalid borders or a missing piece: an internal error. Equal neighbouring borders are accepted.
  QelMathPiecewiseX(int n, const double* borders, const QelMathFunctionX* const* functions);

  int GetNumberOfPieces() const { return GetCount(); }
  const QelMathFunctionX* GetFunction(int i) const { return Component(i); }  // from 0
  const double* GetBorders() const { return _borders.data(); }

  // Adds `count` pieces in front (side -1) or behind (side 1). `borders` has count + 1 values; the one that
  // is shared with the function keeps its old value.
  void Extrapol(int side, int count, const double* borders, const QelMathFunctionX* const* functions);
  // Drops that many pieces at the start and at the end; one must stay, or an internal error changes nothing.
  void Unextrapol(int first, int last);
  // The old first piece is not touched: it may already be gone. Only the owning twin deletes it.
  void ChangeFirstFunction(double border, const QelMathFunctionX* function);
  void ChangeLastBorder(double border);

  // What comparisons ask. This class stores no images: n zero flags and n empty intervals.
  int GetValidOptions() const;
  std::unique_ptr<unsigned char[]> GetIsImages() const;
  std::unique_ptr<unsigned char[]> GetIsImagesD() const;
  std::unique_ptr<QelMathInterval[]> GetImages() const;
  std::unique_ptr<QelMathInterval[]> GetImagesD() const;

  // The piece that answers at x, from 0.
  int FindPiece(double x) const { return GetIndex(Find(x)); }
  unsigned GetRevisionAt(double x) const override;

  using QelMathCompositeX::Eval;
  double Eval(double x) const override;
  void Eval(double x, int options, double* f, double* d1, double* d2) const override;
  void EvalOrders(double x, int order, double* out) const override;
  // Value and two derivatives without any call, as plain polynomials allow it. False where it isn't possible.
  bool EvalAtOnce(double x, double* out) const {
    const Piece& piece = FindAtOnce(x);
    if (!piece.polynomial) [[unlikely]]
      return false;
    piece.polynomial->EvalHere<2>(x - piece.start, out);
    return true;
  }
  void EvalBatch(int count, const double* x, int options, double* f, double* d1, double* d2) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override;
  QelMathInterval ComputeOptimalImage(const QelMathInterval& x, const QelTolerance& tolerance,
                                      const QelMathAttrScaleOption* scale = nullptr) const override;

  // Piecewise functions over the same borders: another one.
  QelMathFunctionX* FormalCombination(int n, const QelMathFunctionX* const* functions,
                                      const double* coefficients, double constant) const override;

  QelMathFunctionX* Duplicate() const override;
  QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;
  std::size_t GetDynamicMemoryBytes() const override;

  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 protected:
  // Deletes the pieces that leave the function; only the owning twin does anything.
  virtual void Drop(const QelMathFunctionX* piece);

 private:
  // Refuses wrong borders and missing pieces before anything has changed.
  void SetPieces(std::vector<double> borders, const std::vector<const QelMathFunctionX*>& functions);
  // The hull of what `image` answers for each piece and the part of its variable that x covers.
  template <class Image>
  QelMathInterval Hull(const QelMathInterval& x, Image&& image) const;

  // What evaluation needs of a piece, side by side.
  struct Piece {
    double start;
    const QelMathPolynomX* polynomial;  // null for a function of another class
  };

  void PrepareSearch();
  // The mark behind the last piece when several pieces start in the bucket.
  const Piece& FindAtOnce(double x) const {
    const Piece* const piece = _pieces.data() + _finder.GetCandidate(x);
    return piece[x >= piece[1].start];
  }
  const Piece& Find(double x) const {
    const Piece& piece = FindAtOnce(x);
    return &piece != _pieces.data() + GetCount() ? piece : _pieces[_finder.Find(x, _borders.data())];
  }
  int GetIndex(const Piece& piece) const { return static_cast<int>(&piece - _pieces.data()); }
  // A function of its own: within Eval it would make the quick way save registers.
  [[gnu::noinline]] void EvalAnyPiece(double x, int options, double* f, double* d1, double* d2) const;

  std::vector<double> _borders;
  // Behind the pieces stand two marks that start at NaN, which nothing reaches.
  std::vector<Piece> _pieces;
  QelMathPieceFinder _finder;
  bool _arePolynomials = false;
};

class QEL_EXPORT QelMathPiecewiseXDel : public QelMathOwningX<QelMathPiecewiseX> {
 public:
  using QelMathOwningX::QelMathOwningX;

 protected:
  void Drop(const QelMathFunctionX* piece) override;
};
