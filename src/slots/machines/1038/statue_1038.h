#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/types.h"

namespace slots::s1038 {

// The number that flashes up with each nudge.
class MultiplierFX1038 : public Component {
  COMPONENT(MultiplierFX1038, Component)
 public:
  float animDuration = 1;
  Ref<Animator> m2, m3, m4, m5, m10;

  void Play(int multiplier, Vec3 position, std::function<void()> callback);

 protected:
  void OnCreated() override { ShowOnly(0); }
  void OnDisabled() override { ShowOnly(0); }

 private:
  bool ShowOnly(int multiplier);  // false: it has none for that
  Routine Finish(std::function<void()> callback);
};

// Stands over the middle reel with a multiplier, and shows wins in place of that reel's symbols.
class StatueOfLiberty1038 : public Component, public Describable {
  COMPONENT(StatueOfLiberty1038, Component)
 public:
  static constexpr std::string_view ANIMATION_APPEAR = "appear", ANIMATION_IDLE = "idle";

  std::vector<int> availableMultipliers{2, 3, 4, 5, 10};
  Ref<SkeletonAnimation> spine;
  float appearTime = 0.3f;
  Ref<Symbol> delegateSymbol;
  float syncLimitDistance = 6;

  Ref<Symbol> DelegateSymbol() const { return delegateSymbol; }
  bool IsActivated() const { return currentMultiplier_ > 0; }
  RoutineHandle Appear(int multiplier,
                       std::function<void()> callback = {});  // none: no such statue
  void ResetSpine();                                          // hides it
  void StartSync(Ref<SceneObject> target);                    // moves along with it, and then hides
  void Hit() { PlayForMultiplier("hit{0}"); }
  void Stop() { PlayForMultiplier("stop{0}"); }
  void OnVisualActivationChange(Ref<Symbol> symbol, SymbolVisualType visualType, bool activation);
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  void PlayForMultiplier(std::string_view format);
  Routine RunAppear(std::function<void()> callback);
  Routine Follow(Ref<SceneObject> target);

  Vec3 showPos_;
  int currentMultiplier_ = -1;
  RoutineHandle following_;
};

}  // namespace slots::s1038
