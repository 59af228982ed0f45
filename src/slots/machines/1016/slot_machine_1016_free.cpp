// The free spins: their mode, the cloned reels, and the pick of extra spins.
#include "slots/framework/foundation/display/toggles.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/framework/reels/reel_state_condition_trigger.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1016/fairy_circles.h"
#include "slots/machines/1016/retrigger_selector.h"
#include "slots/machines/1016/slot_machine_1016.h"
#include "slots/machines/common/common.h"

namespace slots::s1016 {

// --- states

Routine SlotMachine1016::ScatterState() {
  // The circles belong to the base game. FreespinEndState puts them back from the extras.
  fairyCircleEffector->RemoveAll();
  DispatchWinCoins(0, 0, WinGrade::None, true);
  co_await Base::ScatterState();
}

Routine SlotMachine1016::ChoiceStartState() {
  magicTrail->SetTrigger("Show");
  Play(magicTrailSFX);
  co_await Seconds(choiceTransitionDuration);
  co_await Base::ChoiceStartState();
}

// The order matters to the player: the background changes, the symbols are enchanted, and only
// then are the reels joined for the mode. EnchantAllSymbols already shows the flag, so the call in
// StartChoiceFeature leaves it as it is.
Routine SlotMachine1016::ChoiceEndState() {
  co_await Base::ChoiceEndState();
  TransitionToFree();
  co_await Seconds(0.5);
  co_await EnchantAllSymbols(true);
  co_await Seconds(2);
  StartChoiceFeature();
}

Routine SlotMachine1016::ExtraspinState() {
  // The pick comes first, so the base state starts once the number has been shown.
  co_await WaitForEextraSpinSelect();
  co_await Base::ExtraspinState();
}

Routine SlotMachine1016::FreespinEndState() {
  co_await Base::FreespinEndState();
  Play(magicTrailSFX);
  ShowFreeBackground(false);
  RestoreFairyCircles();
  // Comes before EnchantAllSymbols, which displays the flag of currentFeature at its end and would
  // bring it back if the mode were still set.
  ClearChoiceFeature();
  co_await EnchantAllSymbols(false);
  co_await Seconds(1.5);
}

// --- the mode

void SlotMachine1016::OnChoiceSelected(int index) {
  // Index 0 is Both, 1 is Cloned and 2 is High. The cast does not check the range, and the name of
  // the value selects the strips in feed.
  currentFeature = static_cast<ChoiceFeature>(index + 1);
  feed->Feed(EnumName(currentFeature), ReelMode::Free);
}

void SlotMachine1016::OnChangeReelModeStrip(ReelMode mode) {
  // A negative SelectedChoice means that no mode is chosen yet, and the strips then go by reel
  // mode alone.
  if (mode == ReelMode::Free && Info->SelectedChoice >= 0)
    OnChoiceSelected(Info->SelectedChoice);
  else
    reelStripFeed->Feed(mode);
}

void SlotMachine1016::TransitionToFree() {
  ShowFreeBackground(true);
  Play(transitionSFX);
}

void SlotMachine1016::ShowFreeBackground(bool on) {
  normalBG->SetOn(!on);
  freeBG->SetOn(on);
  cabinetDisplay->SetOn(on);
}

void SlotMachine1016::StartChoiceFeature() {
  if (IsCloned()) StartClonedReels();
  freeModeFlag->DispalyFlag(currentFeature);
}

void SlotMachine1016::ClearChoiceFeature() {
  // Has to be tested before currentFeature is reset, or the cloned reels would stay joined.
  if (IsCloned()) ClearClonedReels();
  currentFeature = ChoiceFeature::None;
  freeModeFlag->HideFlag();
}

// --- cloned reels

void SlotMachine1016::StartClonedReels() {
  clonedReelMask->Open();
  reelEffect->Disable(0);
  // Gives every VerticalReel of the columns the same spin data and registers the columns as one
  // set. By default the sets are 0 and 4, and 1, 2 and 3.
  auto join = [this](const std::vector<int>& columns, const OverrideSpinData& spinData) {
    for (int column : columns)
      if (auto reel = reelGroup->GetReel(column)->GetComponent<VerticalReel>())
        reel->SetOverrideSpinData(spinData);
    reelGroup->AddReelSet(columns);
  };
  join(unCloneReelIndices, unClonedReelsOverrideData);
  join(clonedReelIndices, clonedReelsOverrideData);
  clonedReelSlowDownTrigger->Active();
  clonedReelWindTrigger->Active();
}

// Undoes StartClonedReels step by step. The sets are removed by the same index lists that added
// them, so these lists must not change while the mode is on.
void SlotMachine1016::ClearClonedReels() {
  clonedReelMask->Close();
  reelEffect->Enable(0);
  for (BaseReel& reel : reelGroup->Reels())
    if (auto vertical = reel.GetComponent<VerticalReel>()) vertical->ClearOverrideSpinData();
  for (int column : clonedReelIndices) reelGroup->GetReel(column)->reelStrip.Reset();
  reelGroup->RemoveReelSet(unCloneReelIndices);
  reelGroup->RemoveReelSet(clonedReelIndices);
  clonedReelSlowDownTrigger->Deactive();
  clonedReelWindTrigger->Deactive();
  UpdateVariableSymbols(reelGroup);
}

void SlotMachine1016::CloneStopInfos() {
  // The first cloned reel is the source: with 1, 2 and 3, reel 1 is copied to 2 and 3. at() throws
  // if the list is empty.
  int source = clonedReelIndices.at(0);
  reelGroup->SetExtraStopDelayTime(0, unClonedReelsExtraSpinDelay);
  reelGroup->SetExtraStopDelayTime(source, clonedReelsExtraSpinDelay);

  for (int clone : std::span(clonedReelIndices).subspan(1))
    CloneReel(*reelGroup, Info->SpinResult, source, clone);
}

std::vector<ReelStopInfo> SlotMachine1016::ReOrderedReelStopInfoList(
    std::vector<ReelStopInfo> list) const {
  // Keeps the order and only cuts the end: 5 stop infos and an order of length 3 leave the first
  // 3. A shorter list is not extended.
  list.resize(std::min(list.size(), reelStopOrderInCloned.size()));
  return list;
}

// --- extra spins

Routine SlotMachine1016::WaitForEextraSpinSelect() {
  Extras extras = SpinExtras(*Info);
  if (extras.Count() != kRetriggerExtras) {
    LogWarning("[Slot1016] extra count must be 6 when retriggering");
    co_return;
  }
  int won = extras.Int(kExtraWonOffer, -1);
  std::vector<Ref<ScatterSymbol1016>> scatters = FindScatterSymbols();
  // Checks what Init relies on. Both early returns come before the mask is paused and the reels
  // are dimmed, so there is nothing to undo.
  if (won < 0 || won >= kOfferCount || scatters.empty()) {
    LogWarning(Format("[Slot1016] no pick for offer {0} and {1} scatters", won, scatters.size()));
    co_return;
  }
  // Needs no test for the cloned mode, since a mask that is not open ignores Pause and Resume.
  clonedReelMask->Pause();
  ShowReelsDim();
  // Offers 5, 8 and 10 with 1 as the won offer show 8 on whichever scatter is picked.
  retriggerSelector->Init(won, extras.Range(kExtraOffers, kOfferCount), scatters);
  co_await retriggerSelector->StartSelecting();
  HideReelsDim();
  clonedReelMask->Resume();
}

std::vector<Ref<ScatterSymbol1016>> SlotMachine1016::FindScatterSymbols() const {
  std::vector<Ref<ScatterSymbol1016>> scatters;
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup)) {
    auto scatter = symbol->GetComponent<ScatterSymbol1016>();
    if (symbol->isScatter && scatter) scatters.push_back(scatter);
  }
  return scatters;
}

}  // namespace slots::s1016
