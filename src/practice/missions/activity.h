#pragma once
// What a player's games count for: missions, levels, the lucky multiple, rankings and events.
// The operator's day ends at midnight by its own clock.
#include "practice/operator.h"
#include "practice/player.h"
#include "protocol/Kavrin/DailyBonusType.h"
#include "protocol/Kavrin/GIFTTYPE.h"
#include "protocol/Kavrin/LevelDataInfo.h"
#include "protocol/Kavrin/Lobby/ViewDailyMission_Ans.h"
#include "protocol/Kavrin/Lobby/ViewMissionPass_Ans.h"
#include "protocol/Kavrin/MONEYTYPE.h"
#include "protocol/Kavrin/REWARDTYPE.h"
#include "protocol/Kavrin/Record.h"

namespace client::practice {

constexpr int kFeaturedMachine = 1001;  // missions name it, and it has a ranking

// A hand or a paid spin.
struct PlayedRound {
  int gameCode = 0;
  int channel = 0;  // of a slot machine its id
  bool isForChips = true;
  int64_t bet = 0;
  int64_t gain = 0;    // negative: a loss. A spin only costs its price: NoteSlotWin follows
  int customMode = 0;  // of Baccarat

  bool IsWon() const { return gain > 0; }
};

void NoteRound(Player& player, const PlayedRound& round);
inline constexpr int64_t kChipBankShare = 1000;  // one part in so many of each spin's price
void PayForSpin(Player& player, int machine, int64_t bits);
void NoteSlotWin(Player& player, int64_t amount);
void NoteSignIn(Session& client);  // before the account is sent

std::string DateText(int64_t time);                      // a Unix time as the protocol writes dates
int64_t DayStart(int daysFromToday = 0);                 // as a Unix time
std::string DayText(int daysFromToday);                  // the same as a text
void Tell(const Player& player, const IRuxMsg& notice);  // on his lobby connection, if he has one
void Reward(Player& player, Kavrin::GIFTTYPE from, Kavrin::REWARDTYPE type,
            int64_t amount);  // into his storage box

// What it takes to get there, and what it brings.
Kavrin::LevelDataInfo LevelAfter(int level, Kavrin::MONEYTYPE side);
// To the next level, which is returned. Its rewards wait in the storage box.
Kavrin::LevelDataInfo RaiseLevel(Player& player, Kavrin::MONEYTYPE side);

// What a feature keeps of each player, made at its first use.
template <class Record>
Record& RecordOf(const Player& player) {
  return RunState<std::map<const Player*, Record>>()[&player];
}

// --- the features' shares of NoteRound and NoteSignIn
void AddToRecord(Player& player, const PlayedRound& round);  // in his profile
void AdvanceMission(Player& player, const PlayedRound& round);
void AddExperience(Player& player, const PlayedRound& round);
void AddLuckyBets(Player& player, const PlayedRound& round);
void AddRankingScore(Player& player, const PlayedRound& round);
void AdvanceChristmasMissions(Player& player, const PlayedRound& round);
void AnnounceChristmas(Session& client);
void WatchRankingPeriods(Session& client);  // ends and pays them at midnight
int Attend(Player& player);                 // the day of the bonus that is granted now; 0: none

void GrantPremiumPass(Player& player, bool isForChips);    // for the shop, which sells it
void GrantMissionChange(Player& player, bool isForChips);  // a received one

// --- what outlasts a run
// One currency side of a player's missions. The answers that show it are its state.
struct MissionRecord {
  RECORD(MissionRecord)
  Kavrin::Lobby::ViewDailyMission_Ans day;
  Kavrin::Lobby::ViewMissionPass_Ans pass;
  int made = 0;  // missions so far
};
MissionRecord& MissionsOf(const Player& player, bool isForChips);  // as they were last seen

struct Attendance {
  RECORD(Attendance)
  int64_t lastDay = 0;
  int days = 0;  // with a bonus, since the last long absence
  Kavrin::DailyBonusType firstCycle = Kavrin::DailyBonusType::NEWBEE;
};

struct LuckyRecord {
  RECORD(LuckyRecord)
  std::array<int64_t, 3> nextTimes{};  // by the bonus's id, from 1
  int diceCollected = 0;
  int64_t day = 0, bets = 0;  // of that day, at the casino games

  int64_t& BetsOfToday() {
    if (std::exchange(day, DayStart()) != DayStart()) bets = 0;
    return bets;
  }
};

}  // namespace client::practice
