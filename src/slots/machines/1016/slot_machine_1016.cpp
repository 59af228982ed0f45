/*
 * Runs the states of the machine outside the free spin logic: entering, idling, spinning, and the
 * enchanting of symbols. SpinStopState places the new circles before the reels stop, and
 * SpinEndState swaps the enchanted symbols in before the base state runs. Circles and enchanted
 * cells both come from the extras of the spin result, as masks that CellsOfExtra turns into
 * positions. currentFeature is shared with the free spin code, and in the cloned mode it changes
 * how the reels stop and how the mask and its sound behave.
 */
#include "slots/machines/1016/slot_machine_1016.h"

#include "engine/text/text.h"
#include "engine/ui/renderer.h"
#include "slots/framework/foundation/display/toggles.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/framework/reels/reel_state_condition_trigger.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1016/fairy_circles.h"
#include "slots/machines/1016/retrigger_selector.h"
#include "slots/machines/common/common.h"

namespace slots::s1016 {

FIELDS(SlotMachine1016, retriggerSelector, reelEffect, introAnimator, introDuration, magicTrail,
       introSFX, magicTrailSFX, enchantSFX, fairyCircleEffector, symbolPool, enchantStartDuration,
       enchantEachDuration, enchantEndDuration, shakeDuration, shakeStrength, shakeVibrato,
       shakeRandomness, reelsDimPanel, reelsDimPanelAlpha, showDuration, hideDuration, showEase,
       hideEase, unCloneReelIndices, clonedReelIndices, freeModeFlag, clonedReelMask, reelStripFeed,
       feed, choiceTransitionDuration, normalBG, freeBG, cabinetDisplay, transitionSFX,
       reelStopOrderInCloned, unClonedReelsOverrideData, clonedReelsOverrideData,
       unClonedReelsExtraSpinDelay, clonedReelsExtraSpinDelay, clonedEffectSound,
       clonedReelSlowDownTrigger, clonedReelWindTrigger, clonedReelStopAfterDelay)
METHODS(SlotMachine1016, OnChangeReelModeStrip, ReelEffectStarted, ReelEffectStopped, Shake)

using enum SymbolVisualType;

// --- entering

void SlotMachine1016::OnSlotMachineAwake() {
  clonedReelMask->Hide();
  OnChoice.Add(this, &SlotMachine1016::OnChoiceSelected);
}

Routine SlotMachine1016::EnterState() {
  clonedReelSlowDownTrigger->Deactive();
  clonedReelWindTrigger->Deactive();
  // Builds the pools that RestoreFairyCircles takes its circles from, so it must come first.
  fairyCircleEffector->Setup();
  if (!Info->IsFreespin && !Info->IsFreeChoiceStart) RestoreFairyCircles();
  currentFeature = ChoiceFeature::None;
  // Entering in the middle of free spins: the mode is set up again from the stored choice.
  // OnChoiceSelected sets currentFeature, which StartChoiceFeature reads.
  if (Info->IsFreespin && Info->SelectedChoice >= 0) {
    OnChoiceSelected(Info->SelectedChoice);
    StartChoiceFeature();
  }
  // Runs beside the entering. Its object stays on for 10 seconds, while the state goes on after
  // introDuration, 3 seconds by default.
  StartRoutine(PlayIntro());
  co_await Seconds(introDuration);
  OnTotalBetChange.Add(this, &SlotMachine1016::OnTotalBetChangeHandler);
  co_await Base::EnterState();
}

Routine SlotMachine1016::PlayIntro() {
  co_await Seconds(0.15);
  introAnimator->object->SetActive(true);
  Play(introSFX);
  co_await Seconds(10);
  introAnimator->object->SetActive(false);
}

// --- idling

Routine SlotMachine1016::IdleState() {
  RoutineHandle idleHits;
  // The idle animations play only after a spin without a win, and are stopped as soon as the base
  // state ends.
  if (Info->SpinResult.WinGrade == WinGrade::None)
    idleHits = StartRoutine(HitRandomMiddleMoreSymbols());
  co_await Base::IdleState();
  idleHits.Stop();
}

Routine SlotMachine1016::HitRandomMiddleMoreSymbols() {
  constexpr int kLowestMiddleSymbol = 5;
  std::vector<Ref<Symbol>> symbols;
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup)) {
    // The scatter has the id 11 and would pass the test for 5 or more, so it is left out here.
    if (symbol->isScatter) continue;
    auto number = text::Parse<int>(symbol->id);
    if (!number)
      LogWarning(Format("symbol id: {0} can not parse to int", symbol->id));
    else if (*number >= kLowestMiddleSymbol)
      symbols.push_back(symbol);
  }
  if (symbols.empty()) co_return;

  co_await Seconds(5);
  reelGroupHelper->SetVisualAllSymbols(Idle);
  for (size_t at = 0; CurrentState == SlotMachineState::IDLE; at = (at + 1) % symbols.size()) {
    // Shuffles at the start of each round, so every symbol has its turn once before one repeats. A
    // turn takes 5 seconds: 2 in Hit and 3 in Idle.
    if (at == 0) LudraExtensions::Shuffle(symbols);
    symbols[at]->SetVisual(Hit);
    co_await Seconds(2);
    symbols[at]->SetVisual(Idle);
    co_await Seconds(3);
  }
}

// --- spins

Routine SlotMachine1016::SpinStartState() {
  if (IsCloned()) {
    Play(clonedEffectSound);
    // Brings back the mask that SpinEndState paused. On the first spin after Open it is not
    // paused, and this does nothing.
    clonedReelMask->Resume();
  }
  co_await Base::SpinStartState();
}

// Does not call the base state, so it stops the reels, waits for them and moves on to SPIN_END
// itself.
Routine SlotMachine1016::SpinStopState() {
  DispatchReelGroupStopSpin();
  std::vector<ReelStopInfo> stopInfos = Info->SpinResult.ReelStopInfoList;
  if (!Info->IsFreespin && !Info->IsFreespinEnd) {
    if (Info->GetExtrasCount() > 0)
      co_await fairyCircleEffector->UpdateCircles(CellsOfExtra(kExtraCircles));
  } else if (IsCloned()) {
    // The list is read again after the cloning, because the copy above was taken before it.
    CloneStopInfos();
    stopInfos = ReOrderedReelStopInfoList(Info->SpinResult.ReelStopInfoList);
  }
  machineGroup.StopSpin(stopInfos);
  co_await While([this] { return machineGroup.IsBusy(); });
  NextState(SlotMachineState::SPIN_END);
}

Routine SlotMachine1016::SpinEndState() {
  if (IsCloned()) {
    clonedReelMask->Pause();
    slots::Stop(clonedEffectSound);
    co_await Seconds(clonedReelStopAfterDelay);
  }
  co_await EnchantSymbolsByCircle();
  co_await Base::SpinEndState();
}

void SlotMachine1016::StopRepeatWinningLines(bool resetAllSymbolsVisual) {
  // The base is told not to reset the symbols, since the loop below does it with an exception:
  // scatters in Hit go to Extra when free spins start, and all others to Idle.
  Base::StopRepeatWinningLines(false);
  if (!resetAllSymbolsVisual) return;
  for (BaseReel& reel : reelGroup->Reels()) {
    for (Ref<Symbol> symbol : reel.symbols) {
      bool hasTriggered =
          Info->IsFreespinStart && symbol->isScatter && symbol->GetVisual().visualType == Hit;
      symbol->SetVisual(hasTriggered ? Extra : Idle);
    }
  }
}

// --- circles and enchantment

std::vector<SymbolPosition> SlotMachine1016::CellsOfExtra(int index) const {
  return SlotMachineUtils::ConvertBinaryPosAsSymbolPos(reelGroup->Column(), reelGroup->Row(),
                                                       SpinExtras(*Info).At(index));
}

void SlotMachine1016::RestoreFairyCircles() {
  fairyCircleEffector->AddCircles(CellsOfExtra(kExtraCircles));
}

void SlotMachine1016::OnTotalBetChangeHandler(int64_t) {
  // While the reels are busy the circles stay as they are; SpinStopState updates them in the base
  // game.
  if (machineGroup.IsBusy()) return;
  fairyCircleEffector->RemoveAll();
  RestoreFairyCircles();
}

// The two arrays are matched by index, so "5" becomes "12" and "10" becomes "17", and they must
// keep the same order. An id that is not in from gives an empty Ref, which callers have to test.
// Each match takes a symbol from the pool.
Ref<Symbol> SlotMachine1016::GetTwin(const Symbol& symbol, const Twins& from,
                                     const Twins& to) const {
  int index = LudraExtensions::IndexOf(from, symbol.id);
  return index < 0 ? Ref<Symbol>() : symbolPool->Get(to[index]);
}

Routine SlotMachine1016::EnchantSymbolsByCircle() {
  std::vector<SymbolPosition> cells = CellsOfExtra(kExtraEnchanted);
  // A spin without enchanted cells goes on without any delay. Three cells with the default
  // durations take 0.5 + 2 * 0.1 + 1.5 = 2.2 seconds, as there is no pause after the last one.
  if (cells.empty()) co_return;
  Play(enchantSFX);
  ShowReelsDim();
  co_await Seconds(enchantStartDuration);
  for (SymbolPosition at : cells) {
    Ref<BaseReel> reel = reelGroup->GetReel(at.reelIndex);
    Ref<Symbol> plain = reel->GetMainSymbol(at.mainIndex);
    Ref<Symbol> enchanted = GetEnchantedSymbol(*plain);
    if (!enchanted) {
      LogWarning(Format("symbol: {0} is not enchantable symbol", plain->id));
      continue;
    }
    fairyCircleEffector->DisplayEnchantEffect(plain->object->Position());
    reel->ChangeMainSymbol(at.mainIndex, enchanted)->SetVisual(Extra);
    if (at != cells.back()) co_await Seconds(enchantEachDuration);
  }
  HideReelsDim();
  co_await Seconds(enchantEndDuration);
}

Routine SlotMachine1016::EnchantAllSymbols(bool isEnchant) {
  for (SymbolPosition cell : CellsFromBottom(*reelGroup)) {
    Ref<Symbol> old = SymbolIn(*reelGroup, cell);
    Ref<Symbol> twin = isEnchant ? GetEnchantedSymbol(*old) : GetUnEnchantedSymbol(*old);
    if (!twin) continue;
    // Read before the swap, because the old symbol leaves its cell there.
    Vec3 position = old->object->Position();
    reelGroup->GetReel(cell.reelIndex)->ChangeMainSymbol(cell.mainIndex, twin)->SetVisual(Idle);
    if (isEnchant) {
      fairyCircleEffector->DisplayEnchantEffect(position);
      // Enchanting runs over the grid as a wave, 0.05 seconds for each swapped symbol. The way
      // back has no wait and changes all cells at once.
      co_await Seconds(0.05);
    } else {
      fairyCircleEffector->DisplayUnEnchantEffect(position);
    }
  }
  // After free spins the feature is already None, so this shows no flag.
  freeModeFlag->DispalyFlag(currentFeature);
}

// --- effects on the reels

void SlotMachine1016::ShowReelsDim() {
  if (!reelsDimPanel) return;
  reelsDimPanel->object->SetActive(true);
  // Ends a fade that is still running, so that showing and hiding do not both drive the alpha.
  Tween::KillOf(reelsDimPanel);
  Tween::Fade(reelsDimPanel, reelsDimPanelAlpha, showDuration).SetEase(showEase);
}

void SlotMachine1016::HideReelsDim() {
  if (!reelsDimPanel) return;
  Tween::KillOf(reelsDimPanel);
  Tween::Fade(reelsDimPanel, 0, hideDuration).SetEase(hideEase).OnComplete(this, [this] {
    // The panel may sit on the object of the machine itself, which must stay active.
    if (reelsDimPanel->object != object) reelsDimPanel->object->SetActive(false);
  });
}

// A loop that is still pending from the reel before would start after the reels have stopped.
void SlotMachine1016::ReelEffectStarted() {
  scatterLoop_.Stop();
  scatterLoop_ = AllScatterLoop();
}

RoutineHandle SlotMachine1016::AllScatterLoop() {
  return After(1, [this] { reelGroupHelper->SetVisualSymbolsByID(SCATTER_ID, Etc2); });
}

void SlotMachine1016::ReelEffectStopped() {
  // Stopped before the reset, or the pending timer could set the scatters to Etc2 after they went
  // to Idle.
  scatterLoop_.Stop();
  reelGroupHelper->SetVisualSymbolsByID(SCATTER_ID, Idle);
}

void SlotMachine1016::Shake() {
  RestartShake(reelGroup->object, shakeDuration, shakeStrength, shakeVibrato, shakeRandomness);
}

}  // namespace slots::s1016
