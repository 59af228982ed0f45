/*
 * Declares the daily mission window and the row it uses for each mission. The row keeps a copy of
 * its mission and knows nothing of the server: it reports clicks through three actions that the
 * window sets. The window keeps the loaded missions in one _dataSource, draws the side belonging
 * to the open tab, and runs requests as routines. A routine that resumes after a wait must check
 * that the window still exists before it uses its members.
 */
#pragma once
#include "app/popups/popup_base.h"
#include "features/missions/mission_data_source.h"
#include "features/missions/mission_datas.h"
#include "features/missions/mission_task.h"
#include "protocol/Kavrin/Lobby/DailyMission_Comm_Data.h"
#include "protocol/Kavrin/Lobby/MISSION_CATEGORY.h"
#include "protocol/Kavrin/Lobby/ViewDailyMission_Ans.h"

namespace client {

class MissionPassView;
class TwoColorGradient;
class UITabGroup;

// One daily mission in the list.
class PopupMissionItem : public Component {
  COMPONENT(PopupMissionItem, Component)
 public:
  using Mission = Kavrin::Lobby::DailyMission_Comm_Data;
  using Action = std::function<void(const Mission&)>;

  Ref<Text> _txtRewardPoint, _txtGameName, _txtMissionName, _txtRewardCount;
  Ref<Image> _imgRewardIcon;
  Ref<Button> _btnRefresh, _btnReward;
  Ref<SceneObject> _btnShortCut, _speical;
  Ref<Animator> _animator;

  // Each of these setters replaces the action set before, so setting them again on a reused row
  // does not make a click count twice. A click without an action only plays the sound.
  void AddRewardEventListener(Action action) { _rewardEvent = std::move(action); }
  void AddRefreshEventListener(Action action) { _refreshEvent = std::move(action); }
  void AddShortCutEventListener(Action action) { _shortcutEvent = std::move(action); }
  // The window finds the row to turn over by this code after a refresh.
  int GetGameCode() const { return _data.gameCode; }
  void SetItemData(const Mission& mission, Kavrin::Lobby::MISSION_CATEGORY category);
  void SetRefreshItemData(const Mission& mission);  // turns the row over

  void OnClickReward() { Tell(_rewardEvent); }
  void OnClickRefresh() { Tell(_refreshEvent); }
  void OnClickShortCut() { Tell(_shortcutEvent); }

 private:
  void Tell(const Action& action);
  Routine TurnOver(Mission mission);

  Action _rewardEvent, _refreshEvent, _shortcutEvent;
  Kavrin::Lobby::MISSION_CATEGORY _category{};
  // During a turn this is still the old mission; it is replaced halfway through the animation.
  Mission _data;
  // The turn in progress, kept so that new data for the row can stop it.
  RoutineHandle turning_;
};

// The lobby's mission window: the day's missions of one currency side, its dash and its pass.
class PopupMission : public PopupBase {
  COMPONENT(PopupMission, PopupBase)
 public:
  // The values are tab indices, so reordering the tabs means changing this and TabMissionCategory
  // together. None matches no tab and stands for a choice not yet made.
  enum class CategoryType : int { None = -1, PokerChip, FyxCoin };  // the tabs
  static constexpr std::string_view PopupName = "PopupMission";

  Ref<LoopListView> _loopListView;
  Ref<UITabGroup> _tabGroup;
  Ref<Text> _txtProgressCount, _txtRefresh, _txtRemainTime, _txtPassPoint;
  Ref<Image> _imgPassProgress;
  Ref<SceneObject> _rectPassProgressFx;
  Ref<TwoColorGradient> _dashGradient;
  Ref<Animator> _passGetAnimator;
  Ref<SceneObject> _nextDash, _nextOpenDash, _nextPurchaseDash;
  Ref<Text> _txtPurchaseDash;
  Ref<Image> _imgPurchaseIcon;
  Ref<Text> _txtPurchaseCount;
  Ref<SceneObject> _PurchaseLayOut;
  // Tested before use, so the window also works without a pass page.
  Ref<MissionPassView> _passView;
  Ref<Text> _txtDash;
  Ref<SceneObject> _dashTierLow, _dashTierHigh;
  // The second and fourth steps have the same default colour and differ only in the tier shown.
  Color _colorStep1{0.812f, 0.678f, 0.98f}, _colorStep2{0.698f, 0.678f, 0.98f};
  Color _colorStep3{0.98f, 0.765f, 0.678f}, _colorStep4{0.698f, 0.678f, 0.98f};

  // Ignores the type: opens on the tab of a waiting reward, or else on the lobby's currency side.
  static void Open(CategoryType type = CategoryType::None);

  void OnClick_MissionPass();
  void OnClick_NextDash();

 protected:
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  using Mission = PopupMissionItem::Mission;
  using View = Kavrin::Lobby::ViewDailyMission_Ans;

  // Static because the data is loaded before there is a popup to call it on.
  static Routine OpenAsync(CategoryType type);
  Kavrin::Lobby::MISSION_CATEGORY TabMissionCategory() const;
  CategoryType FirstTab() const;
  void OnTabChanged();
  // Draws from stored data without a request, so it can follow a tab change or an answer alike.
  void Refresh();
  void SetNextDash(const View& view);
  void SetMissionInfo(const View& view);
  void SetPassInfo();
  void ShowWaitingPassReward();
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);

  Routine RewardDailyMissionAsync(Mission mission);
  Routine RefreshMissionAsync(Mission mission);
  Routine NextDahsAsyc();
  void OnMissionShorcut(const Mission& mission);
  void OnPassRewardComplete(const MissionPassRewardCompleteCommand&);
  Routine ResetMissionAsync(DailyUserDataUpdateCommand);
  Routine ReloadAsync();

  MissionDataSource _dataSource;
  // Set while opening and settled in OnStarted; afterwards the tab group says which side is shown.
  CategoryType _categoryType = CategoryType::None;
  // The countdown of the side shown, replaced by each Refresh that finds data.
  RoutineHandle remainTime_;
  MissionFlows flows_;
};

}  // namespace client
