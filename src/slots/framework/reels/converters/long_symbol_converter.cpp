/*
 * Prepares strips and landings so that a symbol several cells high is not cut while it scrolls. At
 * spin start the strips are padded with fillers; at spin stop they are padded again and the stops
 * moved to match. When a reel slows down, the rest of an incoming symbol is counted, written below
 * the stop frame and allowed to pass; the strip is reset once that phase ends. Visuals are lent at
 * spin end, when the cells have settled, and taken back at the next start.
 */
#include "slots/framework/reels/converters/long_symbol_converter.h"

#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"

namespace slots {

FIELDS(LongSymbolConverter, reelGroup, initializeWhenEnter, longSymbolID, emptySymbolID,
       symbolHeight, reelIndexes, substituteVisualInfos, useVariableSymbols, useVisualDelegate,
       freezeOnDisable, OnStateEnd)

namespace {
// The strip's position that scrolls in next above the top cell.
int NextPosition(const BaseReel& reel) {
  // With CurrentIndex 5, 3 main rows and a half length of 1 the position is 9, and the top cell
  // shows position 8.
  return reel.reelStrip.CurrentIndex + reel.mainSymbolsLength + reel.SubSymbolsHalfLength();
}
}  // namespace

void LongSymbolConverter::OnCreated() {
  if (!reelGroup) DestroyNow();
}
// This is the component's own helper, which MoveStops searches with. The machine's helper gets the
// same pair separately on ENTER.
void LongSymbolConverter::OnEnabled() {
  reelStripHelper_.AddConvertReplaceID(longSymbolID, emptySymbolID);
}
void LongSymbolConverter::OnDisabled() { reelStripHelper_.ClearConvertReplacetID(); }

void LongSymbolConverter::OnStarted() {
  slotMachine_ = object->GetComponentInParent<SlotMachine>(true);
  slotMachine_->OnStateChange.Add(this, &LongSymbolConverter::OnSlotStateChange);
  slotMachine_->OnReelStripChanged.Add(this, &LongSymbolConverter::OnReelStripChangedListener);
  reelGroup->OnStateStart.Add(this, &LongSymbolConverter::OnReelStateStart);
  reelGroup->OnStateEnd.Add(this, &LongSymbolConverter::OnReelStateEnd);
}

// --- what happens

void LongSymbolConverter::OnSlotStateChange(const std::string& state) {
  using S = SlotMachineState;
  // A component on an inactive object still reacts, unless freezeOnDisable is set.
  if (IsFrozen()) return;
  if (state == S::ENTER) {
    // The machine looks for stops first. What it does not find, it would write to the strips.
    slotMachine_->reelStripHelper->AddConvertReplaceID(longSymbolID, emptySymbolID);
    if (!initializeWhenEnter) return;
    // The fillers have to be written first, because visuals are lent only to cells that hold the
    // filler id.
    for (int column : reelIndexes) Long().WriteFillers(*reelGroup->GetReel(column));
    LendVisuals();
  } else if (state == S::SPIN_START) {
    LongSymbol::TakeBackVisuals(visualSubstituteList_);
    ConvertLongSymbolOnReelstrip(false);
  } else if (state == S::SPIN_STOP) {
    // MoveStops looks for columns with fillers, so the strips must have them by now, even if they
    // were reset or exchanged during the spin.
    ConvertLongSymbolOnReelstrip(true);
    Long().MoveStops(*slotMachine_, *reelGroup, reelIndexes, reelStripHelper_);
  } else if (state == S::SPIN_END) {
    LendVisuals();
  }
}

void LongSymbolConverter::LendVisuals() {
  visualSubstituteList_.clear();
  for (int column : reelIndexes)
    Long().LendVisuals(*reelGroup->GetReel(column), substituteVisualInfos, useVisualDelegate, {},
                       visualSubstituteList_);
}

void LongSymbolConverter::OnReelStripChangedListener() {
  if (!IsFrozen()) ConvertLongSymbolOnReelstrip(false);
}

void LongSymbolConverter::OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (IsFrozen() || state != ReelState::Slowdown || !IsConfigured(reelIndex)) return;
  int need = GetStripPassCount(*reel);
  // Kept so that OnReelStateEnd knows whether fillers were written to the strip.
  needEmptyCount_[reelIndex] = need;
  reel->SetPassStripCount(need);
  // Raised only after the pass count is set, since listeners such as BlankConverter add to it.
  OnStateEnd(reel);
}

void LongSymbolConverter::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (IsFrozen() || state != ReelState::Slowdown || !IsConfigured(reelIndex)) return;
  // With a count of 0 or less GetStripPassCount wrote nothing, so there is nothing to reset.
  if (needEmptyCount_[reelIndex] <= 0) return;
  reel->reelStrip.Reset();
  if (useVariableSymbols) slotMachine_->UpdateVariableSymbols(reelGroup);
}

// --- strips

// Each symbol is followed by as many fillers as it has cells above its lowest.
void LongSymbolConverter::ConvertLongSymbolOnReelstrip(bool moveReel) {
  for (int column : reelIndexes) {
    Ref<BaseReel> reel = reelGroup->GetReel(column);
    ReelStrip& strip = reel->reelStrip;
    // The length is read anew on each pass, because InsertID makes the strip longer.
    for (int position = 0; position < strip.Length(); ++position) {
      if (strip.GetID(position) != longSymbolID) continue;
      // For height 3, A L B becomes A, L, filler, filler, B, and L L L becomes L, filler, filler.
      // Fillers already in place are kept, so converting again does not add more.
      for (int above = position + 1; above < position + symbolHeight; ++above) {
        if (strip.GetID(above) == longSymbolID)
          strip.SetID(above, emptySymbolID);
        else if (strip.GetID(above) != emptySymbolID)
          strip.InsertID(above, emptySymbolID);
      }
    }
    // Moves past a whole symbol that is about to come in: at height 3 the index goes from 4 to 7,
    // and the cell after its fillers comes next.
    if (moveReel && GetNextShowingSymbolID(*reel) == longSymbolID)
      strip.Jump(strip.CurrentIndex + symbolHeight);
  }
}

// How many cells more have to pass for the symbol that is coming in at the top. They become its
// fillers.
int LongSymbolConverter::GetStripPassCount(BaseReel& reel) const {
  ReelStrip& strip = reel.reelStrip;
  // Counts the fillers that are next to come in, which belong to a symbol already partly on the
  // reel. The length limit ends the loop on a strip of nothing but fillers.
  int next = NextPosition(reel), need = 0;
  while (need < strip.Length() && strip.GetID(next + need) == emptySymbolID) ++need;
  int stop = reel.StopIndexOnReelStrip + reel.NudgeCount - reel.SubSymbolsHalfLength();
  // Fillers at the bottom of the stop frame can complete the symbol as well, so they are taken
  // off: with 2 needed and 1 there, 1 more cell has to pass.
  if (strip.GetID(stop) == emptySymbolID)
    for (int i = 0; i < symbolHeight - 1 && strip.GetID(stop + i) != longSymbolID; ++i)
      need -= strip.GetID(stop + i) == emptySymbolID;
  // The cells just below the stop frame are the ones that pass, so they become the fillers. This
  // overwrites ids on the strip until OnReelStateEnd resets it.
  for (int i = 1; i <= need; ++i) strip.SetID(stop - i, emptySymbolID);
  return need;
}

void LongSymbolConverter::SetChangedReelStripInfo(Ref<BaseReel> reel, int reelStripIndex,
                                                  std::string symbolID, bool isInsert) {
  restoreInfo_.push_back({reel, reelStripIndex, std::move(symbolID), isInsert});
}
// The list is emptied first, so each recorded change is written back once. For an inserted entry
// the stored symbolID is not used.
void LongSymbolConverter::RestoreConvertReelStrip() {
  for (const ChangedReelStripInfo& info : std::exchange(restoreInfo_, {}))
    info.reel->reelStrip.SetID(info.reelStripIndex, info.isInsert ? longSymbolID : info.symbolID);
}

const std::string& LongSymbolConverter::GetCurrentShowingSymbolID(const BaseReel& reel) const {
  return reel.reelStrip.GetID(NextPosition(reel) - 1);
}
const std::string& LongSymbolConverter::GetNextShowingSymbolID(const BaseReel& reel) const {
  return reel.reelStrip.GetID(NextPosition(reel));
}

}  // namespace slots
