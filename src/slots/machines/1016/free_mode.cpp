/*
 * Shows the chosen free spin mode through a flag and a mask over the reels, and adds sounds to the
 * choice popup. The flag and the mask both remember their state, so repeated or untimely calls do
 * nothing and the machine can call them without checking first. The mask has two levels: Open and
 * Close frame the whole mode, while Pause and Resume switch it between spins.
 */
#include "slots/machines/1016/free_mode.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/description.h"
#include "slots/machines/common/common.h"

namespace slots::s1016 {

FIELDS(FreeModeFlag, both, clone, high)
FIELDS(ClonedReelEffect1016, animator)
FIELDS(ChoicePopup1016, pickSound, openSound)
METHODS(ChoicePopup1016, OnAnimationCloseComplete)

// --- the flags

Ref<SkeletonAnimation> FreeModeFlag::FlagOf(ChoiceFeature feature) const {
  switch (feature) {
    case ChoiceFeature::Both: return both;
    case ChoiceFeature::Cloned: return clone;
    case ChoiceFeature::High: return high;
    default: return {};
  }
}

void FreeModeFlag::DispalyFlag(ChoiceFeature feature) {
  Ref<SkeletonAnimation> flag = FlagOf(feature);
  // None has no flag, so it shows nothing. A feature that is already shown is skipped too, which
  // keeps a second call from playing the entry animation again.
  if (!flag || feature == shown_) return;
  flag->SetAnimation(0, ANIM_IN, false);
  flag->AddAnimation(0, ANIM_IDLE, true);
  shown_ = feature;
}

void FreeModeFlag::HideFlag() {
  // Resets shown_ first, so a second call finds no flag and the same feature can be displayed
  // again later.
  Ref<SkeletonAnimation> flag = FlagOf(std::exchange(shown_, ChoiceFeature::None));
  if (!flag) return;
  flag->SetAnimation(0, ANIM_OUT, false);
  flag->AddAnimation(0, ANIM_HALT, false);
}

void FreeModeFlag::Describe(Description& out) {
  if (shown_ != ChoiceFeature::None) out.Line(Format("Free mode: {0}", shown_));
}

// --- the mask

void ClonedReelEffect1016::Open() {
  if (std::exchange(isOpen, true)) return;
  isPause = false;
  Reactivate(object);  // without the trigger that its last closing has left
}

void ClonedReelEffect1016::Close() {
  if (std::exchange(isOpen, false)) animator->SetTrigger(ANIM_TRIGGER_CLOSE);
}

void ClonedReelEffect1016::Pause() {
  // While the mask is closed, the test of isOpen comes first and leaves isPause untouched. Pausing
  // uses the close trigger, but isOpen stays true so that Resume can bring the mask back.
  if (!isOpen || std::exchange(isPause, true)) return;
  animator->SetTrigger(ANIM_TRIGGER_CLOSE);
}

void ClonedReelEffect1016::Resume() {
  if (!isOpen || !std::exchange(isPause, false)) return;
  // Hide may have switched the object off during the pause.
  object->SetActive(true);
  animator->SetTrigger(ANIM_TRIGGER_RESUME);
}

// --- the popup

void ChoicePopup1016::OnCreated() {
  Ref<ChoicePopup> popup = GetComponent<ChoicePopup>();
  popup->onChoiceClicked.Add(this, [this](Ref<Button>, int) { Play(pickSound); });
  popup->onChoiceReady.Add(this, [this](const std::vector<Ref<Button>>&, int) {
    LogDebug("choice ready");
    Play(openSound);
  });
}

void ChoicePopup1016::OnAnimationCloseComplete() { GetComponent<ChoicePopup>()->Close(); }

}  // namespace slots::s1016
