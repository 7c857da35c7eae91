#pragma once

#include <vector>

#include "platform/mathematics/QelMathInterval.h"

class QelMathFunctionX;

// Cuts a domain into parts on which a function is monotone: roots and extremes are found from these.
class QelMathMonotoneParts {
 public:
  // A cut, with the function's values on both sides: they differ where it jumps.
  struct Cut {
    double x;
    double before;
    double after;
  };

  // Values closer than `equal` are the same. When only roots are looked for, parts without any may stay
  // whole.
  QelMathMonotoneParts(double equal, bool isForRoots) : _equal(equal), _isForRoots(isForRoots) {}

  // False when it would take too much work, or a value is no number.
  bool Run(const QelMathFunctionX& f, const QelMathInterval& domain);
  // In increasing order, both ends of the domain included.
  std::vector<Cut>& GetCuts() { return _cuts; }

 private:
  // A function on a part of the domain: its own interval t stands for the interval x.
  struct Piece {
    const QelMathFunctionX& f;
    QelMathInterval t;
    QelMathInterval x;
    // The abscissa of a value of f's variable: exact at the ends, where pieces meet.
    double ToX(double value) const;
  };

  void Visit(const Piece& piece);
  // Visits f on [start, end] of the piece's own variable; f's variable is smaller by `shift`.
  void VisitPart(const Piece& piece, const QelMathFunctionX& f, double start, double end, double shift);
  bool IsConstant(const Piece& piece);
  void CutBySamples(const Piece& piece);
  void CutByIntervals(const Piece& piece, double low, double high, double smallest);
  // Add both ends of a part and, for the second, the extreme that its end slopes tell of.
  void AddEnds(const Piece& piece, double low, double high);
  void AddEndsAndExtreme(const Piece& piece, double low, double high);
  void AddCut(const Piece& piece, double t);

  double _equal;
  bool _isForRoots;
  int _work = 0;  // evaluations
  std::vector<Cut> _cuts;
};
