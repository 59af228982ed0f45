/*
 * Declares a scrolling tab that puts one banner row before its posters and leaves the choice of
 * games and banners to two subclasses. The base builds the rows; a subclass only answers where its
 * data comes from.
 */
#pragma once
#include "lobby/games/game_poster.h"
#include "lobby/scene/lobby_scroll_view_base.h"

namespace Kavrin::Lobby {
// Declared with its underlying type, the enum can be named here without its protocol header.
enum class PLACEMENT_TYPE : int32_t;
}

namespace client {

// A currency tab: its banners, then a poster per game.
class GameView : public LobbyScrollViewBase {
  COMPONENT(GameView, LobbyScrollViewBase)
 public:
  void EnableView(const LobbySceneCommand_LoadViewInfo& command) override;
  void OnUpdateScrollView(Place place, bool isMove) override;
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index) override;
  const GameViewItemData* GetItemDataByIndex(int index) const;  // null: none

 protected:
  using Games = std::vector<Kavrin::GameServiceDisplayInfo_Game>;
  virtual const Games& GameList() const = 0;
  virtual Kavrin::Lobby::PLACEMENT_TYPE BannerPlacement() const = 0;

 private:
  Ref<LoopListItem> OnGetPosterItemByIndex(int index, Ref<LoopListView> list,
                                           const GameViewItemData& data);
  // Rebuilt by EnableView; an item's position is its row's index in the list.
  std::vector<GameViewItemData> items_;
};

class FyxCoinGameView : public GameView {
  COMPONENT(FyxCoinGameView, GameView)
 protected:
  const Games& GameList() const override;
  Kavrin::Lobby::PLACEMENT_TYPE BannerPlacement() const override;
};
class PokerChipGameView : public GameView {
  COMPONENT(PokerChipGameView, GameView)
 protected:
  const Games& GameList() const override;
  Kavrin::Lobby::PLACEMENT_TYPE BannerPlacement() const override;
};

}  // namespace client
