/*
 * Shows the bolts that strike symbols turning wild, and switches the looks of a bulb. Strike
 * borrows a bolt from the pool, stretches it between two points and returns it after a fixed time.
 */
#include "slots/machines/1011/effects.h"

#include "slots/machines/common/common.h"

namespace slots::s1011 {

FIELDS(WildEffect1011, content, size, targetflareEffect)

void WildEffect1011::Play(Ref<SceneObject> parent, Vec3 start, Vec3 end) {
  object->SetParent(parent);
  object->SetPosition(start);
  targetflareEffect->SetPosition(end);
  StretchBolt(*content, end - start, size);
}

FIELDS(WildConvertEffector1011, thunderEffectObject, poolRoot, playTimePerEffect)

void WildConvertEffector1011::OnSlotMachineAwake() {
  pool_ = GameObjectPool<WildEffect1011>(thunderEffectObject, poolRoot, 5);
}

Routine WildConvertEffector1011::Strike(Vec3 start, Vec3 end) {
  Ref<WildEffect1011> bolt = pool_.Get();
  bolt->Play(object, start, end);
  // The bolt stays out for 0.5 s by default, so strikes that follow faster than that each need a
  // bolt of their own.
  co_await Seconds(playTimePerEffect);
  pool_.Return(bolt);
}

FIELDS(Bulb1011, idleObject, winObject, spinObject)
METHODS(Bulb1011, Idle, Win, Spin)

void Bulb1011::ShowOnly(Ref<SceneObject> shown, std::string_view name) {
  // Passing over all three looks leaves just the shown one active, whichever was on before.
  for (Ref<SceneObject> look : {idleObject, winObject, spinObject}) look->SetActive(look == shown);
  LogDebug(name);
}

}  // namespace slots::s1011
