/*
 * Keeps the lit totems and the scores of both colours and animates them. SideOf bundles what
 * belongs to one colour, so that restoring and collecting share one implementation. A caller asks
 * GetParticleTarget where the next particle should go and then awaits the collect effect, which
 * lights that totem; a full set raises the score and clears the totems. Two collections of one
 * colour must not overlap, since both would work on the same count.
 */
#include "slots/machines/1018/totem_controller_1018.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/framework/framework.h"

namespace slots::s1018 {

FIELDS(TotemController1018, totemObject, blueTotems, blueTotemParticleTargets, blueScoreLight,
       blueLightObject, blueLightBG, blueScoreText, redTotems, redTotemParticleTargets,
       redScoreLight, redLightObject, redLightBG, redScoreText, collectTime, collectDelayTime,
       bgOnDleayTime, endTime, introTime, lightDelayTime, blue_explo_sound, red_explo_sound,
       totem_intro_sound, blue_light_sound, red_light_sound)

auto TotemController1018::SideOf(Kind kind) -> Side {
  // The order of the values must match the fields of Side. The count and score are bound by
  // reference, so changes made through a Side reach the controller. The last value is what a full
  // set adds: 2 spins for blue, 1 to the multiplier for red.
  if (kind == Kind::Blue)
    return {blueTotems,
            blueTotemParticleTargets,
            blueScoreLight,
            blueLightObject,
            blueLightBG,
            blueScoreText,
            blue_light_sound,
            blue_explo_sound,
            blueCount,
            freespinCount,
            2};
  return {redTotems,
          redTotemParticleTargets,
          redScoreLight,
          redLightObject,
          redLightBG,
          redScoreText,
          red_light_sound,
          red_explo_sound,
          redCount,
          multiplierCount,
          1};
}

// The number is written even when the light is off, so an unlit side shows its starting value.
void TotemController1018::Side::ShowScore(bool isLit) const {
  scoreText->text = std::to_string(score);
  light->SetActive(isLit);
  lightBG->SetActive(isLit);
}

void TotemController1018::AnimateAll(std::string_view animation, bool loop) {
  for (Kind kind : {Kind::Blue, Kind::Red}) {
    Side side = SideOf(kind);
    for (Ref<SkeletonGraphic> totem : side.totems) totem->SetAnimation(0, animation, loop);
    side.scoreLight->SetAnimation(0, animation, loop);
  }
}

void TotemController1018::Intro() {
  // Starts from no lit totems, multiplier 1 and 0 spins. It must come before the animation, as it
  // activates the object and sets every skeleton to idle.
  RestoreFreeSpin(0, 0, 1, 0);
  StartRoutine(IntroAnimation());
}

Routine TotemController1018::IntroAnimation() {
  Play(totem_intro_sound);
  AnimateAll(ANIMATION_START, false);
  co_await Seconds(introTime);
  AnimateAll(ANIMATION_IDLE, true);
}

// Sets the whole display at once. Full sets are already part of the scores, so only the remainder
// is lit: six wilds give 6 % 4 = 2 totems.
void TotemController1018::RestoreFreeSpin(int blueWilds, int redWilds, int64_t multiplier,
                                          int64_t freespins) {
  freespinCount = freespins;
  multiplierCount = multiplier;
  blueCount = blueWilds % MAX_COUNT;
  redCount = redWilds % MAX_COUNT;
  totemObject->SetActive(true);
  // Everything goes to idle first; the lit totems and scores are then set on top of that.
  AnimateAll(ANIMATION_IDLE, true);
  auto restore = [](const Side& side, bool isLit) {
    side.ShowScore(isLit);
    if (isLit) side.scoreLight->SetAnimation(0, ANIMATION_COLLECT_IDLE, true);
    for (int i = 0; i < side.count; ++i)
      side.totems.at(i)->SetAnimation(0, ANIMATION_COLLECT_IDLE, true);
  };
  // A multiplier of 1 is the starting value and stays dark, while for blue the first granted spins
  // already count.
  restore(SideOf(Kind::Red), multiplier >= 2);
  restore(SideOf(Kind::Blue), freespins >= 1);
}

// The count is also the index of the next totem: with two lit, the particle goes to target 2, the
// third. It must be below the number of targets, or at() throws.
Vec3 TotemController1018::GetParticleTarget(Kind kind) {
  Side side = SideOf(kind);
  return side.targets.at(side.count)->Position();
}

// Lights the next totem and, if that completes the set, plays the burst and raises the score. Side
// is taken by value, so the coroutine keeps its own copy across the waits, while count and score
// still refer to the controller, which must outlive it.
Routine TotemController1018::CollectEffect(Side side) {
  Ref<SkeletonGraphic> totem = side.totems.at(side.count);
  totem->SetAnimation(0, ANIMATION_COLLECT, false);
  // The sound is copied into the callback, which may run after this routine has moved on.
  After(lightDelayTime, [sound = side.lightSound] { Play(sound); });
  co_await Seconds(collectTime);
  totem->SetAnimation(0, ANIMATION_COLLECT_IDLE, true);
  // With three lit, the count becomes 4 and the code below runs: a blue score of 2 turns into 4.
  // With fewer, the totem simply stays lit.
  if (++side.count < MAX_COUNT) co_return;

  for (Ref<SkeletonGraphic> each : side.totems) each->SetAnimation(0, ANIMATION_IDLE, true);
  side.scoreLight->SetAnimation(0, ANIMATION_COLLECT, false);
  Play(side.burstSound);
  side.score += side.scorePerSet;
  co_await Seconds(bgOnDleayTime);
  // The new number appears together with its light, bgOnDleayTime after the burst.
  side.ShowScore(true);
  co_await Seconds(collectTime);
  side.scoreLight->SetAnimation(0, ANIMATION_COLLECT_IDLE, true);
  co_await Seconds(collectDelayTime);
  // Left at 4 during the burst, so no further totem of this colour may be asked for until the
  // routine ends.
  side.count = 0;
}

// Clears the score but not blueCount: totems of an unfinished set stay lit and count towards the
// next one.
void TotemController1018::BlueTotemExtraSpinInit() {
  freespinCount = 0;
  SideOf(Kind::Blue).ShowScore(false);
  blueScoreLight->SetAnimation(0, ANIMATION_IDLE, true);
}

Routine TotemController1018::EndAnimation() {
  AnimateAll(ANIMATION_END, false);
  co_await Seconds(endTime);
  // Hidden only after endTime, or the end animation would be cut off.
  totemObject->SetActive(false);
}

void TotemController1018::Describe(Description& out) {
  out.HideChildren();
  if (!totemObject->IsActive()) return;
  // The text is used in place of the number, as the score rises before the display does. A line
  // reads like: Blue totems 3/4: +2 spins.
  out.Line(Format("Blue totems {0}/{1}: +{2} spins", blueCount, MAX_COUNT, blueScoreText->text));
  out.Line(Format("Red totems {0}/{1}: x{2}", redCount, MAX_COUNT, redScoreText->text));
}

}  // namespace slots::s1018
