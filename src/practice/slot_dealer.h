#pragma once
// Deals the numbered slot machines of the practice operator, from a seed: grids that their strips
// have, wins that fit the grid, jackpots that grow with every spin, free spins, and what single
// machines add: stacked wilds (1001), a choice of free spins (1012), the link feature (1020).
//
// Tests state exact answers instead, one for each request of that kind:
//
//   SlotDealer::Current().Queue("spin", R"({"earn":300,"syms":[...],"pays":[...]})");
#include <deque>
#include <map>
#include <random>

#include "practice/player.h"
#include "slots/framework/machine/slot_records.h"

namespace Kavrin::Lobby {
struct Slot_S2_Ans;
struct Slot_S2_Req;
}  // namespace Kavrin::Lobby

namespace client::practice {

class SlotDealer {
 public:
  static SlotDealer& Current() { return RunState<SlotDealer>(); }

  std::mt19937 random{20};

  void Queue(std::string_view req, std::string data);  // the record in the answer
  void Answer(Player& player, const Kavrin::Lobby::Slot_S2_Req& request,
              Kavrin::Lobby::Slot_S2_Ans& answer);

 private:
  struct Machine;
  // What a machine keeps for a player who leaves.
  struct Game {
    int64_t bet = 0;
    int freeRemained = 0, freeTotal = 0;
    int64_t freeCoin = 0;
    bool isChoosing = false;
    std::vector<int> syms;
    std::vector<int64_t> extras;
  };

  static const Machine& MachineOf(int slotID);
  std::optional<std::string> TakeQueued(const std::string& req);
  slots::EnterData Enter(int slotID, const Game& game);
  slots::BetData Bet(int slotID, Game& game, int64_t bet);
  slots::SpinData Spin(int slotID, const Game& game);
  slots::ChoiceData Choose(Game& game, int choice);

  void AddLineWins(const Machine& machine, int64_t bet, slots::SpinData& spin) const;
  void AddJackpot(int slotID, int64_t bet, slots::SpinData& spin);
  void AddCoins(int slotID, int64_t bet, bool isFree, slots::SpinData& spin);
  int64_t Jackpot(int slotID, int grade, int64_t bet) const;
  std::vector<int64_t> Jackpots(int slotID, int64_t bet) const;
  int Roll(int sides) { return std::uniform_int_distribution(0, sides - 1)(random); }

  std::map<std::string, std::deque<std::string>, std::less<>> queued_;
  std::map<std::pair<std::string, int>, Game> games_;  // by player and machine
  std::map<std::pair<int, int>, int64_t> growth_;  // by machine and grade, in thousandths of bets
};

}  // namespace client::practice
