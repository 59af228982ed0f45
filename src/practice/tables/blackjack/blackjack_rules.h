#pragma once
// Blackjack as the practice operator plays it: six packs, the dealer peeks and stands on every 17,
// a blackjack pays 3 to 2, a player may split twice and double any two cards.
#include "protocol/Kavrin/BlackJack/BlackJackCardList.h"
#include "protocol/Kavrin/BlackJack/GameResult21Plus3SideBet.h"
#include "protocol/Kavrin/BlackJack/GameResultMainBet.h"
#include "protocol/Kavrin/BlackJack/GameResultSideBet.h"
#include "protocol/Kavrin/ChannelCriterion.h"

namespace client::practice::BlackjackRules {

inline constexpr int kBettingSeconds = 15;
inline constexpr int kPacks = 6, kShoeCards = kPacks * 52, kCardsBehindCut = 78;
inline constexpr int kMaxBetInStakes = 1000;

// Higher channels add insurance, even money, 21+3 and surrender.
Kavrin::ChannelCriterion OfChannel(int channelCode);

int Points(int card);  // an ace: 1

struct Hand {
  std::vector<int> cards;
  int64_t bet = 0;
  bool isSplit = false, isDoubled = false, isStood = false, isSurrendered = false;
  bool tookEvenMoney = false;

  int HardTotal() const;
  int Total() const;  // the best
  bool IsBust() const { return Total() > 21; }
  bool IsBlackjack() const { return !isSplit && cards.size() == 2 && Total() == 21; }
  bool IsOneEyed() const;  // a blackjack with the jack of hearts or spades: 2 to 1
  bool IsCharlie() const { return cards.size() >= 6 && !IsBust(); }
  bool IsOver() const;  // there is nothing left to decide
  bool AwaitsDealer() const;
  Kavrin::BlackJack::BlackJackCardList Record() const;
};

// ResultChip is the gain or the loss beside the stake. A Charlie wins outright: 2 to 1 with six
// cards, and once more for each further card.
Kavrin::BlackJack::GameResultMainBet Settle(const Hand& hand, const Hand& dealer);
Kavrin::BlackJack::GameResultSideBet SettlePair(const Hand& hand, int64_t stake);
Kavrin::BlackJack::GameResult21Plus3SideBet Settle21Plus3(const Hand& hand, int upCard,
                                                          int64_t stake);

}  // namespace client::practice::BlackjackRules
