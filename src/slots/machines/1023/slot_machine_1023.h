/*
 * Declares the machine as a set of state routines over SlotMachine, plus two states of its own for
 * the link feature. Two values steer them: CurrentReelMode tells free spins from regular ones, and
 * reelGroupType_ tells whether the reels or the link board show. They are independent, since the
 * feature can start in either mode and returns to the one it came from. The rest of the private
 * state carries looks, jackpots and saved timings from one routine to a later one.
 */
#pragma once
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/symbols/symbol.h"
#include "slots/framework/reels/vertical_reel.h"
#include "slots/machines/1023/link_feature_1023.h"

namespace slots::s1023 {

// Six coins start the link feature. In free spins one big reel takes the place of the three in the
// middle, and its coin alone starts the feature.
class SlotMachine1023 : public SlotMachine {
  COMPONENT(SlotMachine1023, SlotMachine)
 public:
  // Also compared with CurrentState in ChangeReelGroup, not just used to register and enter the
  // states.
  static constexpr std::string_view STATE_LINK_FEATURE_START = "LinkFeatureStartState";
  static constexpr std::string_view STATE_LINK_FEATURE_END = "LinkFeatureEndState";
  // Triggers of LinkHUDAnimator, named by where the display comes from and goes to. The feature
  // picks its pair by the reel mode, on the way in and on the way out.
  static constexpr std::string_view LINK_HUD_TOLINK_TRIGGER = "ToLink";
  static constexpr std::string_view LINK_HUD_FREE_TOLINK_TRIGGER = "FreeToLink";
  static constexpr std::string_view LINK_HUD_LINK_TOFREE_TRIGGER = "LinkToFree";
  static constexpr std::string_view LINK_HUD_LINK_TONORMAL_TRIGGER = "LinkToNormal";
  static constexpr std::string_view LINK_HUD_FREE_TONORMAL_TRIGGER = "FreeToNormal";
  static constexpr std::string_view LINK_HUD_NORMAL_TOFREE_TRIGGER = "NormalToFree";
  // Applies to regular spins: five coins leave the spin as it is, six start the feature.
  static constexpr int LINK_START_COUNT = 6;
  static constexpr int FIXED_BIG_REEL_MID_SYMBOL_INDEX = 0;
  static constexpr int FIXED_REEL_INDEX = 2;  // the column that the big reel shows

  SlotMachine1023();

  Ref<VerticalReel> bigReel;
  Ref<ReelEffect> reelEffect;
  // ChangeSpinData gives one of these to a reel, by whether the big reel covers it.
  OverrideSpinData bigReelSpinData, regularReelSpinData;
  // The ids stand without kBigSuffix, which GetBigReelStripIds appends to each.
  std::string bigReelStripDefalut;  // ids of small symbols, with commas
  std::string scatterSymbolID, wildSymbolID, wildBigSymbolID, coinSymbolID, bigCoinSymbolID;
  float scatterHitDelayTimeForFree = 0.2f, fadeReelTime = 0.5f;
  // The first and last intervals go to the outer reels, the middle one to the big reel.
  float freeSpinFirstReelInterval = 0.5f, freeSpinMidReelInterval = 0.25f;
  float freeSpinLastReelInterval = 0.25f, bigReelForceStopSlowdownDuration = 0.3f;
  Ref<SceneObject> bindLeftHUD, bindRightHUD;  // jackpots, which slide up and down
  // The wait counts from the start of a move, so with these defaults the jackpots rest for 5 - 0.5
  // = 4.5 seconds between moves.
  float defalutBindYPos = 0, moveBindYPos = 0, bindHUDmoveTime = 0.5f, bindHUDwaitTime = 5;

  // With the defaults the popup opens 0.5 + 1.5 = 2 seconds into the start state, and the board
  // replaces the reels 1 second later.
  float featureStartDelayTime = 1.5f, popupStartWaitTime = 1, popupEndWaitTime = 1;
  float winDelayTime = 0.5f, winWaitTime = 1, popupDisappearTime = 0.5f, featureEndDelayTime = 0.5f;
  Ref<Animator> LinkHUDAnimator;
  Ref<SceneObject> linkFeaturePopup;
  Ref<LinkFeature1023> linkFeature;
  // When true, GetStateBeforeEnd passes over the feature even if the coins are there.
  bool isSkipLinkFeature = false;

  Ref<SoundPlayer> normal_bgm, free_bgm, bonus_bgm;
  Ref<SoundPlayer> scatter_scratch_sound, scatter_appear_sound, wild_win_sound;
  Ref<SoundPlayer> bigReel_stop_sound, bigSymbol_appear_sound;
  Ref<SoundPlayer> linkFeature_pop_bonus_sound, popup_ending, link_win_sound;

  // Built in OnSlotMachineStart, so it can't be used before that.
  Held<CoinManager1023> coinManager;

  void ChangeEnvReelMove(ReelMode mode);  // the look of a reel mode, without fades
  void OnClickedBtn_LinkFeatureStartPopup();
  bool IsLinkFeatureConditionInRegular() const;
  bool IsLinkFeatureConditionInFree() const { return BigSymbol()->id == bigCoinSymbolID; }

  void OnSlotMachineStart() override;
  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine ScatterState() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  using Base::GetStateBeforeEnd;
  std::string GetStateBeforeEnd() override;
  using Base::StartSpin;
  void StartSpin() override;
  void StopSpin(const SpinData& spinData) override;

 protected:
  void OnCreated() override;

 private:
  bool IsFree() const { return CurrentReelMode == ReelMode::Free; }
  bool ShowsLinkBoard() const { return reelGroupType_ != ReelGroupType::Main; }
  void SetCachedJackpot();
  void SymolVisualActivationChange(Ref<Symbol> symbol, SymbolVisualType visualType, bool active);
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnPaylineDrawAllEvent();
  void PlayWildSound(int reelIndex, int row);

  // --- the link feature
  Routine LinkFeatureStartState();
  Routine LinkFeatureEndState();
  void LinkFeatureHit();
  void ChangeReelGroup();
  std::vector<std::string> GetCurrentSymbolList() const;

  // --- the big reel
  Ref<Symbol> BigSymbol() const { return bigReel->GetMainSymbol(FIXED_BIG_REEL_MID_SYMBOL_INDEX); }
  void SetupBigReelInfo();
  std::vector<std::string> GetBigReelStripIds() const;
  std::vector<std::string> GetBigSymsList() const;
  Routine FreeSpinSetup(bool instant);
  Routine FreeSpinClear(bool instant);
  void FadeBigReel(float alpha, float time);
  void FadeReelSet(float alpha, float time, bool active, bool setIdle);
  void ChangeSpinData(int reelIndex, ReelMode mode);
  void SetOuterStopIntervals(float first, float last);
  void RestoreNormalCoinSymbols();
  void ChangeAmbience(ReelMode mode);
  Routine MoveJackpotHUD();
  void MoveJackpotHUDTo(float y);
  Routine BigReelSpinStopState();
  void SetBigReelSymbolVisualDelegate();
  void ClearBigReelSymbolVisualDelegate();
  Routine ChangeReelSetSymbol();
  void OnBigReelStateEnd(ReelState state);

  // Changed by ChangeReelGroup alone, together with which board is active.
  ReelGroupType reelGroupType_ = ReelGroupType::Main;
  std::vector<int64_t> cachedJackpotCoins_;
  TintedCoins changedCoinVisuals_;
  // The first ends the wait in LinkFeatureStartState; the second decides whether a click counts.
  bool isStartLinkFeature_ = false, linkFeaturePopupBtnEnable_ = false;
  bool isWildHitSoundPlay_ = false;
  // Kept from SpinEndState to the next SpinStartState, so that the same symbols are released that
  // were linked.
  std::vector<Ref<Symbol>> bigReelDelegateSymbols_;
  RoutineHandle jackpotHUDMovingRoutine_;
  // As the machine was entered.
  float scatterHitDelayTimeForRegular_ = 0, bigReelSlowdownDuration_ = 0;
  // FreeSpinClear puts these back after the shorter or longer intervals of free spins.
  float originFirstReelInterval_ = 0, originLastReelInterval_ = 0;
};

}  // namespace slots::s1023
