#pragma once
#include "slots/framework/machine/paylines.h"
#include "slots/framework/reels/reel_group_helper.h"
#include "slots/framework/reels/strips/reel_strip_helper.h"

namespace slots {

// One grid of a machine: its reels with all that belongs to them. Spins pass over one that is
// asleep.
class MachineItem : public Component {
  COMPONENT(MachineItem, Component)
 public:
  int index = 0;  // its place among the machine's items
  Ref<ReelGroup> baseReelGroup;
  bool reelGroupAutoSetup = true;  // looks for the group among its children
  Ref<DimPanel> dimPanel;
  bool dimPanelAutoSetup = true;

  // --- run-time state
  Held<slots::ReelGroupHelper> ReelGroupHelper;
  Held<slots::ReelStripHelper> ReelStripHelper;
  Held<slots::PaylinesHelper> PaylinesHelper;
  bool IsSleeping = false;

  Ref<ReelGroup> reelGroup() const {
    return overrideReelGroup_ ? overrideReelGroup_ : baseReelGroup;
  }
  // Shows and spins another reel group in place of its own.
  void SetOverrideReelGroup(Ref<ReelGroup> group, bool setActive = true);
  void ClearOverrideReelGroup(bool setActive = true);

  void Setup(Held<SlotMachineInfo> info);
  void SetupPaylines(const SlotMachineInfo& info);  // again after the set of lines has changed
  int CompareTo(const Component& other) const;  // by object name; throws if it is no MachineItem
  void Sleep() { IsSleeping = true; }
  void WakeUp() { IsSleeping = false; }
  void ShowDimPanel();
  void HideDimPanel();

  // Visible symbols, in the server's order.
  void SaveSymbols(bool includeStickySymbol, bool includeValues);
  bool HasSavedSymbols() const { return !savedSymbols_.empty(); }
  void LoadSymbols();
  void ChangeSymbols(const std::vector<int>& syms);
  // Only moves the strips: for reels that have not made their symbols yet.
  void JumpReelStrips(const std::vector<int>& syms);

 private:
  void JumpReelStrips(const std::vector<std::vector<std::string>>& columns);

  Ref<ReelGroup> overrideReelGroup_;
  std::vector<std::string> savedSymbols_;
  std::vector<std::string> savedSymbolValues_;
};

// The grids of a machine in their order; the first is the main one. Only those awake are visited,
// unless it is forced, and only they count in the server's order.
class MachineItemGroup {
 public:
  int Count() const { return static_cast<int>(items_.size()); }
  int EnabledCount() const;
  int GetEnableItemsCount() const { return EnabledCount(); }
  Ref<MachineItem> MainItem() const { return items_.at(0); }
  Ref<MachineItem> GetItem(int index) const;        // none out of range
  Ref<MachineItem> GetEnableItem(int index) const;  // of those awake
  void Add(Ref<MachineItem> item);
  void Remove(Ref<MachineItem> item);
  bool Contains(Ref<MachineItem> item) const { return std::ranges::count(items_, item) > 0; }

  // machineGroup.ForEachPayline([](PaylinesHelper& paylines) { paylines.Clear(); });
  template <class F>
  void ForEachWithIndex(F&& action, bool force = false) const {
    int index = 0;
    for (const Ref<MachineItem>& item : std::vector(items_))
      if (force || !item->IsSleeping) action(*item, index++);
  }
  template <class F>
  void ForEach(F&& action, bool force = false) const {
    ForEachWithIndex([&](MachineItem& item, int) { action(item); }, force);
  }
  template <class F>
  void ForEachGroup(F&& action, bool force = false) const {
    ForEach([&](MachineItem& item) { action(*item.reelGroup()); }, force);
  }
  template <class F>
  void ForEachPayline(F&& action, bool force = false) const {
    ForEach([&](MachineItem& item) { action(*item.PaylinesHelper); }, force);
  }
  template <class F>
  void ForEachGroupHelper(F&& action, bool force = false) const {
    ForEach([&](MachineItem& item) { action(*item.ReelGroupHelper); }, force);
  }

  bool IsBusy() const;      // some reels have not stopped
  bool IsSpinning() const;  // some run at speed
  void IgnoreInterval();
  void AllReelStripsJumpToStartIndex();
  void AllReelStripsJumpToStartIndexFromServer(const SlotMachineInfo& info);
  void StartSpin(const std::vector<std::vector<int>>& reelIndexList);  // per grid; none: all reels
  void StopSpin(const std::vector<ReelStopInfo>& stopInfos);
  // Grid after grid, each once the last reel before it lands.
  Routine StopSpinInSequence(std::vector<ReelStopInfo> stopInfos) const;

 private:
  std::vector<Ref<MachineItem>> items_;
};

}  // namespace slots
