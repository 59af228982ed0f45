/*
 * Drives three small panels: a row of stars that counts towards super free spins, a bet panel that
 * closes itself, and a result popup that picks its opening sound. The first only answers calls,
 * the second runs on its own timer routine, and the third asks the machine whether the free spins
 * were super.
 */
#include "slots/machines/1041/panels_1041.h"

#include "engine/text/format.h"
#include "engine/ui/description.h"
#include "engine/ui/renderer.h"
#include "slots/machines/1041/slot_machine_1041.h"
#include "slots/machines/common/common.h"

namespace slots::s1041 {

FIELDS(SuperBonusHUD1041, starList, starSortingOrder, titleSortingGroup, title, shadow)
FIELDS(BetInfoView1041, animator, duration, closeDuration)
FIELDS(ResultWinPopup1041, normalSound, superSound, slotMachine)

// --- the stars

void SuperBonusHUD1041::OnCreated() {
  for (const Ref<Animator>& star : starList) star->object->SetActive(true);
  SetShadowActive(true);
}

// Triggers only the stars whose state differs between the old and the new count: going from 3 to 5
// lights the stars at index 3 and 4. The title can play even when the count stays the same.
void SuperBonusHUD1041::SetCount(int count, bool useAnimation, bool playTitleAnimation) {
  int before = std::exchange(count_, count);
  for (int i = 0; i < std::ssize(starList); ++i) {
    bool isLit = i < count;
    if (isLit == (i < before)) continue;
    starList[i]->SetTrigger(isLit ? (useAnimation ? TRIGGER_ON : TRIGGER_ON_IDLE)
                                  : (useAnimation ? TRIGGER_OFF : TRIGGER_OFF_IDLE));
  }
  if (!playTitleAnimation) return;
  title->SetTrigger(count < 1    ? TRIGGER_EMPTY
                    : count < 5  ? TRIGGER_SHOT1
                    : count < 10 ? TRIGGER_SHOT2
                                 : TRIGGER_SHOT3);
}

void SuperBonusHUD1041::SetShadowActive(bool isOn) {
  shadow->SetTrigger(isOn ? TRIGGER_SHADOW_ON : TRIGGER_SHADOW_OFF);
}
void SuperBonusHUD1041::SetTitleSortingOrder(int order) { titleSortingGroup->sortingOrder = order; }
void SuperBonusHUD1041::SetStarSortingOrder(int order) { starSortingOrder->sortingOrder = order; }

void SuperBonusHUD1041::Describe(Description& out) {
  out.HideChildren();
  out.Line(Format("Super bonus: {0} of {1} stars", count_, starList.size()));
}

// --- the bet panel

void BetInfoView1041::Show() {
  // Restarting the time before the check keeps an open panel open for another full duration.
  currentTime_ = 0;
  if (isShow_) return;
  Reactivate(object);  // also ends the routine of a panel that is closing
  // Set after Reactivate, because disabling the object runs OnDisabled, which clears it.
  isShow_ = true;
  StartRoutine(ShowRoutine());
}

Routine BetInfoView1041::ShowRoutine() {
  while (currentTime_ < duration) {
    currentTime_ += Clock::Delta();
    co_await NextFrame();
  }
  // Cleared before the closing animation, so a Show during it opens the panel anew.
  isShow_ = false;
  animator->SetTrigger("Close");
  co_await Seconds(closeDuration);
  object->SetActive(false);
}

// --- the result

void ResultWinPopup1041::Initialize(int64_t wonCoins, bool enableAutoClose,
                                    std::function<void()> shareAction) {
  if (!slotMachine) slotMachine = World::Current().FindComponent<SlotMachine1041>();
  beginSound = slotMachine && slotMachine->IsSuperFree ? superSound : normalSound;
  Base::Initialize(wonCoins, enableAutoClose, std::move(shareAction));
}

}  // namespace slots::s1041
