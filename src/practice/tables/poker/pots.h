#pragma once

namespace client::practice {

// What a player has put into a hand of poker, and what his cards are worth.
struct PotClaim {
  int64_t paid = 0;
  std::optional<int64_t> strength;  // none: he has folded
};

struct PotShare {
  int64_t won = 0;
  int64_t returned = 0;  // what nobody matched
};

// Main pot and side pots: a player wins from each other one at most what he paid himself. Equal
// hands split, and odd chips go to the earlier of them. At least one claim must have a strength.
std::vector<PotShare> SharePots(std::span<const PotClaim> claims);

}  // namespace client::practice
