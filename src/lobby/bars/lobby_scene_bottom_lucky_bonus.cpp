/*
 * Shows which free bonus game can be collected and counts down to the others. Each refresh plays
 * the animation of the active bonus, reads the collect times anew and starts a single timer
 * routine for both clocks. When a clock runs out, that routine refreshes everything and ends. The
 * button collects the active bonus, or opens the popup when there is none.
 */
#include "lobby/bars/lobby_scene_bottom_lucky_bonus.h"

#include "app/base/event.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "features/missions/lucky/lucky_bonus_datas.h"
#include "features/missions/lucky/popup_lucky_bonus.h"
#include "lobby/flows/lobby_network_handler.h"

namespace client {

FIELDS(LobbySceneBottomLuckyBonus, _animator, _txtLuckyBoxTime, _txtLuckyDiceTime, _points)
METHODS(LobbySceneBottomLuckyBonus, OnClick_LuckyBonus)

void LobbySceneBottomLuckyBonus::OnEnabled() {
  Managers::Event().AddEventListener(EventName::LOBBY_UPDATE_UI_BONUS_GAME, this,
                                     &LobbySceneBottomLuckyBonus::OnBonusGame);
  RefreshLuckyBonus();
}

void LobbySceneBottomLuckyBonus::RefreshLuckyBonus() {
  constexpr std::string_view kAnimations[] = {"LuckyBonus_Rotation_1BoxToDice", "LuckyBonus_01_get",
                                              "LuckyBonus_02_get", "LuckyBonus_03_get"};
  int active = LuckyBonusHelper::GetActiveLuckyBnous();
  DebugLog::KELog(Format("RefreshLuckyBonus active = {0}", active));
  // The ids 1 to 3 have an animation each; 0 and any id beyond the table fall back to the first
  // entry.
  bool isKnown = active > 0 && active < static_cast<int>(std::size(kAnimations));
  if (_animator) _animator->Play(kAnimations[isKnown ? active : 0], 0, 0);
  SetReadyLuckyBonus();
}

void LobbySceneBottomLuckyBonus::SetReadyLuckyBonus() {
  constexpr int kBox = 1, kDice = 2;
  // Stopped before the times are reset, so that two countdowns don't run side by side.
  timer_.Stop();
  _luckyBoxTime = _luckyDiceTime = 0;
  for (const LuckyBonusData& bonus : Managers::Data().LuckyBonus().Bonuses) {
    // An active bonus needs no countdown, so its time stays 0 and the timer passes over it.
    if (LuckyBonusHelper::CheckActiveLuckyBonus(bonus.BonusId)) continue;
    // A time in the past counts as none: such a bonus is locked for another reason.
    int64_t next = bonus.UserInfo.nextCollectDate;
    if (Utils::Time::GetRemainTimeByServerTime(next) < 1) next = 0;
    // Any bonus but the box and the dice fills the points instead: an activeValue of 2 shows the
    // first two and hides the rest.
    if (bonus.BonusId == kBox)
      _luckyBoxTime = next;
    else if (bonus.BonusId == kDice)
      _luckyDiceTime = next;
    else
      for (size_t i = 0; i < _points.size(); ++i)
        SetShown(_points[i], static_cast<int>(i) < bonus.UserInfo.activeValue);
  }
  if (_luckyBoxTime > 0 || _luckyDiceTime > 0) timer_ = StartRoutine(ITimerRoutine());
}

Routine LobbySceneBottomLuckyBonus::ITimerRoutine() {
  for (;;) {
    for (auto [time, text] : {std::pair(_luckyBoxTime, _txtLuckyBoxTime),
                              std::pair(_luckyDiceTime, _txtLuckyDiceTime)}) {
      if (time <= 0) continue;
      int64_t left = Utils::Time::GetRemainTimeByServerTime(time);
      if (left < 1) {
        // RefreshLuckyBonus stops whatever timer_ holds, which is still this routine; letting go
        // of the handle first keeps the routine from stopping itself halfway.
        timer_ = {};  // the refresh may begin the next countdown
        RefreshLuckyBonus();
        co_return;
      }
      WriteText(text, Utils::Time::GetRemainTimeToString(left));
    }
    co_await Seconds(1);
  }
}

void LobbySceneBottomLuckyBonus::OnClick_LuckyBonus() {
  SoundHelper::ClickNormalButton();
  int active = LuckyBonusHelper::GetActiveLuckyBnous();
  if (active == 0)
    PopupLuckyBonus::Open();
  else
    LobbyNetworkHandler::Request_LuckyBonusCollect(active);
}

}  // namespace client
