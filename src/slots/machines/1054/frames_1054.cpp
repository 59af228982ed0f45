/*
 * Puts frames on held cells in two passes: UpdateFrameholdInfo marks cells in frameholdInfo, then
 * UpdateFramehold takes a pooled frame for each cell still marked new, places it and starts its
 * opening effect. The manager keeps the frames on display in frameholdList until
 * RemoveAllFramehold drops them. A frame goes back to the pool through its own ReturnPool, either
 * at once or when its closing animation ends.
 */
#include "slots/machines/1054/frames_1054.h"

#include "engine/ui/description.h"
#include "slots/machines/1054/slot_machine_1054.h"
#include "slots/machines/common/common.h"

namespace slots::s1054 {

FIELDS(Framehold1054, animator, slotMachine, pool)
METHODS(Framehold1054, ReturnPool)

void Framehold1054::SetupPosition(int reel, int row) {
  reelIndex = reel;
  mainIndex = row;
  object->SetPosition(slotMachine->ConvertSymbolPositionToVector3({reel, row}));
}

void Framehold1054::AddEffect(AddType type) {
  // The enum value is the index into AddEffectHashArr, so Gold, with value 2, fires "Gold"; the
  // two lists must keep the same order.
  SetTrigger(animator, AddEffectHashArr[static_cast<size_t>(type)]);
}
void Framehold1054::RemoveEffect() { SetTrigger(animator, "Close"); }

void Framehold1054::ReturnPool() {
  pool->frameholdObjectPool.Return(this);
  object->SetActive(false);
}

FIELDS(FrameholdManager1054, pool, reference, baseReelGroup, sfxAddFramehold)

void FrameholdManager1054::OnSlotMachineAwake() {
  frameholdObjectPool = {reference, pool, POOL_INIT_SIZE};
}

void FrameholdManager1054::UpdateFrameholdInfo(const Cells& cells) {
  for (SymbolPosition cell : cells) UpdateFrameholdInfo(cell);
}
void FrameholdManager1054::UpdateFrameholdInfo(SymbolPosition cell) {
  frameholdInfo.insert_or_assign(cell, !frameholdInfo.contains(cell));
}

// Enter and FeatureEnd clear the mark. After the other types it stays until UpdateFrameholdInfo
// names the cell again, and a second call before that would put another frame on it.
void FrameholdManager1054::UpdateFramehold(UpdateType type) {
  for (auto& [cell, isNew] : frameholdInfo) {
    if (!isNew) continue;
    AddFramehold(cell, JudgeFrameAddType(type, cell));
    if (type == UpdateType::Enter || type == UpdateType::FeatureEnd) isNew = false;
  }
}

AddType FrameholdManager1054::JudgeFrameAddType(UpdateType type, SymbolPosition cell) const {
  if (type == UpdateType::Enter) return AddType::Enter;
  bool isGold =
      type == UpdateType::Super && SymbolIn(*baseReelGroup, cell)->id == SYMBOL_GOLD_CLOVER;
  return isGold ? AddType::Gold : AddType::Normal;
}

void FrameholdManager1054::AddFramehold(SymbolPosition cell, AddType addType) {
  Ref<Framehold1054> frame = frameholdList.emplace_back(frameholdObjectPool.Get());
  frame->SetupPosition(cell.reelIndex, cell.mainIndex);
  if (addType == AddType::Normal || addType == AddType::Gold) Play(sfxAddFramehold);
  frame->AddEffect(addType);
}

void FrameholdManager1054::RemoveAllFramehold(bool isEffect) {
  for (const Ref<Framehold1054>& frame : frameholdList)
    isEffect ? frame->RemoveEffect() : frame->ReturnPool();
  ClearFrameholdList();
  // With the marks gone as well, the same cells count as new the next time.
  ClearFrameholdInfo();
}

void FrameholdManager1054::Describe(Description& out) {
  out.HideChildren();
  if (frameholdList.empty()) return;
  auto rows = static_cast<size_t>(baseReelGroup->Row());
  Description::Rows grid(rows, {static_cast<size_t>(baseReelGroup->Column()), "."});
  for (const Ref<Framehold1054>& frame : frameholdList)
    grid[rows - 1 - static_cast<size_t>(frame->mainIndex)][frame->reelIndex] = "[]";
  out.Line(Format("Frames: {0}", frameholdList.size()));
  out.Grid(grid);
}

}  // namespace slots::s1054
