/*
 * Turns refusal codes into toasts, with one switch for each of three exception types.
 * TryCatchFriendMsgException awaits a request and hands what it throws to the matching switch, so
 * a refused request ends normally for its awaiter. A timeout is shown as well, but then thrown on.
 */
#include "features/social/friends/friend_msg_exception_handler.h"

#include "app/popups/dialogs.h"
#include "app/screen.h"

namespace client::FriendMsgExceptionHandler {

using enum Kavrin::ErrorCode;

namespace {
void Toast(std::string_view key) {
  Managers::Popup().ShowAlramPopup(LocalizeWapper::GetString(key));
}
void ToastCode(Kavrin::ErrorCode code) { Dialogs::ToastErrorCode(static_cast<int>(code)); }
}  // namespace

// The exception type matters as much as the code: OverMax shows ERROR2 here, but ERROR4 for a
// block request.
void OnFriendManageErrorException(const FriendManageErrorException& e) {
  switch (e.ErrorCode) {
    case ErrorCode_NotFoundData: return Toast("FRIENDMSG_UI_NOTFOUND_NICKNAME");
    case ErrorCode_OverMax: return Toast("FRIENDMSG_UI_ERROR2");
    case ErrorCode_Blocked: return Toast("FRIENDMSG_UI_ERROR6");
    case ErrorCode_Withdraw_Member: return Toast("FRIENDMSG_UI_ERROR7");
    default: return ToastCode(e.ErrorCode);
  }
}

void OnBlockManageErrorException(const BlockManageErrorException& e) {
  switch (e.ErrorCode) {
    case ErrorCode_OverMax: return Toast("FRIENDMSG_UI_ERROR4");
    case ErrorCode_Withdraw_Member: return Toast("FRIENDMSG_UI_ERROR7");
    default: return ToastCode(e.ErrorCode);
  }
}

void OnFriendMsgAnsErrorException(const MsgSendErrorException& e) {
  switch (e.ErrorCode) {
    case ErrorCode_Blocked: return Toast("FRIENDMSG_UI_ERROR6");
    case ErrorCode_BlockedByMe: return Toast("FRIENDMSG_UI_ERROR5");
    case ErrorCode_Message_BlackList: return Toast("FRIENDMSG_UI_ERROR7");
    case ErrorCode_Message_Send_NotEnough_Gold: return Toast("FRIENDMSG_UI_ERROR8");
    // The limits per player and per device share one text.
    case ErrorCode_Message_Send_Count_Max_PID:
    case ErrorCode_Message_Send_Count_Max_Device_Key:
      return Toast("오늘은 더 이상 메시지를 보낼 수 없습니다.");
    case ErrorCode_Message_Too_Long: return Toast("메시지가 너무 깁니다.");
    case ErrorCode_MessageReportType_Already_Reported:
      return Toast("FRIENDMSG_UI_ALREADY_REPORT_MSG");
    default: return ToastCode(e.ErrorCode);
  }
}

void OnTimeout() { Toast("NETWORK_ERROR_TIMEOUT"); }

Routine TryCatchFriendMsgException(Routine task) {
  try {
    // The refusals are siblings under one base, so the order of the catches is free. One thrown as
    // the base itself would match none of them and pass through.
    co_await task;
  } catch (const MsgSendErrorException& e) {
    OnFriendMsgAnsErrorException(e);
  } catch (const FriendManageErrorException& e) {
    OnFriendManageErrorException(e);
  } catch (const BlockManageErrorException& e) {
    OnBlockManageErrorException(e);
  } catch (const TimeoutError&) {
    OnTimeout();
    // Without this the awaiter would take an unanswered request for a finished one.
    throw;
  }
}

}  // namespace client::FriendMsgExceptionHandler
