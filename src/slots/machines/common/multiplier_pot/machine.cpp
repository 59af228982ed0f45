/*
 * Runs the state machine of a slot with a main reel group and a separate multiplier reel, and
 * drives the cabinet's animators, sounds and pot from it. The server's answer in Info decides
 * everything: its extras name the multiplier symbols and the pot level, its wins decide how long
 * the multiplier reel keeps the player waiting. EnterState subscribes to the reel events, and
 * those handlers, not the states, start the long spin, the nudge and the pot's coin. A coin runs
 * through SendPotCoin and ReceivePotCoin beside the states, so it keeps its own copy of the pot's
 * state. FreespinStartState changes the look to that of the free spins, and ShowFreeResult and
 * LeaveFreeResult take it back.
 */
#include "slots/machines/common/multiplier_pot/machine.h"

#include "engine/ui/canvas.h"
#include "engine/ui/description.h"
#include "slots/framework/machine/paylines.h"
#include "slots/framework/machine/win_sound_player.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/common/common.h"

namespace slots {

FIELDS(MultiplierPotMachine, slotAnimator, flexibleAnimator, machineLightAnimator,
       extraFireAnimator, potCoinAnimator, potAnimator, reelAnimator, extraReelAnimator,
       machineTopObject, potControl, reelEffect, symbolPool, extraSymbolPool, extraReelGroup,
       slotUI, emptySymbolID, potCoinTransform, potStepBG, frameRoots, freespinHitDelayTime,
       titleIntroDelayTime, freeSirenDelayTime, normalToFreeTime, normalToFreeEndTime,
       freeToResultTime, potCoinTime, potCoinEndTime, potMoveBeforeDelayTime, potCoinMoveTime,
       potCoinFreeMoveTime, potAppearTime, potUpgradeTime, potUpgradeDelayTime, potCompleteTime,
       potResetTime, zoomInValue, zoomInEase, zoomOutValue, zoomOutEase, zoomInTime, zoomOutTime,
       deleteSymbolWaitingTime, deleteEventEndTime, rateNudgeUp, rateNudgeDown, normalBGM, freeBGM,
       longspinSound, extraReelStopSound, extraNormalLongSpinSound, extraFreeLongSpinSound,
       extraSymbolHitSound, coinTrailSound, freeIntro_potExplo_Sound, freeIntro_title_Sound,
       freeWinNormalSound, freeWinBigSound, freeExtraDelMoveSound, freeExtraDelSound,
       freeEndFireEffectSound, potUpgradeSound, nudgeSound, potResetSound, sirenSound)
METHODS(MultiplierPotMachine, TestBtnEventRrel)

// --- states

Routine MultiplierPotMachine::EnterState() {
  using Self = MultiplierPotMachine;
  extraReelGroup->PrecedingReelGroup = reelGroup;
  // Set before the subscriptions below, because the handlers use extraReel without a check.
  extraReel = extraReelGroup->GetReel(EXTRA_REEL_INDEX)->GetComponent<MultiplierReel>();
  // The pot starts at its lowest height. SetupPotState then moves it to the level from the server,
  // for example to 0.2 for level index 2, or leaves it here if there is no such extra.
  potCoinTransform->SetLocalPosition({0, POT_POS_DEFAULT, 0});
  SetupPotState();
  ChangeReelModeEnv();
  SetNudgeWeights();
  // Entered in the middle of free spins, the machine skips FreespinStartState, so the substitute
  // visuals have to be registered here.
  if (Info->IsFreespin) FreeSpinSymbolVisualChange(false);
  reelGroup->OnStateStart.Add(this, &Self::OnReelStateStart);
  extraReelGroup->OnStateStart.Add(this, &Self::OnExtraReelStateStart);
  reelGroup->OnStateEnd.Add(this, &Self::OnReelStateEnd);
  extraReelGroup->OnStateEnd.Add(this, &Self::OnExtraReelStateEnd);
  paylinesHelper->OnPaylineDrawAllEvent.Add(this, &Self::OnPaylineDrawAllEvent);
  paylinesHelper->OnPaylineDrawEvent.Add(this, &Self::OnPaylineDrawEvent);
  if (reelEffect) {
    reelEffect->onReelEffecAppear.Add(this, &Self::OnReelEffectAppear);
    reelEffect->onReelEffecDisappearDetail.Add(this, &Self::OnReelEffecDisappearDetail);
  }
  return Base::EnterState();
}

Routine MultiplierPotMachine::IdleState() {
  // Default also means "no long spin" to OnReelStateEnd. SetExtraReelStopInterval changes the type
  // only for a win, so the last win's type has to be cleared somewhere, and that happens here.
  extraReelGroup->intervalType = ReelGroup::IntervalType::Default;
  return Base::IdleState();
}

Routine MultiplierPotMachine::SpinStartState() {
  HideDimPanel();
  // Cleared for each spin, so that ResultEndState waits for the pot only if this spin sends a
  // coin.
  potState = PotState::None;
  machineLightAnimator->SetInteger(MACHINE_LIGHT_WINGRADE, 0);
  extraReelGroup->StartSpin();
  co_await Base::SpinStartState();  // until the answer is there
  // Has to follow the wait above, since the interval depends on the win in the new result.
  SetExtraReelStopInterval();
  if (!IsFree()) co_return;
  flexibleAnimator->SetTrigger(FREE_COUNT_TRIGGER);
  slotUI->SetCurrentRespin(Info->FreespinCurrentCount);
}

Routine MultiplierPotMachine::SpinStopState() {
  DispatchReelGroupStopSpin();
  machineGroup.StopSpin(Info->SpinResult.ReelStopInfoList);
  // The multiplier reel gets its stop separately, because its symbols come from the extras and not
  // from ReelStopInfoList.
  ExtraSpinEndState();
  // Both groups must have come to rest before SPIN_END, as the multiplier reel is still turning
  // when the main reels have stopped.
  co_await While([this] { return machineGroup.IsBusy() || extraReelGroup->IsBusy(); });
  NextState(SlotMachineState::SPIN_END);
}

Routine MultiplierPotMachine::HitState() {
  const SpinResult& result = Info->SpinResult;
  if (result.IsBigWin()) {
    OnReelStateHit(true);
  } else {
    // After a smaller win the multiplier reel drops the "appear" and "longSpin" flags that the
    // reel events have set. A big win keeps them and turns the hit look on instead.
    extraReelAnimator->SetBool(REEL_APPEAR_TRIGGER, false);
    extraReelAnimator->SetBool(REEL_LONG_SPIN_TRIGGER, false);
  }
  machineLightAnimator->SetInteger(MACHINE_LIGHT_WINGRADE, static_cast<int>(result.WinGrade));
  if (IsFree()) co_await ShowFreeMultiplier();
  // Not awaited: the siren has its own delay and runs beside the hit state of the base class.
  StartRoutine(FreespinIntroSiren());
  co_await Base::HitState();
  ShowDimPanel();
}

Routine MultiplierPotMachine::ShowFreeMultiplier() {
  flexibleAnimator->SetBool(FREE_MULTI_TRIGGER, true);
  slotUI->OnFreeMultiple(MultiplierID());
  Play(Info->SpinResult.IsBigWin() ? freeWinBigSound : freeWinNormalSound);
  // Nothing here waits, but the body needs a co_return to be a coroutine. An override can take its
  // time, since HitState awaits it.
  co_return;
}

Routine MultiplierPotMachine::ScatterState() {
  co_await WaitForSeconds(scatterHitDelayTime);
  NextState(SlotMachineState::FREESPIN_START);
}

Routine MultiplierPotMachine::FreespinStartState() {
  // From 9 spins on the event is run, but IsValidEventReelSymbol accepts symbols only for totals
  // of 12 and 20. With 15 spins nothing is struck out and only the closing delay passes.
  constexpr int kFewestSpinsWithEvent = 9;
  isFreespinEnd = false;
  Stop(normalBGM);
  HideDimPanel();
  OnZoomIn();
  slotUI->SetTotalRespinCount(Info->FreespinTotalCount, Info->FreespinCurrentCount);
  slotAnimator->SetBool(HIT_TRIGGER, false);
  Play(freeIntro_potExplo_Sound);
  potAnimator->SetBool(POT_FREESPIN, true);
  co_await Seconds(potMoveBeforeDelayTime);

  // The pot goes to its top height, whatever its level was. currentPotIndex stays as it is until
  // PlayResetCoins sets it to 0.
  MovePot(POT_POS.back(), potCompleteTime);
  StartRoutine(FreeSpinSoundPlay());
  machineLightAnimator->SetTrigger(MACHINE_LIGHT_FREESPIN);
  // LeaveFreeResult set this trigger at the end of the last free spins. It is withdrawn so that it
  // can't pull the animator back to normal now.
  flexibleAnimator->ResetTrigger(RESULT_TO_NORMAL_TRIGGER);
  flexibleAnimator->SetTrigger(slotUI->IsLock() ? NORMAL_TO_FREE_LOCK_TRIGGER
                                                : NORMAL_TO_FREE_TRIGGER);
  co_await Seconds(normalToFreeTime);
  OnZoomOut();
  co_await IntroduceFreeSpins();

  // Switched on again in the last line of this state. A return added between the two would leave
  // it off.
  DispatchGameUiRaycast(false);
  // A restart comes from within free spins, so saving again would replace the symbols from before
  // them.
  if (saveSymbolsBeforeFreespins && !Info->IsFreespinRestart) SaveSymbols(false);
  DispatchWinCoins(0, 0, WinGrade::None, true);
  // From here on IsFree() is true, and with it the reel handlers choose the sounds and effects of
  // the free spins.
  SetReelMode(ReelMode::Free);
  DispatchChangeFreespins(Info->FreespinCurrentCount, Info->FreespinTotalCount);
  StopRepeatWinningLines(true);
  paylinesHelper->Clear();
  DressReelsForFreeSpins();
  SetAllSymbolVisualIdle();
  co_await Seconds(normalToFreeEndTime);

  if (Info->FreespinTotalCount >= kFewestSpinsWithEvent) co_await EventReelControl();
  // Comes after the strike-out event, so the substitutes and the idle visuals also cover the
  // symbols that the event has put on the reel.
  FreeSpinSymbolVisualChange(true);
  NextState(SlotMachineState::RESULT_END);
  DispatchGameUiRaycast(true);
}

void MultiplierPotMachine::ShowFreeResult() {
  Play(sirenSound);
  // Started without waiting for it, so the cleanup below happens while the result is being shown.
  StartRoutine(slotUI->OnFreeResult(Info->TotalWinCoins));
  flexibleAnimator->SetTrigger(FREE_TO_RESULT_TRIGGER);
  StopRepeatWinningLines(true);
  paylinesHelper->Clear();
  ClearFreeSpinLook();
}

void MultiplierPotMachine::ClearFreeSpinLook() {
  flexibleAnimator->ResetTrigger(NORMAL_TO_FREE_LOCK_TRIGGER);
  flexibleAnimator->ResetTrigger(NORMAL_TO_FREE_TRIGGER);
  flexibleAnimator->SetBool(FREE_MULTI_TRIGGER, false);
  // The substitutes are global and would outlive the free spins. They go before the symbols are
  // set to idle, so that the visuals are chosen without them.
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  SetAllSymbolVisualIdle();
  ShowDimPanel();
  OnReelStateHit(false);
  // Below the height of the first level, -0.2, from which the pot climbs in normal play.
  MovePot(POT_POS_DEFAULT, 0);
}

void MultiplierPotMachine::LeaveFreeResult() {
  slotUI->OffFreeMultiple();
  flexibleAnimator->ResetTrigger(FREE_TO_RESULT_TRIGGER);
  // Stays paired with FreespinStartState, which resets this trigger before it starts the way into
  // the next free spins.
  flexibleAnimator->SetTrigger(RESULT_TO_NORMAL_TRIGGER);
  machineLightAnimator->SetInteger(MACHINE_LIGHT_WINGRADE, 0);
  HideDimPanel();
}

Routine MultiplierPotMachine::ResultEndState() {
  if (IsFree()) {
    // The pause lets a win be seen between two free spins. The last spin goes without it.
    if (Info->SpinResult.WinCoinsHit >= 1 && !Info->IsFreespinEnd)
      co_await WaitForSeconds(freespinHitDelayTime, true);
  } else if (CurrentReelMode == ReelMode::Regular && potState != PotState::None && WaitsForPot()) {
    // A coin that raises the pot and one that only lands have their own delays. This wait is
    // separate from the coin's routine, so the delays must be long enough to cover its flight and
    // the pot's move.
    co_await WaitForSeconds(potState == PotState::Upgade ? potUpgradeDelayTime : potAppearTime);
  }
  // FreespinEndState has reset the pot before this state begins.
  co_await Base::ResultEndState();
}

void MultiplierPotMachine::UpdateEnableReelGroupList() {
  Base::UpdateEnableReelGroupList();
  enableReelGroupList.push_back(extraReelGroup);
}

void MultiplierPotMachine::StartSpin() {
  // Spinning again while the multiplier reel still turns tells it to skip its stop interval, which
  // can be long after a win.
  if (extraReelGroup->IsSpinning()) extraReelGroup->ignoreInterval = true;
  Base::StartSpin();
}

void MultiplierPotMachine::OnReelModeChanged(ReelMode mode) {
  if (mode == ReelMode::Regular) Play(normalBGM);
  // Other modes keep the current selection: only the regular and the free mode have one of their
  // own, 0 and 1.
  if (winSoundPlayer && (mode == ReelMode::Regular || mode == ReelMode::Free))
    winSoundPlayer->SelectJukeBox(mode == ReelMode::Free ? 1 : 0);
}

void MultiplierPotMachine::Describe(Description& out) {
  // The index counts from 0, so the lowest pot reads "level 1 of 6".
  out.Line(IsFree() ? "Pot: full"
                    : Format("Pot: level {0} of {1}", currentPotIndex + 1, POT_POS.size()));
}

// --- the cabinet

void MultiplierPotMachine::ChangeReelModeEnv() {
  if (CurrentReelMode == ReelMode::Regular) Play(normalBGM);
  // The rest applies only if the machine opens during free spins. The forced trigger then takes
  // the place of the transition that FreespinStartState plays.
  if (!IsFree()) return;
  Play(freeBGM);
  flexibleAnimator->SetTrigger(FORCE_FREESPIN_TRIGGER);
  slotUI->SetTotalRespinCount(Info->FreespinTotalCount, Info->FreespinCurrentCount);
}

void MultiplierPotMachine::FreeSpinSymbolVisualChange(bool resetToIdle) {
  // Wherever a symbol of either pool would show Hit, it shows Etc2 from now on. This holds until
  // ClearFreeSpinLook removes all substitutes.
  for (const Ref<SymbolPool>& pool : {symbolPool, extraSymbolPool})
    for (const std::string& id : pool->GetAllID())
      Symbol::AddSubstituteVisualAtGlobal(id, {SymbolVisualType::Hit}, {SymbolVisualType::Etc2});
  if (resetToIdle) SetAllSymbolVisualIdle();
}

void MultiplierPotMachine::SetAllSymbolVisualIdle() {
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle, 0, false);
  extraReel->SetVisualAllMainSymbols(SymbolVisualType::Idle);
}

void MultiplierPotMachine::OnReelStateHit(bool on) {
  slotAnimator->SetBool(HIT_TRIGGER, on);
  for (const Ref<Animator>& animator : reelAnimator) animator->SetBool(HIT_TRIGGER, on);
  if (GetMultipleIndex() >= 0) extraReelAnimator->SetBool(HIT_TRIGGER, on);
}

void MultiplierPotMachine::OnPaylineDrawAllEvent() {
  ShowDimPanel();
  // The main reels' lines don't include the multiplier, so it is given its hit visual here each
  // time lines are drawn. A blank in the middle is left alone.
  if (Ref<Symbol> multiplier = MiddleMultiplier()) multiplier->SetVisual(SymbolVisualType::Hit);
}

void MultiplierPotMachine::OnZoomIn() {
  for (const Ref<SceneObject>& root : frameRoots)
    Tween::Scale(root, zoomInValue, zoomInTime).SetEase(zoomInEase);
}

void MultiplierPotMachine::OnZoomOut() {
  // Each root is scaled back, and one below a Canvas also returns to its local origin. The others
  // keep their place.
  for (const Ref<SceneObject>& root : frameRoots) {
    Tween::Scale(root, zoomOutValue, zoomOutTime).SetEase(zoomOutEase);
    if (root->GetComponentInParent<Canvas>())
      Tween::LocalMove(root, {}, zoomOutTime).SetEase(zoomOutEase);
  }
}

void MultiplierPotMachine::OnUnlockButtonClicked(int unlockBetIndex) {
  // The bet must not change while the main reels are at work. An index outside of the bet list is
  // logged and ignored.
  if (reelGroup->IsBusy()) return;
  if (unlockBetIndex < 0 || unlockBetIndex >= Info->GetTotalBetCount())
    return LogWarning(Format("[SlotMachine] there is no bet {0} to unlock with", unlockBetIndex));
  DispatchTotalBetRequest(Info->GetTotalBet(unlockBetIndex));
}

Routine MultiplierPotMachine::FreespinIntroSiren() {
  co_await WaitForSeconds(freeSirenDelayTime);
  // Checked after the delay, so it goes by what Info says then. HitState starts this routine for
  // each hit, and most of them end here without a siren.
  if (!Info->IsFreespinStart || Info->SpinResult.WinCoinsHit <= 0) co_return;
  machineLightAnimator->SetInteger(MACHINE_LIGHT_WINGRADE, 0);
  // The win grade goes back to 0 first, so that the lights of the win don't compete with this
  // trigger.
  machineLightAnimator->SetTrigger(MACHINE_LIGHT_COMPLETE);
  potAnimator->SetTrigger(POT_COMPLETE);
  Play(sirenSound);
}

Routine MultiplierPotMachine::FreeSpinSoundPlay() {
  // FreespinStartState doesn't wait for this, so the music comes in over its transition.
  co_await WaitForSeconds(3);
  Play(freeBGM);
}

// --- the multiplier reel

int MultiplierPotMachine::MultiplierID() const {
  // Extra 1 is the middle one of the three symbols, the one that ends up in the row that
  // MiddleMultiplier reads.
  return SpinExtras(*Info).Int(EXTRA_INDEX_MULTIPLE_ID);
}

Ref<Symbol> MultiplierPotMachine::MiddleMultiplier() const {
  Ref<Symbol> symbol = extraReel->GetMainSymbol(EXTRA_REEL_MAINSYMBOL_INEX);
  // Callers get none for a blank as well as for a missing symbol, and test only for that.
  return symbol && symbol->id != emptySymbolID ? symbol : nullptr;
}

// Without three symbols that the reel has, it stops where it happens to be.
void MultiplierPotMachine::ExtraSpinEndState() {
  Extras extras = SpinExtras(*Info);
  std::vector<std::string> known = extraSymbolPool->GetAllID(), ids;
  for (int64_t id : extras.Range(0, EXTRA_VALUE_MAINSYMBOL_COUNT))
    ids.push_back(std::to_string(id));
  // The position to fall back on if one of the ids is not in the pool.
  int stop = extraReel->reelStrip.CurrentIndex;
  if (std::ranges::all_of(ids,
                          [&](const auto& id) { return LudraExtensions::Contains(known, id); }))
    stop = reelStripHelper->FindStopIndexOnReelStrip(extraReel->reelStrip, ids);
  else
    LogWarning("[SlotMachine] the multiplier reel can't show " +
               LudraExtensions::ToEachString(ids));
  // Sent in either case: SpinStopState waits until this group is no longer busy, which takes a
  // stop.
  extraReelGroup->StopSpin({{.reelIndex = EXTRA_REEL_INDEX, .stopIndexOnReelStrip = stop}});
}

void MultiplierPotMachine::SetExtraReelStopInterval() {
  using enum ReelGroup::IntervalType;
  // A win of 300 at a bet of 100 gives 3 and Extra1, 700 gives 7 and Extra2, and from 1000 on it
  // is Extra3. Without a win the type stays as it was.
  float multiple = CalculateMultiValueToWinCoin();
  if (multiple > 0)
    extraReelGroup->intervalType = multiple < 5 ? Extra1 : multiple < 10 ? Extra2 : Extra3;
}

float MultiplierPotMachine::CalculateMultiValueToWinCoin() const {
  int64_t win = Info->SpinResult.WinCoinsTotal;
  if (win <= 0) return 0;
  // Whole division: 250 at a bet of 100 is 2, and 50 is raised from 0 to 1. A bet of 0 counts as
  // 1, which avoids a division by zero.
  return static_cast<float>(std::max<int64_t>(win / std::max<int64_t>(GetCurrentTotalBet(), 1), 1));
}

void MultiplierPotMachine::SetNudgeWeights() {
  auto down = static_cast<float>(rateNudgeDown), up = static_cast<float>(rateNudgeUp);
  // In the order of nudgeVector: -1, 0, 1. Rates of 20 down and 30 up give 20, 50 and 30. Together
  // the two must not exceed 100, or the middle weight becomes negative.
  weights = {down, 100 - down - up, up};
}

int MultiplierPotMachine::GetRandomValue() const {
  float drawn = RandomFloat(0, std::accumulate(weights.begin(), weights.end(), 0.0f));
  size_t index = 0;
  // Takes off one weight after the other until the rest lies within the next. With weights 20, 50
  // and 30, a draw of 60 leaves 40 and picks index 1; 75 leaves 5 and picks index 2. The loop
  // can't pass the last index, even if rounding leaves a little over.
  for (; index + 1 < weights.size() && drawn >= weights[index]; ++index) drawn -= weights[index];
  return static_cast<int>(index);
}

void MultiplierPotMachine::SetNudgeCount() {
  // Only a winning free spin draws a nudge. In other cases the reel's count is not touched.
  if (IsFree() && Info->SpinResult.WinCoinsHit != 0)
    extraReel->SetNudgeCount(nudgeVector[GetRandomValue()]);
}

int MultiplierPotMachine::GetMultipleIndex() const {
  int id = MultiplierID();
  // Above 16 there is no sound. 16 has its own, 10 to 13 share the first, and the remaining ids,
  // such as 14 and 15, get the second.
  if (id > 16) return -1;
  if (id == 16) return 2;
  return id >= 10 && id <= 13 ? 0 : 1;
}

void MultiplierPotMachine::PlayExtraHitSound() {
  if (Info->SpinResult.WinCoinsHit > 0) Play(ItemAt(extraSymbolHitSound, GetMultipleIndex()));
}

void MultiplierPotMachine::SetVisualInExtraLongSpin() {
  // The winning symbols are already shown while the multiplier reel is still turning, as the
  // result is known by then.
  ShowDimPanel();
  reelGroupHelper->HitAllSymbols(Info->SpinResult, PaylineIgnoreType::None, SymbolVisualType::Etc3,
                                 0, true, false);
}

void MultiplierPotMachine::OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel>) {
  if (state != ReelState::Spin) return;
  // Each reel drops its hit look as it starts. A reel without an animator is skipped.
  if (auto animator = ItemAt(reelAnimator, reelIndex)) animator->SetBool(HIT_TRIGGER, false);
  slotAnimator->SetBool(HIT_TRIGGER, false);
}

void MultiplierPotMachine::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel>) {
  // The long spin begins when the last main reel has slowed down, and only if
  // SetExtraReelStopInterval found a win. OnExtraReelStateEnd stops the sound and the fire that
  // are started here.
  if (state != ReelState::Slowdown || reelIndex != LAST_REEL_INDEX ||
      extraReelGroup->intervalType == ReelGroup::IntervalType::Default)
    return;
  Play(IsFree() ? extraFreeLongSpinSound : extraNormalLongSpinSound);
  if (IsFree()) extraFireAnimator->SetBool(REEL_LONG_SPIN_TRIGGER, true);
  SetVisualInExtraLongSpin();
  extraReelAnimator->SetBool(REEL_LONG_SPIN_TRIGGER, true);
}

void MultiplierPotMachine::OnExtraReelStateStart(int, ReelState state, Ref<BaseReel> reel) {
  if (state == ReelState::Spin) {
    // Clears what is left of the last spin on this animator, "longSpin" and "appear" included.
    extraReelAnimator->Rebind();
    slotAnimator->SetBool(HIT_TRIGGER, false);
  } else if (state == ReelState::Slowdown && reel->NudgeCount != 0) {
    Play(nudgeSound);
  }
}

void MultiplierPotMachine::OnExtraReelStateEnd(int, ReelState state, Ref<BaseReel> reel) {
  // The nudge has to be drawn as the spin ends, because the start of the slowdown and the test
  // below both read NudgeCount.
  if (state == ReelState::Spin) SetNudgeCount();
  if (state == ReelState::Slowdown) {
    Play(extraReelStopSound);
    if (IsFree()) extraFireAnimator->SetBool(REEL_LONG_SPIN_TRIGGER, false);
    // Must choose by the same condition as OnReelStateEnd, or the sound that was started there
    // would go on.
    Stop(IsFree() ? extraFreeLongSpinSound : extraNormalLongSpinSound);
  }
  // Only a nudge brings the multiplier to the middle, if there is one.
  if (state == (reel->NudgeCount == 0 ? ReelState::Slowdown : ReelState::Nudge))
    OnMultiplierLanded();
}

void MultiplierPotMachine::OnMultiplierLanded() {
  const SpinResult& result = Info->SpinResult;
  Ref<Symbol> multiplier = MiddleMultiplier();
  if (!multiplier) return;
  if (CurrentReelMode == ReelMode::Regular) {
    // Only regular spins send a coin to the pot. In free spins the multiplier just shows itself,
    // and only if there is a win.
    multiplier->SetVisual(SymbolVisualType::Etc1);
    StartRoutine(OnPotCoin());
    PlayExtraHitSound();
  } else if (IsFree()) {
    if (result.WinCoinsHit >= 1) multiplier->SetVisual(SymbolVisualType::Etc1);
    PlayExtraHitSound();
  }
  // HitState takes this flag back unless the win is a big one.
  if (result.WinCoinsTotal > 0) extraReelAnimator->SetBool(REEL_APPEAR_TRIGGER, true);
}

void MultiplierPotMachine::OnReelEffectAppear(int, int reelIndex, Ref<BaseReel>) {
  Ref<Animator> animator = ItemAt(reelAnimator, reelIndex);
  // Of the main reels, only the last one has this animation.
  if (reelIndex != LAST_REEL_INDEX || !animator) return;
  animator->Rebind();
  animator->SetBool(REEL_APPEAR_TRIGGER, true);
}

void MultiplierPotMachine::OnReelEffecDisappearDetail(int presetIndex, int reelIndex,
                                                      Ref<SceneObject>) {
  Ref<Animator> animator = ItemAt(reelAnimator, reelIndex);
  if (reelIndex == LAST_REEL_INDEX && animator) animator->SetBool(REEL_APPEAR_TRIGGER, false);
  StartRoutine(StopLongSpinSound(presetIndex));
}

Routine MultiplierPotMachine::StopLongSpinSound(int presetIndex) {
  // The sound lasts as long as the effect takes to hide, which each preset sets for itself.
  co_await WaitForSeconds(reelEffect->GetPreset(presetIndex).hideDelay);
  Stop(longspinSound);
}

// --- the pot

int MultiplierPotMachine::PotIndex() const {
  Extras extras = SpinExtras(*Info);
  extras.Require(EXTRA_INDEX_POT_STATE + 1);
  // The present level is the default if the extra gives none.
  int index = extras.Int(EXTRA_INDEX_POT_STATE, currentPotIndex);
  // The result is used as an index into POT_POS. With 6 heights, a level of 7 becomes 5 and is
  // logged.
  int valid = std::clamp<int>(index, 0, POT_POS.size() - 1);
  if (valid != index) LogWarning(Format("[SlotMachine] the pot has no level {0}", index));
  return valid;
}

void MultiplierPotMachine::MovePot(float height, float duration) {
  Tween::LocalMoveY(potCoinTransform, height, duration);
}

void MultiplierPotMachine::SetupPotState() {
  if (!Info->IsValidExtra(EXTRA_INDEX_POT_STATE)) return;
  currentPotIndex = PotIndex();
  MovePot(POT_POS[currentPotIndex], potCoinMoveTime);
}

void MultiplierPotMachine::SetCurrentPotState(int potIndex) {
  // The same level means a coin that only lands, any other level one that moves the pot. If this
  // spin starts the free spins, the state stays None: FreespinStartState moves the pot itself, and
  // ReceivePotCoin then does nothing but the emphasis.
  if (potIndex == currentPotIndex)
    potState = PotState::Appear;
  else if (!Info->IsFreespinStart)
    potState = PotState::Upgade;
}

void MultiplierPotMachine::PotCoinEffect(int multiplierID) {
  // Brings the animator back to its start, so that a coin still in flight doesn't hold up the new
  // one.
  potCoinAnimator->Rebind();
  potCoinAnimator->SetTrigger(GetTriggerName(POT_COIN_TRAIL_TRIGGER, multiplierID));
  Play(coinTrailSound);
}

std::string MultiplierPotMachine::GetTriggerName(std::string_view name, int multiplierID) {
  // 10 and 11 get the number 1, 12 and 13 get 2, 14 to 16 get 3, so "trail" with id 12 becomes
  // "trail2". For other ids the name is returned without a number.
  if (multiplierID >= 10 && multiplierID <= 16)
    return Format("{0}{1}", name, multiplierID <= 11 ? 1 : multiplierID <= 13 ? 2 : 3);
  LogInfo(Format("GetTriggerName - wrong multiSymbolID : {0}", multiplierID));
  return std::string(name);
}

bool MultiplierPotMachine::SendPotCoin() {
  if (std::to_string(MultiplierID()) == emptySymbolID) {
    potState = PotState::None;
    return false;
  }
  PotCoinEffect(MultiplierID());
  // The level is kept aside and currentPotIndex stays the old one until the coin arrives.
  // SetCurrentPotState needs that old value for its comparison.
  SetCurrentPotState(potIndexOfCoin_ = PotIndex());
  // A copy, because SpinStartState sets potState back to None while the coin may still be on its
  // way.
  stateOfCoin_ = potState;
  return true;
}

Routine MultiplierPotMachine::ReceivePotCoin() {
  slotAnimator->SetTrigger(EMPHASIS_TRIGGER);
  if (stateOfCoin_ == PotState::Appear) co_await WaitForSeconds(potCoinEndTime);
  // Only a raise goes on to change the level. A coin that just lands has had its wait above.
  if (stateOfCoin_ != PotState::Upgade) co_return;
  currentPotIndex = potIndexOfCoin_;
  MovePot(POT_POS[currentPotIndex], potUpgradeTime);
  co_await WaitForSeconds(potUpgradeTime);
}

Routine MultiplierPotMachine::OnPotCoin() {
  if (!SendPotCoin()) co_return;
  // The flight of the coin. The pot must not react before it is over.
  co_await WaitForSeconds(potCoinTime);
  co_await ReceivePotCoin();
}

Routine MultiplierPotMachine::PlayResetCoins() {
  potAnimator->SetTrigger(POT_RESET);
  Play(potResetSound);
  currentPotIndex = 0;
  MovePot(POT_POS.front(), potResetTime);
  co_await WaitForSeconds(potResetTime);
  // Set last, when the pot is down at its first level. FreespinStartState clears it for the next
  // free spins.
  isFreespinEnd = true;
}

// --- striking low multipliers out

bool MultiplierPotMachine::IsValidEventReelSymbol(std::string_view id) const {
  // With 12 free spins symbol "10" is struck out, with 20 both "10" and "11", with other totals
  // neither.
  int total = Info->FreespinTotalCount;
  return (id == rowSymbolID_1 && (total == 12 || total == 20)) ||
         (id == rowSymbolID_2 && total == 20);
}

bool MultiplierPotMachine::IsContinueEventMoveReel(const std::vector<std::string>& ids) const {
  return std::ranges::any_of(ids, [this](const auto& id) { return IsValidEventReelSymbol(id); });
}

void MultiplierPotMachine::ChangeExistDeleteSymbol() {
  // Covers the symbols that the reel holds at the moment, beyond the visible ones. The upper bound
  // of RandomInt is exclusive, so the replacements are 12 to 16, which are never struck out
  // themselves.
  for (int index = 0; index < extraReel->AllSymbolsLength(); ++index)
    if (IsValidEventReelSymbol(extraReel->GetSymbol(index)->id))
      extraReel->ChangeSymbol(index, std::to_string(RandomInt(12, 17)));
}

// Only a show: the strip stays as it is, and a copy keeps track of what was struck out.
Routine MultiplierPotMachine::EventReelControl() {
  const ReelStrip& strip = extraReel->reelStrip;
  std::vector<std::string> ids;
  for (int i = 0; i < strip.Length(); ++i) ids.push_back(strip.GetID(i));
  auto left = std::ranges::count_if(ids, [this](auto& id) { return IsValidEventReelSymbol(id); });
  // Each step either moves the reel on or strikes a symbol out. The limit of three times the
  // strip's length, 90 for 30 positions, ends the show even if the reel doesn't bring up a symbol
  // that the copy still lists.
  for (size_t steps = 3 * ids.size(); steps > 0 && left > 0 && IsContinueEventMoveReel(ids);
       --steps) {
    if (!IsValidEventReelSymbol(extraReel->GetMainSymbol(EXTRA_REEL_MAINSYMBOL_INEX)->id)) {
      co_await extraReel->ReelNext();
      continue;
    }
    // The middle symbol lies one position after CurrentIndex. GetValidIndex keeps that inside the
    // strip when CurrentIndex is its last position.
    auto target = static_cast<size_t>(strip.GetValidIndex(strip.CurrentIndex + 1));
    Play(freeExtraDelSound);
    co_await extraReel->MoveSymbolsAt(EXTRA_REEL_MAINSYMBOL_INEX);
    co_await WaitForSeconds(deleteSymbolWaitingTime);
    // IsValidEventReelSymbol doesn't accept "0", so this position no longer keeps the loop going.
    if (target < ids.size()) ids[target] = "0";
    --left;
  }
  co_await WaitForSeconds(deleteEventEndTime);
  // The strip still contains the struck symbols, so those that have come back onto the reel are
  // exchanged before the free spins begin.
  ChangeExistDeleteSymbol();
}

}  // namespace slots
