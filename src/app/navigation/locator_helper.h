#pragma once
// The usual questions about where the player is.

namespace Kavrin::Baccarat {
enum class BaccaratCustomMode : int32_t;
}

namespace client {

struct ILocation;
enum class CARD_GAME_CHANNEL_MODE : int;

namespace LocatorHelper {

bool IsLobby();         // and in no game
bool IsMainLobby();     // and in no channel; also in a slot machine
bool IsChannelLobby();  // also at a table above it
bool IsInGame();
bool IsInGameSlot();
bool IsSlotLobby();
bool IsPokerChipLobby();
bool IsPokerChip();  // the slot lobby counts
bool IsFyxCoin();
bool IsFyxCoinLobby();

CARD_GAME_CHANNEL_MODE GetChannelMode();
int GetLocationGameCode();  // of the game or channel the player is in; GAME_CODE_NULL: none
int GetLocationGameCode(const ILocation* location);  // 0: none
Kavrin::Baccarat::BaccaratCustomMode GetBaccaratCustomMode();
void SetBaccaratCustomMode(Kavrin::Baccarat::BaccaratCustomMode mode);
// Switches the main lobby in the stack to that of a currency: 1 FyxCoin, 2 poker chips.
void CheckValidationLocationPositionValue(int moneyType);

}  // namespace LocatorHelper
}  // namespace client
