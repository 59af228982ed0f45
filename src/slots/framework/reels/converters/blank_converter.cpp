/*
 * Keeps blank and ordinary cells alternating on a reel group, at the two moments when the order
 * could break. When a reel slows down, the number of cells that pass before the stop frame is
 * corrected by one where needed. When a reel jumps to another strip, a position is chosen that
 * first completes a cut tall symbol and then fits the blank order. A LongSymbolConverter on the
 * same object has to prepare the landing first, because the correction is added to its count.
 */
#include "slots/framework/reels/converters/blank_converter.h"

#include "engine/text/text.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/converters/long_symbol_converter.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

FIELDS(BlankConverter::GroupingSymbol, count, groupingSymbolIDs)
FIELDS(BlankConverter, SEPARATOR, blankSymbolID, groupingSymbolIDs, groups)

void BlankConverter::OnCreated() {
  // Without a reel group the component removes itself. The lists are split once here, so later
  // changes to SEPARATOR or groupingSymbolIDs have no effect.
  reelGroup_ = GetComponent<ReelGroup>();
  if (!reelGroup_) return DestroyNow();
  for (const std::string& ids : groupingSymbolIDs)
    groupingIDsList_.push_back(text::Split(ids, SEPARATOR));
}

void BlankConverter::OnStarted() {
  auto machine = object->GetComponentInParent<SlotMachine>(true);
  machine->OnJumpReelStripChange.Add(this, &BlankConverter::OnJumpReelStripChange);
  // LongSymbolConverter sets the pass count outright and then raises OnStateEnd. Listening to the
  // reel group directly could run before that, and the correction would be overwritten.
  if (auto longSymbols = GetComponent<LongSymbolConverter>()) {
    longSymbols->OnStateEnd.Add(this, &BlankConverter::OnConverting);
    return;
  }
  reelGroup_->OnStateStart.Add(this, [this](int, ReelState state, Ref<BaseReel> reel) {
    if (state == ReelState::Slowdown) OnConverting(reel);
  });
}

// --- landing

void BlankConverter::OnConverting(Ref<BaseReel> reel) {
  ReelStrip& strip = reel->reelStrip;
  // If both ends held ordinary symbols, they would touch where the strip starts over: A, blank, B
  // gets a blank after B.
  if (strip.GetID(0) != blankSymbolID && strip.GetID(-1) != blankSymbolID)
    strip.AddID(blankSymbolID);
  reel->PassStripCount += GetPassChange(*reel);
}

// How many cells more have to pass for blanks to go on in turn.
int BlankConverter::GetPassChange(const BaseReel& reel) const {
  const ReelStrip& strip = reel.reelStrip;
  int stop = reel.StopIndexOnReelStrip + reel.NudgeCount - reel.SubSymbolsHalfLength();
  const std::string& newID = strip.GetID(stop - reel.PassStripCount);
  const std::string& currentID = strip.GetID(reel.GetNewSymbolIndex(strip.CurrentIndex));
  // Ids of one list may touch, so nothing changes for them. The first list that holds the current
  // id decides; later lists are not looked at.
  for (const std::vector<std::string>& related : groupingIDsList_)
    if (std::ranges::count(related, currentID) > 0) {
      if (std::ranges::count(related, newID) > 0) return 0;
      break;
    }
  bool isCurrentBlank = currentID == blankSymbolID;
  // Two blanks in a row drop one passing cell, two ordinary symbols add one. If the stop is 3 and
  // the count 1, index 2 comes first; when that and the current cell are blank, -1 makes index 3
  // the first.
  if (newID == blankSymbolID) return isCurrentBlank ? -1 : 0;
  return isCurrentBlank ? 0 : 1;
}

// --- another strip

void BlankConverter::OnJumpReelStripChange(Ref<BaseReel> reel) {
  if (reelGroup_->GetReelIndex(reel) < 0) return;
  ReelStrip& strip = reel->reelStrip;
  const std::string& top = reel->symbols.back()->id;
  int newIndex = reel->GetNewSymbolIndex(strip.CurrentIndex) + 1;
  LogDebug("OnReelStripChangedListener : last {0} / new  {1} / reel {2}", top, newIndex,
           reel->object->name);
  std::optional<int> moved =
      FindSeam(*reel, newIndex,
               {.kindOf = [this](const std::string& id) { return GroupOf(id); },
                .heightOf = [this](int group) { return groups[group].count; }},
               "grouping");
  // A seam position is kept under an ordinary top cell, even if no blank follows, since it
  // completes a symbol. Under a blank the search goes on to the next cell that is not blank.
  newIndex = FindUpwardsInTurn(strip, moved.value_or(newIndex), blankSymbolID, top == blankSymbolID,
                               moved.has_value());
  // Turns the position that comes in above the reel back into a strip index: position 10, a half
  // length of 1 and 3 main rows give 6.
  strip.Jump(newIndex - reel->SubSymbolsHalfLength() - reel->mainSymbolsLength);
  LogDebug("After Jump : last {0} / new  {1} / reel {2}", top, newIndex, reel->object->name);
}

// The result indexes groups, and the first group that holds the id wins.
int BlankConverter::GroupOf(const std::string& id) const {
  for (size_t i = 0; i < groups.size(); ++i)
    if (std::ranges::count(groups[i].groupingSymbolIDs, id) > 0) return static_cast<int>(i);
  return -1;
}

}  // namespace slots
