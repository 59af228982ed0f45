#pragma once
// The practice operator's description of a numbered machine: content/slots/<id>/practice.json5.
// README.md in this folder describes the form.
#include "practice/slots/reel_set.h"
#include "practice/slots/stated_values.h"

namespace client::practice {

using KeptValues = std::map<std::string, Numbers, std::less<>>;

// The answers that make up one feature, from its trigger to its pay-out.
struct NamedRound {
  std::string name;
  const ContentNode* stated = nullptr;  // a list of steps, or an object with "steps"
  const ContentNode* steps = nullptr;
  int weight = 10;      // among the rounds that are dealt by chance
  bool resumes = true;  // the machine restores it when it is left in the middle
};

// What the lobby shows of a machine.
struct MachineListing {
  explicit MachineListing(const ContentNode& statement);  // throws ContentError

  const ContentNode* stated;
  int id = 0;
  std::string name;
  int badge = 0, category = 0;
  bool isPortrait = false;
  int lineCount = 0;
  Numbers bets = {1'000'000, 5'000'000, 10'000'000, 50'000'000, 100'000'000};
  Numbers jackpots;  // in bets, the highest first
};

struct MachineDescription : MachineListing {
  // Reads the rest, except the answers, which are read when they are dealt. Throws ContentError.
  explicit MachineDescription(const MachineListing& listing);

  std::map<std::string, ReelSet, std::less<>> reelSets;
  KeptValues kept, keptPerBet;  // as a new player has them
  std::vector<NamedRound> rounds;
  int roundEvery = 15;  // paid spins, on average; 0: only on request
  std::string rules;    // the name of its MachineRules, if it has any

  static constexpr std::string_view kBaseReels = "base";
  const ReelSet& BaseReels() const { return reelSets.find(kBaseReels)->second; }
  const NamedRound* FindRound(std::string_view roundName) const;
  // Its rounds, after "lose" and "win", which every machine has.
  std::vector<std::string> RoundNames() const;
};

}  // namespace client::practice
