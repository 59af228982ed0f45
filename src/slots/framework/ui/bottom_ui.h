#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/types.h"

namespace slots {

// The control bar under the reels: spin, auto spin, bets, balance and wins. It follows the
// machine's events and reports the player's taps; it never talks to the server.
class BottomUI : public Component, public Describable {
  COMPONENT(BottomUI, Component)
 public:
  enum class SummaryAnimType { Default, Blink, Transition, Highlight1, Highlight2, Highlight3 };
  enum class TotalWinVisualType { Coins, Summary };
  enum class CurrentWinVisualType { Coins, Image };
  enum class BetFrespinDisplayType { Size, Object };  // how the bets make room in free spins
  struct ButtonSpriteInfo {
    RECORD(ButtonSpriteInfo)
    Ref<Image> image;
    Ref<Sprite> highlighted, pressed, disabled;
  };

  static constexpr float THRESHOLD_REQUEST_TOTALBET = 0.2f;  // seconds between two bet requests

  // --- content. What is marked as optional may be missing.
  Ref<SceneObject> root;
  float hidePosY = -250;
  float autoSpinInterval = 2;  // seconds that the spin button is held for the auto spins
  Ref<Button> paytableButton;
  bool useKMB = false;
  float balanceDuration = 0.5f;
  Ref<Text> balanceText;  // optional
  Ref<Button> spinButton;
  ButtonSpriteInfo normalSpinButtonSpriteInfo, featureSpinButtonSpriteInfo;
  Ref<Button> stopButton;  // optional: in place of the spin button while the reels can be stopped
  ButtonSpriteInfo normalStopButtonSpriteInfo, featureStopButtonSpriteInfo;
  Ref<Animator> spinButtonLightAnim;  // optional: sweeps over the idle spin button
  float spinButtonLightAnimStartDelay = 1, spinButtonLightAnimInterval = 5;
  Ref<Button> autoSpinButton;  // in place of the spin button while auto spin runs
  Ref<Text> autoSpinCountText;
  Ref<CanvasGroup> winCoinsRoot;
  Ref<Text> currentWinCoins, totalWinCoins;
  Ref<Image> totalWinImage;        // where the current win is not shown
  Ref<SceneObject> winCoinEffect;  // of a normal win
  Ref<SceneObject> winCoinShowerEffect, winCoinShowerBgEffect;  // of a mini win
  Ref<CanvasGroup> summaryRoot;
  Ref<Text> summaryText;
  Ref<Animator> summaryAnimator;             // optional
  Ref<SceneObject> betRoot, betButtonsRoot;  // the second optional
  Ref<Button> betUpButton, betDownButton;
  Ref<Text> totalBetText;
  Ref<Image> totalBetImage, averageBetImage;  // optional
  Ref<Button> maxBetButton;
  BetFrespinDisplayType betFrespinDisplayType = BetFrespinDisplayType::Size;
  float betNormalWidth = 0, betNormalTextWidth = 0, betFeatureWidth = 0, betFeatureTextWidth = 0;
  Ref<SceneObject> betFreeRoot;
  Ref<Text> totalBetFreeText;  // optional
  Ref<SceneObject> freespinRoot;
  Ref<Text> FreeSpinText;
  Ref<SceneObject> settingRoot;   // the choice of auto spins
  Ref<SceneObject> settingBlock;  // catches touches beside it
  Ref<Animator> settingAnimator;
  std::string settingOpenTrigger = "Open", settingCloseTrigger = "Close";
  float settingDisableDuration = 0.2f, settingAutoSpinDelay = 0.1f;
  Ref<SoundPlayer> coinShowerSFX;

  Event<> OnSpinStart;  // or to stop the reels, or to skip
  Event<bool> OnAutoSpinValueChange;
  Event<int64_t> OnTotalBetChange;  // the wanted one
  Event<> OnPaytable;
  Event<> OnMaxbet;

  // --- run-time state
  int AutoSpinCount = 0;                             // those left; -1: no end
  bool enableSkip = false, enableForceStop = false;  // told by the machine in this spin
  bool ignoreReelModeEvent = false;  // a machine changes the mode without changing the bar

  void Initialize(Ref<SlotMachine> slotMachine, bool showFreespinCounting);
  void SetActive(bool show, bool animation) { show ? Show(animation) : Hide(animation); }
  void Show(bool animation);
  void Hide(bool animation);
  bool IsAutoSpin() const { return AutoSpinCount != 0; }
  void SetAutoSpin(bool on) { SetAutoSpin(on ? -1 : 0, 0); }
  void SetAutoSpin(int count, float delay);

  void SetBalance(int64_t coins);
  void SetTotalBet(int64_t totalBet);
  void RequestTotalBet(int64_t totalBet);  // for taps elsewhere; drops those in quick succession
  void SetFreeSpins(int current, int total);
  void SetCurrentWinCoins(int64_t coins, float duration, WinGrade grade, bool coinInit);
  void SetTotalWinCoins(int64_t coins, float duration);
  int64_t GetTotalWinCoins() const;
  void SetSummary(std::string_view text, bool ignoreLetterCase = false);
  void SetSummaryAnimation(SummaryAnimType type);
  void SwapNormalMode();
  void SwapFreespinMode();
  void SwapLinkRespinMode();
  void SetupExternalIcon(Ref<SceneObject> icon);  // in place of the paytable's button
  void SetBetUpButtonInteractable(bool on);
  void SetBetDownButtonInteractable(bool on);

  Ref<Button> GetSpinButton() const { return spinButton; }
  bool GetSpinButtonInteractable() const;
  bool GetAutoSpinButtonInteractable() const;
  bool IsBetUpButtonActivated() const;
  bool IsBetDownButtonActivated() const;
  // In the world, for what flies there.
  Vec2 GetBetUpButtonPosition() const;
  Vec2 GetBetDownButtonPosition() const;
  Vec2 GetMaxBetButtonPosition() const;
  Vec2 GetTotalWinCoinsPosition() const;
  Vec2 GetFreeSpinPosition() const;

  // --- the buttons, as content binds them. The spin button spins when it is released, so that it
  // can be held.
  void OnSpinButtonClick() { OnSpinStart(); }
  void OnSpinButtonDown();
  void OnSpinButtonUp();
  void OnSpinButtonExit();
  void OnAutoSpinButtonClick() { SetAutoSpin(false); }
  void OnAutoCountButtonClick(int count);
  void OnBetUpButtonClick();
  void OnBetDownButtonClick();
  void OnBetMaxButtonClick();
  void OnPaytableButtonClick() { OnPaytable(); }
  void CloseSetting();
  void HideSetting();

  void OnStateChange(const std::string& state);
  virtual void OnEnableSpinButton(bool on);
  virtual void OnEnableAutoSpinButton(bool on);
  virtual void UpdateButtons();

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void OnFrame() override;

  Ref<SlotMachine> slotMachine_;
  bool useSpinUiForSlotMachine_ = false;  // a feature has taken the spin button over

 private:
  void OnMachineTotalBetChange(int64_t);
  void OnUseSpinUI(bool on);
  void OnChangeReelMode(ReelMode mode);
  void UpdateSummary();

  void ShowSpin(bool interactable);
  void ShowStop();
  void UpdateAverageBet();
  void SetPaytable(bool on);
  void SwapSprites(bool feature);
  void ShowBetArea(bool withFreeSpins);
  void ShowBetChoice(bool show);

  void SetNumberOn(Ref<Text> text, int64_t value, float duration, std::string_view prefix = {});
  bool IsInFeature() const;
  void ShowCurrentWin(CurrentWinVisualType visual);
  void ShowTotalWin(TotalWinVisualType visual);
  void PlayCoinShower(float duration);
  void StopCoinShower();

  void OpenSetting();
  Routine UpdateCoinEffectScale();
  Routine SweepLight();
  Routine PlaySummaryAnimations();

  Vec3 defaultRootPos_;
  bool showFreespinCounting_ = true;
  bool enableSpinButton_ = false;  // the spin button is idle and usable
  bool isSpinButtonDown_ = false, isSettingOpen_ = false;
  double spinButtonDownTime_ = 0;
  double betRequestTime_ = -THRESHOLD_REQUEST_TOTALBET;
  std::vector<Ref<ParticleSystem>> coinShowerEffectList_;
  Ref<SceneObject> externalIcon_;
  std::deque<SummaryAnimType> summaryAnimQueue_;
  RoutineHandle summaryPlayer_;
};
ENUM_NAMES(BottomUI::SummaryAnimType, Default, Blink, Transition, Highlight1, Highlight2,
           Highlight3)
ENUM_NAMES(BottomUI::BetFrespinDisplayType, Size, Object)

}  // namespace slots
