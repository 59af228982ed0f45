/*
 * Makes a block of neighbouring reels spin as one and show symbols that span them. StartBigSymbol
 * joins the reels, fills their strips with the same ids and installs converters that replace the
 * ids; StopBigSymbol undoes this, at once or after the last big symbol has scrolled out. In
 * between, events drive the rest: at slowdown the number of passing cells is set so that blocks
 * stay whole, at group stop the stop positions are aligned, and visuals are lent at spin end and
 * taken back at spin start. The area fields decide whether the handlers act.
 */
#include "slots/framework/reels/converters/big_symbol_reel_maker.h"

#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/machine/slot_machine_utils.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

// The handlers stay registered for the object's whole life. While no area is set, OnReelStateStart
// and OnReelGroupStop return at once through IsActivated.
BigSymbolReelMaker::BigSymbolReelMaker(Ref<SlotMachine> slotMachine, Ref<ReelGroup> reelGroup)
    : slotMachine_(slotMachine), reelGroup_(reelGroup) {
  slotMachine->OnStateChange.Add(this, &BigSymbolReelMaker::OnStateChange);
  slotMachine->OnReelGroupStopSpin.Add(this, &BigSymbolReelMaker::OnReelGroupStop);
  reelGroup->OnStateStart.Add(this, &BigSymbolReelMaker::OnReelStateStart);
}

// The events would otherwise call a destroyed object. Either reference may be empty by now, so
// each is tested, and the lent visuals go back before the early return.
BigSymbolReelMaker::~BigSymbolReelMaker() {
  if (slotMachine_) {
    slotMachine_->OnStateChange.Remove(this, &BigSymbolReelMaker::OnStateChange);
    slotMachine_->OnReelGroupStopSpin.Remove(this, &BigSymbolReelMaker::OnReelGroupStop);
  }
  TakeBackVisuals();
  if (!reelGroup_) return;
  reelGroup_->OnStateStart.Remove(this, &BigSymbolReelMaker::OnReelStateStart);
  if (IsActivated() || !smoothCountMap_.empty())  // reels that would ask it for their symbols
    for (const ReelGroup::ReelInfo& info : reelGroup_->reelInfoList)
      if (info.reel) info.reel->ClearIDConverter();
}

// --- settings

BigSymbolReelMaker& BigSymbolReelMaker::SetNullSymbol(std::string_view symbolID) {
  nullSymbolID_ = symbolID;
  return *this;
}
// One size serves as width and height: start 1 and size 3 give reels 1 to 3 and blocks of three
// rows. This only stores the numbers; the joining is done by StartBigSymbol.
BigSymbolReelMaker& BigSymbolReelMaker::SetArea(int start, int size) {
  startIndex_ = start;
  lastIndex_ = start + size - 1;
  symbolSize_ = size;
  return *this;
}
BigSymbolReelMaker& BigSymbolReelMaker::SetReelStrip(std::vector<std::string> symbolIDs) {
  bigReelStrip_.Setup(std::move(symbolIDs));
  return *this;
}
// Replaces the whole map instead of adding to it, and skips entries with an empty normal id.
BigSymbolReelMaker& BigSymbolReelMaker::SetBigSymbolIDMap(
    std::map<std::string, std::string> normalToBig) {
  bigSymbolIDMap_.clear();
  for (const auto& [normalID, bigID] : normalToBig)
    if (!normalID.empty()) SetBigSymbolID(normalID, bigID);
  return *this;
}
void BigSymbolReelMaker::SetBigSymbolID(std::string_view normalID, std::string_view bigID) {
  bigSymbolIDMap_.insert_or_assign(std::string(normalID), std::string(bigID));
}
// An id without an entry comes back unchanged, so it keeps its own look on the joined reels.
std::string BigSymbolReelMaker::GetBigSymbolID(std::string_view normalID) const {
  auto found = bigSymbolIDMap_.find(normalID);
  return found == bigSymbolIDMap_.end() ? std::string(normalID) : found->second;
}
// Searches the values, because the map is keyed by the normal id. The null symbol is ruled out
// first, so that an entry mapping to it cannot make covered cells count as big.
bool BigSymbolReelMaker::IsBigSymbol(std::string_view symbolID) const {
  return symbolID != nullSymbolID_ &&
         std::ranges::any_of(bigSymbolIDMap_, [&](auto& pair) { return pair.second == symbolID; });
}

// --- on and off

std::vector<Ref<BaseReel>> BigSymbolReelMaker::AreaReels() const {
  std::vector<Ref<BaseReel>> reels;
  for (int column = startIndex_; column <= lastIndex_; ++column)
    reels.push_back(reelGroup_->GetReel(column));
  return reels;
}

void BigSymbolReelMaker::StartBigSymbol(int start, int size) {
  SetArea(start, size);
  addedConsecutiveCount_ = 0;
  syncReelIndices_.clear();
  for (int column = startIndex_; column <= lastIndex_; ++column) syncReelIndices_.push_back(column);
  reelGroup_->RemoveReelSetAll();
  reelGroup_->AddReelSet(syncReelIndices_);

  if (IsActivated()) {
    // Also drops the converters and counts that a smooth stop may have left on these reels, so
    // that none goes on counting down the old symbol.
    ClearIDConverters();
    // Only the first reel's converter advances addedConsecutiveCount_. If the others did so too,
    // the count would move several times per row and no longer match the height of a block.
    for (int column : syncReelIndices_) {
      bool isFirst = column == startIndex_;
      reelGroup_->GetReel(column)->SetIDConverter(
          [this, isFirst](BaseReel&, const std::string& id) {
            return isFirst ? ConvertToBigSymbol(id) : ConvertToNullSymbol(id);
          });
    }
  }

  const SlotMachineInfo& info = *slotMachine_->Info;
  for (const Ref<BaseReel>& reel : AreaReels()) {
    ReelStrip& strip = reel->reelStrip;
    strip.RemoveAllIds();
    for (int i = 0; i < bigReelStrip_.Length(); ++i) strip.AddID(bigReelStrip_.GetID(i));
    for (int i = 0; i < info.GetVariableSymbolsCount(); ++i) {
      VariableSymbol symbol = info.GetVariableSymol(i);
      strip.SetAllTags(symbol.origin, symbol.origin);
      strip.SetID(symbol.origin, symbol.current);
    }
    // Blocks are counted from the strip's start. With 12 ids and size 3 the index becomes 11, so
    // the next cell is at a multiple of 3, which agrees with the count set to 0 above.
    strip.Jump(strip.Length() - 1);
  }
}

void BigSymbolReelMaker::StopBigSymbol(bool smooth) {
  // An empty list means that no reels are joined, so a repeated stop leaves strips and reel sets
  // alone.
  if (!syncReelIndices_.empty()) {
    for (int column : syncReelIndices_) reelGroup_->GetReel(column)->reelStrip.Reset();
    reelGroup_->RemoveReelSet(syncReelIndices_);
    syncReelIndices_.clear();
    slotMachine_->UpdateVariableSymbols(reelGroup_);
  }
  // Has to run while the area is still set, because AreaReels reads it, and before the smooth
  // converters are installed, because it would remove them.
  ClearIDConverters();
  if (smooth && IsActivated()) {
    Ref<BaseReel> first = reelGroup_->GetReel(startIndex_);
    // Goes down from the top cell to the highest big symbol; head ends at -1 if there is none.
    int cells = static_cast<int>(first->symbols.size()), head = cells - 1;
    while (head >= 0 && !IsBigSymbol(first->GetSymbol(head)->id)) --head;
    // With 5 cells, size 3 and the head in cell 3, the symbol needs cells 3 to 5, so 3 + 3 - 5 = 1
    // row is still to come. At 0 or less it is already whole and needs no converter.
    int remaining = head + symbolSize_ - cells;  // rows of it above the top cell
    if (head >= 0 && remaining >= 1)
      for (const Ref<BaseReel>& reel : AreaReels()) {
        smoothCountMap_[reel.Get()] = remaining;
        reel->SetIDConverter(
            [this](BaseReel& of, const std::string& id) { return SmoothBigToNormal(of, id); });
      }
  }
  // Comes last, since the steps above need the area. From -1 to -2 is an empty range, so AreaReels
  // returns nothing and IsActivated is false.
  symbolSize_ = 0;
  startIndex_ = -1;
  lastIndex_ = -2;
}

// --- what the reels show

void BigSymbolReelMaker::ClearIDConverters() {
  for (const Ref<BaseReel>& reel : AreaReels()) {
    if (!reel) continue;
    reel->ClearIDConverter();
    smoothCountMap_.erase(reel.Get());
  }
}

// The count runs 0, 1, 2, 0 for size 3, and only the cell met at 0 gets the big id. The modulo
// needs a size above 0, which holds because the converter is installed only when IsActivated is
// true.
std::string BigSymbolReelMaker::ConvertToBigSymbol(const std::string& symbolID) {
  bool isHead = addedConsecutiveCount_ == 0;
  addedConsecutiveCount_ = (addedConsecutiveCount_ + 1) % symbolSize_;
  return isHead ? GetBigSymbolID(symbolID) : ConvertToNullSymbol(symbolID);
}
// Without a null symbol the covered cells keep their own ids.
std::string BigSymbolReelMaker::ConvertToNullSymbol(const std::string& symbolID) const {
  return nullSymbolID_.empty() ? symbolID : nullSymbolID_;
}
// Each reel counts for itself. With 2 rows remaining, two calls give the null symbol; the third
// gives the real id, removes the entry and takes the converter off the reel.
std::string BigSymbolReelMaker::SmoothBigToNormal(BaseReel& reel, const std::string& symbolID) {
  auto left = smoothCountMap_.find(&reel);
  if (left != smoothCountMap_.end() && left->second-- > 0) return ConvertToNullSymbol(symbolID);
  // Copied first, because ClearIDConverter drops the converter that is running; after it only the
  // local copy is used.
  std::string shown = symbolID;
  if (left != smoothCountMap_.end()) smoothCountMap_.erase(left);
  reel.ClearIDConverter();  // this very call
  return shown;
}

const std::string& BigSymbolReelMaker::GetNextShowingSymbolID(const BaseReel& reel) const {
  return reel.reelStrip.GetID(reel.GetNewSymbolIndex(reel.reelStrip.CurrentIndex) + 1);
}

// --- a spin

// The symbol that is coming in ends, and the next begins where the stop frame's blocks do.
void BigSymbolReelMaker::OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (!IsActivated() || state != ReelState::Slowdown ||
      std::ranges::count(syncReelIndices_, reelIndex) == 0)
    return;
  // For size 3 and CurrentIndex 4, rest is 2, so 1 more cell completes the incoming block. A stop
  // index of 11 with a half length of 1 lies 10 % 3 = 1 cell into its block, so 1 + 1 = 2 cells
  // pass.
  int rest = (reel->reelStrip.CurrentIndex + 1) % symbolSize_;
  int previous = rest == 0 ? 0 : symbolSize_ - rest;
  int next = (reel->StopIndexOnReelStrip - reel->SubSymbolsHalfLength()) % symbolSize_;
  reel->SetPassStripCount(previous + next);
}

// Every joined reel searches with the first reel's column, not its own, so that all land on the
// same rows. The stop info is changed as a local value and takes effect through SetStopInfo.
void BigSymbolReelMaker::OnReelGroupStop() {
  if (!IsActivated()) return;
  SlotMachineInfo& info = *slotMachine_->Info;
  auto grid =
      SlotMachineUtils::ConvertSymsToList(info.GetSyms(), reelGroup_->Column(), reelGroup_->Row());
  const std::vector<std::string>& column = grid.at(startIndex_);
  for (int index : syncReelIndices_) {
    ReelStopInfo stop = info.SpinResult.GetStopInfo(index);
    stop.stopIndexOnReelStrip =
        reelStripHelper_.FindStopIndexOnReelStrip(reelGroup_->GetReel(index)->reelStrip, column);
    info.SpinResult.SetStopInfo(stop);
  }
}

// Taking back does not ask IsActivated: the big symbol may have been stopped since the visuals
// were lent at the last spin end.
void BigSymbolReelMaker::OnStateChange(const std::string& state) {
  if (state == SlotMachineState::SPIN_START) TakeBackVisuals();
  if (state == SlotMachineState::SPIN_END && IsActivated()) LendVisuals();
}

// The cells beside a big symbol show what it shows.
void BigSymbolReelMaker::LendVisuals() {
  std::vector<Ref<BaseReel>> reels = AreaReels();
  int cells = static_cast<int>(reels[0]->symbols.size());
  for (int cell = 0; cell < cells;) {
    Ref<Symbol> big = reels[0]->GetSymbol(cell);
    if (!IsBigSymbol(big->id)) {
      ++cell;
      continue;
    }
    // Starts at 1, as the first reel holds the big symbol itself. The row limit cuts a block that
    // reaches past the top: with 5 cells, size 3 and the head in cell 3, only rows 3 and 4 are
    // lent.
    for (size_t i = 1; i < reels.size(); ++i)
      for (int row = cell; row < std::min(cell + symbolSize_, cells); ++row) {
        Ref<Symbol> covered = reels[i]->GetSymbol(row);
        covered->SetVisualDelegate(big);
        visualChangedSymbolList_.push_back(covered);
      }
    cell += symbolSize_;
  }
}

// The list is emptied before the loop, so a further call finds nothing to do.
void BigSymbolReelMaker::TakeBackVisuals() {
  for (const Ref<Symbol>& symbol : std::exchange(visualChangedSymbolList_, {}))
    if (symbol) symbol->ClearVisualDelegate();
}

// --- lists of ids

std::vector<std::string> BigSymbolReelMaker::ConvertToStable(const std::vector<std::string>& source,
                                                             int size) {
  std::vector<std::string> ids = source;
  // At least 1, since a step of 0 would never end the loop.
  auto length = static_cast<size_t>(std::max(size, 1));
  for (size_t begin = 0; begin < ids.size(); begin += length) {
    size_t run = 1;
    while (run < length && begin + run < ids.size() && ids[begin + run] == ids[begin]) ++run;
    // For size 3, A A B becomes A A A B B B. A run longer than the size is split and its remainder
    // filled up, so four A become six. The id is copied because insert must not be given a
    // reference into the same vector.
    ids.insert(ids.begin() + static_cast<ptrdiff_t>(begin), length - run, std::string(ids[begin]));
  }
  return ids;
}

// Counts the run of equal ids at the end of the list: A B B gives 2. An empty list gives 1, like a
// single id.
int BigSymbolReelMaker::GetResultConsecutiveCount(const std::vector<std::string>& syms) {
  int count = 1;
  for (size_t i = syms.size(); i-- > 1 && syms[i - 1] == syms[i];) ++count;
  return count;
}

}  // namespace slots
