/*
 * Shows how many goldbars and counter spins each reel has collected. A Change call starts a
 * routine that triggers the mode animation, swaps the normal views for the super ones or back, and
 * hands each reel its entry of the list. The views turn these numbers into animator triggers and
 * remember them, so that the same state can be told in words. Calls for a single reel, clearing
 * and the description work on the set that currentCollectionType names.
 */
#include "slots/machines/1041/collection_hud_1041.h"

#include "engine/animation/animator.h"
#include "engine/content/word_table.h"
#include "engine/text/format.h"
#include "engine/ui/description.h"
#include "slots/framework/foundation/extensions.h"

namespace slots::s1041 {

FIELDS(CollectionView1041, goldbar1, goldbar2, goldbar3, counter)
FIELDS(CollectionHUD1041, rootAnim, normalCollectionViewList, superCollectionViewList)
METHODS(CollectionHUD1041, Clear)

// --- one reel

void CollectionView1041::OnCreated() {
  counter->object->SetActive(true);
  // A missing goldbar keeps its place with a null animator, so slot numbers stay the same on reels
  // with fewer bars.
  goldbars_ = {{{goldbar1}, {goldbar2}, {goldbar3}}};
  for (const GoldbarInfo& slot : goldbars_)
    if (slot.animator) slot.animator->object->SetActive(true);
}

void CollectionView1041::SetCounter(int64_t count, bool animation) {
  constexpr std::string_view kIdle[] = {TRIGGER_COUNTER_IDLE_0, TRIGGER_COUNTER_IDLE_1,
                                        TRIGGER_COUNTER_IDLE_2, TRIGGER_COUNTER_IDLE_3};
  count_ = count;
  // Clears triggers still pending from earlier calls, which could otherwise pull the counter out
  // of the idle state chosen below.
  if (!animation) LudraExtensions::ResetAllTriggers(*counter);
  counter->SetInteger(TRIGGER_COUNTER_COUNT, count);
  // With animation the integer alone is sent, and the animator's own transitions must react to it.
  if (animation) return;
  // Counts 0 to 3 jump straight to their idle state, so 2 sets idle2. Other values, such as -1 or
  // 4, turn the counter off.
  counter->SetTrigger(count >= 0 && count < std::ssize(kIdle) ? kIdle[count] : TRIGGER_COUNTER_OFF);
}

void CollectionView1041::SetGoldbarActive(int index, bool isOn, bool animation, bool forceUpdate) {
  // An index outside the range lands on the nearest slot: 5 changes slot 2.
  GoldbarInfo& slot = goldbars_[std::clamp(index, 0, 2)];
  // Without forceUpdate a slot already in the wanted state gets no trigger, so its animation does
  // not play again.
  if (slot.isOn == isOn && !forceUpdate) return;
  slot.isOn = isOn;
  if (!slot.animator) return;
  if (isOn)
    slot.animator->SetTrigger(animation ? TRIGGER_GOLDBAR_ON : TRIGGER_GOLDBAR_IDLE);
  else
    slot.animator->SetTrigger(animation ? TRIGGER_GOLDBAR_OFF : TRIGGER_GOLDBAR_OFF_IDLE);
}

void CollectionView1041::SetGoldbarsActiveAll(bool isOn, bool animation) {
  for (int i = 0; i < std::ssize(goldbars_); ++i) SetGoldbarActive(i, isOn, animation);
}

int CollectionView1041::GetGoldbarMaxCount() const {
  // Counts the slots that have an animator, so the result is 0 until OnCreated has filled them.
  return static_cast<int>(std::ranges::count_if(
      goldbars_, [](const GoldbarInfo& slot) { return static_cast<bool>(slot.animator); }));
}
int CollectionView1041::GetGoldbarActiveCount() const {
  return static_cast<int>(std::ranges::count(goldbars_, true, &GoldbarInfo::isOn));
}
Vec3 CollectionView1041::GetCounterPosition() const { return counter->object->Position(); }

std::string CollectionView1041::InWords() const {
  std::string bars = Format("{0}/{1}", GetGoldbarActiveCount(), GetGoldbarMaxCount());
  // A negative count means no counter: two of three bars then read as "2/3", while a count of 0 is
  // still told.
  return count_ < 0 ? bars : Format("{0} ({1})", bars, Say("{0} spins", count_));
}

// --- all reels

void CollectionHUD1041::Change(CollectionType type, CollectionInfoList infoList,
                               bool goldbarAnimation, bool counterAnimation,
                               float changeCollectionDelay) {
  Change(0, type, std::move(infoList), goldbarAnimation, counterAnimation, changeCollectionDelay);
}
void CollectionHUD1041::Change(float delay, CollectionType type, CollectionInfoList infoList,
                               bool goldbarAnimation, bool counterAnimation,
                               float changeCollectionDelay) {
  // The list is moved into the routine, which outlives this call when it has to wait.
  StartRoutine(ChangeRoutine(delay, type, std::move(infoList), goldbarAnimation, counterAnimation,
                             changeCollectionDelay));
}

Routine CollectionHUD1041::ChangeRoutine(float delay, CollectionType type,
                                         CollectionInfoList infoList, bool goldbarAnimation,
                                         bool counterAnimation, float changeCollectionDelay) {
  if (delay > 0) co_await Seconds(delay);
  bool isSuper = type == CollectionType::Super;
  rootAnim->SetTrigger(isSuper                        ? TRIGGER_MODE_SUPER
                       : type == CollectionType::Back ? TRIGGER_MODE_BACK
                                                      : TRIGGER_MODE_NORMAL);
  // Back is stored as Normal. The type changes before the second wait, so during that wait GetView
  // and SetCounter already reach the new set, although the old one is still on screen.
  currentCollectionType = isSuper ? CollectionType::Super : CollectionType::Normal;
  if (changeCollectionDelay > 0) co_await Seconds(changeCollectionDelay);

  for (const auto& view : normalCollectionViewList)
    view->object->SetActive(currentCollectionType == CollectionType::Normal);
  for (const auto& view : superCollectionViewList)
    view->object->SetActive(currentCollectionType == CollectionType::Super);
  // Entries match reels by position. A shorter list leaves the remaining reels as they are, and a
  // longer one makes GetView throw.
  for (int reel = 0; const CollectionInfo& info : infoList) {
    Ref<CollectionView1041> view = GetView(reel++);
    // A bonus count of 0 lights all the bars, whatever goldbarCount says, and those already lit
    // are not triggered again.
    if (info.bonusCount == 0) {
      view->SetGoldbarsActiveAll(true, goldbarAnimation);
    } else {
      // Fills from the first slot: a goldbarCount of 2 lights slots 0 and 1 and turns slot 2 off.
      // Forcing sends each trigger even if the state is unchanged.
      for (int slot = 0; slot < MAX_GOLDBAR_COUNT; ++slot)
        view->SetGoldbarActive(slot, info.goldbarCount > slot, goldbarAnimation, true);
    }
    view->SetCounter(info.bonusCount, counterAnimation);
  }
}

auto CollectionHUD1041::GetCurrentCollectionViewList() const
    -> const std::vector<Ref<CollectionView1041>>& {
  return currentCollectionType == CollectionType::Super ? superCollectionViewList
                                                        : normalCollectionViewList;
}
Ref<CollectionView1041> CollectionHUD1041::GetView(int reelIndex) const {
  // Uses at, so a reel index outside the current set throws std::out_of_range.
  return GetCurrentCollectionViewList().at(reelIndex);
}

void CollectionHUD1041::SetCounter(int reelIndex, int64_t count, bool animation) {
  GetView(reelIndex)->SetCounter(count, animation);
  LogDebug("CollectionView SetCounter - index : {0} , count : {1}", reelIndex, count);
}

void CollectionHUD1041::Clear() {
  // The set not in use keeps its values. The counter goes to its idle state for 0, not to off.
  for (const auto& view : GetCurrentCollectionViewList()) {
    view->SetCounter(0, false);
    view->SetGoldbarsActiveAll(false, false);
  }
}

void CollectionHUD1041::Describe(Description& out) {
  // The children are left out because the single line below sums up all reels, for instance
  // "Goldbars:  2/3  0/3" for two reels without counters.
  out.HideChildren();
  std::string line =
      currentCollectionType == CollectionType::Super ? "Super goldbars:" : "Goldbars:";
  for (const auto& view : GetCurrentCollectionViewList()) line += "  " + view->InWords();
  out.Line(line);
}

}  // namespace slots::s1041
