#pragma once
// Link boards that replay respins which the server has dealt already. Reel i is cell i.
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/machines/common/common.h"

namespace slots {

inline constexpr int kLinkRespins = 3;  // at the start, and again after each new coin

// Loads the strips of a reel mode and makes the reels' symbols.
void FeedBoard(ReelGroup& board, ReelMode mode = ReelMode::Regular);
// Shows the ids cell by cell, without values. The strips go to a place without the avoided ids.
void ShowOnBoard(ReelGroup& board, const std::vector<std::string>& ids,
                 const std::vector<std::string>& avoided = {});
// The sticky symbol of a cell, or else its reel's; none for a cell that the board lacks.
Ref<Symbol> BoardSymbol(const ReelGroup& board, int cell);
void RemoveBoardStickies(ReelGroup& board);
// Keeps a sticky symbol over the one that has landed, until that has bounced back.
Routine FollowBounce(Ref<Symbol> sticky, Ref<Symbol> landed);
// Lets the open cells of each column spin as one. A full column adds its interval to the next.
void GroupCellsByColumn(ReelGroup& board, int columns, const std::vector<int>& openCells,
                        float firstInterval, float interval);

// Where the open cells stop in one respin: anywhere but on the avoided ids, unless a coin lands.
//
//   RespinPlan plan(board, openCells, {"10"});
//   if (plan.Land(cell, "10", "1.5K")) std::erase(openCells, cell);
//   StartRoutine(RespinPlan::Spin(std::move(plan)));
class RespinPlan {
 public:
  // `margin` places on either side of a stop are free of those ids as well.
  RespinPlan(Ref<ReelGroup> board, const std::vector<int>& openCells,
             const std::vector<std::string>& avoided, int margin = 0);

  bool Land(int cell, const std::string& id, std::string_view value);  // false: not an open cell
  static Routine Spin(RespinPlan plan);  // the board is busy until the cells have stopped

 private:
  Ref<ReelGroup> board_;
  std::vector<ReelStopInfo> stops_;
};

// A symbol that ordinary reels show, and its place. MainSymbols gives the symbols alone.
struct ShownSymbol {
  Ref<Symbol> symbol;
  int reelIndex = 0, row = 0;
};
// Reel by reel, each from the bottom; with an id, only those that have it.
std::vector<ShownSymbol> ShownSymbols(const ReelGroup& reels, std::string_view id = {});

// The ids "1" to `last` but for the coin's, which a link board shows dimmed.
std::vector<std::string> SymbolIdsUpTo(int last, std::string_view coinID);

}  // namespace slots
