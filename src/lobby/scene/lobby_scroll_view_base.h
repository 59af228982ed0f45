#pragma once
// Base of the lobby's five views: a horizontal list whose items slide in one after another.
//
//   void ChannelView::OnUpdateScrollView(Place place, bool isMove) {
//     SetActiveView(true);
//     mLoopListView->SetListItemCount(items.size());
//     if (isMove) ScrollItemsIn();
//   }
//   Ref<LoopListItem> ChannelView::OnGetItemByIndex(Ref<LoopListView> list, int index) {
//     ...
//     if (auto delay = TakeScrollDelay(index)) ScrollItemToLeft(item->content, *delay);
//     return item;
//   }

#include "engine/animation/tween.h"
#include "lobby/scene/lobby_commands.h"

namespace client {

class LobbySceneRoot;
inline namespace LobbyEnum {
enum class MoveAction : int;
}

class LobbyScrollViewBase : public Component {
  COMPONENT(LobbyScrollViewBase, Component)
 public:
  using Place = std::shared_ptr<ILocation>;

  Ref<LobbySceneRoot> SceneRoot;
  Ref<SceneObject> Contents;  // what the view shows; hidden as a whole
  Ref<engine::CanvasGroup> CanvasGroup;
  std::optional<LobbySceneCommand_LoadViewInfo> LocationInfo;  // of the last EnableView
  std::map<int, float> ScrollToLeftDelayDatas;                 // of the items that have yet to move
  float Scroll_Left_WaitTime = 0;                              // until all have
  Ref<LoopListView> mLoopListView;

  void Init(Ref<LobbySceneRoot> sceneRoot);

  virtual void OnUpdateScrollView(Place place, bool isMove);
  virtual Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);
  virtual void OnScrollContentSnabChanged(Ref<LoopListView>, Ref<LoopListItem>) {}
  virtual void EnableView(
      const LobbySceneCommand_LoadViewInfo& command);  // overrides call it first

  bool IsSameLocation(const ILocation* place) const;  // of the same class
  void SetActiveView(bool active);
  bool IsActiveView() const;
  bool IsMoveEnd() const { return ScrollToLeftDelayDatas.empty() && Scroll_Left_WaitTime == 0; }
  void SetAsLastSibling();
  void SetFadeInOut(MoveAction type, float duration);
  Routine ViewWillDisappear(float duration);
  Routine WaitDisplayTimeTask(float waitTime);

  // Plans the items in view, each a little after the one before, and has the list fill them again.
  void ScrollItemsIn();
  // Once per planned item.
  std::optional<float> TakeScrollDelay(int index);
  // From beyond the right edge to (0, 0).
  static void ScrollItemToLeft(Ref<SceneObject> content, float delay, Ease ease = Ease::OutExpo);

 protected:
  Ref<LoopListItem> OnGetBannerItemByIndex(int index, Ref<LoopListView> list);

  float _viewRectSize = 0;

 private:
  Tween _sequence;  // the running disappearance
};

}  // namespace client
