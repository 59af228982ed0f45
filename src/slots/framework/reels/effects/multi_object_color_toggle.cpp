/*
 * Sets the alpha of the sprites and of a named material colour below its object, then tweens it to
 * the opposite end: up when enabled, down when disabled.
 */
#include "slots/framework/reels/effects/multi_object_color_toggle.h"

#include "engine/animation/tween.h"
#include "engine/content/assets.h"
#include "engine/ui/renderer.h"

namespace slots {

FIELDS(MultiObjectColorToggle, propertyName, duration)

void MultiObjectColorToggle::Fade(float from, float to) {
  bool all = !object->IsActive();  // it has just been switched off, with all below
  if (!propertyName.empty())
    for (const Ref<MeshRenderer>& mesh : object->GetComponentsInChildren<MeshRenderer>(all)) {
      Ref<Material> material = mesh->GetMaterial();
      material->colors[propertyName].a = from;
      // The accessors hold their own copy of the name, because they run after Fade has returned.
      Tween::To(
          material, to, duration, [name = propertyName](Material& m) { return m.colors[name].a; },
          [name = propertyName](Material& m, float alpha) { m.colors[name].a = alpha; });
    }
  for (const Ref<SpriteRenderer>& sprite : object->GetComponentsInChildren<SpriteRenderer>(all)) {
    sprite->color.a = from;
    Tween::Fade(sprite, to, duration);
  }
}

}  // namespace slots
