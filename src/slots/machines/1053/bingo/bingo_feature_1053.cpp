/*
 * Ids and multiples from the current Extra become marks on the cells of board_, which is filled
 * once from cellGroup. Inspect passes these cells to the checker, and its result drives either the
 * glows over lines that lack a mark or the lit lines and the reward of a bingo. The ways in which
 * symbols fall share DropSymbols and differ in the method that places the mark. BingoEnd closes a
 * bingo: it empties the board, clears reward and checker, and lets the next symbols fall.
 */
#include "slots/machines/1053/bingo/bingo_feature_1053.h"

#include "slots/machines/1053/bingo/bingo_effects_1053.h"
#include "slots/machines/1053/bingo/bingo_reward_1053.h"
#include "slots/machines/1053/info_1053.h"
#include "slots/machines/1053/util_1053.h"
#include "slots/machines/1053/views/direct_pay_1053.h"
#include "slots/machines/1053/views/popup_manager_1053.h"
#include "slots/machines/1053/views/trail_manager_1053.h"
#include "slots/machines/common/amounts.h"

namespace slots::s1053 {

FIELDS(BingoFeature1053, cellGroup, bingoChecker, bingoReward, effectManager, popupManager,
       trailManager, directPayManager, extraManager, bingoBoardClearEffect, bingoBoardRandomEffect,
       bingoBoardDimmedPanel, bingoLineIndexPositions, sfxBingoBoardHit, sfxBingoBoardClear,
       sfxLineExpect, sfxRandomBingoSymbolNormal, sfxRandomBingoSymbolJackpot,
       openBingoPopupDelayTime, bingoBoardClearTime, randomBingoSymbolTrailDelayTime,
       refreshBingoSymbolTrailDelayTime)

void BingoFeature1053::OnCreated() {
  // The position in board_ is the cell index by which the lists of Extra and the masks are read,
  // so board_[i] and ids[i] mean the same cell.
  for (int index = 0; Ref<Cell1053> & cell : board_) cell = cellGroup->GetCell(index++);
}

const Extra& BingoFeature1053::CurrentExtra() const { return extraManager->extra; }

// A badge, or the coins of a direct-pay id; nothing for any other id.
Cell1053::UpdateInfo BingoFeature1053::MarkOf(int64_t id) const {
  // For these ids the id itself is the value of the badge, hence the cast.
  if (IsJackpotSymbol(id) || IsMiniGameSymbol(id) || IsWheelSymbol(id))
    return {.type = static_cast<BingoSymbolType>(id)};
  if (!IsDirectPaySymbol(id)) return {};
  // A negative direct pay becomes 0, which IsMark then takes for no mark.
  return {.addCoins = std::max<int64_t>(directPayManager->GetDirectPay(std::to_string(id)), 0)};
}

// A badge is a mark even without coins, while coins alone have to be at least 1.
static bool IsMark(const Cell1053::UpdateInfo& mark) {
  return mark.type != BingoSymbolType::None || mark.addCoins >= 1;
}

// --- the whole board

void BingoFeature1053::InitializeBingoBoard(InitializeBingoSymbolType type, int64_t baseLineBet) {
  // This only adds marks and leaves the other cells as they are, so old marks have to be cleared
  // before the call, as RestoreBingoBoard does.
  const Extra& extra = CurrentExtra();
  bool isNormal = type == InitializeBingoSymbolType::Normal;
  const Extra::Board& ids = isNormal ? extra.randomBingoSymbolID : extra.freeEndRestoreBingoBoard1;
  const Extra::Board& multiples =
      isNormal ? extra.directPayMultiple : extra.freeEndRestoreBingoBoard2;
  int64_t lineBet = baseLineBet < 0 ? directPayManager->LineBet : baseLineBet;
  for (size_t i = 0; i < board_.size(); ++i) {
    // A multiple of 3 at a line bet of 200 gives 600 coins. They replace the direct pay of the id
    // but keep its badge, so a jackpot id here becomes a jackpot with 600 coins on it. For a
    // played mini game with 5000 in place of its id, the badge carries 5600.
    int64_t coins = SafeProduct(multiples[i], lineBet),
            standing = extra.standardRewardBingoBoard[i];
    Cell1053::UpdateInfo mark = MarkOf(ids[i]);
    // A mini game that has been played has its win in the place of its id. At the end of free spins
    // `standing` is of their board, not of the one that comes back.
    if (isNormal && IsMiniGameSymbol(standing) && !IsMiniGameSymbol(ids[i]))
      mark = {.type = static_cast<BingoSymbolType>(standing), .addCoins = coins + ids[i]};
    else if (coins >= 1)
      mark.addCoins = coins;
    if (IsMark(mark)) board_[i]->InitializeBingoSymbol(mark);
  }
}

BingoResult BingoFeature1053::Inspect(int64_t lineBet) {
  using Util = SlotMachineUtil1053;
  const Extra& extra = CurrentExtra();
  Util::ClientBingoBoardLog(board_);
  Util::ServerBingoLog(Util::ServerBoard::Standard, extra.standardRewardBingoBoard2D, lineBet);
  Util::ServerBingoLog(Util::ServerBoard::Random, extra.randomBingoSymbolID2D, lineBet);
  Util::ServerBingoLog(Util::ServerBoard::DirectPay, extra.directPayMultiple2D, lineBet);
  // The checker sees only the board. The line bet is put on the result afterwards, because the
  // reward later passes it on to the wheel.
  BingoResult result = bingoChecker->Check(board_);
  result.lineBet = lineBet;
  LogDebug("[Bingo Inspect] Result : " + EnumName(result.resultType));
  return result;
}

void BingoFeature1053::ClearBingoBoard() {
  // The glows go first: a routine that still waits could otherwise light cells that have just been
  // emptied.
  ClearCellExpect();
  SetShown(bingoBoardDimmedPanel, false);
  for (const Ref<Cell1053>& cell : board_)
    if (cell->IsMarked()) cell->RemoveSymbol();
}

// The marks are gone before the effect starts, so the wait covers only the effect, or a single
// frame without one.
Routine BingoFeature1053::ClearBingoBoard(bool isEffect) {
  ClearBingoBoard();
  if (!isEffect) {
    co_await NextFrame();
    co_return;
  }
  Play(sfxBingoBoardClear);
  SetShown(bingoBoardClearEffect, true);
  co_await Seconds(bingoBoardClearTime);
  SetShown(bingoBoardClearEffect, false);
}

// The old marks must be gone before the stored board is laid down. The -1 selects the line bet of
// the direct pays.
Routine BingoFeature1053::RestoreBingoBoard() {
  co_await ClearBingoBoard(false);
  InitializeBingoBoard(InitializeBingoSymbolType::FreespinEnd, -1);
}

void BingoFeature1053::ActiveBingoBoard(const BingoResult& result) {
  object->SetActive(true);
  LightLines(result);
}

// --- symbols that fall on it

// `place` says whether the symbol has made a mark.
Routine BingoFeature1053::DropSymbols(float delay, std::vector<Drop> drops,
                                      bool (BingoFeature1053::*place)(Cell1053&, int64_t id)) {
  // Drops without a cell are removed before the trails start, since the loop below dereferences
  // the cell of each drop that is left.
  if (std::erase_if(drops, [this](const Drop& drop) { return !GetCell(drop.cellIndex); }) > 0)
    LogWarning("[Bingo] A symbol falls outside of the board");
  co_await Seconds(delay);
  SetShown(bingoBoardRandomEffect, true);
  std::vector<int> targets;
  for (const Drop& drop : drops) targets.push_back(drop.cellIndex);
  // Only the number given to the trails is capped. The loop that follows still places every drop.
  co_await trailManager->RandomBingoSymbolTrail(
      targets, std::min(targets.size(), Extra::RANDOM_BINGO_SYMBOL_MAX_COUNT));
  for (const Drop& drop : drops) {
    Cell1053& cell = *GetCell(drop.cellIndex);
    // A drop that is refused makes no sound. For the others the sound follows the type that the
    // cell has now, after the placing, and not the id that fell.
    if (!(this->*place)(cell, drop.id)) continue;
    bool isJackpot = Has(cell.CurrentType(), CellType::Jackpot);
    Play(isJackpot ? sfxRandomBingoSymbolJackpot : sfxRandomBingoSymbolNormal);
  }
  SetShown(bingoBoardRandomEffect, false);
}

// Counts from 1 to 9 say yes; 0 and anything from 10 up say no.
bool BingoFeature1053::AppearedRandomBingoSymbol() const {
  constexpr int kMostCounted = 9;
  int count = CurrentExtra().randomBingoSymbolCount;
  return count >= 1 && count <= kMostCounted;
}

Routine BingoFeature1053::RandomBingoBoard() {
  const Extra& extra = CurrentExtra();
  std::vector<Drop> drops;
  // The list gives the cells, and each id is looked up by cell and not by its place in the list.
  // With a count of 2 and the cells 7, 12, 3, the drops are cell 7 with ids[7] and cell 12 with
  // ids[12].
  for (int cell : extra.randomBingoSymbolReelIndexes)
    if (std::ssize(drops) < extra.randomBingoSymbolCount)
      drops.push_back({cell, ItemAt(extra.randomBingoSymbolID, cell)});
  // The list is built during the call and moves into the routine by value, so a later change of
  // Extra does not alter drops that are already on their way.
  return DropSymbols(randomBingoSymbolTrailDelayTime, drops, &BingoFeature1053::RandomBingoSymbol);
}

// A wheel id brings an empty mark. The drop still counts as placed, so its sound plays in any
// case.
bool BingoFeature1053::RandomBingoSymbol(Cell1053& cell, int64_t id) {
  Cell1053::UpdateInfo mark = IsWheelSymbol(id) ? Cell1053::UpdateInfo() : MarkOf(id);
  if (cell.IsMarked())
    cell.UpdateBingoSymbol(CreateType::Strong, mark, true);
  else
    cell.InitializeBingoSymbol(mark, true);
  return true;
}

Routine BingoFeature1053::SuperFreeInitBoard() {
  std::vector<Drop> drops;
  // Here the whole board is searched for ids, without the list of cells and the count that
  // RandomBingoBoard uses.
  for (int cell = 0; cell < BOARD_SIZE; ++cell) {
    int64_t id = ItemAt(CurrentExtra().randomBingoSymbolID, cell);
    if (id > 0 && !IsWheelSymbol(id)) drops.push_back({cell, id});
  }
  return DropSymbols(randomBingoSymbolTrailDelayTime, drops,
                     &BingoFeature1053::SuperFreeInitSymbol);
}

bool BingoFeature1053::SuperFreeInitSymbol(Cell1053& cell, int64_t id) {
  // The wheel cell keeps its place, and an id that gives no mark changes nothing.
  if (cell.IsWheel() || !IsMark(MarkOf(id))) return false;
  cell.InitializeBingoSymbol(MarkOf(id));
  return true;
}

// Only the first symbol can fall on cell 0: after it, 0 is an empty place in the list.
Routine BingoFeature1053::RefreshBingoBoard() {
  const Extra& extra = CurrentExtra();
  const Extra::PerDrop& cells = extra.afterRandomBingoReelIndex;
  // The cells 0, 4, 9, 0, 0 give 1 + 2 = 3 drops, on 0, 4 and 9. The loop takes the first `count`
  // entries, so the filled places have to stand together at the front.
  auto count = 1 + std::count_if(cells.begin() + 1, cells.end(), [](int cell) { return cell > 0; });
  std::vector<Drop> drops;
  for (int i = 0; i < count; ++i)
    drops.push_back({ItemAt(cells, i), ItemAt(extra.afterRandomBingoSymbolID, i)});
  return DropSymbols(refreshBingoSymbolTrailDelayTime, drops,
                     &BingoFeature1053::RefreshBingoSymbol);
}

bool BingoFeature1053::RefreshBingoSymbol(Cell1053& cell, int64_t id) {
  // RefreshBingoBoard hands over at least one drop, even when nothing has fallen. An id that gives
  // no mark is turned away here.
  if (!IsMark(MarkOf(id))) return false;
  cell.UpdateBingoSymbol(CreateType::Strong, MarkOf(id));
  return true;
}

// A cell that several bombs reach gains once.
Routine BingoFeature1053::ExtraTrail(FeatureType type, std::vector<int> targetCellIndex) {
  // Other features end here at once, without trails, sounds or waits.
  if (type != FeatureType::FreeMega && type != FeatureType::FreeSuper) co_return;
  std::span<const Coordinate> directions = SUPER_CHECK_DIRECTION;
  if (type == FeatureType::FreeMega) directions = MEGA_CHECK_DIRECTION;
  std::vector<Ref<CurveMovement>> trails;
  BoardMask reached;
  for (int index : targetCellIndex) {
    // Each target has to be an index on the board, because the bomb is dereferenced right away.
    Ref<Cell1053> bomb = GetCell(index);
    for (auto [down, right] : directions) {
      // A bomb in the corner at row 0, column 0 sends trails down and to the right in mega free
      // spins, and also to row 1, column 1 in super ones. The wheel cell is never a target.
      Coordinate next{bomb->coordinate().row + down, bomb->coordinate().column + right};
      if (!next.IsOnBoard() || next == WHEEL_TARGET) continue;
      reached.set(static_cast<size_t>(next.Index()));
      trails.push_back(
          trailManager->ExtraBombTrail(bomb->Position(), GetCell(next.Index())->Position()));
    }
  }
  trailManager->PlaySfxExtraTrail();
  co_await Seconds(*trailManager->GetTrailDuration(TrailType::ExtraBomb));
  // Each bomb sends its own trail, but the mask holds a cell once, so the cell is hit and listed
  // once. The hits wait for the full trail duration, and the list grows until
  // ClearFinalExtraTrailCellList.
  for (const Ref<Cell1053>& cell : CellsIn(board_, reached)) {
    finalExtraTrailCellList.push_back(cell);
    cell->HitBomb(true);
  }
  trailManager->PlaySfxExtraArrive();
  co_await Seconds(*trailManager->GetTrailAfterDelay(TrailType::ExtraBomb));
  for (const Ref<CurveMovement>& trail : trails)
    trailManager->ReturnPoolTrail(TrailType::ExtraBomb, trail);
}

// --- lines that lack one mark

Vec3 BingoFeature1053::LinePosition(int lineIndex) const {
  // A line without a marker puts its effect at the default position.
  Ref<SceneObject> marker = ItemAt(bingoLineIndexPositions, lineIndex);
  return marker ? marker->Position() : Vec3();
}

bool BingoFeature1053::ExpectLine(const BingoResult& result,
                                  const std::vector<Ref<Cell1053>>* trailTargetCellList) {
  std::vector<int> lines = result.expectBingoLineIndexList;
  if (trailTargetCellList) {
    std::set<int> touched;
    for (const Ref<Cell1053>& cell : *trailTargetCellList) {
      auto [row, column] = cell->coordinate();
      for (int line : BingoChecker1053::JudgeBingoLineIndexByCell(row, column))
        touched.insert(line);
    }
    std::erase_if(lines, [&](int line) { return !touched.contains(line); });
  }
  if (lines.empty()) return false;
  for (int line : lines) effectManager->ExpectLine(line, LinePosition(line));
  Play(sfxLineExpect);
  return true;
}

void BingoFeature1053::ExpectCell(const BingoResult& result, bool isEnter) {
  effectManager->ExpectCell(result.expectCellList, isEnter);
}
void BingoFeature1053::ClearCellExpect() { effectManager->ClearCellExpect(); }

// --- a bingo

void BingoFeature1053::LightLines(const BingoResult& result) {
  // finalBingoBoard joins all complete lines, so a cell on two of them is lit just once, and each
  // cell outside them gets NotBingo.
  SetShown(bingoBoardDimmedPanel, true);
  for (size_t i = 0; i < board_.size(); ++i)
    result.finalBingoBoard[i] ? board_[i]->Bingo() : board_[i]->NotBingo();
}

Routine BingoFeature1053::HitBingoBoard(BingoResult result) {
  LightLines(result);
  Play(sfxBingoBoardHit);
  for (const auto& [line, mask] : result.matchedBingoBoardInfo)
    effectManager->HitLine(line, LinePosition(line));
  // Columns are the first lines, so a column number is also a line index: the flash appears at the
  // marker of the column that holds the wheel.
  effectManager->HitMachine(LinePosition(WHEEL_TARGET.column));
  co_await Seconds(openBingoPopupDelayTime);
}

Routine BingoFeature1053::BingoRewardStart(const BingoResult& result, bool isEnter) {
  return bingoReward->RewardStart(board_, result, isEnter);
}

Routine BingoFeature1053::BingoReward(const BingoResult& result) {
  // The lines are lit again because this call may also be the one that goes on after a mini game.
  LightLines(result);
  return bingoReward->Reward();
}

Routine BingoFeature1053::CloseRewardPanel() {
  // The flag is lowered before the closing starts, so that an old value cannot end the wait.
  // CloseAsync of the panel raises it, and the exchange lowers it again for the next bingo.
  bingoReward->isRewardPanelClose = false;
  bingoReward->CloseRewardPannel();
  co_await Until([this] { return std::exchange(bingoReward->isRewardPanelClose, false); });
}

Routine BingoFeature1053::BingoEnd() {
  co_await ClearBingoBoard(true);
  bingoReward->Clear();
  bingoChecker->Clear();
  // The new symbols fall while the popup is open. Only the popup is awaited, so this routine can
  // end before the last symbol has landed.
  StartRoutine(RefreshBingoBoard());
  co_await popupManager->OpenBingoBoardSignalPopup(BingoBoardSignalPopup1053::OpenType::Refresh);
}

}  // namespace slots::s1053
