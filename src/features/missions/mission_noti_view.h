#pragma once
#include "app/base/command.h"
#include "engine/animation/tween.h"
#include "features/missions/mission_data_source.h"
#include "features/missions/mission_datas.h"
#include "features/missions/mission_task.h"
#include "lobby/bars/tooltip_controller.h"
#include "protocol/Kavrin/Lobby/DailyMission_Comm_Data.h"
#include "protocol/Kavrin/Lobby/MISSION_CATEGORY.h"
#include "protocol/Kavrin/Lobby/ViewCurrentDailyMission_Ans.h"
#include "protocol/irux_msg.h"

namespace client {

// The badge's tooltip, which slides in from the side.
class MissionNotiTooltip : public TooltipController {
  COMPONENT(MissionNotiTooltip, TooltipController)
 public:
  float _hideTargetValue = 500, _showTargetValue = 0;
  float _tweenTime = 0.2f;

  void Show() override { Slide(true); }
  void Hide() override { Slide(false); }
  void ForceShow();      // from wherever it is
  void ActiveTooltip();  // in or out, unless it is moving

 protected:
  void OnStarted() override;

 private:
  void Slide(bool show);

  Tween _tween;
  bool _isShow = false;
};

// The daily mission of the game that is being played.
class MissionNotiView : public Component {
  COMPONENT(MissionNotiView, Component)
 public:
  Ref<SceneObject> _progress;
  Ref<Text> _txtProgress;
  Ref<SceneObject> _complete;
  Ref<Text> _txtCompete;
  Ref<MissionNotiTooltip> _tooltip;
  Ref<Text> _txtTooltipMission, _txtTooltipMissionInfo;
  Ref<SceneObject> _tooltipNextDash;
  Ref<SceneObject> _btnRefresh, _btnRefreshOn, _btnRefreshOff;

  // All but the first do nothing until the mission has arrived.
  void OnClick_Show();
  void OnClick_Reward();
  void OnClick_Refresh();
  void OnClick_NextDash();

 protected:
  void OnCreated() override;
  void OnStarted() override;
  void OnEnabled() override;

 private:
  using Mission = Kavrin::Lobby::DailyMission_Comm_Data;

  Routine DailyMissionAsync();
  Routine RewardDailyMissionAsync();
  Routine RefreshDailyMissionAsync();
  Routine NextDashAsync();
  Routine MissionResetTimeAsync();
  Task<Msg<Kavrin::Lobby::ViewCurrentDailyMission_Ans>> AskForMission() const;
  void OnMissionProgress(const MissionProgressCommand& command);
  void OnSceneReady(const SceneRootReadyCommnad&);
  void Present(const Mission& mission);  // with the tooltip
  void Refresh();
  void RefreshTooltip();

  MissionDataSource::View _missionData;
  std::optional<Mission> _gameMission;
  Kavrin::Lobby::MISSION_CATEGORY _category = Kavrin::Lobby::MISSION_CATEGORY::END;
  int _gameCode = 0;
  int64_t endTime_ = 0;  // of the mission day
  MissionFlows flows_;
};

}  // namespace client
