#pragma once
// What screens play one after the other, as their content states it, and a panel that slides in and
// out.
#include "engine/animation/tween.h"
#include "engine/ui/ui_behaviour.h"

namespace client {

using UISequenceEvent = Event<>;

struct UISequence {
  RECORD(UISequence)
  std::string name;  // for those who make the screen
  UISequenceEvent onUISequence;
  float time = 0;  // until the next step; at least to the end of the frame

  Routine IPlayRoutine();
};

class UISequencePlayer : public UIBehaviour {
  COMPONENT(UISequencePlayer, UIBehaviour)
 public:
  std::vector<UISequence> uiSequence;
  bool playOnEnable = true;

  void Play();  // from the first step, also while it plays
  bool IsPlay() const { return playing_.IsRunning(); }

 protected:
  void OnEnabled() override;

 private:
  Routine PlayAll();
  RoutineHandle playing_;
};

// Sounds for the steps of a sequence.
class UISequenceControlSound : public UIBehaviour {
  COMPONENT(UISequenceControlSound, UIBehaviour)
 public:
  void PlayBGM(std::string_view name);
  void MuteBGM(bool mute);
  void StopBGM();
  void PlaySFX(std::string_view name);
  void PlaySFXLoop(std::string_view name);
  void StopSFX();
};

// The edge of the screen beyond which a panel waits.
enum class DIRECTION_TYPE : int { Type_Up = 1, Type_Down, Type_Right, Type_Left };
ENUM_NAMES(DIRECTION_TYPE, Type_Up, Type_Down, Type_Right, Type_Left)

class UIStartEndEffect : public Component {
  COMPONENT(UIStartEndEffect, Component)
 public:
  Ref<SceneObject> Startform;
  float fTime = 0;
  DIRECTION_TYPE Type = DIRECTION_TYPE::Type_Up;
  Tween myTween;
  Ease myEase = Ease::InOutCirc;
  Vec3 SavePosition;  // in view

  void InIt();
  void SetEffect(bool start);                             // in, or out
  Tween GetWaitForCompletion() const { return myTween; }  // to be awaited
  void PopupClose() {}
  void PopupOpenComplete() {}

 protected:
  void OnStarted() override { InIt(); }

 private:
  Vec3 Outside() const;
};

}  // namespace client
