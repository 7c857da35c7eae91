#pragma once

#include "platform/framework/QelExport.h"
#include "platform/framework/QelKvoVirtual.h"
#include "platform/objects/QelParamData.h"

// Turns a global value on one curve into (arc, local value) and back: global = start of the arc + local.
// Its address tells on which arcs a parameter lies. Most curves embed their own reference. Edge curves,
// trimmed p-curves and others that run over the arcs of another curve answer that one's.
class QEL_EXPORT QelCrvParamReference : public QelKvoVirtual {
 public:
  // Local and global values are the same, and the arc is 1.
  bool IsMonoArc() const noexcept { return _monoArc; }

  virtual double ComputeGlobalParam(const QelParamData& position) const = 0;
  virtual void ComputeLocalPosition(double global, QelParamData& position) const = 0;
  // The two ends of a range. A reference with several arcs keeps a range that fills one arc on that arc.
  virtual void ComputeLocalPositions(double global1, QelParamData& position1, double global2,
                                     QelParamData& position2) const;

  virtual void AddGlobalToLocal(double delta, QelParamData& position) const;
  virtual double SubstractLocalParam(const QelParamData& a, const QelParamData& b) const;
  // The mode is accepted, without effect.
  virtual void ConvertGlobalToLocal(double global, QelParamData& position, int mode = 1) const;
  virtual double ConvertLocalToGlobal(const QelParamData& position, int mode = 1) const;

 protected:
  explicit QelCrvParamReference(bool monoArc = false) : _monoArc(monoArc) {}

 private:
  bool _monoArc;
};
