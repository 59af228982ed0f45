#pragma once

#include "engine/content/content_file.h"
#include "slots/framework/machine/slot_records.h"

namespace client::practice {

// The size of a grid and its lines. Cells count row by row from the top left.
class ReelLayout {
 public:
  using Line = std::vector<int>;  // its cells, from the left

  // Sets what is stated. A new grid without lines gets as many as there were, if it has room.
  void Read(const ContentNode& stated, bool isBase);

  int columns = 5, rows = 3;
  std::vector<Line> lines;  // none: all ways pay

  int Cells() const { return columns * rows; }
  std::vector<Line> ReadLines(const ContentNode& stated) const;

 private:
  std::vector<Line> MakeLines(int count) const;
};

// A layout with its strips, which run from the top down: draws plain spins and works out their
// wins.
class ReelSet : public ReelLayout {
 public:
  using Grid = std::vector<int>;

  // What the statement leaves out is as in the base set, where there is one.
  ReelSet(const ContentNode& stated, const ReelSet* base);

  int grids = 1;                                        // more than one are dealt as multi_result
  bool sendsStrips = true;                              // false: the machine has strips of its own
  std::vector<int> symbols = {1, 2, 3, 4, 5, 6, 7, 8};  // those that pay, the best first
  std::vector<int> wilds;

  int64_t LineBet(int64_t bet) const;
  static int64_t Mask(const Line& cells);

  Grid Draw(std::mt19937& random) const;
  std::vector<slots::Pay> Wins(const Grid& grid, int64_t bet) const;
  void FillIn(Grid& grid) const;  // the cells that hold kAnySymbol, from a grid that wins nothing

  // The client gets longer strips than plain spins are drawn from: they also show every grid of a
  // named round. So a plain spin never shows a trigger by chance.
  void Include(const Grid& grid);
  std::vector<std::string> StripsForClient() const;

 private:
  void ReadStrips(const ContentNode& stated);
  void MakeStrips();
  void FindLosingGrid();
  bool IsWild(int symbol) const { return std::ranges::count(wilds, symbol) > 0; }
  int64_t PayFor(int symbol, int length, int64_t bet) const;
  std::vector<slots::Pay> LineWins(const Grid& grid, int64_t bet) const;
  std::vector<slots::Pay> WayWins(const Grid& grid, int64_t bet) const;

  std::vector<std::vector<int>> strips_, clientStrips_;
  Grid losingGrid_;
};

}  // namespace client::practice
