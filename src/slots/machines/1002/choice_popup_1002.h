#pragma once
#include "slots/framework/foundation/display/animator_parser.h"
#include "slots/framework/ui/popups/feature_popups.h"

namespace slots::s1002 {

// The three scrolls of the choice popup.
class SpineAnimSetter1002 : public Component {
  COMPONENT(SpineAnimSetter1002, Component)
 public:
  Ref<SkeletonGraphic> scroll_10, scroll_8, scroll_5;

  void ChangeScroll_10(const std::string& animName);
  void ChangeScroll_8(const std::string& animName);
  void ChangeScroll_5(const std::string& animName);
};

// Beside the choice popup: rolls its scrolls in one by one, and closes it after the pick.
class ChoicePopup1002 : public Component {
  COMPONENT(ChoicePopup1002, Component)
 public:
  Ref<SoundPlayer> pickSound;
  Ref<AnimatorParser> endAnimParser;
  Ref<ChoicePopup> choicePopup;

 protected:
  void OnEnabled() override;
  void OnDisabled() override { StopListening(); }

 private:
  void StopListening();
  void OnChoiceReady(const std::vector<Ref<Button>>& buttons, int initialIndex);
  void OnChoiceClicked(Ref<Button> button, int index);
  Routine Begin(std::vector<Ref<Button>> buttons, int initialIndex);
  Routine Close();

  Ref<Animator> animator_;
  Ref<SpineAnimSetter1002> spineAnimSetter_;
  bool readyToClick_ = false;
  std::optional<int> earlyChoice_;  // made by the time-out while the scrolls were still rolling in
};

}  // namespace slots::s1002
