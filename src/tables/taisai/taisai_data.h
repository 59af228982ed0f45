#pragma once
#include "app/base/held.h"
#include "protocol/Kavrin/Lobby/CasinoFreeCharge_Ans.h"
#include "protocol/Kavrin/TRESERVATION_TYPE.h"
#include "tables/taisai/taisai_common.h"

namespace client::taisai {

// The room as the server described it at entry, and what changes of it between rounds.
struct TaisaiData {
  // The seated players in the order of the seat views, which share these records.
  std::vector<Held<EnterPlayerInfo>> TSPlayerInfoList;
  Held<EnterPlayerInfo> TSMyplayerInfo;  // a seatNum below 0: watching
  Kavrin::TRESERVATION_TYPE TSLeaveReserveType{};
  int64_t TSReBetChip = 0;  // the own stake of the last round
  int64_t TSRid = 0;        // 0 from a lost connection until the re-entry
  int64_t TSRoomNo = 0;
  bool IsTSCreateRoom = false;
  std::string TSOwnerPID;
  float TSRemainSec = 0;
  int64_t TSTotalBetChips = 0;
  TCHANNEL_CODE TSChannelCode{};
  TTAISAI_GAME_STATE TSGameState{};
  Held<JackPotInfo> TSJackPotInfo;
  std::optional<std::vector<PlayerBetInfo>> TSBetInfoList;  // only after a re-entry
  std::vector<DiceHistoryInfo> TSDiceHistoryInfoList;       // the oldest first
  std::vector<JackPotMultipleInfo> TSJackPotMultipleInfo;
  DiceInfo TSDiceInfo;
  std::vector<TBET_TYPE> TSDoubleList;
  TBET_TYPE TSJackPotBetType{};
  Held<Kavrin::Lobby::CasinoFreeCharge_Ans> TSCasinoFreeCharge_Ans;

  void Fill(const TaisaiQuickStart_Ans& entry);
  void Fill(const TaisaiReEntryInfo& entry);
  void AddTSPlayer(Held<EnterPlayerInfo> info);  // not a watcher, and nobody twice
  bool HasSeat() const { return TSMyplayerInfo && TSMyplayerInfo->seatNum >= 0; }

 private:
  template <class Entry>
  void FillRoom(const Entry& entry);
};

}  // namespace client::taisai
