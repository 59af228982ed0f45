// What the lobby server says of the player's account.
#include "app/base/event.h"
#include "app/navigation/location.h"
#include "app/navigation/locator.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "features/security/over_money_data.h"
#include "features/security/popup_restriction.h"
#include "features/security/popup_upp.h"
#include "lobby/flows/law_limit_money_datas.h"
#include "lobby/flows/on_lobby.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/AdminUser_Ntf.h"
#include "protocol/Kavrin/Lobby/GoldBank_Ans.h"
#include "protocol/Kavrin/Lobby/LawLimitMoneyInfo_Ans.h"
#include "protocol/Kavrin/Lobby/LawLimitMoneyInfo_Ntf.h"
#include "protocol/Kavrin/Lobby/OverMoney_Ntf.h"
#include "protocol/Kavrin/Lobby/Restriction_Status_Ntf.h"
#include "protocol/Kavrin/Lobby/ThirdAuthStatus_Ntf.h"
#include "protocol/Kavrin/Lobby/UPPEnterGame_Ntf.h"
#include "slots/host/slot_game_process.h"

namespace client {

using namespace Kavrin::Lobby;

ON_LOBBY(AdminUser_Ntf) { MyInfo::Instance().AdminGrade = m->adminType; }
// The message itself is kept and takes the place of the previous one.
ON_LOBBY(ThirdAuthStatus_Ntf) { MyInfo::Instance().ThirdPasswordInfo = m; }
ON_LOBBY(LawLimitMoneyInfo_Ans) {  // asked for when the platform's page of the limit has closed
  // On an error the limit known so far stays.
  if (m->errorCode == 0)
    Managers::Data().LawLimitMoney().SetdailyLoseMoneyLimit(m->dailyLoseMoneyLimit);
}
ON_LOBBY_AFTER_LOGIN(LawLimitMoneyInfo_Ntf) {
  Managers::Data().LawLimitMoney().SetLawLimitMoneyInfoNtf(*m);
}

// KeepsBalance is asked first, so the machine's type is read only when it says yes. In all other
// cases the excess goes to MyInfo.
ON_LOBBY_AFTER_LOGIN(OverMoney_Ntf) {
  // The numbered machines react themselves.
  if (SlotGameProcess::KeepsBalance() &&
      SlotGameProcess::Instance().enSlotGameType == SLOT_GID_TYPE::TYPE_S2)
    return;
  MyInfo::Instance().ProcessOverMoney_Ntf(OverMoneyData(*m), 0);
}

ON_LOBBY(Restriction_Status_Ntf) {
  // Outside the lobby the notice is dropped; nothing here keeps it for later.
  if (Managers::Locator().Contain<Location_Lobby>()) Forget(Popup_Restriction::Open(m));
}

ON_LOBBY_AFTER_LOGIN(UPPEnterGame_Ntf) {
  Kavrin::UserInfo_VPClient& account = MyInfo::Instance().userInfo_client;
  account.uppLevel = m->uppLevel;
  account.uppPlayTime = m->uppPlayTime;
  account.uppFlag = m->uppFlag;
  account.uppBillingMoney = m->uppBillingMoney;
  // Comes after the fields are written, so that the check finds the new level, play time and
  // billing amount.
  Forget(Popup_UPP::CheckUpp());
}

// An answer from the bank ends in one of two kinds of message: a short notice, whose text is
// collected in notice, or an error dialog, which leaves notice empty. Only a success changes the
// account.
ON_LOBBY(GoldBank_Ans) {
  Kavrin::UserInfo_VPClient& account = MyInfo::Instance().userInfo_client;
  std::string notice;
  using enum Kavrin::ErrorCode;
  if (m->errorCode == static_cast<int>(ErrorCode_NotEnoughCoin)) {
    notice = LocalizeWapper::GetString("TEXT_LOBBYCTLR_GOLDBANK_E1009");
  } else if (m->errorCode == static_cast<int>(ErrorCode_OverMax)) {
    notice = LocalizeWapper::GetString("TEXT_WR_GB_E33");
  } else if (m->errorCode == 0) {
    // The amount is the fall in the bank's balance, so it must be worked out before goldBank is
    // overwritten: 5000 before and 2000 now gives 3000.
    notice =
        LocalizeWapper::Format("TEXT_LOBBYCTLR_GOLDBANK_OK",
                               Utils::Money::GetCommaNumber(account.goldBank - m->currentGoldBank));
    account.goldBank = m->currentGoldBank;
    account.goldBankFloat = m->currentGoldBankFloat;
    account.coin = m->currentGold;  // no change that the tables would show
  } else {
    Forget(Dialogs::TellErrorCode(m->errorCode));
  }
  // Empty means that the error dialog has already been started, so no second message appears.
  if (!notice.empty()) Managers::Popup().CreateMsgNotiPopup(std::move(notice));
  // Sent after the balances are set, because listeners redraw from them; a refusal sends it as
  // well.
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
  // Every branch reaches this line, since a refusal that skipped it would leave the loading
  // indicator up.
  Managers::Indicator().ShowLoading(false);
}

}  // namespace client
