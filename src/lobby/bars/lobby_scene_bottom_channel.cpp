/*
 * Runs the bar below a game's channels: it shows the button that suits the channel mode, passes
 * the game code to the mission and ranking views, and keeps the hot-time watch on the game in
 * view. SetLobbyBottomButton is the common path, taken when the bar slides in and on each refresh
 * command. HotTimeDatas holds the watch and reports back through callbacks set here, so the watch
 * is stopped when the bar slides out or is destroyed.
 */
#include "lobby/bars/lobby_scene_bottom_channel.h"

#include "app/data/hot_time.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "lobby/bars/lobby_scene_bottom_mission.h"
#include "lobby/bars/lobby_scene_bottom_ranking.h"
#include "lobby/rooms/create_room_popups.h"
#include "lobby/rooms/popup_game_room_list.h"
#include "lobby/scene/lobby_commands.h"
#include "lobby/scene/lobby_scene_root.h"

namespace client {

FIELDS(LobbySceneBottomChannel, RankBtn, RoomListBtn, VSBtn, Mission, Ranking, HotTimeEvent,
       HotTimeEventAnimator, HotTimeEventPrepareText, HotTimeEventOnText)
METHODS(LobbySceneBottomChannel, OnClick_RoomList, OnClick_VS)

void LobbySceneBottomChannel::OnCreated() {
  Managers::Command().AddCommandListener(this, &LobbySceneBottomChannel::RefreshChannel);
}
// The callbacks from StartHotTime hold a bare this, so the watch must not go on once the bar is
// gone.
void LobbySceneBottomChannel::OnDestroyed() { Managers::Data().HotTimeEvent().StopHotTimeEvent(); }

void LobbySceneBottomChannel::SetScrollInOut(MoveAction action) {
  Base::SetScrollInOut(action);
  if (action == MoveAction::Out) {
    Managers::Data().HotTimeEvent().StopHotTimeEvent();
    return;
  }
  SetLobbyBottomButton();
}

void LobbySceneBottomChannel::SetLobbyBottomButton() {
  int gameCode = LocatorHelper::GetLocationGameCode();
  CARD_GAME_CHANNEL_MODE mode = LocatorHelper::GetChannelMode();
  SetShown(RoomListBtn, mode == CARD_GAME_CHANNEL_MODE::POKERCHIP);
  SetShown(VSBtn, mode == CARD_GAME_CHANNEL_MODE::FYXCOIN);
  if (Ranking) Ranking->SetRankingView(gameCode);
  if (Mission) Mission->SetMissionView(gameCode);

  // Only the poker-chip side has hot times. A refresh for a new balance leaves the watch running.
  HotTimeDatas& hotTime = Managers::Data().HotTimeEvent();
  // On the coin side the wanted code is GAME_CODE_NULL. Coming there from a watched game, the
  // codes differ, so the old watch is stopped and no new one begins; going from one game to
  // another stops the first and starts the second.
  int watched = LocatorHelper::IsPokerChip() ? gameCode : GAME_CODE_NULL;
  if (hotTime.curGameCode == watched) return;
  hotTime.StopHotTimeEvent();
  if (watched != GAME_CODE_NULL) StartHotTime(watched);
}

void LobbySceneBottomChannel::OnClick_RoomList() {
  // The list is opened for the current location, which a change under way may be about to replace,
  // so the press is dropped.
  if (SceneRoot && SceneRoot->IsChangingTab()) return;
  PopupGameRoomList::Open(LocatorHelper::GetLocationGameCode(),
                          LocatorHelper::GetBaccaratCustomMode());
}
void LobbySceneBottomChannel::OnClick_VS() {
  if (SceneRoot && SceneRoot->IsChangingTab()) return;
  Forget(Popup_CardGameVSFyxCoinCreateRoom::Open());
}

// --- hot time -----------------------------------------------------------------------------------

void LobbySceneBottomChannel::StartHotTime(int gameCode) {
  using namespace Utils::Time;
  HotTimeDatas& hotTime = Managers::Data().HotTimeEvent();
  auto ongoing = [this](bool isShown) { ShowHotTime(isShown, "Icon_HotTimeEventButton_Ongoing"); };
  // A beginning and a change during the hot time look alike; only the time before it has an
  // animation of its own.
  hotTime.OnTriggerBegin = ongoing;
  hotTime.OnTriggerChange = ongoing;
  hotTime.OnTriggerPrepareChange = [this](bool isShown) {
    ShowHotTime(isShown, "Icon_HotTimeEventButton_Ready");
  };
  hotTime.OnTriggerEnd = [this](bool) { SetShown(HotTimeEvent, false); };
  hotTime.OnTriggerOnTimeUpdate = [this](int64_t left) {
    if (HotTimeEventOnText)
      HotTimeEventOnText->text = SetTimeInColon(left, TIME_HOUR | TIME_MIN | TIME_SEC);
  };
  // From a minute upward the time is given in minutes, below that in seconds: 90 left uses
  // TIME_MIN, 59 uses TIME_SEC.
  hotTime.OnTriggerPrepareTimeUpdate = [this](int64_t left) {
    if (HotTimeEventPrepareText)
      HotTimeEventPrepareText->text = LocalizeWapper::Format(
          "HOTTIME_EVENT_PREPARE_TIME",
          SetTimeForRoulette(left, left >= SECOND_PER_MINUTE ? TIME_MIN : TIME_SEC, false));
  };
  hotTime.StartHotTimeEvent(gameCode);
}

void LobbySceneBottomChannel::ShowHotTime(bool isShown, std::string_view animation) {
  SetShown(HotTimeEvent, isShown);
  if (HotTimeEventAnimator) HotTimeEventAnimator->Play(animation, 0, 0);
}

}  // namespace client
