#pragma once
// Sound without a loudspeaker: what plays, how loud and up to where is exact, but nothing is heard.
// Playback moves in real time, whatever the time scale is.
#include <string>
#include <string_view>
#include <vector>

#include "engine/content/assets.h"
#include "engine/core/component.h"

namespace engine {

// The one who hears: one volume over all sources.
struct AudioListener {
  float volume = 1;
  Event<bool> OnConfigurationChanged;  // true: the output device was changed
  static AudioListener& Current() { return RunState<AudioListener>(); }
};

class AudioMixerGroup : public Asset {
  ASSET(AudioMixerGroup, Asset)
};

// Groups of sources with volumes in decibels, which content exposes by name.
class AudioMixer : public Asset {
  ASSET(AudioMixer, Asset)
 public:
  std::vector<Ref<AudioMixerGroup>> groups;
  std::map<std::string, float> exposed;  // "MusicVolume": 0

  std::vector<Ref<AudioMixerGroup>> FindGroups(std::string_view name) const;
  bool SetFloat(std::string_view parameter, float value);  // false if it is not exposed
  std::optional<float> GetFloat(std::string_view parameter) const;
};

class AudioSource : public Component {
  COMPONENT(AudioSource, Component)
 public:
  Ref<AudioClip> clip;
  Ref<AudioMixerGroup> group;
  float volume = 1;
  bool mute = false;
  bool loop = false;
  bool playOnAwake = false;  // at every enabling

  // From the beginning, or from a time that was set while it was silent. Without a clip, or on an
  // inactive object, nothing happens.
  void Play(double delay = 0);
  void Stop();
  void Pause();
  void Resume();
  void PlayOneShot(Ref<AudioClip> shot);  // beside what plays already

  bool IsPlaying() const;  // one-shots count; a clip of length 0 ends at once
  float Time() const;      // position in the clip, in seconds; 0 after its end
  void SetTime(float seconds);
  float Pitch() const { return pitch_; }
  void SetPitch(float pitch);  // also the speed

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  double Now() const;       // stands still during a pause
  double Position() const;  // loops not taken off
  void MoveTo(double position);

  float pitch_ = 1;
  double position_ = 0;  // at the last change
  double since_ = 0;     // the time from which it moves on
  double pausedAt_ = 0;
  double shotsEnd_ = 0;
  bool playing_ = false;
  bool paused_ = false;
};

}  // namespace engine
