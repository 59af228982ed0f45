#pragma once
// The slot tab of the lobby: banners, the machine played last, suggested and recommended ones, then
// all of them, as posters.
#include "engine/content/assets.h"
#include "engine/ui/describable.h"
#include "lobby/scene/lobby_scroll_view_base.h"
#include "slots/host/slot_game_datas.h"

namespace client {

// A heading, a banner, or a poster column of one large or two small machines. The machines are
// copies: they carry the place where the player finds them.
struct SlotViewItemData {
  SLOT_POSTER_TYPE enPosterType = SLOT_POSTER_TYPE::BANNER;
  SLOT_INDICATOR_TYPE enIndicatorType{};  // of a heading
  SLOT_POSTER_KIND PosterKind{};
  std::vector<Held<SlotGameData>> PosterDatas;  // from top to bottom
};

class SlotViewDataSource {
 public:
  std::vector<SlotViewItemData> ItemDatas;
  std::map<std::string, Ref<Sprite>, std::less<>> CachedPosters;  // by name; none: there is none

  void MakeSlotDisPlay();
  const SlotViewItemData* GetItemDataByIndex(int index) const;  // null: none

 private:
  using Games = std::vector<Held<SlotGameData>>;
  using Items = std::vector<SlotViewItemData>;
  Items CreateRecentPlayData(const Games& games) const;
  Items CreateRelationDatas(const Games& games) const;
  Items CreateRecommendDatas(const Games& games) const;
  Items CreateAllDatas(const Games& games) const;
  void AddSection(SLOT_INDICATOR_TYPE heading, Items items);
};

class SlotView : public LobbyScrollViewBase, public Describable {
  COMPONENT(SlotView, LobbyScrollViewBase)
 public:
  void OnUpdateScrollView(Place place, bool isMove) override;
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index) override;
  void EnableView(const LobbySceneCommand_LoadViewInfo& command) override;

  void Describe(Description& out) override;

 private:
  SlotViewDataSource _dataSource;
};

}  // namespace client
