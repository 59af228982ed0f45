#pragma once

#include "lobby/channels/channel_infos.h"
#include "protocol/Kavrin/GameServiceDisplayInfo_Game.h"
#include "protocol/Kavrin/Lobby/LobbyRankingTopUser.h"
#include "protocol/Kavrin/Taisai/JackPotLobbyInfo.h"

namespace Kavrin::Baccarat {
enum class BaccaratCustomMode : int32_t;
}

namespace client {

enum class CARD_GAME_CHANNEL_MODE : int;

// The games of the lobby, as the lobby server lists them.
class GameListDatas : public Component {
  COMPONENT(GameListDatas, Component)
 public:
  std::vector<Kavrin::GameServiceDisplayInfo> GameServiceDisplayInfoList;
  std::vector<Kavrin::GameServiceDisplayInfo_Game> FyxCoinGameList;  // of the currency tabs
  std::vector<Kavrin::GameServiceDisplayInfo_Game> PokerChipGameList;
  std::vector<Kavrin::Lobby::LobbyRankingTopUser> BaccaratTopUser;
  std::vector<Kavrin::Taisai::JackPotLobbyInfo> TaisaiJackPotInfoList;
  std::function<void(const std::vector<Kavrin::Taisai::JackPotLobbyInfo>&)>
      OnChangedTaisaiJackPotInfoList;
  std::map<int, std::vector<Kavrin::ChannelJackpot_Info>> ChannelJackpotDatas;  // by game

  // What the lobby flows take. That of a game which is not listed has only its code: the tabs have
  // lists of their own, and the server may leave this one empty.
  Held<Kavrin::GameServiceDisplayInfo> GetGameDisplayInfo(int gameCode) const;
  std::vector<GameDisplayInfo> GetMainLobbyGameList(int lastPlaySlotID) const;
  // Whether that side offers the game; a side without a list offers all.
  bool HaveGame(int gameCode, CARD_GAME_CHANNEL_MODE mode,
                Kavrin::Baccarat::BaccaratCustomMode baccaratCustom) const;

  void SetTaisaiJackPotInfoList(std::vector<Kavrin::Taisai::JackPotLobbyInfo> list);
  void AddChannelJackpotInfo(int gameCode, std::vector<Kavrin::ChannelJackpot_Info> list);
  int64_t GetChannelJackpotMoney(int gameCode, int channelCode) const;  // 0: none
};

}  // namespace client
