// Levels, the attendance bonus and the lucky bonuses.
#include "app/data/game_code.h"
#include "practice/house.h"
#include "practice/missions/activity.h"
#include "practice/rules.h"
#include "practice/social/community.h"
#include "protocol/Kavrin/DailyBonusModel.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/GIFTTYPE.h"
#include "protocol/Kavrin/LUCKY_BONUS_ACTIVE_TYPE.h"
#include "protocol/Kavrin/LevelDataInfo.h"
#include "protocol/Kavrin/LevelRewardData.h"
#include "protocol/Kavrin/Lobby/DailyBonusList_Req.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/Lobby/LevelExpUp_Ntf.h"
#include "protocol/Kavrin/Lobby/LevelRewardItemInfo_Req.h"
#include "protocol/Kavrin/Lobby/LuckyBonusCollect_Req.h"
#include "protocol/Kavrin/Lobby/LuckyBonusInfo_Req.h"
#include "protocol/Kavrin/Lobby/UpdateDailyUserData_Req.h"
#include "protocol/Kavrin/LuckyBonusBettingMultipleInfo.h"
#include "protocol/Kavrin/LuckyBonusInfo.h"
#include "protocol/Kavrin/LuckyBonusRewardInfo.h"
#include "protocol/Kavrin/MONEYTYPE.h"
#include "protocol/Kavrin/REWARDTYPE.h"
#include "protocol/Kavrin/UserLuckyBonusInfo.h"

namespace client::practice {

using namespace Kavrin;
using namespace Kavrin::Lobby;

// --- levels -------------------------------------------------------------------------------------

constexpr int kHighestLevel = 20, kLevelsPerFrame = 5;

// Computed from the level alone, so the table for the client and the rewards really paid can't
// differ. From level 4 on the chip side it gives level 5, 500 points of experience to get there,
// 50,000 as the reward and the first frame.
LevelDataInfo LevelAfter(int level, MONEYTYPE side) {
  bool isChips = side == MONEYTYPE::MONEYTYPE_GOLD;
  LevelDataInfo next;
  next.level = level + 1;
  next.exp = next.level * 100;
  LevelRewardData& reward = next.rewardList.emplace_back();
  reward.type = isChips ? REWARDTYPE::REWARDTYPE_COIN : REWARDTYPE::REWARDTYPE_MONEY;
  reward.amount = next.level * (isChips ? 10'000 : 100'000);
  // Frames come at levels 5, 10, 15 and 20 and have consecutive ids: level 15 gives the first id
  // plus 2. The upper bound keeps level 25 from running past the fourth.
  if (next.level % kLevelsPerFrame == 0 && next.level <= kHighestLevel) {
    auto first = isChips ? ITEM_SUB_CATEGORY::FRAME_POKERCHIP_LEVEL_REWARD_IRON
                         : ITEM_SUB_CATEGORY::FRAME_FYXCOIN_LEVEL_REWARD_IRON;
    LevelRewardData& frame = next.rewardList.emplace_back();
    frame.type = REWARDTYPE::REWARDTYPE_ITEM;
    frame.itemID = static_cast<int>(first) + next.level / kLevelsPerFrame - 1;
    frame.amount = 1;
  }
  return next;
}

LevelDataInfo RaiseLevel(Player& player, MONEYTYPE side) {
  auto& account = player.account;
  int& level = side == MONEYTYPE::MONEYTYPE_GOLD ? account.pokerChipLevel : account.fyxCoinLevel;
  // Taken before the level changes, as LevelAfter counts from the old one.
  const LevelDataInfo reached = LevelAfter(level, side);
  level = reached.level;
  for (const LevelRewardData& reward : reached.rewardList)
    Community::Current()
        .Of(player)
        .AddGift(GIFTTYPE::GIFTTYPE_GIFT_LEVEL, reward.type, reward.amount, reward.itemID)
        .giftName.parameters = {std::to_string(reached.level)};
  return reached;
}

// Starts from level 1, so the lists hold levels 2 to 20.
RULE(LevelRewardItemInfo_Req) {
  for (int level = 1; level < kHighestLevel; ++level) {
    answer.fyxCoinLevelRewardItemList.push_back(LevelAfter(level, MONEYTYPE::MONEYTYPE_MONEY));
    answer.pokerChipLevelRewardItemList.push_back(LevelAfter(level, MONEYTYPE::MONEYTYPE_GOLD));
  }
}

void AddExperience(Player& player, const PlayedRound& round) {
  auto& account = player.account;
  MONEYTYPE side = round.isForChips ? MONEYTYPE::MONEYTYPE_GOLD : MONEYTYPE::MONEYTYPE_MONEY;
  // A reference, so that after RaiseLevel the notice below shows the new level.
  const int& level = round.isForChips ? account.pokerChipLevel : account.fyxCoinLevel;
  int64_t& exp = round.isForChips ? account.pokerChipCurExp : account.fyxCoinCurExp;
  // At the highest level experience stands still and no notice goes out.
  if (level >= kHighestLevel) return;
  LevelExpUp_Ntf notice;
  exp += round.gameCode == GAME_CODE_SLOT ? 4 : 20;
  // One step is enough: a round adds at most 20 points, far less than a level takes. At level 1
  // with 190 points, a round of 20 makes 210; 200 are used up, 10 stay, and level 2 then asks for
  // 300.
  if (int64_t needed = LevelAfter(level, side).exp; exp >= needed) {
    exp -= needed;
    notice.levelUpList = {RaiseLevel(player, side)};
  }
  notice.moneyType = static_cast<int>(side);
  notice.exp = exp;
  notice.level = level;
  notice.nextLevelInfo = LevelAfter(level, side);
  (round.isForChips ? account.pokerChipMaxExp : account.fyxCoinMaxExp) = notice.nextLevelInfo.exp;
  Tell(player, notice);
}

// --- attendance: from the second day on, in cycles of a week ------------------------------------

FIELDS(Attendance, lastDay, days, firstCycle)

namespace {

constexpr int kCycleDays = 7;

// The reward types with the values 1 to 3 take turns, so day 5 has type 2. Crystals are counted by
// the day's number, other rewards by 50,000 times it. Day 7 overrides all this with one ticket,
// whose item id stands in the reward field.
DailyBonusModel BonusOfDay(int day) {
  constexpr int kLotteryTicket = 5401;
  DailyBonusModel bonus;
  bonus.daily = day;
  bonus.rewardType = static_cast<REWARDTYPE>((day - 1) % 3 + 1);
  bonus.reward = bonus.rewardType == REWARDTYPE::REWARDTYPE_CRYSTAL ? day : day * 50'000;
  if (day < kCycleDays) return bonus;
  bonus.rewardType = REWARDTYPE::REWARDTYPE_ITEM;
  bonus.reward = kLotteryTicket;
  bonus.rewardCount = 1;
  bonus.name.key = "ATTENDANCE_REWARD_TICKET";
  return bonus;
}

}  // namespace

// Grants at most one bonus a day, however often it is called, because lastDay is moved to today
// before anything is checked. The first visit only sets that day; the first bonus comes with the
// next day's visit.
int Attend(Player& player) {
  Attendance& attendance = RecordOf<Attendance>(player);
  int64_t before = std::exchange(attendance.lastDay, DayStart());
  // The second test also covers a clock that was moved back: a last day in the future brings
  // nothing.
  if (before == 0 || before >= DayStart()) return 0;
  // An absence of more than seven days starts the count again, with the cycle for those who
  // return. Exactly seven days don't.
  if (before < DayStart(-kCycleDays)) attendance = {DayStart(), 0, DailyBonusType::RETURN};
  // The count is taken before it goes up: with 6 bonuses so far this is day 7, with 7 it is day 1
  // again.
  DailyBonusModel bonus = BonusOfDay(attendance.days++ % kCycleDays + 1);
  if (bonus.rewardType == REWARDTYPE::REWARDTYPE_ITEM)  // the ticket, to be scratched in the box
    Community::Current().Of(player).AddGift(GIFTTYPE::GIFTTYPE_DAILYBONUS,
                                            REWARDTYPE::REWARDTYPE_GOLDEN_TICKET, bonus.rewardCount,
                                            static_cast<int>(bonus.reward));
  else
    Reward(player, GIFTTYPE::GIFTTYPE_DAILYBONUS, bonus.rewardType, bonus.reward);
  return bonus.daily;
}

RULE(DailyBonusList_Req) {
  const Attendance& attendance = RecordOf<Attendance>(player);
  // The count includes today's bonus once Attend has run, so the seventh bonus still belongs to
  // the first cycle and the eighth is the first normal one.
  answer.dailyBonusInfo.bonusType =
      attendance.days <= kCycleDays ? attendance.firstCycle : DailyBonusType::NORMAL;
  for (int day = 1; day <= kCycleDays; ++day)
    answer.dailyBonusInfo.dailyBonusList.push_back(BonusOfDay(day));
}

// Renews the day's data without a new sign-in. If the day's bonus was already granted, the index
// is 0.
RULE(UpdateDailyUserData_Req) {
  answer.dailyUserData.dailyBonusDayIndex = Attend(player);
  answer.dailyUserData.lastUpdateDate = DayText(0);
  answer.dailyUserData.nextUpdateDate = DayText(1);
  AnnounceChristmas(client);
}

// --- lucky bonuses ------------------------------------------------------------------------------

FIELDS(LuckyRecord, nextTimes, diceCollected, day, bets)

namespace {

// These ids start at 1, so a bonus's time is at its id less 1 in nextTimes. StatesOf relies on the
// same order.
constexpr int kBox = 1, kDice = 2, kWheel = 3;
constexpr int kDiceForWheel = 5;
// Must stay in rising order, as the multiple is found by binary search. The place in the list,
// counted from 1, is the multiple.
constexpr int64_t kBetsForMultiples[] = {0, 100'000, 1'000'000, 10'000'000, 20'000'000};

std::vector<UserLuckyBonusInfo> StatesOf(const LuckyRecord& record) {
  std::vector<UserLuckyBonusInfo> states;
  for (int64_t next : record.nextTimes) {
    UserLuckyBonusInfo& state = states.emplace_back();
    state.luckyBonusId = static_cast<int>(states.size());
    state.nextCollectDate = next;
  }
  // The last state is the wheel's, which waits for dice and not for a time.
  states.back().activeValue = record.diceCollected;
  return states;
}

LuckyBonusInfo LuckyTable(int id) {
  using enum LUCKY_BONUS_ACTIVE_TYPE;
  LuckyBonusInfo bonus;
  bonus.id = id;
  bonus.activeType = id == kWheel ? LUCKY_BONUS_COLLECT_LUCKY_DICE : LUCKY_BONUS_TIME_WAIT;
  bonus.activeValue = id == kWheel ? kDiceForWheel : 0;
  bonus.basePrize = id == kDice ? 1000 : 1;
  // The box has 6 prizes of 1,000 to 6,000, the dice 16 totals from 3 to 18, each worth 1,000
  // through basePrize, and the wheel 12 prizes of 5,000 to 60,000.
  for (int number = 1; number <= (id == kBox ? 6 : id == kDice ? 16 : 12); ++number) {
    LuckyBonusRewardInfo& prize = bonus.luckyBonusRewardInfos.emplace_back();
    prize.luckyBonusId = id;
    prize.rewardId = number;
    prize.rewardMoney = id == kBox ? number * 1000 : id == kDice ? number + 2 : number * 5000;
  }
  return bonus;
}

}  // namespace

// Takes in the games whose codes are not below that of Baccarat. BetsOfToday drops the sum of an
// earlier day before the bet is added.
void AddLuckyBets(Player& player, const PlayedRound& round) {
  if (round.gameCode >= GAME_CODE_BACCARAT)
    RecordOf<LuckyRecord>(player).BetsOfToday() += round.bet;
}

RULE(LuckyBonusInfo_Req) {
  LuckyRecord& record = RecordOf<LuckyRecord>(player);
  answer.luckyBonusInfos = {LuckyTable(kBox), LuckyTable(kDice), LuckyTable(kWheel)};
  answer.userLuckyBonusInfos = StatesOf(record);
  for (int64_t bets : kBetsForMultiples) {
    LuckyBonusBettingMultipleInfo& step = answer.luckyBonusBettingMultipleInfos.emplace_back();
    step.multiple = static_cast<int>(answer.luckyBonusBettingMultipleInfos.size());
    step.bettingAmount = bets;
  }
  answer.dailyCasinoBettingAmount = record.BetsOfToday();
  answer.bettingAmountResetTime = DayStart(1);
}

RULE(LuckyBonusCollect_Req) {
  LuckyRecord& record = RecordOf<LuckyRecord>(player);
  const int id = request.luckyBonusId;
  // The wheel is paid for with five dice. The other two need their time to have come, and the id
  // is tested before it is used as an index. Whatever fits neither case, such as an unknown id or
  // a wheel with too few dice, is refused with the record unchanged.
  if (id == kWheel && record.diceCollected >= kDiceForWheel) {
    record.diceCollected -= kDiceForWheel;
  } else if ((id == kBox || id == kDice) && record.nextTimes[id - 1] <= WallSeconds()) {
    // The box can be opened again after 15 minutes, the dice thrown again after 240.
    record.nextTimes[id - 1] = WallSeconds() + (id == kBox ? 15 : 240) * 60;
    record.diceCollected += id == kDice;
  } else {
    answer.errorCode = static_cast<int>(ErrorCode::ErrorCode_LuckyBonus_Cannot_Collect_Yet);
    return;
  }
  LuckyBonusInfo table = LuckyTable(id);
  const auto& prize =
      table.luckyBonusRewardInfos[App::Current().Random()() % table.luckyBonusRewardInfos.size()];
  answer.luckyBonusId = id;
  answer.rewardId = prize.rewardId;
  answer.rewardCoin = int64_t{prize.rewardMoney} * table.basePrize;
  // Has to come before the multiple is worked out: it clears the bets of an earlier day, which the
  // next statement reads directly.
  answer.dailyCasinoBettingAmount = record.BetsOfToday();
  // Counts the thresholds reached. Bets of 1,500,000 reach three of them, so a dice total of 18
  // brings 18,000 times 3, or 54,000. As the first threshold is 0, the multiple is at least 1.
  answer.multiplyByBettingAmount = static_cast<int>(
      std::ranges::upper_bound(kBetsForMultiples, record.bets) - kBetsForMultiples);
  answer.totalRewardCoin = answer.rewardCoin * answer.multiplyByBettingAmount;
  answer.coin = player.account.coin += answer.totalRewardCoin;
  answer.userLuckyBonusInfos = StatesOf(record);
}

}  // namespace client::practice
