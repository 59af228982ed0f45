/*
 * Keeps the two speaker buttons in step with the mixer's mute state. A press goes through
 * SetSound, which writes one value to all three sound options, saves them and then mutes or
 * unmutes the mixer.
 */
#include "features/profile/voice_chat_speaker_btn.h"

#include "app/data/settings_datas.h"
#include "app/screen.h"

namespace client {

FIELDS(VoiceChatSpeakerBtn, speakerOnBtn, speakerOffBtn)
METHODS(VoiceChatSpeakerBtn, OnClickVoiceSpeakerOff, OnClickVoiceSpeakerOn)

void VoiceChatSpeakerBtn::SetButtonStatus() {
  bool isMuted = Managers::Sound().IsMuteAudioMixerGroupAll();
  speakerOnBtn->SetActive(!isMuted);
  speakerOffBtn->SetActive(isMuted);
}

void VoiceChatSpeakerBtn::SetSound(bool isOn) {
  SettingsDatas& settings = Managers::Data().Settings();
  settings.MyOption.sound = settings.MyOption.voice = settings.MyOption.soundEffect = isOn;
  settings.SaveExOption();
  // The mixer has to change first, because SetButtonStatus reads its state back.
  Managers::Sound().MuteAudioMixerGroupAll(!isOn);
  SetButtonStatus();
}

}  // namespace client
