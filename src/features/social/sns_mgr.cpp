/*
 * Loads lists of players from the lobby server page by page and keeps the latest packet of each
 * class. GetPage sends a request and marks a page as pending; NotifiedToGetPacket stores every
 * packet it is given and, while a page is pending, lets TakePage record the page number and
 * AddList merge the players. BuddyListPageIndex holds the state of each list: no value means not
 * loaded, -1 means no further page, and another number is the last page received. _useType decides
 * whether new entries keep all their data or just what a table's row needs.
 */
#include "features/social/sns_mgr.h"

#include "app/hub/context_manager.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "app/ui/horizontal_massive_scroll_rect.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/BuddyType.h"
#include "protocol/Kavrin/Lobby/Buddy_BlockList_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_List_Bidirectional_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_List_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_SearchConnectList_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_SearchNicknameList_Req.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

FIELDS(SnsMGR)

namespace {

using ListKind = SnsMGR::eBuddyListType;

void SendPageRequest(ListKind type, int page, const SnsMGR::PageParams& params) {
  using namespace Kavrin::Lobby;
  // Each kind of list has a request class of its own; they share the page number, which is set
  // here on a copy.
  auto send = [page](auto request) {
    request.page_number = page;
    Managers::LobbyNetwork().LobbySend(request);
  };
  switch (type) {
    case ListKind::BUDDY_LIST: return send(Buddy_List_Req());
    case ListKind::BLOCKED_LIST: return send(Buddy_BlockList_Req());
    case ListKind::CONNECTED_USER_LIST: {
      Buddy_SearchConnectList_Req request;
      request.gameCode = params.gameCode;
      request.buddySort = params.buddySort;
      return send(request);
    }
    case ListKind::SEARCH_LIST: {
      Buddy_SearchNicknameList_Req request;
      request.searchNickname = params.searchNickname;
      request.buddySort = params.buddySort;
      return send(request);
    }
    case ListKind::BIDRECTIONAL_LIST: {
      Buddy_List_Bidirectional_Req request;
      // Without an active game the request goes out with its default room type.
      if (Managers::Context().ActiveGameController())
        request.roomType = GameRoomInfo::Instance().RoomInfo.ri.roomType;
      return send(request);
    }
  }
}

// The place of a player among entries or among a list view's items.
auto FindEntry(auto& list, std::string_view pid) {
  // The cast is unchecked, so a view passed to this class must hold Buddy_InfoExtention items and
  // nothing else.
  return std::ranges::find_if(list, [&](const auto& item) {
    return std::static_pointer_cast<Buddy_InfoExtention>(item)->info.playerId == pid;
  });
}

}  // namespace

// --- paging -------------------------------------------------------------------------------------

void SnsMGR::GetPage(eBuddyListType type, int page, const PageParams& params, ListView scr) {
  // While a page is pending the call is dropped without notice, and the caller's view is not
  // remembered either.
  if (IsPagingProgress()) return;
  _scrToRefresh = scr;
  pagingUntil_ = Clock::Game() + NetworkHelper::kTimeout;
  SendPageRequest(type, page, params);
  // A first page replaces the list instead of being merged into it. Only the list of this type is
  // cleared.
  if (page < 1) ClearBuddyList(type);
  // Requested at game time 10, the friend list counts as fresh until 12; after that
  // IsNotInitialized reports it as due again if the caller wants the delay checked.
  if (page == -1 && type == ListKind::BUDDY_LIST) buddyListFresh_ = Clock::Game() + 2;
  // The first page is requested as -1 but recorded as 0, because a recorded -1 means that no page
  // remains. The next request is then for page 1.
  pendingPage_ = std::max(0, page);
}

void SnsMGR::InitPage(eBuddyListType type, const PageParams& params, ListView scr) {
  GetPage(type, -1, params, scr);
}

void SnsMGR::GetNextPage(eBuddyListType type, const PageParams& params, ListView scr) {
  // A list whose first page never came has no index, so it starts over. If a later page is lost,
  // the index stays and the same page is asked for again.
  if (IsNotInitialized(type, false))
    InitPage(type, params, scr);
  else if (!IsNoPageRemains(type))
    GetPage(type, GetCurrentPageIndex(type) + 1, params, scr);
}

bool SnsMGR::IsNotInitialized(eBuddyListType type, bool checkDelayForSelectTab) const {
  return !BuddyListPageIndex.contains(type) ||
         (type == ListKind::BUDDY_LIST && checkDelayForSelectTab &&
          Clock::Game() >= buddyListFresh_);
}

// The timeout needs no timer: once the clock passes pagingUntil_, a lost page no longer blocks new
// requests.
bool SnsMGR::IsPagingProgress() const { return Clock::Game() < pagingUntil_; }

int SnsMGR::GetCurrentPageIndex(eBuddyListType type) const {
  auto found = BuddyListPageIndex.find(type);
  return found == BuddyListPageIndex.end() ? -1 : found->second;
}

bool SnsMGR::IsNoPageRemains(eBuddyListType type) const {
  // GetCurrentPageIndex returns -1 for a list that was never loaded as well, so the index must
  // also exist.
  return BuddyListPageIndex.contains(type) && GetCurrentPageIndex(type) == -1;
}

void SnsMGR::NotifiedToGetPacket(Msg<IRuxMsg> p) {
  if (!p) return;
  const IRuxMsg& packet = *p;
  // The key is the packet's actual class, not IRuxMsg, which is what lets GetReceivedPacket find
  // it by type.
  PacketsReceived[typeid(packet)] = p;
  PacketReceivedTime[typeid(packet)] = Utils::Time::GetTodaySecTime();
  // An answer that comes when no page is pending is stored but doesn't touch the lists.
  if (IsPagingProgress()) AddListByPacket(packet);
}

// Returns whether the packet is an answer of that class.
template <class Answer>
bool SnsMGR::TakePage(eBuddyListType type, const IRuxMsg& packet) {
  using enum Kavrin::ErrorCode;
  const auto* answer = dynamic_cast<const Answer*>(&packet);
  if (!answer) return false;
  const Kavrin::ErrorCode error{answer->errorCode};
  const bool isSearch = type == ListKind::SEARCH_LIST;
  // Only the search explains a failure to the player here; for other lists the error is left to be
  // read from the stored packet.
  if (isSearch && (error == ErrorCode_InvalidParam || error == ErrorCode_NotFoundData))
    Managers::Popup().CreateBasicMsgPopup(LocalizeWapper::GetString("TEXT_SNSMGR_E_NICK_T"),
                                          LocalizeWapper::GetString("TEXT_SNSMGR_E_NICK"));
  // An error ends the list just as an empty page does, so scrolling on doesn't repeat a refused
  // request. If that happens on the first page, GetBuddyInfoList returns null although the list
  // counts as initialized.
  const bool isLast = answer->errorCode != 0 || answer->buddyList.empty();
  BuddyListPageIndex[type] = isLast ? -1 : pendingPage_;
  if (!isLast) AddList(type, answer->buddyList, _scrToRefresh);
  return true;
}

void SnsMGR::AddListByPacket(const IRuxMsg& packet) {
  using namespace Kavrin::Lobby;
  // Each call tries one answer class, and the first match ends the chain. Packets of other classes
  // match none and leave the page pending.
  if (TakePage<Buddy_List_Ans>(ListKind::BUDDY_LIST, packet) ||
      TakePage<Buddy_BlockList_Ans>(ListKind::BLOCKED_LIST, packet) ||
      TakePage<Buddy_SearchConnectList_Ans>(ListKind::CONNECTED_USER_LIST, packet) ||
      TakePage<Buddy_SearchNicknameList_Ans>(ListKind::SEARCH_LIST, packet) ||
      TakePage<Buddy_List_Bidirectional_Ans>(ListKind::BIDRECTIONAL_LIST, packet)) {
    _scrToRefresh = {};
    pagingUntil_ = 0;
  }
}

// --- the lists ----------------------------------------------------------------------------------

const std::vector<SnsMGR::Entry>* SnsMGR::GetBuddyInfoList(eBuddyListType type) const {
  // The pointer is good only until the list is erased, which a new first page, ClearBuddyList and
  // ResetLists do, so it must not be kept across a load.
  auto found = BuddyLists.find(type);
  return found == BuddyLists.end() ? nullptr : &found->second;
}

void SnsMGR::ClearBuddyList(eBuddyListType type) {
  // List and index go together: an index left behind would make a cleared list look loaded.
  BuddyLists.erase(type);
  BuddyListPageIndex.erase(type);
}

void SnsMGR::AddList(eBuddyListType type, const std::vector<Kavrin::Buddy_Info>& lists,
                     ListView rect) {
  std::vector<Entry>& entries = BuddyLists[type];
  for (const Kavrin::Buddy_Info& info : lists) {
    // Players are told apart by id, so one without an id can't be merged.
    if (info.playerId.empty()) continue;
    const Entry entry = _useType == eScene::LOBBY
                            ? std::make_shared<Buddy_InfoExtention>(Buddy_InfoExtention{info})
                            : InitExtentionBuddyInfo(info);
    // A known player is replaced where he stands, which keeps the order and prevents duplicates:
    // A, B followed by a page with B, C gives A, B, C with the new data for B.
    if (auto known = FindEntry(entries, info.playerId); known != entries.end()) {
      *known = entry;
      if (!rect) continue;
      if (auto item = FindEntry(*rect->datalist, info.playerId); item != rect->end()) *item = entry;
      rect->OnValueChange();
    } else {
      entries.push_back(entry);
      // Only the list of mutual friends grows its view here. For the others the view has known
      // players replaced, while new ones go just into the stored list.
      if (rect && type == ListKind::BIDRECTIONAL_LIST) rect->AddItem(entry);
    }
  }
}

void SnsMGR::RemoveFromBuddyList(eBuddyListType type, std::string_view pId, ListView rect) {
  auto list = BuddyLists.find(type);
  if (list == BuddyLists.end()) return;
  auto entry = FindEntry(list->second, pId);
  if (entry == list->second.end()) return;
  const Entry removed = *entry;  // `pId` may be a view of its id
  list->second.erase(entry);
  if (!rect) return;
  // The view removes by position, so the iterator is turned into an index. A player who isn't in
  // the view is simply left out.
  if (auto item = FindEntry(*rect->datalist, pId); item != rect->end())
    rect->RemoveAt(static_cast<int>(item - rect->begin()));
}

void SnsMGR::RemoveFromBuddyList(eBuddyListType type, const Kavrin::Buddy_Info& info,
                                 ListView rect) {
  RemoveFromBuddyList(type, info.playerId, rect);
}

void SnsMGR::UpdateBuddyInfo(eBuddyListType type, std::string_view pId, eBuddyInfoUpdate updateType,
                             ListView rect) {
  using enum Kavrin::Lobby::BuddyType;
  // Both kinds of removal end in BuddyType_None.
  const auto relation = updateType == eBuddyInfoUpdate::BUDDY_ADD   ? BuddyType_Buddy
                        : updateType == eBuddyInfoUpdate::BLOCK_ADD ? BuddyType_Block
                                                                    : BuddyType_None;
  auto updateIn = [&](const auto& list) {
    auto found = FindEntry(list, pId);
    if (found == list.end()) return false;
    // The list is const but the entries it points to are not, so the relation is changed in place.
    std::static_pointer_cast<Buddy_InfoExtention>(*found)->info.type = static_cast<int>(relation);
    return true;
  };
  if (const auto* entries = GetBuddyInfoList(type); entries && updateIn(*entries)) bUpdate = true;
  // The view is updated separately because it may hold copies of its own, as popup_Friends_side
  // makes for its first page.
  if (rect) updateIn(*rect->datalist);
}

SnsMGR::Entry SnsMGR::InitExtentionBuddyInfo(const Kavrin::Buddy_Info& info) {
  // Works on a copy, so the record passed in keeps the fields that are emptied below.
  auto entry = std::make_shared<Buddy_InfoExtention>(Buddy_InfoExtention{info});
  Kavrin::Buddy_Info& kept = entry->info;
  kept.newPokerWins = kept.newPokerLoses = kept.newPokerFolds = 0;
  kept.members_grade = kept.isBidirectional = kept.frameCode = 0;
  kept.profileType = {};
  kept.profile.clear();
  return entry;
}

// Ending the pending page lets GetPage send again at once. _useType returns to LOBBY, so a caller
// who needs another value must set it afterwards. Stored packets are kept.
void SnsMGR::ResetLists() {
  _scrToRefresh = {};
  pagingUntil_ = 0;
  BuddyLists.clear();
  BuddyListPageIndex.clear();
  _useType = eScene::LOBBY;
}

// Goes further than ResetLists: stored packets and their times are forgotten too, and the count of
// presents becomes unknown again instead of 0.
void SnsMGR::Reset() {
  ResetLists();
  BuddyInvitedInfo.clear();
  InvitedFBIDs.clear();
  PacketsReceived.clear();
  PacketReceivedTime.clear();
  TodayPresentsSentCount = -1;
}

}  // namespace client
