/*
 * Turns two hands of cards into a result and prices a bet against it. The caller deals: it asks
 * PlayerDraws first, adds that card, and then asks BankerDraws, which reads the Player's third
 * card if there is one. Judge then condenses the finished hands into a Road, and Gain needs just
 * that record and the stake. No state is kept between calls.
 */
#include "practice/tables/baccarat/baccarat_rules.h"

namespace client::practice::BaccaratRules {

using enum Kavrin::Baccarat::TWIN_STATE;

namespace {
bool IsNatural(const Hand& hand) { return hand.size() == 2 && Score(hand) >= 8; }
// Suits drop out, so cards 2 and 15 make a pair. The hand must hold two cards already.
bool IsPair(const Hand& hand) { return hand[0] % 13 == hand[1] % 13; }
}  // namespace

int Points(int card) {
  // Card 25 gives 12 + 2 = 14 and counts 1; card 11 gives 13 and counts 0.
  int pips = card % 13 + 2;  // the ace is 14
  return pips < 10 ? pips : pips == 14 ? 1 : 0;
}

int Score(const Hand& hand) {
  int sum = 0;
  for (int card : hand) sum += Points(card);
  return sum % 10;
}

bool PlayerDraws(const Hand& player, const Hand& banker) {
  return !IsNatural(banker) && Score(player) <= 5;
}

bool BankerDraws(const Hand& player, const Hand& banker) {
  int score = Score(banker);
  if (player.size() == 2) return !IsNatural(player) && score <= 5;
  int third = Points(player[2]);
  switch (score) {
    case 3: return third != 8;
    case 4: return third >= 2 && third <= 7;
    case 5: return third >= 4 && third <= 7;
    case 6: return third == 6 || third == 7;
    default: return score <= 2;
  }
}

Kavrin::Baccarat::Road Judge(const Hand& player, const Hand& banker, bool isClassic) {
  int lead = Score(player) - Score(banker);
  Kavrin::Baccarat::Road result;
  result.rank = static_cast<int16_t>(std::max(Score(player), Score(banker)));
  result.winState = lead > 0 ? TWIN_STATE_PLAYER : lead < 0 ? TWIN_STATE_BANKER : TWIN_STATE_TIE;
  // The sum is a bit mask, 1 for the Player's pair and 2 for the Banker's, which Gain tests bit by
  // bit.
  result.pairState = Kavrin::Baccarat::TPAIR_STATE(IsPair(player) + 2 * IsPair(banker));
  result.superSix = !isClassic && lead < 0 && result.rank == 6;
  return result;
}

int64_t Gain(size_t spot, int64_t stake, const Kavrin::Baccarat::Road& result, bool isClassic) {
  int pairs = static_cast<int>(result.pairState);
  bool isTie = result.winState == TWIN_STATE_TIE;
  switch (spot) {
    case kPlayer: return isTie ? 0 : result.winState == TWIN_STATE_PLAYER ? stake : -stake;
    case kBanker:
      if (result.winState != TWIN_STATE_BANKER) return isTie ? 0 : -stake;
      // Integer division rounds down: a classic stake of 50 wins 47.
      return isClassic ? stake * 95 / 100 : result.superSix ? stake / 2 : stake;
    case kTie: return isTie ? 8 * stake : -stake;
    case kPlayerPair: return pairs & 1 ? 11 * stake : -stake;
    case kBankerPair: return pairs & 2 ? 11 * stake : -stake;
    default: return result.superSix ? 12 * stake : -stake;
  }
}

}  // namespace client::practice::BaccaratRules
