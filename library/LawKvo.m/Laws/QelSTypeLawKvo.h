#pragma once

#include "library/LawKvo.m/Laws/QelOneArcLawKvo.h"
#include "platform/interfaces/QelSTypeLaw.h"
#include "platform/objects/QelKvoClass.h"

// The polynomial from value1 at t1 to value2 at t2 whose first `order1` derivatives vanish at t1 and whose
// first `order2` derivatives vanish at t2, times the scaling. Its degree is order1 + order2 + 1.
class QEL_EXPORT QelSTypeLawKvo final : public QelKvoClass<QelSTypeLawKvo, QelOneArcLawKvo, QelSTypeLaw> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelSTypeLawKvo", 302};
  static constexpr int kMaxOrder = 20;
  using QelKvoClass::QelKvoClass;

  using QelOneArcLawKvo::Set;
  void Set(double t1, double v1, int order1, double t2, double v2, int order2);
  void GetNullDerivativeOrders(int& order1, int& order2) const;
  void SetNullDerivativeOrders(int order1, int order2);

  void Dump(QelKvoOutput& output) const override;

  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  std::unique_ptr<QelMathFunctionX> MakePiece(double length, double v1, double v2) const override;
  void Stretch(const std::vector<double>& params, double factor) override;
  void CopyDefinition(const QelLawKvo& other) override;

 private:
  int _order1 = 0;
  int _order2 = 0;
};
