#pragma once
// Answers the requests of the numbered slot machines from their descriptions, and keeps the
// player's money. README.md in this folder says how a machine is described.
//
// A test may also state the exact record of the next answer to a kind of request:
//
//   SlotDealer::Current().Queue("spin", R"({"earn":300,"syms":[...],"pays":[...]})");
#include "practice/player.h"
#include "practice/slots/slot_game.h"

namespace Kavrin::Lobby {
struct Slot_S2_Ans;
struct Slot_S2_Req;
}  // namespace Kavrin::Lobby

namespace client::practice {

class SlotDealer {
 public:
  static SlotDealer& Current() { return RunState<SlotDealer>(); }
  SlotDealer();  // reads content/slots/*/practice.json5; throws ContentError

  std::mt19937 random{20};

  const std::map<int, MachineListing>& Machines() const { return listings_; }  // by id
  void AddMachine(std::string fileName, std::string description);
  // Made at the first use. Throws ContentError or DealError.
  SlotGame& Game(const Player& player, int slotID);

  void EndGame(const Player& player, int slotID);  // with its running round and all it has kept
  int64_t OpenStakes(const Player& player) const;  // in the features that end with the program

  void Queue(std::string_view req, std::string data);
  void Answer(Player& player, const Kavrin::Lobby::Slot_S2_Req& request,
              Kavrin::Lobby::Slot_S2_Ans& answer);

 private:
  MachineDescription& Machine(int slotID);  // read and rehearsed at the first use
  // The record of the answer; none where the player can't pay for a spin.
  std::optional<std::string> Deal(Player& player, SlotGame& game,
                                  const Kavrin::Lobby::Slot_S2_Req& request);
  std::optional<std::string> TakeQueued(const std::string& req);

  std::deque<ContentFile> files_;  // the descriptions point into them
  std::map<int, MachineListing> listings_;
  std::map<int, MachineDescription> machines_;             // those that were entered
  std::map<std::pair<std::string, int>, SlotGame> games_;  // by player and machine
  std::map<std::string, std::deque<std::string>, std::less<>> queued_;
};

}  // namespace client::practice
