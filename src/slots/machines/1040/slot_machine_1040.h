/*
 * Plays a spin as coroutines and reel callbacks that share the run-time state below. The result,
 * held by reel in resultSymsList, decides which reels announce a scatter, which look they take in
 * an anticipation and which of them earn a star. FindStarChance writes the star reels to
 * starReelIndexList, FreePreSequence measures that list, and StarBonus turns it into
 * startEffectInfoList, so they have to run in that order. Symbol looks are global substitutes, not
 * state of a reel: once set, a look holds for its symbol id until it is replaced or removed.
 */
#pragma once
#include "engine/animation/tween.h"
#include "engine/ui/describable.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/1040/vertical_reel_1040.h"
#include "slots/machines/common/common.h"

namespace slots::s1040 {

// RegularPreSequence casts a number from the spin data straight to this type, so the order of the
// names matters: 1 ignores the stop intervals, 2 selects the Extra2 intervals, and 0 leaves the
// stop as it was.
enum class ReelStopType { None, AtOnce, Fast };  // after a light show
// ColorBlur and Dark replace the spin visual of the listed symbols, by variant 2 and variant 1.
// HighlightWild touches the two wild ids alone.
enum class SymbolSubstituteMode { ColorBlur, HighlightWild, Dark };

// Ties a reel to the star object that serves it. With bonus symbols on reels 1, 3 and 4 the pairs
// are {1,0}, {3,1} and {4,2}, so star 1 is moved over reel 3.
struct StarEffectInfo {
  int reelIndex = 0;
  int starIndex = 0;  // its place among the star reels
};

// Five lit reels on a drum. A light show may play before they stop, and in free spins each reel
// with a bonus symbol spins again into three wilds. Extra 0 allows a show; extra 1 is a
// ReelStopType.
class SlotMachine1040 : public SlotMachine, public Describable {
  COMPONENT(SlotMachine1040, SlotMachine)
 public:
  static constexpr std::string_view SYMBOL_BONUS = "7", SYMBOL_WILD = "6", SYMBOL_WILDE = "66";
  static constexpr std::string_view SYMBOL_SEVEN_B = "4", SYMBOL_SEVEN_R = "5";
  static constexpr std::string_view SYMBOL_BONUS_APPEAR = "8", SYMBOL_STACKED = "9";
  static constexpr std::string_view CONERTFORMAT_LEFT = "{0}L", CONVERTFORMAT_RIGHT = "{0}R";
  // The wild "6" is absent because it has no left or right form; the converters for the outer
  // reels return it unchanged.
  static constexpr std::string_view IDS_CURVED[] = {"1", "2", "3", "4", "5", "7"};
  static constexpr std::string_view IDS_ALL[] = {"1", "2", "3", "4", "5", "6", "7"};
  static constexpr std::string_view REGULAR_LIGHT_PARAM = "type", INTEGER_STATE = "state";
  static constexpr int REGULAR_LIGHT_IDLE = 0, REGULAR_LIGHT_OFF = 1, REGULAR_LIGHT_TENSION = 2;
  static constexpr int REGULAR_LIGHT_STOP = 3, REGULAR_LIGHT_STAR = 4;
  // SetCover takes these numbers and the type...CoverType values below alike, so they share one
  // range: typeACoverType is 2, the same as COVER_FREESTART.
  static constexpr int COVER_IDLE = 0, COVER_OFF = 1, COVER_FREESTART = 2, COVER_FREEIDLE = 3;
  // A shown star gets its starIndex + 1 here, which leaves 0 free to mean that it is put away.
  static constexpr std::string_view INTEGER_COLOR = "color", TRIGGER_END = "end";
  static constexpr std::string_view TRIGGER_FREE = "Free", TRIGGER_NORMAL = "Normal";
  static constexpr std::string_view TRIGGER_SCATTER = "Scatter";
  // Both are fired as triggers on animTopBoard: Disappear before the stars come up, Appear when
  // their reels spin.
  static constexpr std::string_view INTEGER_APPEAR = "Appear", INTEGER_DISAPPEAR = "Disappear";

  Ref<ReelEffect> reelEffect;
  Ref<Animator> animTopBoard, reelFullCover, regularFrameLight, freeFreameLight;
  std::vector<Ref<VerticalReel1040>> reels;
  Ref<ReelEffectPlayer1040> reelEffectPlayer;
  std::vector<Ref<Animator>> starEffects;  // each rests over the reel of its index
  Ref<SceneObject> starFreeGoodEffect;
  Ref<SoundPlayer> sfxSpin, sfxReelStop, sfxFreeUIChange, sfxFreeIntro, sfxFreeStar;
  std::vector<Ref<SoundPlayer>> sfxScatterAppears, sfxReelEffects;  // by count; by level
  Ref<SoundPlayer> sfxSigFree, sfxSigA, sfxSigB, sfxSigC, sfxSigD, sfxSigE;
  float freeSpinStartDelay = 1, sevenReelEffectDuration = 2;
  float scatterBlinkDuration = 1;  // layouts may state it; nothing waits for it

  // --- the light shows; those with an F are of show D
  float localPreEffectProbability = 0.2f, preForceStopDelay = 1;
  // A free-spin show needs at least this many star reels and a win of at least
  // typeFreeMinMultiplier whole bets.
  int typeFreeStarCound = 3, typeFreeMinMultiplier = 10, typeFreeCoverType = 20;
  float typeFreeDelay = 1, typeFreeOffDuration = 3, typeFreeOnDuration = 3;
  float typeFreeAccelDuration = 3, typeFreeReelSpeed = 2;
  float typeAPreDelay = 0, typeALightOffDuration = 1.5f;
  float typeAColorStartInterval = 0.075f, typeAColorChangeDuration = 0.2f;
  float typeASpinDuration1 = 2.5f, typeASpinDuration2 = 1.5f, typeASpinDuration3 = 1.5f;
  int typeAEffectType = 0, typeACoverType = 2;
  float typeBPreDelay = 1, typeBLightOffDuration = 1.5f, typeBSpinDuration = 2.5f;
  float typeBEffectStartTime = 1.3f;
  int typeBEffectType = 2, typeBCoverType = 4;
  float typeCPreDelay = 1, typeCLightOffDuration = 1.5f, typeCSpinDuration = 2.5f;
  float typeCCoverDuration = 2;
  int typeCEffectType = 2, typeCCoverType = 5;
  float typeFPreDelay = 1, typeFLightOffDuration = 1.5f, typeFFullCoverStartDelay = 0.2f;
  float typeFSpinDuration1 = 2.5f, typeFSpinDuration2 = 2.5f, typeFSpinDuration3 = 2.5f;
  int typeFCoverType = 6;
  float typeEPreDelay = 1, typeELightOffDuration = 1.5f, typeESpinDuration = 2.5f;
  float typeECoverDuration = 0.3f, typeEBlinkInterval = 0.5f, typeEBlinkOnDuration = 1;
  float typeEAccDuration = 1;
  int typeECoverType = 6, typeEEffectType = -1, typeEBlinkCount = 6;

  // --- the star bonus
  float starEffectDelay = 0.5f, starShakeDuration = 1, starHideDuration = 0.5f;
  float starEffectDuration = 0.5f, starTriggerduration = 0, starReelSpinDuration = 0.75f;
  float starReelSpinTimeRate = 1.5f, starEffectCompleteDelay = 0.5f;

  // --- run-time state
  std::vector<std::vector<std::string>> resultSymsList;  // by reel, from the top
  // Both a request and an answer: RegularPreSequence reads it as a wish for a show, then
  // overwrites it with whether one really plays.
  bool usePreSequence = false;
  ReelStopType preSequenceStopType = ReelStopType::None;
  float preEffectProbability = 0;
  bool waitingScatter = false;  // an anticipation has shown in this spin, of this preset:
  int waitingReelEffectPresetIndex = -1;
  // Reels that will earn a star, from left to right. InitStarEffectInfo empties it, after which
  // HasStarChance is false.
  std::vector<int> starReelIndexList;
  // While it has entries, the reels named in it count as star reels: they stop with a stacked wild
  // and without the usual stop sound. InitStarEffectInfo appends to it, so it must be empty before
  // a bonus begins.
  std::vector<StarEffectInfo> startEffectInfoList;

  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine HitNormalState() override;
  Routine HitBigwinState() override;
  Routine ScatterState() override;
  Routine PreScatterState();
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  void StopSpin(const SpinData& spinData) override;
  void ForceStop() override;
  bool ValidRepeatWinningLines() override;
  void StopRepeatWinningLines(bool resetAllSymbolsVisual) override;
  Routine RepeatWinningLines(int enabledMachineIndex, const SpinResult& spinResult,
                             WinningLinesRepeatType repeat, PaylineIgnoreType ignore) override;
  void Describe(Description& out) override;

  bool IsFreeSpinning() const { return Info->IsFreespinResult(); }
  bool IsReelSpinning() const;
  bool ContainsScatter(int reelIndex) const;
  template <class F>
  void DoEachReel(F&& action) {
    // Goes from the left reel to the right. Through std::invoke, action may be a lambda that takes
    // the reel or a pointer to a member function without arguments.
    for (const Ref<VerticalReel1040>& reel : reels) std::invoke(action, *reel);
  }
  Routine SpinningEndCheck();
  void SpinningEnd();
  void HitReels();

  // --- reels and anticipation
  std::string ConvertIDOnLeftReel(BaseReel& reel, const std::string& id) const;
  std::string ConvertIDOnRightReel(BaseReel& reel, const std::string& id) const;
  void ConvertSpinSymbolToDark(SymbolSubstituteMode mode);
  void ConvertSpinSymbolToLight();
  void OnStateStartHandler(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void AppearScatter(int reelIndex);
  void CheckSevenReelEffect(int reelIndex);
  bool IsFullStackSeven(int reelIndex) const;
  void ReelEffectStarted(int presetIndex, int reelIndex, Ref<BaseReel> reel);
  void ReelEffectStopped() {}  // the reel's own stop ends the look of an anticipation
  void HideScatterDim();
  void OnSymbolVisualChanger();  // a scatter is announced
  void OnReelSlowdownStart();

  // --- stacks of wilds and sevens
  void InitWild();
  void InitSeven();
  void AddOnSymbolAddedEvents();
  void OnSymbolAdded(int reelIndex, Symbol& symbol);
  void ProcessWildBG(int reelIndex, Symbol& symbol);
  void ProcessSevenOrder(int reelIndex, Symbol& symbol);
  static void SetSymbolIndexToWildBG(BaseReel& reel);
  void ConvertSevenHit();
  void ClearSeventHit();

  // --- the light shows
  Routine PreSeqeunce();
  Routine RegularPreSequence();
  Routine FreePreSequence();
  Routine PreSequenceTypeA();
  Routine PreSequenceTypeB();
  Routine PreSequenceTypeC();
  Routine PreSequenceTypeD();
  Routine PreSequenceTypeE();
  Routine WaitForSecondsUntilForceStop(float duration, float minDurationRatio = 0);
  void VolumeDownBGM(bool isFree);
  void RestoreBGM();

  // --- the star bonus
  void InitStars();
  void FindStarChance();
  bool HasStarChance() const { return !starReelIndexList.empty(); }
  void InitStarEffectInfo();
  bool IsStarBonusReel(int reelIndex) const;
  // True only once StarBonus has filled startEffectInfoList, so the first stop of a free spin is
  // treated as an ordinary one and the second as a star stop.
  bool IsStarSpinning(int reelIndex) const { return IsStarBonusReel(reelIndex); }
  void LightOffNotStarBonusReels();
  void LightOnNotStarBonusReels();
  void DeactiveAllStartEffects();
  void AppearStackedWild(int reelIndex) { Reel(reelIndex).AppearStackedWild(); }
  Routine StarBonus();
  Routine ShakeStarReels();
  Routine ShowStarEffect();
  void HideStarEffect();
  Routine StarSpinTriggerEffect();
  Routine StarSpin();
  void StopStarSpin();

 protected:
  void OnCreated() override;

 private:
  // An index outside the list throws instead of reading past its end.
  VerticalReel1040& Reel(int index) const { return *reels.at(index); }
  Animator& Star(const StarEffectInfo& info) const;
  void SetCover(int state);
  static void SetLight(Ref<Animator> light, int type);
  void DressForFreeSpins();
  void OnReelBounce(VerticalReel1040& reel);
  Routine BeginShow(Ref<SoundPlayer> signal, float delay, SymbolSubstituteMode look, float darkFor);
  void SpeedUp(float from, float to, float duration, Ease ease);

  float cachedReelEffectDuration_ = 0;
  // Minus infinity makes the time since the last show endless until a first one has begun.
  double presequenceStartTime_ = -INFINITY;
  Ref<SoundPlayer> currentSigSFX_;
  // Kept so that a new speed ramp can end the one before it.
  Tween speedUp_;
  // Picks the next scatter sound. AppearScatter and OnSymbolVisualChanger both advance it.
  int appearScaatterCount_ = 0;
  // Sums over the reels that have slowed down in this spin; they must start from zero in each spin
  // to be comparable with the number of cells.
  int sevenBCount_ = 0, sevenRCount_ = 0, wildCount_ = 0;
  RoutineHandle sevenCoroutine_, spinningEndCheck_;
  // Resting places of the stars, read by reel index, so there must be a star for each reel that
  // can win one.
  std::vector<Vec3> starLocalPosList_;
  std::map<int, int> wildOrderDic_, sevenOrderDic_;  // by reel: how many in a row were added last
};

}  // namespace slots::s1040
