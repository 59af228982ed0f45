/*
 * Builds the slot list as a flat row of items and hands them to the loop list as it asks for them.
 * EnableView empties the data source and has MakeSlotDisPlay join the sections in order;
 * OnUpdateScrollView then gives the list its count, and OnGetItemByIndex turns single entries into
 * visible items. The sections list placed copies of the catalogue's games, so one machine can
 * appear in several of them with a different badge and position.
 */
#include "slots/host/posters/slot_view.h"

#include "app/data/banner.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "engine/ui/description.h"
#include "engine/ui/loop_list_view.h"
#include "features/events/ranking_datas.h"
#include "lobby/scene/lobby_helper.h"
#include "protocol/Kavrin/Lobby/PLACEMENT_TYPE.h"
#include "protocol/Kavrin/Lobby/RankingID.h"
#include "slots/host/posters/slot_posters.h"

namespace client {

FIELDS(SlotView)

using Kavrin::Lobby::SLOT_DISPLAY_AREA;

// --- what it lists ------------------------------------------------------------------------------

using enum SLOT_BADGE_TYPE;
using enum SLOT_INDICATOR_TYPE;

namespace {

constexpr int kSlotRanking = static_cast<int>(Kavrin::Lobby::RankingID::RankingSlot);

// Makes the copies that one section lists.
struct Section {
  SLOT_INDICATOR_TYPE section;
  SLOT_DISPLAY_AREA area;

  // Works on a copy because the callers go on to change its badge and index, which must not reach
  // the catalogue or another section.
  Held<SlotGameData> Place(const SlotGameData& game, int index) const {
    SlotGameData copy = game.CopyForList();
    copy.slotPlacementType = section;
    copy.SlotDisplayArea = area;
    copy.SlotDisplayAreaIndex = index;
    return copy;
  }
};

SlotViewItemData Single(Held<SlotGameData> game) {
  return SlotViewItemData(SlotPosterData{SLOT_POSTER_KIND::SINGLE, {std::move(game)}});
}
// One column for each two positions. An empty position leaves its partner alone in the column.
std::vector<SlotViewItemData> InPairs(const std::vector<Held<SlotGameData>>& games) {
  std::vector<SlotViewItemData> columns;
  // Five games make three columns, the last with one poster. Pairs are formed by position before
  // empty ones are dropped: A, empty, B, C gives the columns A and B, C. A pair of two empty
  // positions gives no column.
  for (size_t first = 0; first < games.size(); first += 2) {
    SlotPosterData column{.PosterKind = SLOT_POSTER_KIND::DOUBLE};
    for (size_t i = first; i < std::min(first + 2, games.size()); ++i)
      if (games[i]) column.PosterDatas.push_back(games[i]);
    if (!column.PosterDatas.empty()) columns.emplace_back(std::move(column));
  }
  return columns;
}

bool IsNewGame(const Held<SlotGameData>& game) { return game->SlotBadgeType == TYPE_NEW; }

// The result points into the given vector, so it holds only while that vector is unchanged. The
// entries themselves must not be empty.
const Held<SlotGameData>* Find(const std::vector<Held<SlotGameData>>& games, int64_t gameID) {
  auto found = std::ranges::find(games, gameID, [](const auto& game) { return game->GID; });
  return found == games.end() ? nullptr : &*found;
}

}  // namespace

const SlotViewItemData* SlotViewDataSource::GetItemDataByIndex(int index) const {
  auto i = static_cast<size_t>(index);
  // The sign is checked first, since a negative index turns into a huge size_t.
  return index >= 0 && i < ItemDatas.size() ? &ItemDatas[i] : nullptr;
}

void SlotViewDataSource::MakeSlotDisPlay() {
  if (!ItemDatas.empty()) return;
  SlotGameDatas& catalogue = Managers::Data().SlotGame();
  Games games = catalogue.GetSlotGameDatas(
      {TYPE_EVENT, TYPE_NEW}, {static_cast<int64_t>(SLOT_GID_TYPE::TYPE_AD),
                               static_cast<int64_t>(SLOT_GID_TYPE::TYPE_S2_COMMON_ASSET)});
  // The default item is of the type BANNER, so an empty emplace_back adds the banner's place at
  // the front.
  if (Managers::Data().Banner().GetPlaceBannerDataCount(
          Kavrin::Lobby::PLACEMENT_TYPE::PLACEMENT_Slot) > 0)
    ItemDatas.emplace_back();
  // The related machines depend on this as well: without a machine played last, neither section
  // appears.
  if (catalogue.LastPlaySlotID > 0) {
    AddSection(INDICATOR_NONE, CreateRecentPlayData(games));
    AddSection(INDICATOR_RELATION, CreateRelationDatas(games));
  }
  // The new machine and the featured ones share one heading, so they are joined before AddSection.
  Items recommended = CreateNewData(games);
  std::ranges::move(CreateRecommendDatas(games), std::back_inserter(recommended));
  AddSection(INDICATOR_RECOMMEND, std::move(recommended));
  AddSection(INDICATOR_ALL, CreateAllDatas(games));
}

void SlotViewDataSource::AddSection(SLOT_INDICATOR_TYPE heading, Items items) {
  // A section without items gets no heading either.
  if (items.empty()) return;
  if (heading != INDICATOR_NONE) ItemDatas.push_back(CreateIndicatorData(heading));
  std::ranges::move(items, std::back_inserter(ItemDatas));
}

SlotViewItemData SlotViewDataSource::CreateIndicatorData(SLOT_INDICATOR_TYPE section) {
  return SlotViewItemData(SlotIndicatorData{section});
}

void SlotViewDataSource::Shuffle(Games& games) {
  // Each entry is swapped with one strictly before it, never with itself; this is what keeps any
  // from staying in place. Three entries swap 2 with 0 or 1, then 1 with 0. Lists of none or one
  // are left alone.
  for (size_t i = games.size(); i-- > 1;)
    std::swap(games[i],
              games[std::uniform_int_distribution<size_t>(0, i - 1)(App::Current().Random())]);
}

auto SlotViewDataSource::CreateRecentPlayData(const Games& games) -> Items {
  const Held<SlotGameData>* found = Find(games, Managers::Data().SlotGame().LastPlaySlotID);
  // The machine played last may be absent from the given games; the section is then left out.
  if (!found) return {};
  Held<SlotGameData> game = Section{INDICATOR_RECENTLY, SLOT_DISPLAY_AREA::LAST}.Place(**found, 0);
  game->SlotBadgeType = TYPE_RECENTLY;
  return {Single(game)};
}

// The server's suggestions. Ids that the catalogue doesn't have are left out.
auto SlotViewDataSource::CreateRelationDatas(const Games& games) -> Items {
  Section section{INDICATOR_RELATION, SLOT_DISPLAY_AREA::MATCHING};
  Games placed;
  int index = 0;
  for (int64_t gameID : Managers::Data().SlotGame().GetMatchingSlotList()) {
    // An unknown id keeps an empty position and still counts in index, so the copies carry their
    // place in the server's list. With the second of three ids unknown, the indexes are 0 and 2,
    // and each machine stands alone in its column.
    placed.emplace_back();
    if (auto found = Find(games, gameID)) placed.back() = section.Place(**found, index);
    ++index;
  }
  return InPairs(placed);
}

// The last of the new machines leads the recommended section.
auto SlotViewDataSource::CreateNewData(const Games& games) -> Items {
  // Searches from the end, so the new machine that comes last in the list is found first.
  auto last = std::ranges::find_if(games.rbegin(), games.rend(), IsNewGame);
  if (last == games.rend()) return {};
  return {Single(Section{INDICATOR_RECOMMEND, SLOT_DISPLAY_AREA::RECOMMEND}.Place(**last, 0))};
}

// Featured machines fill the recommended section up to four posters.
auto SlotViewDataSource::CreateRecommendDatas(const Games& games) -> Items {
  constexpr int kMost = 4;
  Section section{INDICATOR_RECOMMEND, SLOT_DISPLAY_AREA::RECOMMEND};
  Items items;
  // Position 0 belongs to the new machine from CreateNewData if there is one. Both methods must
  // use the same test: with a new machine up to three featured ones follow, without one up to
  // four.
  int index = std::ranges::any_of(games, IsNewGame) ? 1 : 0;
  for (const Held<SlotGameData>& game : games) {
    if (index == kMost) break;
    if (game->SlotBadgeType != TYPE_FEATURED) continue;
    Held<SlotGameData> placed = section.Place(*game, index++);
    // Clears the badge on the copy, so the poster shows none in this section.
    placed->SlotBadgeType = TYPE_NONE;
    items.push_back(Single(placed));
  }
  return items;
}

auto SlotViewDataSource::CreateAllDatas(const Games& games) -> Items {
  Games sorted = games;
  std::ranges::stable_sort(sorted, {}, [](const auto& game) { return game->SlotSlotDisplayIndex; });
  const RankingDatas& rankings = Managers::Data().Ranking();
  Section section{INDICATOR_ALL, SLOT_DISPLAY_AREA::ALL};
  for (Held<SlotGameData>& game : sorted) {
    // The handle is replaced by a copy before the badge is changed; sorted shares its entries with
    // games until then.
    game = section.Place(*game, 0);
    if (rankings.CheckRankingChannel(kSlotRanking, static_cast<int>(game->GID)))
      game->SlotBadgeType = TYPE_RANK;
  }
  constexpr SLOT_BADGE_TYPE order[] = {TYPE_NEW, TYPE_RANK, TYPE_HOT, TYPE_FEATURED};
  // A badge sorts by its position in order: NEW 0, RANK 1, HOT 2, FEATURED 3, and others 4, the
  // end of the array. The sort has to be stable to keep the display order from the first sort
  // within each group.
  std::ranges::stable_sort(sorted, {}, [&](const auto& game) {
    return std::ranges::find(order, game->SlotBadgeType) - std::begin(order);
  });
  // The index is known only after both sorts; the 0 given to Place was provisional.
  for (size_t i = 0; i < sorted.size(); ++i) sorted[i]->SlotDisplayAreaIndex = static_cast<int>(i);
  return InPairs(sorted);
}

// --- the view -----------------------------------------------------------------------------------

void SlotView::EnableView(const LobbySceneCommand_LoadViewInfo& command) {
  Base::EnableView(command);
  // Must come before MakeSlotDisPlay, which does nothing while the list has items. The loop list
  // is set to 0 so that it holds no items of the old data; OnUpdateScrollView sets the new count.
  _dataSource.Clear();
  mLoopListView->SetListItemCount(0);
  _dataSource.MakeSlotDisPlay();
}

void SlotView::OnUpdateScrollView(Place place, bool isMove) {
  if (!IsSameLocation(place.get())) return;
  SetActiveView(true);
  mLoopListView->SetListItemCount(_dataSource.GetTotalItemCount());
  if (isMove && !_dataSource.ItemDatas.empty()) ScrollItemsIn();
}

Ref<LoopListItem> SlotView::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  const SlotViewItemData* data = _dataSource.GetItemDataByIndex(index);
  if (!data) return {};
  if (data->enPosterType == SLOT_POSTER_TYPE::BANNER) return OnGetBannerItemByIndex(index, list);
  Ref<LoopListItem> item = list->NewItem(data->enPosterType == SLOT_POSTER_TYPE::INDICATOR
                                             ? LobbyHelper::SlotViewIndicatorItem
                                         : data->PosterData.PosterKind == SLOT_POSTER_KIND::DOUBLE
                                             ? LobbyHelper::SlotViewPosterDoubleItem
                                             : LobbyHelper::SlotViewPosterSingleItem);
  auto shown = item->GetComponent<SlotViewBaseItem>();
  // Init runs once per list item and before its first UpdateItem. Later it would take a width
  // already stretched by a title as the least one.
  if (auto heading = item->GetComponent<SlotViewIndicatorItem>();
      heading && !std::exchange(item->isInitialized, true))
    heading->Init();
  shown->UpdateItem(*data, _dataSource);
  if (auto delay = TakeScrollDelay(index)) shown->ScrollItemToLeft(*delay);
  return item;
}

void SlotView::Describe(Description& out) {
  if (!mLoopListView->IsActive()) return;
  // index counts banners and headings too, although they have no games to describe, because
  // MoveToItem expects the position in the whole list.
  for (int index = 0; const SlotViewItemData& column : _dataSource.ItemDatas) {
    for (const Held<SlotGameData>& game : column.PosterData.PosterDatas)
      out.OutOfView(SlotViewPosterItem::NameOf(*game), std::to_string(game->GID),
                    [this, index] { mLoopListView->MoveToItem(index); });
    ++index;
  }
}

}  // namespace client
