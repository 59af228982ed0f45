#pragma once
// The requests of the storage box, each under the busy indicator.

#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/GiftBagList.h"

namespace Kavrin::Lobby {
struct GiftBagReward_Ans;
struct GiftBagRewardAll_Ans;
struct TicketReward_Ans;
}  // namespace Kavrin::Lobby

namespace client {

// The server has refused to list or hand over a gift.
struct GiftRewardErrorException : std::runtime_error {
  explicit GiftRewardErrorException(int errorCode);
  Kavrin::ErrorCode ErrorCode;
};
struct SendGiftErrorException : std::runtime_error {
  explicit SendGiftErrorException(int errorCode);
  Kavrin::ErrorCode ErrorCode;
};
// Gifts remain, but only those that must be received one by one.
struct ScratchRewardAllErrorException : std::runtime_error {
  ScratchRewardAllErrorException() : runtime_error("ScratchRewardAllErrorException") {}
};

namespace InventoryTasks {

// Asks how many gifts wait: GiftDatas::GiftCount. A refusal keeps the old count.
Routine GiftCountTask();

// A refusal throws GiftRewardErrorException. Those that take gifts out apply what the player has
// got, refresh the count, and return their answer also if that fails.
Task<Kavrin::GiftBagList> GiftBagListTask(int receivedCnt);  // the page after so many gifts
Task<Msg<Kavrin::Lobby::GiftBagReward_Ans>> GiftRewardTask(int64_t seq, int rewardType);
Task<Msg<Kavrin::Lobby::GiftBagRewardAll_Ans>> GiftRewardAllTask();
Task<Msg<Kavrin::Lobby::TicketReward_Ans>> TicketRewardTask(int64_t seq);

}  // namespace InventoryTasks
}  // namespace client
