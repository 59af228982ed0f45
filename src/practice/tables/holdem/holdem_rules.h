#pragma once
// The rules of Hold'em that need no table: what a hand is worth, and how bets form pots.
#include "protocol/Kavrin/Holdem/THOLDEMJOKBO.h"

namespace client::practice {

// "Kh 7d" is the king of hearts and the seven of diamonds.
std::vector<int> HoldemCards(std::string_view words);

struct HoldemHand {
  Kavrin::Holdem::THOLDEMJOKBO rank{};
  int64_t strength = 0;   // decides between hands of one rank
  std::vector<int> made;  // the cards that make the rank, without kickers

  std::pair<int, int64_t> Value() const { return {static_cast<int>(rank), strength}; }
};

// The best five of two to seven cards.
HoldemHand BestHoldemHand(std::span<const int> cards);

// What a player has put into the hand.
struct Stake {
  int64_t paid = 0;
  bool hasFolded = false, isAllIn = false;
};

struct Pot {
  int64_t chips = 0;
  std::vector<size_t> claimants;  // indexes of stakes
};

// The main pot, and one side pot above each all-in that others have outbid.
std::vector<Pot> FormPots(std::span<const Stake> stakes);

}  // namespace client::practice
