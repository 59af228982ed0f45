/*
 * Runs the common slot popups from Initialize to Close. Initialize fills in the content, hooks up
 * the buttons and starts the sound or the counting; a button or a time-out then leads to Close,
 * which takes the handlers off again and passes on to the base. The FeaturePopup family gets its
 * time-out from a PopupAutoCloser, while BigWinPopup sets its own delays. One instance can be
 * initialized again, so Initialize also resets the flags that the previous showing left behind.
 */
#include "slots/framework/ui/popups/feature_popups.h"

#include "engine/platform/device.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "engine/ui/view_helpers.h"
#include "slots/framework/foundation/display/toggles.h"

namespace slots {

namespace {

// Popups are shown again and again: a handler is there once, and goes when the popup closes.
template <class T>
void Unlisten(Ref<Button> button, T* popup, void (T::*onClick)()) {
  if (button) button->onClick.Remove(popup, onClick);
}
template <class T>
void Listen(Ref<Button> button, T* popup, void (T::*onClick)()) {
  // Removing first keeps a second Initialize without a Close between from adding the handler
  // twice, which would run it twice on one click.
  Unlisten(button, popup, onClick);
  if (button) button->onClick.Add(popup, onClick);
}

void SetVisible(Ref<Button> button, bool visible) { SetShown(button, visible); }

}  // namespace

// --- the base

FIELDS(FeaturePopup)

void FeaturePopup::Initialize(bool enableAutoClose, bool useVibrate) {
  // Without this component on the object there is no time-out, and enableAutoClose has no effect.
  popupAutoCloser = GetComponent<PopupAutoCloser>();
  if (popupAutoCloser) {
    popupAutoCloser->SetEnabled(enableAutoClose);
    // Done also when auto close is off, so that a handler from an earlier showing does not stay.
    popupAutoCloser->onTimesUp.Remove(this, &FeaturePopup::OnTimesUp);
    // The member is virtual, so this one hookup reaches the override: Close for free spin and
    // result popups, a simulated click for ChoicePopup.
    if (enableAutoClose) popupAutoCloser->onTimesUp.Add(this, &FeaturePopup::OnTimesUp);
  }
  if (useVibrate) Device::Current().Vibrate();
}

void FeaturePopup::Close() {
  // A closing animation can keep the popup alive for a while; without this the time-out could
  // still arrive during it and close a second time.
  if (popupAutoCloser) popupAutoCloser->onTimesUp.Remove(this, &FeaturePopup::OnTimesUp);
  Base::Close();
}

// --- free spins

FIELDS(FreeSpinPopup::CharacterCalibration, character, offsetX)
FIELDS(FreeSpinPopup, start, beginSound, freeSpinTextType, freeSpinCountText, freespinTextRoot,
       freespinTextList, freespinTextWidth, freespinTextVerticalSpace, firstCalibrations,
       freespinTextPrefix, visibleToggle)
FIELDS(ExtraSpinPopup)

void FreeSpinPopup::Initialize(int count, bool enableAutoClose, bool useVibrate, bool muteBgm) {
  FeaturePopup::Initialize(enableAutoClose, useVibrate);
  freeSpinCount = count;
  // Set in both directions, so an instance shown again does not keep the muting of its last use.
  if (auto soundproof = GetComponent<Soundproof>()) soundproof->SetEnabled(muteBgm);
  Listen(start, this, &FreeSpinPopup::Close);
  Play(beginSound);
  ShowCount();
}

// The count goes out as a string. For VisibleToggle that string is the name to turn on: a count of
// 10 turns on "10".
void FreeSpinPopup::ShowCount() {
  std::string count = std::to_string(freeSpinCount);
  switch (freeSpinTextType) {
    case FreeSpinTextType::Text: freeSpinCountText->text = count; break;
    case FreeSpinTextType::TextList: ShowCharacters(); break;
    case FreeSpinTextType::VisibleToggle: visibleToggle->TurnOnByNameInMultiple(count); break;
    case FreeSpinTextType::None: break;
  }
}

// A row with its middle at the root's, each character a little higher than the one before.
void FreeSpinPopup::ShowCharacters() {
  if (!freespinTextRoot) return;
  std::string shown = freespinTextPrefix + std::to_string(freeSpinCount);
  int count = text::Length(shown);
  // Only the first character picks the shift of the whole row. With a prefix that is the prefix's
  // first character, otherwise the first digit; without an entry the shift is 0.
  auto calibration = std::ranges::find(firstCalibrations, text::Substring(shown, 0, 1),
                                       &CharacterCalibration::character);
  float offset = calibration == firstCalibrations.end() ? 0 : calibration->offsetX;
  for (int i = 0; i < static_cast<int>(freespinTextList.size()); ++i) {
    const Ref<Text>& text = freespinTextList[i];
    // Slots behind the end are switched off, as a longer count may have used them before.
    text->object->SetActive(i < count);
    if (i >= count) continue;
    auto place = static_cast<float>(i);
    text->text = text::Substring(shown, i, 1);
    // For "+10" with width 100, spacing 10 and no shift, x is 100 * (0 + 0.5 - 1.5) = -100, then
    // 0, then 100, while y is 0, 10, 20.
    text->object->SetLocalPosition(
        {offset + freespinTextWidth * (place + 0.5f - static_cast<float>(count) / 2),
         freespinTextVerticalSpace * place, 0});
  }
}

void FreeSpinPopup::Close() {
  Unlisten(start, this, &FreeSpinPopup::Close);
  Base::Close();
}

// --- results

FIELDS(ResultWinPopup, autoCounting, countingDuration, coinsText, share, confirm, beginSound)
METHODS(ResultWinPopup, Counting)

void ResultWinPopup::Initialize(int64_t wonCoins, bool enableAutoClose,
                                std::function<void()> share_) {
  FeaturePopup::Initialize(enableAutoClose, false);
  onShare = std::move(share_);
  coins = wonCoins;
  // Close leaves this true; without the reset the buttons would do nothing on the next showing.
  isClosing = false;
  SetVisible(share, onShare != nullptr);
  Listen(share, this, &ResultWinPopup::OnShare);
  Listen(confirm, this, &ResultWinPopup::OnConfirm);
  Play(beginSound);
  // Starts from 0, so no amount of an earlier showing stays visible. With autoCounting off the 0
  // stays until Counting or OnConfirm is called.
  SetNumber(coinsText, 0, {}, 0);
  if (autoCounting) Counting(countingDuration);
}

void ResultWinPopup::Counting(float duration) { SetNumber(coinsText, coins, {}, duration); }

// Sharing leaves the popup open, so it can be pressed again until closing begins.
void ResultWinPopup::OnShare() {
  if (!isClosing && onShare) onShare();
}
void ResultWinPopup::OnConfirm() {
  // Jumps to the full amount first, so that a confirm in the middle of the count still shows the
  // whole win while the popup closes.
  SetNumber(coinsText, coins, {}, 0);
  if (!isClosing) Close();
}

void ResultWinPopup::Close() {
  // Set before the base runs, because that calls listeners and may only start an animation; a
  // confirm arriving meanwhile is then ignored.
  isClosing = true;
  Unlisten(share, this, &ResultWinPopup::OnShare);
  Unlisten(confirm, this, &ResultWinPopup::OnConfirm);
  Base::Close();
}

FIELDS(ResultLosePopup, confirm, soundPlayer)

void ResultLosePopup::Initialize(int64_t, bool enableAutoClose) {
  FeaturePopup::Initialize(enableAutoClose, false);
  isClosing = false;
  Listen(confirm, this, &ResultLosePopup::OnConfirm);
  Play(soundPlayer);
}

void ResultLosePopup::OnConfirm() {
  if (!isClosing) Close();
}

void ResultLosePopup::Close() {
  isClosing = true;
  Unlisten(confirm, this, &ResultLosePopup::OnConfirm);
  Base::Close();
}

// --- a choice

FIELDS(ChoicePopup, onChoiceReady, onChoiceClicked, choices, selectedIndex)

void ChoicePopup::Initialize(std::function<void(int)> onSelected, bool enableAutoClose,
                             bool useVibrate) {
  FeaturePopup::Initialize(enableAutoClose, useVibrate);
  onSelected_ = std::move(onSelected);
  isClicked_ = false;
  // The server may offer a choice before the machine's bundle has one: it is the first.
  if (choices.empty()) return Close();
  for (size_t i = 0; i < choices.size(); ++i) {
    // The handlers are lambdas and cannot be named for removal, so all of this popup's are dropped
    // before the new ones go on.
    choices[i]->onClick.RemoveAllOf(this);
    choices[i]->onClick.Add(this, [this, i] { OnClickChoice(static_cast<int>(i)); });
  }
  // Comes last, when the buttons already react. The index is the content's value or the one
  // clicked in an earlier showing.
  onChoiceReady(choices, selectedIndex);
}

void ChoicePopup::OnClickChoice(int index) {
  // Tests and sets in one step: the first click counts, later ones are dropped until the next
  // Initialize. The popup stays open here.
  if (std::exchange(isClicked_, true)) return;
  selectedIndex = index;
  onChoiceClicked(choices[index], index);
}

// Raises the selected button's own click, so a time-out takes the same path as a tap and does
// nothing in OnClickChoice if a choice was already made. The index must lie within choices, or
// at() throws.
void ChoicePopup::OnTimesUp() { choices.at(selectedIndex)->onClick(); }

void ChoicePopup::Close() {
  // The selection is reported on closing, not on the click, so a popup closed without a click
  // reports the preselected index.
  if (onSelected_) onSelected_(selectedIndex);
  for (const Ref<Button>& choice : choices) choice->onClick.RemoveAllOf(this);
  Base::Close();
}

// --- big wins

FIELDS(BigWinPopup, buttonActivationDelay, coinsText, autoCloseTime, share, confirm, winSoundOrigin,
       winSoundNew, skipSound)
FIELDS(JackpotPopup)

void BigWinPopup::Initialize(int64_t coins, bool enableAutoClose, std::function<void()> share_,
                             bool vibrate, std::optional<WinSoundInfo> soundInfo) {
  onShare = std::move(share_);
  winSoundInfo = std::move(soundInfo);
  // Remembered once, because the duration is overwritten below. If content has 3 seconds and a
  // first showing used a sound of 8, a later one without a sound gets 3 again, not 8.
  if (!textDurationOrigin_) textDurationOrigin_ = coinsText->duration;
  SetVisible(share, onShare != nullptr);
  // Delayed, so that a tap meant for the reels does not close the popup.
  After(buttonActivationDelay, [this] {
    Listen(share, this, &BigWinPopup::OnShare);
    Listen(confirm, this, &BigWinPopup::OnConfirm);
  });
  if (vibrate) Device::Current().Vibrate();

  TextDuration = winSoundInfo ? winSoundInfo->duration : *textDurationOrigin_;
  coinsText->startValue = 0;
  coinsText->endValue = coins;
  coinsText->duration = TextDuration;
  coinsText->Play();
  winSound = winSoundInfo ? winSoundNew : winSoundOrigin;
  Play(winSound);
  // With a machine sound the popup lasts as long as that sound, otherwise for autoCloseTime.
  if (enableAutoClose)
    After(winSoundInfo ? winSoundInfo->duration : autoCloseTime, [this] { End(true); });
}

void BigWinPopup::End(bool fromAutoClose) {
  coinsText->Stop(false);
  // Only the machine's own sound is cut off, and skipSound follows only when the player ended it,
  // not the timer.
  if (winSoundInfo) {
    Stop(winSound);
    if (!fromAutoClose) Play(skipSound);
  }
  Close();
}

void BigWinPopup::OnConfirm() { End(false); }
void BigWinPopup::OnShare() {
  // Ends the count only; the popup stays and a pending auto close still runs.
  coinsText->Stop(false);
  if (onShare) onShare();
}

void BigWinPopup::Close() {
  // Goes first, so that neither the delayed button hookup nor the auto close can act on a popup
  // that is already closing.
  StopAllRoutines();
  Unlisten(share, this, &BigWinPopup::OnShare);
  Unlisten(confirm, this, &BigWinPopup::OnConfirm);
  Base::Close();
}

}  // namespace slots
