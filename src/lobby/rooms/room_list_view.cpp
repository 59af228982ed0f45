/*
 * Asks for the rooms of one game, collects them from notices and shows them as rows that can be
 * sorted and entered. Showing a view starts RequestTask, which begins listening, sends the
 * request, waits for one notice per zone and hands the collected rooms to the loop list. The list
 * then calls OnGetItemByIndex for its rows, and each row works out from the player's coins whether
 * the room can be joined. A click goes from the row back to the view, which turns it into a table
 * request. Hiding or disabling the view stops the request.
 */
#include "lobby/rooms/room_list_view.h"

#include "app/data/channel.h"
#include "app/data/game_code.h"
#include "app/data/hot_time.h"
#include "app/navigation/locator.h"
#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "engine/ui/loop_list_view.h"
#include "features/events/ranking_datas.h"
#include "lobby/channels/card_game_channel_datas.h"
#include "lobby/flows/enter_table.h"
#include "lobby/rooms/create_room_popups.h"
#include "lobby/rooms/popup_game_room_list.h"
#include "lobby/scene/lobby_enum.h"
#include "lobby/scene/lobby_helper.h"

namespace client {

FIELDS(BaseRoomListView, Contents, mLoopListView, _emptyTextObject)
FIELDS(RoomListActiveEvent, EmptyObject, EventObject, HotTimeEvent, RankingEvent)
FIELDS(CardRoomListItem, RoomNum, JoinMoney, SeedMoney, Personnel, JoinStateBtn, ActiveEvent)
FIELDS(PokerRoomListItem)
FIELDS(BadukiRoomListItem)
FIELDS(HoldemRoomListItem, BBSB)
FIELDS(CardRoomListView)
METHODS(CardRoomListView, OnClickSort, OnClick_Refresh, OnClick_Create, OnClick_Friend,
        OnClick_Quick)
FIELDS(PokerRoomListView)
FIELDS(BadukiRoomListView)
FIELDS(HoldemRoomListView)

using Kavrin::ROOM_REQUEST_TYPE;
constexpr auto POKERCHIP = CARD_GAME_CHANNEL_MODE::POKERCHIP;

// --- asking for rooms ---------------------------------------------------------------------------

void BaseRoomListView::OnCreated() {
  mLoopListView->onStart.Add(this, &BaseRoomListView::OnListViewStart);
}
void BaseRoomListView::OnDisabled() { EndRequest(); }

void BaseRoomListView::OnListViewStart(Ref<LoopListView> list) {
  // Starts with no rows; RequestTask sets the real count once it has the rooms.
  list->Init(0, this, &BaseRoomListView::OnGetItemByIndex);
}

GameRoomListTasks::CustomMode BaseRoomListView::CustomMode() const {
  return GameRoomListTasks::CustomMode::Classic;
}

void BaseRoomListView::SetActiveView(bool isActive) {
  SetShown(Contents, isActive);
  if (isActive)
    ReequestRoomList();
  else
    EndRequest();
}

void BaseRoomListView::RefreshListView() { mLoopListView->RefreshAllShownItem(); }

void BaseRoomListView::ReequestRoomList() {
  // While a request is running, further calls do nothing, so repeated presses on refresh don't
  // start a second one.
  if (!request_) request_ = StartRoutine(RequestTask());
}

// Stopping the routine also ends its local scopes, so the view stops listening and the busy state
// is released.
void BaseRoomListView::EndRequest() { request_.Stop(); }

Routine BaseRoomListView::RequestTask() {
  constexpr double kPatience = 10;
  // Listens until the request ends in any way. Some notices come before the answer.
  struct Listening {
    BaseRoomListView& view;
    explicit Listening(BaseRoomListView& view) : view(view) { view.ListenToRooms(true); }
    ~Listening() { view.ListenToRooms(false); }
  } listening(*this);
  BusyScope busy;
  // Runs after listening has begun but before the first co_await, so no notice of this request can
  // arrive in between and be wiped.
  ClearRooms();
  GameRoomListTasks::Zones zones;
  bool isLate = false;
  try {
    zones = co_await GameRoomListExceptionHandler::TryCatchOnGameRoomListException(
        GameRoomListTasks::GameRoomListTask(MyInfo::Instance().PID(), GameCode(), CustomMode()));
    if (!zones.empty()) {
      // The limit counts from the answer, so time spent waiting for the zones themselves isn't
      // included.
      double end = Clock::Game() + kPatience;
      // Goes on when all notices are there or the time is up. With three zones and two notices at
      // the deadline, isLate becomes true and the details are skipped.
      co_await Until([&] { return NoticeCount() >= zones.size() || Clock::Game() >= end; });
      isLate = NoticeCount() < zones.size();
      if (!isLate) co_await RequestDetails();
    }
  } catch (const TimeoutError&) {
    // A timeout in the first request leaves zones empty; one in RequestDetails leaves it filled,
    // so the rooms received are still taken below.
    isLate = true;
  }
  if (isLate)
    DebugLog::KELogError(Format("{0} - TimeoutException : zoneList - {1} |  RoomListNtf - {2}",
                                GetClass().name, zones.size(), NoticeCount()));
  // Without zones, notices that did arrive are not used. With zones, a late request still shows
  // the rooms received so far.
  int rooms = zones.empty() ? 0 : TakeRooms();
  // The text for an empty list appears only if the request finished in time. A late one with no
  // rooms gives a toast instead, and a late one with some rooms shows just those.
  _emptyTextObject->SetActive(rooms == 0 && !isLate);
  if (rooms == 0 && isLate) Dialogs::Toast(LocalizeWapper::GetString("NETWORK_ERROR_TIMEOUT"));
  mLoopListView->SetListItemCount(rooms);
  // Redraws the visible rows as well, since the same index may now stand for another room.
  RefreshListView();
}

// --- events -------------------------------------------------------------------------------------

void RoomListActiveEvent::OnCreated() { Show(false, false); }
void RoomListActiveEvent::SetActiveEvent(int gameCode, int channelCode) {
  DataManager& data = Managers::Data();
  Show(data.HotTimeEvent().IsHotTimeOn(gameCode),
       data.Ranking().CheckRankingOpenEvent(RankingHelper::GetRankingIDByGameCode(gameCode),
                                            channelCode));
}
void RoomListActiveEvent::Show(bool hotTime, bool ranking) {
  // Exactly one of EmptyObject and EventObject is shown, whichever events are on.
  SetShown(EmptyObject, !hotTime && !ranking);
  SetShown(EventObject, hotTime || ranking);
  SetShown(HotTimeEvent, hotTime);
  SetShown(RankingEvent, ranking);
}

// --- rows of card games -------------------------------------------------------------------------

namespace {

const Kavrin::ChannelConfigInfo* ChannelOf(int gameCode, const Kavrin::RoomListItem& room) {
  // A room is matched to its channel by its seed. The result can be null, which the callers
  // handle.
  return Managers::Data().CardGameChannel().GetChannelConfigBySeed(gameCode, POKERCHIP, room.seed);
}

// Whether the room has a seat, and the player the money for it but not too much for its channel.
bool CanJoin(const Kavrin::RoomListItem& room, const Kavrin::ChannelConfigInfo* channel) {
  int64_t balance = MyInfo::Instance().Coin();
  // With an enterLimit of 100, a seed of 10 and a channel maximum of 500, a balance of 300 can
  // join, while 50 and 600 can't. A maximum of -1, or no channel, means no upper bound.
  return room.curUserCount < room.maxUserCount && balance >= room.enterLimit &&
         balance >= room.seed &&
         !(channel && channel->config.max != -1 && channel->config.max < balance);
}

}  // namespace

int PokerRoomListItem::GameCode() const { return GAME_CODE_POKER; }
int BadukiRoomListItem::GameCode() const { return GAME_CODE_BADUKI; }
int HoldemRoomListItem::GameCode() const { return GAME_CODE_HOLDEM; }

void CardRoomListItem::Init(EnterCall enter) {
  _enterGameRoomButtonEvent = std::move(enter);
  // Belongs to the creation of a row, not to its filling: rows are reused, and SetInfo runs for
  // every room they show.
  JoinStateBtn->onClick.Add(this, &CardRoomListItem::OnClick_EnterGameRoom);
}

void CardRoomListItem::SetInfo(const Room& room) {
  // Stored first, because the button state below and a later click both read this copy.
  _roomItemData = room;
  RoomNum->text = std::to_string(room.no);
  JoinMoney->text = LocalizeWapper::Format("TEXT_ICNB_MONEY_MIN",
                                           Utils::Money::GetMoneyMarkString(room.enterLimit));
  SeedMoney->text = Utils::Money::GetMoneyMarkString(room.seed);
  Personnel->text = Format("<color=#d4ccf6>{0}</color>/<color=#8577bd>{1}</color>",
                           room.curUserCount, room.maxUserCount);
  SetJoinButtonState();
  ActiveEvent->SetActiveEvent(GameCode(), 0);  // card games have no rankings by channel
}

void HoldemRoomListItem::SetInfo(const Room& room) {
  Base::SetInfo(room);
  const Kavrin::ChannelConfigInfo* channel = ChannelOf(GameCode(), room);
  // The big blind is taken as twice the small one: a smallBlind of 50 gives 100 and 50, each then
  // formatted as money. Without a channel the text is cleared, so a reused row doesn't keep the
  // blinds of its previous room.
  BBSB->text = channel ? Utils::Money::GetMoneyMarkString(2 * channel->config.smallBlind) + "/" +
                             Utils::Money::GetMoneyMarkString(channel->config.smallBlind)
                       : std::string();
}

bool CardRoomListItem::IsEnable() {
  bool canJoin = CanJoin(_roomItemData, ChannelOf(GameCode(), _roomItemData));
  // Besides returning the answer, this call stores the state that the button's look and the click
  // depend on.
  _enteringState = canJoin ? JOIN_BTN_STATE::STATE_JOIN : JOIN_BTN_STATE::STATE_DISABLE;
  return canJoin;
}

void CardRoomListItem::SetJoinButtonState() {
  // IsEnable must run before SetButtonText, since it sets the _enteringState passed there.
  std::string_view caption =
      IsEnable() ? "LOBBY_CHANNEL_ROOMLIST_JOINBTN_JOIN" : "LOBBY_CHANNEL_ROOMLIST_JOINBTN_DISABLE";
  GameRoomListHelper::SetButtonText(JoinStateBtn->object, _enteringState,
                                    LocalizeWapper::GetString(caption));
}

void CardRoomListItem::OnClick_EnterGameRoom() {
  // Uses the state from the last time the button was set; a change in the player's coins since
  // then doesn't count until the row is filled again.
  if (LobbyHelper::IsEnterRoom(static_cast<int>(_enteringState)) && _enterGameRoomButtonEvent)
    _enterGameRoomButtonEvent(_roomItemData, _enteringState);
}

// --- lists of card games ------------------------------------------------------------------------

int PokerRoomListView::GameCode() const { return GAME_CODE_POKER; }
int BadukiRoomListView::GameCode() const { return GAME_CODE_BADUKI; }
int HoldemRoomListView::GameCode() const { return GAME_CODE_HOLDEM; }

Ref<LoopListItem> CardRoomListView::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  return MakeRow<CardRoomListItem>(list, index,
                                   [view = Ref(this)](const Room& room, JOIN_BTN_STATE state) {
                                     view->OnClick_EnterGameRoom(room, state);
                                   });
}

// --- sorting

void CardRoomListView::OnClickSort(CardRoomSortType type) {
  // SortRooms has already updated IsAscending and CurrentSortType when it calls this, so
  // SortByStates sees the new direction. Pressing SeedMoney twice sorts upwards, then downwards. A
  // column answered with false falls back to room number, ascending.
  SortRooms(RoomItems, type, CurrentSortType, IsAscending, [this, type](auto sortBy) {
    switch (type) {
      case CardRoomSortType::JoinMoney: sortBy(&Room::enterLimit); return true;
      case CardRoomSortType::SeedMoney: sortBy(&Room::seed); return true;
      case CardRoomSortType::PlayerNumber: sortBy(&Room::curUserCount); return true;
      case CardRoomSortType::States: SortByStates(); return true;
      default: return false;
    }
  });
  RefreshListView();
}

// The rooms that the player could join, the dearest and fullest first, before or after the others.
void CardRoomListView::SortByStates() {
  // The partition returns the part that can't be joined, so its start is the border between the
  // groups. Rooms A, B, C with only B closed become A, C, B.
  auto others = std::ranges::stable_partition(RoomItems, CheckRoomEnableState);
  std::ranges::subrange open(RoomItems.begin(), others.begin());
  std::ranges::sort(open, [](const Room& a, const Room& b) {
    return std::tie(a.enterLimit, a.curUserCount) > std::tie(b.enterLimit, b.curUserCount);
  });
  // Swaps the two groups but keeps the order inside each: A, C, B becomes B, A, C. The open rooms
  // therefore stay dearest first in both directions.
  if (!IsAscending) std::ranges::rotate(RoomItems, others.begin());
}

bool CardRoomListView::CheckRoomEnableState(const Room& room) {
  // Being static, this has no view to ask for the game and takes it from the player's latest game
  // location instead.
  auto place = Managers::Locator().FindLast<ILocation_GameRelatedData>();
  const auto* channels = Managers::Data().CardGameChannel().GetChannelConfig(
      place ? place->GameCode() : GAME_CODE_NULL, POKERCHIP);
  const Kavrin::ChannelConfigInfo* found = nullptr;
  if (channels)
    for (const Kavrin::ChannelConfigInfo& channel : *channels)
      if (!found && channel.config.seed == room.seed) found = &channel;
  // If no channel has the room's seed, found stays null and the channel's maximum isn't applied.
  return CanJoin(room, found);
}

// --- buttons

void CardRoomListView::OnClick_Create() { Forget(Popup_CardGamePokerChipCreateRoom::Open()); }
void CardRoomListView::OnClick_Friend() { Forget(Popup_FriendPokerChipCreateRoom_Create::Open()); }

void CardRoomListView::OnClick_Quick() {
  // The channel is chosen by the player's coins. The rid of 0 passed below goes with a quick
  // start, where no room has been picked.
  int channel = Managers::Data().CardGameChannel().GetQuickStartChannelCode(
      GameCode(), POKERCHIP, MyInfo::Instance().Coin(), false);
  Enter(channel, 0, ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_QUICKSTART);
}

void CardRoomListView::OnClick_EnterGameRoom(const Room& room, JOIN_BTN_STATE state) {
  // Without a matching channel there is no channel code to send, so the click does nothing. With
  // one, a state other than STATE_JOIN asks to enter as an observer.
  if (const Kavrin::ChannelConfigInfo* channel = ChannelOf(GameCode(), room))
    Enter(channel->channelCode, room.rid,
          state == JOIN_BTN_STATE::STATE_JOIN
              ? ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_ENTERROOM
              : ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_ENTER_OBSERVER);
}

void CardRoomListView::Enter(int channelCode, int64_t rid, ROOM_REQUEST_TYPE type) {
  auto request =
      CardRequest(GameCode(), channelCode, Kavrin::GAMEROOM_TYPE::GAMEROOM_TYPE_GOLD, type);
  request.rid = rid;
  // The lambda takes its own copy of the request, so it doesn't depend on this function's locals.
  // The rid must be set before this copy is made.
  WithinLossLimit(request, [=] { EnterTable(request); });
}

}  // namespace client
