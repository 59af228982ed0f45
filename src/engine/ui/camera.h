#pragma once
#include "engine/core/component.h"
#include "engine/core/math.h"

namespace engine {

struct Ray {
  Vec3 origin;
  Vec3 direction;  // of length 1
  Vec3 At(float distance) const { return origin + direction * distance; }
};

enum class ClearFlags { Skybox, SolidColor, Depth, Nothing };
ENUM_NAMES(ClearFlags, Skybox, SolidColor, Depth, Nothing)

// Looks along its own z. Screen points are pixels from the lower left corner, with the distance
// from the camera as z.
class Camera : public Component {
  COMPONENT(Camera, Component)
 public:
  bool orthographic = false;
  float orthographicSize = 5;  // half the visible height
  float fieldOfView = 60;      // degrees from top to bottom
  Rect rect{0, 0, 1, 1};       // viewport, as fractions of the screen
  float aspect = 0;            // width / height; 0: the viewport's
  float depth = 0;             // higher ones draw later
  int cullingMask = -1;        // one bit per layer
  ClearFlags clearFlags = ClearFlags::Skybox;
  Color backgroundColor{0, 0, 0, 0};
  float nearClipPlane = 0.3f;
  float farClipPlane = 1000;

  // The first active camera tagged "MainCamera".
  static Ref<Camera> Main();
  // All active cameras, lowest depth first.
  static std::vector<Ref<Camera>> All();

  float Aspect() const;
  Rect PixelRect() const;
  bool Sees(int layer) const { return cullingMask >> layer & 1; }
  // The visible height at a distance from the camera.
  float HeightAt(float distance) const;

  Vec3 WorldToViewport(Vec3 world) const;
  Vec3 ViewportToWorld(Vec3 viewport) const;
  Vec3 WorldToScreen(Vec3 world) const;
  Vec3 ScreenToWorld(Vec3 screen) const;
  Ray ScreenRay(Vec2 screen) const;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace engine
