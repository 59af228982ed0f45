/*
 * Shows the daily loss limit with the number of changes used, and leads to the platform page that
 * changes it. Open asks the lobby server first and creates the popup only after an answer without
 * an error. A change runs in a fixed order: certification, the web page, a message to the lobby
 * server, then a new query whose answer redraws the popup.
 */
#include "features/security/popup_loss_limit.h"

#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/popups/open_popup.h"
#include "app/popups/popup_base.h"
#include "app/screen.h"
#include "lobby/flows/law_limit_money_datas.h"
#include "platform_sdk/web_view_types.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/Lobby/LawLimitMoneyInfo_Req.h"
#include "protocol/Kavrin/Lobby/LimitMoneyChange_Req.h"

namespace client {

using namespace Kavrin::Lobby;

FIELDS(PopupLossLimit, _txtDailyLossLimit, _btnLossLimit, _txtSettingCount)

namespace {

Routine AskAndOpenLossLimit(int gameCode) {
  BusyScope busy;
  auto answer = co_await NetworkHelper::SendToLobbyServer(LawLimitMoneyInfo_Req());
  if (answer->errorCode != 0) {
    Forget(Dialogs::TellErrorCode(answer->errorCode));
    co_return;
  }
  co_await OpenPopup<PopupLossLimit>(POPUP_DEPTH::DIALOG, [&](auto& popup) {
    popup.GameCode = gameCode;
    popup.SetData(*answer);
  });
}

}  // namespace

void PopupLossLimit::Open(int gameCode) { Forget(AskAndOpenLossLimit(gameCode)); }

void PopupLossLimit::OnStarted() {
  _btnLossLimit->onClick.Add(this, &PopupLossLimit::OnBtnLossLimitClicked);
}

void PopupLossLimit::SetData(const LawLimitMoneyInfo_Ans& answer) {
  // The shared copy is updated as well, because the loss limit alarm builds its texts from it.
  Managers::Data().LawLimitMoney().dailyLoseMoneyLimit = answer.dailyLoseMoneyLimit;
  // Each LOSS_MONEY_UNIT counts as 10 in the text: a limit of 66,000,000,000,000 gives 2 * 10 =
  // 20.
  _txtDailyLossLimit->text = LocalizeWapper::Format(
      "LOSS_LIMIT_UI_DAILY_LOSS_LIMIT_FORMAT", answer.dailyLoseMoneyLimit / LOSS_MONEY_UNIT * 10);
  _txtSettingCount->text = LocalizeWapper::Format("LOSS_LIMIT_UI_MONTHLY_LOSS_LIMIT_FORMAT",
                                                  answer.changeCount, LOSS_MONEY_SET_COUNT);
  _btnLossLimit->interactable = answer.changeCount < LOSS_MONEY_SET_COUNT;
}

Routine PopupLossLimit::ChangeLimit() {
  // Copied before the first wait, since the popup may be destroyed while this routine is
  // suspended.
  int gameCode = GameCode;
  if (!co_await Dialogs::AskForCertification()) co_return;
  if (!co_await ShowLimitLoss(gameCode, MyInfo::Instance().PID())) co_return;
  auto answer = co_await AskLobby(LawLimitMoneyInfo_Req());
  // The popup can be gone by the time the answer comes, and SetData writes to its texts.
  if (answer->errorCode == 0 && !IsDestroyed()) SetData(*answer);
}

Task<bool> PopupLossLimit::ShowLimitLoss(int gameCode, std::string pid) {
  auto state = co_await Managers::VyrexWebView().ShowLimitLoss(gameCode, pid, {});
  // A page that ends in another state counts as no change: the server is not told, and ChangeLimit
  // stops without a new query.
  if (state != vyrex::WebState::Success) co_return false;
  co_await NetworkHelper::SendToLobbyServer(LimitMoneyChange_Req());
  co_return true;
}

}  // namespace client
