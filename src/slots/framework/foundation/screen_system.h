#pragma once
#include "engine/core/screen.h"
#include "engine/platform/device.h"
#include "slots/framework/foundation/singletons.h"

namespace slots {

// Keeps a slot scene within an aspect that it was made for, with bars over the rest of the screen,
// and turns the screen.
class ScreenSystem : public GameObjectSingleton<ScreenSystem> {
  COMPONENT(ScreenSystem, Component)
 public:
  enum class Orientation { Landscape, Portrait, None };
  enum class ScreenMatchMode { None, Width, Height };

  struct LetterBox {
    enum class Condition { Less, Greater };  // screens that are narrower or wider
    enum class BoxMode { None, Letter, Pillar };
    Condition condition = Condition::Less;
    Vec2 aspectRatio;
    BoxMode boxMode = BoxMode::None;
  };

  static constexpr int DEFALUT_FRAME_RATE = 60;
  Orientation CurrentOrienation = Orientation::Landscape;
  static bool IsLandscape() { return Instance().CurrentOrienation == Orientation::Landscape; }
  static bool IsPortrait() { return Instance().CurrentOrienation == Orientation::Portrait; }

  void Initialize(bool subscribeSceneLoadedEvent);
  bool IsInit() const;  // logs a reminder when it is not
  void SubscribeSceneLoadedEvent(bool isOn);
  void SetupLetterBox();  // makes the two bar cameras, once
  void SetFrameRate(int frameRate);
  // The first entry that matches the screen counts; without a match the bars go.
  void SetLetterBox(std::vector<LetterBox> letterBoxes);
  // Stops adapting: bars and viewports stay as they are.
  void SetLetterBox(std::nullopt_t) { letterBoxes_.reset(); }
  bool IsLetterBoxActive() const;
  void HideLetterBox();
  float GetLetterBoxSingleSize() const;  // of one bar, in pixels
  LetterBox::BoxMode GetLetterBoxMode() const;
  void AddLetterBoxCam(Ref<Camera> camera);
  void RemoveLetterBoxCam(Ref<Camera> camera);
  void SetResolution(int width, int height, ScreenMatchMode screenMatchMode);
  RoutineHandle SetPortrait();
  RoutineHandle SetLandscape();

 protected:
  void OnLateFrame() override;

 private:
  void OnSceneLoaded(const std::string& scene, bool additive);
  void ReadAllowedDeviceOrientation();
  void UpdateLetterBox();
  const LetterBox* FindLetterBox() const;
  void SetViewports(Rect scene, Rect first, Rect second);
  RoutineHandle Turn(Orientation orientation);
  Routine ChangeOrientation();

  bool initialized_ = false;
  std::optional<std::vector<LetterBox>> letterBoxes_;
  std::vector<Ref<Camera>> cameras_;
  Ref<Camera> bars_[2];  // left or lower, right or upper
  LetterBox::BoxMode mode_ = LetterBox::BoxMode::None;
  float barSize_ = 0;
  Vec2 screenSize_;
  RoutineHandle turning_;
  // How the device was last held in landscape, and in portrait.
  ScreenOrientation landscape_ = ScreenOrientation::Unknown;
  ScreenOrientation portrait_ = ScreenOrientation::Unknown;
};
ENUM_NAMES(ScreenSystem::Orientation, Landscape, Portrait, None)

// Keeps its camera within the letterbox. Every camera of a loaded scene is given one.
class LetterBoxCamera : public Component {
  COMPONENT(LetterBoxCamera, Component)
 protected:
  void OnStarted() override;
  void OnDestroyed() override;
};
// Exempts the camera on its object from the letterbox.
class IgnoreLetterBox : public Component {
  COMPONENT(IgnoreLetterBox, Component)
};

}  // namespace slots
