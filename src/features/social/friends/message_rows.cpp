/*
 * Turns rooms and messages into what the rows of the message tab show, and passes clicks on them
 * to the popups. A room row shares its MsgRoomData with the popup's list, so a mark or selection
 * outlives the row that showed it, while a message row keeps its own copy of the message. Rows can
 * be filled again with other data, so SetInfo and SetMsg set the visible parts anew and store the
 * data before calling the helpers that read it. The friends popup is looked up at each use and may
 * be missing.
 */
#include "features/social/friends/message_rows.h"

#include "app/screen.h"
#include "app/texts/time.h"
#include "engine/platform/device.h"
#include "engine/ui/layout.h"
#include "engine/ui/toggle.h"
#include "features/profile/avatar.h"
#include "features/profile/members.h"
#include "features/social/friends/popup_friend_msg.h"
#include "features/social/friends/popup_msg_report.h"
#include "features/social/friends/popup_profile_mini.h"

namespace client {

using Utils::Color::StrToColor;

// --- messages -----------------------------------------------------------------------------------

bool IsMyMessage(const Message_Info& info) {
  return info.sender_PlayerID == MyInfo::Instance().PID();
}

// A message that the player didn't send counts as the other side's, also one with an empty sender
// id, as the administrator's have.
MessagePartner PartnerOf(const Message_Info& m) {
  if (IsMyMessage(m))
    return {m.receiver_PlayerID, m.receiver_Nickname, m.receiver_avatarCode, m.receiver_frameCode,
            static_cast<int>(m.receiver_members_grade)};
  return {m.sender_PlayerID, m.sender_Nickname, m.sender_avatarCode, m.sender_frameCode,
          static_cast<int>(m.sender_members_grade)};
}

Message_Info MessageTo(std::string pid, std::string nickName) {
  Message_Info info;
  info.sender_PlayerID = MyInfo::Instance().PID();
  info.sender_Nickname = MyInfo::Instance().NickName();
  info.receiver_PlayerID = std::move(pid);
  info.receiver_Nickname = std::move(nickName);
  return info;
}

namespace {

// A zero-width space behind each "<" keeps a player's words from being taken for markup.
std::string WithoutMarkup(std::string_view words) { return text::Replace(words, "<", "<\u200B"); }

}  // namespace

LinkedText MarkWebAddresses(std::string_view message, bool obeysMarkup) {
  static const text::Pattern kAddress(Utils::String::UrlPattern);
  LinkedText linked;
  // Takes the text word by word and copies each separator back, so spacing and line breaks
  // survive. For "a b" the first round ends at 1 and goes on at 2; the second ends at 3, the size,
  // where substr gives an empty separator, and begin becomes 4, which ends the loop.
  for (size_t begin = 0; begin < message.size();) {
    const size_t end = std::min(message.find_first_of("\t\n ", begin), message.size());
    const std::string_view word = message.substr(begin, end - begin);
    const bool isAddress = kAddress.Matches(word);
    // The address is kept as it was written, without the zero-width spaces that the shown text may
    // get. With several addresses the last one wins.
    if (isAddress) linked.lastAddress = word;
    const std::string shown = obeysMarkup ? std::string(word) : WithoutMarkup(word);
    linked.text += isAddress ? Format("<color=#2222FF>{0}</color>", shown) : shown;
    linked.text += message.substr(end, 1);
    begin = end + 1;
  }
  return linked;
}

bool ShowPartnerName(Text& label, std::string_view pid, const std::string& nickName) {
  const Ref<PopupFriendMsg> popup = PopupFriendMsg::Find();
  // A block outweighs a friendship: a blocked friend is shown masked, in the colour of the
  // blocked, and the result is false. Without the popup nobody counts as a friend, so the name is
  // masked.
  const bool isBlocked = popup && popup->IsBlock(pid);
  const bool isFriend = popup && !isBlocked && popup->IsFriend(pid);
  label.text = isFriend ? nickName : Utils::String::GetNameChange(nickName);
  label.color = StrToColor(isBlocked ? "#f4395d" : isFriend ? "#ae92ff" : "#e3dcff");
  return isFriend;
}

void ShowAdminName(Text& label) {
  label.text = LocalizeWapper::GetString("FRIENDMSG_UI_ADMIN");
  label.color = StrToColor("#f0c573");
}

// --- a room -------------------------------------------------------------------------------------

FIELDS(MsgRoomInfo, NormalMode, DeleteMode, TxtNickName, TxtMsg, TxtTime, TxtCount, ImgFriendIcon,
       imgBG, ToggleCheckBox)
METHODS(MsgRoomInfo, OnClickRemoveCheckBox, OnClickMsgRoom)

namespace {

std::string PreviewOf(const std::string& message) {
  constexpr int kLength = 10;
  // Up to ten characters are returned unchanged, line breaks included. With eleven, the first ten
  // are kept and the dots added; "\r\n" among them becomes one space, so the preview can come out
  // shorter.
  if (text::Length(message) <= kLength) return message;
  const std::string start = text::Substring(message, 0, kLength);
  return text::Replace(text::Replace(start, "\r", ""), "\n", " ") + "...";
}

}  // namespace

void MsgRoomInfo::SetInfo(MsgRoom data, bool isDeleteMode) {
  RoomData = std::move(data);
  // The mode has to be set before the message: UpdateMessageInfo looks at whether DeleteMode is
  // active to decide on the unread badge.
  SetMode(isDeleteMode);
  UpdateMessageInfo(RoomData->MsgInfo);
}

void MsgRoomInfo::SetMode(bool isDeleteMode) {
  // A room without a message doesn't exist on the server, so there is nothing to delete.
  const bool canMark = isDeleteMode && RoomData && RoomData->MsgInfo.regDate > 0;
  DeleteMode->SetActive(canMark);
  if (!canMark) TxtCount->object->Parent()->SetActive(!isDeleteMode);
  if (isDeleteMode) return NormalMode->SetActive(!canMark);
  // Reached only outside the delete mode. Within it, UpdateMessageInfo sets the check box from
  // IsRemove.
  ToggleCheckBox->SetIsOn(false);
  ShowUnreadCount();
}

void MsgRoomInfo::ShowUnreadCount() {
  const int count = RoomData ? RoomData->MsgInfo.unReadCount : 0;
  NormalMode->SetActive(count > 0);
  // A count of 9 is shown as "9" and 10 as "9+"; at 0 the badge is hidden.
  TxtCount->text = count > 9 ? "9+" : ToText(count);
}

void MsgRoomInfo::UpdateMessageInfo(const Message_Info& info) {
  RoomData->MsgInfo = info;
  ToggleCheckBox->SetIsOn(RoomData->IsRemove);
  // The preview is cut before the zero-width spaces are put in, so these don't use up any of its
  // ten characters.
  const std::string preview = PreviewOf(info.message);
  TxtMsg->text = RoomData->IsAdmin ? preview : WithoutMarkup(preview);
  // A room without a message has no date: a placeholder for a new partner, or a room whose
  // conversation was deleted.
  TxtTime->text = info.regDate < 1 ? "" : Utils::Time::GetTimeInfoFromNow(info.regDate);
  SetBgColor(RoomData->IsSelectedRoom);
  bool isFriend = false;
  if (RoomData->IsAdmin)
    ShowAdminName(*TxtNickName);
  else
    isFriend = ShowPartnerName(*TxtNickName, GetOtherPid(), GetOtherNickName());
  ImgFriendIcon->object->SetActive(isFriend);
  // Setting the count here in a row with a check box would bring the badge back beside it.
  if (!DeleteMode->IsActiveSelf()) ShowUnreadCount();
}

void MsgRoomInfo::SetBgColor(bool isSelected) {
  imgBG->color = StrToColor(isSelected ? "#342476" : "#291c5d");
}

// Changes the labels only; the room's data has to be emptied separately.
void MsgRoomInfo::Clear() { TxtMsg->text = TxtTime->text = ""; }

void MsgRoomInfo::OnClickRemoveCheckBox(bool isOn) {
  if (RoomData) RoomData->IsRemove = isOn;
}

void MsgRoomInfo::OnClickMsgRoom() {
  if (auto popup = PopupFriendMsg::Find()) popup->SelectMessageRoom(RoomData);
}

// --- a message ----------------------------------------------------------------------------------

FIELDS(MsgItem, TxtNickName, TxtMsg, TxtTime, ImgBg, Avatar, FrameView, Members, BtnReport,
       messageRoot, adminAvatar)
METHODS(MsgItem, OnClickAvatar, OnClickOpenUrl, OnClickReport)

void MsgItem::SetMsg(const Message_Info& info, bool isReportMode) {
  // The row needs a copy, because the reference leads into MsgItemList, whose elements move when
  // messages are added.
  MessageInfo = info;
  // A player could choose the administrator's name, but his messages carry his id.
  isAdmin = info.sender_PlayerID.empty() &&
            info.sender_Nickname == LocalizeWapper::GetString("FRIENDMSG_UI_ADMIN");
  SetNickName();
  SetReportMode(isReportMode);
  LinkedText shown = MarkWebAddresses(
      info.type == kMessageReported ? LocalizeWapper::GetString("FRIENDMSG_UI_ALREADY_REPORT_MSG")
                                    : info.message,
      isAdmin);
  TxtMsg->text = std::move(shown.text);
  urlMessage = std::move(shown.lastAddress);
  TxtTime->text = Utils::Time::GetTimeInfoFromNow(info.regDate);
  ShowPictures();

  // The bubble's height follows from the text, so the layout is rebuilt before it is read. A
  // bubble 48.6 high gives a row of 85 + 48 = 133, or 118 for the player's own message.
  RebuildLayout(*messageRoot);
  const float aroundBubble = IsMyMessage(info) ? 70 : 85;
  object->SetSize({object->Size().x, aroundBubble + std::trunc(ImgBg->object->Size().y)});
}

void MsgItem::ShowPictures() {
  const MessagePartner partner = PartnerOf(*MessageInfo);
  if (Avatar) {
    SetShown(adminAvatar, isAdmin);
    Avatar->object->SetActive(!isAdmin);
    if (!isAdmin) Avatar->SetAvatar(partner.pid, partner.avatarCode);
  }
  if (FrameView) FrameView->SetFrame(partner.frameCode);
  if (Members) Members->SetMembers(partner.membersGrade);
}

void MsgItem::SetNickName() {
  // Does nothing for a template without a name label, nor before SetMsg has stored a message.
  if (!TxtNickName || !MessageInfo) return;
  if (isAdmin) return ShowAdminName(*TxtNickName);
  const MessagePartner partner = PartnerOf(*MessageInfo);
  ShowPartnerName(*TxtNickName, partner.pid, partner.nickName);
}

void MsgItem::SetReportMode(bool isReportMode) {
  // The administrator's messages and those reported already never offer the button, even in report
  // mode.
  const bool canReport = MessageInfo && !isAdmin && MessageInfo->type != kMessageReported;
  SetShown(BtnReport, isReportMode && canReport);
}

void MsgItem::OnClickAvatar() {
  if (MessageInfo && !IsMyMessage(*MessageInfo) && !isAdmin)
    PopupProfileMini::Open(MessageInfo->sender_PlayerID,
                           PopupProfileMini::ForceDisableButtonType::Message);
}

// Opens the address as a web page only, never with another scheme.
void MsgItem::OnClickOpenUrl() {
  if (urlMessage.empty()) return;
  const bool hasScheme = urlMessage.starts_with("http://") || urlMessage.starts_with("https://");
  Device::Current().OpenAddress(hasScheme ? urlMessage : "http://" + urlMessage);
}

void MsgItem::Describe(Description& out) {
  if (Avatar) Avatar->LabelProfile(out, TxtNickName->text);
}

void MsgItem::OnClickReport() {
  if (MessageInfo) PopupMsgReport::Open(MessageInfo->seq);
}

}  // namespace client
