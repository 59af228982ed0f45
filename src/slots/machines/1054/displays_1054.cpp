/*
 * Drives four displays of the machine: the base spin counter, the respin counter, the entry
 * tooltip and the running win of a link feature. Both counters keep an isAppear flag, so a
 * repeated call to show or hide them fires no second animator trigger. LinkCountHUD1054 needs
 * InitCount before Appear, because Appear shows the count stored there.
 */
#include "slots/machines/1054/displays_1054.h"

#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/framework/foundation/display/animator_parser.h"
#include "slots/machines/1054/slot_machine_1054.h"
#include "slots/machines/common/common.h"

namespace slots::s1054 {

// --- base spins

FIELDS(BaseCountHUD1054, countText, animator, disappearTime)

void BaseCountHUD1054::Appear() {
  if (!std::exchange(isAppear, true)) SetTrigger(animator, "Appear");
}
void BaseCountHUD1054::Disappear() {
  if (std::exchange(isAppear, false)) SetTrigger(animator, "Disappear");
}

void BaseCountHUD1054::Counting(int64_t count, bool isTrigger) {
  if (isTrigger) SetTrigger(animator, "Counting");
  countText->text = std::to_string(count);
}

void BaseCountHUD1054::Describe(Description& out) {
  out.HideChildren();
  if (isAppear)
    out.Line(Format("Frame round: {0} of {1}", countText->text,
                    SlotMachine1054::BASE_FRAMEHOLD_FEATURE_SPINCOUNT));
}

// --- respins

FIELDS(LinkCountHUD1054, countText, single, plural, sfxRecharge, animator, disappearTime)

void LinkCountHUD1054::InitCount(int count) {
  currentCount = count;
  countText->text = std::to_string(count);
}

// Swaps the two captions as the count changes: single at 1, plural at 0 as well as at 2 or 3.
void LinkCountHUD1054::Show(int count, std::string_view trigger) {
  InitCount(count);
  SetShown(single, count == 1);
  SetShown(plural, count != 1);
  SetTrigger(animator, trigger);
}

void LinkCountHUD1054::Appear() {
  if (!std::exchange(isAppear, true)) Show(currentCount, "Appear");
}
void LinkCountHUD1054::Disappear() {
  if (std::exchange(isAppear, false)) SetTrigger(animator, "Disappear");
}
// There is no floor here: 3 becomes 2, and a call at 0 would show -1.
void LinkCountHUD1054::Counting() { Show(currentCount - 1, "Counting"); }
void LinkCountHUD1054::Recharge() {
  Play(sfxRecharge);
  Show(FULL_COUNT, "Recharge");
}

void LinkCountHUD1054::Describe(Description& out) {
  out.HideChildren();
  if (isAppear) out.Line("Respins left: " + countText->text);
}

// --- the tooltip

FIELDS(StartToolTip1054, animator, button, startAnimationParser, endAnimationParser, termDelay)
METHODS(StartToolTip1054, Close, Active, Unactive)

void StartToolTip1054::OnCreated() {
  // With clips of 2 and 1.5 seconds and a termDelay of 0.5, Open waits for 3 seconds.
  duration = startAnimationParser->Duration() + endAnimationParser->Duration() - termDelay;
}

Routine StartToolTip1054::Open() {
  isClose = false;
  button->interactable = true;
  Active();
  for (float time = 0; time < duration && !isClose; time += Clock::Delta()) co_await NextFrame();
}

void StartToolTip1054::Close() {
  // The button's state doubles as the guard: Open enables it and the first Close disables it, so a
  // second Close triggers nothing.
  if (!button->interactable) return;
  isClose = true;
  button->interactable = false;
  SetTrigger(animator, "Close");
}

// --- the win of a link feature

FIELDS(LinkWinPannel1054, animator, numberPlayer)

void LinkWinPannel1054::Hit(int64_t value, float duration) {
  numberPlayer->startValue = coins;
  // The old total must be taken as the start before this line raises it. With 500 coins and a
  // value of 200, the number runs from 500 to 700.
  numberPlayer->endValue = coins += value;
  numberPlayer->duration = 0.75f * duration;
  numberPlayer->Play();
  SetTrigger(animator, "Hit");
}

void LinkWinPannel1054::ResetWinPanel() {
  coins = 0;
  SetNumber(numberPlayer->text, 0, {}, 0);
}

void LinkWinPannel1054::Describe(Description& out) {
  out.Label(numberPlayer->text, "Link win: " + numberPlayer->text->text);
}

}  // namespace slots::s1054
