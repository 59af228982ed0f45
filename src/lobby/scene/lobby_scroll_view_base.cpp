/*
 * Shows and hides a lobby view and slides its items in from the right. ScrollItemsIn gives each
 * item in view a delay and has the list fill its items again; the filling code takes each delay
 * once and starts the slide with it. When the planned time is over, the remaining delays are
 * cleared, which is what IsMoveEnd looks for. Fades run on the canvas group, and a view without
 * one is switched without a fade.
 */
#include "lobby/scene/lobby_scroll_view_base.h"

#include "app/navigation/location.h"
#include "app/screen.h"
#include "engine/ui/loop_list_view.h"
#include "lobby/games/common_banner_item.h"
#include "lobby/scene/lobby_enum.h"
#include "lobby/scene/lobby_helper.h"
#include "lobby/scene/lobby_scene_root.h"

namespace client {

FIELDS(LobbyScrollViewBase, Contents, mLoopListView)

void LobbyScrollViewBase::Init(Ref<LobbySceneRoot> sceneRoot) {
  SceneRoot = sceneRoot;
  if (Contents) CanvasGroup = Contents->GetComponent<engine::CanvasGroup>();
  if (mLoopListView) {
    mLoopListView->Init(0, this, &LobbyScrollViewBase::OnGetItemByIndex);
    mLoopListView->onSnapNearestChanged.Add(this, &LobbyScrollViewBase::OnScrollContentSnabChanged);
  }
  SetActiveView(false);
  _viewRectSize = object->Size().x;
}

void LobbyScrollViewBase::OnUpdateScrollView(Place, bool) { SetActiveView(true); }
Ref<LoopListItem> LobbyScrollViewBase::OnGetItemByIndex(Ref<LoopListView>, int) { return {}; }

void LobbyScrollViewBase::EnableView(const LobbySceneCommand_LoadViewInfo& command) {
  LocationInfo = command;
  if (!CanvasGroup) return;
  // The view may still be fading out from its last use.
  Tween::KillOf(CanvasGroup);
  // A ViewWillDisappear that is still waiting compares this with its own tween. Clearing it keeps
  // that routine from hiding the view that has just been enabled.
  _sequence = {};
  CanvasGroup->alpha = 1;
}

// Compares classes only: two places of one class count as the same, whatever they hold.
bool LobbyScrollViewBase::IsSameLocation(const ILocation* place) const {
  return place && LocationInfo && LocationInfo->LoadView &&
         LocationInfo->GetLocationType() == std::type_index(typeid(*place));
}

void LobbyScrollViewBase::SetActiveView(bool active) { SetShown(Contents, active); }
bool LobbyScrollViewBase::IsActiveView() const { return Contents && Contents->IsActive(); }
void LobbyScrollViewBase::SetAsLastSibling() { object->SetAsLastSibling(); }

// Fading in activates the contents first, but fading out leaves them active at alpha 0.
// ViewWillDisappear is the one that also hides them.
void LobbyScrollViewBase::SetFadeInOut(MoveAction type, float duration) {
  if (!CanvasGroup) return;
  Tween::KillOf(CanvasGroup);
  if (type == MoveAction::In && !IsActiveView()) SetActiveView(true);
  Tween::Fade(CanvasGroup, type == MoveAction::In ? 1 : 0, duration);
}

Routine LobbyScrollViewBase::ViewWillDisappear(float duration) {
  if (CanvasGroup) {
    _sequence.Kill();
    Tween fade = _sequence = Tween::Fade(CanvasGroup, 0, duration).SetEase(Ease::InOutQuart);
    co_await fade;
    if (_sequence != fade) co_return;  // the view was shown again, or fades anew
    _sequence = {};
  }
  SetActiveView(false);
}

Routine LobbyScrollViewBase::WaitDisplayTimeTask(float waitTime) {
  co_await Seconds(waitTime);
  // Delays of items that were never filled would otherwise keep IsMoveEnd false.
  ScrollToLeftDelayDatas.clear();
  Scroll_Left_WaitTime = 0;
}

void LobbyScrollViewBase::ScrollItemsIn() {
  float longest = LobbyHelper::GetShownItemMaximumSize(mLoopListView);
  LobbyHelper::Scroll_Left_StartPos() = {
      _viewRectSize + longest + LobbyHelper::Scroll_Left_StartPos_AddWith, 0};
  float x = mLoopListView->content->AnchoredPosition().x;
  ScrollToLeftDelayDatas.clear();
  Scroll_Left_WaitTime = LobbyHelper::Scroll_Left_WaitTime;
  for (const Ref<LoopListItem>& item : mLoopListView->ShownItems()) {
    float size = item->ItemSize();
    // The size is added before the test, so x is the item's far end. With a view 1000 wide, items
    // of 300 and a start at 0, the ends are 300, 600, 900, 1200 and 1500; the limit is 1300, so
    // the first four are planned.
    x += size;
    if (x < -size || x > _viewRectSize + size) continue;
    ScrollToLeftDelayDatas[item->ItemIndex()] = Scroll_Left_WaitTime;
    Scroll_Left_WaitTime += LobbyHelper::Scroll_Left_AddWaitTime;
  }
  // Must follow the loop, as the refill takes the delays out of the map.
  mLoopListView->RefreshAllShownItem();
  StartRoutine(WaitDisplayTimeTask(Scroll_Left_WaitTime));
}

std::optional<float> LobbyScrollViewBase::TakeScrollDelay(int index) {
  // Extracting removes the entry, so an item that is filled again later doesn't slide a second
  // time.
  auto found = ScrollToLeftDelayDatas.extract(index);
  return found ? std::optional(found.mapped()) : std::nullopt;
}

void LobbyScrollViewBase::ScrollItemToLeft(Ref<SceneObject> content, float delay, Ease ease) {
  Tween::KillOf(content);
  // Moved out at once, so the item stays out of sight during its delay.
  content->SetAnchoredPosition(content->AnchoredPosition() + LobbyHelper::Scroll_Left_StartPos());
  Tween::AnchoredMove(content, {}, LobbyHelper::Scroll_Left_Duration).SetDelay(delay).SetEase(ease);
}

Ref<LoopListItem> LobbyScrollViewBase::OnGetBannerItemByIndex(int index, Ref<LoopListView> list) {
  return ProvideRow<client::CommonBannerItem>(
      *list, LobbyHelper::CommonBannerItem, [](auto& banners) { banners.Init(); },
      [&](auto& banners) {
        if (auto delay = TakeScrollDelay(index)) banners.ScrollItemToLeft(*delay);
      });
}

}  // namespace client
