/*
 * Plays the link feature on a board where each cell is a reel of its own. InitState locks the
 * coins of the triggering spin, GameState repeats respins until none are left or the board is
 * full, and ResultState then pays the coins one after another. The outcome is already in the coin
 * manager: a respin only lands the coins whose spin number equals its own. Setup has to come
 * first, as it creates the coin manager and hooks the bounce of the reels, which is where a landed
 * coin becomes sticky and refills the respins.
 */
#include "slots/machines/1057/link_feature_1057.h"

#include "engine/ui/description.h"
#include "slots/machines/1057/coin_symbol_1057.h"
#include "slots/machines/1057/slot_machine_1057.h"
#include "slots/machines/common/common.h"

namespace slots::s1057 {

FIELDS(LinkFeature1057, initRespinCountDelay, mainReelGroup, linkReelGroup, stickyContainers,
       forceStopReelTimeRate, firstStopInterval, stopInterval, newCoinDelay, spinDelay, resultDelay,
       resultIntervalNormal, resultEndDuration, resultJacpotHitDelay, resultHitAllLinkDuration,
       spinStartSFX, recoverySFX, coinAppearSFX, coinAppearSFX2, jackpotCoinAppearSFX, winPanelSFX,
       linkLastHitSFX, preResultSFX, coinResultSFX, jackpotCoinResultSFX)

void LinkFeature1057::Setup(Ref<SlotMachine1057> machine) {
  slot_ = machine;
  coinManager = CoinManager1057(machine->Info, mainReelGroup);
  linkReelGroup->OnStateStart.Add(this, [this](int cell, ReelState state, Ref<BaseReel>) {
    if (state == ReelState::Bounce) SetStickyCoinSymbol(cell, false);
  });
}

void LinkFeature1057::Describe(Description& out) {
  out.Line(Format("Respins left: {0}", remainSpinCount_));
}

// --- the board

void LinkFeature1057::InitState(const std::vector<std::string>& startSymbolIds) {
  currentSpinCount_ = 0;
  // Starts with all cells; each cell that gets a coin is erased, so later respins leave it out.
  spinOrderList_ = SPIN_ORDERS;
  FeedBoard(*linkReelGroup);
  ShowOnBoard(*linkReelGroup, startSymbolIds);
  coinSymbolCount_ = static_cast<int>(std::ranges::count(startSymbolIds, SYMBOL_COIN));
  // Only coins of spin 0 belong to the starting board. The erase also guards against a second coin
  // for the same cell, since it then removes nothing and the first value stays. Values must be
  // written before the loop below, which copies them onto the sticky symbols.
  for (const CoinInfo& coin : coinManager->Coins())
    if (coin.spin == 0 && std::erase(spinOrderList_, coin.pos) > 0)
      BoardSymbol(*linkReelGroup, coin.pos)->SetValue(coin.valueString);
  for (int cell = 0; cell < linkReelGroup->Column(); ++cell) SetStickyCoinSymbol(cell, true);
  // The count holds from now on, however soon the respins begin; only its display waits.
  remainSpinCount_ = DEFAULT_SPIN_COUNT;
  // RecoveryLinkCount also sets the count to full, so running it after the first respin has begun
  // would give that respin back.
  After(initRespinCountDelay, [this] {
    if (currentSpinCount_ == 0) RecoveryLinkCount();
  });
}

void LinkFeature1057::ExitState() {
  RemoveBoardStickies(*linkReelGroup);
  linkReelGroup->RemoveReelSetAll();
}

void LinkFeature1057::SetStickyCoinSymbol(int cell, bool isInit) {
  Ref<BaseReel> reel = linkReelGroup->GetReel(cell);
  Ref<Symbol> landed = reel->GetMainSymbol(0);
  // Leaves cells alone that already hold a sticky coin or on which something other than a coin has
  // landed.
  if (reel->ContainsStickySymbols() || !landed->isLink) return;
  // The row picks the container: cell 7 with five columns lies in row 1.
  Ref<Symbol> sticky =
      StickWithValue(*reel, 0, landed->id, landed->Value(), stickyContainers.at(cell / kColumns));
  // The reel keeps an empty symbol under the sticky coin. Its position places the coin at the
  // start, and its bounce moves the coin after a landing.
  Ref<SceneObject> empty = reel->ChangeMainSymbol(0, SYMBOL_EMPTY)->object;
  Ref<CoinSymbol1057> coin = sticky->GetComponent<CoinSymbol1057>();
  coin->LockIn();
  if (isInit) return sticky->object->SetPosition(empty->Position());

  coin->SyncYpos(empty);
  // The sound is chosen before the count is refilled, so coinAppearSFX2 is heard when an ordinary
  // coin lands on the last respin.
  Play(CoinManager1057::IsJackpotValue(sticky->Value()) ? jackpotCoinAppearSFX
       : remainSpinCount_ > 0                           ? coinAppearSFX
                                                        : coinAppearSFX2);
  // StartSpin has taken one off the count, so the first coin of a respin refills it. Further coins
  // of the same respin find it full and skip this.
  if (remainSpinCount_ != DEFAULT_SPIN_COUNT) RecoveryLinkCount();
  hasNewCoins_ = true;
}

std::vector<Ref<CoinSymbol1057>> LinkFeature1057::LockedCoins() const {
  std::vector<Ref<CoinSymbol1057>> coins;
  for (BaseReel& reel : linkReelGroup->Reels())
    for (const auto& [index, sticky] : reel.stickySymbols)
      coins.push_back(sticky->GetComponent<CoinSymbol1057>());
  return coins;
}

// --- respins

void LinkFeature1057::RecoveryLinkCount() {
  Play(recoverySFX);
  remainSpinCount_ = DEFAULT_SPIN_COUNT;
  slot_->ui->RecoveryLinkCount();
  LogDebug("RecoveryRespinCount {0} / {1}", remainSpinCount_, DEFAULT_SPIN_COUNT);
}

// Plays at least one respin. On 15 cells with 13 coins, a respin that lands two more ends the loop
// even though the count has just been refilled.
Routine LinkFeature1057::GameState() {
  LogDebug("--- GameState ---");
  isPlaying_ = true;
  do {
    StartSpin();
    // The spin runs in a routine of its own that StartSpin merely starts, so a frame passes before
    // the reels are first asked whether they are busy.
    co_await NextFrame();
    co_await While([this] { return linkReelGroup->IsBusy(); });
    co_await EndSpin();
    if (hasNewCoins_) co_await Seconds(newCoinDelay);
    co_await Seconds(spinDelay);
  } while (remainSpinCount_ > 0 && coinSymbolCount_ < linkReelGroup->Column());
  LogDebug("--- GameState loop break ---\nremainSpinCount: {0} coinSymbolCount: {1}",
           remainSpinCount_, coinSymbolCount_);
  isPlaying_ = false;
  LogDebug("--- GameStateEnd ---");
}

void LinkFeature1057::StartSpin() {
  Play(spinStartSFX);
  --remainSpinCount_;
  ++currentSpinCount_;
  slot_->ui->UseLinkCount();
  LogDebug("UseLinkCount {0} / {1}", remainSpinCount_, DEFAULT_SPIN_COUNT);
  coinManager->UpdateLinkSymbolValueToRandom(*linkReelGroup);

  // Cells that get a coin in this respin still spin in it, so the grouping and the plan are given
  // the list before those cells are erased below.
  GroupCellsByColumn(*linkReelGroup, kColumns, spinOrderList_, firstStopInterval, stopInterval);
  RespinPlan plan(linkReelGroup, spinOrderList_, {SYMBOL_COIN}, 1);
  for (const CoinInfo& coin : coinManager->Coins()) {
    if (coin.spin != currentSpinCount_ || std::erase(spinOrderList_, coin.pos) == 0) continue;
    plan.Land(coin.pos, SYMBOL_COIN, coin.valueString);
    // Counted when the respin starts, not when the coin lands; GameState compares the number only
    // after EndSpin.
    ++coinSymbolCount_;
    LogDebug("stickiedIndexList add at rellstop: {0}", coin.pos);
  }
  // Undoes the faster rate that SkipSpin may have set during the previous respin.
  ReelGroupHelper(linkReelGroup).SetTimeRateAll(1);
  hasNewCoins_ = false;
  // The routine outlives this method, so the plan is moved into it.
  StartRoutine(RespinPlan::Spin(std::move(plan)));
}

// Lets the coins go from the reels below, then waits cell by cell until a running appear animation
// is complete. A cell that shows another animation, or no visual, holds nothing up.
Routine LinkFeature1057::EndSpin() {
  for (Ref<CoinSymbol1057> coin : LockedCoins()) coin->StopSyncYpos();
  for (int cell = 0; cell < linkReelGroup->Column(); ++cell)
    for (std::string_view animation :
         {SlotMachine1057::ANIMATION_APPEAR, SlotMachine1057::ANIMATION_APPEAR_JACKPOT})
      co_await While([&] {
        const SymbolVisualElement* shown = BoardSymbol(*linkReelGroup, cell)->GetVisualElement();
        return shown && shown->EqualCurrentSkeletonAnimationName(animation) &&
               !shown->IsSkeletonAnimationComplete(animation);
      });
}

// Has an effect only while a respin is turning, so a press between respins or during the result
// changes nothing.
void LinkFeature1057::SkipSpin() {
  if (!isPlaying_ || !linkReelGroup->IsSpinning()) return;
  linkReelGroup->ignoreInterval = true;
  ReelGroupHelper(linkReelGroup).SetTimeRateAll(forceStopReelTimeRate);
}

// --- the result

Routine LinkFeature1057::ResultState() {
  LogDebug("--- ResultState ---");
  if (coinManager->IsGrandJackpot()) {
    co_await CollectGrandJackpot(true);
  } else {
    Play(winPanelSFX);
    slot_->ui->OpenLinkBottomUI();
    co_await Seconds(resultDelay);
  }
  for (int cell : SPIN_ORDERS)
    if (const CoinInfo* coin = coinManager->GetCoinInfoByPos(cell))
      co_await CollectLinkSymbol(*coin, BoardSymbol(*linkReelGroup, cell));
  co_await Seconds(resultEndDuration);
  Play(linkLastHitSFX);
  for (Ref<CoinSymbol1057> coin : LockedCoins()) coin->HitAfterLink();
  co_await Seconds(resultHitAllLinkDuration);
}

// The coin manager must hold a grand coin, because the search result is used without a check;
// ResultState asks IsGrandJackpot first.
Routine LinkFeature1057::CollectGrandJackpot(bool isLink) {
  Ref<SlotUI1057> ui = slot_->ui;
  int64_t amount = coinManager->GetCoinInfoBySpin(CoinManager1057::kGrandSpin)->value;
  co_await slot_->PlayGrandEffect(isLink);
  ui->WinJackpot(kGrandCoin);
  ui->OpenLinkBottomUI();
  ui->HitGrandJackpot(amount, slot_->GetJackpotCoinDuration(kGrandCoin));
  co_await slot_->OpenCoinJackpotPopup(kGrandCoin, amount);
  ui->WinJackpot(-1);
  ui->UpdateToNextJackpotValue(kGrandCoin);
}

// Takes the coin by value, since the routine waits several times and a reference into the coin
// list would dangle if the list were cleared meanwhile. A jackpot coin first goes through its
// effect and popup; after that both sorts share the tint, the bolt and the count-up.
Routine LinkFeature1057::CollectLinkSymbol(CoinInfo coin, Ref<Symbol> symbol) {
  Ref<SlotUI1057> ui = slot_->ui;
  Ref<CoinSymbol1057> looks = symbol->GetComponent<CoinSymbol1057>();  // none: no coin has landed
  if (coin.IsJackpot()) {
    Play(preResultSFX);
    if (looks) looks->JackpotResult();
    co_await Seconds(resultJacpotHitDelay);
    ui->WinJackpot(coin.jackpot);
    co_await slot_->OpenCoinJackpotPopup(coin.jackpot, coin.value);
  }
  Play(coin.IsJackpot() ? jackpotCoinResultSFX : coinResultSFX);
  if (looks) looks->LockOut(coin.jackpot);
  slot_->PlayThunderEffect(symbol->object->Position(), ui->CoinEndPos(), resultIntervalNormal);
  ui->HitLinkSymbol(coin.value);
  co_await Seconds(resultIntervalNormal);
  if (!coin.IsJackpot()) co_return;
  ui->WinJackpot(-1);
  ui->UpdateToNextJackpotValue(coin.jackpot);
}

}  // namespace slots::s1057
