// The free games of Vid ur Oredidi, as extensions of four states: the player chooses which way the
// reels travel, the spins bring belts, and the pearl bonus ends the series.
#pragma once
#include "slots/legacy/flow/game_state_machine.h"
#include "slots/legacy/records/game_restore.h"
#include "slots/legacy/themes/vid_ur_oredidi/managers.h"

namespace client::legacy {

class ReelManager;
class VidUrOredidiRestoreInit;

// The first byte of every step that is saved in a series.
inline constexpr uint8_t kSavedDown = 1, kSavedUp = 2;

// A free spin's request carries the direction, and is answered before the reels start.
class VidUrOredidiGameStart : public SlotGameStateExtend {
  COMPONENT(VidUrOredidiGameStart, SlotGameStateExtend)
 public:
  ReelDirection reelDisrection = ReelDirection::DOWN;

  Routine Enter(Ref<SlotGameStateBase> state) override;
  Routine Exit(Ref<SlotGameStateBase>) override { co_await NextFrame(); }
  void Init();
  void OnReelMovingDirection(ReelDirection direction) { reelDisrection = direction; }
};

// The choice of the direction.
class VidUrOredidiFreeGameStart : public SlotGameStateExtend {
  COMPONENT(VidUrOredidiFreeGameStart, SlotGameStateExtend)
 public:
  Ref<VidUrOredidiRestoreInit> vidUrOredidiRestoreInit;
  std::vector<Ref<VidUrOredidiManager>> vidUrOredidiManager;
  ReelDirection reelDisrection = ReelDirection::DOWN;

  Routine Enter(Ref<SlotGameStateBase>) override { co_await NextFrame(); }
  Routine Exit(Ref<SlotGameStateBase> state) override;
  Routine Init();
  void OnFreeMovingSelect(std::string_view value);  // of an arrow, or the countdown's "1" or "2"
  void ButtonSaveData() const;
  static std::string CheckSaveData(const Bytes& data);
  void OnFreeGameEnd();

 private:
  Routine FadeIn();

  Ref<SceneObject> parentVidUrOredidiFreeGame;
  bool isMovingSelectEnd = false;
};

// Drives its managers through each free spin.
class VidUrOredidiFreeGameRun : public SlotGameStateExtend {
  COMPONENT(VidUrOredidiFreeGameRun, SlotGameStateExtend)
 public:
  std::vector<Ref<VidUrOredidiManager>> vidUrOredidiManager;
  ReelDirection reelDisrection = ReelDirection::DOWN;

  Routine Enter(Ref<SlotGameStateBase> state) override;
  Routine Exit(Ref<SlotGameStateBase>) override { co_await NextFrame(); }
  Routine Init() { return Prepare(false); }
  Routine RestoreInit() { return Prepare(true); }
  void OnReelMovingDirection(ReelDirection direction) { reelDisrection = direction; }
  void OnStopReelSpin();
  void OnStopReelSpinAll() { effectLineCount = 0; }
  void OnFreeGameEnd();  // also between two spins
  static void SetMoveSelectReel(const ReelList& reels, ReelDirection direction);

 protected:
  void OnFixedFrame() override;

 private:
  Routine Prepare(bool isRestore);

  Ref<SceneObject> parentVidUrOredidiFreeGame;
  bool isTransitionStart = false;
  int effectLineCount = 0;  // reels that have stopped
};

// Waits for the pearl bonus.
class VidUrOredidiFreeGameEnd : public SlotGameStateExtend {
  COMPONENT(VidUrOredidiFreeGameEnd, SlotGameStateExtend)
 public:
  Ref<VidUrOredidiRestoreInit> vidUrOredidiRestoreInit;
  Ref<VidUrOredidiFreeGameRun> vidUrOredidiFreeGameRun;
  Ref<VidUrOredidiFreeGameStart> vidUrOredidiFreeGameStart;

  Routine Enter(Ref<SlotGameStateBase> state) override;
  Routine Exit(Ref<SlotGameStateBase>) override { co_await NextFrame(); }
  void OnPearlBonusGameEnd() { isPearlBonusGameEnd = true; }

 private:
  bool isPearlBonusGameEnd = false;
};

// Brings a saved step back into those extensions.
class VidUrOredidiRestoreInit : public Component {
  COMPONENT(VidUrOredidiRestoreInit, Component)
 public:
  bool isRestore = false;          // the saved direction counts, and the player is not asked
  bool isGoPearBonusGame = false;  // the free spins are over
  Bytes gameData;
  // None: the first among its children.
  Ref<VidUrOredidiGameStart> vidUrOredidiGameStart;
  Ref<VidUrOredidiFreeGameStart> vidUrOredidiFreeGameStart;
  Ref<VidUrOredidiFreeGameRun> vidUrOredidiFreeGameRun;
  Ref<VidUrOredidiFreeGameEnd> vidUrOredidiFreeGameEnd;

  Routine Init(RestoreDataManager record);

 private:
  Routine GameRun() { return ResumeSpins(true); }
  Routine GameRunAwardPrize() { return ResumeSpins(true); }
  Routine GameDirection() { return ResumeSpins(!gameData.empty()); }
  Routine ResumeSpins(bool hasChosen);
  Routine GamePearlBonus();
  static Routine GameResult();
};

}  // namespace client::legacy
