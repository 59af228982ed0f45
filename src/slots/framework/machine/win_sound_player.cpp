/*
 * Plays a sound while a win counts up and turns the music down meanwhile. The machine's win event
 * drives it: a running count-up plays the info that the machine holds, and anything else stops the
 * latest one. Play records the info and its start time, and Stop uses both to tell a cut-off sound
 * from one that has run out. The lookups read the table at jukeboxIndex.
 */
#include "slots/framework/machine/win_sound_player.h"

#include "engine/text/format.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots {

FIELDS(WinSoundInfo, multiple, duration, useFadeOut, fadeOutVol, sound, stopSound)
FIELDS(WinSoundJukebox, id, infos)
FIELDS(WinSoundPlayer, bgmFadeOutDuration, bgmFadeInBlendingRatio, jukeboxes, jukeboxIndex)
METHODS(WinSoundPlayer, SelectJukeBox, Stop)

namespace {
constexpr int kSoundproofDepth = 1;  // above the music
}

void WinSoundPlayer::OnStarted() {
  slotMachine_ = object->GetComponentInParent<SlotMachine>();
  slotMachine_->OnWinCoins.Add(this, &WinSoundPlayer::OnWinCoins);
}

// A duration of 0 means that the count-up has ended or that the display is cleared.
void WinSoundPlayer::OnWinCoins(int64_t, float duration, WinGrade, bool) {
  if (duration != 0 && slotMachine_->winSoundInfo)
    Play(*slotMachine_->winSoundInfo);
  else
    Stop();
}

// --- tables

void WinSoundPlayer::SelectJukeBox(int index) {
  jukeboxIndex = std::min(index, static_cast<int>(jukeboxes.size()) - 1);
}
const WinSoundJukebox& WinSoundPlayer::GetCurrentJukeBox() const {
  return jukeboxes.at(jukeboxIndex);
}

std::optional<WinSoundInfo> WinSoundPlayer::GetInfo(int64_t winCoins, int64_t totalbet) const {
  // Both sides become floats first, so that 150 coins on a bet of 100 give 1.5 and not 1.
  float multiple = static_cast<float>(winCoins) / static_cast<float>(totalbet);
  std::optional<WinSoundInfo> info = GetInfo(multiple);
  if (info)
    LogDebug(
        "==== Win multiple: {0} -> Info '{1}' multiple: {2} duration: {3} useFade: {4} "
        "fadeOutVol: {5}",
        multiple, info->name(), info->multiple, info->duration, info->useFadeOut, info->fadeOutVol);
  return info;
}

std::optional<WinSoundInfo> WinSoundPlayer::GetInfo(float multiple) const {
  const std::vector<WinSoundInfo>& infos = GetCurrentJukeBox().infos;
  // Finds the first entry that the win does not reach and takes the one before it. With multiples
  // 0, 5 and 10, a win of 7 gets the entry of 5, exactly 10 gets the last.
  for (size_t i = 1; i < infos.size(); ++i)
    if (multiple < infos[i].multiple) return infos[i - 1];
  return infos.empty() ? std::nullopt : std::optional(infos.back());
}

std::optional<WinSoundInfo> WinSoundPlayer::GetInfo(int index) const {
  const std::vector<WinSoundInfo>& infos = GetCurrentJukeBox().infos;
  if (infos.empty()) return {};
  return infos.at(std::min(static_cast<size_t>(index), infos.size() - 1));
}

// --- playing

void WinSoundPlayer::Play(const WinSoundInfo& info) {
  if (info.sound) {
    info.sound->PlayWithDuration(info.duration);
    latestPlayTime_ = Clock::Game();
  }
  latestSoundInfo_ = info;
  if (info.useFadeOut) {
    SoundSystem::Instance().TurnDownWholeVolume(kSoundproofDepth, bgmFadeOutDuration,
                                                info.fadeOutVol, SoundProofDepthType::Bgm);
    // With a duration of 5 and a ratio of 0.1 the music starts to rise after 4.5 seconds and is
    // back at 5.
    float fadeIn = info.duration * bgmFadeInBlendingRatio;
    DelayedRestoreWholeVolume(info.duration - fadeIn, fadeIn);
  }
  if (info.stopSound) {
    // Started now but delayed by the whole duration, so that it follows the main sound.
    info.stopSound->delay = info.duration;
    info.stopSound->Play();
  }
}

void WinSoundPlayer::Stop() {
  if (!latestSoundInfo_ || !latestSoundInfo_->sound) return;
  // Clearing the record makes a second Stop do nothing.
  WinSoundInfo info = *std::exchange(latestSoundInfo_, {});
  // Once the duration is over, the closing sound has been started by its own delay and must not
  // play twice.
  if (Clock::Game() < latestPlayTime_ + info.duration) {
    info.sound->Stop();
    if (info.stopSound) {
      info.stopSound->Stop();
      info.stopSound->delay = 0;
      info.stopSound->Play();
    }
  }
  if (info.useFadeOut) {
    // A pending restore would otherwise still fire later, perhaps during the next win.
    StopDelayedRestoreWholeVolume();
    SoundSystem::Instance().RestoreWholeVolume(kSoundproofDepth, 0, 0, SoundProofDepthType::Bgm);
  }
}

void WinSoundPlayer::DelayedRestoreWholeVolume(float delay, float duration) {
  restore_ = StartRoutine(RestoreWholeVolume(delay, duration));
}
void WinSoundPlayer::StopDelayedRestoreWholeVolume() { restore_.Stop(); }

Routine WinSoundPlayer::RestoreWholeVolume(float delay, float duration) {
  co_await Seconds(delay);
  SoundSystem::Instance().RestoreWholeVolume(kSoundproofDepth, duration, 0,
                                             SoundProofDepthType::Bgm);
}

}  // namespace slots
