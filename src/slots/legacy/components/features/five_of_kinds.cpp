/*
 * Picks the long lines out of the hub's current result and holds the flow while they are
 * celebrated. OnInit must run for each result, as it refills the line list and the flag.
 * OnStartAnimation then plays the cells, sets the trigger and waits until OnAnimationEnd clears
 * IsAnimation, after which the same list tells which cells to stop.
 */
#include "slots/legacy/components/features/five_of_kinds.h"

#include "slots/legacy/features/sticky_wild.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/loading/resource_finder.h"
#include "slots/legacy/reels/reel_manager.h"

namespace client::legacy {

FIELDS(SlotGameFiveOfKinds)

void SlotGameFiveOfKinds::OnInit() {
  if (!slotMachineStickyWildEvent)
    slotMachineStickyWildEvent = FindInScene<SlotMachineStickyWildEvent>();
  reelManager = SlotResourceFinder::GetCheckFinderComponent<ReelManager>(
      Hub().reelManager->CurrentReelManager);
  lineScoreList = Hub().Result().LineScores;
  // This filters a copy, so the hub's result keeps its shorter lines. A line with count 4 goes,
  // one with 5 stays.
  std::erase_if(lineScoreList, [](const LineScore& line) { return line.count < 5; });
  IsFiveOfKinds = !lineScoreList.empty();
}

Routine SlotGameFiveOfKinds::OnStartAnimation() {
  OnPlaySymbolAnimation();
  // Without an animation nothing would ever report its end.
  IsAnimation = effect || Hub().slotMachineAnimatorDirector;
  // The trigger comes after the flag is set: an end reported from inside this call would otherwise
  // be overwritten, and the wait would not finish.
  OnShowFiveOfKinds();
  co_await While([this] { return IsAnimation; });
  // Needed where nothing was animated, since OnAnimationEnd has not cleared it then.
  IsFiveOfKinds = false;
  OnStopSymAnimation();
}

void SlotGameFiveOfKinds::OnPlaySymbolAnimation() {
  reelManager->EachLineCell(lineScoreList, [&](int reel, int row, int64_t score) {
    reelManager->PlaySymbol(reel, row, score);
    if (slotMachineStickyWildEvent && score > 0) slotMachineStickyWildEvent->PlayAni(reel, row);
  });
}

void SlotGameFiveOfKinds::OnStopSymAnimation() {
  reelManager->EachLineCell(
      lineScoreList, [&](int reel, int row, int64_t) { reelManager->StopSymbol(reel, row); });
  if (slotMachineStickyWildEvent) slotMachineStickyWildEvent->StopAni();
}

void SlotGameFiveOfKinds::OnShowFiveOfKinds() {
  if (Ref<SlotMachineAnimatorDirector> director = Hub().slotMachineAnimatorDirector)
    director->SlotMachineSetTrigger("five_of_a_kind");
  else if (effect)
    effect->SetTrigger("five_of_a_kind");
}

void SlotGameFiveOfKinds::OnAnimationEnd() { IsAnimation = IsFiveOfKinds = false; }

}  // namespace client::legacy
