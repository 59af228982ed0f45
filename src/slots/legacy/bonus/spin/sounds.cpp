/*
 * Plays the spin bonus's clips on audio sources that OnCreated adds, one per reel for spinning and
 * stopping, so that reels can sound at once. The other methods use those sources unchecked, so
 * OnCreated must have run first.
 */
#include "slots/legacy/bonus/spin/sounds.h"

namespace client::legacy {

FIELDS(SpinBonusGameSoundManager, clipMainBGM, clipFeverBGM, clipSuccessEffect, clipFailEffect,
       clipDragButton, clipReelSpin, clipReelStop, clipResult, clipOkButton, clipVerticalEffect,
       soundPlayDelay, soundStopDelay)
METHODS(SpinBonusGameSoundManager, PlaySoundResult, PlaySoundOkButton)

void SpinBonusGameSoundManager::OnCreated() {
  sourceMainBGM = AddSource(clipMainBGM);
  sourceMainBGM->loop = true;
  sourceEffect = AddSource(clipSuccessEffect);
  for (Ref<AudioSource>& source : sourceReelSpin) source = AddSource(clipReelSpin);
  for (Ref<AudioSource>& source : sourceReelStop) source = AddSource(clipReelStop);
  sourceResult = AddSource(clipResult);
  sourceOkButton = AddSource(clipOkButton);
}

Ref<AudioSource> SpinBonusGameSoundManager::AddSource(Ref<AudioClip> clip) {
  Ref<AudioSource> source = object->AddComponent<AudioSource>();
  source->clip = clip;
  return source;
}

void SpinBonusGameSoundManager::Shoot(Ref<AudioSource> source, Ref<AudioClip> clip) {
  if (clip) source->PlayOneShot(clip);
}

Routine SpinBonusGameSoundManager::PlaySoundReel(int reel, float stopDelay) {
  Shoot(sourceEffect, clipDragButton);
  co_await Seconds(soundPlayDelay);
  sourceReelSpin.at(reel)->Play();
  // This delay runs from the start of the reel's sound: with soundPlayDelay 0.2 and stopDelay 3,
  // the reel falls silent 3.2 seconds after the lever's sound.
  co_await Seconds(stopDelay);
  Shoot(sourceReelStop[reel], clipReelStop);
  sourceReelSpin[reel]->Stop();
}

}  // namespace client::legacy
