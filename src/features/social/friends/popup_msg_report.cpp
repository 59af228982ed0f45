/*
 * Lets the player pick a report type for one message and sends it, then marks the messages named
 * in the answer in the friends popup. That popup is looked up after the answer, since it may have
 * closed meanwhile.
 */
#include "features/social/friends/popup_msg_report.h"

#include "app/popups/open_popup.h"
#include "features/social/friends/friend_msg_exception_handler.h"
#include "features/social/friends/friend_msg_task.h"
#include "features/social/friends/popup_friend_msg.h"
#include "protocol/Kavrin/Lobby/MessageReportType_Ans.h"

namespace client {

FIELDS(PopupMsgReport, BtnArr)
METHODS(PopupMsgReport, OnClickReprtType, OnClickSendReport)

void PopupMsgReport::Open(int64_t reportMsgSeq) {
  RequestPopup<PopupMsgReport>(POPUP_DEPTH::STAGE_04, [reportMsgSeq](PopupMsgReport& popup) {
    popup.ReportMsgSeq = reportMsgSeq;
    popup.OnClickReprtType(1);
  });
}

void PopupMsgReport::OnClickReprtType(int type) {
  ReportType = static_cast<int16_t>(type);
  int each = 1;
  // The counter runs along with the marks from 1, so type 2 lights the second mark and turns the
  // others off.
  for (const Ref<SceneObject>& mark : BtnArr) mark->SetActive(each++ == type);
}

// The message is marked also if this popup is closed before the answer.
void PopupMsgReport::OnClickSendReport() { Forget(ReportMsgAsync()); }

Routine PopupMsgReport::ReportMsgAsync() {
  auto answer = co_await FriendMsgExceptionHandler::TryCatchFriendMsgException(
      FriendMsgTask::MessageReportTask(ReportMsgSeq, ReportType));
  const Ref<PopupFriendMsg> friends = PopupFriendMsg::Find();
  // If the request fails, this popup stays open with its choice kept.
  if (!answer || !friends) co_return;
  for (int64_t seq : answer->messageSeqList) {
    if (Message_Info* message = friends->FindMessageData(seq)) message->type = kMessageReported;
    friends->UpdateMessageItem(seq);
  }
  // The detached routine can outlast this popup, so it closes it only if it still exists.
  if (!IsDestroyed()) OnClickClose();
}

}  // namespace client
