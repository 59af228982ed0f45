// The flames and the pot of machine 1056, and the screen above its reels.
#include "engine/text/text.h"
#include "engine/ui/text.h"
#include "slots/machines/1056/slot_machine_1056.h"
#include "slots/machines/common/common.h"

namespace slots::s1056 {

// Notes the flame symbols, sends their flames to the pot one after another, and then shows a
// changed step. The 5x mode is announced on a path of its own.
Routine SlotMachine1056::SpinEndState() {
  CachingOverlaySymbol();
  co_await Base::SpinEndState();
  float upgradeDelay = 0;
  if (HasOverlaySymbol()) {
    std::vector<SymbolPosition> positions = SlotMachineUtils::ConvertBinaryPosAsSymbolPos(
        reelGroup->Column(), reelGroup->Row(), SpinExtras(*Info).At(EXTRA_OVERLAY_INDEX));
    upgradeDelay = CalcDelayUpgradeTime(positions, false);
    for (size_t i = 0; i < positions.size(); ++i) {
      // Each flame runs by itself while the loop waits only for the gap. With three flames and a
      // gap of 0.2 seconds they start at 0, 0.2 and 0.4, and the loop ends at 0.6.
      StartRoutine(SizzlingPotMove(positions, i));
      co_await WaitForSeconds(potMoveDelayTimeValue);
    }
    // A respin waits for the pot's reaction too, so the next spin does not cut into it.
    if (Info->IsRespin) co_await WaitForSeconds(CalcDelayUpgradeTime(positions, true));
  }
  if (!IsUpgrade) co_return;
  co_await WaitForSeconds(upgradeDelay);
  // The last flame needs this long to arrive, and the pot must not change before that.
  co_await WaitForSeconds(potSaveDelayTimeValue);
  if (Is5xModeOn()) {
    co_await ApplyMode5x();
    // StopSpin has held these amounts back, so that they do not reveal the full pot before its
    // announcement.
    DispatchChangeJackpotCoins(Info->jackpotCoins);
  } else {
    // Step 0 means that the pot has been emptied, which happens without the upgrade sound.
    if (currentPotStep != 0) Play(basePotUpgradeSFX);
    ApplyPotStepUpgrade();
  }
}

// --- flames

bool SlotMachine1056::IsOverlaySymbol(const Symbol& symbol) {
  // Ids above 30 carry a flame: 41 does, 25 and 30 do not. An id that is not a number counts as 0
  // and so has none.
  return text::Parse<int>(symbol.id).value_or(0) > 30;
}

bool SlotMachine1056::HasOverlaySymbol() const {
  // The mask is read as a signed 32-bit number, so zero and negative values both mean no flames.
  return static_cast<int32_t>(SpinExtras(*Info).At(EXTRA_OVERLAY_INDEX)) > 0;
}

// The lists are separate because the outer reels are cleared on every spin, but the centre reel
// only outside a respin. During a respin the same centre symbol can therefore be noted more than
// once.
void SlotMachine1056::CachingOverlaySymbol() {
  for (SymbolPosition cell : CellsFromBottom(*reelGroup))
    if (Ref<Symbol> symbol = SymbolIn(*reelGroup, cell); IsOverlaySymbol(*symbol))
      (cell.reelIndex == 1 ? cacheCenterReelOverlaySymbolList_ : cacheSideReelOverlaySymbolList_)
          .push_back(symbol);
}

void SlotMachine1056::CancleOverlaySymbol(Symbols& symbols, bool setIdle) {
  for (const Ref<Symbol>& symbol : std::exchange(symbols, {})) {
    // The substitute must go first, or the Idle set below would still be shown as the other look.
    symbol->RemoveSubstituteVisual({SymbolVisualType::Idle});
    if (setIdle) symbol->SetVisual(SymbolVisualType::Idle);
  }
}

void SlotMachine1056::SetVisualOverlaySymbol(Symbol& symbol, SymbolVisualType type) {
  symbol.SetVisual(type);
  // Later requests for Idle, such as the one in OpenTopScreenByState, keep showing the flame look
  // until CancleOverlaySymbol removes this.
  symbol.AddSubstituteVisual({SymbolVisualType::Idle}, {SymbolVisualType::Etc1});
}

// Three flames with a gap of 0.2 seconds give 0.6, and a PotSave clip of 0.5 raises that to 1.1.
float SlotMachine1056::CalcDelayUpgradeTime(const std::vector<SymbolPosition>& positions,
                                            bool withPotSave) const {
  float delay = potMoveDelayTimeValue * static_cast<float>(positions.size());
  if (withPotSave)
    delay += GetAnimationClipDuration(*uiPotSizzlingAnimator, "UI_Pot_Sizzling_PotSave");
  return delay;
}

Routine SlotMachine1056::SizzlingPotMove(std::vector<SymbolPosition> positions, size_t index) {
  SymbolPosition cell = positions.at(index);
  Ref<SceneObject> flame =
      ItemAt(sizzlingPotMoveList, cell.reelIndex * reelGroup->Column() + cell.mainIndex);
  SetShown(flame, true);
  Play(baseFlameTrailSFX);
  SetVisualOverlaySymbol(*SymbolIn(*reelGroup, cell), SymbolVisualType::Etc1);
  co_await WaitForSeconds(potSaveDelayTimeValue);
  SetShown(flame, false);
  bool isLast = index + 1 == positions.size();
  // The last flame skips the usual reaction if the step has changed or the pot is full. With three
  // flames and a change from 1 to 2, the first two trigger it and the third leaves the pot to the
  // upgrade.
  if (!isLast || !(IsUpgrade || Is5xModeStep())) PotSaveTrigger();
}

// --- the pot

int SlotMachine1056::ExtraPotStep() const {
  return SpinExtras(*Info).Int(EXTRA_POTSTEP_INDEX, currentPotStep);
}

void SlotMachine1056::SetCurrentPotStep() {
  int step = ExtraPotStep();
  // Stores the new step and compares it with the old one in a single move. A second call for the
  // same answer would find no difference and clear IsUpgrade, so it must run once for each answer.
  IsUpgrade = IsPotStepUpgrade(std::exchange(currentPotStep, step), step);
}

void SlotMachine1056::PotSaveTrigger() {
  uiPotSizzlingAnimator->SetTrigger("PotSave");
  Play(baseFlameGetSFX);
}

void SlotMachine1056::ApplyPotStepUpgrade() {
  shownPotStep_ = currentPotStep;
  uiPotSizzlingAnimator->SetInteger("Upgrade", currentPotStep);
  // On entering, the pot takes its step from the integer alone. Clearing the trigger keeps the
  // upgrade from playing for a step reached earlier.
  if (CurrentState == SlotMachineState::ENTER)
    uiPotSizzlingAnimator->ResetTrigger("UpgradeTrigger");
  else
    uiPotSizzlingAnimator->SetTrigger("UpgradeTrigger");
}

// Changes only the look and the summary, without music or top screen, so RespinEndState can use it
// without announcing the mode again.
void SlotMachine1056::Show5xMode() {
  SetEffectType(EffectType::Mode5x);
  ApplyEffectAnimators(
      "Mode5x", {uiPotSizzlingAnimator, machineAnimator, machineLightAnimator, uiJackpotAnimator});
}

Routine SlotMachine1056::ApplyMode5x() {
  // SpinEndState does not call ApplyPotStepUpgrade on this path, so the shown step has to be set
  // here.
  shownPotStep_ = currentPotStep;
  SelectWinSounds(*this, WINSOUND_SPECIAL_INDEX);
  Show5xMode();
  return OpenTopScreenByState(EffectType::Mode5x);
}

// A full pot is announced again on entering, and the pot's own step is set afterwards in either
// case.
Routine SlotMachine1056::TurnOnEffectForEnterState() {
  shownPotStep_ = currentPotStep;
  if (Is5xModeStep()) {
    Show5xMode();
    co_await OpenTopScreenByState(EffectType::Mode5x);
  }
  ApplyPotStepUpgrade();
}

// --- the top screen

Routine SlotMachine1056::OpenTopScreenByState(EffectType type) {
  // Ends running symbol animations before the screen opens. Symbols with a substitute for Idle
  // keep their special look.
  MainSymbolsAction([](Ref<Symbol> symbol) { symbol->SetVisual(SymbolVisualType::Idle); });
  std::string_view clip;
  switch (type) {
    case EffectType::Idle: break;
    case EffectType::Respin:
      PlayBGM(BGMType::Respin);
      topScreenAnimator->SetTrigger("Respin");
      clip = "UI_TopPopup_Respin";
      RandomPlaySFXList(respinIntroSFXList);
      break;
    case EffectType::Respin5x:
      // Unlike the other two announcements this one starts no music, so what is playing goes on.
      topScreenAnimator->SetTrigger("Respin5x");
      clip = "UI_TopPopup_Respin5x";
      RandomPlaySFXList(respin5xIntroSFXList);
      break;
    case EffectType::Respin5xResult:
      // Clears the number of an earlier respin before the screen appears. The total follows after
      // the delay.
      SetNumber(respin5xResultText, 0);
      topScreenAnimator->SetTrigger("Idle");
      clip = "UI_TopPopup_Respin5xResult";
      Play(respin5xOutro10SFX);
      co_await WaitForSeconds(respin5xResultCountDelayTimeValue);
      SetNumber(respin5xResultText, Info->TotalWinCoins, {}, 2);
      break;
    case EffectType::Mode5x:
      PlayBGM(BGMType::Mode5x);
      topScreenAnimator->SetTrigger("Mode5x");
      clip = "UI_TopPopup_Mode5x";
      RandomPlaySFXList(mode5xIntroSFXList);
      break;
  }
  // Waits for the length of the named clip. For Idle the name is empty and no screen is opened.
  co_await WaitForSeconds(GetAnimationClipDuration(*topScreenAnimator, clip));
}

// Gives 0 if no clip has the name, so the caller does not wait. If several have it, the last one
// counts.
float SlotMachine1056::GetAnimationClipDuration(const Animator& animator, std::string_view name) {
  float length = 0;
  for (const Ref<AnimationClip>& clip : animator.Clips())
    if (clip->name == name) length = static_cast<float>(clip->length);
  return length;
}

}  // namespace slots::s1056
