/*
 * Declares the machine that ties the main reels, the link feature, the free spins and the user
 * interface together. The overridden states run in the order the framework gives them, and four
 * more states cover the link feature and a grand jackpot won on the main reels. The coins of a
 * spin live in the link feature's coin manager, which the machine fills and both sides read. The
 * current reel group decides what the spin button does.
 */
#pragma once
#include "slots/framework/foundation/extensions.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/framework/ui/popups/popup_system.h"
#include "slots/machines/1057/link_feature_1057.h"
#include "slots/machines/1057/slot_ui_1057.h"

namespace slots::s1057 {

// A declaration is enough here, as the class is used only through Ref and the pool; the source
// file includes the full definition.
class ThunderEffect1057;

// Coins that pay start the link feature, unless they fill the reels and win the grand jackpot at
// once. Scatters bring free spins.
class SlotMachine1057 : public SlotMachine {
  COMPONENT(SlotMachine1057, SlotMachine)
 public:
  enum class ReelGroupType { Main, Link };
  using MinMaxFloat = RangeValue;

  static constexpr std::string_view CUSTOM_POPUP_FREESPIN = "Popup_Freespin1057";
  static constexpr std::string_view CUSTOM_POPUP_LINK = "Popup_Link1057";
  static constexpr std::string_view CUSTOM_POPUP_JACKPOT = "Popup_Jackpot1057";
  // The state names are keys: the constructor registers them, and GetStateBeforeEnd and StartSpin
  // use the same constants. "Grade" is part of the string, so a change has to be made in one
  // place, here.
  static constexpr std::string_view BASE_GRAND_STATE = "BaseGradeJackpotState";
  static constexpr std::string_view BASE_GRAND_END_STATE = "BaseGradeJackpotEndState";
  static constexpr std::string_view LINK_FEATURE_START_STATE = "LinkFeatureStartState";
  static constexpr std::string_view LINK_FEATURE_END_STATE = "LinkFeatureEndState";
  // LinkFeature1057::EndSpin waits for these two animations by name. If they differ from the names
  // in the skeleton, it finds nothing to wait for and the respin goes on too early.
  static constexpr std::string_view ANIMATION_APPEAR = "appear";
  static constexpr std::string_view ANIMATION_APPEAR_JACKPOT = "appear_jackpot";
  static constexpr int EXTRA_LENGTH_PER_ITEM = 4;  // spin, cell, value, jackpot kind
  static constexpr int WINSOUND_NORMAL_INDEX = 0, WINSOUND_FREE_INDEX = 1;

  SlotMachine1057();

  Ref<Animator> machineAnimator, shakeAnim;
  Ref<ReelEffect> reelEffect;  // preset 0 counts scatters, preset 1 coins
  Ref<LinkFeature1057> linkFeature;
  Ref<SlotUI1057> ui;
  std::string wildSymbolID;
  float waitAnimationTime = 1.5f;
  float spinEffectProbability = 0.2f;
  std::vector<Ref<SceneObject>> spinEffects;

  Ref<Animator> goodSignalAnim;
  float goodSignalProbability = 0.2f, goodSignalDuration = 1;
  MinMaxFloat goodSignalStartDelay;
  // True stops the reels at once after the signal; false cancels a stop the player has already
  // forced.
  bool goodSignalForceStop = false;

  Ref<Animator> grandEffectAnim;
  float baseGradeJackpotStateDelay = 0.5f, grandEffectBaseDuration = 1, grandEffectLinkDuration = 1;
  Ref<FreeTransition1057> freeTransition;
  float freeTransitionInDuration = 0.1f, freeTransitionOutDuration = 1;
  Ref<LinkTransition1057> linkTransition;
  float linkFeatureStartDelayWithoutHit = 0.3f, linkFeatureHitDuration = 2;
  float linkTransitionDelay = 0.2f, linkTransitionInDuration = 1, linkTransitionOutDuration = 1;
  float linkFeatureEndDelay = 1;
  Ref<ThunderEffect1057> thunderEffectObject;
  Ref<SceneObject> thunderEffectRoot;
  std::vector<float> jackpotCoinDurations;  // by kind

  Ref<SoundPlayer> bgmRegular, bgmFree, bgmLink;
  Ref<SoundPlayer> coinAppearSFX, jackpotCoinAppearSFX, goodSignalSFX, wildSFX;
  Ref<SoundPlayer> linkIntroSFX, linkIntroTransitionSFX, linkOutroTransitionSFX, linkIntroVoiceSFX;
  Ref<SoundPlayer> sndLinkBell, linkLastHitSFX, directGrandJackpotSFX;
  Ref<SoundPlayer> freeOutroTransitionSFX, introVoiceSFX, resultVoiceSFX;

  // StartSpin reads this to tell a new spin from a request to skip.
  ReelGroupType currentReelGroupType = ReelGroupType::Main;

  void ShowRandomSpinEffect();
  bool JudgeReelEffectSuccess(const ReelEffect::ActivatedEffect& effect) const;
  void OnReelEffectSymbolTriggerAppeared(const ReelEffect::TriggeredInfo& info);

  // --- for the link feature
  Routine OpenCoinJackpotPopup(int kind, int64_t amount);  // not the framework's jackpot popup
  // Throws for a kind without an entry. The negative kind of an ordinary coin is out of range too,
  // so ask only for jackpots.
  float GetJackpotCoinDuration(int kind) const { return jackpotCoinDurations.at(kind); }
  Routine PlayGrandEffect(bool isLink);
  void PlayThunderEffect(Vec3 start, Vec3 end, float duration);

  void OnSlotMachineStart() override;
  void SetupPopups() override;
  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine ResultEndState() override;
  Routine HitNormalState() override;
  Routine ScatterState() override;
  void HitScatterSymbols() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  using Base::OpenFreespinPopup;
  // An override hides the base's other overloads of the same name, so the using lines around here
  // keep them callable.
  Routine OpenFreespinPopup() override;
  Routine OpenFreespinPopup(std::string name, int freeSpinCount) override;
  using Base::OpenResultWinPopup;
  Routine OpenResultWinPopup() override;
  using Base::GetStateBeforeEnd;
  std::string GetStateBeforeEnd() override;
  using Base::StartSpin;
  void StartSpin() override;
  void StopSpin(const SpinData& spinData) override;
  void OnReelModeChanged(ReelMode mode) override;

 private:
  // SetSlotState passes the value as a plain number, Regular as 0, Free as 1 and Link as 2, so the
  // order must not change.
  enum class SlotState { Regular, Free, Link };  // the numbers of the machine's animator

  // Valid only after linkFeature->Setup, which creates the manager. It gives write access even
  // from const methods, because the manager belongs to the link feature.
  CoinManager1057& Coins() const { return *linkFeature->coinManager; }
  // Known as soon as the result is in, so the good signal and the anticipation use it while the
  // reels still turn, and GetStateBeforeEnd uses it to choose the next state.
  bool IsLinkTrigger() const { return Info->SpinResult.WinCoinsFeature > 0; }
  void SetSlotState(SlotState state);
  void ShowFreespinFrame();
  void SwitchReelGroup(ReelGroupType type);
  void StopBGM();
  void HideSpinEffects();
  PopupObject<FreeSpinPopup> OpenCountPopup(std::string_view name, int count);

  // Appends to the coin list, so it may run only once per spin, after SpinStartState has cleared
  // the list.
  void ParsingExtras();
  void CacheLinkJackpotCoins();
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void ReelEffectStarted(int preset, int reelIndex, Ref<BaseReel> reel);
  void ReelEffectStopped(int preset, int reelIndex, Ref<SceneObject> effect);
  // SpinStopState waits for it before calling the base, so its delay and duration hold back the
  // stop of the reels.
  Routine GoodSignal();
  // Sets the given Hit visual on the winning symbols that fit; the callers use the answer to
  // decide whether to wait for the animation.
  bool HitWinningSymbols(const std::function<bool(const Symbol&)>& fits, int visualIndex);
  void LeaveFreespins();

  // --- the link feature and the grand jackpot
  Routine LinkFeatureStartState();
  Routine LinkFeatureEndState();
  Routine BaseGradeJackpotState();
  Routine BaseGradeJackpotEndState();
  Routine OpenLinkStartPopup();
  void EnterLinkBoard();
  void LeaveLinkBoard();
  void LinkSubstituteVisual();
  void HitAllLinkSymbols();
  Routine ShowThunder(Vec3 start, Vec3 end, float duration);

  // Built in OnSlotMachineStart from thunderEffectObject and thunderEffectRoot, so no bolt can be
  // taken from it before then.
  GameObjectPool<ThunderEffect1057> thunderPool_;
  float reelEffectDuration_ = 0;  // of the scatters' anticipation, as content has it
};

}  // namespace slots::s1057
