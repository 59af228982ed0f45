/*
 * Runs the link feature's board, respins and pay-out. InitializeFeature fills the link reels, one
 * reel to each cell, and puts them in place of the main machine's reels; each respin then goes
 * through LinkSpinStart, LinkSpinStop and LinkSpinEnd, LinkResultEffect pays the symbols and
 * DisposeFeature undoes the set-up. Two lists steer this: holdReelIndexList says which cells no
 * longer spin, and stickiedReelIndexList which ones carry a sticky symbol. OnReelStateEnd tells
 * linkCountHUD to refill the respins when a direct-pay symbol lands.
 */
#include "slots/machines/1054/link_feature_1054.h"

#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "slots/machines/1054/direct_pay_1054.h"
#include "slots/machines/1054/displays_1054.h"
#include "slots/machines/1054/extra_data_1054.h"
#include "slots/machines/1054/framehold_feature_1054.h"
#include "slots/machines/1054/frames_1054.h"
#include "slots/machines/1054/popups_1054.h"
#include "slots/machines/1054/slot_machine_1054.h"
#include "slots/machines/1054/super_bonus_1054.h"
#include "slots/machines/common/amounts.h"
#include "slots/machines/common/common.h"

namespace slots::s1054 {

FIELDS(LinkFeature1054, slotMachine, frameholdManager, popupManager, coinManager, frameholdFeature,
       linkWinPannel, linkCountHUD, superBonusHUD, baseReelGroup, frameholdReelGroup, linkReelGroup,
       jackpotHUDAnimator, linkSubstitutableIds, defaultStripChunk, stickySymbolContainer,
       bgmLinkFin, sfxAppearDPSymbol, sfxAppearJackpotSymbol, sfxLinkPay, sfxJackpotBell,
       sfxAppearRewardPanel, sfxIntroArray, defaultSpinStartDelay, firstSpinStopDelay,
       defaultSpinStopDelay, linkSpinAfterDelayTime, linkPayDelayTime, linkJackpotPayDelayTime,
       fianlPayDelayTime, multipleLinkDurationTime, dpCoinsMultipleDelayTime,
       dpCoinsMultipleDuration)

void LinkFeature1054::OnSlotMachineAwake() {
  linkReelGroup->OnStateEnd.Add(this, &LinkFeature1054::OnReelStateEnd);
}

// --- the board

void LinkFeature1054::InitializeFeature(const FrameInfo& frameInfo,
                                        const CellMap<SaveSymbolInfo>& saveSymbolInfo, int count) {
  linkCountHUD->InitCount(count);
  holdReelIndexList.clear();
  // LinkSpinStart hides the whole group when no cell is left to spin, so it has to be shown again
  // here. The single reels stay hidden until their symbols are in place.
  linkReelGroup->object->SetActive(true);
  ShowReels(false);
  FeedReels();
  for (const auto& [cell, saved] : saveSymbolInfo)
    linkReelGroup->GetReel(slotMachine->ConvertSymbolPositionToReelIndex(cell))
        ->ChangeMainSymbol(0, saved.id)
        ->SetVisual(saved.visualInfo);
  slotMachine->MainMachine()->SetOverrideReelGroup(linkReelGroup);
  ShowReels(true);

  for (auto [cell, result] : frameInfo)
    if (IsStickySymbol(result))
      AddStickySymbol(slotMachine->ConvertSymbolPositionToReelIndex(cell), std::to_string(result));
  if (slotMachine->Info->LinkRespinCurrentCount > 0) HoldLandedBeforeVisit();
  holdReelIndexList.insert(stickiedReelIndexList.begin(), stickiedReelIndexList.end());

  // The substitutes are global, not bound to these reels, so DisposeFeature has to remove the same
  // ids. They come before SetAllSymbolsIdle, which then shows the link variants.
  for (const std::string& id : linkSubstitutableIds)
    Symbol::AddSubstituteVisualAtGlobal(id, SymbolVisualType::Idle, 0, SymbolVisualType::Idle,
                                        SymbolVisualIndex::Link);
  SetAllSymbolsIdle();
  frameholdReelGroup->object->SetActive(false);
}

void LinkFeature1054::FeedReels() {
  std::vector<std::string> strips = slotMachine->Info->GetReels();
  if (strips.empty()) LogWarning("serverReels null");
  // One strip for each of the 20 cells: a shorter answer is filled up with empty strings, a longer
  // one cut, so 18 strips gain two empty ones.
  strips.resize(SPIN_ORDERS.size());
  FeedWithDefaultStrip(*linkReelGroup->GetComponent<ReelStripFeed>(), std::move(strips),
                       defaultStripChunk);
  InitializeEachReel(*linkReelGroup);
  coinManager->UpdateDPCoins(*linkReelGroup);
}

// Otherwise these symbols would land a second time, and seem to refill the respins.
void LinkFeature1054::HoldLandedBeforeVisit() {
  // The position in syms is the cell index, so cell has to advance for skipped symbols too.
  const std::vector<int>& syms = slotMachine->Info->GetSyms();
  for (int cell = 0; int id : syms) {
    if (slotMachine->extraDataManager->HoldsLinkSymbol(cell) && IsStickySymbol(id))
      AddStickySymbol(cell, std::to_string(id));
    ++cell;
  }
}

void LinkFeature1054::ShowReels(bool on) {
  for (BaseReel& reel : linkReelGroup->Reels()) reel.object->SetActive(on);
}

void LinkFeature1054::SetAllSymbolsIdle() {
  for (const Ref<ReelGroup>& reels : {linkReelGroup, baseReelGroup})
    ReelGroupHelper(reels).SetVisualAllSymbols(SymbolVisualType::Idle, 0, false);
}

// Does nothing on a cell that has a sticky symbol already, so callers may pass a cell again and
// stickiedReelIndexList stays free of duplicates. The value comes from the coin manager, not from
// the symbol beneath.
void LinkFeature1054::AddStickySymbol(int cellIndex, const std::string& id) {
  Ref<BaseReel> reel = linkReelGroup->GetReel(cellIndex);
  if (reel->ContainsStickySymbols()) return;
  Ref<Symbol> sticky = StickWithValue(*reel, 0, id, std::to_string(coinManager->GetDPCoin(id)),
                                      stickySymbolContainer);
  if (auto directPay = sticky->GetComponent<DirectPaySymbol1054>()) directPay->EnableSortingGroup();
  SymbolPosition cell = slotMachine->ConvertReelIndexToBaseReelPosition(cellIndex);
  sticky->object->SetPosition(baseReelGroup->GetSymbolPos(cell.reelIndex, cell.mainIndex));
  stickiedReelIndexList.push_back(cellIndex);
}

Ref<Symbol> LinkFeature1054::SymbolAt(int cellIndex) const {
  return linkReelGroup->GetReel(cellIndex)->GetMainSymbol(0, true);
}

void LinkFeature1054::DisposeFeature() {
  linkWinPannel->ResetWinPanel();
  slotMachine->MainMachine()->ClearOverrideReelGroup();
  coinManager->SetReelGroupCoinValue(*baseReelGroup);  // hidden coins have lost theirs
  holdReelIndexList.clear();
  for (const std::string& id : linkSubstitutableIds)
    Symbol::RemoveSubstituteVisualAtGlobal(id, SymbolVisualType::Idle, 0);
  // Follows the removal of the substitutes, so the symbols go back to their ordinary Idle look.
  SetAllSymbolsIdle();
  for (int cell : std::exchange(stickiedReelIndexList, {}))
    linkReelGroup->GetReel(cell)->RemoveAllStickySymbols();
  ResetSpinReel();
  // Undoes the Extra1 that LinkSpinStart sets for a full board.
  linkReelGroup->intervalType = ReelGroup::IntervalType::Default;
}

// --- a respin

std::vector<int> LinkFeature1054::SpinOrder() const {
  // Keeps the sequence of SPIN_ORDERS and leaves out the held cells: with 0 and 5 held, the result
  // starts 10, 15, 1 and has 18 entries.
  std::vector<int> order;
  for (int cell : SPIN_ORDERS)
    if (!holdReelIndexList.contains(cell)) order.push_back(cell);
  return order;
}

void LinkFeature1054::SetSpinOrders(std::vector<int> reels) {
  slotMachine->SetSpinReelIndex(std::move(reels));
}
void LinkFeature1054::ResetSpinReel() { slotMachine->ResetSpinReelIndex(); }

void LinkFeature1054::LinkSpinStart() {
  std::vector<int> order = SpinOrder();
  SetSpinOrders(order);
  for (int cell : order) {
    ReelGroup::ReelInfo& info = linkReelGroup->GetReelInfo(cell);
    info.startIntervalDefault = defaultSpinStartDelay;
    // Only the first cell in the order waits firstSpinStopDelay. With cells 10, 15 and 1 left, 10
    // gets it and the other two get defaultSpinStopDelay.
    info.stopIntervalDefault = cell == order.front() ? firstSpinStopDelay : defaultSpinStopDelay;
  }
  // With all 20 cells held there is nothing to spin: the group is hidden and no respin is counted.
  if (order.empty()) {
    linkReelGroup->intervalType = ReelGroup::IntervalType::Extra1;
    linkReelGroup->object->SetActive(false);
  } else {
    linkCountHUD->Counting();
  }
  // The flag keeps the music from starting over when the last cell takes several respins.
  if (order.size() == 1 && !IsPlayFinalLinkspinBGM) PlayFinalLinkSpinBGM();
  coinManager->UpdateDPCoins(*linkReelGroup);
}

void LinkFeature1054::LinkSpinStop() {
  // The hold list next changes in LinkSpinEnd, so this is the order the spin began with. An empty
  // one is replaced by the full order, so that KeepStopsInOrder gets all cells.
  std::vector<int> order = SpinOrder();
  if (order.empty()) order.assign(SPIN_ORDERS.begin(), SPIN_ORDERS.end());
  KeepStopsInOrder(slotMachine->Info->SpinResult, order);
  coinManager->UpdateDPCoins(*linkReelGroup);
}

void LinkFeature1054::OnReelStateEnd(int, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  auto directPay = reel->GetMainSymbol(0)->GetComponent<DirectPaySymbol1054>();
  if (!directPay) return;
  // Three symbols landing in one respin give three sounds but one Recharge; LinkSpinEnd arms the
  // flag again.
  if (std::exchange(CanRechargeCount, false)) linkCountHUD->Recharge();
  Play(directPay->IsJackpot() ? sfxAppearJackpotSymbol : sfxAppearDPSymbol);
}

// Cells count as held before the wait, going by the extra data, while the sticky symbols are made
// after it. Symbols that were sticky before pass through again, and AddStickySymbol skips them.
Routine LinkFeature1054::LinkSpinEnd() {
  CanRechargeCount = true;
  for (int cell : SPIN_ORDERS)
    if (slotMachine->extraDataManager->HoldsLinkSymbol(cell)) holdReelIndexList.insert(cell);
  co_await Seconds(linkSpinAfterDelayTime);
  for (int cell : SPIN_ORDERS)
    if (Ref<Symbol> symbol = SymbolAt(cell); symbol->isLink) AddStickySymbol(cell, symbol->id);
}

// --- the pay-out

Routine LinkFeature1054::LinkResultEffect(int superBonusMultiple, JackpotPayInfo jackpotPayInfo) {
  constexpr float kGrandCountTime = 2;
  if (superBonusMultiple > 1) {
    co_await MultipleLink(superBonusMultiple);
    co_await Seconds(multipleLinkDurationTime);
  }

  // The grand jackpot is shown on the whole board and paid before the single symbols; its popup
  // closes before the win panel appears. Otherwise the panel appears at once, as the hits below
  // need it in both cases.
  if (jackpotPayInfo.contains(GRAND_JACKPOT_GRADE)) {
    std::vector<Ref<Symbol>> board;
    for (int cell : SPIN_ORDERS) board.push_back(SymbolAt(cell));
    int64_t coins = co_await ShowJackpot(GRAND_JACKPOT_GRADE, board, superBonusMultiple,
                                         jackpotPayInfo[GRAND_JACKPOT_GRADE]);
    ShowWinPanel();
    Play(sfxLinkPay);
    linkWinPannel->Hit(coins, kGrandCountTime);
    co_await Seconds(linkJackpotPayDelayTime);
  } else {
    ShowWinPanel();
  }

  for (int cell : SPIN_ORDERS) {
    Ref<Symbol> symbol = SymbolAt(cell);
    if (!symbol->isLink) continue;
    // A value of "500" with multiplier 3 pays 1500. A text that is no number pays 0, and a
    // multiplier of 0 counts as 1.
    int64_t coins = SafeProduct(text::Parse<int64_t>(symbol->Value()).value_or(0),
                                std::max(superBonusMultiple, 1));
    auto directPay = symbol->GetComponent<DirectPaySymbol1054>();
    if (directPay && directPay->IsJackpot())
      coins = co_await ShowJackpot(directPay->jackpotGrade, std::vector(1, symbol),
                                   superBonusMultiple, jackpotPayInfo[directPay->jackpotGrade]);
    else
      symbol->SetValue(std::to_string(coins));
    symbol->SetVisual(SymbolVisualType::Etc1);
    linkWinPannel->Hit(coins, linkPayDelayTime);
    Play(sfxLinkPay);
    co_await Seconds(linkPayDelayTime);
  }
  co_await Seconds(fianlPayDelayTime);
}

// Collects the symbols before the wait so that both steps work on the same ones. It does not wait
// for dpCoinsMultipleDuration; LinkResultEffect follows it with a pause of its own.
Routine LinkFeature1054::MultipleLink(int multiple) {
  superBonusHUD->PlayLinkMultiple();
  std::vector<Ref<Symbol>> held;
  for (int cell : SPIN_ORDERS)
    if (slotMachine->extraDataManager->HoldsLinkSymbol(cell)) held.push_back(SymbolAt(cell));
  for (const Ref<Symbol>& symbol : held) symbol->SetVisual(SymbolVisualType::Multiply);
  co_await Seconds(dpCoinsMultipleDelayTime);
  for (const Ref<Symbol>& symbol : held)
    if (auto directPay = symbol->GetComponent<DirectPaySymbol1054>())
      directPay->MultipleSymbol(multiple, dpCoinsMultipleDuration);
}

// Takes the next win of the grade, but keeps the last one for symbols that lack a win of their own.
// Returns its coins, which the server has multiplied already.
Task<int64_t> LinkFeature1054::ShowJackpot(int grade, std::vector<Ref<Symbol>> symbols,
                                           int multiple, std::deque<int64_t>& wins) {
  if (wins.empty()) {
    LogWarning(Format("[LinkFeature1054] the answer has no win for jackpot {0}", grade));
    co_return 0;
  }
  int64_t coins = wins.front();
  // With wins 900 and 700, the first symbol gets 900 and every later one 700.
  if (wins.size() > 1) wins.pop_front();
  Play(sfxJackpotBell);
  PlayJackpotHUDEffect(grade);
  for (const Ref<Symbol>& symbol : symbols) symbol->SetVisual(SymbolVisualType::Jackpot);
  co_await Seconds(linkJackpotPayDelayTime);
  co_await OpenJackpotPopup(grade, coins, multiple);
  StopJackpotHUDEffect();
  co_return coins;
}

Routine LinkFeature1054::OpenJackpotPopup(int grade, int64_t coins, int multiple) {
  slotMachine->StopBGM();
  co_await popupManager->OpenJackpotPopup(grade, coins, multiple);
  slotMachine->PlayBGM(SlotType::Link);
}

void LinkFeature1054::ShowWinPanel() {
  Play(sfxAppearRewardPanel);
  linkWinPannel->Appear();
}
void LinkFeature1054::RemoveHitPannel() { linkWinPannel->Disappear(); }

// The grade is set first, so the animator has it when the trigger fires.
void LinkFeature1054::PlayJackpotHUDEffect(int grade) {
  jackpotHUDAnimator->SetInteger(ANIM_INTEGER_JACKPOTGRADE, grade);
  jackpotHUDAnimator->SetTrigger(ANIM_TRIGGER_JACKPOT);
}
void LinkFeature1054::StopJackpotHUDEffect() { jackpotHUDAnimator->SetTrigger(ANIM_TRIGGER_READY); }

// --- sounds and words

void LinkFeature1054::PlayIntro() { PlayAny(sfxIntroArray); }
void LinkFeature1054::PlayFinalLinkSpinBGM() {
  IsPlayFinalLinkspinBGM = true;
  Play(bgmLinkFin);
}
// DisposeFeature does not reset the flag; while it stays set, LinkSpinStart will not start the
// final music again.
void LinkFeature1054::StopFinalLinkSpinBGM() {
  IsPlayFinalLinkspinBGM = false;
  Stop(bgmLinkFin);
}

// The grid has the values of the held symbols.
void LinkFeature1054::Describe(Description& out) {
  out.HideChildren();
  if (!stickiedReelIndexList.empty())
    out.Line(Format("Held: {0} of {1}", stickiedReelIndexList.size(), SPIN_ORDERS.size()));
}

}  // namespace slots::s1054
