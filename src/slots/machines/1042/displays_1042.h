#pragma once
// The displays around the reels: pot and gauge, jackpot board, respin counter, collected wins.
#include "engine/ui/describable.h"
#include "slots/framework/types.h"

namespace slots::s1042 {

// The pot that wilds fill, and the gauge of link games that leads to the super link game.
class SlotUI1042 : public Component, public Describable {
  COMPONENT(SlotUI1042, Component)
 public:
  static constexpr std::string_view BONUS_TRIGGER = "Bonus", RESET_TRIGGER = "Reset";
  static constexpr std::string_view HIT_TRIGGER = "Hit", TWINKLE_TRIGGER = "Twinkle";
  static constexpr std::string_view LINK_TRIGGER = "Link", POT_LINK_SUPER_TRIGGER = "PotLinkSuper";
  static constexpr std::string_view POT_UP_TRIGGER = "Up";
  static constexpr int MAX_BONUS_COUNT = 10;

  Ref<Animator> potAnim;
  float potTwinkleTime = 0, potLinkTime = 0;
  Ref<Animator> coinAnim;
  std::vector<Ref<Animator>> gauge;  // its cells
  Ref<Animator> gaugeHit;            // its frame
  float gaugeOnTime = 0, gaugeResetEachTime = 0;
  Ref<SoundPlayer> gaugeSound, superGaugeSound, linkPotSound, potUpgradeSound;

  Routine GaugeReset(int potCount, int bonusCount);       // at once
  Routine GaugeRecharging(int potCount, int bonusCount);  // cell by cell
  void GaugeOn(int count);
  Routine OnPotTwinkle();
  void OnPotCoinUp(int count, bool reset);
  Routine OnPotLink(int bonusCount);
  void OnPotSuperLink();

  void Describe(Description& out) override;

 protected:
  void OnStarted() override;

 private:
  void EmptyGauge();
  void Light(int cell);

  int litCells_ = 0;
};

class JackpotUI1042 : public Component {
  COMPONENT(JackpotUI1042, Component)
 public:
  static constexpr std::string_view HIT_TRIGGER = "Hit{0}";
  static constexpr std::string_view IDLE_TRIGGER = "Idle", STOP_TRIGGER = "Stop";

  Ref<Animator> animator;
  float idleLoopDuration = 0;

  std::string currentTriggerName;  // of the last hit
  bool isIdleLoopPause = false;

  void OnJackpotUI(int grade);
  void OffJackpotUI();

 protected:
  void OnEnabled() override;

 private:
  Routine IdleLoop();
};

// The respins that are left.
class LinkSpinUI1042 : public Component {
  COMPONENT(LinkSpinUI1042, Component)
 public:
  static constexpr std::string_view HIT_TRIGGER = "Hit";
  static constexpr int SUPUER_BONUS_ADD = 2;  // respins that a super game's entrance counts up

  Ref<SlotMachine> slotMachine;
  Ref<Text> respinText;
  Ref<Animator> animator;
  Ref<SceneObject> spinLeft, spinsLeft, lastSpin, resultTitle;
  float textAnimationTime = 0;

  void Initiailze(bool isSuperBonus);
  void OnHitRespinText();
  void UpdateRespinCount();
  void SuperRespinCountAdd();
  void OnResult();

 private:
  int RemainCount() const;
  void ShowLabelFor(int count);

  int currentRespinCount_ = 0;
};

// Adds up the entries of a big block.
class BottomUI1042 : public Component {
  COMPONENT(BottomUI1042, Component)
 public:
  static constexpr std::string_view BOTTOM_OUT_TRIGGER = "Out", BOTTOM_HIT_TRIGGER = "Hit";

  std::vector<Ref<SceneObject>> nums;  // for 5 to 9 available jackpots
  Ref<Animator> animator;
  Ref<SceneObject> titleObject;
  Ref<Text> bottomText;
  float bottomOutTime = 0;
  Ref<SoundPlayer> appearSound;

  void OnHit();
  void OnHit(int64_t totalWinCoin, float duration);
  void SetNum(int count);
  Routine Out();
  void PlayAppearSound();

 protected:
  void OnEnabled() override;
};

}  // namespace slots::s1042
