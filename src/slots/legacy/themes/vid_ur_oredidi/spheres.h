// The three spheres of the main game: drums whose faces get new values as they pass behind.
#pragma once
#include "engine/content/audio.h"
#include "engine/ui/collider.h"
#include "engine/ui/describable.h"
#include "engine/ui/renderer.h"

namespace client::legacy {

class VidUrOredidiFireSphereController;
class VidUrOredidiFreeSphereController;

// Turns a sphere. Speeds are degrees a frame.
class VidUrOredidiSphereSpinManager : public Component {
  COMPONENT(VidUrOredidiSphereSpinManager, Component)
 public:
  enum class Direction { UP, DOWN, LEFT, RIGHT };  // the axis
  static constexpr int kLastTurn = 270;

  Ref<SceneObject> spinSphere;  // the part that turns
  Direction dir = Direction::UP;
  bool isSpin = false;       // a turn runs
  bool isLoop = true;        // a looping spin goes on
  bool isAroundEnd = false;  // the next face that passes gets the target value

  Routine SpinTargetValue(int speed, int targetAngle);
  // Full turns, then the last one. Without a count they go on until isLoop is cleared.
  Routine SpinSphere(int speed, int lastAngle, std::optional<int> loopCount);
  void SpinSkip();
  static void TextureChange(Renderer& face, std::span<const Vec2> offsets, int value);

 protected:
  virtual void OnTurned(int /*from*/, int /*to*/) {}  // `to` may pass 360
  int Angle() const { return angle_; }

  int initializationRotation = 0;  // the angle at rest

 private:
  void Rotate(int degrees);

  int angle_ = 0;  // from how the design has it, below 360
};

// Reports the faces that enter its volume.
class VidUrOredidiSpherePiecesTriggerCheck : public Component, public TriggerEnterHandler {
  COMPONENT(VidUrOredidiSpherePiecesTriggerCheck, Component)
 public:
  Ref<SceneObject> manager;
  std::string textureChangeMethodName;

  void OnTriggerEnter(Ref<Collider> other) override;
};

// One sphere. Its faces are evenly spaced, and the first is in front as the design has it.
class VidUrOredidiSphereSpinController : public VidUrOredidiSphereSpinManager, public Describable {
  COMPONENT(VidUrOredidiSphereSpinController, VidUrOredidiSphereSpinManager)
 public:
  int targetValue = 0;
  int speed = 0, spinLoopCount = 0;
  std::vector<Vec2> multipleTexturesUV;        // by value
  std::vector<Ref<MeshRenderer>> spherePices;  // each the first child of a collider
  Ref<VidUrOredidiSpherePiecesTriggerCheck> triggerCheck;
  Ref<AudioSource> sounds, sphereLoopSource;
  std::function<std::string(int)> valueInWords;

  void ArraySetting(std::vector<int> values, int target);
  void StartTextureSetting();
  Routine SpinStart(bool isLooping, Ref<AudioSource> player = {});  // none: sphereLoopSource
  Routine SpinStart(float isLooping) { return SpinStart(isLooping > 0, sounds); }  // for clips
  void SpinStop() { isLoop = false; }
  void TextureChangeMessageReceiver(Ref<MeshRenderer> face);
  void ValueListIndexPlus() { valueListIndex = (valueListIndex + 1) % valueList.size(); }
  void RestoreWater(int value) { Show(0, value); }
  int FrontValue() const { return faceValues_.at(FrontFace()); }
  void Describe(Description& out) override;

 protected:
  void OnTurned(int from, int to) override;

 private:
  void Show(size_t face, int value);
  void ShowNextValue(size_t face);
  int FaceCount() const { return static_cast<int>(spherePices.size()); }
  int FrontFace() const { return (Angle() * FaceCount() + 180) / 360 % FaceCount(); }

  std::vector<int> valueList = std::vector<int>(4);  // what the faces go through
  size_t valueListIndex = 0;
  std::vector<int> faceValues_;
};

// For the clips of the spheres' events, which name the fire sphere 0 and the power chance 1.
class VidUrOredidiSphereEventMessageReceiver : public Component {
  COMPONENT(VidUrOredidiSphereEventMessageReceiver, Component)
 public:
  static constexpr float kFire = 0, kPowerChance = 1;

  Ref<VidUrOredidiSphereSpinController> fire, free, water;
  Ref<VidUrOredidiFireSphereController> fireSphereController;
  Ref<VidUrOredidiFreeSphereController> freeSphereController;

  void OnSetActiveTrue(float sphere) { Show(sphere, true); }
  void OnSetActiveFalse(float sphere) { Show(sphere, false); }
  Routine OnSpinStart(float sphere);
  void OnEndAnimation(float sphere) { Tell(sphere, "OnAnimationEnd"); }
  static bool EqualsFloat(float a, float b) { return a == b; }  // clips state whole numbers

 private:
  void Show(float sphere, bool isShown);
  void Tell(float sphere, std::string_view message);
};

// Beside the water sphere, whose spin ends with that of the first reel.
class VidUrOredidiSpinSphereMessageReceiver : public Component {
  COMPONENT(VidUrOredidiSpinSphereMessageReceiver, Component)
 public:
  void OnStopReelSpin(int reelIndex);
};

}  // namespace client::legacy
