#pragma once
#include "engine/content/audio.h"
#include "slots/legacy/hub/extension.h"
#include "slots/legacy/hub/game_state.h"

namespace client::legacy {

class SlotGameController;
class SlotGameSoundBase;

class SlotGameSoundExtension : public Extension {
  EXTENSION(SlotGameSoundExtension, Extension)
 public:
  Ref<SlotGameSoundBase> soundController;
  // Stop sounds for reels that land a special symbol, in the order in which these appear.
  std::vector<Ref<AudioSource>> reelBreakFree, reelBreakBonus, reelBreakMinorBonus,
      reelBreakJackpot;
  std::vector<Ref<AudioSource>> reelBreakClips;  // by reel, those chosen for this spin

  virtual void PlayMainBgm() {}
  virtual void PlayMainCoinBgm() {}
  virtual void PlayFreeBgm() {}
  virtual void PlayFreeCoinBgm() {}
  virtual void StopBgm() {}
  virtual void PlayMainReelBgm() {}
  virtual void PlayFreeReelBgm() {}
  virtual void StopReelBgm() {}
  virtual void PlayReelStopSound(int) {}
  virtual void SetState(SlotGameState, bool) {}
  HOOKS(SlotGameSoundExtension, PlayMainBgm, PlayMainCoinBgm, PlayFreeBgm, PlayFreeCoinBgm, StopBgm,
        PlayMainReelBgm, PlayFreeReelBgm, StopReelBgm, PlayReelStopSound, SetState)
};

// The music of a machine, and the sounds of its reels.
class SlotGameSoundBase : public Component {
  COMPONENT(SlotGameSoundBase, Component)
 public:
  Ref<SlotGameController> game;
  std::vector<Ref<AudioSource>> audioReelStop;  // by reel
  // These four only hold the clips, which the two players below play.
  Ref<AudioSource> audioMainCoinAudio, audioFreeCoinAudio, audioMainBgmSource, audioFreeBgmSource;
  Ref<AudioSource> audioCoinSoruce, audioBgmSource;
  std::vector<Ref<AudioSource>> audioReelBgmSource;  // each spin plays one of them
  Ref<AudioSource> useAudioReelBgmSource;
  Ref<AudioSource> audioReelStopSource;
  float fadeDelay = 1;
  Ref<SlotGameSoundExtension> extension;

  virtual void PlayMainBgm();
  virtual void PlayMainCoinBgm();
  virtual void PlayFreeBgm();
  virtual void PlayFreeCoinBgm();
  virtual void StopBgm();
  virtual void StopAndPlayMainBgm();
  virtual void StopAndPlayFreeBgm();
  virtual void PlayMainReelBgm();
  virtual void PlayFreeReelBgm();
  virtual void StopReelBgm();
  virtual void PlayReelStopSound(int index);
  virtual void SetState(SlotGameState state, bool begin);

  // Plays the music of the main game or of the free games, whichever runs.
  void PlayCurrentBgm();
  void PlayCurrentReelBgm();
  // The music plays, and is not fading out.
  bool IsBgmStaying() const { return audioBgmSource->IsPlaying() && !isBgmEnding_; }

  // The coin loop runs silently, and is heard while a win is counted.
  void OnCoinBgm() { audioCoinSoruce->volume = 1; }
  void OffCoinBgm() { audioCoinSoruce->volume = 0; }

  Routine PlayFade(Ref<AudioSource> source, Ref<AudioClip> clip, float delay, float startVolume,
                   float endVolume);
  Routine StopFade(Ref<AudioSource> source, float delay, float startVolume, float endVolume);

 protected:
  void OnCreated() override;

 private:
  void StartFade(Ref<AudioSource> source, Routine fade);  // ends the one that runs on that source
  void PlayBgm(Ref<AudioSource> holder);
  void PlayCoinBgm(Ref<AudioSource> holder);
  Routine CrossFade(Ref<AudioSource> holder);

  bool isBgmEnding_ = false;
  std::map<int, RoutineHandle> fades_;  // by the id of their source
};

}  // namespace client::legacy
