#pragma once
// What seven-card poker, joker poker and Badugi share at the practice operator: the room
// (card_room.cpp), and the course of a hand with its bets and its result (card_room_hand.cpp).
#include "practice/tables/poker/hands.h"
#include "practice/tables/table.h"
#include "protocol/Kavrin/BETBUTTON_INDEX.h"
#include "protocol/Kavrin/BanishCancel_Req.h"
#include "protocol/Kavrin/BanishForce_Req.h"
#include "protocol/Kavrin/BanishVote_Req.h"
#include "protocol/Kavrin/Banish_Req.h"
#include "protocol/Kavrin/ButtonInfo.h"
#include "protocol/Kavrin/GameOverResult.h"
#include "protocol/Kavrin/GameStart_Req.h"
#include "protocol/Kavrin/MyBanishVote_Req.h"
#include "protocol/Kavrin/QuickStart_Req.h"
#include "protocol/Kavrin/ReconnectGameServer_Req.h"
#include "protocol/Kavrin/RoomHistory_Req.h"
#include "protocol/Kavrin/StartInfo.h"
#include "protocol/Kavrin/UserBetting_Req.h"
#include "protocol/Kavrin/UserProfile_InGame_Req.h"
#include "protocol/Kavrin/WindCardEnd_Req.h"

namespace client::practice {

class CardRoom : public Table {
 public:
  // A player's part in the running hand.
  struct Hand {
    GuestPtr guest;
    int seat = 0;
    std::vector<int> cards;
    std::vector<int> toCome;               // seven-card games: drawn at the start, dealt later
    std::array<int, 3> drawn{-1, -1, -1};  // Badugi: cards changed in each draw
    int64_t paid = 0, paidInRound = 0;
    int raises = 0;  // in this round
    bool hasActed = false, hasFolded = false;
  };

  explicit CardRoom(const TableSetup& setup);

  // In the order of their seats; empty between hands.
  const std::vector<Hand>& Hands() const { return hands_; }
  const Kavrin::GameOverResult& LastResult() const { return lastResult_; }

  // The game's own situations, and those that all three games share. `topHand` stacks the best hand
  // of the game. A stack goes to the first human player, and then to the others by their seats.
  static std::vector<Situation> SituationsWith(std::vector<Situation> own,
                                               std::vector<int> topHand);

 protected:
  static constexpr int kBackOfCard = 52, kInvalidState = 1;
  static constexpr int64_t kLossWarning = 1'000'000'000;  // reached only in the hand "losslimit"
  // Clients act by themselves after 5 s; the rest is for what they still have to show.
  static constexpr double kTurnSeconds = 10, kThinkingSeconds = 0.8;

  // --- what a game adds
  virtual void DrawCards(Hand& hand) = 0;  // at the start
  virtual void DescribeStart(const Hand* own, Kavrin::StartInfo& start) const = 0;
  virtual Routine PlayRounds() = 0;  // from the first cards to the showdown
  virtual HandValue Rank(std::span<const int> cards) const = 0;
  virtual std::vector<int> CardsAsOthersSee(const Hand& hand) const = 0;
  virtual int LowestJackpotHand() const = 0;
  virtual double ResultSeconds() const { return 5.6; }
  virtual void DescribeRoom(Kavrin::RoomInfo&) const {}

  // --- for the games
  Hand* HandOf(const Guest& guest);
  std::vector<Hand*> LiveFromBoss();  // who has not folded, in the order of play
  bool IsContested() const;
  Routine BettingRound();
  Routine DealShown(double seconds);  // until the clients have reported a deal that takes so long
  void ReportDeal(Guest& guest) { Report(guest, 0); }
  // Sends the current prompt to all guests, including those who enter or reconnect meanwhile.
  void Prompt(std::function<void(const Guest&)> tell);

  std::vector<Hand> hands_;
  Kavrin::PokerGame game_;  // for snapshots
  std::function<void(const Guest&)> prompt_;

 private:
  // What the room remembers of a seated guest.
  struct Regular {
    Kavrin::RoomGameRecord record;
    int64_t buyIn = 0;  // his stack, in a room with a buy-in
    int kicksLeft = 2;
  };

  // card_room.cpp
  void OnSat(Guest& guest, int seat) override;
  void OnLeft(Guest& guest) override;
  void OnOwnerChanged() override;
  bool IsAutomatic(const IRuxMsg& request) const override;
  void Welcome(Guest&, const Kavrin::QuickStart_Req&, Kavrin::QuickStart_Ans&);
  void WelcomeBack(Guest&, const Kavrin::ReconnectGameServer_Req&,
                   Kavrin::ReconnectGameServer_Ans&);
  void History(Guest&, const Kavrin::RoomHistory_Req&, Kavrin::RoomHistory_Ans&);
  void Profile(Guest&, const Kavrin::UserProfile_InGame_Req&, Kavrin::UserProfile_InGame_Ans&);
  void Kick(Guest&, const Kavrin::Banish_Req&, Kavrin::Banish_Ans&);
  void CancelKick(Guest&, const Kavrin::BanishCancel_Req&, Kavrin::BanishCancel_Ans&);
  void ForceOut(Guest&, const Kavrin::BanishForce_Req&, Kavrin::BanishForce_Ans&);
  void CallVote(Guest&, const Kavrin::BanishVote_Req&, Kavrin::BanishVote_Ans&);
  void Vote(Guest&, const Kavrin::MyBanishVote_Req&, Kavrin::MyBanishVote_Ans&);
  void HoldVote(const Guest& target);
  Kavrin::EnterRoomInfo Greet(const Guest& guest);
  Kavrin::UserGameInfoForEnterRoom Describe(const Guest& player, const Guest& viewer);
  Kavrin::GameUserInfo_Client UserInfoOf(const Guest& guest);
  Kavrin::BanStatus& BanStatusOf(const Guest& target);
  void CarryOutKicks();
  void SendAskedNotices(const Guest& guest);
  void SendJackpot(const Guest& guest);
  int64_t Stack(const Guest& guest);  // what he can bet
  void Pay(const Guest& guest, int64_t amount);
  void BuyIn(const Guest& guest);

  // card_room_hand.cpp
  Routine PlayHand() override;
  Routine WaitForStart() override;
  void Start(Guest&, const Kavrin::GameStart_Req&, Kavrin::GameStart_Ans&);
  void Dealt(Guest&, const Kavrin::WindCardEnd_Req&, Kavrin::WindCardEnd_Ans&);
  void DealFirstCards();
  void Put(Hand& hand, int64_t amount);
  int64_t Pot() const;
  int64_t ToCall(const Hand& hand) const;
  Kavrin::ButtonInfo Offer(const Hand& hand);
  Routine BettingTurn(Hand& hand);
  void Bet(Guest&, const Kavrin::UserBetting_Req&, Kavrin::UserBetting_Ans&);
  static bool HasTimedOut(const Kavrin::UserBetting_Req& fold);
  Kavrin::BETBUTTON_INDEX ComputersBet(const Hand& hand);
  void Act(Hand& hand, Kavrin::BETBUTTON_INDEX button);
  void Settle();
  Kavrin::GameOverInfo ResultOf(const Hand& hand, int64_t won, int64_t returned);
  void AddAskedExtras(const Guest& guest, Kavrin::GameOverInfo& result);
  void NoteHistory(const Kavrin::KeyString& winningHand);

  std::map<const Guest*, Regular> regulars_;
  std::vector<Kavrin::BanStatus> bans_;
  Kavrin::RoomHistory history_;
  Kavrin::GameOverResult lastResult_;
  int64_t jackpot_, allPots_ = 0;
  int startSeat_ = -1;       // may press the start button, and is the first boss
  bool isStarted_ = false;   // he has
  Hand* bettor_ = nullptr;   // whose bet is awaited
  bool isArranged_ = false;  // a hand that was asked for: computers stay in it
};

}  // namespace client::practice
