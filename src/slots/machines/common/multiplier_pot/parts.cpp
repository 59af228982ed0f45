/*
 * Moves a multiplier reel, answers cues from the pot's animations, and shows the bet lock,
 * counters and results of free spins. The UI reads its bet index at the start and then follows the
 * machine's total bet event, and its lock is just that index compared with the unlock index. The
 * multiplier picture is tracked by index between showing and hiding, so hiding needs no symbol id.
 * Reel moves and the result display are routines paced by the duration fields.
 */
#include "slots/machines/common/multiplier_pot/parts.h"

#include "engine/ui/text.h"
#include "slots/machines/common/common.h"
#include "slots/machines/common/multiplier_pot/machine.h"

namespace slots {

FIELDS(MultiplierReel, eventReelSpinDuration, eventReelDeleteDuration, symbolDiappearTime,
       emptySymbolID)
FIELDS(PotAnimationCtrl, potAnimator, potSaveObject)
METHODS(PotAnimationCtrl, PotTrailOn, PotSaveOn)
FIELDS(MultiplierPotUI, slotMachine, currentRespinText, totalRespinText, respinTextAnimTime,
       introTitleObjects, uiTitleObject, resultCoinText, congratuDelayTime, resultCoinDelayTime,
       resultCoinAnimTime, resultCutSoundTime, multiples, congratuSound, freeYouveWonSound,
       freeYouveWonCutSound, unlockSound, lockSound, resultLightSound)
METHODS(MultiplierPotUI, OnUnlockButtonClicked)

// --- the reel

Routine MultiplierReel::ReelNext() {
  return MoveReel(-symbolSize.y, eventReelSpinDuration, slowdownAnimationCurve);
}

// Sticky copies keep the lower symbols in place while the reel moves on behind them.
Routine MultiplierReel::MoveSymbolsAt(int mainSymbolIndex) {
  std::string keptId;
  Vec3 keptPosition;
  // The bound is inclusive: a half length of 2 pins indexes 0, 1 and 2. Later rows overwrite
  // earlier ones, so the kept id and position come from the highest index that isn't empty. If all
  // are empty, keptId stays blank and nothing is written back.
  for (int index = 0; index <= SubSymbolsHalfLength(); ++index) {
    Ref<Symbol> pinned = AddStickySymbol(index);
    if (pinned->id == emptySymbolID) continue;
    keptId = pinned->id;
    keptPosition = pinned->object->Position();
  }
  Ref<Symbol> struck = GetMainSymbol(mainSymbolIndex);
  struck->SetVisual(SymbolVisualType::Etc3);
  co_await Seconds(symbolDiappearTime);
  co_await MoveReel(-2 * symbolSize.y, eventReelDeleteDuration, slowdownAnimationCurve);
  // A half length of 2 gives index 1. A half length of 0 gives -1, which the check below turns
  // away.
  int below = SubSymbolsHalfLength() - 1;
  if (!keptId.empty() && below >= 0) {
    // With few buffer symbols it has left the reel by now, and may be back as another.
    if (GetSymbol(below) == struck) struck->object->SetPosition(keptPosition);
    ChangeSymbol(below, keptId);
  }
  // Comes last, when the reel's own symbol already carries the kept id. Removed earlier, the
  // copies would uncover the reel while it still moves or changes.
  RemoveAllStickySymbols();
}

// --- the pot

void PotAnimationCtrl::OnCreated() { SetShown(potSaveObject, false); }
void PotAnimationCtrl::PotTrailOn() { Reactivate(potSaveObject); }
void PotAnimationCtrl::PotSaveOn() { potAnimator->SetTrigger(POT_SAVE); }

// --- the displays

void MultiplierPotUI::OnSlotMachineStart() {
  slotMachine->OnTotalBetChange.Add(this, &MultiplierPotUI::OnTotalBetChange);
  currentBetIndex = slotMachine->Info->TotalBetIndex;
  // Without this entry the unlock index keeps its value. At its initial 0, no bet index from 0 up
  // counts as locked.
  if (Extras extras = SpinExtras(*slotMachine->Info); extras.Has(EXTRA_INDEX_BET_INDEX)) {
    TOTALBET_INDEX_UNLOCK = extras.Int(EXTRA_INDEX_BET_INDEX);
    LogDebug("UnLockTotalBet Indxe = {0}", TOTALBET_INDEX_UNLOCK);
  }
  OffFreeResult();
}

void MultiplierPotUI::OnTotalBetChange(int64_t totalBet) {
  int index = slotMachine->Info->TotalBetIndex;
  if (index == currentBetIndex) return;
  // The exchange stores the new index and hands back the old one for the comparison: going from 3
  // to 5 tests 5 > 3 and leaves 5 stored. OnBetIndexChanged therefore already sees the new index,
  // and so does IsLock.
  bool isUp = index > std::exchange(currentBetIndex, index);
  OnBetIndexChanged(isUp);
  LogDebug(
      "TopJackpot BetChange. grade: {0} index: {1} isUp: {2} value: {3}, totalbetIndexUnlock {4}",
      currentBetIndex, index, isUp, totalBet, TOTALBET_INDEX_UNLOCK);
}

void MultiplierPotUI::OnUnlockButtonClicked() {
  if (!IsLock()) return;
  slotMachine->OnUnlockButtonClicked(TOTALBET_INDEX_UNLOCK);
  Play(unlockSound);
}

void MultiplierPotUI::SetTotalRespinCount(int total, int current) {
  SetTitle(total);
  totalRespinText->text = std::to_string(total);
  SetNumber(currentRespinText, current, {.useComma = false});
}

void MultiplierPotUI::SetTitle(int total) {
  int index = GetTitleIndex(total);
  // An unlisted size leaves the titles as they were, while SetTotalRespinCount still updates both
  // counters.
  if (index < 0) return LogInfo("SetIntroTitle result index = -1 , exit");
  ShowOnly(introTitleObjects, index);
  ShowOnly(uiTitleObject, index);
}

int MultiplierPotUI::GetTitleIndex(int total) const {
  return LudraExtensions::IndexOf(FREESPIN_COUNT, total);
}

void MultiplierPotUI::SetCurrentRespin(int current) {
  SetNumber(currentRespinText, current, {.useComma = false}, respinTextAnimTime);
}

void MultiplierPotUI::OnFreeMultiple(int symbolID) {
  // Negative ids count as 0 before the shift. The lowest multiplier maps to picture 0, and one
  // that is two higher maps to picture 2.
  multiIndex = std::max(symbolID, 0) - MultiplierPotMachine::kLowestMultiplier;
  SetShown(ItemAt(multiples, multiIndex), true);
}

void MultiplierPotUI::OffFreeMultiple() {
  SetShown(ItemAt(multiples, std::exchange(multiIndex, -1)), false);
}

Routine MultiplierPotUI::OnFreeResult(int64_t resultCoins) {
  co_await Seconds(congratuDelayTime);
  Play(congratuSound);
  co_await Seconds(resultCoinDelayTime);
  SetNumber(resultCoinText, resultCoins, {}, resultCoinAnimTime);
  // A result of 0 skips only this sound. The delays and the closing sound still run, so the
  // routine takes equally long for any result.
  if (resultCoins > 0) Play(freeYouveWonSound);
  co_await Seconds(resultCoinAnimTime);
  if (resultCoins > 0) Stop(freeYouveWonSound);
  co_await Seconds(resultCutSoundTime);
  Play(freeYouveWonCutSound);
}

void MultiplierPotUI::OffFreeResult() { SetNumber(resultCoinText, 0); }

}  // namespace slots
