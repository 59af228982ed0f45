/*
 * Sets the speed of game time from a row of buttons and a slider, and keeps both, the text and the
 * pause item in step. Buttons and slider end in SetValue, the slider by way of a routine that
 * compares its value each frame while the page is on.
 */
#include "devtools/pages/time_scale_contents.h"

#include "app/screen.h"
#include "engine/ui/slider.h"
#include "slots/framework/foundation/display/toggles.h"

namespace slots::devtools {

FIELDS(TimeScaleContentItem, toggle, text, button)
FIELDS(TimeScaleContents, timeScaleSlider, item, timeScales, timeScaleText)

namespace {

std::string ScaleInWords(float scale) { return scale >= 30 ? "MAX" : Format("x {0}", scale); }

}  // namespace

void TimeScaleContentItem::Initialize(float timeScale, std::function<void(float)> OnClick) {
  TimeScale = timeScale;
  text->text = ScaleInWords(timeScale);
  button->onClick.Add(this, [this, OnClick] { OnClick(TimeScale); });
}

bool TimeScaleContentItem::IsOn() const { return toggle->IsOn(); }
void TimeScaleContentItem::SetIsOn(bool on) { toggle->SetIsOn(on); }

void TimeScaleContents::SetupItems() {
  if (timeScales.empty()) return item->object->Destroy();
  if (!items_.empty()) return;
  for (float scale : timeScales) {
    // The template serves as the first button, and the others are copies of it.
    auto button = items_.empty() ? item : Instantiate(item, item->object->Parent());
    button->object->SetLocalScale({1, 1, 1});
    button->Initialize(scale, [this](float value) { SetValue(value); });
    items_.push_back(button);
  }
}

void TimeScaleContents::SetActive(bool isOn) {
  Base::SetActive(isOn);
  StopAllRoutines();
  if (!IsOn) return;
  // The clock may have changed while the page was off. Forcing the update refreshes the controls
  // even if the scale equals the last one.
  SetValue(static_cast<float>(Clock::Scale()), true);
  StartRoutine(UpdateTimeScaleAndSlider());
}

void TimeScaleContents::SetValue(float value, bool forceUpdate) {
  if (value == currentTimeScale_ && !forceUpdate) return;
  currentTimeScale_ = value;
  Clock::SetScale(value);
  timeScaleSlider->SetValue(value);
  timeScaleText->text = ScaleInWords(value);
  for (const auto& button : items_) button->SetIsOn(button->TimeScale == value);
  UpdatePauseAndResumtItem();
}

void TimeScaleContents::UpdatePauseAndResumtItem() {
  if (!viewer) return;
  viewer->SetItemName(DeveloperTools::ITEM_ID_PAUSE_AND_RESUME,
                      Clock::Scale() != 0 ? "Pause" : "Resume");
}

Routine TimeScaleContents::UpdateTimeScaleAndSlider() {
  for (;; co_await NextFrame()) {
    float wanted = timeScaleSlider->Value();
    // Above slow motion the buttons decide: a slider at 1 doesn't pull a scale of 5 down, as
    // neither is below 1. Moved to 0.504, it sets 0.5, and SetValue puts the slider there too.
    if (wanted != currentTimeScale_ && (wanted < 1 || currentTimeScale_ < 1))
      SetValue(std::nearbyint(wanted * 100) / 100);
  }
}

}  // namespace slots::devtools
