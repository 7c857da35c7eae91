#pragma once

#include <array>
#include <initializer_list>

#include "platform/framework/QelExport.h"
#include "platform/interfaces/QelGeometryCodes.h"

class QelCurve;
class QelIKvoObject;
class QelLaw;

// How a fillet was made: with a radius or a chord, or with laws that give one along a spine.
//
// It owns nothing. The fillet that it belongs to is told of changes of its curves and laws. What a kind
// doesn't have is 0 or null.
class QEL_EXPORT QelFilletSurfaceKvoToolData {
 public:
  static constexpr int kMaxLinks = 4;
  using Links = std::array<QelIKvoObject*, kMaxLinks>;

  // The curves and laws in the order in which the kind lists them:
  //   variable fillets          spine, law of the radius or chord, mapping law
  //   QelBiTangentCircleFillet  spine of the circles, spine of the radius, radius law, mapping law
  //   QelSweepCircle, QelHoldCurveCircleFillet  spine of the circles
  explicit QelFilletSurfaceKvoToolData(QelFilletToolKind type, double size = 0.0,
                                       std::initializer_list<QelIKvoObject*> links = {});

  int GetType() const { return _type; }  // a QelFilletToolKind
  double GetRadius() const;
  double GetChord() const;
  // The mapping law takes parameters on the fillet to those of the radius or chord law.
  QelCurve* GetSpine() const;
  QelCurve* GetCircleSpine() const;
  QelLaw* GetRadiusLaw() const;
  QelLaw* GetChordLaw() const;
  QelLaw* GetMappingLaw() const;

  // For the fillet: radius or chord, and the links in the order above.
  double GetSize() const { return _size; }
  void SetSize(double size) { _size = size; }
  const Links& GetLinks() const { return _links; }
  void SetLink(int k, QelIKvoObject* link) { _links[k] = link; }

 private:
  QelFilletToolKind _type;
  double _size;
  Links _links{};
};
