/*
 * Shows a pooled effect on the panel when its button is clicked. OnSlotMachineAwake builds the
 * pool and takes over the button, so it has to run before clicks count. A click takes a copy,
 * places it under the panel and starts its routine, which hands the copy back to the pool after
 * the duration.
 */
#include "slots/framework/reels/effects/touch_effect_panel.h"

#include "engine/ui/button.h"
#include "engine/ui/camera.h"
#include "engine/ui/input.h"
#include "slots/framework/foundation/sound/sound_player.h"

namespace slots {

FIELDS(TouchEffectPanel, effectRefrence, duration, effectSound)
FIELDS(TouchEffectPanel::TouchEffect)

void TouchEffectPanel::OnSlotMachineAwake() {
  Ref<SceneObject> root = SceneObject::Create("Pool", object);
  root->SetActive(false);
  effectPool_ = GameObjectPool<TouchEffect>(root, 10, [original = effectRefrence, root] {
    return Instantiate(original, root)->AddComponent<TouchEffect>();
  });
  auto button = object->GetComponentInChildren<Button>(true);
  if (!button) button = object->AddComponent<Button>();
  button->transition = Transition::None;
  // Drops both the bindings and the handlers added so far, which leaves OnButonClick as the one
  // listener.
  button->onClick.bindings.clear();
  button->onClick.Clear();
  button->onClick.Add(this, &TouchEffectPanel::OnButonClick);
}

void TouchEffectPanel::OnButonClick() {
  std::span<const Touch> touches = Input::Current().Touches();
  if (touches.empty()) return;
  bool isTap = touches[0].phase == TouchPhase::Began || touches[0].phase == TouchPhase::Ended;
  Vec3 at = Camera::Main()->ScreenToWorld(isTap ? touches[0].position : Vec2());

  Ref<TouchEffect> effect = effectPool_.Get();
  effect->object->SetParent(object);
  effect->object->SetPosition({at.x, at.y});
  // Leaves out the local z as well, so that the effect's depth follows the panel and not the
  // world.
  Vec3 local = effect->object->LocalPosition();
  effect->object->SetLocalPosition({local.x, local.y});
  effect->Play(duration, [this](Ref<TouchEffect> ended) { effectPool_.Return(ended); });
  slots::Play(effectSound);
}

// The callback is taken by value, so that it lives on in the routine during the wait.
Routine TouchEffectPanel::TouchEffect::Run(float duration, OnComplete onComplete) {
  co_await Seconds(duration);
  onComplete(this);
}

}  // namespace slots
