/*
 * Plays music, effects and voices through sources created below this component's object. Music has
 * one fixed source, while effects and voices share a pool that grows on demand. Clips are found by
 * name in a cache, then in resources or bundles, or by SND in a table that has to be filled
 * beforehand. Loudness is set in two independent places: on the sources through SetVolumeBGM and
 * SetVolumeSFX, and on the mixer's groups, where muting takes effect.
 */
#include "app/sound/sound.h"

#include "app/assets/assets.h"
#include "app/assets/bundle_bind_table.h"
#include "app/assets/resources.h"
#include "app/base/log.h"
#include "app/hub/managers.h"
#include "app/sound/snd.h"
#include "engine/content/audio.h"
#include "engine/text/format.h"

namespace client {

FIELDS(SoundMan)

namespace {
constexpr std::string_view kSounds = "zuzadudorur/sounds";

std::string_view ParameterOf(AudioMixerGroupId group) {
  switch (group) {
    case AudioMixerGroupId::Music: return SoundMan::ExposedParameter_MusicVolume;
    case AudioMixerGroupId::SFX: return SoundMan::ExposedParameter_SFXVolume;
    case AudioMixerGroupId::Voice: return SoundMan::ExposedParameter_VoiceVolume;
  }
  return {};
}
constexpr AudioMixerGroupId kGroups[] = {AudioMixerGroupId::Music, AudioMixerGroupId::SFX,
                                         AudioMixerGroupId::Voice};
}  // namespace

void SoundMan::OnCreated() {
  AudioMixer = Resources::Load<engine::AudioMixer>("AudioMixer");
  auto group = [this](std::string_view name) -> Ref<AudioMixerGroup> {
    auto found = AudioMixer ? AudioMixer->FindGroups(name) : std::vector<Ref<AudioMixerGroup>>();
    // The first match stands for the group; it is null without a mixer or a match.
    return found.empty() ? nullptr : found.front();
  };
  AudioMixerGroup_Music = group("Music");
  AudioMixerGroup_SFX = group("SFX");
  AudioMixerGroup_Voice = group("Voice");
  music_ = AddSource("Music");
  music_->group = AudioMixerGroup_Music;
}

Ref<AudioSource> SoundMan::AddSource(std::string name) {
  return SceneObject::Create(std::move(name), object)->AddComponent<AudioSource>();
}

// --- music --------------------------------------------------------------------------------------

void SoundMan::PlayBGM(std::string_view name, float volume, bool loop) {
  if (Ref<AudioClip> clip = LoadSound(name))
    PlayBGM(clip, volume, loop);
  else
    DebugLog::KELog("[PlayBGM] Clip null name : " + std::string(name));
}
void SoundMan::PlayBGMFromBundle(std::string_view bundleName, std::string_view name, float volume,
                                 bool loop) {
  if (Ref<AudioClip> clip = LoadSoundFromAssetBundle(name, bundleName))
    PlayBGM(clip, volume, loop);
  else
    DebugLog::KELog("[PlayBGM] Clip null name : " + std::string(name));
}

void SoundMan::PlayBGM(Ref<AudioClip> clip, float volume, bool loop) {
  if (!clip) return DebugLog::KELog("PlayBGM Clip null");
  // Goes by the clip's name, so a request for the running track changes neither its loop flag nor
  // its volume.
  if (music_->IsPlaying() && music_->clip->name == clip->name) return;
  DebugLog::KELog("[PlayBGM] : " + clip->name);
  music_->Stop();
  music_->clip = clip;
  music_->loop = loop;
  SetVolumeBGM(volume);
  music_->Play();
}

void SoundMan::StopBGM() {
  music_->Stop();
  // Clearing the clip makes IsBgmPlaying answer false, as it looks at the clip alone.
  music_->clip = nullptr;
}

bool SoundMan::IsBgmPlaying(std::string_view namePart) const {
  return music_->clip && music_->clip->name.find(namePart) != std::string::npos;
}

// --- effects and voices -------------------------------------------------------------------------

Ref<AudioSource> SoundMan::PlaySFX(std::string_view name, float volume, float pitch, float delay,
                                   bool loop) {
  Ref<AudioClip> clip = LoadSound(name);
  if (!clip) DebugLog::KELog("[PlaySFX] Not find fileName");
  return PlaySFX(clip, volume, pitch, delay, loop);
}
Ref<AudioSource> SoundMan::PlaySFXFromBundle(std::string_view bundleName, std::string_view name,
                                             float volume, float pitch, float delay, bool loop) {
  Ref<AudioClip> clip = LoadSoundFromAssetBundle(name, bundleName);
  if (!clip) DebugLog::KELog("[PlaySFX] Not find fileName");
  return PlaySFX(clip, volume, pitch, delay, loop);
}
Ref<AudioSource> SoundMan::PlaySFX(SND sound, float volume, float pitch, float delay, bool loop) {
  auto preloaded = SNDEnumDic.find(sound);
  if (preloaded == SNDEnumDic.end()) return {};
  DebugLog::KELog("[PlaySFX] : " + EnumName(sound));
  return PlaySFX(preloaded->second, volume, pitch, delay, loop);
}
Ref<AudioSource> SoundMan::PlaySFX(Ref<AudioClip> clip, float volume, float pitch, float delay,
                                   bool loop) {
  // A silent effect takes no source from the pool, so raising the effects' volume later does not
  // bring it in.
  if (!clip || volume <= 0) return {};
  return Play(clip, AudioMixerGroup_SFX, volume, pitch, delay, loop);
}
Ref<AudioSource> SoundMan::PlayVoice(SND sound, float volume, float pitch, float delay, bool loop) {
  auto preloaded = SNDEnumDic.find(sound);
  // The clip itself is tested because the table can hold a null one: AddSNDEnumDic stores what it
  // is given.
  if (preloaded == SNDEnumDic.end() || !preloaded->second) return {};
  return Play(preloaded->second, AudioMixerGroup_Voice, volume, pitch, delay, loop);
}

// Reuses an audio source that has finished playing.
Ref<AudioSource> SoundMan::Play(Ref<AudioClip> clip, Ref<AudioMixerGroup> group, float volume,
                                float pitch, float delay, bool loop) {
  // The pool grows only when no source is free. A caller that keeps the returned source must
  // expect a later sound to take it over once it has finished.
  auto effect = std::ranges::find_if(
      effects_, [](const Effect& e) { return e.source && !e.source->IsPlaying(); });
  if (effect == effects_.end()) effect = effects_.insert(effect, {AddSource("Effect"), 1});
  // The volume before scaling is kept for SetVolumeSFX: 0.5 under an effects' volume of 0.4 plays
  // at 0.2, and at 0.5 again once that returns to 1. Voices are scaled by it as well.
  effect->volume = volume;
  AudioSource& source = *effect->source;
  source.Stop();
  source.clip = clip;
  source.group = group;
  source.volume = volume * volumeSFX_;
  source.loop = loop;
  source.SetPitch(pitch);
  source.Play(delay);
  return source;
}

void SoundMan::StopSFX() {
  // Voices stop too, as they play from the same pool. The sources stay for reuse.
  for (Effect& effect : effects_) effect.source->Stop();
}

// --- clips --------------------------------------------------------------------------------------

Routine SoundMan::PreloadSoundAsync(SND sound, std::string assetName) {
  // The sound enters the table only when the load has finished; until then PlaySFX and PlayVoice
  // find nothing for it and answer with no source.
  AddSNDEnumDic(sound,
                co_await Managers::AssetBundle().GetSoundFromBundleAsync(std::move(assetName)));
}

void SoundMan::AddSNDEnumDic(SND sound, Ref<AudioClip> clip) {
  // emplace keeps the first clip of a sound; a second one is only logged.
  if (!SNDEnumDic.emplace(sound, clip).second)
    DebugLog::KELog("SNDEnumDic Contain has key : " + EnumName(sound));
}

Ref<AudioClip> SoundMan::Keep(std::string_view name, Ref<AudioClip> clip) {
  // Only clips that were found are kept, so a failed name is looked up afresh at the next request.
  if (clip)
    ClipPathNameDic.emplace(name, clip);
  else
    DebugLog::KELog("LoadSound Error Name = " + std::string(name));
  return clip;
}

Ref<AudioClip> SoundMan::LoadSound(std::string_view name) {
  if (auto known = ClipPathNameDic.find(name); known != ClipPathNameDic.end()) return known->second;
  // Resources come first; the table that maps sounds to bundles is asked only if they have
  // nothing.
  Ref<AudioClip> clip = Managers::Resource().GetAssetFromResources<AudioClip>(name);
  if (!clip)
    if (Ref<BundleBindTable> table = BundleBindTable::Get())
      clip = Managers::AssetBundle().GetAssetFromBundle<AudioClip>(
          table->GetBundleName(BundleBindTable::Type::Sound, name), name);
  return Keep(name, clip);
}

Ref<AudioClip> SoundMan::LoadSoundFromAssetBundle(std::string_view assetName,
                                                  std::string_view bundleName) {
  // The cache is shared with LoadSound and keyed by the asset's name without its bundle, so names
  // have to differ between bundles.
  if (auto known = ClipPathNameDic.find(assetName); known != ClipPathNameDic.end())
    return known->second;
  return Keep(assetName,
              Managers::AssetBundle().GetAssetFromBundle<AudioClip>(bundleName, assetName));
}

// --- volumes ------------------------------------------------------------------------------------

void SoundMan::MuteAudioMixerGroupAll(bool mute) {
  for (AudioMixerGroupId group : kGroups) MuteAudioMixerGroup(group, mute);
}
void SoundMan::MuteAudioMixerGroup(AudioMixerGroupId group, bool mute) {
  // Unmuting sets the full volume of 1, which is 0 dB, whatever the group had before.
  AudioExtensions::SetVolume(AudioMixer, ParameterOf(group), mute ? 0 : 1);
}
bool SoundMan::IsMuteAudioMixerGroupAll() const {
  return std::ranges::all_of(kGroups, [this](auto group) { return IsMuteAudioMixerGroup(group); });
}
bool SoundMan::IsMuteAudioMixerGroup(AudioMixerGroupId group) const {
  std::string_view parameter = ParameterOf(group);
  // A missing mixer or parameter reads as 0, so a known group then counts as muted.
  return !parameter.empty() && AudioExtensions::GetVolume(AudioMixer, parameter) == 0;
}

void SoundMan::SetVolumeBGM(float volume) { music_->volume = std::clamp(volume, 0.f, 1.f); }
void SoundMan::SetVolumeSFX(float volume) {
  volumeSFX_ = std::clamp(volume, 0.f, 1.f);
  for (Effect& effect : effects_) effect.source->volume = effect.volume * volumeSFX_;
}

void AudioExtensions::SetVolume(Ref<AudioMixer> mixer, std::string_view parameter, float value) {
  // The scale is linear in decibels: 0 gives -80, 0.5 gives -40 and 1 gives 0.
  if (mixer) mixer->SetFloat(parameter, -80 + 80 * std::clamp(value, 0.f, 1.f));
}
float AudioExtensions::GetVolume(Ref<AudioMixer> mixer, std::string_view parameter) {
  std::optional<float> decibels = mixer ? mixer->GetFloat(parameter) : std::nullopt;
  // The inverse of SetVolume: -20 dB gives 60 / 80 = 0.75. Values outside the scale are cut to 0
  // or 1.
  return decibels ? std::clamp((*decibels + 80) / 80, 0.f, 1.f) : 0;
}

// --- common sounds ------------------------------------------------------------------------------

void SoundHelper::ClickTab() { Managers::Sound().PlaySFXFromBundle(kSounds, "button_click_Tab"); }
void SoundHelper::ClickNormalButton() { Managers::Sound().PlaySFX("Sounds/Sfx/se_ui_button_02"); }
void SoundHelper::ClickRecieveCoinButton() {
  Managers::Sound().PlaySFXFromBundle(kSounds, "button_ReceiveCoin");
}
void SoundHelper::ShowingFlashPopup() {
  Managers::Sound().PlaySFXFromBundle(kSounds, "popup_Flash");
}
void SoundHelper::ClickNormalButton_c() {
  Managers::Sound().PlaySFXFromBundle(kSounds, "button_click_c");
}

}  // namespace client
