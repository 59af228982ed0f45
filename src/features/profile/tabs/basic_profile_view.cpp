/*
 * Fills the player's basic profile page: name, VIP grade, two level bars with the rewards of the
 * next level, and the avatar selector. Each time the page is enabled it asks the server for the
 * data and keeps its container hidden until the answer is there. The answer is stored and handed
 * down to the child views, which draw themselves from it. Reward rows are reused between answers,
 * so they are hidden before each filling and when the level view is disabled.
 */
#include "features/profile/tabs/basic_profile_view.h"

#include "app/screen.h"
#include "features/profile/equipment/avatar_selector_view.h"
#include "features/profile/popup_nickname_editor.h"
#include "features/profile/tabs/profile_view.h"
#include "features/shop/vip/vip_views.h"
#include "features/social/tb_item_info_list.h"
#include "lobby/scene/lobby_enum.h"
#include "protocol/Kavrin/LevelDataInfo.h"
#include "protocol/Kavrin/LevelRewardData.h"
#include "protocol/Kavrin/Lobby/MyProfileMain_Req.h"
#include "protocol/Kavrin/REWARDTYPE.h"

namespace client {

using namespace Kavrin;
using namespace Kavrin::Lobby;

FIELDS(PlayerInfoLevelRewardItem, _imgReward, _txtReward)
FIELDS(PlayerInfoLevelView, _levelType, _txtLv, _imgLv, _rewardContainer, _rewardItemPrefab)
FIELDS(PlayerInfoView, _txtNickName, _btnNickNameEdit, _txtVip, _fyxcoinLvView, _pokerchipLvView,
       _vipView)
FIELDS(BasicProfileView, _goContainer, _playerInfoView, _avatarSelectorView, _messageView)

void PlayerInfoLevelRewardItem::SetData(const LevelRewardData& data) {
  SetText({});  // the item may be newer than the client's table
  // Must follow SetText, which marks the row as a notice.
  isReward_ = true;
  AssetBundleManager& bundles = Managers::AssetBundle();
  // The check by range needs the currency types to stay next to each other in REWARDTYPE.
  if (data.type >= REWARDTYPE::REWARDTYPE_MONEY && data.type <= REWARDTYPE::REWARDTYPE_CRYSTAL) {
    _txtReward->text = Utils::Money::GetMoneyMarkString(data.amount);
    _imgReward->sprite =
        bundles.GetSprite("VPX_Item_S", Format("Item_S_{0}", static_cast<int>(data.type)));
    _imgReward->object->SetActive(true);
  } else if (const auto* item = TB_ItemInfoList::Find(data.itemID)) {
    _imgReward->sprite =
        bundles.GetSprite("VPX_ItemCommon_M", Format("Item_Common_M_{0}", item->MainCategoryID));
    // An item whose category has no sprite in the bundle keeps its name but shows no image.
    _imgReward->object->SetActive(_imgReward->sprite != nullptr);
    _txtReward->text = LocalizeWapper::GetString(item->Name);
  }
}

void PlayerInfoLevelRewardItem::SetText(std::string value) {
  _txtReward->text = std::move(value);
  _imgReward->object->SetActive(false);
  isReward_ = false;
}

// A notice doesn't get the caption of a reward.
void PlayerInfoLevelRewardItem::Describe(Description& out) {
  if (!isReward_) out.Label(_txtReward, _txtReward->text);
}

void PlayerInfoLevelView::SetData(int level, int64_t exp, const LevelDataInfo& nextLevelInfo) {
  // A copy, since the sort by type must not reorder the answer, which is const here.
  std::vector<LevelRewardData> rewards = nextLevelInfo.rewardList;
  std::ranges::sort(rewards, {}, &LevelRewardData::type);
  // Hidden rows are collected too, so they are used again. At least one row is made even without
  // rewards, because the notice of the last level needs row 0: three rewards and one existing row
  // add two.
  _rewardItems = _rewardContainer->GetComponentsInChildren<PlayerInfoLevelRewardItem>(true);
  while (_rewardItems.size() < std::max<size_t>(rewards.size(), 1))
    _rewardItems.push_back(Instantiate(_rewardItemPrefab, _rewardContainer));
  HideRewards();

  _txtLv->text = ToText(level, "N0");
  // A running animation would go on writing the fill after it is set back to zero.
  Tween::KillOf(_imgLv);
  _imgLv->fillAmount = 0;
  // After the last level no experience is needed: the bar is full.
  float ratio =
      nextLevelInfo.exp > 0 ? static_cast<float>(exp) / static_cast<float>(nextLevelInfo.exp) : 1;
  // With 250 of 1000 the bar fills to 0.25; with 1500 of 1000 the ratio of 1.5 is cut to 1.
  Tween::Fill(_imgLv, std::clamp(ratio, 0.f, 1.f), 0.75).SetEase(Ease::OutCubic);

  for (size_t i = 0; i < rewards.size(); ++i) {
    _rewardItems[i]->SetData(rewards[i]);
    _rewardItems[i]->object->SetActive(true);
  }
  // Both conditions are needed: a level that still asks for experience but gives no rewards shows
  // no row at all, not the notice.
  if (rewards.empty() && nextLevelInfo.exp == 0) {
    _rewardItems[0]->SetText(LocalizeWapper::GetString(_levelType == LevelType::Fyxcoin
                                                           ? "PROFILE_FYXCOIN_LEVEL_MAXIMUM"
                                                           : "PROFILE_POKERCHIP_LEVEL_MAXIMUM"));
    _rewardItems[0]->object->SetActive(true);
  }
}

void PlayerInfoLevelView::HideRewards() { HideAll(_rewardItems); }

void PlayerInfoLevelView::OnDisabled() {
  if (_imgLv) Tween::KillOf(_imgLv, true);
  HideRewards();
}

void PlayerInfoView::OnStarted() {
  _btnNickNameEdit->onClick.Add(this, &PlayerInfoView::OnBtnEditClicked);
  Managers::Command().AddCommandListener(this, &PlayerInfoView::OnNickNameUpdateCommand);
}

void PlayerInfoView::SetData(const MyProfileMain_Ans& ans) {
  _txtNickName->text = MyInfo::Instance().NickName();
  _txtVip->text = Format("VIP {0}", ans.vipGrade);
  _fyxcoinLvView->SetData(ans.fyxCoinLevel, ans.fyxCoinExp, ans.nextFyxCoinLevelInfo);
  _pokerchipLvView->SetData(ans.pokerChipLevel, ans.pokerChipExp, ans.nextPokerChipLevelInfo);
  _vipView->SetData(ans.vipGrade, ans.vipInfo);
}

// The name comes from MyInfo, not from the command, so MyInfo must be up to date before the
// command is sent.
void PlayerInfoView::OnNickNameUpdateCommand(const NickNameUpdateCommand&) {
  _txtNickName->text = MyInfo::Instance().NickName();
}

void PlayerInfoView::OnBtnEditClicked() {
  Forget(PopupNicknameEditor::Open(PopupNicknameEditor::State::Edit));
}

void BasicProfileView::OnCreated() {
  // Nothing is shown before the first answer, so the values set in the scene don't appear.
  _goContainer->SetActive(false);
  _messageView->Hide();
}

void BasicProfileView::OnEnabled() {
  Base::OnEnabled();
  Managers::Command().AddCommandListenerUntilDisabled(this,
                                                      &BasicProfileView::OnAvatarUpdateCommand);
  Forget(Load<MyProfileMain_Req>("BasicProfileView", [this](auto answer) {
    // Stored before Refresh, which reads the answer through this member and needs it set.
    _ans = answer;
    Refresh();
  }));
}

void BasicProfileView::OnDisabled() {
  Base::OnDisabled();
  // The old figures are hidden, so the next opening doesn't show them while its own request is
  // under way.
  SetShown(_goContainer, false);
}

void BasicProfileView::Refresh() {
  _goContainer->SetActive(true);
  _avatarSelectorView->SetData(*_ans);
  _playerInfoView->SetData(*_ans);
}

}  // namespace client
