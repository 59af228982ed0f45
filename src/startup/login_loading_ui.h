#pragma once

namespace client {

class TextTypingAnimation;

// One of the login scene's two panels of progress.
class LoginLoadingUI : public Component {
  COMPONENT(LoginLoadingUI, Component)
 public:
  enum class eRateTextObjectType : int { Default, ForBundle };

  Ref<Text> TxtDescription;
  Ref<Text> TxtRate;  // whole percents
  Ref<engine::Slider> Slider;
  Ref<client::TextTypingAnimation> TextTypingAnimation;  // the tail of the status line
  Ref<Text> TxtBundleRate;                               // with one decimal, for downloads

  void SetText(std::string_view text, bool isTextAni);  // a blank text changes nothing
  void SetProgressbarValue(float value);
  void PlayProgressbar(float endValue, float duration);
  void StopProgressbar();
  bool IsEndProgress() const;
  void ChangeRateTextObject(eRateTextObjectType type);

 protected:
  void OnCreated() override;

 private:
  void ShowFill(float value);
  void RefreshRate();
};

}  // namespace client
