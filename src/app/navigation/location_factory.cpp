/*
 * Turns game codes, lobby tabs, answers and entry tickets into new place objects. Nothing is
 * pushed here or checked against the stack; that is left to Locator::Push, which throws on null. A
 * caller whose code or tab may have no place therefore has to test the result before pushing it.
 * For several answers the type alone decides the place, and their fields are not read.
 */
#include "app/navigation/location_factory.h"

#include "app/data/channel.h"
#include "protocol/Kavrin/CasinoQuickStartInfo.h"
#include "protocol/Kavrin/Lobby/BaccaratEnterGame_Ans.h"
#include "protocol/Kavrin/Lobby/EnterGame_Ans.h"
#include "protocol/Kavrin/QuickStartInfo.h"

namespace client::LocationFactory {

namespace {
using Mode = ILocation_BaccaratModeData::Mode;
}

// Knows the three main lobbies and no tables: GAME_CODE_POKER, for one, gives null.
Place CreateLocationMainLobby(int gameCode) {
  switch (gameCode) {
    case GAME_CODE_SLOT: return std::make_shared<Location_Lobby_Slot>();
    case LOBBY_FYXCOIN: return std::make_shared<Location_Lobby_FyxCoin>();
    case LOBBY_POKERCHIP: return std::make_shared<Location_Lobby_PokerChip>();
    default: return {};
  }
}
// Goes through the code rather than making the lobby itself, so a tab and its code lead to the
// same class.
Place CreateLocationLobby(BottomGameTab gameTab) {
  switch (gameTab) {
    case BottomGameTab::Slot: return CreateLocationMainLobby(GAME_CODE_SLOT);
    case BottomGameTab::FyxCoin: return CreateLocationMainLobby(LOBBY_FYXCOIN);
    case BottomGameTab::PokerChip: return CreateLocationMainLobby(LOBBY_POKERCHIP);
    default: return {};
  }
}
// Leads to the slot lobby, not into a machine; Location_InGame_Slot comes from Slot_Init_Ans or
// Slot_S2_Ans.
Place CreateLocationLobby(const Kavrin::Lobby::SlotEnterGame_Ans&) {
  return CreateLocationMainLobby(GAME_CODE_SLOT);
}

// customMode matters for Baccarat; with the other codes it is ignored, so callers can pass 0.
Place CreateLocationLobbyChannel(int gameCode, int customMode) {
  switch (gameCode) {
    case GAME_CODE_POKER: return std::make_shared<Location_Lobby_Channel_SPoker>();
    case GAME_CODE_BADUKI: return std::make_shared<Location_Lobby_Channel_Badugi>();
    case GAME_CODE_NEWPOKER: return std::make_shared<Location_Lobby_Channel_NPoker>();
    case GAME_CODE_HOLDEM: return std::make_shared<Location_Lobby_Channel_Holdem>();
    case GAME_CODE_BACCARAT:
      // The number is cast as it comes, so it has to be a BaccaratCustomMode value already.
      return std::make_shared<Location_Lobby_Channel_Baccarat>(static_cast<Mode>(customMode));
    case GAME_CODE_BLACKJACK: return std::make_shared<Location_Lobby_Channel_Blackjack>();
    case GAME_CODE_TAISAI: return std::make_shared<Location_Lobby_Channel_Taisai>();
    // Lets one call serve lobbies as well: LOBBY_FYXCOIN gives the FyxCoin lobby, and a code
    // unknown there too gives null.
    default: return CreateLocationMainLobby(gameCode);
  }
}
// Without the guard, a slot or lobby code in the answer would reach the fallback above and give a
// main lobby instead of null.
Place CreateLocationLobbyChannel(const Kavrin::Lobby::EnterGame_Ans& ans) {
  return IsPokerGame(ans.gameCode) ? CreateLocationLobbyChannel(ans.gameCode, 0) : nullptr;
}
Place CreateLocationLobbyChannel(const Kavrin::Lobby::HoldemEnterGame_Ans&) {
  return std::make_shared<Location_Lobby_Channel_Holdem>();
}
Place CreateLocationLobbyChannel(const Kavrin::Lobby::BlackJackEnterGame_Ans&) {
  return std::make_shared<Location_Lobby_Channel_Blackjack>();
}
Place CreateLocationLobbyChannel(const Kavrin::Lobby::TaisaiEnterGame_Ans&) {
  return std::make_shared<Location_Lobby_Channel_Taisai>();
}
Place CreateLocationLobbyChannel(const Kavrin::Lobby::BaccaratEnterGame_Ans& ans) {
  return CreateLocationLobbyChannel(GAME_CODE_BACCARAT, ans.gameMode);
}

// Covers the four card tables with a ticket of this type; other codes give null. The game's
// channel must be in the stack before the result is pushed.
Place CreateLocationInGame(const Kavrin::QuickStartInfo& info) {
  switch (info.gameCode) {
    case GAME_CODE_POKER: return std::make_shared<Location_InGame_SPoker>();
    case GAME_CODE_BADUKI: return std::make_shared<Location_InGame_Badugi>();
    case GAME_CODE_NEWPOKER: return std::make_shared<Location_InGame_NPoker>();
    case GAME_CODE_HOLDEM: return std::make_shared<Location_InGame_Holdem>();
    default: return {};
  }
}
Place CreateLocationInGame(const Kavrin::CasinoQuickStartInfo& info) {
  switch (info.gameCode) {
    case GAME_CODE_BACCARAT:
      // The table takes its mode from the ticket, not from the channel below it.
      return std::make_shared<Location_InGame_Baccarat>(static_cast<Mode>(info.customMode));
    case GAME_CODE_BLACKJACK: return std::make_shared<Location_InGame_Blackjack>();
    case GAME_CODE_TAISAI: return std::make_shared<Location_InGame_Taisai>();
    default: return {};
  }
}
Place CreateLocationInGame(const Kavrin::Lobby::Slot_Init_Ans&) {
  return std::make_shared<Location_InGame_Slot>();
}
// The same place as for Slot_Init_Ans. Pushing both in turn leaves one machine in the stack, as
// the second drops the first at equal depth.
Place CreateLocationInGame(const Kavrin::Lobby::Slot_S2_Ans&) {
  return std::make_shared<Location_InGame_Slot>();
}

}  // namespace client::LocationFactory
