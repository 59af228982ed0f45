#pragma once
// Rows that show another player.
#include "engine/ui/describable.h"
#include "features/social/friends/buddy_list.h"

namespace client {

class Avatar;
class FrameView;
class Members;

class VPUserInfo : public Component {
  COMPONENT(VPUserInfo, Component)
 public:
  virtual void SetInfo(const Buddy_Info&, const BuddyList& /*myFriendList*/,
                       bool /*isManageMode*/) {}
  static bool IsMyFriend(std::string_view pid, const BuddyList& myFriendList) {
    return HasBuddy(myFriendList, pid);
  }
};

// A player's picture, name, connection and balances.
class UserRow : public VPUserInfo, public Describable {
  COMPONENT(UserRow, VPUserInfo)
 public:
  Ref<client::Avatar> Avatar;
  Ref<client::FrameView> FrameView;
  Ref<client::Members> Members;
  Ref<Text> TxtName, TxtConnectState, TxtFyxCoin, TxtPokerChip;
  Ref<Image> ImgConnectState, ImgFriend;
  std::optional<Buddy_Info> Info;

  void OnClickAvatar();
  void Describe(Description& out) override;

 protected:
  void ShowPlayer(const Buddy_Info& info, int avatarCode);
  // The name and the friend mark. Of a stranger, the name is masked and the balances are hidden.
  void ShowRelation(bool isFriend);
  bool IsMe() const;
  void WriteToPlayer() const;
};

// A row of the friend list and of the search results.
class FriendInfo : public UserRow {
  COMPONENT(FriendInfo, UserRow)
 public:
  Ref<SceneObject> MsgBtn, BlockDeleteBtnRoot;
  Ref<Image> IconMe;

  void SetInfo(const Buddy_Info& info, const BuddyList& myFriendList, bool isManageMode) override;
  void SetManageMode(bool isManageMode);
  void OnClickSendMsg() { WriteToPlayer(); }
  void OnClickBlock();
  void OnClickDelete();
};

class ConnectUserInfo : public UserRow {
  COMPONENT(ConnectUserInfo, UserRow)
 public:
  Ref<Image> ImgMe;
  Ref<SceneObject> MsgBtn;

  void SetInfo(const Buddy_Info& info, const BuddyList& myFriendList, bool isManageMode) override;
  void OnClickSendMsg() { WriteToPlayer(); }
};

// One half of a row of the block list.
class BlockUserInfoItem : public Component, public Describable {
  COMPONENT(BlockUserInfoItem, Component)
 public:
  Ref<client::Avatar> Avatar;
  Ref<client::Members> Members;
  Ref<Text> TxtName;
  Ref<client::FrameView> FrameView;
  std::optional<Buddy_Info> Info;

  void SetInfo(const Buddy_Info& info);
  void OnClickBlockDelete();
  void OnClickOpenProfile();
  void Describe(Description& out) override;
};

class BlockUserInfo : public Component {
  COMPONENT(BlockUserInfo, Component)
 public:
  Ref<BlockUserInfoItem> LeftItem, RightItem;

  void SetInfo(const Buddy_Info& leftInfo, const Buddy_Info* rightInfo);  // null: no right half
};

}  // namespace client
