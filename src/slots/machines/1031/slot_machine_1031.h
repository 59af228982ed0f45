/*
 * Declares the machine of the normal, free and link reel types, with its settings, its state
 * overrides and what it remembers between them. The public fields are largely scene references,
 * ids and timings that the FIELDS list in the source names again, so renaming one of those means
 * changing it there as well. Counters of one spin are cleared in SpinStartState, and the progress
 * of the link feature in LinkFeatureStateStart.
 */
#pragma once
#include "slots/framework/machine/slot_machine.h"
#include "slots/machines/1031/link_feature_1031.h"

namespace slots::s1031 {

// The order is relied on: a value cast to int is the index into reelBG and into the idle triggers,
// so the three real types must stay at 0 to 2.
enum class ReelType { Normal, Free, Link, DefaultMax };  // the last: none is chosen yet
// The names double as triggers of mainBGAnimator.
ENUM_NAMES(ReelType, Normal, Free, Link, DefaultMax)

// Three coins in a row start the link feature. In free spins, wilds expand over their reels.
class SlotMachine1031 : public SlotMachine {
  COMPONENT(SlotMachine1031, SlotMachine)
 public:
  static constexpr std::string_view LINK_FEATURE_STATE_START = "LinkFeatureStateStart";
  static constexpr std::string_view LINK_FEATURE_STATE_END = "LinkFeatureStateEnd";

  SlotMachine1031();

  std::string scatterSymbolID, wildSymbolID, coinSymbolID;
  Ref<ReelEffect> reelEffect;  // preset 0 counts scatters, each other one the coins of a row
  std::vector<Ref<SceneObject>> frameRoots;
  // The frames zoom to 1.1 in half a second, 0.2 seconds after a coin anticipation appears, and
  // return to 1 when the spin ends.
  float zoomInValue = 1.1f, zoomOutValue = 1, zoomTime = 0.5f, movePosY = 0, startDelayTime = 0.2f;
  Ease zoomInEase = Ease::Unset, zoomOutEase = Ease::Unset;
  float reelEffectWinStartDelayTime = 0.2f, twinkleDelayTime = 0.2f;

  Ref<Animator> skull, mainBGAnimator, particle, dimdReelAnimator, dimdBGAnimator;
  Ref<SkeletonAnimation> skullSpine;
  std::vector<Ref<SceneObject>> reelBG;  // by reel type
  Ref<SceneObject> BGEffect, signalObject;
  Color dimdNormalTextColor{0.5f, 0.5f, 0.5f, 1}, dimdFreeTextColor{0.5f, 0.5f, 0.5f, 1};
  float dimdBGOnDelayTime = 0.2f, dimdOffDelayTime = 0;
  // With these values a wild is fully expanded 0.3 + 0.7 = 1 second after ExpandWilds starts, and
  // goes 0.2 seconds into the next spin.
  float wildExpendStartDelayTime = 0.3f, wildExpendAccTime = 0.7f, wildEndTime = 0.2f;

  Ref<LinkFeature1031> linkFeature;
  Ref<SymbolPool> linkFeatureSymbolPool;
  Ref<SceneObject> linkFeatureStartPopup;
  // The first delay is used three times: before the coins hit, after it, and while the popup
  // closes. The popup thus opens 1.6 seconds into the state.
  float linkFeatureStartDelayTime = 0.8f, linkFeaturePopupStartDelayTime = 0.5f;
  float reelChangeTime = 0.5f, linkEndDelayTime = 0.5f;

  Ref<SoundPlayer> regularBGM, freeBGM, linkBGM, linkPopupStartSound, linkEndSound, signalSound;
  Ref<SoundPlayer> wildNudgeSound, wildNudgeWinSound, scatterAccSound, scatterHitSound;
  Ref<SoundPlayer> linkAccSound, coinHitSound, coinAppearSound1, coinAppearSound3;

  Held<CoinManager1031> coinManager;

  ReelType CurrentReelType() const { return currentReelType_; }
  bool IsLinkFeatureState() const;
  void OnClickedBtn_LinkStart();

  void OnSlotMachineStart() override;
  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine HitState() override;
  Routine ScatterState() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  using Base::GetStateBeforeEnd;
  std::string GetStateBeforeEnd() override;
  using Base::StartSpin;
  void StartSpin() override;
  void StopSpin(const SpinData& spinData) override;

 private:
  // --- the three environments
  void ChangeReelModeEnv();
  void SetCurrentReelType(ReelType type);
  Routine FadeReelBG(int index);
  Routine FlashBackground();
  void DimBackground(bool on);
  void OnPaylineDrawAll();
  void UndimReels();

  // --- spins
  void After(float seconds, std::function<void()> call);
  bool IsAppearFeatureAccInFreeSpin() const;
  Routine ShowSignal();
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnReelEffectAppear(int preset, int reelIndex, Ref<BaseReel> reel);
  void OnReelEffectDisapperDetail(int preset, int reelIndex, Ref<SceneObject> effect);
  Routine ExpandWilds();
  Routine RemoveExpansionLater();
  void UndoWildExpansion();

  // --- the link feature
  Routine LinkFeatureStateStart();
  Routine LinkFeatureStateEnd();
  void HitCoinRow();
  void DimLinkBoard();
  Routine CloseStartPopup();
  void OnDispatchWinCoin(int64_t coins, float seconds);

  ReelType currentReelType_ = ReelType::DefaultMax;
  std::vector<Ref<Symbol>> wildExpandList_;
  std::vector<Ref<Symbol>> wildDelegateSymbols_;  // the others of their reels
  TintedCoins dimdSymbolList_;
  std::array<int, kRows> coinCountByIndex_{};  // that have landed in this spin
  // Only compared for a change, as a mark of which spin a routine belongs to.
  int spinCount_ = 0;
  bool isAppearTrigger_ = false;  // the coins' anticipation has zoomed in
  RoutineHandle closeStartPopup_;
  // Set when the popup has finished closing, not at the click itself.
  bool isClickBtn_LinkStart_ = false;
  // Starts at what was won before the feature and grows with each coin paid.
  int64_t linkTotalWinCoins_ = 0;
};

}  // namespace slots::s1031
