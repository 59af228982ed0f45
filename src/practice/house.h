#pragma once
// The games of the practice operator: who may play where, rooms that open, fill and close by
// themselves, and slot machines whose jackpots grow. Tests change it and stop its clock:
//
//   practice::House& house = practice::House::Current();
//   house.isLively = false;
//   house.rooms.clear();
//   house.Open({.gameCode = GAME_CODE_HOLDEM, .channel = 2, .players = 3});

#include "protocol/Kavrin/Baccarat/Road.h"
#include "protocol/Kavrin/ChannelWinning_Info.h"
#include "protocol/Kavrin/GAMEROOM_TYPE.h"
#include "protocol/Kavrin/GameServiceDisplayInfo.h"

namespace client::practice {

// A channel's stake is that of a card game, or the lowest bet of a casino game.
struct Channel {
  int code;
  std::string_view nameKey;
  int64_t stake;
  int64_t min, max;  // the balances that are admitted; max -1: no limit
};

struct Room {
  int64_t rid = 0;
  int gameCode = 0;
  int channel = 0;
  Kavrin::GAMEROOM_TYPE type = Kavrin::GAMEROOM_TYPE::GAMEROOM_TYPE_GOLD;
  int players = 0;
  int password = 0;
  std::string host;                           // who waits there for the player he has invited
  int customMode = 0;                         // of Baccarat
  std::vector<Kavrin::Baccarat::Road> roads;  // of Baccarat
  int seats = 0;                              // 0: as many as the game has
  bool isInPlay = false;                      // a table runs in it, and decides who comes and goes
};

class House {
 public:
  static House& Current() { return RunState<House>(); }
  House();

  bool isLively = true;
  std::vector<Room> rooms;

  static std::vector<Kavrin::GameServiceDisplayInfo> Tiles();  // the games, as the lobby lists them
  static std::vector<Channel> Channels(int gameCode, Kavrin::GAMEROOM_TYPE type);
  static std::optional<Channel> FindChannel(int gameCode, Kavrin::GAMEROOM_TYPE type, int code);
  static Kavrin::ChannelWinning_Info BiggestWin(const Channel& channel);  // of the day
  static int Seats(int gameCode);
  int64_t Jackpot(int64_t atOpening) const;  // of a slot machine, by now

  void Live();  // what has happened since the last look
  std::vector<const Room*> RoomsOf(int gameCode, Kavrin::GAMEROOM_TYPE type) const;
  Room* Find(int64_t rid);
  Room& Open(Room room);
  void EndPlay(int64_t rid);  // the room is left to itself again, or closes if it is empty

 private:
  void LetSomethingHappen();
  int Roll(int sides);

  std::mt19937 random_{7};
  int64_t nextRid_ = 1001;
  double opened_, seen_;
};

}  // namespace client::practice
