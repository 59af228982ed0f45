/*
 * Casts rays against boxes and spheres and passes on contacts that game code reports. Raycast()
 * moves the ray into each collider's local space, lets Hit() solve it there and keeps the nearest
 * result. The contact calls tell the handlers on both objects, the caller's own first.
 */
#include "engine/ui/collider.h"

namespace engine {

FIELDS(Collider, center, isTrigger)
FIELDS(BoxCollider, size)
FIELDS(SphereCollider, radius)

std::optional<float> BoxCollider::Hit(const Ray& local) const {
  // The ray is inside the box between enter and leave, and each axis narrows that span. Starting
  // at 0 rules out boxes behind the origin and gives 0 from inside. From z = -5 along +z, a unit
  // box at the origin spans 4.5 to 5.5, so the hit is at 4.5.
  float enter = 0, leave = std::numeric_limits<float>::max();
  auto slab = [&](float origin, float direction, float middle, float length) {
    float low = middle - length / 2 - origin, high = middle + length / 2 - origin;
    // A ray parallel to the slab can't be divided by its direction; it hits only if it starts
    // between the two faces.
    if (direction == 0) return low <= 0 && high >= 0;
    low /= direction;
    high /= direction;
    if (low > high) std::swap(low, high);
    enter = std::max(enter, low);
    leave = std::min(leave, high);
    return enter <= leave;
  };
  bool hit = slab(local.origin.x, local.direction.x, center.x, std::abs(size.x)) &&
             slab(local.origin.y, local.direction.y, center.y, std::abs(size.y)) &&
             slab(local.origin.z, local.direction.z, center.z, std::abs(size.z));
  return hit ? std::optional(enter) : std::nullopt;
}

std::optional<float> SphereCollider::Hit(const Ray& local) const {
  Vec3 from = local.origin - center, way = local.direction;
  auto dot = [](Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; };
  // Solves a*t*t + 2*b*t + c = 0 for the ray's two crossings. The direction need not have length
  // 1, hence the division by a.
  float a = dot(way, way), b = dot(from, way), c = dot(from, from) - radius * radius;
  float root = b * b - a * c;
  if (a == 0 || root < 0) return std::nullopt;
  float near = (-b - std::sqrt(root)) / a, far = (-b + std::sqrt(root)) / a;
  if (far < 0) return std::nullopt;
  // A negative near with far ahead means that the ray starts inside.
  return std::max(near, 0.0f);
}

namespace {
template <class H>
void Tell(Ref<Collider> who, void (H::*call)(Ref<Collider>), Ref<Collider> other) {
  // Only the receiver must be active; the other collider merely has to exist.
  if (!who || !other || !who->IsActive()) return;
  for (const Ref<H>& handler : who->object->GetComponents<H>())
    if (handler) Try("contact", [&] { (handler.Get()->*call)(other); });
}
}  // namespace

void Collider::RaiseEnter(Ref<Collider> other) {
  // Handlers run game code that may remove this collider, so the second call uses the reference
  // rather than this.
  Ref<Collider> self = this;
  Tell(self, &TriggerEnterHandler::OnTriggerEnter, other);
  Tell(other, &TriggerEnterHandler::OnTriggerEnter, self);
}
void Collider::RaiseExit(Ref<Collider> other) {
  Ref<Collider> self = this;
  Tell(self, &TriggerExitHandler::OnTriggerExit, other);
  Tell(other, &TriggerExitHandler::OnTriggerExit, self);
}

RayHit Raycast(const Ray& ray, int layerMask) {
  RayHit nearest;
  for (const Ref<Collider>& collider : World::Current().FindComponents<Collider>()) {
    const SceneObject& object = *collider->object;
    if (!collider->IsActive() || !(layerMask >> object.layer & 1)) continue;
    Vec3 origin = object.ToLocal(ray.origin);
    // The local direction is deliberately not normalized: distances then stay in world units and
    // compare across objects. At scale 2, a ray from z = -5 has local origin -2.5 and direction
    // 0.5, and meets a unit box at (-0.5 + 2.5) / 0.5 = 4, the world distance.
    auto distance = collider->Hit({origin, object.ToLocal(ray.origin + ray.direction) - origin});
    if (distance && (!nearest || *distance < nearest.distance))
      nearest = {collider, *distance, ray.At(*distance)};
  }
  return nearest;
}

}  // namespace engine
