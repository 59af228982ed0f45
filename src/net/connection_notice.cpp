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
  for (const Ref<PopupBase>& popup : std::vector(Managers::Popup().PopupList))
    if (popup && popup->paramBase == notice) Managers::Popup().ClosePopup(popup);
}

OutageNotice::~OutageNotice() {
  if (indicator_ && !wasBusy_) indicator_->ShowLoading(false);
}

Routine OutageNotice::Show() {
  if (!indicator_) {
    indicator_ = &Managers::Indicator();
    wasBusy_ = indicator_->IsShow();
  }
  ShowConnectionNotice(LocalizeWapper::GetString("TEXT_NC_LOGIN_ANS_E107"), nullptr);
  const auto notice = RunState<LatestNotice>().param;
  co_await notice->Gone;  // another message can take its place
  indicator_->ShowLoading(true);
  indicator_->SetCheckTime(false);  // a silent service takes longer
}

}  // namespace client
