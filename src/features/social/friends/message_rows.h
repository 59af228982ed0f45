#pragma once
// The rows of the message tab: rooms, and the messages of a conversation.
#include "engine/ui/describable.h"
#include "protocol/Kavrin/Message_Info.h"

namespace client {

class Avatar;
class FrameView;
class Members;
using Kavrin::Message_Info;

// Values of Message_Info::type.
inline constexpr int kMessageOfBlocked = 2, kMessageReported = 4;

// Whichever of a message's sender and receiver is not the player.
struct MessagePartner {
  std::string pid, nickName;
  int avatarCode = 0, frameCode = 0, membersGrade = 0;
};
MessagePartner PartnerOf(const Message_Info& info);
bool IsMyMessage(const Message_Info& info);
Message_Info MessageTo(std::string pid, std::string nickName);  // from the player, without text

// A text with its web addresses in the link colour.
struct LinkedText {
  std::string text;
  std::string lastAddress;  // empty: it has none
};
LinkedText MarkWebAddresses(std::string_view text, bool obeysMarkup = false);

// Shows the name of a conversation partner: masked unless he is a friend, in the colour of the
// relation. Returns whether he is a friend.
bool ShowPartnerName(Text& label, std::string_view pid, const std::string& nickName);
void ShowAdminName(Text& label);

struct MsgRoomData {
  Message_Info MsgInfo;  // the latest
  bool IsAdmin = false;
  bool IsRemove = false;  // marked for deletion
  bool IsSelectedRoom = false;

  std::string GetOtherPID() const { return PartnerOf(MsgInfo).pid; }
};
using MsgRoom = std::shared_ptr<MsgRoomData>;

class MsgRoomInfo : public Component {
  COMPONENT(MsgRoomInfo, Component)
 public:
  Ref<SceneObject> NormalMode, DeleteMode;  // the unread badge; the check box
  Ref<Text> TxtNickName, TxtMsg, TxtTime, TxtCount;
  Ref<Image> ImgFriendIcon, imgBG;
  Ref<Toggle> ToggleCheckBox;
  MsgRoom RoomData;

  void SetInfo(MsgRoom data, bool isDeleteMode);
  void SetMode(bool isDeleteMode);
  void UpdateMessageInfo(const Message_Info& info);
  void SetSelectedRooom(bool isSelected) { RoomData->IsSelectedRoom = isSelected; }
  void SetBgColor(bool isSelected);
  void Clear();

  std::string GetOtherPid() const { return RoomData->GetOtherPID(); }
  std::string GetOtherNickName() const { return PartnerOf(RoomData->MsgInfo).nickName; }
  const std::string& SenderPid() const { return RoomData->MsgInfo.sender_PlayerID; }
  const std::string& ReceiverPid() const { return RoomData->MsgInfo.receiver_PlayerID; }

  void OnClickRemoveCheckBox(bool isOn);
  void OnClickMsgRoom();

 private:
  void ShowUnreadCount();
};

// One message. The templates need not have the name, the pictures and the report button.
class MsgItem : public Component, public Describable {
  COMPONENT(MsgItem, Component)
 public:
  Ref<Text> TxtNickName, TxtMsg, TxtTime;
  Ref<Image> ImgBg;
  Ref<client::Avatar> Avatar;
  Ref<client::FrameView> FrameView;
  Ref<client::Members> Members;
  Ref<Button> BtnReport;
  Ref<SceneObject> messageRoot, adminAvatar;

  void SetMsg(const Message_Info& info, bool isReportMode);
  void SetNickName();
  void SetReportMode(bool isReportMode);
  void OnClickAvatar();
  void OnClickOpenUrl();
  void OnClickReport();
  void Describe(Description& out) override;

 private:
  void ShowPictures();

  std::optional<Message_Info> MessageInfo;
  std::string urlMessage;
  bool isAdmin = false;
};

}  // namespace client
