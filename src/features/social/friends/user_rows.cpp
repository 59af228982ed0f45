/*
 * Fills the rows of the friends popup: friends, connected players, and blocked players two to a
 * row. Setting a row stores the player in Info and then draws him, and the buttons later act on
 * that stored player. For friends and connected players the common part comes first and the
 * relation second, because the relation decides whether the name and amounts already written may
 * stay.
 */
#include "features/social/friends/user_rows.h"

#include "app/data/channel.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "features/profile/avatar.h"
#include "features/profile/members.h"
#include "features/social/friends/friend_msg_exception_handler.h"
#include "features/social/friends/friend_msg_task.h"
#include "features/social/friends/popup_friend_msg.h"
#include "features/social/friends/popup_profile_mini.h"

namespace client {

using Utils::Color::StrToColor;

FIELDS(VPUserInfo)
FIELDS(UserRow, Avatar, FrameView, Members, TxtName, TxtConnectState, TxtFyxCoin, TxtPokerChip,
       ImgConnectState, ImgFriend)
METHODS(UserRow, OnClickAvatar)

void UserRow::ShowPlayer(const Buddy_Info& info, int avatarCode) {
  using namespace Utils::Time;
  // Info is stored first because IsMe and ShowRelation read it. The amounts are written in full
  // here, and ShowRelation replaces them where they must be hidden.
  Info = info;
  Avatar->SetAvatar(info.playerId, avatarCode);
  FrameView->SetFrame(info.frameCode);
  Members->SetMembers(info.members_grade);
  TxtFyxCoin->text = Utils::Money::GetMoneyMarkString(info.gameMoney);
  TxtPokerChip->text = Utils::Money::GetMoneyMarkString(info.gold);

  const bool isOnline = info.state != 0;
  ImgConnectState->color = StrToColor(isOnline ? "#3eba86" : "#7562c5");
  TxtConnectState->color = StrToColor(isOnline ? "#33d37e" : "#7563c5");
  // An offline player shows how long ago updDate was. The negation turns the remaining time until
  // that moment, which is below zero for a past one, into the time since.
  TxtConnectState->text = isOnline ? LocalizeWapper::GetString("FRIENDMSG_UI_CONNECT_ON")
                                   : GetTimeStringSimple(-GetRemainTimeByServerTime(info.updDate)) +
                                         " " + LocalizeWapper::GetString("FRIENDMSG_UI_PAST_TIME");
}

// Needs ShowPlayer to have run, since it reads Info without a check. The player's own row counts
// as known and keeps its full name and amounts, but gets no friend icon.
void UserRow::ShowRelation(bool isFriend) {
  const bool isKnown = isFriend || IsMe();
  ImgFriend->object->SetActive(isFriend);
  TxtName->color = StrToColor(isKnown ? "#cabdff" : "#705bbf");
  TxtName->text = isKnown ? Info->nickName : Utils::String::GetNameChange(Info->nickName);
  if (!isKnown) TxtFyxCoin->text = TxtPokerChip->text = "-";
}

// A row that has no player yet is not the player's own.
bool UserRow::IsMe() const { return Info && Info->playerId == MyInfo::Instance().PID(); }

void UserRow::WriteToPlayer() const {
  // Nothing happens if the friends popup is closed, the row is empty or it is the player's own
  // row.
  if (auto popup = PopupFriendMsg::Find(); popup && Info && !IsMe()) popup->InitSendMsgMode(*Info);
}

void UserRow::OnClickAvatar() {
  if (Info) PopupProfileMini::Open(Info->playerId);
}

void UserRow::Describe(Description& out) {
  // The label takes the text on show, so a name altered for a stranger is not given in full here
  // either.
  if (Avatar) Avatar->LabelProfile(out, TxtName->text);
}

// --- friends and connected players --------------------------------------------------------------

FIELDS(FriendInfo, MsgBtn, BlockDeleteBtnRoot, IconMe)
METHODS(FriendInfo, OnClickSendMsg, OnClickBlock, OnClickDelete)

void FriendInfo::SetInfo(const Buddy_Info& info, const BuddyList& myFriendList, bool isManageMode) {
  ShowPlayer(info, info.avatarCode);
  ShowRelation(IsMyFriend(info.playerId, myFriendList));
  SetManageMode(isManageMode);
  IconMe->object->SetActive(IsMe());
}

void FriendInfo::SetManageMode(bool isManageMode) {
  // The two sets of buttons exclude each other: block and delete in manage mode, the message
  // button otherwise. The player's own row shows neither.
  BlockDeleteBtnRoot->SetActive(isManageMode && !IsMe());
  MsgBtn->SetActive(!isManageMode && !IsMe());
}

void FriendInfo::OnClickBlock() {
  if (Info) StartFriendTask(FriendMsgTask::UserBlockAddTask({Info->playerId}));
}

void FriendInfo::OnClickDelete() {
  if (Info) StartFriendTask(FriendMsgTask::FriendDeleteTask({Info->playerId}));
}

FIELDS(ConnectUserInfo, ImgMe, MsgBtn)
METHODS(ConnectUserInfo, OnClickSendMsg)

void ConnectUserInfo::SetInfo(const Buddy_Info& info, const BuddyList& myFriendList, bool) {
  // Unlike a friend's row, this one passes the avatar code through CurrentAvatarCode first.
  ShowPlayer(info, CurrentAvatarCode(info.avatarCode));
  // This list is of connected players, so the text replaces what ShowPlayer derived from the
  // state.
  TxtConnectState->text = LocalizeWapper::GetString("FRIENDMSG_UI_CONNECT_ON");
  ShowRelation(IsMyFriend(info.playerId, myFriendList));
  ImgMe->object->SetActive(IsMe());
  SetShown(MsgBtn, !IsMe());
}

// --- blocked players ----------------------------------------------------------------------------

FIELDS(BlockUserInfoItem, Avatar, Members, TxtName, FrameView)
METHODS(BlockUserInfoItem, OnClickBlockDelete, OnClickOpenProfile)
FIELDS(BlockUserInfo, LeftItem, RightItem)

void BlockUserInfoItem::SetInfo(const Buddy_Info& info) {
  Info = info;
  // Blocked players are shown under the altered name without a look at the friend list.
  TxtName->text = Utils::String::GetNameChange(info.nickName);
  Avatar->SetAvatar(info.playerId, info.avatarCode);
  FrameView->SetFrame(info.frameCode);
  Members->SetMembers(info.members_grade);
}

void BlockUserInfoItem::OnClickBlockDelete() {
  if (Info) StartFriendTask(FriendMsgTask::UserBlockDeleteTask({Info->playerId}));
}

void BlockUserInfoItem::OnClickOpenProfile() {
  if (Info) PopupProfileMini::Open(Info->playerId);
}

void BlockUserInfoItem::Describe(Description& out) { Avatar->LabelProfile(out, TxtName->text); }

// The left player is required, while a null right one means that the row is half filled, as for
// the last of an odd number. The right item is then hidden, and its former content is left in
// place.
void BlockUserInfo::SetInfo(const Buddy_Info& leftInfo, const Buddy_Info* rightInfo) {
  LeftItem->SetInfo(leftInfo);
  RightItem->object->SetActive(rightInfo != nullptr);
  if (rightInfo) RightItem->SetInfo(*rightInfo);
}

}  // namespace client
