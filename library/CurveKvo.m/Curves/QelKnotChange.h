#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelKnotVector.h"

class QelCurve;
class QelCurveBaseKvo;

// A change of the knots of a curve on which others stand. Most of them keep global values, which go on
// meaning the same. The others keep arcs and local values, as a point on a curve does: they move to where
// their global value lies now, and so stay in place when an arc is divided, cut or renumbered.
//
//   QelKnotChange change(*this);
//   _knots = …;
//   change.Tell();
class QEL_EXPORT QelKnotChange {
 public:
  // An object that keeps places on curves by arc and local value.
  class Follower {
   public:
    // Carries its places on the curves that the change concerns.
    virtual void FollowKnots(const QelKnotChange& change) = 0;

   protected:
    ~Follower() = default;
  };

  // Before the change. Finds all who have to follow, so that nothing can fail once the knots have changed.
  explicit QelKnotChange(const QelCurveBaseKvo& curve);
  // After it. Where parameters themselves moved, the function takes a former global value to the new one.
  void Tell(const std::function<double(double)>& move = {});

  // The curve itself, and those that run over its arcs, such as an edge curve.
  bool Concerns(const QelCurve* curve) const;
  // The place on the new arcs. What stood on an arc that is gone stays as it is: no parameter means it now.
  QelCrvParam Carry(const QelCrvParam& place) const;

 private:
  const QelKnotVector* _knots;
  std::optional<QelKnotVector> _before;  // when somebody follows
  std::vector<Follower*> _followers;
  const std::function<double(double)>* _move = nullptr;
};
