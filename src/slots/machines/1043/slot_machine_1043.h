/*
 * Declares the machine that runs the base game and hands the link game to LinkFeature1043. An
 * answer is reduced to a few pointers and counts, which the state routines and the reel handlers
 * then read while the reels stop and the wins are shown. Those members belong to one spin:
 * SpinStartState resets them, StopSpin and the landing reels fill them, and SpinEndState acts on
 * them. The virtual methods are the points where a derived machine can change these decisions.
 */
#pragma once
#include "slots/framework/foundation/pools.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/1043/effects_1043.h"
#include "slots/machines/1043/symbols_1043.h"
#include "slots/machines/common/common.h"

namespace slots::s1043 {

class LinkFeature1043;
class SlotUI1043;

// A cell's number is row * kColumns + column, so row 1, column 2 is cell 7. Masks of hit cells use
// the same number as the bit.
inline constexpr int kColumns = 5, kRows = 3, kCells = kColumns * kRows;

// Piggies carry values and jackpots. A collect symbol pays those that land with it, and enough of
// them start the link game. Extras 0 to 14 are what the piggy of each cell wins.
class SlotMachine1043 : public SlotMachine {
  COMPONENT(SlotMachine1043, SlotMachine)
 public:
  struct MinMaxFloat {
    RECORD(MinMaxFloat)
    float min = 0, max = 0;

    float GetRandom() const { return RandomFloat(min, max); }
    float GetAverage() const { return (min + max) / 2; }
  };

  // The columns from the left that one symbol, or the wild, fills.
  struct SuperStackInfo {
    bool HasWild = false;
    std::vector<std::string> ids;  // of the columns taken
    std::string representativeID;  // the first of them that is not the wild

    // Assigning a fresh object resets every field to its default, including fields added later.
    void Clear() { *this = {}; }
    bool CanAdd(std::string_view id) const;
    void Add(const std::string& id);
    int Count() const { return static_cast<int>(ids.size()); }
    std::string_view SymbolID() const;
  };

  // Names under which the constructor registers the two extra states; NextState takes the same
  // constants.
  static constexpr std::string_view STATE_BASE_COLLECT = "BaseCollectState";
  static constexpr std::string_view STATE_BASE_JACKPOT = "BaseJackpotState";
  // Ids are decimal text. The answer holds ints, which pass through std::to_string before they are
  // compared with ids like these.
  static constexpr std::string_view SYMBOL_B1 = "4", SYMBOL_B2 = "5", SYMBOL_B3 = "6";
  static constexpr std::string_view SYMBOL_BELL = "7", SYMBOL_SEVEN = "8", SYMBOL_WILD = "41";

  Ref<SlotUI1043> slotUI;
  Ref<LinkFeature1043> linkFeature;
  Ref<ReelEffect> reelEffect;  // preset 0 for piggies, preset 1 for the super stack
  // longSpinAfterDelay is waited out in SpinEndState only if the spin had a long spin, a super
  // stack long spin or an opened good signal.
  float longSpinAfterDelay = 0.3f, spineLongSpinDurtaion = 0.583f;
  Ref<Button> holdButton;

  // --- frame piggies and the good signal; "F" is for the signal that forces the stop
  MinMaxFloat autoFramePiggyInterval;
  float autoFramePiggyDuration = 3;
  float goodSignalProbability = 0.2f;
  int forceStopLinkCount = 8;
  float forceStopAfterLinkGoodSignalProbability = 1;
  Ref<PlayFramePiggy1043> leftFramePiggy, rightFramePiggy;
  MinMaxFloat startDelay, piggyAppearDuration, piggyFakeAppearDuration;
  float piggyGoodSignalDuration = 1.5f, piggyWinDelay = 1;
  float goodSignalOpenDuration = 3, goodSignalOpenDurationF = 3.75f;
  float goodSignalReelSpeed = 1.75f, goodSignalReelSpeedF = 1.75f;
  Curve goodSignalReelSpeedCurve = Curve::Linear(), goodSignalReelSpeedCurveF = Curve::Linear();
  Ref<GoodSignal1043> goodSignal;
  Ref<SceneObject> shakeTransform;
  float shakeDuration = 0, shakeStrength = 0;
  int shakeVibrato = 0;
  float shakeRandomness = 0, shakeDelay = 0;

  // The first is the pause before the panel dims, the second the time the matched symbols play
  // before the jackpots among them are collected.
  float collectMatchDelay = 0.5f, collectMatchDuration = 2;
  float linkHitStartDelayTime = 0.75f, jackpotHitStartDelayTime = 1;
  Ref<SceneObject> collectEffectPoolContainer, collectEffectReference;
  // collectJackpotDelay lies between a jackpot piggy's ready animation and its main one, which the
  // popup follows.
  float collectEffectDuration = 1.5f, collectJackpotDelay = 2;
  Ref<DimPanel> dimLinkPanel;
  // FindPiggySymbolInfo hands out pointers into this vector, so it must not grow or be replaced
  // while one is in use. The search is linear, and with a repeated id the first entry counts.
  std::vector<PiggySymbolInfo> piggySymbolInfos;
  Ref<LinkTransition1043> linkTransition;
  float linkFeatureStartDuration = 2, linkFeatureEndDuration = 2, linkFeatureHitDelay = 0.5f;

  Ref<SoundPlayer> bgmBase;
  std::vector<Ref<SoundPlayer>> sfxPiggyAppearedArr;  // for the first reel with piggies, the second
  Ref<SoundPlayer> sfxCollectAppeared, sfxCollectMatched, sfxPiggyJackpotWin;
  Ref<SoundPlayer> sfxLinkIntro, sfxLinkIntroJackpot, sfxLinkOutro, sfxLinkOutroSpring;
  Ref<SoundPlayer> sfxReelEffect, sfxReelEffectStack, sfxReelEffectSuccess;
  Ref<SoundPlayer> sfxGoodSignal, sfxGoodSignalPre, sfxGoodSignalForceStop, sfxGoodSignalLight;

  // --- run-time state, of the spin
  SuperStackInfo superStackInfo;
  bool isSuperStackChance = false, isSuperStackChanceSuccess = false;
  bool isLongSpinning = false, isSuperStackLongSpinning = false;
  // wasGoodSignalOpened also changes how ForceStop works, so it has to be cleared at the start of
  // each spin.
  bool wasGoodSignalOpened = false, wasGoodSignalOpenedForce = false;
  bool isFramePiggyPlaying = false;
  // SpinEndState waits for appear animations only if appearedPiggyCount is above 0; piggies that
  // land uncounted would not be waited for.
  int appearedPiggyCount = 0, appearedPiggyReelCount = 0;

  SlotMachine1043();
  void OnSlotMachineAwake() override;

  // --- the piggy table
  const PiggySymbolInfo* FindPiggySymbolInfo(std::string_view id) const;
  bool IsLinkSymbol(std::string_view id) const { return FindPiggySymbolInfo(id); }
  bool IsJackpotLinkSymbol(std::string_view id) const {
    // Ids that are not in the table give null, so the test must come before IsJackpot. Any id may
    // be passed.
    const PiggySymbolInfo* info = FindPiggySymbolInfo(id);
    return info && info->IsJackpot();
  }
  int64_t SetValueToLinkSymbolFromID(Symbol& symbol);  // returns it; 0 for what has none

  // --- the answer
  void StopSpin(const SpinData& spinData) override;
  // True from the time StopSpin accepts an answer with such a win until the next spin starts, and
  // only for spins in regular mode.
  bool HasCollectPay() const { return collectWinInfo_; }
  bool HasJackpot() const { return directJackpotWinInfo_; }
  // StopSpin calls this in regular mode, before the piggies of the answer are counted. An override
  // can't use linkSymbolCountInSyms_ yet, while HasGoodSignal is asked later, when the count is
  // complete.
  virtual void CheckSuperStackChance(const std::vector<int>& syms);
  virtual bool HasGoodSignal();
  virtual bool IsCollectBigwin();
  // Polled until it returns false, so an override must turn false at some point or the spin never
  // ends.
  virtual bool HasAppearingAnimation();
  // Reels run from 0 to 4; at() throws std::out_of_range for others.
  int GetLinkSymbolCount(int reel) const { return linkSymbolCounts_.at(reel); }
  int GetTotalLinkSymbolCounts() const;

  // --- jackpots that the bet unlocks
  std::optional<int64_t> LowestBetOfGrade(int grade) const;  // none: the server offers no such bet
  void OnJackpotButtonClicked(int nextGrade);

  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinPreStopState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine LinkRespinScatterState() override;
  Routine LinkRespinStartState() override;
  Routine LinkRespinEndState() override;
  Routine RepeatWinningLines(int enabledMachineIndex, const SpinResult& spinResult,
                             WinningLinesRepeatType repeat, PaylineIgnoreType ignore) override;
  Routine HitSymbols(float delayTime) override;
  bool ValidRepeatWinningLines() override;
  void ReelStripJumpToStartIndex(const EnterData& enterData) override;
  void ForceStop() override;
  using Base::UpdateJackpotCoins;

 protected:
  void ScanSuperStack(const std::vector<int>& syms, size_t columns);
  virtual bool IsPromisingStack() const;
  // Runs in link respins too, after the last appear animation and before linkFeature->SpinEnd.
  virtual void OnReelsSettled() {}  // the spin's anticipations are over; its result follows

 private:
  using WinInfo = SpinResult::WinInfo;

  // --- slot_machine_1043.cpp: the base game
  WinInfo* FindFeatureWin(int feature) const;
  void CheckLinkCount(const std::vector<int>& syms);
  // This overload would hide those of the same name in the base class; the using declaration above
  // keeps them callable.
  void UpdateJackpotCoins(const std::vector<int>& syms);
  void ResetLinkVariables();
  void ResetCollectVariables() { collectWinInfo_ = directJackpotWinInfo_ = nullptr; }
  void IdleAllLinkSymbols();
  Routine WaitAppearAnimation();
  Routine BaseCollectState();
  void HitCollectedSymbols();
  Routine CollectJackpotPiggy(Ref<Symbol> piggy, int grade);
  Routine BaseJackpotState();
  Routine HitPiggy(bool hitSymbols);
  void HitSymbols(const SpinResult& spinResult);
  void HitSymbols(const WinInfo& win);
  void OnPaylineDrawAllEvent();
  void OnPaylineDrawEvent(const WinInfo& win);

  // --- slot_machine_1043_link.cpp
  void InitializeRegularReels();
  void ForEachLinkSymbol(const std::function<void(Symbol&)>& action) const;
  std::vector<std::string> GetLinkStartSymbolIds() const;
  void LinkRespinStart();
  void LinkRespinEnd();
  void OpenHoldUI();
  void OnHoldButton();
  void PlayIntroAccent(float delay);
  void ControlTopAndBottomUI(bool on, bool top, bool bottom, float delay) {
    bars_.Start(*this, on, top, bottom, false, delay);
  }

  // --- slot_machine_1043_signals.cpp: while the reels stop
  void OnStateStartHandler(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnStateEndHandler(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void CountingPiggySymbols(int reelIndex, const BaseReel& reel);
  void ShowSuperStackChanceEffect(int reelIndex);
  RoutineHandle ShowReelEffect(int preset, int reelIndex);
  // CheckLinkCount leaves the last reel out, and this tells when its symbols matter after all:
  // when the link game starts, or when a collect win pays.
  bool LastReelCounts() const { return Info->IsLinkRespinStart || HasCollectPay(); }
  bool DetectPiggySymbols(int reelIndex, const BaseReel& reel);
  bool DetectCollectSymbols(const BaseReel& reel);
  Ref<SoundPlayer> GetPiggyAppearSFX(int reelCount) const;
  Routine PlayCollectEffect(Ref<Symbol> symbol);
  void ReelEffectAppear(int preset, int reelIndex, Ref<BaseReel> reel);
  bool JudgeEffectSuccess(const ReelEffect::ActivatedEffect& effect);
  void StartLongSpin();
  void StopLongSpin();
  Routine PlayPiggyLongSpin();
  void StopReelEffectCoroutines();

  bool CanFakeGoodSignal() const;
  bool GoodSignalForceStop() const;
  Routine PlayGoodSignal();
  Routine SpeedUpUnderBanner();
  void Shake();
  Routine PlayFakeGoodSignal();
  void PeekOut();
  void PlayAutoFramePiggy();
  void StopAutoFramePiggy() { coroutineAutoPlay_.Stop(); }
  Routine AutoPlayCoroutine();
  Routine AutoAppearCoroutie();

  // Zeroed by ResetLinkVariables at the start of a spin, so GetLinkSymbolCount gives 0 for a reel
  // that has yet to land.
  std::array<int, kColumns> linkSymbolCounts_{};  // piggies of the reels that have begun to land
  int linkSymbolCountInSyms_ = 0;                 // piggies of the answer, but for the last reel
  // These point at wins held by the spin result and own nothing. Null means no such win, so
  // HitCollectedSymbols and BaseJackpotState may run only after the matching Has method has
  // returned true.
  WinInfo *collectWinInfo_ = nullptr, *directJackpotWinInfo_ = nullptr;
  double linkRespinStartTime_ = 0, linkRespinEndTime_ = 0, lastFrameAppearedTime_ = 0;
  // Empty until OnSlotMachineAwake builds it from the reference and the container set above.
  GameObjectPool<SceneObject> collectEffectPool_;
  BarSwitch bars_;
  RoutineHandle coroutineAutoPlay_;
  // ForceStop and SpinEndState both call StopReelEffectCoroutines, so it can run twice in one
  // spin.
  RoutineHandle reelEffectSuperStackCoroutine_, reelEffectPiggyCoroutine_;
};

}  // namespace slots::s1043
