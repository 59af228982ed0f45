// The states of machine 1056, and its cabinet.
#include "slots/machines/1056/slot_machine_1056.h"

#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/framework/machine/win_sound_player.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/1056/jackpot_popup_1056.h"
#include "slots/machines/common/common.h"

namespace slots::s1056 {

FIELDS(SlotMachine1056, bottomUI, reelEffect, machineAnimator, machineLightAnimator,
       uiPotSizzlingAnimator, uiJackpotAnimator, uiBetAreaAnimator, topScreenAnimator,
       wildSymbolIDList, sizzlingPotMoveList, potSaveDelayTimeValue, potMoveDelayTimeValue,
       respin5xResultCountDelayTimeValue, respin5xResultText, baseBGM, respinBGM, mode5xBGM,
       spinSFXList, mode5xSpinSFXList, Respin5xEndlessSFXList, baseIntroSFXList, respinIntroSFXList,
       mode5xIntroSFXList, respin5xIntroSFXList, respinSpinSFX, respin5xSpinSFX, baseWildNormalSFX,
       baseWildNormal3SFX, baseWildNormal5SFX, respinWildNormalSFX, respinWildNormal3SFX,
       respinWildNormal5SFX, mode5xWildNormalSFX, mode5xWildNormal3SFX, mode5xWildNormal5SFX,
       respinEndlessSFX, respinPopJackpotBellSFX, potSwingSFX, mode5xAlmostSFX,
       beforeBigwinPopupBellSFX, baseReelBackSFX, baseFlameTrailSFX, baseFlameGetSFX,
       basePotUpgradeSFX, respin5xOutro10SFX, baseLongSpinSFX, respinLongSpinSFX, mode5xLongSpinSFX,
       respin5xLongSpinSFX)
METHODS(SlotMachine1056, PlayReelEffectSound, StopReelEffectSound)

void SlotMachine1056::OnSlotMachineAwake() {
  // The machine starts with the base set of win sounds. RespinStartState and ApplyMode5x switch to
  // the special set, and RespinEndState puts the base set back unless the pot is full by then.
  SelectWinSounds(*this, WINSOUND_BASE_INDEX);
  CacheOwnPopup<JackpotPopup1056>(*this, POPUP_JACKPOT);
  reelGroup->OnStateEnd.Add(this, &SlotMachine1056::OnReelStateEndHandler);
}

// The jackpots change with the 5x mode: they are shown once it has been announced, and stay when it
// ends.
void SlotMachine1056::StopSpin(const SpinData& spinData) {
  // Must be read before TakeSpinAnswer, since ExtraPotStep looks into Info and would afterwards
  // give the new step. Without an earlier answer the pot counts as empty.
  int before = Info ? ExtraPotStep() : 0;
  if (!TakeSpinAnswer(spinData)) return;
  // Both extras, the flame mask at 0 and the pot step at 1, have to be there before ExtraPotStep
  // reads the second one.
  SpinExtras(*Info).Require(EXTRA_POTSTEP_INDEX + 1);
  int step = ExtraPotStep();
  // A change from 2 to 3, or no change at all, sends the new jackpots at once. From 3 to 4 they
  // are held back, and SpinEndState sends them after ApplyMode5x. From 4 to 0 nothing is sent
  // here, so the old amounts stay.
  if (!IsPotStepUpgrade(before, step) || (step != MODE5X_ON_POTSTEP && step != 0))
    DispatchChangeJackpotCoins(Info->jackpotCoins);
  NextState(SlotMachineState::SPIN_UPDATE);
}

// --- states

Routine SlotMachine1056::EnterState() {
  // Drawn once on entering. PlaySpinSFX plays the teasing sound when mode5xSpinCount_ equals this
  // number.
  almostSFXPlayCount_ = RandomInt(10, 35);
  // Asks the answer itself, because currentPotStep is not set until SetCurrentPotStep below.
  // Respins and the 5x mode have intro sounds of their own, played by OpenTopScreenByState.
  if (!Info->IsRespin && ExtraPotStep() != MODE5X_ON_POTSTEP) RandomPlaySFXList(baseIntroSFXList);
  SetEffectType(EffectType::Idle);
  PlayBGM(BGMType::Base);
  if (bottomUI) SetUiContainer(bottomUI);
  // Has to come before TurnOnEffectForEnterState, which decides by currentPotStep whether the 5x
  // mode is shown.
  SetCurrentPotStep();
  co_await TurnOnEffectForEnterState();
  // A machine entered in the middle of a respin sets up its reels, sounds and top screen here,
  // before the base class goes on.
  if (Info->IsRespin) co_await RespinStartState();
  co_await Base::EnterState();
}

// Brings back the summary that the last spin or hit has overwritten, and picks the reel effect for
// the pot's present step.
Routine SlotMachine1056::IdleState() {
  SetSummaryByType(CurrentEffectType);
  SetupReelEffectByEffectType();
  return Base::IdleState();
}

Routine SlotMachine1056::SpinStartState() {
  // Both counters go up before PlaySpinSFX below, which compares them with the spin on which an
  // extra sound is due.
  if (ShowsRespin()) ++respinCount_;
  // Spins of a 5x respin are left out, so the teasing sound depends on ordinary spins of the 5x
  // mode alone.
  if (Is5xModeStep() && CurrentEffectType != EffectType::Respin5x) ++mode5xSpinCount_;
  if (!Is5xModeStep() && !Info->IsRespin) SetSpinSummary();
  PlaySpinSFX(Info->IsRespin, Is5xModeStep());
  TurnOffHitEffect();
  return Base::SpinStartState();
}

Routine SlotMachine1056::SpinPreStopState() {
  // The list is filled only by a respin in the 5x mode. After a plain respin the flag is set as
  // well, but the list is empty and nothing happens.
  if (std::exchange(isAfter5xRespinFirst_, false))
    CancleOverlaySymbol(cache5xRespinSymbolList_, false);
  // In a respin the centre reel stands still, so its flame symbols keep their look until a spin
  // outside the respin replaces them.
  if (!ShowsRespin()) CancleOverlaySymbol(cacheCenterReelOverlaySymbolList_, false);
  co_await Base::SpinPreStopState();
  // Up to here the spin has run with the old step, which chose its sounds and counters. From here
  // on Is5xModeStep and IsUpgrade speak of the new answer, as SpinEndState needs.
  SetCurrentPotStep();
}

Routine SlotMachine1056::SpinStopState() {
  co_await Base::SpinStopState();
  StopSpinSFX();
  // These are the flame symbols that CachingOverlaySymbol noted on the outer reels. They are put
  // back to Idle, and the list is empty for the next round.
  CancleOverlaySymbol(cacheSideReelOverlaySymbolList_, true);
}

Routine SlotMachine1056::ResultStartState() {
  co_await Base::ResultStartState();
  TurnOnHitEffect();
}

// Only prepares the cabinet: the jackpot grade is set here without its trigger, which
// HitJackpotState fires. In a respin the pot swings with the hit.
Routine SlotMachine1056::HitState() {
  if (!Info->IsRespin && !Is5xModeStep()) SetSummary(summary_blank);
  if (Info->SpinResult.IsJackpot())
    uiJackpotAnimator->SetInteger("JackpotGrade", Info->SpinResult.JackpotGrade);
  if (Info->IsRespin) {
    uiPotSizzlingAnimator->SetTrigger("Hit");
    Play(potSwingSFX);
  }
  return Base::HitState();
}

// The bell and the summary come before the base state, so that they lead into the celebration. The
// line is blanked once that is over.
Routine SlotMachine1056::HitBigwinState() {
  SetSummary(summary_big_win);
  Play(beforeBigwinPopupBellSFX);
  co_await Base::HitBigwinState();
  SetSummary(summary_blank);
}

Routine SlotMachine1056::HitJackpotState() {
  Play(respinPopJackpotBellSFX);
  SetSummary(summary_jackpot);
  uiJackpotAnimator->SetInteger("JackpotGrade", Info->SpinResult.JackpotGrade);
  uiJackpotAnimator->SetTrigger("Jackpot");
  co_await Base::HitJackpotState();
  // Starts the music of the effect still in force, so a jackpot won in a 5x respin returns to the
  // 5x music.
  PlayBGM(BGMTypeByCurrentType(CurrentEffectType));
  // The jackpot look is cancelled first, then the panel gets the resting look that fits the pot's
  // step.
  uiJackpotAnimator->SetTrigger("JackpotCancel");
  uiJackpotAnimator->SetTrigger(Is5xModeStep() ? "Mode5x" : "Idle");
  SetSummary(summary_blank);
}

// Shows the popup and waits until it has been closed before the jackpot is reported and counted.
// The unnamed flag, dispatchWinCoins in the header, has no effect here.
Routine SlotMachine1056::HitJackpot(int jackpotGrade, int64_t winCoins, int64_t totalWinCoins, bool,
                                    bool hitSymbols) {
  // Not awaited: the symbols play while the delay below runs.
  if (hitSymbols) hitSymbolsCoroutine = StartRoutine(HitSymbols(hitAnimationTime));
  co_await WaitForSeconds(jackpotHitDelayTime);
  StopRepeatWinningLines(true);
  co_await OpenOwnPopup<JackpotPopup1056>(*this, POPUP_JACKPOT)
      .OnInitialize(&JackpotPopup1056::Open, jackpotGrade, Is5xModeStep(), JudgeIncludeLinepay(),
                    winCoins, IsAutoClose())
      .SetBackgroundAlpha(0)
      .WaitForClose();
  DispatchJackpotClosed(winCoins, jackpotGrade);
  CountWins(winCoins, totalWinCoins, 0, WinGrade::None);
}

// True if at least one win has a jackpot value above 5 or of exactly -1. Wins with 0 and 3 give
// false, and adding one with -1 or 6 gives true. The popup receives the result as includesLinepay.
bool SlotMachine1056::JudgeIncludeLinepay() const {
  return std::ranges::any_of(Info->SpinResult.AllWins(),
                             [](const auto& win) { return win.jackpot > 5 || win.jackpot == -1; });
}

Routine SlotMachine1056::ResultEndState() {
  co_await Base::ResultEndState();
  // Remembered for the next SpinStartState, where TurnOffHitEffect uses it to decide whether a hit
  // effect has to be ended.
  isPreviousHit_ = Info->SpinResult.WinGrade > WinGrade::None;
}

Routine SlotMachine1056::RespinStartState() {
  reelGroup->intervalType = ReelGroup::IntervalType::Extra1;
  SelectWinSounds(*this, WINSOUND_SPECIAL_INDEX);
  RespinReelEffectOn();
  // Kept for RespinEndState, because the pot's step can change during the respin and would no
  // longer tell how it began. Once set, the flag stays until the respin ends.
  is5xModeForRespin_ |= Is5xModeStep();
  SetEffectType(Is5xModeStep() ? EffectType::Respin5x : EffectType::Respin);
  TriggerCabinet(Is5xModeStep() ? "Respin5x" : "Respin");
  // Awaited, so the first respin does not start before the announcement has run its length.
  co_await OpenTopScreenByState(CurrentEffectType);
  co_await Base::RespinStartState();
}

// Takes back what RespinStartState has set up, shows the total of a 5x respin, and then settles on
// the 5x mode or the plain look according to the pot's step.
Routine SlotMachine1056::RespinEndState() {
  respinCount_ = 0;
  reelGroup->intervalType = ReelGroup::IntervalType::Default;
  SelectWinSounds(*this, WINSOUND_BASE_INDEX);
  RespinReelEffectOff();
  SetSummary(summary_big_win);
  if (is5xModeForRespin_) co_await OpenTopScreenByState(EffectType::Respin5xResult);

  const std::pair keptTimes{bigwinHitDelayTime, hitAnimationTime};
  // For a big win the base state runs with both delays at zero. The members are shared with
  // ordinary hits, so the kept values are restored straight after it.
  if (IsBigWin(Info->TotalWinCoins)) bigwinHitDelayTime = hitAnimationTime = 0;
  co_await Base::RespinEndState();
  std::tie(bigwinHitDelayTime, hitAnimationTime) = keptTimes;

  if (std::exchange(is5xModeForRespin_, false)) {
    mode5xSpinCount_ = 0;
    ApplyEffectAnimators("Idle", {uiPotSizzlingAnimator, uiJackpotAnimator});
    // Every symbol of the reels is visited, not just the main ones. Those with id 25 change to
    // Etc1, and Etc3 stands in whenever Idle is asked for, until SpinPreStopState of the next spin
    // cancels it.
    AllSymbolsAction([this](Ref<Symbol> symbol) {
      if (symbol->id != "25") return;
      cache5xRespinSymbolList_.push_back(symbol);
      symbol->SetVisual(SymbolVisualType::Etc1);
      symbol->AddSubstituteVisual({SymbolVisualType::Idle}, {SymbolVisualType::Etc3});
    });
  }
  isAfter5xRespinFirst_ = true;
  Play(baseReelBackSFX);
  // ApplyMode5x has already played the top screen, so Show5xMode alone brings back the look. The
  // bet area is reset separately, since Show5xMode does not touch it.
  if (Is5xModeStep()) {  // the pot got full meanwhile, and has announced its mode
    uiBetAreaAnimator->SetTrigger("Idle");
    SelectWinSounds(*this, WINSOUND_SPECIAL_INDEX);
    PlayBGM(BGMType::Mode5x);
    co_return Show5xMode();
  }
  TriggerCabinet("Idle");
  PlayBGM(BGMType::Base);
  SetEffectType(EffectType::Idle);
}

// The step that the pot shows: that of the answer is known while the reels still spin.
void SlotMachine1056::Describe(Description& out) {
  out.Line(shownPotStep_ == MODE5X_ON_POTSTEP
               ? "Pot: full, 5x mode"
               : Format("Pot: step {0} of {1}", shownPotStep_, MODE5X_ON_POTSTEP));
}

// --- the summary line and the cabinet

void SlotMachine1056::SetSummary(std::string_view text) {
  // Without a MachineUI the text is dropped, so callers need no check of their own.
  if (MachineUI) MachineUI->SetSummary(text);
}

void SlotMachine1056::SetSummaryAnimation(BottomUI::SummaryAnimType type) {
  if (MachineUI) MachineUI->SetSummaryAnimation(type);
}

void SlotMachine1056::SetSummaryByType(EffectType type) {
  using enum BottomUI::SummaryAnimType;
  switch (type) {
    case EffectType::Idle:
      // During auto spin the prompt to press the button is left out, and the line keeps its text.
      if (!autoSpin) SetSummary(summary_wait_spin);
      return SetSummaryAnimation(Default);
    case EffectType::Respin:
      SetSummary(summary_respin_start);
      // Two animations are set in turn, first the highlight and then the blinking.
      SetSummaryAnimation(Highlight1);
      return SetSummaryAnimation(Blink);
    case EffectType::Mode5x:
      SetSummary(summary_5x_mode_on);
      SetSummaryAnimation(Highlight2);
      return SetSummaryAnimation(Blink);
    case EffectType::Respin5x:
      SetSummary(summary_5x_respin_start);
      return SetSummaryAnimation(Transition);
    // Leaves the text alone, so whatever was written before remains readable.
    case EffectType::Respin5xResult: return SetSummaryAnimation(Default);
  }
}

void SlotMachine1056::SetSpinSummary() {
  static constexpr std::array spinSummaryList{summary_spin_1, summary_spin_2};
  SetSummary(*DrawOne(spinSummaryList));
}

// Stores the type before the summary is chosen. Music and animators do not follow by themselves,
// so callers have to change those too.
void SlotMachine1056::SetEffectType(EffectType type) { SetSummaryByType(CurrentEffectType = type); }

// Goes by the look on screen and not by Info->IsRespin, which belongs to the latest answer. The
// look changes only when the respin states run.
bool SlotMachine1056::ShowsRespin() const {
  return CurrentEffectType == EffectType::Respin || CurrentEffectType == EffectType::Respin5x;
}

void SlotMachine1056::ApplyEffectAnimators(std::string_view trigger,
                                           const std::vector<Ref<Animator>>& animators) {
  // An empty name means that no effect is wanted, which lets HitEffectByWinGrade and
  // GetHashAnyTrigger answer with nothing.
  if (trigger.empty()) return;
  for (const Ref<Animator>& animator : animators) animator->SetTrigger(trigger);
}

// The jackpot panel is not among these animators and has to be triggered separately.
void SlotMachine1056::TriggerCabinet(std::string_view trigger) {
  ApplyEffectAnimators(
      trigger, {machineAnimator, machineLightAnimator, uiBetAreaAnimator, uiPotSizzlingAnimator});
}

// A jackpot goes before the win grade. The rest relies on the order of WinGrade: Normal gives Hit,
// grades above it up to Big give Hit_Big, and higher ones Hit_Mega.
std::string_view SlotMachine1056::HitEffectByWinGrade(WinGrade grade) {
  if (IsJackpot(Info->SpinResult, enabledJackpotGrade)) return "Jackpot";
  if (grade == WinGrade::None) return {};
  return grade == WinGrade::Normal ? "Hit" : grade <= WinGrade::Big ? "Hit_Big" : "Hit_Mega";
}

std::string_view SlotMachine1056::GetHashAnyTrigger(EffectType type) {
  switch (type) {
    case EffectType::Idle: return "AnyIdle";
    case EffectType::Respin: return "AnyRespin";
    case EffectType::Respin5x: return "AnyRespin5x";
    case EffectType::Mode5x: return "AnyMode5x";
    case EffectType::Respin5xResult: break;
  }
  return {};
}

void SlotMachine1056::TurnOnHitEffect() {
  ApplyEffectAnimators(HitEffectByWinGrade(Info->SpinResult.WinGrade),
                       {machineAnimator, machineLightAnimator});
}

void SlotMachine1056::TurnOffHitEffect() {
  // The flag is cleared as it is read, so one hit is ended once. The trigger leads back to the
  // resting look of the current effect type.
  if (std::exchange(isPreviousHit_, false))
    ApplyEffectAnimators(GetHashAnyTrigger(CurrentEffectType),
                         {machineAnimator, machineLightAnimator});
}

// --- sounds

void SlotMachine1056::PlayBGM(BGMType type) {
  // The order must match BGMType, whose value is the index: Respin is 1 and picks respinBGM. All
  // three are stopped first, so two never play together.
  const Sounds BGMMap{baseBGM, respinBGM, mode5xBGM};
  StopSounds(BGMMap);
  Play(BGMMap.at(static_cast<size_t>(type)));
}

// The 5x mode and its respin share one music. Respin5xResult falls through to Base.
BGMType SlotMachine1056::BGMTypeByCurrentType(EffectType type) {
  if (type == EffectType::Respin5x || type == EffectType::Mode5x) return BGMType::Mode5x;
  return type == EffectType::Respin ? BGMType::Respin : BGMType::Base;
}

void SlotMachine1056::PlaySpinSFX(bool isRespin, bool is5x) {
  constexpr int kEndlessRespin = 4;
  if (isRespin) {
    Play(is5x ? respin5xSpinSFX : respinSpinSFX);
  } else {
    const Sounds& sounds = is5x ? mode5xSpinSFXList : spinSFXList;
    // Each list has its own position, so a change of mode does not disturb the other. With three
    // sounds the order is 0, 1, 2, 0.
    int& index = is5x ? currentRespin5xSpinSFXIndex_ : currentSpinSFXIndex_;
    if (++index >= std::ssize(sounds)) index = 0;
    Play(ItemAt(sounds, index));
  }
  // Plays on top of the spin sound, and only on the fourth respin in a row, because SpinStartState
  // has just raised the count. RespinEndState sets it back to 0.
  if (respinCount_ == kEndlessRespin)
    Is5xModeStep() ? RandomPlaySFXList(Respin5xEndlessSFXList) : Play(respinEndlessSFX);
  if (mode5xSpinCount_ == almostSFXPlayCount_) Play(mode5xAlmostSFX);
}

// All of them: the answer may have changed the mode since the sound began.
void SlotMachine1056::StopSpinSFX() {
  Stop(respin5xSpinSFX);
  Stop(respinSpinSFX);
  StopSounds(mode5xSpinSFXList);
  StopSounds(spinSFXList);
}

void SlotMachine1056::RandomPlaySFXList(const Sounds& sounds) { PlayAny(sounds); }

// Ids outside these three pairs stay silent. 41, 43 and 45 are above 30 and therefore also count
// as flame symbols in IsOverlaySymbol, yet they sound like 11, 13 and 15.
static void PlayWildSound(std::string_view id, Ref<SoundPlayer> plain, Ref<SoundPlayer> triple,
                          Ref<SoundPlayer> fivefold) {
  if (id == "11" || id == "41") Play(plain);
  if (id == "13" || id == "43") Play(triple);
  if (id == "15" || id == "45") Play(fivefold);
}
void SlotMachine1056::PlayBaseWildSFX(std::string_view symbolID) {
  PlayWildSound(symbolID, baseWildNormalSFX, baseWildNormal3SFX, baseWildNormal5SFX);
}
void SlotMachine1056::PlayRespinWildSFX(std::string_view symbolID) {
  PlayWildSound(symbolID, respinWildNormalSFX, respinWildNormal3SFX, respinWildNormal5SFX);
}
void SlotMachine1056::PlayMode5xWildSFX(std::string_view symbolID) {
  PlayWildSound(symbolID, mode5xWildNormalSFX, mode5xWildNormal3SFX, mode5xWildNormal5SFX);
}

void SlotMachine1056::PlayReelEffectSound() {
  switch (CurrentEffectType) {
    case EffectType::Idle: return Play(baseLongSpinSFX);
    case EffectType::Respin: return Play(respinLongSpinSFX);
    case EffectType::Respin5x: return Play(respin5xLongSpinSFX);
    case EffectType::Mode5x: return Play(mode5xLongSpinSFX);
    case EffectType::Respin5xResult: return;
  }
}

void SlotMachine1056::StopReelEffectSound() {
  // Stops all four, so it does not matter whether the effect type has changed since the sound was
  // started.
  StopSounds({baseLongSpinSFX, respinLongSpinSFX, respin5xLongSpinSFX, mode5xLongSpinSFX});
}

// --- the reels

void SlotMachine1056::SetupReelEffectByEffectType() {
  // Exactly one of the presets 0 and 1 is left enabled.
  reelEffect->Enable(Is5xModeStep() ? 1 : 0);
  reelEffect->Disable(Is5xModeStep() ? 0 : 1);
}

// On the last reel only wilds that win light up.
void SlotMachine1056::OnReelStateEndHandler(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  // Runs at the end of each reel state, but acts only when the slowdown is over.
  if (state != ReelState::Slowdown) return;
  for (int row = 0; row < reel->mainSymbolsLength; ++row) {
    Ref<Symbol> symbol = reel->GetMainSymbol(row);
    if (!LudraExtensions::Contains(wildSymbolIDList, symbol->id)) continue;
    // Reels 0 and 1 light any listed wild, since the outcome is still open there. On reel 2 the
    // cell must be part of a win in the answer.
    if (reelIndex > 1 && !IsPaylinePosition(reelIndex, row)) continue;
    symbol->SetVisual(SymbolVisualType::Etc2);
    // Respin5x and Mode5x both map to BGMType::Mode5x, so three sets of wild sounds cover the
    // effect types.
    switch (BGMTypeByCurrentType(CurrentEffectType)) {
      case BGMType::Base: PlayBaseWildSFX(symbol->id); break;
      case BGMType::Respin: PlayRespinWildSFX(symbol->id); break;
      case BGMType::Mode5x: PlayMode5xWildSFX(symbol->id); break;
    }
  }
}

bool SlotMachine1056::IsPaylinePosition(int reelIndex, int row) const {
  return HitsCell(Info->SpinResult, {reelIndex, row});
}

void SlotMachine1056::MainSymbolsAction(const std::function<void(Ref<Symbol>)>& action) {
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup)) action(symbol);
}

void SlotMachine1056::AllSymbolsAction(const std::function<void(Ref<Symbol>)>& action) {
  for (BaseReel& reel : reelGroup->Reels())
    for (const Ref<Symbol>& symbol : reel.symbols) action(symbol);
}

// Passes the row along with the symbol. Reel index 1 is the one that stands still in a respin.
void SlotMachine1056::CenterReelSymbolsAction(const std::function<void(Ref<Symbol>, int)>& action) {
  for (int row = 0; row < reelGroup->Row(); ++row) action(SymbolIn(*reelGroup, {1, row}), row);
}

}  // namespace slots::s1056
