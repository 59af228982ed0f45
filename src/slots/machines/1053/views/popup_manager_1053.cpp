/*
 * Caches the machine's popups at the start and opens them with their arguments, mostly as routines
 * that the caller can await. Open does the shared setup; after that a routine waits either for the
 * popup to close or, through WaitForReport, for the flag isPopupClose. That one flag serves all
 * popups that report, so two of them must not be awaited at the same time.
 */
#include "slots/machines/1053/views/popup_manager_1053.h"

#include "slots/machines/1053/slot_machine_1053.h"

namespace slots::s1053 {

FIELDS(PopupManager1053)
METHODS(PopupManager1053, TestOpenSignalRandom, TestOpenSignalRefresh)

void PopupManager1053::OnSlotMachineStart() {
  CacheOwnPopup<BingoMatchPopup1053>(*machine_, POPUP_BINGO_MATCH);
  CacheOwnPopup<BingoBoardSignalPopup1053>(*machine_, POPUP_BINGOBOARD_SIGNAL);
  // Both name arrays are cached whole, so a popup added to one of them needs no further line here.
  for (Name name : miniGamePopupNameArr) CacheOwnPopup<FeaturePopup>(*machine_, name);
  for (Name name : jackpotPopupNameArr) CacheOwnPopup<GradeJackpotPopup1053>(*machine_, name);
  for (Name name : {POPUP_FREESPIN_NORMAL, POPUP_FREESPIN_MEGA, POPUP_FREESPIN_SUPER})
    CacheOwnPopup<FreespinStartPopup1053>(*machine_, name);
  CacheOwnPopup<FreespinExtraPopup1053>(*machine_, POPUP_FREESPIN_EXTRA);
  CacheOwnPopup<ResultWinPopup>(*machine_, POPUP_FREESPIN_RESULT);
  CacheOwnPopup<ResultWinPopup>(*machine_, POPUP_FREESPIN_EXTRA_RESULT);
  CacheOwnPopup<SignalNormalFreespinPopup1053>(*machine_, POPUP_SIGNAL_NORMAL_FREE);
  CacheOwnPopup<SignalSpecialFreespinPopup1053>(*machine_, POPUP_SIGNAL_SPECIAL_FREE);
  CacheOwnPopup<WheelSpinStartPopup1053>(*machine_, POPUP_WHEEL_SPIN_START);
}

// Without dimming. The arguments are those of the popup's Open.
template <class T, class... Arguments>
PopupObject<T> PopupManager1053::Open(Name name, Arguments... arguments) {
  // The popup object is handed back before anyone waits on it, so a caller can still change its
  // settings, as OpenFreespinResultPopup does with the background.
  return OpenOwnPopup<T>(*machine_, name)
      .OnInitialize(&T::Open, arguments...)
      .SetBackgroundAlpha(0);
}

// A popup that times out, or can't be shown, closes without a report.
template <class T>
Routine PopupManager1053::WaitForReport(PopupObject<T> popup) {
  // Cleared before the wait, or a report left from an earlier popup would end it at once.
  isPopupClose = false;
  // Closing is watched in a routine of its own. If the report comes first, the caller goes on
  // while that routine still runs until the popup has closed.
  RoutineHandle showing = StartRoutine(popup.Async().WaitForClose());
  co_await Until([&] { return isPopupClose || !showing.IsRunning(); });
}

// --- the bingo

Routine PopupManager1053::OpenBingoMatchPopup() {
  return WaitForReport(Open<BingoMatchPopup1053>(POPUP_BINGO_MATCH, Ref<PopupManager1053>(this),
                                                 machine_->IsAutoClose(), machine_->useVibrate));
}

Routine PopupManager1053::OpenBingoBoardSignalPopup(BingoBoardSignalPopup1053::OpenType openType) {
  return Open<BingoBoardSignalPopup1053>(POPUP_BINGOBOARD_SIGNAL, openType)
      .SetLayer(LAYER_DEFAULT)
      .WaitForClose();
}
void PopupManager1053::TestOpenSignalRandom() {
  // Started and not awaited, as this method is no routine itself; it returns while the popup is
  // still open.
  StartRoutine(OpenBingoBoardSignalPopup(BingoBoardSignalPopup1053::OpenType::Random));
}
void PopupManager1053::TestOpenSignalRefresh() {
  StartRoutine(OpenBingoBoardSignalPopup(BingoBoardSignalPopup1053::OpenType::Refresh));
}

void PopupManager1053::OpenMiniGameStartPopup(int miniGameType) {
  // Types count from 1 and the names from 0: Red (1) takes entry 0, while None (0) leads to index
  // -1 and opens nothing. The wider type keeps the subtraction from overflowing.
  Name name = ItemAt(miniGamePopupNameArr, int64_t{miniGameType} - 1);
  if (name.empty()) return;
  // Nothing waits for this popup; the method returns right after opening it.
  OpenOwnPopup<FeaturePopup>(*machine_, name)
      .OnInitialize(&FeaturePopup::Initialize, machine_->IsAutoClose(), machine_->useVibrate)
      .SetBackgroundAlpha(0);
}

Routine PopupManager1053::OpenJackpotPopup(int jackpotGrade, int64_t coins) {
  // The grade is used as the index without a shift, unlike the mini game's type. A grade without a
  // name ends the routine at once, and the music is left alone.
  Name name = ItemAt(jackpotPopupNameArr, jackpotGrade);
  if (name.empty()) co_return;
  bool isGrand = name == POPUP_GRAND_JACKPOT;
  if (isGrand) machine_->StopBGM();
  co_await Open<GradeJackpotPopup1053>(name, coins, machine_->IsAutoClose(), machine_->useVibrate,
                                       std::nullopt)
      .WaitForClose();
  // Runs only after the popup has closed. It starts the bingo's music, whatever was playing
  // before.
  if (isGrand) machine_->PlayBGM(FeatureType::Bingo);
}

Routine PopupManager1053::OpenWheelSpinStartPopup() {
  // The false stands where OpenBingoMatchPopup passes IsAutoClose(), so the machine's auto-close
  // state plays no part here. Both signal popups for free spins do the same.
  return WaitForReport(Open<WheelSpinStartPopup1053>(
      POPUP_WHEEL_SPIN_START, Ref<PopupManager1053>(this), false, machine_->useVibrate));
}

Routine PopupManager1053::OpenBigwinPopup(int64_t winCoins, std::string popupName,
                                          std::optional<WinSoundInfo> winSoundInfo) {
  // This popup comes from the common assets under a name given by the caller. It is therefore not
  // among those cached at the start and asks for caching here. It gets the default layer unless
  // the machine wants it in full size.
  return PopupSystem::Instance()
      .Open<BigWinPopup>(machine_->commonAssets, popupName)
      .OnInitialize(&BigWinPopup::Initialize, winCoins, machine_->IsAutoClose(), {},
                    machine_->useVibrate, winSoundInfo)
      .SetLayer(machine_->fullSizeBigwinPopup ? Name() : LAYER_DEFAULT)
      .Cache()
      .WaitForClose();
}

// --- free spins

Routine PopupManager1053::OpenStart(Name name, int count) {
  // The hold type takes the place of IsAutoClose() here: the popup gets true only while that type
  // is Off.
  return WaitForReport(Open<FreespinStartPopup1053>(name, Ref<PopupManager1053>(this), count,
                                                    machine_->holdType == HoldType::Off,
                                                    machine_->useVibrate, true));
}

Routine PopupManager1053::OpenFreespinExtraPopup(int count) {
  // Waits until the popup has fully closed. It is not given this manager, so there is no report to
  // wait for.
  return Open<FreespinExtraPopup1053>(POPUP_FREESPIN_EXTRA, count, machine_->IsAutoClose(),
                                      machine_->useVibrate, true)
      .WaitForClose();
}

Routine PopupManager1053::OpenSignalNormalFreespinPopup(bool isStart) {
  return WaitForReport(Open<SignalNormalFreespinPopup1053>(
      POPUP_SIGNAL_NORMAL_FREE, Ref<PopupManager1053>(this), isStart, false, machine_->useVibrate));
}

Routine PopupManager1053::OpenSignalSpecialFreespinPopup(bool isStart, bool isMega) {
  return WaitForReport(Open<SignalSpecialFreespinPopup1053>(POPUP_SIGNAL_SPECIAL_FREE,
                                                            Ref<PopupManager1053>(this), isStart,
                                                            isMega, false, machine_->useVibrate));
}

Routine PopupManager1053::OpenFreespinResultPopup(FreespinPopupType type, int64_t coins) {
  // Replaces the alpha of 0 that Open has set, so this popup dims what lies behind it.
  constexpr float kBackgroundAlpha = 0.75f;
  return Open<FreespinResultPopup1053>(POPUP_FREESPIN_RESULT, type, coins, machine_->IsAutoClose(),
                                       nullptr)
      .SetBackgroundAlpha(kBackgroundAlpha)
      .WaitForClose();
}

}  // namespace slots::s1053
