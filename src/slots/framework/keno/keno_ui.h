#pragma once
// What keno machines have in place of the common control bar and win popups.
#include "engine/ui/graphic.h"
#include "slots/framework/ui/bottom_ui.h"
#include "slots/framework/ui/popups/feature_popups.h"

namespace slots {

class KenoBottomUI : public BottomUI {
  COMPONENT(KenoBottomUI, BottomUI)
 public:
  Ref<Button> quickPickButton, eraseButton;
  Event<> OnErase, OnQuickPick;

  void OnQuickPickButtonClick() { OnQuickPick(); }
  void OnEraseButtonClick() { OnErase(); }
  void UpdateButtons() override;
};

// A drawn number in the win popup. Machines derive theirs from it, and play them.
class KenoWinPopupBall : public Component {
  COMPONENT(KenoWinPopupBall, Component)
 public:
  std::vector<Ref<Text>> numbers;
  Ref<SceneObject> hitBall, freeHitBall;
  Ref<Animator> hitBallAnim, freeHitBallAnim;  // none: those of the balls

  virtual void Initialize(const std::string& number, bool free);
  virtual void Play() {}

 protected:
  void OnCreated() override;

 private:
  bool isInitialized_ = false;
};

// Shows the win and, ball after ball, the numbers that made it. It closes once all have been seen.
class KenoWinPopup : public BigWinPopup {
  COMPONENT(KenoWinPopup, BigWinPopup)
 public:
  enum class WinType {
    HIT_5 = 0,
    HIT_6,
    HIT_7,
    HIT_8,
    HIT_9,
    HIT_2,
    HIT_3,
    HIT_4,
    JACKPOT_MINOR = 15,
    JACKPOT_MAJOR,
    JACKPOT_GRAND,
    NONE,
  };
  struct DisplayInfo {
    RECORD(DisplayInfo)
    std::vector<Ref<SceneObject>> objects;
    void SetActive(bool active) const;
  };
  struct WinDisplayInfo {
    RECORD(WinDisplayInfo)
    WinType winType = WinType::NONE;
    DisplayInfo display;
  };

  Ref<SceneObject> ballRoot;
  Ref<Graphic> emptyGraphic;  // optional: catches touches
  float ballShowTime = 0;     // between two balls
  float closeDelayTime = 0;   // after the confirm button
  DisplayInfo commonHitDisplay, commonJackpotDisplay;
  std::vector<WinDisplayInfo> winDisplayList;
  Ref<SoundPlayer> minorJackpotSound, majorJackpotSound, grandJackpotSound;  // optional

  virtual void Initialize(int64_t coins, WinType winType, std::vector<Ref<KenoWinPopupBall>> balls,
                          bool vibrate, std::optional<WinSoundInfo> winSoundInfo);
  void ShowBall();  // called by the animation that opens the popup
  void Close() override;
  void OnConfirm() override;
  static bool IsJackpot(WinType type);

 protected:
  void OnCreated() override;

 private:
  Routine ShowBalls();
  Routine CloseAfterBalls();

  std::vector<Ref<KenoWinPopupBall>> ballList_;
  bool isEndBallShow_ = false, onBtnClicked_ = false;
  float ballShowTimeRef_ = 0;  // the one in force
  RoutineHandle close_;
  Ref<SoundPlayer> winSoundOriginBuffer_;  // as content has it
};
ENUM_NAMES(KenoWinPopup::WinType, HIT_5, HIT_6, HIT_7, HIT_8, HIT_9, HIT_2, HIT_3, HIT_4,
           JACKPOT_MINOR, JACKPOT_MAJOR, JACKPOT_GRAND, NONE)

// By how much a win is multiplied. Content or the machine closes it.
class KenoMultiplePopup : public PopupBehaviour {
  COMPONENT(KenoMultiplePopup, PopupBehaviour)
 public:
  Ref<Text> multipleText;
  Ref<Button> button;
  Ref<SoundPlayer> openSound;

  virtual void Initialize(int64_t multiple);
  virtual void OnConfirm() {}
};

}  // namespace slots
