/*
 * Runs the machine's states around a gauge, a map and a pot bonus. StopSpin parses the server's
 * answer into `progress`, while the landing reels fill lists of diamonds and scatters. The result
 * states use both for effects, gauge changes and waits, and the next spin start clears the lists.
 * A start flag together with a full gauge sends the flow through the pot bonus state. Opening and
 * closing the map also switches the ambience, and lockMap blocks both.
 */
#include "slots/machines/1047/slot_machine_1047.h"

#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "slots/machines/1047/popups_1047.h"
#include "slots/machines/common/common.h"

namespace slots::s1047 {

FIELDS(SlotMachine1047, bigwinEffectHitDelay, bigwinEffectDuration, potBonusMapCloseDuration,
       potBonusMapStickyInterval, potFreeStartTransitionDuration, potFreeEndTransitionDuration,
       freeStartTransitionDuration, freeEndTransitionDuration, collectDiaDuration,
       collectDiaAutoSpinMinDuration, removeStickyWildDelay, unStickyDuration,
       wildToScatterDuration, scatterToWildDuration, stickyWildImmediatelyAppearDUration,
       epickResetDelay, totalFreeBigwinAutoDelay, mapBGMFadeOutVol, mapBGMFadeOutDuration,
       mapBGMFadeInDuration, effectPlayer, symbolPool, bigwinEffect, stickyWildContainer,
       uiMapCloseButton, uiUnlockButton, mapFrame, uiMap, uiGauge, wheel, freeTransitionAnims,
       freeSipnUI, freeSipnUICurrent, freeSipnUITotal, bgmRegular, bgmFree, bgmWheel, sfxMapOpen,
       sfxMapAmbient, sfxScatter, sfxMapScatter, sfxScatterAdditional, sfxScatterAppears,
       sfxDiaAppears, sfxDiaReady, sfxDiaStart, sfxDiaEnd, sfxFreeTransitinoIn,
       sfxFreeTransitinoOut, sfxMapTransitinoIn, sfxMapTransitinoOut, sfxMoveToWheel, sfxMoveToMega,
       sfxMoveToEpick, sfxPopupWheel, sfxAppearNextMegaOrEpick, sfxStickyWildAtOnce,
       sfxStickyWildEach, sfxBinwinSignal, sfxReelEffect)

// --- set-up

SlotMachine1047::SlotMachine1047() { AddState(STATE_POT_BONUS, &SlotMachine1047::PotBonusState); }

void SlotMachine1047::OnSlotMachineAwake() {
  // The gauge, the map and the wheel call back through this pointer, so it is set before their
  // Setup in EnterState.
  uiGauge->machine = uiMap->machine = wheel->machine = this;
  uiMapCloseButton->onClick.Add(this, &SlotMachine1047::OnCloseButtonListener);
  uiUnlockButton->onClick.Add(this, &SlotMachine1047::OnGaugeButtonClicked);
  uiUnlockButton->object->SetActive(true);
  reelGroup->OnStateStart.Add(this, &SlotMachine1047::OnMainReelStateStartHandler);
}

void SlotMachine1047::SetupPopups() {
  CacheBigWinPopups(*this);
  PopupSystem::Instance().AddCachedPopup<ResultLosePopup>(commonAssets, POPUP_NAME_RESULT_LOSE);
  for (std::string_view name : {CUSTOM_POPUP_FREESPIN, CUSTOM_POPUP_EXTRA, CUSTOM_POPUP_WHEEL_START,
                                CUSTOM_POPUP_FREE_START})
    CacheOwnPopup<FeaturePopup1047>(*this, name);
  CacheOwnPopup<ResultWinPopup1047>(*this, CUSTOM_POPUP_FREESPIN_RESULT);
}

Routine SlotMachine1047::EnterState() {
  // Comes first because the map, the gauge and the free spin branch below all read `progress`.
  ParsingExtras();
  // Added before DispatchChangeFreespins further down, so that the first counts already reach the
  // free spin texts.
  OnChangeFreespins.Add(this, &SlotMachine1047::OnChangeFreespinsHandler);
  OnTotalBetChange.Add(this, &SlotMachine1047::OnTotalBetChangeListener);
  // Sets the starting value that OnTotalBetChangeListener compares with; it acts on a difference
  // alone.
  isGaugeUnlock = IsUnlockingBet();
  uiMap->Setup(progress.currentStepOrder);
  uiGauge->Setup(progress.currentStepOrder, progress.currentGaugePercent, isGaugeUnlock);
  // Entering in the middle of free spins rebuilds their look: the counter, the average bet for
  // those from the pot, the music and the sticky wilds.
  if (Info->IsFreespin) {
    DispatchChangeFreespins(Info->FreespinCurrentCount, Info->FreespinTotalCount);
    FreespinIn(true);
    if (progress.IsPotFreespin()) SetAverageBet(progress.AverageBet);
    PlayFreeBGM(0);
    co_await AddStickyWilds(false, 0);
  } else {
    PlayBaseBGM();
  }
  co_await Base::EnterState();
}

void SlotMachine1047::ParsingExtras() {
  progress.Parse(SpinExtras(*Info), reelGroup->Column(), reelGroup->Row());
}

void SlotMachine1047::OnChangeFreespinsHandler(int current, int total) {
  freeSipnUICurrent->text = std::to_string(current);
  freeSipnUITotal->text = std::to_string(total);
}

// --- spins

Routine SlotMachine1047::SpinStartState() {
  // Starts as true so that the first reel may count its scatters; the handler then carries it from
  // reel to reel.
  isScatterAppearInaRow_ = true;
  wasTotalFreespinBinwin_ = false;
  diaAppearReelCount_ = scatterAppearReelCount_ = 0;
  diaSymbolList.clear();
  // The exchange empties the member while the loop walks the old cells. The landing handler locked
  // these visuals, so the lock goes before the change to Idle.
  for (SymbolPosition cell : std::exchange(hitStickyWildPosList, {})) {
    Ref<Symbol> symbol = SymbolIn(*reelGroup, cell);
    symbol->UnlockVisual();
    symbol->SetVisual(SymbolVisualType::Idle);
  }
  for (SymbolPosition cell : std::exchange(hitScatterPosList, {}))
    SymbolIn(*reelGroup, cell)->UnlockVisual();
  CloseMap(false);
  if (Info->IsFreespin) LoopAllStickyWilds();
  co_await Base::SpinStartState();
}

void SlotMachine1047::StopSpin(const SpinData& spinData) {
  Base::StopSpin(spinData);
  // Call this once per answer: Parse moves the current step and gauge into the previous ones, and
  // a second call would hide the change that ResultStartState looks for.
  ParsingExtras();
}

void SlotMachine1047::ForceStop() {
  Base::ForceStop();
  Stop(sfxReelEffect);
}

void SlotMachine1047::OnMainReelStateStartHandler(int reelIndex, ReelState state,
                                                  Ref<BaseReel> reel) {
  constexpr int kMostScattersWithoutExtraSound = 6;
  // Each reel is evaluated once it bounces, when its final symbols can be read.
  if (state != ReelState::Bounce) return;
  bool hasDiamond = false, hasScatter = false;
  for (int row = 0; row < reel->mainSymbolsLength; ++row) {
    Ref<Symbol> symbol = reel->GetMainSymbol(row);
    if (symbol->isExtra) {
      hasDiamond = true;
      diaSymbolList.push_back({reelIndex, row});
    } else if (symbol->isScatter && isScatterAppearInaRow_) {
      hasScatter = true;
      // Kept apart because SpinStartState sets the sticky ones back to Idle but merely unlocks the
      // others.
      auto& cells = reel->IsStickyMainSymbol(row) ? hitStickyWildPosList : hitScatterPosList;
      cells.push_back({reelIndex, row});
      // This symbol counts twice, so two of them and three plain scatters make 7, enough for the
      // additional sound.
      scatterAppearReelCount_ += symbol->id == SYMBOL_SCATTER_RED2 ? 2 : 1;
      symbol->SetVisual(SymbolVisualType::Etc1);
      symbol->LockVisual();
    }
  }
  // Picks the sound by how many reels have shown a diamond so far, not by the reel's position; a
  // reel with two diamonds plays one.
  if (hasDiamond) Play(ItemAt(sfxDiaAppears, diaAppearReelCount_++));
  // The first reel without a scatter ends the row, and scatters on later reels stay out of the
  // lists and sounds until the next spin.
  isScatterAppearInaRow_ = hasScatter;
  if (!hasScatter) return;
  Play(ItemAt(sfxScatterAppears, reelIndex));
  if (scatterAppearReelCount_ > kMostScattersWithoutExtraSound) Play(sfxScatterAdditional);
}

Routine SlotMachine1047::SpinEndState() {
  // Waits for the appear animations when play goes on by itself or free spins are ending, and then
  // only if a diamond or a non-sticky scatter has landed.
  if ((autoSpin || Info->IsFreespin || Info->IsFreespinEnd) &&
      !(diaSymbolList.empty() && hitScatterPosList.empty()))
    co_await WaitForEndOfSymbolsSpineAnimation(std::string(ANIMATION_APPEAR));
  co_await Base::SpinEndState();
}

// --- results

Routine SlotMachine1047::ResultStartState() {
  const SpinResult& result = Info->SpinResult;
  LogDebug("== pay total {0} hit : {1} feature: {2}", result.WinCoinsTotal, result.WinCoinsHit,
           result.WinCoinsFeature);
  // A mismatch is logged and the flow goes on with the values as they are.
  if (result.WinCoinsTotal != result.WinCoinsHit + result.WinCoinsFeature)
    LogWarning("unmatched pay!!!");

  // With diamonds on the reels the gauge fills when the first trail arrives; without them a
  // changed level is set directly.
  if (!diaSymbolList.empty())
    co_await CollectDia();
  else if (progress.currentGaugePercent != progress.previousGauePercent)
    uiGauge->SetGauge(progress.currentGaugePercent);

  if (progress.HasPotBonus()) {  // the goal stays the step that is being reached
    // When order 4 is being reached, the gauge is given 3. The map is not updated here either, so
    // its marker still stands on the old step for the bonus.
    uiGauge->SetStepOrder(progress.currentStepOrder - 1);
  } else if (progress.currentStepOrder != progress.previousStepOrder) {
    uiMap->SetStepOrder(progress.currentStepOrder);
    uiGauge->SetStepOrder(progress.currentStepOrder);
  }
  co_await Base::ResultStartState();
}

Routine SlotMachine1047::CollectDia() {
  // ResultEndState measures the minimum wait of auto spin from this moment.
  collectDiaTime_ = Clock::Game();
  Play(sfxDiaReady);
  // Only the first trail plays the sounds and fills the gauge.
  std::function<void()> onStart = [this] { Play(sfxDiaStart); };
  // Captures the level by value, so the arrival shows the one from this spin even if `progress` is
  // parsed again before then.
  std::function<void()> onArrival = [this, fill = progress.currentGaugePercent] {
    Play(sfxDiaEnd);
    uiGauge->AddGauge(fill);
  };
  for (SymbolPosition cell : diaSymbolList) {
    Ref<Symbol> diamond = SymbolIn(*reelGroup, cell);
    diamond->SetVisual(SymbolVisualType::Hit);
    diamond->LockVisual();
    // Turns the row around: with 3 rows, main index 0 becomes 2 and index 2 becomes 0. The
    // exchanges leave empty functions for the second diamond onwards.
    effectPlayer->TrailGauge(diamond->object->Position(), uiGauge->GaugePos(), cell.reelIndex,
                             reelGroup->Row() - 1 - cell.mainIndex, std::exchange(onStart, {}),
                             std::exchange(onArrival, {}));
  }
  co_await Seconds(collectDiaDuration);
}

Routine SlotMachine1047::HitBigwin(WinGrade winGrade, int64_t winCoins, int64_t totalWinCoins,
                                   bool dispatchWinCoins, bool hitSymbols) {
  // Stored once, because the state could change during the waits and the effect must still be
  // switched off at the end.
  bool hasEffect = CurrentState == SlotMachineState::HIT_BIGWIN && bigwinEffect;
  if (hasEffect) {
    bigwinEffect->SetActive(true);
    Play(sfxBinwinSignal);
    co_await Seconds(bigwinEffectHitDelay);
    hitSymbolsCoroutine = StartRoutine(HitSymbols(hitAnimationTime));
    co_await Seconds(bigwinEffectDuration);
  }
  // With the effect on, the symbols have already been started above, so the base is told not to
  // hit them a second time.
  co_await Base::HitBigwin(winGrade, winCoins, totalWinCoins, dispatchWinCoins,
                           hitSymbols && !hasEffect);
  if (hasEffect) bigwinEffect->SetActive(false);
}

std::string SlotMachine1047::GetStateBeforeEnd() {
  // Puts the bonus state in the place of the base's choice when the start flag is set and the
  // gauge is full.
  return progress.HasPotBonus() ? std::string(STATE_POT_BONUS) : Base::GetStateBeforeEnd();
}

Routine SlotMachine1047::ResultEndState() {
  EarnTotalWin();
  // A start flag without a full gauge has opened no wheel.
  if (progress.IsWheelBonusEnd() && progress.HasPotBonus()) {
    co_await PotWheelEndState();
    skipResult = false;
  }
  co_await WaitForSeconds(GetResultEndDelay());
  // Time already spent since the diamonds were collected counts: with a minimum of 3 and 2 gone
  // by, about 1 remains.
  if (autoSpin && !diaSymbolList.empty())
    co_await Until(
        [this] { return Clock::Game() - collectDiaTime_ >= collectDiaAutoSpinMinDuration; });
  // Has to run before IsReelChanged is read, so that the check is about the reels of the next
  // spin.
  Info->UpdateNextReels();
  if (Info->IsReelChanged) DispatchReelStripChanged();
  co_await NextFrame();
  NextState(SlotMachineState::IDLE);
}

float SlotMachine1047::GetResultEndDelay() {
  return Base::GetResultEndDelay() +
         (wasTotalFreespinBinwin_ && autoSpin ? totalFreeBigwinAutoDelay : 0);
}

// --- the map and the gauge

void SlotMachine1047::OpenMap(bool ignoreState) {
  if (lockMap || uiMap->IsOpen) return;
  // Outside IDLE, a pending pot bonus also keeps the player from opening the map by hand.
  bool isBusy = reelGroup->IsBusy() || autoSpin || Info->IsFreespin ||
                (CurrentState != SlotMachineState::IDLE && progress.HasPotBonus());
  // ignoreState skips the busy check alone; a locked or already open map has returned above.
  if (isBusy && !ignoreState) return uiGauge->ShowCanNotOpenInfo();
  uiMapCloseButton->object->SetActive(true);
  uiMap->Open();
  mapFrame->SetBool(ANIM_OPEN, true);
  Play(sfxMapOpen);
  PlayMapAmbient();
}

void SlotMachine1047::CloseMap(bool direct) {
  // While lockMap is set, the call made at each spin start leaves an open map open.
  if (lockMap || !uiMap->IsOpen) return;
  uiMapCloseButton->object->SetActive(false);
  uiMap->Close(direct);
  mapFrame->SetBool(ANIM_OPEN, false);
  StopMapAmbinet();
}

void SlotMachine1047::OnGaugeButtonClicked() {
  if (reelGroup->IsBusy() || uiMap->IsOpen) return;
  if (isGaugeUnlock) return OpenMap(false);
  // With no benefit ranges there is no bet to look up, and a bet is requested in the idle state
  // only.
  if (Info->GetBenefitRangeCount() == 0 || CurrentState != SlotMachineState::IDLE) return;
  // Asks for the bet and does not touch the gauge; OnTotalBetChangeListener unlocks it once the
  // new bet qualifies.
  MachineUI->RequestTotalBet(Info->GetTotalBet(Info->GetBenefitMinIndex(1)));
}

void SlotMachine1047::OnTotalBetChangeListener(int64_t) {
  // Returns unless the bet crosses the unlocking limit, which is why a plain flip of the flag
  // below gives the right state.
  if (isGaugeUnlock == IsUnlockingBet()) return;
  isGaugeUnlock = !isGaugeUnlock;
  uiGauge->UnlockGauge(isGaugeUnlock);
}

void SlotMachine1047::RestartGauge() {
  uiGauge->SetStepOrder(progress.currentStepOrder);
  uiGauge->SetGauge(0);
}

void SlotMachine1047::ControlTopAndBottomUI(bool isOn, bool top, bool bottom, bool other,
                                            float delay) {
  bars_.Start(*this, isOn, top, bottom, other, delay);
}

// --- music

void SlotMachine1047::PlayBaseBGM() const { Play(bgmRegular); }
void SlotMachine1047::PlayFreeBGM(float delay) const {
  // A negative delay becomes 0, so the music starts at once.
  if (bgmFree) bgmFree->PlayWithDelay(std::max(delay, 0.f));
}
void SlotMachine1047::PlayWheelBGM() const { Play(bgmWheel); }
void SlotMachine1047::StopWheelBGM() const { Stop(bgmWheel); }
void SlotMachine1047::StopBGM() const { StopSounds({bgmRegular, bgmFree, bgmWheel}); }

void SlotMachine1047::FadeOutBGM(float duration, float volume) {
  SoundSystem::Instance().TurnDownWholeVolume(1, duration, volume, SoundProofDepthType::Bgm);
}
void SlotMachine1047::FadeInBGM(float duration) {
  SoundSystem::Instance().RestoreWholeVolume(1, duration, 0, SoundProofDepthType::Bgm);
}

void SlotMachine1047::PlayMapAmbient() {
  // The flag makes repeated calls harmless: the volume is turned down once per opening, to match
  // the single restore in StopMapAmbinet.
  if (std::exchange(isMapAmbientPlaying_, true)) return;
  FadeOutBGM(mapBGMFadeOutDuration, mapBGMFadeOutVol);
  if (sfxMapAmbient) sfxMapAmbient->Resume();
}
void SlotMachine1047::StopMapAmbinet() {
  if (!std::exchange(isMapAmbientPlaying_, false)) return;
  FadeInBGM(mapBGMFadeInDuration);
  // Paused rather than stopped, so that the next Resume picks up the ambience where it left off.
  if (sfxMapAmbient) sfxMapAmbient->Pause();
}

}  // namespace slots::s1047
