/*
 * Fades a list of sprites in and out together. OnCreated stores each designed alpha under the
 * sprite's index, which Show uses as its goal.
 */
#include "slots/framework/reels/effects/dim_panel.h"

#include "engine/animation/tween.h"
#include "engine/ui/renderer.h"

namespace slots {

FIELDS(DimPanel, showDuration, showEase, hideDuration, hideEase, targetList)

void DimPanel::OnCreated() {
  for (const Ref<SpriteRenderer>& sprite : targetList) {
    defaultAlphas_.push_back(sprite->color.a);
    sprite->color.a = 0;
    sprite->object->SetActive(false);
  }
}

void DimPanel::Show(float duration) {
  for (size_t i = 0; i < targetList.size(); ++i) {
    targetList[i]->object->SetActive(true);
    // An older fade would compete with the new one for the alpha.
    Tween::KillOf(targetList[i]);
    Tween::Fade(targetList[i], defaultAlphas_.at(i), duration).SetEase(showEase);
  }
}

void DimPanel::Hide(float duration) {
  for (const Ref<SpriteRenderer>& sprite : targetList) {
    Tween::KillOf(sprite);
    Tween fade = Tween::Fade(sprite, 0, duration).SetEase(hideEase);
    // The panel's own object stays active, since switching it off would hide its children too.
    if (sprite->object != object)
      fade.OnComplete(sprite.Get(), [sprite] { sprite->object->SetActive(false); });
  }
}

}  // namespace slots
