/*
 * Builds a reel set from a description, draws grids from its strips and works out what they win.
 * The constructor settles the layout first, then the symbols, then the strips, since each step
 * needs the ones before. Two sets of strips result: Draw uses the plain ones, while the client's
 * copies can grow through Include. Wins pays by lines where there are any, and by ways otherwise.
 */
#include "practice/slots/reel_set.h"

#include "engine/text/format.h"
#include "practice/slots/stated_values.h"

namespace client::practice {

namespace {

constexpr int kDefaultLines = 20, kShortestWin = 3;

// Three, four and five or more of a symbol, in line bets, from the best symbol down.
constexpr int kLinePays[][3] = {{50, 200, 1000}, {40, 120, 500}, {30, 80, 300}, {20, 50, 200},
                                {15, 40, 150},   {10, 30, 100},  {10, 25, 80},  {5, 15, 50}};

}  // namespace

// --- reading

void ReelLayout::Read(const ContentNode& stated, bool isBase) {
  const ContentNode* grid = stated.Find("grid");
  if (grid) {
    std::vector<int> size = ReadInts(*grid);
    if (size.size() != 2 || size[0] < 0 || size[1] < 0) grid->Fail("must be [columns, rows]");
    columns = size[0];
    rows = size[1];
  }
  // A derived set that states neither lines nor a grid keeps the lines copied from its base. With
  // a new grid the old cell numbers no longer fit, so lines are made afresh, up to the number
  // copied; a base without lines passes on that all ways pay.
  if (auto* node = stated.Find("lines"))
    lines = ReadLines(*node);
  else if (isBase || grid)
    lines = MakeLines(isBase ? kDefaultLines : static_cast<int>(lines.size()));
}

auto ReelLayout::ReadLines(const ContentNode& stated) const -> std::vector<Line> {
  if (!stated.IsList()) {
    // A bare number asks for that many made lines. 0 gives none, so all ways pay; a negative
    // number fails the comparison below.
    std::vector<Line> made = MakeLines(static_cast<int>(stated.Integer()));
    if (std::ssize(made) != stated.Integer()) stated.Fail("the grid has not so many lines");
    return made;
  }
  std::vector<Line> read;
  for (const ContentNode& line : stated) {
    read.push_back(ReadInts(line));
    if (!std::ranges::all_of(read.back(), [this](int cell) { return cell >= 0 && cell < Cells(); }))
      line.Fail("must list cells of the grid");
  }
  return read;
}

// The straight lines from the middle row on, then crooked ones; fewer where the grid has no more.
auto ReelLayout::MakeLines(int count) const -> std::vector<Line> {
  std::vector<Line> made;
  // The default seed is fixed, so a machine gets the same lines at each start.
  std::mt19937 random;
  // Cells() > 0 guards the remainder by rows below, and the limit on attempts ends the search when
  // a small grid has run out of different lines.
  for (int attempt = 0; Cells() > 0 && std::ssize(made) < count && attempt < 20 * count;
       ++attempt) {
    Line line;
    for (int column = 0; column < columns; ++column) {
      // With 3 rows the first attempts give rows 1, 2 and 0: middle, bottom, top. The shift keeps
      // a random number within the positive range of int.
      int row = attempt < rows ? rows / 2 + attempt : static_cast<int>(random() >> 1);
      line.push_back(column + columns * (row % rows));
    }
    if (std::ranges::count(made, line) == 0) made.push_back(std::move(line));
  }
  return made;
}

ReelSet::ReelSet(const ContentNode& stated, const ReelSet* base) {
  // Copies everything, strips included, so what follows only replaces what is stated.
  if (base) *this = *base;
  Read(stated, !base);
  const ContentNode* ownSymbols = stated.Find("symbols");
  if (ownSymbols) symbols = ReadInts(*ownSymbols);
  if (symbols.empty()) stated.Fail("needs symbols");
  if (auto* node = stated.Find("wilds")) wilds = ReadInts(*node);
  if (auto* node = stated.Find("grids")) grids = static_cast<int>(node->Integer());
  if (auto* node = stated.Find("sendsStrips")) sendsStrips = node->Bool();

  // Copied strips stay unless the grid or the symbols changed, because they must match both.
  if (auto* node = stated.Find("strips"))
    ReadStrips(*node);
  else if (!base || stated.Find("grid") || ownSymbols)
    MakeStrips();

  // A draw may reach over a strip's end, which must hold when more is appended.
  clientStrips_ = strips_;
  // With 3 rows the strip 1,2,3,4 becomes 1,2,3,4,1,2, so a draw that starts at the last 4 still
  // reads 4,1,2 in one piece.
  for (std::vector<int>& strip : clientStrips_)
    for (size_t row = 0; row + 1 < static_cast<size_t>(rows); ++row) strip.push_back(strip[row]);
  FindLosingGrid();
}

void ReelSet::ReadStrips(const ContentNode& stated) {
  strips_.clear();
  if (stated.IsText()) strips_.assign(static_cast<size_t>(columns), ReadInts(stated));
  for (const ContentNode& strip : stated) strips_.push_back(ReadInts(strip));
  // Draw takes a remainder by the strip's length, so an empty strip can't be allowed.
  if (std::ssize(strips_) != columns || std::ranges::any_of(strips_, &std::vector<int>::empty))
    stated.Fail("must be one strip for all columns, or a list with one for each");
}

// The better a symbol, the rarer it is.
void ReelSet::MakeStrips() {
  std::vector<int> strip;
  // The eight default symbols appear 2, 2, 3, 3, 4, 4, 5 and 5 times, which makes strips of 28.
  for (size_t rank = 0; rank < symbols.size(); ++rank)
    strip.insert(strip.end(), 2 + rank / 2, symbols[rank]);
  std::mt19937 random;
  strips_.assign(static_cast<size_t>(columns), strip);
  for (std::vector<int>& each : strips_) std::ranges::shuffle(each, random);
}

void ReelSet::FindLosingGrid() {
  std::mt19937 random;
  for (int attempt = 0; attempt < 100; ++attempt) {
    losingGrid_ = Draw(random);
    // The bet is large so that rounding down doesn't hide a small win.
    if (Wins(losingGrid_, 1'000'000).empty()) return;
  }
}

// --- grids

auto ReelSet::Draw(std::mt19937& random) const -> Grid {
  Grid grid(static_cast<size_t>(Cells()));
  for (size_t column = 0; column < strips_.size(); ++column) {
    const std::vector<int>& strip = strips_[column];
    size_t position = random() % strip.size();
    // Goes down one column: with 5 columns, column 1 fills cells 1, 6 and 11. The position wraps
    // at the strip's end.
    for (size_t cell = column; cell < grid.size(); cell += strips_.size())
      grid[cell] = strip[position++ % strip.size()];
  }
  return grid;
}

void ReelSet::FillIn(Grid& grid) const {
  for (size_t cell = 0; cell < grid.size(); ++cell)
    if (grid[cell] == kAnySymbol)
      grid[cell] = cell < losingGrid_.size() ? losingGrid_[cell] : symbols.back();
}

void ReelSet::Include(const Grid& grid) {
  // A grid of another size can't be split into these columns and is ignored.
  if (std::ssize(grid) != Cells()) return;
  for (size_t column = 0; column < clientStrips_.size(); ++column) {
    std::vector<int> shown;
    for (size_t cell = column; cell < grid.size(); cell += clientStrips_.size())
      shown.push_back(grid[cell]);
    std::vector<int>& strip = clientStrips_[column];
    // Appended only if the column doesn't already show these symbols in a row, so including a grid
    // again adds nothing.
    if (std::ranges::search(strip, shown).empty())
      strip.insert(strip.end(), shown.begin(), shown.end());
  }
}

std::vector<std::string> ReelSet::StripsForClient() const {
  std::vector<std::string> texts;
  for (const std::vector<int>& strip : clientStrips_) {
    std::string& text = texts.emplace_back();
    for (int symbol : strip) text += (text.empty() ? "" : ",") + std::to_string(symbol);
  }
  return texts;
}

// --- wins

int64_t ReelSet::LineBet(int64_t bet) const {
  // Without lines the bet is split as if there were 20: 1,000,000 gives 50,000.
  return bet / (lines.empty() ? kDefaultLines : std::ssize(lines));
}

// Bit n stands for cell n, so cells 5 to 9 give 992. Cells from 64 on are left out, as the shift
// would be undefined.
int64_t ReelSet::Mask(const Line& cells) {
  uint64_t mask = 0;
  for (int cell : cells)
    if (cell < 64) mask |= uint64_t{1} << cell;
  return static_cast<int64_t>(mask);
}

int64_t ReelSet::PayFor(int symbol, int length, int64_t bet) const {
  auto rank = static_cast<size_t>(std::ranges::find(symbols, symbol) - symbols.begin());
  if (length < kShortestWin || rank == symbols.size()) return 0;
  // Symbols after the eighth pay like the eighth, and runs longer than five like five. Four of the
  // best symbol at a line bet of 50,000 pay 200 times that, 10,000,000.
  const auto& pays = kLinePays[std::min(rank, std::size(kLinePays) - 1)];
  return LineBet(bet) * pays[std::min(length - kShortestWin, 2)];
}

std::vector<slots::Pay> ReelSet::Wins(const Grid& grid, int64_t bet) const {
  // LineWins and WayWins index the grid without checks and rely on this one.
  if (std::ssize(grid) != Cells()) return {};
  return lines.empty() ? WayWins(grid, bet) : LineWins(grid, bet);
}

std::vector<slots::Pay> ReelSet::LineWins(const Grid& grid, int64_t bet) const {
  std::vector<slots::Pay> wins;
  for (size_t index = 0; index < lines.size(); ++index) {
    std::optional<int> symbol;
    Line run;
    for (int cell : lines[index]) {
      int found = grid[cell];
      // Wilds extend the run without fixing its symbol; the first other symbol fixes it. With 9 as
      // the wild, 9,3,3,5 is a run of three 3s.
      if (!IsWild(found) && symbol.value_or(found) != found) break;
      if (!IsWild(found)) symbol = found;
      run.push_back(cell);
    }
    // A run of nothing but wilds pays as the best symbol.
    int64_t pay = PayFor(symbol.value_or(symbols.front()), static_cast<int>(run.size()), bet);
    if (pay > 0)
      wins.push_back({.line = static_cast<int>(index) + 1,
                      .pos = Mask(run),
                      .ori = pay,
                      .pay = pay,
                      .mul = 1});
  }
  return wins;
}

// A symbol pays once for each way through its cells on neighbouring reels from the left.
std::vector<slots::Pay> ReelSet::WayWins(const Grid& grid, int64_t bet) const {
  constexpr int kWaysPerLineBet = 5;  // there are far more ways than lines
  std::vector<slots::Pay> wins;
  for (int symbol : symbols) {
    if (IsWild(symbol)) continue;
    Line cells;
    int64_t ways = 1;
    int length = 0;
    for (; length < columns; ++length) {
      size_t before = cells.size();
      for (int cell = length; cell < Cells(); cell += columns)
        if (int found = grid[cell]; found == symbol || IsWild(found)) cells.push_back(cell);
      if (cells.size() == before) break;
      // Matches of 2, 1 and 3 cells on the first three reels make 6 ways.
      ways *= static_cast<int64_t>(cells.size() - before);
    }
    // Multiplying before dividing loses less to rounding. Three of the best symbol at a bet of
    // 1,000,000 pay 2,500,000 * 6 / 5 = 3,000,000 for 6 ways.
    if (int64_t pay = PayFor(symbol, length, bet) * ways / kWaysPerLineBet; pay > 0)
      wins.push_back({.pos = Mask(cells), .ori = pay, .pay = pay, .mul = 1});
  }
  return wins;
}

}  // namespace client::practice
