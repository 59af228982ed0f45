/*
 * Sorts insurance notices by currency and clears the steps of a leaving player's table.
 */
#include "tables/base/money_insurance.h"

#include "app/base/proc_script.h"
#include "protocol/Kavrin/Lobby/InsuranceType.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"

namespace client {

bool TellsBalance(const Kavrin::Lobby::MoneyInsurance_Ntf& notice, bool ofChips) {
  using enum Kavrin::Lobby::InsuranceType;
  // A type outside the four below belongs to neither currency and gives false for both values of
  // ofChips.
  auto type = static_cast<Kavrin::Lobby::InsuranceType>(notice.type);
  return ofChips ? type == InsuranceType_GoldRegist || type == InsuranceType_GoldPayment
                 : type == InsuranceType_MoneyRegist || type == InsuranceType_MoneyPayment;
}

void DeleteStepsOfTable(ProcScript& steps) {
  // The names are the exceptions: steps to keep, not steps to delete.
  steps.DeleteAllProc({"_MoneyInsurance", "Proc_OverMoney"});
}

}  // namespace client
