/*
 * Models where a player can be as small classes that carry a depth, a name and, for channels and
 * games, a game code. Locator keeps them in a stack: a push first asks Validation, then drops the
 * places of equal or greater depth, so the depths 100, 200 and 300 leave room for one lobby, one
 * channel and one game. Other navigation code finds places by dynamic cast to a class, so the
 * inheritance itself carries meaning: giving a place another base changes which questions about
 * the player's position it answers.
 */
#pragma once
// The places where a player can be.

#include "app/data/game_code.h"
#include "protocol/Kavrin/Baccarat/BaccaratCustomMode.h"

namespace client {

// Declared but not included, as locator.h itself includes this header.
class Locator;

// Being polymorphic is what lets Locator's Contain, FindLast and Convert tell the places apart by
// dynamic cast.
struct ILocation {
  virtual ~ILocation() = default;
  virtual int Depth() const = 0;
  virtual const std::string& Name() const = 0;
  virtual bool Validation(const Locator& locator) const = 0;  // may it be pushed there
  virtual std::string ToString() const = 0;
};
// Separate from ILocation because places such as the login have no game. Channels and games both
// implement it, so a search for this interface finds either.
struct ILocation_GameRelatedData {
  virtual ~ILocation_GameRelatedData() = default;
  virtual int GameCode() const = 0;
};
// Shared by the Baccarat channel and the Baccarat table. Each object has a mode of its own, so
// changing the channel's does not change the table's.
struct ILocation_BaccaratModeData {
  using Mode = Kavrin::Baccarat::BaccaratCustomMode;
  // Not const: LocatorHelper::SetBaccaratCustomMode changes it on a channel that is already in the
  // stack.
  Mode CustomMode;

  explicit ILocation_BaccaratModeData(Mode mode) : CustomMode(mode) {}
  virtual ~ILocation_BaccaratModeData() = default;
  bool IsClassic() const { return CustomMode == Mode::Classic; }
};

// Depth and name are fixed at construction. Validation accepts any stack unless a derived class
// overrides it, which is how start-up places and main lobbies can begin an empty stack.
class Location : public ILocation {
 public:
  Location(int depth, std::string name) : _depth(depth), _name(std::move(name)) {}
  int Depth() const override { return _depth; }
  const std::string& Name() const override { return _name; }
  bool Validation(const Locator&) const override { return true; }
  std::string ToString() const override;  // the name of its class

 private:
  int _depth;
  std::string _name;
};

// --- start-up and main lobbies: 100
struct Location_BI : Location {
  Location_BI() : Location(100, "BI") {}
};
struct Location_Grade : Location {
  Location_Grade() : Location(100, "Grade") {}
};
struct Location_Login : Location {
  Location_Login() : Location(100, "Login") {}
};
struct Location_Lobby : Location {
  // Derived lobbies pass their own name and share the depth, so pushing one lobby clears the whole
  // stack beneath it, channels and games included.
  explicit Location_Lobby(std::string name = "Lobby") : Location(100, std::move(name)) {}
};
struct Location_Lobby_Slot : Location_Lobby {
  Location_Lobby_Slot() : Location_Lobby("Lobby_Slot") {}
};
struct Location_Lobby_FyxCoin : Location_Lobby {
  Location_Lobby_FyxCoin() : Location_Lobby("Lobby_FyxCoin") {}
};
struct Location_Lobby_PokerChip : Location_Lobby {
  Location_Lobby_PokerChip() : Location_Lobby("Lobby_PokerChip") {}
};

// --- a game's channels: 200, above a main lobby
struct Location_Lobby_Channel : Location {
  // At 200 a channel replaces the former channel and any game above it, while the main lobby at
  // 100 stays.
  explicit Location_Lobby_Channel(std::string name) : Location(200, std::move(name)) {}
  bool Validation(const Locator& locator) const override;
};
// LocatorHelper tells a main lobby from a channel by this class, and reads the channel's game code
// through it. A channel derived straight from Location_Lobby_Channel would be missed by both.
class Location_Lobby_Channel_Table : public Location_Lobby_Channel,
                                     public ILocation_GameRelatedData {
 public:
  Location_Lobby_Channel_Table(std::string name, int gameCode)
      : Location_Lobby_Channel(std::move(name)), _gameCode(gameCode) {}
  int GameCode() const override { return _gameCode; }

 private:
  int _gameCode;
};
struct Location_Lobby_Channel_SPoker : Location_Lobby_Channel_Table {
  Location_Lobby_Channel_SPoker()
      : Location_Lobby_Channel_Table("Lobby_Channel_SPoker", GAME_CODE_POKER) {}
};
struct Location_Lobby_Channel_Badugi : Location_Lobby_Channel_Table {
  Location_Lobby_Channel_Badugi()
      : Location_Lobby_Channel_Table("Lobby_Channel_Badugi", GAME_CODE_BADUKI) {}
};
struct Location_Lobby_Channel_NPoker : Location_Lobby_Channel_Table {
  Location_Lobby_Channel_NPoker()
      : Location_Lobby_Channel_Table("Lobby_Channel_NPoker", GAME_CODE_NEWPOKER) {}
};
struct Location_Lobby_Channel_Holdem : Location_Lobby_Channel_Table {
  Location_Lobby_Channel_Holdem()
      : Location_Lobby_Channel_Table("Lobby_Channel_Holdem", GAME_CODE_HOLDEM) {}
};
// Has the mode besides the code, and adds it in brackets to its log text, since the class name
// alone would not show it.
struct Location_Lobby_Channel_Baccarat : Location_Lobby_Channel_Table, ILocation_BaccaratModeData {
  explicit Location_Lobby_Channel_Baccarat(Mode mode)
      : Location_Lobby_Channel_Table("Lobby_Channel_Baccarat", GAME_CODE_BACCARAT),
        ILocation_BaccaratModeData(mode) {}
  std::string ToString() const override;
};
struct Location_Lobby_Channel_Blackjack : Location_Lobby_Channel_Table {
  Location_Lobby_Channel_Blackjack()
      : Location_Lobby_Channel_Table("Lobby_Channel_Blackjack", GAME_CODE_BLACKJACK) {}
};
struct Location_Lobby_Channel_Taisai : Location_Lobby_Channel_Table {
  Location_Lobby_Channel_Taisai()
      : Location_Lobby_Channel_Table("Lobby_Channel_Taisai", GAME_CODE_TAISAI) {}
};

// --- in a game: 300, a table above its own channels
class Location_InGame : public Location, public ILocation_GameRelatedData {
 public:
  // At 300 a game lies on top of its channel, and pushing another game drops the first.
  Location_InGame(std::string name, int gameCode)
      : Location(300, std::move(name)), _gameCode(gameCode) {}
  int GameCode() const override { return _gameCode; }

 private:
  int _gameCode;
};
// Lobby_PokerChip > Lobby_Channel_SPoker in the stack admits this place. With the Badugi channel
// there instead, Validation is false and Push throws.
struct Location_InGame_SPoker : Location_InGame {
  Location_InGame_SPoker() : Location_InGame("InGame_SPoker", GAME_CODE_POKER) {}
  bool Validation(const Locator& locator) const override;
};
struct Location_InGame_Badugi : Location_InGame {
  Location_InGame_Badugi() : Location_InGame("Badugi", GAME_CODE_BADUKI) {}
  bool Validation(const Locator& locator) const override;
};
struct Location_InGame_NPoker : Location_InGame {
  Location_InGame_NPoker() : Location_InGame("NPoker", GAME_CODE_NEWPOKER) {}
  bool Validation(const Locator& locator) const override;
};
struct Location_InGame_Holdem : Location_InGame {
  Location_InGame_Holdem() : Location_InGame("Holdem", GAME_CODE_HOLDEM) {}
  bool Validation(const Locator& locator) const override;
};
struct Location_InGame_Baccarat : Location_InGame, ILocation_BaccaratModeData {
  // The factory passes the ticket's mode. The default serves construction without arguments, which
  // CreateLoaction relies on.
  explicit Location_InGame_Baccarat(Mode mode = Mode::SuperSix)
      : Location_InGame("Baccarat", GAME_CODE_BACCARAT), ILocation_BaccaratModeData(mode) {}
  bool Validation(const Locator& locator) const override;
};
struct Location_InGame_Blackjack : Location_InGame {
  Location_InGame_Blackjack() : Location_InGame("Blackjack", GAME_CODE_BLACKJACK) {}
  bool Validation(const Locator& locator) const override;
};
struct Location_InGame_Taisai : Location_InGame {
  Location_InGame_Taisai() : Location_InGame("Taisai", GAME_CODE_TAISAI) {}
  bool Validation(const Locator& locator) const override;
};
// Keeps the base's Validation, as machines have no channel class: it goes straight on the slot
// lobby, 100 and then 300.
struct Location_InGame_Slot : Location_InGame {
  Location_InGame_Slot() : Location_InGame("Slot", GAME_CODE_SLOT) {}
};

}  // namespace client
