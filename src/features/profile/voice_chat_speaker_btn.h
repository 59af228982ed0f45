#pragma once

namespace client {

// Two buttons, one shown at a time, that switch all sound off and on.
class VoiceChatSpeakerBtn : public Component {
  COMPONENT(VoiceChatSpeakerBtn, Component)
 public:
  Ref<SceneObject> speakerOnBtn, speakerOffBtn;

  void OnClickVoiceSpeakerOff() { SetSound(true); }  // the button that is shown while muted
  void OnClickVoiceSpeakerOn() { SetSound(false); }
  void SetButtonStatus();

 protected:
  void OnStarted() override { SetButtonStatus(); }

 private:
  void SetSound(bool isOn);
};

}  // namespace client
