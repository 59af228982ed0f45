#pragma once
// Taisai at the practice operator. After the bets some spots are drawn to pay double, and one to be
// lucky: who has a bet on it, and has staked enough in all, draws a prize of the lucky pot.
#include "practice/tables/table.h"
#include "practice/tables/taisai/taisai_rules.h"
#include "protocol/Kavrin/ReconnectGameServer_Req.h"
#include "protocol/taisai.h"

namespace client::practice::dice_game {

using namespace Kavrin::Taisai;

class TaisaiTable : public Table {
 public:
  explicit TaisaiTable(const TableSetup& setup);

  TTAISAI_GAME_STATE state{};
  int64_t StakeOf(const Guest& guest) const;

 private:
  // The table's record of a seated guest.
  struct Bettor {
    std::vector<BetInfo> bets, lastBets;  // in the order in which they were placed
    bool isComplete = false;
    int idleRounds = 0;
    TJACKPOT_TYPE prize{};
    MiniProfile record;

    int64_t Total() const;
    int64_t On(TBET_TYPE spot) const;
  };

  // --- the room
  template <class Entry>
  void DescribeRoom(const Guest& guest, Entry& entry);
  EnterPlayerInfo PlayerInfoOf(const Guest& guest) const;
  std::string OwnerId() const;
  int BettingSecondsLeft() const;
  void OnSat(Guest& guest, int seat) override;
  void OnStoodUp(Guest& guest, int seat) override;
  void OnReservationChanged(Guest& guest) override;
  void Welcome(Guest&, const TaisaiQuickStart_Req&, TaisaiQuickStart_Ans&);
  void WelcomeBack(Guest&, const Kavrin::ReconnectGameServer_Req&,
                   Kavrin::ReconnectGameServer_Ans&);
  void GetRoomInfo(Guest&, const TaisaiGetRoomInfo_Req&, TaisaiGetRoomInfo_Ans&);
  void CreateStart(Guest&, const TaisaiCreateStart_Req&, TaisaiCreateStart_Ans&);
  void ShowProfile(Guest&, const TaisaiProfileInRoom_Req&, TaisaiProfileInRoom_Ans&);
  void Emoji(Guest&, const TaisaiEmoji_Req&, TaisaiEmoji_Ans&);

  // --- bets
  int64_t MaxBet() const { return setup.channel.stake * 1000; }
  int BettingRefusal(const Guest& guest) const;
  int StakeRefusal(const Guest& guest, int64_t chips) const;
  void Place(Guest& guest, const BetInfo& bet);
  void Bet(Guest&, const TaisaiUserBetting_Req&, TaisaiUserBetting_Ans&);
  void Reset(Guest&, const TaisaiUserBettingReset_Req&, TaisaiUserBettingReset_Ans&);
  void Rebet(Guest&, const TaisaiUserRebetting_Req&, TaisaiUserRebetting_Ans&);
  void Complete(Guest&, const TaisaiUserBettingComplete_Req&, TaisaiUserBettingComplete_Ans&);
  void CancelComplete(Guest&, const TaisaiUserBettingCompleteCancel_Req&,
                      TaisaiUserBettingCompleteCancel_Ans&);
  void Bounce(Guest&, const TaisaiDiceBounce_Req&, TaisaiDiceBounce_Ans&);
  // A computer's request; returns the error code.
  template <class R>
  int Act(Guest& computer, void (TaisaiTable::*handler)(Guest&, const R&, typename R::Answer&),
          const R& request = {}) {
    typename R::Answer answer;
    (this->*handler)(computer, request, answer);
    return answer.errorCode;
  }

  // --- the round
  Routine PlayHand() override;
  Routine ShownByAll(TTAISAI_ANIEND_STATE animation, double limit);
  Routine TakeBets();
  Routine LetComputersBet();
  void PlaceComputersBets(Guest& computer);
  void DrawDoubleBonus();
  void DrawLuckySpot();
  TJACKPOT_TYPE DrawPrize(const Guest& guest);
  Routine ThrowDice();
  Routine LetComputerShake();
  void PayOut();
  GameResultUserInfo Settle(Guest& guest, const ThreeDice& dice);
  int64_t TakePrize(TJACKPOT_TYPE prize);
  JackPotInfo StartingPots() const;
  void SendExtras(Guest& guest);
  void CountIdleRounds(const std::vector<GuestPtr>& dealtIn);

  std::map<std::string, Bettor> bettors_;  // by player
  JackPotInfo pots_;
  std::vector<TBET_TYPE> doubled_;
  TBET_TYPE lucky_{};
  DiceInfo dice_;
  std::string shaker_;  // who may still throw the dice
  std::vector<DiceHistoryInfo> history_;
};

}  // namespace client::practice::dice_game
