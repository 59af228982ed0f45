// What the lobby server says of the player's levels.
#include "app/data/small_datas.h"
#include "app/screen.h"
#include "lobby/bars/level_commands.h"
#include "lobby/flows/on_lobby.h"
#include "protocol/Kavrin/Lobby/LevelExpUp_Ntf.h"
#include "protocol/Kavrin/Lobby/LevelInfo_Ntf.h"

namespace client {

using namespace Kavrin::Lobby;

// Keeps the next level's info for the side that the message names; other money types change
// nothing.
ON_LOBBY(LevelInfo_Ntf) {
  LevelDatas& levels = Managers::Data().Level();
  auto moneyType = static_cast<Kavrin::MONEYTYPE>(m->moneyType);
  if (moneyType == Kavrin::MONEYTYPE::MONEYTYPE_GOLD)
    levels.PokerChipNextLevelInfo = m->nextLevelInfo;
  else if (moneyType == Kavrin::MONEYTYPE::MONEYTYPE_MONEY)
    levels.FyxCoinNextLevelInfo = m->nextLevelInfo;
}

ON_LOBBY_AFTER_LOGIN(LevelExpUp_Ntf) {
  MyInfo& me = MyInfo::Instance();
  LevelDatas& levels = Managers::Data().Level();
  auto moneyType = static_cast<Kavrin::MONEYTYPE>(m->moneyType);
  // Compared with the stored level before SetLevelExpUp takes the message in. At a stored level of
  // 7, a message with level 7 leaves the next level's info alone, and one with 8 replaces it.
  if (moneyType == Kavrin::MONEYTYPE::MONEYTYPE_GOLD &&
      m->level > me.userInfo_client.pokerChipLevel)
    levels.PokerChipNextLevelInfo = m->nextLevelInfo;
  if (moneyType == Kavrin::MONEYTYPE::MONEYTYPE_MONEY && m->level > me.userInfo_client.fyxCoinLevel)
    levels.FyxCoinNextLevelInfo = m->nextLevelInfo;
  me.SetLevelExpUp(*m);
  // An empty bag leaves the one held before in place.
  if (!m->periodicItemBag.empty()) me.PeriodicItemBag = m->periodicItemBag;

  CommandManager& commands = Managers::Command();
  for (const Kavrin::LevelDataInfo& level : m->levelUpList)
    commands.InvokeCommand(LevelUpCommand(moneyType, level));
  // The gauge is the exp over what the next level needs: 30 of 120 gives 0.25. The test for zero
  // also guards the division, and the level-up commands have gone out by then.
  int64_t needed = m->nextLevelInfo.exp;
  if (m->exp == 0 || needed == 0) return;
  auto rate = static_cast<float>(static_cast<double>(m->exp) / needed);
  commands.InvokeCommand(LevelExpUpCommand(moneyType, m->level, rate));
}

}  // namespace client
