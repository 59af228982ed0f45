#pragma once
// What shows the mode that the player has chosen for the free spins.
#include "engine/ui/describable.h"
#include "slots/framework/types.h"

namespace slots::s1016 {

enum class ChoiceFeature { None, Both, Cloned, High };  // the popup's index plus one
ENUM_NAMES(ChoiceFeature, None, Both, Cloned, High)

class FreeModeFlag : public Component, public Describable {
  COMPONENT(FreeModeFlag, Component)
 public:
  static constexpr std::string_view ANIM_IDLE = "idle", ANIM_IN = "in", ANIM_OUT = "out",
                                    ANIM_HALT = "halt";

  Ref<SkeletonAnimation> both, clone, high;

  void DispalyFlag(ChoiceFeature feature);
  void HideFlag();
  void Describe(Description& out) override;

 private:
  Ref<SkeletonAnimation> FlagOf(ChoiceFeature feature) const;

  ChoiceFeature shown_ = ChoiceFeature::None;
};

// The mask over the cloned reels. It is paused while they stand still.
class ClonedReelEffect1016 : public Component {
  COMPONENT(ClonedReelEffect1016, Component)
 public:
  static constexpr std::string_view ANIM_TRIGGER_CLOSE = "Close", ANIM_TRIGGER_RESUME = "Resume";

  Ref<Animator> animator;
  bool isOpen = false, isPause = false;  // run-time state

  void Open();
  void Close();
  void Pause();
  void Resume();
  void Hide() { object->SetActive(false); }
};

// The sounds and the closing of the ChoicePopup beside it.
class ChoicePopup1016 : public Component {
  COMPONENT(ChoicePopup1016, Component)
 public:
  Ref<SoundPlayer> pickSound, openSound;

  void OnAnimationCloseComplete();

 protected:
  void OnCreated() override;
};

}  // namespace slots::s1016
