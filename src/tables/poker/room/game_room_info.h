#pragma once
// The seven-card, joker or Badugi room that the player sits in or watches. It outlives the table's
// scene, and redraws through the controller that has registered itself.
//
// A "seat" is the server's number. A "position" is a place on the screen: 0 is the player's own.
#include "app/base/singleton.h"
#include "protocol/Kavrin/BETBUTTON_INDEX.h"
#include "protocol/Kavrin/BETBUTTON_STATE.h"
#include "protocol/Kavrin/ButtonInfo.h"
#include "protocol/Kavrin/DistCardUser.h"
#include "protocol/Kavrin/EnterRoomInfo.h"
#include "protocol/Kavrin/GameResult.h"

namespace Kavrin {
struct BDCardExchange_Ntf;
struct BettingTurn;
struct ChannelConfigInfo;
struct DistCard_Ntf;
struct GameOverInfo;
struct SelectedCard;
struct StartInfo;
struct UserBetting_Ntf;
}  // namespace Kavrin

namespace client {

using Kavrin::BETBUTTON_INDEX;
using Kavrin::BETBUTTON_STATE;

class BadugiGameController;
class GameController;
enum class EFF_POS : int;
enum class GENDERTYPE : int;

enum class BADUGI_CUTTING_TYPE : int { TYPE_MORNING, TYPE_AFTERNOON, TYPE_NIGHT };

// What the client itself keeps of an occupied seat during a hand.
struct PlayerAddInfo {
  int SeatNum = -1;
  bool ThisGameJoin = false;  // takes part in the hand
  bool ThisGameDie = false;   // has folded
  int64_t BetMoney = 0;       // in this round
  int GetCard = 0;            // how many cards it holds
  GENDERTYPE AvataGender{};
};

// One deal, or one half of a Badugi exchange, for the controller to play.
struct DistCardActionInfo {
  int Round = 0;
  int ISHidde = 0;    // 1: the player's own card comes under a cover
  std::string Jokbo;  // the name of his hand afterwards, translated
  int nJokbo = -1;    // its code
  int StartSeatNum = -1;
  int BD_ChangeNum = -1;                           // -1: no exchange
  bool InCard = true;                              // false: the cards leave their seat
  int RemainCard = 0;                              // in the deck
  std::vector<Kavrin::DistCardUser> DistUserList;  // one entry for each card
  std::vector<int> OrderedCardList;                // Badugi: the player's hand, sorted
  std::vector<int> AutoExCardList;                 // Badugi: the cards he is advised to exchange
};

class GameRoomInfo : public MonoSingleton<GameRoomInfo> {
  COMPONENT(GameRoomInfo, MonoSingleton<GameRoomInfo>)
 public:
  using Player = Kavrin::UserGameInfoForEnterRoom;
  using ButtonOrder = std::vector<BETBUTTON_INDEX>;

  float JackpotShowTime = 4.5f;
  Kavrin::EnterRoomInfo RoomInfo;
  std::vector<PlayerAddInfo> AddInfo;
  std::vector<int> MyCardList;
  std::vector<int> BD_LastAutoExCardList;
  int MySeatNum = -1;  // -1: watching, or in no room
  int CurrentTurnSeatNum = -1;
  int LastTurnSeatNum = -1;  // of the last bet
  std::string MyScoreName;
  int MyScoreCode = -1;
  int CurrentSection = -1;  // the Badugi draw round, 0 to 2
  int64_t TotalBetMoney = 0, TotalCallMoney = 0, JackpotMoney = 0;
  int gameStartSeatNum = -1;  // may press the start button
  int PreMadeJokboCode = -1;  // the last hand that had its effect
  std::vector<Kavrin::GameResult> PopupInfo_WinHistory;
  int64_t PopupInfo_MaxPotMoney = 0, PopupInfo_AvgPotMoney = 0;
  int64_t PopupInfo_GameCount = 0, PopupInfo_UserCount = 0;
  Ref<GameController> pGameController;
  bool NewTurnStart = false;    // the next betting turn opens a round
  bool NeedRoomReload = false;  // the controller has yet to draw the room it entered
  std::vector<int> WinnerList;
  // A bet that was chosen ahead of the player's turn.
  BETBUTTON_INDEX BetReserve_Code = BETBUTTON_INDEX::BETBUTTON_NONE;
  BETBUTTON_STATE BetReserve_State = BETBUTTON_STATE::BETBUTTON_STATE_NORMAL;
  int64_t BetReserve_Money = 0;
  int BetReserve_RawCode = 0;
  // An exchange that was chosen ahead of his turn.
  int BD_ReserveChange_Num = -1;
  std::vector<int> BD_ReserveChange_PosIndex, BD_ReserveChange_CardIndex;
  bool BD_ThisChangeTurnComplete = false;  // he has chosen in this round
  bool BD_MyChangeCardComplete = false;    // no further request may go out in this turn
  bool ThisRoomGameJoined = false;         // he has played a hand here
  bool ThisGameStart = false;              // the card selection is over
  int addRankPoint = 0;

  // --- the room
  int64_t RoomNum() const { return RoomInfo.ri.roomNum; }
  int GameCode() const { return RoomInfo.ri.gameCode; }
  bool IsFreeRoomNow() const { return RoomInfo.ri.channel == 1; }
  bool IsPrivateRoomNow() const;
  bool Is1VS1RoomNow() const;
  bool IsGOLDRoomNow() const;
  bool IsGOLDAndMoreThanPlyerRoomNow(int number) const;
  bool IsGoldTypeGame() const;  // it plays for chips
  bool IsDuelRoom() const;      // one-to-one or gold friend: these offer the MAX bet
  bool HasBuyIn() const { return RoomInfo.ri.buyinMoney > 0; }
  // Null if there is none. The first form goes by this room's type.
  const Kavrin::ChannelConfigInfo* GetHoldemChannelConfig(int channelCode) const;
  static const Kavrin::ChannelConfigInfo* GetHoldemChannelConfig(Kavrin::GAMEROOM_TYPE roomType,
                                                                 int channelCode);
  // Whether the room's channel has a bet in its first round; none if the channel is unknown.
  std::optional<bool> BetsInFirstRound() const;
  void RefreshJackpotMoney(int64_t amount);
  void RefreshJackpotMoney() const;
  void Request_ExitRoom() const;
  void OneGame_Initialize();  // before each hand
  void OutRoom_Initialize();  // forgets the room
  void ExitRoom() { OutRoom_Initialize(); }

  // --- seats
  int TransSeatNumber(int seat) const;  // to its position
  bool IsMe(int position) const { return position == TransSeatNumber(MySeatNum); }
  int GetMySeatNumber() const;
  int ReturnPlayerSeatNumber(std::string_view pid) const;  // -1: not seated
  Player* GetPlayerInfo(int seat);
  Player* FindPlayerInfo(std::string_view pid) {
    return GetPlayerInfo(ReturnPlayerSeatNumber(pid));
  }
  bool IsInGame(int seat) { return GetPlayerInfo(seat) != nullptr; }
  bool MayKick() const;  // the room's owner, who has kicks left and has played a hand here
  int ReturnPlayerCount() const { return static_cast<int>(RoomInfo.uiGame.size()); }
  void CheckStartButton();
  void SettingRoomBoss(int seat);
  void ExitReserve(std::string_view pid, bool reserved) const;
  void Show_Emoticon(int seat, int imageNo) const;

  // --- players
  void MakeAllPlayerAddInfo();
  // The player's whole balance in the room's currency, as a notice other than a result tells it.
  void TakeMyBalance(int64_t balance);
  // Of the account: what he plays for here, and everything else.
  void TakeMyStack(const Kavrin::GameOverInfo& info) const;
  void TakeMySavings(const Kavrin::GameOverInfo& info) const;
  void AddPlayerInfo(const Kavrin::GameUserInfo_Client& ui, int seat);
  void AddPlayerInfo(const Player& info);
  void RemovePlayerInfo(std::string_view pid);
  void RemovePlayerInfo(int seat);
  void UpdatePlayerInfo(const Kavrin::GameOverInfo& info, int64_t bet, bool refreshNow,
                        bool refreshGold);
  void UpdatePlayerInfo(int seat, int64_t money, int64_t bet, int64_t buyinMoney, bool refreshNow,
                        bool refreshGold, bool lossLimit);
  static bool IsAtLossLimit(const Kavrin::GameUserInfo_Client& ui);

  // --- a seat's part in the hand. An empty seat ignores the changes.
  PlayerAddInfo* GetPlayerAddInfo(int seat);
  void RemovePlayerAddInfo(int seat);
  void UpdatePlayerThisGameJoinInfo(int seat, bool joined);
  void UpdatePlayerThisGameDieInfo(int seat, bool folded);
  void UpdatePlayerGetCountInfo(int seat, int count);
  void UpdatePlayerBetMoneyInfo(int seat, int64_t amount, bool refreshNow);
  bool IsThisGameJoin(int seat);
  bool IsThisGameDie(int seat);
  bool IsDieInGame() { return IsThisGameDie(MySeatNum); }
  bool IsPlayingHand() { return IsThisGameJoin(MySeatNum) && !IsDieInGame(); }
  int ReturnPlayerGetCountInfo(int seat);
  void InitializePlayerAddInfo();
  void InitializePlayerBetMoneyInfo();

  // --- clips: each goes in its next frame
  static void RemoveAllAnimationClips();
  static void RemoveAllBetImages();
  static void RemoveAllBetImages(int position);  // its results as well

  // --- dealing and betting
  void StartGame(int64_t roomNum, const Kavrin::StartInfo& info, bool goldenStageActive);
  void DistCard(const Kavrin::DistCard_Ntf& deal);
  const ButtonOrder& BetButtonsOf(const ButtonOrder& chosen) const;  // those that this room shows
  void StartBettingTurn(const Kavrin::BettingTurn& turn, const ButtonOrder& order);
  void UserBetting(BETBUTTON_INDEX button, BETBUTTON_STATE state, int rawCode, int64_t amount);
  // After the server has refused his bet. False: his turn is over.
  bool OfferTurnAgain(const ButtonOrder& order);
  Routine ShowUserBetting(Msg<Kavrin::UserBetting_Ntf> m);
  void SetFreeBetReserveInfo();
  void PlayRemainTimeAnimation(int position) const;
  void RemoveRemainTimeAnimation(int position) const;
  static void PlayBettingSound(BETBUTTON_INDEX button, BETBUTTON_STATE state, bool hidden);

  // --- the card selection of the seven-card games
  void SP_ShowSelectCardWindow(bool show) const;
  void SP_Set_DropAndShowCard(int seat, int dropIndex, int showIndex);
  void SP_SelectedAllCardInfo(const std::vector<Kavrin::SelectedCard>& selected);

  // --- the draws of Badugi
  void BD_StartCardChangeTurn(int round, int seat, int boss);
  void BD_SendCardChangeInfo(int count, std::vector<int> positions, std::vector<int> cards);
  bool BD_OfferExchangeAgain();  // the same for his choice
  void BD_ShowChangeCardInfo(const Kavrin::BDCardExchange_Ntf& exchange);
  void BD_ShowCardChangeAnimation(int position, int round, int count) const;
  void BD_ShowChangeCardNum(int position, int round, int count) const;
  void BD_SendCardChangeEnd() const;
  static void PlayCutSound(int count);
  void PlayCuttingStageSound(BADUGI_CUTTING_TYPE stage);

  // --- made hands and results
  void CheckAndShowMadeEffect(int code);
  void SP_ShowMadeAnimation();
  void BD_ShowMadeAnimation();
  static bool IsSuperCode(int gameCode, int code);
  void PlaySuperScoreAnimation(int gameCode, int code, int64_t amount) const;
  void PlayJackpotAnimation(int gameCode, int64_t amountWon, int64_t jackpot, Vec3 position,
                            Vec3 scale, EFF_POS layer) const;
  void PlayWinAnimation(int position, const Kavrin::GameOverInfo& info) const;
  void ShowGameResult_UpdateUserInfo(const Kavrin::GameOverInfo& info);
  void SettingWinnerList(std::vector<int> seats);
  bool IsWinner(int seat) const { return std::ranges::count(WinnerList, seat) > 0; }

 private:
  Ref<BadugiGameController> Badugi() const;  // none at the other tables
  bool IsDrawn(int position) const;          // the room and the controller both have it
  static void CloseProfilesOf(std::string_view pid);
  void ResetHand();
  void SetMyBalance(int64_t amount) const;
  void DealFirstCards(const Kavrin::StartInfo& info, DistCardActionInfo& deal);
  void TakeAntes(const Kavrin::StartInfo& info);
  void StartMyBettingTurn(const Kavrin::BettingTurn& turn, const ButtonOrder& order);
  void StartOthersBettingTurn(const Kavrin::BettingTurn& turn, const ButtonOrder& order);
  void OfferButtons(const Kavrin::ButtonInfo& offer, const ButtonOrder& order, bool toReserve);
  void ShowFold(int seat);
  int SectionOfExchange(int seat);
  void EndMyExchange(BadugiGameController& badugi);
  void PlayExchange(const Kavrin::BDCardExchange_Ntf& exchange, int round);
  void ShowMadeClip(std::string_view name) const;

  std::optional<Kavrin::ButtonInfo> openOffer_;  // of his turn, until his bet is announced
};

}  // namespace client
