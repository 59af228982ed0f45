/*
 * Sets up each popup as it opens and reports back when the machine may go on. An Open stores the
 * manager if the popup has to report, picks the sound or pictures for the case, and passes the
 * rest to the base class's Initialize. Reporting and closing are separate steps: CloseAsync only
 * raises the manager's isPopupClose, and the popup can stay on screen after that.
 */
#include "slots/machines/1053/views/popups_1053.h"

#include "engine/ui/button.h"
#include "slots/machines/1053/views/popup_manager_1053.h"

namespace slots::s1053 {

FIELDS(ReportingPopup1053)
METHODS(ReportingPopup1053, CloseAsync)

void ReportingPopup1053::CloseAsync() { popupManager->isPopupClose = true; }

FIELDS(BingoMatchPopup1053, sfxPopupSoundArray)

void BingoMatchPopup1053::Open(Ref<PopupManager1053> manager, bool enableAutoClose,
                               bool useVibrate) {
  PlayAny(sfxPopupSoundArray);
  // Has to be set before CloseAsync can run, as that uses the reference without a check.
  popupManager = manager;
  Initialize(enableAutoClose, useVibrate);
}

FIELDS(SignalNormalFreespinPopup1053, sfxFreespinStartSound, sfxFreespinEndSound)

void SignalNormalFreespinPopup1053::Open(Ref<PopupManager1053> manager, bool isStart,
                                         bool enableAutoClose, bool useVibrate) {
  popupManager = manager;
  Play(isStart ? sfxFreespinStartSound : sfxFreespinEndSound);
  Initialize(enableAutoClose, useVibrate);
}

FIELDS(SignalSpecialFreespinPopup1053, sfxMegaFreespinStartSound, sfxSuperFreespinStartSound,
       sfxFreespinEndSound)

void SignalSpecialFreespinPopup1053::Open(Ref<PopupManager1053> manager, bool isStart, bool isMega,
                                          bool enableAutoClose, bool useVibrate) {
  popupManager = manager;
  // isMega counts only at a start. With isStart false the end sound plays whatever isMega is; with
  // isStart true and isMega false it is the super sound.
  Play(!isStart ? sfxFreespinEndSound
       : isMega ? sfxMegaFreespinStartSound
                : sfxSuperFreespinStartSound);
  Initialize(enableAutoClose, useVibrate);
}

FIELDS(WheelSpinStartPopup1053, button, animator)

void WheelSpinStartPopup1053::OnCreated() {
  // Added on creation and not in Open, because a handler added at each opening would make one
  // click start several ClickPopup routines.
  button->onClick.Add(this, &WheelSpinStartPopup1053::Click);
}

void WheelSpinStartPopup1053::Open(Ref<PopupManager1053> manager, bool enableAutoClose,
                                   bool useVibrate) {
  // Click turns the button off and nothing else here turns it on again, so a popup opened a second
  // time needs this.
  button->interactable = true;
  popupManager = manager;
  Initialize(enableAutoClose, useVibrate);
}

void WheelSpinStartPopup1053::Click() {
  // Off before the routine starts, so a second click during the effect cannot start a second
  // ClickPopup.
  button->interactable = false;
  StartRoutine(ClickPopup());
}

Routine WheelSpinStartPopup1053::ClickPopup() {
  constexpr float kClickEffectSeconds = 1;
  SetTrigger(animator, "Click");
  // Reports before the wait, so the machine can go on while the click effect still plays. Moved
  // below the wait, it would hold the machine up for another second.
  CloseAsync();
  co_await Seconds(kClickEffectSeconds);
  Close();
}

FIELDS(BingoBoardSignalPopup1053, sfxIntro, animator)

void BingoBoardSignalPopup1053::Open(OpenType openType) {
  if (openType == OpenType::Random) SetTrigger(animator, "Random");
  if (openType == OpenType::Refresh) SetTrigger(animator, "Refresh");
  Play(sfxIntro);
}

// --- free spins

FIELDS(FreespinStartPopup1053, animator)
METHODS(FreespinStartPopup1053, ButtonClick, CloseAsync)
FIELDS(FreespinNormalPopup1053)
FIELDS(FreespinMegaPopup1053)
FIELDS(FreespinSuperPopup1053)
FIELDS(FreespinExtraPopup1053)

void FreespinStartPopup1053::Open(Ref<PopupManager1053> manager, int count, bool enableAutoClose,
                                  bool useVibrate, bool muteBgm) {
  // This class keeps its own reference because it derives from FreeSpinPopup and not from
  // ReportingPopup1053.
  popupManager_ = manager;
  Initialize(count, enableAutoClose, useVibrate, muteBgm);
}

void FreespinStartPopup1053::CloseAsync() { popupManager_->isPopupClose = true; }

FIELDS(FreespinResultPopup1053, bgArray, wordsArray, popupSoundArray)

void FreespinResultPopup1053::Open(FreespinPopupType type, int64_t won, bool enableAutoClose,
                                   std::function<void()> shareAction) {
  // The type's number is the index into all three lists: Super is 2, so entry 2 of the
  // backgrounds, the words and the sounds belong together.
  ShowOnly(bgArray, ToInt(type));
  ShowOnly(wordsArray, ToInt(type));
  Play(ItemAt(popupSoundArray, ToInt(type)));
  Initialize(won, enableAutoClose, std::move(shareAction));
}

// --- jackpots

FIELDS(GradeJackpotPopup1053)
FIELDS(JackpotGrandPopup1053)
FIELDS(JackpotMegaPopup1053)
FIELDS(JackpotMajorPopup1053)
FIELDS(JackpotMinorPopup1053)
FIELDS(JackpotMiniPopup1053)

}  // namespace slots::s1053
