#pragma once
#include "slots/framework/reels/effects/reel_effect.h"

namespace slots {

// Plays the end of an anticipation, for success or failure, with its sounds and particles.
class ReelEffectElement : public Component, public IReelEffectElement {
  COMPONENT(ReelEffectElement, Component)
 public:
  enum class ElementType { Animator, Spine };

  ElementType elementType = ElementType::Animator;
  Ref<Animator> animator;
  std::string animatorPresetIndexInt, animatorReelIndexInt;  // parameters; none where empty
  std::string animatorSuccessTrigger, animatorFailureTrigger;
  Ref<SkeletonAnimation> skeletonAnimation;
  std::string spineSuccess, spineFailure;
  std::vector<Ref<SceneObject>> spineAdditionalSuccess, spineAdditionalFailure;
  Ref<SoundPlayer> sfxSuccess, sfxFailure;
  std::vector<Ref<ParticleSystem>> loopParticles;

  int presetIndex = 0, reelIndex = 0;  // of the last show

  void OnShowEffect(Ref<SceneObject> target, int presetIndex, int reelIndex) override;
  void OnHideEffect(Ref<SceneObject> target, float duration, bool isSuccess) override;

 protected:
  void AnimatorShowEffect();
  void AnimatorHideEffect(bool isSuccess);
  void SpineHideEffect(bool isSuccess);
  void ActiveAdditionalObjects(bool isSuccess);
  void DeactiveAllAdditionalObjects();
  void PlayLoopParticles();
  void StopLoopParticles();
  void PlaySuccessSFX();
  void PlayFailureSFX();
};
ENUM_NAMES(ReelEffectElement::ElementType, Animator, Spine)

// Plays a sound with each effect of a preset.
class ReelEffectSoundPlayer : public Component {
  COMPONENT(ReelEffectSoundPlayer, Component)
 public:
  int targetPresetIndex = 0;
  Ref<SoundPlayer> soundPlayer;
  bool useDuration = false;  // ends with the effect

 protected:
  void OnStarted() override;

 private:
  void OnReelEffectOccured(float duration) { lastestDuration_ = duration; }
  void OnReelEffectAppeared(int presetIndex, int reelIndex, Ref<BaseReel> reel);
  float lastestDuration_ = 0;
};

// While reels spin on after an effect has appeared, lets landed symbols of an id play a look again
// and again.
class ReelEffectSymbolLoop : public Component {
  COMPONENT(ReelEffectSymbolLoop, Component)
 public:
  enum class LoopStopCondition { ReelGroupNotSpinning, ReelGroupNotBusy };
  enum class AnimationType { Spine = 0, None = 10 };
  struct Item {
    RECORD(Item)
    int presetIndex = 0;
    std::string targetSymbolID;
    SymbolVisualType ignoreVisualType = SymbolVisualType::Etc9;  // is left alone
    int ignoreVisualIndex = 0;
    AnimationType waitAnimType = AnimationType::Spine;  // None: does not wait for it
    std::string waitSpineAnimName;
    float firstWaitSpineAnimProgress = 1, otherWaitSpineAnimProgress = 1;
    SymbolVisualType loopVisualType = SymbolVisualType::Idle;
    int loopVisualIndex = 0;
    float loopAnimCycle = 1;  // seconds
    LoopStopCondition loopStopCondition = LoopStopCondition::ReelGroupNotSpinning;
    SymbolVisualType stopVisualType = SymbolVisualType::Idle;
    int stopisualIndex = 0;

    bool CanLoop(Ref<Symbol> symbol, bool isFirst) const;
  };
  Ref<ReelEffect> reelEffect;
  std::vector<Item> items;

  Item& GetItem(int index) { return items.at(index); }
  bool HasItem(int presetIndex) const {
    return std::ranges::count(items, presetIndex, &Item::presetIndex) > 0;
  }
  std::vector<Item*> GetItems(int presetIndex);
  // The symbols that have been given the loop visual for a preset.
  std::vector<Ref<Symbol>>& GetLoopingSet(int presetIndex) {
    return loopingSymbolDic_[presetIndex];
  }
  bool KeepRunning(LoopStopCondition condition) const;
  bool HasAnyLoopableSymbol(const Item& item) const;

 protected:
  void OnCreated() override;

 private:
  void OnReelEffectAppear(int presetIndex, int reelIndex, Ref<BaseReel> reel);
  void LoopLandedSymbols(const Item& item);
  Routine Loop(int index);

  Ref<ReelGroup> reelGroup_;
  std::map<int, RoutineHandle> running_;                      // by item
  std::map<int, std::vector<Ref<Symbol>>> loopingSymbolDic_;  // by preset
};
ENUM_NAMES(ReelEffectSymbolLoop::LoopStopCondition, ReelGroupNotSpinning, ReelGroupNotBusy)
ENUM_NAMES(ReelEffectSymbolLoop::AnimationType, Spine, None)

}  // namespace slots
