#pragma once
// Short ways to the table and its services, for the source files of the Hold'em table.
#include "app/base/log.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/sound/snd.h"
#include "app/sound/sound.h"
#include "app/texts/format.h"
#include "app/texts/localize.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/ui/image.h"
#include "protocol/Kavrin/RoomInfo.h"
#include "tables/base/table_common.h"
#include "tables/holdem/holdem_scene_root.h"
#include "tables/holdem/seats/holdem_my_player.h"
#include "tables/holdem/table/holdem_game_manager.h"

namespace Kavrin {
struct ChannelConfigInfo;
}

namespace client::holdem {

using enum Kavrin::GAMEROOM_TYPE;
using enum SND;
using enum TBET_BUTTONTYPE;
using enum THOLDEM_ANIEND_STATE;
using enum THOLDEM_GAME_STATE;
using enum THOLDEMJOKBO;
using DebugLog::KELog;
using LocalizeWapper::GetString;

HoldemSceneRoot& TableRoot();
inline HoldemGameManager& Manager() { return HoldemGameManager::Instance(); }
inline HoldemMyPlayer& MySeat() { return *Manager().MyPlayer; }

// --- the room
const Kavrin::RoomInfo& Room();
const Kavrin::ChannelConfigInfo* Channel();  // null: the lobby has not listed it
inline bool HasFiveSeats() { return TableRoot().Data.HoldemSelectMaxUser == 5; }
bool IsFriendRoom();
bool PlaysForGold();

// Both ends count.
inline bool IsWithin(THOLDEM_GAME_STATE state, THOLDEM_GAME_STATE first, THOLDEM_GAME_STATE last) {
  return state >= first && state <= last;
}

// The entry for a seat on screen, of the list that the layout uses.
using SeatObjects = std::vector<Ref<SceneObject>>;
inline Ref<SceneObject> AtSeat(const SeatObjects& ofFive, const SeatObjects& ofNine, int uiSeat) {
  return ItemAt(HasFiveSeats() ? ofFive : ofNine, uiSeat - 1);
}

void Report(THOLDEM_ANIEND_STATE ended);

// --- views
// Shows the animator's object. If the state is current, it goes on.
void ShowPlaying(const Ref<Animator>& animator, std::string_view state);
inline void MoveBy(const Ref<SceneObject>& view, Vec3 offset) {
  view->SetLocalPosition(view->LocalPosition() + offset);
}

std::string WinText(int64_t amount);  // its largest unit, in the style of the win effects

}  // namespace client::holdem
