#pragma once
// What the practice operator keeps of a player's safe and limits.

#include "practice/operator.h"
#include "protocol/Kavrin/LawLimitMoneyInfo.h"
#include "protocol/Kavrin/Lobby/Login_Ans.h"

namespace client::practice {

struct Safe {
  RECORD(Safe)
  static constexpr int64_t kMoneyLimit = 5'000'000'000, kCoinLimit = 50'000'000;
  static constexpr int kAttempts = 5;

  int64_t money = 0, coin = 0;
  std::string password;  // a salted one-way check of it; empty: the player has no safe
  int wrongPasswords = 0;
  bool isOpen = false;
};

struct Safeguards {
  Safe safe;
  int64_t dailyLossLimit = 330'000'000'000'000;
  int limitChanges = 0;
  std::vector<Kavrin::LawLimitMoneyInfo> losses;
};

Safeguards& SafeguardsOf(const Player& player);
// Completes the answer to a login, and has the state of the second password follow it.
void SignInSafeguards(Session& client, Kavrin::Lobby::Login_Ans& answer);

}  // namespace client::practice
