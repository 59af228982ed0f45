/*
 * Shows and withdraws the popups about lost connections and busy services. The run's state holds
 * the parameters of the latest notice, by which CloseConnectionNotice finds it whether it is open
 * or still waiting. OutageNotice::Show takes turns with the loading indicator: it hides it, waits
 * for a button, and shows it again for the next attempt.
 */
#include "net/connection_notice.h"

#include "app/hub/managers.h"
#include "app/popups/loading.h"
#include "app/popups/popup_common_msg.h"
#include "app/texts/localize.h"

namespace client {

namespace {

struct LatestNotice {
  std::shared_ptr<Popup_Param> param;
};

}  // namespace

void ShowConnectionNotice(std::string text, std::function<void()> onConfirm, int errorCode) {
  RunState<LatestNotice>().param =
      PopupCommonMsg_Title::CreateError(errorCode, std::move(text), std::move(onConfirm));
}

void CloseConnectionNotice() {
  const auto notice = std::exchange(RunState<LatestNotice>().param, nullptr);
  if (!notice) return;
  notice->Gone.Set();  // it may yet be waiting to open
  // Loops over a copy, as closing a popup may change the list.
  for (const Ref<PopupBase>& popup : std::vector(Managers::Popup().PopupList))
    if (popup && popup->paramBase == notice) Managers::Popup().ClosePopup(popup);
}

OutageNotice::~OutageNotice() {
  if (indicator_ && !wasBusy_) indicator_->ShowLoading(false);
}

Task<bool> OutageNotice::Show(std::string otherWay) {
  // Only the first call looks: later ones would find the indicator that Show itself turned on and
  // take it for somebody else's.
  if (!indicator_) {
    indicator_ = &Managers::Indicator();
    wasBusy_ = indicator_->IsShow();
  }
  indicator_->ShowLoading(false);  // it would cover the buttons
  const std::string text = LocalizeWapper::GetString("TEXT_NC_LOGIN_ANS_E107");
  const auto isOtherWay = std::make_shared<bool>();
  // Only the one-button form becomes the latest notice, which CloseConnectionNotice can close.
  if (otherWay.empty())
    ShowConnectionNotice(text, nullptr);
  else
    Managers::Popup().CreateTwoBtnMsgPopup({}, text,
                                           {.txtCancel = std::move(otherWay),
                                            .onCancel = [isOtherWay] { *isOtherWay = true; },
                                            .enableBackButton = false});
  co_await While(&PopupCommonMsg_Title::IsOpen);  // also what has taken its place
  if (*isOtherWay) co_return false;
  indicator_->ShowLoading(true);
  indicator_->SetCheckTime(false);  // a silent service takes longer
  co_return true;
}

}  // namespace client
