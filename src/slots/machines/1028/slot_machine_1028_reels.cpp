// What happens on the main reels while and after they land: anticipation, and wilds.
#include "slots/machines/1028/slot_machine_1028.h"
#include "slots/machines/common/common.h"

namespace slots::s1028 {

using Visual = SymbolVisualType;

// These are positions in the preset list of the reel effects, so reordering that list means
// changing them too.
constexpr int kLinkPreset = 0, kScatterPreset = 1;

// --- a reel lands

void SlotMachine1028::OnReelStateEndHandler(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  // Everything here happens once for a landing reel, at the end of its slowdown; the ends of other
  // states are ignored.
  if (state != ReelState::Slowdown) return;
  if (IsInFreespins()) DetectStackWild(*reel);
  CollectNormalWild(reelIndex, *reel);
  if (isScatterAppearInaRow_) DetectScatterAppear(*reel);
}

void SlotMachine1028::DetectStackWild(BaseReel& reel) {
  bool isFound = false;
  // Goes past the main rows, because a long wild can reach beyond them. With a half length of 2
  // and 3 main rows it looks at indices 1 to 4. Symbols that already show the visual are skipped,
  // so they are not restarted and do not bring the sound again.
  for (int i = 1; i < reel.SubSymbolsHalfLength() + reel.mainSymbolsLength; ++i) {
    Ref<Symbol> symbol = reel.GetSymbol(i);
    if (symbol->id != SYMBOL_WILD_LONG || symbol->GetVisual().visualType == Visual::Etc4) continue;
    symbol->SetVisual(Visual::Etc4);
    isFound = true;
  }
  if (isFound) Play(sndStackwildAppeared);
}

// Takes the wilds that are final as soon as the reel lands. Long and expanding ones are left
// alone, since they still have to move or spread, and CollectExpandedOrNudgeWilds sees to them.
void SlotMachine1028::CollectNormalWild(int reelIndex, BaseReel& reel) {
  for (int row = 0; row < reel.mainSymbolsLength; ++row) {
    Ref<Symbol> symbol = reel.GetMainSymbol(row);
    if (!symbol->isWild || (symbol->id != SYMBOL_WILD && symbol->id != SYMBOL_SCATTER_WILD))
      continue;
    symbol->SetVisual(Visual::Etc4);
    wildCollector->Collect(symbol->object->Position(), reelIndex, row);
  }
}

// Counts reels, not symbols: two scatters on one reel raise the count by one. If reels 0 and 1
// have one and reel 2 has none, the count stays at 2 and the caller no longer asks for reel 3.
void SlotMachine1028::DetectScatterAppear(BaseReel& reel) {
  isScatterAppearInaRow_ = false;
  for (const Ref<Symbol>& symbol : MainSymbols(reel)) {
    if (!IsScatterSymbol(symbol->id)) continue;
    symbol->SetVisual(Visual::Etc1);
    isScatterAppearInaRow_ = true;
  }
  if (!isScatterAppearInaRow_) return;
  // The count is used before it is raised, so the first reel takes the sound at index 0.
  Play(ItemAt(sndScatterAppear, appearedScatterCount_++));
  latestScatterAppearTime_ = Clock::Game();
}

// --- anticipation

void SlotMachine1028::ReelEffectStarted(int preset, int reelIndex, Ref<BaseReel>) {
  if (preset == kScatterPreset) {
    Play(sndReelEffectScatter);
    waitingFree_ = true;
  } else if (preset == kLinkPreset) {
    LogDebug("LinkReelEffectStarted. reel: {0}", reelIndex);
    Play(sndReelEffectLink);
    // Several reels can start this effect in one spin. The sound plays for each of them, but the
    // exchange lets the panel and the loop start once; a second loop would run beside the first.
    if (std::exchange(waitingLink_, true)) return;
    ShowDim(DimType::WaitLink);
    StartRoutine(PlayLinkSymbolLoop());
  }
}

void SlotMachine1028::ReelEffectStopped(int preset, int, Ref<SceneObject>) {
  // The sound is cut here only when the reels stop without their intervals.
  if (reelGroup->ignoreInterval)
    Stop(preset == kScatterPreset ? sndReelEffectScatter : sndReelEffectLink);
  if (preset == kScatterPreset) reelGroupHelper->SetVisualSymbolsByID(SCATTER_ID, Visual::Idle);
}

// Looks at the coins again and again, because further reels land while it runs. Coins that already
// show the visual are left out so that their animation does not restart. It ends once
// StopLinkLongSpin has cleared the flag.
Routine SlotMachine1028::PlayLinkSymbolLoop() {
  co_await Seconds(PlayLinkSymbolLoopDelay);
  while (waitingLink_) {
    for (const ShownSymbol& coin : ShownSymbols(*reelGroup, BN1)) {
      Ref<BaseReel> reel = reelGroup->GetReel(coin.reelIndex);
      // A reel in its slowdown no longer counts as spinning but has not come to rest, so both are
      // tested.
      bool hasLanded = !reel->IsSpinning() && reel->CurrentState != ReelState::Slowdown;
      if (hasLanded && coin.symbol->GetVisual().visualType != Visual::Etc3)
        coin.symbol->SetVisual(Visual::Etc3);
    }
    co_await NextFrame();  // a skipped wait takes none
    co_await WaitForSeconds(linkgSpineAccDuration);
  }
}

void SlotMachine1028::StopLinkLongSpin() {
  // Does nothing if no link anticipation has shown, as when only the scatter one brought
  // SpinEndState here.
  if (!std::exchange(waitingLink_, false)) return;
  HideDim(DimType::WaitLink);
  for (const ShownSymbol& coin : ShownSymbols(*reelGroup, BN1))
    if (coin.symbol->GetVisual().visualType == Visual::Etc3)
      coin.symbol->SetVisual(Visual::Etc7, 1);
}

void SlotMachine1028::OnSymbolAppearedHander(const ReelEffect::TriggeredInfo& info) {
  int column = info.symbolInfo.column;
  // The insert fails for a reel that has had its sound, so two coins on one reel make one sound.
  // SpinStartState clears the set.
  if (info.presetIndex != kLinkPreset || !linkSymbolAppearedInfo_.insert(column).second) return;
  LogDebug("PlayLinkAppearSFX: {0}", column);
  Play(ItemAt(sndLinkAppearArr, column));
}

void SlotMachine1028::OnReelSymbolVisualChanger(const ReelEffect::TriggeredInfo& info) {
  const ReelEffect::SymbolInfo& at = info.symbolInfo;
  Ref<Symbol> symbol = reelGroup->GetReel(at.column)->GetMainSymbol(at.row);
  if (symbol->id == BN1) symbol->GetComponent<LinkSymbol1028>()->Appear();
}

// --- wilds

// The first free spin starts slowly, and away from the stacked wilds that are being added.
Routine SlotMachine1028::AddWildsToFreeSpin() {
  constexpr int kLookAhead = 6;
  for (BaseReel& reel : reelGroup->Reels()) {
    ReelStrip& strip = reel.reelStrip;
    JumpToPositionWithout(strip, {std::string(SYMBOL_WILD_LONG), EMPTY_SYMBOL});
    strip.Jump(strip.CurrentIndex - kLookAhead);
  }
  DispatchUseSpinUI(false);
  isAddigWild_ = true;
  // Raises the time rate from 0, so the reels seem to start slowly. SpinEndState kills the tween
  // if the spin ends first.
  if (addWilsSpinTimeRateDuration > 0)
    addWildsAcceleration_ =
        Tween::Value(this, 0.f, addWilsSpinTimeRate, addWilsSpinTimeRateDuration,
                     [this](float rate) { reelGroupHelper->SetTimeRateAll(rate); })
            .SetEase(addWilsSpinAccelCurve);
  co_await Seconds(addWilsAnimDelay);
  DispatchUseSpinUI(false);
  addWilsAnim->SetActive(true);
  Play(sndAddWilds);
  co_await Seconds(addWilsAnimDuration);
  addWilsAnim->SetActive(false);
  // Releases SpinStartState, which waits for this flag.
  isAddigWild_ = false;
}

bool SlotMachine1028::NudgeLongWilds() {
  if (nudgeDataList.empty()) return false;
  Play(sndNudgeLaugh);
  Play(sndStackwildNudge);
  // The exchange empties the list at once, so a later spin without nudges returns false above and
  // does not repeat these.
  for (const NudgeData& nudge : std::exchange(nudgeDataList, {}))
    StartRoutine(NudgeLongWild(reelGroup->GetReel(nudge.reelIndex), nudge.nudgeCount));
  return true;
}

Routine SlotMachine1028::NudgeLongWild(Ref<BaseReel> reel, int count) {
  if (nudgeStartEffectSpawner) nudgeStartEffectSpawner->SpawnReelEffect(reel);
  // The distance is the count times the symbol height: a count of -2 moves the reel two cells
  // down, 1 moves it one cell up.
  co_await reel->MoveReel(static_cast<float>(count) * reel->symbolSize.y, nudgeDuration,
                          nudgeCurve);
  nudgeEndEffectSpawner->SpawnReelEffect(reel);
}

bool SlotMachine1028::ExpandWilds() {
  // The list is taken before any routine starts, so wilds that are added by an expansion do not
  // expand in their turn.
  std::vector<ShownSymbol> wilds = ShownSymbols(*reelGroup, SYMBOL_SCATTER_WILD_EX);
  for (const ShownSymbol& wild : wilds) StartRoutine(ExpandWild(wild));
  if (!wilds.empty()) Play(sndWildExpand);
  return !wilds.empty();
}

Routine SlotMachine1028::ExpandWild(ShownSymbol wild) {
  Ref<BaseReel> reel = reelGroup->GetReel(wild.reelIndex);
  wild.symbol->SetVisual(Visual::Etc2);
  co_await Seconds(expandAimDuration);
  // Nearest rows first, up to two away on both sides. On three rows a wild in row 1 gives copies
  // for rows 2 and 0; rows 3 and -1 are off the reel and give none.
  for (int step : {1, -1, 2, -2})
    if (Ref<Symbol> added = GetExpandedWild(*reel, wild.row + step))
      StartRoutine(MoveExpandedWild(added, reel, wild.row, wild.row + step));
}

// None for a row that is off the reel, or has a scatter to keep.
Ref<Symbol> SlotMachine1028::GetExpandedWild(BaseReel& reel, int row) {
  if (row < 0 || row >= reel.mainSymbolsLength) return {};
  const std::string& id = reel.GetMainSymbol(row)->id;
  if (id == SYMBOL_SCATTER_WILD_EX || id == SYMBOL_SCATTER_WILD) return {};
  // The copy is a plain wild under the reel's object. It belongs to no row until MoveExpandedWild
  // puts it there, so the old symbol stays visible meanwhile.
  Ref<Symbol> wild = reel.CreateSymbol(SYMBOL_WILD);
  wild->object->SetParent(reel.object);
  return wild;
}

Routine SlotMachine1028::MoveExpandedWild(Ref<Symbol> wild, Ref<BaseReel> reel, int startRow,
                                          int endRow) {
  auto step = static_cast<float>(std::abs(endRow - startRow));
  Vec3 start = reel->GetMainSymbol(startRow)->object->LocalPosition();
  wild->SetVisual(Visual::Etc2);
  // The depth depends on the distance, 0 for one row and 1 for two, so copies that set out from
  // the same cell do not lie at the same depth.
  wild->object->SetLocalPosition({start.x, start.y, step - 1});
  // A longer way takes longer: by default 0.75 seconds for one row and 1 second for two.
  co_await Tween::LocalMoveY(wild->object, reel->GetMainSymbol(endRow)->object->LocalPosition().y,
                             expandMoveDuration + expandMoveInterval * step)
      .SetEase(expandMoveCurve);
  // The row gets the wild on arrival. From then on ShownSymbols finds it there, and
  // CollectExpandedOrNudgeWilds can take it.
  reel->ChangeMainSymbol(endRow, wild);
}

Routine SlotMachine1028::CollectExpandedOrNudgeWilds() {
  co_await Seconds(collectWildPreDelay);
  for (const ShownSymbol& shown : ShownSymbols(*reelGroup)) {
    if (!wildCollector->CanCollect(shown.reelIndex, shown.row)) continue;
    // A long wild covers several cells, and a covered one is not a wild itself but shows the long
    // one through its delegate. Either way the cell counts, and the visual is set on the symbol
    // that is really drawn.
    Ref<Symbol> stacked = shown.symbol->GetVisualDelegate();
    if (!shown.symbol->isWild && (!stacked || stacked->id != SYMBOL_WILD_LONG)) continue;
    (shown.symbol->isWild ? shown.symbol : stacked)->SetVisual(Visual::Etc4);
    wildCollector->Add(shown.symbol->object->Position(), shown.reelIndex, shown.row);
  }
  if (!wildCollector->HasWilds()) co_return;
  wildCollector->CollectAll();
  // Leaves the flight some time before the machine goes on: 0.3 seconds with a win, 0.4 without
  // one when the next spin follows by itself. If the player has to start the next spin, there is
  // no wait.
  if (Info->SpinResult.WinGrade > WinGrade::None)
    co_await Seconds(0.3);
  else if (autoSpin || Info->IsRespin || (IsInFreespins() && !Info->IsFreespinEnd))
    co_await Seconds(0.4);
}

}  // namespace slots::s1028
