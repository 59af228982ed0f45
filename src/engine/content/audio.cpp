/*
 * Works out from the clock what a source is playing, with no update per frame. position_ is where
 * it stood at the last change and since_ the time from which it moves on; a change of time or
 * pitch settles both through MoveTo. A pause freezes the time that Position counts with, and
 * Resume shifts the stored times by its length.
 */
#include "engine/content/audio.h"

namespace engine {

FIELDS(AudioMixerGroup)
FIELDS(AudioMixer, groups, exposed)
FIELDS(AudioSource, clip, group, volume, mute, loop, playOnAwake)

std::vector<Ref<AudioMixerGroup>> AudioMixer::FindGroups(std::string_view wanted) const {
  std::vector<Ref<AudioMixerGroup>> found;
  for (const Ref<AudioMixerGroup>& group : groups)
    if (group && group->name == wanted) found.push_back(group);
  return found;
}

bool AudioMixer::SetFloat(std::string_view parameter, float value) {
  auto found = exposed.find(std::string(parameter));
  if (found == exposed.end()) return false;
  found->second = value;
  return true;
}

std::optional<float> AudioMixer::GetFloat(std::string_view parameter) const {
  auto found = exposed.find(std::string(parameter));
  return found == exposed.end() ? std::nullopt : std::optional(found->second);
}

// A source costs nothing while it plays: where it is follows from the clock.
double AudioSource::Now() const { return paused_ ? pausedAt_ : Clock::Real(); }

// Play(2) at time 10 sets since_ to 12. At 11 the max holds the position at 0; at 15, with pitch
// 2, it is (15 - 12) * 2 = 6.
double AudioSource::Position() const {
  return playing_ ? position_ + std::max(Now() - since_, 0.0) * pitch_ : position_;
}

void AudioSource::MoveTo(double position) {
  position_ = position;
  since_ = std::max(since_, Now());  // a delay goes on
}

void AudioSource::Play(double delay) {
  if (!clip || !IsActive()) return;
  // playing_ stays true past the end of a clip, so playing it again starts over. A silent source
  // keeps the position given to SetTime.
  if (playing_) position_ = 0;
  playing_ = true;
  paused_ = false;
  since_ = Clock::Real() + delay;
}

void AudioSource::Stop() {
  playing_ = paused_ = false;
  position_ = since_ = shotsEnd_ = 0;
}

void AudioSource::Pause() {
  if (!IsPlaying()) return;
  pausedAt_ = Clock::Real();
  paused_ = true;
}

void AudioSource::Resume() {
  if (!paused_) return;
  double pause = Clock::Real() - pausedAt_;
  // Paused at 20 and resumed at 25, a since_ of 12 becomes 17, so at pitch 1 the source has moved
  // on by 8 both before and after.
  since_ += pause;
  shotsEnd_ += pause;
  paused_ = false;
}

void AudioSource::PlayOneShot(Ref<AudioClip> shot) {
  if (!shot || !IsActive() || pitch_ <= 0) return;
  // One end time serves all shots, so the latest counts. A shot of 2 seconds at pitch 2 lasts 1
  // second.
  shotsEnd_ = std::max(shotsEnd_, Clock::Real() + shot->length / pitch_);
}

bool AudioSource::IsPlaying() const {
  if (paused_) return false;
  if (shotsEnd_ > Clock::Real()) return true;
  return playing_ && clip && clip->length > 0 && (loop || Position() < clip->length);
}

float AudioSource::Time() const {
  double length = clip ? clip->length : 0;
  double position = Position();
  if (position < length) return static_cast<float>(position);
  // After 7 seconds a looping clip of 3 seconds is at 1.
  return loop && length > 0 ? static_cast<float>(std::fmod(position, length)) : 0;
}

void AudioSource::SetTime(float seconds) { MoveTo(seconds); }

void AudioSource::SetPitch(float pitch) {
  // Must come before pitch_ changes, or the time already played would be counted at the new pitch.
  MoveTo(Position());
  pitch_ = pitch;
}

void AudioSource::OnEnabled() {
  if (playOnAwake) Play();
}
void AudioSource::OnDisabled() { Stop(); }

}  // namespace engine
