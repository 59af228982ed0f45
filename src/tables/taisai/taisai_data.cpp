/*
 * Turns the server's two kinds of entry, a quick start and a re-entry, into one record of the
 * room. Both Fill overloads first pass through FillRoom for what they share, then add their own
 * fields. FillRoom also builds the player list anew through AddTSPlayer, which the table calls
 * again for those who enter later.
 */
#include "tables/taisai/taisai_data.h"

#include "app/data/mediator.h"
#include "app/screen.h"

namespace client::taisai {

template <class Entry>
void TaisaiData::FillRoom(const Entry& entry) {
  TSGameState = entry.roomState;
  TSRoomNo = entry.no;
  TSOwnerPID = entry.ownerPID;
  TSRemainSec = static_cast<float>(entry.remainSec);
  TSChannelCode = entry.channelCode;
  TSMyplayerInfo = entry.myplayerInfo;
  TSDiceInfo = entry.diceInfo;
  TSDiceHistoryInfoList = entry.vecDiceHistoryInfo;
  TSJackPotInfo = entry.jackpotInfo;

  TSPlayerInfoList.clear();
  // A seated player's own record comes first, whatever the server's order. The loop then skips
  // that id, which would otherwise be logged as a duplicate.
  AddTSPlayer(TSMyplayerInfo);
  for (const EnterPlayerInfo& other : entry.vecOrderPlayerInfo)
    if (other.playerId != TSMyplayerInfo->playerId) AddTSPlayer(other);
}

void TaisaiData::Fill(const TaisaiQuickStart_Ans& entry) {
  FillRoom(entry);
  TSRid = entry.casinoQuickStartInfo.rid;
  IsTSCreateRoom = entry.isCreate;
}

void TaisaiData::Fill(const TaisaiReEntryInfo& entry) {
  FillRoom(entry);
  TSRid = entry.rid;
  TSBetInfoList = entry.vecPlayerBetInfo;
  TSJackPotMultipleInfo = entry.vecJackPotMultipleInfo;
  TSDoubleList = entry.vecDoubleBonus;
  TSJackPotBetType = entry.jackpotBetType;
  TSTotalBetChips = entry.totalBetChips;
  // A round may have been paid since the login told the balance.
  if (entry.myplayerInfo.seatNum >= 0) Mediator::SetCoin(entry.myplayerInfo.chips);
}

void TaisaiData::AddTSPlayer(Held<EnterPlayerInfo> info) {
  if (info->seatNum < 0) return;
  if (std::ranges::any_of(TSPlayerInfoList,
                          [&](const auto& listed) { return listed->playerId == info->playerId; }))
    return DebugLog::KELog("Already add PI : " + info->playerId);
  TSPlayerInfoList.push_back(std::move(info));
}

}  // namespace client::taisai
