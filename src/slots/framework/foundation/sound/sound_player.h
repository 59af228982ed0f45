#pragma once
#include "engine/ui/pointer.h"
#include "slots/framework/foundation/sound/sound_system.h"

namespace slots {

enum class AudioTriggerType { None, OnEnable, OnDisable, MouseDown };
ENUM_NAMES(AudioTriggerType, None, OnEnable, OnDisable, MouseDown)

enum class AudioPoolType { Single, KeyValue, List };
ENUM_NAMES(AudioPoolType, Single, KeyValue, List)

struct AudioItem {
  RECORD(AudioItem)
  std::string key;
  Ref<AudioClip> value;
};

// One sound with all its settings.
class SoundPlayer : public Component, public PointerDownHandler {
  COMPONENT(SoundPlayer, Component)
 public:
  AudioPoolType poolType = AudioPoolType::Single;  // for the content's author; nothing reads it
  std::vector<AudioItem> audioItems{AudioItem()};  // the first is its sound
  int depth = 0;
  bool isBgm = false;
  AudioTriggerType triggerType = AudioTriggerType::None;
  bool stopWhenDisabled = false;
  SoundPlayType playType = SoundPlayType::Once;
  bool overlap = true;     // may start while it plays
  bool overwrite = false;  // stops what plays first; objects of one name share the sound
  float delay = 0;
  int repeat = 1;
  float fadeIn = 0, fadeOut = 0;
  float volume = 1, pitch = 1;
  float freezing = 0;
  Event<> onEnabled, onDisabled, onMouseDowned;

  std::string Key;

  Ref<slots::AudioClip> AudioClip() const;
  virtual void Play();
  void Play(Ref<slots::AudioClip> clip);
  void PlayWithDelay(float delay);
  void PlayWithDuration(float duration);  // 0: stops
  void PlayWithPitch(float pitch);
  void PlayWithAudioKey(const std::string& audioKey);
  void Stop();
  bool IsInPlay() const;
  void Pause();
  void Resume();
  void ChangeVolume(float volume);
  void ChangeMasterVolume(float volume);
  void ChangePitch(float pitch, float duration = 0);

  void OnPointerDown(PointerEvent& event) override;

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void PlayClip(Ref<slots::AudioClip> clip, float delay, float duration, float pitch,
                float time = 0);
  float pauseTime_ = 0;
};

// For places that must hold a player but stay silent.
class FakeSoundPlayer : public SoundPlayer {
  COMPONENT(FakeSoundPlayer, SoundPlayer)
 public:
  using SoundPlayer::Play;
  void Play() override {}
};

// For the sounds of a machine, which its content may leave out.
inline void Play(Ref<SoundPlayer> sound) {
  if (sound) sound->Play();
}
inline void Stop(Ref<SoundPlayer> sound) {
  if (sound) sound->Stop();
}

// Turns other sounds down while its object is active.
class Soundproof : public Component {
  COMPONENT(Soundproof, Component)
 public:
  Ref<SoundPlayer> targetSound;  // restores them when it has ended
  int depth = 1;
  float fadeOut = 0.1f, fadeIn = 0.35f;
  float delayToRestore = 0.4f;
  float volume = 0;  // to which they are turned down

  void Restore();

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  bool needToRestore_ = false;
};

}  // namespace slots
