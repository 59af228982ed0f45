/*
 * Drives the safe's display: Show opens it at zero, SetCoin puts a new total on it with a pulse of
 * the text, and Hide closes it. IsShow lets Show and Hide act only on a change of state.
 */
#include "slots/machines/1030/bonus_hud_1030.h"

#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/framework/framework.h"

namespace slots::s1030 {

FIELDS(BonusHUD1030, bonusHudAnimator, bonusHudText, bonusHudTextScale, bonusHudTextScaleUpDuration,
       bonusHudTextScaleUpEase, bonusHudTextScaleDownDuration, bonusHudTextScaleDownEase,
       sfxOpenSafe, sfxCloseSafe, sfxCountCoin1, sfxCountCoin2)

void BonusHUD1030::Show() {
  if (std::exchange(IsShow, true)) return;
  SetNumber(bonusHudText, 0);
  bonusHudAnimator->SetTrigger("ON");
  Play(sfxOpenSafe);
}

void BonusHUD1030::Hide() {
  if (!std::exchange(IsShow, false)) return;
  bonusHudAnimator->SetTrigger("OFF");
  Play(sfxCloseSafe);
}

void BonusHUD1030::HandleAnimation() { bonusHudAnimator->SetTrigger("Handle"); }
void BonusHUD1030::PopAnimation() { bonusHudAnimator->SetTrigger("Sum_End"); }

void BonusHUD1030::SetCoin(int64_t coin, float duration) {
  // An earlier pulse is ended first, or two sequences would scale the same text.
  pulse_.Kill();
  Ref<SceneObject> text = bonusHudText->object;
  pulse_ = Sequence::Create(this)
               .Append(Tween::Scale(text, bonusHudTextScale, bonusHudTextScaleUpDuration)
                           .SetEase(bonusHudTextScaleUpEase))
               .Append(Tween::Scale(text, 1.f, bonusHudTextScaleDownDuration)
                           .SetEase(bonusHudTextScaleDownEase));
  SetNumber(bonusHudText, coin, {}, duration);
  // The sound follows the total, not the last amount: 50 and then another 50 makes 100, which
  // plays sfxCountCoin2. A duration of zero is silent.
  if (duration > 0) Play(coin < 100 ? sfxCountCoin1 : sfxCountCoin2);
}

void BonusHUD1030::Describe(Description& out) {
  out.HideChildren();
  out.Line(IsShow ? "Safe: " + bonusHudText->text : "Safe: closed");
}

}  // namespace slots::s1030
