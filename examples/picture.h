#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <map>
#include <string>
#include <vector>

#include "platform/interfaces/QelGeometricObjects.h"

// An SVG picture of surfaces and lines, which looks at them from the front, the right and above alike.
//
// What is drawn later covers what was drawn before, so the farthest comes first. The outside of a surface is
// 1 where its normal points to the viewer's side of the material, -1 where it points into it. Facets that are
// turned away aren't drawn.
class Picture {
 public:
  using Points = std::vector<QelMathPoint>;

  static bool IsTurnedToViewer(const QelMathVector& outwards) { return GetFront(outwards) > 0; }

  void FillPolygon(const Points& border, const QelMathVector& outwards) {
    if (IsTurnedToViewer(outwards)) Fill(GetShade(outwards), Join(border) + "z");
  }

  // The whole of a surface, with the outline where it turns away.
  void FillSurface(const QelSurface* surface, int outside) {
    const Grid grid(surface, outside);
    std::map<int, std::string> facets;  // by their shade
    std::string outline;
    for (int i = 0; i < grid.countU; ++i) {
      for (int j = 0; j < grid.countV; ++j) {
        const Corner* const corners[] = {&grid.At(i, j), &grid.At(i + 1, j), &grid.At(i + 1, j + 1),
                                         &grid.At(i, j + 1), &grid.At(i, j)};
        QelMathVector outwards;
        Points border, turns;
        for (int k = 0; k < 4; ++k) {
          const Corner &corner = *corners[k], &next = *corners[k + 1];
          border.push_back(corner.point);
          outwards += corner.outwards;
          const double front = GetFront(corner.outwards), nextFront = GetFront(next.outwards);
          if ((front > 0) != (nextFront > 0))
            turns.push_back(corner.point + front / (front - nextFront) * (next.point - corner.point));
        }
        if (!turns.empty()) outline += Join(turns);
        if (!turns.empty() || IsTurnedToViewer(outwards)) facets[GetShade(outwards)] += Join(border) + "z";
      }
    }
    for (const auto& [shade, path] : facets) Fill(shade, path);
    Stroke(outline, false);
  }

  // The wall of a hole, as far as it shows in the opening.
  void FillHole(const QelSurface* wall, int outside, const Points& opening) {
    const std::string name = "hole" + std::to_string(++_holes);
    _body += "<clipPath id=\"" + name + "\"><path d=\"" + Join(opening) +
             "z\"/></clipPath>\n<g clip-path=\"url(#" + name + ")\">\n";
    FillSurface(wall, outside);
    _body += "</g>\n";
  }

  void DrawLine(const Points& line, bool isFine) { Stroke(Join(line), isFine); }

  bool Save(const char* path) const {
    std::FILE* const file = std::fopen(path, "w");
    if (!file) return false;
    const int margin = 20, width = _right - _left + 2 * margin, height = _bottom - _top + 2 * margin;
    std::fprintf(
        file,
        "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"%d\" height=\"%d\" viewBox=\"%d %d %d %d\" "
        "stroke-linecap=\"round\" stroke-linejoin=\"round\">\n%s</svg>\n",
        width / 6, height / 6, _left - margin, _top - margin, width, height, _body.c_str());
    return std::fclose(file) == 0;
  }

 private:
  struct Corner {
    QelMathPoint point;
    QelMathVector outwards;
  };
  // Corners of facets that leave the surface by a few hundredths of a millimetre.
  struct Grid {
    int countU, countV;
    std::vector<Corner> corners;

    Grid(const QelSurface* surface, int outside) {
      const auto eval = [&](double ratioU, double ratioV) -> Corner {
        QelSurParam param;
        param.SetParam(ratioU, ratioV, surface->GetLimits());
        return {surface->EvalPoint(param), outside * surface->EvalNormal(param)};
      };
      // An arc of n chords leaves them by length * turn / (8 * n^2).
      const auto count = [](const Corner& start, const Corner& middle, const Corner& end) {
        const double length = start.point.DistanceTo(middle.point) + middle.point.DistanceTo(end.point);
        const double turn =
            start.outwards.GetAngleTo(middle.outwards) + middle.outwards.GetAngleTo(end.outwards);
        return 1 + static_cast<int>(std::sqrt(length * turn / (8 * 0.02)));
      };
      const Corner middle = eval(0.5, 0.5);
      countU = count(eval(0, 0.5), middle, eval(1, 0.5));
      countV = count(eval(0.5, 0), middle, eval(0.5, 1));
      for (int i = 0; i <= countU; ++i)
        for (int j = 0; j <= countV; ++j) corners.push_back(eval(double(i) / countU, double(j) / countV));
    }
    const Corner& At(int i, int j) const { return corners[static_cast<std::size_t>(i * (countV + 1) + j)]; }
  };

  // The cosine of the angle to the viewer. A face that is seen exactly from its side counts as turned away,
  // whatever the rounding.
  static double GetFront(const QelMathVector& outwards) {
    return outwards * QelMathDirection(1, -1, 1) - 1e-6;
  }

  static constexpr int kShades = 64;
  // From 0, opposite to the light, to kShades.
  static int GetShade(const QelMathVector& outwards) {
    const double toLight = QelMathDirection(outwards) * QelMathDirection(-0.35, -0.6, 1);
    return static_cast<int>(kShades * (1 + toLight) / 2);
  }

  // In twentieths of a millimetre, to the right and downwards.
  std::array<int, 2> Project(const QelMathPoint& point) {
    const QelMathVector place = point - QelMathO;
    const int x = static_cast<int>(std::lround(20 * (place * QelMathDirection(1, 1, 0))));
    const int y = static_cast<int>(std::lround(20 * (place * QelMathDirection(1, -1, -2))));
    _left = std::min(_left, x), _right = std::max(_right, x);
    _top = std::min(_top, y), _bottom = std::max(_bottom, y);
    return {x, y};
  }
  // An SVG path, without the points that are hardly off the line between their neighbours.
  std::string Join(const Points& points) {
    std::string path;
    std::size_t last = 0;
    for (std::size_t i = 0; i < points.size(); ++i) {
      if (i > 0 && i + 1 < points.size()) {
        const QelMathVector line = points[i + 1] - points[last];
        if ((line ^ (points[i] - points[last])).Norm() < 0.02 * line.Norm()) continue;
      }
      const std::array<int, 2> from = i == 0 ? std::array{0, 0} : Project(points[last]),
                               to = Project(points[i]);
      const int right = to[0] - from[0], down = to[1] - from[1];
      path += i == 0 ? "M" : last == 0 ? "l" : right < 0 ? "" : " ";
      path += std::to_string(right) + (down < 0 ? "" : " ") + std::to_string(down);
      last = i;
    }
    return path;
  }

  void Fill(int shade, const std::string& path) {
    const auto mix = [&](int dark, int bright) { return dark + (bright - dark) * shade / kShades; };
    char color[8];
    std::snprintf(color, sizeof color, "#%02x%02x%02x", mix(0x14, 0xf0), mix(0x33, 0xf6), mix(0x55, 0xfa));
    // The thin line closes the gaps between neighbours.
    _body += std::string("<path fill=\"") + color + "\" stroke=\"" + color + "\" stroke-width=\"4\" d=\"" +
             path + "\"/>\n";
  }
  void Stroke(const std::string& path, bool isFine) {
    if (path.empty()) return;
    _body += std::string("<path fill=\"none\" stroke=\"#14283c\" stroke-width=\"") +
             (isFine ? "4\" stroke-opacity=\".4" : "10") + "\" d=\"" + path + "\"/>\n";
  }

  std::string _body;
  int _holes = 0;
  int _left = 0, _right = 0, _top = 0, _bottom = 0;
};
