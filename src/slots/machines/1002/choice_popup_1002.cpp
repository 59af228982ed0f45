/*
 * Plays the entrance of the popup's three scrolls, accepts one pick and closes the popup after the
 * end animation. The ready event locks the buttons and starts Begin, which unlocks them when the
 * last scroll is in; the click event leads to Close. A choice that comes during the entrance waits
 * in earlyChoice_ and is replayed at the end of Begin.
 */
#include "slots/machines/1002/choice_popup_1002.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/button.h"
#include "slots/machines/common/common.h"

namespace slots::s1002 {

FIELDS(SpineAnimSetter1002, scroll_10, scroll_8, scroll_5)
METHODS(SpineAnimSetter1002, ChangeScroll_10, ChangeScroll_8, ChangeScroll_5)

void SpineAnimSetter1002::ChangeScroll_10(const std::string& animName) {
  scroll_10->SetAnimation(0, animName, true);
}
void SpineAnimSetter1002::ChangeScroll_8(const std::string& animName) {
  scroll_8->SetAnimation(0, animName, true);
}
void SpineAnimSetter1002::ChangeScroll_5(const std::string& animName) {
  scroll_5->SetAnimation(0, animName, true);
}

FIELDS(ChoicePopup1002, pickSound, endAnimParser, choicePopup)

void ChoicePopup1002::OnEnabled() {
  animator_ = GetComponent<Animator>();
  spineAnimSetter_ = GetComponent<SpineAnimSetter1002>();
  // Clears what an earlier opening left behind, since the same component can be enabled again.
  readyToClick_ = false;
  earlyChoice_.reset();
  choicePopup->onChoiceReady.Add(this, &ChoicePopup1002::OnChoiceReady);
  choicePopup->onChoiceClicked.Add(this, &ChoicePopup1002::OnChoiceClicked);
}

void ChoicePopup1002::StopListening() {
  if (!choicePopup) return;
  choicePopup->onChoiceReady.RemoveAllOf(this);
  choicePopup->onChoiceClicked.RemoveAllOf(this);
}

void ChoicePopup1002::OnChoiceReady(const std::vector<Ref<Button>>& buttons, int initialIndex) {
  for (const Ref<Button>& button : buttons) button->interactable = false;
  animator_->SetTrigger("Begin");
  StartRoutine(Begin(buttons, initialIndex));
}

// Takes the buttons by value, because the event's list need not live on through the waits.
Routine ChoicePopup1002::Begin(std::vector<Ref<Button>> buttons, int initialIndex) {
  constexpr double kFirstScrollDelay = 1.4833333, kScrollInterval = 0.16666667;
  co_await Seconds(kFirstScrollDelay);
  // An initialIndex of 1 gives 10_idle, 08_over and 05_idle, with the middle scroll changing about
  // 1.65 seconds after the start.
  spineAnimSetter_->ChangeScroll_10(initialIndex == 0 ? "10_over" : "10_idle");
  co_await Seconds(kScrollInterval);
  spineAnimSetter_->ChangeScroll_8(initialIndex == 1 ? "08_over" : "08_idle");
  co_await Seconds(kScrollInterval);
  spineAnimSetter_->ChangeScroll_5(initialIndex == 2 ? "05_over" : "05_idle");

  for (const Ref<Button>& button : buttons) button->interactable = true;
  // Has to be set before the replay below, or OnChoiceClicked would just store the choice again
  // and the popup would stay open.
  readyToClick_ = true;
  if (earlyChoice_) OnChoiceClicked({}, *earlyChoice_);  // the popup takes no second one
}

void ChoicePopup1002::OnChoiceClicked(Ref<Button>, int index) {
  if (!readyToClick_) {
    earlyChoice_ = index;
    return;
  }
  animator_->SetTrigger(index == 0 ? "10_over" : index == 1 ? "08_over" : "05_over");
  Play(pickSound);
  // Later clicks no longer reach this component, so Close is started once.
  StopListening();
  StartRoutine(Close());
}

Routine ChoicePopup1002::Close() {
  co_await endAnimParser->WaitForDuration();
  choicePopup->Close();
}

}  // namespace slots::s1002
