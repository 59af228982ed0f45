/*
 * Fills the rows of the Blackjack room list and takes the player into the chosen room. A row keeps
 * the Room it was given in SetInfo; a press hands it to the callback from Init, which leads back
 * to the view, and the view chooses between joining and observing. Init connects the button and
 * stores the callback, so a row does not react to presses before it.
 */
#include "tables/blackjack/rooms/blackjack_room_list.h"

#include "app/data/game_code.h"
#include "app/screen.h"
#include "lobby/channels/casino_game_channel_datas.h"
#include "lobby/flows/enter_table.h"
#include "lobby/rooms/casino_create_room_popups.h"
#include "lobby/rooms/casino_rooms.h"
#include "lobby/scene/lobby_helper.h"
#include "tables/base/table_common.h"

namespace client {

using enum Kavrin::ROOM_REQUEST_TYPE;

FIELDS(BlackJackRoomListItem, RoomNum, JoinMoney, SeedMoney, CardNum, Personnel, JoinStateBtn,
       ActiveEvent)
FIELDS(BlackJackRoomListView)
METHODS(BlackJackRoomListView, OnClickSort, OnClick_Refresh, OnClick_Create, OnClick_Quick)

// --- a row --------------------------------------------------------------------------------------

void BlackJackRoomListItem::Init(std::function<void(const Room&)> enter) {
  _enterGameRoomButtonEvent = std::move(enter);
  JoinStateBtn->onClick.Add(this, &ThisClass::OnClick_EnterGameRoom);
}

void BlackJackRoomListItem::SetInfo(const Room& room) {
  constexpr std::string_view kShare = "<color=#d4ccf6>{0}</color>/<color=#8577bd>{1}</color>";
  // Kept as a copy because the press comes later, when the room behind the reference may have been
  // moved by a sort or replaced.
  _roomItemData = room;
  int channelCode = static_cast<int>(room.channelCode);
  RoomNum->text = std::to_string(room.no);
  JoinMoney->text = LocalizeWapper::Format("TEXT_ICNB_MONEY_MIN", MoneyText(room.minChips));
  // Without a config for the channel the text stays as it was. A maxBet of -1 is shown as a dash,
  // so such a row ends in "/-".
  if (const auto* channel =
          Managers::Data()
              .CasinoGameChannel()
              .GetChannelConfig<Kavrin::BlackJack::ChannelConfigInfo>(channelCode))
    SeedMoney->text = MoneyText(channel->config.minBet) + "/" +
                      (channel->config.maxBet == -1 ? "-" : MoneyText(channel->config.maxBet));
  CardNum->text = Format(kShare, room.curCards, room.maxCards);
  Personnel->text = Format(kShare, room.cntCurrentSeat, room.maxSeat);
  SetJoinButtonState();
  ActiveEvent->SetActiveEvent(GAME_CODE_BLACKJACK, channelCode);
}

void BlackJackRoomListItem::SetJoinButtonState() {
  LabelJoinButton(JoinStateBtn->object, _roomItemData);
}

void BlackJackRoomListItem::OnClick_EnterGameRoom() {
  // A room whose state does not allow entry, or a row without a callback, ignores the press.
  if (LobbyHelper::IsEnterRoom(static_cast<int>(_roomItemData.entranceState)) &&
      _enterGameRoomButtonEvent)
    _enterGameRoomButtonEvent(_roomItemData);
}

// --- the list -----------------------------------------------------------------------------------

int BlackJackRoomListView::GameCode() const { return GAME_CODE_BLACKJACK; }

Ref<LoopListItem> BlackJackRoomListView::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  // The row keeps this callback for later presses, so it holds a Ref to the view and not a bare
  // pointer.
  return MakeRow<BlackJackRoomListItem>(
      list, index, [view = Ref(this)](const Room& room) { view->OnClick_EnterGameRoom(room); });
}

void BlackJackRoomListView::OnClickSort(BlackJackSortType type) {
  size_t count = RoomItems.size();
  SortCasinoRooms(RoomItems, type, CurrentSortType, IsAscending);
  // The list view holds an item count of its own, which must follow when the sort leaves a
  // different number of rooms; otherwise the refresh below is enough.
  if (RoomItems.size() != count)
    mLoopListView->SetListItemCount(static_cast<int>(RoomItems.size()));
  RefreshListView();
}

void BlackJackRoomListView::OnClick_Create() { Forget(Popup_BlackJackCreateRoom::Open()); }

void BlackJackRoomListView::OnClick_Quick() { EnterTable(CasinoQuickStart(GAME_CODE_BLACKJACK)); }

void BlackJackRoomListView::OnClick_EnterGameRoom(const Room& room) {
  CasinoRoomGroup group = GroupOfRoom(room);
  if (group == CasinoRoomGroup::Closed) return;
  // Only the ToJoin group enters as a player; every other group that is not closed enters as an
  // observer.
  EnterCasinoTable(GAME_CODE_BLACKJACK, static_cast<int>(room.channelCode), room.rid,
                   group == CasinoRoomGroup::ToJoin ? ROOM_REQUEST_TYPE_ENTERROOM
                                                    : ROOM_REQUEST_TYPE_ENTER_OBSERVER);
}

}  // namespace client
