#pragma once

#include "protocol/Kavrin/UserInfo_VPClient.h"
#include "protocol/Kavrin/UserItem.h"

namespace client::practice {

// What the practice operator keeps of a player. Rules and tests change it.
struct Player {
  Kavrin::UserInfo_VPClient account;
  std::vector<Kavrin::UserItem> items;
  std::pair<int64_t, std::string> ticket;  // room and token, until the game server has taken it
  int64_t movedFrom = 0;                   // the room that his next quick start avoids
  bool followsInvitation = false;          // he has accepted one, and not yet reached its table
  int lastSlot = 0;
  std::map<int, int> gamesPlayed;  // hands and paid spins, by game
};

// A new customer, with something to play with.
Player NewPlayer(const std::string& pid);

// As several messages carry them.
template <class Balances>
Balances BalancesOf(const Player& player) {
  Balances balances;
  balances.money = player.account.money;
  balances.coin = player.account.coin;
  if constexpr (requires { balances.coinFloat; }) balances.coinFloat = player.account.coinFloat;
  balances.crystal = player.account.crystal;
  balances.crystal_purchase = player.account.crystal_purchase;
  return balances;
}

bool SpendCrystals(Player& player, int crystals);  // the free ones first; false: he has too few

// Slot machines count in bits, a thousand to the chip.
int64_t BitsOf(const Player& player);
void AddBits(Player& player, int64_t amount);

template <class SlotAnswer>
void TellBits(const Player& player, SlotAnswer& answer) {
  answer.coin = player.account.coin;
  answer.bit = player.account.coinFloat;
  answer.goldBank = player.account.goldBank;
  answer.goldBankFloat = player.account.goldBankFloat;
}

}  // namespace client::practice
