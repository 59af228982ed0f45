/*
 * Values blackjack hands and works out what each bet gains or loses. The functions keep no state:
 * they take hands and stakes and return result records, and moving the chips is left to the
 * caller. Settle takes its amount from GainOf, while the side bets look only at the first two
 * cards and, for 21+3, the dealer's up card. Gains are counted without the stake, so a caller that
 * has already taken it must add it back. The odds that OfChannel announces come from the same
 * constants that settle the side bets.
 */
#include "practice/tables/blackjack/blackjack_rules.h"

namespace client::practice::BlackjackRules {

namespace bj = Kavrin::BlackJack;

namespace {

// Ranks run from 0 for a two to 12 for an ace. Card 22 is 13 + 9: suit 1 and rank 9, the jack of
// hearts.
constexpr int kJack = 9, kAce = 12;
constexpr int16_t kPerfectPair = 25, kColouredPair = 12, kMixedPair = 6;
// Settle21Plus3 uses the enum value as the index, so the order must follow the enum. The 0 in
// front marks a lost bet.
constexpr int16_t k21Plus3Odds[] = {0, 40, 30, 10, 5, 15};  // by EBlackJack21Plus3Jokbo

int Rank(int card) { return card % 13; }
int Suit(int card) { return card / 13; }  // clubs, hearts, diamonds, spades
bool IsRed(int card) { return Suit(card) == 1 || Suit(card) == 2; }

bj::EBlackJack21Plus3Jokbo PokerHandOf(std::array<int, 3> cards) {
  using enum bj::EBlackJack21Plus3Jokbo;
  bool isFlush = Suit(cards[0]) == Suit(cards[1]) && Suit(cards[1]) == Suit(cards[2]);
  std::ranges::sort(cards, {}, Rank);
  int low = Rank(cards[0]), middle = Rank(cards[1]), high = Rank(cards[2]);
  // After sorting, an ace is high: queen, king, ace are 10, 11, 12. Ace, two, three sort as 0, 1,
  // 12 and need the second test. King, ace, two sort as 0, 11, 12 and are no straight.
  if (middle == low + 1 && (high == middle + 1 || (low == 0 && high == kAce)))
    return isFlush ? EBlackJack21Plus3Jokbo_StraightFlush : EBlackJack21Plus3Jokbo_Straight;
  // In sorted order equal ends mean three equal ranks. This comes before the flush, so three
  // suited cards of one rank count as three of a kind.
  if (low == high) return EBlackJack21Plus3Jokbo_ThreeOfKind;
  if (!isFlush) return EBlackJack21Plus3Jokbo_None;
  return low == middle || middle == high ? EBlackJack21Plus3Jokbo_PairAndFlush
                                         : EBlackJack21Plus3Jokbo_Flush;
}

// The order of the tests is the rule. Even money comes before the dealer's blackjack, which would
// otherwise make it a push, and the player's bust before the dealer's, so that he loses even if
// both go over.
int64_t GainOf(const Hand& hand, const Hand& dealer) {
  if (hand.tookEvenMoney) return hand.bet;
  // The halving rounds down, so the odd chip is lost: a bet of 101 gives 50 - 101 = -51. CarryOut
  // returns the same 50.
  if (hand.isSurrendered) return hand.bet / 2 - hand.bet;
  if (dealer.IsBlackjack()) return hand.IsBlackjack() ? 0 : -hand.bet;
  if (hand.IsBust()) return -hand.bet;
  if (hand.IsBlackjack()) return hand.IsOneEyed() ? 2 * hand.bet : hand.bet * 3 / 2;
  // Six cards gain twice the bet and seven three times, whatever the dealer's total.
  if (hand.IsCharlie()) return hand.bet * (std::ssize(hand.cards) - 4);
  if (dealer.IsBust() || hand.Total() > dealer.Total()) return hand.bet;
  return hand.Total() == dealer.Total() ? 0 : -hand.bet;
}

}  // namespace

Kavrin::ChannelCriterion OfChannel(int channelCode) {
  Kavrin::ChannelCriterion rules;
  rules.channelCode = channelCode;
  rules.controlSeat = rules.controlBanish = rules.multiSeat = rules.sideBetLimit = true;
  rules.NCardCharli = rules.OneEyeBlackJackRule = true;
  rules.insurance = rules.evenMoney = channelCode >= 2;
  auto& actions = rules.turnBtnInfo;
  actions.hit = actions.stand = actions.doubleDown = actions.split = true;
  actions.surrender = channelCode >= 3;
  auto& pair = rules.sidePotInfo;
  pair.use = true;
  std::tie(pair.PP, pair.CP, pair.MP) = std::tuple(kPerfectPair, kColouredPair, kMixedPair);
  auto& plus3 = rules.sidePot21Plus3Info;
  plus3.use = channelCode >= 2;
  plus3.StragithFlush = k21Plus3Odds[1];
  plus3.ThreeOfKind = k21Plus3Odds[2];
  plus3.Straight = k21Plus3Odds[3];
  plus3.Flush = k21Plus3Odds[4];
  plus3.PairPlusFlush = k21Plus3Odds[5];
  return rules;
}

// Ranks 0 to 8 give 2 to 10, and jack, queen and king are cut down to 10.
int Points(int card) { return Rank(card) == kAce ? 1 : std::min(Rank(card) + 2, 10); }

int Hand::HardTotal() const {
  int total = 0;
  for (int card : cards) total += Points(card);
  return total;
}

// One ace at most counts as 11, since two would make 22. Ace and six are 7 hard and 17 here; with
// a king added they are 17 hard and stay so.
int Hand::Total() const {
  int hard = HardTotal();
  return hard <= 11 && std::ranges::count(cards, kAce, Rank) > 0 ? hard + 10 : hard;
}

bool Hand::IsOneEyed() const {
  return IsBlackjack() && std::ranges::any_of(cards, [](int card) {
           return Rank(card) == kJack && Suit(card) % 2 == 1;
         });
}

// A hand with one card is still open, even a split ace, because it has its second card to come. A
// Charlie below 21 isn't over either: the player may draw on for a higher prize.
bool Hand::IsOver() const {
  if (cards.size() < 2) return false;
  bool isSplitAce = isSplit && Rank(cards[0]) == kAce;  // it gets one card only
  return isStood || isDoubled || isSurrendered || isSplitAce || Total() >= 21;
}

// These are the hands whose result depends on the dealer's total. If none is left, PlayDealer
// draws nothing.
bool Hand::AwaitsDealer() const {
  return !IsBust() && !IsBlackjack() && !IsCharlie() && !isSurrendered;
}

bj::BlackJackCardList Hand::Record() const {
  using enum bj::TBlackJackJokbo;
  bj::BlackJackCardList record;
  record.minSum = static_cast<int16_t>(HardTotal());
  record.maxSum = static_cast<int16_t>(Total());
  record.lists.assign(cards.begin(), cards.end());
  // A one-eyed blackjack is a blackjack too, so it has to be tested first.
  record.jokbo = IsOneEyed()     ? TBJ_EyeJack
                 : IsBlackjack() ? TBJ_BlackJack
                 : IsBust()      ? TBJ_Burst
                                 : TBJ_NumCard;
  return record;
}

bj::GameResultMainBet Settle(const Hand& hand, const Hand& dealer) {
  bj::GameResultMainBet result;
  result.BetMoney = hand.bet;
  result.ResultChip = GainOf(hand, dealer);
  result.nWinResult = static_cast<int16_t>(std::clamp<int64_t>(result.ResultChip, -1, 1));
  result.bEvenMoney = hand.tookEvenMoney;
  result.bDoubleDown = hand.isDoubled;
  result.bSurrender = hand.isSurrendered;
  result.bBurst = hand.IsBust();
  result.bBlackJack = hand.IsBlackjack();
  result.bBlackjackWithEye = hand.IsOneEyed();
  if (hand.IsCharlie()) result.NCardCharli = static_cast<int16_t>(hand.cards.size() - 4);
  return result;
}

bj::GameResultSideBet SettlePair(const Hand& hand, int64_t stake) {
  int first = hand.cards[0], second = hand.cards[1];
  bj::GameResultSideBet result;
  result.sideBetChip = stake;
  if (Rank(first) == Rank(second)) {
    // With six packs the very same card can come twice. Two different cards of one rank are a
    // mixed pair if their colours differ, otherwise a coloured one: the eights of clubs and spades
    // are both black and pay 12 to 1.
    result.bPPBetPrize = first == second;
    result.bMPBetPrize = IsRed(first) != IsRed(second);
    result.bCPBetPrize = !result.bPPBetPrize && !result.bMPBetPrize;
    result.sideBetMultiply = result.bPPBetPrize   ? kPerfectPair
                             : result.bCPBetPrize ? kColouredPair
                                                  : kMixedPair;
  }
  result.sideBetGainChip = result.sideBetMultiply > 0 ? stake * result.sideBetMultiply : -stake;
  return result;
}

bj::GameResult21Plus3SideBet Settle21Plus3(const Hand& hand, int upCard, int64_t stake) {
  bj::GameResult21Plus3SideBet result;
  result.sideBetChip = stake;
  result.eJokbo = PokerHandOf({hand.cards[0], hand.cards[1], upCard});
  result.sideBetMultiply = k21Plus3Odds[static_cast<int>(result.eJokbo)];
  result.sideBetGainChip = result.sideBetMultiply > 0 ? stake * result.sideBetMultiply : -stake;
  return result;
}

}  // namespace client::practice::BlackjackRules
