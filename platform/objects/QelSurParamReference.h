#pragma once

#include "platform/framework/QelExport.h"
#include "platform/framework/QelKvoVirtual.h"
#include "platform/objects/QelParamData.h"

class QelKvoStreamKvoImpl;

// Turns global values on one surface into (patch, local value) and back, in U and in V.
class QEL_EXPORT QelSurParamReference : public QelKvoVirtual {
 public:
  // Local and global values are the same, and the patch is (1, 1).
  bool IsMonoPatch() const noexcept { return _monoPatch; }

  virtual double ComputeGlobalParamU(const QelParamData& position) const = 0;
  virtual double ComputeGlobalParamV(const QelParamData& position) const = 0;
  virtual void ComputeGlobalParams(const QelParamData& positionU, double& u, const QelParamData& positionV,
                                   double& v) const = 0;
  // The two ends of a range; the stream is given while a record is read, else null.
  virtual void ComputeLocalPositionU(double u0, QelParamData& position0, double u1, QelParamData& position1,
                                     QelKvoStreamKvoImpl* stream) const = 0;
  virtual void ComputeLocalPositionU(double u, QelParamData& position) const = 0;
  virtual void ComputeLocalPositionV(double v0, QelParamData& position0, double v1, QelParamData& position1,
                                     QelKvoStreamKvoImpl* stream) const = 0;
  virtual void ComputeLocalPositionV(double v, QelParamData& position) const = 0;
  virtual void ComputeLocalPositions(double u, QelParamData& positionU, double v,
                                     QelParamData& positionV) const = 0;

  virtual void AddGlobalToLocalU(double delta, QelParamData& position) const;
  virtual void AddGlobalToLocalV(double delta, QelParamData& position) const;
  virtual double SubstractLocalParamU(const QelParamData& a, const QelParamData& b) const;
  virtual double SubstractLocalParamV(const QelParamData& a, const QelParamData& b) const;
  // The mode is accepted, without effect.
  virtual void ConvertGlobalToLocal(double u, QelParamData& positionU, double v, QelParamData& positionV,
                                    int mode = 1) const;
  virtual void ConvertLocalToGlobal(const QelParamData& positionU, double& u, const QelParamData& positionV,
                                    double& v, int mode = 1) const;

 protected:
  explicit QelSurParamReference(bool monoPatch = false) : _monoPatch(monoPatch) {}

 private:
  bool _monoPatch;
};
