/*
 * Plays the music, the coin loop and the reel sounds of a machine, mostly in answer to SetState,
 * with an extension able to take cues over. The fades run as routines, one for each source, held
 * in fades_ by instance ID: StartFade stops the old one first, so that two do not pull at the same
 * volume. OnCreated makes the music and coin sources and has to run before they are used.
 */
#include "slots/legacy/hub/sound.h"

#include "slots/legacy/hub/controller.h"

namespace client::legacy {

FIELDS(SlotGameSoundExtension, soundController)
FIELDS(SlotGameSoundBase, game, audioReelStop, audioReelStopSource, fadeDelay, extension)

namespace {
using SoundHook = SlotGameSoundExtension::Hook;
Ref<AudioClip> ClipOf(Ref<AudioSource> holder) { return holder ? holder->clip : nullptr; }
}  // namespace

void SlotGameSoundBase::OnCreated() {
  Ref<SceneObject> players = SceneObject::Create("AudioSource", object);
  audioBgmSource = players->AddComponent<AudioSource>();
  audioCoinSoruce = players->AddComponent<AudioSource>();
  audioBgmSource->loop = audioCoinSoruce->loop = true;
}

void SlotGameSoundBase::SetState(SlotGameState state, bool begin) {
  if (TakesOver(extension, SoundHook::SetState)) return extension->SetState(state, begin);
  using enum SlotGameState;
  // Most cues fall at the beginning of a state. The changes to and from the free music wait for
  // the end of FreeStart and FreeEnd, and a bonus is without this music from its beginning until
  // BonusEnd is over.
  if (begin) {
    if (state == MainInit) PlayMainBgm();
    if (state == GameRun) PlayCurrentReelBgm();
    if (state == GameStop) StopReelBgm();
    if (state == BonusStart) StopBgm();
  } else {
    if (state == BonusEnd) PlayCurrentBgm();
    if (state == FreeStart) StopAndPlayFreeBgm();
    if (state == FreeEnd) StopAndPlayMainBgm();
  }
}

// --- the music

void SlotGameSoundBase::PlayBgm(Ref<AudioSource> holder) {
  // Without a holder the clip is null, and the fade still runs: the former music is replaced, not
  // kept.
  StartFade(audioBgmSource, PlayFade(audioBgmSource, ClipOf(holder), fadeDelay, 0, 1));
}

void SlotGameSoundBase::PlayMainBgm() {
  if (TakesOver(extension, SoundHook::PlayMainBgm)) return extension->PlayMainBgm();
  PlayBgm(audioMainBgmSource);
}

void SlotGameSoundBase::PlayFreeBgm() {
  if (TakesOver(extension, SoundHook::PlayFreeBgm)) return extension->PlayFreeBgm();
  PlayBgm(audioFreeBgmSource);
}

void SlotGameSoundBase::PlayCurrentBgm() { game->IsFreeGame ? PlayFreeBgm() : PlayMainBgm(); }

void SlotGameSoundBase::StopBgm() {
  if (TakesOver(extension, SoundHook::StopBgm)) return extension->StopBgm();
  StartFade(audioBgmSource, StopFade(audioBgmSource, fadeDelay, 1, 0));
  // Must follow StartFade, which clears this flag for the music source.
  isBgmEnding_ = true;
}

void SlotGameSoundBase::StopAndPlayMainBgm() {
  // Neither this nor the change to the free music asks the extension.
  StartFade(audioBgmSource, CrossFade(audioMainBgmSource));
}
void SlotGameSoundBase::StopAndPlayFreeBgm() {
  StartFade(audioBgmSource, CrossFade(audioFreeBgmSource));
}

// --- the coins

void SlotGameSoundBase::PlayCoinBgm(Ref<AudioSource> holder) {
  if (holder) StartFade(audioCoinSoruce, PlayFade(audioCoinSoruce, holder->clip, 0, 0, 0));
}

void SlotGameSoundBase::PlayMainCoinBgm() {
  if (TakesOver(extension, SoundHook::PlayMainCoinBgm)) return extension->PlayMainCoinBgm();
  PlayCoinBgm(audioMainCoinAudio);
}

void SlotGameSoundBase::PlayFreeCoinBgm() {
  if (TakesOver(extension, SoundHook::PlayFreeCoinBgm)) return extension->PlayFreeCoinBgm();
  PlayCoinBgm(audioFreeCoinAudio);
}

// --- the reels

void SlotGameSoundBase::PlayMainReelBgm() {
  if (TakesOver(extension, SoundHook::PlayMainReelBgm)) return extension->PlayMainReelBgm();
  if (audioReelBgmSource.empty()) return;
  Ref<AudioSource> source =
      audioReelBgmSource[RandomInt(0, static_cast<int>(audioReelBgmSource.size()))];
  // Kept so that StopReelBgm stops the same source that was picked at random here. An empty entry
  // is kept too, and there is then nothing to stop.
  useAudioReelBgmSource = source;
  if (source) StartFade(source, PlayFade(source, source->clip, 0, 0, 1));
}

void SlotGameSoundBase::PlayFreeReelBgm() {
  // Free games have no reel music of their own here; it takes an extension to play some.
  if (TakesOver(extension, SoundHook::PlayFreeReelBgm)) extension->PlayFreeReelBgm();
}

void SlotGameSoundBase::PlayCurrentReelBgm() {
  game->IsFreeGame ? PlayFreeReelBgm() : PlayMainReelBgm();
}

void SlotGameSoundBase::StopReelBgm() {
  if (TakesOver(extension, SoundHook::StopReelBgm)) return extension->StopReelBgm();
  // With a delay of 0 the fade skips its loop and stops the source at once.
  if (Ref<AudioSource> source = useAudioReelBgmSource) StartFade(source, StopFade(source, 0, 1, 0));
}

void SlotGameSoundBase::PlayReelStopSound(int index) {
  if (TakesOver(extension, SoundHook::PlayReelStopSound))
    return extension->PlayReelStopSound(index);
  if (index >= 0 && index < std::ssize(audioReelStop))
    audioReelStopSource->PlayOneShot(ClipOf(audioReelStop[index]));
}

// --- fades

void SlotGameSoundBase::StartFade(Ref<AudioSource> source, Routine fade) {
  RoutineHandle& running = fades_[source->InstanceId()];
  running.Stop();
  // Any new fade of the music, a cross fade included, means that it is no longer just ending.
  if (source == audioBgmSource) isBgmEnding_ = false;
  running = StartRoutine(std::move(fade));
}

Routine SlotGameSoundBase::PlayFade(Ref<AudioSource> source, Ref<AudioClip> clip, float delay,
                                    float startVolume, float endVolume) {
  source->clip = clip;
  source->volume = startVolume;
  source->Play();
  // The volume climbs towards 1 whatever endVolume is, which is applied after the loop. With a
  // delay of 0.5 s and frames of 0.1 s it gains 0.2 a frame, about five frames from silence. A
  // delay of 0 skips the loop and so the division.
  while (delay > 0 && source->volume < 1) {
    source->volume = std::min(source->volume + Clock::Delta() / delay, 1.f);
    co_await NextFrame();
  }
  source->volume = endVolume;
}

Routine SlotGameSoundBase::StopFade(Ref<AudioSource> source, float delay, float startVolume,
                                    float endVolume) {
  // Taking the lower volume avoids a jump upwards when a fade-in was cut off. The pace stays the
  // same, so a start at 0.4 with a delay of 0.5 s and frames of 0.1 s takes about two frames, not
  // five.
  source->volume = std::min(source->volume, startVolume);  // it may be silent already
  while (delay > 0 && source->volume > 0) {
    source->volume = std::max(source->volume - Clock::Delta() / delay, 0.f);
    co_await NextFrame();
  }
  source->volume = endVolume;
  source->Stop();
}

Routine SlotGameSoundBase::CrossFade(Ref<AudioSource> holder) {
  // One after the other on the same source, so the change takes up to twice fadeDelay. Both parts
  // run within one routine, which lets StartFade end the whole change through a single handle.
  co_await StopFade(audioBgmSource, fadeDelay, 1, 0);
  co_await PlayFade(audioBgmSource, ClipOf(holder), fadeDelay, 0, 1);
}

}  // namespace client::legacy
