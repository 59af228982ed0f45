#pragma once
#include "engine/animation/tween.h"
#include "lobby/scene/lobby_enum.h"

namespace client {

class LobbySceneRoot;

// Base of the two bars below the lobby, of which one is in view.
class LobbySceneBottomBase : public Component {
  COMPONENT(LobbySceneBottomBase, Component)
 public:
  Ref<SceneObject> Contents;
  Ref<engine::CanvasGroup> CanvasGroup;
  Ref<LobbySceneRoot> SceneRoot;

  virtual void Init(Ref<LobbySceneRoot> sceneRoot);  // hides it
  virtual void SetScrollInOut(MoveAction action);
  Routine ScrollInOut(MoveAction action);
  void SetActiveView(bool active);
  bool IsActiveView() const;

 private:
  Sequence _sequence;  // the running slide
};

}  // namespace client
