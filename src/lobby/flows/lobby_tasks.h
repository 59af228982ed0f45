#pragma once
// The moves through the lobby, as the lobby server grants them: into a main lobby, a game's
// channels, a room or a slot machine, and back. A flow stores the answers in the data holders and
// pushes its destination on the locator.
//
// A refused move throws one of lobby_exceptions.h, and leaves the player where he was. Start a flow
// within a wrapper of lobby_exception_handler.h, which shows that.

#include "app/base/held.h"
#include "protocol/irux_msg.h"

namespace Kavrin {
struct GSServerInfo;
struct GameServiceDisplayInfo;
namespace Baccarat {
enum class BaccaratCustomMode : int32_t;
}
namespace Lobby {
struct GetLossLimitInfo_Ans;
struct LeaveGame_Ans;
struct VIPInfo_Ans;
}  // namespace Lobby
}  // namespace Kavrin

namespace client {

struct SlotGameData;

namespace LobbyTasks {

using DisplayInfo = Held<Kavrin::GameServiceDisplayInfo>;  // GameListDatas::GetGameDisplayInfo
using CustomMode = Kavrin::Baccarat::BaccaratCustomMode;

// --- main lobbies: 2004, 10000 and 20000. With ChangeView the lobby scene shows it, too.
Routine EnterMainLobby(int gameCode, std::string pid, DisplayInfo info);
Routine EnterMainLobbyChangeView(std::string pid, DisplayInfo info);
void ChangeView(const DisplayInfo& info);

// --- a game's channels, above a main lobby
Routine EnterGameChannelLobby(int gameCode, std::string pid, DisplayInfo info, CustomMode mode);
Routine EnterChannelChangeView(std::string pid, DisplayInfo info, CustomMode mode);
Routine EnterChangeRefreshChannelView(std::string pid, DisplayInfo info, CustomMode mode);
// The caller pops the locator.
Task<Msg<Kavrin::Lobby::LeaveGame_Ans>> LeaveGameLobby(std::string pid);
Routine LeaveGameLobbyTask(std::string pid);

// --- games
// Asks for a table by Lobby_QuickStart_Req or Lobby_CasinoQuickStart_Req, and connects to its
// server; from there the game-server entry goes on.
Routine EnterGame(int GameCode, Msg<IRuxMsg> req);
Routine ConnectGameServer(Held<Kavrin::GSServerInfo> gameServerInfo);  // within 10 s
void EnterSlotGame(const Held<SlotGameData>& slot, std::string displayLocation);

// Tells the player which of his avatar, cards and frame have run out.
Routine ChangeEquipItemDatasAsnyc();
// Before a popup that comes by itself. While the player waits for an answer it would pass unseen,
// and on his way into a game it would stay open there.
Routine PlayerIsFree();

// --- what the lobby shows. A refused request is reported and leaves the holder as it was.
Routine GetLobbyDataAsync();  // after the login
Routine GetAllRankingData();
Task<Msg<Kavrin::Lobby::VIPInfo_Ans>> GetVIPInfoListAsync();
Routine GetExchangeConfigData();
Task<int> GetShopInfoAsync();  // the error code
Routine GetBannerListAsync();
Routine GetMoveGameMoneyStateTask();
Routine GetSlotJackPotListAsync();

// --- the legal loss limit that a new player sets on a page of the platform
Routine GetInitialLimitLossInfoAsnyc();
Routine GetLossLimitInfo_Ans(Msg<Kavrin::Lobby::GetLossLimitInfo_Ans> answer);
Task<bool> ShowSetFristLimitLoss(int gameCode, std::string pid);  // whether he has set it

}  // namespace LobbyTasks
}  // namespace client
