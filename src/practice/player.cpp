#include "practice/player.h"

#include "practice/shop/shop.h"

namespace client::practice {

Player NewPlayer(const std::string& pid) {
  Player player;
  player.account.pid = pid;
  player.account.nickName = pid.empty() ? "guest" : pid;
  player.account.money = 1'000'000'000;
  player.account.coin = 100'000'000;
  player.account.crystal = 100;
  player.account.members_limitMoney = Shop::kMoneyLimit;
  player.account.members_limitGold = Shop::kChipLimit;
  player.account.freeChargeCount = player.account.freeChargeMaxCount = 3;
  player.account.vipGrade = 1;
  player.account.level = player.account.pokerChipLevel = player.account.fyxCoinLevel = 1;
  player.account.maxExp = player.account.pokerChipMaxExp = player.account.fyxCoinMaxExp = 200;
  player.account.tutorialComplete = 1;
  return player;
}

}  // namespace client::practice
