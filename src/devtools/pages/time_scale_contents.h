#pragma once
#include "devtools/panel/developer_tools.h"

namespace slots {
class DisplayToggle;
}

namespace slots::devtools {

// A button that sets one time scale.
class TimeScaleContentItem : public Component {
  COMPONENT(TimeScaleContentItem, Component)
 public:
  Ref<DisplayToggle> toggle;
  Ref<Text> text;
  Ref<Button> button;
  float TimeScale = 1;

  void Initialize(float timeScale, std::function<void(float)> OnClick);
  bool IsOn() const;
  void SetIsOn(bool on);
};

// The page that sets the speed of game time: by buttons, and slow motion by a slider.
class TimeScaleContents : public DeveloperToolsContents {
  COMPONENT(TimeScaleContents, DeveloperToolsContents)
 public:
  Ref<Slider> timeScaleSlider;
  Ref<TimeScaleContentItem> item;  // the first button, and the template of the others
  std::vector<float> timeScales;
  Ref<Text> timeScaleText;

  void SetActive(bool isOn) override;
  void Initialize() override { SetupItems(); }
  void SetValue(float value, bool forceUpdate = false);

 private:
  void SetupItems();
  Routine UpdateTimeScaleAndSlider();
  void UpdatePauseAndResumtItem();

  std::vector<Ref<TimeScaleContentItem>> items_;
  float currentTimeScale_ = 1;
};

}  // namespace slots::devtools
