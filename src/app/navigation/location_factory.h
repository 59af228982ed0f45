/*
 * Declares the makers of places, overloaded by the type of message that leads there, in families
 * for main lobbies, channels and games. The results fit Locator::Push as they are. Message types
 * are just declared, so a caller includes the header of the one it passes.
 */
#pragma once
// Places by code, lobby tab, answer or entry ticket. Null where there is no such place.

#include "app/navigation/location.h"

namespace Kavrin {
struct CasinoQuickStartInfo;
struct QuickStartInfo;
namespace Lobby {
struct BaccaratEnterGame_Ans;
struct BlackJackEnterGame_Ans;
struct EnterGame_Ans;
struct HoldemEnterGame_Ans;
struct SlotEnterGame_Ans;
struct Slot_Init_Ans;
struct Slot_S2_Ans;
struct TaisaiEnterGame_Ans;
}  // namespace Lobby
}  // namespace Kavrin

namespace client {

// Being inline, it lets code write client::BottomGameTab. The full definition must keep int as the
// underlying type.
inline namespace LobbyEnum {
enum class BottomGameTab : int;
}

namespace LocationFactory {

using Place = std::shared_ptr<ILocation>;

// For callers who know the class. T needs a constructor without arguments, which the Baccarat
// channel, for example, lacks.
template <class T>
std::shared_ptr<T> CreateLoaction() {
  return std::make_shared<T>();
}

Place CreateLocationMainLobby(int gameCode);
Place CreateLocationLobby(BottomGameTab gameTab);
Place CreateLocationLobby(const Kavrin::Lobby::SlotEnterGame_Ans& ans);

Place CreateLocationLobbyChannel(int gameCode, int customMode);  // main lobbies too
Place CreateLocationLobbyChannel(const Kavrin::Lobby::EnterGame_Ans& ans);
Place CreateLocationLobbyChannel(const Kavrin::Lobby::HoldemEnterGame_Ans& ans);
Place CreateLocationLobbyChannel(const Kavrin::Lobby::BlackJackEnterGame_Ans& ans);
Place CreateLocationLobbyChannel(const Kavrin::Lobby::TaisaiEnterGame_Ans& ans);
Place CreateLocationLobbyChannel(const Kavrin::Lobby::BaccaratEnterGame_Ans& ans);

Place CreateLocationInGame(const Kavrin::QuickStartInfo& info);
Place CreateLocationInGame(const Kavrin::CasinoQuickStartInfo& info);
Place CreateLocationInGame(const Kavrin::Lobby::Slot_Init_Ans& ans);
Place CreateLocationInGame(const Kavrin::Lobby::Slot_S2_Ans& ans);

}  // namespace LocationFactory
}  // namespace client
