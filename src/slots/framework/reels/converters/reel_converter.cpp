/*
 * Repairs tall symbols wherever a reel would show only part of one: on the strips, where a strip
 * jumps and where a reel lands. OnCreated subscribes to the machine and the reel group. Machine
 * states then drive the work for long symbols, while strip jumps and reel states lead to the seam
 * search and to the rewriting of cells. KindOf is the common test for a piece of a tall symbol,
 * and RandomId supplies what replaces a cut one. A helper has to be set by SPIN_STOP, which uses
 * it unchecked; ENTER fetches the machine's if there is none.
 */
#include "slots/framework/reels/converters/reel_converter.h"

#include "engine/text/text.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

FIELDS(ReelConverter::Converter, convertType, longSymbolID, emptySymbolID, stackSymbolID,
       groupingSymbolIDs, reelIndexes, count, randomIds)
FIELDS(ReelConverter, initializeWhenEnter, freezeOnDisable, isBlank, blankSymbolID, converter,
       substituteVisualInfos, useVisualDelegate)

namespace {
std::vector<std::string> ReadIds(std::string_view list) {
  std::vector<std::string> ids = text::Split(list, ",");
  for (std::string& id : ids) id = std::string(text::Trim(id));
  return ids;
}
}  // namespace

// --- life

void ReelConverter::OnCreated() {
  reelGroup_ = GetComponent<ReelGroup>();
  // Without a reel group the component removes itself before it has subscribed to anything.
  if (!reelGroup_) return DestroyNow();
  slotMachine_ = object->GetComponentInParent<SlotMachine>(true);
  slotMachine_->OnJumpReelStripChange.Add(this, &ReelConverter::OnJumpReelStripChange);
  slotMachine_->OnStateChange.Add(this, &ReelConverter::OnSlotMachineStateChange);
  reelGroup_->OnStateStart.Add(this, &ReelConverter::OnReelStateStart);
  // With None the handlers stay subscribed, but KindOf answers -1 for each id, so the lists below
  // are not needed.
  if (converter.convertType == ConvertType::None) return;
  randomList_ = ReadIds(converter.randomIds);
  // The place of a set in groups_ is the kind that KindOf returns for its ids.
  for (const std::string& group : converter.groupingSymbolIDs) groups_.push_back(ReadIds(group));
}

void ReelConverter::OnEnabled() {
  if (IsLong() && reelStripHelper)
    reelStripHelper->AddConvertReplaceID(converter.longSymbolID, converter.emptySymbolID);
}
void ReelConverter::OnDisabled() {
  if (IsLong() && reelStripHelper) reelStripHelper->ClearConvertReplacetID();
}

void ReelConverter::OnSlotMachineStateChange(const std::string& state) {
  using S = SlotMachineState;
  if (IsFrozen()) return;
  if (state == S::ENTER) {
    if (IsLong() && !isInitialized_) Initialize();
    if (!reelStripHelper) reelStripHelper = slotMachine_->MainMachine()->ReelStripHelper;
    reelStripHelper->AddConvertReplaceID(converter.longSymbolID, converter.emptySymbolID);
    if (IsLong())
      for (int column : converter.reelIndexes)
        ConvertReelStrip(reelGroup_->GetReel(column)->reelStrip);
  }
  if (!IsLong()) return;
  // Lent visuals are taken back before the cells change and lent anew at SPIN_END for the symbols
  // that have landed.
  if (state == S::SPIN_START) RemoveSubstituteVisual();
  if (state == S::SPIN_STOP)
    Long().MoveStops(*slotMachine_, *reelGroup_, converter.reelIndexes, *reelStripHelper);
  if (state == S::SPIN_END) AddSubstituteAndDelegateVisual(false);
}

void ReelConverter::OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (IsFrozen()) return;
  if (state == ReelState::Slowdown) OnConvertSlowdown(*reel, reelIndex);
  if (state == ReelState::Stop) OnNudgeConvert(*reel);
}

// --- what is what

int ReelConverter::KindOf(std::string_view id) const {
  switch (converter.convertType) {
    case ConvertType::Long: return Long().Covers(id) ? 0 : -1;
    case ConvertType::Stack: return id == converter.stackSymbolID ? 0 : -1;
    case ConvertType::Group:
      // The first set with the id wins: with the sets "A,B" and "B,C", B is kind 0 and C is kind
      // 1.
      for (size_t i = 0; i < groups_.size(); ++i)
        if (std::ranges::count(groups_[i], id) > 0) return static_cast<int>(i);
      return -1;
    case ConvertType::None: return -1;
  }
  return -1;
}

const std::string& ReelConverter::RandomId() const {
  // RandomInt must leave out its upper bound, since at() throws for an index equal to the size.
  return randomList_.at(RandomInt(0, static_cast<int>(randomList_.size())));
}

// --- long symbols

void ReelConverter::Initialize() {
  if (!initializeWhenEnter) return;
  for (int column : converter.reelIndexes) Long().WriteFillers(*reelGroup_->GetReel(column));
  AddSubstituteAndDelegateVisual(false);
  isInitialized_ = true;
}

void ReelConverter::ConvertReelStrip(ReelStrip& strip) const {
  for (int position = 0; position < strip.Length(); ++position) {
    if (strip.GetID(position) != converter.longSymbolID) continue;
    // Only the lowest cell of a symbol keeps the long id. With a count of 3 and long ids at 5, 6,
    // 7 and 8, position 5 empties 6 and 7, and 8 begins the next symbol. Near the end of the strip
    // this asks for positions past Length(), which GetID and SetID have to accept.
    for (int above = position + 1; above < position + converter.count; ++above)
      if (strip.GetID(above) == converter.longSymbolID) strip.SetID(above, converter.emptySymbolID);
  }
}

void ReelConverter::AddSubstituteAndDelegateVisual(bool useCustom) {
  visualSubstituteList_.clear();
  for (int column : converter.reelIndexes) {
    // Left empty, it excludes no cell; the machine's condition is asked only for the custom
    // trigger.
    std::function<bool(int)> isLeftOut;
    if (useCustom && LongSymbolCondition)
      isLeftOut = [&](int cell) { return LongSymbolCondition(column, cell); };
    Long().LendVisuals(*reelGroup_->GetReel(column), substituteVisualInfos, useVisualDelegate,
                       isLeftOut, visualSubstituteList_);
  }
}

// --- where the strip breaks off

// The reel goes on with another strip, from a position by chance.
void ReelConverter::OnJumpReelStripChange(Ref<BaseReel> reel) {
  int column = reelGroup_->GetReelIndex(reel);
  if (IsFrozen() || column < 0) return;
  ReelStrip& strip = reel->reelStrip;
  if (IsLong()) ConvertReelStrip(strip);
  int cells = reel->mainSymbolsLength + reel->SubSymbolsHalfLength();
  // The searches below work on the position that lies this many cells above CurrentIndex, and Jump
  // takes the same distance off again. With CurrentIndex 40, 3 main symbols and a half length of 1
  // it is 44; a seam found at 46 makes the strip jump to 42.
  int newIndex = strip.CurrentIndex + cells;
  std::optional<int> moved;
  if (IsConfigured(column)) {
    // Indexed by ConvertType, so the order must follow the enum.
    constexpr std::string_view names[] = {"long", "stack", "grouping", "none"};
    moved = FindSeam(*reel, newIndex,
                     {.kindOf = [this](const std::string& id) { return KindOf(id); },
                      .heightOf = [this](int) { return converter.count; }},
                     names[static_cast<size_t>(converter.convertType)],
                     IsLong() && reel->symbols.back()->id == converter.longSymbolID);
  }
  newIndex = moved.value_or(newIndex);
  if (isBlank)
    newIndex = FindUpwardsInTurn(strip, newIndex, blankSymbolID,
                                 reel->symbols.back()->id == blankSymbolID, moved.has_value());
  strip.Jump(newIndex - cells);
}

// The cells of the stop frame follow those that the reel shows now.
void ReelConverter::OnConvertSlowdown(BaseReel& reel, int reelIndex) {
  int newIndex = reel.StopIndexOnReelStrip + reel.NudgeCount - reel.SubSymbolsHalfLength();
  int pass = 0;
  // A column that is not configured keeps its symbols, but the alternation with blanks is still
  // checked below.
  bool isRewritten = IsConfigured(reelIndex) && IsConvertSlowdown(reel, newIndex, pass);
  if (!isBlank) return;
  bool isTopBlank = reel.symbols.back()->id == blankSymbolID;
  bool isNextBlank = reel.reelStrip.GetID(newIndex) == blankSymbolID;
  // One more strip cell passes where two blanks or two symbols would meet. Two symbols may meet if
  // the lower part was just written, because they are then pieces of the same tall symbol.
  if (isTopBlank == isNextBlank && (isTopBlank || !isRewritten)) ++pass;
  reel.PassStripCount += pass;
}

// Whether it wrote the lower part of a symbol that the stop frame cuts.
bool ReelConverter::IsConvertSlowdown(BaseReel& reel, int newIndex, int& pass) {
  int top = reel.AllSymbolsLength() - 1;
  auto isBlankCell = [&](int cell) { return reel.GetSymbol(cell)->id == blankSymbolID; };
  auto isPiece = [&](int cell) { return cell >= 0 && KindOf(reel.GetSymbol(cell)->id) >= 0; };

  int below = top;  // a symbol that is cut at the top
  while (isPiece(below)) --below;
  if (below < top) {
    // With blanks the rewriting starts one cell lower and carries on the alternation. If the top
    // is 5, pieces are at 4 and 5 and a symbol is at 2, then 3 becomes blank, 4 random and 5
    // blank.
    bool blank = isBlank && below > 0 && !isBlankCell(below - 1);
    for (int cell = isBlank ? std::max(below, 0) : below + 1; cell <= top; ++cell) {
      reel.ChangeSymbol(cell, blank ? blankSymbolID : RandomId());
      blank = isBlank && !blank;
    }
  }

  const ReelStrip& strip = reel.reelStrip;
  auto isRest = [&](int position) {
    const std::string& id = strip.GetID(position);
    return IsLong() ? id == converter.emptySymbolID : KindOf(id) >= 0;
  };
  int rest = 0;
  while (rest < converter.count && isRest(newIndex + rest)) ++rest;
  // Nothing is cut if the frame starts with no upper part, or with as many pieces as a whole
  // symbol has. With a count of 4 and a rest of 1, the lower 3 cells are missing and go to the top
  // of the cells shown now.
  if (rest == 0 || rest == converter.count) return false;
  int lower = converter.count - rest;
  if (isBlank && !isBlankCell(top - lower)) {
    ++pass;  // its uppermost cell comes from the strip
    --lower;
  }
  if (lower == 0) return false;

  // A lower part with more cells than the reel is clipped at cell 0.
  int lowest = std::max(top - lower + 1, 0);
  for (int cell = lowest; cell <= top; ++cell) {
    if (!IsLong()) {
      // A group repeats the id that follows on the strip, so that both parts show the same member
      // of the set.
      reel.ChangeSymbol(cell, converter.convertType == ConvertType::Stack ? converter.stackSymbolID
                                                                          : strip.GetID(newIndex));
      continue;
    }
    Ref<Symbol> symbol =
        reel.ChangeSymbol(cell, cell == lowest ? converter.longSymbolID : converter.emptySymbolID);
    std::string& name = symbol->object->name;
    if (!name.ends_with("_c")) name += "_c";  // pooled ones may have it
  }
  for (int cell = IsLong() ? lowest - 1 : lowest - 2; isPiece(cell); --cell)
    reel.ChangeSymbol(cell, RandomId());
  return true;
}

void ReelConverter::OnNudgeConvert(BaseReel& reel) {
  int cells = reel.AllSymbolsLength();
  // Checks the NudgeCount uppermost cells: 5 and 4 if there are 6 cells and the count is 2. The
  // bound of 0 covers a count larger than the reel.
  for (int cell = cells - 1; cell >= std::max(cells - reel.NudgeCount, 0); --cell)
    if (KindOf(reel.GetSymbol(cell)->id) >= 0) reel.ChangeSymbol(cell, RandomId());
}

}  // namespace slots
