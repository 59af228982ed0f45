/*
 * Runs the lobby's banner carousel: an endless list of pages that rolls on by timer, follows drags
 * and dot taps, and requests ranking data for the page it settles on. Init picks the banners for
 * the current lobby; the list then asks for pages by an ever-growing index, which is wrapped onto
 * those banners. Timer, drag and dots all work through the list's SnapTo. Ranking answers go into
 * the shared ranking data, from which the shown pages are refreshed.
 */
#include "lobby/games/common_banner_item.h"

#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "engine/ui/loop_list_view.h"
#include "features/events/banner_items.h"
#include "features/events/ranking/ranking_banners.h"
#include "features/events/ranking_datas.h"
#include "lobby/games/banner_item_image.h"
#include "lobby/scene/lobby_helper.h"
#include "lobby/scene/lobby_scroll_view_base.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/Lobby/MyProfileRanking_Ans.h"
#include "protocol/Kavrin/Lobby/MyProfileRanking_Req.h"
#include "protocol/Kavrin/Lobby/RankingBanner_Ans.h"
#include "protocol/Kavrin/Lobby/RankingBanner_Req.h"
#include "protocol/Kavrin/Lobby/RankingID.h"

namespace client {

FIELDS(CommonBannerItem, _contentTrans, _loopListView, _dotsRoot, _dotTemplate, _uiCanvasGroup,
       _defaultWaitTime)
METHODS(CommonBannerItem, StartRolling)

using namespace Kavrin::Lobby;
using enum BANNER_TYPE;

namespace {

// Relies on the order of BANNER_TYPE: everything from DAILY to PREFAB has a page except PACKAGE. A
// type added in this range also needs a case in OnGetItemByIndex.
bool HasPage(BANNER_TYPE type) {
  return type >= BANNER_TYPE_DAILY && type <= BANNER_TYPE_PREFAB && type != BANNER_TYPE_PACKAGE;
}

PLACEMENT_TYPE PlacementHere() {
  if (LocatorHelper::IsSlotLobby()) return PLACEMENT_TYPE::PLACEMENT_Slot;
  if (LocatorHelper::IsFyxCoinLobby()) return PLACEMENT_TYPE::PLACEMENT_Fyxcoin;
  if (LocatorHelper::IsPokerChipLobby()) return PLACEMENT_TYPE::PLACEMENT_Pokerchip;
  return PLACEMENT_TYPE::PLACEMENT_None;
}

// An operator's template may lack the component: such a page stays as it is.
template <class T>
Ref<LoopListItem> Page(LoopListView& list, std::string_view name, const BannerData& banner,
                       int index) {
  Ref<LoopListItem> item = list.NewItem(name);
  // Either step may give nothing: no item for the name, or an item without the component T.
  Ref<T> page = item ? item->GetComponent<T>() : Ref<T>();
  if (!page) return item;
  // The flag stays on the list item, so Init runs once for an item and a reused one only gets its
  // new banner.
  const bool isNew = !std::exchange(item->isInitialized, true);
  if constexpr (std::derived_from<T, RankingBannerPage>) {
    if (isNew) page->Init();
    page->UpdateItem(banner);
  } else {
    if (isNew) page->Init(index);
    page->SetBannerInfo(banner);
  }
  return item;
}

}  // namespace

void CommonBannerItem::OnCreated() {
  // The list is set up only when it reports its own start; OnListViewStart does the rest.
  if (_loopListView) _loopListView->onStart.Add(this, &CommonBannerItem::OnListViewStart);
}

void CommonBannerItem::OnEnabled() {
  // Disabling cancels the timer, so it has to be started again here.
  SetStartRolling();
  NetworkBroadcaster::On<RankingBanner_Ans>().AddUntilDisabled(this,
                                                               &CommonBannerItem::OnRankingBanner);
  NetworkBroadcaster::On<MyProfileRanking_Ans>().AddUntilDisabled(
      this, &CommonBannerItem::OnMyProfileRanking);
  Managers::Command().AddCommandListenerUntilDisabled(this, &CommonBannerItem::OnRankingSchedule);
  // Data may have changed while the listeners were off, so the shown pages are brought up to date.
  RefreshPages();
}

void CommonBannerItem::OnDisabled() { CancelInvoke("StartRolling"); }

void CommonBannerItem::Init() {
  _bannerInfoList = Managers::Data().Banner().GetPlaceBannerDatas(PlacementHere());
  // To the list, a banner without a page would be its end.
  std::erase_if(_bannerInfoList,
                [](const BannerData& banner) { return !HasPage(banner.Info.BannerType); });
  InitAllDots();
}

void CommonBannerItem::ScrollItemToLeft(float interval) {
  LobbyScrollViewBase::ScrollItemToLeft(_contentTrans, interval, Ease::InOutQuart);
}

// --- pages --------------------------------------------------------------------------------------

void CommonBannerItem::OnListViewStart(Ref<LoopListView> list) {
  list->onEndDrag.Add(this, &CommonBannerItem::OnEndDrag);
  list->onSnapFinished.Add(this, &CommonBannerItem::OnSnapItemFinished);
  list->onSnapNearestChanged.Add(this, &CommonBannerItem::OnSnapNearestChanged);
  // The list has no upper end; OnGetItemByIndex maps its growing index onto the banners.
  list->Init(LoopListView::kUnlimited, this, &CommonBannerItem::OnGetItemByIndex,
             {.smoothRate = 0.1f, .snapFinishThreshold = 0.01f, .snapSpeedThreshold = 45});
  SetBannerRolling();
  SetStartRolling();
}

// Also right for negative numbers, where % alone gives a negative rest. With 3 pages, 7 gives 1,
// and -1 gives (-1 + 3) % 3 = 2. Without pages the result is 0, which avoids a division by zero.
int CommonBannerItem::WrapIndex(int index) const {
  int count = PageCount();
  return count ? (index % count + count) % count : 0;
}

// The pointer leads into _bannerInfoList and must not be kept beyond the next Init, which replaces
// the list.
const BannerData* CommonBannerItem::GetItemDataByIndex(int index) const {
  return _bannerInfoList.empty() ? nullptr : &_bannerInfoList[WrapIndex(index)];
}

Ref<LoopListItem> CommonBannerItem::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  // Negative indices are refused here although WrapIndex could map them, so the list begins at 0
  // and is endless in one direction only.
  const BannerData* banner = index < 0 ? nullptr : GetItemDataByIndex(index);
  if (!banner) return {};
  switch (banner->Info.BannerType) {
    case BANNER_TYPE_DAILY:
      return Page<RankingBannerDaily>(*list, LobbyHelper::BannerItemDailyRanking, *banner, index);
    case BANNER_TYPE_SLOT:
      return Page<RankingBannerSlot>(*list, LobbyHelper::BannerItemSlotRanking, *banner, index);
    case BANNER_TYPE_BACCARAT:
      return Page<RankingBannerBaccarat>(*list, LobbyHelper::BannerItemBaccaratRanking, *banner,
                                         index);
    case BANNER_TYPE_BLACKJACK:
      return Page<RankingBannerBlackJack>(*list, LobbyHelper::BannerItemBlackJackRanking, *banner,
                                          index);
    case BANNER_TYPE_IMAGE:
      return Page<BannerItemImage>(*list, LobbyHelper::BannerItemImage, *banner, index);
    case BANNER_TYPE_PREFAB:
      return Page<BannerItemPrefab>(*list, LobbyHelper::BannerItemPrefab, *banner, index);
    default: return {};
  }
}

void CommonBannerItem::RefreshPages() {
  // The list can't refresh pages before OnListViewStart has initialized it, and OnEnabled may come
  // earlier.
  if (_loopListView && _loopListView->IsInitialized()) _loopListView->RefreshAllShownItem();
}

// --- rolling ------------------------------------------------------------------------------------

void CommonBannerItem::SetBannerRolling() { _loopListView->horizontal = PageCount() > 1; }

// Cancelling first keeps a single timer pending, however often this is called. With fewer than two
// pages there is nothing to roll to, and the timer stays off.
void CommonBannerItem::SetStartRolling() {
  CancelInvoke("StartRolling");
  if (PageCount() > 1) Invoke("StartRolling", _defaultWaitTime);
}

// Moves one page on and sets the timer for the next move itself. The index is not wrapped, so
// after the last banner the roll goes on forward to the first.
void CommonBannerItem::StartRolling() {
  int next = _loopListView->NearestIndex() + 1;
  _loopListView->SnapTo(next);
  const BannerData* banner = GetItemDataByIndex(next);
  // The waiting time is that of the page being moved to, given in milliseconds: a delay of 3500
  // waits 3.5 seconds.
  Invoke("StartRolling",
         banner ? static_cast<double>(banner->Info.delay) / 1000 : _defaultWaitTime);
}

// Restarts the timer, so the page just chosen by hand stays for the full default time.
void CommonBannerItem::OnClicked(int page) {
  _loopListView->SnapTo(page);
  SetStartRolling();
}

// The drag's direction decides between the two pages in view.
void CommonBannerItem::OnEndDrag() {
  if (PageCount() < 2) return;
  int nearest = _loopListView->NearestIndex();
  Ref<LoopListItem> page = _loopListView->GetShownItem(nearest);
  if (!page) {
    // The nearest page is not among the shown ones, so there is no distance to decide by.
    _loopListView->ClearSnap();
    return;
  }
  // A speed of exactly 0 counts as a drag to the left.
  bool toRight = _loopListView->DragSpeed() > 0;
  float left = _loopListView->DistanceFromStart(*page);
  // Say the nearest page is 4. If it lies right of the start, pages 3 and 4 are in view: a drag to
  // the right goes to 3, one to the left to 4. If it lies left of the start, the choice is between
  // 4 and 5. Exactly at the start, the drag moves a whole page, to 3 or 5.
  if (left > 0)
    OnClicked(toRight ? nearest - 1 : nearest);
  else if (left < 0)
    OnClicked(toRight ? nearest : nearest + 1);
  else
    OnClicked(toRight ? nearest - 1 : nearest + 1);
}

// --- dots ---------------------------------------------------------------------------------------

void CommonBannerItem::InitAllDots() {
  // All dots are removed first, so a repeated Init doesn't add to the old ones.
  dots_.RemoveLast(dots_.Count());
  if (!_dotTemplate) return;
  _dotTemplate->SetActive(false);
  CreateDots(PageCount());
}

void CommonBannerItem::CreateDots(int count) {
  for (int i = 0; i < count; ++i) CreateOneDot(_dotsRoot, _dotTemplate);
}

// The list's index grows without end while the dots do not, hence the wrapping.
void CommonBannerItem::UpdateAllDots() { RefreshAllDots(WrapIndex(_loopListView->NearestIndex())); }

void CommonBannerItem::OnDotClicked(int dot) {
  constexpr float kAtOnce = 9999;
  int selected = GetSelectDotIndex();
  // Moves by the difference between the dots, so the list stays in its present round and doesn't
  // run back to the start. With 3 pages, nearest index 7 and dot 1 selected, a tap on dot 2 snaps
  // to 2 + 7 - 1 = 8, which wraps to 2.
  if (dot != selected)
    _loopListView->SnapTo(dot + _loopListView->NearestIndex() - selected, kAtOnce);
}

void CommonBannerItem::OnSnapNearestChanged(Ref<LoopListView>, Ref<LoopListItem> page) {
  UpdateAllDots();
  // The same page may be reported again; its animation should not restart.
  if (!page || page->ItemIndex() == _currentPage) return;
  // Must be worked out before _currentPage is overwritten. Going from page 4 back to 3 counts as
  // to the right.
  bool toRight = _currentPage >= page->ItemIndex();
  _currentPage = page->ItemIndex();
  if (Ref<BannerItemBase> shown = page->GetComponent<BannerItemBase>())
    shown->SpineAnimationPlay(toRight);
}

// --- rankings -----------------------------------------------------------------------------------

void CommonBannerItem::OnSnapItemFinished(Ref<LoopListView>, Ref<LoopListItem> page) {
  // Asked for only when a page has come to rest, so pages that merely pass by cause no requests.
  if (page) RequestRankingBannerData(*page);
}

void CommonBannerItem::RequestRankingBannerData(const LoopListItem& page) {
  const BannerData* banner = GetItemDataByIndex(page.ItemIndex());
  if (!banner) return;
  const RankingDatas& rankings = Managers::Data().Ranking();
  // The daily page shows the player's own ranking, which has a separate request and store.
  if (banner->Info.BannerType == BANNER_TYPE_DAILY) {
    if (!rankings.IsMyRankingBannerExists())
      Managers::LobbyNetwork().LobbySend(MyProfileRanking_Req());
    return;
  }
  RankingBanner_Req request;
  switch (banner->Info.BannerType) {
    case BANNER_TYPE_SLOT: request.rankingID = static_cast<int>(RankingID::RankingSlot); break;
    case BANNER_TYPE_BACCARAT:
      request.rankingID = static_cast<int>(RankingID::RankingBaccarat);
      break;
    case BANNER_TYPE_BLACKJACK:
      request.rankingID = static_cast<int>(RankingID::RankingBlackJack);
      break;
    // Image and prefab banners have no ranking to ask for.
    default: return;
  }
  // Data already held is not requested again, however often the page comes round.
  if (!rankings.IsRankingBannerExists(request.rankingID))
    Managers::LobbyNetwork().LobbySend(request);
}

void CommonBannerItem::OnRankingBanner(Msg<RankingBanner_Ans> answer) {
  // A failed answer leaves the stored ranking alone, so the page can ask again when it next
  // settles.
  if (answer->errorCode == 0)
    Managers::Data().Ranking().AddRankingBannerData(answer->rankingID, answer);
  RefreshPages();
}
void CommonBannerItem::OnMyProfileRanking(Msg<MyProfileRanking_Ans> answer) {
  if (answer->errorCode == 0) Managers::Data().Ranking().AddMyRankingBannerData(answer);
  RefreshPages();
}
void CommonBannerItem::OnRankingSchedule(const RankingScheduleStateCommand& command) {
  // Result and Close make the stored rankings outdated. Once they are cleared, the checks in
  // RequestRankingBannerData let new requests through.
  if (command.Status == ScheduleStatus::Result || command.Status == ScheduleStatus::Close)
    Managers::Data().Ranking().RankingBannerClear();
  RefreshPages();
}

}  // namespace client
