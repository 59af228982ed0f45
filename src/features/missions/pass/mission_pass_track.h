#pragma once
// The cells of the mission pass's track: reward points, and the gauges between them.
#include "app/data/data_table.h"
#include "engine/ui/describable.h"
#include "features/social/tb_item_info_list.h"
#include "protocol/Kavrin/Lobby/MISSION_CATEGORY.h"
#include "protocol/Kavrin/Lobby/MissionPass_Comm_Data.h"

namespace client {

class Avatar;

enum class MissionPassListType : int { Point, Gauge };

struct MissionPassItemData {
  int64_t Point = 0, NextPoint = 0;
  MissionPassListType Type = MissionPassListType::Point;
};

// A point and a gauge for each interval. The last point has a panel of its own.
struct MissionPassDataSource {
  std::vector<MissionPassItemData> ItemDatas;

  void Set(Kavrin::Lobby::MISSION_CATEGORY category);
  const MissionPassItemData* GetItemDataByIndex(int index) const;  // null: none
  int GetCurrentPositionIndex(int64_t point) const;                // of the next point to reach
};

// How long a gauge is on the screen, by the point at which it begins.
class MissionPassDistanceTable : public BaseDataTable<MissionPassDistanceTable> {
  ASSET(MissionPassDistanceTable, BaseDataTable<MissionPassDistanceTable>)
 public:
  struct MissionPassDistance {
    RECORD(MissionPassDistance)
    int Point = 0, Distance = 0;
  };
  std::vector<MissionPassDistance> MissionPassDistanceList;  // ascending

  int64_t GetDistance(int64_t point) const;
};

// The normal or the premium reward of a point.
class MissionPassViewPointReward : public Component, public Describable {
  COMPONENT(MissionPassViewPointReward, Component)
 public:
  Ref<SceneObject> _reward;
  Ref<Button> _btnNormalReward;
  Ref<Text> _txtNormalCount;
  Ref<Image> _imgNormalReward, _imgNormalRewardBig;
  Ref<Button> _btnAvatarReward;
  Ref<Avatar> _imgAvatar;
  Ref<Text> _txtAvatarInfo;
  Ref<SceneObject> _rewardComplete;

  void SetRewardInfo(const Kavrin::Lobby::MissionPass_Comm_Data* entry, bool isLast, bool isActive);
  static std::string GetItemPeriod(int itemId);                       // empty: it has none
  static const TB_ItemInfoList::TB_ItemInfo* FindAvatar(int itemId);  // null: no avatar
  void Describe(Description& out) override;

 private:
  void ShowCurrency(const Kavrin::Lobby::MissionPass_Comm_Data& entry, bool isLast);

  std::string _avatarName;
};

class MissionPassViewPoint : public Component {
  COMPONENT(MissionPassViewPoint, Component)
 public:
  using Action = std::function<void(int64_t point)>;

  Ref<SceneObject> _active;
  Ref<Text> _txtActivePoint;
  Ref<SceneObject> _deactive;
  Ref<Text> _txtDeactivePoint;
  Ref<MissionPassViewPointReward> _normalReward, _premiumReward;
  Ref<SceneObject> _objLock;
  int _minPointWidth = 45;

  void AddNormalRewardEventListener(Action action) { _normalRewardEvent = std::move(action); }
  void AddPremiumRewardEventListener(Action action) { _premiumRewardEvent = std::move(action); }
  void SetPoint(int64_t point, Kavrin::Lobby::MISSION_CATEGORY category, bool isLast);
  float GetPointWidth(int64_t point) const;

  void OnClick_Normal() { Tell(_normalRewardEvent); }
  void OnClick_Premium() { Tell(_premiumRewardEvent); }
  void OnClick_Lock() { Tell(_premiumRewardEvent); }

 private:
  void Tell(const Action& action);

  Action _normalRewardEvent, _premiumRewardEvent;
  int64_t _point = 0;
};

class MissionPassViewGauge : public Component {
  COMPONENT(MissionPassViewGauge, Component)
 public:
  Ref<Image> _imgGauge;
  Ref<SceneObject> _gaugeFx, _gaugeFxMask;
  bool IsProgressGague = false;  // the player's points lie within it

  void SetGauge(int64_t start, int64_t next, int64_t point);
  void SetShowFx(bool show) { _gaugeFxMask->SetActive(show); }
};

}  // namespace client
