#pragma once
// Restoring an interrupted game. For the saved step there is a worker, which puts the screen and
// the hub where they were; the flow then goes on from there without asking the server again.
#include "slots/legacy/host/out_game.h"
#include "slots/legacy/host/restore_record.h"
#include "slots/legacy/hub/bonus_controller.h"

namespace client::legacy {

class ReelManager;
class ReelSprite;
class SlotGameButtonState;
class SlotGameController;
class SlotGameReelEventStandard;
class SlotGameStateMainInit;

// What a bonus game gets with "RestartBonusGame".
struct SlotInfoRestoreDataBonus {
  std::vector<uint8_t> bonusGameData;  // what it had saved
  SlotBonusGameInfo slotBonusGameInfo;
};

class SlotGameRestoreBase : public Component {
  COMPONENT(SlotGameRestoreBase, Component)
 public:
  using CellEvents = std::vector<std::vector<int64_t>>;  // by reel and row

  template <class Worker>
  static Ref<SlotGameRestoreBase> Make() {
    return SceneObject::Create("CurrentRestore")->AddComponent<Worker>();
  }

  virtual void OnInit(Ref<SlotGameController> controller);
  // On the older flow.
  virtual void OnInit(Ref<SlotGameController> controller, Ref<SlotGameStateMainInit> mainInit,
                      Ref<SlotGameButtonState> buttonState);
  virtual Routine OnRestoreGame();

  // Classic machines save their cells at the end of a step's data.
  virtual std::vector<std::vector<int>> GetDisplaySymbolParse(std::span<const uint8_t> data) const;

 protected:
  // --- money, without a count-up
  virtual void OnAddScore(int64_t score);
  virtual void OnAddFreeGameScore();        // all before the saved free game
  virtual void OnAddFreeGameScoreResult();  // with it

  // --- reels
  virtual void OnRestoreReel(bool isMain, bool isShown);
  virtual void OnRestoreChangeWildSymbol(const CellEvents& events, bool isMain);
  virtual void OnRestoreAttachWild(bool isMain);
  virtual Routine OnRestoreVidUrOredidiWild();
  virtual Routine OnRestoreRaruvIrazerevWild();
  virtual void OnRestoreReelEvent();
  virtual void OnPlayBonusScatter(SlotGameReelEventStandard& standard);
  virtual Routine OnStopBonusScatter(Ref<SlotGameReelEventStandard> standard);
  virtual void OnRestoreStickWild();
  virtual void OnRestoreBlockWild();
  virtual void OnRestoreMultiplier();

  // Into the free games. Recalculated, their count is without those that the result has won.
  Routine OnFreeGameSetting(bool recalculate);
  void TakeMainResult();
  // Lets the bonus game go on from what it has saved. False where the design has none.
  bool RestartBonusGame(std::vector<double> extra = {});

  RestoreDataManager& Record() const;
  const SlotInfoGameStart& Result() const;  // the current one
  ReelManager& Reels(bool isMain) const;

  Ref<SlotGameController> gameController;
  Ref<SlotGameStateMainInit> slotGameStateMainInit;
  Ref<SlotGameButtonState> slotGameButtonState;
  std::optional<OutGameQuest> outGameQuest;

 private:
  static void SetCell(ReelSprite& cell, int symbol, bool withView);
};

}  // namespace client::legacy

// A worker for a saved step, or for several.
#define RESTORE_WORKER(Self, Super)   \
  class Self : public Super {         \
    COMPONENT(Self, Super)            \
   public:                            \
    Routine OnRestoreGame() override; \
  };
