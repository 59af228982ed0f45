/*
 * Shows the respins left in a link game and counts up its win. The respin number falls as each
 * respin begins and rises through AddCount, with sounds and triggers following it. The win display
 * opens blank and is then awaited while it counts to the amount.
 */
#include "slots/machines/1052/link_ui_1052.h"

#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/framework/framework.h"

namespace slots::s1052 {

FIELDS(LinkHUD1052, count, anim, plurar, resetSound, fullCountSound, resetEffectSounds,
       lastEffectSound)
METHODS(LinkHUD1052, OnOpen, PlayLastSound)

void LinkHUD1052::SetCurrentCount(int value) {
  currentCount_ = value;
  plurar->SetActive(value != LAST_COUNT);
  count->text = std::to_string(value);
}

void LinkHUD1052::OnStart(int startCount) {
  // A game that starts at 1 or less gives the cue for the last respin at once.
  if (startCount <= LAST_COUNT) ShowLast();
  SetCurrentCount(startCount);
}

void LinkHUD1052::SetCount() {
  isPlayAddCountSound = false;
  // Tested before the count drops: the respin that takes it from 1 to 0 is the last.
  if (currentCount_ == LAST_COUNT) ShowLast();
  SetCurrentCount(currentCount_ - 1);
}

void LinkHUD1052::AddCount() {
  PlayResetAddSound();
  SetCurrentCount(currentCount_ + 1);
  anim->SetTrigger(TRIGGER_RETRIGGER);
}

void LinkHUD1052::PlayResetAddSound() {
  Play(resetSound);
  // SetCount clears the flag, so this effect plays only for the first gain after a respin begins.
  if (!std::exchange(isPlayAddCountSound, true)) Play(resetEffectSounds);
}

void LinkHUD1052::ShowLast() {
  anim->SetTrigger(TRIGGER_LAST);
  PlayLastSound();
}

void LinkHUD1052::OnClose() { anim->SetTrigger(TRIGGER_CLOSE); }
void LinkHUD1052::PlayLastSound() { Play(lastEffectSound); }

void LinkHUD1052::OnOpen() {
  // The start count must be set before this call, or an old one is compared.
  if (currentCount_ == START_COUNT) Play(fullCountSound);
}

void LinkHUD1052::Describe(Description& out) {
  out.HideChildren();
  out.Line("Respins left: " + count->text);
}

FIELDS(LinkBottomUI1052, coinText, anim, duration, openSound, coinSound, kmbMaxLength)

void LinkBottomUI1052::Open() {
  object->SetActive(true);
  SetNumber(coinText, 0, {}, 0);  // or it would count from the win of the game before
  coinText->text.clear();
  LudraExtensions::ResetAllTriggers(*anim);
  Play(openSound);
}

Routine LinkBottomUI1052::SetCoins(int64_t coins) {
  SetNumber(coinText, coins, {.kmb = kmbOption}, duration);
  anim->SetTrigger(TRIGGER_COLLECT);
  Play(coinSound);
  // Waits as long as the number runs.
  co_await Seconds(duration);
}

void LinkBottomUI1052::Describe(Description& out) {
  out.Label(coinText, "Link win: " + coinText->text);
}

}  // namespace slots::s1052
