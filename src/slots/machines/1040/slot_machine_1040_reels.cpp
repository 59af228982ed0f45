// How machine 1040 follows its reels: looks, anticipation, and the stacks of wilds and sevens.
#include "slots/machines/1040/slot_machine_1040.h"
#include "slots/machines/1040/symbols_1040.h"
#include "slots/machines/common/common.h"

namespace slots::s1040 {

namespace {

// Height of a stack, and also the number of cells a reel adds to the seven check.
constexpr int kStack = 3;

// For "4" this gives "4", "4L" and "4R". Substitutes are registered by exact id, so a look has to
// be set for each form.
std::array<std::string, 3> WithCurvedIds(std::string_view id) {
  return {std::string(id), Format(SlotMachine1040::CONERTFORMAT_LEFT, id),
          Format(SlotMachine1040::CONVERTFORMAT_RIGHT, id)};
}

// Ids outside IDS_CURVED, such as "6" and "66", come back as they are.
std::string Curved(const std::string& id, std::string_view form) {
  return LudraExtensions::Contains(SlotMachine1040::IDS_CURVED, id) ? Format(form, id) : id;
}

// Only a wild has a background.
Ref<WildBG1040> BackgroundOf(const Symbol& symbol) { return symbol.GetComponent<WildBG1040>(); }

void SetOrder(const Symbol& symbol, int order) {
  // A symbol without the seven component is left alone, so callers needn't check for it.
  if (auto seven = symbol.GetComponent<SymbolSeven1040>()) seven->SetSevenOrder(order);
}

}  // namespace

// --- looks

std::string SlotMachine1040::ConvertIDOnLeftReel(BaseReel&, const std::string& id) const {
  return Curved(id, CONERTFORMAT_LEFT);
}
std::string SlotMachine1040::ConvertIDOnRightReel(BaseReel&, const std::string& id) const {
  return Curved(id, CONVERTFORMAT_RIGHT);
}

void SlotMachine1040::ConvertSpinSymbolToDark(SymbolSubstituteMode mode) {
  using Visual = SymbolVisualType;
  // Clearing first keeps looks from mixing. HighlightWild also replaces Disable and Stop, and
  // those entries would outlive a change to ColorBlur, which writes only Spin.
  ConvertSpinSymbolToLight();
  if (mode == SymbolSubstituteMode::HighlightWild) {
    for (std::string_view id : {SYMBOL_WILD, SYMBOL_WILDE}) {
      // A spinning or disabled wild takes the same Disable variant and a stopped one its own Stop
      // variant, which sets wilds apart while other symbols keep their plain visuals.
      Symbol::AddSubstituteVisualAtGlobal(id, {Visual::Spin}, {Visual::Disable, 1});
      Symbol::AddSubstituteVisualAtGlobal(id, {Visual::Disable}, {Visual::Disable, 1});
      Symbol::AddSubstituteVisualAtGlobal(id, {Visual::Stop}, {Visual::Stop, 1});
    }
    return;
  }
  SymbolVisualInfo shown{Visual::Spin, mode == SymbolSubstituteMode::ColorBlur ? 2 : 1};
  for (std::string_view plain : IDS_ALL)
    for (const std::string& id : WithCurvedIds(plain))
      Symbol::AddSubstituteVisualAtGlobal(id, {Visual::Spin}, shown);
  // "66" is not part of IDS_ALL and needs its own entry, or it would spin in its plain look among
  // changed symbols.
  Symbol::AddSubstituteVisualAtGlobal(SYMBOL_WILDE, {Visual::Spin}, shown);
}

// Removes more than the spin looks: the hit visuals set by ConvertSevenHit go too, so those must
// be set after the last change of look.
void SlotMachine1040::ConvertSpinSymbolToLight() { Symbol::RemoveAllSubstituteVisualsAtGlobal(); }

// Gives both sevens, in their flat and curved forms, hit variant 1 until ClearSeventHit or a
// change of look removes it.
void SlotMachine1040::ConvertSevenHit() {
  for (std::string_view seven : {SYMBOL_SEVEN_B, SYMBOL_SEVEN_R})
    for (const std::string& id : WithCurvedIds(seven))
      Symbol::AddSubstituteVisualAtGlobal(id, {SymbolVisualType::Hit}, {SymbolVisualType::Hit, 1});
}

// Takes back the Hit entries alone, so a spin look that is in force stays.
void SlotMachine1040::ClearSeventHit() {
  for (std::string_view seven : {SYMBOL_SEVEN_B, SYMBOL_SEVEN_R})
    for (const std::string& id : WithCurvedIds(seven))
      Symbol::RemoveSubstituteVisualAtGlobal(id, {SymbolVisualType::Hit});
}

// --- the states of a reel

void SlotMachine1040::OnStateStartHandler(int reelIndex, ReelState state, Ref<BaseReel>) {
  VerticalReel1040& reel = Reel(reelIndex);
  switch (state) {
    case ReelState::Idle: return reel.SetVisual(ReelVisual::Idle);
    case ReelState::Spin: return reel.SetVisual(ReelVisual::Spin);
    case ReelState::Slowdown:
      reel.SetVisual(IsFreeSpinning() ? ReelVisual::StopFree : ReelVisual::Stop);
      if (!IsFreeSpinning()) {
        // Once an anticipation has shown, the reels keep the look it gave them instead of playing
        // the plain stop.
        if (!waitingScatter) reel.AnimStop();
        // Has to run for each reel that slows down, because the seven check adds up the cells of
        // all reels so far.
        CheckSevenReelEffect(reelIndex);
      }
      reel.StopReelEffect();
      // Counts the wilds afresh from the slowdown. With 1 carried over, the first wild added now
      // would count as the second of its stack and get the background.
      wildOrderDic_[reelIndex] = 0;
      return;
    case ReelState::Bounce: return OnReelBounce(reel);
    default: return;
  }
}

void SlotMachine1040::OnReelBounce(VerticalReel1040& reel) {
  // Symbols have changed places in the list during the spin, so the backgrounds learn their new
  // index before a stack is shown.
  SetSymbolIndexToWildBG(reel);
  // In a scatter anticipation outside free spins the dimmed symbols stay dim here; HideScatterDim
  // lifts that later.
  if (IsFreeSpinning() || !waitingScatter || waitingReelEffectPresetIndex == kSevenPreset)
    reel.HighlightMainSymbol(true);
  if (!IsFreeSpinning()) return;
  // A star reel bounces for the second time in its spin. Its bonus symbol was announced at the
  // first stop and has now given way to wilds, so it takes the stack's animation instead.
  if (IsStarSpinning(reel.reelIndex)) {
    reel.AnimStarStop();
    AppearStackedWild(reel.reelIndex);
  } else {
    reel.AnimFreeStop();
    if (ContainsScatter(reel.reelIndex)) AppearScatter(reel.reelIndex);
  }
}

void SlotMachine1040::OnReelSlowdownStart() {
  // The list is filled while star reels spin, and their stop stays silent.
  if (startEffectInfoList.empty()) Play(sfxReelStop);
}

// --- anticipation

bool SlotMachine1040::ContainsScatter(int reelIndex) const {
  // As an unsigned number, -1 becomes huge, so the one comparison below rejects negative indices,
  // indices past the end and an empty result.
  auto at = static_cast<size_t>(reelIndex);
  return at < resultSymsList.size() && LudraExtensions::Contains(resultSymsList[at], SYMBOL_BONUS);
}

// True if each row shows the same seven. Two of one colour and one of the other don't count, nor
// does a wild in their place.
bool SlotMachine1040::IsFullStackSeven(int reelIndex) const {
  auto at = static_cast<size_t>(reelIndex);
  auto isFullOf = [&](std::string_view seven) {
    return std::ranges::count(resultSymsList[at], seven) == reelGroup->Row();
  };
  // The size check must come first: isFullOf reads the list without a check of its own.
  return at < resultSymsList.size() && (isFullOf(SYMBOL_SEVEN_B) || isFullOf(SYMBOL_SEVEN_R));
}

void SlotMachine1040::AppearScatter(int reelIndex) {
  Reel(reelIndex).ForeachMainSymbol([this](Symbol& symbol) {
    if (!symbol.isScatter) return;
    Play(ItemAt(sfxScatterAppears, appearScaatterCount_));
    symbol.SetVisual(SymbolVisualType::Etc1);
  });
  // Raised once for the reel, not for each symbol, so two scatters on one reel share a sound and
  // the next reel gets the following one.
  ++appearScaatterCount_;
}

void SlotMachine1040::OnSymbolVisualChanger() {
  // The count is read before it is raised, so the first announcement of a spin plays sound 0.
  Play(ItemAt(sfxScatterAppears, appearScaatterCount_++));
}

// From the third reel on, the next one is held back while all cells so far show one seven or a
// wild.
void SlotMachine1040::CheckSevenReelEffect(int reelIndex) {
  const VerticalReel1040& reel = Reel(reelIndex);
  for (int row = 0; row < reel.mainSymbolsLength; ++row) {
    // Reads the strip from the stop position, as the reel is still slowing down and its visible
    // symbols may not be the final ones.
    const std::string& id = reel.reelStrip.GetID(reel.StopIndexOnReelStrip + row);
    sevenBCount_ += id == SYMBOL_SEVEN_B;
    sevenRCount_ += id == SYMBOL_SEVEN_R;
    wildCount_ += id == SYMBOL_WILD || id == SYMBOL_WILDE;
  }
  // Stands after the counting so that reels which can't start an anticipation still add their
  // cells. Indices 0 and 1 are too early, 4 has no reel after it, and a stop without intervals
  // leaves no time for one.
  if (reelGroup->ignoreInterval || (reelIndex != 2 && reelIndex != 3)) return;
  // Wilds help either colour, but the colours don't mix. After reel 2 nine cells are needed: 7 of
  // one seven and 2 wilds make 9 and hold back reel 3, while 5 and 2 of the two sevens with 2
  // wilds make only 7.
  if (std::max(sevenBCount_, sevenRCount_) + wildCount_ == (reelIndex + 1) * kStack)
    sevenCoroutine_ =
        reelEffect->ShowWithDuration(kSevenPreset, reelIndex + 1, sevenReelEffectDuration);
}

void SlotMachine1040::ReelEffectStarted(int presetIndex, int reelIndex, Ref<BaseReel> anticipated) {
  int level = reelEffect->GetLevelIndex(presetIndex);
  LogDebug("ReelEffectStarted {0} on: {1}  preset: {2} level: {3}", reelIndex,
           anticipated->object->name, presetIndex, level);
  Ref<SoundPlayer> sound = ItemAt(sfxReelEffects, level);
  // A level without a sound of its own falls back on the last one in the list.
  Play(sound ? sound : ItemAt(sfxReelEffects, std::ssize(sfxReelEffects) - 1));
  // Set before the reels are dressed; from now on OnStateStartHandler and OnReelBounce leave the
  // anticipation's looks alone.
  waitingScatter = true;
  waitingReelEffectPresetIndex = presetIndex;
  SetCover(COVER_OFF);
  if (presetIndex == kScatterPreset) ConvertSpinSymbolToDark(SymbolSubstituteMode::ColorBlur);
  DoEachReel([&](VerticalReel1040& reel) {
    reel.waitingScatter = true;
    reel.waitingReelEffectPresetIndex = presetIndex;
    // For an anticipation on reel 3, reel 3 speeds up, reel 4 goes dark, and reels 0 to 2, which
    // pass both tests, are judged by what they show.
    if (reel.reelIndex == reelIndex) return reel.AnimAccScatter();
    if (reel.reelIndex > reelIndex) return reel.AnimLightOff();
    if (presetIndex == kScatterPreset ? ContainsScatter(reel.reelIndex)
                                      : IsFullStackSeven(reel.reelIndex)) {
      reel.DisableSymbolExceptReelEffectTarget(presetIndex);
      reel.AnimWaitScatter();
    } else {
      reel.DisableAllSymbol();
      reel.AnimLightOff();
    }
  });
}

void SlotMachine1040::HideScatterDim() {
  LogDebug("try HideScatterDim");
  // Without an anticipation there is nothing to undo, and clearing the substitutes would wipe a
  // look set by someone else.
  if (!waitingScatter) return;
  ConvertSpinSymbolToLight();
  DoEachReel([this](VerticalReel1040& reel) {
    reel.AnimIdle();
    if (waitingReelEffectPresetIndex != kSevenPreset)
      reel.StopHighlightScatter(Info->IsFreespinStart);
  });
  LogDebug("HideScatterDim done");
}

// --- stacks

void SlotMachine1040::InitWild() {
  DoEachReel([this](VerticalReel1040& reel) {
    // The index must be that of a wild, since the background is used without a check. The three
    // calls below point at the middle of a stack, even where only two of its wilds are in the
    // list.
    auto putBackground = [&](int index) {
      Ref<WildBG1040> background = BackgroundOf(*reel.GetSymbol(index));
      background->symbolIndex = index;
      background->SetBG(reel.reelIndex);
      background->UpdaetBGForStop();
    };
    int count = 0;
    for (int index = 0; index < reel.AllSymbolsLength(); ++index) {
      if (!BackgroundOf(*reel.GetSymbol(index))) {
        // For wilds at 0 and 1 and another symbol at 2, the middle is 0. A full stack at 3, 4 and
        // 5 gets its background at 4.
        if (std::exchange(count, 0) == 2)
          putBackground(index - 2);  // the stack begins below the list
      } else if (++count == kStack) {
        putBackground(index - 1);
        count = 0;
      }
    }
    // Two wilds at the end belong to a stack whose third is still to be added; its middle is the
    // last symbol.
    if (count == 2) putBackground(reel.AllSymbolsLength() - 1);
    // ProcessWildBG goes on from this count. If 1 is left, the next wild added is the middle and
    // gets the background there.
    wildOrderDic_[reel.reelIndex] = count;
  });
}

void SlotMachine1040::InitSeven() {
  DoEachReel([this](VerticalReel1040& reel) {
    int count = 0;
    for (const Ref<Symbol>& symbol : reel.symbols) {
      // In a stack the second symbol gets order -1 and the third -2. The count wraps at three, so
      // a stack right after another starts again, and any symbol that isn't extra breaks the row.
      if (symbol->isExtra && count > 0) SetOrder(*symbol, -count);
      count = symbol->isExtra ? (count + 1) % kStack : 0;
    }
    sevenOrderDic_[reel.reelIndex] = count;
  });
}

void SlotMachine1040::AddOnSymbolAddedEvents() {
  DoEachReel([this](VerticalReel1040& reel) {
    // The index is copied into the handler, which is called long after this loop has ended.
    reel.OnSymbolAdded.Add(this, [this, index = reel.reelIndex](Ref<Symbol> symbol, int) {
      OnSymbolAdded(index, *symbol);
    });
  });
}

void SlotMachine1040::OnSymbolAdded(int reelIndex, Symbol& symbol) {
  ProcessWildBG(reelIndex, symbol);
  ProcessSevenOrder(reelIndex, symbol);
}

void SlotMachine1040::ProcessWildBG(int reelIndex, Symbol& symbol) {
  Ref<WildBG1040> background = BackgroundOf(symbol);
  int& count = wildOrderDic_[reelIndex];
  // Runs 1, 2, 3 and then 1 again, so stacks that touch each have their own middle; a symbol
  // without a background sets it to 0.
  count = background ? count % kStack + 1 : 0;
  // A count of 2 is possible only for a wild, so background is not null here.
  if (count == 2) background->SetBG(reelIndex);
}

void SlotMachine1040::ProcessSevenOrder(int reelIndex, Symbol& symbol) {
  int& count = sevenOrderDic_[reelIndex];
  count = symbol.isExtra ? count + 1 : 0;
  // The second in a row gets -1 and the third -2, the same orders that InitSeven gives.
  if (count >= 2) SetOrder(symbol, 1 - count);
}

void SlotMachine1040::SetSymbolIndexToWildBG(BaseReel& reel) {
  // Covers the symbols above and below the window too, as the middle of a stack may lie outside
  // it.
  for (int index = 0; index < reel.AllSymbolsLength(); ++index)
    if (Ref<WildBG1040> background = BackgroundOf(*reel.GetSymbol(index))) {
      background->symbolIndex = index;
      background->UpdaetBGForStop();
    }
}

}  // namespace slots::s1040
