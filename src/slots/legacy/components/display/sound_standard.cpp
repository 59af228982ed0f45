/*
 * Turns reel stops and state changes into short sounds and music. A reel stop first tries the clip
 * set for that reel and falls back on a named sound, which goes through the AudioPlayer to the
 * pool; the pool only raises OnPlay with the path. The newer machines' extension asks the flow
 * which state has begun, while the older one is handed a state and a begin flag. Both leave the
 * music itself to the scene's sound controller.
 */
#include "slots/legacy/components/display/sound_standard.h"

#include "slots/legacy/host/out_game.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_event_standard.h"
#include "slots/legacy/states/states.h"

namespace client::legacy {

FIELDS(AudioPlayer, path, soundNames)
FIELDS(SlotGameSoundExtensionCommon, audioReelSource, slotGameReelEventStandard)
FIELDS(SlotMachineGameSoundExtensionStandard, controller)
METHODS(SlotMachineGameSoundExtensionStandard, PlayReelStopSoundDefault, OnStateBegin, OnStateEnd)
FIELDS(SlotGameSoundExtensionStandard)
METHODS(SlotGameSoundExtensionStandard, PlayReelStopSoundDefault)
FIELDS(SlotGameSoundStandard)

int SoundEffectPool::Load(std::string path) {
  // Ids count up from 1 and are not reused, so an id kept after Unload finds nothing instead of
  // another sound.
  paths_[++lastId_] = std::move(path);
  return lastId_;
}

void SoundEffectPool::Play(int id) {
  if (auto found = paths_.find(id); found != paths_.end()) OnPlay.Raise(found->second);
}

void AudioPlayer::OnStarted() {
  // The ids stand in the order of the names, which lets Play by name work through the position.
  // The names must not change after this.
  for (const std::string& name : soundNames)
    soundIds.push_back(SoundEffectPool::Current().Load(path + name));
}

void AudioPlayer::OnDestroyed() {
  for (int id : soundIds) SoundEffectPool::Current().Unload(id);
}

void AudioPlayer::Play(int index) {
  if (index >= 0 && index < std::ssize(soundIds) && OutGameInterface::IsSound())
    SoundEffectPool::Current().Play(soundIds[index]);
}

void AudioPlayer::Play(std::string_view name) {
  // A name that is not listed gives the position past the end, and the range check drops it: with
  // three names that is 3.
  Play(static_cast<int>(std::ranges::find(soundNames, name) - soundNames.begin()));
}

void SlotGameSoundExtensionCommon::OnCreated() { audioPlayer = FindInScene<AudioPlayer>(); }

// True means that the clip has been played and the caller adds no usual sound. The clip list may
// be shorter than the row of reels.
bool SlotGameSoundExtensionCommon::PlaySpecialStop(int reelIndex) {
  if (reelIndex < 0 || reelIndex >= std::ssize(reelBreakClips) || !reelBreakClips[reelIndex])
    return false;
  audioReelSource->PlayOneShot(reelBreakClips[reelIndex]->clip);
  return true;
}

bool SlotGameSoundExtensionCommon::PlayNamed(ReelStopSoundType type) {
  static constexpr std::array<std::string_view, 6> ReelBreakNames{
      "Reel_stop_A", "Reel_stop_B", "Reel_stop_C", "Wild_Boost_stop", "Respin2x", "Respin3x"};
  // None is 0, so the names lie one lower than the types: ReelStop_C is 3 and finds index 2, while
  // None gives -1 and is refused.
  int index = static_cast<int>(type) - 1;
  if (index < 0 || index >= std::ssize(ReelBreakNames)) return false;
  // The result says whether the type has a name, not whether it was heard: without a player it is
  // still true.
  if (audioPlayer) audioPlayer->Play(ReelBreakNames[index]);
  return true;
}

// --- the newer machines

void SlotMachineGameSoundExtensionStandard::PlayReelStopSound(int index) {
  // A special clip leaves the one-shot type waiting for the next stop, since it is cleared only
  // after its own sound.
  if (PlaySpecialStop(index)) return;
  if (OneShotReelBreakType == ReelStopSoundType::None)
    PlayReelStopSoundDefault();
  else if (PlayNamed(OneShotReelBreakType))
    OneShotReelBreakType = ReelStopSoundType::None;
}

void SlotMachineGameSoundExtensionStandard::OnStateBegin(Ref<StateMachine> machine) {
  const StateMachine& flow = *machine;
  SlotGameSoundBase& sound = *Hub().sound;
  // With NO_BONUSBGM the start of a bonus leaves the music on, and its end restarts it only if
  // IsBgmStaying is false. Without the flag the music stops at the start and always restarts at
  // the end.
  bool bonusHasMusic = !UseFunc(Flag::NO_BONUSBGM);
  // The result panel of a bonus game has stopped the music even where that goes on through the
  // game.
  if (flow.IsIn<SlotMachineStateMainInit>() ||
      (flow.IsIn<SlotMachineStateBonusGameEnd>() && (bonusHasMusic || !sound.IsBgmStaying()))) {
    sound.PlayCurrentBgm();
    Hub().IsFreeGame ? sound.PlayFreeCoinBgm() : sound.PlayMainCoinBgm();
  } else if (flow.IsIn<SlotMachineStateGameRun>()) {
    sound.PlayCurrentReelBgm();
  } else if (flow.IsIn<SlotMachineStateGameStop>() && !UseFunc(Flag::CLASSIC_SPIN_WITH_WHEEL)) {
    sound.StopReelBgm();
  } else if (flow.IsIn<SlotMachineStateFreeGameStart>()) {
    sound.StopAndPlayFreeBgm();
    sound.PlayFreeCoinBgm();
  } else if (flow.IsIn<SlotMachineStateFreeGameEnd>()) {
    sound.StopAndPlayMainBgm();
    sound.PlayMainCoinBgm();
  } else if (flow.IsIn<SlotMachineStateBonusGameStart>() && bonusHasMusic) {
    sound.audioBgmSource->Stop();
  }
}

// --- the older machines

void SlotGameSoundExtensionStandard::PlayReelStopSound(int index) {
  if (!PlaySpecialStop(index)) PlayReelStopSoundDefault();
}

void SlotGameSoundExtensionStandard::PlayReelStopSoundDefault() {
  auto type = static_cast<ReelStopSoundType>(ReelBreakType);
  // Type 3 would have a name in the shared list, but it is held back here. Zero and negative
  // values pass this test and are refused by PlayNamed.
  if (type <= ReelStopSoundType::ReelStop_B) PlayNamed(type);
}

void SlotGameSoundExtensionStandard::SetState(SlotGameState state, bool begin) {
  using enum SlotGameState;
  SlotGameSoundBase& sound = *soundController;
  bool isSilent = !sound.IsBgmStaying();
  if (begin) {
    if (state == MainInit || (state == MainEnd && isSilent)) sound.PlayMainBgm();
    if (state == GameRun) sound.PlayCurrentReelBgm();
    if (state == GameStop) sound.StopReelBgm();
    if (state == BonusStart || state == FreeStart) sound.StopBgm();
  } else {
    // Brings back the music that the start of the bonus or of the free games has stopped.
    if (state == BonusEnd || state == FreeEnd) sound.PlayCurrentBgm();
    if (state == FreeStart && isSilent) sound.PlayFreeBgm();
  }
}

}  // namespace client::legacy
