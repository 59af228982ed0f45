#include "features/social/friends/friend_msg_exception_handler.h"

#include "app/screen.h"

namespace client::FriendMsgExceptionHandler {

using enum Kavrin::ErrorCode;

namespace {
void Toast(std::string_view key) {
  Managers::Popup().ShowAlramPopup(LocalizeWapper::GetString(key));
}
}  // namespace

void OnFriendManageErrorException(const FriendManageErrorException& e) {
  switch (e.ErrorCode) {
    case ErrorCode_NotFoundData: return Toast("FRIENDMSG_UI_NOTFOUND_NICKNAME");
    case ErrorCode_OverMax: return Toast("FRIENDMSG_UI_ERROR2");
    case ErrorCode_Withdraw_Member: return Toast("FRIENDMSG_UI_ERROR7");
    default: return;
  }
}

void OnBlockManageErrorException(const BlockManageErrorException& e) {
  switch (e.ErrorCode) {
    case ErrorCode_OverMax: return Toast("FRIENDMSG_UI_ERROR4");
    case ErrorCode_Withdraw_Member: return Toast("FRIENDMSG_UI_ERROR7");
    default: return;
  }
}

void OnFriendMsgAnsErrorException(const MsgSendErrorException& e) {
  switch (e.ErrorCode) {
    case ErrorCode_Blocked: return Toast("FRIENDMSG_UI_ERROR6");
    case ErrorCode_BlockedByMe: return Toast("FRIENDMSG_UI_ERROR5");
    case ErrorCode_Message_BlackList: return Toast("FRIENDMSG_UI_ERROR7");
    case ErrorCode_Message_Send_NotEnough_Gold: return Toast("FRIENDMSG_UI_ERROR8");
    default: return;
  }
}

Routine TryCatchFriendMsgException(Routine task) {
  try {
    co_await task;
  } catch (const MsgSendErrorException& e) {
    OnFriendMsgAnsErrorException(e);
  } catch (const FriendManageErrorException& e) {
    OnFriendManageErrorException(e);
  } catch (const BlockManageErrorException& e) {
    OnBlockManageErrorException(e);
  }
}

}  // namespace client::FriendMsgExceptionHandler
