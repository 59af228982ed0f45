// The way into and out of the link game.
#include "engine/text/format.h"
#include "slots/machines/1061/link_feature_1061.h"
#include "slots/machines/1061/pots_1061.h"
#include "slots/machines/1061/slot_machine_1061.h"
#include "slots/machines/common/common.h"

namespace slots::s1061 {

void SlotMachine1061::SetBackground(std::string_view trigger) {
  machineBG->SetTrigger(trigger);
  animatorBG->SetTrigger(trigger);
}

void SlotMachine1061::ShowLinkBackground() {
  SetBackground(extraInfo->IsTriplePot() ? TRIGGER_SUPER_LINK : TRIGGER_LINK);
}

void SlotMachine1061::OnPlayLinkBGM() {
  int pots = extraInfo->PotCount();
  // Without a pot no track is started. Three pots have their own track and two share the mix,
  // whichever they are; a single pot is told by colour, with purple as what remains after blue and
  // red.
  if (pots == 0) return;
  Play(pots == 3                     ? linkBGM_Super
       : pots == 2                   ? linkBGM_Mix
       : extraInfo->IncludeBluePot() ? linkBGM_Blue
       : extraInfo->IncludeRedPot()  ? linkBGM_Red
                                     : linkBGM_Purple);
}

void SlotMachine1061::OnStopLinkBGM() {
  // Stops all five instead of working out which one plays, because LinkOutTransition calls this
  // after SetNormalFeature has already changed the pot state.
  StopSounds({linkBGM_Blue, linkBGM_Purple, linkBGM_Red, linkBGM_Mix, linkBGM_Super});
}

// --- on entering the machine

Routine SlotMachine1061::SetEnterLink() {
  // Tells three cases apart: a link game under way is rebuilt on the spot, one that is won but not
  // begun goes to its start state, and otherwise the base game is set up.
  superBonusUI->object->SetActive(!IsWithinLinkGame());
  if (IsWithinLinkGame()) {
    ConvertReelStrip();
    dimmedSymbolData.SetEnable(false);
    OnJackpotHUD(true);
    co_await LinkStartEnter();
  } else if (Info->IsLinkRespin) {
    NextState(SlotMachineState::LINK_RESPIN_START);
  } else {
    Play(normalBGM);
    InitializeLinkSymbol();
    dimmedSymbolData.SetEnable(true);
    OnJackpotHUD(false);
  }
}

Routine SlotMachine1061::LinkStartEnter() {
  LogDebug("LinkStartEnter");
  DispatchChangeLinkRespins(Info->LinkRespinCurrentCount, Info->LinkRespinRemainCount);
  SetReelMode(ReelMode::LinkRespin);
  Info->UpdateNextReels();
  // A resumed game counts on from the coins already won, whereas LinkRespinStartState begins at
  // zero.
  linkResultWinCoin = Info->TotalWinCoins;
  ShowLinkBackground();
  OnPlayLinkBGM();
  // Without base ids the feature takes the server's grid and skips the pot scenes. It is awaited
  // directly, so no polling of IsInitializeEnd is needed here.
  co_await linkFeature->Initialize(std::nullopt);
}

// --- the start

Routine SlotMachine1061::LinkRespinScatterState() {
  StopRepeatWinningLines(true);
  ClearWinDisplay();
  OnLinkScatterAction();
  co_await WaitForSeconds(linkHitDelayTime, true);
  NextState(SlotMachineState::LINK_RESPIN_START);
}

Routine SlotMachine1061::LinkStartAction() {
  // The pot animation runs alongside; the length of this step is set by the gauge alone.
  StartRoutine(potProgress->OnHitTrigger(extraInfo->CurrentPotFeature));
  co_await superBonusUI->OnTriggerGauge(extraInfo->SuperBonusLevel);
}

Routine SlotMachine1061::LinkRespinStartState() {
  // Taken before the reels and the mode change, since LinkInTransition later passes these ids on
  // as the picture from which the link grid starts.
  currentSymbolList = GetCurrentSymbolList();
  DispatchWinCoins(0, 0, WinGrade::None, true);
  DispatchTotalWinCoins(0, 0);
  HideDimPanel();
  Info->UpdateNextReels();
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  linkResultWinCoin = 0;
  co_await OpenLinkStartPopup();
  if (!IsLinkMode()) LinkInTransition();  // the popup could not be shown, or was cut short
  // LinkInTransition starts Initialize without waiting for it, so the grid may still be in the
  // making when the popup closes.
  co_await Until([this] { return linkFeature->IsInitializeEnd(); });
  OnPlayLinkBGM();
  co_await Base::LinkRespinStartState();
  co_await WaitForSeconds(introAnimTime);
}

Routine SlotMachine1061::OpenLinkStartPopup() {
  // The popup decides when the scene changes behind it, by calling this back. If it has done so,
  // IsLinkMode is true and LinkRespinStartState doesn't make the change again.
  auto transition = [machine = Ref<SlotMachine1061>(this)] { machine->LinkInTransition(); };
  return OpenOwnPopup<LinkStartPopup1061>(*this, LINK_START_POPUP)
      .OnInitialize(&LinkStartPopup1061::Initialize, extraInfo->CurrentPotFeature, transition,
                    IsAutoClose(), useVibrate)
      .SetBackgroundAlpha(0)
      .WaitForClose();
}

void SlotMachine1061::LinkInTransition() {
  LogDebug("** LinkInTransition");
  ShowLinkBackground();
  Stop(normalBGM);
  extraInfo->SetPotFeature();
  superBonusUI->object->SetActive(false);
  DispatchChangeLinkRespins(Info->LinkRespinCurrentCount, Info->LinkRespinRemainCount);
  SetReelMode(ReelMode::LinkRespin);
  OnJackpotHUD(true);
  // A super link game is played at an average bet, which LinkRespinEndState clears again.
  if (extraInfo->IsSuperLink()) SetAverageBet(extraInfo->AverageBet);
  StartRoutine(linkFeature->Initialize(currentSymbolList));
}

// --- the collection

Routine SlotMachine1061::SetLinkWinCoin(int64_t coins, bool useInterval) {
  if (useInterval) co_await WaitForSeconds(linkResultCoinIntervalTime);
  // Keeps the running total of the round: after 500, a further 700 shows 1,200. The result popup
  // and the final win use this sum.
  linkResultWinCoin += coins;
  LogDebug("SetLinkWinCoin : {0} - {1}", coins, linkResultWinCoin);
  DispatchTotalWinCoins(linkResultWinCoin, linkWinCoinTime);
}

Routine SlotMachine1061::OpenJackpotPopup(int jackpotGrade, int64_t upgradeValue,
                                          int64_t jackpotValue) {
  int index = JackpotIndex(jackpotGrade);
  int64_t winCoins = GetCachedJackpotCoins(jackpotGrade, jackpotValue) + upgradeValue;
  LogDebug("OpenJackpotPopup : winCoins {0}, index {1}, upgradeValue {2}", winCoins, index,
           upgradeValue);
  co_await OpenOwnPopup<JackpotPopup1061>(*this, JACKPOT_POPUP)
      .OnInitialize(&JackpotPopup1061::Open, jackpotGrade, winCoins, jackpotTextAnimTime)
      .WaitForClose();

  // Once the popup has closed, the cached amount moves to its final value, so a later hit of the
  // same grade starts from there. A super link game leaves the cache alone. A negative index turns
  // into a huge size_t and is stopped by the same range test.
  const std::vector<int64_t>& final = Info->GetSuggestFinalJackpotCoins();
  auto at = static_cast<size_t>(index);
  if (extraInfo->IsSuperLink() || at >= std::min(cachedJackpotCoins.size(), final.size()))
    co_return;
  cachedJackpotCoins[at] = final[at];
  Base::DispatchChangeJackpotCoins(cachedJackpotCoins);  // the override holds back in a link game
}

// --- the end

Routine SlotMachine1061::LinkRespinEndState() {
  // The bet display and the jackpot amounts go back to their regular values before the result
  // popup opens.
  ClearAverageBet();
  DispatchChangeTotalBet(Info->CurrentTotalBet());
  Base::DispatchChangeJackpotCoins(Info->GetSuggestJackpotCoins());
  co_await OpenLinkResultPopup();
  if (IsLinkMode()) LinkOutTransition();  // the popup could not be shown, or was cut short
  Play(normalBGM);
  int64_t win = linkResultWinCoin;
  if (IsBigWin(win))
    co_await HitBigwin(GetWinGrade(win), win, win, false, false);
  else
    co_await HitNormal(GetWinGrade(win), win, win, false, false);
  // The link data is kept until the win has been shown, and is reset just before the base class
  // ends the state.
  extraInfo->OnResetInfo();
  co_await Base::LinkRespinEndState();
}

Routine SlotMachine1061::OpenLinkResultPopup() {
  auto transition = [machine = Ref<SlotMachine1061>(this)] { machine->LinkOutTransition(); };
  return OpenOwnPopup<LinkResultPopup1061>(*this, LINK_RESULT_POPUP)
      .OnInitialize(&LinkResultPopup1061::Initialize, linkResultWinCoin, IsAutoClose(), transition,
                    GetShareAction())
      .SetBackgroundAlpha(0)
      .WaitForClose();
}

void SlotMachine1061::LinkOutTransition() {
  LogDebug("** LinkOutTransition");
  // Comes first because it hands the main machine back its own reel group, on which the strip and
  // reel updates below have to work.
  linkFeature->LinkEnd();
  SetBackground(TRIGGER_NORMAL);
  extraInfo->SetNormalFeature();
  superBonusUI->object->SetActive(true);
  superBonusUI->Initialize(extraInfo->SuperBonusLevel, false);
  // Worked out from the server's flags and not set to normal outright, since free spins may still
  // be running when the link game ends.
  SetReelMode(CalculateReelMode(Info->IsFreespin, Info->IsLinkRespin, Info->IsRespin));
  OnJackpotHUD(false);
  HideDimPanel();
  potProgress->UpdatePotLevel(true);
  // The next reels are chosen after the mode has changed and before the strips are announced and
  // rebuilt, so that the regular reels start with the right ones.
  Info->UpdateNextReels();
  DispatchReelStripChanged();
  UpdateMainReelStrips();
  InitializeRegularReels();
  OnStopLinkBGM();
}

}  // namespace slots::s1061
