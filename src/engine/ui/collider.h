#pragma once
// Volumes for ray casts. There is no physics: game code reports contacts itself.
#include "engine/ui/camera.h"
#include "engine/ui/layers.h"

namespace engine {

class Collider : public Component {
  COMPONENT(Collider, Component)
 public:
  Vec3 center;
  bool isTrigger = false;

  // The distance to the surface along a ray given in the object's local space.
  virtual std::optional<float> Hit(const Ray& local) const = 0;

  // Notifies the components of both objects that a contact has begun or ended.
  void RaiseEnter(Ref<Collider> other);
  void RaiseExit(Ref<Collider> other);
};

class BoxCollider : public Collider {
  COMPONENT(BoxCollider, Collider)
 public:
  Vec3 size{1, 1, 1};
  std::optional<float> Hit(const Ray& local) const override;
};

class SphereCollider : public Collider {
  COMPONENT(SphereCollider, Collider)
 public:
  float radius = 0.5f;
  std::optional<float> Hit(const Ray& local) const override;
};

// Implemented by components that want contact notifications.
struct TriggerEnterHandler {
  virtual void OnTriggerEnter(Ref<Collider> other) = 0;
};
struct TriggerExitHandler {
  virtual void OnTriggerExit(Ref<Collider> other) = 0;
};

struct RayHit {
  Ref<Collider> collider;
  float distance = 0;
  Vec3 point;
  explicit operator bool() const { return static_cast<bool>(collider); }
};
// The nearest collider on one of the layers.
RayHit Raycast(const Ray& ray, int layerMask = ~(1 << Layers::kIgnoreRaycast));

}  // namespace engine
