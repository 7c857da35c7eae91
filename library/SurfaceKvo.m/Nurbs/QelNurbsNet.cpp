/*
 * Holds the poles and weights of a B-spline surface and converts single arcs of it into patches
 * with Bezier and power coefficients. MakePatch builds a patch from the net and publishes it in an
 * atomic place, from which DropPatches frees it again when a pole or weight changes. Patches put
 * in by KeepPatch may differ from what the poles would give; _kept lists their places so that a
 * copy of the net carries them along. Poles lie row by row, with v running fastest, and empty
 * weights stand for a net that isn't rational.
 */
#include "library/SurfaceKvo.m/Nurbs/QelNurbsNet.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "library/CurveKvo.m/Nurbs/QelNurbsPart.h"
#include "platform/framework/QelPublish.h"
#include "platform/functions/QelBsplineKernel.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelTolerance.h"

// --- Set-up

namespace {

constexpr int kDegreeWithoutDefinition = 3;

// Each factor is widened before the product, which could overflow an int.
std::size_t CountPatches(const QelKnotVector& u, const QelKnotVector& v) {
  return static_cast<std::size_t>(u.GetNumberOfArcs()) * static_cast<std::size_t>(v.GetNumberOfArcs());
}

// Rows become columns. A value has as many numbers as the size tells.
std::vector<double> TransposeGrid(const std::vector<double>& values, std::size_t rows, std::size_t size) {
  // With 2 rows and size 1, the values 1 2 3 4 5 6 become 1 4 2 5 3 6. An empty grid, such as the
  // weights of a net without any, stays empty; rows and size must not be 0.
  std::vector<double> transposed;
  transposed.reserve(values.size());
  const std::size_t columns = values.size() / (rows * size);
  for (std::size_t j = 0; j < columns; ++j) {
    for (std::size_t i = 0; i < rows; ++i) {
      const double* const value = &values[(i * columns + j) * size];
      transposed.insert(transposed.end(), value, value + size);
    }
  }
  return transposed;
}

}  // namespace

// One arc of degree 3 each way, so 4 by 4 poles of three zeros and a single place for a patch.
QelNurbsNet::QelNurbsNet(const QelTolerance& tolerance)
    : _knotsU(kDegreeWithoutDefinition), _knotsV(kDegreeWithoutDefinition), _poles(3 * 4 * 4), _patches(1) {
  _knotsU.SetTolerance(tolerance);
  _knotsV.SetTolerance(tolerance);
}

QelNurbsNet::QelNurbsNet(const QelKnotVector& knotsU, const QelKnotVector& knotsV, std::vector<double> poles,
                         std::vector<double> weights)
    : _knotsU(knotsU),
      _knotsV(knotsV),
      _poles(std::move(poles)),
      _weights(std::move(weights)),
      _patches(CountPatches(knotsU, knotsV)) {}

QelNurbsNet::QelNurbsNet(const QelNurbsNet& other)
    : QelNurbsNet(other._knotsU, other._knotsV, other._poles, other._weights) {
  // Ordinary patches can be made again from the poles, but these can't, so they are copied.
  for (const int place : other._kept) KeepPatch(place, other.GetPatch(place));
}

QelNurbsNet::~QelNurbsNet() { DropPatches(); }

QelNurbsNet& QelNurbsNet::operator=(QelNurbsNet&& other) noexcept {
  _knotsU = std::move(other._knotsU);
  _knotsV = std::move(other._knotsV);
  // Swapping hands the former patches to the other net, whose destructor frees them.
  _poles.swap(other._poles);
  _weights.swap(other._weights);
  _patches.swap(other._patches);
  _kept.swap(other._kept);
  return *this;
}

void QelNurbsNet::DropPatches() {
  // Frees the patches themselves, so a reference to one must not be used after this. Kept ones go
  // too and are not restored.
  for (std::atomic<const QelNurbsPatch*>& place : _patches) delete place.exchange(nullptr);
  _kept.clear();
}

QelMathPoint QelNurbsNet::GetPole(int place) const {
  const double* const pole = &_poles[3 * static_cast<std::size_t>(place)];
  return {pole[0], pole[1], pole[2]};
}

void QelNurbsNet::SetPole(int place, const QelMathPoint& pole) {
  for (int c = 0; c < 3; ++c) _poles[static_cast<std::size_t>(3 * place + c)] = pole[c];
  // Drops the patches of the whole net, not just those that the pole reaches.
  DropPatches();
}

void QelNurbsNet::SetWeight(int place, double weight) {
  // Needs a net that has weights: there is no place to write to otherwise.
  _weights[static_cast<std::size_t>(place)] = weight;
  DropPatches();
}

// --- Patches

const QelNurbsPatch& QelNurbsNet::MakePatch(int i, int j) const {
  // Places count from 0, arc numbers from 1 less the index offset: with an offset of 2, place 0 is
  // arc -1.
  const int arcU = i + 1 - _knotsU.GetIndexOffset(), arcV = j + 1 - _knotsV.GetIndexOffset();
  const int firstU = _knotsU.FirstVertexForOneArc(arcU) - 1, firstV = _knotsV.FirstVertexForOneArc(arcV) - 1;
  const int degreeU = _knotsU.GetDegree(), degreeV = _knotsV.GetDegree();
  // The poles are taken relative to the first one of the patch, so that the conversions work on
  // small numbers even far from the origin. The form keeps this vector to add it back.
  const QelMathVector origin = GetPole(firstU * _knotsV.GetNumberOfVertices() + firstV) - QelMathO;
  std::vector<double> poles;
  for (int a = 0; a <= degreeU; ++a) {
    for (int b = 0; b <= degreeV; ++b) {
      const int place = _knotsU.VirtualToRealVertex(firstU + a) * _knotsV.GetNumberOfVertices() +
                        _knotsV.VirtualToRealVertex(firstV + b);
      const double weight = IsRational() ? _weights[static_cast<std::size_t>(place)] : 1;
      const QelMathVector fromOrigin = GetPole(place) - QelMathO - origin;
      // Homogeneous coordinates: a pole 3 away in x with weight 2 is stored as 6, 0, 0, 2. That
      // makes the conversions linear for rational nets too.
      for (int c = 0; c < 3; ++c) poles.push_back(weight * fromOrigin[c]);
      poles.push_back(weight);
    }
  }
  double aroundU[2 * QelKnotVector::kMaxDegree], aroundV[2 * QelKnotVector::kMaxDegree];
  _knotsU.GetFlatKnotsAround(i, aroundU);
  _knotsV.GetFlatKnotsAround(j, aroundV);
  // Converts along u first, taking a whole row in v as one value, then transposes and does the
  // same along v. For degrees 3 and 3 that is 4 values of 16 numbers each time. The result has u
  // running fastest.
  const auto convert = [&](auto convertArc) {
    const std::vector<double> inU = convertArc(degreeU, 4 * (degreeV + 1), aroundU, poles);
    return convertArc(degreeV, 4 * (degreeU + 1), aroundV,
                      TransposeGrid(inU, static_cast<std::size_t>(degreeU) + 1, 4));
  };

  QelNurbsPatch::Form form{degreeU, degreeV, 0, 0, IsRational(), origin};
  double start;
  _knotsU.GetInternalExtremities(arcU, start, form.lengthU);
  _knotsV.GetInternalExtremities(arcV, start, form.lengthV);
  const std::vector<double> bezier = convert(ArcToBezier);
  // The reference is to the patch that QelPublish returns, not necessarily the one built here.
  // Without powers, the Bezier numbers are passed in both places.
  return *QelPublish(PlaceOf(i, j), std::make_unique<const QelNurbsPatch>(
                                        form, bezier, form.HasPowers() ? convert(ArcToPowers) : bezier));
}

void QelNurbsNet::KeepPatches(const QelNurbsNet& other) {
  // Arcs of the two nets match by number, not by place. With offsets 2 here and 0 there, place 2
  // here is place 0 there, and the loops cover only the arcs that both nets have.
  const int shiftU = _knotsU.GetIndexOffset() - other._knotsU.GetIndexOffset();
  const int shiftV = _knotsV.GetIndexOffset() - other._knotsV.GetIndexOffset();
  const int countU = _knotsU.GetNumberOfArcs(), countV = _knotsV.GetNumberOfArcs();
  for (int i = std::max(0, shiftU); i < std::min(countU, other._knotsU.GetNumberOfArcs() + shiftU); ++i) {
    for (int j = std::max(0, shiftV); j < std::min(countV, other._knotsV.GetNumberOfArcs() + shiftV); ++j) {
      const QelNurbsPatch& former = other.GetPatch(i - shiftU, j - shiftV);
      // Only patches that come out different are kept, so the rest can still be made from the
      // poles.
      if (!former.IsSame(GetPatch(i, j))) KeepPatch(i * countV + j, former);
    }
  }
}

void QelNurbsNet::KeepPatch(int place, const QelNurbsPatch& patch) {
  auto copy = std::make_unique<const QelNurbsPatch>(patch);
  // The place is noted while the copy still has an owner: if the list can't grow, nothing leaks
  // and the former patch stays.
  _kept.push_back(place);
  delete _patches[static_cast<std::size_t>(place)].exchange(copy.release());
}

// --- Parts

QelNurbsNet QelNurbsNet::Transpose() const {
  const auto rows = static_cast<std::size_t>(_knotsU.GetNumberOfVertices());
  // The new net starts without patches, and kept ones are not carried over.
  return {_knotsV, _knotsU, TransposeGrid(_poles, rows, 3), TransposeGrid(_weights, rows, 1)};
}

QelNurbsNet QelNurbsNet::CutU(double start, double end, double margin) const {
  const QelNurbsPart part(_knotsU, 3, _poles, _weights, start, end, margin);
  return {part.knots, _knotsV, part.poles, part.weights};
}

// The curve is the border of the part that starts there, or at the end of the part in front.
QelNurbsNet::Row QelNurbsNet::GetRow(double u, const QelTolerance& tolerance) const {
  const double first = _knotsU.GetKnots()[0], last = _knotsU.GetKnots()[_knotsU.GetNumberOfArcs()];
  QelParamData position;
  _knotsU.ComputeLocalPosition(u, position);
  // On a net that goes around, u may lie in a repeated arc; it is moved to the real one before the
  // ends are compared.
  position.ArcNumber = _knotsU.VirtualToReal(position.ArcNumber - 1) + 1;
  u = _knotsU.ComputeGlobalParam(position);
  const double margin = tolerance.Margin(first, last);
  // A u that misses an end by no more than the margin is taken as that end.
  if (u < first && u >= first - margin) u = first;
  if (u > last && u <= last + margin) u = last;
  const bool isEnd = u >= last;
  // A part that starts at the last knot would have no length, so for the end the whole net is
  // taken and its last row is read.
  const QelNurbsPart part(_knotsU, 3, _poles, _weights, isEnd ? first : u, isEnd ? u : last, 0);
  const auto take = [=](const std::vector<double>& values, int size) {
    const std::ptrdiff_t width = size;
    return isEnd ? std::vector(values.end() - width, values.end())
                 : std::vector(values.begin(), values.begin() + width);
  };
  const int count = _knotsV.GetNumberOfVertices();
  // With 4 vertices in v this is 12 numbers and 4 weights, or no weights when the net isn't
  // rational.
  return {take(part.poles, 3 * count), take(part.weights, IsRational() ? count : 0)};
}

std::size_t QelNurbsNet::GetDynamicMemoryBytes() const {
  std::size_t bytes = _knotsU.GetDynamicMemoryBytes() + _knotsV.GetDynamicMemoryBytes() +
                      (_poles.capacity() + _weights.capacity()) * sizeof(double) +
                      _patches.capacity() * sizeof(_patches[0]);
  // Counts only the patches that exist at the moment, so the answer grows as more are made.
  for (const std::atomic<const QelNurbsPatch*>& place : _patches) {
    if (const QelNurbsPatch* const patch = place) bytes += sizeof *patch + patch->GetDynamicMemoryBytes();
  }
  return bytes;
}
