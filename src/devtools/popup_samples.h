#pragma once

namespace client {

// Opens one popup of each kind, to try them with: every method becomes a button.
class PopupSamples : public Component {
  COMPONENT(PopupSamples, Component)
 public:
  Ref<Text> lastAnswer;

  void OnClickOneButtonMessage();
  void OnClickTwoButtonMessage();
  void OnClickThreeButtonMessage();
  Routine OnClickQuestion();
  void OnClickError();
  void OnClickToasts();
  void OnClickBusy();
  // Popups that have this component too: it stacks, or closes what is above its stage.
  void OnClickStage();
  void OnClickDialog();
  void OnClickBaseStage();

 private:
  std::function<void()> Answer(std::string text);
};

}  // namespace client
