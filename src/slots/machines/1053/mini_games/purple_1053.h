/*
 * Declares a respin game that collects coins, together with the counter for its respins. The game
 * drives the counter: Counting lowers it, and a spin in which a coin landed recharges it. Two
 * flags carry results between steps, appearedDPSymbol_ within one spin and isFullDP_ from the end
 * of a spin to ResultEnd. The frames belong to a pool that is released when the machine exits.
 */
#pragma once
#include "slots/machines/1053/mini_games/mini_game_1053.h"

namespace slots::s1053 {

// The respins left.
class MiniGamePurpleUI1053 : public MiniGameCounter1053 {
  COMPONENT(MiniGamePurpleUI1053, MiniGameCounter1053)
 public:
  // The number of respins that a recharge restores.
  static constexpr int FULL_COUNT = 3;

  Ref<Animator> spinCountAnimator;
  Objects countArr;  // from 0 on
  int currentCount = FULL_COUNT;

  void On(int count, bool isEnter);
  void ActiveSpinUI(bool isEnter);
  void Count(int count);
  void Count();  // one less
  // Only starts the animation. The number itself changes when the animation calls
  // AnimEventRecharge.
  void Recharge() { SetTrigger(spinCountAnimator, "Recharge"); }
  Vec3 GetTrailTarget() const { return {}; }  // no trail flies to it
  // For the counter's animations.
  void AnimEventCount() { Count(--currentCount); }
  void AnimEventRecharge() { Count(currentCount = FULL_COUNT); }

  void Describe(Description& out) override;
};

// Coins that land stay, and renew the respins. At the end each pays as often as the frame around
// its reel says; nine of them are doubled first.
class MiniGamePurple1053 : public MiniGame1053, public ISlotMachineListener, public Describable {
  COMPONENT(MiniGamePurple1053, MiniGame1053)
 public:
  static constexpr int MULTIPLE_FRAME_MAX_COUNT = 9, FULL_DP_MULTIPLE_VALUE = 2;
  // The ids that count as coins. IsDirectPaySymbol compares the whole id, so a coin with a new id
  // must be added here to be held.
  static constexpr std::string_view DIRECT_PAY_SYMBOL_ID[] = {"61", "62", "63", "64",
                                                              "65", "66", "67", "68"};

  Ref<MiniGamePurpleUI1053> ui;
  Ref<DirectPayManager1053> directPayManager;
  Ref<TrailManager1053> trailManager;
  Ref<SoundPlayer> sfxFrame, sfxAppearDP, sfxDoubleDP, sfxRechargeCount;
  Ref<MultipleFrame1053> multipleFrame;
  Ref<SceneObject> multipleFramePoolRoot;
  float trailDelayTime = 0.8f, multipleFrameDuration = 0.8f, applyMultipleReelDuration = 1;
  float finalPayBeforeDuration = 0.5f, finalPayDuration = 2, spinEndAfterDelayTime = 0.5f;

  static bool IsDirectPaySymbol(std::string_view id);

  void Setup(Ref<SlotMachine1053> owner, MiniGameType type, bool isEnter) override;
  Routine Intro(MiniGameType type, int64_t startCoins, bool isEnter) override;
  Routine Outro() override;
  void Counting() override { ui->Count(); }
  // Cleared before the reels land, or a coin of the last spin would recharge the counter again.
  void MiniGameSpinStart() override { appearedDPSymbol_ = false; }
  void MiniGamePreStop() override;
  Routine MiniGameSpinEndBefore() override;
  void MiniGameSpinEnd() override;
  Routine MiniGameHit(MiniGameWin win) override;
  Routine ResultEnd(bool isLast) override;
  Routine FinalReward() override;

  void OnSlotMachineExit() override { multipleFramePool_.Release(); }
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void OnReelLanded(int reelIndex, BaseReel& reel) override;

 private:
  // What surrounds a reel. The defaults describe a reel without a frame: it pays once and shows
  // nothing.
  struct Frame {
    int multiple = 1;
    Ref<MultipleFrame1053> shown;
  };

  Ref<DirectPaySymbol1053> CoinOn(int reelIndex) const;
  void ChangeDirectPayColor(Symbol& dpSymbol);
  void AddStickySymbol(BaseReel& linkReel, std::string_view symbolID);
  void SetupStickSymbol();
  void SetupSpinReel();
  Routine CreateMultipleFrame(bool isEnter);
  Routine FullDPMultiple();
  bool MultipleDP(Symbol& symbol, int multiple);

  // Frames are taken in CreateMultipleFrame and handed back in Outro.
  GameObjectPool<MultipleFrame1053> multipleFramePool_;
  // Holds only reels with a multiple of 2 or more.
  std::map<int, Frame> multipleReelInfo_;  // by reel
  // The reels that spin next, rebuilt after each spin; empty once all are held.
  std::vector<int> spinOrderList_;
  // Reset in Setup, so a full board does not carry over to the next game.
  bool isFullDP_ = false;
  bool appearedDPSymbol_ = false;  // in this spin
};

}  // namespace slots::s1053
