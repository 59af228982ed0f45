#pragma once
// The states of the older flow for what a spin wins besides its lines: a jackpot, a bonus game and
// free games, in this order.
#include "slots/legacy/flow/game_state_machine.h"

namespace client::legacy {

class SlotGameStateJackpotCheck : public SlotGameStateBase {
  COMPONENT(SlotGameStateJackpotCheck, SlotGameStateBase)
 public:
  SlotGameState winJackpotState = SlotGameState::JackpotAward;
  Ref<SlotGameStateBase> replaceWinJackpotState;
  SlotGameState baseNextState = SlotGameState::BonusCheck;
  Ref<SlotGameStateBase> replacebaseNextState;

  SlotGameStateJackpotCheck() : Base(SlotGameState::JackpotCheck) {}
  Routine Run() override;
};

FLOW_STEP(SlotGameStateJackpotAward, JackpotAward, BonusCheck)

class SlotGameStateBonusCheck : public SlotGameStateBase {
  COMPONENT(SlotGameStateBonusCheck, SlotGameStateBase)
 public:
  SlotGameState winBonusState = SlotGameState::BonusAward;
  Ref<SlotGameStateBase> replaceWinBonusState;
  SlotGameState failBonusState = SlotGameState::FreeCheck;
  Ref<SlotGameStateBase> replaceFailBonusState;

  SlotGameStateBonusCheck() : Base(SlotGameState::BonusCheck) {}
  Routine Run() override;
};

FLOW_STEP(SlotGameStateBonusAward, BonusAward, BonusStart)
// Stays until the bonus game reports its end to the hub.
FLOW_STEP(SlotGameStateBonusStart, BonusStart, None)
FLOW_STEP(SlotGameStateBonusEnd, BonusEnd, FreeCheck)

class SlotGameStateFreeCheck : public SlotGameStateBase {
  COMPONENT(SlotGameStateFreeCheck, SlotGameStateBase)
 public:
  SlotGameState winFreeState = SlotGameState::FreeAward;
  Ref<SlotGameStateBase> replaceWinFreeState;
  SlotGameState failFreeState = SlotGameState::AwardPrize;
  Ref<SlotGameStateBase> replaceFailFreeState;

  SlotGameStateFreeCheck() : Base(SlotGameState::FreeCheck) {}
  Routine Run() override;
};

// Free games were won: the first of a series, or more during one.
class SlotGameStateFreeAward : public SlotGameStateBase {
  COMPONENT(SlotGameStateFreeAward, SlotGameStateBase)
 public:
  SlotGameState freeStartState = SlotGameState::FreeStart;
  Ref<SlotGameStateBase> replaceFreeStartState;
  SlotGameState freeContinueState = SlotGameState::AwardPrize;
  Ref<SlotGameStateBase> replaceFreeContinueState;

  SlotGameStateFreeAward() : Base(SlotGameState::FreeAward) {}
  Routine Run() override;
};

FLOW_STEP(SlotGameStateFreeStart, FreeStart, GameEnd)
FLOW_STEP(SlotGameStateFreeEnd, FreeEnd, GameEnd)

}  // namespace client::legacy
