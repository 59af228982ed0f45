/*
 * Settles the link board after a spin: symbols fall, full lines are paid, and what is left falls
 * again. OnDropLink loads the jackpot wins of the answer, then repeats HitLines and OnMoveSymbol
 * while GetMatchesSymbol finds a line. HitLines depends on its order: jackpot wins are reserved,
 * looks change, the multiplier is shown, and OnDispatchCoin then pays and frees the cells one by
 * one. The steps share the sticky symbols, which keep their ids until they are paid, and
 * jackpots_, which hands out each win once.
 */
#include "slots/machines/1048/link_feature_1048.h"

#include "slots/framework/framework.h"
#include "slots/machines/1048/displays_1048.h"
#include "slots/machines/1048/link_random_reel_1048.h"
#include "slots/machines/1048/slot_machine_1048.h"
#include "slots/machines/common/amounts.h"

namespace slots::s1048 {

// Symbols fall and full lines are collected, until none is left.
Routine LinkFeature1048::OnDropLink() {
  LogDebug("OnDropLink");
  jackpots_.SetJackpotInfo(slotMachine->Info->SpinResult, slotMachine->Info->IsLinkRespinStart);
  co_await OnMoveSymbol(true);
  for (Lines lines = GetMatchesSymbol(); !lines.empty(); lines = GetMatchesSymbol()) {
    co_await HitLines(lines);
    co_await OnMoveSymbol(false);
  }
  co_await Seconds(spinMoveEndDelayTime);
}

// --- falling

auto LinkFeature1048::GetMoveSymbolList() const -> std::vector<MoveInfo> {
  // Each stack is walked from the bottom up, with lowest as the next landing cell. With link
  // symbols in cells 2 and 7 and none in 12, cell 7 goes to 12 and then cell 2 to 7. A symbol that
  // already lies at lowest adds no move but still takes the cell.
  std::vector<MoveInfo> moves;
  for (int row = 0; row < ROW_COUNT; ++row) {
    int lowest = LAST_COLUMN_INDEX * ROW_COUNT + row;  // that no link symbol has taken
    for (int cell = lowest; cell >= 0; cell -= ROW_COUNT) {
      const std::string& id = SymbolAt(cell)->id;
      if (!IsLinkSymbol(id)) continue;
      Vec3 origin = ReelAt(cell)->GetMainSymbol(MAIN_SYMBOL_INDEX)->object->Position();
      if (cell != lowest) moves.push_back({cell, lowest, id, origin});
      lowest -= ROW_COUNT;
    }
  }
  return moves;
}

Routine LinkFeature1048::OnMoveSymbol(bool firstDrop) {
  LogDebug("OnMoveSymbol");
  std::vector<MoveInfo> moves = GetMoveSymbolList();
  if (moves.empty()) co_return;
  co_await Seconds(dropStartDelayTime);
  Play(firstDrop ? dropSound : afterDropSound);
  for (const MoveInfo& move : moves)
    Tween::MoveY(SymbolAt(move.targetIndex)->object, ReelAt(move.destIndex)->object->Position().y,
                 dropTime)
        .SetEase(dropEase);
  co_await Seconds(dropTime);

  Play(dropEndSound);
  // The moves of a stack must be applied lowest first, as they are listed. For 7 to 12 and 2 to 7,
  // cell 7 is emptied before it receives the symbol of cell 2; in the other order that symbol
  // would be wiped out again.
  for (const MoveInfo& move : moves) {
    Tween::KillOf(SymbolAt(move.targetIndex)->object);  // it goes back to its pool
    Release(move.targetIndex);
    ReelAt(move.targetIndex)
        ->ChangeMainSymbol(MAIN_SYMBOL_INDEX, EMPTY_SYMBOL_ID)
        ->object->SetPosition(move.originPos);
    ReelAt(move.destIndex)->ChangeMainSymbol(MAIN_SYMBOL_INDEX, move.symbolID);
    SetStickySymbol(move.destIndex);
  }
  co_await EndOfFrame();
}

// --- full lines

std::vector<int> LinkFeature1048::CellsOf(const Lines& lines) {
  std::vector<int> cells;
  for (int line : lines)
    for (int row = 0; row < ROW_COUNT; ++row) cells.push_back(line * ROW_COUNT + row);
  return cells;
}

auto LinkFeature1048::GetMatchesSymbol() const -> Lines {
  LogDebug("GetMatchesSymbol");
  auto isTaken = [this](int cell) { return IsLinkSymbol(SymbolAt(cell)->id); };
  Lines lines;
  for (int line = 0; line < COLUMN_COUNT; ++line)
    if (std::ranges::all_of(CellsOf({line}), isTaken)) lines.push_back(line);
  return lines;
}

Routine LinkFeature1048::HitLines(Lines lines) {
  int count = static_cast<int>(lines.size());
  // The list must not be empty, since its size less one is the index: two lines take frame 1.
  // After a fall the full lines are the lowest ones, so their number is enough to choose the
  // frame.
  Ref<Animator> frame = dropHitAnims.at(lines.size() - 1);
  frame->SetBool(DROPHIT_TRIGGER_ONOFF, true);
  Play(frameOpenSound);
  co_await Seconds(dropHitOnTime);

  // All jackpot symbols reserve their wins before any cell is paid. A random jackpot in an earlier
  // cell could otherwise take the win of a jackpot symbol in a later one.
  SetFixJackpotInfo(lines);
  frame->SetTrigger(TRIGGER_HIT);
  Play(frameHitSound);
  co_await Seconds(dropHitIdleLoopDelayTime);

  OnGetterSymbol(lines);
  if (count > 1) {
    co_await Seconds(multiplyBeforeDelayTime);
    Play(multiPopupSound);
    multiplierPopup->object->SetActive(true);
    multiplierPopup->Open(count);
    co_await Seconds(multiplyAfterDelayTime);
  }
  co_await Seconds(dropHitTime);
  if (count > 1) {
    Play(multiApplySound);
    co_await SetMultiPly(lines);
  }

  co_await OnDispatchCoin(lines);
  frame->SetBool(DROPHIT_TRIGGER_ONOFF, false);
  co_await Seconds(dropHitAfterDelayTime);
}

void LinkFeature1048::SetFixJackpotInfo(const Lines& lines) {
  LogDebug("SetFixJackpotInfo");
  for (int cell : CellsOf(lines))
    if (int grade = IsJackpotSymbol(SymbolAt(cell)->id); grade >= 0) jackpots_.Fix(grade);
}

void LinkFeature1048::OnGetterSymbol(const Lines& lines) {
  for (int cell : CellsOf(lines)) {
    Ref<Symbol> symbol = SymbolAt(cell);
    symbol->SetVisual(getVisual);
    if (symbol->id != BLANK_SYMBOL_ID) symbol->SetVisual(getIdleLoopVisual);
    // This empties the reel under the sticky symbol, whose id is still read for the multiplier and
    // the payment. Once the sticky symbol is released the cell reads as empty, so the same line is
    // not found again.
    ReelAt(cell)->ChangeMainSymbol(MAIN_SYMBOL_INDEX, EMPTY_SYMBOL_ID);
  }
}

Routine LinkFeature1048::SetMultiPly(Lines lines) {
  for (int cell : CellsOf(lines))
    if (IsLinkSymbol(SymbolAt(cell)->id, true))
      SetMultiplierSymbol(*SymbolAt(cell), static_cast<int>(lines.size()));
  co_await Seconds(coinMultiplyTime);
}

void LinkFeature1048::SetMultiplierSymbol(Symbol& symbol, int multiplier) {
  int grade = IsJackpotSymbol(symbol.id);
  if (grade >= 0 || IsRandomJackpot(symbol.id)) {
    // The visual index counts from 0, so two lines show index 1. A random jackpot has no grade yet
    // and passes -1 to the HUD; OnRandomReel passes the real grade later.
    symbol.SetVisual(hitVisual, multiplier - 1);
    linkHUD->OnMultiplier(grade, multiplier);
  } else if (int64_t value = coinManager_->GetLongCoinValue(symbol.id); value >= 1) {
    symbol.SetVisual(multiVisual);
    // Only the text changes, for example from 500 to 1000 on two lines. Collect starts again from
    // the value of the id, so the multiplier is not applied twice.
    symbol.SetValue(std::to_string(SafeProduct(value, multiplier)));
  }
}

void LinkFeature1048::DeleteBlankSymbol(const std::vector<int>& matchIndexes) {
  for (int cell : CellsOf(matchIndexes))
    if (IsLinkSymbol(SymbolAt(cell)->id, true)) SymbolAt(cell)->SetVisual(getVisual);
}

Routine LinkFeature1048::DeleteBlankSymbolAction(Ref<Symbol> symbol) {
  symbol->SetVisual(getVisual);
  co_await Seconds(blankHitTime);
  symbol->SetVisual(emptyVisual);
}

// --- paying

Routine LinkFeature1048::OnDispatchCoin(Lines lines) {
  LogDebug("OnDispatchCoin");
  for (int cell : CellsOf(lines)) {
    bool isBlank = SymbolAt(cell)->id == BLANK_SYMBOL_ID;
    if (!isBlank) co_await Collect(cell, static_cast<int>(lines.size()));
    Release(cell);
    if (!isBlank) co_await EndOfFrame();
  }
}

Routine LinkFeature1048::Collect(int cell, int multiplier) {
  Ref<Symbol> symbol = SymbolAt(cell);
  int grade = IsJackpotSymbol(symbol->id);
  int64_t coins = 0;
  if (grade >= 0) {
    // Jackpot amounts stay as the answer gives them, whereas a coin symbol is multiplied here: 500
    // on three lines pays 1500.
    coins = jackpots_.GetJackpotInfo(grade);
  } else if (!IsRandomJackpot(symbol->id)) {
    coins = SafeProduct(coinManager_->GetLongCoinValue(symbol->id), multiplier);
  } else if (auto won = jackpots_.GetRandomJackpotInfo()) {  // without one it pays nothing
    grade = won->jp;
    coins = won->coins;
    std::string id = jackpotSymbolIDs.at(grade);
    co_await OnRandomReel(symbol, grade, id, multiplier);
    ReelAt(cell)->RemoveStickyMainSymbol(MAIN_SYMBOL_INDEX);
    // The won jackpot's symbol replaces the random one in the cell, and the variable must follow
    // it, because the steps below hide it and start the trail from its position.
    symbol = Stick(cell, id);
    symbol->SetVisual(getHitVisual);
  }
  if (grade >= 0) {
    linkHUD->OnJackpot(grade);
    co_await slotMachine->QuickHitLinkJackpotPopup(grade, multiplier, coins);
  }

  symbol->SetVisual(emptyVisual);
  symbol->SetValue("");
  Ref<Animator> effect = moveEffectOP_.Get();
  LudraExtensions::ResetAllTriggers(*effect);
  effect->object->SetPosition(symbol->object->Position());
  effect->object->SetLocalScale({1, 1, 1});
  Play(winCoinTrailSound);
  co_await Tween::Move(effect->object, moveTarget->Position(), moveTime).SetEase(moveEffectEase);
  effect->SetTrigger(TRIGGER_HIT);

  // A random jackpot without a win arrives with grade -1 and 0 coins: its trail still flies, but
  // no win is added.
  if (grade >= 0 || coins >= 1) co_await slotMachine->SetLinkWinCoin(coins);
  if (grade >= 0) {
    linkHUD->OffJackpot(grade);
    linkHUD->OffMultiplier(grade);
    linkHUD->ResetJackpot(grade);
  }
  co_await Seconds(moveHitDelayTime);
  moveEffectOP_.Return(effect);
}

Routine LinkFeature1048::OnRandomReel(Ref<Symbol> symbol, int grade, std::string stopSymbolID,
                                      int multiplier) {
  co_await Seconds(randomReelStartDelayTime);
  symbol->SetVisual(emptyVisual);
  Ref<LinkRandomReel1048> reel = Instantiate(linkRandomReel, linkRandomReelRoot);
  reel->object->SetActive(true);
  co_await reel->OnStart(symbol->object->Position(), stopSymbolID);
  // The reel has removed every global substitute look when it ended, not just its own, so the
  // board has to add its substitutes after that.
  AddSubstitute();
  if (multiplier > 1) linkHUD->OnMultiplier(grade, multiplier);
  LogDebug("LinkFeatuer ::OnRandomReel End, stopSymbolID = " + stopSymbolID);
  co_await Seconds(randomReelEndDelayTime);
  reel->object->Destroy();
}

}  // namespace slots::s1048
