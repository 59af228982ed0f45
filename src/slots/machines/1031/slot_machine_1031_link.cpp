// How the main reels give way to the link board, and come back.
#include "slots/machines/1031/slot_machine_1031.h"
#include "slots/machines/common/common.h"

namespace slots::s1031 {

using Visual = SymbolVisualType;

bool SlotMachine1031::IsLinkFeatureState() const {
  // The size check comes first, so the extra is not read from a result that lacks it. A value of 0
  // also means no feature.
  return Info->GetExtrasCount() > 1 &&
         Info->GetExtraValue(CoinManager1031::EXTRA_INDEX_FIRST_LOCKPOS) != 0;
}

Routine SlotMachine1031::LinkFeatureStateStart() {
  isClickBtn_LinkStart_ = false;
  LogDebug("LinkFeatureState Start");
  co_await Seconds(linkFeatureStartDelayTime);
  StopRepeatWinningLines(true);
  paylinesHelper->Clear();
  // What was won before the feature: with a total of 500 and 300 of it from the feature, the count
  // starts at 200.
  linkTotalWinCoins_ = Info->TotalWinCoins - Info->SpinResult.WinCoinsFeature;
  dimdSymbolList_.Reset();
  Play(coinHitSound);
  HitCoinRow();
  co_await Seconds(linkFeatureStartDelayTime);

  // Has to come before the type changes to Link, after which a free spin's music would be taken
  // for the regular one.
  Stop(currentReelType_ == ReelType::Free ? freeBGM : regularBGM);
  linkFeatureStartPopup->SetActive(true);
  Play(linkPopupStartSound);
  co_await Seconds(linkFeaturePopupStartDelayTime);
  SetCurrentReelType(ReelType::Link);
  linkFeature->object->SetActive(true);
  // Takes the symbols as they stand on the main reels, so it runs before those are reset and
  // hidden.
  linkFeature->Initialize(coinManager, VisibleSymbolIds(*reelGroup),
                          std::bind_front(&SlotMachine1031::OnDispatchWinCoin, this));
  reelGroupHelper->SetVisualAllSymbols(Visual::Idle);
  FadeReels(*reelGroup, 0, reelChangeTime);
  co_await Seconds(reelChangeTime);
  reelGroup->object->SetActive(false);
  DimLinkBoard();

  co_await Until([this] { return isClickBtn_LinkStart_; });
  DispatchUseSpinUI(true);
  co_await linkFeature->CoinSymbolMove();
  co_await linkFeature->SkullRespinChange(true);
  co_await linkFeature->Play();
  DispatchUseSpinUI(false);
  NextState(LINK_FEATURE_STATE_END);
}

// Of the rows with three coins, the one whose first coin comes first.
void SlotMachine1031::HitCoinRow() {
  std::vector<ShownSymbol> coins = ShownSymbols(*reelGroup, coinSymbolID);
  // If the coins come in rows 2, 0, 2, 0, 2, the first one is in row 2, which has three, so row 2
  // hits. Without such a row only a warning is logged.
  auto first = std::ranges::find_if(coins, [&](const ShownSymbol& coin) {
    return std::ranges::count(coins, coin.row, &ShownSymbol::row) >= 3;
  });
  if (first == coins.end()) return LogWarning("CoinSymbol Line Index is wrong == -1");
  for (const ShownSymbol& coin : coins)
    if (coin.row == first->row) coin.symbol->SetVisual(Visual::Hit, 1);
}

// Etc7 stands in for Idle and Appear on all but the coins, whose Appear becomes a plain Idle. The
// swaps are made before the symbols are told to show themselves, and last until
// LinkFeatureStateEnd.
void SlotMachine1031::DimLinkBoard() {
  UndimReels();
  for (const std::string& id : linkFeatureSymbolPool->GetAllID()) {
    bool isCoin = id == coinSymbolID;
    if (!isCoin) Symbol::AddSubstituteVisualAtGlobal(id, {Visual::Idle, 0}, {Visual::Etc7, 0});
    Symbol::AddSubstituteVisualAtGlobal(id, {Visual::Appear, 0},
                                        {isCoin ? Visual::Idle : Visual::Etc7, 0});
  }
  linkFeature->SetAllSymbolReset();
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup))
    if (symbol->id != coinSymbolID) symbol->SetVisual(Visual::Idle);
}

void SlotMachine1031::OnClickedBtn_LinkStart() {
  if (!closeStartPopup_) closeStartPopup_ = StartRoutine(CloseStartPopup());
}

Routine SlotMachine1031::CloseStartPopup() {
  linkFeatureStartPopup->GetComponentInChildren<Animator>(true)->SetTrigger("closed");
  Play(linkBGM);
  co_await Seconds(linkFeatureStartDelayTime);
  linkFeatureStartPopup->SetActive(false);
  // Comes last, so that the board does not start under a popup that is still closing.
  isClickBtn_LinkStart_ = true;
}

void SlotMachine1031::OnDispatchWinCoin(int64_t coins, float seconds) {
  // The sum is updated within the call: with 200 so far, a coin of 50 passes 50 and 250.
  CountWins(coins, linkTotalWinCoins_ += coins, seconds, WinGrade::None);
}

Routine SlotMachine1031::LinkFeatureStateEnd() {
  co_await Seconds(linkEndDelayTime);
  bool isFree = CurrentReelMode == ReelMode::Free;
  int64_t win = Info->SpinResult.WinCoinsFeature, total = Info->TotalWinCoins;
  int64_t shown = isFree ? win : total;
  LogDebug("LinkFeatureEnd - totalWin {0}, featureWind {1}", total, win);
  skipResult = false;  // a skip so far was meant for what came before
  if (coinManager->EndsWithGrand())
    co_await HitJackpot(kGrandCoin, shown, total, false);
  else if (IsBigWin(shown))
    co_await HitBigwin(GetWinGrade(win), shown, total, false);
  else
    co_await HitNormal(GetWinGrade(win), shown, total, false);

  // The swaps go before Idle is set, or the reels would come back dimmed. This also drops the
  // wild's free spin swap, which ChangeReelModeEnv sets again below.
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  reelGroupHelper->SetVisualAllSymbols(Visual::Idle);
  reelGroup->object->SetActive(true);
  FadeReels(*reelGroup, 1, reelChangeTime);
  linkFeature->FadeReelChange(0, reelChangeTime);
  ChangeReelModeEnv();
  co_await Seconds(reelChangeTime);

  // Left until the fade is over, as the board is in view until then.
  linkFeature->SetCoinLockPosInit();
  linkFeature->object->SetActive(false);
  linkFeature->RestoreFadeObject();
  coinManager->ResetCoinInfo();
  co_await Seconds(1);
  NextState(Base::GetStateBeforeEnd());  // the override would choose this feature again
}

}  // namespace slots::s1031
