#pragma once
#include "tables/holdem/holdem_messages.h"
#include "tables/popups/profile_choices.h"

namespace client {

class Avatar;
class FrameView;
class HoldemPlayer;
class Members;
class SpriteSetter;

// A seated player's short profile, with what can be done about him. Each button has a greyed copy
// that takes its place while it does not apply.
class HoldemMiniProfileIngame : public Component {
  COMPONENT(HoldemMiniProfileIngame, Component)
 public:
  Ref<Animator> AniRoot;
  Ref<SpriteSetter> SprSetterMembers;
  Ref<Avatar> ImgProfile;
  Ref<Members> ImgMembers;
  Ref<FrameView> frameView;
  Ref<Text> TxtNickName, TxtClubName, TxtFamilyName;
  Ref<Text> TxtGetMoney, TxtWinRate, TxtLoseRate, TxtAllinCount;
  Ref<Text> TxtRoomPlayCount, TxtRoomWinCount, TxtRoomLoseCount;
  Ref<Text> TxtBlock, TxtFriend;
  std::vector<Ref<Text>> TxtBanArr;  // on the kick button and on its copy
  Ref<Button> BtnForcedExit, BtnBlock, BtnFriends;
  Ref<SceneObject> GoForcedExiDisabled, GoBlockDisabled, GoFriendsDisabled;
  Ref<Button> NickNameCopy, NickNameCopyDisabled;
  Ref<SceneObject> BtnGroup_Root, BtnGroup_ForcedExitBlockFriends;
  Ref<SceneObject> LevelRoot;
  Ref<Text> TxtLevel;
  Ref<Image> ImgLevelGuage;
  Event<> onShowUpBanishPopup;  // also when a reserved kick is cancelled
  Msg<Holdem::HoldemPlayerProfileInRoom_Ans> Profile_Ans;

  void SetProfile(Msg<Holdem::HoldemPlayerProfileInRoom_Ans> answer);
  void CloseProfile();  // sends what was chosen about friendship and blocking

  bool IsMyProfile() const;
  eBuddyState GetBuddyState() const { return choice_.ReceivedBuddyState(); }
  eBlockState GetBlockState() const { return choice_.ReceivedBlockState(); }
  bool IsBlockEnables() const { return IsOfOther() && !choice_.IsBlocked(); }
  bool IsAddBuddyEnables() const { return IsOfOther() && !choice_.IsBuddy(); }
  bool IsDeleteBuddyEnables() const { return IsBlockEnables() && choice_.IsBuddy(); }

  void OnClickFriend();
  void OnClickBlock();
  void OnClickBanish();
  void OnClickCopyNickName();
  void OnClickScreenShot();

 protected:
  void OnDestroyed() override;

 private:
  bool IsOfOther() const { return Profile_Ans && !choice_.IsOwn() && !IsMyProfile(); }
  Ref<HoldemPlayer> ShownPlayer() const;  // none: he has left
  void SetRecords();
  void SetLevel();
  void SetButtonStates();
  void SetForceExitButton(const Holdem::PlayerInfo& target);

  RelationChoice choice_;
};

// Carries two profiles, so that one can slide in while the other slides out.
class HoldemMiniProfilePopup : public Component {
  COMPONENT(HoldemMiniProfilePopup, Component)
 public:
  Ref<Animator> AniButton;
  Ref<HoldemMiniProfileIngame> Profile;  // the second panel is a copy of it
  float ProfileOffsetY = 900;
  Ref<HoldemMiniProfileIngame> CurrentProfile;
  bool IsPlayAni = false;  // it is opening, paging or closing

  void Init();
  void OpenMiniProfile(Msg<Holdem::HoldemPlayerProfileInRoom_Ans> answer);
  void MoveProfile(Msg<Holdem::HoldemPlayerProfileInRoom_Ans> answer);
  void OnClickUpProfile() { AskForNeighbour(true); }
  void OnClickDownProfile() { AskForNeighbour(false); }
  void OnClickClosePopup();

 private:
  void AskForNeighbour(bool isUp);
  Routine CorTurnPage(Ref<HoldemMiniProfileIngame> former);
  Routine CorClosePopup();
  Routine AwaitAnimation();

  std::array<Ref<HoldemMiniProfileIngame>, 2> ProfileList;
  bool IsMoveUp = false;  // the direction of the last page turn
};

}  // namespace client
