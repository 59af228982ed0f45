/*
 * Puts blocks onto the link reels and later runs their payout. Merging takes two steps for the
 * same groups: a transition gives the old symbols the change look, then a merge swaps them through
 * PlaceBlock, which also writes the block's id that marks a group as done. The payout reads
 * results_, so SetResultMerge has to run first, and Initialize before anything that looks up a
 * cell. Small blocks pay their one value on the spot, while a big block opens a copy of a result
 * reel, gathers its entries in totalWinCoin_ and pays the sum once at the end.
 */
#include "slots/machines/1042/link_merge_1042.h"

#include "engine/ui/text_mesh.h"
#include "slots/framework/framework.h"
#include "slots/framework/reels/symbols/coin_visual.h"
#include "slots/machines/1042/displays_1042.h"
#include "slots/machines/1042/slot_machine_1042.h"

namespace slots::s1042 {

FIELDS(LinkMerge1042, onDispatchGetCoin, slotMachine, stickyRoots, idleAfterMergeDelay, mergeSound1,
       mergeSound2, mergeSound3, mergeVisual, changeVisual, idleVisual, emptyVisual, bgVisual,
       coinVisual, coinHitVisual, linkResultReels, resultReelRoots, resultMoveTarget,
       coinVisualTimeBefore, normalResultDelayTime, changeTime, resultDelayTime, jackpotDelayTime,
       mergeResultDelayTime, intervalY, coinMoveDuration, coinScaleValue, coinTextPosY,
       coinScaleEase, coinMoveEase, coinRoot, coinTextTemplate, coinText5xTemplate, bottomUI,
       bigReelSpin, bigMergeSound, normalExplod1, normalExplod2, normalExplod3, reverseMoveSound,
       resultCoinSound, showBottomUISound, availableJackptEndSound, pressPlaySound)

void LinkMerge1042::OnCreated() {
  if (coinTextTemplate) coinTextOP_ = {coinTextTemplate, coinRoot, 5};
  if (coinText5xTemplate) coinText5xOP_ = {coinText5xTemplate, coinRoot, 5};
}

void LinkMerge1042::Initialize(Ref<ReelGroup> reelGroup) {
  reelGroup_ = reelGroup;
  totalWinCoin_ = 0;
}

void LinkMerge1042::OnEnd() {
  bottomUI->object->SetActive(false);
  for (SceneObject* reel : resultReelRoots->Children()) reel->Destroy();
  for (SceneObject* text : coinRoot->Children())
    if (text->IsActiveSelf()) text->Destroy();
  // Clears the amounts that the payout has written on the symbols, so that none is left on the
  // reels after the game.
  for (BaseReel& reel : reelGroup_->Reels())
    for (int i = 0; i < reel.AllSymbolsLength(); ++i) reel.GetSymbol(i, true)->SetValue({});
}

// A link reel has one cell, so the cell number picks the reel and the row is 0. After PlaceBlock
// this finds the new sticky symbol, not the one below it.
Ref<Symbol> LinkMerge1042::SymbolOf(int cell) const {
  return reelGroup_->GetReel(cell)->GetMainSymbol(0, true);
}

// --- merging

bool LinkMerge1042::OnTransitionSymbol(const Cells& cells, bool isSilent) {
  const MergeSymbolInfo* block = GetMergeSymbol(cells);
  if (!block) return false;
  int mainCell = GetMainMergeReelIndex(cells);
  LogDebug("[OnTransitionSymbol] mainIndex = {0}", mainCell);
  // A group whose cells already have the block's id needs no change. A 1x1 pinata can have the id
  // 19 without a merge, and OnMergeSymbol skips it for that same id, so its idle look is set here,
  // with its look index kept.
  if (std::ranges::all_of(cells, [&](int cell) { return SymbolOf(cell)->id == block->id; })) {
    SymbolVisualInfo look = SymbolOf(mainCell)->GetVisual();
    if (block->id == SYMBOL_ID_1X1 && look.visualType != idleVisual)
      SymbolOf(mainCell)->SetVisual(idleVisual, look.index);
    return false;
  }
  for (int cell : cells) {
    SymbolVisualInfo look = SymbolOf(cell)->GetVisual();
    // The covered cells of an earlier block stay empty. When cells 0 and 5 grow to 0, 5 and 10,
    // cells 0 and 10 play the change while 5 shows nothing.
    if (look.visualType != emptyVisual) SymbolOf(cell)->SetVisual(changeVisual, look.index);
  }
  if (!isSilent) OnMergeSound(*block);
  return true;
}

void LinkMerge1042::OnMergeSound(const MergeSymbolInfo& block) {
  int cells = block.GetCount();
  // With the sizes in the table, up to 4 cells give the first sound, 6 to 12 the second, and 15
  // the third.
  Play(cells > 12 ? mergeSound3 : cells > 4 ? mergeSound2 : mergeSound1);
}

bool LinkMerge1042::OnMergeSymbol(const Cells& cells, int visualIndex) {
  const MergeSymbolInfo* block = GetMergeSymbol(cells);
  // PlaceBlock gives the main cell the block's id, so a repeated call for the same group stops
  // here and does not restart the merge look.
  if (!block || SymbolOf(GetMainMergeReelIndex(cells))->id == block->id) return false;
  Ref<Symbol> shown = PlaceBlock(cells, *block);
  shown->SetVisual(mergeVisual, visualIndex);
  // The callback holds the symbol itself and not its cell, so the idle look goes to the symbol
  // placed now, even if the cell has been given another by then.
  After(idleAfterMergeDelay,
        [this, symbol = shown, visualIndex] { symbol->SetVisual(idleVisual, visualIndex); });
  return true;
}

void LinkMerge1042::SetMergeForSuperBonusInit(const Cells& cells) {
  if (const MergeSymbolInfo* block = GetMergeSymbol(cells))
    PlaceBlock(cells, *block)->SetVisual(idleVisual, 1);
}

// Returns the symbol of the main cell, which is still to be given its look.
Ref<Symbol> LinkMerge1042::PlaceBlock(const Cells& cells, const MergeSymbolInfo& block) {
  for (int cell : cells) {
    Ref<BaseReel> reel = reelGroup_->GetReel(cell);
    // A cell that was part of a smaller block still has its sticky symbol, which has to go before
    // the new one is added.
    reel->RemoveStickyMainSymbol(0);
    Ref<Symbol> below = reel->ChangeMainSymbol(0, block.id);
    Ref<Symbol> sticky = reel->AddStickyMainSymbol(0, block.id);
    sticky->object->SetParent(stickyRoots, true);
    for (Ref<Symbol> symbol : {below, sticky}) {
      symbol->SetValue({});
      symbol->SetVisual(emptyVisual);
    }
    // Makes the symbol on the reel idle with the empty look; otherwise its own idle look could
    // show under the sticky symbol.
    below->AddSubstituteVisual(SymbolVisualType::Idle, 0, emptyVisual, 0);
  }
  return SymbolOf(GetMainMergeReelIndex(cells));
}

bool LinkMerge1042::OnResultTransition() {
  LogDebug("OnResultTransition");
  bool changed = false;
  // The |= makes the call for each block, where || would stop at the first change. This has to run
  // before OnResultMerge, which sets the ids that make a transition return early.
  for (auto& block : results_.resultMergeReelInfos) changed |= OnTransitionSymbol(block.pos, false);
  for (auto& block : results_.resultSymbolInfos) changed |= OnTransitionSymbol(block.pos, false);
  return changed;
}

bool LinkMerge1042::OnResultMerge() {
  LogDebug("OnResultMerge");
  bool merged = false;
  for (auto& block : results_.resultMergeReelInfos)
    merged |= OnMergeSymbol(block.pos, block.visualIndex);
  for (auto& block : results_.resultSymbolInfos) merged |= OnMergeSymbol(block.pos, 0);
  return merged;
}

// --- small blocks, and single entries

Routine LinkMerge1042::OnResultNormal() {
  std::vector<ResultSymbolInfo> blocks = results_.resultSymbolInfos;
  // Sorts a copy, so results_ keeps its order. Smaller blocks pay first, then those further up and
  // left: {3, 8}, {7} and {2} pay as {2}, {7}, {3, 8}. The cells were sorted on reading, so pos[0]
  // is the main cell.
  std::ranges::stable_sort(blocks, {},
                           [](auto& block) { return std::pair(block.pos.size(), block.pos[0]); });
  for (const ResultSymbolInfo& block : blocks) {
    co_await OnResultGetCoin(SymbolOf(block.pos[0]), 0, block.info, true);
    co_await Seconds(normalResultDelayTime);
  }
}

void LinkMerge1042::PlayNormalCoinResult(std::string_view id) {
  // These are the ids of the 1x1, 2x1 and 3x1 blocks. The reader has already turned a general id
  // 20 into the id that fits the block's size; other ids make no sound here.
  if (id == "19") Play(normalExplod1);
  if (id == "20") Play(normalExplod2);
  if (id == "21") Play(normalExplod3);
}

Routine LinkMerge1042::SetCoinVisual(Ref<Symbol> symbol, SymbolInfo entry, int visualIndex,
                                     bool stays) {
  // An entry of a result reel only gets its hit look. It dispatches no coins, because ReturnTotal
  // pays the whole sum later.
  if (!stays) {
    Play(bigMergeSound);
    symbol->SetVisual(SymbolVisualType::Hit, visualIndex);
    co_return;
  }
  PlayNormalCoinResult(entry.id);
  symbol->SetVisual(changeVisual, visualIndex);
  co_await Seconds(changeTime);
  symbol->SetValue(StringUtils::ToGeneralKMB(entry.value));
  symbol->SetVisual(coinVisual, visualIndex);
  onDispatchGetCoin(entry.value);
  co_await Seconds(coinVisualTimeBefore);
}

Routine LinkMerge1042::OnResultGetCoin(Ref<Symbol> symbol, int visualIndex, SymbolInfo entry,
                                       bool stays) {
  co_await SetCoinVisual(symbol, entry, visualIndex, stays);
  Ref<CoinVisual> coin = symbol->GetComponent<CoinVisual>();
  // A small block keeps its amount on show and is done. A reel entry goes on only if its symbol
  // shows a value and has a CoinVisual; otherwise nothing flies and nothing is added to the total.
  if (stays || symbol->Value().empty() || !coin) co_return;
  symbol->SetValue({});
  co_await OnMoveCoinText(entry.value, coin->sortingGroup->object->Position(),
                          resultMoveTarget->Position(), coin->GetCoinText()->characterSize,
                          visualIndex, false);
  // The total grows only after the flying text has arrived.
  OnResultBottomUI(entry.value);
}

void LinkMerge1042::OnResultGetCoinCallback(Ref<Symbol> symbol, int visualIndex, SymbolInfo entry,
                                            bool stays) {
  // Started and not awaited, so the coin flies while the reel goes on. The routine has its own
  // copy of the entry, which has to outlast this call.
  StartRoutine(OnResultGetCoin(symbol, visualIndex, std::move(entry), stays));
}

void LinkMerge1042::OnResultBottomUI(int64_t coinValue) {
  float duration = slotMachine->OnDispatchPlayWinSound(coinValue);
  totalWinCoin_ += coinValue;
  bottomUI->OnHit(totalWinCoin_, duration);
}

// --- big blocks

int LinkMerge1042::GetAvailableJackpot(int cellCount) {
  // Sizes that lie close together share a number: 2x4 and 3x3 both give 7, 2x5 and 3x4 both give
  // 8. Sizes not listed, such as those of the small blocks, give 0.
  switch (cellCount) {
    case 4: return 5;
    case 6: return 6;
    case 8:
    case 9: return 7;
    case 10:
    case 12: return 8;
    case 15: return 9;
    default: return 0;
  }
}

Ref<LinkResultReel1042> LinkMerge1042::GetLinkResultReel(std::string_view name) const {
  for (const Ref<LinkResultReel1042>& reel : linkResultReels)
    if (reel->reelName == name) return reel;
  return {};
}

Routine LinkMerge1042::OnResultMergePress() {
  std::vector<ResultMergeReelInfo> blocks = results_.resultMergeReelInfos;
  // The look counts before the size, so a super block of 4 cells opens after an ordinary one of 9.
  // Ties go to the lower main cell.
  std::ranges::stable_sort(blocks, {}, [](auto& block) {
    return std::tuple(block.visualIndex, block.pos.size(), block.pos[0]);
  });
  for (const ResultMergeReelInfo& block : blocks) co_await OpenBlock(block);
}

Routine LinkMerge1042::OpenBlock(ResultMergeReelInfo block) {
  Ref<LinkResultReel1042> original = GetLinkResultReel(block.mergeInfo.name);
  // A block without an original is skipped with a warning, and the blocks after it still open.
  if (!original) {
    LogWarning(Format("[LinkMerge] a block of {0} has no result reel", block.mergeInfo.name));
    co_return;
  }
  Ref<Symbol> symbol = SymbolOf(block.pos[0]);
  Play(pressPlaySound);
  symbol->SetVisual(changeVisual, block.visualIndex);
  co_await Seconds(changeTime);
  symbol->SetVisual(bgVisual);
  Ref<LinkResultReel1042> reel = Instantiate(original, resultReelRoots);
  reel->object->SetActive(true);
  Vec3 at = symbol->object->Position();
  co_await reel->OnStart(block.symbolList, {at.x, at.y, -1}, block.visualIndex,
                         slotMachine->IsAutoClose());

  if (!bottomUI->object->IsActiveSelf()) {
    bottomUI->object->SetActive(true);
    Play(showBottomUISound);
  }
  Play(availableJackptEndSound);
  bottomUI->SetNum(GetAvailableJackpot(block.mergeInfo.GetCount()));
  // Each big block starts its own sum. Without the reset, ReturnTotal would pay the earlier
  // block's coins again.
  totalWinCoin_ = 0;
  co_await OnResultMergeReelSpin(reel, block.symbolList);
}

Routine LinkMerge1042::OnResultMergeReelSpin(Ref<LinkResultReel1042> reel,
                                             std::vector<SymbolInfo> entries) {
  Play(bigReelSpin);
  co_await reel->MoveSubtitle();
  for (const SymbolInfo& entry : entries) {
    co_await reel->MoveNext(entry, std::bind_front(&LinkMerge1042::OnResultGetCoinCallback, this));
    LogDebug("OnResultMergereelSpin = id {0}, value {1}", entry.id, entry.value);
    // The reel waits here until the popup is done, so the next entry can't move in during a
    // jackpot.
    if (reel->IsJackpot(entry.id)) co_await CollectJackpot(reel, entry);
  }
  Ref<Symbol> last;
  int visualIndex = 0;
  // The callback only notes which symbol and look end up last, for the total to land on, and pays
  // nothing. It may refer to the locals because the routine's frame keeps them until MoveLast has
  // ended.
  co_await reel->MoveLast([&](Ref<Symbol> symbol, int look, const SymbolInfo&, bool) {
    last = symbol;
    visualIndex = look;
  });
  Stop(bigReelSpin);
  co_await Seconds(resultDelayTime);
  co_await ReturnTotal(reel, last, visualIndex);
}

// A jackpot without a grade pays like any other entry, and has no popup.
Routine LinkMerge1042::CollectJackpot(Ref<LinkResultReel1042> reel, SymbolInfo entry) {
  // The spin sound rests during the popup and resumes before the jackpot state ends.
  bigReelSpin->Pause();
  co_await reel->OnJackpotHit();
  if (int grade = reel->GetJackpotGrade(entry.id); grade >= 0)
    co_await slotMachine->OnJackpotPopup(grade, entry.value);
  else
    LogWarning("[LinkMerge] no jackpot has the id " + entry.id);
  OnResultBottomUI(entry.value);
  co_await Seconds(jackpotDelayTime);
  bigReelSpin->Resume();
  reel->EndJackpot();
}

// The total flies from the collection display back onto the block.
Routine LinkMerge1042::ReturnTotal(Ref<LinkResultReel1042> reel, Ref<Symbol> last,
                                   int visualIndex) {
  // Only the display goes to 0. totalWinCoin_ keeps the sum, which the flying text, the reel and
  // the dispatch below still need.
  bottomUI->OnHit(0, slotMachine->OnDispatchPlayWinSound(totalWinCoin_));
  Ref<CoinVisual> coin = last->GetComponent<CoinVisual>();
  co_await OnMoveCoinText(totalWinCoin_, resultMoveTarget->Position(),
                          coin->sortingGroup->object->Position(),
                          coin->GetCoinText()->characterSize, visualIndex, true);
  reel->SetCoinValue(totalWinCoin_);
  last->SetVisual(coinHitVisual);
  Play(resultCoinSound);
  Play(bigMergeSound);
  // Not awaited, so the display leaves while the delay before the payment runs.
  StartRoutine(OutBottomUI());
  co_await Seconds(mergeResultDelayTime);
  onDispatchGetCoin(totalWinCoin_);
}

Routine LinkMerge1042::OutBottomUI() {
  co_await bottomUI->Out();
  bottomUI->object->SetActive(false);
}

Routine LinkMerge1042::OnMoveCoinText(int64_t coinValue, Vec3 start, Vec3 end, float fontSize,
                                      int visualIndex, bool reverse) {
  if (!reverse) start.y += coinTextPosY;
  // Only a flight from a symbol with a super look uses the 5x text; the returning total uses the
  // ordinary one.
  GameObjectPool<TextMesh>& pool = !reverse && visualIndex != 0 ? coinText5xOP_ : coinTextOP_;
  Ref<TextMesh> text = pool.Get();
  text->characterSize = fontSize;
  text->text = StringUtils::ToGeneralKMB(coinValue);
  text->object->SetPosition(start);
  // A text from the pool may still have the scale at which its last flight ended.
  text->object->SetLocalScale({1, 1, 1});
  if (reverse) {
    Play(reverseMoveSound);
    Tween::Move(text->object, end, coinMoveDuration);
  } else {
    Tween::Path(text->object, GetCoinMoveWayPoints(start, end), coinMoveDuration)
        .SetEase(coinMoveEase);
    Tween::Scale(text->object, coinScaleValue, coinMoveDuration).SetEase(coinScaleEase);
  }
  // The wait follows the clock and not the tween, so both need the same duration, or the text
  // would go back to the pool in mid-flight.
  co_await Seconds(coinMoveDuration);
  pool.Return(text);
}

std::vector<Vec3> LinkMerge1042::GetCoinMoveWayPoints(Vec3 symbolPos, Vec3 targetPos) const {
  // The bend lies at half the start's x, whatever the target. From (4, 2) with an intervalY of 3
  // the path passes through (2, 5).
  return {symbolPos, {symbolPos.x / 2, symbolPos.y + intervalY, symbolPos.z}, targetPos};
}

}  // namespace slots::s1042
