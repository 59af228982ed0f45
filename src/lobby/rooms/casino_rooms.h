#pragma once
// What the room lists of the casino games do alike. Room is a game's RoomItem.
#include "app/base/log.h"
#include "app/texts/localize.h"
#include "lobby/rooms/room_list_view.h"

namespace client {

// In the order of an ascending sort.
enum class CasinoRoomGroup { ToJoin, ToWatch, Closed, Other };

template <class Room>
CasinoRoomGroup GroupOfRoom(const Room& room) {
  switch (static_cast<JOIN_BTN_STATE>(room.entranceState)) {
    case JOIN_BTN_STATE::STATE_JOIN: return CasinoRoomGroup::ToJoin;
    case JOIN_BTN_STATE::STATE_OBSERVE:
    case JOIN_BTN_STATE::STATE_OBSERVE_PURE: return CasinoRoomGroup::ToWatch;
    case JOIN_BTN_STATE::STATE_DISABLE: return CasinoRoomGroup::Closed;
    default: return CasinoRoomGroup::Other;
  }
}

template <class Room>
void LabelJoinButton(Ref<SceneObject> button, const Room& room) {
  CasinoRoomGroup group = GroupOfRoom(room);
  if (group == CasinoRoomGroup::Other)
    DebugLog::KELog(Format("BCT EnterState {0}", EnumName(room.entranceState)));
  GameRoomListHelper::SetButtonText(
      button, static_cast<JOIN_BTN_STATE>(room.entranceState),
      LocalizeWapper::GetString(
          group == CasinoRoomGroup::ToJoin    ? "LOBBY_CHANNEL_ROOMLIST_JOINBTN_JOIN"
          : group == CasinoRoomGroup::ToWatch ? "LOBBY_CHANNEL_ROOMLIST_JOINBTN_OBSERVE"
                                              : "LOBBY_CHANNEL_ROOMLIST_JOINBTN_DISABLE"));
}

// Within a group the dearest and fullest come first. A room of no group leaves the list.
template <class Room>
void SortRoomsByStates(std::vector<Room>& rooms, bool isAscending) {
  using enum CasinoRoomGroup;
  std::erase_if(rooms, [](const Room& room) { return GroupOfRoom(room) == Other; });
  std::ranges::stable_sort(rooms, {}, [&](const Room& room) {
    CasinoRoomGroup group = GroupOfRoom(room);
    // The complement reverses the order of any number.
    return std::tuple(static_cast<int>(group) * (isAscending ? 1 : -1),
                      group == ToWatch ? 0 : ~room.minChips,
                      group == Closed ? 0 : ~room.cntCurrentSeat, room.no);
  });
}

template <class Room>
void SortCasinoRooms(std::vector<Room>& rooms, CardRoomSortType pressed, CardRoomSortType& current,
                     bool& isAscending) {
  SortRooms(rooms, pressed, current, isAscending, [&](auto sortBy) {
    switch (pressed) {
      case CardRoomSortType::JoinMoney: sortBy(&Room::channelCode); return true;
      case CardRoomSortType::SeedMoney: sortBy(&Room::minChips); return true;
      case CardRoomSortType::PlayerNumber: sortBy(&Room::cntCurrentSeat); return true;
      case CardRoomSortType::States: SortRoomsByStates(rooms, isAscending); return true;
      default: return false;
    }
  });
}

}  // namespace client
