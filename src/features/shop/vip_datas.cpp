/*
 * Measures next month's payments against a target grade's payAmount, as a gauge fill and as the
 * amount still missing.
 */
#include "features/shop/vip_datas.h"

namespace client {

FIELDS(VIPDatas)

float VIPDatas::GetTargetVIPGradeGaugeValue(int nextGrade, int targetGrade) const {
  constexpr float kStep = 0.2f;
  const Kavrin::VIPInfo* target = GetVIPGradeBenefit(targetGrade);
  if (!target || target->payAmount == 0) return 0;
  const float paid = static_cast<float>(NextMonthPayAmount) / static_cast<float>(target->payAmount);
  // Grade 3 with half the target paid gives 2 * 0.2 + 0.5 * 0.2 = 0.5.
  return std::min(static_cast<float>(nextGrade - 1) * kStep + std::min(paid, 1.f) * kStep, 1.f);
}

int VIPDatas::GetTargetVIPGradeRequiredAmount(int targetGrade) const {
  const Kavrin::VIPInfo* target = GetVIPGradeBenefit(targetGrade);
  if (!target || target->payAmount == 0) return 0;
  return std::max(target->payAmount - NextMonthPayAmount, 0);
}

}  // namespace client
