/*
 * Declares the object that holds the state of a Hold'em table and receives its messages. A
 * snapshot fills Data before the layout; after that, messages change the table through GameMng and
 * the popups. Routines taken as steps run one after another in MainProc, plain handlers act at
 * once, and both share CurGameState to tell whether a hand is on. Work that would disturb a hand
 * is kept in fields until its result has been shown.
 */
#pragma once
#include "app/navigation/scene_root.h"
#include "protocol/Kavrin/BanishCancel_Ans.h"
#include "protocol/Kavrin/BanishRemindCount_Ntf.h"
#include "protocol/Kavrin/Banish_Ans.h"
#include "protocol/Kavrin/Buddy_Info.h"
#include "protocol/Kavrin/JackpotMoney_Ntf.h"
#include "protocol/Kavrin/Lobby/Buddy_ConnectCheck_Ans.h"
#include "protocol/Kavrin/Lobby/Buddy_List_Bidirectional_Ans.h"
#include "protocol/Kavrin/Lobby/InviteFriendlyGame_Ans.h"
#include "protocol/Kavrin/Lobby/InviteFriendlyGame_Ntf.h"
#include "protocol/Kavrin/MovingRoom_Ans.h"
#include "protocol/Kavrin/QuickStart_Ans.h"
#include "protocol/Kavrin/UserOutRoom_Ntf.h"
#include "tables/base/common_messages.h"
#include "tables/holdem/holdem_data.h"

namespace client {

class HoldemEmoticonPopup;
class HoldemGameManager;
class HoldemInvitePopup;
class HoldemJokboPopup;
class HoldemMenu;
class HoldemMiniProfilePopup;
class HoldemPlayer;
class HoldemRoomInfoPopup;
class ProcScript;

// The root of the Hold'em scene: takes the entry snapshot, and turns the servers' messages into
// work on the table.
class HoldemSceneRoot : public SceneRootBase {
  COMPONENT(HoldemSceneRoot, SceneRootBase)
 public:
  // Filled by SetQuickStgart_Ans or SetReEntryInfo before SetUp, and taken anew from each
  // successful HoldemRoomInfo_Ans.
  HoldemData Data;
  Ref<Canvas> BackCanvas, FrontCanvas;
  Ref<HoldemGameManager> GameMng;
  Ref<HoldemJokboPopup> JokboPopup;
  Ref<HoldemMiniProfilePopup> ProfilePopup;
  Ref<HoldemMenu> Menu;
  Ref<HoldemEmoticonPopup> EmoticonPopup;
  Ref<HoldemRoomInfoPopup> RoomInfoPopup;
  Ref<HoldemInvitePopup> InvitePopup;
  Ref<Text> TxtRoomNum, TxtRoomName, TxtSBChip, TxtBBChip;
  std::vector<Ref<SceneObject>> Invite5PlayerArr, Invite9PlayerArr;  // by seat on screen
  Ref<SceneObject> ChanceAllin, ChanceJokbohigh, ChanceJokbolow;
  Ref<SceneObject> NotEnoughPeopleMessageCard;

  // The queue of the hand. Its steps run in the order of their messages, and each has to call
  // DoneProc when it ends.
  Ref<ProcScript> MainProc;
  // What the table is showing, not what the server has reached: queued steps set it when their
  // turn comes, so it can lag behind the messages. It is compared by order, so the values of the
  // enumeration must keep their sequence.
  THOLDEM_GAME_STATE CurGameState = THOLDEM_GAME_STATE::THOLDEM_GAME_STATE_NONE;
  bool IsLoadCompleteScene = false;  // half a second after the table was laid out
  // Null until the owner is found among the seats; IsMeRoomOwner allows for that.
  Ref<HoldemPlayer> RoomOwnerPlayer;

  // OnCreated calls one of these two at most, and each sets isEntered_ and hasSnapshot_, on which
  // SetUp decides.
  void SetQuickStgart_Ans(const Kavrin::QuickStart_Ans& answer);
  void SetReEntryInfo(const Holdem::HoldemReEntryInfo& info);
  Routine SetUp() override;
  Routine LoadResources() override;

  // Also false while the owner is unknown, which keeps the invite buttons hidden.
  bool IsMeRoomOwner() const;
  // Only asks. The departure itself follows from HoldemLeaveRoom_Ans, which may also reserve or
  // refuse it.
  void Request_ExitRoomHoldem() const;
  // Only the owner of a gold friend room has these buttons.
  void ShowInviteButton(int uiSeatNum, bool isShown);
  void ShowChipSaving();

  // --- called by name
  void OnLoadCompleteScene() { IsLoadCompleteScene = true; }
  void BackButtonUp();
  void OnClickEmoticonPopup();
  void OnClickInfoPopup();
  void OnClickGetFriendList();
  void OnClickFriendPopup();  // the invite list with made-up friends
  void OnClickCancleInvite();
  void ConfirmInviteFriendlyGame_Accept();

 protected:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  // SetUp ends in exactly one of these two, and both report the scene as ready.
  void InitGame();
  void RefuseEntry();
  void ShowRoomLabels();
  void SetMessageIfNotEnoughPeople();
  bool IsHandShown() const;
  // To be called after any change of seats. During a hand it does nothing, and Proc_GameResult_Ntf
  // catches up at the end.
  void OnSeatsChanged();
  void SetInviteBtn();
  // Ends the steps and routines of this scene but doesn't rebuild the table.
  void NetworkReachability_ResetGameState();

  // --- the hand (holdem_hand_steps.cpp)
  Routine Proc_GameWait_Ntf(Msg<Holdem::HoldemGameWait_Ntf>);
  // The parameter is taken by value, so the coroutine's frame holds its own Msg across the awaits.
  Routine Proc_GameStart_Ntf(Msg<Holdem::HoldemGameStart_Ntf> m);
  Routine Proc_HandCardsInfo_Ntf(Msg<Holdem::HandCardsInfo_Ntf> m);
  Routine Proc_BettingStart_Ntf(Msg<Holdem::HoldemBettingStart_Ntf> m);
  Routine Proc_BettingResult_Ntf(Msg<Holdem::HoldemBettingResult_Ntf> m);
  Routine Proc_CommunityCardsInfo_Ntf(Msg<Holdem::CommunityCardsInfo_Ntf> m);
  Routine Proc_ShowDown_Ntf(Msg<Holdem::HoldemGameShowDown_Ntf> m);
  Routine Proc_GameResult_Ntf(Msg<Holdem::HoldemGameResult_Ntf> m);
  // The handlers that return void run on arrival, possibly in the middle of a step's animation, so
  // they must not count on the queue having caught up.
  void HoldemUserBetting_Ans(Msg<Holdem::HoldemUserBetting_Ans> m);
  // The early half of a betting result; Proc_BettingResult_Ntf is the late one and shows the bet.
  void HoldemBettingResult_Ntf(Msg<Holdem::HoldemBettingResult_Ntf> m);
  void HoldemHandShow_Ntf(Msg<Holdem::HoldemHandShow_Ntf> m);
  void JackpotMoney_Ntf(Msg<Kavrin::JackpotMoney_Ntf> m);
  void ClearFolds();

  // --- seats, leaving and moving (holdem_room_steps.cpp)
  Routine Proc_TakeSeatOtherUser_Ntf(Msg<Holdem::HoldemTakeSeatOtherUser_Ntf> m);
  Routine Proc_LeaveRoomUser_Ntf(Msg<Holdem::HoldemLeaveRoomUser_Ntf> m);
  // The one step that belongs to Proc, so it ends with the DoneProc of that queue.
  Routine CorUserOutRoom_Ntf(Msg<Kavrin::UserOutRoom_Ntf> m);
  // Not a step. It is started by HoldemLeaveRoom_Ans, or by Proc_GameResult_Ntf for an answer that
  // was held back, and watches MainProc from outside.
  Routine CorLeaveRoom(Msg<Holdem::HoldemLeaveRoom_Ans> m);
  void HoldemTakeSeatMyInfo_Ntf(Msg<Holdem::HoldemTakeSeatMyInfo_Ntf> m);
  void HoldemStandUp_Ans(Msg<Holdem::HoldemStandUp_Ans> m);
  void HoldemLeaveRoom_Ans(Msg<Holdem::HoldemLeaveRoom_Ans> m);
  void HoldemMoveRoom_Ans(Msg<Holdem::HoldemMoveRoom_Ans> m);
  void MovingRoom_Ans(Msg<Kavrin::MovingRoom_Ans> m);
  void LeaveReservation_Ntf(Msg<Holdem::LeaveReservation_Ntf> m);
  void ReservationCancle_Ntf(Msg<Holdem::ReservationCancle_Ntf> m);
  void ReservationCancle_Ans(Msg<Kavrin::ReservationCancle_Ans> m);
  void RoomOwnerInfo_Ntf(Msg<Holdem::RoomOwnerInfo_Ntf> m);
  void HoldemRoomInfo_Ans(Msg<Holdem::HoldemRoomInfo_Ans> m);
  void Restriction_Status_Ntf(Msg<Kavrin::Lobby::Restriction_Status_Ntf>);
  // Records the kind and marks the own seat; the player stays in the room until a later answer
  // lets him go.
  void ReserveDeparture(Kavrin::TRESERVATION_TYPE kind);

  // --- other players, and the balance (holdem_social.cpp)
  void SubscribeToSocialMessages();
  void HoldemEmoji_Ntf(Msg<Holdem::HoldemEmoji_Ntf> m);
  void HoldemPlayerProfileInRoom_Ans(Msg<Holdem::HoldemPlayerProfileInRoom_Ans> m);
  void HoldemRoomProfileInRoom_Ans(Msg<Holdem::HoldemRoomProfileInRoom_Ans> m);
  void Banish_Ans(Msg<Kavrin::Banish_Ans> m);
  void BanishCancel_Ans(Msg<Kavrin::BanishCancel_Ans> m);
  void BanishRemindCount_Ntf(Msg<Kavrin::BanishRemindCount_Ntf> m);
  void Buddy_List_Bidirectional_Ans(Msg<Kavrin::Lobby::Buddy_List_Bidirectional_Ans> m);
  void Buddy_ConnectCheck_Ans(Msg<Kavrin::Lobby::Buddy_ConnectCheck_Ans> m);
  void InviteFriendlyGame_Ans(Msg<Kavrin::Lobby::InviteFriendlyGame_Ans> m);
  void InviteFriendlyGame_Ntf(Msg<Kavrin::Lobby::InviteFriendlyGame_Ntf> m);
  void OverMoney_InGame_Ntf(Msg<Kavrin::OverMoney_InGame_Ntf> m);
  void GoldSavingBank_Ntf(Msg<Kavrin::GoldSavingBank_Ntf> m);
  // Called once the result has been shown and again just before the room is left, so that what
  // came in between isn't lost.
  void CheckOverMoney();
  // A step of MainProc like those of the hand, so it waits for the animations ahead of it.
  Routine _MoneyInsurance(Msg<Kavrin::Lobby::MoneyInsurance_Ntf> m);
  void AskForFriends(int page) const;

  std::vector<Kavrin::Buddy_Info> friends_;  // the pages that have come
  int friendPage_ = 0;
  Ref<ProcScript> Proc;  // for the out-room notice alone, which must not wait for the hand
  // These three wait for the result of the hand.
  std::vector<Msg<Kavrin::OverMoney_InGame_Ntf>> OverMoneyList;
  Msg<Kavrin::GoldSavingBank_Ntf> GoldSaving;
  // Null unless a departure waits. Proc_GameResult_Ntf takes it out when it starts CorLeaveRoom.
  Msg<Holdem::HoldemLeaveRoom_Ans> LeaveRoom_Ans;  // out of chips
  bool isEntered_ = false;                         // a server has sent the player here
  // False with isEntered_ true leads to RefuseEntry. With both false the table is laid out from
  // default data.
  bool hasSnapshot_ = false;
};

}  // namespace client
