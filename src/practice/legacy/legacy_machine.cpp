/*
 * Holds one older slot machine as its description states it, and plays single spins on it. The
 * constructor checks lines, events and belts against the reels and rows, so that a spin can use
 * their numbers as indices directly. Spin takes stated symbols or a random stop, fills the blanks,
 * lets features change a copy, pays the lines, and adds wins and free games to the Progress that
 * its caller carries from spin to spin. The machine itself doesn't change during a spin.
 */
#include "practice/legacy/legacy_machine.h"

#include "engine/content/content_file.h"
#include "engine/text/json.h"
#include "practice/slots/stated_values.h"
#include "slots/legacy/records/game_event.h"

namespace client::practice {

namespace {

namespace CellEvent = legacy::SlotGameEvent;

// Stop applies the same number to bonus symbols.
constexpr int kScattersToWin = 3;

// "1 2 . / 3 4 5": rows of numbers, where a dot is any symbol.
legacy::Grid<int> ReadRows(const ContentNode& statement) {
  // Begins with one empty row, so that element 0 exists even for an empty text; callers that want
  // a single row rely on it.
  legacy::Grid<int> rows(1);
  std::istringstream words{std::string(statement.Text())};
  // Words are split at spaces, so the slash needs one on both sides. A number has at most nine
  // characters, which keeps std::atoi within an int.
  for (std::string word; words >> word;) {
    if (word == "/")
      rows.emplace_back();
    else if (word == ".")
      rows.back().push_back(LegacyMachine::kAny);
    else if (word.size() < 10 && word.find_first_not_of("-0123456789") == word.npos)
      rows.back().push_back(std::atoi(word.c_str()));
    else
      statement.Fail(word + " is no number");
  }
  return rows;
}

// A key that is missing leaves the value as it was, so defaults hold.
void ReadInt(const ContentNode& statement, std::string_view key, int& value) {
  if (const ContentNode* member = statement.Find(key)) value = static_cast<int>(member->Integer());
}

// One text may hold several rows: a list of "1 2 / 3 4" and "5 6" gives three.
legacy::Grid<int> ReadRowList(const ContentNode& list) {
  legacy::Grid<int> rows;
  for (const ContentNode& text : list)
    for (std::vector<int>& row : ReadRows(text)) rows.push_back(std::move(row));
  return rows;
}

std::vector<int64_t> ReadBets(const ContentNode& description) {
  std::vector<int64_t> bets;
  for (const ContentNode& bet : Required(description, "bets")) bets.push_back(bet.Integer());
  return bets;
}

}  // namespace

// --- the description

LegacyMachine::LegacyMachine(const ContentNode& description) {
  // The order counts: rows and strips have to be known before the lines, pays and rounds that are
  // checked against them, and the jackpots before the rounds, whose spins name one by its number.
  id = static_cast<int>(Required(description, "id").Integer());
  ReadInt(description, "rows", rows_);
  ReadInt(description, "wild", wild_);
  ReadInt(description, "scatter", scatter_);
  ReadInt(description, "bonusSymbol", bonusSymbol_);
  ReadInt(description, "specialSymbol", specialSymbol_);
  ReadInt(description, "collect", collect_);
  if (const ContentNode* digits = description.Find("resultMultipliers"))
    resultMultipliers_ = ReadRows(*digits)[0];
  ReadInt(description, "freeGames", freeGames_);
  ReadInt(description, "freeMultiplier", freeMultiplier_);
  ReadInt(description, "scatterPay", scatterPay_);
  bets = ReadBets(description);
  if (const ContentNode* grades = description.Find("jackpots"))
    for (const ContentNode& grade : *grades) jackpots.push_back(grade.Number());

  // Without strips of their own, free games use the normal ones. Both sets need the same number of
  // reels, because lines and stated spins serve for both.
  freeStrips_ = strips_ = ReadRowList(Required(description, "strips"));
  if (const ContentNode* free = description.Find("freeStrips")) freeStrips_ = ReadRowList(*free);
  if (strips_.empty() || freeStrips_.size() != strips_.size())
    description.Fail("needs a strip for each reel");
  lines_ = ReadRowList(Required(description, "lines"));
  // The size is compared first, since std::ranges::min needs a line that isn't empty.
  for (const std::vector<int>& line : lines_)
    if (line.size() != strips_.size() || std::ranges::min(line) < 0 ||
        std::ranges::max(line) >= rows_)
      description.Fail("a line needs a row on each reel");
  for (const ContentNode& pay : Required(description, "pays")) {
    // The key is the symbol, and place n - 1 holds the pay for n of them from the left: "0 0 5 20
    // 100" pays 5 for three on five reels.
    std::vector<int>& byCount = pays_[std::atoi(std::string(pay.key).c_str())] = ReadRows(pay)[0];
    if (byCount.size() != strips_.size()) pay.Fail("needs a pay for each number of reels");
  }
  if (const ContentNode* pulls = description.Find("pulls"))
    for (const ContentNode& pull : *pulls)
      pulls_[std::atoi(std::string(pull.key).c_str())] = static_cast<int>(pull.Integer());
  if (pays_.size() <= 2u * rows_) description.Fail("has too few paying symbols to deal a loss");

  // A round of blanks alone that each machine has under this name; a description with its own
  // "lose" replaces it in the loop below.
  rounds["lose"].spins = {{.symbols = Grid<int>(strips_.size(), std::vector(rows_, kAny))}};
  for (const ContentNode& statement : Required(description, "rounds")) {
    Round& round = rounds[std::string(statement.key)] = {};
    ReadInt(statement, "oneIn", round.oneIn);
    // A round is either a bare list of spins or an object that has them under "spins", beside its
    // oneIn.
    for (const ContentNode& spin : statement.IsList() ? statement : Required(statement, "spins"))
      round.spins.push_back(ReadSpin(spin));
  }
}

auto LegacyMachine::ReadSpin(const ContentNode& statement) const -> StatedSpin {
  StatedSpin spin;
  const int reels = static_cast<int>(strips_.size());
  // A stated spin without "syms" is all blanks, which is not the same as no symbols: Spin fills
  // blanks with FillBlanks, but draws from the strips where the list is empty.
  spin.symbols.assign(reels, std::vector(rows_, kAny));
  if (const ContentNode* symbols = statement.Find("syms")) {
    Grid<int> rows = ReadRows(*symbols);
    if (std::ssize(rows) != rows_) symbols->Fail("has not the machine's rows");
    for (int row = 0; row < rows_; ++row) {
      if (std::ssize(rows[row]) != reels) symbols->Fail("has not the machine's reels");
      // The text goes row by row and the machine reel by reel: "1 2 3 / 4 5 6" makes 1 and 4 the
      // first reel.
      for (int reel = 0; reel < reels; ++reel) spin.symbols[reel][row] = rows[row][reel];
    }
  }
  if (const ContentNode* events = statement.Find("events")) spin.events = ReadRows(*events);
  for (const std::vector<int>& event : spin.events)
    if (event.size() < 4 || event.size() > 5 || std::ranges::min(event) < 0 || event[0] >= reels ||
        event[1] >= rows_)
      statement.Fail("an event is a reel, a row, a type, a value and perhaps a score");
  if (const ContentNode* rows = statement.Find("gameEvents")) spin.gameEvents = ReadRows(*rows);
  if (const ContentNode* belts = statement.Find("belts")) spin.belts = ReadRows(*belts);
  // The place may equal the number of rows, one past the last, since AddGameEvents gives each reel
  // one cell more than it has rows.
  for (const std::vector<int>& belt : spin.belts)
    if (belt.size() != 3 || std::ranges::min(belt) < 0 || belt[0] >= reels || belt[1] > rows_)
      statement.Fail("a belt is a reel, a place and a kind");
  ReadInt(statement, "addedPay", spin.addedPay);
  ReadInt(statement, "pay", spin.pay);
  ReadInt(statement, "multiplier", spin.multiplier);
  ReadInt(statement, "freeGames", spin.freeGames);
  ReadInt(statement, "freeSymbols", spin.freeSymbols);
  if (const ContentNode* bonus = statement.Find("bonus")) spin.bonus = ReadRows(*bonus)[0];
  if (const ContentNode* amounts = statement.Find("amounts")) spin.amounts = ReadRows(*amounts)[0];
  ReadInt(statement, "jackpot", spin.jackpot);
  // Jackpots are counted from 1, and 0 means none.
  if (spin.jackpot < 0 || spin.jackpot > std::ssize(jackpots)) statement.Fail("no such jackpot");
  return spin;
}

// Needs the description alone, so a machine can be listed without being built.
Kavrin::Slot::Slot_Display LegacyMachine::Poster(const ContentNode& description) {
  int category = 0;
  ReadInt(description, "category", category);
  Kavrin::Slot::Slot_Display poster;
  poster.GID = static_cast<int>(Required(description, "id").Integer());
  // Counts what ReadRowList would make of it: a text has one line more than it has slashes.
  for (const ContentNode& rows : Required(description, "lines"))
    poster.SlotGameLine += 1 + static_cast<int>(std::ranges::count(rows.Text(), '/'));
  poster.SlotScreenType = 1;  // the designs are upright
  poster.SlotGameBetList = WriteRecord(ReadBets(description));
  poster.SlotName = Required(description, "name").Text();
  poster.OpenLevel = 1;
  poster.category1 = static_cast<decltype(poster.category1)>(category);
  return poster;
}

std::string LegacyMachine::InitRecord() const {
  // The comparison serves as the length, 0 or 1, so kAny gives an empty list.
  auto listOf = [](int symbol) { return std::vector<int>(symbol != kAny, symbol); };
  return WriteGameInit({.version = 1,
                        .Row = rows_,
                        .Col = static_cast<int>(strips_.size()),
                        .WildIndexes = listOf(wild_),
                        .SpecialIndexes = listOf(specialSymbol_),
                        .FreeIndexes = listOf(scatter_),
                        .BonusIndexes = listOf(bonusSymbol_),
                        .MainReelStrips = strips_,
                        .FreeReelStrips = freeStrips_,
                        .PayLines = lines_,
                        .lineStep = {LineCount()},
                        .probStep = {1}});
}

// --- a spin

auto LegacyMachine::Stop(const Grid<int>& strips, std::mt19937& random) const -> Grid<int> {
  Grid<int> symbols;
  for (const std::vector<int>& strip : strips) {
    std::vector<int>& window = symbols.emplace_back();
    // Starts anywhere and runs on over the end of the strip: on one of 5 symbols, a start at 9
    // shows places 4, 0 and 1.
    for (size_t at = random(); std::ssize(window) < rows_; ++at)
      window.push_back(strip[at % strip.size()]);
  }
  // Only a stated round has the data of a bonus game, so a random stop must not look like a
  // trigger.
  ptrdiff_t bonusSymbols = 0;
  for (const std::vector<int>& window : symbols)
    bonusSymbols += std::ranges::count(window, bonusSymbol_);
  if (bonusSymbols < kScattersToWin) return symbols;
  // The blanks that this leaves are filled by FillBlanks, so Spin has to call it after a random
  // stop too. One or two bonus symbols stay in sight.
  for (std::vector<int>& window : symbols) std::ranges::replace(window, bonusSymbol_, kAny);
  return symbols;
}

// No line runs through a symbol that neither neighbouring reel shows.
void LegacyMachine::FillBlanks(Grid<int>& symbols, std::mt19937& random) const {
  // For the first reel, reel - 1 wraps around to the largest size_t, which the comparison with the
  // size turns into "not shown".
  auto shows = [&](size_t reel, int symbol) {
    return reel < symbols.size() && std::ranges::count(symbols[reel], symbol) > 0;
  };
  // Goes from left to right: a blank is chosen against the reel before, which is already filled,
  // and against what is set on the next. Blanks on the next reel are then chosen against this one.
  // Two blanks on the same reel may get the same symbol, since a line takes one cell from each
  // reel.
  for (size_t reel = 0; reel < symbols.size(); ++reel) {
    std::vector<int> harmless;
    for (const auto& [symbol, pays] : pays_)
      if (symbol != wild_ && !shows(reel - 1, symbol) && !shows(reel + 1, symbol))
        harmless.push_back(symbol);
    for (int& cell : symbols[reel])
      if (cell == kAny) cell = harmless.at(random() % harmless.size());
  }
}

// Pays a line once, for its best symbol. The run has to begin on the first reel, and wilds count
// for whichever symbol is tried: 5, wild, 5, 2 is a run of three for symbol 5. With equal pays the
// symbol that comes first in the map stays.
auto LegacyMachine::WinningLines(const Grid<int>& symbols, int multiplier) const -> LineWins {
  LineWins wins;
  for (size_t number = 0; number < lines_.size(); ++number) {
    int best = 0;
    size_t bestCount = 0;
    for (const auto& [symbol, pays] : pays_) {
      size_t count = 0;
      for (; count < symbols.size(); ++count)
        if (int shown = symbols[count][lines_[number][count]]; shown != symbol && shown != wild_)
          break;
      if (count > 0 && pays[count - 1] > best) best = pays[(bestCount = count) - 1];
    }
    // The mask has one bit for each reel of the run, the first reel lowest, so a run of three
    // gives 7. MultiplyByCells reads it again.
    if (best > 0)
      wins.push_back({static_cast<int>(number), (1 << bestCount) - 1, best * multiplier});
  }
  return wins;
}

auto LegacyMachine::AfterFeatures(Grid<int> symbols, const Grid<int>& events) const -> Grid<int> {
  // A symbol in the top row that has a pull becomes the one it pulls in. This comes before the
  // events, which may overwrite the cell.
  for (std::vector<int>& reel : symbols)
    if (auto pull = pulls_.find(reel[0]); pull != pulls_.end()) reel[0] = pull->second;
  for (const std::vector<int>& event : events) {
    // Types that aren't named below change no symbol here; they still reach the client through the
    // cell events.
    const int reel = event[0], row = event[1], type = event[2], value = event[3];
    if (type == CellEvent::AttachWild && value == CellEvent::BLOCK_WILD)
      std::ranges::fill(symbols[reel], wild_);
    else if (type == CellEvent::AttachWild || type == CellEvent::StickyWild)
      symbols[reel][row] = wild_;
    else if (type == CellEvent::AttachSymbol)
      symbols[reel][row] = value;
  }
  return symbols;
}

// What has passed a wild belt is wild.
auto LegacyMachine::AfterBelts(Grid<int> symbols, const Grid<int>& belts, bool travelsUp) const
    -> Grid<int> {
  constexpr int kWildBelt = 1;
  // With four rows and a belt at place 2, rows 0 and 1 turn wild on the way up, and rows 2 and 3
  // on the way down.
  for (const std::vector<int>& belt : belts)
    for (int row = 0; row < rows_; ++row)
      if (belt[2] == kWildBelt && (row < belt[1]) == travelsUp) symbols[belt[0]][row] = wild_;
  return symbols;
}

void LegacyMachine::AddGameEvents(Grid<int64_t>& events, const StatedSpin& stated) const {
  for (const std::vector<int>& row : stated.gameEvents) events.emplace_back(row.begin(), row.end());
  // With belts, a row for each reel follows the stated game events, also for reels without a belt,
  // whose cells stay 0.
  if (stated.belts.empty()) return;
  const size_t first = events.size();
  events.resize(first + strips_.size(), std::vector<int64_t>(rows_ + 1));
  for (const std::vector<int>& belt : stated.belts) events[first + belt[0]][belt[1]] = belt[2];
}

std::vector<double> LegacyMachine::JackpotProgress(int collected) const {
  return collect_ > 0 ? std::vector<double>{0, static_cast<double>(collected)} : jackpots;
}

// Whether it is won, its amount, the count, and with a win what is left of that.
std::vector<double> LegacyMachine::Collect(int specialSymbols, Progress& round) const {
  // The count is noted before the jackpot's share is taken off. With collect_ at 10, 9 kept and 3
  // new symbols, it is 12, the jackpot is won and 2 remain for later.
  const double count = round.collected += specialSymbols;
  if (round.collected < collect_) return {0, 0, count};
  round.collected -= collect_;
  const double amount = jackpots.at(0) * round.betPerLine * LineCount();
  round.won += static_cast<int64_t>(amount);
  return {1, amount, count, static_cast<double>(round.collected)};
}

// As the digits of a number; the lowest is the one that counts.
int LegacyMachine::DrawResultMultipliers(std::mt19937& random) const {
  // Shuffles a copy. The digits 2, 3 and 5 may come out as 523, which multiplies by 3; without
  // digits the result is 0, which Spin takes as no draw.
  std::vector<int> digits = resultMultipliers_;
  std::ranges::shuffle(digits, random);
  return std::accumulate(digits.begin(), digits.end(), 0,
                         [](int number, int digit) { return number * 10 + digit; });
}

void LegacyMachine::MultiplyByCells(LineWins& wins, const Grid<int>& events) const {
  for (const std::vector<int>& event : events) {
    const int reel = event[0], row = event[1];
    if (event[2] != CellEvent::LineMultiplierSE) continue;
    // The cell has to lie on the line and within its winning run: a run of three has mask 7, so a
    // cell on the fourth reel does nothing for it. Several such cells multiply one another, so 2
    // and 3 make 6.
    for (LegacySpin::LineWin& win : wins)
      if ((win.reelMask >> reel & 1) && lines_[win.line][reel] == row) win.pay *= event[3];
  }
}

std::string LegacyMachine::Spin(const StatedSpin& stated, Progress& round,
                                std::mt19937& random) const {
  // Noted at the start, because the count of free games changes further down while the spin stays
  // what it was.
  const bool isFree = round.freeGamesLeft > 0;
  const int multiplier = (isFree ? freeMultiplier_ : 1) * stated.multiplier;
  const int64_t bet = int64_t{round.betPerLine} * LineCount();
  Grid<int> symbols =
      stated.symbols.empty() ? Stop(isFree ? freeStrips_ : strips_, random) : stated.symbols;
  FillBlanks(symbols, random);

  // Counted on the symbols as they stopped, before features and belts change them.
  int scatters = 0, specialSymbols = 0;
  Grid<int64_t> events;
  for (const std::vector<int>& reel : symbols) {
    // The first rows of the events are the reels, and stated events find their cell by reel and
    // row. Further rows may only be added behind them.
    std::vector<int64_t>& cells = events.emplace_back();
    for (int symbol : reel) {
      scatters += symbol == scatter_;
      specialSymbols += symbol == specialSymbol_;
      cells.push_back(symbol == scatter_       ? CellEvent::AddEvent(0, CellEvent::FreeSymbol, 0)
                      : symbol == bonusSymbol_ ? CellEvent::AddEvent(0, CellEvent::BonusSymbol, 0)
                                               : 0);
    }
  }
  // Stated pays are multiples of the whole bet, while lines pay multiples of the bet per line. At
  // 10 a line on 20 lines, a stated 5 is worth 1000 and a line's 5 is worth 50. The multiplier
  // applies to the lines alone.
  int64_t score = stated.pay * bet;
  int addedSpins = 0;
  for (const std::vector<int>& event : stated.events) {
    int64_t& cell = events[event[0]][event[1]];
    cell = CellEvent::AddEvent(cell, event[2], event[3]);
    if (event[2] == CellEvent::AddSpin && isFree) addedSpins += event[3];
    // A fifth number is a score of its own, shown on the cell and paid in whole bets.
    if (event.size() < 5) continue;
    cell = CellEvent::AddSymbolScore(cell, event[4]);
    score += event[4] * bet;
  }

  if (!stated.amounts.empty()) events.emplace_back();
  for (int amount : stated.amounts) events.back().push_back(amount * bet);

  AddGameEvents(events, stated);
  // The features work on a copy, so the record shows the reels as they stopped and the lines as
  // they pay afterwards.
  LineWins lines = WinningLines(
      AfterBelts(AfterFeatures(symbols, stated.events), stated.belts, round.travelsUp), multiplier);
  MultiplyByCells(lines, stated.events);
  std::vector<int> bonus = stated.bonus;
  // Two numbers at least, so that the first, a win in whole bets, can be read even if no bonus is
  // stated.
  bonus.resize(std::max<size_t>(bonus.size(), 2));
  score += bonus[0] * bet;
  for (const LegacySpin::LineWin& line : lines) score += int64_t{line.pay} * round.betPerLine;

  const bool winsFree = scatters >= kScattersToWin;
  // The machine counts down by itself, and takes the new total only from a spin that wins some.
  const int freeGames = (winsFree ? freeGames_ : stated.freeGames) + addedSpins,
            scatterPay = winsFree ? scatterPay_ : 0;
  // A free spin uses up one, since isFree counts as 1: from 10 left it goes to 9, or to 19 if the
  // spin wins 10 more.
  round.freeGamesLeft += freeGames - isFree;
  // The pay for the scatters goes into the free total even from the main spin that wins the games;
  // that spin's other wins don't.
  round.freeScore += (isFree ? score : 0) + scatterPay * bet;
  round.won += score + scatterPay * bet;
  if (stated.jackpot > 0)
    round.won += static_cast<int64_t>(jackpots[stated.jackpot - 1] * static_cast<double>(bet));
  // The record gets the number of the jackpot won, then all the grades. A machine that collects
  // sends what Collect returns instead, and its free spins add no symbols.
  std::vector<double> jackpot = jackpots;
  jackpot.insert(jackpot.begin(), stated.jackpot);
  if (collect_ > 0) jackpot = Collect(isFree ? 0 : specialSymbols, round);

  // Drawn after the last free game, so it needs the count and the free total already brought up to
  // date above.
  const int digits = isFree && round.freeGamesLeft == 0 ? DrawResultMultipliers(random) : 0;
  // Adds what is missing to the multiple: a free total of 400 with the digit 3 gets 800 more and
  // becomes 1200.
  const int64_t added = digits > 0 ? round.freeScore * (digits % 10 - 1) : stated.addedPay * bet;
  round.freeScore += added;
  round.won += added;

  return WriteGameStart({.totalScore = score,
                         .totalFreeScore = round.freeScore,
                         .addFreeResultScore = added,
                         .betPerLine = round.betPerLine,
                         .selectLine = LineCount(),
                         .baseMultiplier = multiplier,
                         .totalFreeCount = round.freeGamesLeft,
                         .symbols = symbols,
                         .freeInfo = {freeGames, freeMultiplier_, scatterPay,
                                      std::max(scatters, stated.freeSymbols), digits},
                         .bonusInfo = bonus,
                         .cellEvents = events,
                         .lines = lines,
                         .jackpot = jackpot});
}

}  // namespace client::practice
