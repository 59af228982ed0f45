#pragma once
// The banners of a main lobby, a page each: they roll by themselves, and follow drags and dots.
#include "app/data/banner.h"
#include "engine/ui/describable.h"
#include "lobby/scene/page_dots.h"
#include "protocol/irux_msg.h"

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
  float _defaultWaitTime = 4;  // seconds before the first roll
  std::vector<BannerData> _bannerInfoList;

  void Init();  // takes the banners of the lobby that the player is in
  void ScrollItemToLeft(float interval);

  int PageCount() const { return static_cast<int>(_bannerInfoList.size()); }
  const BannerData* GetItemDataByIndex(int index) const;  // of any page of the list; null: none
  void OnClicked(int page);
  void OnEndDrag();
  void RequestRankingBannerData(const LoopListItem& page);  // unless it is there already

  void CreateDots(int count);
  void CreateOneDot(Ref<SceneObject> parent, Ref<SceneObject> original) {
    dots_.Append(parent, original);
  }
  void UpdateAllDots();  // to the page in view
  void RefreshAllDots(int selected) { dots_.Select(selected); }
  int GetSelectDotIndex() const { return dots_.Selected(); }
  void OnDotClicked(int dot);

  void SetBannerRolling();  // a single banner can't be dragged
  void StartRolling();      // to the next page, and so on
  void SetStartRolling();   // after a while

  void Describe(Description& out) override { dots_.Describe(out, "Banner"); }

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnListViewStart(Ref<LoopListView> list);
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);

  void OnSnapItemFinished(Ref<LoopListView> list, Ref<LoopListItem> page);
  void OnSnapNearestChanged(Ref<LoopListView> list, Ref<LoopListItem> page);

  void InitAllDots();
  int WrapIndex(int index) const;
  void RefreshPages();

  void OnRankingBanner(Msg<Kavrin::Lobby::RankingBanner_Ans> answer);
  void OnMyProfileRanking(Msg<Kavrin::Lobby::MyProfileRanking_Ans> answer);
  void OnRankingSchedule(const RankingScheduleStateCommand& command);

  int _currentPage = -1;
  PageDots dots_{this, [this](int dot) { OnDotClicked(dot); }};
};

}  // namespace client
