// Emoticons, profiles, invitations and kicks.
#include "app/data/room_request.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "features/profile/avatar.h"
#include "features/social/popup_friends_side.h"
#include "protocol/Kavrin/Lobby/BuddyType.h"
#include "protocol/Kavrin/Lobby/ConfirmInviteFriendlyGame_Req.h"
#include "startup/login_datas.h"
#include "tables/base/table_common.h"
#include "tables/poker/popups/popup_banish_vote.h"
#include "tables/poker/popups/table_boxes.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/poker/table/card_table_controller.h"
#include "tables/poker/views/player_info_controller.h"
#include "tables/popups/popup_banish.h"
#include "tables/popups/popup_mini_profile_card_game.h"

namespace client {

// --- emoticons ----------------------------------------------------------------------------------

void CardTableController::OnButtonEmoticon() {
  SoundHelper::ClickNormalButton();
  // The choice stays closed while the player's last emoticon is still on show.
  if (popupEmoticon && !SendEmoticonDisable) popupEmoticon->Show();
}

void CardTableController::ImageChat_Ntf(Msg<Kavrin::ImageChat_Ntf> m) {
  Room().Show_Emoticon(m->seatNum, m->imageNo);
}

// Shows an emoticon at any place, but only the player's own, at position 0, holds back the next
// one.
void CardTableController::Show_Emotion(int position, int imageNo) {
  Ref<PlayerInfoController> panel = PanelAt(position);
  if (!panel) return;
  panel->TurnOnEmoticon(imageNo);
  if (position != 0) return;
  SendEmoticonDisable = true;
  // The method is called by its name after the emoticon's time, so the text must match it. Without
  // that call sending would stay disabled.
  Invoke("MakeSendEmoticonEnabled", EmoticonShowTime);
}

// --- profiles -----------------------------------------------------------------------------------

void CardTableController::OnButtonPlayerPopupInfo(int position) {
  SoundHelper::ClickNormalButton();
  Show_PlayerPopupInfo(position);
}

// Only asks for the profile; UserProfile_InGame_Ans opens the popup. The player is found by
// translating each seat until one falls on this position, and if nobody sits there nothing is
// sent.
void CardTableController::Show_PlayerPopupInfo(int position) {
  if (!PanelAt(position)) return;
  for (const GameRoomInfo::Player& player : Room().RoomInfo.uiGame) {
    if (Room().TransSeatNumber(player.seatNum) != position) continue;
    Kavrin::UserProfile_InGame_Req request;
    request.targetPID = player.Ui.pid;
    return SendToGame(request);
  }
}

// Opens the profile that was asked for. The player is looked up by pid, in any letter case,
// because he may have left in the meantime, and then no popup opens.
void CardTableController::UserProfile_InGame_Ans(Msg<Kavrin::UserProfile_InGame_Ans> m) {
  const auto& players = Room().RoomInfo.uiGame;
  auto player = std::ranges::find_if(players, [&](const GameRoomInfo::Player& each) {
    return text::EqualsIgnoreCase(each.Ui.pid, m->info.playerId);
  });
  if (player == players.end()) return;
  // Worked out from the seat he has now, not remembered from the tap.
  const int position = Room().TransSeatNumber(player->seatNum);
  Ref<PlayerInfoController> panel = PanelAt(position);
  if (!panel) return;

  auto param = std::make_shared<Popup_MiniProfileCardGame_Param>();
  param->gameCode = Game().code;
  param->IsShowBlocker = false;  // it may be the player's turn
  param->info = m->info;
  param->parent = panel->Image_Avata->object;
  // True for every position but 3 and 4.
  param->isRight = position != 3 && position != 4;
  param->gameUserInfo = *player;
  const bool isOwn = m->info.buddyType == static_cast<int>(Kavrin::Lobby::BuddyType::BuddyType_My);
  const std::string_view name = isOwn ? Game().ownProfilePopup : Game().otherProfilePopup;
  Popup_MiniProfileCardGame::CreatePopup(name, param);
}

// --- inviting friends ---------------------------------------------------------------------------

Ref<popup_Friends_side> CardTableController::FriendPanel() const {
  return PartOf<popup_Friends_side>(Friends_side);
}

// Turns each place without a visible panel into an invitation and leaves the taken ones alone.
// Panels must therefore be shown or hidden before this is called.
void CardTableController::OnInviteBtn() {
  SetShown(Button_move, false);
  for (int position = 0; position < std::ssize(PlayerObj); ++position) {
    if (IsShown(ItemAt(PlayerObj, position))) continue;
    const Ref<SceneObject> button = ItemAt(InviteFriendsBtn, position);
    SetShown(button, true);
    WriteText(PartOf<Text>(button), LocalizeWapper::GetString("TEXT_GCTR_INVITE_FRIEND"));
  }
  // Comes last and decides for all the buttons at once whether they can be pressed.
  EnableInviteButtons();
}

void CardTableController::OnButtonInviteFriends() { SetShown(Friends_side, true); }

void CardTableController::Buddy_ConnectCheck_Ans(Msg<Kavrin::Lobby::Buddy_ConnectCheck_Ans> m) {
  if (auto friends = FriendPanel()) friends->Buddy_ConnectCheck_Ans(*m);
}

// Code 0 lets the friend panel send the invitation itself. A blocked friend is marked in the list,
// and any other code is only shown as a message.
void CardTableController::InviteFriendlyGame_Ans(Msg<Kavrin::Lobby::InviteFriendlyGame_Ans> m) {
  Ref<popup_Friends_side> friends = FriendPanel();
  if (!friends) return;
  if (m->errorCode == 0) {
    friends->SendInviteReq(m->targetPID);
  } else if (m->errorCode == static_cast<int>(Kavrin::ErrorCode::ErrorCode_Blocked)) {
    // Made up here so that a block goes through the same UpdateItemState as the server's notices.
    Kavrin::Lobby::InviteFriendlyGame_Ntf blocked;
    blocked.status = Kavrin::ResponseOfInvite::INVITE_BLOCK;
    blocked.targetPID = m->targetPID;
    friends->UpdateItemState(blocked);
    friends->ConnectionCheck(m->targetPID);
  } else {
    Dialogs::ToastErrorCode(m->errorCode);
  }
}

// A friend who has accepted is marked when he arrives.
void CardTableController::InviteFriendlyGame_Ntf(Msg<Kavrin::Lobby::InviteFriendlyGame_Ntf> m) {
  if (auto friends = FriendPanel(); friends && m->status != Kavrin::ResponseOfInvite::INVITE_ACCEPT)
    friends->UpdateItemState(*m);
}

// --- being invited elsewhere --------------------------------------------------------------------

void CardTableController::ConfirmInviteFriendlyGame_Accept() {
  // The departure may already be reserved, and a second request would take it back.
  if (!ReserveExitRoom()) Request_ExitRoom();
  SetShown(Button_move, false);
  // From here on Cancel is the button that takes the departure back, so Leave must not be pressed
  // as well.
  SetShown(Button_out, false);
  SetShown(Button_Cancel_Invite, true);
  // An earlier limit is stopped first; otherwise it would cancel the new invitation when its own
  // time ran out.
  inviteLimit_.Stop();
  inviteLimit_ = StartRoutine(CheckInviteLimitTime(Clock::Real()));
}

// Drops an accepted invitation that hasn't led out of the room in time. The clock is read about
// once a second, so the end comes a little late: accepted at 100, it still holds at 160 and is
// dropped at about 161.
Routine CardTableController::CheckInviteLimitTime(double timeStamp) {
  constexpr double kInvitationSeconds = 60;
  while (Clock::Real() - timeStamp <= kInvitationSeconds) co_await Seconds(1);
  // OnButtonCancelInvite stops whatever inviteLimit_ holds. Left in place, that would be this very
  // routine, in the middle of its work.
  inviteLimit_ = {};
  OnButtonCancelInvite(false);
}

// Once his hand is over, a second request to leave no longer takes the first one back.
void CardTableController::EndInviteChoice() {
  // Ends only the choice. Unlike OnButtonCancelInvite it keeps the accepted invitation.
  inviteLimit_.Stop();
  SetShown(Button_Cancel_Invite, false);
}

// Takes back the acceptance: the reserved departure, the buttons and the stored invitation. The
// flag decides only whether the inviter's side is told.
void CardTableController::OnButtonCancelInvite(bool sendRejectPacket) {
  inviteLimit_.Stop();
  // The check keeps the request from having the opposite effect: with nothing reserved it would
  // start a departure.
  if (ReserveExitRoom()) Request_ExitRoom();  // a second request takes the reservation back
  SetShown(Button_move, false);
  SetShown(Button_out, true);
  SetShown(Button_Cancel_Invite, false);
  // Taken and cleared in one step, so a second call finds none and can't reject the same
  // invitation twice.
  auto invitation = std::exchange(Managers::Data().GameRoom().AcceptinvitationInfo, nullptr);
  // The time limit and an unanswered exit pass false: the invitation is gone by now, but no
  // rejection is sent.
  if (!sendRejectPacket || !invitation) return;
  Kavrin::Lobby::ConfirmInviteFriendlyGame_Req request;
  request.status = Kavrin::ResponseOfInvite::INVITE_REJECT;
  request.invitation = *invitation;
  SendToLobby(request);
}

// --- kicks --------------------------------------------------------------------------------------

namespace {

void TellOfVote(std::string message) {
  ShowRefusal("TEXT_GCTR_BANISHVOTE_E_T", std::move(message));
}

}  // namespace

// The list of kicks is replaced whatever the code says. Only two outcomes open a popup, a reserved
// kick and a warning.
void CardTableController::Banish_Ans(Msg<Kavrin::Banish_Ans> m) {
  using enum Kavrin::ErrorCode;
  Managers::Data().Login().BanList = m->bs;
  const auto outcome = static_cast<Kavrin::ErrorCode>(m->errorCode);
  if (outcome != ErrorCode_Banish_Reserved && outcome != ErrorCode_Banish_MarkWarning) return;
  const GameRoomInfo::Player* me = Room().GetPlayerInfo(Room().MySeatNum);
  // Outcome and grade are copied into the callback, which may run after the message and the
  // player's record are gone. Without a seat of his own the grade is 0.
  Popup_Banish::CreatePopup([outcome, grade = me ? me->Ui.members_grade : 0](Popup_Banish& popup) {
    outcome == ErrorCode_Banish_Reserved ? popup.ShowReserveBanish(grade)
                                         : popup.ShowBanishWarning(grade);
  });
}

// The list is taken over here too, before the code is looked at, and only one code has a message.
void CardTableController::BanishCancel_Ans(Msg<Kavrin::BanishCancel_Ans> m) {
  Managers::Data().Login().BanList = m->bs;
  if (m->errorCode ==
      static_cast<int>(Kavrin::ErrorCode::ErrorCode_Banish_MarkWarning_Ban_NextRound))
    ShowRefusal("TEXT_GCTR_BANISHCANCEL_ANS_E_T",
                LocalizeWapper::GetString("TEXT_GCTR_BANISHCANCEL_ANS_E1213"));
}

void CardTableController::BanishRemindCount_Ntf(Msg<Kavrin::BanishRemindCount_Ntf> m) {
  Managers::Data().Login().RemainBanishCount = static_cast<int>(m->remainCount);
}

void CardTableController::BanishVote_Ans(Msg<Kavrin::BanishVote_Ans> m) {
  static constexpr std::pair<int, std::string_view> kRefusals[] = {
      {1102, "TEXT_GCTR_BANISHVOTE_ANS_E1102"}, {1201, "TEXT_GCTR_BANISHVOTE_ANS_E1201"},
      {1202, "TEXT_GCTR_BANISHVOTE_ANS_E1202"}, {1203, "TEXT_GCTR_BANISHVOTE_ANS_E1203"},
      {1204, "TEXT_GCTR_BANISHVOTE_ANS_E1204"}, {1205, "TEXT_GCTR_BANISHVOTE_ANS_E1205"},
      {1206, "TEXT_GCTR_BANISHVOTE_ANS_E1206"}};
  // A code that isn't in the table, 0 among them, shows nothing.
  for (auto [code, key] : kRefusals)
    if (code == m->errorCode) TellOfVote(LocalizeWapper::GetString(key));
}

// Tells the table how a vote ended. Only acceptance and rejection have a text; any other status
// passes silently, as does a result without a name.
void CardTableController::BanishVoteResult_Ntf(Msg<Kavrin::BanishVoteResult_Ntf> m) {
  using enum Kavrin::BANISH_STATUS;
  const std::string& nickname = m->banishInfo.targetNickname;
  if (nickname.empty()) return;
  // The target hears of his own vote only at tables where TellsVoteToTarget allows it.
  if (!TellsVoteToTarget() && m->banishInfo.targetPID == MyInfo::Instance().PID()) return;
  auto tell = [&](std::string_view key) {
    Managers::Popup().ShowAlramPopup(LocalizeWapper::Format(key, nickname), 3);
  };
  if (m->status == BANISH_STATUS_REJECT) tell("TEXT_GCTR_BANISHVOTERESULT_NTF_BS3");
  if (m->status == BANISH_STATUS_ACCEPT) tell("TEXT_GCTR_BANISHVOTERESULT_NTF_BS2");
}

// Returns true when the vote is refused and has then already told the player why, so callers
// simply return. Three players are refused, four may vote.
bool CardTableController::RefuseVoteOfFewPlayers() const {
  constexpr int kFewestVoters = 4;
  if (Room().ReturnPlayerCount() >= kFewestVoters) return false;
  TellOfVote(LocalizeWapper::GetString("TEXT_GCTR_BANISHVOTE_E"));
  return true;
}

// Asks the player whether to start a vote against the one in this seat. Too few players or an
// empty seat end it, the first with a message.
void CardTableController::Show_BanishVoteWindow(int seat, int waitTime) {
  DebugLog::KELog(Format("seatNum_ : {0} / waitTime_ : {1}", seat, waitTime));
  if (RefuseVoteOfFewPlayers()) return;
  const GameRoomInfo::Player* target = Room().GetPlayerInfo(seat);
  if (!target) return;
  DebugLog::KELog("Finded NickName : " + target->Ui.nickName);
  // The name is copied, so the popup doesn't depend on the target still being in the room.
  PopupBanishVoteController::CreatePopup([=, nickname = target->Ui.nickName](auto& popup) {
    popup.SettingVoteWindow(BANISHVOTE_TYPE::Type_RegistAsk, seat, nickname, "", waitTime);
  });
}

// Opens the window either for the vote itself, which needs its target in the room, or for another
// type, which needs only a message.
void CardTableController::Show_BanishVoteWindow(const std::string& pid, BANISHVOTE_TYPE type,
                                                const std::string& message, int waitTime) {
  GameRoomInfo& room = Room();
  DebugLog::KELog(
      Format("pid : {0} / Type : {1} / UserCount : {2}", pid, type, room.ReturnPlayerCount()));
  // The table is asked first: where few may vote, the refusal must not run, as it would show its
  // message.
  if (!MayVoteWithFewPlayers() && RefuseVoteOfFewPlayers()) return;
  const bool isVote = type == BANISHVOTE_TYPE::Type_Vote;
  // Only a vote looks for a seat. Every other type goes on with -1.
  const int seat = isVote ? room.ReturnPlayerSeatNumber(pid) : -1;
  const GameRoomInfo::Player* target = room.GetPlayerInfo(seat);
  // A vote against someone who has left opens nothing. Another type with a message passes without
  // a target. With an empty message, whoever gets past this line has a target, and the next line
  // relies on that.
  if (!target && (isVote || message.empty())) return;
  const std::string nickname = message.empty() ? target->Ui.nickName : "";
  if (message.empty()) DebugLog::KELog("Finded NickName : " + nickname);
  PopupBanishVoteController::CreatePopup(
      [=](auto& popup) { popup.SettingVoteWindow(type, seat, nickname, message, waitTime); });
}

}  // namespace client
