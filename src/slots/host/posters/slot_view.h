#pragma once
// The slot tab of the lobby: banners, the machine played last, suggested and recommended ones, then
// all of them, as posters.
#include "engine/content/assets.h"
#include "engine/ui/describable.h"
#include "lobby/scene/lobby_scroll_view_base.h"
#include "slots/host/slot_game_datas.h"

namespace client {

struct SlotIndicatorData {
  SLOT_INDICATOR_TYPE enIndicatorType{};
};

// A column of one large or two small posters. The machines are copies of the catalogue's entries,
// so that each can carry the place where it is listed.
struct SlotPosterData {
  SLOT_POSTER_KIND PosterKind{};
  std::vector<Held<SlotGameData>> PosterDatas;  // from top to bottom
};

// One item of the list: a banner, a heading or a column of posters.
struct SlotViewItemData {
  SlotViewItemData() = default;
  explicit SlotViewItemData(SlotIndicatorData heading)
      : enPosterType(SLOT_POSTER_TYPE::INDICATOR), IndicatorData(heading) {}
  explicit SlotViewItemData(SlotPosterData column)
      : enPosterType(SLOT_POSTER_TYPE::POSTER), PosterData(std::move(column)) {}

  SLOT_POSTER_TYPE enPosterType = SLOT_POSTER_TYPE::BANNER;
  SlotIndicatorData IndicatorData;
  SlotPosterData PosterData;
};

class SlotViewDataSource {
 public:
  using Games = std::vector<Held<SlotGameData>>;
  using Items = std::vector<SlotViewItemData>;

  Items ItemDatas;
  // By sprite name. A sprite that was not found is cached too, as none.
  std::map<std::string, Ref<Sprite>, std::less<>> CachedPosters;

  void MakeSlotDisPlay();  // builds the list, if it is empty
  void Clear() { ItemDatas.clear(); }
  int GetTotalItemCount() const { return static_cast<int>(ItemDatas.size()); }
  const SlotViewItemData* GetItemDataByIndex(int index) const;  // null outside the list

  // The posters of the sections, each made from copies of `games`.
  static Items CreateRecentPlayData(const Games& games);
  static Items CreateRelationDatas(const Games& games);
  static Items CreateNewData(const Games& games);
  static Items CreateRecommendDatas(const Games& games);
  static Items CreateAllDatas(const Games& games);
  static SlotViewItemData CreateIndicatorData(SLOT_INDICATOR_TYPE section);

  static void Shuffle(Games& games);  // no entry stays in its place

 private:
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
