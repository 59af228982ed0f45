/*
 * Drives the badge that shows the daily mission of the running game, and its sliding tooltip. On
 * start it loads the mission day and then this game's mission; Present stores the mission, redraws
 * through Refresh and slides the tooltip in. Claiming, refreshing and opening the next dash run as
 * flows that write the answer into _missionData before they call Present, because the drawing
 * reads both. Progress commands replace the mission and redraw without the tooltip. When the day
 * ends, the badge hides itself.
 */
#include "features/missions/mission_noti_view.h"

#include "app/data/game_code.h"
#include "app/hub/context_manager.h"
#include "app/navigation/locator_helper.h"
#include "app/navigation/scene_root.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "app/ui/countdown.h"
#include "engine/animation/ease.h"
#include "protocol/Kavrin/Lobby/ViewCurrentDailyMission_Req.h"
#include "protocol/Kavrin/Lobby/ViewDailyMission_Ans.h"
#include "protocol/Kavrin/Lobby/ViewDailyMission_Req.h"
#include "slots/host/slot_game_scene_base.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client {

FIELDS(MissionNotiTooltip, _hideTargetValue, _showTargetValue, _tweenTime)
FIELDS(MissionNotiView, _progress, _txtProgress, _complete, _txtCompete, _tooltip,
       _txtTooltipMission, _txtTooltipMissionInfo, _tooltipNextDash, _btnRefresh, _btnRefreshOn,
       _btnRefreshOff)
METHODS(MissionNotiView, OnClick_Show, OnClick_Reward, OnClick_Refresh, OnClick_NextDash)

using namespace Kavrin::Lobby;

// --- the tooltip --------------------------------------------------------------------------------

void MissionNotiTooltip::OnStarted() {
  // Starts parked at the hidden position, which has to agree with _isShow for the first Slide to
  // move anything.
  object->SetLocalPosition({_hideTargetValue, 0});
  _isShow = false;
}

void MissionNotiTooltip::Slide(bool show) {
  // Stores the new state and stops if it was already the same, so repeated calls do not restart
  // the movement.
  if (std::exchange(_isShow, show) == show) return;
  // A slide still under way is ended first, as two tweens would pull at the same position. The new
  // one starts from wherever the tooltip is.
  _tween.Kill();
  _tween = Tween::LocalMoveX(object, show ? _showTargetValue : _hideTargetValue, _tweenTime)
               .SetEase(Ease::Linear);
}

void MissionNotiTooltip::ForceShow() {
  // Without this, Slide would take a tooltip that is already shown for done and start no movement.
  _isShow = false;
  Show();
}

void MissionNotiTooltip::ActiveTooltip() {
  // A click during the 0.2 seconds of the default slide is ignored instead of turning it round.
  if (!_tween.IsPlaying()) Slide(!_isShow);
}

// --- loading ------------------------------------------------------------------------------------

namespace {

Ref<Canvas> CanvasOfGame() {
  Ref<SceneRootBase> root = Managers::Context().SceneRoot;
  if (!root) return {};
  // Slot machines and Taisai name their canvas themselves. Other scenes are searched for a child
  // canvas called MainCanvas, and the result is empty if there is none.
  if (auto* slot = dynamic_cast<SlotGameScene_Base*>(root.Get())) return slot->MainCanvas;
  if (auto taisai = Managers::Context().TaisaiScene()) return taisai->FrontCanvas1;
  for (const Ref<Canvas>& canvas : root->object->GetComponentsInChildren<Canvas>())
    if (canvas->object->name == "MainCanvas") return canvas;
  return {};
}

}  // namespace

void MissionNotiView::OnCreated() {
  Managers::Command().AddCommandListener(this, &MissionNotiView::OnMissionProgress);
  Managers::Command().AddCommandListener(this, &MissionNotiView::OnSceneReady);
}

void MissionNotiView::OnStarted() {
  // Side and game are read once here, and the later requests reuse them.
  _category = MissionHelper::GetCurrentCategory();
  _gameCode = LocatorHelper::GetLocationGameCode();
  StartRoutine(DailyMissionAsync());
}

void MissionNotiView::OnSceneReady(const SceneRootReadyCommnad&) {
  int game = LocatorHelper::GetLocationGameCode();
  // These three card games are left out, and a camera that is already set is kept.
  if (game == GAME_CODE_BACCARAT || game == GAME_CODE_BLACKJACK || game == GAME_CODE_HOLDEM ||
      _tooltip->UICamera)
    return;
  if (Ref<Canvas> canvas = CanvasOfGame()) _tooltip->UICamera = canvas->worldCamera;
}

Task<Msg<ViewCurrentDailyMission_Ans>> MissionNotiView::AskForMission() const {
  ViewCurrentDailyMission_Req request;
  request.gameCode = _gameCode;
  request.missionCategory = _category;
  return NetworkHelper::SendToLobbyServer(request);
}

Routine MissionNotiView::DailyMissionAsync() {
  ViewDailyMission_Req request;
  request.missionCategory = _category;
  // The day has to be there before Present, since Refresh reads its steps and dashes.
  _missionData = co_await NetworkHelper::SendToLobbyServer(request);
  auto current = co_await AskForMission();
  Present(current->mission);
  // Set last, because OnEnabled takes a value other than 0 as the sign that loading is finished.
  endTime_ = static_cast<int64_t>(_missionData->missionEndTime);
  // With less than one second left the badge goes at once. Otherwise the countdown starts here
  // only if the badge is active, as Present may have hidden it; OnEnabled starts it later if the
  // badge comes back.
  if (Utils::Time::GetRemainTimeByServerTime(endTime_) < 1)
    object->SetActive(false);
  else if (IsActive())
    StartRoutine(MissionResetTimeAsync());
}

// A machine that hides its top bar for a while stops the badge's routines.
void MissionNotiView::OnEnabled() {
  // After a finished load just the countdown is resumed, while an interrupted load begins again
  // from the start. As long as both values are 0, as before OnStarted, nothing happens, so the
  // first load is left to OnStarted.
  if (endTime_ != 0)
    StartRoutine(MissionResetTimeAsync());
  else if (_gameCode != 0)
    StartRoutine(DailyMissionAsync());
}

// It may be the player's turn, so nothing may cover the game.
Routine MissionNotiView::MissionResetTimeAsync() {
  // The callback is empty because nothing on the badge shows the remaining time; what matters is
  // the end of the wait.
  co_await CountDown(endTime_, [](int64_t) {});
  Dialogs::ToastInGame(LocalizeWapper::GetString("MISSION_DAILY_TIME_RESET"));
  object->SetActive(false);
}

void MissionNotiView::OnMissionProgress(const MissionProgressCommand& command) {
  // Progress that comes before the mission is loaded, or that belongs to another game, is ignored.
  if (!_gameMission || command.Data.gameCode != _gameMission->gameCode) return;
  _gameMission = command.Data;
  // Calls Refresh and not Present, so that the tooltip does not slide in at mere progress.
  Refresh();
}

// --- what it shows ------------------------------------------------------------------------------

void MissionNotiView::Present(const Mission& mission) {
  if (mission.missionId.empty()) {  // this game has none
    // With no mission stored, the progress handler and the click handlers other than OnClick_Show
    // return early.
    _gameMission.reset();
    object->SetActive(false);
    return;
  }
  _gameMission = mission;
  Refresh();
  _tooltip->ForceShow();
}

// Picks one of four states from the day and the mission, so both must be set before the call.
// Steps left and an unfinished mission show the percentage; steps left and a finished one show the
// reward text. With no steps left, the text depends on whether an extra dash was bought.
void MissionNotiView::Refresh() {
  const ViewDailyMission_Ans& day = *_missionData;
  bool hasStepsLeft = day.currentStep < day.maxStep;
  bool isRunning = hasStepsLeft && _gameMission->processCount < _gameMission->completeCount;
  SetShown(_progress, isRunning);
  SetShown(_complete, !isRunning);
  SetShown(_btnRefresh, isRunning);
  if (isRunning) {
    // For counts that are not negative, isRunning ensures that the divisor is above 0. A mission
    // at 30 of 40 gives 0.75 and shows 75%.
    float done = static_cast<float>(_gameMission->processCount) /
                 static_cast<float>(_gameMission->completeCount);
    _txtProgress->text = ToText(done * 100, "F0") + "%";
    SetShown(_btnRefreshOn, day.remainRefreshCount > 0);
    SetShown(_btnRefreshOff, day.remainRefreshCount == 0);
  } else if (hasStepsLeft) {
    _txtCompete->text = LocalizeWapper::GetString("MISSION_REWARD");
  } else if (day.missionDashPurchaseCount < 1) {
    _txtCompete->text = LocalizeWapper::Format("MISSION_INGAME_DASH_COMPLETE", day.currentDash);
  } else {
    _txtCompete->text = LocalizeWapper::GetString("MISSION_INGAME_ADD_DASH_COMPLETE");
  }
  RefreshTooltip();
}

void MissionNotiView::RefreshTooltip() {
  const ViewDailyMission_Ans& day = *_missionData;
  bool isDashDone = day.currentStep >= day.maxStep;
  // With step 5 of 5, dash 1 of 3 is done but the day is not, so the next dash is offered. At dash
  // 3 of 3 the day is done and the info line points to the next mission instead.
  bool isDayDone = isDashDone && day.currentDash >= day.maxDash;
  bool isExtra = day.missionDashPurchaseCount > 0;
  SetShown(_tooltipNextDash, isDashDone && !isDayDone);
  SetShown(_txtTooltipMissionInfo, !isDashDone || isDayDone);
  if (isDayDone) {
    _txtTooltipMission->text = LocalizeWapper::Format(
        isExtra ? "MISSION_INGAME_ADD_ALL_COMPLETE" : "MISSION_INGAME_ALL_COMPLETE",
        day.currentDash, day.currentStep, day.maxStep);
    _txtTooltipMissionInfo->text = LocalizeWapper::GetString("MISSION_INGAME_NEXT_MISSION_DESC");
    return;
  }
  _txtTooltipMission->text =
      isExtra ? LocalizeWapper::Format("MISSION_INGAME_TOOLTIP_ADD_PROGRESS", day.currentStep,
                                       day.maxStep)
              : LocalizeWapper::Format("MISSION_INGAME_TOOLTIP_PROGRESS", day.currentDash,
                                       day.currentStep, day.maxStep);
  _txtTooltipMissionInfo->text = MissionHelper::GetMissionName(*_gameMission);
}

// --- what the player does. The scene may be gone when an answer comes. ---------------------------

void MissionNotiView::OnClick_Show() {
  SoundHelper::ClickNormalButton();
  _tooltip->ActiveTooltip();
}

void MissionNotiView::OnClick_Reward() {
  SoundHelper::ClickNormalButton();
  if (!_gameMission) return;
  // With the dash finished there is nothing to claim, so the click moves the tooltip in or out,
  // where the next dash can be opened.
  if (_missionData->currentStep >= _missionData->maxStep) {
    DebugLog::KELog(_missionData->currentDash >= _missionData->maxDash
                        ? "@@ OnClick_Reward Max Dash"
                        : "@@ OnClick_Reward Next Dash");
    OnClick_Show();
  } else if (_gameMission->isComplete && !_gameMission->isReceivedReward) {
    DebugLog::KELog("@@ OnClick_Reward Reward");
    flows_.Run(RewardDailyMissionAsync());
  }
}

Routine MissionNotiView::RewardDailyMissionAsync() {
  // A copy, because a progress command may replace _gameMission while the answer is awaited.
  Mission claimed = *_gameMission;
  claimed.gameCode = _gameCode;
  auto answer = co_await MissionTask::RewardDailyMissionAsync(_category, claimed);
  if (IsDestroyed()) co_return;
  // Both numbers go in before Present, which decides by them whether the dash is finished. If the
  // server refuses, the call above has thrown and the badge stays as it was.
  _missionData->currentDash = answer->currentDash;
  _missionData->currentStep = answer->currentStep;
  Present(answer->newMission);
}

void MissionNotiView::OnClick_Refresh() {
  SoundHelper::ClickNormalButton();
  if (!_gameMission) return;
  // In a game a refresh is never bought: without a free one left, a popup says so and no request
  // is sent.
  if (_missionData->remainRefreshCount > 0)
    flows_.Run(RefreshDailyMissionAsync());
  else
    Managers::Popup().ShowAlramPopup(LocalizeWapper::GetString("MISSION_INGAME_CANNOT_REFRESH"));
}

Routine MissionNotiView::RefreshDailyMissionAsync() {
  auto answer = co_await MissionTask::RefresDailyMissionAsync(_missionData, _gameCode);
  // A null answer means that the player declined, so mission and counters stay.
  if (!answer || IsDestroyed()) co_return;
  SetRefreshes(*_missionData, *answer);
  Present(answer->refreshMission);
}

void MissionNotiView::OnClick_NextDash() {
  SoundHelper::ClickNormalButton();
  if (_gameMission) flows_.Run(NextDashAsync());
}

Routine MissionNotiView::NextDashAsync() {
  auto opened = co_await MissionTask::NextDashOpenAsync(_missionData->missionCategory);
  if (IsDestroyed()) co_return;
  BeginDash(*_missionData, *opened);
  // The new dash brings a new mission list, but the badge shows one game's mission, so that one is
  // asked for separately once the day is updated.
  auto current = co_await AskForMission();
  if (!IsDestroyed()) Present(current->mission);
}

}  // namespace client
