#include "net/connection_notice.h"

#include "app/hub/managers.h"
#include "app/popups/popup_common_msg.h"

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

}  // namespace client
