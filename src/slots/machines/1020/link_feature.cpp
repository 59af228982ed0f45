/*
 * Plays the respins on a board where each cell is a reel of its own, then adds up the coins.
 * Initialize sets up the board and has to precede Play. GameState watches the reels frame by
 * frame, while StartSpin, called by it or from outside, uses up one respin and lets Spin place the
 * coins of that order. spinOrder_ holds the cells that still spin, and shrinks with every coin
 * that lands. ResultState then counts the win cell by cell and finishes with the grand jackpot.
 */
#include "slots/machines/1020/link_feature.h"

#include "slots/framework/foundation/sound/sound_player.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbols/symbol.h"
#include "slots/framework/ui/jackpot_hud.h"
#include "slots/machines/1020/link_feature_hud.h"
#include "slots/machines/1020/thunder_effect.h"

namespace slots::s1020 {

FIELDS(LinkFeature, reelGroup, sitcySymbolsRoot0, sitcySymbolsRoot1, sitcySymbolsRoot2,
       grandJackpotObject, thunderEffectManager, linkFeatureHUD, jackpotHUD,
       coinLightEffectInterval, resetSFX, wildUI, bonusBgm)

// --- the board

void LinkFeature::Initialize(int64_t totalBet, std::string_view coinSymbolID,
                             Held<CoinManager> coins, Held<CoinHelper> coinHelper,
                             const std::vector<std::string>& startSymbolIds,
                             const std::vector<int64_t>& finalJackpotCoins) {
  // coinManager_ is empty until the first call, so the handler is added once, however often the
  // feature starts. The test must stay ahead of the assignment below.
  if (!coinManager_) reelGroup->OnStateEnd.Add(this, &LinkFeature::OnReelStateEnd);
  totalBet_ = totalBet;
  coinSymbolID_ = coinSymbolID;
  coinManager_ = coins;
  coinHelper_ = coinHelper;
  finalJackpotCoins_ = finalJackpotCoins;
  grandJackpotObject->SetActive(false);
  spinOrder_ = SPIN_ORDERS;
  SetupReelGroup(startSymbolIds);
}

void LinkFeature::SetupReelGroup(const std::vector<std::string>& startSymbolIds) {
  FeedBoard(*reelGroup);
  coinHelper_->SetRandomReelStripsValueForCoins(*reelGroup, coinSymbolID_, totalBet_);
  ShowOnBoard(*reelGroup, startSymbolIds, {coinSymbolID_});
  for (const CoinInfo& coin : coinManager_->Coins()) {
    if (coin.Order != 0) continue;
    // The cell number serves as the reel index, and the reel's one visible symbol is row 0.
    reelGroup->GetReel(coin.Pos)->GetMainSymbol(0)->SetValue(
        CoinHelper::CalculateCoinValue(totalBet_, coin));
    std::erase(spinOrder_, coin.Pos);
  }
  // Comes after the values are set, because the sticky coin takes its value from the symbol
  // beneath.
  for (int i = 0; i < reelGroup->Column(); ++i) SetStickyCoinSymbol(i, SymbolVisualType::Appear);
}

void LinkFeature::SetStickyCoinSymbol(int reelIndex, SymbolVisualType visualType) {
  Ref<BaseReel> reel = reelGroup->GetReel(reelIndex);
  Ref<Symbol> coin = reel->GetMainSymbol(0);
  // Lets callers pass any reel: one without a coin, or whose coin already sticks, is left as it
  // is.
  if (reel->IsStickyMainSymbol(0) || coin->id != coinSymbolID_) return;
  // Each row of five cells has its own root, in reverse: cell 7 belongs to sitcySymbolsRoot1.
  Ref<SceneObject> row = reelIndex < 5    ? sitcySymbolsRoot2
                         : reelIndex < 10 ? sitcySymbolsRoot1
                                          : sitcySymbolsRoot0;
  StickWithValue(*reel, 0, coinSymbolID_, coin->Value(), row)->SetVisual(visualType, 0);
}

void LinkFeature::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel>) {
  if (state == ReelState::Stop) SetStickyCoinSymbol(reelIndex, SymbolVisualType::Etc1);
}

void LinkFeature::OnDisabled() {
  // Before the first Initialize there is no board to clear.
  if (coinManager_) RemoveBoardStickies(*reelGroup);
}

bool LinkFeature::CheckAllCoinSymbols() const {
  return std::ranges::all_of(
      SPIN_ORDERS, [this](int cell) { return BoardSymbol(*reelGroup, cell)->id == coinSymbolID_; });
}

// --- respins

Routine LinkFeature::Play() {
  co_await GameState();
  co_await ResultState();
}

void LinkFeature::ResetCount() {
  remainSpinCount_ = DEFAULT_SPIN_COUNT;
  linkFeatureHUD->SetCount(remainSpinCount_, true);
  linkFeatureHUD->ShowCountEffect();
  slots::Play(resetSFX);
}

Routine LinkFeature::GameState() {
  ResetCount();
  currentSpinOrder_ = 0;
  co_await Seconds(0.6);
  isPlay_ = readyToSpin_ = true;
  co_await NextFrame();
  for (;;) {
    // Spin sets isHit_ as soon as the respin is planned, so it mustn't be acted on until the reels
    // stand still.
    while (reelGroup->IsBusy()) {
      readyToSpin_ = false;
      co_await NextFrame();
    }
    // Tested before the count, so a coin on the last respin brings the count back instead of
    // ending the game.
    if (std::exchange(isHit_, false)) {
      ResetCount();
      co_await Seconds(0.6);
    } else if (remainSpinCount_ == 0) {
      co_return;
    }
    // A full board ends the game even if respins are left.
    if (CheckAllCoinSymbols()) co_return;
    readyToSpin_ = true;
    if (autoSpin) StartSpin();
    co_await NextFrame();
  }
}

void LinkFeature::StartSpin() {
  if (!isPlay_) return;
  // A call during a spin asks for a quick stop and costs no respin.
  if (reelGroup->IsBusy()) return StopSpin();
  if (remainSpinCount_ <= 0 || !readyToSpin_) return;
  reelGroup->enableFastSpin = fastSpin;
  // Raised before Spin reads it: the first respin has order 1, as in the coins' data.
  ++currentSpinOrder_;
  --remainSpinCount_;
  linkFeatureHUD->SetCount(remainSpinCount_, true);
  StartRoutine(CoinLightEffect());
  Spin();
}

void LinkFeature::StopSpin() {
  if (isPlay_) reelGroup->ignoreInterval = true;
}

void LinkFeature::Spin() {
  isHit_ = false;
  RespinPlan plan(reelGroup, spinOrder_, {coinSymbolID_});
  for (const CoinInfo& coin : coinManager_->Coins()) {
    if (coin.Order != currentSpinOrder_) continue;
    // A coin that the plan turns down doesn't count as a hit, and its cell goes on spinning.
    if (!plan.Land(coin.Pos, coinSymbolID_, CoinHelper::CalculateCoinValue(totalBet_, coin)))
      continue;
    isHit_ = true;
    // Affects the respins that follow; the plan for this one is already built.
    std::erase(spinOrder_, coin.Pos);
  }
  StartRoutine(RespinPlan::Spin(std::move(plan)));
}

// Runs over the coins that stand still, column by column.
Routine LinkFeature::CoinLightEffect() {
  for (int i = 0; i < std::ssize(SPIN_ORDERS); ++i) {
    Ref<BaseReel> reel = reelGroup->GetReel(SPIN_ORDERS[i]);
    // Asked anew at each cell, since reels can stop while the effect is running.
    if (reel->IsBusy()) continue;
    Ref<Symbol> symbol = reel->GetMainSymbol(0, true);
    if (symbol->id == coinSymbolID_) symbol->SetVisual(SymbolVisualType::Etc1, 0);
    if (i > 0 && i % 3 == 0) co_await Seconds(coinLightEffectInterval);
  }
}

// --- the result

Routine LinkFeature::ResultState() {
  // From here on StartSpin and StopSpin do nothing, so no respin can begin during the count.
  isPlay_ = false;
  co_await Seconds(1);
  slots::Play(wildUI);
  linkFeatureHUD->ChangeWin();
  co_await Seconds(1);

  Vec3 target = linkFeatureHUD->GetWinCoinPosition();
  int64_t win = 0;
  for (int cell : SPIN_ORDERS) {
    // Finds the coins of the first spin and of all respins alike. The grand jackpot has no cell
    // and is added at the end.
    const CoinInfo* coin = coinManager_->GetCoinInfoAtPos(cell);
    if (!coin) continue;
    Ref<Symbol> symbol = BoardSymbol(*reelGroup, cell);
    thunderEffectManager->Play(symbol->object->Position(), target);
    symbol->SetVisual(SymbolVisualType::Hit, 0);
    linkFeatureHUD->ShakeWinCoin();
    AddWin(win, *coin);
    co_await Seconds(0.7);
  }
  co_await Seconds(1);
  if (coinManager_->GetGrand()) co_await ShowGrandJackpot(win);
}

void LinkFeature::AddWin(int64_t& win, const CoinInfo& coin) const {
  // At a bet of 200, a coin of 5 adds 1000, while a jackpot of 3000 adds just 3000, as it is in
  // coins already.
  win += coin.IsJackpot() ? coin.Coin : coin.Coin * totalBet_;
  // A grade beyond the list leaves the jackpot display as it is, but its coins are still in the
  // win.
  if (coin.IsJackpot() && coin.Jackpot < std::ssize(finalJackpotCoins_))
    jackpotHUD->SetCoins(coin.Jackpot, finalJackpotCoins_[coin.Jackpot]);
  linkFeatureHUD->SetWinCoin(win);
}

Routine LinkFeature::ShowGrandJackpot(int64_t win) {
  slots::Stop(bonusBgm);
  grandJackpotObject->SetActive(true);
  co_await Seconds(2.6);
  // Adds to this routine's own copy of the total, which ResultState no longer needs.
  AddWin(win, *coinManager_->GetGrand());
  co_await Seconds(2.2);
  grandJackpotObject->SetActive(false);
}

}  // namespace slots::s1020
