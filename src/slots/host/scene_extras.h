#pragma once
// Small things that slot scenes carry.
#include "app/base/singleton.h"

namespace client {

// A landscape scene serves both generations of machines: it brings the host of the one that is
// loaded.
class SlotHostSwitch : public Component {
  COMPONENT(SlotHostSwitch, Component)
 public:
  std::string numbered, older;  // their templates

 protected:
  void OnCreated() override;
};

// A curtain over the whole screen. It outlives scenes.
class BlindFade : public MonoSingleton<BlindFade> {
  COMPONENT(BlindFade, MonoSingleton<BlindFade>)
 public:
  Ref<Image> fade;
  Vec3 hidePosition{10000, 0, 0}, revealPosition;  // of its parent
  float fadeDuration = 1;                          // of the automatic one
  bool autoFade = false;                           // opens after every change of scene
  bool skipFade = false;                           // the same, at once

  void Fade(bool makeBlack, float duration);  // ignored while a fade runs

 protected:
  void OnCreateInstance() override { object->name = "BlindFade"; }
  void OnCreated() override;
  void OnStarted() override;

 private:
  Routine RunFade(bool makeBlack, float duration);
  Ref<SceneObject> fadeTransform;
  RoutineHandle fadingRoutine;
};

// A selector that bounces along a column, slows down and comes to rest on a fixed place.
class MovementEvent : public Component {
  COMPONENT(MovementEvent, Component)
 public:
  enum class Move { LEFT, RIGHT, TOP, BOTTOM };
  enum class Direction { TOP_AND_BOTTOM, LEFT_AND_RIGHT };

  int WinIndex = 0, CurrentIndex = 0, LineCount = 0;
  float RepeatTime = 0;  // seconds between steps

  void StartSetting(Direction direction, int lineCount, int winIndex);
  // Turns the selector round: it moves `first` from the first position and `last` from the last.
  void ChangeMoveType(Move first, Move last);

 protected:
  void OnStarted() override;

 private:
  Routine Run();
  Routine Movement(float endTime, float increaseTime);
  void ChangePosition();

  Move MoveState{};
  Direction DirectionMove{};
  std::vector<Vec3> spinPositions;
};

// Announces a jackpot or a tournament win.
class CanvasMessageBox : public Component {
  COMPONENT(CanvasMessageBox, Component)
 public:
  enum class JackpotType { Jackpot = 1, Tournarment = 2 };
  enum class Result { OK, Yes, No, Cancel };
  using Callback = std::function<void(Result)>;

  std::string buttonText;
  std::string animatorParameter;  // takes the type; 0 when it closes
  Ref<Animator> animatorTarget;
  Ref<SceneObject> messageBoxTarget, bgJackpotImageTarget, bgTournarmentImageTarget;
  Ref<Text> popupMessageTarget, buttonTextTarget;
  Ref<Button> okButtonTarget;

  // Shows and returns the box of the scene's object "JackpotPopup"; none without that object. The
  // box has no place for the title.
  static Ref<CanvasMessageBox> ShowJackpot(std::string_view title, std::string_view message,
                                           JackpotType type, Callback callback);
  void OnButtonOk();

 protected:
  void OnCreated() override;

 private:
  void Show(std::string_view message, JackpotType type, Callback callback);
  Callback callback_;
};

}  // namespace client
