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
#include "engine/ui/view_helpers.h"
#include "protocol/Kavrin/RoomInfo.h"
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

HoldemSceneRoot& Root();
inline HoldemGameManager& Manager() { return HoldemGameManager::Instance(); }
inline HoldemMyPlayer& MySeat() { return *Manager().MyPlayer; }

// --- the room
const Kavrin::RoomInfo& Room();
const Kavrin::ChannelConfigInfo* Channel();  // null: the lobby has not listed it
inline bool HasFiveSeats() { return Root().Data.HoldemSelectMaxUser == 5; }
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

// --- the servers
void SendToGame(const IRuxMsg& request);
void SendToLobby(const IRuxMsg& request);
void Report(THOLDEM_ANIEND_STATE ended);

// --- views
// Both show the animator's object. A state that is current goes on with the first, and starts anew
// with the second.
void ShowPlaying(const Ref<Animator>& animator, std::string_view state);
void Replay(const Ref<Animator>& animator, std::string_view state);
template <class... Views>
void Hide(const Views&... views) {
  (SetShown(views, false), ...);
}
template <class View>
void HideAll(const std::vector<View>& views) {
  for (const View& view : views) SetShown(view, false);
}
template <class View>
void ShowOnly(const std::vector<View>& views, int index) {
  HideAll(views);
  SetShown(ItemAt(views, index), true);
}
template <std::derived_from<Component> T>
bool IsVisible(const Ref<T>& view) {
  return view && view->object->IsActiveSelf();
}
inline void MoveBy(const Ref<SceneObject>& view, Vec3 offset) {
  view->SetLocalPosition(view->LocalPosition() + offset);
}
inline void PlaySound(SND sound) { Managers::Sound().PlaySFX(sound); }

// --- amounts
inline std::string ChipText(int64_t amount) { return Utils::Money::GetMoneyMarkString(amount); }
std::string WinText(int64_t amount);  // its largest unit, in the style of the win effects

}  // namespace client::holdem
