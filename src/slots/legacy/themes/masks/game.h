#pragma once
#include "slots/legacy/bonus/hosted/hosted_game.h"
#include "slots/legacy/bonus/wheel/multi_step_wheel.h"
#include "slots/legacy/components/buttons/button_base.h"
#include "slots/legacy/themes/masks/rollers.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

// Runs the mask game: five spins, then a second game that may lead to the wheel. The bonus list is
// the total, the game, the wheel's outcome (above 1 where there is a wheel) and the five wins. It
// saves five bytes: the spins made, the three masks of the last one, and the stage.
class MatchingMaskMessageSender : public HostedBonusGame {
  COMPONENT(MatchingMaskMessageSender, HostedBonusGame)
 public:
  static constexpr int kSpins = 5;
  static constexpr float kBlinkTime = 0.3f;

  Ref<ButtonBase> spinButton;
  Ref<zqLudraText> winScore;
  Ref<CasinoText> convertWinScore;
  Ref<SceneObject> winBox;
  std::vector<Ref<Sprite>> winBoxSprites;  // by the row of the pay table
  Ref<Animator> panelSecond;
  Ref<SpriteRenderer> bigPanelSecond;  // shrinks onto the panel
  Ref<Animator> panelEffect;
  Ref<zqLudraText> currentTouchCount;
  int spinShuffleCount = 0;
  float waitingTime = 0;  // before a win is shown
  Ref<SceneObject> wheel;

  Ref<SpriteRenderer> winBoxSprite;
  int64_t totalScore = 0, remainderScore = 0;
  int spinCount = 0;
  bool isSecond = false;  // the wheel is won

  void BonusGameRestoreDataSave(const SlotInfoRestoreDataBonus& data);
  Routine StartBonusGame(SlotBonusGameInfo start);
  Routine SpinButtonTouch();
  Routine SecondGameButton();
  void OnSTOCallbackFirst() { StartRoutine(SpinButtonTouch()); }
  void OnSTOCallbackSecond() { StartRoutine(SecondGameButton()); }
  Routine FirstAddScoreCallback(int64_t shownWin);
  void OnWheelEndEvent(WHEELSTEP step);
  void WheelAddScoreEnd(int64_t /*shownWin*/) { manager->Result(); }

 protected:
  void OnCreated() override;

 private:
  enum Stage : uint8_t { kSpinning, kSecondStarted, kWheelStarted };

  bool IsWaiting() const { return spinButton->state != ButtonBase::BUTTON_STATE::DISABLE; }
  int64_t WinOf(int spin) const;
  void CloseButton();
  void ShowSpinsLeft(int count) { currentTouchCount->SetText(std::to_string(count)); }
  void ShowWinBox();
  void SaveStage(Stage stage);
  Routine OfferSecondGame();
  Routine FadeBigPanel();
  bool IsRecordSound() const;
  Routine Restore();
  Routine RestoreSecondGame(Stage stage);

  Ref<MatchingMaskManager> manager;
  Ref<MultiStepWheelController> wheelController;
  Vec3 bigPanelPosition_, bigPanelScale_;
  Bytes restoreData;
};

}  // namespace client::legacy
