#pragma once
// The small windows of the missions.
#include "app/popups/popup_base.h"
#include "protocol/Kavrin/PRICE_TYPE.h"
#include "protocol/Kavrin/REWARDTYPE.h"

namespace client {

// The question before a refresh or an extra dash.
class PopupMissionConfirm : public PopupBase {
  COMPONENT(PopupMissionConfirm, PopupBase)
 public:
  using Action = std::function<void()>;
  static constexpr std::string_view PopupName = "PopupMissionConfirm";

  Ref<Text> _txtTitle, _txtMsg, _txtCount;
  Ref<Image> _imgRewardIcon;

  // Both return a completion that is set once the popup is gone.
  static Completion<> Open(std::string title, std::string message, std::string button,
                           Action confirm, Action cancel);
  static Completion<> Open(std::string title, std::string message, Kavrin::PRICE_TYPE priceType,
                           std::string button, Action confirm, Action cancel);

  void OnClick_Confirm();
  void OnClickClose() override;

 private:
  Action _confirmEvent, _cancelEvent;
};

// What a claimed mission gave.
class PopupMissionComplete : public PopupBase {
  COMPONENT(PopupMissionComplete, PopupBase)
 public:
  static constexpr std::string_view PopupName = "PopupMissionComplete";

  Ref<Text> _txtPoint, _txtCount;
  Ref<Image> _imgRewardIcon;

  static void Open(int point, Kavrin::REWARDTYPE rewardType, int64_t count);
};

// Slides in from the top when a mission is completed, and leaves by itself.
class PopupMissionNotice : public PopupBase {
  COMPONENT(PopupMissionNotice, PopupBase)
 public:
  static constexpr std::string_view PopupName = "PopupMissionNotice";

  Ref<SceneObject> Content;
  float _delay = 0;
  float _moveToPosY = -120, _moveUpToPosY = 55;
  float _moveTime = 1, _showTime = 2;

  static void Open(float delay);  // in seconds

 protected:
  void OnStarted() override { StartRoutine(Move()); }

 private:
  Routine Move();
};

}  // namespace client
