/*
 * Plays sounds by key on pooled audio sources and works out their volumes. Play takes a source
 * from the pool, puts the sound in sounds_ and starts Run, which handles delay, fade-in and
 * repeats and then calls End. End takes the sound off the list at once, and FadeOut returns the
 * source later, so a sound that fades out no longer counts as in play. Volumes come from the
 * group's volume, the request and the soundproofs in proofs_; FadeAll moves the sources when a
 * soundproof comes or goes. Initialize must have made the pool before the first Play.
 */
#include "slots/framework/foundation/sound/sound_system.h"

#include "engine/text/format.h"

namespace slots {

FIELDS(SoundSystem)

void SoundSystem::OnCreated() {
  Initialize();
  AudioListener::Current().OnConfigurationChanged.Add(this, [](bool isNewDevice) {
    LogInfo(isNewDevice ? "==== Device was changed" : "==== Reset was called");
  });
}

void SoundSystem::Initialize() {
  if (poolRoot_) return;
  constexpr int kInitialSources = 10;
  poolRoot_ = SceneObject::Create("AudioSourcePool", object);
  inPlaying_ = SceneObject::Create("InPlaying", poolRoot_);
  pool_ = GameObjectPool<AudioSource>(poolRoot_, kInitialSources, [root = poolRoot_] {
    return SceneObject::Create("AudioSource", root)->AddComponent<AudioSource>();
  });
}

// --- sounds -------------------------------------------------------------------------------------

auto SoundSystem::Find(std::string_view key) const -> SoundRef {
  auto found = std::ranges::find(sounds_, key, [](const SoundRef& s) { return s->key; });
  return found == sounds_.end() ? nullptr : *found;
}
bool SoundSystem::IsInPlay(std::string_view key) const { return Find(key) != nullptr; }
Ref<AudioSource> SoundSystem::GetAudioSource(std::string_view key) const {
  // Searches from the newest, unlike Find: when sounds of one key overlap, this gives the source
  // of the last one started.
  for (size_t i = sounds_.size(); i-- > 0;)
    if (sounds_[i]->key == key) return sounds_[i]->source;
  return {};
}

void SoundSystem::Play(std::string_view key, Request request) {
  if (!request.clip) return;
  // A sound started at 10 with a freezing of 0.5 blocks its key up to and including 10.5, but only
  // while it is still listed. With 0, a second start at the same clock time is still dropped.
  for (const SoundRef& sound : sounds_)
    if (sound->key == key && sound->started + request.freezing >= Clock::Game()) return;
  // Loops over a copy, because End erases from sounds_.
  if (request.isBgm)
    for (const SoundRef& sound : std::vector(sounds_))
      if (sound->request.isBgm) End(sound, 0);

  Ref<AudioSource> source = pool_.Get();
  source->object->SetParent(inPlaying_);
  source->object->name = request.clip->name;
  source->clip = request.clip;
  source->loop = request.repeat > 1 || request.type == SoundPlayType::Loop;
  source->SetPitch(request.pitch);
  source->SetTime(request.time);
  auto sound = std::make_shared<Sound>(
      Sound{std::string(key), std::move(request), Clock::Game(), source, {}, {}});
  // Listed before Run starts, because End ignores a sound that is not in the list.
  sounds_.push_back(sound);
  sound->play = StartRoutine(Run(sound));
}

Routine SoundSystem::Run(SoundRef sound) {
  const Request& request = sound->request;
  if (request.delay > 0) co_await Seconds(request.delay);
  sound->source->Play();
  double begin = Clock::Game();
  if (request.fadeIn > 0) {
    float fadeIn =
        request.duration > 0 ? std::min(request.duration, request.fadeIn) : request.fadeIn;
    sound->source->volume = 0;
    Fade(*sound, VolumeOf(*sound), fadeIn);
    co_await sound->fade;
  } else {
    sound->source->volume = VolumeOf(*sound);
  }
  // The duration limits one round of a repeated sound, but the whole of a looping one. With repeat
  // 2 and a clip of 3 seconds, the first round ends just after 3, left drops to 1 and the clip
  // rewinds; after the second, left is 0 and the loop ends. The delay is not counted, the fade-in
  // is.
  for (int left = request.repeat;; co_await NextFrame()) {
    double played = Clock::Game() - begin;
    bool isOver = request.duration > 0 && played > request.duration;
    if (request.type == SoundPlayType::Loop) {
      if (isOver) break;
    } else if (left < 1) {
      break;
    } else if (isOver || played > request.clip->length) {
      begin = Clock::Game();
      if (--left >= 1) sound->source->SetTime(0);
    }
  }
  End(sound, 0);
}

void SoundSystem::End(SoundRef sound, float fadeOut) {
  // Only the call that removes the sound starts a fade-out, so its source goes back to the pool
  // once, even if Run ends during the fade.
  if (std::erase(sounds_, sound) > 0) StartRoutine(FadeOut(sound, fadeOut));
}
Routine SoundSystem::FadeOut(SoundRef sound, float duration) {
  if (duration > 0) {
    sound->source->volume = VolumeOf(*sound);
    Fade(*sound, 0, duration);
    co_await sound->fade;
  }
  sound->play.Stop();
  ReturnSource(*sound);
}
void SoundSystem::ReturnSource(Sound& sound) {
  sound.fade.Kill();
  if (!sound.source) return;
  Tween::KillOf(sound.source);  // a pitch change must not reach the source's next sound
  sound.source->Stop();
  sound.source->object->name = "AudioSource";
  pool_.Return(sound.source);
}

void SoundSystem::Stop(std::string_view key, float fadeOut) {
  while (SoundRef sound = Find(key)) End(sound, fadeOut);
}
void SoundSystem::StopBGM(float fadeOut) {
  // The key is copied because Stop goes on comparing with it after the sound that owns it has left
  // the list.
  for (const SoundRef& sound : sounds_)
    if (sound->request.isBgm) return Stop(std::string(sound->key), fadeOut);
}
void SoundSystem::StopAll() {
  // Both branches erase from sounds_, hence the copy.
  for (const SoundRef& sound : std::vector(sounds_)) {
    if (fadeOutKeys_.contains(sound->key)) {
      End(sound, 0.4f);
    } else {
      std::erase(sounds_, sound);
      sound->play.Stop();
      ReturnSource(*sound);
    }
  }
}
void SoundSystem::FadeOutWhenDestroyed(std::string_view key) { fadeOutKeys_.emplace(key); }

void SoundSystem::PauseAll() {
  for (const SoundRef& sound : sounds_) sound->source->Pause();
}
void SoundSystem::ResumeAll() {
  for (const SoundRef& sound : sounds_) sound->source->Resume();
}

// Sources are flat stereo ones without effects: only mute, volume and pitch differ between them.
void SoundSystem::DebugAll() const {
  for (const SoundRef& sound : sounds_) {
    LogInfo("==== DebugSoundInfo");
    LogInfo(
        Format("mute : {0}\nbypassEffects : False\nbypassListenerEffects : False\n"
               "bypassReverbZones : False\npriority : 0\nvolume : {1}\npitch : {2}\npanStereo : 0\n"
               "spatialBlend : 0\nreverbZoneMix : 0\ndopplerLevel : 0\nspread : 0\n"
               "rolloffMode : None\nminDistance : 0\nmaxDistance : 0",
               sound->source->mute, sound->source->volume, sound->source->Pitch()));
  }
}

// --- volumes ------------------------------------------------------------------------------------

float SoundSystem::VolumeOf(const Sound& sound, float cap) const {
  float volume = (sound.request.isBgm ? bgmVolume_ : sfxVolume_) * sound.request.volume;
  // The deepest come first, so the first match decides. A sound of the same depth is not covered.
  // With a group volume of 0.5 and a request volume of 0.8 the result is 0.4, or 0.1 if covered
  // with a cap of 0.1.
  auto covering = std::ranges::find_if(
      proofs_, [&](const Proof& proof) { return Has(proof.type, sound.Kind()); });
  bool isCovered = sound.request.depth < (covering == proofs_.end() ? 0 : covering->depth);
  return isCovered ? std::min(volume, cap) : volume;
}
void SoundSystem::Fade(Sound& sound, float volume, float duration, float delay) {
  sound.fade.Kill();
  sound.fade = Tween::To(sound.source, &AudioSource::volume, volume, duration)
                   .SetEase(Ease::Linear)
                   .SetDelay(delay);
  sound.inWholeFade = false;
}

void SoundSystem::ChangeVolume(std::string_view key, float volume) {
  SoundRef sound = Find(key);
  if (!sound) return;
  sound->request.volume = volume;
  sound->source->volume = VolumeOf(*sound);
}
void SoundSystem::ChangePitch(std::string_view key, float pitch, float duration) {
  SoundRef sound = Find(key);
  if (!sound) return;
  if (duration <= 0)
    sound->source->SetPitch(pitch);
  else
    Tween::To(
        sound->source, pitch, duration, [](AudioSource& s) { return s.Pitch(); },
        [](AudioSource& s, float value) { s.SetPitch(value); })
        .SetEase(Ease::Linear);
}

void SoundSystem::ApplyVolume(bool isBgm) {
  for (const SoundRef& sound : sounds_)
    if (sound->request.isBgm == isBgm) sound->source->volume = VolumeOf(*sound);
}
void SoundSystem::SetBgmVolume(float volume) {
  // The limits start at 0, so one must be set before a higher volume can take hold. A limit must
  // not be negative, since std::clamp needs ordered bounds.
  volume = std::clamp(volume, 0.f, bgmVolumeLimit_);
  if (std::exchange(bgmVolume_, volume) != volume) ApplyVolume(true);
}
void SoundSystem::SetSfxVolume(float volume) {
  volume = std::clamp(volume, 0.f, sfxVolumeLimit_);
  if (std::exchange(sfxVolume_, volume) != volume) ApplyVolume(false);
}
void SoundSystem::SetBgmVolumeLimit(float limit) {
  bgmVolumeLimit_ = limit;
  // Also raises the volume to the new limit, not just lowers it.
  SetBgmVolume(limit);
}
void SoundSystem::SetSfxVolumeLimit(float limit) {
  sfxVolumeLimit_ = limit;
  SetSfxVolume(limit);
}

void SoundSystem::TurnDownWholeVolume(int depth, float duration, float turnDownVolume,
                                      SoundProofDepthType depthType) {
  // Depth 2 goes between 3 and 1. Equal entries are kept side by side, so two turn-downs need two
  // restores.
  auto deeper = std::ranges::find_if(proofs_, [&](const Proof& p) { return p.depth < depth; });
  proofs_.insert(deeper, {depth, depthType});
  FadeAll(duration, 0, turnDownVolume, depthType);
}
void SoundSystem::RestoreWholeVolume(int depth, float duration, float delay,
                                     SoundProofDepthType depthType) {
  // Removes one entry, and only if both depth and type match; sounds under a remaining deeper
  // entry stay turned down.
  auto found = std::ranges::find(proofs_, Proof{depth, depthType});
  if (found != proofs_.end()) proofs_.erase(found);
  FadeAll(duration, delay, 0, depthType);
}
void SoundSystem::FadeAll(float duration, float delay, float cap, SoundProofDepthType type) {
  for (const SoundRef& sound : sounds_) {
    float volume = VolumeOf(*sound, cap);
    if (!Has(type, sound->Kind())) continue;
    // A restore that is still in its delay must give way too, though the volume is right for now.
    if (sound->source->volume == volume && !sound->inWholeFade) continue;
    Fade(*sound, volume, duration, delay);
    // Set after Fade, which clears it.
    sound->inWholeFade = true;
  }
}

}  // namespace slots
