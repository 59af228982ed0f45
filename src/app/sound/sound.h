#pragma once
// Music, effects and voice lines of the lobby and the tables. The slot machines have their own.

namespace client {

enum class SND : int;  // snd.h

enum class AudioMixerGroupId : int { Music, SFX, Voice };
ENUM_NAMES(AudioMixerGroupId, Music, SFX, Voice)

namespace SoundConsts {
inline constexpr float VolumBGM = 0.5f;
}

class SoundMan : public Component {
  COMPONENT(SoundMan, Component)
 public:
  static constexpr std::string_view ExposedParameter_MusicVolume = "MusicVolume";
  static constexpr std::string_view ExposedParameter_SFXVolume = "SFXVolume";
  static constexpr std::string_view ExposedParameter_VoiceVolume = "VoiceVolume";

  Ref<engine::AudioMixer> AudioMixer;
  Ref<AudioMixerGroup> AudioMixerGroup_Music;
  Ref<AudioMixerGroup> AudioMixerGroup_SFX;
  Ref<AudioMixerGroup> AudioMixerGroup_Voice;

  // --- music. What plays already goes on undisturbed.
  void PlayBGM(std::string_view name, float volume = SoundConsts::VolumBGM, bool loop = true);
  void PlayBGMFromBundle(std::string_view bundleName, std::string_view name,
                         float volume = SoundConsts::VolumBGM, bool loop = true);
  void PlayBGM(Ref<AudioClip> clip, float volume = SoundConsts::VolumBGM, bool loop = true);
  void StopBGM();
  bool IsBgmPlaying(std::string_view namePart) const;

  // --- effects and voices. Each answers its source, none where there is no such sound.
  Ref<AudioSource> PlaySFX(std::string_view name, float volume = 1, float pitch = 1,
                           float delay = 0, bool loop = false);
  Ref<AudioSource> PlaySFXFromBundle(std::string_view bundleName, std::string_view name,
                                     float volume = 1, float pitch = 1, float delay = 0,
                                     bool loop = false);
  Ref<AudioSource> PlaySFX(SND sound, float volume = 1, float pitch = 1, float delay = 0,
                           bool loop = false);
  Ref<AudioSource> PlaySFX(Ref<AudioClip> clip, float volume = 1, float pitch = 1, float delay = 0,
                           bool loop = false);
  Ref<AudioSource> PlayVoice(SND sound, float volume = 1, float pitch = 1, float delay = 0,
                             bool loop = false);
  void StopSFX();

  // --- clips. Once loaded they stay for the run.
  Routine PreloadSoundAsync(SND sound, std::string assetName);
  void AddSNDEnumDic(SND sound, Ref<AudioClip> clip);
  Ref<AudioClip> LoadSound(std::string_view name);
  Ref<AudioClip> LoadSoundFromAssetBundle(std::string_view assetName, std::string_view bundleName);

  // --- volumes
  void MuteAudioMixerGroupAll(bool mute);
  void MuteAudioMixerGroup(AudioMixerGroupId group, bool mute);
  bool IsMuteAudioMixerGroupAll() const;
  bool IsMuteAudioMixerGroup(AudioMixerGroupId group) const;
  void SetVolumeBGM(float volume);
  void SetVolumeSFX(float volume);

 protected:
  void OnCreated() override;

 private:
  struct Effect {
    Ref<AudioSource> source;
    float volume;  // before that of all effects
  };
  Ref<AudioSource> AddSource(std::string name);
  Ref<AudioSource> Play(Ref<AudioClip> clip, Ref<AudioMixerGroup> group, float volume, float pitch,
                        float delay, bool loop);
  Ref<AudioClip> Keep(std::string_view name, Ref<AudioClip> clip);

  Ref<AudioSource> music_;
  std::vector<Effect> effects_;
  float volumeSFX_ = 1;
  std::map<std::string, Ref<AudioClip>, std::less<>> ClipPathNameDic;
  std::map<SND, Ref<AudioClip>> SNDEnumDic;
};

namespace SoundHelper {
void ClickTab();
void ClickNormalButton();
void ClickRecieveCoinButton();
void ShowingFlashPopup();
void ClickNormalButton_c();
}  // namespace SoundHelper

// Volumes from 0 to 1 on the mixer's scale from -80 dB to 0 dB.
namespace AudioExtensions {
void SetVolume(Ref<AudioMixer> mixer, std::string_view parameter, float value);
float GetVolume(Ref<AudioMixer> mixer, std::string_view parameter);
}  // namespace AudioExtensions

}  // namespace client
