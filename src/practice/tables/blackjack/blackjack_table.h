#pragma once
#include "practice/tables/blackjack/blackjack_rules.h"
#include "practice/tables/table.h"
#include "protocol/Kavrin/ReconnectGameServer_Req.h"
#include "protocol/Kavrin/ReservationCancle_Req.h"
#include "protocol/blackjack.h"

namespace client::practice {

namespace bj = Kavrin::BlackJack;

// The Blackjack table of the practice operator. A stake leaves the player's chips when he places
// it.
class BlackjackTable : public Table {
 public:
  using Hand = BlackjackRules::Hand;
  using Bets = std::array<int64_t, 3>;  // main, pair, 21+3

  // What lies at one seat.
  struct Spot {
    // --- of this hand
    Bets bets{};
    std::vector<Hand> hands;
    int current = 0;  // the hand in play
    int64_t insurance = 0;
    int64_t change = 0;       // won and lost so far
    bool isComplete = false;  // its bets are
    bool isAsked = false;     // about even money or insurance
    bool isGivenUp = false;   // a further seat, after this hand
    // --- of the hands before
    Bets lastBets{};
    int streak = 0;
    bool isTopGain = false;
  };

  explicit BlackjackTable(const TableSetup& setup);

  const Kavrin::ChannelCriterion rules;
  bj::TBLACKJACKT_GAME_STATE state{};
  std::array<Spot, 5> spots;
  Hand dealer;
  int turnSeat = -1;

 protected:
  Routine PlayHand() override;
  void OnSat(Guest& guest, int seat) override;
  void OnStoodUp(Guest& guest, int seat) override;
  void OnLeft(Guest& guest) override;
  void OnOwnerChanged() override;

 private:
  struct Record {
    bj::PlayerProfile profile;
    int idleHands = 0;  // in a row, without a bet or a pass
  };

  // --- the room: blackjack_room.cpp
  Spot& SpotAt(int seat) { return spots.at(seat); }
  bool Holds(const Guest& guest, int seat) const { return At(seat).get() == &guest; }
  std::vector<int> SeatsOf(const Guest& guest) const;
  std::vector<int> SeatsInPlay() const;
  template <class F>
  auto BySeat(F value) const;
  bj::PlayerInfo RecordOf(int seat) const;
  bj::RoomOwnerInfo OwnerInfo() const;
  bj::BlackJackCardInfo CardsOf(int seat);
  bj::BlackJackCardInfo DealerCards() const;
  bj::GameInfo GameSnapshot();
  template <class Snapshot>
  void FillSnapshot(Snapshot& snapshot);
  void Welcome(Guest&, const bj::BlackJackQuickStart_Req&, bj::BlackJackQuickStart_Ans&);
  void WelcomeBack(Guest&, const Kavrin::ReconnectGameServer_Req&,
                   Kavrin::ReconnectGameServer_Ans&);
  template <class R>
  void TakeSeat(Guest&, const R&, typename R::Answer&);
  void LeaveSeat(Guest&, const bj::BlackJackStandUp_Req&, bj::BlackJackStandUp_Ans&);
  bj::BlackJackStandUp_Ans GiveUpSeat(Guest& guest, int seat);
  void GiveUpReservedSeat(Guest& guest, int seat);
  void Cancel(Guest&, const Kavrin::ReservationCancle_Req&, Kavrin::ReservationCancle_Ans&);
  void ShowProfile(Guest&, const bj::BlackJackProfileInRoom_Req&, bj::BlackJackProfileInRoom_Ans&);

  // --- bets: blackjack_bets.cpp
  int64_t MaxBet() const { return setup.channel.stake * BlackjackRules::kMaxBetInStakes; }
  bj::ChipBettingInfo BetsOf(int seat);
  std::vector<int16_t> CompleteSeats() const;
  std::vector<int16_t> Streaks() const;
  void Bet(Guest&, const bj::BlackJackUserChipBetting_Req&, bj::BlackJackUserChipBetting_Ans&);
  int AddBet(Guest& guest, const bj::BlackJackUserChipBetting_Req& request, int64_t& amount);
  int RepeatBets(Guest& guest);
  void TakeBack(Guest& guest, int seat, size_t pot);
  void BetAsComputer(Guest& guest);
  Routine TakeBets();
  void CountIdleHands();

  // --- the hand: blackjack_table.cpp
  Routine Begin();
  int DrawFrom(std::deque<int>& script);
  int DrawFor(int seat);
  void Deal();
  Routine OfferEvenMoney();
  Routine OfferInsurance();
  Routine AwaitDecisions(double secondsToShow);
  bool TakeQuestion(const Guest& guest, int seat, bj::TBLACKJACKT_GAME_STATE phase);
  void DecideEvenMoney(Guest&, const bj::EvenMoneyDecide_Req&, bj::EvenMoneyDecide_Ans&);
  void DecideInsurance(Guest&, const bj::InsuranceDecide_Req&, bj::InsuranceDecide_Ans&);
  Routine Peek();
  bj::TurnButtonInfoList ActionsOf(int seat);
  bool Allows(int seat, bj::TURNBET_BUTTONTYPE action);
  void Act(Guest&, const bj::BlackJackUserTurn_Req&, bj::BlackJackUserTurn_Ans&);
  bj::TURNBET_BUTTONTYPE ComputersAction(int seat);
  Routine PlaySeat(int seat);
  double CarryOut(int seat, bj::TURNBET_BUTTONTYPE action);
  Routine PlayDealer();
  bj::GameResultUserInfo PayOut(int seat);
  void SendResult();
  Kavrin::GoldSavingUserData SaveBet(int seat);
  void SendAccountNotices(const Guest& guest);  // those that were asked for by name
  void End();
  Routine AllReport(bj::TBLACKJACKT_ANIEND_STATE animation);

  std::map<std::string, Record> records_;         // by player id
  std::deque<int> playerScript_, dealerScript_;   // the cards of a named situation
  std::optional<bj::TURNBET_BUTTONTYPE> action_;  // of the seat whose turn it is
  const Guest* asking_ = nullptr;                 // he gets an answer in place of the notice
  std::vector<int16_t> maxBetSeats_, allInSeats_;
  int cutCard_ = BlackjackRules::kCardsBehindCut;  // so many cards lie behind it
  int allWins_ = 0;
  double deadline_ = 0;  // of the betting time or the turn, as the clients were told
};

// A list with one entry for each seat.
template <class F>
auto BlackjackTable::BySeat(F value) const {
  std::vector<std::invoke_result_t<F, const Spot&>> values;
  for (const Spot& spot : spots) values.push_back(value(spot));
  return values;
}

}  // namespace client::practice
