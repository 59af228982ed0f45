// PopupFriendMsg: opening conversations, and receiving and sending messages.
#include "app/base/event.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "app/ui/tabs.h"
#include "engine/ui/input_field.h"
#include "features/profile/prohibited_words_manager.h"
#include "features/social/friends/friend_msg_exception_handler.h"
#include "features/social/friends/friend_msg_task.h"
#include "features/social/friends/popup_friend_msg.h"
#include "lobby/flows/on_lobby.h"
#include "protocol/Kavrin/Lobby/Message_Content_Ans.h"
#include "protocol/Kavrin/Lobby/Message_Send_Ans.h"
#include "protocol/Kavrin/Lobby/Message_Send_Ntf.h"
#include "protocol/Kavrin/Lobby/Message_UnReadCount_Ans.h"

namespace client {

using FriendMsgExceptionHandler::TryCatchFriendMsgException;

// --- opening the tab ----------------------------------------------------------------------------

void PopupFriendMsg::InitMsgModeAsync() { loadingTab_ = StartRoutine(LoadMessageTab(loadingTab_)); }

// Empties the tab, then loads the administrator's messages, the first page of rooms and one
// conversation, in that order. The handle of the former run is passed in by value, since
// loadingTab_ is overwritten with this run.
Routine PopupFriendMsg::LoadMessageTab(RoutineHandle former) {
  if (former) co_await While([&] { return former.IsRunning(); });  // both would fill the same lists
  ShowMessageTabEmpty(false);
  MsgRoomDataList.clear();
  ResetRoomListView();
  ClearConversation();
  TxtOtherNickName->text.clear();
  InputChatMsg->SetText("");
  // Starts the paging of rooms afresh; a total left from before would ask for the wrong page.
  isRecieveMessageRoomData = true;
  recieveMessageRoomDataCnt = 0;

  auto admin = co_await TryCatchFriendMsgException(FriendMsgTask::MessageUnReadCountTask(true));
  // A refused request counts as no messages, so the list of an earlier load can't remain.
  SetAdminMessages(admin ? admin->MessageAdminInfos : std::vector<Kavrin::MessageAdminInfo>());
  co_await TryCatchFriendMsgException(FriendMsgTask::MessageUnReadCountTask(false));
  // Must come before the rooms are loaded, because this overload appends and the administrator's
  // room belongs on top.
  if (!MessageAdminInfos.empty()) AddMsgRoom(MessageAdminInfos.front());
  co_await LoadMessageRoomList(0);
  // The player can have changed to another tab during the waits above.
  if (!IsOn(UserListTapType::Msg)) co_return;

  const MsgRoom first = MsgRoomDataList.empty() ? nullptr : MsgRoomDataList.front();
  if (!OtherInfo && !first)  // if the list was refused, it isn't known to be empty
    co_return isRecieveMessageRoomData ? SetMsgDialogue() : ShowMessageTabEmpty(true);
  // A partner chosen before the load has priority over the first room of the list.
  if (!OtherInfo && first->IsAdmin) {
    ShowAdminConversation();
    UpdateMessageRoomBg(first);
    // The list is sorted with the highest seq first, so the read mark names the newest message.
    Forget(FriendMsgTask::MessageAdminReadTask(MessageAdminInfos.front().seq));
    co_return;
  }
  if (!OtherInfo) SetPartner(PartnerOf(first->MsgInfo));
  co_await OpenPartnerConversation();
}

Routine PopupFriendMsg::OpenPartnerConversation() {
  SetMsgDialogue();
  // A copy, because OtherInfo can be changed or reset while the request is on its way.
  const Buddy_Info partner = *OtherInfo;
  if (partner.playerId.empty()) co_return;
  auto answer =
      co_await TryCatchFriendMsgException(FriendMsgTask::MessageContentTask(partner.playerId, 0));
  if (!answer) co_return;

  MsgRoom room = FindRoom(partner.playerId);
  if (!answer->messageInfos.empty()) {
    AddMessageItems(answer->messageInfos, true);
    const Message_Info& newest = answer->messageInfos.front();
    // The partner's room may be on a page that isn't loaded yet, and then it is added at the top.
    // When its page comes, InsertRoom turns the second one down.
    room = room ? UpdateMsgRoom(newest) : AddMsgRoom(newest, true);
  } else if (!room) {
    // A partner without any messages still needs a room to be selected. The placeholder has no
    // date, so its row shows no time and can't be marked for deletion.
    Message_Info placeholder = MessageTo(partner.playerId, partner.nickName);
    placeholder.receiver_avatarCode = partner.avatarCode;
    placeholder.type = partner.type;
    room = AddMsgRoom(placeholder, true);
  }
  UpdateMessageRoomBg(room);
  ListViewMsgRoom->MoveToItem(
      static_cast<int>(std::ranges::find(MsgRoomDataList, room) - MsgRoomDataList.begin()));
}

void PopupFriendMsg::ShowMessageTabEmpty(bool isEmpty) {
  MsgContents->SetActive(!isEmpty);
  if (isEmpty)
    ShowNotice("FRIENDMSG_UI_NOTICE3");
  else
    NoMsgNotice->SetActive(false);
}

// --- choosing a room ----------------------------------------------------------------------------

void PopupFriendMsg::SelectMessageRoom(MsgRoom RoomData) {
  if (!RoomData) return DebugLog::KELogError("SelectMessageRoom data is null");
  ReportPendingRead();
  SetReportMode(false);
  // Emptied at once and not when the answer comes, so that the former room's messages don't stand
  // under the new name during the wait or after a refusal.
  ClearConversation();
  InputChatMsg->SetText("");
  StartRoutine(RoomData->IsAdmin ? LoadAdminRoom(RoomData) : LoadPartnerRoom(RoomData));
}

Routine PopupFriendMsg::LoadAdminRoom(MsgRoom room) {
  auto answer = co_await TryCatchFriendMsgException(FriendMsgTask::MessageUnReadCountTask(true));
  if (!answer) co_return;
  // The messages are fetched again each time the room is opened and may have changed since the tab
  // was loaded, even to none, hence the test before the read mark.
  SetAdminMessages(answer->MessageAdminInfos);
  ShowAdminConversation();
  UpdateMessageRoomBg(room);
  if (!MessageAdminInfos.empty())
    co_await FriendMsgTask::MessageAdminReadTask(MessageAdminInfos.front().seq);
}

// The partner changes with the selection even if his messages can't be had: otherwise the next
// message would go to the former one.
Routine PopupFriendMsg::LoadPartnerRoom(MsgRoom room) {
  SetPartner(PartnerOf(room->MsgInfo));
  SetMsgDialogue();
  UpdateMessageRoomBg(room);
  auto answer = co_await TryCatchFriendMsgException(
      FriendMsgTask::MessageContentTask(room->GetOtherPID(), 0));
  // After a refusal or an empty answer the conversation stays empty, but the partner is set and
  // can be written to.
  if (!answer || answer->messageInfos.empty()) co_return;
  AddMessageItems(answer->messageInfos, true);
  // The first message of the page is the newest and becomes the room's preview. The room keeps its
  // place in the list.
  UpdateMsgRoom(answer->messageInfos.front());
}

void PopupFriendMsg::SetAdminMessages(std::vector<Kavrin::MessageAdminInfo> infos) {
  MessageAdminInfos = std::move(infos);
  // Newest first is the order that AddMessageItems expects of a page. The read marks and the
  // deletion also rely on it when they take the seq of front().
  std::ranges::sort(MessageAdminInfos, std::greater(), &Kavrin::MessageAdminInfo::seq);
}

void PopupFriendMsg::ShowAdminConversation() {
  // AsMessage copies no seq, so AddMessageItems can't tell a repeated message here. The
  // conversation has to be empty before the call, as it is in both callers.
  AddMessageItems(AsMessages(MessageAdminInfos), true);
  // The partner is reset before SetMsgDialogue, which hides the send box and the report and block
  // buttons when there is none.
  OtherInfo.reset();
  ShowAdminName(*TxtOtherNickName);
  SetMsgDialogue();
}

void PopupFriendMsg::SetPartner(const MessagePartner& partner) {
  // Starts from a fresh Buddy_Info, so fields other than id and name don't carry over from the
  // former partner.
  OtherInfo.emplace();
  OtherInfo->playerId = partner.pid;
  OtherInfo->nickName = partner.nickName;
}

// --- the conversation's header ------------------------------------------------------------------

void PopupFriendMsg::SetMsgDialogue() {
  if (!IsOn(UserListTapType::Msg)) return;
  const bool hasPartner = OtherInfo.has_value();
  const bool isBlocked = hasPartner && IsBlock(OtherInfo->playerId);
  // Without a partner the label isn't touched, which keeps the name that ShowAdminName has put
  // there.
  const bool isFriend =
      hasPartner && ShowPartnerName(*TxtOtherNickName, OtherInfo->playerId, OtherInfo->nickName);
  MsgReportBtn->SetActive(hasPartner && !IsReportMode);
  MsgReportBtnCancel->SetActive(hasPartner && IsReportMode);
  // A friend is offered neither blocking nor unblocking, unless he is blocked: then the button to
  // cancel the block is shown.
  MsgBlockBtn->SetActive(hasPartner && !isBlocked && !isFriend);
  MsgBlockCancelBtn->SetActive(isBlocked);
  ImgFriendIcon->object->SetActive(isFriend);
  MsgSendBoxRoot->SetActive(hasPartner);  // the administrator can't be answered
  InputChatMsg->SetEnabled(true);
  if (hasPartner) SetMsgSendInfo();
}

void PopupFriendMsg::OnClickBlockAdd() {
  if (OtherInfo) StartFriendTask(FriendMsgTask::UserBlockAddTask({OtherInfo->playerId}));
}

void PopupFriendMsg::OnClickBlockDelete() {
  if (OtherInfo) StartFriendTask(FriendMsgTask::UserBlockDeleteTask({OtherInfo->playerId}));
}

void PopupFriendMsg::OnCliCkReportMode() { SetReportMode(!IsReportMode); }

void PopupFriendMsg::SetReportMode(bool isOn) {
  IsReportMode = isOn;
  MsgNotice->SetActive(!isOn);
  MsgReportNotice->SetActive(isOn);
  // Comes after IsReportMode is changed, because it picks between the report button and its cancel
  // button by that flag.
  SetMsgDialogue();
  // Rows on view are switched here; those filled later get the mode from OnGetItemByIndexChatItem.
  for (const Ref<MsgItem>& row : ShownRows<MsgItem>(ListViewMsgItem)) row->SetReportMode(isOn);
}

// --- receiving ----------------------------------------------------------------------------------

void PopupFriendMsg::Message_Send_Ntf(const Kavrin::Lobby::Message_Send_Ntf& ntf) {
  DebugLog::KELog("Message_Send_Ntf");
  if (!IsOn(UserListTapType::Msg))  // the rooms are loaded with the new message in them
    return TapGroup->SetTabIndex(static_cast<int>(UserListTapType::Msg));

  Message_Info message = ntf.messageInfo;
  const MessagePartner partner = PartnerOf(message);
  const MsgRoom former = FindRoom(partner.pid);
  // While the tab is still loading, the message must not take the place of a chosen partner.
  const bool isAnyOpen =
      OtherInfo || std::ranges::any_of(MsgRoomDataList, &MsgRoomData::IsSelectedRoom);
  // Read means that the sender's room is the selected one or, if he has no room yet, that no
  // conversation is open.
  const bool isRead = former ? former->IsSelectedRoom : !isAnyOpen;
  // A room with 2 unread messages goes to 3, a new room starts at 1, and an open conversation
  // stays at 0.
  message.unReadCount = isRead ? 0 : former ? former->MsgInfo.unReadCount + 1 : 1;

  ShowMessageTabEmpty(false);
  // Deleting and adding again moves the room to the top, below the administrator's. The deletion
  // must come first, since InsertRoom refuses a second room for the same partner. "former" keeps
  // the old data alive for the test below.
  DeleteMsgRoom(partner.pid);
  const MsgRoom room = AddMsgRoom(message, true);
  if (isRead) {
    if (!former) SetPartner(partner);
    AddMessageItem(message);
    // The room's data is new and not selected yet, so the selection has to be set again.
    UpdateMessageRoomBg(room);
    lastReadUserPid = partner.pid;
    Forget(FriendMsgTask::MessageReadTask(partner.pid));
  }
  SetMsgDialogue();
}

// --- sending ------------------------------------------------------------------------------------

void PopupFriendMsg::SetMsgSendInfo() {
  using LocalizeWapper::GetString;
  // The value -1 counts as free too but gives no number to show, so the send button then has the
  // short label.
  const bool isFree = CurFreeMsgCount > 0 || CurFreeMsgCount == -1;
  TxtMsgInputField->text =
      GetString(isFree ? "FRIENDMSG_UI_INPUT_MSG_FREE" : "FRIENDMSG_UI_INPUT_MSG");
  // Without a count, the label is the word that its text begins with.
  TxtMsgSendBtn->text =
      CurFreeMsgCount > 0
          ? LocalizeWapper::Format("FRIENDMSG_UI_SEND_BTN", CurFreeMsgCount, MaxFreeMsgCount)
          : text::Substring(GetString("FRIENDMSG_UI_SEND_BTN"), 0, 3);
}

void PopupFriendMsg::UpdateMessageSendButton(bool isEnable) {
  btnMessageSend->interactable = isEnable;
  TxtMsgSendBtn->color = Utils::Color::StrToColor(isEnable ? "#FEFEFE" : "#b6a2e2");
}

// Takes the new amount of coins from the answer itself. SendMsgAsync waits for the same kind of
// answer but uses only its two list counts.
ON_LOBBY(Kavrin::Lobby::Message_Send_Ans) {
  if (m->errorCode != 0) return;
  MyInfo::Instance().SetCoin(m->myGold);
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
}

Routine PopupFriendMsg::SendMsgAsync() {
  MyInfo& me = MyInfo::Instance();
  // Sending is refused when WhiteListCount is below 1 and BlackListCount above 0: 0 and 1 show the
  // notice, 1 and 5 let the message through.
  if (me.WhiteListCount < 1 && me.BlackListCount > 0)
    co_return Managers::Popup().ShowAlramPopup(LocalizeWapper::GetString("FRIENDMSG_UI_ERROR7"));
  // The text is cut to the allowed length before the check for addresses and the masking, so both
  // see what will be sent.
  std::string words = text::Substring(InputChatMsg->GetText(), 0, me.Message_size);
  if (words.empty() || !OtherInfo) co_return;
  // Masking would break a web address.
  if (MarkWebAddresses(words).lastAddress.empty())
    words = Managers::ProhibitedWords().ReplaceProhibitedWords2(words, '*');

  // Receiver and text are fixed before the request, since the player can choose another room or
  // change the input during the wait.
  Message_Info sent = MessageTo(OtherInfo->playerId, OtherInfo->nickName);
  sent.message = words;
  auto answer = co_await TryCatchFriendMsgException(
      FriendMsgTask::MessageSendReqTask(sent.receiver_Nickname, sent.receiver_PlayerID, words));
  if (!answer) co_return;
  Forget(FriendMsgTask::MessageReadTask(sent.receiver_PlayerID));
  me.BlackListCount = answer->blackListCount;
  me.WhiteListCount = answer->whiteListCount;
  // The date makes the room's row show a time and lets it be marked for deletion.
  sent.regDate = Utils::Time::GetAdjustedTimestampBySec();
  // The popup can be closed during the wait. The steps above use the player's data and local
  // values, so they are done in any case; what follows changes the popup's own fields.
  if (!IsDestroyed()) ShowSentMessage(sent);
}

void PopupFriendMsg::ShowSentMessage(const Message_Info& sent) {
  // Counts down to 0 and leaves -1 as it is.
  if (CurFreeMsgCount > 0) --CurFreeMsgCount;
  SetMsgSendInfo();
  lastReadUserPid = sent.receiver_PlayerID;
  AddMessageItem(sent);
  InputChatMsg->SetText("");
  if (!FindRoom(sent.receiver_PlayerID)) return;
  // As for a received message, the room is replaced to move it to the top, and the new one must be
  // selected again.
  DeleteMsgRoom(sent.receiver_PlayerID);
  UpdateMessageRoomBg(AddMsgRoom(sent, true));
}

}  // namespace client
