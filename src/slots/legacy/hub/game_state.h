#pragma once

namespace client::legacy {

// The states of the older flow. Their names also make its messages: "OnGameStart".
enum class SlotGameState : int32_t {
  None,
  Init,
  MainInit,
  MainReady,
  MainStart,
  GameStart,
  GameRun,
  GameLogic,
  GameBreak,
  GameStop,
  AwardCheck,
  AwardPrize,
  AwardDone,
  JackpotCheck,
  JackpotAward,
  BonusCheck,
  BonusAward,
  BonusStart,
  BonusEnd,
  FreeCheck,
  FreeAward,
  FreeStart,
  FreeEnd,
  GameEnd,
  MainEnd,
  Extend,
  Max,
};
ENUM_NAMES(SlotGameState, None, Init, MainInit, MainReady, MainStart, GameStart, GameRun, GameLogic,
           GameBreak, GameStop, AwardCheck, AwardPrize, AwardDone, JackpotCheck, JackpotAward,
           BonusCheck, BonusAward, BonusStart, BonusEnd, FreeCheck, FreeAward, FreeStart, FreeEnd,
           GameEnd, MainEnd, Extend, Max)

// The argument of those messages.
enum class SlotGameStateEvent : int32_t { NONE, ENTER, RUN, EXIT };

}  // namespace client::legacy
