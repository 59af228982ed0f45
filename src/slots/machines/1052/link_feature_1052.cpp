/*
 * Plays a link game on its own reel group, where every cell is a reel. Initialize swaps that group
 * in, builds the board and takes the cells that already hold a value out of spinOrder, the list
 * SpinStart hands to the machine for the next respin. As each reel slows down, OnReelStateEnd
 * makes its link symbols stick and shortens the list further. SpinEnd then either counts
 * retriggers or pays the stuck symbols in the order of SPIN_ORDER, with amounts read from
 * extraInfo. LinkEnd gives the machine its usual reels back.
 */
#include "slots/machines/1052/link_feature_1052.h"

#include "engine/text/format.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1052/link_symbols_1052.h"
#include "slots/machines/1052/link_ui_1052.h"
#include "slots/machines/1052/slot_machine_1052.h"
#include "slots/machines/1052/sticky_manager_1052.h"
#include "slots/machines/common/common.h"

namespace slots::s1052 {

FIELDS(LinkFeature1052, slotMachine, reelGroup, feed, linkHUD, stickyManager, reelAppearFx,
       bgLinkLinkFxAnim, resultSounds, reelFXSound, jackpotBellSound, spin_orders,
       MAIN_SYMBOL_INDEX, appearTime, retriggerTime, appearFxTime, bottomUIOpenTime, initDelayTime,
       spinStartDelayTime, spinEndDelayTime, resultSymbolTime, resultEndDelayTime,
       resultStartDelayTime, appearVisual, loopVisual, resultVisual)

// --- the board

void LinkFeature1052::InitiailizeEnter(Ref<LinkSymbolManager1052> linkManager,
                                       Ref<ExtraInfo1052> extras) {
  if (!linkSymbolManager) linkSymbolManager = linkManager;
  if (!extraInfo) extraInfo = extras;
  reelGroup->OnStateEnd.Add(this, &LinkFeature1052::OnReelStateEnd);
}

// With startOtherFeature set, the LinkStart animation plays here and the first SpinStart shows the
// reel effect; without it both are left out, as on a return to a running game. SetupSpinOrder has
// to run before AddStickySymbol, which erases cells from the list it fills.
Routine LinkFeature1052::Initialize(std::vector<std::string> startSymbols, bool startOtherFeature) {
  isCollected_ = false;
  co_await NextFrame();
  isLinkAppearFx = !startOtherFeature;
  if (!startSymbols.empty()) co_await Seconds(initDelayTime);
  OverrideReelGroup();
  SetupSpinOrder();
  SetupReelGroup(startSymbols);
  AddStickySymbol();
  linkHUD->OnStart(extraInfo->GetRemainRespinCount());
  co_await OnLinkLineAnimation();
}

Routine LinkFeature1052::OnLinkLineAnimation() {
  LudraExtensions::ResetAllTriggers(*bgLinkLinkFxAnim);
  if (isLinkAppearFx) co_return;
  co_await Until([this] { return bgLinkLinkFxAnim->object->Parent()->IsActive(); });
  bgLinkLinkFxAnim->SetTrigger(ANIM_HASH_LINK_START);
}

void LinkFeature1052::OverrideReelGroup() {
  slotMachine->MainMachine()->SetOverrideReelGroup(reelGroup);
}

// Both lists start equal, but only spinOrder shrinks. With cells 0,5,10 and a link symbol in 5,
// spinOrder becomes 0,10 while SPIN_ORDER keeps all three for the pay-out.
void LinkFeature1052::SetupSpinOrder() { spinOrder = SPIN_ORDER = ParseCells(spin_orders); }

void LinkFeature1052::SetupReelGroup(const std::vector<std::string>& startSymbols) {
  FeedToReelStrip();
  startSymbols.empty() ? InitializeReels() : InitializeReels(startSymbols);
  ChangeScatterSymbol();
}

void LinkFeature1052::FeedToReelStrip() {
  LogDebug("FeedToReelStrip");
  feed->Feed(slotMachine->Info->GetReelsAt(0));
}

void LinkFeature1052::InitializeReels() {
  LogDebug("InitializeReels to start");
  ReelStripJumpToSyms();
  InitializeEachReel(*reelGroup);
  // Reels make their symbols only once: from the second game on they still show the last board.
  ReelGroupHelper(reelGroup).ChangeSymbolsWithCurrentReelStripIndex();
}

// Symbols are handed out in reel order, one to a cell. If there are fewer symbols than reels, the
// remaining reels keep what Initialize gave them.
void LinkFeature1052::InitializeReels(const std::vector<std::string>& startSymbols) {
  LogDebug("InitializeReels");
  FillEmptyStrips(*reelGroup, defaultReelStrip);
  size_t cell = 0;
  for (BaseReel& reel : reelGroup->Reels()) {
    reel.Initialize();
    if (cell < startSymbols.size()) reel.ChangeMainSymbol(MAIN_SYMBOL_INDEX, startSymbols[cell++]);
  }
}

void LinkFeature1052::ReelStripJumpToSyms() {
  FillEmptyStrips(*reelGroup, defaultReelStrip);
  JumpStripsToGrid(*reelGroup, reelStripHelper, slotMachine->Info->GetSyms());
}

// The board can start from a base game grid that holds scatters. They are replaced by plain
// symbols, which trigger nothing.
void LinkFeature1052::ChangeScatterSymbol() {
  for (BaseReel& reel : reelGroup->Reels())
    if (reel.GetMainSymbol(MAIN_SYMBOL_INDEX)->isScatter)
      reel.ChangeMainSymbol(MAIN_SYMBOL_INDEX, RandomPlainSymbol());
}

// The sticky routines are started and not awaited, so all cells are set up together. The last
// argument, true, tells this setup from a symbol that lands during a respin.
void LinkFeature1052::AddStickySymbol() {
  for (auto [cell, row] : CellsFromBottom(*reelGroup)) {
    StartRoutine(stickyManager->OnSticky(reelGroup->GetReel(cell), cell, row, true));
    RemoveSpinOrder(cell, row);
  }
}

// A PayValue of 0 means there is nothing to hold, so the cell goes on spinning. Anything else
// takes it out, be it 5000 coins or a negative jackpot grade. Erasing a cell that has already gone
// changes nothing, so repeated calls for one cell do no harm.
void LinkFeature1052::RemoveSpinOrder(int reelIndex, int mainSymbolIndex) {
  auto record = extraInfo->GetRespinInfo(reelIndex, mainSymbolIndex);
  if (!record || record->PayValue == 0) return;
  LogDebug("RemoveSpinOrder : {0}", reelIndex);
  std::erase(spinOrder, reelIndex);
  LogDebug(LudraExtensions::ToEachString(spinOrder, ", "));
}

// Takes back what OverrideReelGroup and SpinStart set on the machine. It has to come before the
// regular reels are set up again.
void LinkFeature1052::LinkEnd() {
  LogDebug("LinkEnd");
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  slotMachine->MainMachine()->ClearOverrideReelGroup();
  slotMachine->ResetSpinReelIndex();
}

// --- a respin

Routine LinkFeature1052::SpinStart() {
  if (!isLinkAppearFx) {
    reelAppearFx->SetActive(true);
    bgLinkLinkFxAnim->SetTrigger(ANIM_HASH_REEL_APPEAR);
    Play(reelFXSound);
    co_await Seconds(appearFxTime);
    reelAppearFx->SetActive(false);
    isLinkAppearFx = true;
  }
  // Only the cells still in spinOrder spin; the held ones stay as they are.
  slotMachine->SetSpinReelIndex(spinOrder);
  co_await Seconds(spinStartDelayTime);
  linkHUD->SetCount();
}

void LinkFeature1052::SpinPreStop() {
  if (slotMachine->Info->IsReelChanged) FeedToReelStrip();
}

void LinkFeature1052::SpinStop() {
  slotMachine->SetCachedJackpot();
  KeepStopsInOrder(slotMachine->Info->SpinResult, spinOrder);
}

// Acts on the slowdown, not on the final stop. The records of the current answer must be in
// extraInfo by then, because RemoveSpinOrder looks the cell up there, and SpinEnd later relies on
// the shortened list to see that the board is full.
void LinkFeature1052::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  for (int row = 0; row < reel->mainSymbolsLength; ++row) {
    Ref<Symbol> symbol = reel->GetMainSymbol(row);
    if (symbol->isLink) StartRoutine(SetVisualAppear(reel, symbol, reelIndex, row));
    RemoveSpinOrder(reelIndex, row);
  }
}

Routine LinkFeature1052::SetVisualAppear(Ref<BaseReel> reel, Ref<Symbol> symbol, int reelIndex,
                                         int mainIndex) {
  symbol->SetVisual(appearVisual);
  symbol->AddSubstituteVisual(SymbolVisualType::Idle, 0, loopVisual, 0);
  co_await Seconds(appearTime);
  co_await stickyManager->OnSticky(reel, reelIndex, mainIndex, false);
}

Routine LinkFeature1052::SpinEnd() {
  // The game ends when the server says so or when no cell is left to spin. The exchange lets only
  // the first such call pay; later ones just wait out the delay until Initialize resets the flag.
  if (!slotMachine->Info->IsLinkRespinEnd && !spinOrder.empty())
    co_await OnRetrigger();
  else if (!std::exchange(isCollected_, true))  // the server may deal on although the board is full
    co_await OnResult();
  co_await Seconds(spinEndDelayTime);
}

Routine LinkFeature1052::OnRetrigger() {
  for (int cell = 0; cell < reelGroup->Column(); ++cell) {
    Ref<Symbol> symbol = reelGroup->GetReel(cell)->GetMainSymbol(MAIN_SYMBOL_INDEX);
    if (symbol->id != RETRIGGER_SYMBOL_ID) continue;
    symbol->SetVisual(SymbolVisualType::Hit);
    linkHUD->AddCount();
    co_await Seconds(retriggerTime);
  }
}

// --- the pay-out

Routine LinkFeature1052::OnResult() {
  // Fills the list that PaySymbol takes jackpot amounts from, so it must precede the first
  // payment.
  extraInfo->SetOverlapLinkJackpotList();
  co_await Seconds(resultStartDelayTime);
  LogDebug("OnResult ");
  slotMachine->OnLinkBottomUI();
  linkHUD->OnClose();
  co_await Seconds(bottomUIOpenTime);

  std::vector<StickyManager1052::StickyLinkSymbol> stuck = stickyManager->GetStickySymbols();
  // Sorts a copy by each cell's place in SPIN_ORDER. With the order 0,5,10,1 and symbols stuck in
  // 1,5,0, payment runs 0,5,1.
  std::ranges::stable_sort(stuck, {}, [this](const StickyManager1052::StickyLinkSymbol& entry) {
    return LudraExtensions::IndexOf(SPIN_ORDER, entry.ReelIndex);
  });
  for (const StickyManager1052::StickyLinkSymbol& entry : stuck) {
    co_await PaySymbol(entry.symbol, entry.ReelIndex);
    co_await Seconds(resultSymbolTime);
  }
  co_await Seconds(resultEndDelayTime);
  co_await NextFrame();
}

Routine LinkFeature1052::PaySymbol(Ref<LinkSymbol1052> linkSymbol, int reelIndex) {
  auto record = extraInfo->GetRespinInfo(reelIndex, 0);
  if (!record) co_return;
  // A PayValue of 3000 pays 3000 coins and -2 pays the jackpot of grade -2. At -6 the wheel
  // decides: a WheelValue of 2000 pays coins, one of -2 that jackpot.
  bool isWheel = record->PayValue == WHEEL_JACKPOT_INDEX;
  if (!isWheel) ShowResult(*linkSymbol);
  LogDebug("Result = id {0} reelIndex {1}, pay {2}, jackpotValue {3}, wheelValue {4} ",
           linkSymbol->Symbol->id, reelIndex, record->PayValue, record->JackpotValue,
           record->WheelValue);
  // The wheel has to finish before its win is paid, or the coins would give the result away.
  if (isWheel) co_await ResultWheelSymbol(linkSymbol, record->WheelValue);

  int64_t value = isWheel ? record->WheelValue : record->PayValue;
  if (value >= 0) {
    co_await slotMachine->SetLinkWinCoin(value);
    co_return;
  }
  auto grade = static_cast<int>(value);
  // Only the chosen side is evaluated, so a jackpot won on the wheel uses its own record and takes
  // no amount from the list meant for symbols that landed as jackpots.
  co_await PayJackpot(linkSymbol, grade,
                      isWheel ? record->JackpotValue : extraInfo->GetOverlapLinkJackpot(grade));
}

Routine LinkFeature1052::PayJackpot(Ref<LinkSymbol1052> linkSymbol, int grade,
                                    int64_t jackpotValue) {
  // Taken before the popup, which resets the shown jackpot.
  int64_t amount = slotMachine->GetCachedJackpotCoins(grade, jackpotValue);
  Play(jackpotBellSound);
  co_await slotMachine->OpenJackpotPopup(static_cast<JackpotValueType>(grade), amount);
  ShowResult(*linkSymbol);
  co_await slotMachine->SetLinkWinCoin(amount);
}

void LinkFeature1052::ShowResult(LinkSymbol1052& linkSymbol) {
  linkSymbol.Symbol->SetVisual(resultVisual);
  Play(resultSounds);
}

Routine LinkFeature1052::ResultWheelSymbol(Ref<LinkSymbol1052> linkSymbol, int64_t wheelValue) {
  const auto* info = linkSymbolManager->GetLinkSymbolInfo(wheelValue);
  // Without an entry the wheel animation is skipped, but PaySymbol still pays the value.
  if (!info) {
    LogInfo("ResultWheelSymbol, linkINfo is null");
    co_return;
  }
  LogDebug("ResultWheelSymbol, id : " + info->id);
  co_await linkSymbol->OnSpinResult(info->id);
}

}  // namespace slots::s1052
