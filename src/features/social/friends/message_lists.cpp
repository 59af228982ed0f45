// PopupFriendMsg: the list of rooms and the list of the open conversation's messages.
#include "app/screen.h"
#include "features/social/friends/friend_msg_exception_handler.h"
#include "features/social/friends/friend_msg_task.h"
#include "features/social/friends/popup_friend_msg.h"
#include "protocol/Kavrin/Lobby/Message_Content_Ans.h"
#include "protocol/Kavrin/Lobby/Message_List_Ans.h"

namespace client {

using FriendMsgExceptionHandler::TryCatchFriendMsgException;

namespace {

// A total that is a multiple of the page size means that the last page was full and another may
// follow. If a page held 20, a total of 40 would ask again and 33 would not. Zero is left out, as
// nothing has been received yet.
bool IsWholePages(int count) { return count > 0 && count % MAX_RECIEVE_DATA_NUM == 0; }

// The player ids stay unset on purpose: MsgItem::SetMsg knows the administrator by an empty sender
// id together with this very name, so both have to stay in step.
Message_Info AsMessage(const Kavrin::MessageAdminInfo& info) {
  Message_Info message;
  message.sender_Nickname = LocalizeWapper::GetString("FRIENDMSG_UI_ADMIN");
  message.regDate = info.regDate;
  message.message = info.message;
  return message;
}

}  // namespace

// --- rooms --------------------------------------------------------------------------------------

MsgRoom PopupFriendMsg::FindRoom(std::string_view pid) const {
  // The administrator's room has no partner id and is skipped, so a search by id can't return it.
  for (const MsgRoom& room : MsgRoomDataList)
    if (!room->IsAdmin && room->GetOtherPID() == pid) return room;
  return nullptr;
}

// Returns null if the partner has a room already, so a caller that wants to replace a room must
// delete it first. The list view isn't told of the change, which lets LoadMessageRoomList insert a
// whole page and reset the view once.
MsgRoom PopupFriendMsg::InsertRoom(const Message_Info& info, bool isFirstInsert) {
  if (FindRoom(PartnerOf(info).pid)) {
    DebugLog::KELog("MessageRoom is Duplicate");
    return nullptr;
  }
  // A first insert goes before the first room that isn't the administrator's, which keeps his room
  // on top. If there is no such room, the place found is the end.
  auto place = isFirstInsert ? std::ranges::find(MsgRoomDataList, false, &MsgRoomData::IsAdmin)
                             : MsgRoomDataList.end();
  return *MsgRoomDataList.insert(place, std::make_shared<MsgRoomData>(MsgRoomData{info}));
}

void PopupFriendMsg::ResetRoomListView() {
  ListViewMsgRoom->SetListItemCount(static_cast<int>(MsgRoomDataList.size()));
}

MsgRoom PopupFriendMsg::AddMsgRoom(const Message_Info& info, bool isFirstInsert) {
  MsgRoom room = InsertRoom(info, isFirstInsert);
  if (room) ResetRoomListView();
  return room;
}

// Appends without looking for an earlier administrator's room. LoadMessageTab calls this on an
// emptied list before the players' rooms arrive, and that order puts the room on top.
MsgRoom PopupFriendMsg::AddMsgRoom(const Kavrin::MessageAdminInfo& info) {
  auto room =
      std::make_shared<MsgRoomData>(MsgRoomData{.MsgInfo = AsMessage(info), .IsAdmin = true});
  room->MsgInfo.receiver_Nickname = MyInfo::Instance().NickName();
  MsgRoomDataList.push_back(room);
  ResetRoomListView();
  return room;
}

MsgRoom PopupFriendMsg::UpdateMsgRoom(const Message_Info& info) {
  MsgRoom room = FindRoom(PartnerOf(info).pid);
  if (!room) return nullptr;
  // The room object is kept, so its place, its marks and the pointers that rows hold to it stay
  // valid.
  room->MsgInfo = info;
  ListViewMsgRoom->RefreshAllShownItem();
  return room;
}

void PopupFriendMsg::DeleteMsgRoom(std::string_view pid) {
  // If FindRoom finds nothing, it gives null, which matches no entry of the list, and nothing is
  // erased.
  if (std::erase(MsgRoomDataList, FindRoom(pid)) > 0) ResetRoomListView();
}

void PopupFriendMsg::DeleteAdminMsgRoom() {
  std::erase_if(MsgRoomDataList, [](const MsgRoom& room) { return room->IsAdmin; });
  MessageAdminInfos.clear();
  ResetRoomListView();
}

void PopupFriendMsg::UpdateMessageRoomBg(const MsgRoom& roomData) {
  // The selection is kept in the data because a row can be filled with another room later. Passing
  // null deselects every room.
  for (const MsgRoom& room : MsgRoomDataList) room->IsSelectedRoom = room == roomData;
  for (const Ref<MsgRoomInfo>& row : ShownRows<MsgRoomInfo>(ListViewMsgRoom))
    row->SetBgColor(row->RoomData->IsSelectedRoom);
}

Ref<LoopListItem> PopupFriendMsg::OnGetItemByIndexChatRoom(Ref<LoopListView> list, int index) {
  if (index < 0 || index >= std::ssize(MsgRoomDataList)) return {};
  Ref<LoopListItem> row = list->NewItem("MsgRoomInfo");
  row->GetComponent<MsgRoomInfo>()->SetInfo(MsgRoomDataList[index], IsMsgRoomDeleteMode);
  // Filling a row is what drives the paging. The total received, divided by the page size, gives
  // the number of the next page: with pages of 20, a total of 40 asks for page 2, the third one
  // counted from 0.
  if (CheckMessageRoomListNextPage(index))
    loadingRooms_ = StartRoutine(LoadMessageRoomList(recieveMessageRoomDataCnt));
  return row;
}

// The last row may be filled again while its page is on the way.
bool PopupFriendMsg::CheckMessageRoomListNextPage(int index) const {
  // The last test compares with the number of rooms received, not with the number of rows. With 20
  // received, the row at index 19 asks for more; if the administrator's room is on top, that is
  // the last row but one.
  return IsOn(UserListTapType::Msg) && isRecieveMessageRoomData && !loadingRooms_ &&
         IsWholePages(recieveMessageRoomDataCnt) && recieveMessageRoomDataCnt == index + 1;
}

Task<int> PopupFriendMsg::LoadMessageRoomList(int recieveMessageRoom) {
  auto answer = co_await TryCatchFriendMsgException(
      FriendMsgTask::MessageListTask(recieveMessageRoom / MAX_RECIEVE_DATA_NUM));
  if (!answer) co_return 0;  // the next movement of the list asks again
  const int received = static_cast<int>(answer->messageInfos.size());
  if (received == 0) {
    // An empty page ends the paging. LoadMessageTab also reads this flag to tell an empty list
    // from a refused one, which leaves it set.
    isRecieveMessageRoomData = false;
    co_return 0;
  }
  // Rooms that InsertRoom turns down as duplicates are counted too, because the page number is
  // worked out from what the server has sent.
  recieveMessageRoomDataCnt += received;
  const int roomsBefore = static_cast<int>(MsgRoomDataList.size());
  for (const Message_Info& info : answer->messageInfos) InsertRoom(info, false);
  ResetRoomListView();
  // Keeps the view at the last row that was there before the page came: with 20 rooms before, that
  // is index 19.
  ListViewMsgRoom->MoveToItem(std::max(0, roomsBefore - 1));
  co_return received;
}

// --- the conversation ---------------------------------------------------------------------------

std::vector<Message_Info> PopupFriendMsg::AsMessages(
    const std::vector<Kavrin::MessageAdminInfo>& infos) {
  std::vector<Message_Info> messages;
  std::ranges::transform(infos, std::back_inserter(messages), AsMessage);
  return messages;
}

void PopupFriendMsg::ClearConversation() {
  MsgItemList.clear();
  ListViewMsgItem->SetListItemCount(0);
  messageCurPage = messageNextPage = 0;
  // Zero makes ReloadMessages return at once until AddMessageItems has taken in a full page.
  messagesPerPage_ = 0;
}

// A page has its newest message first. Its first ones can be shown already: see ReloadMessages.
void PopupFriendMsg::AddMessageItems(const std::vector<Message_Info>& messages, bool isMoveScroll) {
  const int received = static_cast<int>(messages.size());
  // A page that isn't full is the last one, and the zero stored for it stops ReloadMessages.
  messagesPerPage_ = received < MAX_RECIEVE_DATA_NUM ? 0 : received;
  std::vector<Message_Info> added;
  // Messages without a seq can't be compared and are let through, so a caller that adds such a
  // list twice would show it twice.
  std::ranges::copy_if(messages, std::back_inserter(added), [&](const Message_Info& each) {
    return each.seq == 0 || !FindMessageData(each.seq);
  });
  if (added.empty()) return;
  // The page runs from new to old and the list from old to new, hence the reversed insert at the
  // front: the page 9, 8, 7 before a list that begins with 10 gives 7, 8, 9, 10.
  MsgItemList.insert(MsgItemList.begin(), added.rbegin(), added.rend());
  const int count = static_cast<int>(MsgItemList.size());
  ListViewMsgItem->SetListItemCount(count, false);
  if (!isMoveScroll) return;
  ListViewMsgItem->MoveToItem(count);
  DebugLog::KELog(Format("AddMessageItems moveIndex : {0}", count));
}

void PopupFriendMsg::AddMessageItem(const Message_Info& info) {
  MsgItemList.push_back(info);
  const int count = static_cast<int>(MsgItemList.size());
  ListViewMsgItem->SetListItemCount(count, false);
  ListViewMsgItem->MoveToItem(count - 1);
}

Ref<LoopListItem> PopupFriendMsg::OnGetItemByIndexChatItem(Ref<LoopListView> list, int index) {
  if (index < 0 || index >= std::ssize(MsgItemList)) return {};
  const Message_Info& message = MsgItemList[index];
  Ref<LoopListItem> row = list->NewItem(IsMyMessage(message) ? "MsgItem_Right" : "MsgItem_Left");
  row->GetComponent<MsgItem>()->SetMsg(message, IsReportMode);
  return row;
}

// Messages that were sent or came since the last page have pushed the older ones towards later
// pages. A refused page leaves messageCurPage behind messageNextPage, which ends the paging. One
// that got no answer is asked for again.
Routine PopupFriendMsg::ReloadMessages(std::string pid) {
  if (messagesPerPage_ == 0 || messageCurPage != messageNextPage) co_return;
  // Skips pages whose messages are on view already. With pages of 20, after page 0 and 25 newer
  // messages the list holds 45, and 45 / 20 = 2 asks for page 2. Its first five are shown already
  // and AddMessageItems drops them.
  messageNextPage =
      std::max(messageCurPage + 1, static_cast<int>(MsgItemList.size()) / messagesPerPage_);
  Msg<Kavrin::Lobby::Message_Content_Ans> answer;
  try {
    answer = co_await TryCatchFriendMsgException(
        FriendMsgTask::MessageContentTask(std::move(pid), messageNextPage));
  } catch (...) {
    messageNextPage = messageCurPage;
    throw;
  }
  if (!answer) co_return;
  messageCurPage = messageNextPage;
  const size_t before = MsgItemList.size();
  AddMessageItems(answer->messageInfos, false);
  // The number of added messages is also the new index of the message that was on top before, so
  // the view stays with it: 15 added ones move it to index 15.
  ListViewMsgItem->MoveToItem(static_cast<int>(MsgItemList.size() - before));
}

void PopupFriendMsg::OnEndDrag_Messages() {
  constexpr float kNearTop = 30;
  // The administrator's messages arrive in one answer and have no pages, so nothing is loaded when
  // there is no partner.
  if (!OtherInfo || !ListViewMsgItem->GetShownItem(0)) return;
  if (ListViewMsgItem->content->AnchoredPosition().y < kNearTop)
    StartRoutine(ReloadMessages(OtherInfo->playerId));
}

int PopupFriendMsg::FindMessageDataIndex(int64_t seq) const {
  auto found = std::ranges::find(MsgItemList, seq, &Message_Info::seq);
  return found == MsgItemList.end() ? -1 : static_cast<int>(found - MsgItemList.begin());
}

// The pointer leads into MsgItemList and is invalid as soon as messages are added or cleared.
Message_Info* PopupFriendMsg::FindMessageData(int64_t seq) {
  const int index = FindMessageDataIndex(seq);
  return index < 0 ? nullptr : &MsgItemList[index];
}

void PopupFriendMsg::UpdateMessageItem(int64_t seq) {
  if (FindMessageData(seq)) ListViewMsgItem->RefreshAllShownItem();
}

}  // namespace client
