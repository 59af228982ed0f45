/*
 * Keeps the list of active cameras and converts points between world, viewport and screen. The
 * screen conversions go through the viewport ones, and both directions share HeightAt() and
 * Aspect(), so they stay inverse to each other. In each of these spaces z remains the distance
 * along the camera's axis.
 */
#include "engine/ui/camera.h"

#include "engine/core/screen.h"

namespace engine {

FIELDS(Camera, orthographic, orthographicSize, fieldOfView, rect, aspect, depth, cullingMask,
       clearFlags, backgroundColor, nearClipPlane, farClipPlane)

namespace {
// Holds plain pointers, in the order of enabling; OnDisabled must take each out again.
struct Cameras {
  std::vector<Camera*> active;
};
}  // namespace

void Camera::OnEnabled() { RunState<Cameras>().active.push_back(this); }
void Camera::OnDisabled() { std::erase(RunState<Cameras>().active, this); }

Ref<Camera> Camera::Main() {
  for (Camera* camera : RunState<Cameras>().active)
    if (camera->object->tag == "MainCamera") return camera;
  return {};
}

std::vector<Ref<Camera>> Camera::All() {
  const auto& active = RunState<Cameras>().active;
  std::vector<Ref<Camera>> all(active.begin(), active.end());
  // The stable sort leaves cameras of equal depth in the order they were enabled.
  std::ranges::stable_sort(all, {}, [](const Ref<Camera>& camera) { return camera->depth; });
  return all;
}

Rect Camera::PixelRect() const {
  Vec2 screen = Screen::Current().Size();
  return {rect.x * screen.x, rect.y * screen.y, rect.width * screen.x, rect.height * screen.y};
}

float Camera::Aspect() const {
  if (aspect > 0) return aspect;
  Rect pixels = PixelRect();
  return pixels.height > 0 ? pixels.width / pixels.height : 1;
}

float Camera::HeightAt(float distance) const {
  if (orthographic) return 2 * orthographicSize;
  // Dividing by 360 rather than 180 halves the angle while turning it into radians: 60 degrees at
  // distance 10 give 2 * 10 * tan(30°), about 11.55.
  return 2 * distance * std::tan(fieldOfView * 3.14159265f / 360);
}

Vec3 Camera::WorldToViewport(Vec3 world) const {
  // A camera's own scale does not matter.
  Vec3 local = object->ToLocal(world) * object->LossyScale();
  float height = HeightAt(local.z);
  // At the eye of a perspective camera the view has no height to divide by, so the point counts as
  // centred.
  if (height == 0) return {.5f, .5f, local.z};
  return {local.x / (height * Aspect()) + .5f, local.y / height + .5f, local.z};
}

Vec3 Camera::ViewportToWorld(Vec3 viewport) const {
  float height = HeightAt(viewport.z);
  Vec3 local((viewport.x - .5f) * height * Aspect(), (viewport.y - .5f) * height, viewport.z);
  // ToWorld applies the object's scale, so it is divided out first, mirroring WorldToViewport.
  Vec3 scale = object->LossyScale();
  auto part = [](float v, float of) { return of == 0 ? v : v / of; };
  return object->ToWorld({part(local.x, scale.x), part(local.y, scale.y), part(local.z, scale.z)});
}

Vec3 Camera::WorldToScreen(Vec3 world) const {
  Rect pixels = PixelRect();
  Vec3 view = WorldToViewport(world);
  return {pixels.x + view.x * pixels.width, pixels.y + view.y * pixels.height, view.z};
}

Vec3 Camera::ScreenToWorld(Vec3 screen) const {
  Rect pixels = PixelRect();
  auto part = [](float v, float of) { return of == 0 ? 0 : v / of; };
  return ViewportToWorld({part(screen.x - pixels.x, pixels.width),
                          part(screen.y - pixels.y, pixels.height), screen.z});
}

Ray Camera::ScreenRay(Vec2 screen) const {
  // Two points under the same pixel, one unit of depth apart, give the direction for both
  // projections. The ray starts on the near plane, so distances along it count from there, not
  // from the camera.
  Vec3 from = ScreenToWorld({screen.x, screen.y, nearClipPlane});
  Vec3 way = ScreenToWorld({screen.x, screen.y, nearClipPlane + 1}) - from;
  return {from, way * (1 / way.Length())};
}

}  // namespace engine
