/*
 * Runs the mini slots of a feature in turn by lending their reels to the machine.
 * InitializeMiniSlotFeature queues the slots that have spins, StartMiniSlot opens the first,
 * ChangeMiniSlot moves to the next, and EndMiniSlot closes the last before DisposeMiniSlotFeature
 * restores the main reels. currentMiniSlot and cachReelGroup are the shared state: opening sets
 * both, and the effects and the pay table work on them. A line's symbols are reduced to a set of
 * ids, which picks the pay table row to light.
 */
#include "slots/machines/1051/mini_slot_feature_1051.h"

#include "engine/ui/description.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1051/popups_1051.h"
#include "slots/machines/1051/slot_machine_1051.h"
#include "slots/machines/common/common.h"

namespace slots::s1051 {

FIELDS(MiniSlotFeature1051::MiniSlot, index, miniSlotObject, miniSlotAnimator, lightAnimator,
       payTable, dimPanel)
FIELDS(MiniSlotFeature1051, miniSlotList, miniSlotStartDelay, miniSlotEndDelay, miniSlotOpenDelay,
       miniSlotCloseDelay, sfxMiniSlotReelStop, sfxMiniSlotChangeArr)
METHODS(MiniSlotFeature1051, PlayMiniSlotReelStopSound)

auto MiniSlotFeature1051::GetMiniSlot(int index) -> MiniSlot* {
  // The cast turns a negative index into a huge one, so the single comparison below rejects it
  // too.
  auto at = static_cast<size_t>(index);
  return at < miniSlotList.size() ? &miniSlotList[at] : nullptr;
}

// --- the queue

void MiniSlotFeature1051::InitializeMiniSlotFeature(const std::vector<int>& spinCounts) {
  for (const MiniSlot& miniSlot : miniSlotList)
    if (miniSlot.dimPanel) miniSlot.dimPanel->Hide();
  slotMachine->Info->UpdateNextReels();
  miniSlotQueue.clear();
  // Counts match slots by position, so {0, 5, 3} queues the second and third slot. The queue holds
  // pointers into miniSlotList, which must not be resized while they are in use.
  for (int i = 0; int count : spinCounts) {
    MiniSlot* miniSlot = GetMiniSlot(i++);
    if (!miniSlot || count == 0) continue;
    miniSlot->spinCount = 0;
    miniSlot->totalSpinCount = count;
    miniSlotQueue.push_back(miniSlot);
  }
  // Taken now because the queue shrinks with each slot that opens.
  miniSlotCount = static_cast<int>(miniSlotQueue.size());
  // The front is only looked at, not removed, so the index is known before the slot opens.
  // OpenNextMiniSlot takes the same one.
  currentMiniSlot = miniSlotQueue.empty() ? nullptr : miniSlotQueue.front();
  if (!currentMiniSlot) LogWarning("[MiniSlotFeature1051] no mini slot has spins");
}

Routine MiniSlotFeature1051::StartMiniSlot(bool isEntering) {
  co_await Seconds(miniSlotStartDelay);
  if (!miniSlotQueue.empty()) co_await OpenNextMiniSlot(isEntering);
}

Routine MiniSlotFeature1051::ChangeMiniSlot() {
  // With nothing left to open, the last slot stays open; EndMiniSlot closes it.
  if (miniSlotQueue.empty()) co_return;
  co_await CloseMiniSlot();
  RandomPlayMiniSlotChangeSound();
  co_await OpenNextMiniSlot(false);
}

Routine MiniSlotFeature1051::EndMiniSlot() {
  co_await CloseMiniSlot();
  co_await Seconds(miniSlotEndDelay);
  slotMachine->DeactiveDimTopDiamond();
}

void MiniSlotFeature1051::DisposeMiniSlotFeature(bool wasEntered) {
  miniSlotQueue.clear();
  // The machine lets go of the mini slot's reels first, because ApplyNextReels redraws whatever
  // the machine holds as its reel group.
  slotMachine->ClearReelGroup();
  if (wasEntered) ApplyNextReels();
  slotMachine->TopDiamondCountOff(true);
  currentMiniSlot = nullptr;
}

// --- one mini slot

Routine MiniSlotFeature1051::OpenNextMiniSlot(bool isEntering) {
  // front() needs a queue that is not empty; both callers check this.
  currentMiniSlot = miniSlotQueue.front();
  miniSlotQueue.pop_front();
  InitializeMiniSlot(*currentMiniSlot);
  if (auto animator = currentMiniSlot->miniSlotObject->GetComponent<Animator>()) {
    animator->SetTrigger(isEntering ? "MiniSlotNotIntro" : "MiniSlot");
    co_await Seconds(miniSlotOpenDelay);
  }
}

void MiniSlotFeature1051::InitializeMiniSlot(const MiniSlot& miniSlot) {
  miniSlot.miniSlotObject->SetActive(true);
  cachReelGroup = miniSlot.miniSlotObject->GetComponent<ReelGroup>();
  // The override must come before RedrawReels, whose last step changes symbols through the machine
  // and so reaches the reels it holds at that time.
  slotMachine->OverrideReelGroup(cachReelGroup, false);
  RedrawReels(*cachReelGroup);
}

Routine MiniSlotFeature1051::CloseMiniSlot() {
  if (!currentMiniSlot) co_return;
  // The slot stays active through its closing animation and is switched off at the very end.
  // Without an animator there is no wait.
  if (auto animator = currentMiniSlot->miniSlotObject->GetComponent<Animator>()) {
    animator->SetTrigger("Normal");
    co_await Seconds(miniSlotCloseDelay);
  }
  slotMachine->ActiveDimTopDiamond(currentMiniSlot->index);
  slotMachine->StopRepeatWinningLinesReelGroup();
  PayTableIdleEffect();  // after the last spin no idle state of the feature follows
  slotMachine->ClearReelGroup();
  if (cachReelGroup) cachReelGroup->RemoveReelSetAll();
  currentMiniSlot->miniSlotObject->SetActive(false);
}

// For the reels that the machine spins now.
void MiniSlotFeature1051::RedrawReels(ReelGroup& reels) {
  reels.GetComponent<ReelStripFeed>()->OnReelStripChanged();
  InitializeEachReel(reels);
  slotMachine->ChangeSymbolsWithCurrentReelStripIndex();
}

// A visit that began in the feature has not had the main strips yet.
void MiniSlotFeature1051::ApplyNextReels() {
  slotMachine->Info->UpdateNextReels();
  RedrawReels(*slotMachine->reelGroup);
}

// --- looks and sounds

void MiniSlotFeature1051::LightSetTrigger(std::string_view trigger) {
  if (currentMiniSlot) SetTrigger(currentMiniSlot->lightAnimator, trigger);
}

void MiniSlotFeature1051::HitEffect() {
  if (currentMiniSlot) SetTrigger(currentMiniSlot->miniSlotAnimator, "Hit");
  LightSetTrigger("Hit");
}
void MiniSlotFeature1051::HitEndEffect() {
  if (currentMiniSlot) SetTrigger(currentMiniSlot->miniSlotAnimator, "HitIdle");
  LightSetTrigger("Idle");
}

void MiniSlotFeature1051::ShowDimPanel() {
  if (currentMiniSlot) currentMiniSlot->dimPanel->Show();
}
void MiniSlotFeature1051::HideDimPanel() {
  if (currentMiniSlot) currentMiniSlot->dimPanel->Hide();
}

void MiniSlotFeature1051::PlayMiniSlotReelStopSound() { Play(sfxMiniSlotReelStop); }
void MiniSlotFeature1051::RandomPlayMiniSlotChangeSound() { PlayAnyButLast(sfxMiniSlotChangeArr); }

void MiniSlotFeature1051::Describe(Description& out) {
  if (currentMiniSlot && currentMiniSlot->miniSlotObject->IsActiveSelf())
    out.Line(Format("Mini slot {0} is playing", currentMiniSlot->index + 1));
}

// --- the pay table

std::vector<std::string> MiniSlotFeature1051::GetPaylineSymbols() const {
  std::vector<std::string> line;
  for (BaseReel& reel : cachReelGroup->Reels()) {
    Ref<Symbol> symbol = reel.GetMainSymbol(PAYLINE_INDEX);
    // Wilds with different ids become one id here, so the table needs a single row for them.
    line.emplace_back(symbol->isWild ? WILD_ID : symbol->id);
  }
  return line;
}

// A row with several ids is for mixes of them; the last row is for wilds alone.
int MiniSlotFeature1051::GetPaytableIndex(const std::vector<std::string>& line) {
  using IDs = std::set<std::string_view>;
  static const IDs paytableInfoList[] = {{"26", "27", "28"}, {"26"}, {"27"}, {"28"},
                                         {"29", "30"},       {"29"}, {"30"}, {WILD_ID}};
  // The set drops order and repeats. A wild then counts for nothing beside another symbol: 26,
  // wild, 26 becomes {26}.
  IDs ids(line.begin(), line.end());
  if (ids.size() > 1) ids.erase(WILD_ID);
  for (int index = 0; const IDs& row : paytableInfoList) {
    // includes needs sorted ranges, which sets are. {26} also lies within the first row, but a
    // single id must not match a mixed row, so it gets index 1. {26, 28} gets 0, and {26, 29} fits
    // no row and gives -1.
    if (std::ranges::includes(row, ids) && (row.size() == 1 || ids.size() > 1)) return index;
    ++index;
  }
  return -1;
}

void MiniSlotFeature1051::PayTableHitEffect() {
  if (!currentMiniSlot) return;
  // The row index picks a child of payTable, so the children must keep the order of
  // paytableInfoList.
  cachePayTable =
      ItemAt(ChildrenOf(currentMiniSlot->payTable), GetPaytableIndex(GetPaylineSymbols()));
  SetShown(cachePayTable, true);
}
void MiniSlotFeature1051::PayTableIdleEffect() {
  // The exchange empties the member while hiding the row, so a second call, such as the one from
  // CloseMiniSlot, finds no row left to hide.
  SetShown(std::exchange(cachePayTable, {}), false);
}

}  // namespace slots::s1051
