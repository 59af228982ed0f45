#pragma once
// The practice operator's Hold'em: the room (holdem_room.cpp), the course of a hand
// (holdem_hand.cpp) and its betting (holdem_betting.cpp).
#include "practice/tables/holdem/holdem_rules.h"
#include "practice/tables/table.h"
#include "protocol/Kavrin/BanishCancel_Req.h"
#include "protocol/Kavrin/Banish_Req.h"
#include "protocol/Kavrin/QuickStart_Req.h"
#include "protocol/Kavrin/REASON_OUTROOM.h"
#include "protocol/Kavrin/ReconnectGameServer_Req.h"
#include "protocol/holdem.h"

namespace client::practice {

namespace Holdem = Kavrin::Holdem;

class HoldemTable : public Table {
 public:
  using Action = Holdem::TBET_BUTTONTYPE;
  using State = Holdem::THOLDEM_GAME_STATE;
  static constexpr double kTurnSeconds = 15;

  explicit HoldemTable(const TableSetup& setup);

  State CurrentState() const { return state_; }
  bool IsTurnOf(const Player& player) const { return bettor_ && bettor_->guest->player == &player; }
  const Holdem::HoldemGameResult_Ntf& LastResult() const { return result_; }
  int refusedBets = 0;  // out of turn, or against the rules

 private:
  static constexpr int64_t kJackpotInStakes = 1000;  // what it starts from

  // A player's part in the running hand.
  struct Hand : Stake {
    GuestPtr guest;
    int seat = 0;
    std::vector<int> cards;
    int64_t paidInStreet = 0;
    int64_t won = 0;
    bool hasActed = false;  // since the last full raise

    bool CanBet() const { return !hasFolded && !isAllIn; }
  };
  // What the room remembers of a seated guest.
  struct Regular {
    Holdem::MiniProfile profile;
    std::vector<Holdem::MiniGameResult> lastHands;  // the latest first
    Kavrin::BanStatus ban;
    int64_t keptBack = 0;  // of his balance, in a room with a buy-in
  };

  // --- the room
  void Welcome(Guest&, const Kavrin::QuickStart_Req&, Kavrin::QuickStart_Ans&);
  void WelcomeBack(Guest&, const Kavrin::ReconnectGameServer_Req&,
                   Kavrin::ReconnectGameServer_Ans&);
  template <class Snapshot>
  void Describe(const Guest& viewer, Snapshot& snapshot);
  Kavrin::EnterRoomInfo CardRoomInfo() const;
  Holdem::GameInfo GameInfoFor(const Guest& viewer) const;
  Holdem::PlayerInfo PlayerInfoOf(const Guest& guest) const;
  std::vector<Holdem::PlayerInfo> SeatedPlayers() const;
  Holdem::RoomOwnerInfo OwnerInfo() const;
  Kavrin::TCHIP_TYPE ChipType() const;
  void OnSat(Guest& guest, int seat) override;
  void OnStoodUp(Guest& guest, int seat) override;
  void OnReservationChanged(Guest& guest) override;
  void OnOwnerChanged() override;
  bool IsAutomatic(const IRuxMsg& request) const override {
    return request.GetMessageId() == Holdem::HoldemAnimationEnd_Req::msgid_;
  }
  void RoomProfile(Guest&, const Holdem::HoldemRoomProfileInRoom_Req&,
                   Holdem::HoldemRoomProfileInRoom_Ans&);
  void PlayerProfile(Guest&, const Holdem::HoldemPlayerProfileInRoom_Req&,
                     Holdem::HoldemPlayerProfileInRoom_Ans&);
  void Kick(Guest&, const Kavrin::Banish_Req&, Kavrin::Banish_Ans&);
  void CancelKick(Guest&, const Kavrin::BanishCancel_Req&, Kavrin::BanishCancel_Ans&);
  std::vector<Kavrin::BanStatus> Bans() const;
  void CarryOutKicks();
  void NoteRecords();
  void SendAskedNotices(const Guest& guest);
  void Expel(Guest& guest, Kavrin::REASON_OUTROOM reason);

  // --- money
  int64_t Stack(const Guest& guest) const;  // what he plays with: his balance, or his buy-in
  void BuyIn(const Guest& guest);
  void SettleJackpot();
  void TellJackpot(const Guest& guest);

  // --- a hand
  Routine PlayHand() override;
  Routine Shown(Holdem::THOLDEM_ANIEND_STATE animation, double seconds);
  void ArrangeSidePots();
  void DealIn();
  void PostBlinds();  // and the antes
  void SendHoleCards();
  void SendBoard(size_t count, bool isRunOut);
  Routine ShowDown();
  void PayPots();
  void PayPot(const Pot& pot, int16_t potIndex);
  void SendResult();
  void ShowCards(Guest&, const Holdem::HoldemHandShow_Req&, Holdem::HoldemHandShow_Ans&);
  void Show(const Hand& hand);
  const Hand* HandOf(const Guest& guest) const;  // null: he was not dealt in
  HoldemHand BestOf(const Hand& hand) const;
  Holdem::HandCardsInfo CardsOf(const Hand& hand, bool isOpen) const;
  Holdem::HandCardsInfos LiveCards() const;
  Holdem::BettingInfo BetOf(const Hand& hand, int64_t chips) const;
  std::vector<Pot> Pots() const;
  std::vector<Holdem::PotInfo> PotInfos() const;
  bool IsContested() const;

  // --- betting
  Routine BettingRound(State state, size_t first);
  Routine Turn(Hand& hand);
  bool OwesAction(const Hand& hand) const;
  bool HasRivalWithChips(const Hand& hand) const;
  Holdem::BattingButtonInfoList ButtonsOf(const Hand* hand) const;
  std::optional<int64_t> CostOf(const Hand& hand, Action action) const;  // none: not allowed
  void TellTurn(const Guest& guest);
  void Bet(Guest&, const Holdem::HoldemUserBetting_Req&, Holdem::HoldemUserBetting_Ans&);
  Action ComputersAction(const Hand& hand);
  void Act(Action action, bool isReserve);
  void Put(Hand& hand, int64_t chips);
  void ReturnUncalledBet();

  State state_ = State::THOLDEM_GAME_STATE_WAIT;
  std::vector<Hand> hands_;  // clockwise, ending with the dealer; empty between hands
  std::vector<int> board_;
  size_t openCards_ = 0;
  int dealerSeat_ = -1;
  size_t smallBlind_ = 0, bigBlind_ = 0;  // indexes of hands
  Hand* bettor_ = nullptr;
  int64_t toMatch_ = 0, lastRaise_ = 0;  // in this street
  bool isArranged_ = false;              // a hand that was asked for: computers stay in it
  Holdem::HoldemGameResult_Ntf result_;

  std::map<const Guest*, Regular> regulars_;
  Holdem::RoomProfile profile_;
  uint64_t allPots_ = 0;
  int64_t jackpot_;
  int kicksLeft_;  // of the owner
};

}  // namespace client::practice
