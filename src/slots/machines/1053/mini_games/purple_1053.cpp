/*
 * Runs a respin game on nine reels, where coins that land are held and then paid one by one at the
 * end. Setup fills the reels, and Intro shows the counter and the multiplier frames before it
 * works out which reels spin. During a spin OnReelLanded notes a coin, MiniGameSpinEndBefore
 * answers with a recharge, and MiniGameSpinEnd lists the open reels again and sticks the new
 * coins. After the last spin ResultEnd doubles a full board and pays. The frames in
 * multipleReelInfo_ last from CreateMultipleFrame to Outro, so FinalReward has to run between the
 * two.
 */
#include "slots/machines/1053/mini_games/purple_1053.h"

#include "engine/ui/description.h"
#include "slots/machines/1053/slot_machine_1053.h"
#include "slots/machines/1053/views/direct_pay_1053.h"
#include "slots/machines/1053/views/displays_1053.h"
#include "slots/machines/1053/views/trail_manager_1053.h"

namespace slots::s1053 {

// --- the counter

FIELDS(MiniGamePurpleUI1053, spinCountAnimator, countArr, currentCount)
METHODS(MiniGamePurpleUI1053, AnimEventCount, AnimEventRecharge)

void MiniGamePurpleUI1053::On(int count, bool isEnter) {
  ActiveUI(isEnter);
  ActiveSpinUI(isEnter);
  // The member is set together with what is shown, so that later calls count down from the number
  // on display.
  Count(currentCount = count);
}

void MiniGamePurpleUI1053::ActiveSpinUI(bool isEnter) {
  spinCountAnimator->object->SetActive(true);
  if (isEnter) spinCountAnimator->SetTrigger("SkipIntro");
}

void MiniGamePurpleUI1053::Count(int count) {
  ShowLabelFor(count);
  // The count serves as the index, so 3 picks the fourth object and 0 the first.
  ShowOnly(countArr, count);
}

void MiniGamePurpleUI1053::Count() {
  SetTrigger(spinCountAnimator, "Count");
  Count(--currentCount);
}

void MiniGamePurpleUI1053::Describe(Description& out) {
  out.HideChildren();
  out.Line(Format("Purple game, respins left: {0}", currentCount));
}

// --- the game comes and goes

FIELDS(MiniGamePurple1053, ui, directPayManager, trailManager, sfxFrame, sfxAppearDP, sfxDoubleDP,
       sfxRechargeCount, multipleFrame, multipleFramePoolRoot, trailDelayTime,
       multipleFrameDuration, applyMultipleReelDuration, finalPayBeforeDuration, finalPayDuration,
       spinEndAfterDelayTime)

void MiniGamePurple1053::OnCreated() {
  Base::OnCreated();
  // Nine frames are enough, since CreateMultipleFrame takes at most one for each reel.
  multipleFramePool_ = {multipleFrame, multipleFramePoolRoot, MULTIPLE_FRAME_MAX_COUNT};
}

void MiniGamePurple1053::Setup(Ref<SlotMachine1053> owner, MiniGameType type, bool isEnter) {
  isFullDP_ = false;
  Base::Setup(owner, type, isEnter);
  // After another game, the server's symbols are still those of its last spin.
  const std::vector<int>& syms = slotMachine->Info->GetSyms();
  // The server's symbols are put back only for a returning player, only if there is exactly one
  // for each reel, and only if no other game follows. Otherwise the reels get random normal
  // symbols, without coins.
  bool restores =
      isEnter && std::ssize(syms) == reelGroup->Column() && CurrentExtra().miniGameNext != 1;
  for (int reel = 0; reel < reelGroup->Column(); ++reel)
    reelGroup->GetReel(reel)->ChangeMainSymbol(
        0, restores ? std::to_string(ItemAt(syms, reel)) : *DrawOne(NORMAL_SYMBOL_ID));
  if (!isEnter) directPayManager->UpdateDirectPay(*reelGroup);
}

Routine MiniGamePurple1053::Intro(MiniGameType type, int64_t startCoins, bool isEnter) {
  if (isEnter) {  // not in Setup, which comes before the average bet is in force
    directPayManager->UpdateDirectPay(*reelGroup);
    SetupStickSymbol();
  }
  ui->On(slotMachine->Info->LinkRespinRemainCount, isEnter);
  // A returning player gets the frames at once, before the base intro; in a new game they come
  // after it, one at a time with a pause after each.
  if (isEnter) co_await CreateMultipleFrame(true);
  co_await Base::Intro(type, startCoins, isEnter);
  if (!isEnter) co_await CreateMultipleFrame(false);
  SetupSpinReel();
  // On a return this is the second pass. Reels that already hold a sticky coin are skipped, so it
  // does no harm to call it again.
  SetupStickSymbol();
}

Routine MiniGamePurple1053::CreateMultipleFrame(bool isEnter) {
  for (int reel : SPIN_ORDERS) {
    int multiple = ItemAt(CurrentExtra().purpleReelMultiples, reel);
    // Multiples of 1 or less get neither a frame nor an entry in the map; FinalReward then falls
    // back to paying once.
    if (multiple < 2) continue;
    auto frame = TakeAt(multipleFramePool_, reelGroup->GetReel(reel)->object->Position());
    multipleReelInfo_[reel] = {multiple, frame};
    Play(sfxFrame);
    frame->ActiveFrame(multiple);
    if (!isEnter) co_await Seconds(multipleFrameDuration);
  }
}

Routine MiniGamePurple1053::Outro() {
  ui->Off();
  // The map is emptied before the loop starts, so no entry is left that points to a frame which
  // has gone back to the pool.
  for (const auto& [reel, frame] : std::exchange(multipleReelInfo_, {})) {
    frame.shown->ClearFrame();
    multipleFramePool_.Return(frame.shown);
  }
  co_await Base::Outro();
  // The held coins are taken away only after the base outro has finished.
  RemoveStickySymbols();
}

void MiniGamePurple1053::Describe(Description& out) {
  for (const auto& [reel, frame] : multipleReelInfo_)
    out.Line(Format("Cell {0} pays x{1}", reel + 1, frame.multiple));
}

// --- coins

bool MiniGamePurple1053::IsDirectPaySymbol(std::string_view id) {
  return std::ranges::count(DIRECT_PAY_SYMBOL_ID, id) > 0;
}

// Null when the symbol on the reel is not a coin, which callers have to test.
Ref<DirectPaySymbol1053> MiniGamePurple1053::CoinOn(int reelIndex) const {
  return reelGroup->GetReel(reelIndex)->GetMainSymbol(0, true)->GetComponent<DirectPaySymbol1053>();
}

void MiniGamePurple1053::ChangeDirectPayColor(Symbol& dpSymbol) {
  if (auto directPay = dpSymbol.GetComponent<DirectPaySymbol1053>())
    directPay->ChangeTextColorForBet(slotMachine->GetCurrentTotalBet());
}

void MiniGamePurple1053::AddStickySymbol(BaseReel& linkReel, std::string_view symbolID) {
  Ref<Symbol> sticky = StickInCell(linkReel, symbolID);
  // The amount comes from the manager by symbol id, so UpdateDirectPay should have run before
  // coins are stuck.
  sticky->SetValue(std::to_string(directPayManager->GetDirectPay(symbolID)));
  ChangeDirectPayColor(*sticky);
}

// With another game to follow, the extras are that game's already; so here and in the next.
void MiniGamePurple1053::SetupStickSymbol() {
  if (CurrentExtra().miniGameNext == 1) return;
  for (BaseReel& reel : reelGroup->Reels()) {
    Ref<Symbol> landed = reel.GetMainSymbol(0);
    // A reel that already has its sticky coin is passed over, or it would get a second one on top.
    if (!IsDirectPaySymbol(landed->id) || reel.IsStickyMainSymbol(0)) continue;
    AddStickySymbol(reel, landed->id);
    // The sticky copy now stands in the cell, so the symbol that landed is hidden beneath it.
    landed->object->SetActive(false);
  }
}

// Rebuilds the list of reels that still spin. An entry of -1 marks a held reel: with -1 for reels
// 0 and 4 the list is 1, 2, 3, 5, 6, 7, 8. When another game follows, the held marks are ignored
// and all reels are listed.
void MiniGamePurple1053::SetupSpinReel() {
  constexpr int kHeld = -1;
  const Extra& extra = CurrentExtra();
  spinOrderList_.clear();
  for (int reel = 0; reel < reelGroup->Column(); ++reel)
    if (extra.miniGameNext == 1 || ItemAt(extra.purpleAppearedLinkSymbolReels, reel) != kHeld)
      spinOrderList_.push_back(reel);
  slotMachine->SetSpinReelIndex(spinOrderList_);
}

// --- a spin

void MiniGamePurple1053::MiniGamePreStop() { directPayManager->UpdateDirectPay(*reelGroup); }

void MiniGamePurple1053::OnReelLanded(int, BaseReel& reel) {
  Ref<Symbol> landed = reel.GetMainSymbol(0);
  if (!IsDirectPaySymbol(landed->id)) return;
  // One coin is enough. MiniGameSpinEndBefore reads this flag once the reels are done, and
  // MiniGameSpinStart clears it for the next spin.
  appearedDPSymbol_ = true;
  Play(sfxAppearDP);
  ChangeDirectPayColor(*landed);
}

Routine MiniGamePurple1053::MiniGameSpinEndBefore() {
  if (!appearedDPSymbol_) co_return;
  Play(sfxRechargeCount);
  ui->Recharge();
  co_await Seconds(spinEndAfterDelayTime);
}

void MiniGamePurple1053::MiniGameSpinEnd() {
  SetupSpinReel();
  SetupStickSymbol();
  // Must follow SetupSpinReel: an empty list means that no reel is left to spin, and so the board
  // is full.
  isFullDP_ = spinOrderList_.empty();
}

// Coins pay at the end of the game, so a win in a single spin shows nothing here and just gives up
// one frame.
Routine MiniGamePurple1053::MiniGameHit(MiniGameWin) { co_await NextFrame(); }

// --- the end

Routine MiniGamePurple1053::ResultEnd(bool isLast) {
  co_await Base::ResultEnd(isLast);
  if (!isLast) co_return;
  if (isFullDP_) co_await FullDPMultiple();
  co_await Seconds(finalPayBeforeDuration);
  co_await FinalReward();
}

Routine MiniGamePurple1053::FullDPMultiple() {
  co_await Seconds(applyMultipleReelDuration);
  bool hasMultiplied = false;
  // With |= the call is made for each reel; a short-circuiting || would stop doubling after the
  // first coin.
  for (BaseReel& reel : reelGroup->Reels())
    hasMultiplied |= MultipleDP(*reel.GetMainSymbol(0, true), FULL_DP_MULTIPLE_VALUE);
  Play(sfxDoubleDP);
  if (hasMultiplied)
    co_await Seconds(applyMultipleReelDuration);
  else
    co_await NextFrame();
}

bool MiniGamePurple1053::MultipleDP(Symbol& symbol, int multiple) {
  constexpr float kCountSeconds = 0.5f;
  auto directPay = symbol.GetComponent<DirectPaySymbol1053>();
  if (!directPay) return false;
  directPay->MutipleDirectPay(multiple, kCountSeconds);
  symbol.SetVisual(SymbolVisualType::Etc2);
  ChangeDirectPayColor(symbol);
  return true;
}

Routine MiniGamePurple1053::FinalReward() {
  constexpr float kAddSeconds = 0.3f;
  constexpr int kMostRepeats = 100;  // the multiple is the server's, and the payout must end
  int64_t sum = 0;
  for (int reel : SPIN_ORDERS) {
    Ref<DirectPaySymbol1053> coin = CoinOn(reel);
    if (!coin) continue;
    // A reel without a frame gets the default, a multiple of 1 and no frame object, so its coin
    // pays once.
    Frame frame = multipleReelInfo_.contains(reel) ? multipleReelInfo_[reel] : Frame();
    // A coin of 500 in an x3 frame sends three trails and adds 500 three times, 1500 in all. With
    // the default times that takes 3 * 0.8 seconds.
    for (int i = 0; i < std::min(frame.multiple, kMostRepeats); ++i) {
      if (frame.shown) frame.shown->Hit();
      coin->symbol->SetVisual(SymbolVisualType::Etc1);
      sum += coin->GetDirectPay();
      // The trail is started but not awaited. The pause below alone decides when the coins reach
      // the panel, so trailDelayTime has to suit the trail's flight.
      trailManager->StartRoutine(
          trailManager->PurpleRewardTrail(coin->GetTrailPosition(), winPanel->GetTargetPosition()));
      co_await Seconds(trailDelayTime);
      winPanel->AddCoins(coin->GetDirectPay(), kAddSeconds, false);
    }
    co_await Seconds(finalPayBeforeDuration);
  }
  // The server's total is only compared with the sum for the log; the panel has been filled by the
  // single payments above.
  int64_t total = CurrentExtra().winMiniGameCoins;
  LogDebug("[Check Purple MinGame Reward] {0} - Extra : {1}, CalcValue : {2}",
           sum == total ? "Success" : "Fail", total, sum);
  co_await Seconds(finalPayDuration);
}

}  // namespace slots::s1053
