/*
 * Answers questions about the player's position by searching the Locator's stack for place
 * classes, at any height and not just on top. Several answers can therefore be true together: at a
 * table, its channel and main lobby are found as well. No state is kept here; the setters for mode
 * and currency change the stack's own places.
 */
#include "app/navigation/locator_helper.h"

#include "app/data/channel.h"
#include "app/hub/managers.h"
#include "app/navigation/location_factory.h"
#include "app/navigation/locator.h"

namespace client::LocatorHelper {

namespace {

template <class T>
bool Holds() {
  return Managers::Locator().Contain<T>();
}

// Swaps one place and keeps those above it: with 2, Lobby_FyxCoin > Lobby_Channel_SPoker becomes
// Lobby_PokerChip > Lobby_Channel_SPoker. If the other currency's lobby is not in the stack,
// nothing is swapped.
void ModifyLocationValue(int moneyType) {
  if (moneyType == 2)
    Managers::Locator().Convert<Location_Lobby_FyxCoin>(
        LocationFactory::CreateLocationMainLobby(LOBBY_POKERCHIP));
  else if (moneyType == 1)
    Managers::Locator().Convert<Location_Lobby_PokerChip>(
        LocationFactory::CreateLocationMainLobby(LOBBY_FYXCOIN));
}

}  // namespace

bool IsLobby() { return Holds<Location_Lobby>() && !IsInGame(); }
bool IsMainLobby() { return Holds<Location_Lobby>() && !Holds<Location_Lobby_Channel_Table>(); }
bool IsChannelLobby() { return Holds<Location_Lobby>() && Holds<Location_Lobby_Channel_Table>(); }
bool IsInGame() { return Holds<Location_InGame>(); }
bool IsInGameSlot() { return Holds<Location_InGame_Slot>(); }
bool IsSlotLobby() { return Holds<Location_Lobby_Slot>(); }
bool IsPokerChipLobby() { return Holds<Location_Lobby_PokerChip>(); }
bool IsPokerChip() { return IsPokerChipLobby() || IsSlotLobby(); }
bool IsFyxCoin() { return Holds<Location_Lobby_FyxCoin>(); }
bool IsFyxCoinLobby() { return IsFyxCoin(); }

// The slot lobby gives POKERCHIP, since IsPokerChip counts it.
CARD_GAME_CHANNEL_MODE GetChannelMode() {
  if (IsPokerChip()) return CARD_GAME_CHANNEL_MODE::POKERCHIP;
  return IsFyxCoin() ? CARD_GAME_CHANNEL_MODE::FYXCOIN : CARD_GAME_CHANNEL_MODE::NONE;
}

int GetLocationGameCode() {
  auto [inGame, channel] =
      Managers::Locator().FindLast<Location_InGame, Location_Lobby_Channel_Table>();
  // The game comes first because at a table its channel is in the stack too.
  if (inGame) return inGame->GameCode();
  if (channel) return channel->GameCode();
  // A FyxCoin or chip lobby without a channel gives GAME_CODE_NULL here, while the overload below
  // gives its LOBBY_ code.
  return IsSlotLobby() ? GAME_CODE_SLOT : GAME_CODE_NULL;
}

// Judges the given place alone, not the stack. A null pointer fails each cast and gives 0.
int GetLocationGameCode(const ILocation* location) {
  if (auto* channel = dynamic_cast<const Location_Lobby_Channel_Table*>(location))
    return channel->GameCode();
  if (dynamic_cast<const Location_Lobby_Slot*>(location)) return GAME_CODE_SLOT;
  if (dynamic_cast<const Location_Lobby_PokerChip*>(location)) return LOBBY_POKERCHIP;
  if (dynamic_cast<const Location_Lobby_FyxCoin*>(location)) return LOBBY_FYXCOIN;
  return 0;
}

// Reads the channel's mode even when a table lies above it.
Kavrin::Baccarat::BaccaratCustomMode GetBaccaratCustomMode() {
  auto channel = Managers::Locator().FindLast<Location_Lobby_Channel_Baccarat>();
  return channel ? channel->CustomMode : Kavrin::Baccarat::BaccaratCustomMode::None;
}
void SetBaccaratCustomMode(Kavrin::Baccarat::BaccaratCustomMode mode) {
  if (auto channel = Managers::Locator().FindLast<Location_Lobby_Channel_Baccarat>())
    channel->CustomMode = mode;
}

// In the slot lobby, 2 changes nothing because slots already count as poker chips.
void CheckValidationLocationPositionValue(int moneyType) {
  if (moneyType == 0 || (moneyType == 1 && IsFyxCoin()) || (moneyType == 2 && IsPokerChip()))
    return;
  ModifyLocationValue(moneyType);
}

}  // namespace client::LocatorHelper
