/*
 * Declares a machine that treats the middle symbols of its three reels as the digits of one
 * number, and keeps the state needed to spin some reels again while others are held. An answer
 * comes in through StopSpin, which hands it to a routine, and the symbols in it are stored per
 * reel in latestReelInfos. The small Read and Is helpers work from that list, so it must be filled
 * before they are asked. respinState decides from which end the number is read, and the prize
 * steps, lights and anticipation share the same list and reel indices.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/foundation/display/animator_parser.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/vertical_reel_spin_transtion.h"
#include "slots/framework/ui/popups/popup_system.h"
#include "slots/machines/1037/parts_1037.h"

namespace slots::s1037 {

// The number as far as it has been read at a reel.
struct PrizeStep {
  // DigitCount comes from valueOrigin and not from the coins: 105 gives 3 whatever it pays. The
  // text of the integer is measured, so leading zeros are lost and a number of 0 gives 1, even if
  // it was read from a 00 symbol.
  PrizeStep(int reelIndex, int64_t valueOrigin, int64_t value)
      : ReelIndex(reelIndex),
        ValueOrigin(valueOrigin),
        Value(value),
        DigitCount(std::ssize(std::to_string(valueOrigin))) {}

  int ReelIndex;
  int64_t ValueOrigin, Value;  // the number, and its coins
  int64_t DigitCount;
};

struct LatestReelInfo {
  std::string sym;      // in the pay row; known before the reel lands
  // Doubles as the mark of a held reel, since IsReelInNoneRespin compares this text with kLightOn.
  std::string trigger;  // of its light
  std::string spinSettingType;
};

// Three reels whose middle row is read as a number. Blanks and diamonds in it may spin again.
class SlotMachine1037 : public SlotMachine, public Describable {
  COMPONENT(SlotMachine1037, SlotMachine)
 public:
  enum class FreespinState { None, True };
  using IntervalType = ReelGroup::IntervalType;

  static constexpr std::string_view POPUP_NAME_FREESPIN = "FreeSpinPopup1037";
  static constexpr std::string_view POPUP_NAME_EXTRASPIN = "ExtraSpinPopup1037";
  static constexpr int MAIN_ROW_INDEX = 1, REEL_EFFECT_PRESET_INDEX = 0;
  static constexpr std::string_view SYMBOL_ID_0 = "1", SYMBOL_ID_00 = "2", SYMBOL_ID_1 = "3";
  static constexpr std::string_view SYMBOL_ID_2 = "4", SYMBOL_ID_5 = "5", SYMBOL_ID_10 = "6";
  static constexpr std::string_view SYMBOL_ID_BN5 = "7", SYMBOL_ID_BN10 = "8";
  static constexpr std::string_view SYMBOL_ID_DIA = "10", SYMBOL_ID_BLK = "11";
  // The digits are kept as text because a symbol may add two of them: 00 and 10 have a length of
  // 2, which an integer could not tell for 00. The two BN symbols, the diamond and the blank have
  // no entry here.
  static constexpr std::pair<std::string_view, std::string_view> prizeValues[] = {
      {SYMBOL_ID_0, "0"}, {SYMBOL_ID_00, "00"}, {SYMBOL_ID_1, "1"},
      {SYMBOL_ID_2, "2"}, {SYMBOL_ID_5, "5"},   {SYMBOL_ID_10, "10"}};
  // By the first reel that spins again, and by the first that is held.
  static constexpr std::array zeroRespinIntervals{IntervalType::Extra4, IntervalType::Extra5,
                                                  IntervalType::Extra6};
  // Three entries for three reels, so an index into it must lie between 0 and 2.
  static constexpr std::array redRespinIntervals{IntervalType::Extra1, IntervalType::Extra2,
                                                 IntervalType::Extra3};
  static constexpr std::array defaultSpinReelIndexList{0, 1, 2};
  // Changing the text of kLightOn changes more than the look, as the same constant is the test for
  // a reel that is held.
  static constexpr std::string_view kLightOff = "idle", kLightOn = "on";

  float hitDelay = 0.05f, commonDelay = 0.3f;
  std::vector<float> reelEffectDurations{3, 5, 10};  // an earlier reel, the last one
  Ref<Animator> machineAnimator;
  std::vector<Ref<Animator>> reelAnimators;  // the lights
  Ref<AnimatorParser> zeroRespinAnim, zeroRespinExitAnim;
  Ref<AnimatorParser> redRespinAnim, redRespinExitAnim1, redRespinExitAnim2;
  Ref<AnimatorParser> freespinAnim, freespinExitAnim;
  Ref<AnimatorParser> freespinZeroRespinAnim1, freespinZeroRespinAnim2, freespinZeroRespinExitAnim;
  Ref<AnimatorParser> freespinRedRespinAnim, freespinRedRespinExitAnim1, freespinRedRespinExitAnim2;
  Ref<AnimatorParser> freespinCountOnAnim, freespinCountOffAnim;
  Ref<AnimatorParser> freespinCurrentCountAnim, freespinTotalCountAnim, freespinSpinCountAnim;
  Ref<Text> freespinCurrentCountText, freespinTotalCountText, freespinSpinCountText;
  Ref<SoundPlayer> bgmBase, bgmFree, sfxBonusPopup, sfxBonus3SpinCount, sfxBonus4Close;
  Ref<SoundPlayer> sfxRespin1Zero, sfxRespin1Red1, sfxRespin1Red2, sfxRespin2Spin, sfxRespin3;
  Ref<SoundPlayer> sfxReelSpin, sfxReelStop, sfxGreenLight, sfxBonus;
  std::vector<Ref<SoundPlayer>> sfxMulties;    // from two lit digits on
  std::vector<Ref<SoundPlayer>> sfxZeros;      // 0, 00
  std::vector<Ref<SoundPlayer>> sfxReelAcces;  // an earlier reel, the last one

  // --- run-time state
  RespinState respinState = RespinState::None;  // of the spin that runs or is about to
  FreespinState freespinState = FreespinState::None;
  RespinState respinTitleState = RespinState::None, respinTitleStateBefore = RespinState::None;
  FreespinState freespinTitleState = FreespinState::None;
  FreespinState freespinTitleStateBefore = FreespinState::None;
  Ref<AnimatorParser> nextRedRespinExitAnim2;
  std::vector<LatestReelInfo> latestReelInfos;
  // Holds the steps of both reading directions, which end at different reels and so can't share
  // one list.
  std::vector<PrizeStep> prizeSteps, prizeStepsReversed;
  std::vector<int> respinReels, noneRespinReels, latestSpinReelIndexList;  // in reading order
  int firstReelIndexInSpin = -1;
  Ref<SoundPlayer> sfxReelAccInPlay;
  Ref<ReelEffect> reelEffect;
  std::vector<Ref<VerticalReel1037>> verticalReels;
  std::vector<Ref<VerticalReelSpinTranstion>> verticalReelSpinTranstions;

  void OnSlotMachineAwake() override;
  void ReelStripJumpToStartIndex(const EnterData& enterData) override;
  void Describe(Description& out) override;

  // --- states
  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  // Returns at once and leaves the waiting to the routine. WaitForSpinStart takes its data by
  // value because it can still be running after the caller's reference has gone.
  void StopSpin(const SpinData& spinData) override { StartRoutine(WaitForSpinStart(spinData)); }
  Routine WaitForSpinStart(SpinData spinData);
  void UpdateStopSpin(const SpinData& spinData);
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine HitBigwinState() override;
  Routine ScatterState() override;
  Routine FreespinEndState() override;
  using Base::OpenExtraSpinPopup;
  using Base::OpenFreespinPopup;
  // An override hides the base overloads of the same name. The using declarations above keep those
  // callable next to the two versions without arguments.
  Routine OpenFreespinPopup() override;
  Routine OpenExtraSpinPopup() override;
  void ChangeState();
  FreespinState GetFreespinState() const;

  // --- wins show without lines
  Routine HitSymbols(float delayTime) override;
  Routine RepeatWinningLines(int enabledMachineIndex, const SpinResult& spinResult,
                             WinningLinesRepeatType repeat, PaylineIgnoreType ignore) override;
  void StopRepeatWinningLines(bool resetAllSymbolsVisual) override;

  // --- titles
  Routine SetMachineAnimation(Ref<AnimatorParser> anim);
  Routine ChangeRespinTitleStateCoroutine();
  void ChangeRespinTitleState();
  Routine BeginRespinCoroutine();
  Routine EndRespinCoroutine();
  Routine RedRespinExit2();
  Routine ChangeFreespinTitleStateCoroutine();
  void ChangeFreespinTitleState();
  Routine BeginFreespinCoroutine();
  Routine EndFreespinCoroutine();

  // --- counters. The updates return whether the text has changed.
  void InitFreespinCurrentCount();
  void InitFreespinSpinCount();
  bool UpdateFreespinCurrentCount();
  bool UpdateFreespinTotalCount();
  bool UpdateFreespinSpinCount();
  // Static, so it has no machine to read from: the number, its text and its clip have to be passed
  // in by the caller.
  static bool UpdateFreespinText(int64_t value, Ref<Text> text, Ref<AnimatorParser> anim);

  void PlaySound(Ref<SoundPlayer> player, float delay = 0);
  void StopSound(Ref<SoundPlayer> player, float delay = 0);

  // --- the pay row. Ranges include their end, and run by a step of 1 or -1.
  void SaveSyms(const std::vector<int>& syms);
  void SaveMainSymbols();
  const std::string& ReadSymbol(int reel) const { return InfoOf(reel).sym; }
  // Counts characters and not symbols, so one reel can give 2. Zero means that the reel has no
  // digits, which is what IsReelHittable tests.
  int ReadDigitCount(int reel) const { return static_cast<int>(DigitsOf(reel).size()); }
  bool IsReelHittable(int reel) const { return ReadDigitCount(reel) > 0; }
  // Looks at the first character only: 0 and 00 pass, while 10 does not, and neither does a reel
  // without digits.
  bool IsReelZero(int reel) const { return DigitsOf(reel).starts_with('0'); }
  // True for digits that begin with something other than zero, such as 1, 2, 5 and 10. The test
  // for digits is needed too, because a reel without them is not a zero either.
  bool IsReelValuable(int reel) const { return IsReelHittable(reel) && !IsReelZero(reel); }
  bool IsReelBonus(int reel) const;
  bool IsReelInNoneRespin(int reel) const { return InfoOf(reel).trigger == kLightOn; }
  bool IsReelPayable(int begin, int end, int step) const;
  void WritePrizeSteps();
  void WritePrizeStepsReversed();
  void WriteRespinReels();
  RespinState GetRespinState() const;
  int GetNextReelIndexInSpin(int begin, int end, int step) const;  // -1: none of them spins
  // The two comparisons count as 0 or 1: from 0 to 2 gives 1 - 0 = 1, and from 2 to 0 gives 0 - 1
  // = -1. Equal ends give 0, so a range of one reel has no direction of its own.
  static int GetStep(int begin, int end) { return (end > begin) - (end < begin); }

  // --- lights
  void SetTriggerToReel(int reelIndex, std::string_view trigger, bool hitSound, float delay);
  void SetIdleToReels();
  void SetIdleToReelsInRespin();
  void SetRespinToReelsInIdle();
  void SetHitToReel(int beginIndex, int endIndex);

  // --- anticipation
  void OnSpinStateChange(bool isBusy);
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void ExtendStopDelay(int beginIndex, int endIndex, int delayIndex, float stopSoundDelay);
  void ApplySpinSetting(int reelIndex, std::string_view type);
  void RevertSpinSettings();
  void PlayReelAccSound(int sfxIndex);

  // --- looks. Index -1: each symbol keeps its own.
  void ChangeSymbolsVisual();
  // onChange may be left out and is then an empty function. Calling an empty std::function throws,
  // so it has to be tested before use.
  void SetAllSymbolsVisual(SymbolVisualType type, int index, std::function<void()> onChange = {});
  void SetMainSymbolsVisual(std::function<bool(int)> condition, SymbolVisualType type, int index,
                            std::function<void()> onChange = {});

 protected:
  void OnStarted() override;

 private:
  using Popup = PopupObject<FreeSpinPopup1037>;

  // The size is turned into an int before 1 is taken off. An empty list therefore gives -1 and not
  // a huge unsigned number.
  int LastReel() const { return static_cast<int>(latestReelInfos.size()) - 1; }
  // Where the number is read from in this spin, and where it ends.
  int ReadingBegin() const { return respinState == RespinState::Zero ? LastReel() : 0; }
  // Mirrors the begin: with three reels, a begin of 0 ends at 2 and a begin of 2 ends at 0. Begin,
  // end and step all look at respinState when called, so changing it halfway through a reading
  // would mix the two directions.
  int ReadingEnd() const { return LastReel() - ReadingBegin(); }
  int ReadingStep() const { return respinState == RespinState::Zero ? -1 : 1; }
  // Uses at(), which throws for an index outside the list, such as the -1 by which
  // GetNextReelIndexInSpin says that no reel spins.
  LatestReelInfo& InfoOf(int reel) { return latestReelInfos.at(reel); }
  const LatestReelInfo& InfoOf(int reel) const { return latestReelInfos.at(reel); }
  std::string_view DigitsOf(int reel) const;
  PrizeStep ReadPrize(int reelIndex, int first, int last) const;
  void ReadPayRow();
  void ChooseSpinningReels();
  void ShowHits(const SpinResult& spinResult, PaylineIgnoreType ignore);
  void SwitchLight(int reelIndex, const std::string& trigger, bool hitSound);
  void Anticipate(int presetIndex, int reelIndex, float duration);
  void After(float delay, std::function<void()> action);
  // Returns the same popup type whatever name is passed, so a popup opened here must be a
  // FreeSpinPopup1037 for both names.
  Popup OpenCountPopup(std::string_view name, int count, bool autoClose, bool vibrate, bool mute);

  bool isPopupWaiting_ = false;  // for the player
};

}  // namespace slots::s1037
