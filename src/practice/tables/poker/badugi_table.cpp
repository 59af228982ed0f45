// Badugi: four hidden cards, and three draws between four rounds of betting. The lowest cards of
// different ranks and suits win.
#include "app/data/game_code.h"
#include "practice/tables/poker/card_room.h"
#include "practice/tables/tables.h"
#include "protocol/Kavrin/BDCardExchangeEnd_Req.h"
#include "protocol/Kavrin/BDCardExchangeStart_Ntf.h"
#include "protocol/Kavrin/BDCardExchange_Ntf.h"
#include "protocol/Kavrin/BDCardExchange_Req.h"

namespace client::practice {

namespace {

// PlayRounds alternates betting with draw turns. A draw turn sets drawer_ and waits; Exchange
// stores a person's choice in places_ and clears drawer_, which ends the wait, while a computer's
// places are worked out once its thinking time is over. Both kinds of player then go through
// Replace.
class BadugiTable : public CardRoom {
 public:
  explicit BadugiTable(const TableSetup& setup) : CardRoom(setup) {
    On(&BadugiTable::Exchange);
    On(&BadugiTable::Exchanged);
  }

 private:
  // During the three draws nState is 10, 11 and 12; while the players bet it is 0.
  static constexpr int kCards = 4, kDrawRounds = 3, kFirstDrawState = 10;

  HandValue Rank(std::span<const int> cards) const override { return RankBadugi(cards); }
  int LowestJackpotHand() const override { return 7; }
  std::vector<int> CardsAsOthersSee(const Hand&) const override {
    return std::vector(kCards, kBackOfCard);
  }

  // The cards that don't count.
  static std::vector<int> Useless(const std::vector<int>& cards) {
    const std::vector<int> counting = BadugiCards(cards);
    std::vector<int> useless = cards;
    // In the hand 0, 14, 11, 12 three cards share suit 0, so at least two of the four end up here.
    std::erase_if(useless, [&](int card) { return std::ranges::count(counting, card) > 0; });
    return useless;
  }

  // As the client shows them, which is how it numbers their places.
  static void Sort(std::vector<int>& cards) {
    // This must come before cards is overwritten: afterwards it holds just the counting cards, and
    // the others would be lost.
    const std::vector<int> useless = Useless(cards);
    cards = BadugiCards(cards);
    cards.insert(cards.end(), useless.begin(), useless.end());
  }

  void DrawCards(Hand& hand) override {
    // The new deck contains the last hand's discards again, so keeping them would bring cards
    // twice. No draw turn has begun yet, so clearing for each player loses nothing.
    discards_.clear();
    for (int i = 0; i < kCards; ++i) hand.cards.push_back(luck.Draw());
    Sort(hand.cards);
  }

  void DescribeStart(const Hand* own, Kavrin::StartInfo& start) const override {
    const HandValue value = own ? Rank(own->cards) : HandValue();
    start.jokbo_BD = value.code;
    start.strJokboBD.key = value.nameKey;
    start.sortCard = start.card;
    // The caller reuses start from guest to guest; without the fill, the next one would receive
    // useless cards of the player before him.
    start.exclusion.fill(-1);
    if (own) std::ranges::copy(Useless(own->cards), start.exclusion.begin());
  }

  Routine PlayRounds() override {
    co_await BettingRound();
    for (int round = 0; round < kDrawRounds && IsContested(); ++round) {
      game_.nRound = round + 1;
      game_.nState = kFirstDrawState + round;
      for (Hand* hand : LiveFromBoss()) co_await DrawTurn(*hand, round);
      game_.nState = 0;
      co_await BettingRound();
    }
  }

  Routine DrawTurn(Hand& hand, int round) {
    Kavrin::BDCardExchangeStart_Ntf notice;
    notice.currType = round;
    notice.nextChangerPNum = game_.curPlayer = hand.seat;
    notice.bossSPNum = game_.nBossSeatNum;
    // The notice is captured by value because the prompt is sent again to guests who enter during
    // the turn.
    Prompt([this, notice](const Guest& guest) { Send(guest, notice); });

    drawer_ = &hand;
    places_.clear();
    const bool isComputer = hand.guest->IsComputer();
    co_await Phase(isComputer ? kThinkingSeconds : kTurnSeconds, [&] { return !drawer_; });
    drawer_ = nullptr;
    prompt_ = nullptr;
    game_.curPlayer = -1;
    // Sort has put the counting cards first, so the places behind them are the useless ones: with
    // three that count, place 3 is changed. A person who lets the time pass changes nothing, as
    // places_ stays empty.
    if (isComputer)
      for (auto i = static_cast<int>(BadugiCards(hand.cards).size()); i < kCards; ++i)
        places_.push_back(i);
    Replace(hand, round);
    co_await DealShown(1);
  }

  // The cards count, not their places: a client's hand may be in another order.
  void Exchange(Guest& guest, const Kavrin::BDCardExchange_Req& request,
                Kavrin::BDCardExchange_Ans& answer) {
    std::vector<int> places;
    const bool isHisTurn = drawer_ && drawer_->guest.get() == &guest;
    for (int i = 0; isHisTurn && i < kCards; ++i)
      if (std::ranges::count(request.cardIndex, drawer_->cards[i]) > 0) places.push_back(i);
    // The loop walks the hand, so a card named twice or not held adds no place. A request for 0
    // and 0 with changedNum 2 finds at most one place and is refused.
    if (!isHisTurn || std::ssize(places) != request.changedNum) {
      answer.errorCode = kInvalidState;
      return;
    }
    places_ = places;
    drawer_ = nullptr;
  }

  void Exchanged(Guest& guest, const Kavrin::BDCardExchangeEnd_Req&,
                 Kavrin::BDCardExchangeEnd_Ans&) {
    ReportDeal(guest);
  }

  void Replace(Hand& hand, int round) {
    Kavrin::BDCardExchange_Ntf notice;
    notice.seatNum = hand.seat;
    notice.changedNum = hand.drawn[round] = static_cast<int>(places_.size());
    notice.jokboBD = -1;
    // The others learn how many cards were changed. This goes out before the new cards and the
    // value are filled in, which are for the drawer alone.
    SendToAll(notice, hand.guest.get());

    std::vector<int> given;
    for (int place : places_) {
      // His own cards join discards_ after the loop, so he can't draw back what he has just given
      // away. No fresh pack is added, since the other cards are still in play.
      if (luck.CardsLeft() == 0) luck.Shuffle(0, std::exchange(discards_, {}));
      notice.cardIndex.push_back(luck.Draw());
      given.push_back(std::exchange(hand.cards[place], notice.cardIndex.back()));
    }
    discards_.insert(discards_.end(), given.begin(), given.end());
    Sort(hand.cards);
    const HandValue value = Rank(hand.cards);
    notice.jokboBD = value.code;
    notice.strJokboBD.key = value.nameKey;
    notice.posIndex = places_;
    notice.sortCardIndex = hand.cards;
    // After the last draw there is nothing left to choose, so the useless cards are left out.
    if (round + 1 < kDrawRounds) notice.exclusionCard = Useless(hand.cards);
    Send(*hand.guest, notice);
  }

  Hand* drawer_ = nullptr;     // whose choice is awaited
  std::vector<int> places_;    // of the cards he gives away
  std::vector<int> discards_;  // shuffled when the deck runs out
};

const std::vector kGolfHand{0, 14, 28, 42};

}  // namespace

// People draw before computers, so the first four values go to the first person. In "split" the
// next player gets the same four ranks in other suits, which makes a tie.
TABLE_GAME(BadugiTable, GAME_CODE_BADUKI,
           CardRoom::SituationsWith({{"golf", kGolfHand},
                                     {"second", {0, 14, 28, 43}},
                                     {"third", {0, 14, 29, 43}},
                                     {"draw", {0, 14, 11, 12}},
                                     {"split", {0, 14, 28, 42, 13, 27, 41, 3}}},
                                    kGolfHand))

}  // namespace client::practice
