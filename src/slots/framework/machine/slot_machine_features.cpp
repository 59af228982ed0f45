// Where the result of a spin leads: free spins, respins, choices and link games, and the popups of
// a machine.
#include "engine/text/format.h"
#include "slots/framework/foundation/sound/sound_system.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/ui/popups/feature_popups.h"
#include "slots/framework/ui/popups/popup_system.h"

namespace slots {

using S = SlotMachineState;

// --- the state before the end

StateBeforeEndFlags SlotMachine::GetStateFlags() const {
  const SlotMachineInfo& info = *Info;
  // The flags are returned as a copy, so GetStateAfterRespin and LinkRespinEndState can clear some
  // of them and ask again for the next state without changing Info.
  return {.isExtraSpin = info.IsExtraSpin,
          .isFreespinStart = info.IsFreespinStart,
          .isFreespinEnd = info.IsFreespinEnd,
          .isRespin = info.IsRespin,
          .isRespinStart = info.IsRespinStart,
          .isRespinEnd = info.IsRespinEnd,
          .isFreeChoiceStart = info.IsFreeChoiceStart,
          .isLinkRespin = info.IsLinkRespin,
          .isLinkRespinStart = info.IsLinkRespinStart,
          .isLinkRespinEnd = info.IsLinkRespinEnd};
}

std::string SlotMachine::GetStateBeforeEnd() { return GetStateBeforeEnd(GetStateFlags()); }
std::string SlotMachine::GetStateBeforeEnd(const StateBeforeEndFlags& flags) {
  LogDebug(
      "GetStateBeforeEnd Start : isExtraSpin : {0} , isFreespinStart : {1} , "
      "isFreespinEnd : {2} , isRespin : {3} , isRespinStart : {4} , isRespinEnd : {5} , "
      "isFreeChoiceStart : {6} , isLinkRespin : {7} , isLinkRespinStart : {8} , "
      "isLinkRespinEnd : {9}",
      flags.isExtraSpin, flags.isFreespinStart, flags.isFreespinEnd, flags.isRespin,
      flags.isRespinStart, flags.isRespinEnd, flags.isFreeChoiceStart, flags.isLinkRespin,
      flags.isLinkRespinStart, flags.isLinkRespinEnd);
  // The order of the tests below is the priority when several flags are set. A spin that ends a
  // respin run and also starts free spins gives RESPIN_END first, and SCATTER only when
  // RespinEndState asks again without the respin flags. The end of free spins comes last and waits
  // until no respin or link respin is running. With no flag that matches, the spin goes straight
  // to RESULT_END.
  std::string_view next = S::RESULT_END;
  if (flags.isRespinStart)
    next = S::RESPIN_START;
  else if (flags.isRespinEnd)
    next = S::RESPIN_END;
  else if (flags.isLinkRespinStart)
    next = S::LINK_RESPIN_SCATTER;
  else if (flags.isLinkRespinEnd)
    next = S::LINK_RESPIN_END;
  else if (flags.isExtraSpin || flags.isFreespinStart || flags.isFreeChoiceStart)
    next = S::SCATTER;
  else if (flags.isFreespinEnd && !flags.isRespin && !flags.isLinkRespin)
    next = S::FREESPIN_END;
  LogDebug("GetStateBeforeEnd End : {0}", next);
  return std::string(next);
}

// --- what triggers a feature

void SlotMachine::ClearWinDisplay() {
  machineGroup.ForEach([](MachineItem& item) {
    item.PaylinesHelper->Clear();
    item.ReelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  });
}

// Shared by the scatter and link states, which differ only in the member function passed as hit
// and in their two times. The winning lines have to be stopped and the symbols set to idle before
// the first wait, so that the triggers are the only symbols animated once the panel has dimmed the
// rest.
Routine SlotMachine::ShowTriggers(void (SlotMachine::*hit)(), float delay, float duration) {
  StopRepeatWinningLines(true);
  ClearWinDisplay();
  co_await WaitForSeconds(delay, true);
  ShowDimPanel();
  (this->*hit)();
  co_await WaitForSeconds(duration, true);
}

Routine SlotMachine::ScatterState() {
  co_await ShowTriggers(&SlotMachine::HitScatterSymbols, scatterHitDelayTime,
                        scatterHitAnimationTime);
  NextState(GetStateAfterScatter());
}
// Scatter is reached through three flags, and this sorts them out again: a choice goes first, then
// extra spins, and what remains is the start of free spins.
std::string_view SlotMachine::GetStateAfterScatter() const {
  if (Info->IsFreeChoiceStart) return S::CHOICE_START;
  return Info->IsExtraSpin ? S::EXTRA_SPIN : S::FREESPIN_START;
}

void SlotMachine::HitScatterSymbols() {
  machineGroup.ForEachGroupHelper([this](ReelGroupHelper& reels) {
    enableScatterOnRow ? reels.HitScatterSymbols(scatterRowIndex, 0, true)
                       : reels.HitScatterSymbols();
  });
}

void SlotMachine::HitLinkSymbols() {
  machineGroup.ForEachGroupHelper([](ReelGroupHelper& reels) { reels.HitLinkSymbols(); });
}

// --- free spins

Routine SlotMachine::FreespinStartState() {
  // The raycast stays off while the popup is open and comes back only after the next state is set.
  // A new early return in this routine would have to switch it on again.
  DispatchGameUiRaycast(false);
  // A restart happens inside a running free game. Saving then would overwrite the symbols from
  // before the free game, which FreespinEndState loads at its end.
  if (saveSymbolsBeforeFreespins && !Info->IsFreespinRestart) SaveSymbols(false);
  // The shown win goes to zero for a new free game only. On a restart SetTotalWin in the info
  // keeps adding to the running total, so the display has to keep it too.
  if (!Info->IsFreespinRestart) DispatchWinCoins(0, 0, WinGrade::None, true);
  co_await OpenFreespinPopup();
  SetReelMode(ReelMode::Free);
  DispatchChangeFreespins(Info->FreespinCurrentCount, Info->FreespinTotalCount);
  NextState(S::RESULT_END);
  DispatchGameUiRaycast(true);
}

Routine SlotMachine::ExtraspinState() {
  DispatchGameUiRaycast(false);
  // Extra spins are counted only when a free game was already running, so there is no reel mode to
  // set here. The new total is sent out before the popup opens, whereas FreespinStartState sends
  // it after its popup has closed.
  DispatchChangeFreespins(Info->FreespinCurrentCount, Info->FreespinTotalCount);
  DispatchWinCoins(0, 0, WinGrade::None, true);
  co_await OpenExtraSpinPopup();
  NextState(S::RESULT_END);
  DispatchGameUiRaycast(true);
}

Routine SlotMachine::ChoiceStartState() {
  DispatchGameUiRaycast(false);
  co_await OpenChoicePopup();  // asks the host, whose answer comes later
  // Closing the popup is not enough to go on. SlotMachineInfo::Update for the choice answer sets
  // IsFreeChoiceEnd, and it has set the free spins by then. Without this wait, ChoiceEndState
  // would decide from the flags of the spin that offered the choice.
  co_await Until([this] { return Info->IsFreeChoiceEnd; });
  NextState(S::CHOICE_END);
  DispatchGameUiRaycast(true);
}

Routine SlotMachine::ChoiceEndState() {
  // The choice answer decides this flag: a free total above 0 starts free spins, and a total of 0
  // leads straight to RESULT_END. The steps are those of FreespinStartState without its popup, as
  // the player has just closed the choice popup.
  if (Info->IsFreespinStart) {
    DispatchGameUiRaycast(false);
    if (saveSymbolsBeforeFreespins && !Info->IsFreespinRestart) SaveSymbols(false);
    DispatchWinCoins(0, 0, WinGrade::None, true);
    SetReelMode(ReelMode::Free);
    DispatchChangeFreespins(Info->FreespinCurrentCount, Info->FreespinTotalCount);
    DispatchGameUiRaycast(true);
  }
  co_await NextFrame();
  NextState(S::RESULT_END);
}

Routine SlotMachine::ShowFreespinResult() {
  DispatchGameUiRaycast(false);
  co_await Seconds(freespinResultDelay);
  BeforeOpeningResult();
  // A free game without any coins gets the lose popup and no big win. Otherwise the big win of the
  // total runs after the win popup has closed, and only where the machine asks for it.
  if (Info->TotalWinCoins < 1) {
    co_await OpenResultLosePopup();
  } else {
    co_await OpenResultWinPopup();
    if (showTotalFreeSpinBigwin) co_await TotalFreespinBigWin();
  }
}

Routine SlotMachine::FreespinEndState() {
  co_await ShowFreespinResult();
  SetReelMode(ReelMode::Regular);
  HideDimPanel();
  ClearWinDisplay();
  if (saveSymbolsBeforeFreespins) {
    // This mirrors the saving in FreespinStartState and ChoiceEndState, so it hangs on the same
    // setting. The strips are restored before the symbols are loaded, so that the loading finds
    // the reels of the regular game.
    if (saveSymbolsWithReels) RestoreReelsBeforeFreeGames();
    LoadSymbols();
  }
  NextState(S::RESULT_END);
  DispatchGameUiRaycast(true);
}

void SlotMachine::BeforeOpeningResult() {
  StopRepeatWinningLines(true);
  SoundSystem::Instance().StopBGM(1);
}

bool SlotMachine::IsTotalFreespinBigwin() const {
  return Info->IsFreespinEnd && IsBigWin(Info->TotalWinCoins);
}

Routine SlotMachine::TotalFreespinBigWin() {
  // Ends at once for a total below a big win, so ShowFreespinResult can await this without
  // checking first.
  if (!IsTotalFreespinBigwin()) co_return;
  co_await HitTotalBigwin();
  if (freespinResultBigwinDelay > 0) co_await Seconds(freespinResultBigwinDelay);
}

Routine SlotMachine::HitTotalBigwin() {
  int64_t total = Info->TotalWinCoins;
  // Not a coroutine itself: the routine of HitBigwin is handed on for the caller to await. The
  // grade is taken from the whole total, not from the win of the last spin.
  return HitBigwin(GetWinGrade(total), total, total, false, false);
}

// --- respins

Routine SlotMachine::RespinStartState() {
  co_await NextFrame();
  NextState(GetStateAfterRespin());
}

Routine SlotMachine::RespinEndState() {
  // The type still names the run that has just ended, because SetRespin leaves it alone on the
  // answer that ends a run. Runs of type AllSpins are paid together, so their big win is judged
  // here by the stacked total.
  if (Info->CurrentRespinResultType == SlotMachineInfo::RespinResultType::AllSpins) {
    co_await Seconds(respinResultDelayForAllSpins);
    if (IsBigWin(Info->TotalWinCoins)) co_await HitTotalBigwin();
  } else {
    co_await NextFrame();
  }
  NextState(GetStateAfterRespin());
}

std::string SlotMachine::GetStateAfterRespin() {
  StateBeforeEndFlags flags = GetStateFlags();
  // The respin states have run by now. With these flags left on, GetStateBeforeEnd would return
  // the same respin state again and the machine would never get past it.
  flags.isRespinStart = flags.isRespinEnd = false;
  return GetStateBeforeEnd(flags);
}

Routine SlotMachine::LinkRespinScatterState() {
  co_await ShowTriggers(&SlotMachine::HitLinkSymbols, linkHitDelayTime, linkHitAnimationTime);
  NextState(S::LINK_RESPIN_START);
}

Routine SlotMachine::LinkRespinStartState() {
  DispatchWinCoins(0, 0, WinGrade::None, true);
  SetReelMode(ReelMode::LinkRespin);
  DispatchChangeLinkRespins(Info->LinkRespinCurrentCount, Info->LinkRespinRemainCount);
  // Nothing is awaited in this state, and the co_return below is what makes the function a
  // coroutine.
  NextState(S::RESULT_END);
  co_return;
}

Routine SlotMachine::LinkRespinEndState() {
  // The last free spin's result is still to be shown, in the look of free spins.
  bool isFreespin = Info->IsFreespin || Info->IsFreespinEnd;
  SetReelMode(CalculateReelMode(isFreespin, Info->IsLinkRespin, Info->IsRespin));
  StateBeforeEndFlags flags = GetStateFlags();
  // With the link flags cleared, what the link game held back can follow. If its last respin also
  // ended the free spins, GetStateBeforeEnd now returns FREESPIN_END instead of LINK_RESPIN_END
  // again.
  flags.isLinkRespin = flags.isLinkRespinStart = flags.isLinkRespinEnd = false;
  flags.isRespinStart = flags.isRespinEnd = false;  // their states come first, and have run
  NextState(GetStateBeforeEnd(flags));
  co_return;
}

// --- popups

constexpr float kPopupBackgroundAlpha = 0.5f;

template <class T>
static PopupObject<T> Open(Ref<AssetBundle> assets, std::string_view name, bool isFullSize) {
  // The result is still open to further settings. Callers chain OnInitialize, OnError, Cache and
  // the like, and finish with WaitForClose, which gives the routine to await.
  return PopupSystem::Instance()
      .Open<T>(assets, name)
      .SetLayer(isFullSize ? std::string_view() : SlotMachine::DEFAULT_LAYER);
}

std::function<void()> SlotMachine::GetShareAction() {
  if (!useShare) return {};
  // The popup may call this long after the function has returned, so the action holds a Ref to the
  // machine and not a bare pointer. Without sharing the function is empty.
  return [machine = Ref<SlotMachine>(this)] { machine->DispatchShare(); };
}

Routine SlotMachine::OpenBigwinPopup(WinGrade winGrade, int64_t winCoins) {
  std::string_view name = winGrade == WinGrade::Epic   ? POPUP_NAME_EPICWIN
                          : winGrade == WinGrade::Mega ? POPUP_NAME_MEGAWIN
                          : winGrade == WinGrade::Huge ? POPUP_NAME_HUGEWIN
                                                       : POPUP_NAME_BIGWIN;
  // Vibration is kept for grades above Big, which relies on the order of the values in WinGrade.
  // Grades without a popup of their own fall back to the big win popup.
  return Open<BigWinPopup>(commonAssets, GetPopupNameForOrientation(name), fullSizeBigwinPopup)
      .OnInitialize(&BigWinPopup::Initialize, winCoins, IsAutoClose(), GetShareAction(),
                    useVibrate && winGrade > WinGrade::Big, {})
      .Cache()
      .WaitForClose();
}

Routine SlotMachine::OpenJackpotPopup(int jackpotGrade, int64_t winCoins) {
  return OpenJackpotPopup(jackpotGrade, winCoins, GetPopupNameForOrientation(POPUP_NAME_JACKPOT));
}
Routine SlotMachine::OpenJackpotPopup(int jackpotGrade, int64_t winCoins, std::string name) {
  return OpenJackpotPopup(jackpotGrade, winCoins, std::move(name), kPopupBackgroundAlpha);
}
Routine SlotMachine::OpenJackpotPopup(int, int64_t winCoins, std::string, float) {
  winSoundInfo.reset();  // the popup plays its own sound
  return Open<JackpotPopup>(commonAssets, GetPopupNameForOrientation(POPUP_NAME_JACKPOT),
                            fullSizeJackpotPopup)
      .OnInitialize(&JackpotPopup::Initialize, winCoins, IsAutoClose(), GetShareAction(),
                    useVibrate, {})
      .WaitForClose();
}

Routine SlotMachine::OpenFreespinPopup() { return OpenFreespinPopup(std::string(POPUP_NAME_FREE)); }
Routine SlotMachine::OpenFreespinPopup(std::string name) {
  return OpenFreespinPopup(std::move(name), Info->FreespinTotalCount);
}
Routine SlotMachine::OpenFreespinPopup(std::string name, int freeSpinCount) {
  return Open<FreeSpinPopup>(commonAssets, name, fullSizeFreeGamePopup)
      .OnInitialize(&FreeSpinPopup::Initialize, freeSpinCount, IsAutoClose(), useVibrate,
                    muteBgmWhenFreeSpinPopupOpens)
      .Cache()
      .WaitForClose();
}

Routine SlotMachine::OpenExtraSpinPopup() {
  return OpenExtraSpinPopup(std::string(POPUP_NAME_EXTRA));
}
Routine SlotMachine::OpenExtraSpinPopup(std::string name) {
  // ExtraSpinCount is the number of spins added, not the new total: going from 10 to 15 free spins
  // shows 5.
  return Open<ExtraSpinPopup>(commonAssets, name, fullSizeExtraSpinPopup)
      .OnInitialize(&ExtraSpinPopup::Initialize, Info->ExtraSpinCount, muteBgmWhenExtraPopupOpens)
      .Cache()
      .WaitForClose();
}

Routine SlotMachine::OpenResultWinPopup() {
  return OpenResultWinPopup(GetPopupNameForOrientation(POPUP_NAME_RESULT_WIN));
}
Routine SlotMachine::OpenResultWinPopup(std::string name) {
  return OpenResultWinPopup(std::move(name), kPopupBackgroundAlpha);
}
Routine SlotMachine::OpenResultWinPopup(std::string name, float alpha) {
  return Open<ResultWinPopup>(commonAssets, name, fullSizeResultWinPopup)
      .OnInitialize(&ResultWinPopup::Initialize, Info->TotalWinCoins, IsAutoClose(),
                    GetShareAction())
      .SetBackgroundAlpha(alpha)
      .Cache()
      .WaitForClose();
}

Routine SlotMachine::OpenResultLosePopup() {
  return OpenResultLosePopup(GetPopupNameForOrientation(POPUP_NAME_RESULT_LOSE));
}
Routine SlotMachine::OpenResultLosePopup(std::string name) {
  return Open<ResultLosePopup>(commonAssets, name, fullSizeResultLosePopup)
      .OnInitialize(&ResultLosePopup::Initialize, Info->TotalWinCoins, IsAutoClose())
      .Cache()
      .WaitForClose();
}

Routine SlotMachine::OpenChoicePopup() { return OpenChoicePopup(std::string(POPUP_NAME_CHOICE)); }
Routine SlotMachine::OpenChoicePopup(std::string name) {
  auto choose = [machine = Ref<SlotMachine>(this)](int index) { machine->SetChoiceIndex(index); };
  // If the popup fails, index 0 is chosen for the player. ChoiceStartState waits for the answer to
  // a choice, so without this fallback nothing would be sent and the machine would stay in that
  // state.
  return Open<ChoicePopup>(slotAssets, name, fullSizeChoicePopup)
      .OnInitialize(&ChoicePopup::Initialize, choose, holdType == HoldType::Off, useVibrate)
      .OnError([choose] { choose(0); })
      .Cache()
      .WaitForClose();
}

}  // namespace slots
