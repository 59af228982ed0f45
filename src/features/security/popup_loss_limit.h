#pragma once

#include "app/popups/popup_base.h"
#include "platform_sdk/web_view_types.h"
#include "protocol/Kavrin/Lobby/LawLimitMoneyInfo_Ans.h"

namespace client {

// The platform's pages use a code of their own for Hold'em.
inline constexpr int kPlatformHoldemCode = 1008;

// The player's daily loss limit, which the platform's page changes twice a month at most.
class PopupLossLimit : public PopupBase {
  COMPONENT(PopupLossLimit, PopupBase)
 public:
  static constexpr char PopupName[] = "PopupLossLimit";
  static constexpr int64_t LOSS_MONEY_UNIT = 33'000'000'000'000, LOSS_MONEY_SET_COUNT = 2;

  Ref<Text> _txtDailyLossLimit;
  Ref<Button> _btnLossLimit;
  Ref<Text> _txtSettingCount;
  int GameCode = 0;

  static void Open(int gameCode);
  void SetData(const Kavrin::Lobby::LawLimitMoneyInfo_Ans& answer);
  void OnBtnLossLimitClicked() { Forget(ChangeLimit()); }
  // Whether the limit was changed on the page, and the lobby server told.
  static Task<bool> ShowLimitLoss(int gameCode, std::string pid);

 protected:
  void OnStarted() override;

 private:
  Routine ChangeLimit();
};

}  // namespace client
