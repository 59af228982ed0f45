#pragma once
#include "app/base/singleton.h"
#include "engine/ui/describable.h"
#include "tables/holdem/holdem_messages.h"

namespace client {

class FxLevelUp;
class HoldemBetButtonManager;
class HoldemBlindIcon;
class HoldemChip;
class HoldemCommunityCard;
class HoldemJackpot;
class HoldemMyPlayer;
class HoldemPlayer;
class HoldemPotManager;
class HoldemWinJokboFx;
class ObjectPool;
struct LevelUpCommand;

// The seats and everything on the Hold'em table, and the routines that show a hand's phases.
//
// The own seat is always in the middle of the screen's seats (3 of 5, 5 of 9), and the server's
// seats are rotated around it once, at entry.
class HoldemGameManager : public MonoSingleton<HoldemGameManager>, public Describable {
  COMPONENT(HoldemGameManager, MonoSingleton<HoldemGameManager>)
 public:
  using Seats = std::vector<Ref<HoldemPlayer>>;
  using Anchors = std::vector<Ref<SceneObject>>;  // by seat on screen
  static constexpr int kMainPotIndex = 1;         // of a result; the side pots follow

  Ref<HoldemMyPlayer> MyPlayer;
  Ref<HoldemJackpot> JackPot;
  Ref<Animator> AniWaitingGame;  // shown while the player has no part in the hand
  Ref<HoldemBetButtonManager> BetBtnMng;
  Ref<HoldemPotManager> PotMng;
  Ref<HoldemBlindIcon> BigBlind, SmallBlind;
  Ref<SceneObject> DealerIcon, ShowdownFx;
  Ref<Animator> AniShowdownShake;
  Ref<ObjectPool> ChipPool;
  Ref<SceneObject> TotalChipPot, CardFlopStartPosition, FoldCardTrans;
  Ref<SceneObject> PlayerWinFxRoot, ShowMyCardRoot;
  Ref<SceneObject> ComCardStartRoot, ComCardEndRoot;  // parents before and after the deal
  std::vector<Ref<HoldemCommunityCard>> ComCardArr;
  std::vector<Ref<HoldemWinJokboFx>> WinJokboFxArr;  // from the straight to the royal flush
  Anchors Player5ModeTransArr, Player9ModeTransArr;
  Anchors Player5ChipPositionArr, Player9ChipPositionArr;
  Anchors Player5BlindIconPositionArr, Player9BlindIconPositionArr;
  Anchors Player5DealerIconPositionArr, Player9DealerIconPositionArr;
  Ref<SceneObject> FamilyRoomBG, Coin5PlayerBG, Coin9PlayerBG, Chip5PlayerBG, Chip9PlayerBG;
  Ref<SceneObject> VSChipBG, VSCoinBG;
  Ref<FxLevelUp> _fxLevelUpTemplate;

  Seats PlayerList;                   // in the order of the screen
  std::vector<int64_t> ChipUnitList;  // smallest first
  // --- the running hand
  THOLDEM_ANIEND_STATE BetState{};
  Ref<HoldemPlayer> CurTurnPlayer, LastTurnPlayer;
  TBET_BUTTONTYPE LastTurnBetType{};
  bool IsReserveBet = false;
  bool IsOpenRiverCard = false;
  std::vector<Holdem::PotInfo> ListPotsInfo;  // as last reported, until they are drawn
  Msg<Holdem::HoldemGameShowDown_Ntf> HoldemGameShowDown_Ntf;
  Msg<Holdem::CommunityCardsInfo_Ntf> AllOpenCommunityCardsInfo_Ntf;  // of an all-in run-out

  // --- entry and seats
  void Init();
  void SetRoomEnterInfo();  // shows the hand that the snapshot has caught
  void SetMyPlayer(const Holdem::HoldemTakeSeatMyInfo_Ntf& m);
  bool SetOtherPlayer(const Holdem::HoldemTakeSeatOtherUser_Ntf& m);  // false: no such free seat

  // --- look-ups. What is not found is logged.
  Ref<HoldemPlayer> FindPlayer(std::string_view playerId) const;
  Ref<HoldemPlayer> FindPlayerUISeatNum(int uiSeatNum) const;
  Ref<HoldemPlayer> FindPlayerServerSeatNum(int serverSeatNum) const;
  Ref<HoldemPlayer> FindWinner(const Holdem::PotResultChipInfo& pot) const;
  Seats GetPlayingPlayerList() const;
  Seats GetRoomJoinPlayerList() const;
  Ref<SceneObject> GetChipTransform(int uiSeatNum) const;
  static std::string GetWinJokboString(THOLDEMJOKBO jokbo);

  // --- chips
  Ref<HoldemChip> AllocChip();
  void DeallocChip(const Ref<HoldemChip>& chip);
  static std::vector<int64_t> ChipUnitsOf(bool isGold, int64_t smallBlind);
  int64_t GetMinChipUnit();  // fills ChipUnitList

  // --- betting turns
  void RefreshBtnList(const Holdem::HoldemBettingStart_Ntf& m);
  void HoldemBettingStart_Ntf(const Holdem::HoldemBettingStart_Ntf& m);
  // True once for each turn that the server has given the player, so that one request goes out.
  bool TakeOwnTurn() { return std::exchange(isOwnTurnOpen_, false); }
  bool ReopenOwnTurn();  // the server has refused what he did; false: his turn is over
  void EndOwnTurn() { ownTurn_ = nullptr; }  // it has announced what he did

  // --- the phases (holdem_streets.cpp). The first five end with their report to the server.
  Routine CorGameStart(Msg<Holdem::HoldemGameStart_Ntf> m);
  Routine CorCardFreeFlop(Msg<Holdem::HandCardsInfo_Ntf> m);
  Routine CorCardFlop(Msg<Holdem::CommunityCardsInfo_Ntf> m);
  Routine CorCardTurn(Msg<Holdem::CommunityCardsInfo_Ntf> m);
  Routine CorCardRiver(Msg<Holdem::CommunityCardsInfo_Ntf> m);
  Routine CorAllOpenCommunityCardCard(Msg<Holdem::CommunityCardsInfo_Ntf> m);
  Routine CorGameResult(Msg<Holdem::HoldemGameResult_Ntf> m);
  Routine CorSumAllBettingChip();
  Routine CorShowBlindIcon(int bigUiSeatNum, int smallUiSeatNum);
  void SetMyMadeJokbo(const Holdem::CommunityCardsInfo_Ntf& m);
  void SetWinMadeFx(const Holdem::HoldemGameResult_Ntf& m);
  void RiverOpenSound();
  void ClearCard();
  void Clear();

  void Describe(Description& out) override;
  std::string MarksInWords(const HoldemPlayer& seat) const;  // dealer and blinds

 protected:
  void OnEnabled() override;

 private:
  void CreateSeats();
  void CreateOtherSeat(int uiSeatNum);
  void SetSeatNum();
  Ref<HoldemPlayer> FreeSeatOf(const Holdem::PlayerInfo& info) const;
  void SetBG();
  void ShowJackpotIfOffered();
  void ShowDealer(std::string_view playerId);
  void RestoreBlind(HoldemBlindIcon& icon, std::string_view playerId);
  void RestoreHoleCards(const Holdem::GameInfo& game, THOLDEM_GAME_STATE state);
  void RestoreOwnHand(THOLDEM_GAME_STATE state);
  void RestoreBoard(const std::vector<int>& cards, THOLDEM_GAME_STATE state);
  void OnBettingStartArrived(Msg<Holdem::HoldemBettingStart_Ntf> m);
  void DropCheckThatCosts(const Holdem::HoldemBettingStart_Ntf& m);
  void OnLevelUpCommand(const LevelUpCommand& command);

  Ref<SceneObject> BlindPlace(int uiSeatNum) const;
  Ref<HoldemPlayer> NoteBlind(const HoldemBlindIcon& icon, std::string_view playerId);
  void StartBlind(HoldemBlindIcon& icon, std::string_view playerId);
  int64_t ShowForcedBets(const Holdem::HoldemGameStart_Ntf& m);  // answers their sum
  void OffBettingCalls();
  Routine OpenStreet();
  void DealToBoard(size_t index, const std::vector<int>& cards, std::string_view pose);
  void LayOnBoard(size_t index);
  Routine DealFlop(std::vector<int> cards);
  Routine DealTurn(std::vector<int> cards);
  void NoteWinnings(const Holdem::HoldemGameResult_Ntf& m);
  void NameRunOutHands();
  Routine ShowWinningHand(Msg<Holdem::HoldemGameResult_Ntf> m);
  void ShowChanceMarkers(const Holdem::HoldemGameResult_Ntf& m);

  bool isOwnTurnOpen_ = false;
  Msg<Holdem::HoldemBettingStart_Ntf> ownTurn_;  // null: it is not his turn
  Ref<HoldemPlayer> dealerSeat_, smallBlindSeat_, bigBlindSeat_;
  Ref<FxLevelUp> _fxLevelUp;
};

}  // namespace client
