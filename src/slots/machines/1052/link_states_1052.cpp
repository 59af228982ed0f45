// The machine's side of a link game: the way in and out, its win and its popups.
#include "engine/text/format.h"
#include "slots/machines/1052/extra_info_1052.h"
#include "slots/machines/1052/link_feature_1052.h"
#include "slots/machines/1052/link_ui_1052.h"
#include "slots/machines/1052/popups_1052.h"
#include "slots/machines/1052/slot_machine_1052.h"
#include "slots/machines/1052/sticky_manager_1052.h"
#include "slots/machines/1052/super_free_feature_1052.h"
#include "slots/machines/common/common.h"

namespace slots::s1052 {

void SlotMachine1052::AllLinkAppear() {
  if (CurrentState != SlotMachineState::SPIN_START) return;  // no states follow to play it
  LogDebug("AllLinkSymbolAppear");
  info1052->OnStartFixedLink();
}

// --- states

Routine SlotMachine1052::LinkRespinScatterState() {
  // The appear effects have to end first, since the steps below strip the substitute visuals and
  // change what the symbols show.
  co_await Until([this] { return isAppearEnd(); });
  stickyManager->ScaleUp();
  machineGroup.ForEachGroupHelper(
      [](ReelGroupHelper& reels) { reels.RemoveAllSubstituteVisualSymbols(); });
  if (featureState == FeatureKind::SuperFree) superFreeFeature->LinkRespinScatterState();
  StopRepeatWinningLinkAndSetVisual();
  co_await WaitForSeconds(linkHitDelayTime, true);
  ShowDimPanel();
  HitLinkSymbols();
  co_await WaitForSeconds(linkHitAnimationTime, true);
  NextState(SlotMachineState::LINK_RESPIN_START);
}

Routine SlotMachine1052::LinkRespinStartState() {
  // Saved before the next reels are set, because LinkInOutSetting later passes this grid to
  // Initialize as the start symbols of the link board.
  currentSymbolList = GetCurrentSymbolList();
  DispatchWinCoins(0, 0, WinGrade::None, true);
  HideDimPanel();
  Info->UpdateNextReels();
  machineGroup.ForEachGroupHelper(
      [](ReelGroupHelper& reels) { reels.SetVisualAllSymbols(SymbolVisualType::Idle); });
  linkResultWinCoin = 0;
  // The transition handed to this popup calls LinkInOutSetting, which chooses currentLinkFeature.
  // The call to SpinEnd below depends on that.
  co_await OpenLinkStartPopup();

  DispatchWinCoins(0, 0, WinGrade::None, true);
  SetReelMode(ReelMode::LinkRespin);
  DispatchChangeLinkRespins(Info->LinkRespinCurrentCount, Info->LinkRespinRemainCount);
  // An ordinary link goes on to its respins from RESULT_END. A fixed link has none to wait for
  // here: it runs SpinEnd at once and moves straight to the end state.
  if (!info1052->IsFixedLink) {
    NextState(SlotMachineState::RESULT_END);
    co_return;
  }
  info1052->OnEndFixedLink();
  co_await currentLinkFeature->SpinEnd();
  NextState(SlotMachineState::LINK_RESPIN_END);
}

Routine SlotMachine1052::LinkRespinEndState() {
  ObjectsOf(featureState).StopBGM();
  co_await OpenLinkResultPopup();
  linkBottomUI->Close();
  // Not awaited, so the board is switched back while the end popup is being shown. The feature
  // state can therefore change before that popup closes.
  StartRoutine(OnDelayLinkOutSetting());
  co_await OpenLinkEndPopup();

  // In the base game the total has counted along with the pay-out already.
  bool isFree = IsInFreeGame();
  // After a link win of 3000 in a free game that stands at 12000, win is 3000 and total 12000; in
  // the base game both are 3000. The grade depends on the link win alone.
  int64_t win = linkResultWinCoin, total = isFree ? Info->TotalWinCoins : win;
  WinGrade grade = GetWinGrade(win);
  co_await (IsBigWin(grade) ? HitBigwin(grade, win, total, isFree, false)
                            : HitNormal(grade, win, total, isFree, false));
  co_await Base::LinkRespinEndState();
}

// --- in and out

Routine SlotMachine1052::LinkStartEnter() {
  LogDebug("LinkStartEnter");
  EnterLinkFeature();
  Info->UpdateNextReels();
  // In the base game the count resumes from the win so far. In a free game TotalWinCoins belongs
  // to the whole free game, so the link starts from 0.
  linkResultWinCoin = IsInFreeGame() ? 0 : Info->TotalWinCoins;
  // The empty list makes the board show the last answer, and false leaves out the opening effects.
  co_await currentLinkFeature->Initialize({}, false);
}

Routine SlotMachine1052::OnDelayLinkOutSetting() {
  co_await WaitForSeconds(linkOutTransitionDelayTime);
  LinkInOutSetting();
}

// Serves both directions: the start popup's transition calls it on the way in,
// OnDelayLinkOutSetting on the way out. The flags in Info choose, the start flag first, and with
// neither set nothing happens.
void SlotMachine1052::LinkInOutSetting() {
  LogDebug("LinkInOutSetting = IsLinkRespinStart : {0}, IsLinkRespinEnd : {1}",
           Info->IsLinkRespinStart, Info->IsLinkRespinEnd);
  if (Info->IsLinkRespinStart) {
    EnterLinkFeature();
    StartRoutine(currentLinkFeature->Initialize(currentSymbolList, true));
  } else if (Info->IsLinkRespinEnd) {
    LeaveLinkFeature();
  }
}

// The super link needs both IsSuper and a running free game; otherwise the normal link is used.
// The state and currentLinkFeature are set together here, and must be set before Initialize is
// called on the feature.
void SlotMachine1052::EnterLinkFeature() {
  bool isSuper = IsSuper() && IsInFreeGame();
  SetFeatureState(isSuper ? FeatureKind::SuperLink : FeatureKind::Link);
  currentLinkFeature = isSuper ? superLinkFeature : linkFeature;
  if (isSuper && !GetCurrentAverageBet()) UseAverageBet();  // the player has come back into it
  DispatchChangeLinkRespins(Info->LinkRespinCurrentCount, Info->LinkRespinRemainCount);
  SetReelMode(ReelMode::LinkRespin);
}

// LinkEnd comes first so that the override is gone before the regular reels are filled again.
void SlotMachine1052::LeaveLinkFeature() {
  currentLinkFeature->LinkEnd();
  bool startsFreeGame = Info->IsFreespinStart;  // which begins from the base game
  if (IsInFreeGame() || startsFreeGame) extraInfo->SetLinkNextFreeFlag();
  // A link inside a free game returns to that free game's kind. If the link leads into new free
  // spins, the state goes to Normal first, even when IsInFreeGame already holds.
  SetFeatureState(IsInFreeGame() && !startsFreeGame ? FreeKind() : FeatureKind::Normal);
  SetReelMode(CalculateReelMode(IsInFreeGame(), Info->IsLinkRespin, Info->IsRespin));
  Info->UpdateNextReels();
  DispatchReelStripChanged();
  UpdateMainReelStrips();
  InitializeRegularReels();
  HideDimPanel();
  if (startsFreeGame && MachineUI) MachineUI->SwapNormalMode();
  if (info1052->IsFixedLink) info1052->OnInitFixedLink();
}

// --- the win

void SlotMachine1052::OnLinkBottomUI() { linkBottomUI->Open(); }

// Adds one payment to the running link win. Payments of 500 and then 1500 show 500 and 2000 on the
// bottom panel, and in the base game the total win follows along. In a free game that has already
// won something, only the panel changes.
Routine SlotMachine1052::SetLinkWinCoin(int64_t coin) {
  co_await WaitForSeconds(linkResultCoinIntervalTime);
  linkResultWinCoin += coin;
  LogDebug("SetLinkWinCoin : {0} - {1}", coin, linkResultWinCoin);
  co_await linkBottomUI->SetCoins(linkResultWinCoin);
  if (IsInFreeGame()) {
    if (Info->TotalWinCoins != 0) co_return;  // the displays keep the win of the free game
    DispatchWinCoins(linkResultWinCoin, 0, WinGrade::None, true);
  }
  DispatchTotalWinCoins(linkResultWinCoin, 0);
}

// --- popups

Routine SlotMachine1052::OpenLinkStartPopup() {
  ObjectsOf(featureState).StopBGM();
  // The popup runs this later, so the machine reference is tested before it is used.
  auto transition = [machine = Ref<SlotMachine1052>(this)] {
    if (machine) machine->LinkInOutSetting();
  };
  return OpenOwnPopup<LinkStartPopup1052>(*this, LINK_START_POPUP)
      .OnInitialize(&LinkStartPopup1052::Initialize, transition, IsAutoClose(), useVibrate)
      .SetBackgroundAlpha(0)
      .WaitForClose();
}

Routine SlotMachine1052::OpenLinkResultPopup() {
  Play(IsSuper() ? superLinkEndPopupSound : linkEndPopupSound);
  // The amount is read as the popup opens, so all payments must have been added by then.
  return OpenOwnResultPopup<LinkResultPopup1052>(*this, LINK_RESULT_POPUP, linkResultWinCoin)
      .SetBackgroundAlpha(0)
      .WaitForClose();
}

Routine SlotMachine1052::OpenLinkEndPopup() {
  // Skipping may have brought the next feature, and its music, already.
  if (IsLinkKind(featureState)) ObjectsOf(featureState).StopBGM();
  return OpenOwnPopup<FeaturePopup>(*this, LINK_END_POPUP)
      .OnInitialize(&FeaturePopup::Initialize, true, false)
      .WaitForClose();
}

Routine SlotMachine1052::OpenJackpotPopup(JackpotValueType grade, int64_t jackpotValue) {
  auto jackpotGrade = static_cast<int>(grade);
  int64_t amount = GetCachedJackpotCoins(jackpotGrade, jackpotValue);
  LogDebug("OpenJackpotPopup : winCoins {0}, index {1}", amount, JackpotIndex(jackpotGrade));
  co_await WaitForSeconds(jackpotPopupOpenDelayTime);
  // The music pauses for the popup and resumes after it; both calls look it up through
  // featureState, which has to stay the same in between.
  ObjectsOf(featureState).PauseBGM(true);
  co_await OpenOwnPopup<JackpotPopup1052>(*this, JACKPOT_POPUP)
      .OnInitialize(&JackpotPopup1052::Open, jackpotGrade, amount, jackpotTextAnimTime)
      .SetBackgroundAlpha(0)
      .WaitForClose();
  ObjectsOf(featureState).PauseBGM(false);

  auto index = static_cast<size_t>(JackpotIndex(jackpotGrade));
  const std::vector<int64_t>& afterWin = Info->GetSuggestFinalJackpotCoins();
  // Only the grade just won drops to its value after the win; the others keep theirs until their
  // own popup. The shorter list sets the limit: with sizes 5 and 4, index 4 is left alone. A
  // negative index turns into a huge size_t and fails the test too.
  if (index < std::min(cachedJackpotCoins.size(), afterWin.size()))
    cachedJackpotCoins[index] = afterWin[index];
  Base::DispatchChangeJackpotCoins(cachedJackpotCoins, false);  // a fixed link would raise it again
  co_await WaitForSeconds(jackpotPopupCloseDleayTime);
}

}  // namespace slots::s1052
