#pragma once
// The banners of a main lobby, a page each: they roll by themselves, and follow drags and dots.
#include "app/data/banner.h"
#include "engine/ui/describable.h"
#include "protocol/irux_msg.h"

namespace engine {
class CanvasGroup;
class LoopListItem;
class LoopListView;
}  // namespace engine

namespace Kavrin::Lobby {
struct MyProfileRanking_Ans;
struct RankingBanner_Ans;
}  // namespace Kavrin::Lobby

namespace client {

struct RankingScheduleStateCommand;

class CommonBannerItem : public Component, public Describable {
  COMPONENT(CommonBannerItem, Component)
 public:
  Ref<SceneObject> _contentTrans;
  Ref<LoopListView> _loopListView;
  Ref<SceneObject> _dotsRoot, _dotTemplate;
  Ref<CanvasGroup> _uiCanvasGroup;
  std::vector<BannerData> _bannerInfoList;

  void Init();  // takes the banners of the lobby that the player is in
  void ScrollItemToLeft(float interval);

  int PageCount() const { return static_cast<int>(_bannerInfoList.size()); }
  const BannerData* GetItemDataByIndex(int index) const;  // of any page of the list; null: none
  int GetSelectDotIndex() const;
  void OnClicked(int page);
  void OnDotClicked(int dot);

  void StartRolling();     // to the next page, and so on
  void SetStartRolling();  // after a while

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  struct DotElem {
    Ref<SceneObject> dotElemRoot, dotNormal, dotSelect;
  };

  void OnListViewStart(Ref<LoopListView> list);
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);
  void OnEndDrag();
  void OnSnapItemFinished(Ref<LoopListView> list, Ref<LoopListItem> page);
  void OnSnapNearestChanged(Ref<LoopListView> list, Ref<LoopListItem> page);

  void SetBannerRolling();
  void InitAllDots();
  void CreateOneDot();
  void UpdateAllDots();
  void RefreshAllDots(int selected);
  int WrapIndex(int index) const;
  void RefreshPages();

  void RequestRankingBannerData(const LoopListItem& page);
  void OnRankingBanner(Msg<Kavrin::Lobby::RankingBanner_Ans> answer);
  void OnMyProfileRanking(Msg<Kavrin::Lobby::MyProfileRanking_Ans> answer);
  void OnRankingSchedule(const RankingScheduleStateCommand& command);

  static constexpr float _defaultWaitTime = 4;
  int _currentPage = -1;
  std::vector<DotElem> _dotElemList;
};

}  // namespace client
