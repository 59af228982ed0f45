/*
 * Cracks the bottles of the free spin popup in random order and puts the number of free spins on
 * the result popup. Enabling the popup restores all bottles and shuffles a fresh queue, from whose
 * back each CrackBottle call takes one.
 */
#include "slots/machines/1074/popups_1074.h"

#include "engine/ui/text.h"
#include "slots/framework/reels/effects/shake_helper.h"
#include "slots/machines/common/common.h"

namespace slots::s1074 {

FIELDS(FreeSpinPopup1074, bottleCrackTriggerName, bottleShakeID, bottleAnimList, bottleShakeTrigger,
       crackSFX)
METHODS(FreeSpinPopup1074, CrackBottle)
FIELDS(ResultWinPopup1074, totalFreeSpinText)

void FreeSpinPopup1074::OnEnabled() {
  Base::OnEnabled();
  ResetBottles();
}

void FreeSpinPopup1074::ResetBottles() {
  for (const Ref<Animator>& bottle : bottleAnimList) Reactivate(bottle->object);
  bottleAnimQueue_ = bottleAnimList;
  LudraExtensions::Shuffle(bottleAnimQueue_);
}

void FreeSpinPopup1074::CrackBottle() {
  // The shake comes with every call, but once the queue is empty no bottle cracks and no sound
  // plays.
  if (bottleShakeTrigger) bottleShakeTrigger->Shake(bottleShakeID);
  if (bottleAnimQueue_.empty()) return;
  bottleAnimQueue_.back()->SetTrigger(bottleCrackTriggerName);
  bottleAnimQueue_.pop_back();
  Play(crackSFX);
}

void ResultWinPopup1074::Initialize(int64_t coins, int totalFreeSpins, bool enableAutoClose,
                                    std::function<void()> onShare) {
  totalFreeSpinText->text = std::to_string(totalFreeSpins);
  Base::Initialize(coins, enableAutoClose, std::move(onShare));
}

}  // namespace slots::s1074
