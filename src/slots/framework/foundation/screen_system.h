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
  bool IsInit() const { return initialized_; }
  void SetFrameRate(int frameRate);
  void SetLetterBox(std::vector<LetterBox> letterBoxes);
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
  void OnSceneLoaded();
  void UpdateLetterBox();
  const LetterBox* FindLetterBox() const;
  void SetViewports(Rect scene, Rect first, Rect second);
  RoutineHandle Turn(Orientation orientation);
  Routine ChangeOrientation();

  bool initialized_ = false;
  std::vector<LetterBox> letterBoxes_;
  std::vector<Ref<Camera>> cameras_;
  Ref<Camera> bars_[2];  // left or lower, right or upper
  LetterBox::BoxMode mode_ = LetterBox::BoxMode::None;
  float barSize_ = 0;
  Vec2 screenSize_;
  RoutineHandle turning_;
  // How the device was held last, each way.
  ScreenOrientation landscape_ = ScreenOrientation::LandscapeLeft;
  ScreenOrientation portrait_ = ScreenOrientation::Portrait;
};
ENUM_NAMES(ScreenSystem::Orientation, Landscape, Portrait, None)

// Keeps its camera within the letterbox; scenes get one for each of theirs.
class LetterBoxCamera : public Component {
  COMPONENT(LetterBoxCamera, Component)
 protected:
  void OnStarted() override;
  void OnDestroyed() override;
};
// Its camera keeps the whole screen.
class IgnoreLetterBox : public Component {
  COMPONENT(IgnoreLetterBox, Component)
};

// The screen size that layouts are computed for: the real one, unless it is fixed.
struct FixedScreenSize {
  Vec2 size;
  static FixedScreenSize& Current() { return RunState<FixedScreenSize>(); }
  void Set(float width, float height) { size = {width, height}; }
  void Clear() { size = {}; }
  bool IsValid() const { return size != Vec2{}; }
  Vec2 Size() const { return IsValid() ? size : Screen::Current().Size(); }
};

}  // namespace slots
