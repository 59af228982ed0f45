/*
 * Declares the two rows of totems and the progress of each. The machine calls Intro or
 * RestoreFreeSpin to show them, then one target query and one collect routine for each coloured
 * wild, and EndAnimation at the close. The two colours differ only in the members that a Side
 * refers to, so a new effect for both can be written once against Side.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/types.h"

namespace slots::s1018 {

// The totems of the free spins. Four blue ones add two spins, four red ones raise the multiplier.
class TotemController1018 : public Component, public Describable {
  COMPONENT(TotemController1018, Component)
 public:
  enum class Kind { Blue, Red };

  static constexpr std::string_view ANIMATION_START = "Start", ANIMATION_IDLE = "Idle",
                                    ANIMATION_END = "End", ANIMATION_COLLECT = "Collect",
                                    ANIMATION_COLLECT_IDLE = "CollectIdle";
  // Each list of totems and of targets needs at least this many entries, as both are indexed from
  // 0 to 3.
  static constexpr int MAX_COUNT = 4;

  Ref<SceneObject> totemObject;
  std::vector<Ref<SkeletonGraphic>> blueTotems, redTotems;  // in the order in which they light
  // Parallel to the totems: entry i is where the particle for totem i lands.
  std::vector<Ref<SceneObject>> blueTotemParticleTargets, redTotemParticleTargets;
  Ref<SkeletonGraphic> blueScoreLight, redScoreLight;
  Ref<SceneObject> blueLightObject, blueLightBG, redLightObject, redLightBG;
  Ref<Text> blueScoreText, redScoreText;
  float collectTime = 0, collectDelayTime = 0, bgOnDleayTime = 0;
  float endTime = 0, introTime = 0, lightDelayTime = 0;
  Ref<SoundPlayer> blue_explo_sound, red_explo_sound, totem_intro_sound;
  Ref<SoundPlayer> blue_light_sound, red_light_sound;

  // --- run-time state
  int blueCount = 0, redCount = 0;  // lit totems
  // freespinCount goes back to 0 when extra spins begin, whereas the multiplier keeps growing
  // until the next Intro or restore.
  int64_t freespinCount = 0, multiplierCount = 1;

  void Intro();
  Vec3 GetParticleTarget(Kind kind);  // of the totem that lights next
  // Must be awaited before the next target is read, because the count changes inside it.
  Routine BlueCollectEffect() { return CollectEffect(SideOf(Kind::Blue)); }
  Routine RedCollectEffect() { return CollectEffect(SideOf(Kind::Red)); }
  void BlueTotemExtraSpinInit();
  void RestoreFreeSpin(int blueWilds, int redWilds, int64_t multiplier, int64_t freespins);
  Routine EndAnimation();
  void Describe(Description& out) override;

 private:
  // The members of one colour.
  struct Side {
    // References into the controller, so a Side is cheap to make but must not outlive it.
    const std::vector<Ref<SkeletonGraphic>>& totems;
    const std::vector<Ref<SceneObject>>& targets;
    Ref<SkeletonGraphic> scoreLight;
    Ref<SceneObject> light, lightBG;
    Ref<Text> scoreText;
    Ref<SoundPlayer> lightSound, burstSound;
    // A reference even in a const Side, so a copy still changes the controller's own count.
    int& count;
    int64_t& score;
    // What one full set adds to score.
    int scorePerSet;

    void ShowScore(bool isLit) const;
  };

  Side SideOf(Kind kind);
  void AnimateAll(std::string_view animation, bool loop);
  Routine IntroAnimation();
  Routine CollectEffect(Side side);
};

}  // namespace slots::s1018
