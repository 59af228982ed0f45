#pragma once
#include "slots/framework/types.h"

namespace slots {

// What animation clips call: steps by their index and events of content by index or name. An index
// past an end means the entry there.
class AnimationEventHelper : public Component {
  COMPONENT(AnimationEventHelper, Component)
 public:
  enum class AnimationStepType { Activate, Animator, Spine };
  struct AnimationStep {
    RECORD(AnimationStep)
    AnimationStepType type = AnimationStepType::Activate;
    Ref<SceneObject> activeObject;
    bool activate = false;
    Ref<slots::Animator> animator;
    std::string animationName;  // a state of the animator
    bool isUI = false;          // which of the skeletons counts
    Ref<SkeletonAnimation> spine;
    Ref<SkeletonGraphic> spineUI;
    std::string spineAnimName;

    Ref<SceneObject> Target() const;
  };
  struct AnimationCustom {
    RECORD(AnimationCustom)
    std::string id;
    Event<> action;
  };

  bool activeOffWhenAwake = false;
  std::vector<AnimationEventHelper::AnimationCustom> customs;
  std::vector<AnimationEventHelper::AnimationStep> steps;

  void PlayStep(int index);
  void DeactivateStepAt(int index);
  void DeactivateAll();
  void DeactivateSelf() { object->SetActive(false); }

  void InvokeCustomEvent(int index);
  void InvokeNextCustomEvent();  // each once, in their order
  void InvokeCustomEventTrigger(const std::string& id);
  void ResetCustomEventOrder() { customEventIndex_ = 0; }

 protected:
  void OnCreated() override;
  void OnEnabled() override { ResetCustomEventOrder(); }

 private:
  size_t customEventIndex_ = 0;
};
ENUM_NAMES(AnimationEventHelper::AnimationStepType, Activate, Animator, Spine)

}  // namespace slots
