/*
 * Declares the blue and green mini games, each paired with its own display. Both games override
 * steps of the shared base game, which calls them around a spin, and differ in what lasts between
 * spins: blue holds symbols and a shrinking list of free reels, green a spin count.
 */
#pragma once
#include "slots/machines/1053/mini_games/mini_game_1053.h"

namespace slots::s1053 {

class MiniGameBlueUI1053 : public MiniGameDisplay1053 {
  COMPONENT(MiniGameBlueUI1053, MiniGameDisplay1053)
 public:
  void On(bool isEnter) { ActiveUI(isEnter); }
  void Count(int /*count*/) {}  // the blue game shows no counter
};

// High symbols that land stay, and the other reels spin again.
class MiniGameBlue1053 : public MiniGame1053 {
  COMPONENT(MiniGameBlue1053, MiniGame1053)
 public:
  // The last three normal symbols. Setup takes the number of the first as the lower limit for a
  // held symbol, so their ids must ascend.
  static constexpr auto HIGH_SYMBOL_ID_LIST = std::span(NORMAL_SYMBOL_ID).last<3>();

  Ref<MiniGameBlueUI1053> ui;
  Ref<SoundPlayer> sfxAppearHigh, sfxFullHigh;

  void Setup(Ref<SlotMachine1053> owner, MiniGameType type, bool isEnter) override;
  Routine Intro(MiniGameType type, int64_t startCoins, bool isEnter) override;
  Routine Outro() override;
  void MiniGameSpinEnd() override;
  Routine MiniGameHit(MiniGameWin win) override;
  Routine ResultEnd(bool isLast) override;

 protected:
  void OnReelLanded(int reelIndex, BaseReel& reel) override;

 private:
  static void AddStickySymbol(BaseReel& reel, int symbolID);

  // The reels still to spin, without the wild reel and those that hold a symbol.
  std::vector<int> spinOrderList_;
};

// The spins played.
class MiniGameGreenUI1053 : public MiniGameCounter1053 {
  COMPONENT(MiniGameGreenUI1053, MiniGameCounter1053)
 public:
  Ref<ExtraManager1053> extraManager;
  Ref<TextMesh> countText;

  void On(bool isEnter);
  void Count(int count);
  // Raises the count before the spin is shown, so GetCount already includes the running spin.
  void Counting() { Count(count_ + 1); }
  int GetCount() const { return count_; }

  void Describe(Description& out) override;

 private:
  int count_ = 0;
};

// All reels around the wild spin again and again, and the wins add up.
class MiniGameGreen1053 : public MiniGame1053 {
  COMPONENT(MiniGameGreen1053, MiniGame1053)
 public:
  Ref<MiniGameGreenUI1053> ui;
  // Seconds between the start of the count-up and the big win popup.
  float bigWinDelayTime = 0.5f;
  Ref<SoundPlayer> sfx5Spin;

  // Replaces the amount on the panel by the given total instead of adding to it. The sound is
  // heard only together with the effect.
  void RewardWinPanel(int64_t totalWinCoins, float winDuration, bool isEffect) {
    winPanel->Reward(totalWinCoins, winDuration, isEffect, true);
  }

  Routine Intro(MiniGameType type, int64_t startCoins, bool isEnter) override;
  Routine Outro() override;
  void MiniGameSpinStart() override;
  Routine MiniGameHit(MiniGameWin win) override;
  Routine ResultEnd(bool isLast) override;
};

}  // namespace slots::s1053
