/*
 * Runs a reel as an endless loop of states and keeps its column of symbols in step with the strip.
 * Initialize fills the list and then starts the loop; each state's routine comes from a derived
 * class. StartSpin and StopSpin change no state themselves, they only leave flags and numbers
 * behind. Next and Prev drop a symbol at one end of the list and add one at the other, so its
 * length stays the same. Symbols are made by CreateSymbol and leave through PutBack, which
 * destroys what the pool does not take.
 */
#include "slots/framework/reels/base_reel.h"

#include "slots/framework/reels/strips/plain_strip.h"
#include "slots/framework/reels/symbols/symbol.h"
#include "slots/framework/reels/symbols/symbol_pool.h"

namespace slots {

FIELDS(BaseReel, autoInitialize, symbolPool, symbolSize, mainSymbolsLength, subSymbolsLength,
       stickyLocalZ, OnStateStart, OnStateEnd, OnSymbolVisualActivationChange)

// --- life

void BaseReel::OnCreated() { SetupDefaultVariables(); }

void BaseReel::SetupDefaultVariables() {
  // Half of the buffer goes below the rows and half above, so an odd count or one below 1 becomes
  // 2: 5 also turns into 2, not 4.
  if (subSymbolsLength < 1 || subSymbolsLength % 2 != 0) subSymbolsLength = 2;
}

void BaseReel::OnEnabled() {
  // Disabling ends the loop for good, so a reel that comes back starts again from Idle and does
  // not resume its spin.
  if (isInitialize_ && !stateLoop_.IsRunning()) StartStateLoop();
}
void BaseReel::OnDisabled() { stateLoop_.Stop(); }

void BaseReel::OnSlotMachineAwake() {
  if (autoInitialize == InitializeType::OnSlotMachineAwake) Initialize();
}
void BaseReel::OnSlotMachineStart() {
  if (autoInitialize == InitializeType::OnSlotMachineStart) Initialize();
}

void BaseReel::Initialize() {
  if (isInitialize_) return;
  // Repeated because the lengths may have changed since creation, and the symbols are counted from
  // them.
  SetupDefaultVariables();
  SetupSymbols();
  StartStateLoop();
  isInitialize_ = true;
}

void BaseReel::SetupSymbols() {
  if (reelStrip.Length() == 0) reelStrip.Setup(PlainStrip(*symbolPool));
  for (int i = 0; i < AllSymbolsLength(); ++i) {
    // CurrentIndex is the strip position of the lowest visible row. With 3 rows, 2 buffer symbols
    // and CurrentIndex 10, the list gets positions 9 to 13, of which 10 to 12 are visible.
    int position = reelStrip.CurrentIndex - SubSymbolsHalfLength() + i;
    const ReelStripItem& item = reelStrip.GetInfo(position);
    AddSymbol(position, item.id, item.value, false);
  }
}

// --- states

void BaseReel::StartStateLoop() {
  // Ends an earlier loop first, so that two never drive the same reel. On an inactive object none
  // starts here; OnEnabled does it later.
  stateLoop_.Stop();
  CurrentState = ReelState::Idle;
  if (object->IsActive()) stateLoop_ = StartRoutine(StateLoop());
}

Routine BaseReel::StateLoop() {
  delayStateTransition = false;
  co_await NextFrame();
  for (;;) {
    OnStateStart(CurrentState);
    co_await Run(CurrentState);
    OnStateEnd(CurrentState);
    // The hold is checked after OnStateEnd, so a listener of that event can still set it.
    // CurrentState keeps the ended state until the hold is lifted.
    co_await While([this] { return delayStateTransition; });
    // Adding one relies on the values of ReelState following the order of a spin, with Stop as the
    // last.
    ReelState next = CurrentState == ReelState::Stop
                         ? ReelState::Idle
                         : static_cast<ReelState>(static_cast<int>(CurrentState) + 1);
    // A requested state replaces the regular next one and is used up by it.
    CurrentState = std::exchange(interruptibleState_, {}).value_or(next);
  }
}

Routine BaseReel::Run(ReelState state) {
  switch (state) {
    case ReelState::Idle: return OnIdleState();
    case ReelState::Wind: return OnWindState();
    case ReelState::Spin: return OnSpinState();
    case ReelState::Slowdown: return OnSlowdownState();
    case ReelState::Bounce: return OnBounceState();
    case ReelState::Nudge: return OnNudgeState();
    case ReelState::Stop: return OnStopState();
  }
  return {};
}

void BaseReel::InterrupState(ReelState nextState) {
  // The running state is not cut short; the request waits until it ends. A later request
  // overwrites an earlier one, and one for the current state is ignored.
  if (nextState != CurrentState) interruptibleState_ = nextState;
}

void BaseReel::StartSpin() {
  // A call during a spin is ignored. The nudges of the last spin are cleared here, while
  // PassStripCount is kept.
  if (CurrentState != ReelState::Idle) return;
  StartFlag = true;
  StopFlag = false;
  NudgeCount = 0;
}

void BaseReel::StopSpin(int stopIndexOnReelStrip, int nudgeCount, float overTime) {
  // Only Wind and Spin accept a stop, so a reel that is already landing keeps its target.
  if (!IsSpinning()) return;
  StopIndexOnReelStrip = stopIndexOnReelStrip;
  NudgeCount = nudgeCount;
  OverTime = overTime;
  StartFlag = false;
  StopFlag = true;
}

// Both deltas are 0 in a pause, which freezes motion built on them. Only the smooth one follows
// timeRate.
float BaseReel::GetDeltaTime() const { return pause ? 0 : Clock::Delta(); }
float BaseReel::GetSmoothDeltaTime() const { return pause ? 0 : Clock::SmoothDelta() * timeRate; }

// --- along the strip

void BaseReel::Next() {
  // The lowest symbol leaves and a new one joins at the top. The strip must step before the
  // lookup: with 3 rows and 2 buffer symbols, going from 10 to 11 adds position 14.
  RemoveSymbol(symbols.front());
  reelStrip.Next();
  int position = GetNewSymbolIndex(reelStrip.CurrentIndex);
  const ReelStripItem& item = reelStrip.GetInfo(position);
  AddSymbol(position, item.id, item.value, false);
}

// The mirror of Next: the top symbol leaves, and the new one goes to the front of the list, half
// the buffer below the new CurrentIndex.
void BaseReel::Prev() {
  RemoveSymbol(symbols.back());
  reelStrip.Prev();
  int position = reelStrip.CurrentIndex - SubSymbolsHalfLength();
  const ReelStripItem& item = reelStrip.GetInfo(position);
  AddSymbol(position, item.id, item.value, true);
}

// Index 0 lies at height 0, so the first visible row is half the buffer higher: with 2 buffer
// symbols of height 1, row 0 is at 1.
float BaseReel::GetSymbolLocalPositionY(int index) const {
  return symbolSize.y * static_cast<float>(index);
}
Vec3 BaseReel::GetMainSymbolWoldPosition(int row) const {
  return object->ToWorld({0, GetSymbolLocalPositionY(CalculateMainIndex(row))});
}

// --- symbols

Ref<Symbol> BaseReel::GetSymbol(int index, bool includeStickySymbol) const {
  // An index off either end gives the nearest symbol. GetMainSymbol does not clamp, and there a
  // row outside the list throws.
  index = std::clamp(index, 0, AllSymbolsLength() - 1);
  if (includeStickySymbol)
    if (auto sticky = stickySymbols.find(index); sticky != stickySymbols.end())
      return sticky->second;
  return symbols.at(index);
}

Ref<Symbol> BaseReel::GetMainSymbol(int row, bool includeStickySymbol) const {
  int index = CalculateMainIndex(row);
  if (includeStickySymbol)
    if (auto sticky = stickySymbols.find(index); sticky != stickySymbols.end())
      return sticky->second;
  return symbols.at(index);
}

bool BaseReel::ContainsSymbol(std::string_view id, bool includeStickySymbol) const {
  // With sticky symbols included, a covered symbol does not count: only the one on top of its cell
  // is compared.
  for (int i = 0; i < static_cast<int>(symbols.size()); ++i)
    if (GetSymbol(i, includeStickySymbol)->id == id) return true;
  return false;
}
bool BaseReel::ContainsMainSymbol(std::string_view id, bool includeStickySymbol) const {
  for (int row = 0; row < mainSymbolsLength; ++row)
    if (GetMainSymbol(row, includeStickySymbol)->id == id) return true;
  return false;
}

Ref<Symbol> BaseReel::CreateSymbol(std::string_view id) {
  Ref<Symbol> symbol = symbolPool->Get(id);
  if (!symbol) {  // the pool has said so; an empty cell lets the reel go on
    symbol = SceneObject::Create("Symbol", object)->AddComponent<Symbol>();
    symbol->id = id;
  }
  // Each symbol made here reports its changes of look to this reel. DestorySymbol takes the
  // listener off before the return, or a reused symbol would go on reporting here.
  symbol->onVisualActivationChange.Add(this, &BaseReel::DispatchSymolVisualActivationChange);
  return symbol;
}

bool BaseReel::DestorySymbol(Ref<Symbol> symbol) {
  if (symbol)
    symbol->onVisualActivationChange.Remove(this, &BaseReel::DispatchSymolVisualActivationChange);
  return symbolPool->Return(symbol);
}

void BaseReel::PutBack(Ref<Symbol> symbol) {
  if (!DestorySymbol(symbol) && symbol) symbol->object->Destroy();
}

// Takes the reference by value, since callers pass an element of the list and erasing it would end
// a reference to that. A symbol that is not in the list is still put back.
void BaseReel::RemoveSymbol(Ref<Symbol> symbol) {
  if (auto found = std::ranges::find(symbols, symbol); found != symbols.end()) symbols.erase(found);
  PutBack(symbol);
}

namespace {
std::string Convert(BaseReel& reel, std::string_view id) {
  std::string text(id);
  return reel.idConverter ? reel.idConverter(reel, text) : text;
}
}  // namespace

Ref<Symbol> BaseReel::AddSymbol(int reelStripIndex, std::string_view id, std::string_view value,
                                bool addToFirst) {
  Ref<Symbol> symbol = CreateSymbol(Convert(*this, id));
  symbol->SetValue(value);
  return AddSymbol(reelStripIndex, symbol, addToFirst);
}

// Takes a ready symbol as it is, without the converter. OnSymbolAdded comes last, so listeners
// find the symbol already in the list.
Ref<Symbol> BaseReel::AddSymbol(int reelStripIndex, Ref<Symbol> symbol, bool addToFirst) {
  symbol->object->SetParent(object);
  symbols.insert(addToFirst ? symbols.begin() : symbols.end(), symbol);
  OnSymbolAdded(symbol, reelStripIndex);
  return symbol;
}

Ref<Symbol> BaseReel::ChangeSymbol(int index, std::string_view id) {
  return ChangeSymbol(index, CreateSymbol(Convert(*this, id)));
}

Ref<Symbol> BaseReel::ChangeSymbol(int index, Ref<Symbol> symbol) {
  Ref<Symbol>& place = symbols.at(index);
  Ref<Symbol> old = std::exchange(place, symbol);
  symbol->object->SetParent(object);
  // Taking over the old symbol's position keeps the column even in the middle of a move. It has to
  // be read before the old one is put back.
  symbol->object->SetLocalPosition(old->object->LocalPosition());
  PutBack(old);
  return symbol;
}

Ref<Symbol> BaseReel::ChangeMainSymbol(int row, std::string_view id) {
  return ChangeSymbol(CalculateMainIndex(row), id);
}
Ref<Symbol> BaseReel::ChangeMainSymbol(int row, Ref<Symbol> symbol) {
  return ChangeSymbol(CalculateMainIndex(row), symbol);
}

// --- sticky symbols

Ref<Symbol> BaseReel::AddStickySymbol(int index) {
  Ref<Symbol> below = GetSymbol(index);
  Vec3 at = below->object->Position();
  // The id is that of a symbol already on the reel, so it does not go through the converter again.
  return AddStickySymbol(index, CreateSymbol(below->id), at.x, at.y);
}
Ref<Symbol> BaseReel::AddStickySymbol(int index, std::string_view id) {
  Vec3 at = GetSymbol(index)->object->Position();
  return AddStickySymbol(index, id, at.x, at.y);
}
Ref<Symbol> BaseReel::AddStickySymbol(int index, std::string_view id, float x, float y) {
  return AddStickySymbol(index, CreateSymbol(Convert(*this, id)), x, y);
}
Ref<Symbol> BaseReel::AddStickySymbol(int index, Ref<Symbol> symbol, float x, float y) {
  // A cell holds one sticky symbol at most; an earlier one is put back first.
  RemoveStickySymbol(index);
  symbol->object->SetParent(object);
  symbol->object->SetPosition({x, y, stickyLocalZ});
  symbol->SetVisual(SymbolVisualType::Sticky, 0);
  stickySymbols[index] = symbol;
  return symbol;
}

// Without destroy the reel only forgets the symbol: it stays in the scene, still reports to this
// reel, and is left to the caller.
void BaseReel::RemoveStickySymbol(int index, bool destroy) {
  auto found = stickySymbols.find(index);
  if (found == stickySymbols.end()) return;
  Ref<Symbol> symbol = found->second;
  stickySymbols.erase(found);
  if (destroy) PutBack(symbol);
}

void BaseReel::RemoveAllStickySymbols(bool destroy) {
  // The map is emptied before the first symbol is put back, so nothing called meanwhile sees a
  // sticky symbol that is on its way out.
  for (auto& [index, symbol] : std::exchange(stickySymbols, {}))
    if (destroy) PutBack(symbol);
}

// --- looks

void BaseReel::SetVisualSymbols(int startIndex, int endIndex, SymbolVisualType visualType,
                                int visualIndex, bool mainOnly, bool includeStickySymbol,
                                std::span<const SymbolVisualType> exceptTypes) {
  // The end is exclusive. With mainOnly the bounds are rows, otherwise they are indexes of the
  // whole list.
  for (int i = startIndex; i < endIndex; ++i) {
    Ref<Symbol> symbol = GetSymbol(mainOnly ? CalculateMainIndex(i) : i, includeStickySymbol);
    if (!symbol) continue;
    SymbolVisualInfo current = symbol->GetVisual();
    int index = visualIndex == -1 ? current.index : visualIndex;
    // An excepted look counts only with the same index: for index 0, a symbol that shows it with
    // index 1 is still changed. With -1 the indexes are equal by definition, so the look alone
    // decides.
    if (current.index == index &&
        std::ranges::find(exceptTypes, current.visualType) != exceptTypes.end())
      continue;
    symbol->SetVisual(visualType, index);
  }
}

void BaseReel::SetVisualAllSymbols(SymbolVisualType visualType, int visualIndex,
                                   bool includeStickySymbol,
                                   std::span<const SymbolVisualType> exceptTypes) {
  SetVisualSymbols(0, static_cast<int>(symbols.size()), visualType, visualIndex, false,
                   includeStickySymbol, exceptTypes);
}
void BaseReel::SetVisualAllMainSymbols(SymbolVisualType visualType, int visualIndex,
                                       bool includeStickySymbol,
                                       std::span<const SymbolVisualType> exceptTypes) {
  SetVisualSymbols(0, mainSymbolsLength, visualType, visualIndex, true, includeStickySymbol,
                   exceptTypes);
}
void BaseReel::SetVisualAllSubSymbols(SymbolVisualType visualType, int visualIndex,
                                      bool includeStickySymbol,
                                      std::span<const SymbolVisualType> exceptTypes) {
  // The buffer symbols form two ranges around the rows: with 3 rows and 2 buffer symbols, index 0
  // here and index 4 in the second call.
  SetVisualSymbols(0, SubSymbolsHalfLength(), visualType, visualIndex, false, includeStickySymbol,
                   exceptTypes);
  SetVisualSymbols(CalculateMainIndex(mainSymbolsLength), AllSymbolsLength(), visualType,
                   visualIndex, false, includeStickySymbol, exceptTypes);
}

void BaseReel::DispatchSymolVisualActivationChange(Ref<Symbol> symbol, SymbolVisualType visualType,
                                                   bool active) {
  OnSymbolVisualActivationChange(symbol, visualType, active);
}

}  // namespace slots
