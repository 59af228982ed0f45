#pragma once
// What machine 1040 shows over its reels.
#include "slots/framework/foundation/pools.h"

namespace slots::s1040 {

class VerticalReel1040;

// Flashes in the colour of a star when its reel is about to spin again.
class StarSpinTriggerEffect1040 : public Component {
  COMPONENT(StarSpinTriggerEffect1040, Component)
 public:
  static constexpr std::string_view INTEGER_REELINDEX = "reelindex";
  Ref<Animator> anim;
  std::vector<Color> colors;  // by star
  std::vector<Ref<SpriteRenderer>> colorTargets;

  void Play(int reelIndex, int colorIndex);
  void Hide(float duration);
};

// Shows when a star reel lands on its wilds.
class StarSpinStopEffect1040 : public Component {
  COMPONENT(StarSpinStopEffect1040, Component)
 public:
  static constexpr std::string_view INTEGER_REELINDEX = "reelindex";
  Ref<Animator> anim;
  std::function<void(int)> OnAnimationEnded;
  int ReelIndex = 0;

  void Play(int reelIndex);
  void AnimationEnded();
};

class ReelShaker1040 : public Component {
  COMPONENT(ReelShaker1040, Component)
 public:
  float shakeDuration = 10;
  Vec3 shakeStrength{0, 0.15f, 0};
  int shakeVibrato = 10;
  float shakeRandomness = 30;
  Ref<SceneObject> target;

  void Shake();  // until ResetPos
  void ResetPos();

 protected:
  void OnStarted() override { cachedTargetLocalPos_ = target->LocalPosition(); }

 private:
  Vec3 cachedTargetLocalPos_;
};

// Lends pooled effects to the reels, at most one of each kind to a reel.
class ReelEffectPlayer1040 : public Component {
  COMPONENT(ReelEffectPlayer1040, Component)
 public:
  static constexpr std::string_view INTEGER_REELINDEX = "reelindex";
  static constexpr std::string_view INTEGER_TYPE = "Type", INTEGER_END = "End";
  Ref<Animator> reelEffectRef;
  Ref<StarSpinTriggerEffect1040> starEffectRef;
  Ref<StarSpinStopEffect1040> stackedWildRef;

  void Init(std::vector<Ref<VerticalReel1040>> reels);
  void PlayPreReelEffect(int reelIndex, int type);  // a negative type is none
  void StopReelEffect(int reelIndex);
  void PlayStarEffect(int reelIndex, int colorIndex);
  void StopStarTriggerEffect(int reelIndex);
  void PlayWildEffect(int reelIndex);
  void OnWildEffectEnded(int reelIndex) { wildEffects_.Return(reelIndex); }
  static Routine DelayCall(float delay, std::function<void()> action);

 private:
  template <class T>
  struct Kind {
    struct Lent {
      Ref<T> effect;
      RoutineHandle returning;
    };
    GameObjectPool<T> pool;
    std::map<int, Lent> lent;  // by reel

    void Return(int reelIndex) {
      if (auto taken = lent.extract(reelIndex)) pool.Return(taken.mapped().effect);
    }
  };
  template <class T>
  Ref<T> Lend(Kind<T>& kind, int reelIndex);  // none: content has no such effect
  template <class T>
  Ref<T> ReturnLater(Kind<T>& kind, int reelIndex, float delay);  // none: the reel has none

  std::vector<Ref<VerticalReel1040>> reels_;
  Kind<Animator> reelEffects_;
  Kind<StarSpinTriggerEffect1040> starEffects_;
  Kind<StarSpinStopEffect1040> wildEffects_;
};

}  // namespace slots::s1040
