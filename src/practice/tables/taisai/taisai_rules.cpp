/*
 * Finds what a spot pays by the distance of its bet type from the first of its group, which
 * requires that the types of a group are numbered in a row.
 */
#include "practice/tables/taisai/taisai_rules.h"

namespace client::practice {

int TaisaiOdds(Kavrin::Taisai::TBET_TYPE spot, ThreeDice dice) {
  using enum Kavrin::Taisai::TBET_TYPE;
  auto count = [&](int face) { return static_cast<int>(std::ranges::count(dice, face)); };
  auto after = [&](auto first) { return static_cast<int>(spot) - static_cast<int>(first); };
  const int sum = dice[0] + dice[1] + dice[2];
  const bool isTriple = count(dice[0]) == 3;

  if (spot == TBET_TYPE_Small) return !isTriple && sum <= 10;
  if (spot == TBET_TYPE_Big) return !isTriple && sum >= 11;
  if (spot == TBET_TYPE_TripleAny) return isTriple ? 24 : 0;
  constexpr int kOddsFromFour[] = {60, 20, 18, 12, 8, 6, 6, 6, 6, 8, 12, 18, 20, 60};
  // Sums of 3 and 18 have no spot, as only triples make them.
  if (sum >= 4 && sum <= 17 && after(TBET_TYPE_Sum4) == sum - 4) return kOddsFromFour[sum - 4];
  for (int face = 1, pair = 0; face <= 6; ++face) {
    if (after(TBET_TYPE_One) == face - 1) return count(face);
    if (after(TBET_TYPE_Double1) == face - 1) return count(face) >= 2 ? 10 : 0;
    if (after(TBET_TYPE_Triple1) == face - 1) return count(face) == 3 ? 150 : 0;
    // pair runs on across the faces: 1-2 to 1-6 are 0 to 4, 2-3 is 5, and 5-6 is 14.
    for (int other = face + 1; other <= 6; ++other)
      if (after(TBET_TYPE_TwoKind12) == pair++) return count(face) && count(other) ? 5 : 0;
  }
  return 0;
}

}  // namespace client::practice
