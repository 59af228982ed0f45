/*
 * Opens the machine's popups and waits for them. SetupPopups caches each one under its name; the
 * Open routines then ask for it by the same name and type, pass the values through OnInitialize
 * and wait for the close. The jackpot popup adds an intro sound, its grade and a multiplier to
 * what its base shows.
 */
#include "slots/machines/1054/popups_1054.h"

#include "engine/ui/description.h"
#include "slots/machines/1054/slot_machine_1054.h"
#include "slots/machines/common/common.h"

namespace slots::s1054 {

FIELDS(JackpotPopup1054, animator, sfxIntroArray, multipleObject, multipleNumArray)

void JackpotPopup1054::Open(int jackpotGrade, int64_t coins, int multipleValue,
                            bool enableAutoClose, bool vibrate,
                            std::optional<WinSoundInfo> soundInfo) {
  grade_ = jackpotGrade;
  animator->SetInteger("JackpotGrade", jackpotGrade);
  Play(ItemAt(sfxIntroArray, jackpotGrade));
  multiple = multipleValue;
  // Needs multiple, which is set just before; Close reads the same field to hide what was shown.
  ShowMultiple(true);
  Initialize(coins, enableAutoClose, {}, vibrate, std::move(soundInfo));
}

void JackpotPopup1054::Close() {
  Base::Close();
  // The multiplier has to be hidden here, since a later Open with 1 leaves these objects
  // untouched.
  ShowMultiple(false);
}

void JackpotPopup1054::ShowMultiple(bool on) {
  if (multiple <= 1) return;
  SetShown(multipleObject, on);
  // The multiplier itself is the index: 3 shows element 3, and elements 0 and 1 are not used.
  SetShown(ItemAt(multipleNumArray, multiple), on);
}

void JackpotPopup1054::Describe(Description& out) {
  out.Line(Format("{0} jackpot", JackpotName(grade_)));
  if (multiple > 1) out.Add(Format("x{0}", multiple));
}

FIELDS(SuperFreeSpinPopup1054, sfxIntroArray)

void SuperFreeSpinPopup1054::Open(int count, bool enableAutoClose, bool useVibrate, bool muteBgm) {
  PlayAny(sfxIntroArray);
  Initialize(count, enableAutoClose, useVibrate, muteBgm);
}

// --- their manager

FIELDS(PopupManager1054, slotMachine)

void PopupManager1054::SetupPopups() {
  CacheOwnPopup<FreeSpinPopup>(*slotMachine, POPUP_FREESPIN);
  CacheOwnPopup<ResultWinPopup>(*slotMachine, POPUP_FREESPIN_RESULT);
  CacheOwnPopup<SuperFreeSpinPopup1054>(*slotMachine, POPUP_SUPER_FREESPIN_RESULT);
  CacheOwnPopup<JackpotPopup1054>(*slotMachine, POPUP_JACKPOT);
}

template <class T>
PopupObject<T> PopupManager1054::Open(std::string_view name) {
  return OpenOwnPopup<T>(*slotMachine, name).SetBackgroundAlpha(0.75f);
}

Routine PopupManager1054::OpenFreespinPopup(int count) {
  // The last argument, true, is muteBgm.
  return Open<FreeSpinPopup>(POPUP_FREESPIN)
      .OnInitialize(&FreeSpinPopup::Initialize, count, slotMachine->IsAutoClose(),
                    slotMachine->useVibrate, true)
      .WaitForClose();
}

Routine PopupManager1054::OpenSuperFreespinPopup(int count) {
  // Goes through the popup's Open rather than Initialize, so that the intro sound plays.
  return Open<SuperFreeSpinPopup1054>(POPUP_SUPER_FREESPIN_RESULT)
      .OnInitialize(&SuperFreeSpinPopup1054::Open, count, slotMachine->IsAutoClose(),
                    slotMachine->useVibrate, true)
      .WaitForClose();
}

Routine PopupManager1054::OpenFreespinResultPopup(int64_t coins) {
  return Open<ResultWinPopup>(POPUP_FREESPIN_RESULT)
      .OnInitialize(&ResultWinPopup::Initialize, coins, slotMachine->IsAutoClose(), {})
      .WaitForClose();
}

Routine PopupManager1054::OpenJackpotPopup(int jackpotGrade, int64_t coins, int multiple) {
  // The empty braces leave out the optional WinSoundInfo.
  return Open<JackpotPopup1054>(POPUP_JACKPOT)
      .OnInitialize(&JackpotPopup1054::Open, jackpotGrade, coins, multiple,
                    slotMachine->IsAutoClose(), slotMachine->useVibrate, {})
      .WaitForClose();
}

}  // namespace slots::s1054
