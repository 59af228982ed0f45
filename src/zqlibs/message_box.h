#pragma once

namespace client::zq {

// A modal window of the system's own look, above everything else. It removes itself when one of its
// buttons is pressed.
class zqMessageBox : public Component {
  COMPONENT(zqMessageBox, Component)
 public:
  enum class ButtonType { None, OK, YesNoCancel };
  enum class Result { OK, Yes, No, Cancel };
  using MessageBoxCallback = std::function<void(Result)>;

  std::string title, message;
  ButtonType buttonType = ButtonType::None;
  Rect windowRect;
  MessageBoxCallback callback;

  static Ref<zqMessageBox> Show(std::string title, std::string message, ButtonType buttonType,
                                MessageBoxCallback callback, float width, float height);
  void SetSize(float width, float height);  // centred on the screen
  void Close(Result result);

 protected:
  void OnCreated() override;

 private:
  void BuildWindow();

  Ref<SceneObject> window_;
};

}  // namespace client::zq
