#pragma once
// The attendance bonus. The server grants it; the client only shows it.
#include "app/popups/popup_base.h"
#include "protocol/Kavrin/DailyBonusInfo.h"
#include "protocol/Kavrin/DailyBonusModel.h"
#include "protocol/Kavrin/Lobby/DailyBonusList_Ans.h"
#include "protocol/irux_msg.h"

namespace client {

namespace DailyBonusHelper {
bool IsReceiveReward();  // today's bonus has yet to be shown
void ReceiveReward();
}  // namespace DailyBonusHelper

namespace DailyBonusTasks {
Task<Msg<Kavrin::Lobby::DailyBonusList_Ans>> GetDailyBonusList();
Routine OpenDailyBonusPopup();  // ends when it has closed, or at once if anything fails
}  // namespace DailyBonusTasks

// One day of the cycle.
class PopupDailyBonusItem : public Component {
  COMPONENT(PopupDailyBonusItem, Component)
 public:
  Ref<Text> _txtDay, _txtReward;
  Ref<SceneObject> _tfReward, _goDim, _goFocus;

  virtual void SetItemData(const Kavrin::DailyBonusModel& model);

 protected:
  // Returns whether the reward is in the catalogue.
  bool Show(const Kavrin::DailyBonusModel& model, std::string_view iconFormat);
};

// A large cell, which names an item in the server's words.
class PopupDailyBonusCompleteItem : public PopupDailyBonusItem {
  COMPONENT(PopupDailyBonusCompleteItem, PopupDailyBonusItem)
 public:
  Ref<SceneObject> _goFocusNotice;
  Ref<Button> _btnInfo;

  void SetItemData(const Kavrin::DailyBonusModel& model) override;
};

struct PopupDailyBonus_Param : Popup_Param {
  Kavrin::DailyBonusInfo data;
};

class PopupDailyBonus : public PopupBase {
  COMPONENT(PopupDailyBonus, PopupBase)
 public:
  static constexpr std::string_view PopupWelcomeBonusName = "PopupWelcomeBonus";
  static constexpr std::string_view PopupDailyBonusName = "PopupDailyBonus";
  static constexpr std::string_view PopupWelcomeBackBonusName = "PopupWelcomeBackBonus";

  std::vector<Ref<PopupDailyBonusItem>> _items;

  static Routine OpenAsync(Kavrin::DailyBonusInfo info);  // ends when it has closed
  void OnCreatePopup(std::shared_ptr<Popup_Param> param) override;
};

}  // namespace client
