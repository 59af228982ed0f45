/*
 * Fills the panel with the daily mission of the game the player is in, or with his progress in the
 * mission pass once the day's steps are used up. SetMissionView starts MissionViewAsync, which
 * asks the lobby server and keeps a copy of the answer in _missionData; Refresh then picks one of
 * three sub-panels from it. Afterwards commands keep the panel current: progress is written into
 * the copy, while a refresh, a next dash or a daily update asks the server again.
 */
#include "lobby/bars/lobby_scene_bottom_mission.h"

#include "app/base/extensions.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "features/missions/mission_datas.h"
#include "features/missions/mission_task.h"
#include "features/missions/popup_mission.h"
#include "features/social/tb_item_info_list.h"
#include "protocol/Kavrin/Lobby/MISSION_CATEGORY.h"
#include "protocol/Kavrin/Lobby/ViewCurrentDailyMission_Ans.h"
#include "protocol/Kavrin/Lobby/ViewCurrentDailyMission_Req.h"
#include "protocol/Kavrin/Lobby/ViewMissionPass_Ans.h"

namespace client {

FIELDS(LobbySceneBottomMission, _mission, _txtMission, _txtPoint, _txtRewardCount, _txtRewardType,
       _imgRewardIcon, _objDailyBadge, _arrSpecial, _pass, _txtPassRemain, _imgPassRewardIcon,
       _imgPassRewardIconBig, _txtPassReward, _txtPassRewardType, _imgGauge, _txtPassProgress,
       _passComplete)
METHODS(LobbySceneBottomMission, OnClick_Mission)

using namespace Kavrin::Lobby;
using Utils::Money::GetMoneyMarkString;

namespace {

// An icon that is switched off keeps its old sprite, so callers must set its visibility first; the
// name is written either way. Every type but REWARDTYPE_MONEY is shown as poker chips, which is
// why SetPass overwrites the name for items and other currencies.
void ShowCurrency(const Ref<Image>& icon, const Ref<Text>& name, Kavrin::REWARDTYPE type) {
  bool isFyxCoin = type == Kavrin::REWARDTYPE::REWARDTYPE_MONEY;
  if (icon && icon->object->IsActiveSelf())
    icon->sprite = Managers::AssetBundle().GetSprite(
        "VPX_Common", isFyxCoin ? "Common_Channellobby_Mission_icon_fyxcoin"
                                : "Common_Channellobby_Mission_icon_pokerchip");
  WriteText(name,
            LocalizeWapper::GetString(isFyxCoin ? "MISSION_TAB_FYXCOIN" : "MISSION_TAB_POKERCHIP"));
}

}  // namespace

void LobbySceneBottomMission::OnCreated() {
  CommandManager& commands = Managers::Command();
  // These are not the listeners that end when a component is disabled: the panel switches itself
  // off below and after a failed answer, and the handlers that ask again can bring it back.
  commands.AddCommandListener(this, &LobbySceneBottomMission::OnRefreshMission);
  commands.AddCommandListener(this, &LobbySceneBottomMission::OnMissionProgress);
  commands.AddCommandListener(this, &LobbySceneBottomMission::OnMissionNextDashCommand);
  commands.AddCommandListener(this, &LobbySceneBottomMission::OnDailyUserDataUpdateCommand);
  object->SetActive(false);  // until there is something to show
}

void LobbySceneBottomMission::SetMissionView(int gameCode) {
  DebugLog::KELog(Format("SetMissionView gameCode = {0}, category = {1}", gameCode,
                         LocatorHelper::IsFyxCoin() ? "FYXCOIN" : "POKERCHIP"));
  Forget(MissionViewAsync());
}

// Not a routine of the component: the panel is off until the answer comes.
Routine LobbySceneBottomMission::MissionViewAsync() {
  try {
    // Cleared before the wait, so that IsShown says no and progress that arrives meanwhile can't
    // alter the outdated mission.
    _missionData = nullptr;
    _category =
        LocatorHelper::IsFyxCoin() ? MISSION_CATEGORY::FYXCOIN : MISSION_CATEGORY::POKERCHIP;
    ViewCurrentDailyMission_Req request;
    // Read from the player's location, so the command handlers can ask again without knowing the
    // game.
    request.gameCode = LocatorHelper::GetLocationGameCode();
    request.missionCategory = _category;
    auto answer = co_await NetworkHelper::SendToLobbyServer(request);
    // The component may have gone during the wait, so none of its members may be touched before
    // this check.
    if (IsDestroyed()) co_return;
    // After an error _missionData stays null, and progress is ignored until a later request
    // succeeds.
    if (answer->errorCode != 0) co_return object->SetActive(false);
    // Copied, because the handlers change it and the received message is shared.
    _missionData = ViewCurrentDailyMission_Ans(*answer);
    Refresh();
  } catch (const std::exception& error) {
    DebugLog::KELog(Format("LobbySceneBottomMission RankingAsync Exception : {0} ", error.what()));
  }
}

// Needs _missionData; both callers here have set it. One of the three sub-panels is on afterwards,
// the other two are off.
void LobbySceneBottomMission::Refresh() {
  object->SetActive(true);
  const MissionDatas& missions = Managers::Data().Mission();
  // With a maxStep of 5, steps 0 to 4 show the mission and step 5 moves on to the pass.
  bool hasMission = _missionData->currentStep < _missionData->maxStep;
  bool isPassDone =
      missions.GetMissionPassCurrentPoint(_category) >= missions.GetMissionPassMaxPoint(_category);
  SetShown(_mission, hasMission);
  SetShown(_passComplete, !hasMission && isPassDone);
  SetShown(_pass, !hasMission && !isPassDone);
  if (hasMission)
    SetMission();
  else if (!isPassDone)
    SetPass();
}

void LobbySceneBottomMission::SetMission() {
  const DailyMission_Comm_Data& mission = _missionData->mission;
  WriteText(_txtMission, MissionHelper::GetMissionName(mission));
  WriteText(_txtPoint, std::to_string(mission.rewardPoint));
  WriteText(_txtRewardCount, GetMoneyMarkString(mission.rewardCount));
  SetShown(_objDailyBadge, !mission.isSpecial);
  SetShown(_arrSpecial, mission.isSpecial);
  ShowCurrency(_imgRewardIcon, _txtRewardType, mission.rewardType);
}

// Shows the first reward that needs more points than the player has. The search and the look at
// the reward before it rely on a list sorted by rising completePoint.
void LobbySceneBottomMission::SetPass() {
  const MissionDatas& missions = Managers::Data().Mission();
  const auto& pass = missions.GetMissionPassData(_category);
  // Without rewards the texts stay as they were. Past this check the list has at least one entry,
  // which makes the step back from its end below valid.
  if (!pass || pass->rewardNormalList.empty()) return;
  const std::vector<MissionPass_Comm_Data>& rewards = pass->rewardNormalList;
  int64_t point = missions.GetMissionPassCurrentPoint(_category);

  auto next = std::ranges::find_if(
      rewards, [&](const MissionPass_Comm_Data& reward) { return reward.completePoint > point; });
  if (next == rewards.end()) --next;
  bool isLast = next + 1 == rewards.end();
  // The gauge covers only the stretch from the previous reward to this one. With rewards at 100,
  // 250 and 500 and 300 points, from is 250 and to is 500: the gauge stands at 50/250 = 0.2, 200
  // points remain, and the progress reads 300/500.
  int64_t from = next == rewards.begin() ? 0 : (next - 1)->completePoint;
  int64_t to = next->completePoint;

  WriteText(_txtPassRemain, LocalizeWapper::Format("LOBBY_MISSION_PASS_REMAIN_PARAM",
                                                   GetMoneyMarkString(to - point)));
  WriteText(_txtPassProgress, Format("{0}/{1}", GetMoneyMarkString(point), GetMoneyMarkString(to)));
  // Two rewards at the same points would make the stretch 0 and divide by it, so the gauge is left
  // empty then.
  if (_imgGauge)
    _imgGauge->fillAmount = point < 1 || to == from
                                ? 0
                                : static_cast<float>(point - from) / static_cast<float>(to - from);
  const bool isItem = next->rewardType == Kavrin::REWARDTYPE::REWARDTYPE_ITEM;
  WriteText(_txtPassReward, isItem ? "" : GetMoneyMarkString(next->rewardCount));
  SetShown(_imgPassRewardIconBig, isLast);
  SetShown(_imgPassRewardIcon, !isLast);
  // Must follow SetShown, because ShowCurrency skips an inactive icon, and precede the lookup
  // below, which replaces the name it writes.
  ShowCurrency(_imgPassRewardIconBig, _txtPassRewardType, next->rewardType);
  // An item's reward count is its id, and a currency's type is an id, too.
  if (next->rewardType >= Kavrin::REWARDTYPE::REWARDTYPE_CRYSTAL) {
    const auto* item = TB_ItemInfoList::Find(isItem ? static_cast<int>(next->rewardCount)
                                                    : static_cast<int>(next->rewardType));
    WriteText(_txtPassRewardType, item ? LocalizeWapper::GetString(item->Name) : "");
  }
  // The last reward uses the big icon, already filled above. The others get the small one, named
  // after the number of the reward type: type 7 would load Item_M_7.
  if (!isLast)
    LudraScriptExtension::Set(
        _imgPassRewardIcon,
        Managers::AssetBundle().GetSprite(
            "VPX_Item_M", Format("Item_M_{0}", static_cast<int>(next->rewardType))));
}

void LobbySceneBottomMission::OnClick_Mission() { PopupMission::Open(); }

// --- news of missions ---------------------------------------------------------------------------

// The missions of other games have news, too.
bool LobbySceneBottomMission::IsShown(const DailyMission_Comm_Data& mission) const {
  // Also false while an answer is awaited or after a failed one, since there is no mission to
  // compare with then.
  return _missionData && mission.gameCode == _missionData->mission.gameCode;
}

// The new mission may be one of the other currency, or the claimed one the last of its dash.
void LobbySceneBottomMission::OnRefreshMission(const MissionRefreshCommand& command) {
  if (IsShown(command.Data)) Forget(MissionViewAsync());
}

// Takes the new mission over without asking the server. The steps stay those of the last answer,
// so this can't switch the panel from the mission to the pass.
void LobbySceneBottomMission::OnMissionProgress(const MissionProgressCommand& command) {
  if (!IsShown(command.Data)) return;
  _missionData->mission = command.Data;
  Refresh();
}

// Asks again whatever the game, even if nothing is shown.
void LobbySceneBottomMission::OnMissionNextDashCommand(const MissionNextDashCommand&) {
  Forget(MissionViewAsync());
}
void LobbySceneBottomMission::OnDailyUserDataUpdateCommand(const DailyUserDataUpdateCommand&) {
  DebugLog::KELog("LobbySceneBottomMission OnDailyUserDataUpdateCommand");
  Forget(MissionViewAsync());
}

}  // namespace client
