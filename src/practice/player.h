#pragma once
#include "protocol/Kavrin/UserInfo_VPClient.h"
#include "protocol/Kavrin/UserItem.h"

namespace client::practice {

// What the practice operator keeps of a player. Rules and tests change it.
struct Player {
  Kavrin::UserInfo_VPClient account;
  std::vector<Kavrin::UserItem> items;
};

// A new customer, with something to play with.
Player NewPlayer(const std::string& pid);

}  // namespace client::practice
