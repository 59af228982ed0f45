#pragma once
#include "engine/animation/tween.h"
#include "engine/ui/describable.h"

namespace client::legacy {

class WheelPieceManager;

enum class RotationDirection { LEFT = 360, RIGHT = -360 };  // the degrees of one turn
ENUM_NAMES(RotationDirection, LEFT, RIGHT)

float WithinOneTurn(float degrees);  // 0 to below 360

// Turns a wheel until a piece with the server's score is under the pointer: in one spin, or
// endlessly until it is told the score.
class BaseWheelRotator : public Component, public Describable {
  COMPONENT(BaseWheelRotator, Component)
 public:
  // For effects that follow all wheels. A game listens to its own.
  struct Notices {
    Event<> StartAction, EndAction;
  };
  static Notices& Any() { return RunState<Notices>(); }
  Event<> StartAction;
  Event<> EndAction;  // a quick stop raises it again after its back turn

  RotationDirection rotationDirection = RotationDirection::RIGHT;
  Ref<SceneObject> wheel;                    // none: its own object
  Ref<WheelPieceManager> wheelPieceManager;  // none: the first below it
  float rotationTime = 3;                    // of a spin, or of one endless turn
  int rotationCount = 4;
  Ease tweenTypeRotation = Ease::OutQuad, tweenTypeBackRotation = Ease::Linear;
  bool useFixedWheelPosition = true;  // the wheel is put back in its place afterwards

  // --- some spins run too far and turn back. The angles are for RIGHT.
  bool onEventBackRotate = true;
  int backEventChance = 20;  // per cent
  float backRotationMakeUp = -6, backRotationValue = -3, backRotateTime = 0.75f;

  // --- an endless spin and its two kinds of stop
  Ease tweenTypeRotationStartToLoop = Ease::InCubic;
  float rotationTimeStartToLoop = 1;
  bool useSmoothStop = false;
  Ease tweenTypeRotationForQuick = Ease::Linear, tweenTypeRotationForSmooth = Ease::Linear;
  float addqqq = 0.2f;             // added to the time of a quick stop
  float addQuickRotationTime = 3;  // added to a smooth one
  int addQuickRotationCount = 1;
  float backRotationValue2 = -1, backRotationTime2 = 0.5f;
  Ref<AudioSource> stopSound;

  bool IsRunning = false;
  float EndPoint = 0;  // of the last spin, before its back turn

  float WheelRotation() const { return WithinOneTurn(wheel->LocalAngles().z); }
  void SetWheelRotation(float degrees) { wheel->SetLocalAngles({0, 0, degrees}); }
  // While it runs these two do nothing, and the third only then.
  void StartRotate(int64_t score);
  void StartRotate();
  void QuickStopRotation(int64_t score);
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  float OneTurn() const { return static_cast<float>(rotationDirection); }
  float Sign() const { return OneTurn() / 360; }
  bool Begin();
  void End();
  Tween TurnTo(float degrees, float seconds, Ease ease);
  Tween TurnBack(float degrees, float seconds);
  void Settle();

  Vec3 wheelFixedPositionTemp;
};

}  // namespace client::legacy
