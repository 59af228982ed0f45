/*
 * A toast popup and its parameter, which carries one queued alarm from the manager to the popup
 * that shows it.
 */
#pragma once
#include "app/popups/popup.h"

namespace client {

class SpriteSetter;

struct PopupAlramController_Param : Popup_Param {
  AlarmInfo info;
};

// A toast: it closes itself, and moves up when the next one comes.
class PopupAlramController : public PopupBase {
  COMPONENT(PopupAlramController, PopupBase)
 public:
  // Used when the alarm names no template.
  static constexpr std::string_view PopupName = "Popup_Alarm_New";
  static constexpr std::string_view PopupName_Reward = "Popup_Alarm_Reward";
  static void CreatePopup(std::string popupName, std::shared_ptr<PopupAlramController_Param> param);

  Ref<Text> Text_Contents;
  Ref<SpriteSetter> Image_Icon;
  Ref<Image> Reward_Icon;
  bool destroyPop = true;

  void OnCreatePopup(std::shared_ptr<Popup_Param> param) override;
  // Also starts the timer that ends in CloseWindow, so the display time counts from this call.
  void InitializeAlramPopup(const AlarmInfo& info, bool destroy);
  void CloseWindow();
  void MoveUp();

 protected:
  void OnDestroyed() override;
};

}  // namespace client
