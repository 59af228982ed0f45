/*
 * Declares the display side of the wheel bonus: the boards above the reels, the panels over the
 * machine, and a small helper that switches an object off. The HUD keeps the running score and
 * multiplier as plain values that can be read while their texts are still counting. The panels are
 * routines to be awaited, and the close methods only raise flags that those routines look at. Init
 * has to run before a panel is opened, because the machine is asked whether panels close by
 * themselves.
 */
#pragma once
#include "engine/animation/tween.h"
#include "slots/framework/types.h"

namespace slots::s1038 {

enum class HUDState { None, Normal, Wheel, Jackpot };

// The boards above the reels: the jackpots of each mode, and the counters of the wheel bonus.
class SlotMachineHUD1038 : public Component, public ISlotMachineListener {
  COMPONENT(SlotMachineHUD1038, Component)
 public:
  static constexpr std::string_view ANIM_GM = "Gm", ANIM_MM = "Mm", ANIM_OUT = "Out";
  static constexpr std::string_view LAST_SPIN_TRIGGER = "Last", TRIGGER_HIT = "Hit";

  // In seconds: how long a jackpot text counts to its new value, and the pause between two turns
  // of the rolling board.
  float jackpotTextAnimDuration = 0.5f, jackpotRollingInterval = 5;
  Ref<Animator> normalHUD, wheelHUD, jackpotHUD;
  std::vector<Ref<Text>> normalJackpotTexts, wheelBoardJackpotTexts, jackpotBoardJackpotTexts;
  Ref<Animator> bottomScore, spinCountAnimator, multiplierAnimator;
  Ref<Text> bottomScoreText, spinCountText, multiplierText;
  // Serves both as the counting time of the multiplier text and as the length of its hit
  // animation, so the two end together.
  float multiplierTextTime = 0;

  HUDState currentState = HUDState::None;
  // The goal of the score text and not what it shows at the moment. The same goes for the
  // multiplier below.
  int64_t CurrentWheelScore = 0;
  int CurrentMultiplier = 0;

  void OnSlotMachineStart() override;
  void UpdateAllJackpotTexts(int index, int64_t coins);
  void SetScore(int64_t value, float duration);
  void AddScore(int64_t value, float duration);
  void HideScoreBoard();
  void SetMultiplier(int value);
  // Builds on the stored value, so 2 followed by 3 shows 5. Adding to a sum of 0 counts as a
  // reset, with no hit.
  void AddMultiplier(int value) { SetMultiplier(CurrentMultiplier + value); }
  void SetSpinCount(int value);
  void SetLastSpin(int index);  // 1: the last spin runs, 2: it has paid
  void SetState(HUDState state);

 private:
  void OnChangeJackpotCoins(int index, int64_t coins, bool) { UpdateAllJackpotTexts(index, coins); }
  Ref<Animator> BoardOf(HUDState state) const;
  Routine RollingJackpotHUD(Ref<Animator> board);
  Routine MultiPlierHit();

  bool isFirst_ = false;
  // Kept apart from the animator so that SetState can hand it over again when a board comes in.
  int lastSpinIndex_ = 0;
  // Holds at most one rolling routine, because SetState stops the old one before it starts
  // another.
  RoutineHandle rolling_;
};

// The panels of the wheel bonus, which lie in the machine itself over a shared dim.
class SlotPopups1038 : public Component {
  COMPONENT(SlotPopups1038, Component)
 public:
  static constexpr std::string_view ANIM_GRADE = "Grade";
  static constexpr std::string_view TRIGGER_OUT = "Out", TRIGGER_JACKPOT = "jackpot";

  Ref<Image> dimmed;
  float dimmedDuration = 0.4f;
  Ease dimmedEase = Ease::OutCubic;
  float autoCloseDuration = 10, popupEndDelayTime = 0;
  Ref<Animator> wheelStart, wheelResult, wheelResultCount, jackpots;
  Ref<Text> wheelSpinText, wheelResulMulText, wheelResulCoinsText;
  float wheelResultCoinDuration = 0;
  std::vector<Ref<Text>> jackpotCoinTexts;  // by grade
  std::vector<Ref<ParticleSystem>> congratuParticles, jackpotParticles;
  Ref<SoundPlayer> startPopupSound, congratuPopupSound, jackpotPopupSound;

  void Init(Ref<SlotMachine> machine) { slotMachine_ = machine; }
  // Each ends when its panel is gone.
  Routine OpenWheelStart(int spinCount);
  Routine OpenWheelResult(int64_t coins, int multiplier);
  // The grade picks both the look of the panel and the text that gets the coins, so
  // jackpotCoinTexts must be in the order of the grades.
  Routine OpenWheelJackpot(int grade, int64_t coins);
  // Has an effect only while the panel is waiting, since the wait clears the flag when it begins.
  void CloseWheelStart() { wheelStartCloseTrigger_ = true; }
  void CloseWheelResult() { wheelResultCloseTrigger_ = true; }
  void CloseWheelJackpot() { wheelJackpotCloseTrigger_ = true; }
  void ShowDimmed();
  void HideDimmed();
  void AutoCloseStart();

 protected:
  void OnCreated() override;

 private:
  void Show(Ref<Animator> panel, Ref<SoundPlayer> sound);
  Routine WaitForClose(bool& closeTrigger);
  Routine PlayOut(Ref<Animator> panel, std::vector<Ref<ParticleSystem>> particles);

  Ref<SlotMachine> slotMachine_;
  // Stays 0 until OnCreated has read it from the image. A dim shown before that would fade to
  // nothing.
  float dimmedTargetAlpha_ = 0;
  // One flag for the timer, shared by the panels, and a separate one for each panel's own close
  // method. Either of the two ends a wait.
  bool autoCloseTrigger_ = false, wheelStartCloseTrigger_ = false;
  bool wheelResultCloseTrigger_ = false, wheelJackpotCloseTrigger_ = false;
  bool isJackpot_ = false;  // this bonus has had one
  RoutineHandle autoClose_;
};

// Lets a clip switch an object off.
class AnimationEventHelper1038 : public Component {
  COMPONENT(AnimationEventHelper1038, Component)
 public:
  Ref<SceneObject> target;  // none: its own
  void DeactvieTargetObject() { (target ? target : Ref<SceneObject>(object))->SetActive(false); }
};

}  // namespace slots::s1038
