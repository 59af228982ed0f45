#pragma once
#include "slots/framework/foundation/sound/sound_player.h"

namespace slots {

// The sound of a win, and how long the win counts up.
struct WinSoundInfo {
  RECORD(WinSoundInfo)
  float multiple = 0;  // the lowest win for it, in total bets
  float duration = 0;
  bool useFadeOut = false;  // turns the music down meanwhile
  float fadeOutVol = 0;
  Ref<SoundPlayer> sound, stopSound;

  std::string name() const { return sound ? sound->object->name : ""; }
};
struct WinSoundJukebox {
  RECORD(WinSoundJukebox)
  std::string id;
  std::vector<WinSoundInfo> infos;  // by rising multiples; the first also covers what is below it
};

// Chooses win sounds by the size of the win, and plays them while the win counts up. Machines
// switch between its tables.
class WinSoundPlayer : public Component {
  COMPONENT(WinSoundPlayer, Component)
 public:
  float bgmFadeOutDuration = 0.1f;
  float bgmFadeInBlendingRatio = 0.1f;
  std::vector<WinSoundJukebox> jukeboxes{1};
  int jukeboxIndex = 0;

  void SelectJukeBox(int index);  // past the last: the last
  const WinSoundJukebox& GetCurrentJukeBox() const;
  // None where the table is empty. Big wins and jackpots have none.
  std::optional<WinSoundInfo> GetInfo(int64_t winCoins, int64_t totalbet) const;
  std::optional<WinSoundInfo> GetInfo(float multiple) const;
  std::optional<WinSoundInfo> GetInfo(int index) const;
  std::optional<WinSoundInfo> GetInfo(WinGrade) const { return {}; }
  std::optional<WinSoundInfo> GetJackpotInfo(int /*jackpotGrade*/) const { return {}; }
  void Play(const WinSoundInfo& info);
  void Stop();                                                  // early, with its closing sound
  void DelayedRestoreWholeVolume(float delay, float duration);  // of the music
  void StopDelayedRestoreWholeVolume();

 protected:
  void OnStarted() override;

 private:
  void OnWinCoins(int64_t coins, float duration, WinGrade grade, bool coinInit);
  Routine RestoreWholeVolume(float delay, float duration);

  Ref<SlotMachine> slotMachine_;
  std::optional<WinSoundInfo> latestSoundInfo_;
  double latestPlayTime_ = 0;
  RoutineHandle restore_;
};

}  // namespace slots
