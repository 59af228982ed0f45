#pragma once
#include "engine/animation/tween.h"
#include "engine/content/audio.h"
#include "slots/framework/foundation/pools.h"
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
  void FadeOutWhenDestroyed(std::string_view key);  // StopAll fades it out instead of cutting it
  void DebugAll() const;                            // logs the source of every sound

  float BgmVolume() const { return bgmVolume_; }
  float SfxVolume() const { return sfxVolume_; }
  void SetBgmVolume(float volume);
  void SetSfxVolume(float volume);
  void SetBgmVolumeLimit(float limit);
  void SetSfxVolumeLimit(float limit);

  // Turns down all sounds of a lower depth, until the same depth and type are restored.
  void TurnDownWholeVolume(int depth, float duration, float turnDownVolume,
                           SoundProofDepthType depthType = kAllSounds);
  void RestoreWholeVolume(int depth, float duration, float delay = 0,
                          SoundProofDepthType depthType = kAllSounds);

 protected:
  void OnCreated() override;

 private:
  struct Sound {
    std::string key;
    Request request;
    double started;
    Ref<AudioSource> source;
    RoutineHandle play;
    Tween fade;
    bool inWholeFade = false;  // `fade` is a turn-down or a restore
    SoundProofDepthType Kind() const {
      return request.isBgm ? SoundProofDepthType::Bgm : SoundProofDepthType::Sfx;
    }
  };
  using SoundRef = std::shared_ptr<Sound>;
  struct Proof {
    int depth;
    SoundProofDepthType type;
    bool operator==(const Proof&) const = default;
  };

  SoundRef Find(std::string_view key) const;  // the one that was started first
  // The volume for its source: at most `cap` while a soundproof of a higher depth is active.
  float VolumeOf(const Sound& sound, float cap = 0) const;
  void Fade(Sound& sound, float volume, float duration, float delay = 0);
  void FadeAll(float duration, float delay, float cap, SoundProofDepthType type);
  void ApplyVolume(bool isBgm);
  Routine Run(SoundRef sound);
  void End(SoundRef sound, float fadeOut);
  Routine FadeOut(SoundRef sound, float duration);
  void ReturnSource(Sound& sound);

  float bgmVolume_ = 1, sfxVolume_ = 1;
  float bgmVolumeLimit_ = 0, sfxVolumeLimit_ = 0;
  Ref<SceneObject> poolRoot_, inPlaying_;
  GameObjectPool<AudioSource> pool_;
  std::vector<SoundRef> sounds_;  // in the order of their starts
  std::vector<Proof> proofs_;     // the deepest first
  std::set<std::string, std::less<>> fadeOutKeys_;
};

}  // namespace slots
