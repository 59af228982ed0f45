#pragma once

#include "app/base/held.h"
#include "lobby/scene/lobby_enum.h"
#include "protocol/Kavrin/Lobby/SLOT_DISPLAY_AREA.h"
#include "protocol/Kavrin/Lobby/SlotCategory.h"

namespace Kavrin::Slot {
struct SlotJackpotInfo;
struct Slot_Display;
}  // namespace Kavrin::Slot

namespace client {

enum class SLOT_BADGE_TYPE : int {
  TYPE_NONE,
  TYPE_NEW,
  TYPE_HOT,
  TYPE_FEATURED,
  TYPE_RANK,
  TYPE_POPULAR,
  TYPE_EVENT,
  TYPE_RECENTLY,
  TYPE_MAX
};
// Generations of machines, and ids with a meaning of their own.
enum class SLOT_GID_TYPE : int {
  TYPE_NONE = -1,
  TYPE_AD = 0,
  TYPE_HD = 1,  // up to 1000
  TYPE_S2 = 2,  // the numbered ones
  TYPE_COMINGSOON = 9999,
  TYPE_S2_COMMON_ASSET = 99999
};
// TYPE_NONE for what is no machine.
constexpr SLOT_GID_TYPE GetSlotGidType(int64_t gameID) {
  using enum SLOT_GID_TYPE;
  return gameID < 1 || gameID >= static_cast<int>(TYPE_COMINGSOON) ? TYPE_NONE
         : gameID > 1000                                           ? TYPE_S2
                                                                   : TYPE_HD;
}
enum class SLOT_HD_JACKPOT_TYPE : int {
  TYPE_NONE,
  TYPE_MINI,
  TYPE_MINOR,
  TYPE_MAJOR,
  TYPE_MEGA,
  TYPE_GRAND
};

// A slot machine as the lobby offers it. Money is in thousandths of a chip.
struct SlotGameData {
  int64_t GID = 0;  // 0: the server has not named it yet
  int SlotScreenType = 0;
  int SlotGameLine = 0;
  SLOT_BADGE_TYPE SlotBadgeType{};
  int SlotSlotDisplayIndex = 0;          // its place among all
  std::vector<int64_t> SlotGameBetList;  // per line for machines up to 1000
  SLOT_HD_JACKPOT_TYPE SlotJackPotType{};
  std::string SlotName;
  int OpenLevel = 0;
  std::vector<double> JackPotList;  // amounts; factors of the bet for machines up to 1000
  Kavrin::Lobby::SlotCategory category1{}, category2{}, category3{};

  // Of a copy that the lobby lists.
  Kavrin::Lobby::SLOT_DISPLAY_AREA SlotDisplayArea{};
  int SlotDisplayAreaIndex = 0;
  SLOT_INDICATOR_TYPE slotPlacementType{};

  // For the lobby's list: without the jackpots and the place in a list.
  SlotGameData CopyForList() const;
};

// The slot machines that the lobby offers, and their bets.
class SlotGameDatas : public Component {
  COMPONENT(SlotGameDatas, Component)
 public:
  using Entry = Held<SlotGameData>;
  int LastPlaySlotID = 0;  // 0: none

  // --- what the servers say. A list of numbers that is none leaves the machine's old one.
  void SetSlotGameListInfo(const std::vector<Kavrin::Slot::Slot_Display>& games);
  void SetSlotGameJackpotListInfo(const std::vector<Kavrin::Slot::SlotJackpotInfo>& jackpots);
  void SetSlotGameBetList(int64_t gameID, std::vector<int64_t> bets);
  void SetMatchingSlotList(std::vector<int64_t> gameIDs) { _matchingSlotList = std::move(gameIDs); }
  const std::vector<int64_t>& GetMatchingSlotList() const { return _matchingSlotList; }

  // --- machines
  bool IsReceiveData() const { return !datas_.empty(); }
  bool IsContain(int64_t gameID) const { return static_cast<bool>(GetSlotGameData(gameID)); }
  Entry GetSlotGameData(int64_t gameID) const;
  Entry GetSlotGameData(int64_t gameID, SLOT_BADGE_TYPE badge) const;
  int64_t GetRandomSlotID() const;  // of a list that is not empty
  // Those with the first badge, then those with the next, then the rest.
  std::vector<Entry> GetSlotGameDatas(const std::vector<SLOT_BADGE_TYPE>& badgeOrder,
                                      const std::vector<int64_t>& ignoredIDs) const;
  int64_t GetSlotGameJackpotMoney(int64_t gameID) const;

  // --- bets, by their positions from 1. -1: the machine has none.
  int64_t GetSlot_Real_Bet(int64_t gameID, int index) const;
  int64_t GetSlotBetChip(int64_t gameID, int index) const;        // what a spin costs
  int GetSlotBetPerLineIndex(int64_t gameID, int64_t bet) const;  // 0: no such bet
  // The position and amount of the starting bet: the requested one if the player can afford many
  // spins of it, else the highest affordable one. Position 99 always asks for the highest.
  std::pair<int, int64_t> GetSlotBetPerLine(int64_t gameID, int index, bool isMaxBetting) const;
  // The VIP grade has no influence on the starting bet.
  std::pair<int, int64_t> GetSlotBetPerLine(int64_t gameID, int index, int /*vipGrade*/,
                                            bool isMaxBetting) const {
    return GetSlotBetPerLine(gameID, index, isMaxBetting);
  }

 private:
  SlotGameData& Make(int64_t gameID);
  const std::vector<int64_t>* BetsOf(int64_t gameID) const;  // null: none

  std::vector<std::pair<int64_t, Entry>> datas_;  // in the order in which they were told
  std::vector<int64_t> _matchingSlotList;
};

}  // namespace client
