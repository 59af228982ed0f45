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

}  // namespace client::practice
