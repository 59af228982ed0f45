/*
 * Slides a bar of the lobby into or out of view, fading and moving its contents at the same time.
 * Init has to run first, because it fetches the canvas group that ScrollInOut fades. A new slide
 * kills the one before it and alone settles whether the bar ends up shown.
 */
#include "lobby/bars/lobby_scene_bottom_base.h"

#include "app/screen.h"
#include "lobby/scene/lobby_helper.h"
#include "lobby/scene/lobby_scene_root.h"

namespace client {

FIELDS(LobbySceneBottomBase, Contents)

void LobbySceneBottomBase::Init(Ref<LobbySceneRoot> sceneRoot) {
  SceneRoot = sceneRoot;
  if (Contents) CanvasGroup = Contents->GetComponent<engine::CanvasGroup>();
  SetActiveView(false);
}

void LobbySceneBottomBase::SetActiveView(bool active) { SetShown(Contents, active); }
bool LobbySceneBottomBase::IsActiveView() const { return Contents && Contents->IsActive(); }

void LobbySceneBottomBase::SetScrollInOut(MoveAction action) { StartRoutine(ScrollInOut(action)); }

Routine LobbySceneBottomBase::ScrollInOut(MoveAction action) {
  _sequence.Kill();
  bool isIn = action == MoveAction::In;
  // Shown before it slides in but hidden only after it has slid out, or the movement wouldn't be
  // seen.
  if (isIn) SetActiveView(true);
  Sequence slide = Sequence::Create(this);
  slide.Append(Tween::Fade(CanvasGroup, isIn ? 1 : 0, LobbyHelper::Scroll_Fade_Duration));
  slide.Join(Tween::LocalMoveY(Contents, isIn ? 0 : LobbyHelper::Scroll_Down_EndPos,
                               LobbyHelper::Scroll_UpDown_Duration));
  _sequence = slide;
  co_await slide;
  if (_sequence != slide) co_return;  // a newer one decides where the bar ends
  _sequence = {};
  if (!isIn) SetActiveView(false);
}

}  // namespace client
