/*
 * Collects the objects that keep places on a curve by walking its users, and lets them move these
 * places once the knots have changed. The constructor keeps a copy of the former knots; Tell calls
 * the followers, and these come back to Concerns and Carry, which compare that copy with the knots
 * as they are now.
 */
#include "library/CurveKvo.m/Curves/QelKnotChange.h"

#include <unordered_set>

#include "library/CurveKvo.m/Curves/QelCurveBaseKvo.h"
#include "platform/interfaces/QelCurve.h"

QelKnotChange::QelKnotChange(const QelCurveBaseKvo& curve) : _knots(curve.GetKnotVector()) {
  std::vector<const QelKvoObject*> curves{&curve};
  std::unordered_set<const QelKvoObject*> known;
  // The list grows during the walk, so it is read by index. A user already known is skipped, which
  // also ends cycles.
  for (std::size_t i = 0; i < curves.size(); ++i) {
    for (const QelKvoLink& link : curves[i]->GetUses().GetUsers()) {
      QelKvoObject* const user = link.holder;
      if (user->IsBeingDestroyed() || !known.insert(user).second) continue;
      if (auto* const follower = dynamic_cast<Follower*>(user)) _followers.push_back(follower);
      const auto* const other = dynamic_cast<const QelCurveBaseKvo*>(user);
      if (other && other->GetKnotVector() == _knots) curves.push_back(other);
    }
  }
  // Carry reads this copy, so it works only when a follower was found.
  if (!_followers.empty()) _before = *_knots;
}

void QelKnotChange::Tell(const std::function<double(double)>& move) {
  _move = move ? &move : nullptr;
  for (Follower* const follower : _followers) follower->FollowKnots(*this);
}

bool QelKnotChange::Concerns(const QelCurve* curve) const {
  return QelSourceOf(curve) && curve->GetKnotVector() == _knots;
}

QelCrvParam QelKnotChange::Carry(const QelCrvParam& place) const {
  const double local = place.GetLocalParam();
  const int arc = place.GetArcNumber(), former = _before->FindArc(arc), same = _knots->FindArc(arc);
  if (former < 0) return place;
  const double *const was = _before->GetKnots() + former, *const now = _knots->GetKnots();
  if (same >= 0 && now[same] == was[0] && now[same + 1] == was[1]) return place;

  // When an arc from 0 to 10 is divided at 4, the local value 6 on it has the global value 6 and
  // becomes 2 on the second part.
  const double value = _before->ComputeGlobalParam({local, arc}), moved = _move ? (*_move)(value) : value;
  QelParamData found;
  _knots->ComputeLocalPosition(moved, found);
  int at = _knots->FindArc(found.ArcNumber);
  // With knots 0, 1 and 2, the end of the first arc is found as the start of the second. It goes
  // back to the first with the local value 1.
  if (found.LocalValue == 0 && local > 0 && at > 0) {  // the end of an arc stays one
    --at;
    found = {now[at + 1] - now[at], found.ArcNumber - 1};
  }
  // An arc that was cut goes on beyond its new end as before, but no other one does.
  const bool isOnCurve = _knots->IsPeriodic() || (moved >= now[0] && moved <= now[_knots->GetNumberOfArcs()]);
  if (!isOnCurve && !(now[at] >= was[0] && now[at + 1] <= was[1])) return place;
  // The way through the global value would change the last digits.
  const bool isSameValue = moved == value && now[at] == was[0];
  return {isSameValue ? local : found.LocalValue, found.ArcNumber, nullptr};
}
