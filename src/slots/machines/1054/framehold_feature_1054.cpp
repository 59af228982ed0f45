/*
 * Spins the framed cells once more on reels of their own and carries the results over to the base
 * cells and to a link feature. InitializeFeature must run before StartFeature, as it maps the
 * results to cells, feeds the strips and picks the stops. framespinResultArray, indexed by cell,
 * is what the later steps look results up in. ResultStart changes the looks of the base symbols
 * and remembers them, so that the two Clear methods can undo this. A spin with enough direct-pay
 * results is kept in a history, from which GetFrameInfo takes the latest for ConversionFrameReel
 * to show.
 */
#include "slots/machines/1054/framehold_feature_1054.h"

#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "slots/framework/reels/converters/reel_converter.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1054/direct_pay_1054.h"
#include "slots/machines/1054/extra_data_1054.h"
#include "slots/machines/1054/frames_1054.h"
#include "slots/machines/1054/slot_machine_1054.h"
#include "slots/machines/common/common.h"

namespace slots::s1054 {

FIELDS(FrameholdFeature1054, slotMachine, frameholdReelGroup, frameholdManager, coinManager,
       sfxFrameSpin, sfxAppearNormalSymbol, sfxAppearDirectPaySymbol, firstSpinStopDelayTime)

void FrameholdFeature1054::OnSlotMachineAwake() {
  reelConverter = slotMachine->reelGroup->GetComponent<ReelConverter>();
  // The converter gets its answer from the results held when it asks, so the condition follows
  // each SetupFrameholdResult without being set again.
  reelConverter->LongSymbolCondition = [self = Ref<FrameholdFeature1054>(this)](int reel, int at) {
    return self->IsCoveredFrameWild(reel, at);
  };
  frameholdReelGroup->OnStateEnd.Add(this, &FrameholdFeature1054::OnReelStateEnd);
}

// --- the results

std::vector<std::string> FrameholdFeature1054::DecodeStrip(const std::vector<int64_t>& values) {
  std::vector<std::string> ids;
  for (int64_t value : values) {
    if (value == -1) continue;  // beyond the extras
    // The unsigned cast makes the shift bring in zeros; a negative signed value would never reach
    // 0. For example, 0x2115 yields "21" from its low byte 0x15 and then "33" from 0x21. A zero
    // byte is skipped and does not end the word.
    for (auto bytes = static_cast<uint64_t>(value); bytes != 0; bytes >>= 8)
      if (uint64_t id = bytes & 0xFF) ids.push_back(std::to_string(id));
  }
  return ids;
}

int FrameholdFeature1054::GetCountDPSymbol(std::span<const int> results) {
  return static_cast<int>(std::ranges::count_if(results, IsDirectPayID));
}

void FrameholdFeature1054::SetupFrameholdResult() {
  // The positions must be set before the loop, because IsFrameholdPosition reads them.
  frameholdPositionList = slotMachine->GetFrameholdPositionList();
  const std::vector<int>& results = slotMachine->GetFrameholdResultList();
  auto next = results.begin();
  for (int cell = 0; int& result : framespinResultArray) {
    SymbolPosition at = slotMachine->ConvertReelIndexToBaseReelPosition(cell++);
    bool isFramed = IsFrameholdPosition(at.reelIndex, at.mainIndex);
    // The results list has entries for framed cells only, in cell order, so it advances only on
    // those. With frames at cells 2 and 5 and the results 21 and 34, the array holds 21 at 2, 34
    // at 5 and -1 elsewhere. Framed cells left over when the list runs out also get -1.
    result = isFramed && next != results.end() ? *next++ : -1;
  }
}

int FrameholdFeature1054::ResultAt(SymbolPosition cell) const {
  return framespinResultArray.at(
      static_cast<size_t>(slotMachine->ConvertSymbolPositionToReelIndex(cell)));
}

bool FrameholdFeature1054::IsFrameholdPosition(int reel, int main) const {
  return LudraExtensions::Contains(frameholdPositionList, SymbolPosition{reel, main});
}
bool FrameholdFeature1054::IsWildSymbolPosition(int reel, int main) const {
  return ResultAt({reel, main}) == WILD_SYMBOL_ID;
}
bool FrameholdFeature1054::IsCoveredFrameWild(int reelIndex, int symbolIndex) const {
  Ref<BaseReel> reel = slotMachine->reelGroup->GetReel(reelIndex);
  // The index counts the buffer symbols before the visible ones: with a half length of 2, index 3
  // is main row 1. The main symbol test comes first, so that buffer indices never reach the lookup
  // of results.
  return reel->IsMainSymbol(symbolIndex) &&
         IsWildSymbolPosition(reelIndex, symbolIndex - reel->SubSymbolsHalfLength());
}

// --- the reels

Ref<Symbol> FrameholdFeature1054::GetSymbol(ReelGroup& reels, int reel, int main) {
  return SymbolIn(reels, {reel, main});
}
// Gives an empty reference while the reel has no symbols. Callers test for this, and
// ConversionFrameReel takes it as the sign that the reels still need their setup.
Ref<Symbol> FrameholdFeature1054::GetFrameSymbol(int cellIndex) const {
  Ref<BaseReel> reel = frameholdReelGroup->GetReel(cellIndex);
  return reel && !reel->symbols.empty() ? reel->GetMainSymbol(0) : Ref<Symbol>();
}

void FrameholdFeature1054::SetVisualAllFrameholdReelSymbol(SymbolVisualType type, int index) {
  for (int cell = 0; cell < REEL_SIZE; ++cell)
    if (Ref<Symbol> symbol = GetFrameSymbol(cell)) symbol->SetVisual(type, index);
}

void FrameholdFeature1054::UnactiveReels() {
  for (BaseReel& reel : frameholdReelGroup->Reels()) reel.object->SetActive(false);
}

void FrameholdFeature1054::SetupReels() {
  std::string strip =
      text::Join(DecodeStrip(slotMachine->extraDataManager->frameReelsRawData), ",");
  if (strip.empty()) LogWarning("[FrameholdFeature1054] the extras lack the frame reels' strip");
  // All the reels share one strip and differ only in their random starting point. The strip has to
  // be fed first, as the jump below is drawn from its length.
  frameholdReelGroup->GetComponent<ReelStripFeed>()->Feed(std::vector(REEL_SIZE, strip));
  for (BaseReel& reel : frameholdReelGroup->Reels()) {
    reel.reelStrip.Jump(RandomInt(0, reel.reelStrip.Length()));
    reel.Initialize();
  }
}

// A cell without a result must not show a symbol that would count.
int FrameholdFeature1054::DrawBlankStop(const ReelStrip& strip) {
  std::vector<int> blanks;
  for (int stop = 0; stop < strip.Length(); ++stop)
    if (int id = text::Parse<int>(strip.GetID(stop)).value_or(0);
        !IsDirectPayID(id) && id != WILD_SYMBOL_ID)
      blanks.push_back(stop);
  // Nothing is drawn when every stop holds a direct-pay symbol or a wild, and then any stop of the
  // strip is used.
  const int* drawn = DrawOne(blanks);
  return drawn ? *drawn : RandomInt(0, strip.Length());
}

void FrameholdFeature1054::InitializeFeature() {
  directPaySymbolAppearSFXIndex = 0;
  SetupFrameholdResult();
  // With no framed cell the previous order stays. Its cells then all have the result -1, so their
  // reels go to blank stops.
  if (!frameholdPositionList.empty()) spinOrderList.clear();
  for (SymbolPosition cell : frameholdPositionList)
    spinOrderList.push_back(slotMachine->ConvertSymbolPositionToReelIndex(cell));

  // Has to come before the loop, which looks up each stop on the strip fed here.
  SetupReels();
  UnactiveReels();
  reelStopInfoList.clear();
  for (int cell : spinOrderList) {
    Ref<BaseReel> reel = frameholdReelGroup->GetReel(cell);
    reel->object->SetActive(true);
    int result = framespinResultArray[cell];
    int stop = result > 0 ? reelStripHelper.FindStopIndexOnReelStrip(reel->reelStrip,
                                                                     {std::to_string(result)})
                          : DrawBlankStop(reel->reelStrip);
    reelStopInfoList.push_back({.reelIndex = cell, .stopIndexOnReelStrip = stop});
  }
  // Comes after SetupReels, which has just replaced the strips and set up the reels that get these
  // amounts.
  coinManager->UpdateDPCoins(*frameholdReelGroup);
}

Routine FrameholdFeature1054::StartFeature() {
  constexpr int kDirectPaysForLink = 6;
  SetVisualAllFrameholdReelSymbol(SymbolVisualType::Idle, 0);
  Play(sfxFrameSpin);
  if (!spinOrderList.empty()) StartRoutine(SpinReels());  // an empty order would start them all
  // SpinReels runs as a routine of its own, so a frame passes before the reels are asked whether
  // they are busy; asked too early, they could seem finished.
  co_await NextFrame();
  co_await While([this] { return frameholdReelGroup->IsBusy(); });
  Stop(sfxFrameSpin);
  co_await NextFrame();
  // Cells without a frame hold -1 and do not count. Five direct-pay results leave the history as
  // it is, six add an entry.
  if (GetCountDPSymbol(framespinResultArray) >= kDirectPaysForLink)
    frameInfoHistory.push_back(GetCurrentFrameInfo());
}

Routine FrameholdFeature1054::SpinReels() {
  frameholdReelGroup->StartSpin(spinOrderList);
  co_await Seconds(firstSpinStopDelayTime);
  frameholdReelGroup->StopSpin(reelStopInfoList);
}

void FrameholdFeature1054::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  constexpr int kHighestSound = 5;
  if (state != ReelState::Slowdown) return;
  // The first direct-pay symbol to land plays sound 0, the next one sound 1, and from the sixth on
  // sound 5 repeats. InitializeFeature sets the index back to 0.
  if (reel->GetMainSymbol(0)->GetComponent<DirectPaySymbol1054>())
    Play(
        ItemAt(sfxAppearDirectPaySymbol, std::min(directPaySymbolAppearSFXIndex++, kHighestSound)));
  else
    PlayNormalSymbolAppearSFX();
  // The sound ends as the last reel of the order slows down, ahead of the stop in StartFeature,
  // which waits until no reel is busy.
  if (reelIndex == spinOrderList.back()) Stop(sfxFrameSpin);
}

void FrameholdFeature1054::PlayNormalSymbolAppearSFX() { Play(sfxAppearNormalSymbol); }

// The feature's reels are its children; leave them out of the description while all are hidden.
void FrameholdFeature1054::Describe(Description& out) {
  if (std::ranges::any_of(frameholdReelGroup->Reels(), &BaseReel::IsActive))
    out.Line("In the frames:");
  else
    out.HideChildren();
}

// --- the base cells

void FrameholdFeature1054::ResultStart(ReelGroup& reels) {
  using enum SymbolVisualType;
  isFrameResult = true;
  for (SymbolPosition cell : frameholdPositionList) {
    Ref<Symbol> symbol = SymbolIn(reels, cell);
    bool isWild = ResultAt(cell) == WILD_SYMBOL_ID;
    int variant = isWild ? SymbolVisualIndex::FrameWild : SymbolVisualIndex::FrameNormal;
    if (isWild) {
      // A framed wild is drawn through the symbol on its frame reel, so that reel must still hold
      // its result here.
      symbol->SetVisualDelegate(
          GetFrameSymbol(slotMachine->ConvertSymbolPositionToReelIndex(cell)));
      cachedVisualDelegateSymbolList.push_back(symbol);
    }
    // A framed wild over a symbol whose id ends in LONG_SYMBOL_ID gets no framed Hit look, only
    // the Idle one.
    if (!isWild || !symbol->id.ends_with(LONG_SYMBOL_ID))
      symbol->AddSubstituteVisual(Hit, 0, Hit, variant);
    // The substitute has to be in place before Idle is set on the next line, so that the framed
    // variant is what shows.
    symbol->AddSubstituteVisual(Idle, 0, Idle, variant);
    symbol->SetVisual(Idle);
    cachedSubstituteVisualSymbolList.push_back(symbol);
  }
  reelConverter->SetCustomDelegateTrigger();
}

Routine FrameholdFeature1054::DisappearFrameReelEffect() {
  for (int cell = 0; cell < REEL_SIZE; ++cell)
    if (Ref<Symbol> symbol = GetFrameSymbol(cell); symbol && symbol->isLink)
      symbol->SetVisual(SymbolVisualType::Etc9);
  co_await Seconds(0.3);
}

void FrameholdFeature1054::ClearVisualDelegateSymbols() {
  // The exchange empties the list before the loop, so each symbol is cleared once and a second
  // call finds nothing.
  for (const Ref<Symbol>& symbol : std::exchange(cachedVisualDelegateSymbolList, {}))
    if (symbol) symbol->ClearVisualDelegate();
}

void FrameholdFeature1054::ClearCachedSubstituteVisualSymbols(bool isLockVisual, bool isSetIdle) {
  for (const Ref<Symbol>& symbol : std::exchange(cachedSubstituteVisualSymbolList, {})) {
    if (!symbol) continue;
    // Idle is set while the substitute still applies, so the framed look is the one that may be
    // locked. Only then is the substitute removed, and isSetIdle asks for Idle again without it.
    // The Hit substitutes are not removed here.
    symbol->SetVisual(SymbolVisualType::Idle);
    if (isLockVisual) symbol->LockVisual();
    symbol->RemoveSubstituteVisual(SymbolVisualType::Idle, 0);
    if (isSetIdle) symbol->SetVisual(SymbolVisualType::Idle);
  }
}

void FrameholdFeature1054::RemoveSubstituteVisualForSpin() {
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
}

// --- the start of a link feature

FrameInfo FrameholdFeature1054::GetCurrentFrameInfo() const {
  FrameInfo frameInfo;
  // The cells come from the machine but the results from this feature's array, so both must belong
  // to the same spin. GetFrameInfo therefore calls SetupFrameholdResult first when it has no
  // history.
  for (SymbolPosition cell : slotMachine->GetFrameholdPositionList())
    frameInfo[cell] = ResultAt(cell);
  return frameInfo;
}

FrameInfo FrameholdFeature1054::GetFrameInfo() {
  LogDebug("FrameInfoHistory.Count :: {0}", frameInfoHistory.size());
  FrameInfo frameInfo;
  if (frameInfoHistory.empty()) {
    // That spin was before this visit; the results at hand may be those of a free spin since then.
    SetupFrameholdResult();
    frameInfo = GetCurrentFrameInfo();
  } else {
    // The newest entry goes first and is removed, so each winning frame spin is handed out once.
    // After two such spins, the first call returns the second one's results.
    frameInfo = std::move(frameInfoHistory.back());
    frameInfoHistory.pop_back();
  }
  for (auto [cell, id] : frameInfo)
    LogDebug("POSITION :: {0} - SYMBOL ID :: {1}", cell.ToString(), id);
  return frameInfo;
}

void FrameholdFeature1054::ConversionFrameReel(const FrameInfo& frameInfo) {
  if (!GetFrameSymbol(0)) SetupReels();  // no frame has spun during this visit
  UnactiveReels();
  for (auto [cell, result] : frameInfo) {
    // A wild is shown by the base symbol while its frame reel stays hidden. A result above 0 shows
    // the frame reel with that symbol, and a cell with -1 keeps its reel hidden.
    if (result == WILD_SYMBOL_ID) {
      slotMachine->ChangeBaseSymbolVisual(SymbolVisualType::Idle, SymbolVisualIndex::FrameWild,
                                          cell.reelIndex, cell.mainIndex);
    } else if (result > 0) {
      Ref<BaseReel> reel =
          frameholdReelGroup->GetReel(slotMachine->ConvertSymbolPositionToReelIndex(cell));
      reel->object->SetActive(true);
      reel->ChangeMainSymbol(0, std::to_string(result))->SetVisual(SymbolVisualType::Etc8);
    }
  }
}

// Goes by the symbol's component and not by the results, so it also finds direct-pay symbols that
// ConversionFrameReel has put there.
void FrameholdFeature1054::HitDPSymbol() {
  for (int cell = 0; cell < REEL_SIZE; ++cell)
    if (Ref<Symbol> symbol = GetFrameSymbol(cell);
        symbol && symbol->GetComponent<DirectPaySymbol1054>())
      symbol->SetVisual(SymbolVisualType::Etc5);
}

}  // namespace slots::s1054
