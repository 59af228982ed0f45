/*
 * Runs the link game and the pick game as coroutines, from the spin that wins them until the base
 * game is back on screen. Each coroutine starts an animation or popup, then polls a flag or an
 * active state that a callback changes, so the flag is reset before the wait and the object is
 * activated before it. If one spin wins both games, the pick game comes first and hands over to
 * LINK_RESPIN_SCATTER. Both games take their jackpot amounts from cachedJackpotCoins_.
 */
#include "slots/machines/1048/slot_machine_1048.h"

#include "slots/machines/1048/displays_1048.h"
#include "slots/machines/1048/jackpots_1048.h"
#include "slots/machines/1048/link_feature_1048.h"
#include "slots/machines/1048/pick_feature_1048.h"
#include "slots/machines/1048/top_bubble_1048.h"
#include "slots/machines/common/common.h"

namespace slots::s1048 {

namespace {

constexpr float kLinkPopupBackground = 0.6f;

}  // namespace

// --- the link game begins

// The spin's own wins are paid before the link game.
Routine SlotMachine1048::LinkRespinScatterState() {
  // With a stacked total, nothing is credited here. The sum covers line, quick-hit and magic wins
  // but no pick win, which PickFeatureState credits itself before it comes to this state.
  if (!Info->IsStackedTotalWin) {
    EarnCoins(GetNormalFeatureWinCoins().winCoins);
    EarnPearls(Info->TotalWinPearls);
    EarnTickets(Info->TotalWinTickets);
  }
  co_await WaitForSeconds(GetResultEndDelay());
  co_await Base::LinkRespinScatterState();
}

Routine SlotMachine1048::LinkRespinStartState() {
  DispatchWinCoins(0, 0, WinGrade::None, true);
  SeparateWilds();  // a long one doesn't fit the link board's cells
  // ShowBaseReels puts these symbols back with LoadSymbols when the link game is over.
  SaveSymbols(true);
  HideDimPanel();
  Info->UpdateNextReels();
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  linkResultWinCoin_ = 0;
  // Has to be read before the transition: once the base reels are hidden there is no list, and
  // LinkInOutSetting passes this one on to the link board.
  currentSymbolList_ = GetCurrentSymbolList();
  Stop(normalBGM);
  co_await OpenLinkStartPopup();
  Play(linkBGM);
  co_await WaitForSeconds(linkStartDelayTime);
  NextState(SlotMachineState::RESULT_END);
}

Routine SlotMachine1048::OpenLinkStartPopup() {
  Play(linkIntroPopupSound);
  co_await OpenOwnPopup<LinkStartPopup1048>(*this, LINK_START_POPUP_1048)
      .OnInitialize(&LinkStartPopup1048::Initialize, IsAutoClose(), useVibrate)
      .SetBackgroundAlpha(kLinkPopupBackground)
      .WaitForClose();
  linkTransition->SetActive(true);
  Play(linkTransitionSound);
  // The transition must already be active here, or the wait would end at once and the link music
  // would start over the base reels.
  co_await While([this] { return linkTransition->IsActiveSelf(); });
}

// Enters the link game without popup or transition. There is no symbol list to start from, so
// nullopt is passed, and the total goes on from what was won: with 5,000 in Info, a further 300
// makes 5,300.
Routine SlotMachine1048::LinkStartEnter() {
  LogDebug("LinkStartEnter");
  ShowLinkBoard();
  Info->UpdateNextReels();
  linkResultWinCoin_ = Info->TotalWinCoins;
  co_await linkFeature->Initialize(std::nullopt, cachedJackpotCoins_);
  linkBottomUI->OnStart(Info->TotalWinCoins);
}

// One hook serves both directions of the same transition. The flags in Info choose between them,
// and with neither set the boards stay as they are.
void SlotMachine1048::LinkInOutSetting() {
  LogDebug("LinkInOutSetting");
  if (Info->IsLinkRespinStart) {
    ShowLinkBoard();
    linkStart_ = StartRoutine(linkFeature->Initialize(currentSymbolList_, cachedJackpotCoins_));
    linkBottomUI->OnStart(0);
  } else if (Info->IsLinkRespinEnd) {
    ShowBaseReels();
    // Set last, because it lets LinkRespinEndState go on to the music and the next state.
    isLinkOutSet_ = true;
  }
}

void SlotMachine1048::ShowLinkBoard() {
  DispatchChangeLinkRespins(Info->LinkRespinCurrentCount, Info->LinkRespinRemainCount);
  SetReelMode(ReelMode::LinkRespin);
  ShowMode(LINK_TRIGGER, linkProgressHUD);
}

// --- it pays

Routine SlotMachine1048::SetLinkWinCoin(int64_t coinValue) {
  LogDebug("SetLinkWinCoin : {0}", coinValue);
  linkResultWinCoin_ += coinValue;
  return linkBottomUI->UpdateWinCoin(linkResultWinCoin_);
}

// The jackpot keeps its old amount while the popup is open and takes the final one after it has
// closed.
Routine SlotMachine1048::QuickHitLinkJackpotPopup(int jackpotGrade, int multiCount, int64_t coins) {
  linkBGM->Pause();
  quickHitLinkPopup->object->SetActive(true);
  quickHitLinkPopup->Open(jackpotGrade, multiCount, coins,
                          std::bind_front(&SlotMachine1048::PlayWinSound, this));
  co_await While([this] { return quickHitLinkPopup->object->IsActiveSelf(); });
  linkBGM->Resume();
  // The cast turns a negative grade into a huge index, so one comparison rejects both ends. With
  // four entries, grade 3 updates the last one, while 4 and -1 change nothing.
  if (auto entry = static_cast<size_t>(jackpotGrade); entry < cachedJackpotCoins_.size())
    cachedJackpotCoins_[entry] = ItemAt(Info->finalJackpotCoins, jackpotGrade);
  DispatchChangeJackpotCoins(cachedJackpotCoins_);
}

// --- it ends

Routine SlotMachine1048::LinkRespinEndState() {
  // A true left over from an earlier link game would end the wait below before the reels are back.
  isLinkOutSet_ = false;
  LogDebug("LinkRespinEndState");
  co_await WaitForSeconds(linkEndDelayTime);
  linkBottomUI->OnEnd();
  Stop(linkBGM);
  co_await OpenLinkResultPopup();
  // Judged on the total of the whole link game, not on its last respin.
  if (int64_t won = linkResultWinCoin_; IsBigWin(won))
    co_await HitBigwin(GetWinGrade(won), won, won, false);

  linkTransition->SetActive(true);
  Play(linkTransitionSound);
  // The second condition keeps this from waiting forever if the transition ends without having
  // called LinkInOutSetting; the check below then throws.
  co_await Until([this] { return isLinkOutSet_ || !linkTransition->IsActiveSelf(); });
  if (!isLinkOutSet_) throw std::runtime_error("the base reels have not come back");
  Play(normalBGM);
  if (autoSpin) co_await WaitForSeconds(linkEndWaitTime);
  co_await Base::LinkRespinEndState();
}

Routine SlotMachine1048::OpenLinkResultPopup() {
  return OpenOwnResultPopup<LinkResultWinPopup1048>(*this, LINK_RESULT_POPUP_1048,
                                                    linkResultWinCoin_)
      .SetBackgroundAlpha(kLinkPopupBackground)
      .WaitForClose();
}

// Works from the outside in: first the mode, then strips and reels, then the saved symbols, and
// only after them the coin values for the strips and the reel group.
void SlotMachine1048::ShowBaseReels() {
  linkFeature->LinkEnd();
  SetReelMode(CalculateReelMode(Info->IsFreespin, Info->IsLinkRespin, Info->IsRespin));
  ShowMode(NORMAL_TRIGGER, normalProgressHUD);
  Info->UpdateNextReels();
  DispatchReelStripChanged();
  UpdateMainReelStrips();
  InitializeRegularReels();
  HideDimPanel();
  LoadSymbols();
  coinManager_->SetReelstripCoinValue();
  coinManager_->SetReelGroupCoinValue();
  StartRoutine(OnInitPotLv());
  SetIdleLoopSymbolStart();
}

// Started without being awaited, as the pot may still be inactive. PotLevel() is read after the
// wait, so the level is the one valid when the pot appears.
Routine SlotMachine1048::OnInitPotLv() {
  co_await Until([this] { return topBubble->object->IsActive(); });
  topBubble->OnBubbleLvInit(PotLevel());
  topBubble->SetSkin();
}

// --- the pick game

Routine SlotMachine1048::PickFeatureState() {
  // A hidden pot would never be ready.
  if (!topBubble->object->IsActive()) throw std::runtime_error("a pick game within a link game");
  // The button stays off until the end of SetDisableCoreBubble, so that routine has to run to its
  // last line.
  DispatchEnableSpinButton(false);
  co_await Until([this] { return topBubble->GetIsShotReady(); });
  StopRepeatWinningLines(true);
  machineGroup.ForEachPayline([](PaylinesHelper& paylines) { paylines.Clear(); });
  LogDebug("PickFeatureState");
  // Cleared before the shot, since callbacks and the pot's routine set them later while this state
  // is waiting.
  isPickEnd_ = isPickShowingBubbleMoved_ = false;
  Play(pickStartSound);
  Stop(normalBGM);
  co_await topBubble->OnBubbleShot();

  Play(pickBGM);
  ShowMode(PICK_TRIGGER, pickProgressHUD);
  normalFeature->SetActive(false);
  pickFeature->object->SetActive(true);
  // Read while the pot is still active, as it is switched off next.
  BubbleList choices = topBubble->GetCenterInfos();
  topBubble->object->SetActive(false);
  co_await WaitForSeconds(pickInitDelayTime);
  co_await pickFeature->OnStart(choices, Info, cachedJackpotCoins_,
                                std::bind_front(&SlotMachine1048::PickResult, this),
                                holdType == HoldType::Off);

  // The end of OnStart isn't the end of the game: the flag comes from the callback given to the
  // jackpot popup, or from content.
  co_await Until([this] { return isPickEnd_; });
  co_await PickEndState();
  co_await WaitForSeconds(pickEndResetBubbleTime);
  if (!Info->IsLinkRespinStart) co_return NextState(SlotMachineState::RESULT_END);

  // The same spin starts a link game, which hides the pot and credits only its own wins.
  co_await Until([this] { return isPickShowingBubbleMoved_; });
  // Looked up again in the spin result, because the popup's routine empties pickFeatureWininfo_.
  if (const auto* win = Info->SpinResult.GetFeatureWinInfo(FEATURE_ID_PICK))
    EarnCoins(win->winCoins);
  NextState(SlotMachineState::LINK_RESPIN_SCATTER);
}

void SlotMachine1048::PickResult(BubbleCoreValue core, bool) {
  StartRoutine(OnPickHitJackpotPopup(core));
}

// The popup counts to the jackpot as it was shown; the control bar gets what the server pays.
Routine SlotMachine1048::OnPickHitJackpotPopup(BubbleCoreValue core) {
  co_await WaitForSeconds(jackpotDelayTime);
  // All three amounts are taken before the popup opens, so later changes to the members don't
  // affect what is dispatched after it closes.
  int64_t won = pickFeatureWininfo_ ? pickFeatureWininfo_->winCoins : 0;
  int64_t total = Info->TotalWinCoins;
  int64_t jackpot = ItemAt(cachedJackpotCoins_, core.JackpotGrade());
  pickFeature->ShowDimd();
  Stop(pickBGM);
  Play(bubbleJackpotSound);
  auto endPick = [self = Ref<SlotMachine1048>(this)] { self->PickEndTransitionOn(); };
  co_await OpenOwnPopup<PickHitPopup1048>(*this, PickHitPopupName(core.index))
      .OnInitialize(&PickHitPopup1048::Open, core.value, jackpot, IsAutoClose(), endPick,
                    GetShareAction(), WinCoinCallback())
      .SetBackgroundAlpha(0)
      .WaitForClose();

  Stop(bubbleJackpotSound);
  pickFeature->HideDimd();
  // For a pick win of 2,000 in a spin worth 2,500, the win is dispatched as 2,000 and the total as
  // 2,500.
  DispatchWinCoins(won, 0, WinGrade::None, true);
  DispatchTotalWinCoins(total, 0);
  // Not awaited: it waits for the pot, which only becomes active again in PickEndState.
  StartRoutine(SetDisableCoreBubble(core));
  pickFeatureWininfo_.reset();
}

Routine SlotMachine1048::PickEndState() {
  finishTransition->SetTrigger(TRIGGER_ON);
  Play(pickTransitionSound);
  co_await WaitForSeconds(pickEndTransitionTime);
  pickFeature->OnEnd();
  ShowMode(NORMAL_TRIGGER, normalProgressHUD);
  normalFeature->SetActive(true);
  pickFeature->object->SetActive(false);
  // Releases SetDisableCoreBubble, which waits for the pot to be active.
  topBubble->object->SetActive(true);
  // The pot restarts at level 0 here, whereas OnInitPotLv gives it PotLevel() after a link game.
  topBubble->OnBubbleLvInit(0);
  SetIdleLoopSymbolStart();
  // A link game changes the mode itself, behind its transition.
  SetReelMode(CalculateReelMode(Info->IsFreespin, false, Info->IsRespin));
}

// The bubble that was won leaves the pot; the top bubble stays, and the others come back instead.
Routine SlotMachine1048::SetDisableCoreBubble(BubbleCoreValue core) {
  // Read before the wait, because PickEndState calls pickFeature->OnEnd() before it shows the pot
  // again.
  bool isReset = pickFeature->IsJackpotInit();
  co_await Until([this] { return topBubble->object->IsActive(); });
  topBubble->SetSkin();
  Play(normalBGM);
  // With the header's default times, a reset takes 2.5 + 2.5 = 5 seconds up to the move, and the
  // other branch none.
  if (isReset) {
    resetPopup->SetActive(true);
    Play(resetPopupSound);
    co_await Seconds(resetPopupDuration);
    topBubble->OnReset();
    co_await Seconds(pickEndBubbleResetTime);
  } else {
    topBubble->SetStateDiable(core);
    co_await Seconds(pickEndBubbleDimdTime);
  }
  topBubble->OnMoveChange(isReset, true);
  co_await Seconds(pickEndBubbleShuffleTime);
  // Lets PickFeatureState go on if it is holding back a link game; only now may the pot be hidden
  // again.
  isPickShowingBubbleMoved_ = true;
  DispatchEnableSpinButton(true);
}

}  // namespace slots::s1048
