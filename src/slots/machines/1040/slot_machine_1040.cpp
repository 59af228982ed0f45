// The states of machine 1040.
#include "slots/machines/1040/slot_machine_1040.h"

#include "engine/ui/description.h"
#include "slots/framework/machine/paylines.h"
#include "slots/framework/machine/win_sound_player.h"
#include "slots/machines/1040/symbols_1040.h"
#include "slots/machines/common/common.h"

namespace slots::s1040 {

FIELDS(SlotMachine1040, reelEffect, animTopBoard, reelFullCover, regularFrameLight, freeFreameLight,
       reels, reelEffectPlayer, starEffects, starFreeGoodEffect, sfxSpin, sfxReelStop,
       sfxFreeUIChange, sfxFreeIntro, sfxFreeStar, sfxScatterAppears, sfxReelEffects, sfxSigFree,
       sfxSigA, sfxSigB, sfxSigC, sfxSigD, sfxSigE, freeSpinStartDelay, scatterBlinkDuration,
       sevenReelEffectDuration, localPreEffectProbability, preForceStopDelay, typeFreeStarCound,
       typeFreeMinMultiplier, typeFreeCoverType, typeFreeDelay, typeFreeOffDuration,
       typeFreeOnDuration, typeFreeAccelDuration, typeFreeReelSpeed, typeAPreDelay,
       typeALightOffDuration, typeAColorStartInterval, typeAColorChangeDuration, typeASpinDuration1,
       typeASpinDuration2, typeASpinDuration3, typeAEffectType, typeACoverType, typeBPreDelay,
       typeBLightOffDuration, typeBSpinDuration, typeBEffectStartTime, typeBEffectType,
       typeBCoverType, typeCPreDelay, typeCLightOffDuration, typeCSpinDuration, typeCCoverDuration,
       typeCEffectType, typeCCoverType, typeFPreDelay, typeFLightOffDuration,
       typeFFullCoverStartDelay, typeFSpinDuration1, typeFSpinDuration2, typeFSpinDuration3,
       typeFCoverType, typeEPreDelay, typeELightOffDuration, typeESpinDuration, typeECoverDuration,
       typeEBlinkInterval, typeEBlinkOnDuration, typeEAccDuration, typeECoverType, typeEEffectType,
       typeEBlinkCount, starEffectDelay, starShakeDuration, starHideDuration, starEffectDuration,
       starTriggerduration, starReelSpinDuration, starReelSpinTimeRate, starEffectCompleteDelay)
METHODS(SlotMachine1040, ReelEffectStopped, OnSymbolVisualChanger, OnReelSlowdownStart)

void SlotMachine1040::OnCreated() {
  Base::OnCreated();
  SetShown(starFreeGoodEffect, false);
  LudraExtensions::ResetAllTriggers(*animTopBoard);
  SetCover(COVER_IDLE);
  InitStars();
  reelEffectPlayer->Init(reels);
  // Reels 0 and 1 convert ids for the left side, 3 and 4 for the right; the middle reel 2 gets no
  // converter here.
  for (int left : {0, 1})
    Reel(left).SetIDConverter(std::bind_front(&SlotMachine1040::ConvertIDOnLeftReel, this));
  for (int right : {3, 4})
    Reel(right).SetIDConverter(std::bind_front(&SlotMachine1040::ConvertIDOnRightReel, this));
}

bool SlotMachine1040::IsReelSpinning() const {
  return std::ranges::any_of(reels, [](const auto& reel) { return reel->IsSpinning(); });
}

void SlotMachine1040::SetCover(int state) { reelFullCover->SetInteger(INTEGER_STATE, state); }

void SlotMachine1040::SetLight(Ref<Animator> light, int type) {
  light->SetInteger(REGULAR_LIGHT_PARAM, type);
}

// Stars and reels count from 0 inside and from 1 in the text: star 0 on reel 2 reads "Star 1 turns
// reel 3 wild".
void SlotMachine1040::Describe(Description& out) {
  if (usePreSequence && CurrentState == SlotMachineState::SPIN_STOP)
    out.Line("The reels light up!");
  for (const StarEffectInfo& info : startEffectInfoList)
    out.Line(Format("Star {0} turns reel {1} wild", info.starIndex + 1, info.reelIndex + 1));
}

// --- a spin

Routine SlotMachine1040::EnterState() {
  DoEachReel(&VerticalReel1040::Init);
  // Kept because the duration may be changed during a spin; SpinEndState puts this one back.
  cachedReelEffectDuration_ = reelEffect->GetPreset(kScatterPreset).duration;
  // Entering in the middle of free spins has to rebuild their look, which FreespinStartState would
  // otherwise have set up.
  if (Info->IsFreespin) {
    DressForFreeSpins();
    DoEachReel(&VerticalReel1040::DisableSymbolAll);
    // The start delay is split: of 2 s, 1.4 pass before the symbols are highlighted and 0.6 after.
    co_await Seconds(freeSpinStartDelay * 0.7);
    DoEachReel([](VerticalReel1040& reel) {
      reel.isFree = true;
      reel.HighlightMainSymbol(true);
    });
    co_await Seconds(freeSpinStartDelay * 0.3);
  }
  reelGroup->OnStateStart.Add(this, &SlotMachine1040::OnStateStartHandler);
  reelEffect->onReelEffecAppear.Add(this, &SlotMachine1040::ReelEffectStarted);
  // The symbols that are saved before free spins have curved ids; the strips have plain ones.
  for (std::string_view id : IDS_CURVED)
    for (std::string_view form : {CONERTFORMAT_LEFT, CONVERTFORMAT_RIGHT})
      reelStripHelper->AddConvertReplaceID(Format(form, id), id);
  InitWild();
  InitSeven();
  AddOnSymbolAddedEvents();
  // Comes last, so that the handlers and the id replacements are in place before the base state
  // runs.
  co_await Base::EnterState();
}

// Not a coroutine itself: the settings are made as soon as it is called, and the base's routine is
// handed back to be awaited.
Routine SlotMachine1040::IdleState() {
  usePreSequence = false;
  preSequenceStopType = ReelStopType::None;
  // The scatter effect is off during free spins, and the reels then use an interval setting of
  // their own.
  Info->IsFreespin ? reelEffect->Disable(kScatterPreset) : reelEffect->Enable(kScatterPreset);
  reelGroup->intervalType =
      Info->IsFreespin ? ReelGroup::IntervalType::Extra1 : ReelGroup::IntervalType::Default;
  reelGroup->RemoveReelSetAll();
  return Base::IdleState();
}

// Clears what the last spin left, both here and in each reel, before the base starts the new one.
// Counters or waiting flags that survived would carry over into this spin.
Routine SlotMachine1040::SpinStartState() {
  appearScaatterCount_ = sevenBCount_ = sevenRCount_ = wildCount_ = 0;
  sevenCoroutine_ = {};
  waitingScatter = false;
  waitingReelEffectPresetIndex = -1;
  ClearSeventHit();
  // A check left over from the last spin would otherwise call SpinningEnd in the middle of this
  // one.
  spinningEndCheck_.Stop();
  spinningEndCheck_ = StartRoutine(SpinningEndCheck());
  DoEachReel([this](VerticalReel1040& reel) {
    reel.waitingScatter = false;
    reel.waitingReelEffectPresetIndex = -1;
    reel.SpinStart(Info->IsFreespin);
    for (const Ref<Symbol>& symbol : reel.symbols)
      if (auto background = symbol->GetComponent<WildBG1040>()) background->UpdaetBGForSpin();
  });
  startEffectInfoList.clear();
  // In free spins the spin sound is not started and the cover stays as it is.
  if (!Info->IsFreespin) {
    Play(sfxSpin);
    SetCover(COVER_IDLE);
  }
  SetLight(Info->IsFreespin ? freeFreameLight : regularFrameLight, REGULAR_LIGHT_IDLE);
  return Base::SpinStartState();
}

void SlotMachine1040::StopSpin(const SpinData& spinData) {
  Base::StopSpin(spinData);
  preEffectProbability = localPreEffectProbability;
  resultSymsList =
      SlotMachineUtils::ConvertSymsToList(Info->GetSyms(), reelGroup->Column(), reelGroup->Row());
  LogDebug("syms:\n{0}", Info->GetPrettySyms(reelGroup->Row()));
}

void SlotMachine1040::ForceStop() {
  // A stop is ignored until the delay after the start of the pre-sequence has passed: with a start
  // at 10 s and a delay of 2 s, nothing happens before 12 s.
  if (Clock::Game() < presequenceStartTime_ + preForceStopDelay) return;
  sevenCoroutine_.Stop();
  Base::ForceStop();
  // The exchange empties the member while its sound is stopped, so a second forced stop has no old
  // sound to act on.
  Stop(std::exchange(currentSigSFX_, {}));
}

// The star chance is looked for before the pre-sequence plays, and the base's stop state waits
// until that show is over.
Routine SlotMachine1040::SpinStopState() {
  FindStarChance();
  co_await PreSeqeunce();
  co_await Base::SpinStopState();
}

Routine SlotMachine1040::SpinningEndCheck() {
  // The reels leave their idle state only with the next frame.
  co_await Until([this] { return IsReelSpinning(); });
  // By now at least one reel has started, so this ends when the last of them stands still; without
  // the wait above it would pass at once.
  co_await While([this] { return IsReelSpinning(); });
  co_await Seconds(reelGroup->ignoreInterval ? 0.2 : 0.4);
  SpinningEnd();
}

// Runs from SpinningEndCheck and not from a state, shortly after the reels stand still. The
// regular light is left alone in free spins, and the cover follows the mode.
void SlotMachine1040::SpinningEnd() {
  if (!IsFreeSpinning()) SetLight(regularFrameLight, REGULAR_LIGHT_STOP);
  SetCover(IsFreeSpinning() ? COVER_FREEIDLE : COVER_IDLE);
  HideScatterDim();
}

// Undoes what the show before the stop may have changed, namely the time rate, the music and the
// scatter effect's duration, then lets the star bonus finish before the base ends the spin.
Routine SlotMachine1040::SpinEndState() {
  if (waitingScatter && waitingReelEffectPresetIndex == kSevenPreset) co_await Seconds(0.3);
  Stop(sfxSpin);
  speedUp_.Kill();  // a show that was cut short would speed the next spin up
  // Set after the tween is killed, so that nothing overwrites the normal rate.
  reelGroupHelper->SetTimeRateAll(1);
  if (usePreSequence) RestoreBGM();
  if (usePreSequence || Info->IsFreespinStart) co_await Seconds(0.5);
  reelEffect->GetPreset(kScatterPreset).duration = cachedReelEffectDuration_;
  if (HasStarChance()) co_await StarBonus();
  co_await Base::SpinEndState();
}

// --- wins

Routine SlotMachine1040::HitNormalState() {
  if (!IsFreeSpinning()) SetCover(COVER_OFF);
  HitReels();
  return Base::HitNormalState();
}

Routine SlotMachine1040::HitBigwinState() {
  if (!IsFreeSpinning()) SetCover(COVER_OFF);
  HitReels();
  return Base::HitBigwinState();
}

// Shared by normal and big wins. In free spins it is the free frame's light that goes off,
// otherwise the regular one.
void SlotMachine1040::HitReels() {
  DoEachReel(&VerticalReel1040::AnimHitSymbol);
  SetLight(IsFreeSpinning() ? freeFreameLight : regularFrameLight, REGULAR_LIGHT_OFF);
}

// The winning lines are not repeated when the spin has just won free spins.
bool SlotMachine1040::ValidRepeatWinningLines() {
  return !Info->IsFreespinStart && Base::ValidRepeatWinningLines();
}

void SlotMachine1040::StopRepeatWinningLines(bool resetAllSymbolsVisual) {
  // The base is told not to reset the symbols, because the reset is done below in this machine's
  // own way: at the start of a spin for the main symbols alone, otherwise for all of them.
  Base::StopRepeatWinningLines(false);
  if (!resetAllSymbolsVisual) return;
  if (CurrentState == SlotMachineState::SPIN_START)
    DoEachReel([](BaseReel& reel) { reel.SetVisualAllMainSymbols(SymbolVisualType::Idle); });
  else
    reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle, 0, false);
}

// As the framework's, but sevens have a look of their own on single lines, and jackpots no turn.
Routine SlotMachine1040::RepeatWinningLines(int, const SpinResult& spinResult,
                                            WinningLinesRepeatType repeat,
                                            PaylineIgnoreType ignore) {
  // Captures by value, since the routine calls it after this method has returned. The look of the
  // sevens is switched before the line is hit; showAll clears it again.
  auto showOne = [=, this](const SpinResult::WinInfo& win) {
    ConvertSevenHit();
    ResetSymbolsBeforeHit(*reelGroupHelper);
    HitLine(0, win, ignore, 0, true);
  };
  auto showAll = [=, this](const SpinResult& result) {
    ClearSeventHit();
    HitAllLines(*MainMachine(), 0, result, ignore, 0);
  };
  return ShowWinsInTurn(spinResult, repeat, ignore, showOne, showAll);
}

// --- free spins

Routine SlotMachine1040::ScatterState() {
  // With a win grade of none the delay before the scatters is taken here; after a win it is
  // skipped.
  if (Info->SpinResult.WinGrade == WinGrade::None) co_await Seconds(scatterHitDelayTime);
  SetCover(COVER_OFF);
  co_await PreScatterState();
  ShowDimPanel();
  NextState(GetStateAfterScatter());
}

// Clears the winning lines first, so they do not show over the scatters. The reels already count
// as free from here on, before the free spins themselves start.
Routine SlotMachine1040::PreScatterState() {
  Play(sfxFreeUIChange);
  StopRepeatWinningLines(false);
  paylinesHelper->Clear();
  DoEachReel([](VerticalReel1040& reel) {
    reel.isFree = true;
    reel.HitScatterSymbols();
    reel.AnimHitScatter();
  });
  reelGroupHelper->HitScatterSymbols();
  animTopBoard->SetTrigger(TRIGGER_SCATTER);
  co_await WaitForSeconds(scatterHitAnimationTime, true);
  // Only after the scatter animation has had its time do the reels go idle and dark.
  DoEachReel([](VerticalReel1040& reel) {
    reel.SetVisual(ReelVisual::Idle);
    reel.DisableSymbolAll();
    reel.AnimLightOff();
  });
}

// Used both when free spins start and when the machine is entered during them, so a change here
// affects both. FreespinEndState reverts the win sounds, the board, the cover and the dark
// symbols; anything added here needs its counterpart there.
void SlotMachine1040::DressForFreeSpins() {
  SelectWinSounds(*this, 1);
  animTopBoard->SetTrigger(TRIGGER_FREE);
  SetCover(COVER_FREESTART);
  DoEachReel(&VerticalReel1040::ReadyToFreeSpin);
  ConvertSpinSymbolToDark(SymbolSubstituteMode::ColorBlur);
}

Routine SlotMachine1040::FreespinStartState() {
  co_await Base::FreespinStartState();
  Play(sfxFreeIntro);
  DressForFreeSpins();
  // As in EnterState, seven tenths of the delay pass before the symbols change and three tenths
  // after.
  co_await Seconds(freeSpinStartDelay * 0.7);
  DoEachReel([](VerticalReel1040& reel) {
    reel.ForeachMainSymbol([](Symbol& symbol) {
      // Scatters get a look of their own, while the other main symbols return to the stopped one.
      symbol.SetVisual(symbol.isScatter ? SymbolVisualType::Etc1 : SymbolVisualType::Stop);
    });
  });
  co_await Seconds(freeSpinStartDelay * 0.3);
}

// The base finishes first, so the free look stays until then; only afterwards do the reels, the
// cover, the board and the sounds go back to normal.
Routine SlotMachine1040::FreespinEndState() {
  co_await Base::FreespinEndState();
  DoEachReel([](VerticalReel1040& reel) {
    reel.isFree = false;
    reel.HighlightMainSymbol(true);
    reel.AnimIdle();
  });
  SetCover(COVER_IDLE);
  animTopBoard->SetTrigger(TRIGGER_NORMAL);
  ConvertSpinSymbolToLight();
  SelectWinSounds(*this, 0);
}

}  // namespace slots::s1040
