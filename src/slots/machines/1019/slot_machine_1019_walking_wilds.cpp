/*
 * Keeps wilds on the grid during free spins and moves them one reel to the left per spin. The
 * spin's mask says where wilds stand afterwards: WalkWild matches each of its cells with a listed
 * wild one reel to the right, and reserves the cells without a match until AddReservedWalkingWild
 * sticks them there after the result. wlkWildInfoList_ holds the wilds on the grid, and its
 * indexes must agree with the reels' sticky symbols, since Detach finds a symbol by them.
 */
#include "slots/machines/1019/slot_machine_1019.h"

#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/common/common.h"

namespace slots::s1019 {

constexpr int kExtraWildMask = 2;  // the cells of the walking wilds after the spin

std::string WalkingWildInfo::ToString() const {
  return Format("wlk {0}_{1}", currentReelIndex, mainIndex);
}

int SlotMachine1019::WalkingWildMask() const { return SpinExtras(*Info).Int(kExtraWildMask); }

std::vector<SymbolPosition> SlotMachine1019::WalkingWildCells() const {
  return SlotMachineUtils::ConvertBinaryPosAsSymbolPos(reelGroup->Column(), reelGroup->Row(),
                                                       WalkingWildMask());
}

// --- the start and the end of free spins

void SlotMachine1019::StartWalkingWild() {
  if (WalkingWildMask() == 0) return;
  reelEffect->Disable(0);
  // While this is set, wilds carry the walking id, which AppearWildSound and StopWalkingWild
  // search for.
  for (BaseReel& reel : reelGroup->Reels())
    reel.SetIDConverter([](BaseReel&, const std::string& id) {
      return id == SYMBOL_ID_WILD ? std::string(SYMBOL_ID_WALKING) : id;
    });
  std::vector<SymbolPosition> cells = WalkingWildCells();
  LogDebug("StartWalk extras: {0} wlk posList: {1}", WalkingWildMask(),
           LudraExtensions::ToEachString(cells));
  for (SymbolPosition cell : cells) AddWalkingWild(cell);
}

void SlotMachine1019::StopWalkingWild() {
  for (BaseReel& reel : reelGroup->Reels()) reel.ClearIDConverter();
  RemoveAllWalkingWild();
  reservedWalkingWildPosList_.clear();
  reelEffect->Enable(0);
  // Covers the symbols outside the window as well, since the converter can have renamed those too.
  for (BaseReel& reel : reelGroup->Reels())
    for (int index = 0; index < reel.AllSymbolsLength(); ++index)
      if (reel.GetSymbol(index)->id == SYMBOL_ID_WALKING) reel.ChangeSymbol(index, SYMBOL_ID_WILD);
}

// --- wilds come and go

void SlotMachine1019::AddWalkingWild(SymbolPosition cell) {
  auto [reelIndex, row] = cell;
  // A cell holds one walking wild at most, so a cell that is already listed is left alone.
  if (GetWalkingWild(reelIndex, row)) return;
  Ref<BaseReel> reel = reelGroup->GetReel(reelIndex);
  WalkingWildInfo info{reel->AddStickyMainSymbol(row, SYMBOL_ID_WALKING), reelIndex, row,
                       reelIndex};
  // Otherwise the landed symbol would still be there beneath the sticky one.
  if (!nullSymbolID.empty()) reel->ChangeMainSymbol(row, nullSymbolID);
  info.symbol->object->SetPosition(GetSymbolPosition(info));
  wlkWildInfoList_.push_back(info);
}

void SlotMachine1019::AddReservedWalkingWild() {
  if (!Info->IsFreespin || reservedWalkingWildPosList_.empty()) return;
  LogDebug("wlk add reserved list: {0}",
           LudraExtensions::ToEachString(reservedWalkingWildPosList_));
  // The list is emptied before the wilds are added, so no cell is added again after the next spin.
  for (SymbolPosition cell : std::exchange(reservedWalkingWildPosList_, {})) AddWalkingWild(cell);
}

void SlotMachine1019::RemoveAllWalkingWild() {
  for (const WalkingWildInfo& info : std::exchange(wlkWildInfoList_, {})) {
    Detach(info);
    // The cell may still hold the null symbol, so it gets an ordinary wild as the sticky one goes.
    reelGroup->GetReel(info.currentReelIndex)->ChangeMainSymbol(info.mainIndex, SYMBOL_ID_WILD);
    ReturnToPool(info);
    LogDebug("wlk remove. {0} {1}", info.currentReelIndex, info.mainIndex);
  }
}

// The wilds on the first reel walk off the grid.
void SlotMachine1019::FadeOutWalkingWild() {
  auto stays = [](const WalkingWildInfo& info) { return info.currentReelIndex > 0; };
  // Moves the leaving wilds to the end of the list and returns that part. It is a view into the
  // list, so the erase has to wait until the loop is done.
  auto leaving = std::ranges::stable_partition(wlkWildInfoList_, stays);
  if (leaving.empty()) return;
  LogDebug("wlk fadeout list: {0}", LudraExtensions::ToEachString(leaving));
  Play(walkingWildMoveSFX);
  for (const WalkingWildInfo& info : leaving) {
    Detach(info);
    // The callback copies info, because its entry in the list is gone long before the tween
    // completes.
    Walk(info, GetSymbolPosition(info) - Vec3(walkingWildDisapparDistance, 0))
        .OnComplete(this, [this, info] { StartRoutine(DisappearWild(info)); });
  }
  wlkWildInfoList_.erase(leaving.begin(), leaving.end());
}

// Takes info by value, as the routine runs on after the callback that started it has ended.
Routine SlotMachine1019::DisappearWild(WalkingWildInfo info) {
  Play(walkingWildOutSFX);
  info.symbol->SetVisual(SymbolVisualType::Etc2);
  co_await Seconds(walkingWildDisappearTime);
  ReturnToPool(info);
  LogDebug("wlk DisappearWild complete. {0}", info.ToString());
}

// --- a step

Routine SlotMachine1019::WalkWild() {
  if (WalkingWildMask() <= 0) co_return RemoveAllWalkingWild();
  std::vector<SymbolPosition> cells = WalkingWildCells();
  LogDebug("wlk move wild extras: {0} posList: {1}", WalkingWildMask(),
           LudraExtensions::ToEachString(cells));

  for (SymbolPosition cell : cells) {
    // A wild that ends on reel 2 stood on reel 3 in the same row. For the last reel the search
    // finds nothing, so a wild there is always a new one.
    WalkingWildInfo* wild = GetWalkingWild(cell.reelIndex + 1, cell.mainIndex);
    if (!wild) {
      reservedWalkingWildPosList_.push_back(cell);
      LogDebug("wlk reserv: {0} {1}", cell.reelIndex, cell.mainIndex);
      continue;
    }
    // Comes before the index changes, because Detach looks on the reel that info names.
    Detach(*wild);
    LogDebug("wlk {0} move. {1}x{2} > {3}x{4}", wild->symbol->object->name, wild->currentReelIndex,
             wild->mainIndex, cell.reelIndex, cell.mainIndex);
    // Changes before the tween has ended, so later cells of this loop already see the new place.
    // Of two neighbours in a row, the left one therefore has to be handled first.
    wild->currentReelIndex = cell.reelIndex;
    Walk(*wild, GetSymbolPosition(*wild)).OnComplete([symbol = wild->symbol] {
      symbol->SetVisual(SymbolVisualType::Sticky);
    });
  }
  Play(walkingWildMoveSFX);
  // The tweens must be over before the wilds are stuck to their new reels below.
  co_await Seconds(walkingWildMoveTime);

  for (const WalkingWildInfo& info : wlkWildInfoList_) {
    Detach(info);  // a wild that is there already would go back to the pool, though it is in use
    Vec3 at = GetSymbolPosition(info);
    reelGroup->GetReel(info.currentReelIndex)
        ->AddStickyMainSymbol(info.mainIndex, info.symbol, at.x, at.y);
    // AddStickyMainSymbol is given x and y alone, so the depth is set here.
    info.symbol->object->SetPosition(at);
  }
}

// The pointer leads into the list and is good until a wild is added or erased.
WalkingWildInfo* SlotMachine1019::GetWalkingWild(int reelIndex, int mainIndex) {
  for (WalkingWildInfo& info : wlkWildInfoList_)
    if (info.currentReelIndex == reelIndex && info.mainIndex == mainIndex) return &info;
  return nullptr;
}

Vec3 SlotMachine1019::GetSymbolPosition(const WalkingWildInfo& info) const {
  Vec3 at = reelGroup->GetSymbolPos(info.currentReelIndex, info.mainIndex);
  // Row 2 on reel 3 gets 0.02 - 0.3 - 1 = -1.28. Rows are 0.01 apart and reels 0.1, so depths
  // don't collide with up to ten rows.
  at.z = static_cast<float>(info.mainIndex) * 0.01f -
         static_cast<float>(info.currentReelIndex) * 0.1f - 1;
  return at;
}

Tween SlotMachine1019::Walk(const WalkingWildInfo& info, Vec3 to) {
  info.symbol->SetVisual(SymbolVisualType::Etc1);
  return Tween::Move(info.symbol->object, to, walkingWildMoveTime).SetEase(walkingWildMoveEase);
}

void SlotMachine1019::Detach(const WalkingWildInfo& info) {
  reelGroup->GetReel(info.currentReelIndex)->RemoveStickyMainSymbol(info.mainIndex, false);
}

void SlotMachine1019::ReturnToPool(const WalkingWildInfo& info) {
  // The symbol goes back to the reel that made it, however far it has walked since.
  reelGroup->GetReel(info.startingReelIndex)->DestorySymbol(info.symbol);
}

// --- a reel lands

void SlotMachine1019::HideSymbolBelowSticky(BaseReel& reel) {
  if (!Info->IsFreespin && !Info->IsFreespinEnd) return;
  for (const auto& [index, sticky] : reel.stickySymbols)
    Tween::Scale(reel.GetSymbol(index)->object, 0, 0.2);
}

void SlotMachine1019::AppearWildSound(BaseReel& reel) {
  // Sticky wilds came with earlier spins, so just the newly landed ones sound.
  for (int row = 0; row < reel.mainSymbolsLength; ++row)
    if (reel.GetMainSymbol(row)->id == SYMBOL_ID_WALKING && !reel.IsStickyMainSymbol(row))
      Play(walkingWildAppearSFX);
}

}  // namespace slots::s1019
