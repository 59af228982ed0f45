#pragma once

namespace client {

// A game code travels as a plain number: the main lobbies share it with the games, and some
// operations answer -1 or 0 for none.
inline constexpr int GAME_CODE_NULL = 1000;
inline constexpr int GAME_CODE_POKER = 1001;  // seven cards
inline constexpr int GAME_CODE_BADUKI = 1002;
inline constexpr int GAME_CODE_NEWPOKER = 1003;  // with jokers
inline constexpr int GAME_CODE_HOLDEM = 1004;
inline constexpr int GAME_CODE_BACCARAT = 2001;
inline constexpr int GAME_CODE_BLACKJACK = 2002;
inline constexpr int GAME_CODE_TAISAI = 2003;
inline constexpr int GAME_CODE_SLOT = 2004;

inline constexpr int LOBBY_FYXCOIN = 10000;
inline constexpr int LOBBY_POKERCHIP = 20000;

constexpr bool IsCardGame(int gameCode) {
  return gameCode >= GAME_CODE_POKER && gameCode <= GAME_CODE_HOLDEM;
}
constexpr bool IsPokerGame(int gameCode) {  // all of these but Hold'em
  return IsCardGame(gameCode) && gameCode != GAME_CODE_HOLDEM;
}

}  // namespace client
