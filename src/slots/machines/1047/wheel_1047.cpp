/*
 * Plays a bonus wheel with two rings, coins on the outer and extra free spins on the inner. The
 * winning wedges are known before the rings turn: the machine hands over the wheel data first, and
 * StartWheelBonus spins and then stops at its indices. With a multiplier, prizes are first drawn
 * divided by it, and ApplyMultiplier redraws them in full. EndWheelBonus sends the extra spins
 * towards their step on the map and hides the wheel. The scale and the spinning flags are members
 * so that Describe can put the same picture into words.
 */
#include "slots/machines/1047/wheel_1047.h"

#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/text.h"
#include "slots/machines/1047/slot_machine_1047.h"
#include "slots/machines/common/amounts.h"
#include "slots/machines/common/common.h"

namespace slots::s1047 {

FIELDS(Wheel1047, anim, innerWheel, outerWheel, extraSpinSprites, extraSpinMultiSprites,
       extraSpinFalbackSprite, imgInnerValues, txtOuterValues, txtMultiplier, innerVariations,
       outerVariations, innerForceVariation, outerForceVariation, innerHitEffect, outerHitEffect,
       outerHitAnims, addExtraParticle, addExtraCompleteParticle, extraSpinImage, extraSpinAddImage,
       extraSpinContainer, startDelay, spinDuration, secondWheelStopDelay, hitDelay, hitDuration,
       extraSpinDuration, addExtraCountDuration, extraSpinContainerMoveDelay,
       extraSpinContainerMoveDuration, extraSpinContainerCurve, sfxWheelWinDelay,
       sfxWheelWin2xDelay, sfxWheelAppear, sfxWheelSpin, sfxWheelStopOut, sfxWheelStopIn,
       sfxWheelWin, sfxWheelExtraCount, sfxWheel2x)
METHODS(Wheel1047, ApplyMultiplier, ReadyToSpin)

static int64_t Scaled(int64_t value, float scale) {
  // Scale 1 returns the value untouched, because a float holds whole numbers exactly only up to
  // 16,777,216. Other scales drop the fraction: 100 at a third gives 33.
  return scale == 1 ? value : static_cast<int64_t>(static_cast<float>(value) * scale);
}

static int ItemOfWedge(int wedge) {
  // Turns a wedge number into the ring's item number and wraps around at the end. With a
  // correction of 3 and 12 wedges, wedge 10 would become 13 % 12 = 1.
  return (wedge + Wheel1047::WEDGE_CORRECT_COUNT) % Wheel1047::WEDGE_MAX_COUNT;
}

static void SpinRing(Wheel& ring, const std::vector<Ref<WheelVariation>>& variations, int forced) {
  // A forced index of 0 or more picks that variation, a negative one leaves it to chance. The
  // entry is dereferenced, so the list must have one at that index.
  int index = forced >= 0 ? forced : RandomInt(0, static_cast<int>(variations.size()));
  ring.Spin(*ItemAt(variations, index));
}

Routine Wheel1047::StartWheelBonus(int multiplierValue, std::function<void()> onMultiplied) {
  // Values below 1 count as 1, which also keeps the division below from dividing by zero.
  currentMultiplierValue = std::max(multiplierValue, 1);
  onMultiplied_ = std::move(onMultiplied);
  // The wheel data holds the final prizes. With a multiplier of 3, a prize of 300 first reads 100,
  // and ApplyMultiplier later raises it to 300. Drawn before the wheel is activated, so it appears
  // with the right values.
  ShowValues(1 / static_cast<float>(currentMultiplierValue), false);
  object->SetActive(true);
  anim->SetBool("Multi", IsMulti());
  txtMultiplier->text = std::to_string(currentMultiplierValue);
  // Cleared before the wait below; a value left from an earlier round would end that wait at once.
  IsReady = false;
  innerWheel->GoTo(0);
  outerWheel->GoTo(0);
  Play(sfxWheelAppear);
  co_await Until([this] { return IsReady; });
  co_await Seconds(startDelay);

  SpinRing(*innerWheel, innerVariations, innerForceVariation);
  SpinRing(*outerWheel, outerVariations, outerForceVariation);
  // Set before either stop is requested, because the landing callbacks clear them and the wait
  // further down needs both cleared.
  isInnerSpinning_ = isOuterSpinning_ = true;
  anim->SetTrigger("Spin");
  Play(sfxWheelSpin);
  co_await Seconds(spinDuration);

  outerWheel->Stop(ItemOfWedge(wheelData_.OuterIndex), [this] {
    Play(sfxWheelStopOut);
    ShowHit(*outerHitEffect, wheelData_.OuterIndex);
    SetTrigger(ItemAt(outerHitAnims, wheelData_.OuterIndex), "Win");
    isOuterSpinning_ = false;
  });
  // The inner ring is told to stop later than the outer one, so the coin prize is normally settled
  // first.
  co_await Seconds(secondWheelStopDelay);
  innerWheel->Stop(ItemOfWedge(wheelData_.InnerIndex), [this] {
    Play(sfxWheelStopIn);
    ShowHit(*innerHitEffect, wheelData_.InnerIndex);
    isInnerSpinning_ = false;
  });
  co_await While([this] { return isInnerSpinning_ || isOuterSpinning_; });

  co_await Seconds(hitDelay);
  anim->SetTrigger("Result");
  if (sfxWheelWin) sfxWheelWin->PlayWithDelay(IsMulti() ? sfxWheelWin2xDelay : sfxWheelWinDelay);
  co_await Seconds(hitDuration);
}

Routine Wheel1047::EndWheelBonus(std::function<void()> onAddExtraSpinCount,
                                 float centerToMegaOrEpickDistance) {
  Stop(sfxWheelWin);
  anim->SetTrigger("Close");
  if (addExtraParticle) addExtraParticle->Play();
  extraSpinContainer->SetActive(true);
  // Back to x 0, since the flight of an earlier round has left the container at its target; the
  // height is kept.
  extraSpinContainer->SetAnchoredPosition({0, extraSpinContainer->AnchoredPosition().y});
  Tween::AnchoredMoveX(extraSpinContainer, centerToMegaOrEpickDistance,
                       extraSpinContainerMoveDuration)
      .SetDelay(extraSpinContainerMoveDelay)
      .SetEase(extraSpinContainerCurve);
  extraSpinImage->sprite = extraSpinAddImage->sprite =
      ExtraSpinSprite(wheelData_.ExtraSpin(), IsMulti());
  Play(sfxWheelExtraCount);
  co_await Seconds(extraSpinDuration);

  if (addExtraParticle) addExtraParticle->Stop();
  if (addExtraCompleteParticle) addExtraCompleteParticle->Play();
  // Called only after the flight time, so the count on the map rises as the spins arrive.
  if (onAddExtraSpinCount) onAddExtraSpinCount();
  co_await Seconds(addExtraCountDuration);
  // The hit effects are switched off one by one, or they would still be on when the wheel is next
  // activated.
  HideEffects();
  object->SetActive(false);
}

void Wheel1047::HitBigwin() { Stop(sfxWheelWin); }

void Wheel1047::ApplyMultiplier() {
  LogDebug("Apply Multiplier: {0}", currentMultiplierValue);
  ShowValues(1, true);
  Play(sfxWheel2x);
  if (onMultiplied_) onMultiplied_();
}

void Wheel1047::ShowValues(float scale, bool isMultiplied) {
  // Kept for Describe, which has to scale the free spins just as they are drawn here.
  scale_ = scale;
  auto coinsOf = [&](int64_t factor) {
    return Scaled(SafeProduct(factor, machine->progress.AverageBet), scale);
  };
  // All prizes share the unit of the smallest.
  int64_t least = coinsOf(std::ranges::min(wheelData_.OuterValues));
  int digits = least < 1 ? 1 : MathUtils::DigitCount(least);
  // Steps up with every three digits: 500 gives -1, 2,000 gives 0, 2,500,000 gives 1, and the cap
  // holds larger prizes at 2. The smallest prize sets the unit, so no prize is too small for it.
  int unit = std::min((digits - 1) / 3 - 1, 2);
  LogDebug("min coin: {0} valueLenth: {1} unit: {2}", least, digits, unit);
  KMBOption option = StringUtils::GeneralKMBOption();
  option.forceKMBUnitIndex = unit;

  // Both value lists and both widget lists need an entry for each wedge, because all four are read
  // by the same index.
  for (size_t i = 0; i < WEDGE_MAX_COUNT; ++i) {
    imgInnerValues.at(i)->sprite =
        ExtraSpinSprite(Scaled(wheelData_.InnerValues[i], scale), isMultiplied);
    int64_t coins = coinsOf(wheelData_.OuterValues[i]);
    // A wedge without coins stays blank instead of showing a zero.
    txtOuterValues.at(i)->text = coins == 0 ? "" : StringUtils::ToKMB(coins, option);
  }
}

Ref<Sprite> Wheel1047::ExtraSpinSprite(int64_t spins, bool isMultiplied) const {
  // The number of spins is itself the index, so 5 spins take entry 5 of the list; the fallback
  // stands in when that entry has no sprite.
  Ref<Sprite> sprite = ItemAt(isMultiplied ? extraSpinMultiSprites : extraSpinSprites, spins);
  return sprite ? sprite : extraSpinFalbackSprite;
}

void Wheel1047::ShowHit(SceneObject& effect, int wedge) const {
  // The outer effect too takes its angle from the inner image, so wedges with the same index have
  // to lie at the same angle on both rings.
  effect.SetLocalAngles({0, 0, ItemAt(imgInnerValues, wedge)->object->LocalAngles().z});
  effect.SetActive(true);
}

void Wheel1047::HideEffects() {
  for (Ref<SceneObject> effect : {extraSpinContainer, innerHitEffect, outerHitEffect})
    effect->SetActive(false);
}

void Wheel1047::Describe(Description& out) {
  out.HideChildren();
  out.Line(IsMulti() ? Format("Wheel x{0}", currentMultiplierValue) : "Wheel");
  if (isInnerSpinning_ || isOuterSpinning_) out.Add("is turning");
  Description::Rows wedges = {{"Coins", "Free spins"}};
  for (int i = 0; i < WEDGE_MAX_COUNT; ++i) {
    // A winner is starred only while its hit effect is on, so the text does not give the result
    // away while the rings are turning.
    auto marked = [i](const std::string& words, const SceneObject& hit, int winner) {
      return hit.IsActiveSelf() && i == winner ? "*" + words + "*" : words;
    };
    auto at = static_cast<size_t>(i);
    std::string spins = Format("+{0}", Scaled(wheelData_.InnerValues[at], scale_));
    wedges.push_back({marked(txtOuterValues.at(at)->text, *outerHitEffect, wheelData_.OuterIndex),
                      marked(spins, *innerHitEffect, wheelData_.InnerIndex)});
  }
  out.Grid(wedges);
}

}  // namespace slots::s1047
