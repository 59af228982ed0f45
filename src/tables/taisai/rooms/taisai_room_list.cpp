/*
 * Shows the Taisai tables in the lobby and takes the player to one of them. Each row copies its
 * room, fills its texts from the room, the channel's configuration and the loaded jackpots, and
 * works out whether joining is possible. A press hands the room and that state to the view, which
 * asks to enter or to observe. Sorting rearranges RoomItems in place and then refreshes the list.
 */
#include "tables/taisai/rooms/taisai_room_list.h"

#include "app/data/game_code.h"
#include "app/screen.h"
#include "lobby/channels/casino_game_channel_datas.h"
#include "lobby/flows/enter_table.h"
#include "lobby/games/game_list_datas.h"
#include "lobby/rooms/casino_create_room_popups.h"
#include "lobby/scene/lobby_enum.h"
#include "lobby/scene/lobby_helper.h"
#include "protocol/Kavrin/Lobby/ChannelJackpotInfo_Req.h"
#include "tables/base/table_common.h"

namespace client {

FIELDS(TaisaiRoomListItem, RoomNum, JoinMoney, SeedMoney, Personnel, JackpotMoney, JoinStateBtn,
       ActiveEvent)
FIELDS(TaisaiRoomListView)
METHODS(TaisaiRoomListView, OnClickSort, OnClick_Refresh, OnClick_Create, OnClick_Quick)

namespace {

using Kavrin::ROOM_REQUEST_TYPE;
using Kavrin::Taisai::ChannelConfig;

constexpr int64_t kNoLimit = -1;

// Can give null for a channel without configuration, so each caller tests the result before using
// it.
const ChannelConfig* ChannelOf(const Kavrin::Taisai::RoomInfo& room) {
  return Managers::Data().CasinoGameChannel().GetChannelConfig<ChannelConfig>(
      static_cast<int>(room.channelCode));
}

}  // namespace

// --- a row --------------------------------------------------------------------------------------

void TaisaiRoomListItem::Init(EnterCall enter) {
  _enterGameRoomButtonEvent = std::move(enter);
  JoinStateBtn->onClick.Add(this, &TaisaiRoomListItem::OnClick_EnterGameRoom);
}

void TaisaiRoomListItem::SetInfo(const Room& room) {
  // Comes first, as the conditions for joining and a later press work on this copy and not on the
  // argument.
  _roomItemData = room;
  int channelCode = static_cast<int>(room.channelCode);
  RoomNum->text = std::to_string(room.no);
  // Emptied beforehand, because a row that is filled again would otherwise keep the amounts of its
  // former room when the channel has no configuration.
  JoinMoney->text = SeedMoney->text = "";
  if (const ChannelConfig* channel = ChannelOf(room)) {
    JoinMoney->text = LocalizeWapper::Format("TEXT_ICNB_MONEY_MIN", MoneyText(channel->minChips));
    // An unlimited channel with a minimum bet of 100 shows the 100 followed by "/-".
    SeedMoney->text = MoneyText(channel->minBet) + "/" +
                      (channel->maxBet == kNoLimit ? "-" : MoneyText(channel->maxBet));
  }
  Personnel->text = Format("<color=#d4ccf6>{0}</color>/<color=#8577bd>{1}</color>",
                           room.cntCurrentSeat, room.maxSeat);
  JackpotMoney->text =
      MoneyText(Managers::Data().GameList().GetChannelJackpotMoney(GAME_CODE_TAISAI, channelCode));
  SetJoinButtonState();
  ActiveEvent->SetActiveEvent(GAME_CODE_TAISAI, channelCode);
}

// An unknown channel counts as not enough, whereas IsOverMaxMoney answers no for it.
bool TaisaiRoomListItem::HasEnoughChips() const {
  const ChannelConfig* channel = ChannelOf(_roomItemData);
  return channel && MyInfo::Instance().Coin() >= channel->minChips;
}

bool TaisaiRoomListItem::IsOverMaxMoney() const {
  const ChannelConfig* channel = ChannelOf(_roomItemData);
  // The missing limit is tested first, since any balance is above -1. Reaching the limit is
  // already over it: 1000 coins against a maximum of 1000 give true.
  return channel && channel->maxChips != kNoLimit && MyInfo::Instance().Coin() >= channel->maxChips;
}

// The state is worked out when the row is filled and then kept. A change in the player's coins
// shows only after the next SetJoinButtonState.
void TaisaiRoomListItem::InitEnteringStates() {
  _enteringState =
      IsAvailableCondition() ? JOIN_BTN_STATE::STATE_JOIN : JOIN_BTN_STATE::STATE_DISABLE;
}

void TaisaiRoomListItem::SetJoinButtonState() {
  InitEnteringStates();
  GameRoomListHelper::SetButtonText(
      JoinStateBtn->object, _enteringState,
      LocalizeWapper::GetString(_enteringState == JOIN_BTN_STATE::STATE_JOIN
                                    ? "LOBBY_CHANNEL_ROOMLIST_JOINBTN_JOIN"
                                    : "LOBBY_CHANNEL_ROOMLIST_JOINBTN_DISABLE"));
}

void TaisaiRoomListItem::OnClick_EnterGameRoom() {
  // Uses the kept state and does not work it out again, so the press does what the button's text
  // announces.
  if (LobbyHelper::IsEnterRoom(static_cast<int>(_enteringState)) && _enterGameRoomButtonEvent)
    _enterGameRoomButtonEvent(_roomItemData, _enteringState);
}

// --- the list -----------------------------------------------------------------------------------

int TaisaiRoomListView::GameCode() const { return GAME_CODE_TAISAI; }

// Puts the amounts into the shared game list, where SetInfo looks them up. A row filled before the
// answer arrives shows what was there until then.
Routine TaisaiRoomListView::RequestDetails() {
  Kavrin::Lobby::ChannelJackpotInfo_Req request;
  request.gameCode = GAME_CODE_TAISAI;
  auto answer = co_await NetworkHelper::SendToLobbyServer(request);
  Managers::Data().GameList().AddChannelJackpotInfo(answer->gameCode, answer->jackpot_list);
}

Ref<LoopListItem> TaisaiRoomListView::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  return MakeRow<TaisaiRoomListItem>(list, index,
                                     [view = Ref(this)](const Room& room, JOIN_BTN_STATE state) {
                                       view->OnClick_EnterGameRoom(room, state);
                                     });
}

void TaisaiRoomListView::OnClickSort(TaisaiSortType type) {
  using enum TaisaiSortType;
  // With nothing to sort, the choice goes back to room numbers ascending, whichever column was
  // pressed.
  if (RoomItems.empty()) {
    IsAscending = true;
    CurrentSortType = RoomNumber;
    return;
  }
  // Compares with the previous column, so it must run before that is overwritten. A new column
  // starts ascending; the same one again turns the order round.
  IsAscending = type != CurrentSortType || !IsAscending;
  CurrentSortType = type;
  // A type that is no column falls back to the order of room numbers, ascending whatever was
  // pressed before.
  if (type < RoomNumber || type >= Max) {
    IsAscending = true;
    CurrentSortType = EntryButtonStatus;
    type = RoomNumber;
  }
  // The other columns have no order of their own.
  if (type == RoomNumber)
    std::ranges::stable_sort(RoomItems, {}, &Room::no);
  else if (type == TodaysHighestWinningRate)
    std::ranges::stable_sort(RoomItems, {}, [](const Room& room) {
      // False sorts before true, so empty tables go last; the minus puts the highest rate first,
      // and at equal rates the table with fewer players leads. Of tables with 2 players at 60, 1
      // player at 60 and none at 90, the order is the second, the first, the third.
      return std::tuple(room.cntCurrentSeat < 1, -room.bestWinRate, room.cntCurrentSeat);
    });
  // Turns the whole list round, so the empty tables then come first. For a column without an order
  // of its own, this reversal is the only change.
  if (!IsAscending) std::ranges::reverse(RoomItems);
  RefreshListView();
}

void TaisaiRoomListView::OnClick_Create() { Forget(Popup_TaisaiCreateRoom::Open()); }

void TaisaiRoomListView::OnClick_Quick() { EnterTable(CasinoQuickStart(GAME_CODE_TAISAI)); }

// Any state other than joining becomes a request to watch, so a row that cannot be joined can
// still lead to the table if OnClick_EnterGameRoom lets its state through.
void TaisaiRoomListView::OnClick_EnterGameRoom(const Room& room, JOIN_BTN_STATE state) {
  EnterCasinoTable(GAME_CODE_TAISAI, static_cast<int>(room.channelCode), room.rid,
                   state == JOIN_BTN_STATE::STATE_JOIN
                       ? ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_ENTERROOM
                       : ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_ENTER_OBSERVER);
}

}  // namespace client
