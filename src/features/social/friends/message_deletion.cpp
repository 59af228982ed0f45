// PopupFriendMsg: deleting rooms and conversations.
#include "engine/ui/toggle.h"
#include "features/social/friends/friend_msg_exception_handler.h"
#include "features/social/friends/friend_msg_task.h"
#include "features/social/friends/popup_friend_msg.h"
#include "protocol/Kavrin/Lobby/Message_ContentDelete_Ans.h"
#include "protocol/Kavrin/Lobby/Message_ListDelete_Ans.h"

namespace client {

using FriendMsgExceptionHandler::TryCatchFriendMsgException;

// The select-all toggle is switched off first, so that it agrees with SetRoomDeleteMode, which
// drops every mark on entry.
void PopupFriendMsg::OnClickMsgRoomDeleteMode() {
  DeleteAllSelect->SetIsOn(false);
  SetRoomDeleteMode(true);
}

void PopupFriendMsg::OnClickMsgRoomDeleteModeCancel() { SetRoomDeleteMode(false); }

// Marks are dropped also from rooms that are out of view.
void PopupFriendMsg::SetRoomDeleteMode(bool isOn) {
  IsMsgRoomDeleteMode = isOn;
  MsgRoomDeleteModeRoot->SetActive(isOn);
  MsgRoomDeleteBtn->SetActive(!isOn);
  for (const MsgRoom& room : MsgRoomDataList) room->IsRemove = false;
  for (const Ref<MsgRoomInfo>& row : ShownRows<MsgRoomInfo>(ListViewMsgRoom)) row->SetMode(isOn);
}

void PopupFriendMsg::OnClickMsgRoomAllSelect(bool isOn) {
  // The marks are set on the data and not on the rows, so rooms that have no row on screen are
  // included.
  for (const MsgRoom& room : MsgRoomDataList) room->IsRemove = isOn;
  ListViewMsgRoom->RefreshAllShownItem();
}

// Marks are gathered before the first request, so a tick changed during the wait doesn't alter
// what is sent. The administrator's messages go by seq and players' rooms by id, hence two
// requests, and either can be refused while the other succeeds.
Routine PopupFriendMsg::MsgRoomDeleteAsync() {
  std::vector<std::string> pids;
  bool isAdminMarked = false;
  for (const MsgRoom& room : MsgRoomDataList) {
    if (room->IsRemove && room->IsAdmin) isAdminMarked = true;
    if (room->IsRemove && !room->IsAdmin) pids.push_back(room->GetOtherPID());
  }

  MsgRoom next;
  if (isAdminMarked && !MessageAdminInfos.empty()) {
    auto answer = co_await TryCatchFriendMsgException(
        FriendMsgTask::MessageAdminDeleteTask(MessageAdminInfos.front().seq));
    if (answer) {
      DeleteAdminMsgRoom();
      // No OtherInfo means that no player's conversation is open, so the messages on view are
      // dropped together with the administrator's room.
      if (!OtherInfo) ClearConversation();
      if (!MsgRoomDataList.empty()) next = MsgRoomDataList.front();
    }
  }
  if (!pids.empty()) {
    auto answer = co_await TryCatchFriendMsgException(FriendMsgTask::MessageListDeleteTask(pids));
    if (answer) {
      next = RemoveDeletedRooms(answer->other_playerIDs);
      // The pages that are still at the server have moved up.
      if (CheckMessageRoomListNextPage(recieveMessageRoomDataCnt - 1)) {
        // The page numbers no longer fit, so the whole tab is loaded again. A partner set here is
        // the one whose conversation LoadMessageTab opens; without one it takes the first room.
        SetRoomDeleteMode(false);
        OtherInfo.reset();
        if (next && !next->IsAdmin) SetPartner(PartnerOf(next->MsgInfo));
        co_return InitMsgModeAsync();
      }
    }
  }

  if (MsgRoomDataList.empty()) {
    SetRoomDeleteMode(false);
    ShowMessageTabEmpty(true);
  } else if (next) {
    SelectMessageRoom(next);
  }
}

// Returns the room to open next: the first one after a deleted room, else the first of all.
MsgRoom PopupFriendMsg::RemoveDeletedRooms(const std::vector<std::string>& pids) {
  auto isDeleted = [&](const MsgRoom& room) {
    return !room->IsAdmin && std::ranges::count(pids, room->GetOtherPID()) > 0;
  };
  // The index is taken before erasing and then points at the room that followed the first deleted
  // one. From A B C D without B and C, firstGap is 1 and D is returned; without D alone, firstGap
  // is 3, past the end of A B C, and A is returned.
  const auto firstGap = std::ranges::find_if(MsgRoomDataList, isDeleted) - MsgRoomDataList.begin();
  std::erase_if(MsgRoomDataList, isDeleted);
  ResetRoomListView();
  if (OtherInfo && std::ranges::count(pids, OtherInfo->playerId) > 0) {
    OtherInfo.reset();
    ClearConversation();
  }
  if (MsgRoomDataList.empty()) return nullptr;
  return MsgRoomDataList[firstGap < std::ssize(MsgRoomDataList) ? static_cast<size_t>(firstGap)
                                                                : 0];
}

Routine PopupFriendMsg::MsgDeleteAllAysnc() {
  if (OtherInfo) {
    auto answer = co_await TryCatchFriendMsgException(
        FriendMsgTask::MessageContentDeleteTask(OtherInfo->playerId));
    if (!answer) co_return;
    ClearConversation();
    for (const Ref<MsgRoomInfo>& row : ShownRows<MsgRoomInfo>(ListViewMsgRoom))
      if (row->GetOtherPid() == answer->other_playerID) row->Clear();
    // The deleted message must not come back when the row is filled again.
    if (MsgRoom room = FindRoom(answer->other_playerID)) {
      room->MsgInfo.message.clear();
      // A regDate of 0 also leaves the row without a time and, in delete mode, without a check
      // box.
      room->MsgInfo.regDate = 0;
    }
  } else if (!MessageAdminInfos.empty()) {
    auto answer = co_await TryCatchFriendMsgException(
        FriendMsgTask::MessageAdminDeleteTask(MessageAdminInfos.front().seq));
    if (answer) InitMsgModeAsync();
  }
}

}  // namespace client
