#pragma once
// Buttons outside of canvases: objects with colliders. These components sit on the camera that
// shows them and send them messages: "OnMouseDownAction", then "OnMouseUpAsButtonAction" for a
// click or "OnMouseExitAction". Only the first finger counts.

namespace client {

// Also sends "OnMouseTab" for a long press, which ends the press.
class ButtonTouch : public Component {
  COMPONENT(ButtonTouch, Component)
 public:
  int ignoreLayerMask = 0;  // what lies on these layers blocks all touches
  Ref<SceneObject> target;  // the one pressed
  float currentTime = 0;    // that the finger has rested on it
  float tabTime = 0.5f;
  Ref<Camera> currentCamera;

 protected:
  void OnStarted() override;
  void OnFrame() override;
};

// Takes taps alone: the finger may leave and come back, but has to end near where it began.
class ButtonTouchTab : public Component {
  COMPONENT(ButtonTouchTab, Component)
 public:
  float moveLength = 5;  // pixels
  Ref<SceneObject> target;
  Vec2 beginPos;
  Ref<Camera> currentCamera;

 protected:
  void OnStarted() override;
  void OnFrame() override;
};

}  // namespace client
