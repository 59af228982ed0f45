#pragma once
#include "slots/legacy/flow/game_state_machine.h"

namespace client::legacy {

class MovementFreeGame;

// Raruv Irazerev: each free spin may bring an award, which a board presents once the reels rest.
// This hangs the board into the flow, and moves the jackpot panel out of the way of features.
class RaruvIrazerevFreeGame : public SlotGameStateExtend {
  COMPONENT(RaruvIrazerevFreeGame, SlotGameStateExtend)
 public:
  int version = 2;  // of the designs that it understands

  void SetRaruvIrazerev();
  Routine Enter(Ref<SlotGameStateBase> state) override;
  Routine Exit(Ref<SlotGameStateBase> state) override;
  void OnHideJackpot();
  void OnShowJackpot();
  Routine OnFreeGameStart();
  Routine InitFreeGame();  // hands the spin's award to the board
  Routine ShowAward();
  Routine OnFreeGameEnd();

 private:
  void InitRaruvIrazerev();
  void SizeJackpotCanvas();

  Ref<MovementFreeGame> movementFreeGame;  // none: the free games are plain
  std::vector<int64_t> spinList, wildList, scoreList;
  Ref<SceneObject> jackpot;
};

}  // namespace client::legacy
