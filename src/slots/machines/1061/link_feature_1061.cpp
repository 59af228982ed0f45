/*
 * Runs a hold-and-respin round on a grid of one-cell reels: link symbols that land are fixed in
 * place, the free cells spin again, and at the end the symbols on open rows are paid one by one.
 * InitializeEnter supplies the data objects and has to come before Initialize, which builds the
 * grid; a spin then runs from SpinStart to SpinEnd, and LinkEnd takes the round down. Landings
 * arrive through the reel event as parallel routines, which SpinEnd waits for before it plays
 * upgrades and then resets the count or collects. The methods share spinOrder, the free cells, and
 * stickyList, the held symbols.
 */
#include "slots/machines/1061/link_feature_1061.h"

#include "engine/animation/skeleton.h"
#include "engine/text/format.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1061/displays_1061.h"
#include "slots/machines/1061/link_symbol_manager_1061.h"
#include "slots/machines/1061/lock_rows_1061.h"
#include "slots/machines/1061/slot_machine_1061.h"
#include "slots/machines/common/common.h"

namespace slots::s1061 {

FIELDS(LinkFeature1061, slotMachine, reelGroup, feed, stickyRoots, purpleLinkHUD, normalLinkHUD,
       lockRowManager, spinPanel, jackpotHUD, stickyRootsOrder, introRedPot, shakeAnim, dimmedData,
       initDelayTime, appearTime, spinStartDelayTime, spinEndDelayTime, resultSymbolTime,
       resultStartDelayTime, resultEndDelayTime, retriggerTime, upgradeCloseTime,
       upgradeStartDelayTime, redPotIntroTime, redOpenTime, retriggerDelayTime,
       jackpotSymbolHitTime, wheelDirectPayHitTime, upgradeHitTime, upgradeTime, spin_orders,
       defaultReelStrip, initIntervalDelayTime)

static Ref<SkeletonAnimation> ShownSkeleton(Symbol& symbol) {
  // Null when the symbol has no visual element, so callers test the result before they touch its
  // colour.
  SymbolVisualElement* element = symbol.GetVisualElement();
  return element ? element->skeletonAnimation : nullptr;
}

Ref<Symbol> LinkFeature1061::SymbolAt(int cell) const {
  return reelGroup->GetReel(cell)->GetMainSymbol(MAIN_SYMBOL_INDEX, true);
}

// Returns a copy, default-constructed when the cell has no record, so callers can read its fields
// without a null check.
ExtraInfo1061::RespinInfo LinkFeature1061::RecordOf(int cell) const {
  const auto* record = extraInfo->GetRespinInfo(cell);
  return record ? *record : ExtraInfo1061::RespinInfo();
}

// Cells are numbered row by row, so with five columns cell 23 lies in row 23 / 5 = 4. With the
// blue pot every row counts as open, whatever the lock rows say.
bool LinkFeature1061::IsValidAppear(int cell) const {
  return extraInfo->IncludeBluePot() || lockRowManager->IsValidLockRow(cell / COLUMN_COUNT);
}

std::vector<Ref<Symbol>> LinkFeature1061::GetLinkSymbolToRow(int row) const {
  std::vector<Ref<Symbol>> symbols;
  for (int cell = row * COLUMN_COUNT; cell < (row + 1) * COLUMN_COUNT; ++cell) {
    const BaseReel& reel = *reelGroup->GetReel(cell);
    // The main symbol of a moving reel is only passing by, so it must not be counted as landed.
    // Slowdown is named as well because the symbol is taken as landed only when that state ends.
    bool isPassing = reel.IsSpinning() || reel.CurrentState == ReelState::Slowdown;
    if (!isPassing && SymbolAt(cell)->isLink) symbols.push_back(SymbolAt(cell));
  }
  return symbols;
}

void LinkFeature1061::SetStickyRootOrder(int row, bool isRaised) {
  // The raised order, 19, is above the 11 to 18 of the resting rows, so the row being collected is
  // drawn over its neighbours. A row without a sorting group is left alone.
  if (Ref<SortingGroup> group = ItemAt(stickyRootsOrder, row))
    group->sortingOrder = isRaised ? STICKY_MAX_ORDER : STICKY_ORDER_DEFAULT.at(row);
}

// --- the start

void LinkFeature1061::OnCreated() { introRedPot->SetActive(false); }

// Stores the objects that the later steps dereference without a test, and subscribes to the reel
// event through which landings are noticed.
void LinkFeature1061::InitializeEnter(Ref<ExtraInfo1061> extras,
                                      Ref<LinkSymbolManager1061> manager) {
  spinPanel->SetActive(false);
  extraInfo = extras;
  linkSymbolManager = manager;
  reelGroup->OnStateEnd.Add(this, &LinkFeature1061::OnReelStateEnd);
}

Routine LinkFeature1061::Initialize(std::optional<SymbolIds> baseIds) {
  bool init = baseIds.has_value();
  jackpotHUD->object->SetActive(true);
  // In a resumed game the cache has been raised to what the held jackpots will pay.
  jackpotHUD->UpdateBenefitHUD(init ? slotMachine->Info->GetSuggestJackpotCoins()
                                    : slotMachine->cachedJackpotCoins);
  spinPanel->SetActive(true);
  // LinkEnd leaves isInitializeEnd_ and isCollected_ as they are, so the values of an earlier
  // round are cleared here, ahead of the first suspension. The start state of the machine polls
  // isInitializeEnd_ and must not go on with the old value.
  isInitializeEnd_ = isCollected_ = isResetCount = false;
  appearingCount_ = 0;
  for (int row = 0; row < kLinkRows; ++row) SetStickyRootOrder(row, false);
  co_await NextFrame();

  lockRowManager->Initialize(extraInfo, this, init);
  slotMachine->MainMachine()->SetOverrideReelGroup(reelGroup);
  // Has to come before AddStickySymbol, which removes the cells it holds from spinOrder; filling
  // the list later would let held cells spin again.
  SetupSpinOrder();
  SetupReelGroup(baseIds);
  co_await Seconds(initIntervalDelayTime);

  // Reads the symbols that SetupReelGroup has just put on the reels, so it can't be moved ahead of
  // it.
  AddStickySymbol();
  co_await PotIntro(init);
  co_await Seconds(initDelayTime);
  isInitializeEnd_ = true;
}

// Both lists start out equal. spinOrder shrinks as cells are held, while SPIN_ORDER stays complete
// and gives the order of the collection. The default text goes down the columns: 0, 5, 10 and so
// on to 35, then 1, 6, 11.
void LinkFeature1061::SetupSpinOrder() { spinOrder = SPIN_ORDER = ParseCells(spin_orders); }

void LinkFeature1061::FeedToReelStrip() {
  LogDebug("FeedToReelStrip");
  feed->Feed(slotMachine->Info->GetReelsAt(0));
}

// A new game copies the symbols of the base game into the grid, a resumed one shows the server's
// grid. ChangeLinkSymbol comes last because both branches set the main symbols that it corrects.
void LinkFeature1061::SetupReelGroup(const std::optional<SymbolIds>& baseIds) {
  FeedToReelStrip();
  FillEmptyStrips(*reelGroup, defaultReelStrip);
  if (baseIds) {
    InitializeReels(*baseIds);
  } else {
    LogDebug("InitializeReels to start");
    JumpStripsToGrid(*reelGroup, reelStripHelper, slotMachine->Info->GetSyms());
    InitializeEachReel(*reelGroup);
  }
  ChangeLinkSymbol();
}

void LinkFeature1061::InitializeReels(const SymbolIds& baseIds) {
  LogDebug("InitializeReels");
  InitializeEachReel(*reelGroup);
  for (int cell = 0; cell < reelGroup->Column(); ++cell) {
    BaseReel& reel = *reelGroup->GetReel(cell);
    // The base game's ids begin at cell 20, so cell 23 takes baseIds[3]. For cell 3 the difference
    // is -17, which becomes a huge size_t, so the one test below catches cells before the base
    // rows as well as cells past the end of the list.
    auto at = static_cast<size_t>(cell - NORMAL_REEL_CONVERT_COUNT);
    if (at >= baseIds.size()) {
      // No base symbol belongs here, so a link symbol that the strip happens to show is replaced;
      // it would look like one that was won.
      if (SymbolAt(cell)->isLink) reel.ChangeMainSymbol(MAIN_SYMBOL_INDEX, RandomOrdinarySymbol());
    } else if (linkSymbolManager->GetLinkSymbolInfo(baseIds[at])) {
      std::string id = LinkSymbolManager1061::ParseNormalLinkSymbolID(baseIds[at]);
      reel.ChangeMainSymbol(MAIN_SYMBOL_INDEX, id)->SetVisual(linkInVisual);
    } else {
      reel.ChangeMainSymbol(MAIN_SYMBOL_INDEX, baseIds[at]);
    }
  }
}

// The extras may give a value to a cell on which the server's grid shows none.
void LinkFeature1061::ChangeLinkSymbol() {
  for (int cell = 0; cell < reelGroup->Column(); ++cell) {
    int64_t pay = RecordOf(cell).PayValue;
    // Zero means that the cell has no value. Jackpots have negative values and pass this test, and
    // a link symbol already in place is kept.
    if (pay == 0 || SymbolAt(cell)->isLink) continue;
    if (const auto* info = linkSymbolManager->GetLinkSymbolInfo(pay))
      reelGroup->GetReel(cell)->ChangeMainSymbol(MAIN_SYMBOL_INDEX, info->id);
  }
}

void LinkFeature1061::AddStickySymbol() {
  for (int cell = 0; cell < reelGroup->Column(); ++cell) {
    // An upgrade symbol lasts for one spin and is dropped by the next SpinStart, so it isn't held
    // again when the grid is set up.
    if (SymbolAt(cell)->id == SYMBOL_ID_UPGRADE) continue;
    const auto* record = extraInfo->GetRespinInfo(cell);
    if (!record)
      LogDebug("RespinInfo null : reelIndex {0}", cell);
    else if (record->PayValue != 0)
      SetStickySymbol(cell, true);
  }
}

Routine LinkFeature1061::PotIntro(bool init) {
  // SpinStart, OnRetrigger and OnResult use currentLinkHUD without a test, so it has to be chosen
  // here, before the first spin.
  currentLinkHUD = extraInfo->IncludePurplePot() ? purpleLinkHUD : normalLinkHUD;
  co_await currentLinkHUD->Open(slotMachine->Info->LinkRespinRemainCount, init);
  // A resumed game skips the pot scenes. In a new one introRedPot stays switched on after its
  // wait, until LinkEnd hides it.
  if (!init) co_return;
  if (extraInfo->IncludeRedPot()) {
    introRedPot->SetActive(true);
    co_await Seconds(redPotIntroTime);
  }
  if (extraInfo->IncludeBluePot()) co_await lockRowManager->SetIncludeBluePotDisable();
}

// --- a spin

Routine LinkFeature1061::SpinStart() {
  LogDebug(" - Link SpinStart");
  // Comes before the spin order is handed over, because these symbols sit on reels that may be
  // about to spin.
  RemoveUpgradeStickySymbol();
  slotMachine->SetSpinReelIndex(spinOrder);
  co_await Seconds(spinStartDelayTime);
  currentLinkHUD->CountDown();
}

void LinkFeature1061::SpinPreStop() {
  if (slotMachine->Info->IsReelChanged) FeedToReelStrip();
}

void LinkFeature1061::SpinStop() {
  LogDebug("**Spin Stop info :: " + LudraExtensions::ToEachString(spinOrder, ", "));
  KeepStopsInOrder(slotMachine->Info->SpinResult, spinOrder);
}

void LinkFeature1061::OnReelStateEnd(int cell, ReelState state, Ref<BaseReel> reel) {
  // The reel reports the end of each of its states; the symbol counts as landed at the end of
  // Slowdown. Its appearance is started without waiting, so several cells can appear at the same
  // time.
  if (state != ReelState::Slowdown) return;
  Ref<Symbol> symbol = reel->GetMainSymbol(MAIN_SYMBOL_INDEX);
  if (symbol->isLink) StartRoutine(SetVisualAppear(symbol, cell));
}

Routine LinkFeature1061::SetVisualAppear(Ref<Symbol> symbol, int cell) {
  bool isUpgrade = symbol->id == SYMBOL_ID_UPGRADE;
  // An upgrade symbol neither resets the respin count nor helps to open a row. Any other link
  // symbol resets the count if its row is open, and the |= keeps a hit from being undone by a
  // later symbol on a closed row.
  if (!isUpgrade) {
    isResetCount |= IsValidAppear(cell);
    UpdateLockRow(cell, symbol->id);
  }
  symbol->SetVisual(appearVisual);
  ++appearingCount_;
  co_await Seconds(appearTime);
  --appearingCount_;
  // Link symbols are held on closed rows too, since the row may still open before the collection;
  // an upgrade symbol needs an open row. Nothing suspends between the decrement above and this
  // call, so a routine waiting on the counter finds the symbol already held.
  if (!isUpgrade || IsValidAppear(cell)) SetStickySymbol(cell, false);
  // Looked up anew, because holding may have put a copy in the place of the symbol that was passed
  // in.
  SymbolAt(cell)->SetVisual(loopVisual);
  co_await Seconds(retriggerDelayTime);
}

void LinkFeature1061::UpdateLockRow(int cell, std::string_view id) {
  // Symbols on closed rows don't count towards opening rows, and with the blue pot there is
  // nothing left to open.
  if (!IsValidAppear(cell) || extraInfo->IncludeBluePot()) return;
  id == SYMBOL_ID_UNLOCK ? lockRowManager->OnAppearUnlock() : lockRowManager->OnAppearSymbol(1);
}

Routine LinkFeature1061::SpinEnd() {
  // What is collected, and whether cells still spin, depends on the last symbols and rows.
  co_await While([this] { return IsAppearLink() || lockRowManager->IsUnlocking(); });
  co_await UpgradeSymbolAppear();
  // With respins left and a free cell, the round goes on. A full grid leads to the collection even
  // if respins remain, and the exchange lets that run once per round, however often SpinEnd is
  // called.
  if (!slotMachine->Info->IsLinkRespinEnd && !spinOrder.empty())
    co_await OnRetrigger();
  else if (!std::exchange(isCollected_, true))
    co_await OnResult();
  // Cleared only after OnRetrigger has read it, so that the next spin begins without a hit.
  isResetCount = false;
}

Routine LinkFeature1061::OnRetrigger() {
  LogDebug("OnRetrigger : {0}", isResetCount);
  if (!isResetCount) co_return;
  currentLinkHUD->CountReset(slotMachine->Info->LinkRespinRemainCount);
  co_await Seconds(retriggerTime);
}

// --- held symbols. A wheel is held as the very symbol that has landed, so that it keeps turning;
// any other is a copy over an empty cell.

void LinkFeature1061::SetStickySymbol(int cell, bool init) {
  BaseReel& reel = *reelGroup->GetReel(cell);
  Ref<Symbol> landed = reel.GetMainSymbol(MAIN_SYMBOL_INDEX);
  // A cell that is already held, or that shows no link symbol, is left as it is, so a repeated
  // call adds no second entry to stickyList.
  if (reel.IsStickyMainSymbol(MAIN_SYMBOL_INDEX) || !linkSymbolManager->GetLinkSymbol(landed))
    return;
  ExtraInfo1061::RespinInfo record = RecordOf(cell);
  int row = cell / COLUMN_COUNT;
  Vec3 at = reel.GetMainSymbolWoldPosition(MAIN_SYMBOL_INDEX);
  LogDebug("SetStickySymbol = reelIndex {0}, symbolID {1}, rowIndex {2}, pos ({3}, {4}, -1)", cell,
           landed->id, row, at.x, at.y);

  bool isUpgrade = landed->id == SYMBOL_ID_UPGRADE;
  bool isWheel = isUpgrade || landed->id == WHEEL_SYMBOL_ID;
  Ref<Symbol> held = isWheel ? reel.AddStickyMainSymbol(MAIN_SYMBOL_INDEX, landed, at.x, at.y)
                             : reel.AddStickyMainSymbol(MAIN_SYMBOL_INDEX, landed->id, at.x, at.y);
  Ref<LinkSymbol1061> visual = linkSymbolManager->GetLinkSymbol(held);
  if (isWheel) {
    // A wheel goes under the transform that its own reel provides, while other symbols go under
    // the root of their row, whose sorting order the collection raises.
    if (auto own = reel.GetComponent<VerticalReel1061>())
      held->object->SetParent(own->GetWheelReelTransform(), true);
    linkSymbolManager->UpdateShowingWheelSymbol_Link(*visual, cell);
  } else {
    held->object->SetParent(stickyRoots.at(row), true);
    // The landed symbol gives up its value before ChangeMainSymbol sends it back to the pool, or
    // its next use could begin with it.
    landed->SetValue({});
    reel.ChangeMainSymbol(MAIN_SYMBOL_INDEX, EMPTY_SYMBOL_ID);
  }
  // From now on Idle is shown as the loop visual, so setting the held symbol to Idle doesn't stop
  // its loop.
  held->AddSubstituteVisual({SymbolVisualType::Idle}, {loopVisual});
  held->SetVisual(SymbolVisualType::Idle);
  visual->Show(record.PayValue);
  // Only the set-up shows the stored upgrade total at once; during a spin PlayUpgrade brings it in
  // with its animation.
  if (init) visual->SetUpgradeValue(record.ResultUpgradeValue, false);
  stickyList.push_back({cell, visual, isUpgrade});

  // A symbol without a value stays in stickyList, but its cell also stays in spinOrder, so the
  // reel spins on. RemoveUpgradeStickySymbol releases such wheels before the next spin.
  if (record.PayValue == 0) return;
  std::erase(spinOrder, cell);
  LogDebug(LudraExtensions::ToEachString(spinOrder, ", "));
}

void LinkFeature1061::RemoveStickySymbol(int cell) {
  BaseReel& reel = *reelGroup->GetReel(cell);
  Ref<Symbol> held = SymbolAt(cell);
  held->RemoveAllSubstituteVisuals();
  // The flag is true for a symbol that isn't among the reel's own: a copy, or an upgrade wheel
  // whose slot PlayUpgrade has given to an empty symbol. A wheel that still has its slot gets
  // false.
  reel.RemoveStickyMainSymbol(MAIN_SYMBOL_INDEX, !LudraExtensions::Contains(reel.symbols, held));
  std::erase_if(stickyList, [cell](const auto& each) { return each.ReelIndex == cell; });
}

// Also a wheel to which the answer gave no value: it can't stay held on a reel that spins on.
void LinkFeature1061::RemoveUpgradeStickySymbol() {
  // Loops over a copy, because RemoveStickySymbol erases from stickyList and would invalidate the
  // iteration.
  for (const StickySymbolInfo& each : std::vector(stickyList)) {
    bool isOnSpinningReel = each.linkSymbol->Symbol->id == WHEEL_SYMBOL_ID &&
                            LudraExtensions::Contains(spinOrder, each.ReelIndex);
    if (each.isUpgrade || isOnSpinningReel) RemoveStickySymbol(each.ReelIndex);
  }
}

// --- upgrades

Routine LinkFeature1061::UpgradeSymbolAppear() {
  if (extraInfo->GetUpgradeRespinInfo().empty()) co_return;
  LogDebug("** UpgradeSymbolAppear");
  co_await Seconds(upgradeStartDelayTime);
  // The routine keeps its own list, since it suspends many times while it walks through it.
  auto upgrades = extraInfo->GetUpgradeRespinInfo();
  for (const auto& upgrade : upgrades) {
    if (SymbolAt(upgrade.ReelIndex)->id != SYMBOL_ID_UPGRADE) {
      LogWarning(Format("[LinkFeature1061] cell {0} has no upgrade symbol", upgrade.ReelIndex));
    } else if (upgrade.UpgradeSyms.empty()) {
      LogDebug("UpgradeSymbol has not connect syms => {0}", upgrade.ReelIndex);
      // An upgrade that reaches no cell has nothing to play, so its symbol is released at once
      // rather than at the next SpinStart.
      RemoveStickySymbol(upgrade.ReelIndex);
    } else if (!co_await PlayUpgrade(upgrade)) {
      // An unknown result id ends the whole sequence; the upgrades after it are not played.
      co_return;
    }
  }
}

// Plays one upgrade: the reached symbols open together while the wheel shows its hit, the wheel
// spins to its result, and then the value moves from the wheel to the symbols. The fixed waits
// hold the steps apart, because the opening animations are started and not awaited.
Task<bool> LinkFeature1061::PlayUpgrade(ExtraInfo1061::UpgradeSymbolInfo upgrade) {
  Ref<Symbol> symbol = SymbolAt(upgrade.ReelIndex);
  Ref<LinkSymbol1061> wheel = linkSymbolManager->GetLinkSymbol(symbol);
  std::vector<Ref<LinkSymbol1061>> reached;
  for (int cell : upgrade.UpgradeSyms)
    if (auto visual = linkSymbolManager->GetLinkSymbol(SymbolAt(cell))) reached.push_back(visual);

  symbol->SetVisual(SymbolVisualType::Hit);
  for (const auto& visual : reached) StartRoutine(visual->SetRedOpenAnimation(redOpenTime));
  co_await Seconds(upgradeHitTime);
  symbol->SetVisual(loopVisual);
  co_await Seconds(redOpenTime);

  std::string resultId = std::to_string(upgrade.DirectPayID);
  if (!linkSymbolManager->GetLinkSymbolInfo(resultId)) {
    LogWarning("** GetUpgradeResultID::LinkInfo is null !!! - " + resultId);
    co_return false;
  }
  linkSymbolManager->UpdateShowingWheelSymbol_Link(*wheel, upgrade.ReelIndex);
  co_await wheel->OnSpinResult(resultId);

  // The wheel's own figure goes to zero as each reached symbol gets CurrentValue, so the amount
  // seems to travel from one to the others.
  wheel->SetUpgradeValue(0, true);
  shakeAnim->SetTrigger(TRIGGER_SHAKE);
  for (const auto& visual : reached) visual->SetUpgradeValue(upgrade.CurrentValue, true);
  co_await Seconds(upgradeTime);

  wheel->SetRedCloseAnimation();
  for (const auto& visual : reached) {
    visual->SetRedCloseAnimation();
    visual->Symbol->SetVisual(loopVisual);
  }
  co_await Seconds(upgradeCloseTime);

  // ChangeMainSymbol would put the symbol back into the pool while it is still held.
  BaseReel& reel = *reelGroup->GetReel(upgrade.ReelIndex);
  // An empty symbol takes the wheel's slot in the reel, while the wheel stays visible as the held
  // symbol. Releasing it later then uncovers an empty cell. A wheel that isn't held, as on a
  // closed row, keeps its slot.
  if (reel.IsStickyMainSymbol(MAIN_SYMBOL_INDEX)) {
    Ref<Symbol> empty = reel.CreateSymbol(EMPTY_SYMBOL_ID);
    empty->object->SetParent(reel.object);
    empty->object->SetPosition(reel.GetMainSymbolWoldPosition(MAIN_SYMBOL_INDEX));
    reel.symbols.at(reel.CalculateMainIndex(MAIN_SYMBOL_INDEX)) = empty;
  }
  co_return true;
}

// --- the collection

Routine LinkFeature1061::OnResult() {
  // Has to come first: the jackpot branch below reads its amounts from this list, which is limited
  // to open rows.
  extraInfo->SetOverlapLinkJackpotList([this](int cell) { return IsValidAppear(cell); });
  currentLinkHUD->Close();
  co_await Seconds(resultStartDelayTime);
  LogDebug("OnResult ");
  // Sorted by the full order, since spinOrder has lost the held cells by now. Cell 5 is second
  // there and cell 1 ninth, so cell 5 is paid first: the collection runs down each column.
  std::ranges::sort(stickyList, {}, [this](const StickySymbolInfo& each) {
    return LudraExtensions::IndexOf(SPIN_ORDER, each.ReelIndex);
  });
  // The bindings refer into stickyList across suspensions, so nothing may hold or release a symbol
  // until the loop is done. SpinEnd has waited for the last appearance for this reason too.
  for (const auto& [cell, visual, isUpgrade] : stickyList) {
    if (!IsValidAppear(cell)) continue;
    Ref<Symbol> symbol = visual->Symbol;
    ExtraInfo1061::RespinInfo record = RecordOf(cell);
    LogDebug("Result = id {0} reelIndex {1}, pay {2}, jackpotValue {3},", symbol->id, cell,
             record.PayValue, record.ResultJackpotValue);
    SetStickyRootOrder(cell / COLUMN_COUNT, true);
    if (symbol->id == WHEEL_SYMBOL_ID) {
      co_await ResultWheelSymbol(visual, record);
    } else if (record.PayValue < 0) {
      // A negative PayValue is a jackpot grade and not an amount. A positive one is paid in coins
      // together with its upgrade: 500 and 200 add 700.
      int grade = static_cast<int>(record.PayValue);
      jackpotHUD->OnHit(grade);
      symbol->SetVisual(hitjackpotVisual);
      co_await Seconds(jackpotSymbolHitTime);
      co_await ResultJackpot(symbol, grade, record.ResultUpgradeValue,
                             extraInfo->GetOverlapLinkJackpot(grade));
    } else {
      OnResultSymbol(*symbol);
      co_await slotMachine->SetLinkWinCoin(record.PayValue + record.ResultUpgradeValue, true);
    }
    co_await Seconds(resultSymbolTime);
    SetStickyRootOrder(cell / COLUMN_COUNT, false);
  }
  co_await Seconds(resultEndDelayTime);
}

// A result that the table lacks can't be spun to; its coins count all the same.
Routine LinkFeature1061::ResultWheelSymbol(Ref<LinkSymbol1061> wheel,
                                           ExtraInfo1061::RespinInfo record) {
  std::string resultId = std::to_string(record.PayValue);
  const auto* result = linkSymbolManager->GetLinkSymbolInfo(resultId);
  LogDebug("ResultWheelSymbol, id : " + resultId);
  if (result)
    co_await wheel->OnSpinResult(resultId);
  else
    LogWarning("[LinkFeature1061] a wheel has the unknown result " + resultId);

  // PayValue only names the segment on which the wheel stops. The amount is in ResultJackpotValue,
  // for a jackpot and for plain coins alike.
  if (result && result->IsjackpotType()) {
    wheel->Symbol->SetVisual(hitjackpotVisual);
    co_await Seconds(jackpotSymbolHitTime);
    jackpotHUD->OnHit(result->Grade());
    co_await ResultJackpot(wheel->Symbol, result->Grade(), record.ResultUpgradeValue,
                           record.ResultJackpotValue);
  } else {
    wheel->Symbol->SetVisual(resultVisual);
    co_await Seconds(wheelDirectPayHitTime);
    co_await slotMachine->SetLinkWinCoin(record.ResultJackpotValue + record.ResultUpgradeValue,
                                         false);
  }
}

Routine LinkFeature1061::ResultJackpot(Ref<Symbol> symbol, int grade, int64_t upgradeValue,
                                       int64_t jackpotValue) {
  // Before the popup, after which the cache has the value that the jackpot starts anew with.
  int64_t coins = slotMachine->GetCachedJackpotCoins(grade, jackpotValue) + upgradeValue;
  // The popup works out the same sum for its own text, so a change to the formula above has to be
  // made in OpenJackpotPopup too.
  co_await slotMachine->OpenJackpotPopup(grade, upgradeValue, jackpotValue);
  OnResultSymbol(*symbol);
  co_await slotMachine->SetLinkWinCoin(coins, true);
  jackpotHUD->OnIdle();
}

void LinkFeature1061::OnResultSymbol(Symbol& symbol) {
  symbol.SetVisual(resultVisual);
  // The skeleton is fetched after SetVisual, so the new alpha goes to the one that now shows. Only
  // alpha changes; LinkEnd later overwrites the whole colour.
  if (Ref<SkeletonAnimation> skeleton = ShownSkeleton(symbol))
    skeleton->color.a = dimmedData.onColor.a;
}

// --- the end

void LinkFeature1061::LinkEnd() {
  LogDebug("LinkEnd");
  // Again a copy, as each release erases an entry. The id and the colour are dealt with before the
  // release, while the symbol still belongs to this cell.
  for (const StickySymbolInfo& each : std::vector(stickyList)) {
    Ref<Symbol> held = each.linkSymbol->Symbol;
    std::string id = held->id;
    if (Ref<SkeletonAnimation> skeleton = ShownSkeleton(*held))
      skeleton->color = dimmedData.offColor;
    RemoveStickySymbol(each.ReelIndex);
    // Puts the same id on the reel itself, so the cell keeps its picture when the held symbol is
    // gone.
    reelGroup->GetReel(each.ReelIndex)->ChangeMainSymbol(MAIN_SYMBOL_INDEX, id);
  }
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  introRedPot->SetActive(false);
  spinPanel->SetActive(false);
  slotMachine->MainMachine()->ClearOverrideReelGroup();
  slotMachine->ResetSpinReelIndex();
  jackpotHUD->object->SetActive(false);
}

}  // namespace slots::s1061
