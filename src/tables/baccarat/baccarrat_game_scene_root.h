#pragma once
// The Baccarat table. It has no state machine of its own: each notice of the server becomes a step,
// and a seated player reports when he has seen a phase. README.md beside this file has the map.
#include "app/navigation/scene_root.h"
#include "startup/game_start_manager.h"
#include "tables/baccarat/baccarat_data.h"
#include "tables/base/common_messages.h"

namespace Kavrin {
enum class ROOM_REQUEST_TYPE : int32_t;
}  // namespace Kavrin

namespace client {

class Bct_ButtonChip;
class Bct_MiniProfile;
class Bct_User;
class BctCardOpen;
class BctDropDownMenu;
class Bet_ContentsMoney;
class Button_Cancle_Book;
class Chips_Position;
class DealingShou;
class Eft_bct_cardnumber;
class Eft_bct_timer;
class Eft_cardzoom;
class Eft_CardZoomThird;
class FxLevelUp;
class game_roomNumber;
class MoneyReceiver;
class ProcScript;
class ScoreBoardShowHideScript;
class Shaker;
class ShowHideScript;
struct LevelUpCommand;

class BaccarratGameSceneRoot : public SceneRootBase {
  COMPONENT(BaccarratGameSceneRoot, SceneRootBase)
 public:
  using Cards = std::vector<bct::BaccaratCard>;
  template <class T>
  using Refs = std::vector<Ref<T>>;

  // --- state
  BaccaratData Data;
  Ref<ProcScript> _procScript;
  Ref<ProcScript> _procScript_CardOpen;  // turns the first four cards while the deal waits for it
  bool IsSelectYukme = false, IsSimpleView = false, IsAutoOpen = false;  // of the score board
  // After an entry in the middle of a round: the next deal, or result, is not presented.
  bool dealCard_ForcEnd = false, result_ForcEnd = false;
  int correctionBetTime = -1;        // seconds of the next betting time that loading has used up
  bool showCancelReserveBtn = true;  // false: a leave that gets reserved is not announced
  int16_t curCard = 0, maxCard = 0;  // left in the shoe, and its size
  std::array<bool, 12> bet_ButtonFlag{};  // by TBUTTON_TYPE: may show while betting is open
  std::array<bool, 4> rebetEvt{};  // for attribution: Player bet and rebet, Banker bet and rebet
  float chipBringTime = 0.4f;
  Ref<Bct_ButtonChip> clickBetCoin;
  Msg<bct::BaccaratCardDeal_Ntf> CardDealNtf;  // the last one

  Event<const bct::Road&> AfterAddRoad;
  Event<> AfterReceiveSuffle, AfterBettingStart;
  Event<> AfterReEntry;  // the shoe's road has been replaced

  // --- views: the room
  Ref<game_roomNumber> game_RoomNumber;
  Ref<Text> Text_MinMax, Text_Round_Num, Text_Remain_CardNum;
  Ref<SceneObject> Emblem_Root, Panel_AllwaysEvent, ProfileRoot;
  Refs<SceneObject> Emblem_Image;  // by channel, from 1
  Ref<Animator> Toast_1, Toast_2;
  Ref<Shaker> Panel_Shake;
  // --- by seat
  Ref<SceneObject> PlayersRoot;
  Refs<Bct_User> bct_User;  // loaded at creation
  Refs<SceneObject> bct_Button_Join, bct_Button_JoinOff, bct_Button_Closed, maxwinSpot;
  Refs<Button> bct_Button_Close, bct_Button_Open;
  Ref<FxLevelUp> FxLevelUpPrefab;
  // --- betting; lists are by spot
  Refs<Chips_Position> chips_Position;
  Refs<SceneObject> bet_Contents, Image_Sign;
  Refs<Bet_ContentsMoney> bet_ContentsMoney;
  Refs<Animator> eft_bct_bettingturn, eft_bct_touch, Eft_bct_resultInSpot;
  Refs<SceneObject> Bet_Button;  // by TBUTTON_TYPE
  Refs<Bct_ButtonChip> bct_ButtonChip;
  Ref<SceneObject> Button_Pass_Off;
  Ref<Text> bct_AutoPass;
  Ref<Eft_bct_timer> eft_bct_timer;
  // --- cards; lists are by the card's place in its hand
  Ref<DealingShou> Eft_bct_dealingchu;
  Ref<Animator> Eft_bct_cardshuffle, Eft_bct_yellowfly, Eft_bct_dimd;
  Refs<Animator> Eft_bct_cardfly_Player, Eft_bct_cardfly_Banker;
  Refs<BctCardOpen> panel_CardP, panel_CardB;
  Ref<Eft_bct_cardnumber> Eft_bct_cardnumber_P, Eft_bct_cardnumber_B;
  Ref<Eft_cardzoom> Eft_cardzoom_p, Eft_cardzoom_b;
  Ref<Eft_CardZoomThird> Eft_cardzoom_p3, Eft_cardzoom_b3;
  Ref<Animator> Eft_bct_ppair, Eft_bct_bpair, Eft_bct_natural_P, Eft_bct_natural_B;
  Ref<Animator> Eft_bct_playerwin, Eft_bct_bankerwin, Eft_bct_tie, Eft_bct_s6, Eft_bct_maxwin;
  // --- panels
  Ref<ShowHideScript> DropdownMenu, Bct_Emoticon, Notice_Watching, RuleChart;
  Ref<BctDropDownMenu> bctDropDownMenu;
  Ref<Button_Cancle_Book> button_Cancle_Book;
  Ref<SceneObject> button_Menu, Button_Emoticon_On, Button_ScoreBoard;
  Ref<ScoreBoardShowHideScript> Bct_Scoreboard_InGame;
  Ref<SceneObject> Image_On_Wonme, Image_On_Yukme, Board_Wonme, Board_Yukme;

  // --- the table's life (baccarrat_game_scene_root.cpp)
  Routine SetUp() override;
  Routine LoadResources() override;
  void SetQuickStgart_Ans(const bct::BaccaratQuickStart_Ans& answer);
  void SetReEntryInfo(const bct::BaccaratReEntryInfo& info);
  void ReEntry(const bct::BaccaratReEntryInfo& info);  // back at the open table
  void GameRestore();  // waits up to 10 s for the room's state, else leaves
  void RestoreTimeoutCheck();
  void GameInit();  // redraws everything from Data
  void SetCardCntInfo(int cur, int max);
  void CheckEnterStateProcess();  // catches up with the round that was found on entry
  void Request_BaccaratAnimationEnd(bct::TBACCARAT_ANIEND_STATE state);
  void ShowToast1(std::string message);
  void ShowToast2(std::string message);
  void ToastErrorCode(int errorCode);  // for a refusal that has no text of its own
  void BackButtonUp();

  // --- betting (root_betting.cpp)
  void OnButtonCoin(Ref<Bct_ButtonChip> chip);
  void OnButtonBet(int nBet);
  void OnButtonReset();
  Routine TestBetting();
  void UpdateBetCoinInfo();
  void SetEnableBetBtn(bool enable);
  bool IsMySeat(int seat) { return seat >= 0 && Data.MySeat() == seat; }
  bool BettedPot(int spot) { return StakeOf(Data.MySeat(), spot) > 0; }
  bool IsMadeMyBet();
  bool Betted() { return IsMadeMyBet(); }
  bool CheckDoubleBetBtn();
  bool AloneInGame();
  // The server's records hold the chips without the stakes; a seat view subtracts them itself.
  static void CalculateBetMoney(const bct::GameInfo& game, std::vector<bct::PlayerInfo>& players);

  // --- cards (root_deal.cpp). These rules choose effects and numbers, never the result.
  static bool IsNatual(const Cards& cards);
  static bool IsPair(const Cards& cards);
  static int GetPreScore(const Cards& cards, int count);
  static int ConvertScore(int cardIndex);
  static void SetScore(Ref<Eft_bct_cardnumber> view, const Cards& cards, int endIndex,
                       bool forcEnd);
  bool JoinedMaxBet() const;  // then the cards are squeezed
  void Force_DealCardEnd(bct::BaccaratCardDeal_Ntf& deal);

  // --- the result (root_result.cpp)
  static int GetSumDigit(int64_t amount);  // the number of chips that show it
  static int GetTopAddMoneySeatNumber(const bct::BaccaratGameResult_Ntf& result);
  void UpdateBctData(const bct::BaccaratGameResult_Ntf& result);

  // --- seats and panels (root_seats.cpp)
  void RefreshTableSeatBtn();
  void UpdateMenuBtn();
  void OnButtonStandUp();
  void OnButtonEmoticonMenu();
  void OnButtonEmoticonClose();
  void OnButtonEmoticon(int emoticon);
  void OnButtonMenu();
  void OnButtonCloseMenu();
  void OnCloseMenu();
  void OnButtonGuide();
  void OnButtonScoreBoard();
  void OnButtonCloseScoreBoard();
  void OnButtonAutoOpen(bool on);
  void OnButtonScoreBoardDetailview(bool detail);
  void OnButtonBigRoad();
  void OnButtonBeadPlate();
  void OnButtonChoiceScoreBoard();

  // --- leaving (root_services.cpp)
  void Request_LeaveRoom();
  void OnButtonLeaveRoom() { Request_LeaveRoom(); }
  void OnButtonRoomOut();
  void OnButtonMoveRoom();
  void OnButtonMakeRoom();
  void RoomOut();  // as if the server had let him go
  void ConfirmInviteFriendlyGame_Accept();

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;

 private:
  struct HandViews;  // of one side

  bool IsInRoom() const { return static_cast<bool>(Data.bctRoomInfo); }
  template <class T>
  bool InRoom(Msg<T>) {
    return IsInRoom();
  }
  Ref<Bct_User> SeatView(int seat) const;  // none: no such seat

  // --- life
  template <class Snapshot>
  void TakeSnapshot(const Snapshot& snapshot);
  void BindingAsset();
  void OpenTable();
  Routine StartRestore();
  void InitBase();
  Routine HideScoreBoardNextFrame();
  void SetRoomInfo();
  void SetGameInfo();
  void ResetPairIcons();
  void SetChannelConfigInfo();
  void ClearRound();
  void CheckUntimedState(int loadSeconds);
  void CheckWaitProcess(int loadSeconds);
  void CheckBettingTimeProcess();
  void CheckDealCardProcess();
  void CheckResultProcess(int loadSeconds);
  bool ShowDealtCards();
  Routine ShowTost(Ref<Animator> toast, std::string message);
  void NetworkReachability_ResetProcScript();
  void NetworkReachability_ResetGameState();
  void CaptureLogThread(LogLevel level, const std::string& line);
  Routine Proc_StartGame(Msg<bct::BaccaratGameStart_Ntf> m);
  Routine Proc_GameInit(Msg<bct::BaccaratGameClean_Ntf>);

  // --- betting
  Ref<MoneyReceiver> ReceiverOf(int seat, int spot) const;  // none: no such seat or spot
  int64_t StakeOf(int seat, int spot) const;
  int64_t ChipsToBet();  // the own chips that don't lie on the table
  void SetChipBtn();
  void SetEnableChipBtn();
  void CheckSelectedCoinBtn();
  std::optional<int64_t> AmountToBet(int seat, int spot);
  Routine ShowTouchEft(int spot);
  void SetBettingPots();
  void ClearBettedCoin(int seat);
  void ShowSpotMoney(int spot, std::string_view colorMine, std::string_view colorTotal);
  void SetBetSign(bool show);
  void ResetBetButtonFlags();
  void NoteOwnBet(int button);
  void SetBettingNtfBtnFlag();
  void CheckBettedPB();
  bool IsTimerShown() const;
  Routine CorUpdateForBetButton();
  void SetEmblemImageState(bool show);
  Routine CheckBettingTime();
  void ForceCompleteBettingTime();
  void CloseBetting();
  void ThrowBet(int seat, int spot, int64_t amount);
  void ResetBet(const bct::BaccaratBetting_Ntf& notice);
  bool BaccaratBettingTime_Ntf(Msg<bct::BaccaratBettingTime_Ntf>);
  void BaccaratBetting_Ans(Msg<bct::BaccaratBetting_Ans> m);
  void NonAction_Ntf(Msg<bct::NonAction_Ntf> m);
  Routine Proc_BaccaratBettingTime_Ntf(Msg<bct::BaccaratBettingTime_Ntf> m);
  bool BaccaratBetting_Ntf(Msg<bct::BaccaratBetting_Ntf> m);
  Routine Proc_BaccaratBetting_Ntf(Msg<bct::BaccaratBetting_Ntf> m);
  Routine Proc_SetEnableBetBtn(bool enable);

  // --- cards
  std::array<HandViews, 2> Hands(bct::BaccaratCardDeal_Ntf& deal) const;
  void RefuseDeal();
  Routine DealCard(HandViews hand, int position);
  Routine DealThirdCard(HandViews hand, int position);
  Routine OpenFirstCard(HandViews hand, int position);
  Routine Squeeze(HandViews hand);
  static void ShowPair(const HandViews& hand);
  bool BaccaratCardDeal_Ntf(Msg<bct::BaccaratCardDeal_Ntf> m);
  Routine Proc_CardDeal(Msg<bct::BaccaratCardDeal_Ntf> m);
  Routine Proc_CardOpenNormal(Msg<bct::BaccaratCardDeal_Ntf> m);
  Routine Proc_CardOpenMax(Msg<bct::BaccaratCardDeal_Ntf> m);

  // --- the result
  Routine AnnounceWinner(bct::Road result);
  void BringMoney(int spot);
  Routine PlayMaxWinAni(Msg<bct::BaccaratGameResult_Ntf> m);
  void CheckMyPlayGameLog(const bct::BaccaratGameResult_Ntf& result);
  void BaccaratGameResult_Ntf(Msg<bct::BaccaratGameResult_Ntf> m);
  Routine Proc_WindAni(Msg<bct::BaccaratGameResult_Ntf> m);
  Routine Proc_ClearFailedBetCoin(Msg<bct::BaccaratGameResult_Ntf> m);
  Routine Proc_AddMoney(Msg<bct::BaccaratGameResult_Ntf> m);
  Routine Proc_BringMoney(Msg<bct::BaccaratGameResult_Ntf> m);
  Routine Proc_ResultUserData(Msg<bct::BaccaratGameResult_Ntf> m);

  // --- seats
  void SetPlayers();
  void SetSeatOpenAndCloseButtonEnabled();
  void SeatPlayer(const bct::PlayerInfo& player);
  void TakeOwnSeat(int16_t seat, int64_t chips);
  void EmptySeat(int seat);
  void ShowChosenRoad(bool isBeadPlate);
  void UpdateRoomOwnerInfo(const bct::RoomOwnerInfo_Ntf& notice);
  void CloseMiniProfile();
  void ShowMiniProfile(const bct::PlayerProfile& profile, const bct::PlayerInfo& player,
                       Vec3 seatPosition);
  void BaccaratTakeSeat_Ans(Msg<bct::BaccaratTakeSeat_Ans> m);
  void BaccaratTakeSeat_Ntf(Msg<bct::BaccaratTakeSeat_Ntf> m);
  void BaccaratStandUp_Ans(Msg<bct::BaccaratStandUp_Ans> m);
  void BaccaratStandUp_Ntf(Msg<bct::BaccaratStandUp_Ntf> m);
  void ChangeSeatStatus_Ans(Msg<Kavrin::ChangeSeatStatus_Ans>);
  void ChangeSeatStatus_Ntf(Msg<Kavrin::ChangeSeatStatus_Ntf> m);
  bool RoomOwnerInfo_Ntf(Msg<bct::RoomOwnerInfo_Ntf> m);
  void BanishFromRoom_Ans(Msg<Kavrin::BanishFromRoom_Ans> m);
  void BanishFromRoom_Ntf(Msg<Kavrin::BanishFromRoom_Ntf> m);
  void ProfileInRoom_Ans(Msg<bct::ProfileInRoom_Ans> m);
  void BaccaratEmoji_Ans(Msg<bct::BaccaratEmoji_Ans> m);
  void BaccaratEmoji_Ntf(Msg<bct::BaccaratEmoji_Ntf> m);
  Routine Proc_StandUp(Msg<bct::BaccaratStandUp_Ans> m);
  Routine Proc_RoomOwnerInfo(Msg<bct::RoomOwnerInfo_Ntf> m);

  // --- leaving, and notices about the account
  void Reserve(Kavrin::TRESERVATION_TYPE reservation, std::string_view toastKey);
  void LeaveFor(Kavrin::ROOM_REQUEST_TYPE nextRoom);
  void BaccaratLeaveRoom_Ans(Msg<bct::BaccaratLeaveRoom_Ans> m);
  void BaccaratMoveRoom_Ans(Msg<bct::BaccaratMoveRoom_Ans> m);
  void BaccaratMakeRoom_Ans(Msg<bct::BaccaratMakeRoom_Ans> m);
  void ReservationCancle_Ans(Msg<Kavrin::ReservationCancle_Ans> m);
  bool CasinoServerNotice_Ntf(Msg<Kavrin::CasinoServerNotice_Ntf> m);
  void GoldSavingBank_Ntf(Msg<Kavrin::GoldSavingBank_Ntf> m);
  void Maintenance_Ntf(Msg<Kavrin::Lobby::Maintenance_Ntf> m);
  void Restriction_Status_Ntf(Msg<Kavrin::Lobby::Restriction_Status_Ntf>);
  void OnLevelUp(const LevelUpCommand& command);
  Routine Proc_LeaveRoom(Msg<bct::BaccaratLeaveRoom_Ans> m);
  Routine Proc_CasinoServerNotice_Ntf(Msg<Kavrin::CasinoServerNotice_Ntf> m);
  bool OverMoney_InGame_Ntf(Msg<Kavrin::OverMoney_InGame_Ntf> m);
  Routine Proc_OverMoney(Msg<Kavrin::OverMoney_InGame_Ntf> m);
  Routine _MoneyInsurance(Msg<Kavrin::Lobby::MoneyInsurance_Ntf> m);

  bool isLoaded_ = false;  // the part of the start that happens once a scene is over
  RoutineHandle betButtonRefresh_, bettingTime_, restore_;
  Ref<FxLevelUp> fxLevelUp_;
  Ref<Bct_MiniProfile> miniProfile_;  // the card on show
};

// Brings the table of the mode that the ticket names.
class GameStartManager_Baccarat : public GameStartManager {
  COMPONENT(GameStartManager_Baccarat, GameStartManager)
 public:
  std::string PathClassic, PathSuper6;

  Routine Begin() override;
};

}  // namespace client
