// Builds a plate with a boss, holes, a draft and fillets from surfaces and edge curves, checks that they fit,
// and draws them into part.svg, or into the file that is named. Lengths are in millimetres.
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <deque>
#include <set>
#include <vector>

#include "picture.h"

struct Edge;

struct Face {
  QelSurface* surface;
  int outside;  // 1: the normal points away from the material, -1: into it
  // Around a flat face, or around the opening of a hole. Other faces reach as far as their surface.
  std::vector<const Edge*> border = {};

  bool IsHole() const { return !border.empty() && surface->IsATypeOf(QelCylinder::TypeCode); }
};

// Two faces meet along an edge. Each has a curve there, and the edge curve ties the two together.
struct Edge {
  QelEdgeCurve* curve;
  const Face* faces[2];
  QelPCurve* sides[2];
  bool isSmooth;

  // What the two faces have at the same place, from the start of the edge (0) to its end (1).
  struct Place {
    QelMathPoint points[2];
    QelMathVector outwards[2];
  };
  Place Eval(double ratio) const {
    QelCrvParam params[2];
    params[0].SetParam(ratio, sides[0]->GetLimits());
    params[1] = curve->GetEquivalentPoint(params[0], sides[0], sides[1]);
    Place place;
    for (int k = 0; k < 2; ++k) {
      const QelSurParam param = sides[k]->EvalPointUV(params[k]);
      place.points[k] = faces[k]->surface->EvalPoint(param);
      place.outwards[k] = faces[k]->outside * faces[k]->surface->EvalNormal(param);
    }
    return place;
  }
};

// A ball that makes a fillet. It touches two faces while it rolls straight on, or around the z axis.
struct Ball {
  QelMathPoint centre, touches[2];
  bool isInMaterial;
  QelMathVector way = {};  // zero: around the axis
};

class Part {
 public:
  explicit Part(QelGeoFactory* model) : _model(model) {}
  const std::deque<Face>& GetFaces() const { return _faces; }
  const std::deque<Edge>& GetEdges() const { return _edges; }

  Face* AddFace(QelSurface* surface, int outside) { return &_faces.emplace_back(Face{surface, outside}); }
  Edge* AddEdge(Face* first, QelPCurve* onFirst, Face* second, QelPCurve* onSecond, bool isSmooth = false) {
    QelEdgeCurve* const curve = _model->CreateIntCurve(onFirst, onSecond);
    return &_edges.emplace_back(Edge{curve, {first, second}, {onFirst, onSecond}, isSmooth});
  }

  // Curves on faces, in the parameters of their surfaces. A ring goes around a surface of revolution.
  QelPCurve* CreateLine(const Face* face, double u0, double v0, double u1, double v1) {
    QelSurface* const surface = face->surface;
    return _model->CreatePLine(surface->CreateParam(u0, v0), surface->CreateParam(u1, v1), surface);
  }
  QelPCurve* CreateRing(const Face* face, double v) {
    const auto [u0, v0, u1, v1] = face->surface->GetLimits().GetExtremities();
    return CreateLine(face, u0, v, u1, v);
  }
  QelPCurve* CreateCircle(const Face* plane, double radius, double x = 0, double y = 0, double startAngle = 0,
                          double endAngle = Qel2PI) {
    QelSurface* const surface = plane->surface;
    return _model->CreatePCircle(radius, surface->CreateParam(x, y), startAngle, endAngle, surface);
  }

  // Upwards from the xy plane to another one.
  void AddHole(Face* bottom, Face* top, double depth, double radius, double x, double y) {
    const QelMathAxis axis({x, y, 0}, QelMathI, QelMathJ, QelMathK);
    Face* const wall = AddFace(_model->CreateCylinder(axis, radius, 0, depth, 0, Qel2PI), -1);
    AddEdge(bottom, CreateCircle(bottom, radius, x, y), wall, CreateRing(wall, 0));
    wall->border = {AddEdge(top, CreateCircle(top, radius, x, y), wall, CreateRing(wall, depth))};
  }

  // Touches the two faces along the given curves. The sections are its ends, unless it closes on itself.
  Face* AddFillet(const Ball& ball, Face* first, QelPCurve* onFirst, Face* second, QelPCurve* onSecond,
                  QelPCurve** sections = nullptr);

 private:
  QelGeoFactory* _model;
  std::deque<Face> _faces;
  std::deque<Edge> _edges;
};

Face* Part::AddFillet(const Ball& ball, Face* first, QelPCurve* onFirst, Face* second, QelPCurve* onSecond,
                      QelPCurve** sections) {
  // A section has ten numbers: where the ball touches the faces, its centre, and the angle between the
  // touches. Their derivatives tell how it rolls.
  QelMathSetOfPointsND params(1), values(10), d1(10), d2(10);
  const bool isStraight = ball.way.Norm() > 0;
  for (int k = 0; k <= 4; ++k) {
    const double u = isStraight ? k / 4.0 : k * QelPIBY2;
    const QelMathTransformation motion = isStraight
                                             ? QelMathTransformation(u * ball.way)
                                             : QelMathTransformation(u, QelMathLine(QelMathO, QelMathK));
    const QelMathPoint starts[] = {ball.touches[0], ball.touches[1], ball.centre};
    double value[10], speed[10] = {}, bend[10] = {};
    for (int i = 0; i < 9; ++i) {
      const QelMathPoint point = motion * starts[i / 3];
      const QelMathVector way = isStraight ? ball.way : (QelMathK ^ (point - QelMathO));
      value[i] = point[i % 3];
      speed[i] = way[i % 3];
      if (!isStraight) bend[i] = (QelMathK ^ way)[i % 3];
    }
    value[9] = (ball.touches[0] - ball.centre).GetAngleTo(ball.touches[1] - ball.centre);
    params.AddPoint(&u);
    values.AddPoint(value);
    d1.AddPoint(speed);
    d2.AddPoint(bend);
  }

  const double radius = ball.centre.DistanceTo(ball.touches[0]);
  const int side = ball.isInMaterial ? -1 : 1;
  int orientation = 0;  // 1: the normal points to the centre
  QelFilletSurface* const surface = _model->CreateFilletSurface(
      &params, &values, &d1, &d2, 0, 3, 6, 9, QelFilletRegular, radius, first->surface, second->surface,
      side * first->outside, side * second->outside, onFirst, onSecond, orientation);
  Face* const fillet = AddFace(surface, side * orientation);

  QelGeometry* borders[4] = {};
  surface->CreateBorders(_model, QelBorder1 | QelBorder2 | QelBorderStartSection | QelBorderEndSection,
                         &borders[0], &borders[1], &borders[2], &borders[3]);
  AddEdge(first, onFirst, fillet, QelCast<QelPCurve>(borders[0]), true);
  AddEdge(second, onSecond, fillet, QelCast<QelPCurve>(borders[1]), true);
  for (int k = 0; sections && k < 2; ++k) sections[k] = QelCast<QelPCurve>(borders[2 + k]);
  return fillet;
}

// Two planes, and four walls with a rounded corner behind each, from the front one counter-clockwise.
void AddPlate(Part& part, QelGeoFactory* model, Face* bottom, Face* top, double height) {
  const double sizes[] = {120, 80, 120, 80, 120}, cornerRadius = 15;
  const QelMathVector ways[] = {{1, 0, 0}, {0, 1, 0}, {-1, 0, 0}, {0, -1, 0}, {1, 0, 0}};
  double lengths[4];
  QelMathPoint starts[4], ends[4];
  Face* walls[4];
  for (int k = 0; k < 4; ++k) {
    lengths[k] = sizes[k] - 2 * cornerRadius;
    starts[k] = QelMathO - lengths[k] / 2 * ways[k] - sizes[k + 1] / 2 * ways[k + 1];
    ends[k] = starts[k] + lengths[k] * ways[k];
    QelPlane* const plane = model->CreatePlane(QelMathPlane(starts[k], ways[k], QelMathK));
    plane->SetLimits({0, 0, lengths[k], height, plane->GetParamReference()});
    walls[k] = part.AddFace(plane, 1);
  }
  for (int k = 0; k < 4; ++k) {
    Face *const wall = walls[k], *const next = walls[(k + 1) % 4];
    const QelMathPoint centre = ends[k] + cornerRadius * ways[k + 1];
    const Ball ball{centre, {ends[k], centre + cornerRadius * ways[k]}, true, {0, 0, height}};
    QelPCurve* sections[2];
    Face* const corner = part.AddFillet(ball, wall, part.CreateLine(wall, lengths[k], 0, lengths[k], height),
                                        next, part.CreateLine(next, 0, 0, 0, height), sections);
    for (Face* const face : {bottom, top}) {
      const double v = face == top ? height : 0;
      QelPCurve* const line = part.CreateLine(face, starts[k][0], starts[k][1], ends[k][0], ends[k][1]);
      QelPCurve* const arc =
          part.CreateCircle(face, cornerRadius, centre[0], centre[1], (k - 1) * QelPIBY2, k * QelPIBY2);
      face->border.push_back(part.AddEdge(face, line, wall, part.CreateLine(wall, 0, v, lengths[k], v)));
      face->border.push_back(part.AddEdge(face, arc, corner, sections[face == top]));
    }
  }
}

// A cone around the z axis that widens downwards by the draft angle, in degrees, so that the part leaves its
// mould upwards. Fillets join it to the planes below and above. Answers the cone.
Face* AddBoss(Part& part, QelGeoFactory* model, Face* bottom, double z, Face* top, double topZ,
              double draft) {
  const double topRadius = 22, footFillet = 7, topFillet = 3, angle = draft * QelDegreeToRadian;
  // The fillets begin at these distances from the sharp edges.
  const double ratio = std::tan((QelPIBY2 - angle) / 2);
  const double footWay = ratio * footFillet, topWay = ratio * topFillet;
  const double length = (topZ - z) / std::cos(angle);
  const auto eval = [&](double v) {
    return QelMathPoint(topRadius + v * std::sin(angle), 0, topZ - v * std::cos(angle));
  };

  const QelCircle* const neutral =
      model->CreateCircle(topRadius, QelMathPlane({0, 0, topZ}, QelMathI, QelMathJ));
  QelMathSetOfPointsND map(2);
  Face* const cone = part.AddFace(
      model->CreateDraftSurface(neutral, QelMathK, draft, topWay, length - footWay, map, nullptr, nullptr),
      -1);
  const QelMathPoint onBottom = eval(length) + QelMathVector(footWay, 0, 0);
  const QelMathPoint onTop = eval(0) - QelMathVector(topWay, 0, 0);
  const Ball footBall{onBottom + footFillet * QelMathK, {onBottom, eval(length - footWay)}, false};
  const Ball topBall{onTop - topFillet * QelMathK, {onTop, eval(topWay)}, true};
  part.AddFillet(footBall, bottom, part.CreateCircle(bottom, onBottom[0]), cone,
                 part.CreateRing(cone, length - footWay));
  part.AddFillet(topBall, top, part.CreateCircle(top, onTop[0]), cone, part.CreateRing(cone, topWay));
  top->border = {&part.GetEdges().end()[-2]};
  return cone;
}

// Whether all faces meet, without a bend where a fillet begins, and the cone has its draft.
bool Check(const Part& part, const Face* cone, double draft) {
  double gap = 0, bend = 0, error = 0;
  for (const Edge& edge : part.GetEdges()) {
    for (int k = 0; k <= 8; ++k) {
      const Edge::Place place = edge.Eval(k / 8.0);
      gap = std::max(gap, place.points[0].DistanceTo(place.points[1]));
      if (edge.isSmooth) bend = std::max(bend, place.outwards[0].GetAngleTo(place.outwards[1]));
      for (int side = 0; side < 2; ++side) {
        if (edge.faces[side] != cone) continue;
        const double angle = std::asin(place.outwards[side] * QelMathK) / QelDegreeToRadian;
        error = std::max(error, std::abs(angle - draft));
      }
    }
  }
  std::printf("%zu faces meet along %zu edges.\n", part.GetFaces().size(), part.GetEdges().size());
  std::printf("Largest gap: %.1e mm, bend at a fillet: %.1e degrees, error of the draft: %.1e degrees\n", gap,
              bend / QelDegreeToRadian, error);
  return gap < 1e-9 && bend < 1e-9 && error < 1e-9;
}

constexpr int kSteps = 72;  // of a line in the picture

void DrawFace(Picture& picture, const Face& face) {
  Picture::Points border;
  for (const Edge* const edge : face.border)
    for (int k = 0; k <= kSteps; ++k) border.push_back(edge->Eval(double(k) / kSteps).points[0]);
  if (border.empty())
    picture.FillSurface(face.surface, face.outside);
  else if (face.IsHole())
    picture.FillHole(face.surface, face.outside, border);
  else
    picture.FillPolygon(border, face.outside * face.surface->EvalNormal(face.surface->GetStartLimit()));
}

// As far as one of the faces is turned to the viewer.
void DrawEdge(Picture& picture, const Edge& edge) {
  Picture::Points line;
  for (int k = 0; k <= kSteps; ++k) {
    const Edge::Place place = edge.Eval(double(k) / kSteps);
    if (Picture::IsTurnedToViewer(place.outwards[0]) || Picture::IsTurnedToViewer(place.outwards[1])) {
      line.push_back(place.points[0]);
    } else {
      picture.DrawLine(line, edge.isSmooth);
      line.clear();
    }
  }
  picture.DrawLine(line, edge.isSmooth);
}

bool Draw(const Part& part, const char* path) {
  // Whoever looks from above sees the higher face in front.
  std::vector<const Face*> faces;
  for (const Face& face : part.GetFaces()) faces.push_back(&face);
  const auto getHeight = [](const Face* face) {
    QelMathBox box;
    face->surface->GetBox(face->surface->GetLimits(), box);
    return std::lround(box.GetHigh().GetZ());
  };
  std::stable_sort(faces.begin(), faces.end(),
                   [&](const Face* a, const Face* b) { return getHeight(a) < getHeight(b); });

  Picture picture;
  std::set<const Face*> drawn;
  for (const Face* const face : faces) {
    DrawFace(picture, *face);
    drawn.insert(face);
    // Each edge follows the second of its faces. Of a hole, only the opening shows.
    for (const Edge& edge : part.GetEdges()) {
      const bool isHere = edge.faces[0] == face || edge.faces[1] == face;
      const bool isHidden = face->IsHole() && face->border[0] != &edge;
      if (isHere && !isHidden && drawn.count(edge.faces[0]) && drawn.count(edge.faces[1]))
        DrawEdge(picture, edge);
    }
  }
  return picture.Save(path);
}

int main(int count, char** arguments) {
  const QelFactoryOwner model(QelCreateKvoContainer(QelScaleNormal, 1.0));
  Part part(model.get());
  const double height = 14, bossHeight = 46, draft = 5;
  const auto addPlane = [&](double z, int outside) {
    return part.AddFace(model->CreatePlane(QelMathPlane({0, 0, z}, QelMathI, QelMathJ)), outside);
  };
  Face* const bottom = addPlane(0, -1);
  Face* const top = addPlane(height, 1);
  Face* const bossTop = addPlane(bossHeight, 1);
  AddPlate(part, model.get(), bottom, top, height);
  const Face* const cone = AddBoss(part, model.get(), top, height, bossTop, bossHeight, draft);
  part.AddHole(bottom, bossTop, bossHeight, 12, 0, 0);
  for (const double x : {-45, 45})
    for (const double y : {-25, 25}) part.AddHole(bottom, top, height, 5.5, x, y);

  const bool isRight = Check(part, cone, draft);
  return Draw(part, count > 1 ? arguments[1] : "part.svg") && isRight ? 0 : 1;
}
