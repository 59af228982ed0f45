/*
 * Prepares what the popups of this machine show before the shared popup code runs them. The start
 * of a link game carries a callback to its transition, a jackpot shows the parts of one grade, and
 * super free spins show the reels of one index. Each sets its own look or callback first and hands
 * over last.
 */
#include "slots/machines/1052/popups_1052.h"

#include "engine/text/format.h"
#include "engine/ui/text.h"
#include "slots/machines/1052/feature_kind_1052.h"
#include "slots/machines/common/common.h"

namespace slots::s1052 {

FIELDS(IntroPopup1052)

// --- the start of a link game

FIELDS(LinkStartPopup1052, openSound, transitionSound)
METHODS(LinkStartPopup1052, OnTranstion)

void LinkStartPopup1052::Initialize(std::function<void()> onLinkTransition, bool enableAutoClose,
                                    bool useVibrate) {
  Play(openSound);
  // Stored before the base starts, so the callback is in place by the time OnTranstion is called.
  OnLinkTransition = std::move(onLinkTransition);
  FeaturePopup::Initialize(enableAutoClose, useVibrate);
}

void LinkStartPopup1052::OnTranstion() {
  Play(transitionSound);
  // The callback may be empty; then only the sound plays.
  if (OnLinkTransition) OnLinkTransition();
}

// --- its result

FIELDS(LinkResultPopup1052)

// --- jackpots

FIELDS(JackpotPopup1052::JackpotObject, backLight, ribbon, text, horn)
FIELDS(JackpotPopup1052, jackpotObjects, jackpotSounds)

void JackpotPopup1052::Open(int grade, int64_t coin, float duration) {
  // The popup may still show an earlier grade, so everything is switched off first.
  AllJackpotOff();
  int index = JackpotIndex(grade);
  LogDebug("JackpotPopup Open : {0}", index);
  // A grade without an entry gets no look and no sound, but its coins are still passed on below.
  if (index >= 0 && index < std::ssize(jackpotObjects)) {
    Play(ItemAt(jackpotSounds, index));
    SetJackpotObject(index, true);
  }
  Begin(coin, duration);
}

void JackpotPopup1052::AllJackpotOff() {
  for (int index = 0; index < std::ssize(jackpotObjects); ++index) SetJackpotObject(index, false);
}

void JackpotPopup1052::SetJackpotObject(int index, bool enable) {
  // Throws for an index outside the list, so callers must keep to its range.
  const JackpotObject& look = jackpotObjects.at(index);
  for (Ref<SceneObject> part : {look.backLight, look.ribbon, look.text, look.horn})
    SetShown(part, enable);
}

// --- super free spins

FIELDS(SuperFreespinStartPopup1052, superReels)

void SuperFreespinStartPopup1052::Initialize(int count, int superIndex, bool enableAutoClose,
                                             bool useVibrate, bool muteBgm) {
  LogDebug("superIndex : {0}", superIndex);
  ShowOnly(superReels, superIndex);
  FreeSpinPopup::Initialize(count, enableAutoClose, useVibrate, muteBgm);
}

}  // namespace slots::s1052
