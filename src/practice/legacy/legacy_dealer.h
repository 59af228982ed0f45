#pragma once
// The slot server of the older machines. A round takes its bet with the first spin and is paid when
// the client ends it; until then its records and the client's last step are kept for a restore,
// with the player's balances, so that the next run comes back into the round.
#include "engine/content/content_file.h"
#include "practice/legacy/legacy_machine.h"
#include "practice/player.h"

namespace client::practice {

class LegacyDealer {
 public:
  static LegacyDealer& Current() { return RunState<LegacyDealer>(); }
  LegacyDealer();  // reads the descriptions in the content's slots/legacy

  struct OpenRound {
    RECORD(OpenRound)
    LegacyMachine::Progress progress;
    std::vector<LegacyMachine::StatedSpin> stated;
    size_t spins = 0;
    std::string mainRecord, freeRecord, step;
  };
  using OpenRounds = std::map<std::string, OpenRound>;  // of a player, by player and machine

  std::mt19937 random{20};

  struct Listing {
    Kavrin::Slot::Slot_Display poster;
    const ContentNode* description;
  };
  const std::map<int, Listing>& Machines() const { return listings_; }  // by id
  const LegacyMachine* Find(int64_t gameID);  // read at the first use; throws ContentError
  OpenRound* Round(const Player& player, int64_t gameID);  // none between rounds

  // The spin's record; none where the machine has no such bet, or the player can't pay it.
  std::optional<std::string> Start(Player& player, const LegacyMachine& machine, int64_t betPerLine,
                                   bool travelsUp = false);
  void NoteStep(const Player& player, int64_t gameID, std::string step);
  void End(Player& player, int64_t gameID);
  int& Collected(const Player& player, int64_t gameID);  // special symbols, in this run

 private:
  std::vector<LegacyMachine::StatedSpin> ChooseRound(const LegacyMachine& machine);

  std::deque<ContentFile> files_;  // the descriptions lie in them
  std::map<int, Listing> listings_;
  std::map<int, LegacyMachine> machines_;  // those that were entered
  std::map<std::string, int> collected_;   // by player and machine
};

}  // namespace client::practice
