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

struct Tally {
  RECORD(Tally)
  int rounds = 0, wins = 0, loses = 0;
  int64_t highestPrize = 0, profit = 0;

  void Book(int64_t gain) {
    highestPrize = std::max(highestPrize, gain);
    profit += gain;
  }
};

// What a player has done in one game and for one currency.
struct Career {
  RECORD(Career)
  Tally total, today;
  int64_t day = 0;  // that `today` tells of
  int winsInARow = 0, longestStreak = 0;
};
using Careers = std::map<std::string, Career>;  // by game, currency and mode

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
