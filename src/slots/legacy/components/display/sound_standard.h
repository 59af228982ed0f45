#pragma once
// Which music plays in which state, and which sound marks the stop of a reel.
#include "slots/legacy/hub/sound.h"

namespace client::legacy {

class SlotGameReelEventStandard;
class StateMachine;

// The device's player of short sounds. Here nothing is heard.
class SoundEffectPool {
 public:
  static SoundEffectPool& Current() { return RunState<SoundEffectPool>(); }

  Event<const std::string&> OnPlay;  // with the sound's path

  int Load(std::string path);
  void Play(int id);
  void Unload(int id) { paths_.erase(id); }

 private:
  std::map<int, std::string> paths_;
  int lastId_ = 0;
};

// Short sounds by name, for a player who has the sound on.
class AudioPlayer : public Component {
  COMPONENT(AudioPlayer, Component)
 public:
  std::string path;
  std::vector<std::string> soundNames;

  void Play(int index);
  void Play(std::string_view name);

 protected:
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  std::vector<int> soundIds;
};

// What both generations do alike.
class SlotGameSoundExtensionCommon : public SlotGameSoundExtension {
  EXTENSION(SlotGameSoundExtensionCommon, SlotGameSoundExtension)
 public:
  enum class ReelStopSoundType {
    None,
    ReelStop_A,
    ReelStop_B,
    ReelStop_C,
    ReelStop_WildBoost,
    ReelStop_Respin2x,
    ReelStop_Respin3x
  };

  Ref<AudioSource> audioReelSource;  // plays the stop sounds of special symbols
  Ref<AudioPlayer> audioPlayer;
  Ref<SlotGameReelEventStandard> slotGameReelEventStandard;  // not read

 protected:
  void OnCreated() override;
  bool PlaySpecialStop(int reelIndex);     // false: this spin has none for that reel
  bool PlayNamed(ReelStopSoundType type);  // false: the type has no sound
};

class SlotMachineGameSoundExtensionStandard : public SlotGameSoundExtensionCommon {
  EXTENSION(SlotMachineGameSoundExtensionStandard, SlotGameSoundExtensionCommon)
 public:
  Ref<SlotGameController> controller;                                // not read: Hub() is the same
  ReelStopSoundType InitReelBreakType = ReelStopSoundType::None;     // the usual sound
  ReelStopSoundType OneShotReelBreakType = ReelStopSoundType::None;  // for the next stop alone

  void PlayReelStopSound(int index) override;
  void PlayReelStopSoundDefault() { PlayNamed(InitReelBreakType); }
  void InitReelStopSoundType(ReelStopSoundType type) { InitReelBreakType = type; }
  void SetOneShotReelStopSoundType(ReelStopSoundType type) { OneShotReelBreakType = type; }
  void OnStateBegin(Ref<StateMachine> machine);
  void OnStateEnd(Ref<StateMachine>) {}
};

// The variant of the older machines.
class SlotGameSoundExtensionStandard : public SlotGameSoundExtensionCommon {
  EXTENSION(SlotGameSoundExtensionStandard, SlotGameSoundExtensionCommon)
 public:
  int ReelBreakType = 0;  // 1 and 2 have sounds

  void PlayReelStopSound(int index) override;
  void PlayReelStopSoundDefault();
  void SetState(SlotGameState state, bool begin) override;
};

// Starts the music again as it is, without a fade.
class SlotGameSoundStandard : public SlotGameSoundExtension {
  EXTENSION(SlotGameSoundStandard, SlotGameSoundExtension)
 public:
  void PlayMainBgm() override { soundController->audioBgmSource->Play(); }
};

}  // namespace client::legacy
