/*
 * Declares a popup that shows one player's profile, together with the parameters that carry his
 * data into it. The popup keeps two messages, the profile and the player's data in the room, and a
 * RelationChoice with what the viewer has picked for friend and block. Which of the four relation
 * actions are open is worked out from the profile and that choice, so the answers change with a
 * toggle, before the server has heard of it.
 */
#pragma once
#include "app/base/held.h"
#include "app/popups/popup_base.h"
#include "protocol/Kavrin/MiniProfile_Info.h"
#include "protocol/Kavrin/UserGameInfoForEnterRoom.h"
#include "tables/popups/profile_choices.h"

namespace client {

class Avatar;
class FrameView;
class Members;
class PopupAnimatorHandler;
class SpriteSetter;

// The creator fills this in. Fields left out keep their defaults, here game code 0 and the right
// side.
struct Popup_MiniProfileCardGame_Param : Popup_Param {
  int gameCode = 0;
  Held<Kavrin::MiniProfile_Info> info;
  Ref<SceneObject> parent;  // the seat's avatar
  bool isRight = true;      // false for the screen positions 3 and 4
  Held<Kavrin::UserGameInfoForEnterRoom> gameUserInfo;
};

// A player's profile beside his seat at a seven-card, joker or Badugi table.
class Popup_MiniProfileCardGame : public PopupBase {
  COMPONENT(Popup_MiniProfileCardGame, PopupBase)
 public:
  enum class eScroeType : int { Win, Lose, Folds };

  // LB: Badugi, SP: seven-card poker, NP: joker poker.
  static constexpr std::string_view PopupName_LB_Family_Mine = "Popup_LB_Miniprofile_family_mine";
  static constexpr std::string_view PopupName_SP_Family_Mine = "Popup_SP_Miniprofile_family_mine";
  static constexpr std::string_view PopupName_NP_Family_Mine = "Popup_NP_Miniprofile_family_mine";
  static constexpr std::string_view PopupName_LB_Family_InGame =
      "Popup_LB_Miniprofile_family_ingame";
  static constexpr std::string_view PopupName_SP_Family_InGame =
      "Popup_SP_Miniprofile_family_ingame";
  static constexpr std::string_view PopupName_NP_Family_InGame =
      "Popup_NP_Miniprofile_family_ingame";

  static void CreatePopup(std::string_view popupName,
                          std::shared_ptr<Popup_MiniProfileCardGame_Param> param);
  // Static and fed with the message itself, so a count can be had without an open popup.
  static int GetScoreCount(const Kavrin::MiniProfile_Info* info, eScroeType scoreType,
                           int gameCode);

  Ref<Avatar> Image_Avata;
  Ref<Members> Image_Members;
  Ref<FrameView> frameView;
  std::vector<Ref<Text>> TxtNickname;  // of a stranger, a blocked player, a friend or oneself
  Ref<SpriteSetter> thirdPasswordIcon;
  Ref<Text> TxtTotalPlayCount, TxtTotalWinRate, TxtCurrentPlayCount, TxtCurrentWinRate;
  Ref<Text> TxtMoneyTitle, TxtGainMoney;
  Ref<Button> BtnClose, BtnOut, BtnBlock, BtnFriend, BtnScreenShot, BtnNicknameCopy;
  Ref<Text> TxtBtnGameOut, TxtBtnBlock, TxtBtnFriend;
  Ref<SceneObject> ProfileBox;
  Ref<Image> Image_back;
  Ref<SceneObject> LevelRoot;
  Ref<Text> TxtLevel;
  Ref<Image> ImgLevelGuage;
  float widthPopup = 0, heightPopup = 0;

  // Hands out a reference to the popup's own member. Code that may outlive the popup has to take a
  // copy.
  const Held<Kavrin::UserGameInfoForEnterRoom>& GameUserInfo() const { return _gameUserInfo; }
  const Held<Kavrin::MiniProfile_Info>& GetBuddyinfo() const { return _buddyinfo; }
  void InitWithBuddyInfo(Held<Kavrin::MiniProfile_Info> info, Ref<SceneObject> parent, bool bRight,
                         Held<Kavrin::UserGameInfoForEnterRoom> gameUserInfo);

  // Also true for a friend, although RelationChoice::ToggleBlock does nothing until the friendship
  // is taken off.
  bool IsBlockEnables() const { return IsOfOther() && !choice_.IsBlocked(); }
  bool IsUnblockEnables() const { return IsOfOther() && choice_.IsBlocked(); }
  // Looks at the friend state alone, so it holds for a blocked player too, whom ToggleBuddy
  // refuses until he is unblocked.
  bool IsAddBuddyEnables() const { return IsOfOther() && !choice_.IsBuddy(); }
  bool IsDeleteBuddyEnables() const { return IsBlockEnables() && choice_.IsBuddy(); }
  bool IsPrivacyPolicyUser() const;  // another player with a nickname given by the system

  void OnClickOutButton();
  void OnClickBlockButton();
  void OnClickFriendButton();
  void OnClickScreenShotButton();
  void OnClickNickNameCopyButton();

 protected:
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  // Without a profile this is false and all four relation actions are closed. The profile is
  // tested first because a default choice_ says nothing about a real player.
  bool IsOfOther() const { return _buddyinfo && !choice_.IsOwn(); }
  std::string DisplayName() const;
  void Measure();
  void RefreshNickname();
  void RefreshThirdPasswordIcon();
  void RefreshRecords();
  void RefreshGainMoney();
  void RefreshChoices();
  void SetAvata();
  void SetLevel();
  void SetOutBtn();
  void SetPosition(Ref<SceneObject> parent);
  Routine OnButtonOut();

  // Toggling changes this copy and nothing else; RelationChoice::Send is the step that passes the
  // result to the server.
  RelationChoice choice_;
  Held<Kavrin::UserGameInfoForEnterRoom> _gameUserInfo;
  Held<Kavrin::MiniProfile_Info> _buddyinfo;
  Ref<PopupAnimatorHandler> popupAnimator;
};

}  // namespace client
