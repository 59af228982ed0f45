/*
 * Lays out the tab that shows the player's own data. BasicProfileView holds one profile answer,
 * the type that PlayerInfoView::SetData takes. PlayerInfoView has one level view per currency, and
 * each of those takes a level, an experience value and the data of the next level, whose rewards
 * appear as items made from a prefab.
 */
#pragma once

#include "app/base/held.h"
#include "engine/ui/describable.h"
#include "features/profile/avatar_commands.h"
#include "features/profile/popup_nickname_editor.h"
#include "features/profile/tabs/profile_view.h"
#include "lobby/scene/lobby_enum.h"
#include "protocol/Kavrin/LevelDataInfo.h"
#include "protocol/Kavrin/LevelRewardData.h"
#include "protocol/Kavrin/Lobby/MyProfileMain_Ans.h"

namespace client {

class AvatarSelectorView;
class PlayerInfoVipView;
class PopupProfileMessageView;

// One reward of the next level, or a notice that there is none.
class PlayerInfoLevelRewardItem : public Component, public Describable {
  COMPONENT(PlayerInfoLevelRewardItem, Component)
 public:
  Ref<Image> _imgReward;
  Ref<Text> _txtReward;

  void SetData(const Kavrin::LevelRewardData& data);
  void SetText(std::string value);
  void Describe(Description& out) override;

 private:
  bool isReward_ = false;
};

// The level of one currency, with the way to the next one and its rewards.
class PlayerInfoLevelView : public Component {
  COMPONENT(PlayerInfoLevelView, Component)
 public:
  enum class LevelType : int { Fyxcoin, Pokerchip };

  // Tells the two level views of PlayerInfoView apart. The default is Fyxcoin, so a view for
  // Pokerchip needs this set.
  LevelType _levelType = LevelType::Fyxcoin;
  Ref<Text> _txtLv;
  Ref<Image> _imgLv;
  Ref<SceneObject> _rewardContainer;
  Ref<PlayerInfoLevelRewardItem> _rewardItemPrefab;

  void SetData(int level, int64_t exp, const Kavrin::LevelDataInfo& nextLevelInfo);

 protected:
  void OnDisabled() override;

 private:
  void HideRewards();

  std::vector<Ref<PlayerInfoLevelRewardItem>> _rewardItems;
};
// Repeats the enumerators of LevelType, so a value added there belongs here too.
ENUM_NAMES(PlayerInfoLevelView::LevelType, Fyxcoin, Pokerchip)

// Nickname, VIP grade and levels.
class PlayerInfoView : public Component {
  COMPONENT(PlayerInfoView, Component)
 public:
  Ref<Text> _txtNickName;
  Ref<Button> _btnNickNameEdit;
  Ref<Text> _txtVip;
  Ref<PlayerInfoLevelView> _fyxcoinLvView, _pokerchipLvView;
  Ref<PlayerInfoVipView> _vipView;

  void SetData(const Kavrin::Lobby::MyProfileMain_Ans& ans);
  void OnBtnEditClicked();

 protected:
  void OnStarted() override;

 private:
  void OnNickNameUpdateCommand(const NickNameUpdateCommand&);
};

// The first tab: who the player is, and the choice of avatars.
class BasicProfileView : public AProfileView {
  COMPONENT(BasicProfileView, AProfileView)
 public:
  Ref<SceneObject> _goContainer;
  Ref<PlayerInfoView> _playerInfoView;
  Ref<AvatarSelectorView> _avatarSelectorView;
  Ref<PopupProfileMessageView> _messageView;

  void Refresh();

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  // The inline body needs the full PopupProfileMessageView, which profile_view.h provides. Show
  // starts the notice over, so a second update during a running notice plays it from the
  // beginning.
  void OnAvatarUpdateCommand(const AvatarUpdateCommand&) { _messageView->Show(); }

  // Const, because the tab and its child views only read the answer.
  Held<const Kavrin::Lobby::MyProfileMain_Ans> _ans;
};

}  // namespace client
