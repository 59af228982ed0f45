// Banners, rankings, missions, bonuses and the shop.
#include <array>

#include "app/data/game_code.h"
#include "practice/house.h"
#include "practice/rules.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/LUCKY_BONUS_ACTIVE_TYPE.h"
#include "protocol/Kavrin/Lobby/AllCRankingInfo_Req.h"
#include "protocol/Kavrin/Lobby/BannerList_Req.h"
#include "protocol/Kavrin/Lobby/CRankingMyRank_Req.h"
#include "protocol/Kavrin/Lobby/CheckInvitation_Req.h"
#include "protocol/Kavrin/Lobby/LevelRewardItemInfo_Req.h"
#include "protocol/Kavrin/Lobby/LuckyBonusCollect_Req.h"
#include "protocol/Kavrin/Lobby/LuckyBonusInfo_Req.h"
#include "protocol/Kavrin/Lobby/MissionCheck_Req.h"
#include "protocol/Kavrin/Lobby/MoveGameMoneyState_Req.h"
#include "protocol/Kavrin/Lobby/MyProfileRanking_Req.h"
#include "protocol/Kavrin/Lobby/RankingBanner_Req.h"
#include "protocol/Kavrin/Lobby/RankingID.h"
#include "protocol/Kavrin/Lobby/RemainMissionReward_Req.h"
#include "protocol/Kavrin/Lobby/ViewCurrentDailyMission_Req.h"
#include "protocol/Kavrin/Lobby/ViewMissionPass_Req.h"

namespace client::practice {

using namespace Kavrin;
using namespace Kavrin::Lobby;

namespace {

constexpr int64_t kHour = 3600, kDay = 24 * kHour;
// Whole seconds, the unit in which the dates below are reckoned.
int64_t Now() { return Clock::WallMicroseconds() / 1'000'000; }

}  // namespace

// --- banners ------------------------------------------------------------------------------------

RULE(BannerList_Req) {
  // Adds a banner to the answer and fills it in through the reference. The calls below make six:
  // three for the poker chip page, two for slots and one for FyxCoin.
  auto add = [&](std::string title, PLACEMENT_TYPE placement, BANNER_TYPE type,
                 LINK_ACTION_TYPE action) {
    BannerInfo& banner = answer.banner.lists.emplace_back();
    banner.title = std::move(title);
    banner.Placement = placement;
    banner.BannerType = type;
    banner.actionType = action;
    // The start lies a day back, so the banner is already running when it arrives.
    banner.startDate = Now() - kDay;
    banner.endDate = Now() + 30 * kDay;
    banner.delay = 4000;
  };
  for (PLACEMENT_TYPE place : {PLACEMENT_TYPE::PLACEMENT_Slot, PLACEMENT_TYPE::PLACEMENT_Pokerchip})
    add("Slot ranking", place, BANNER_TYPE::BANNER_TYPE_SLOT,
        LINK_ACTION_TYPE::LINK_ACTION_RANK_SLOT);
  add("Baccarat ranking", PLACEMENT_TYPE::PLACEMENT_Pokerchip, BANNER_TYPE::BANNER_TYPE_BACCARAT,
      LINK_ACTION_TYPE::LINK_ACTION_RANK_BACCARAT);
  for (PLACEMENT_TYPE place : {PLACEMENT_TYPE::PLACEMENT_Fyxcoin,
                               PLACEMENT_TYPE::PLACEMENT_Pokerchip, PLACEMENT_TYPE::PLACEMENT_Slot})
    add("Rankings of the day", place, BANNER_TYPE::BANNER_TYPE_DAILY,
        LINK_ACTION_TYPE::LINK_ACTION_POKERCHIP_SLOT);
}

// --- rankings -----------------------------------------------------------------------------------

namespace {

// The order gives the ranks, and the number of names gives the player's own.
constexpr std::string_view kRankers[] = {"Haneul", "Mirae", "Dotori"};

// The score depends on nothing but the pid's length and the ranking, so it is the same at each
// request: a pid of 8 characters in ranking 5 scores 805.
int ScoreOf(const Player& player, int rankingID) {
  return static_cast<int>(player.account.pid.size()) * 100 + rankingID;
}
Ranking::CRankingRankerData MyRank(const Player& player, int rankingID) {
  Ranking::CRankingRankerData mine;
  mine.nickName = player.account.nickName;
  mine.PID = player.account.pid;
  // Ranks count from 0 in RankingBanner_Req, where the three names have 0 to 2, so 3 puts the
  // player directly behind them.
  mine.rank = static_cast<int>(std::size(kRankers));
  mine.score = ScoreOf(player, rankingID);
  return mine;
}
// Only the channels 3 to 5 have a name. Another number gives an empty one, so callers turn codes
// above 5 into text themselves.
constexpr std::string_view GroupOf(int channel) {
  return channel == 3 ? "MASTER" : channel == 4 ? "GRAND" : channel == 5 ? "LEGEND" : "";
}

}  // namespace

RULE(AllCRankingInfo_Req) {
  for (RankingID id :
       {RankingID::RankingBaccarat, RankingID::RankingBlackJack, RankingID::RankingSlot}) {
    CRankingInfo_Ntf& ranking = answer.rankingInfos.emplace_back();
    // The same id is needed in three places: the ranking itself, its data and its schedule.
    ranking.rankingID = ranking.rankingData.rankingID = ranking.scheduleData.rankingID =
        static_cast<int>(id);
    // The period began yesterday and ends in six days, with the result a day later, which agrees
    // with the status Progress set below.
    ranking.scheduleData.startDate = ranking.rankingData.startDate = Now() - kDay;
    ranking.scheduleData.endDate = ranking.rankingData.endDate = Now() + 6 * kDay;
    ranking.scheduleData.resultDate = Now() + 7 * kDay;
    ranking.scheduleStatus = ScheduleStatus::Progress;
    // Both arrays have three ints, as the two sides of the conditional must have one type. All
    // slot codes are above 5, and that is how the group id below tells them from the table
    // channels.
    for (int channel :
         id == RankingID::RankingSlot ? std::array{1001, 1012, 1071} : std::array{3, 4, 5}) {
      Ranking::CRankingChannelData& group = ranking.channelData.emplace_back();
      group.rankingID = ranking.rankingID;
      group.channelCode = channel;
      // Slot channel 1001 becomes the group "1001", and channel 4 becomes "GRAND".
      group.groupID = channel > 5 ? std::to_string(channel) : std::string(GroupOf(channel));
    }
  }
}
RULE(CRankingMyRank_Req) {
  answer.rankingID = request.rankingID;
  // This must follow the same rule as the group ids in AllCRankingInfo_Req, so that the player's
  // rank falls in a group listed there.
  answer.groupID = request.channelCode > 5 ? std::to_string(request.channelCode)
                                           : std::string(GroupOf(request.channelCode));
  answer.rankerData = MyRank(player, request.rankingID);
}
RULE(RankingBanner_Req) {
  answer.rankingID = request.rankingID;
  for (std::string_view name : kRankers) {
    RankingBannerItem& item = answer.rankingItemList.emplace_back();
    item.rankingID = request.rankingID;
    // Names the first group that AllCRankingInfo_Req lists for the ranking: channel 1001 for
    // slots, channel 3 for the tables.
    item.groupID =
        request.rankingID == static_cast<int>(RankingID::RankingSlot) ? "1001" : "MASTER";
    // The item is already in the list, so its size less one is the item's own index: 0, 1, 2. The
    // avatar codes follow from it, 1501 to 1503.
    item.rank = static_cast<int>(answer.rankingItemList.size()) - 1;
    item.nickName = name;
    item.avatarCode = 1501 + item.rank;
  }
}
RULE(MyProfileRanking_Req) {
  for (int id : {1, 2, 5}) {
    // The rank is the same in each entry; the id and the score set them apart.
    CRankingMyRank_Ntf& mine = answer.myRankList.emplace_back();
    mine.rankingID = id;
    mine.rankerData = MyRank(player, id);
  }
}

// --- missions, levels, bonuses ------------------------------------------------------------------

RULE(ViewCurrentDailyMission_Req) {
  constexpr int kGames = 10;
  // Indexing the map enters a game that hasn't been played with 0, so it needs no case of its own.
  int played = player.gamesPlayed[request.gameCode];
  answer.maxDash = 3;
  // Every ten games open the next dash, up to the third: 9 games are still in dash 1, 10 are in
  // dash 2, and from 20 on it stays at 3.
  answer.currentDash = std::min(1 + played / kGames, answer.maxDash);
  answer.maxStep = 5;
  // Two games make a step, rounded down: 7 games are step 3, and 10 or more are step 5.
  answer.currentStep = std::min(played / 2, answer.maxStep);
  answer.mission.gameCode = request.gameCode;
  answer.mission.missionId = "play-" + std::to_string(request.gameCode);
  answer.mission.missionName = "MISSION_GAME_PLAY";
  // The count stops at ten, so further games don't show as more than the mission asks for.
  answer.mission.processCount = std::min(played, kGames);
  answer.mission.completeCount = kGames;
  answer.mission.isComplete = played >= kGames;
  answer.mission.rewardPoint = 10;
  answer.mission.rewardType = REWARDTYPE::REWARDTYPE_COIN;
  answer.mission.rewardCount = 10'000;
}
RULE(ViewMissionPass_Req) {
  answer.missionCategory = request.missionCategory;
  // Each hand or paid spin is worth a point, whatever the game: 4 in one and 8 in another make 12,
  // enough for the first reward at 10.
  for (const auto& [gameCode, played] : player.gamesPlayed) answer.currentPoint += played;
  answer.missionEndTime = static_cast<uint64_t>(Now() + 20 * kDay);
  for (int64_t point : {10, 30, 60, 100}) {
    MissionPass_Comm_Data& reward = answer.rewardNormalList.emplace_back();
    // Taken after the entry was added, so the numbers run from 1 to 4.
    reward.idx = static_cast<int64_t>(answer.rewardNormalList.size());
    reward.completePoint = point;
    reward.rewardType = REWARDTYPE::REWARDTYPE_COIN;
    reward.rewardCount = point * 1000;
    // The premium list gets a copy, so the two changes that follow leave the normal reward as it
    // is. At 30 points, normal entry 2 brings 30,000 and premium entry 102 brings 150,000.
    answer.rewardPremiumList.push_back(reward);
    answer.rewardPremiumList.back().idx += 100;
    answer.rewardPremiumList.back().rewardCount *= 5;
  }
}
// Describes the level that follows the given one, for chips if the side is GOLD and for money
// otherwise. From level 1 it gives level 2, an exp of 200, and a reward of 20,000 chips or 200,000
// in money.
LevelDataInfo LevelAfter(int level, MONEYTYPE side) {
  bool isChips = side == MONEYTYPE::MONEYTYPE_GOLD;
  LevelDataInfo next;
  next.level = level + 1;
  next.exp = next.level * 100;
  LevelRewardData& reward = next.rewardList.emplace_back();
  reward.type = isChips ? REWARDTYPE::REWARDTYPE_COIN : REWARDTYPE::REWARDTYPE_MONEY;
  reward.amount = next.level * (isChips ? 10'000 : 100'000);
  return next;
}
RULE(LevelRewardItemInfo_Req) {
  // Levels 1 to 19 go in, so the lists describe levels 2 to 20.
  for (int level = 1; level < 20; ++level) {
    answer.fyxCoinLevelRewardItemList.push_back(LevelAfter(level, MONEYTYPE::MONEYTYPE_MONEY));
    answer.pokerChipLevelRewardItemList.push_back(LevelAfter(level, MONEYTYPE::MONEYTYPE_GOLD));
  }
}

namespace {

constexpr int kBox = 1, kDice = 2, kWheel = 3;

// Used by both the information and the collection, so that the two answers agree on the times and
// on the dice count, which only the wheel carries.
std::vector<UserLuckyBonusInfo> LuckyBonuses(Player& player) {
  std::vector<UserLuckyBonusInfo> bonuses;
  for (int id : {kBox, kDice, kWheel}) {
    UserLuckyBonusInfo& bonus = bonuses.emplace_back();
    bonus.luckyBonusId = id;
    bonus.nextCollectDate = player.luckyBonusTimes[id];
    bonus.activeValue = id == kWheel ? player.diceCollected : 0;
  }
  return bonuses;
}

}  // namespace

RULE(LuckyBonusInfo_Req) {
  for (int id : {kBox, kDice, kWheel}) {
    LuckyBonusInfo& bonus = answer.luckyBonusInfos.emplace_back();
    bonus.id = id;
    bonus.activeType = id == kWheel ? LUCKY_BONUS_ACTIVE_TYPE::LUCKY_BONUS_COLLECT_LUCKY_DICE
                                    : LUCKY_BONUS_ACTIVE_TYPE::LUCKY_BONUS_TIME_WAIT;
    // The wheel is tied to collected dice rather than to a wait, and 5 is the number told to the
    // client; the player's own count travels in userLuckyBonusInfos.
    bonus.activeValue = id == kWheel ? 5 : 0;
    bonus.basePrize = 1000 * id;
    for (int prize = 1; prize <= 6; ++prize) {
      LuckyBonusRewardInfo& reward = bonus.luckyBonusRewardInfos.emplace_back();
      reward.luckyBonusId = id;
      reward.rewardId = prize;
      reward.rewardMoney = prize * 5;
    }
  }
  answer.userLuckyBonusInfos = LuckyBonuses(player);
  for (int multiple : {1, 2, 3}) {
    LuckyBonusBettingMultipleInfo& step = answer.luckyBonusBettingMultipleInfos.emplace_back();
    step.multiple = multiple;
    // The steps begin at nothing: multiple 1 at 0, 2 at 1,000,000 and 3 at 2,000,000.
    step.bettingAmount = (multiple - 1) * 1'000'000;
  }
  answer.bettingAmountResetTime = Now() + kDay;
}
RULE(LuckyBonusCollect_Req) {
  int id = request.luckyBonusId;
  // A refusal returns before anything is changed, so asking too early neither moves the next time
  // nor counts a die.
  if (player.luckyBonusTimes[id] > Now()) {
    answer.errorCode = static_cast<int>(ErrorCode::ErrorCode_LuckyBonus_Cannot_Collect_Yet);
    return;
  }
  // The box opens again after 900 seconds, the others after four hours. This has to come before
  // the list is built at the end, which reports the new times.
  player.luckyBonusTimes[id] = Now() + (id == kBox ? kHour / 4 : 4 * kHour);
  // Each collected dice bonus adds one to the wheel's count, and collecting the wheel starts the
  // count again at 0.
  if (id == kDice) ++player.diceCollected;
  if (id == kWheel) player.diceCollected = 0;
  answer.luckyBonusId = id;
  answer.rewardId = 3;
  // Agrees with the table in LuckyBonusInfo_Req: reward 3 has a rewardMoney of 15, and the base
  // prize is 1000 times the id. The box so gives 15,000, the dice 30,000 and the wheel 45,000,
  // with a multiple of 1.
  answer.rewardCoin = answer.totalRewardCoin = 15'000 * id;
  answer.multiplyByBettingAmount = 1;
  // Added before the balance is copied, so the answer shows the coins with the reward in them.
  player.account.coin += answer.totalRewardCoin;
  answer.coin = player.account.coin;
  answer.userLuckyBonusInfos = LuckyBonuses(player);
}

// --- shop ---------------------------------------------------------------------------------------

RULE(MoveGameMoneyState_Req) {
  answer.updateTime = Now();
  answer.state = 1;
}

// The body may be empty because AddRule sends the answer after it in any case: the client gets a
// default answer, with errorCode 0, instead of waiting for one.
RULE(MissionCheck_Req) {}  // no mission counts what the player does on his screen

// --- what the lobby asks on arrival

RULE(RemainMissionReward_Req) {}  // no reward is waiting
RULE(CheckInvitation_Req) {}      // nobody has invited the player

}  // namespace client::practice
