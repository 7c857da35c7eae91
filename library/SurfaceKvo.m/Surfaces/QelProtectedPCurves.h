#pragma once

#include <cstddef>
#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/framework/QelLists.h"

class QelIKvoObject;
class QelMathTransformation2D;
class QelPCurve;
class QelSurface;
class QelSurfaceKvo;
class QelTransfoManager;

// The p-curves that a surface keeps for itself, such as the borders of a fillet. They lie on the surface and
// live as long as it does. A class that gives itself some takes them over in its copies, by CopyFrom, and
// moves them in its motions.
//
// They keep their places in the list, from 1; one that could not be copied leaves a null.
class QEL_EXPORT QelProtectedPCurves {
 public:
  explicit QelProtectedPCurves(QelSurfaceKvo& surface) : _surface(surface) {}
  QelProtectedPCurves(const QelProtectedPCurves&) = delete;
  QelProtectedPCurves& operator=(const QelProtectedPCurves&) = delete;

  // Answers the place. Takes the p-curve over and clears the pointer, unless it was in the list before. 0
  // when it doesn't lie on the surface.
  int Add(QelPCurve*& pcurve);
  QelPCurve* Get(int k) const;
  int GetCount() const { return static_cast<int>(_pcurves.size()); }

  // Copies of another surface's take the places of the present ones. That surface may live in any factory;
  // the map takes its parameters to those of this one.
  void CopyFrom(const QelProtectedPCurves& source, const QelMathTransformation2D* map = nullptr);
  void Move(QelTransfoManager& manager);

  // A file holds them behind their surface.
  void GetLinks(QelListPtrQelIKvoObject& links) const;
  void SetLinks(QelListPtrQelIKvoObject& links);

  // The surface is ending, and gives back all that it holds.
  void Forget() { _pcurves.clear(); }
  std::size_t GetMemoryBytes() const { return _pcurves.capacity() * sizeof(QelPCurve*); }

 private:
  QelSurface* GetSurface() const;
  // Puts a p-curve, or null, in a place of the list, counted from 0, and drops the former one.
  void Put(std::size_t place, QelPCurve* pcurve);

  QelSurfaceKvo& _surface;
  std::vector<QelPCurve*> _pcurves;
};
