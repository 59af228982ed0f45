/*
 * Sets up a new player's account and does the arithmetic for balances split over two fields:
 * crystals into free and purchased, chips into whole chips and bits.
 */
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
  player.account.members_limitGoldBank = 10'000'000;
  player.account.freeChargeCount = player.account.freeChargeMaxCount = 3;
  player.account.vipGrade = 1;
  player.account.level = player.account.pokerChipLevel = 1;
  // Follows LevelAfter, where a level's exp is a hundred times the next level: 200 at level 1, 300
  // at level 2.
  player.account.maxExp = player.account.pokerChipMaxExp = 200;
  player.account.fyxCoinLevel = 2;  // a client that mixes the two up is found out
  player.account.fyxCoinMaxExp = 300;
  player.account.tutorialComplete = 1;
  return player;
}

// The total is checked first, so a refusal changes nothing. With 3 free and 10 purchased, a price
// of 5 takes 3 and 2.
bool SpendCrystals(Player& player, int crystals) {
  Kavrin::UserInfo_VPClient& account = player.account;
  if (account.crystal + account.crystal_purchase < crystals) return false;
  const int free = std::min(account.crystal, crystals);
  account.crystal -= free;
  account.crystal_purchase -= crystals - free;
  return true;
}

int64_t BitsOf(const Player& player) {
  return player.account.coin * 1000 + player.account.coinFloat;
}

// Both fields are worked out anew from the sum, which settles carry and borrow: 5 chips and 250
// bits less 300 bits is 4950, so 4 and 950.
void AddBits(Player& player, int64_t amount) {
  const int64_t bits = BitsOf(player) + amount;
  player.account.coin = bits / 1000;
  player.account.coinFloat = static_cast<int>(bits % 1000);
}

}  // namespace client::practice
