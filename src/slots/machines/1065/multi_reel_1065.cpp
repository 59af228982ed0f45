/*
 * Plays a free game on several reel sets at once, counts jackpot symbols down to open further sets
 * and holds back the last reels when many jackpots land. MultiReelFeature1065 keeps the state of
 * the game and passes orders to one item per set, while the counters on screen work on their own
 * copy of the needs. Init must run first, since it collects the reel groups that the other methods
 * index. SetFree and SetFreeSpinReel then prepare the sets, and a spin goes through SpinStart,
 * SpinPreStop, the reel state callbacks and ResultStartRoutine.
 */
#include "slots/machines/1065/multi_reel_1065.h"

#include "engine/ui/description.h"
#include "engine/ui/text_mesh.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1065/slot_machine_1065.h"
#include "slots/machines/common/common.h"

namespace slots::s1065 {

FIELDS(MultiReelFeatureUI1065, ani, unlockNeedNumtext, trailPosList)
FIELDS(MultiReelFeatureItem1065, machineItem, reelGroup, feed)
FIELDS(MultiReelFeature1065, multiReelUI, multiReelItemList, trailEffectRoot, trailEffect,
       spinTrailEffect, longSpinObject, rootAddValue, jackpotTrailDuration, unlcokReelDuration,
       longSpinExtraDelay, showLongSpinDelay, longSpinJackpotNum, sfxAppearJackpot, sfxJackpotTrail,
       sfxUnlock, sfxLongSpin)

// --- the counters

void MultiReelFeatureUI1065::SetFree(int unlockReelNum, const UnlockNeeds& unlockNeedNum,
                                     bool init) {
  unlockNeedNumList = unlockNeedNum;
  openSets_ = unlockReelNum;
  // With init, Step keeps its value and only the Free trigger fires. Otherwise Step is set before
  // the Idle trigger, so the number is in place when the trigger is handled.
  if (!init) ani->SetInteger(STEP_INT_NAME, unlockReelNum);
  ani->SetTrigger(init ? FREE_TRIGGER_NAME : IDLE_TRIGGER_NAME);
  UpdateFree(unlockNeedNumList);
}

void MultiReelFeatureUI1065::SetNormal() { ani->SetTrigger(NORMAL_TRIGGER_NAME); }

// Called when a trail lands. This copy of the needs is separate from the one in
// MultiReelFeature1065, which decides when a set opens; both must fall by one per jackpot symbol.
void MultiReelFeatureUI1065::MinusNeedNum() {
  for (int& need : unlockNeedNumList) --need;
  UpdateFree(unlockNeedNumList);
}

void MultiReelFeatureUI1065::UpdateFree(const UnlockNeeds& counts) {
  // Stops at the shorter list, so surplus counters keep their text and surplus needs are not
  // shown.
  for (size_t i = 0; i < std::min(counts.size(), unlockNeedNumtext.size()); ++i)
    unlockNeedNumtext[i]->text = std::to_string(counts[i]);
}

Vec3 MultiReelFeatureUI1065::GetReelTrailTargetPos(int reelNum) const {
  // reelNum counts open sets from 1: with one set open, entry 0 is the target. Zero would throw.
  Vec3 position = trailPosList.at(reelNum - 1)->Position();
  return {position.x, position.y, 0};
}

void MultiReelFeatureUI1065::UnlockReel(int reelNum) {
  openSets_ = reelNum;
  ani->SetInteger(STEP_INT_NAME, reelNum);
  ani->SetTrigger(OPEN_TRIGGER_NAME);
}

void MultiReelFeatureUI1065::Describe(Description& out) {
  out.HideChildren();
  // The first set is open from the start, so the first counter belongs to set 2.
  for (int set = 2; const Ref<TextMesh>& counter : unlockNeedNumtext) {
    out.Line(set <= openSets_
                 ? Format("Set {0} is open", set)
                 : Format("Set {0} opens after {1} more jackpot symbols", set, counter->text));
    ++set;
  }
}

// --- one set

int MultiReelFeatureItem1065::ItemIndex() const { return machineItem->index; }
void MultiReelFeatureItem1065::Describe(Description& out) {
  out.Line(Format("Set {0}", ItemIndex() + 1));
}

void MultiReelFeatureItem1065::SetReel(std::vector<std::string> symbolList, bool isContinue) {
  // Kept in a member because SetReel returns at once, while the routine reads the symbols two
  // frames later.
  setSymbolList = std::move(symbolList);
  StartRoutine(StartFreeMultiRoutine(isContinue));
}

Routine MultiReelFeatureItem1065::StartFreeMultiRoutine(bool isContinue) {
  // Starts again with all five reels; StickyWildSymbol takes the sticky ones out afterwards.
  spinOrderList.assign(SPIN_ORDERS.begin(), SPIN_ORDERS.end());
  if (!FeedToReelStrip()) co_return;
  co_await NextFrame();
  // Jumps within the strips, so they have to be fed before this.
  InitializeReels();
  co_await NextFrame();
  SetSymbol();
  // Has to follow SetSymbol, which writes every row and would cover the wilds. Without isContinue
  // the reels stay ordinary until StickyWildReel is called from outside.
  if (isContinue) StickyWildReel();
}

bool MultiReelFeatureItem1065::FeedToReelStrip() {
  std::vector<std::string> strips = slotMachine->Info->GetReelsAt(0);
  if (strips.empty()) {
    LogError(Format("Multi Reel ServerReels NULL. machine Index : {0}", ItemIndex()));
    return false;
  }
  // One scatter replaces the whole strip, not just that symbol. A plain text search is enough: in
  // SYMBOL_ID_LIST only the scatter contains "12", and neighbours such as "1,2" are split by the
  // comma.
  for (std::string& strip : strips)
    if (strip.empty() || strip.find(SCATTER_SYMBOL_ID) != strip.npos) strip = DEFAULT_STRIP;
  feed->Feed(strips);
  return true;
}

void MultiReelFeatureItem1065::ReelStripRandomJump() {
  // All sets are fed from the same server entry, so random positions keep them from running in
  // step.
  for (const ReelGroup::ReelInfo& info : GetReelInfoList())
    info.reel->reelStrip.Jump(RandomInt(0, info.reel->reelStrip.Length()));
}

void MultiReelFeatureItem1065::InitializeReels() {
  ReelStripRandomJump();
  for (const ReelGroup::ReelInfo& info : GetReelInfoList()) {
    info.reel->Initialize();
    // Only a placeholder in row 0, which SetSymbol overwrites a frame later.
    info.reel->ChangeMainSymbol(0, GetRandomSymbolID())
        ->SetVisual(SymbolVisualType::Idle, FREE_SYMBOL_INDEX);
  }
}

std::string MultiReelFeatureItem1065::GetRandomSymbolID() const {
  // Draws from this class's own list of ids 1 to 6; the list of the same name in
  // MultiReelFeature1065 goes up to 10.
  return *DrawOne(NORMAL_SYMBOL_ID_LIST);
}

void MultiReelFeatureItem1065::SetSymbol() {
  // Deals the list out reel by reel, then row by row. With three rows, reel 2 row 1 takes entry 7,
  // and five reels use up exactly the 15 ids; more rows would make at() throw.
  for (size_t next = 0; const ReelGroup::ReelInfo& info : GetReelInfoList()) {
    for (int row = 0; row < reelGroup->Row(); ++row)
      info.reel->ChangeMainSymbol(row, setSymbolList.at(next++));
    info.reel->SetVisualAllSymbols(SymbolVisualType::Idle, FREE_SYMBOL_INDEX);
  }
}

void MultiReelFeatureItem1065::SpinStart() {
  // The list lacks the sticky reels, so they keep their wilds while the others turn.
  slotMachine->SetSpinReelIndexAt(ItemIndex(), spinOrderList);
  reelGroup->isSpinSkipOnce = spinOrderList.empty();  // an empty list would start all reels
}

void MultiReelFeatureItem1065::StickyWildReel() {
  for (int reel : SPIN_ORDERS)
    if (stickyReelIndex[reel] > 0) StickyWildSymbol(reel);
}

void MultiReelFeatureItem1065::StickyWildSymbol(int reelIndex) {
  for (int row = 0; row < reelGroup->Row(); ++row)
    reelGroup->GetReel(reelIndex)->ChangeMainSymbol(row, WILD_SYMBOL_ID);
  // Erases by value, so a repeated call for the same reel finds nothing and does no harm.
  std::erase(spinOrderList, reelIndex);
}

// --- the free game begins

void MultiReelFeature1065::Init(Ref<SlotMachine1065> machine) {
  slotMachine = machine;
  spinTrailEffect->object->SetActive(false);
  spinTrailEffect->object->SetParent(machine->MachineUI->root);
  spinTrailEffect->object->SetLocalScale({1, 1, 1});
  trailEffectPool = {trailEffect, trailEffectRoot, TRAIL_EFFECT_MAX_NUM};
  for (const Ref<MultiReelFeatureItem1065>& item : multiReelItemList) {
    item->Init(machine);
    // The position in this list is the set number used everywhere below, so the order of
    // multiReelItemList decides which set opens next. A second Init would append the groups again.
    Ref<ReelGroup> reels = reelGroupList.emplace_back(item->GetReelGroup());
    reels->OnStateEnd.Add(this, &MultiReelFeature1065::OnReelStateEnd);
    reels->OnStateStart.Add(this, &MultiReelFeature1065::OnReelStateStart);
  }
}

void MultiReelFeature1065::SetFree(int reelNum, const UnlockNeeds& needNumList, bool init) {
  // Keeps the number usable as a bound and an index: 0 becomes 1, and 5 becomes 4.
  unlockReelNum = std::clamp(reelNum, 1, MAX_UNLOCK_NUM);
  unlockNeedNumList = needNumList;
  multiReelUI->SetFree(unlockReelNum, needNumList, init);
}

void MultiReelFeature1065::SetFreeSpinReel(StickyReels stickyList, bool isContinue) {
  using enum SymbolVisualType;
  stickyWildList = stickyList;
  // The substitutes are global, so the old ones go first and repeated calls do not pile up. The
  // new ones point index 0 of four looks to the free game's index.
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  for (std::string_view id : SYMBOL_ID_LIST)
    for (SymbolVisualType look : {Idle, Hit, Appear, Etc1})
      Symbol::AddSubstituteVisualAtGlobal(id, look, 0, look,
                                          MultiReelFeatureItem1065::FREE_SYMBOL_INDEX);
  // Drawn once, so every set starts with the same picture.
  std::vector<std::string> symbols = GetRandomSetSymbolList();
  for (const Ref<MultiReelFeatureItem1065>& item : multiReelItemList) {
    // The sticky reels must be known before SetReel starts the routine that reads them.
    item->Set(stickyList);
    item->SetReel(symbols, isContinue);
  }
}

std::vector<std::string> MultiReelFeature1065::GetRandomSetSymbolList() const {
  std::vector<std::string> ids(MAX_SYMBOL_NUM);
  for (std::string& id : ids) id = *DrawOne(NORMAL_SYMBOL_ID_LIST);
  return ids;
}

void MultiReelFeature1065::StickyWildReel() {
  for (const Ref<MultiReelFeatureItem1065>& item : multiReelItemList) item->StickyWildReel();
}

void MultiReelFeature1065::SetWildVisual(SymbolVisualType type) {
  for (const Ref<ReelGroup>& reels : reelGroupList)
    ReelGroupHelper(reels).SetVisualSymbolsByID(MultiReelFeatureItem1065::WILD_SYMBOL_ID, type);
}

// --- a spin

void MultiReelFeature1065::SpinStart() {
  jackpotCount = jackpotSoundIdx = 0;
  isForceStop = false;
  for (const Ref<MultiReelFeatureItem1065>& item : multiReelItemList) item->SpinStart();
  for (const Ref<ReelGroup>& reels : reelGroupList) reels->ignoreInterval = false;
}

// Finds the first reel to hold back, which is the one after the reel that completes the needed
// count. With 4 needed and 1, 0, 2, 0, 1 jackpots in the first set, the count reaches 4 on reel 4
// and the result is 5, the first reel of the second set. A set with too few symbols ends the
// search without a result.
std::optional<int> MultiReelFeature1065::FirstLongSpinReel(
    const std::vector<std::vector<int>>& symsList) const {
  int64_t count = 0;
  for (int set = 0; set < std::min<int64_t>(unlockReelNum, std::ssize(symsList)); ++set) {
    const std::vector<int>& syms = symsList[set];
    if (syms.size() < MAX_SYMBOL_NUM) break;
    auto columns = SlotMachineUtils::ConvertSymsToList(syms, MAX_REEL_NUM, Set(set).Row());
    for (int reel = 0; reel < MAX_REEL_NUM; ++reel) {
      count += std::ranges::count(columns[reel], JACKPOT_SYMBOL_ID);
      if (count >= longSpinJackpotNum) return set * MAX_REEL_NUM + reel + 1;
    }
  }
  return {};
}

void MultiReelFeature1065::SpinPreStop(const std::vector<std::vector<int>>& symsList) {
  // Reset before the early return, so that a forced stop does not leave the plan of the previous
  // spin active.
  isLongSpin = false;
  startLongSpinReelItemIdx = 0;
  if (isForceStop) return;
  // With two open sets this is 10. If no reel was found, or the count was completed on the very
  // last reel, the loop does not run and nothing is delayed.
  int end = unlockReelNum * MAX_REEL_NUM;
  for (int at = FirstLongSpinReel(symsList).value_or(end); at < end; ++at) {
    auto [set, reel] = std::div(at, MAX_REEL_NUM);
    // Sticky reels do not turn, so a delay on them would hold up nothing.
    if (stickyWildList[reel] > 0) continue;
    Set(set).SetExtraStopDelayTime(reel, longSpinExtraDelay);
    // True only for the first delayed reel, whose set is where the effect may begin.
    if (!std::exchange(isLongSpin, true)) startLongSpinReelItemIdx = set;
  }
}

void MultiReelFeature1065::ForceStop() {
  // Sets isForceStop, which also keeps a later SpinPreStop from planning new delays; the delays
  // already given are removed below.
  SpinEndState();
  for (const Ref<ReelGroup>& reels : reelGroupList) reels->ClearExtraStopDelayTimes();
}

void MultiReelFeature1065::SpinEndState() {
  isForceStop = true;
  HideLongSpin();
}

void MultiReelFeature1065::HideLongSpin() {
  Stop(sfxLongSpin);
  longSpinObject->SetActive(false);
}

int MultiReelFeature1065::SetOf(Ref<BaseReel> reel) const {
  auto holds = [&](const Ref<ReelGroup>& reels) {
    return std::ranges::count(reels->reelInfoList, reel, &ReelGroup::ReelInfo::reel) > 0;
  };
  // A reel found in no group yields the size of the list, which is past the last set.
  return static_cast<int>(std::ranges::find_if(reelGroupList, holds) - reelGroupList.begin());
}

void MultiReelFeature1065::OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  // The effect moves on as soon as a reel slows down. After column 4 of set 0, or if only sticky
  // columns are left, the search continues at column 0 of set 1.
  int set = SetOf(reel), column = reelIndex + 1;
  while (column < MAX_REEL_NUM && stickyWildList[column] > 0) ++column;
  if (column == MAX_REEL_NUM) {
    ++set;
    column = 0;
  }
  Ref<BaseReel> next;
  if (isLongSpin && set < unlockReelNum && set >= startLongSpinReelItemIdx)
    next = GetNextReel(set, column);
  if (next && !isForceStop)
    StartRoutine(ShowReelEffect(next));
  else
    HideLongSpin();
}

Ref<BaseReel> MultiReelFeature1065::GetNextReel(int reelIdx, int columIdx) const {
  // Only the first set is searched from the given column: from set 1, column 3, it checks columns
  // 3 and 4 and then set 2 from column 0.
  for (int set = reelIdx; set < MAX_UNLOCK_NUM; ++set, columIdx = 0)
    for (int column = columIdx; column < MAX_REEL_NUM; ++column)
      if (Set(set).GetExtraStopDelayTime(column) > 0) return Set(set).GetReel(column);
  return {};
}

Routine MultiReelFeature1065::ShowReelEffect(Ref<BaseReel> reel) {
  co_await Seconds(showLongSpinDelay);
  // The reel may have stopped during the wait, and the effect must not appear over a resting reel.
  if (!reel->IsBusy()) co_return;
  if (!sfxLongSpin->IsInPlay()) Play(sfxLongSpin);
  longSpinObject->SetActive(true);
  longSpinObject->SetPosition(reel->object->Position());
}

void MultiReelFeature1065::OnReelStateEnd(int, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  // NumberAll stands first, so it also runs for reels of closed sets; only the sound is limited to
  // open ones.
  if (JackpotSymbol1065::NumberAll(*reel, jackpotCount) && SetOf(reel) < unlockReelNum)
    PlayRising(sfxAppearJackpot, jackpotSoundIdx);
  // A ShowReelEffect that was still waiting at the forced stop can show the effect afterwards, so
  // each reel that finishes hides it again.
  if (isForceStop) HideLongSpin();
}

// --- its jackpot symbols

// The symbols of a set that opens meanwhile count too.
Routine MultiReelFeature1065::ResultStartRoutine() {
  for (int set = 0; set < unlockReelNum; ++set)
    for (int column = 0; column < MAX_REEL_NUM; ++column)
      for (int row = Set(set).Row() - 1; row >= 0; --row) {
        // With all sets open no need is left to count down, and GetNextUnlockNeedNum would read
        // past the three entries. Given needs of 3, 6 and 9 and one open set, seven jackpots open
        // two sets and leave the last need at 2.
        if (unlockReelNum == MAX_UNLOCK_NUM) co_return;
        Ref<Symbol> symbol = Set(set).GetReel(column)->GetMainSymbol(row);
        if (symbol->id != JACKPOT_SYMBOL_ID) continue;
        Play(sfxJackpotTrail);
        // The target is the counter of the next closed set. The callback runs later, hence the
        // check that the UI still exists.
        Fly(trailEffectPool, symbol->object->Position(),
            multiReelUI->GetReelTrailTargetPos(unlockReelNum), [ui = multiReelUI] {
              if (ui) ui->MinusNeedNum();
            });
        co_await Seconds(jackpotTrailDuration);
        MinusUnlockNeedNum();
        // Awaited before the next symbol, so that its trail already flies to the following
        // counter.
        if (GetNextUnlockNeedNum() <= 0) co_await UnlockReelRountine();
      }
}

Routine MultiReelFeature1065::UnlockReelRountine() {
  Play(sfxUnlock);
  spinTrailEffect->object->SetActive(true);
  // Takes its start from the counter of the set being opened, so it must run before unlockReelNum
  // is raised below. The spins are added only when the trail arrives.
  spinTrailEffect->Play(multiReelUI->GetReelTrailTargetPos(unlockReelNum),
                        slotMachine->MachineUI->root->Position() + rootAddValue,
                        [trail = spinTrailEffect, machine = slotMachine] {
                          if (!trail || !machine) return;
                          trail->object->SetActive(false);
                          machine->AddFreeSpinCount();
                        });
  multiReelUI->UnlockReel(++unlockReelNum);
  co_await Seconds(unlcokReelDuration);
}

int MultiReelFeature1065::GetNextUnlockNeedNum() const {
  return unlockNeedNumList.at(unlockReelNum - 1);
}

void MultiReelFeature1065::MinusUnlockNeedNum() {
  // Needs of sets already open fall below zero, which does not matter here because only the entry
  // of the next closed set is read.
  for (int& need : unlockNeedNumList) --need;
}

}  // namespace slots::s1065
