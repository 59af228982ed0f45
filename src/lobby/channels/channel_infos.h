#pragma once
// Channels as the lobby shows them, made from what the lobby server configures.

#include "app/base/held.h"
#include "protocol/Kavrin/ChannelCriterion.h"
#include "protocol/Kavrin/ChannelJackpot_Info.h"
#include "protocol/Kavrin/ChannelRankInfo.h"
#include "protocol/Kavrin/ChannelWinning_Info.h"
#include "protocol/Kavrin/GameServiceDisplayInfo.h"
#include "protocol/Kavrin/Taisai/TJACKPOT_TYPE.h"

namespace client {

struct CardChannelInfo {
  int gameCode = 0;
  int channelCode = 0;
  std::string channelName;
  int8_t channel_type = 0;
  int jp_enable = 0;
  int64_t min = 0, max = 0;  // the balance that admits; max -1: no upper limit
  int8_t show_order = 0;
  int64_t smallBlind = 0;
  int64_t seed = 0;  // the stake
  std::vector<Kavrin::ChannelRankInfo> rankInfoList;
  std::vector<Kavrin::ChannelJackpot_Info> jackpot_list;
  std::vector<Kavrin::ChannelWinning_Info> winning_list;
};

struct CasinoChannelInfo {
  int GameCode = 0;
  int channelCode = 0;
  std::string channelName;
  int64_t minChips = 0, maxChips = 0;  // maxChips -1: no upper limit
  int64_t minBet = 0, maxBet = 0;
  int16_t channelType = 0;
  int16_t displayOrder = 0;
  int customMode = 0;  // BaccaratCustomMode
  std::vector<Kavrin::ChannelWinning_Info> winning_list;
  Kavrin::ChannelCriterion channelCriterion;
  Kavrin::Taisai::TJACKPOT_TYPE jackpotType{};
  std::vector<Kavrin::ChannelJackpot_Info> jackpot_list;
};

// An entry of the poker-chip channel view: a card channel or a casino channel.
struct PokerChipChannelData {
  Held<CardChannelInfo> CardGameChannel;
  Held<CasinoChannelInfo> CasinoGameChannel;
};
struct FyxCoinChannelData {
  Held<CardChannelInfo> CardGameChannel;
};

// A tile of the main lobby.
struct GameDisplayInfo {
  std::vector<Kavrin::GameServiceDisplayInfo> List;
};

}  // namespace client
