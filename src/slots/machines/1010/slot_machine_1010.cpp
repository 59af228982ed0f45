/*
 * Runs a slot machine whose clock moves it in and out of its golden modes. The state routines wrap
 * those of the base: the spin start resumes the clock and locks the mode, the spin stop takes over
 * the server's time and the reel of the stacked wild before the reels halt, the spin end sends the
 * scatters flying, and the result end unlocks the mode. Mode changes after entry go through
 * ChangeMode, which sets currentMode at once and lets a routine show it. Scatter flights are not
 * awaited, so flyingScatterCount_ carries them over into later spins.
 */
#include "slots/machines/1010/slot_machine_1010.h"

#include "slots/machines/1010/golden_clock.h"
#include "slots/machines/1010/golden_reel_effect.h"
#include "slots/machines/1010/scatter_time_effect.h"
#include "slots/machines/common/common.h"

namespace slots::s1010 {

// Positions in the extras of a spin: the clock's time in milliseconds, the number of time
// scatters, and the reel of the stacked wild.
constexpr int kExtraTime = 0, kExtraScatterCount = 1, kExtraStackedReel = 2;

FIELDS(SlotMachine1010, goldenTime, clock, jackpotAnim, bgmRegular, bgmFree, useChangePitch,
       jackpotID, scatterID, jackpotAppearSFX, scatterAppearSFX, scatterEffect, goldenTextAnim,
       goldenStartDuration, golden1TextSFX, superGoldenTextSFX, goldenReelEffect,
       changeStopOrderWhenStacked, reelEffect)
METHODS(SlotMachine1010, OnReelEffectSymbolTrigger)

void SlotMachine1010::OnCreated() {
  Base::OnCreated();
  jackpotAnim->SetActive(false);
}

// --- states

Routine SlotMachine1010::EnterState() {
  Extras extras = SpinExtras(*Info);
  extras.Require(kExtraTime + 1);
  goldenTime->Init(extras.Int(kExtraTime), 0.1f);
  goldenTime->OnSecondTick.Add(this, [this](auto&&) { UpdateClockAndMode(); });
  // The mode is set directly and not through ChangeMode, so entering during a golden period does
  // not play the golden text. The reel interval and the looks are therefore set by hand below.
  currentMode = goldenTime->GetCurrentMode();
  ChangeReelIntervalType();
  clock->UpdateMinuteHand(goldenTime->GetClockAngle());

  reelGroup->OnStateEnd.Add(this, &SlotMachine1010::OnReelSlowDownEnd);
  OnChangeReelMode.Add(this, &SlotMachine1010::OnChangeReelModeHandler);
  // Called once by hand, since the event reports just later changes. The music's pitch depends on
  // currentMode, which is already set.
  OnChangeReelModeHandler(CurrentReelMode);
  SetGoldenModeClockAndReel();
  if (IsInFreeSpins()) clock->StartAtFreeSpin();
  co_await Base::EnterState();
}

Routine SlotMachine1010::SpinStartState() {
  // A spin without new extras leaves this at 0, and CollectScatters then launches nothing.
  timeScatterCount_ = 0;
  jackpotAnim->SetActive(false);
  // A countdown left from the last result would otherwise pause the clock in the middle of this
  // spin.
  StopAutoPause();
  // In free spins the clock stays paused, as FreespinStartState left it.
  if (!IsInFreeSpins()) ResumeClock();
  // Held until ResultEndState. Ticks still move the hand, and CalculateServerTime can still change
  // the mode, as it calls ChangeMode itself.
  lockMode_ = true;
  co_await Base::SpinStartState();
}

Routine SlotMachine1010::SpinStopState() {
  // The order matters: the server's time settles the mode, DisplayStackedWildReel asks for that
  // mode, and the stop order below needs the reel it finds.
  co_await CalculateServerTime();
  co_await DisplayStackedWildReel();
  std::vector<ReelStopInfo> stops = Info->SpinResult.ReelStopInfoList;
  // The partition works on a copy and keeps the other reels in order: with the wild on reel 3, the
  // stops 0 1 2 3 4 become 3 0 1 2 4.
  if (changeStopOrderWhenStacked)
    std::ranges::stable_partition(
        stops, [this](auto& stop) { return stop.reelIndex == stackedWildReelIndex_; });
  reelGroup->StopSpin(std::move(stops));
  co_await While([this] { return reelGroup->IsBusy(); });
  NextState(SlotMachineState::SPIN_END);
}

Routine SlotMachine1010::SpinEndState() {
  // Switches back on the column that DisplayStackedWildReel may have switched off for this spin.
  reelEffect->EnableColumnBySymbolID(SCATTER_ID);
  CollectScatters();
  co_await Base::SpinEndState();
}

Routine SlotMachine1010::ResultStartState() {
  if (Info->SpinResult.WinGrade == WinGrade::None || IsGoldenMode()) co_await Seconds(0.1);
  co_await Base::ResultStartState();
}

Routine SlotMachine1010::HitState() {
  if (Info->SpinResult.IsJackpot()) jackpotAnim->SetActive(true);
  co_await Base::HitState();
}

Routine SlotMachine1010::ScatterState() {
  StopAutoPause();
  co_await Base::ScatterState();
}

Routine SlotMachine1010::FreespinStartState() {
  co_await Base::FreespinStartState();
  PauseClock();
  co_await Seconds(0.3);
}

Routine SlotMachine1010::FreespinEndState() {
  co_await Base::FreespinEndState();
  ResumeClock();
}

Routine SlotMachine1010::ResultEndState() {
  GoldenMode before = currentMode;
  // Must come before UpdateClockAndMode, which would otherwise move the hand and leave the mode as
  // it is.
  lockMode_ = false;
  StartAutoPause();
  UpdateClockAndMode();
  // UpdateClockAndMode does not wait for the golden text, so its time is waited out here: 1 + 0.3
  // = 1.3 s with the default.
  if (currentMode != before && IsGoldenMode()) co_await Seconds(goldenStartDuration + 0.3f);
  co_await Base::ResultEndState();
}

// --- the clock and its modes

// The server has counted the scatters that are still on their way; they add their minutes here when
// they arrive.
Routine SlotMachine1010::CalculateServerTime() {
  Extras extras = SpinExtras(*Info);
  if (!HasNewExtras(*Info) || !extras.Has(kExtraTime)) co_return;
  timeScatterCount_ = extras.Int(kExtraScatterCount);
  // With a server time of 150'000 and two scatters in the air, the clock is set to 30'000. With
  // 30'000 and one in the air the result is -30'000, and the next line wraps it round the dial.
  int64_t time = extras.Int(kExtraTime) - flyingScatterCount_ * SCATTER_BONUS_MILLITIME;
  goldenTime->SyncTime(time < 0 ? time + GoldenTime1010::MAX_MILLISECONDS : time);
  // The handle is empty when the mode stays the same. Otherwise the reels go on spinning until the
  // change has been shown.
  if (RoutineHandle change = ChangeMode(goldenTime->GetCurrentMode())) co_await change;
}

void SlotMachine1010::UpdateClockAndMode() {
  clock->UpdateMinuteHand(goldenTime->GetClockAngle());
  if (!lockMode_) ChangeMode(goldenTime->GetCurrentMode());
}

RoutineHandle SlotMachine1010::ChangeMode(GoldenMode mode) {
  // The exchange stores the new mode and compares the old one, so currentMode is already new when
  // ShowModeChange starts, and an unchanged mode starts nothing.
  if (std::exchange(currentMode, mode) == mode) return {};
  return StartRoutine(ShowModeChange());
}

Routine SlotMachine1010::ShowModeChange() {
  if (IsGoldenMode()) co_await DisplayGoldenText();
  // DisplayGoldenText has stopped the music, so it starts again here, faster in a golden mode if
  // useChangePitch is set, and at pitch 1 on the way out.
  if (currentBgm_) currentBgm_->PlayWithPitch(GetBGMPitch());
  ChangeReelIntervalType();
  SetGoldenModeClockAndReel();
}

Routine SlotMachine1010::DisplayGoldenText() {
  bool isSuper = currentMode == GoldenMode::Super;
  Stop(currentBgm_);
  goldenTextAnim->SetTrigger(isSuper ? TRIGGER_SUPER_GOLDEN : TRIGGER_GOLDEN);
  Play(isSuper ? superGoldenTextSFX : golden1TextSFX);
  co_await Seconds(goldenStartDuration);
  if (currentBgm_) currentBgm_->ChangeVolume(1);
}

void SlotMachine1010::ChangeReelIntervalType() {
  using enum ReelGroup::IntervalType;
  // Super is asked first, because IsGoldenMode holds for it too.
  reelGroup->intervalType = currentMode == GoldenMode::Super ? Extra2
                            : IsGoldenMode()                 ? Extra1
                                                             : Default;
}

void SlotMachine1010::SetGoldenModeClockAndReel() {
  clock->UpdateMode(currentMode);
  IsGoldenMode() ? goldenReelEffect->In() : goldenReelEffect->Out();
}

void SlotMachine1010::OnChangeReelModeHandler(ReelMode mode) {
  // Any other reel mode keeps the music that was chosen last.
  if (mode == ReelMode::Regular) currentBgm_ = bgmRegular;
  if (mode == ReelMode::Free) currentBgm_ = bgmFree;
  if (currentBgm_) currentBgm_->PlayWithPitch(GetBGMPitch());
}

void SlotMachine1010::PauseClock() {
  goldenTime->Pause();
  clock->Pause();
}

void SlotMachine1010::ResumeClock() {
  goldenTime->Resume();
  clock->Resume();
}

void SlotMachine1010::StartAutoPause() {
  // Stopping the old countdown first keeps a single one running.
  StopAutoPause();
  if (!IsInFreeSpins()) autoPause_ = StartRoutine(AutoPause());
}

Routine SlotMachine1010::AutoPause() {
  co_await RealSeconds(AUTO_STOP_SECOND);
  // Asked again after the wait, as free spins may have begun in the meantime.
  if (!IsInFreeSpins()) PauseClock();
}

// --- the reels

Routine SlotMachine1010::DisplayStackedWildReel() {
  int reel = -1;
  if (IsGoldenMode() && HasNewExtras(*Info)) reel = SpinExtras(*Info).Int(kExtraStackedReel, -1);
  // Columns count from 0, so on five reels a 5 is already out of range and is treated as no
  // stacked wild.
  if (reel >= reelGroup->Column()) {
    LogWarning(Format("[SlotMachine1010] there is no reel {0} for the stacked wild", reel));
    reel = -1;
  }
  // Stored before the return, so that a spin without a stacked wild clears the reel of the spin
  // before.
  stackedWildReelIndex_ = reel;
  if (reel < 0) co_return;
  reelEffect->DisableColumnBySimbolID(SCATTER_ID, {reel});
  if (RoutineHandle light = goldenReelEffect->LightIn(currentMode, reel)) co_await light;
}

void SlotMachine1010::OnReelSlowDownEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  if (IsGoldenMode() && reelIndex == stackedWildReelIndex_) AppearStackWild(*reel);
  if (!IsInFreeSpins()) AppearScatter(*reel);
}

void SlotMachine1010::AppearStackWild(BaseReel& reel) {
  for (const Ref<Symbol>& symbol : MainSymbols(reel))
    if (symbol->isWild) symbol->SetVisual(SymbolVisualType::Wild);
}

void SlotMachine1010::AppearScatter(BaseReel& reel) {
  for (const Ref<Symbol>& symbol : MainSymbols(reel)) {
    // A scatter that already shows this look is passed over, so it does not sound again if its
    // reel reports the slowdown twice.
    if (symbol->id != SCATTER_ID || symbol->GetVisual().visualType == SymbolVisualType::Etc1)
      continue;
    Play(scatterAppearSFX);
    symbol->SetVisual(SymbolVisualType::Etc1);
  }
}

void SlotMachine1010::OnReelEffectSymbolTrigger(const ReelEffect::TriggeredInfo& info) {
  if (info.symbolInfo.id == jackpotID)
    Play(jackpotAppearSFX);
  else if (info.symbolInfo.id == scatterID)
    Play(scatterAppearSFX);
}

void SlotMachine1010::CollectScatters() {
  // With nothing to launch, the next limit is updated right away. Otherwise
  // OnScatterEffectComplete does it after the last arrival.
  if (IsInFreeSpins() || timeScatterCount_ <= 0) return goldenTime->UpdateNextLimit();
  // The order counts launched scatters, not cells, and the server's number ends the loop: if it
  // says 2 and three scatters show, the lower two fly with orders 0 and 1.
  for (int order = 0; SymbolPosition cell : CellsFromBottom(*reelGroup)) {
    if (!SymbolIn(*reelGroup, cell)->isScatter) continue;
    AddScatterTime(cell, order++);
    if (--timeScatterCount_ == 0) return;
  }
}

void SlotMachine1010::AddScatterTime(SymbolPosition cell, int order) {
  // Counted before the flight starts, to match the decrement on arrival.
  ++flyingScatterCount_;
  scatterEffect->Play(SymbolIn(*reelGroup, cell)->object->Position(), cell.mainIndex, order,
                      [this] { OnScatterEffectComplete(); });
}

void SlotMachine1010::OnScatterEffectComplete() {
  --flyingScatterCount_;
  // A paused clock gets no minute from the arrival, but the flight still counts as finished.
  if (!goldenTime->IsPause) {
    clock->ManualMove = true;
    goldenTime->AddScatterTime(currentMode, SCATTER_BONUS_MILLITIME);
    clock->ManualMoveStart();
  }
  UpdateClockAndMode();
  // The limit waits for the last scatter in the air, so that the minutes of all of them are in.
  if (flyingScatterCount_ == 0) goldenTime->UpdateNextLimit();
}

}  // namespace slots::s1010
