/*
 * Fills and opens the machine's popups: the two jackpot popups, the starts of the mini slots and
 * of both kinds of free spins, and the retrigger and result popups. SetupPopups caches them by
 * name, and the machine's opening routines take one by the same name, pass its arguments through
 * OnInitialize and wait until it closes or starts to. The mini slots' start popup differs: it
 * reports its closing through the machine's isPopupClose, and its opener waits on that flag.
 */
#include "slots/machines/1051/popups_1051.h"

#include "engine/ui/button.h"
#include "slots/machines/1051/slot_machine_1051.h"
#include "slots/machines/common/common.h"

namespace slots::s1051 {

void PlayAnyButLast(const std::vector<Ref<SoundPlayer>>& sounds) {
  // The upper bound is exclusive: three sounds give index 0 or 1, and a single one gives 0 because
  // max lifts the bound from 0 to 1. The cast to int comes before the subtraction, so an empty
  // list gives -1 and also ends at 1.
  Play(ItemAt(sounds, RandomInt(0, std::max(static_cast<int>(sounds.size()) - 1, 1))));
}

// --- jackpots

FIELDS(RapidJackpotPopup1051, jackpotGradeArr, introSoundArr)

void RapidJackpotPopup1051::Open(int grade, int64_t coins, bool enableAutoClose,
                                 std::function<void()> onShared, bool vibrate,
                                 std::optional<WinSoundInfo> soundInfo) {
  SetJackpotGrade(grade);
  // The grade's picture and sound are both in place before Initialize takes over.
  winSoundOrigin = GetIntroSoundByJackpotGrade(grade);
  Initialize(coins, enableAutoClose, std::move(onShared), vibrate, std::move(soundInfo));
}

void RapidJackpotPopup1051::SetJackpotGrade(int grade) { ShowOnly(jackpotGradeArr, grade); }
Ref<SoundPlayer> RapidJackpotPopup1051::GetIntroSoundByJackpotGrade(int grade) const {
  return ItemAt(introSoundArr, grade);
}

FIELDS(DiamondJackpotPopup1051, diamondList, diamondTrailList)
METHODS(DiamondJackpotPopup1051, UpdateDiamondTrail)

void DiamondJackpotPopup1051::OnCreated() {
  animator = GetComponent<Animator>();
  ResetDiamond();
}

void DiamondJackpotPopup1051::Open(int miniSlotIndex, int64_t coins, bool enableAutoClose,
                                   std::function<void()> onShared, bool vibrate,
                                   std::optional<WinSoundInfo> soundInfo) {
  // UpdateDiamond touches diamondList alone, so a trail left from an earlier opening has to be
  // hidden here.
  ResetDiamond();
  // Kept in a field because UpdateDiamondTrail takes no argument and needs the same index later.
  currentMiniSlotIndex = miniSlotIndex;
  UpdateDiamond();
  Initialize(coins, enableAutoClose, std::move(onShared), vibrate, std::move(soundInfo));
}

void DiamondJackpotPopup1051::ResetDiamond() {
  HideAll(diamondList);
  HideAll(diamondTrailList);
}
void DiamondJackpotPopup1051::UpdateDiamond() { ShowOnly(diamondList, currentMiniSlotIndex); }
void DiamondJackpotPopup1051::UpdateDiamondTrail() {
  HideAll(diamondList);
  ShowOnly(diamondTrailList, currentMiniSlotIndex);
}

// --- the starts of features

FIELDS(MiniSlotStartPopup1051, button, beginSoundArr)
METHODS(MiniSlotStartPopup1051, PlayBeginSound)

void MiniSlotStartPopup1051::OnCreated() {
  button->onClick.Add(this, &MiniSlotStartPopup1051::Close);
}

void MiniSlotStartPopup1051::Open(Ref<SlotMachine1051> machine, int, bool enableAutoClose,
                                  bool useVibrate) {
  slotMachine = machine;
  // Close sets the flag again; a true left from the last opening would end the machine's wait at
  // once.
  slotMachine->isPopupClose = false;
  Initialize(enableAutoClose, useVibrate);
}

void MiniSlotStartPopup1051::Close() {
  Base::Close();
  // The check covers a Close that comes before any Open, when there is no machine to tell.
  if (slotMachine) slotMachine->isPopupClose = true;
}

void MiniSlotStartPopup1051::PlayBeginSound(int miniSlotCount) {
  // Counts start at 1 and the list at 0, so two mini slots play the sound at index 1.
  Play(ItemAt(beginSoundArr, miniSlotCount - 1));
}

FIELDS(FreeSpinStartPopup1051, introSoundArr)
FIELDS(SuperFreeSpinStartPopup1051)

void FreeSpinStartPopup1051::Open(int count, bool enableAutoClose, bool useVibrate, bool muteBgm) {
  Initialize(count, enableAutoClose, useVibrate, muteBgm);
  RandomPlayIntro();
}
// Open is not virtual: this one hides the inherited one, and the opener must name this class to
// get it.
void SuperFreeSpinStartPopup1051::Open(int count, bool enableAutoClose, bool useVibrate,
                                       bool muteBgm) {
  RandomPlayIntro();
  Initialize(count, enableAutoClose, useVibrate, muteBgm);
}

// --- how the machine opens them

void SlotMachine1051::SetupPopups() {
  Base::SetupPopups();
  // The two result popups share the class ResultWinPopup, so the name is what tells them apart.
  CacheOwnPopup<MiniSlotStartPopup1051>(*this, POPUP_MINISLOT_START);
  CacheOwnPopup<ResultWinPopup>(*this, POPUP_MINISLOT_RESULT);
  CacheOwnPopup<FreeSpinStartPopup1051>(*this, POPUP_FREESPIN_START);
  CacheOwnPopup<SuperFreeSpinStartPopup1051>(*this, POPUP_SUPER_FREESPIN_START);
  CacheOwnPopup<FreeSpinPopup>(*this, POPUP_FREESPIN_RETRIGGER);
  CacheOwnPopup<ResultWinPopup>(*this, POPUP_FREESPIN_RESULT);
  CacheOwnPopup<RapidJackpotPopup1051>(*this, POPUP_RAPID_JACKPOT);
  CacheOwnPopup<DiamondJackpotPopup1051>(*this, POPUP_DIAMOND_JACKPOT);
}

template <class T>
PopupObject<T> SlotMachine1051::OpenPopup(std::string_view name) {
  return OpenOwnPopup<T>(*this, name).SetBackgroundAlpha(0);
}

Routine SlotMachine1051::OpenFreespinPopup() {
  return IsSuperFreeSpin() ? OpenSuperFreeSpinPopup() : OpenFreeSpinPopup();
}

Routine SlotMachine1051::OpenFreeSpinPopup() {
  return OpenPopup<FreeSpinStartPopup1051>(POPUP_FREESPIN_START)
      .OnInitialize(&FreeSpinStartPopup1051::Open, Info->FreespinTotalCount, IsAutoClose(),
                    useVibrate, true)
      .SetLayer(LAYER_DEFAULT)
      .WaitForClose();
}
Routine SlotMachine1051::OpenSuperFreeSpinPopup() {
  return OpenPopup<SuperFreeSpinStartPopup1051>(POPUP_SUPER_FREESPIN_START)
      .OnInitialize(&SuperFreeSpinStartPopup1051::Open, Info->FreespinTotalCount, IsAutoClose(),
                    useVibrate, true)
      .SetLayer(LAYER_DEFAULT)
      .WaitForClose();
}

Routine SlotMachine1051::OpenFreeSpinRetriggerPopup() {
  // An answer without extra spins falls back on the count kept earlier: ExtraSpinCount 0 with 5
  // kept shows 5.
  int count = Info->ExtraSpinCount >= 1 ? Info->ExtraSpinCount : freespinRetriggerCount;
  return OpenPopup<FreeSpinPopup>(POPUP_FREESPIN_RETRIGGER)
      .OnInitialize(&FreeSpinPopup::Initialize, count, IsAutoClose(), useVibrate, true)
      .SetLayer(LAYER_DEFAULT)
      .WaitForClose();
}

Routine SlotMachine1051::OpenFreeSpinResultPopup() {
  return OpenPopup<ResultWinPopup>(POPUP_FREESPIN_RESULT)
      .OnInitialize(&ResultWinPopup::Initialize, Info->TotalWinCoins, IsAutoClose(), {})
      .WaitForClose();
}
Routine SlotMachine1051::OpenMiniSlotResultPopup() {
  // Goes on as soon as the popup starts to close, while the free spin result waits until it has
  // closed.
  return OpenPopup<ResultWinPopup>(POPUP_MINISLOT_RESULT)
      .OnInitialize(&ResultWinPopup::Initialize, miniSlotFeatureWinCoin, IsAutoClose(), {})
      .WaitForStartClosing();
}

Routine SlotMachine1051::OpenMiniSlotStartPopup() {
  Ref<SlotMachine1051> machine = this;
  // Cleared before the popup is asked for, as the wait below must not see an old true.
  isPopupClose = false;
  OpenPopup<MiniSlotStartPopup1051>(POPUP_MINISLOT_START)
      .OnInitialize(&MiniSlotStartPopup1051::Open, machine, miniSlotFeature->miniSlotCount, true,
                    false)
      .Async()
      .OnError([machine] { machine->isPopupClose = true; });
  // The opening above runs on its own, so this flag is what holds the routine. An error while
  // opening sets it too; otherwise the machine would wait here for good.
  co_await Until([this] { return isPopupClose; });
}

Routine SlotMachine1051::OpenRapidJackpotPopup(int grade, int64_t win, std::function<void()> share,
                                               std::optional<WinSoundInfo> soundInfo) {
  return OpenPopup<RapidJackpotPopup1051>(POPUP_RAPID_JACKPOT)
      .OnInitialize(&RapidJackpotPopup1051::Open, grade, win, IsAutoClose(), share, useVibrate,
                    soundInfo)
      .WaitForClose();
}
Routine SlotMachine1051::OpenDiamondJackpotPopup(int miniSlotIndex, int64_t win,
                                                 std::function<void()> share,
                                                 std::optional<WinSoundInfo> soundInfo) {
  return OpenPopup<DiamondJackpotPopup1051>(POPUP_DIAMOND_JACKPOT)
      .OnInitialize(&DiamondJackpotPopup1051::Open, miniSlotIndex, win, IsAutoClose(), share,
                    useVibrate, soundInfo)
      .WaitForClose();
}

}  // namespace slots::s1051
