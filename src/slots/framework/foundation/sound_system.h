#pragma once
#include "engine/audio.h"
#include "slots/framework/foundation/singletons.h"

namespace slots {

enum class SoundPlayType { Once, Loop };
ENUM_NAMES(SoundPlayType, Once, Loop)
enum class SoundProofDepthType { None = 0, Bgm = 1, Sfx = 2 };
ENUM_NAMES(SoundProofDepthType, None, Bgm, Sfx)
template <>
inline constexpr bool isFlagSet<SoundProofDepthType> = true;
inline constexpr SoundProofDepthType kAllSounds =
    SoundProofDepthType::Bgm | SoundProofDepthType::Sfx;

// All sounds of a slot screen, by keys; one background music at a time. Machines mostly use a
// SoundPlayer, which has the settings of one sound.
class SoundSystem : public GameObjectSingleton<SoundSystem> {
  COMPONENT(SoundSystem, Component)
 public:
  struct Request {
    Ref<AudioClip> clip;
    SoundPlayType type = SoundPlayType::Once;
    float delay = 0;
    int repeat = 1;
    float fadeIn = 0, fadeOut = 0;
    float duration = 0;  // 0: no limit
    int depth = 0;       // higher ones are heard while lower ones are turned down
    bool isBgm = false;
    float volume = 1, pitch = 1;
    float freezing = 0;  // seconds in which the key does not start again
    float time = 0;      // where in the clip it begins
  };

  void Initialize();
  void Play(std::string_view key, Request request);
  void Stop(std::string_view key, float fadeOut = 0);
  void StopBGM(float fadeOut = 0);
  void StopAll();
  void PauseAll();
  void ResumeAll();
  bool IsInPlay(std::string_view key) const;
  Ref<AudioSource> GetAudioSource(std::string_view key) const;
  void ChangeVolume(std::string_view key, float volume);
  void ChangePitch(std::string_view key, float pitch, float duration = 0);
  void FadeOutWhenDestroyed(std::string_view key);

  float BgmVolume() const { return bgmVolume_; }
  float SfxVolume() const { return sfxVolume_; }
  void SetBgmVolume(float volume);
  void SetSfxVolume(float volume);
  void SetBgmVolumeLimit(float limit);
  void SetSfxVolumeLimit(float limit);

  // Turns down all that is less deep, until the same is restored.
  void TurnDownWholeVolume(int depth, float duration, float turnDownVolume,
                           SoundProofDepthType depthType = kAllSounds);
  void RestoreWholeVolume(int depth, float duration, float delay = 0,
                          SoundProofDepthType depthType = kAllSounds);

 protected:
  void OnCreated() override;

 private:
  float bgmVolume_ = 1, sfxVolume_ = 1;
};

}  // namespace slots
