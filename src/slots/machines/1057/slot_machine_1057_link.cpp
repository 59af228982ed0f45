// The states in which coins pay. They end with the framework's choice of the next state: the
// machine's own would choose them again.
#include "slots/machines/1057/coin_symbol_1057.h"
#include "slots/machines/1057/slot_machine_1057.h"
#include "slots/machines/common/common.h"

namespace slots::s1057 {

// --- the link feature

Routine SlotMachine1057::LinkFeatureStartState() {
  // A spin without a hit win waits first; with WinCoinsHit at 1 or more the feature starts at
  // once.
  if (Info->SpinResult.WinCoinsHit < 1)
    co_await WaitForSeconds(linkFeatureStartDelayWithoutHit, true);
  StopRepeatWinningLines(true);
  paylinesHelper->Clear();
  StopBGM();
  HitAllLinkSymbols();
  Play(sndLinkBell);
  co_await WaitForSeconds(linkFeatureHitDuration, true);
  Play(linkIntroVoiceSFX);
  Play(linkIntroSFX);
  co_await OpenLinkStartPopup();
  co_await WaitForSeconds(linkTransitionDelay, true);

  Play(linkIntroTransitionSFX);
  shakeAnim->SetTrigger("TransitionIn");
  // In only stores the callback and starts the animation. EnterLinkBoard runs later, when the
  // animation calls ExecuteTransition.
  linkTransition->In([this] { EnterLinkBoard(); });
  co_await Seconds(linkTransitionInDuration);
  Play(bgmLink);
  // Close runs EnterLinkBoard itself if the animation hasn't done so, so linkFeature has had its
  // InitState before GameState begins. It must stay ahead of that call.
  linkTransition->Close();
  co_await linkFeature->GameState();
  co_await linkFeature->ResultState();
  StopBGM();
  NextState(LINK_FEATURE_END_STATE);
}

// Resumes when the popup starts to close, not when it is gone, so the transition's delay overlaps
// the closing.
Routine SlotMachine1057::OpenLinkStartPopup() {
  return OpenCountPopup(CUSTOM_POPUP_LINK, Info->LinkRespinRemainCount).WaitForStartClosing();
}

// The grade comes from the feature's win alone, not from the total. A big win is celebrated first
// and counted up afterwards; a smaller one gets both from HitNormal.
Routine SlotMachine1057::LinkFeatureEndState() {
  int64_t win = Info->SpinResult.WinCoinsFeature, total = Info->TotalWinCoins;
  WinGrade grade = GetWinGrade(win);
  skipResult = false;  // a skip so far was meant for what came before
  if (IsBigWin(grade)) co_await HitBigwin(grade, win, total, false, false);
  ui->EndLinkBottomUI();
  co_await Seconds(linkFeatureEndDelay);
  if (IsBigWin(grade)) {
    co_await CountWinsToEnd(win, total, winCoinDuration, grade);
  } else {
    // Started without co_await, so it runs beside HitNormal instead of holding it up.
    StartRoutine(ReadyToResultSkip(RESULT_SKIP_DELAY));
    co_await HitNormal(grade, win, total, false);
  }

  DispatchUseSpinUI(false);
  Play(linkOutroTransitionSFX);
  shakeAnim->SetTrigger("TransitionOut");
  linkTransition->Out([this] { LeaveLinkBoard(); });
  co_await Seconds(linkTransitionOutDuration);
  ui->CloseLink();
  ui->CloseLinkBottomUI();
  // If the animation hasn't called LeaveLinkBoard by now, this does, so the main reels are back
  // before the next state begins.
  linkTransition->Close();
  NextState(Base::GetStateBeforeEnd());
}

// Runs once, while the screen is covered. The main reels are already inactive when InitState reads
// their symbols, but they still hold the result from which the link board starts.
void SlotMachine1057::EnterLinkBoard() {
  SwitchReelGroup(ReelGroupType::Link);
  DispatchUseSpinUI(true);
  LinkSubstituteVisual();
  ui->OpenLink();
  ui->FreespinEnd();
  linkFeature->InitState(VisibleSymbolIds(*reelGroup));
  SetSlotState(SlotState::Link);
}

// Undoes EnterLinkBoard. A result of the free spins, or one that restarts them, gets their frame
// back; otherwise the slot state and the music return to regular.
void SlotMachine1057::LeaveLinkBoard() {
  linkFeature->ExitState();
  ui->EndLink();
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  SwitchReelGroup(ReelGroupType::Main);
  if (Info->IsFreespinResult() || Info->IsFreespinRestart) {
    ShowFreespinFrame();
  } else {
    SetSlotState(SlotState::Regular);
    Play(bgmRegular);
  }
  // Comes last, when the substitutes are gone and the main reels are active again, so that the
  // coins are hit on the reels now in view.
  HitAllLinkSymbols();
}

// Main and Link exclude each other: one group is activated and the other deactivated in the same
// call. A type other than these two would leave both inactive.
void SlotMachine1057::SwitchReelGroup(ReelGroupType type) {
  currentReelGroupType = type;
  reelGroup->object->SetActive(type == ReelGroupType::Main);
  linkFeature->object->SetActive(type == ReelGroupType::Link);
}

// The substitutes are global, not bound to the link board, so they stay in force until
// LeaveLinkBoard removes them. Each one replaces the idle visual 0 of a symbol with its idle
// visual 1.
void SlotMachine1057::LinkSubstituteVisual() {
  for (const std::string& id : SymbolIdsUpTo(12, SYMBOL_COIN))
    Symbol::AddSubstituteVisualAtGlobal(id, {SymbolVisualType::Idle, 0},
                                        {SymbolVisualType::Idle, 1});
}

// Works on the main reels, not on the link board, and splits them in two: link symbols play their
// hit, the others are disabled. A symbol with isLink set must carry a CoinSymbol1057, as the
// component is used without a check.
void SlotMachine1057::HitAllLinkSymbols() {
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup)) {
    if (symbol->isLink)
      symbol->GetComponent<CoinSymbol1057>()->HitAfterLink();
    else
      symbol->SetVisual(SymbolVisualType::Disable);
  }
}

// --- the grand jackpot without respins

Routine SlotMachine1057::BaseGradeJackpotState() {
  // No board is changed here: the coins are collected straight from the main reels. They are made
  // ready first, then the grand jackpot is collected, then the coins themselves.
  co_await Seconds(baseGradeJackpotStateDelay);
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup))
    if (auto coin = symbol->GetComponent<CoinSymbol1057>()) coin->ReadyToBaseGrand();
  co_await linkFeature->CollectGrandJackpot(false);
  // Goes column by column, and in each from the highest row index down to 0: with three rows, 2,
  // 1, 0. Each collection is awaited, so the coins pay one after another. Positions without a coin
  // are passed over.
  for (int column = 0; column < reelGroup->Column(); ++column)
    for (int row = reelGroup->Row() - 1; row >= 0; --row)
      if (const CoinInfo* coin = Coins().GetCoinInfoBySymbolPos(column, row))
        co_await linkFeature->CollectLinkSymbol(*coin,
                                                reelGroup->GetReel(column)->GetMainSymbol(row));
  NextState(BASE_GRAND_END_STATE);
}

// Does the work of LinkFeatureEndState for a grand jackpot won on the main reels. HitJackpot takes
// the place of the graded win, so the count runs with WinGrade::None, and without a link board
// there is no transition to play.
Routine SlotMachine1057::BaseGradeJackpotEndState() {
  co_await Seconds(linkFeature->resultEndDuration);
  int64_t win = Info->SpinResult.WinCoinsFeature, total = Info->TotalWinCoins;
  Play(linkLastHitSFX);
  HitAllLinkSymbols();
  co_await Seconds(linkFeature->resultHitAllLinkDuration);
  skipResult = false;
  co_await HitJackpot(kGrandCoin, win, total, false, false);
  ui->EndLinkBottomUI();
  co_await CountWinsToEnd(win, total, winCoinDuration, WinGrade::None);
  // Hidden only after the count, which leaves the panel time for the animation that
  // EndLinkBottomUI has triggered.
  ui->CloseLinkBottomUI();
  DispatchUseSpinUI(false);
  NextState(Base::GetStateBeforeEnd());
}

// --- effects of the collection

Routine SlotMachine1057::OpenCoinJackpotPopup(int kind, int64_t amount) {
  // The background is fully transparent, so the reels stay visible behind the popup. The caller
  // resumes one second after the popup has closed.
  co_await OpenOwnPopup<JackpotPopup1057>(*this, CUSTOM_POPUP_JACKPOT)
      .OnInitialize(&JackpotPopup1057::Open, kind, amount)
      .SetBackgroundAlpha(0)
      .WaitForClose();
  co_await Seconds(1);
}

// isLink selects both the animation and how long the effect stays active, so each duration has to
// fit its own animation.
Routine SlotMachine1057::PlayGrandEffect(bool isLink) {
  Play(directGrandJackpotSFX);
  grandEffectAnim->object->SetActive(true);
  grandEffectAnim->SetBool("IsLink", isLink);
  co_await Seconds(isLink ? grandEffectLinkDuration : grandEffectBaseDuration);
  grandEffectAnim->object->SetActive(false);
}

// Returns at once; the bolt lives on in its own routine, and the caller has to do any waiting
// itself.
void SlotMachine1057::PlayThunderEffect(Vec3 start, Vec3 end, float duration) {
  StartRoutine(ShowThunder(start, end, duration));
}

Routine SlotMachine1057::ShowThunder(Vec3 start, Vec3 end, float duration) {
  // Bolts that overlap each take their own from the pool. One goes back after its duration and
  // must not be touched after that.
  Ref<ThunderEffect1057> bolt = thunderPool_.Get();
  bolt->object->SetPosition(start);
  bolt->Play(start, end);
  co_await Seconds(duration);
  thunderPool_.Return(bolt);
}

}  // namespace slots::s1057
