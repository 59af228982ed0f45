#pragma once
#include "engine/content/audio.h"
#include "slots/legacy/bonus/spin/game_info.h"

namespace client::legacy {

// The sounds of the spin bonus, on sources that it adds to its object. Any clip may be none.
class SpinBonusGameSoundManager : public Component {
  COMPONENT(SpinBonusGameSoundManager, Component)
 public:
  Ref<AudioClip> clipMainBGM, clipFeverBGM, clipSuccessEffect, clipFailEffect, clipDragButton;
  Ref<AudioClip> clipReelSpin, clipReelStop, clipResult, clipOkButton, clipVerticalEffect;
  float soundPlayDelay = 0;  // from the lever's sound to the reel's
  float soundStopDelay = 0;  // designs state it and the fever's music, but neither is used

  void PlaySoundMainBGM() { sourceMainBGM->Play(); }
  void StopSoundMainBGM() { sourceMainBGM->Stop(); }
  void OffVolumeMainBGM() { sourceMainBGM->volume = 0; }
  void OnVolumeMainBGM() { sourceMainBGM->volume = 1; }
  void playSoundSuccessEffect() { Shoot(sourceEffect, clipSuccessEffect); }
  void PlaySoundFailEffect() { Shoot(sourceEffect, clipFailEffect); }
  void PlaySoundVerticalEffect() { Shoot(sourceEffect, clipVerticalEffect); }
  void PlaySoundResult() { Shoot(sourceResult, clipResult); }
  void PlaySoundOkButton() { Shoot(sourceOkButton, clipOkButton); }
  Routine PlaySoundReel(int reel, float stopDelay);

 protected:
  void OnCreated() override;

 private:
  Ref<AudioSource> AddSource(Ref<AudioClip> clip);
  static void Shoot(Ref<AudioSource> source, Ref<AudioClip> clip);

  Ref<AudioSource> sourceMainBGM, sourceEffect, sourceResult, sourceOkButton;
  std::array<Ref<AudioSource>, SpinBonus::kReels> sourceReelSpin, sourceReelStop;
};

}  // namespace client::legacy
