/*
 * Shows a thunder bolt between two points for a fixed time, with a sound. The manager builds its
 * pool in OnStarted, and each bolt is then a routine of its own that takes an effect, places and
 * stretches it, waits and returns it, so bolts may overlap.
 */
#include "slots/machines/1020/thunder_effect.h"

#include "engine/text/format.h"
#include "slots/framework/foundation/sound/sound_system.h"
#include "slots/machines/common/common.h"

namespace slots::s1020 {

FIELDS(ThunderEffect, thunder, size, targetflareEffect)
FIELDS(ThunderEffectManager, thunderEffectObject, sfxList, playTimePerEffect)

void ThunderEffect::Play(Vec3 start, Vec3 end) {
  targetflareEffect->SetPosition(end);
  StretchBolt(*thunder, end - start, size);
}

void ThunderEffectManager::OnStarted() {
  pool_ = GameObjectPool<ThunderEffect>(thunderEffectObject,
                                        SceneObject::Create("poolRoot", object), 3);
}

Routine ThunderEffectManager::PlayEffect(Vec3 start, Vec3 end) {
  Ref<ThunderEffect> effect = pool_.Get();
  effect->object->SetParent(object);
  effect->object->SetPosition(start);
  effect->Play(start, end);

  // The running index gives each bolt its own key, thunderSfxID_0 and then thunderSfxID_1, so
  // stopping one sound leaves an overlapping bolt's alone.
  std::string key = Format("thunderSfxID_{0}", sfxIndex_++);
  if (auto* clip = DrawOne(sfxList)) SoundSystem::Instance().Play(key, {.clip = *clip});
  co_await Seconds(playTimePerEffect);
  SoundSystem::Instance().Stop(key, 0.15f);
  pool_.Return(effect);
}

}  // namespace slots::s1020
