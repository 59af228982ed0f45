/*
 * Drives a panel with a status line, a bar and two percent labels. The labels take their number
 * from the slider alone: OnCreated ties onValueChanged to RefreshRate, so they follow each change
 * the slider reports, whether the value is set at once or slides there by a tween.
 */
#include "startup/login_loading_ui.h"

#include <fmt/format.h>

#include "app/screen.h"
#include "engine/ui/slider.h"
#include "startup/game_loading_screen.h"

namespace client {

FIELDS(LoginLoadingUI, TxtDescription, TxtRate, Slider, TextTypingAnimation, TxtBundleRate)

void LoginLoadingUI::OnCreated() {
  Slider->onValueChanged.Add(this, [this](float) { RefreshRate(); });
}

void LoginLoadingUI::SetText(std::string_view text, bool isTextAni) {
  if (text::IsBlank(text)) return;
  TxtDescription->text = text;
  if (!TextTypingAnimation) return;
  TextTypingAnimation->Stop();
  TextTypingAnimation->object->SetActive(isTextAni);
  if (isTextAni) TextTypingAnimation->DoTyping();
}

// --- the bar ------------------------------------------------------------------------------------

void LoginLoadingUI::SetProgressbarValue(float value) {
  ShowFill(value);
  RefreshRate();
  Slider->SetValue(value);
}
void LoginLoadingUI::PlayProgressbar(float endValue, float duration) {
  // The earlier tween goes first, or two would pull the slider towards different ends.
  StopProgressbar();
  ShowFill(endValue);
  Tween::Slide(Slider, endValue, duration).SetEase(Ease::Linear);
}
void LoginLoadingUI::StopProgressbar() { Tween::KillOf(Slider); }
bool LoginLoadingUI::IsEndProgress() const { return Slider->Value() >= 1; }

void LoginLoadingUI::ShowFill(float value) {
  if (Slider->fillRect) Slider->fillRect->SetActive(value > 0);
}

void LoginLoadingUI::RefreshRate() {
  // In double, so that 0.29 reads 29%.
  double percent = std::min(1., static_cast<double>(Slider->Value())) * 100;
  // A label that is missing or switched off keeps its old text.
  auto show = [](const Ref<Text>& label, std::string rate) {
    if (label && label->object->IsActiveSelf()) label->text = std::move(rate);
  };
  // The float 0.29 gives about 28.999999 percent, which the cast alone would cut to 28; the added
  // 1e-4 makes it 29.
  show(TxtRate, fmt::format("{}%", static_cast<int>(percent + 1e-4)));
  show(TxtBundleRate, ToText(percent, "N1") + "%");
}

void LoginLoadingUI::ChangeRateTextObject(eRateTextObjectType type) {
  if (!TxtBundleRate) return;
  TxtRate->object->SetActive(type == eRateTextObjectType::Default);
  TxtBundleRate->object->SetActive(type == eRateTextObjectType::ForBundle);
}

}  // namespace client
