/*
 * Runs a Taisai table from entry to leaving, as the one object that joins the server's messages,
 * the seats, the board and the dice. Data is filled on creation, SetUp loads the sounds, and
 * InitGame then builds the screen from Data, including a round already in progress. From there,
 * message handlers either act at once or hand their message to a step in MainProc. After a lost
 * connection ResetGameState clears the table and the room id, GameRestore waits for a new one, and
 * ReEntry fills Data and runs InitGame again. The methods are spread over four sources that share
 * these fields.
 */
#pragma once
#include "app/navigation/scene_root.h"
#include "protocol/Kavrin/ROOM_REQUEST_TYPE.h"
#include "tables/base/common_messages.h"
#include "tables/taisai/taisai_data.h"

namespace client {

class FxLevelUp;
class ProcScript;
struct LevelUpCommand;

namespace taisai {
class DiceCastManager;
class DiceHistory;
class DiceHistoryPopup;
class TaisaiMenu;
class TaisaiPlayer;
class TaisaiWatch;
}  // namespace taisai

// Root of the table of three dice. The notices of a round are shown in turn, as steps of its queue;
// bets and whatever concerns the room are shown at once.
class TaisaiSceneRoot : public SceneRootBase {
  COMPONENT(TaisaiSceneRoot, SceneRootBase)
 public:
  // What the server has told about the table. InitGame uses some of it up, such as the dice
  // history and the total of bets, so it can't be read twice from one Fill.
  taisai::TaisaiData Data;
  Ref<taisai::TaisaiWatch> WatchMode;
  Ref<Image> ImgDiceCastBG;
  Ref<Canvas> BackCanvas, FrontCanvas1, FrontCanvas2;
  // Added by OnCreated rather than assigned in the scene, so it doesn't exist before that.
  Ref<ProcScript> MainProc;
  Ref<taisai::DiceCastManager> DiceCastMng;
  Ref<taisai::DiceHistory> DiceHistory;
  Ref<taisai::DiceHistoryPopup> HistoryPopup;
  Ref<taisai::TaisaiMenu> Menu;
  Ref<Animator> AniToast, AniBetNotice, AniBlackOut, AniDiceShadow;
  Ref<SceneObject> BlackOutRoot;  // the dark cover's parent outside the result
  Ref<Text> TxtToast;
  Ref<SceneObject> HotPlaceMark;
  Ref<Text> TextHotPlaceChip;
  // May differ from Data.TSGameState: InitGame turns the wait after the result into RESULT here.
  taisai::TTAISAI_GAME_STATE CurGameState{};                     // of the presentation
  // The position is also the seat's Index. The entries are used without a null check, so each has
  // to be assigned.
  std::vector<Ref<taisai::TaisaiPlayer>> PlayerList;             // the first is the own seat
  std::vector<Msg<Kavrin::OverMoney_InGame_Ntf>> OverMoneyList;  // held until the result
  Ref<Camera> ShakerCamera, UICamera;
  Ref<FxLevelUp> _fxLevelUpPrefab;

  Routine SetUp() override;
  Routine LoadResources() override;
  void InitGame();
  // Clears the table first, so it may be called more than once.
  void ReEntry(const taisai::TaisaiReEntryInfo& info);  // back at the open table
  void GameRestore();                                   // waits 5 s for a re-entry, else leaves
  // Called by its name through Invoke, which the compiler can't check.
  void RestoreTimeoutCheck();

  Ref<taisai::TaisaiPlayer> GetPlayer(std::string_view playerId) const;
  // Compares seat 0 with the own player's id, so it depends on InitSeats having run.
  Ref<taisai::TaisaiPlayer> GetMyPlayer() const;  // none while watching
  void RemoveTSPlayer(std::string_view playerId);
  void ChangeOwner(std::string ownerPID);

  // Returns at once; the toast plays on in a routine of its own.
  void SetToast(std::string text) { StartRoutine(CorToast(std::move(text))); }
  void ChangeBlackOutRoot(bool isOrigin);
  void SetDiceShadowPosition();

  void Request_LeaveRoom();
  void CheckOverMoney();
  void CheckMyPlayGameLog();

  void BackButtonUp();
  // Accepting an invitation to another game begins with a request to leave this room.
  void ConfirmInviteFriendlyGame_Accept() { Request_LeaveRoom(); }
  void OnClickEmoticonOn();

 protected:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  // --- entry and connection: taisai_scene_root.cpp
  void InitSeats();
  // InitGame calls this before RestoreRound, which depends on the stake that it stores in the own
  // seat.
  void RestoreBets();
  void RestoreRound();
  void ResetProcScript();
  void ResetGameState();
  void CorrectBettingTime();
  // Empties the board and the side bets. ClearTable does more: it also drops the queued steps,
  // clears the seats and puts the dark cover back.
  void ClearRound();
  void ClearTable();
  Routine CorRestoreWait();
  Routine CorToast(std::string text);
  void GetRoomInfo_Ans(Msg<taisai::TaisaiGetRoomInfo_Ans> m);

  // --- the round: taisai_round_flow.cpp
  void ListenToRound();
  void ShowJackPots(const taisai::JackPotInfo& amounts);
  // Serves any notice that has a jackpotInfo, so messages of different types share one way to show
  // the amounts.
  template <class Notice>
  void TakeJackPots(Msg<Notice> m) {
    ShowJackPots(m->jackpotInfo);
  }
  void GameStart_Ntf(Msg<taisai::TaisaiGameStart_Ntf> m);
  void BettingStart_Ntf(Msg<taisai::TaisaiBettingStart_Ntf> m);
  void DoubleBonus_Ntf(Msg<taisai::TaisaiDoubleBonus_Ntf> m);
  void GameResult_Ntf(Msg<taisai::TaisaiGameResult_Ntf> m);
  void JackPotWin_Ntf(Msg<taisai::TaisaiJackPotWin_Ntf> m);
  void DiceBounce_Ans(Msg<taisai::TaisaiDiceBounce_Ans> m);
  void DiceBounce_Ntf(Msg<taisai::TaisaiDiceBounce_Ntf> m);
  void AnimationEnd_Ans(Msg<taisai::TaisaiAnimationEnd_Ans> m);
  // The methods with Proc_ are steps of the queue and may take several frames; the handlers above
  // return at once. Start, betting, double and result have both kinds, while the wait, the jackpot
  // and the dice have only a step here.
  Routine Proc_Wait_Ntf(Msg<taisai::TaisaiWait_Ntf> m);
  Routine Proc_GameStart_Ntf(Msg<taisai::TaisaiGameStart_Ntf> m);
  Routine Proc_BettingStart_Ntf(Msg<taisai::TaisaiBettingStart_Ntf> m);
  Routine Proc_DoubleBonus_Ntf(Msg<taisai::TaisaiDoubleBonus_Ntf> m);
  Routine Proc_JackPot_Ntf(Msg<taisai::TaisaiJackPot_Ntf> m);
  Routine Proc_Dice_Ntf(Msg<taisai::TaisaiDice_Ntf> m);
  Routine Proc_GameResult_Ntf(Msg<taisai::TaisaiGameResult_Ntf> m);

  // --- bets: taisai_bet_messages.cpp
  void ListenToBets();
  void ShowBetRefusal(int errorCode);
  void ShowMyBet(taisai::TBET_TYPE type, int64_t value, bool isRebet);
  void UserBetting_Ans(Msg<taisai::TaisaiUserBetting_Ans> m);
  void UserBetting_Ntf(Msg<taisai::TaisaiUserBetting_Ntf> m);
  void UserBettingReset_Ans(Msg<taisai::TaisaiUserBettingReset_Ans> m);
  void UserBettingReset_Ntf(Msg<taisai::TaisaiUserBettingReset_Ntf> m);
  void UserRebetting_Ans(Msg<taisai::TaisaiUserRebetting_Ans> m);
  void UserRebetting_Ntf(Msg<taisai::TaisaiUserRebetting_Ntf> m);
  void UserBettingComplete_Ans(Msg<taisai::TaisaiUserBettingComplete_Ans> m);
  void UserBettingComplete_Ntf(Msg<taisai::TaisaiUserBettingComplete_Ntf> m);
  void UserBettingCompleteCancel_Ans(Msg<taisai::TaisaiUserBettingCompleteCancel_Ans> m);
  void UserBettingCompleteCancel_Ntf(Msg<taisai::TaisaiUserBettingCompleteCancel_Ntf> m);
  void BettingComplete_Ntf(Msg<taisai::TaisaiBettingComplete_Ntf> m);

  // --- the room: taisai_room_services.cpp
  void ListenToRoom();
  void ShowReservation(Kavrin::TRESERVATION_TYPE type, std::string_view toastKey);
  void LeaveForRoom(Kavrin::ROOM_REQUEST_TYPE requestType);
  void ShowRoomRefusal(int errorCode);
  Routine CorLeaveRoom(Msg<taisai::TaisaiLeaveRoom_Ans> m);
  // Also called by RestoreTimeoutCheck with a message that holds nothing but default values, so it
  // can't count on a reply from the server.
  void LeaveRoom_Ans(Msg<taisai::TaisaiLeaveRoom_Ans> m);
  void MoveRoom_Ans(Msg<taisai::TaisaiMoveRoom_Ans> m);
  void MakeRoom_Ans(Msg<taisai::TaisaiMakeRoom_Ans> m);
  void CreateStart_Ans(Msg<taisai::TaisaiCreateStart_Ans> m);
  void ReservationCancle_Ans(Msg<Kavrin::ReservationCancle_Ans> m);
  void Reservation_Ntf(Msg<taisai::Reservation_Ntf> m);
  void EnterRoom_Ntf(Msg<taisai::TaisaiEnterRoom_Ntf> m);
  void LeaveRoom_Ntf(Msg<taisai::TaisaiLeaveRoom_Ntf> m);
  void ProfileInRoom_Ans(Msg<taisai::TaisaiProfileInRoom_Ans> m);
  void Emoji_Ans(Msg<taisai::TaisaiEmoji_Ans> m);
  void Emoji_Ntf(Msg<taisai::TaisaiEmoji_Ntf> m);
  void NonAction_Ntf(Msg<taisai::NonAction_Ntf> m);
  void OverMoney_InGame_Ntf(Msg<Kavrin::OverMoney_InGame_Ntf> m);
  void GoldSavingBank_Ntf(Msg<Kavrin::GoldSavingBank_Ntf> m);
  void ShowInsurance(const Kavrin::Lobby::MoneyInsurance_Ntf& notice);
  bool MoneyInsurance_Ntf(Msg<Kavrin::Lobby::MoneyInsurance_Ntf> m);
  Routine _MoneyInsurance(Msg<Kavrin::Lobby::MoneyInsurance_Ntf> m);
  void Maintenance_Ntf(Msg<Kavrin::Lobby::Maintenance_Ntf> m);
  void Restriction_Status_Ntf(Msg<Kavrin::Lobby::Restriction_Status_Ntf> m);
  void OnLevelUp(const LevelUpCommand& command);

  Ref<FxLevelUp> _fxLevelUp;
  // Set by GameRestore and stopped by RestoreTimeoutCheck.
  RoutineHandle restoreWait_;
};

}  // namespace client
