#pragma once
// The wheel, the wild effects and the jackpot of the older flow are driven by the
// themes that use them. These components do the least of that for the stand-in designs, which have
// no theme.
#include "slots/legacy/bonus/wheel/pieces.h"
#include "slots/legacy/features/wild_effects.h"
#include "slots/legacy/flow/game_state_machine.h"
#include "slots/legacy/states/states.h"

namespace client::legacy {

class WheelPieceLEDSoundManager;
struct SlotInfoRestoreDataBonus;

// A bonus game: the player turns the wheel once for each win of the bonus list. It saves the number
// of spins that were paid.
class StandInWheelBonus : public Component {
  COMPONENT(StandInWheelBonus, Component)
 public:
  Ref<SceneObject> root, spinButton;
  Ref<BaseWheelRotator> rotator;
  Ref<WheelPieceLEDSoundManager> leds;

  void StartBonusGame(const SlotBonusGameInfo& start) { StartRoutine(Play(start, 0)); }
  void RestartBonusGame(const SlotInfoRestoreDataBonus& data);
  void OnTurn() { spinButton->SetActive(false); }
  void OnAnswered() { isAnswered_ = true; }

 private:
  Routine Play(SlotBonusGameInfo start, size_t paidSpins);
  Routine Turn(int64_t point);
  Routine Ask(Ref<SceneObject> hub, std::string message, int64_t amount);

  bool isAnswered_ = false;
};

// Stands before a bonus game that pays jackpots, and adds their amounts to what it is started with.
class StandInJackpotAmounts : public Component {
  COMPONENT(StandInJackpotAmounts, Component)
 public:
  Ref<SceneObject> game;

  void StartBonusGame(const SlotBonusGameInfo& start);
  void RestartBonusGame(SlotInfoRestoreDataBonus data);
  void SendMessageOnGameEnd() { game->SendMessage("SendMessageOnGameEnd"); }
};

// Counts a jackpot up on the older flow, behind the result panel. Closing that ends the count.
class StandInJackpot : public SlotGameStateExtend {
  COMPONENT(StandInJackpot, SlotGameStateExtend)
 public:
  Routine Enter(Ref<SlotGameStateBase> state) override;
  void OnPanelClosed() { isPanelOpen_ = false; }

 protected:
  void OnStarted() override;

 private:
  bool isPanelOpen_ = false;
};

// Shows the attached wilds of a spin on the older flow, before its wins are checked.
class StandInWildEffects : public SlotGameStateExtend {
  COMPONENT(StandInWildEffects, SlotGameStateExtend)
 public:
  Ref<WildBlockEffect> blocks;
  Ref<WildThrowingEffect> throws;
  WildEffectStyle style = WildEffectStyle::RARUV_IRAZEREV;

  Routine Enter(Ref<SlotGameStateBase> state) override;

 protected:
  void OnStarted() override;
};

}  // namespace client::legacy
