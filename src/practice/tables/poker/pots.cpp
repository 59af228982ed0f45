/*
 * Cuts the bets into layers at each different amount paid and shares out each layer among the best
 * hands that paid into it. Bets of 10, 50 and 100 make pots of 30 and 80, and the last 50 go back.
 */
#include "practice/tables/poker/pots.h"

namespace client::practice {

std::vector<PotShare> SharePots(std::span<const PotClaim> claims) {
  std::set<int64_t> levels;
  for (const PotClaim& claim : claims) levels.insert(claim.paid);

  std::vector<PotShare> shares(claims.size());
  std::vector<size_t> winners;
  int64_t below = 0;
  for (int64_t level : levels) {
    std::vector<size_t> payers;
    // An empty strength is less than any other, so best stays empty only if all payers of this
    // layer have folded.
    std::optional<int64_t> best;
    for (size_t i = 0; i < claims.size(); ++i)
      if (claims[i].paid >= level) {
        payers.push_back(i);
        best = std::max(best, claims[i].strength);
      }
    const int64_t pot = (level - below) * std::ssize(payers);
    below = level;
    if (payers.size() == 1) {
      shares[payers[0]].returned += pot;
      continue;
    }
    // A pot that only folded players have paid into goes with the one before it.
    if (best) {
      winners = payers;
      std::erase_if(winners, [&](size_t i) { return claims[i].strength != best; });
    }
    // A pot of 10 among three winners makes 4, 3 and 3.
    for (int64_t place = 0; size_t winner : winners)
      shares[winner].won += pot / std::ssize(winners) + (place++ < pot % std::ssize(winners));
  }
  return shares;
}

}  // namespace client::practice
