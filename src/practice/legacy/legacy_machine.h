#pragma once
// The practice operator's model of an older slot machine: what its practice.json5 states
// (src/slots/legacy/README.md), and the records that it makes of a spin.

#include "practice/legacy/record_writer.h"
#include "protocol/Kavrin/Slot/Slot_Display.h"

namespace client::practice {

class LegacyMachine {
 public:
  template <class T>
  using Grid = legacy::Grid<T>;

  // What a named round prescribes for one of its spins.
  struct StatedSpin {
    RECORD(StatedSpin)
    Grid<int> symbols;         // by reel; kAny wins nothing. Empty: the reels stop at random
    Grid<int> events;          // each: reel, row, type, value, and perhaps a score in total bets
    int pay = 0;               // in total bets, of a feature that belongs to no line or cell
    std::vector<int> bonus;    // the pay in total bets, the type, then what the bonus game reads
    std::vector<int> amounts;  // an event of the whole game that lists amounts, in total bets
    int freeGames = 0;         // won without scatters
    int freeSymbols = 0;       // that the record reports for those
    Grid<int> gameEvents;      // rows of events that belong to no cell, as the record holds them
    Grid<int> belts;           // each: reel, place from 0 above the top row, 1 wild or 2 multiplier
    int multiplier = 1;        // of the lines
    int addedPay = 0;          // in total bets, to the total of the free games that it ends
    int jackpot = 0;           // the grade that is won
  };
  struct Round {
    std::vector<StatedSpin> spins;  // free games beyond them stop at random
    int oneIn = 0;                  // how rarely it comes unasked; 0: never
  };
  // A round so far, which each spin carries on.
  struct Progress {
    RECORD(Progress)
    int betPerLine = 0;
    int freeGamesLeft = 0;
    int64_t freeScore = 0;  // of the series, with the scatters that began it
    int64_t won = 0;
    bool travelsUp = false;  // the player has asked for that with the spin
    int collected = 0;       // special symbols on the way to the jackpot, from round to round
  };
  static constexpr int kAny = -1;

  explicit LegacyMachine(const ContentNode& description);  // throws ContentError

  // What the lobby shows of a machine; the rest of the description is left unread.
  static Kavrin::Slot::Slot_Display Poster(const ContentNode& description);

  int id = 0;
  std::vector<int64_t> bets;     // per line
  std::vector<double> jackpots;  // in total bets, from grade 1
  std::map<std::string, Round> rounds;

  int LineCount() const { return static_cast<int>(lines_.size()); }
  // The records are scrambled and in Base64, as they travel.
  std::string InitRecord() const;
  std::vector<double> JackpotProgress(int collected) const;
  std::string Spin(const StatedSpin& stated, Progress& round, std::mt19937& random) const;

 private:
  using LineWins = std::vector<LegacySpin::LineWin>;

  StatedSpin ReadSpin(const ContentNode& statement) const;
  Grid<int> Stop(const Grid<int>& strips, std::mt19937& random) const;
  void FillBlanks(Grid<int>& symbols, std::mt19937& random) const;
  Grid<int> AfterFeatures(Grid<int> symbols, const Grid<int>& events) const;  // what pays
  Grid<int> AfterBelts(Grid<int> symbols, const Grid<int>& belts, bool travelsUp) const;
  void AddGameEvents(Grid<int64_t>& events, const StatedSpin& stated) const;
  std::vector<double> Collect(int specialSymbols, Progress& round) const;  // the jackpot list
  int DrawResultMultipliers(std::mt19937& random) const;
  void MultiplyByCells(LineWins& wins, const Grid<int>& events) const;
  LineWins WinningLines(const Grid<int>& symbols, int multiplier) const;

  int rows_ = 3;
  int wild_ = kAny, scatter_ = kAny, bonusSymbol_ = kAny;
  int freeGames_ = 0, freeMultiplier_ = 1, scatterPay_ = 0;  // for three scatters
  int specialSymbol_ = kAny;
  int collect_ = 0;                     // so many special symbols win the jackpot
  std::vector<int> resultMultipliers_;  // one of them multiplies each series of free games
  Grid<int> strips_, freeStrips_;
  Grid<int> lines_;                       // each the row on every reel
  std::map<int, int> pulls_;              // the symbol that a reel moves on to from a blank
  std::map<int, std::vector<int>> pays_;  // in bets per line, for 1, 2, 3 ... of a symbol
};

}  // namespace client::practice
