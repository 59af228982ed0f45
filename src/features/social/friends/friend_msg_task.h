#pragma once
// The lobby requests of friends and messages. Callers wrap them in
// FriendMsgExceptionHandler::TryCatchFriendMsgException, which shows refusals.
#include "features/social/friends/buddy_list.h"

namespace Kavrin::Lobby {
struct Message_Content_Ans;
struct Message_ContentDelete_Ans;
struct Message_List_Ans;
struct Message_ListDelete_Ans;
struct Message_Send_Ans;
struct Message_UnReadCount_Ans;
struct MessageAdminDelete_Ans;
struct MessageAdminRead_Ans;
struct MessageReportType_Ans;
}  // namespace Kavrin::Lobby

namespace client::FriendMsgTask {

// Every page of the friend list, without the busy indicator. A refused first page throws
// FriendManageErrorException; a refused further one ends the list.
Task<BuddyList> LoadAllFriends();

// --- these hand their result to the friends popup and the mini profile, where they are open
Routine GetFriendListTask();
Routine GetConnectUserListTask(int gameCode, int page, BuddySort sortType);
Routine GetFindUserTask(std::string nickName, int page, BuddySort sortType);
Routine GetBlockUserListTask();
Routine FriendAddTask(std::vector<std::string> pidList);
Routine FriendDeleteTask(std::vector<std::string> pidList);
Routine UserBlockAddTask(std::vector<std::string> pidList);
Routine UserBlockDeleteTask(std::vector<std::string> pidList);

// --- a refusal throws MsgSendErrorException
Task<Msg<Kavrin::Lobby::Message_UnReadCount_Ans>> MessageUnReadCountTask(bool isAdminMsg);
Task<Msg<Kavrin::Lobby::Message_List_Ans>> MessageListTask(int pageNum);
Task<Msg<Kavrin::Lobby::Message_ListDelete_Ans>> MessageListDeleteTask(
    std::vector<std::string> pidList);
Task<Msg<Kavrin::Lobby::Message_Send_Ans>> MessageSendReqTask(std::string receiverNickName,
                                                              std::string receiverPid,
                                                              std::string msg);
Task<Msg<Kavrin::Lobby::Message_Content_Ans>> MessageContentTask(std::string otherPid, int pageNum);
Task<Msg<Kavrin::Lobby::Message_ContentDelete_Ans>> MessageContentDeleteTask(std::string otherPid);
Task<Msg<Kavrin::Lobby::MessageAdminDelete_Ans>> MessageAdminDeleteTask(int64_t lastAdminSeq);
Task<Msg<Kavrin::Lobby::MessageReportType_Ans>> MessageReportTask(int64_t msgSeq,
                                                                  int16_t reportType);

// --- read marks: no busy indicator, and a refusal is only logged
Task<Msg<Kavrin::Lobby::MessageAdminRead_Ans>> MessageAdminReadTask(int64_t seq);
Routine MessageReadTask(std::string pid);

}  // namespace client::FriendMsgTask
