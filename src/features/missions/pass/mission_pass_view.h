/*
 * Declares the page that lists a pass's points with their rewards and takes claims and the premium
 * purchase. PopupMission drives it: it hides the page on start and hands it the open tab's
 * category through SetMissionPass when the player asks for the pass.
 */
#pragma once
#include "app/base/held.h"
#include "features/missions/mission_task.h"
#include "features/missions/pass/mission_pass_track.h"
#include "protocol/Kavrin/Lobby/MISSION_CATEGORY.h"
#include "protocol/Kavrin/ShopDisplay.h"

namespace client {

// A declaration is enough for ShowPurchasedPass to name it as a by-value parameter, but code that
// defines or calls that method needs the full type.
struct ShopRefreshCommand;

// The page of the mission popup that shows one side's pass: its track, its rewards, and the offer
// of the premium track.
class MissionPassView : public Component {
  COMPONENT(MissionPassView, Component)
 public:
  Ref<LoopListView> _loopListView;
  Ref<MissionPassViewGauge> _lastPassGauge;
  Ref<MissionPassViewPoint> _lastPassPoint;
  Ref<Text> _txtPassProgress;
  Ref<Button> _btnRecieveAll, _btnPassPurchase;
  Ref<Text> _txtRemainTime;
  Ref<Image> _imgPurchaseIcon;
  Ref<Text> _txtPurchaseCount;
  Ref<SceneObject> _leftArrow, _rightArrow;

  // PopupMission also calls this after a daily reload if IsShow is true, so it must cope with
  // being given the same category again.
  void SetMissionPass(Kavrin::Lobby::MISSION_CATEGORY category);
  void Refresh();  // from the stored pass
  // Reads the object's own state, so there is no separate flag to keep in step with Show and Hide.
  bool IsShow() const { return object->IsActive(); }
  void Show() { object->SetActive(true); }
  void Hide();

  void OnClick_RecieveAll();
  void OnClick_PurchasePremium();

 protected:
  void OnCreated() override;

 private:
  int CellCount() const { return static_cast<int>(_dataSource.ItemDatas.size()); }
  Held<Kavrin::ShopDisplay> PremiumGoods() const;  // none if the shop does not sell it
  void SetPassInfo();
  void SetLastPoint();
  void Fill(MissionPassViewPoint& cell, int64_t point, bool isLast);
  void MoveToCurrentPoint();
  void OnListViewStart(Ref<LoopListView> list);
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);
  void OnScroll(Vec2 position);

  void OnReward(int64_t point, bool isPremium);
  Routine RewardMissionPassAsync(int rewardIdx, bool isPremium);
  Routine RewardAllMissionPassAsync();
  Routine PurchasePremiumPassAsync();
  Routine ShowPurchasedPass(ShopRefreshCommand command);

  Kavrin::Lobby::MISSION_CATEGORY _category{};
  int64_t _currentPoint = 0, _lastPoint = 24000;
  MissionPassDataSource _dataSource;
  RoutineHandle remainTime_;
  MissionFlows flows_;
};

}  // namespace client
