/*
 * Sends the friend, block and message requests to the lobby server and carries their answers to
 * the open popups. List tasks load pages and pass them to PopupFriendMsg, while relation tasks
 * update both that popup and the mini profile. Most message tasks just return the answer to their
 * caller. Refusals are mostly thrown, and the exception type decides which set of texts the
 * handler shows; the two read notices only log them.
 */
#include "features/social/friends/friend_msg_task.h"

#include "app/popups/busy_scope.h"
#include "app/screen.h"
#include "features/social/friends/friend_msg_exception_handler.h"
#include "features/social/friends/popup_friend_msg.h"
#include "features/social/friends/popup_profile_mini.h"
#include "protocol/Kavrin/Lobby/Buddy_Add_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_BlockAdd_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_BlockDelete_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_BlockList_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_Delete_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_List_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_SearchConnectList_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_SearchNicknameList_Req.h"
#include "protocol/Kavrin/Lobby/MessageAdminDelete_Req.h"
#include "protocol/Kavrin/Lobby/MessageAdminRead_Req.h"
#include "protocol/Kavrin/Lobby/MessageRead_Req.h"
#include "protocol/Kavrin/Lobby/MessageReportType_Req.h"
#include "protocol/Kavrin/Lobby/Message_ContentDelete_Req.h"
#include "protocol/Kavrin/Lobby/Message_Content_Req.h"
#include "protocol/Kavrin/Lobby/Message_ListDelete_Req.h"
#include "protocol/Kavrin/Lobby/Message_List_Req.h"
#include "protocol/Kavrin/Lobby/Message_Send_Req.h"
#include "protocol/Kavrin/Lobby/Message_UnReadCount_Req.h"

namespace client::FriendMsgTask {

using namespace Kavrin::Lobby;

namespace {

// Any code but 0 throws here, NotFoundData included, whereas the list tasks mostly accept that one
// as an empty list. The request is taken by value, so the coroutine owns it while it waits.
template <class Refusal, class R>
Task<Msg<typename R::Answer>> AskOrThrow(R request) {
  auto answer = co_await AskLobby(request, Blocker::Dim);
  if (answer->errorCode != 0) throw Refusal(answer->errorCode);
  co_return answer;
}

// Adds the page to those before it, and returns whether it is the last. One that brings nobody new
// is, too: a server that repeats itself would go on for ever.
bool AddPage(BuddyList& all, const BuddyList& page) {
  const size_t known = all.size();
  AddNewBuddies(all, page);
  // With 45 players the pages hold 20, 20 and 5, and the third ends the loop. With 40 an empty
  // third page is needed to find the end.
  return std::ssize(page) < MAX_RECIEVE_DATA_NUM || all.size() == known;
}

template <class R>
R ForPlayers(std::vector<std::string> pidList) {
  R request;
  request.playerIdList = std::move(pidList);
  return request;
}

// Called for each player of an answer; does nothing when no mini profile is found.
void TellMiniProfile(std::string_view pid, BuddyType relation) {
  if (auto card = Managers::Popup().GetPopupScrpit<PopupProfileMini>(PopupProfileMini::PopupName))
    card->SetData(pid, relation);
}

}  // namespace

// --- lists --------------------------------------------------------------------------------------

Task<BuddyList> LoadAllFriends() {
  BuddyList friends;
  for (Buddy_List_Req request;; ++request.page_number) {
    auto answer = co_await NetworkHelper::SendToLobbyServer(request);
    // Once some friends are loaded, a refusal no longer throws. The answer's list goes to AddPage
    // like any other, so a short or empty one ends the loop with the friends gathered so far.
    if (IsListRefused(answer->errorCode) && friends.empty())
      throw FriendManageErrorException(answer->errorCode);
    if (AddPage(friends, answer->buddyList)) co_return friends;
  }
}

Routine GetFriendListTask() {
  // One scope spans the whole load, so the pages are sent without a blocker of their own.
  BusyScope busy(Blocker::Dim);
  const BuddyList friends = co_await LoadAllFriends();
  // Looked up after the wait, because the popup may have closed meanwhile; the result is then
  // dropped.
  if (auto popup = PopupFriendMsg::Find()) popup->SetDataList(friends, 0);
}

Routine GetConnectUserListTask(int gameCode, int page, BuddySort sortType) {
  Buddy_SearchConnectList_Req request;
  request.page_number = page;
  request.gameCode = gameCode;
  request.buddySort = static_cast<int>(sortType);
  auto answer = co_await AskLobby(request, Blocker::Dim);
  // Throws before the popup is touched, so a refused page leaves the shown list as it was.
  if (IsListRefused(answer->errorCode)) throw FriendManageErrorException(answer->errorCode);
  if (auto popup = PopupFriendMsg::Find()) popup->SetDataList(answer->buddyList, page);
}

Routine GetFindUserTask(std::string nickName, int page, BuddySort sortType) {
  Buddy_SearchNicknameList_Req request;
  request.page_number = page;
  request.searchNickname = std::move(nickName);
  request.buddySort = static_cast<int>(sortType);
  auto answer = co_await AskLobby(request, Blocker::Dim);
  // Comes before the error check, so the popup takes over the answer's list even when the search
  // is then reported as failed.
  if (auto popup = PopupFriendMsg::Find()) popup->SetDataList(answer->buddyList, page);
  // Only of the first page does "not found" mean that nobody has that name.
  const bool isFirst = page < 1;
  // NotFoundData on page 0 throws and so reaches the player as a toast; on page 1 it just ends the
  // list quietly.
  if (isFirst ? answer->errorCode != 0 : IsListRefused(answer->errorCode))
    throw FriendManageErrorException(answer->errorCode);
}

Routine GetBlockUserListTask() {
  BusyScope busy(Blocker::Dim);
  // Kept only so that AddPage can spot the last page; the popup gets each page as it arrives.
  BuddyList blocked;
  for (Buddy_BlockList_Req request;; ++request.page_number) {
    auto answer = co_await NetworkHelper::SendToLobbyServer(request);
    // Unlike in LoadAllFriends, a refusal on any page throws. Pages already handed to the popup
    // stay there.
    if (IsListRefused(answer->errorCode)) throw FriendManageErrorException(answer->errorCode);
    if (auto popup = PopupFriendMsg::Find()) {
      // Checked anew for each page, since the player can change tabs between two answers. On
      // another tab the page goes only into BlockUserList, so it doesn't replace the list on
      // display.
      if (popup->ListTapType == PopupFriendMsg::UserListTapType::BlockList)
        popup->SetDataList(answer->buddyList, request.page_number);
      else
        AddNewBuddies(popup->BlockUserList, answer->buddyList);
    }
    if (AddPage(blocked, answer->buddyList)) co_return;
  }
}

// --- relations ----------------------------------------------------------------------------------

Routine FriendAddTask(std::vector<std::string> pidList) {
  auto answer = co_await AskOrThrow<FriendManageErrorException>(ForPlayers<Buddy_Add_Req>(pidList));
  // The updates follow the answer, not pidList, so a player whom the server leaves out keeps his
  // old state. The other relation tasks do the same.
  if (auto popup = PopupFriendMsg::Find()) popup->AddFriend(answer->buddyList);
  for (const Buddy_Info& info : answer->buddyList)
    TellMiniProfile(info.playerId, BuddyType::BuddyType_Buddy);
}

Routine FriendDeleteTask(std::vector<std::string> pidList) {
  auto answer =
      co_await AskOrThrow<FriendManageErrorException>(ForPlayers<Buddy_Delete_Req>(pidList));
  if (auto popup = PopupFriendMsg::Find()) popup->RemoveFriend(answer->playerIdList);
  for (const std::string& pid : answer->playerIdList)
    TellMiniProfile(pid, BuddyType::BuddyType_None);
}

Routine UserBlockAddTask(std::vector<std::string> pidList) {
  auto answer =
      co_await AskOrThrow<BlockManageErrorException>(ForPlayers<Buddy_BlockAdd_Req>(pidList));
  if (auto popup = PopupFriendMsg::Find()) popup->AddBlockUser(answer->buddyList);
  for (const Buddy_Info& info : answer->buddyList)
    TellMiniProfile(info.playerId, BuddyType::BuddyType_Block);
}

Routine UserBlockDeleteTask(std::vector<std::string> pidList) {
  auto answer =
      co_await AskOrThrow<BlockManageErrorException>(ForPlayers<Buddy_BlockDelete_Req>(pidList));
  if (auto popup = PopupFriendMsg::Find()) popup->RemoveBlockUser(answer->playerIdList);
  // Unblocking leads to no relation at all, not back to friendship.
  for (const std::string& pid : answer->playerIdList)
    TellMiniProfile(pid, BuddyType::BuddyType_None);
}

// --- messages -----------------------------------------------------------------------------------

Task<Msg<Message_UnReadCount_Ans>> MessageUnReadCountTask(bool isAdminMsg) {
  Message_UnReadCount_Req request;
  request.messageAdminForce = isAdminMsg ? 1 : 0;
  // Hands the task on without awaiting it, so a refusal surfaces where the caller awaits. The
  // local request may end here because AskOrThrow has its own copy. The message tasks below that
  // return this way work alike.
  return AskOrThrow<MsgSendErrorException>(request);
}

Task<Msg<Message_List_Ans>> MessageListTask(int pageNum) {
  Message_List_Req request;
  request.page_number = pageNum;
  request.sortType = MESSAGE_SORT::MESSAGE_SORT_DATE;
  request.orderType = SORT_ORDER::SORT_ORDER_ASC;
  return AskOrThrow<MsgSendErrorException>(request);
}

Task<Msg<Message_ListDelete_Ans>> MessageListDeleteTask(std::vector<std::string> pidList) {
  Message_ListDelete_Req request;
  request.other_playerIDs = std::move(pidList);
  return AskOrThrow<MsgSendErrorException>(request);
}

Task<Msg<Message_Send_Ans>> MessageSendReqTask(std::string receiverNickName,
                                               std::string receiverPid, std::string msg) {
  Message_Send_Req request;
  // Assigns the whole messageInfo, so the text has to be set after it or it would be overwritten.
  request.messageInfo = MessageTo(std::move(receiverPid), std::move(receiverNickName));
  request.messageInfo.message = std::move(msg);
  return AskOrThrow<MsgSendErrorException>(request);
}

Task<Msg<Message_Content_Ans>> MessageContentTask(std::string otherPid, int pageNum) {
  Message_Content_Req request;
  request.other_playerID = std::move(otherPid);
  request.page_number = pageNum;
  return AskOrThrow<MsgSendErrorException>(request);
}

Task<Msg<Message_ContentDelete_Ans>> MessageContentDeleteTask(std::string otherPid) {
  Message_ContentDelete_Req request;
  request.other_playerID = std::move(otherPid);
  return AskOrThrow<MsgSendErrorException>(request);
}

Task<Msg<MessageAdminDelete_Ans>> MessageAdminDeleteTask(int64_t lastAdminSeq) {
  MessageAdminDelete_Req request;
  request.messageAdminSeqHighest = lastAdminSeq;
  return AskOrThrow<MsgSendErrorException>(request);
}

Task<Msg<MessageReportType_Ans>> MessageReportTask(int64_t msgSeq, int16_t reportType) {
  MessageReportType_Req request;
  // The request takes a list, but each call reports a single message.
  request.messageSeqList = {msgSeq};
  request.reportType = reportType;
  return AskOrThrow<MsgSendErrorException>(request);
}

Task<Msg<MessageAdminRead_Ans>> MessageAdminReadTask(int64_t seq) {
  MessageAdminRead_Req request;
  request.messageAdminSeqHighest = seq;
  // Sent without a blocker, and a refusal is only logged. The caller still gets the answer and
  // must look at errorCode himself.
  auto answer = co_await NetworkHelper::SendToLobbyServer(request);
  if (answer->errorCode != 0)
    DebugLog::KELog(Format("MessageAdminReadTask Error : {0}", answer->errorCode));
  co_return answer;
}

// Returns no answer, so the caller can't learn of a refusal, which appears only in the log. An
// exception from the sending itself still reaches whoever awaits this.
Routine MessageReadTask(std::string pid) {
  MessageRead_Req request;
  request.other_playerID = std::move(pid);
  auto answer = co_await NetworkHelper::SendToLobbyServer(request);
  if (answer->errorCode != 0)
    DebugLog::KELog(Format("SendMessageReadTask Error : {0}", answer->errorCode));
}

}  // namespace client::FriendMsgTask
