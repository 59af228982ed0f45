/*
 * Tells the player about insurance taken out or paid on money and gold, and closes the
 * confirmation at the Blackjack table. OpenAsync makes the notice's popup, fills it through Init
 * and takes the notice off the shared queue in the same step.
 */
#include "features/shop/money/insurance_popups.h"

#include "app/data/small_datas.h"
#include "app/hub/context_manager.h"
#include "app/hub/msg_box.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "protocol/Kavrin/Lobby/InsuranceType.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"
#include "tables/blackjack/blackjack_game_scene_root.h"

namespace client {

using Kavrin::Lobby::InsuranceType;
using Kavrin::Lobby::MoneyInsurance_Ntf;

FIELDS(PopupMoneyInsurance, TxtTitle, TxtDesc)
FIELDS(PopupInsuranceInfo)
FIELDS(Popup_Insurance, txtTitle, txtMsg, btnConfirm)
METHODS(Popup_Insurance, OnClickConfirm)

namespace {

// An unknown type gives an empty text; the popup still opens, with only its title.
std::string DescribeInsurance(InsuranceType type, const std::string& amount) {
  using enum InsuranceType;
  auto text = [&](std::string_view key) { return LocalizeWapper::Format(key, amount); };
  switch (type) {
    case InsuranceType_MoneyRegist: return text("TEXT_MSGMANAGER_FC_IN_NTF_PAY_REG");
    case InsuranceType_MoneyPayment: return text("TEXT_MSGMANAGER_FC_IN_NTF_5PAY");
    case InsuranceType_GoldRegist: return text("TEXT_MSGMANAGER_FC_IN_NTF_PAY_REG_G");
    case InsuranceType_GoldPayment: return text("TEXT_MSGMANAGER_FC_IN_NTF_5PAY_G");
    default: return {};
  }
}

}  // namespace

Routine PopupMoneyInsurance::OpenAsync(Held<MoneyInsurance_Ntf> notice) {
  // Holds its own copy of the handle, since it may run after OpenAsync has returned its routine.
  auto fill = [notice](PopupMoneyInsurance& popup) {
    popup.Init(*notice);
    // Compares addresses, not contents, so another notice with equal values stays queued. If the
    // notice was never queued, nothing is erased.
    std::erase_if(Managers::Data().MoneyInsurance().ListMoneyInsurance,
                  [&](const auto& queued) { return queued.Get() == notice.Get(); });
  };
  return Dialogs::ShowUntilGone<PopupMoneyInsurance>(fill);
}

void PopupMoneyInsurance::Init(const MoneyInsurance_Ntf& notice) {
  const auto type = static_cast<InsuranceType>(notice.type);
  const int64_t amount = notice.insurance.insuranceMoney;
  DebugLog::KELog(Format("Type : {0} param.MoneyInsurance.insuranceMoney ={1}", type, amount));
  TxtTitle->text = LocalizeWapper::GetString("TEXT_MSGMANAGER_INSURANCE");
  TxtDesc->text = DescribeInsurance(type, Utils::Money::GetMoneyMarkString(amount, 2));
}

void PopupInsuranceInfo::Open() {
  Managers::Popup().CreatePopup<PopupInsuranceInfo>(PopupName, POPUP_DEPTH::DIALOG);
}

void Popup_Insurance::OnClickConfirm() {
  // The table's scene may be gone by now, in which case there is no mark to clear.
  if (auto table = Managers::Context().BlackjackScene()) table->Data.bPassedByShop = false;
  object->Destroy();
}

void Popup_Insurance::OnDestroyed() {
  // Done on destruction rather than on confirmation, so the message boxes are released however the
  // popup goes. The test covers destruction when the managers no longer exist.
  if (Managers::IsCreate()) Managers::MsgBox().SetReady();
  Base::OnDestroyed();
}

}  // namespace client
