/*
 * Turns a component's settings into requests to SoundSystem, and lets an object turn other sounds
 * down while it is enabled. The play methods differ in clip, delay, duration or pitch and meet in
 * PlayClip, which applies overwrite and overlap before it sends the request. Key, made in
 * OnCreated, is how later stops, pauses and changes find the running sound. Soundproof pairs one
 * turn-down with one restore through needToRestore_.
 */
#include "slots/framework/foundation/sound/sound_player.h"

#include "engine/ui/button.h"

namespace slots {

FIELDS(AudioItem, key, value)
FIELDS(SoundPlayer, poolType, audioItems, depth, isBgm, triggerType, stopWhenDisabled, playType,
       overlap, overwrite, delay, repeat, fadeIn, fadeOut, volume, pitch, freezing, onEnabled,
       onDisabled, onMouseDowned)
METHODS(SoundPlayer, Play, PlayWithDelay, PlayWithDuration, PlayWithPitch, PlayWithAudioKey, Stop,
        Pause, Resume, ChangeVolume, ChangeMasterVolume)
FIELDS(FakeSoundPlayer)
FIELDS(Soundproof, targetSound, depth, fadeOut, fadeIn, delayToRestore, volume)
METHODS(Soundproof, Restore)

void SoundPlayer::OnCreated() {
  Key = "sound_" + object->name;
  // The instance id keeps objects of the same name from stopping or blocking each other's sounds.
  if (!overwrite) Key += std::to_string(InstanceId());
}
void SoundPlayer::OnEnabled() {
  if (triggerType == AudioTriggerType::OnEnable) Play();
  onEnabled();
}
void SoundPlayer::OnDisabled() {
  if (stopWhenDisabled || triggerType == AudioTriggerType::OnDisable) Stop();
  onDisabled();
}
void SoundPlayer::OnPointerDown(PointerEvent&) {
  auto button = GetComponent<Button>();
  if (button && !button->interactable) return;
  if (triggerType == AudioTriggerType::MouseDown) Play();
  onMouseDowned();
}

Ref<slots::AudioClip> SoundPlayer::AudioClip() const {
  return audioItems.empty() ? Ref<slots::AudioClip>() : audioItems.front().value;
}

void SoundPlayer::PlayClip(Ref<slots::AudioClip> clip, float delay, float duration, float pitch,
                           float time) {
  SoundSystem& sounds = SoundSystem::Instance();
  // Stop takes the key out of play at once, even with a fade-out, so the overlap check below lets
  // the new sound start while the old one fades.
  if (overwrite && IsInPlay()) Stop();
  if (!overlap && IsInPlay()) return;
  sounds.Play(Key, {.clip = clip,
                    .type = playType,
                    .delay = delay,
                    .repeat = repeat,
                    .fadeIn = fadeIn,
                    .fadeOut = fadeOut,
                    .duration = duration,
                    .depth = depth,
                    .isBgm = isBgm,
                    .volume = volume,
                    .pitch = pitch,
                    .freezing = freezing,
                    .time = time});
}
void SoundPlayer::Play() { PlayClip(AudioClip(), delay, 0, pitch); }
void SoundPlayer::Play(Ref<slots::AudioClip> clip) { PlayClip(clip, delay, 0, pitch); }
void SoundPlayer::PlayWithDelay(float seconds) { PlayClip(AudioClip(), seconds, 0, pitch); }
void SoundPlayer::PlayWithDuration(float duration) {
  // SoundSystem takes a duration of 0 as no limit, so it must not be passed on from here.
  if (duration > 0)
    PlayClip(AudioClip(), delay, duration, pitch);
  else
    Stop();
}
void SoundPlayer::PlayWithPitch(float value) { PlayClip(AudioClip(), delay, 0, value); }
void SoundPlayer::PlayWithAudioKey(const std::string& audioKey) {
  // Without a matching key nothing happens, and what plays now goes on.
  for (const AudioItem& item : audioItems)
    if (item.key == audioKey) {
      Stop();
      PlayClip(item.value, delay, 0, pitch);
      return;
    }
}

void SoundPlayer::Stop() {
  // Without this check, Instance would create the service just to stop a sound, or throw while the
  // application quits.
  if (SoundSystem::IsActive()) SoundSystem::Instance().Stop(Key, fadeOut);
}
bool SoundPlayer::IsInPlay() const { return SoundSystem::Instance().IsInPlay(Key); }
void SoundPlayer::Pause() {
  // The position must be read before Stop, after which the key no longer leads to the source.
  if (Ref<AudioSource> source = SoundSystem::Instance().GetAudioSource(Key))
    pauseTime_ = source->Time();
  Stop();
}
void SoundPlayer::Resume() {
  PlayClip(AudioClip(), delay, 0, pitch, std::exchange(pauseTime_, 0.f));
}
void SoundPlayer::ChangeVolume(float value) { SoundSystem::Instance().ChangeVolume(Key, value); }
void SoundPlayer::ChangeMasterVolume(float value) {
  SoundSystem& sounds = SoundSystem::Instance();
  isBgm ? sounds.SetBgmVolume(value) : sounds.SetSfxVolume(value);
}
void SoundPlayer::ChangePitch(float value, float duration) {
  SoundSystem::Instance().ChangePitch(Key, value, duration);
}

void Soundproof::OnEnabled() {
  if (!object->Parent()) return;
  needToRestore_ = true;
  SoundSystem::Instance().TurnDownWholeVolume(depth, fadeOut, volume);
  if (targetSound && targetSound->AudioClip()) Invoke("Restore", targetSound->AudioClip()->length);
}
void Soundproof::OnDisabled() {
  CancelInvoke("Restore");  // it would cut the next turn-down short
  Restore();
}
void Soundproof::Restore() {
  // The timer and OnDisabled may both get here; the flag lets one turn-down be undone only once.
  // The depth must not change in between, as the system looks its entry up by it.
  if (std::exchange(needToRestore_, false) && SoundSystem::IsActive())
    SoundSystem::Instance().RestoreWholeVolume(depth, fadeIn, delayToRestore);
}

}  // namespace slots
