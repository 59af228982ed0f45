#pragma once
#include "slots/legacy/hub/extension.h"

namespace client::legacy {

class SlotGameController;
class SlotGameControllerFreeBase;

// An extension that takes over the entry or the exit also has to switch the reels.
class SlotGameControllerFreeExtension : public Extension {
  EXTENSION(SlotGameControllerFreeExtension, Extension)
 public:
  Ref<SlotGameControllerFreeBase> freeController;

  virtual Routine WinFreeGameCount(int) { co_return; }
  virtual Routine InitFreeGameCount(int) { co_return; }
  virtual Routine UpdateFreeGameCount(int) { co_return; }
  virtual Routine UpdateFreeGameMultiplier(int) { co_return; }
  virtual Routine UpdateScatterEvent(float /*delayTime*/, int /*winFreeCount*/,
                                     int /*totalFreeCount*/, bool /*isMain*/) {
    co_return;
  }
  virtual Routine FreeGameEnter() { co_return; }
  virtual Routine FreeGameExit() { co_return; }
  virtual void SaveFreeGame(const Bytes&) {}
  virtual void UseMainStrips() {}
  HOOKS(SlotGameControllerFreeExtension, WinFreeGameCount, InitFreeGameCount, UpdateFreeGameCount,
        UpdateFreeGameMultiplier, UpdateScatterEvent, FreeGameEnter, FreeGameExit, SaveFreeGame,
        UseMainStrips)
};

// Keeps the counters of a series of free games, as the flow hands them over from the server.
class SlotGameControllerFreeBase : public Component {
  COMPONENT(SlotGameControllerFreeBase, Component)
 public:
  Ref<SlotGameController> gameController;
  Ref<SlotGameControllerFreeExtension> extension;
  int WinCount = 0;       // by the last award
  int FreeGameCount = 0;  // left
  int FreeGameMultiplier = 0;
  int64_t FreeGameTotalScore = 0;
  bool IsPlayingScatterEvent = false;

  virtual Routine StartFreeGame(int count);
  virtual Routine StopFreeGame();
  virtual Routine UpdateScatterEvent(float delayTime, int winFreeCount, int totalFreeCount,
                                     bool isMain);
  virtual Routine InitFreeGameCount(int count);
  virtual Routine WinFreeGameCount(int count);
  virtual Routine UpdateFreeGameCount(int count);
  virtual Routine UpdateFreeGameMultiplier(int multiplier);
  virtual Routine FreeGameEnter();
  virtual Routine FreeGameExit();
  virtual void SaveFreeGame(const Bytes& freeGameData);
  virtual void UseMainStrips();

  void InitFreeGame();
  void AddFreeGameScore(int64_t score) { FreeGameTotalScore += score; }
  void UseMainReel();
  void UseFreeReel();
};

}  // namespace client::legacy
