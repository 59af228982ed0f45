/*
 * Handles the grids of a slot machine, one by one and as a group. Each grid works through its reel
 * group in use, its own or an override, and through helpers that Setup makes; Setup therefore has
 * to come before overrides, symbol changes and strip jumps. Symbols are changed in two steps: the
 * strips jump to a matching stop, then the helper rebuilds the symbols from there. The group's
 * loops skip sleeping grids and number the others without gaps, and that number picks each grid's
 * part of the server data.
 */
#include "slots/framework/machine/machine_item.h"

#include "slots/framework/machine/slot_machine_info.h"
#include "slots/framework/machine/slot_machine_utils.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/effects/dim_panel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

FIELDS(MachineItem, index, baseReelGroup, reelGroupAutoSetup, dimPanel, dimPanelAutoSetup)

void MachineItem::Setup(Held<SlotMachineInfo> info) {
  if (!baseReelGroup && reelGroupAutoSetup)
    baseReelGroup = object->GetComponentInChildren<ReelGroup>();
  if (!dimPanel && dimPanelAutoSetup) dimPanel = object->GetComponentInChildren<DimPanel>();
  // A panel with a count of zero is treated as none, so showing and hiding do nothing.
  if (dimPanel && dimPanel->GetCount() == 0) dimPanel = {};
  ReelStripHelper = slots::ReelStripHelper();
  ReelGroupHelper = slots::ReelGroupHelper(reelGroup());
  SetupPaylines(*info);
}

void MachineItem::SetupPaylines(const SlotMachineInfo& info) {
  auto displays = object->GetComponentsInChildren<Paylines>();
  for (Ref<IPaylinesDataSetter> setter :
       object->GetComponentsInChildren<IPaylinesDataSetter>(true)) {
    // The two searches differ in their argument. If the first finds no Paylines, one that turns up
    // only here gets no data, while setters of other kinds still do.
    bool isUnused = displays.empty() && dynamic_cast<Paylines*>(setter.Get());
    if (!isUnused) setter->SetPaylinesData(info.IsAllWays(), info.GetPaylines());
  }
  // Moved only now, since the loop above still asks whether the list is empty.
  PaylinesHelper = slots::PaylinesHelper(std::move(displays));
}

int MachineItem::CompareTo(const Component& other) const {
  if (!dynamic_cast<const MachineItem*>(&other))
    throw std::invalid_argument("The comparison target must be MachineItem");
  // Compares character by character, not by numeric value: "Item10" comes before "Item2".
  return object->name.compare(other.object->name);
}

void MachineItem::SetOverrideReelGroup(Ref<ReelGroup> group, bool setActive) {
  if (group == reelGroup()) return;
  overrideReelGroup_ = group;
  if (setActive) {
    baseReelGroup->object->SetActive(false);
    group->object->SetActive(true);
  }
  // The helper has its own group setting, so it must be told of each switch; otherwise it would go
  // on working with the former group.
  ReelGroupHelper->SetReelGroup(group);
}

void MachineItem::ClearOverrideReelGroup(bool setActive) {
  if (!overrideReelGroup_) return;
  if (setActive) {
    baseReelGroup->object->SetActive(true);
    overrideReelGroup_->object->SetActive(false);
  }
  // Dropped only after its object has been switched off through it.
  overrideReelGroup_ = {};
  ReelGroupHelper->SetReelGroup(baseReelGroup);
}

void MachineItem::ShowDimPanel() {
  if (dimPanel) dimPanel->Show();
}
void MachineItem::HideDimPanel() {
  if (dimPanel) dimPanel->Hide();
}

// --- visible symbols

void MachineItem::SaveSymbols(bool includeStickySymbol, bool includeValues) {
  savedSymbols_.clear();
  savedSymbolValues_.clear();
  Ref<ReelGroup> reels = reelGroup();
  // Goes from the highest row down and across the reels within each. With 3 rows and 5 reels,
  // entries 0 to 4 are row 2, and entry 7 is row 1 on reel 2.
  for (int row = reels->Row() - 1; row >= 0; --row)
    for (BaseReel& reel : reels->Reels()) {
      Ref<Symbol> symbol = reel.GetMainSymbol(row, includeStickySymbol);
      savedSymbols_.push_back(symbol->id);
      if (includeValues) savedSymbolValues_.push_back(symbol->Value());
    }
}

void MachineItem::LoadSymbols() {
  if (!HasSavedSymbols()) return;
  Ref<ReelGroup> reels = reelGroup();
  std::vector<std::vector<std::string>> columns(static_cast<size_t>(reels->Column()));
  // Undoes that order: with 5 columns, entry 7 goes to column 7 % 5 = 2, as its second symbol.
  for (size_t i = 0; i < savedSymbols_.size(); ++i)
    columns[i % columns.size()].push_back(savedSymbols_[i]);
  JumpReelStrips(columns);
  ReelGroupHelper->ChangeSymbolsWithCurrentReelStripIndex();

  // Values are set after the change, on the symbols then in place. They are taken out of the
  // store, so a second load restores the ids alone.
  std::vector<std::string> values = std::exchange(savedSymbolValues_, {});
  for (size_t i = 0; i < values.size(); ++i) {
    SymbolPosition at = SlotMachineUtils::ConvertIndexToSymbolPosition(
        static_cast<int>(i), reels->Column(), reels->Row());
    reels->GetReel(at.reelIndex)->GetMainSymbol(at.mainIndex)->SetValue(values[i]);
  }
}

void MachineItem::ChangeSymbols(const std::vector<int>& syms) {
  JumpReelStrips(syms);
  ReelGroupHelper->ChangeSymbolsWithCurrentReelStripIndex();
}

void MachineItem::JumpReelStrips(const std::vector<int>& syms) {
  Ref<ReelGroup> reels = reelGroup();
  JumpReelStrips(SlotMachineUtils::ConvertSymsToList(syms, reels->Column(), reels->Row()));
}

void MachineItem::JumpReelStrips(const std::vector<std::vector<std::string>>& columns) {
  for (size_t i = 0; i < columns.size(); ++i) {
    // An empty column leaves its strip where it is.
    if (columns[i].empty()) continue;
    ReelStrip& strip = reelGroup()->GetReel(static_cast<int>(i))->reelStrip;
    strip.Jump(ReelStripHelper->FindStopIndexOnReelStrip(strip, columns[i]));
  }
}

// --- all grids of a machine

int MachineItemGroup::EnabledCount() const {
  int count = 0;
  ForEach([&](MachineItem&) { ++count; });
  return count;
}

Ref<MachineItem> MachineItemGroup::GetItem(int index) const {
  // A negative index turns into a huge unsigned one and fails the range check too.
  auto at = static_cast<size_t>(index);
  return at < items_.size() ? items_[at] : Ref<MachineItem>();
}

// Counts only grids that are awake: of three with the second asleep, index 1 gives the third.
Ref<MachineItem> MachineItemGroup::GetEnableItem(int index) const {
  Ref<MachineItem> found;
  ForEachWithIndex([&](MachineItem& item, int at) {
    if (at == index) found = &item;
  });
  return found;
}

void MachineItemGroup::Add(Ref<MachineItem> item) {
  if (!Contains(item)) items_.push_back(item);
}

void MachineItemGroup::Remove(Ref<MachineItem> item) {
  if (!Contains(item)) return;
  // Done while the item is still listed, so that its group does not stay linked to a preceding one
  // after leaving.
  item->reelGroup()->PrecedingReelGroup = {};
  std::erase(items_, item);
}

bool MachineItemGroup::IsBusy() const {
  bool isBusy = false;
  ForEachGroup([&](ReelGroup& reels) { isBusy |= reels.IsBusy(); });
  return isBusy;
}

bool MachineItemGroup::IsSpinning() const {
  bool isSpinning = false;
  ForEachGroup([&](ReelGroup& reels) { isSpinning |= reels.IsSpinning(); });
  return isSpinning;
}

// The |= also keeps a mark that has already been set.
void MachineItemGroup::IgnoreInterval() {
  // The mark lasts until the reels have stopped: on those that stand it would be for the next spin.
  ForEachGroup([](ReelGroup& reels) { reels.ignoreInterval |= reels.IsBusy(); });
}

void MachineItemGroup::AllReelStripsJumpToStartIndex() {
  ForEachGroup([](ReelGroup& reels) {
    for (BaseReel& reel : reels.Reels()) {
      ReelStrip& strip = reel.reelStrip;
      strip.Jump(RandomInt(0, strip.Length()));
    }
  });
}

void MachineItemGroup::AllReelStripsJumpToStartIndexFromServer(const SlotMachineInfo& info) {
  ForEachWithIndex([&](MachineItem& item, int i) { item.JumpReelStrips(info.GetSymsAt(i)); });
}

void MachineItemGroup::StartSpin(const std::vector<std::vector<int>>& reelIndexList) {
  ForEachWithIndex([&](MachineItem& item, int i) {
    // An inactive group is passed over but still uses up its number, so the lists after it stay
    // matched. For an active group a missing entry throws.
    if (item.reelGroup()->IsActive()) item.reelGroup()->StartSpin(reelIndexList.at(i));
  });
}

void MachineItemGroup::StopSpin(const std::vector<ReelStopInfo>& stopInfos) {
  ForEachWithIndex([&](MachineItem& item, int i) { item.reelGroup()->StopSpin(stopInfos, i); });
}

// Takes the list by value: the routine outlives the call, and a reference could dangle after the
// first pause.
Routine MachineItemGroup::StopSpinInSequence(std::vector<ReelStopInfo> stopInfos) const {
  for (int i = 0; i < EnabledCount(); ++i) {
    Ref<ReelGroup> reels = GetEnableItem(i)->reelGroup();
    reels->StopSpin(stopInfos, i);
    // Looks from the last column back for a reel that is still moving and waits for that one
    // alone. If column 4 of five is Idle, it waits for column 3; if all are at rest, the next grid
    // follows at once.
    for (int column = reels->Column() - 1; column >= 0; --column) {
      Ref<BaseReel> last = reels->GetReel(column);
      if (last->CurrentState == ReelState::Idle || last->CurrentState == ReelState::Stop) continue;
      // Setting ignoreInterval ends the wait early, so IgnoreInterval also hurries the grids
      // along.
      co_await Until([&] { return !last->IsSpinning() || reels->ignoreInterval; });
      break;
    }
  }
}

}  // namespace slots
