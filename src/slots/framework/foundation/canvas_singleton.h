#pragma once
#include "slots/framework/foundation/singletons.h"

namespace slots {

// Which side of the reference resolution is kept on a screen of another shape. Expand keeps both.
enum class ScreenMatchMode { Height, Width, Expand };
ENUM_NAMES(ScreenMatchMode, Height, Width, Expand)

// Owns a screen-space canvas, and the camera that draws its layer over the scene.
class CanvasHost : public Component {
 public:
  struct Settings {
    std::string layerName;
    Vec2 resolution;
    ScreenMatchMode match = ScreenMatchMode::Expand;
    int pixelsPerUnit = 100;
    int depth = 0;  // of the camera
  };

  std::string DefaultLayer;

  // Only the first call counts.
  virtual void Initialize(std::string_view popupLayerName, int resolutionWidth,
                          int resolutionHeight, ScreenMatchMode match, int pixelsPerUnit,
                          int depth);
  Ref<slots::Camera> Camera() const { return camera_; }
  Ref<slots::Canvas> Canvas() const { return canvas_; }
  bool Interactable() const;  // the canvas takes touches
  void SetInteractable(bool interactable);

 protected:
  virtual void OnInitialize(const Settings& settings);
  virtual void SetupRoot();
  virtual void SetupRenderes(const Settings& settings);
  void CreateCamera(const Settings& settings);
  Ref<slots::Canvas> CreateCanvas(Ref<SceneObject> target, const Settings& settings);

  Ref<SceneObject> root_;
  Ref<slots::Camera> camera_;

 private:
  bool isInit_ = false;
  Ref<slots::Canvas> canvas_;
  Ref<GraphicRaycaster> graphicRaycaster_;
};

template <class T>
using CanvasSingleton = GameObjectSingleton<T, CanvasHost>;

// Makes a canvas scale with the screen's size.
void ScaleWithScreen(CanvasScaler& scaler, ScreenMatchMode match);

}  // namespace slots
