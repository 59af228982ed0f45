/*
 * Replays dealt respins on a board with one reel for each cell. A RespinPlan first picks a
 * harmless stop for each open cell, Land then swaps in the stops of the coins, and Spin hands the
 * whole list to the reel group. GroupCellsByColumn sets how the open cells spin and stop together,
 * so it has to be called again when they change.
 */
#include "slots/machines/common/coin_link/board.h"

#include "slots/framework/foundation/sound/sound_player.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/framework/reels/strips/reel_strip_helper.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

void FeedBoard(ReelGroup& board, ReelMode mode) {
  // The strips have to be loaded first, since the symbols are made from them.
  board.GetComponent<ReelStripFeed>()->Feed(mode);
  InitializeEachReel(board);
}

void ShowOnBoard(ReelGroup& board, const std::vector<std::string>& ids,
                 const std::vector<std::string>& avoided) {
  // Stops at the shorter of the two, so cells without an id keep what they show.
  for (int cell = 0; cell < board.Column() && cell < std::ssize(ids); ++cell) {
    Ref<BaseReel> reel = board.GetReel(cell);
    if (!avoided.empty()) JumpToPositionWithout(reel->reelStrip, avoided);
    reel->ChangeMainSymbol(0, ids[cell])->SetValue("");
  }
}

Ref<Symbol> BoardSymbol(const ReelGroup& board, int cell) {
  Ref<BaseReel> reel = board.GetReel(cell);
  return reel ? reel->GetMainSymbol(0, true) : Ref<Symbol>();
}

void RemoveBoardStickies(ReelGroup& board) {
  for (BaseReel& reel : board.Reels()) reel.RemoveAllStickySymbols();
}

Routine FollowBounce(Ref<Symbol> sticky, Ref<Symbol> landed) {
  // An empty lastY equals no position, so at least two frames are compared. Heights of 0, -8, 0
  // and 0 end the loop at the fourth. It also ends if either symbol is gone.
  for (std::optional<float> lastY; sticky && landed; co_await NextFrame()) {
    // Waits until the frame's movement is done; otherwise the sticky symbol would trail behind the
    // landed one.
    co_await EndOfFrame();
    Vec3 place = landed->object->Position();
    sticky->object->SetPosition(place);
    if (std::exchange(lastY, place.y) == place.y) break;
  }
}

void GroupCellsByColumn(ReelGroup& board, int columns, const std::vector<int>& openCells,
                        float firstInterval, float interval) {
  board.RemoveReelSetAll();
  float sum = 0;
  for (int column = 0; column < columns; ++column) {
    // With a first interval of 0, an interval of 0.3 and column 1 full, column 0 gets 0 and column
    // 2 gets 0.3 + 0.3 = 0.6.
    sum += column == 0 ? firstInterval : interval;
    std::vector<int> cells = openCells;
    // Cells are numbered row by row, so the remainder is the column: with 5 columns, cells 2, 7
    // and 12 share column 2.
    std::erase_if(cells, [=](int cell) { return cell % columns != column; });
    if (cells.empty()) continue;
    board.AddReelSet(cells);
    for (int cell : cells) board.GetReelInfo(cell).stopIntervalDefault = sum;
    sum = 0;
  }
}

// --- a respin

RespinPlan::RespinPlan(Ref<ReelGroup> board, const std::vector<int>& openCells,
                       const std::vector<std::string>& avoided, int margin)
    : board_(board) {
  for (int cell : openCells) {
    ReelStrip& strip = board->GetReel(cell)->reelStrip;
    // Reads CurrentIndex anew at each call, so it follows the strip as Next moves it. A margin of
    // 1 checks the stop and one place on either side.
    auto isNearAvoided = [&] {
      for (int offset = -margin; offset <= margin; ++offset)
        if (std::ranges::count(avoided, strip.GetID(strip.CurrentIndex + offset)) > 0) return true;
      return false;
    };
    // A strip without room for the margin is back at a stop without one after a full turn.
    JumpToPositionWithout(strip, avoided);
    for (int i = 0; i < strip.Length() && isNearAvoided(); ++i) strip.Next();
    stops_.push_back({.reelIndex = cell, .stopIndexOnReelStrip = strip.CurrentIndex});
  }
}

bool RespinPlan::Land(int cell, const std::string& id, std::string_view value) {
  auto stop = std::ranges::find(stops_, cell, &ReelStopInfo::reelIndex);
  if (stop == stops_.end()) return false;
  ReelStrip& strip = board_->GetReel(cell)->reelStrip;
  // Replaces the stop that the constructor chose, which avoided such ids. The value is then
  // written at this new index, so the two lines can't change places.
  stop->stopIndexOnReelStrip = ReelStripHelper().FindStopIndexOnReelStrip(strip, {id});
  strip.SetValue(stop->stopIndexOnReelStrip, value);
  return true;
}

// Takes the plan by value, so the coroutine owns it across the wait and the caller's may go. This
// also makes it fine to move the stops out at the end.
Routine RespinPlan::Spin(RespinPlan plan) {
  if (plan.stops_.empty()) co_return;  // to the reel group, no cells would mean all
  std::vector<int> cells;
  for (const ReelStopInfo& stop : plan.stops_) cells.push_back(stop.reelIndex);
  plan.board_->StartSpin(std::move(cells));
  // Lets the spin get under way for a frame before the stops are given.
  co_await NextFrame();
  plan.board_->StopSpin(std::move(plan.stops_));
}

// --- the main reels

std::vector<ShownSymbol> ShownSymbols(const ReelGroup& reels, std::string_view id) {
  std::vector<ShownSymbol> shown;
  // An empty id matches every symbol.
  for (auto [column, row] : CellsFromBottom(reels))
    if (Ref<Symbol> symbol = SymbolIn(reels, {column, row}); id.empty() || symbol->id == id)
      shown.push_back({symbol, column, row});
  return shown;
}

std::vector<std::string> SymbolIdsUpTo(int last, std::string_view coinID) {
  std::vector<std::string> ids;
  for (int id = 1; id <= last; ++id) ids.push_back(std::to_string(id));
  // SymbolIdsUpTo(5, "3") gives "1", "2", "4", "5"; a coin id beyond the range removes nothing.
  std::erase(ids, coinID);
  return ids;
}

}  // namespace slots
