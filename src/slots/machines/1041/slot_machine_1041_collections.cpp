// The goldbars that the reels collect, and the golden wild reels that they make.
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "slots/machines/1041/slot_machine_1041.h"
#include "slots/machines/common/common.h"

namespace slots::s1041 {
namespace {

constexpr int kFullGoldbars = CollectionHUD1041::MAX_GOLDBAR_COUNT;
constexpr int kFullCounter = CollectionHUD1041::MAX_COUNTER_COUNT;

// Holds a reference, so the vector must outlive the wait; an empty vector ends it at once.
auto UntilAllEnd(const std::vector<RoutineHandle>& routines) {
  return While([&routines] { return std::ranges::any_of(routines, &RoutineHandle::IsRunning); });
}

}  // namespace

// --- what the server says

void SlotMachine1041::SetupCollectionInfo() {
  auto reels = static_cast<size_t>(Info->ReelColumn);
  goldbarFlights_.resize(reels);
  goldbarViews_.resize(reels);
  currCollectionInfoList.resize(reels);
  SyncCollectionInfoListWithServer(currCollectionInfoList);
  // Equal lists mean that nothing counts as newly collected on entry.
  prevCollectionInfoList = currCollectionInfoList;
}

// What the answer lacks reads as an empty collection without a counter.
void SlotMachine1041::SyncCollectionInfoListWithServer(CollectionInfoList& list) const {
  Extras extras = SpinExtras(*Info);
  extras.Require(EXTRA_BONUS_COUNT_START_INDEX + Info->ReelColumn);
  for (int reel = 0; CollectionInfo & info : list) {
    info.goldbarCount =
        std::clamp<int64_t>(extras.At(EXTRA_GOLDBAR_COUNT_START_INDEX + reel), 0, kFullGoldbars);
    // The default -1 means no counter, since 0 is still a valid one. The index moves on only here,
    // after both reads for the reel.
    info.bonusCount = extras.At(EXTRA_BONUS_COUNT_START_INDEX + reel++, -1);
  }
}

void SlotMachine1041::UpdateAllCollectionsInfoList() {
  // Call this once per answer: a second call would make both lists equal, and the change to
  // animate would be lost.
  prevCollectionInfoList = currCollectionInfoList;
  SyncCollectionInfoListWithServer(currCollectionInfoList);
}

void SlotMachine1041::ResetAllCollectionsInfoList() {
  std::ranges::fill(currCollectionInfoList, CollectionInfo());
  std::ranges::fill(prevCollectionInfoList, CollectionInfo());
}

// Takes one spin off each running counter: 2 becomes 1, 0 becomes -1 and puts out the goldbars of
// that reel, and -1 is left alone. The list passed in is changed as well as the view.
void SlotMachine1041::ReduceAllCollectionsBonusCount(CollectionInfoList& list) {
  bool isCounting = false;
  for (int reel = 0; CollectionInfo & info : list) {
    // The index moves on before the skip below, or later reels would get the wrong view.
    Ref<CollectionView1041> view = collectionHUD->GetView(reel++);
    if (info.bonusCount < 0) continue;
    view->SetCounter(--info.bonusCount, true);
    if (info.bonusCount < 0)
      view->SetGoldbarsActiveAll(false, true);
    else
      isCounting = true;
  }
  if (isCounting) Play(reduceCountSFX);
}

bool SlotMachine1041::IsGoldbarChanged() const {
  return !std::ranges::equal(
      currCollectionInfoList, prevCollectionInfoList, [](const auto& curr, const auto& prev) {
        // A count that falls to 0 is no gain, so 2 to 0 is ignored; 3 to 1 is a new collection and
        // counts.
        return curr.goldbarCount == prev.goldbarCount || curr.goldbarCount == 0;
      });
}

// --- golden wilds

void SlotMachine1041::SetupGoldenWilds() {
  for (int reel = 0; reel < reelGroup->Column(); ++reel) {
    auto wild = SceneObject::Create(Format("GoldenWild({0})", reel), object)
                    ->AddComponent<GoldenWild1041>();
    wild->Initialize(*reelGroup->GetReel(reel), goldenWildFrontTemplate, goldenWildBackTemplate,
                     goldenWildHideDuration);
    goldenWildList.push_back(wild);
  }
  UpdateGoldenWilds(currCollectionInfoList, {.immediately = true, .checkGoldenSymbols = true});
}

void SlotMachine1041::UpdateGoldenWilds(const CollectionInfoList& list, GoldenWildUpdate how) {
  for (int reel = 0; reel < std::ssize(list); ++reel) {
    const CollectionInfo& info = list[reel];
    GoldenWild1041& wild = *goldenWildList.at(reel);
    // A counter of 0 fits both branches: a hidden wild would be shown and a shown one hidden.
    // SpinStopState therefore shows with ignoreHide and hides with ignoreShow. A counter that goes
    // 2, 1, 0 keeps the wild through the stops that find 2 and 1 and hides it at the one that
    // finds 0.
    if (info.bonusCount >= 0 && info.goldbarCount == kFullGoldbars && !wild.IsShow() &&
        (!how.checkGoldenSymbols || ContainsGoldenSymbolsInReel(reel))) {
      if (how.ignoreShow) continue;
      if (how.immediately) {
        wild.ShowImmediately();
        continue;
      }
      float delay = Info->IsFreespin || autoSpin ? goldenWildShowDelayWhenAutoSpin : 0;
      wild.Show(goldenWildInterval, delay);
      if (goldenWildStartSFX) goldenWildStartSFX->PlayWithDelay(delay);
    } else if (info.bonusCount <= 0 && wild.IsShow() && !how.ignoreHide) {
      how.immediately ? wild.HideImmediately() : wild.Hide();
    }
  }
}

// All main symbols must be golden, not just one: 27, 28 and 20 pass, but a single 12 fails the
// reel. An id that is no number reads as 0 and fails it too.
bool SlotMachine1041::ContainsGoldenSymbolsInReel(int reelIndex) const {
  Ref<BaseReel> reel = reelGroup->GetReel(reelIndex);
  for (const Ref<Symbol>& symbol : MainSymbols(*reel))
    if (text::Parse<int>(symbol->id).value_or(0) < GOLDEN_SYMBOL_ID_MIN) return false;
  return true;
}

void SlotMachine1041::HideAllGoldenWilds() {
  for (const auto& wild : goldenWildList) wild->HideImmediately();
}

// --- collecting, beside the win display

void SlotMachine1041::UpdateCollections() {
  collection_.Stop();
  collection_ = StartRoutine(CollectionRoutine());
}

// What was still to be lit belongs to another bet.
void SlotMachine1041::StopCollecting() {
  collection_.Stop();
  for (RoutineHandle& view : goldbarViews_) view.Stop();
  // A stopped routine never reaches the line that clears this, and SpinStopState could then wait
  // without end.
  isGoldbarCollecting_ = false;
}

Routine SlotMachine1041::CollectionRoutine() {
  // Noted before the waits, which a newer stop can overtake. If this is answer 7 and the lists
  // have moved on to 8, the counters of 7 are in the previous list, already lowered by that stop.
  int64_t answer = Info->SpinResult.UpdatedCount;
  bool startsSuperFree = IsSuperFree && Info->IsFreespinStart && !Info->IsExtraSpin;
  co_await StartAllGoldbarsEffect();
  co_await UpdateAllGoldbarsView(!startsSuperFree);
  co_await Seconds(counterDelay);
  if (startsSuperFree)
    FillCountersForSuperFree();
  else  // the stop of a newer spin moves the lists on
    UpdateCounters(answer == answerInLists_ ? currCollectionInfoList : prevCollectionInfoList);
  co_await NextFrame();
}

void SlotMachine1041::UpdateCounters(const CollectionInfoList& list) {
  for (size_t i = 0; i < list.size(); ++i) {
    collectionHUD->SetCounter(static_cast<int>(i), list[i].bonusCount, true);
    if (currCollectionInfoList[i].bonusCount == kFullCounter) AnnounceRefill(static_cast<int>(i));
  }
}

// The answer has the collections of the super free spins already, so the views decide.
void SlotMachine1041::FillCountersForSuperFree() {
  std::vector<int> fullReels;
  bool isNewlyFull = false;
  for (int reel = 0; reel < Info->ReelColumn; ++reel) {
    int lit = collectionHUD->GetView(reel)->GetGoldbarActiveCount();
    if (lit < kFullGoldbars) continue;
    fullReels.push_back(reel);
    // Lit 3 against 1 before is newly full, 3 against 3 is not. One newly full reel is enough to
    // refill all the full ones.
    isNewlyFull |= lit > prevCollectionInfoList[reel].goldbarCount;
  }
  if (!isNewlyFull) return;
  for (int reel : fullReels) {
    collectionHUD->SetCounter(reel, kFullCounter, true);
    AnnounceRefill(reel);
  }
}

void SlotMachine1041::AnnounceRefill(int reelIndex) const {
  // A wild that is not up yet has its own start sound, so only a standing one counts as refilled.
  if (!goldenWildList[reelIndex]->IsShow()) return;
  LogDebug("Refill bonus - reel index : {0}", reelIndex);
  if (!Info->SpinResult.IsBigWin()) Play(goldenWildRefillSFX);
}

// --- flights

void SlotMachine1041::SetupGoldbarEffect() {
  goldbarEffectRoot_ = SceneObject::Create("GoldbarEffects", reelGroup->object);
  goldbarEffectPool_ = GameObjectPoolExtensions::CreatePool(
      goldbarEffectTemplate, "GoldbarEffectPool", reelGroup->object, reelGroup->Column());
}

Routine SlotMachine1041::StartAllGoldbarsEffect() {
  for (size_t i = 0; i < goldbarFlights_.size(); ++i) {
    goldbarFlights_[i].Stop();
    goldbarFlights_[i] =
        StartRoutine(StartGoldbarEffect(static_cast<int>(i), prevCollectionInfoList[i].goldbarCount,
                                        currCollectionInfoList[i].goldbarCount));
  }
  // Ends when the last effect arrives; the closing effects may still be running.
  co_await UntilAllEnd(goldbarFlights_);
}

Routine SlotMachine1041::StartGoldbarEffect(int reelIndex, int64_t prev, int64_t curr) {
  if (prev == curr || curr == 0) co_return;
  LogDebug("Collection - Reel Index : {0} , GoldBar Added : {1}", reelIndex,
           curr < prev ? curr : curr - prev);
  Ref<BaseReel> reel = reelGroup->GetReel(reelIndex);
  int row = 0;
  while (row < reel->mainSymbolsLength && !reel->GetMainSymbol(row)->isBonus) ++row;
  // Only the first bonus symbol sends an effect, and without one nothing flies; the lights change
  // all the same.
  if (row == reel->mainSymbolsLength) co_return;

  Play(goldbarEffectSFX);
  Ref<GoldbarEffect1041> effect = goldbarEffectPool_.Get();
  effect->object->SetParent(goldbarEffectRoot_);
  effect->object->SetPosition(Vec2(reel->GetMainSymbol(row)->object->Position()));
  effect->Play();
  Vec2 counter = collectionHUD->GetView(reelIndex)->GetCounterPosition();
  Tween move = Tween::Move(effect->object, counter, goldbarEffectMoveDuration)
                   .SetEase(goldbarEffectMoveCurve);
  co_await WaitForSeconds(goldbarEffectMoveDuration);
  // End the tween before the effect stops and returns to the pool, so that it cannot move a reused
  // one.
  move.Kill();
  // The slot index of the last goldbar: a count of 3 gives 2. The check at the top keeps it from
  // falling below 0.
  effect->Stop(static_cast<int>(curr) - 1, goldbarEffectEndDuration,
               [this, effect] { goldbarEffectPool_.Return(effect); });
}

// --- lights

Routine SlotMachine1041::UpdateAllGoldbarsView(bool updateWithServer) {
  isGoldbarCollecting_ = true;
  for (size_t i = 0; i < goldbarViews_.size(); ++i) {
    int reel = static_cast<int>(i);
    goldbarViews_[i].Stop();
    int64_t count =
        updateWithServer ? currCollectionInfoList[i].goldbarCount : CountGoldbarsOnReel(reel);
    goldbarViews_[i] =
        StartRoutine(UpdateGoldbarView(reel, prevCollectionInfoList[i].goldbarCount, count));
  }
  co_await UntilAllEnd(goldbarViews_);
  isGoldbarCollecting_ = false;
}

// A reel without goldbar symbols keeps its count.
int64_t SlotMachine1041::CountGoldbarsOnReel(int reelIndex) const {
  Ref<BaseReel> reel = reelGroup->GetReel(reelIndex);
  int count = 0;
  // Goldbars add up over the reel but stop at full: symbols with 2 and 2 give 3, not 4.
  for (const Ref<Symbol>& symbol : MainSymbols(*reel))
    count = std::min(count + GoldbarsOf(symbol->id), kFullGoldbars);
  LogDebug("currentGoldbarCnt reel : {0} , cnt : {1}", reelIndex, count);
  if (count > 0) return count;
  int64_t kept = prevCollectionInfoList[reelIndex].goldbarCount;
  LogDebug("zero currentGoldbarCnt reel : {0} , cnt : {1}", reelIndex, kept);
  return kept;
}

Routine SlotMachine1041::UpdateGoldbarView(int reelIndex, int64_t prev, int64_t curr) {
  Ref<CollectionView1041> view = collectionHUD->GetView(reelIndex);
  if (curr == 0) {
    view->SetGoldbarsActiveAll(false, true);
    co_return;
  }
  // Unchanged counts catch up with the view: if 2 are due but an interrupted run lit only 1, slot
  // 1 is lit now.
  if (curr == prev) prev = view->GetGoldbarActiveCount();
  if (curr < prev) prev = 0;  // the collection has begun again
  const Ref<SoundPlayer> sounds[] = {bonusCountingSFX1, bonusCountingSFX2, bonusCountingSFX3};
  // From 1 to 3 this lights slots 1 and 2 with one interval between them; no wait follows the
  // last.
  for (int slot = static_cast<int>(prev); slot < curr; ++slot) {
    view->SetGoldbarActive(slot, true, true);
    // The sounds array has three entries, so the view's maximum must not exceed three.
    if (slot < view->GetGoldbarMaxCount()) Play(sounds[slot]);
    if (slot + 1 < curr) co_await Seconds(goldbarInterval);
  }
}

}  // namespace slots::s1041
