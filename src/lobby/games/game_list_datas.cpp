/*
 * Answers which games the lobby offers and what their jackpots stand at, from lists held in public
 * fields. The jackpot setters fill their own fields, while the lookups read the others as they
 * find them, so an answer reflects whatever was stored last. Game entries are handed out as
 * copies, so a caller can change one without touching the lists.
 */
#include "lobby/games/game_list_datas.h"

#include "app/data/game_code.h"
#include "lobby/scene/lobby_enum.h"
#include "protocol/Kavrin/Baccarat/BaccaratCustomMode.h"

namespace client {

using Kavrin::GameServiceDisplayInfo;

FIELDS(GameListDatas)

Held<GameServiceDisplayInfo> GameListDatas::GetGameDisplayInfo(int gameCode) const {
  auto found =
      std::ranges::find(GameServiceDisplayInfoList, gameCode, &GameServiceDisplayInfo::gameId);
  bool isLobby = gameCode == LOBBY_FYXCOIN || gameCode == LOBBY_POKERCHIP;
  // The two lobby codes get the bare entry even if the list holds one with that code.
  if (!isLobby && found != GameServiceDisplayInfoList.end()) return GameServiceDisplayInfo(*found);
  GameServiceDisplayInfo unlisted;
  unlisted.gameId = gameCode;
  return unlisted;
}

std::vector<GameDisplayInfo> GameListDatas::GetMainLobbyGameList(int lastPlaySlotID) const {
  std::vector<GameDisplayInfo> tiles;
  // back() needs at least one entry, so an empty list yields no tile for the last slot either.
  // With slot 7 and three listed games the result has four tiles, the slot's first.
  if (lastPlaySlotID > 0 && !GameServiceDisplayInfoList.empty()) {
    GameServiceDisplayInfo lastPlayed;
    lastPlayed.gameId = GAME_CODE_SLOT;
    lastPlayed.subGameId = lastPlaySlotID;
    lastPlayed.zone = GameServiceDisplayInfoList.back().zone;
    lastPlayed.size = 1;
    tiles.push_back({{lastPlayed}});
  }
  for (const GameServiceDisplayInfo& game : GameServiceDisplayInfoList) tiles.push_back({{game}});
  return tiles;
}

bool GameListDatas::HaveGame(int gameCode, CARD_GAME_CHANNEL_MODE mode,
                             Kavrin::Baccarat::BaccaratCustomMode baccaratCustom) const {
  bool isFyxCoin = mode == CARD_GAME_CHANNEL_MODE::FYXCOIN;
  const auto& games = isFyxCoin ? FyxCoinGameList : PokerChipGameList;
  // Only Baccarat on the poker chip side must match game_sub too, so one listed mode doesn't vouch
  // for another.
  return games.empty() || std::ranges::any_of(games, [&](const auto& game) {
           return game.gameId == gameCode && (isFyxCoin || gameCode != GAME_CODE_BACCARAT ||
                                              game.game_sub == static_cast<int>(baccaratCustom));
         });
}

// --- jackpots -----------------------------------------------------------------------------------

void GameListDatas::SetTaisaiJackPotInfoList(std::vector<Kavrin::Taisai::JackPotLobbyInfo> list) {
  TaisaiJackPotInfoList = std::move(list);
  if (OnChangedTaisaiJackPotInfoList) OnChangedTaisaiJackPotInfoList(TaisaiJackPotInfoList);
}
void GameListDatas::AddChannelJackpotInfo(int gameCode,
                                          std::vector<Kavrin::ChannelJackpot_Info> list) {
  // Replaces the game's earlier list rather than adding to it.
  ChannelJackpotDatas[gameCode] = std::move(list);
}
int64_t GameListDatas::GetChannelJackpotMoney(int gameCode, int channelCode) const {
  auto jackpots = ChannelJackpotDatas.find(gameCode);
  if (jackpots != ChannelJackpotDatas.end())
    for (const Kavrin::ChannelJackpot_Info& each : jackpots->second)
      if (each.channel == channelCode) return each.jackpotMoney;
  return 0;
}

}  // namespace client
