#pragma once
#include "app/base/command.h"
#include "protocol/Kavrin/LevelDataInfo.h"
#include "protocol/Kavrin/MONEYTYPE.h"

namespace client {

// One for each level that the player gained; MONEYTYPE_GOLD is the level of the poker chips.
struct LevelUpCommand : Command {
  Kavrin::MONEYTYPE LevelType;
  Kavrin::LevelDataInfo LevelDataInfo;
  LevelUpCommand(Kavrin::MONEYTYPE levelType, Kavrin::LevelDataInfo info)
      : LevelType(levelType), LevelDataInfo(std::move(info)) {}
};

struct LevelExpUpCommand : Command {
  Kavrin::MONEYTYPE LevelType;
  int Level;
  float LevelExpRate;  // how full the gauge is, 0 to 1
  LevelExpUpCommand(Kavrin::MONEYTYPE levelType, int level, float rate)
      : LevelType(levelType), Level(level), LevelExpRate(rate) {}
};

}  // namespace client
