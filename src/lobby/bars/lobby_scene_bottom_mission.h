/*
 * Declares a panel whose scene objects are public fields and whose state is private: the last
 * server answer and the currency it was asked for. SetMissionView and the command handlers lead to
 * Refresh, directly or through a new request. The protocol and command types are only declared
 * ahead, which spares includers their headers.
 */
#pragma once

#include "app/base/held.h"

namespace Kavrin {
enum class REWARDTYPE : int32_t;
namespace Lobby {
struct DailyMission_Comm_Data;
struct ViewCurrentDailyMission_Ans;
enum class MISSION_CATEGORY : int32_t;
}  // namespace Lobby
}  // namespace Kavrin

namespace client {

struct DailyUserDataUpdateCommand;
struct MissionNextDashCommand;
struct MissionProgressCommand;
struct MissionRefreshCommand;

// The player's mission in a game; once all of the day are done, how far the mission pass is.
class LobbySceneBottomMission : public Component {
  COMPONENT(LobbySceneBottomMission, Component)
 public:
  Ref<SceneObject> _mission;
  Ref<Text> _txtMission, _txtPoint, _txtRewardCount, _txtRewardType;
  Ref<Image> _imgRewardIcon;
  Ref<SceneObject> _objDailyBadge;
  std::vector<Ref<SceneObject>> _arrSpecial;  // the badges of a special mission
  Ref<SceneObject> _pass;
  Ref<Text> _txtPassRemain;
  // The big one belongs to the last reward of the pass, the other to those before it.
  Ref<Image> _imgPassRewardIcon, _imgPassRewardIconBig;
  Ref<Text> _txtPassReward, _txtPassRewardType;
  Ref<Image> _imgGauge;
  Ref<Text> _txtPassProgress;
  Ref<SceneObject> _passComplete;

  void SetMissionView(int gameCode);
  void Refresh();
  void OnClick_Mission();

 protected:
  void OnCreated() override;

 private:
  Routine MissionViewAsync();
  void SetMission();
  void SetPass();
  bool IsShown(const Kavrin::Lobby::DailyMission_Comm_Data& mission) const;
  void OnRefreshMission(const MissionRefreshCommand& command);
  void OnMissionProgress(const MissionProgressCommand& command);
  void OnMissionNextDashCommand(const MissionNextDashCommand&);
  void OnDailyUserDataUpdateCommand(const DailyUserDataUpdateCommand&);

  // Null while a request runs and after a failed one; Refresh must not be called then.
  Held<Kavrin::Lobby::ViewCurrentDailyMission_Ans> _missionData;
  // Set at the start of each request and used for the pass too, so that both show the same
  // currency.
  Kavrin::Lobby::MISSION_CATEGORY _category{};
};

}  // namespace client
