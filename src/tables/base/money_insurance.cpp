#include "tables/base/money_insurance.h"

#include "app/base/event.h"
#include "app/base/proc_script.h"
#include "app/screen.h"
#include "protocol/Kavrin/Lobby/InsuranceType.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"

namespace client {

bool ApplyMoneyInsurance(const Kavrin::Lobby::MoneyInsurance_Ntf& notice) {
  using enum Kavrin::Lobby::InsuranceType;
  auto type = static_cast<Kavrin::Lobby::InsuranceType>(notice.type);
  bool isOfChips = type == InsuranceType_GoldRegist || type == InsuranceType_GoldPayment;
  if (isOfChips) MyInfo::Instance().SetCoin(notice.userMoney);
  if (type == InsuranceType_MoneyRegist || type == InsuranceType_MoneyPayment)
    MyInfo::Instance().SetMoney(notice.userMoney);
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
  return isOfChips;
}

void DeleteStepsOfTable(ProcScript& steps) {
  steps.DeleteAllProc({"_MoneyInsurance", "Proc_OverMoney"});
}

}  // namespace client
