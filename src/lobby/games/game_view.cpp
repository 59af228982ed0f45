/*
 * Builds the rows of a currency tab and hands them to a loop list on demand. EnableView empties
 * the list and gathers the rows, OnUpdateScrollView then publishes their number, and the list asks
 * for each row by index. The subclasses supply just the games and the banner placement of their
 * side. Rows hold copies of the games, so a game list that changes later shows only after another
 * EnableView.
 */
#include "lobby/games/game_view.h"

#include "app/data/banner.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "engine/ui/loop_list_view.h"
#include "lobby/games/game_list_datas.h"
#include "lobby/scene/lobby_enum.h"
#include "lobby/scene/lobby_helper.h"
#include "lobby/scene/lobby_scene_root.h"
#include "protocol/Kavrin/Lobby/PLACEMENT_TYPE.h"

namespace client {

FIELDS(GameView)
FIELDS(FyxCoinGameView)
FIELDS(PokerChipGameView)

using Kavrin::Lobby::PLACEMENT_TYPE;

namespace {

std::string_view PosterNameOf(const Kavrin::GameServiceDisplayInfo_Game& game) {
  // The name depends on the channel mode as well, so a game may have a poster on one side only.
  return LobbyHelper::GetGameViewPosterItemName(game.gameId, LocatorHelper::GetChannelMode(),
                                                game.game_sub);
}

}  // namespace

const GameView::Games& FyxCoinGameView::GameList() const {
  return Managers::Data().GameList().FyxCoinGameList;
}
PLACEMENT_TYPE FyxCoinGameView::BannerPlacement() const {
  return PLACEMENT_TYPE::PLACEMENT_Fyxcoin;
}
const GameView::Games& PokerChipGameView::GameList() const {
  return Managers::Data().GameList().PokerChipGameList;
}
PLACEMENT_TYPE PokerChipGameView::BannerPlacement() const {
  return PLACEMENT_TYPE::PLACEMENT_Pokerchip;
}

void GameView::EnableView(const LobbySceneCommand_LoadViewInfo& command) {
  Base::EnableView(command);
  items_.clear();
  mLoopListView->SetListItemCount(0);
  // Banners take row 0 through an item without a game. With banners and two games, one of them
  // lacking a poster, items_ gets two rows and the remaining game is row 1.
  if (Managers::Data().Banner().GetPlaceBannerDataCount(BannerPlacement()) > 0)
    items_.emplace_back();
  for (const Kavrin::GameServiceDisplayInfo_Game& game : GameList()) {
    if (PosterNameOf(game).empty())  // newer than this client
      LogWarning(Format("there is no poster of the game {0}", game.gameId));
    else
      items_.push_back({game});
  }
}

void GameView::OnUpdateScrollView(Place place, bool isMove) {
  if (!IsSameLocation(place.get())) return;
  SetActiveView(true);
  mLoopListView->SetListItemCount(static_cast<int>(items_.size()));
  if (isMove && !items_.empty()) ScrollItemsIn();
}

const GameViewItemData* GameView::GetItemDataByIndex(int index) const {
  auto i = static_cast<size_t>(index);
  // The pointer leads into items_, so it must not be kept past the next EnableView.
  return index >= 0 && i < items_.size() ? &items_[i] : nullptr;
}

Ref<LoopListItem> GameView::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  const GameViewItemData* data = GetItemDataByIndex(index);
  if (!data) return {};
  return data->DisplayInfo ? OnGetPosterItemByIndex(index, list, *data)
                           : OnGetBannerItemByIndex(index, list);
}

Ref<LoopListItem> GameView::OnGetPosterItemByIndex(int index, Ref<LoopListView> list,
                                                   const GameViewItemData& data) {
  return ProvideRow<GameViewPosterItem>(
      *list, PosterNameOf(*data.DisplayInfo), [this](auto& poster) { poster.Init(SceneRoot); },
      [&](auto& poster) {
        poster.SetGamePosterInfo(data);
        // Only a row that is given a delay slides in; the others appear in place.
        if (auto delay = TakeScrollDelay(index)) poster.ScrollItemToLeft(*delay);
      });
}

}  // namespace client
