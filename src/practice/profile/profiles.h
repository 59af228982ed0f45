#pragma once
// What the practice operator keeps of a player's profile and settings.

#include "practice/operator.h"
#include "protocol/Kavrin/ClientOptionModel.h"
#include "protocol/Kavrin/Lobby/Login_Ans.h"
#include "protocol/Kavrin/UserPeriodicItem.h"

namespace client::practice {

// The player's own choices. They are saved in the data folder, and so hold in the next run too.
struct Choices {
  RECORD(Choices)
  std::string nickname;  // empty: none chosen
  int avatar = 1501, frame = 0, deck = 2500;
  Kavrin::ClientOptionModel option;
  bool allowsExchange = true;
  std::string secondPassword;  // a salted one-way check of it; empty: none
};

class Profiles {
 public:
  static Profiles& Current() { return RunState<Profiles>(); }
  Profiles();

  bool nextIsNameless = false;  // the next player who signs in has to choose a nickname

  Choices& Of(const Player& player);
  std::vector<Kavrin::UserPeriodicItem>& Equipment(
      const Player& player);  // avatars, frames and decks
  void Erase(const Player& player);
  void Save() const;
  // Completes the answer to a login.
  void SignIn(Player& player, Kavrin::Lobby::Login_Ans& answer);

 private:
  std::map<std::string, Choices> choices_;
  std::map<std::string, std::vector<Kavrin::UserPeriodicItem>> equipment_;
};

// Avatars, frames and decks, and what a membership brings.
std::vector<Kavrin::UserPeriodicItem> PeriodicBagOf(const Player& player);

}  // namespace client::practice
