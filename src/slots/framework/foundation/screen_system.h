#pragma once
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

 private:
  bool initialized_ = false;
};

// The screen size that layouts are computed for: the real one, unless it is fixed.
struct FixedScreenSize {
  Vec2 size;
  static FixedScreenSize& Current() { return RunState<FixedScreenSize>(); }
  void Set(float width, float height) { size = {width, height}; }
  void Clear() { size = {}; }
  bool IsValid() const { return size != Vec2{}; }
};

}  // namespace slots
