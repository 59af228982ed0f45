// Daily missions and the mission passes, one set per currency side.
#include "app/data/game_code.h"
#include "practice/missions/activity.h"
#include "practice/rules.h"
#include "practice/social/community.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/GIFTTYPE.h"
#include "protocol/Kavrin/Lobby/DailyMissionComplete_Ntf.h"
#include "protocol/Kavrin/Lobby/DailyMissionDashPurchase_Req.h"
#include "protocol/Kavrin/Lobby/DailyMission_Comm_Data.h"
#include "protocol/Kavrin/Lobby/MISSION_CATEGORY.h"
#include "protocol/Kavrin/Lobby/MISSION_GOTO_ACTION.h"
#include "protocol/Kavrin/Lobby/MissionCheck_Req.h"
#include "protocol/Kavrin/Lobby/MissionPass_Comm_Data.h"
#include "protocol/Kavrin/Lobby/OpenDailyMissionNextDash_Req.h"
#include "protocol/Kavrin/Lobby/ReceiveAllMissionPassReward_Req.h"
#include "protocol/Kavrin/Lobby/RecvDailyMissionReward_Req.h"
#include "protocol/Kavrin/Lobby/RecvMissionPassReward_Req.h"
#include "protocol/Kavrin/Lobby/RefreshMission_Req.h"
#include "protocol/Kavrin/Lobby/RemainMissionReward_Req.h"
#include "protocol/Kavrin/Lobby/ViewCurrentDailyMission_Req.h"
#include "protocol/Kavrin/Lobby/ViewDailyMission_Req.h"
#include "protocol/Kavrin/Lobby/ViewMissionPass_Req.h"
#include "protocol/Kavrin/PRICE_TYPE.h"
#include "protocol/Kavrin/REWARDTYPE.h"
#include "protocol/Kavrin/UserMoneyInfo.h"

namespace client::practice {

using namespace Kavrin;
using namespace Kavrin::Lobby;

// The counter is kept with the missions because their ids are made from it.
FIELDS(MissionRecord, day, pass, made)

namespace {

// A day has two free dashes and up to two bought ones. In each of them three claimed rewards are
// enough, though more missions are on offer.
constexpr int kDashes = 2, kStepsPerDash = 3, kFreeRefreshes = 2, kExtraDashes = 2;
constexpr int kRefreshCrystals = 5, kDashCrystals = 20;
constexpr int kPassDays = 28;
// AdvanceMission tells the kinds of mission apart by these names, so they are rules as well as
// text keys.
constexpr std::string_view kWinMission = "MISSION_GAME_WIN_COUNT";
constexpr std::string_view kMachineMission = "MISSION_SLOT_GAME_PLAY";

struct MissionGame {
  int code;
  MISSION_GOTO_ACTION goTo;
};

// A game may appear just once in a list, since missions are looked up by their game's code. The
// order also matters a little: it decides which number each new mission gets, and with it its size
// and kind.
std::vector<MissionGame> MissionGames(bool isForChips) {
  using enum MISSION_GOTO_ACTION;
  if (!isForChips)
    return {{GAME_CODE_POKER, POKER_GAME},
            {GAME_CODE_BADUKI, BADUKI_GAME},
            {GAME_CODE_NEWPOKER, NEW_POKER_GAME},
            {GAME_CODE_HOLDEM, HOLDEM_GAME}};
  return {{GAME_CODE_SLOT, SLOT_LOBBY},         {GAME_CODE_BACCARAT, BACCARAT_GAME},
          {GAME_CODE_BLACKJACK, BLAKJACK_GAME}, {GAME_CODE_TAISAI, TAISAI_GAME},
          {GAME_CODE_HOLDEM, HOLDEM_GAME},      {GAME_CODE_POKER, POKER_GAME},
          {GAME_CODE_BADUKI, BADUKI_GAME}};
}

// Adds behaviour but no data to the record, so the stored objects are of this class while
// MissionsOf can hand them out as plain records. References to a side stay good, but its lists are
// rebuilt when a day, dash or season begins.
class MissionSide : public MissionRecord {
 public:
  static MissionSide& RecordOfSide(const Player& player, MISSION_CATEGORY category) {
    // The comparison is the index: 1 for the Fyx coin side, 0 for any other category.
    return RecordOf<std::array<MissionSide, 2>>(player)[category == MISSION_CATEGORY::FYXCOIN];
  }
  // With a new day's missions and a new season's pass, where they are due.
  static MissionSide& Of(const Player& player, MISSION_CATEGORY category) {
    // Rules and rounds come in through here, so a new day needs no timer: it begins when the side
    // is next used. A fresh record has end times of 0 and gets both its day and its season at
    // once.
    MissionSide& side = RecordOfSide(player, category);
    auto now = static_cast<uint64_t>(WallSeconds());
    // Also those of a later day: between two runs the clock may have been moved back.
    if (side.day.missionEndTime != static_cast<uint64_t>(DayStart(1))) side.BeginDay(category);
    // Must follow BeginDay, because the season takes its category and its currency from the day.
    if (side.pass.missionEndTime <= now) side.BeginSeason();
    return side;
  }

  // Steps count rewards that were claimed, not missions that were completed.
  bool IsDashDone() const { return day.currentStep >= day.maxStep; }

  // Null if the side has no mission for that game. The pointer leads into the list and is lost
  // when a dash begins.
  DailyMission_Comm_Data* Find(int gameCode) {
    auto found = std::ranges::find(day.missionList, gameCode, &DailyMission_Comm_Data::gameCode);
    return found == day.missionList.end() ? nullptr : &*found;
  }

  // In place of another one it is of the other kind, and asks for no more rounds.
  DailyMission_Comm_Data NewMission(MissionGame game,
                                    const DailyMission_Comm_Data* replaced = nullptr) {
    DailyMission_Comm_Data mission;
    // Goes up first, so ids start at 1. Days and dashes don't reset it, so a later mission never
    // reuses an id.
    ++made;
    mission.gameCode = game.code;
    mission.goTo = game.goTo;
    mission.missionId = std::to_string(made);
    bool isForSlots = game.code == GAME_CODE_SLOT;  // whose spins don't count as victories
    // A replaced mission hands on its own target, which may be the featured machine. This puts it
    // back to the slot lobby unless the machine is chosen again below.
    if (isForSlots) mission.goTo = MISSION_GOTO_ACTION::SLOT_LOBBY;
    // A fresh mission is special when its number divides by 4; a replacement is simply the
    // opposite of the old one. Slots are left out, as their missions could not be won by paid
    // spins.
    mission.isSpecial = !isForSlots && (replaced ? !replaced->isSpecial : made % 4 == 0);
    mission.missionName = mission.isSpecial ? kWinMission : "MISSION_GAME_PLAY_COUNT";
    // Grows with the dash and varies by up to two. On a new record's first chip dash, slots are
    // number 1 and ask for 21 spins, Baccarat is number 2 and asks for 5 rounds, and Taisai,
    // number 4, is special and asks for 4 wins.
    mission.completeCount = (isForSlots ? 20 : 3) * day.currentDash + made % 3;
    if (replaced) mission.completeCount = std::min(mission.completeCount, replaced->completeCount);
    mission.extraInfo = std::to_string(mission.completeCount);
    // Fresh slot missions are tied to the machine from the second dash on. A replacement switches
    // between that kind and the one for all machines.
    if (isForSlots && (replaced ? replaced->missionName != kMachineMission : day.currentDash > 1)) {
      mission.missionName = kMachineMission;
      // For this kind the field holds the machine's id instead of the count set above.
      mission.extraInfo = std::to_string(kFeaturedMachine);
      mission.goTo = MISSION_GOTO_ACTION::SLOT_GAME;
    }
    mission.rewardPoint = mission.isSpecial ? 200 : 100;
    mission.rewardType = Currency();
    // A plain mission of the first dash brings 10,000, a special one of the second 200 * 100 * 2,
    // or 40,000.
    mission.rewardCount = mission.rewardPoint * 100 * day.currentDash;
    return mission;
  }

  // The dash number has to go up before the missions are made, since their counts and rewards are
  // multiplied by it; at 0 the rewards would be nothing.
  void BeginDash() {
    ++day.currentDash;
    day.currentStep = 0;
    day.missionList.clear();
    for (MissionGame game : MissionGames(Currency() == REWARDTYPE::REWARDTYPE_COIN))
      day.missionList.push_back(NewMission(game));
  }

  // A template because the answers for a free and a bought dash are separate types with the same
  // fields. The refresh price is filled in just where the type has it.
  template <class Answer>
  void TellDash(Answer& answer) const {
    answer.currentDash = day.currentDash;
    answer.maxDash = day.maxDash;
    answer.currentStep = day.currentStep;
    answer.maxStep = day.maxStep;
    answer.remainRefreshCount = day.remainRefreshCount;
    answer.maxRefreshCount = day.maxRefreshCount;
    answer.missionDashPurchaseCount = day.missionDashPurchaseCount;
    answer.missionDashPurchasePriceType = day.missionDashPurchasePriceType;
    answer.missionDashPurchasePrice = day.missionDashPurchasePrice;
    answer.missionList = day.missionList;
    if constexpr (requires { answer.missionRefreshPurchasePrice; }) TellRefreshPrice(answer);
  }

  void TellRefreshPrice(auto& answer) const {
    answer.missionRefreshPurchasePriceType = day.missionRefreshPurchasePriceType;
    answer.missionRefreshPurchasePrice = day.missionRefreshPurchasePrice;
  }

  // A claimed mission is replaced in the list at once, so it no longer counts here.
  int WaitingMissions() const {
    return static_cast<int>(std::ranges::count_if(day.missionList, [](const auto& mission) {
      return mission.isComplete && !mission.isReceivedReward;
    }));
  }

  // Gives pointers into the pass, so that HandOut can mark the entries themselves; they hold until
  // the next season. Without the premium pass its list has nothing waiting, but once it is
  // granted, the points collected before count for it too.
  std::vector<MissionPass_Comm_Data*> WaitingRewards(bool isPremium) {
    std::vector<MissionPass_Comm_Data*> waiting;
    if (isPremium && !pass.isPremium) return waiting;
    for (MissionPass_Comm_Data& reward : isPremium ? pass.rewardPremiumList : pass.rewardNormalList)
      if (!reward.isRecvReward && reward.completePoint <= pass.currentPoint)
        waiting.push_back(&reward);
    return waiting;
  }

 private:
  REWARDTYPE Currency() const {
    return day.missionCategory == MISSION_CATEGORY::FYXCOIN ? REWARDTYPE::REWARDTYPE_MONEY
                                                            : REWARDTYPE::REWARDTYPE_COIN;
  }

  // Replaces the day only. The pass, its points and the mission counter go on.
  void BeginDay(MISSION_CATEGORY category) {
    day = {};
    // Set before BeginDash, which picks games and currency by it.
    day.missionCategory = category;
    day.missionEndTime = static_cast<uint64_t>(DayStart(1));
    day.maxDash = kDashes;
    day.maxStep = kStepsPerDash;
    day.remainRefreshCount = day.maxRefreshCount = kFreeRefreshes;
    day.missionDashMaxPurchaseCount = kExtraDashes;
    day.missionDashPurchasePriceType = day.missionRefreshPurchasePriceType =
        PRICE_TYPE::PRICE_TYPE_CRYSTAL;
    day.missionDashPurchasePrice = kDashCrystals;
    day.missionRefreshPurchasePrice = kRefreshCrystals;
    BeginDash();
  }

  // The side's currency at every point, but for crystals and an avatar half-way.
  void BeginSeason() {
    constexpr int kAvatar = 1507, kPremiumAvatar = 1508;
    // Points, received marks and the premium right all end with the old season.
    pass = {};
    pass.missionCategory = day.missionCategory;
    pass.missionEndTime = static_cast<uint64_t>(DayStart(kPassDays));
    for (int64_t point : {100, 200, 400, 700, 1000, 1500, 2000, 3000})
      for (bool isPremium : {false, true}) {
        MissionPass_Comm_Data& reward =
            (isPremium ? pass.rewardPremiumList : pass.rewardNormalList).emplace_back();
        // Makes the index unique over both lists, as the points lie far apart: at 400 the normal
        // reward is 400 and the premium one 401.
        reward.idx = point + isPremium;
        reward.completePoint = point;
        reward.rewardType = point == 400   ? REWARDTYPE::REWARDTYPE_CRYSTAL
                            : point == 700 ? REWARDTYPE::REWARDTYPE_ITEM
                                           : Currency();
        // For an avatar this is the item's id and not an amount. Otherwise premium brings five
        // times as much: 10 or 50 crystals at 400 points, 500,000 or 2,500,000 of the currency at
        // 1000.
        reward.rewardCount = point == 700 ? (isPremium ? kPremiumAvatar : kAvatar)
                                          : (point == 400 ? 10 : point * 500) * (isPremium ? 5 : 1);
      }
  }
};

// The mark takes the entry out of WaitingRewards, so it can't be handed out twice. Avatars go
// straight to the player's items, everything else into his storage box.
void HandOut(Player& player, MissionPass_Comm_Data& reward) {
  reward.isRecvReward = true;
  if (reward.rewardType == REWARDTYPE::REWARDTYPE_ITEM)
    player.items.emplace_back().itemID = static_cast<int>(reward.rewardCount);
  else
    Reward(player, GIFTTYPE::GIFTTYPE_MISSION_PASS, reward.rewardType, reward.rewardCount);
}

// Returns nothing, so that a rule can refuse and leave in one statement.
void Refuse(auto& answer, ErrorCode code) { answer.errorCode = static_cast<int>(code); }

MISSION_CATEGORY SideOf(bool isForChips) {
  return isForChips ? MISSION_CATEGORY::POKERCHIP : MISSION_CATEGORY::FYXCOIN;
}

}  // namespace

void AdvanceMission(Player& player, const PlayedRound& round) {
  MissionSide& side = MissionSide::Of(player, SideOf(round.isForChips));
  DailyMission_Comm_Data* mission = side.Find(round.gameCode);
  // Once the dash's steps are all claimed, its other missions stand still until the next dash.
  // Rounds of the wrong kind, such as a loss in a win mission or a spin on another machine, are
  // passed over without a notice.
  if (!mission || mission->isComplete || side.IsDashDone() ||
      (mission->missionName == kWinMission && !round.IsWon()) ||
      (mission->missionName == kMachineMission && round.channel != kFeaturedMachine))
    return;
  // A mission for 21 spins is complete with the 21st. The notice goes out for each round that
  // counts, so the client can also show the progress.
  mission->isComplete = ++mission->processCount >= mission->completeCount;
  DailyMissionComplete_Ntf notice;
  notice.mission = *mission;
  Tell(player, notice);
}

// Goes round MissionSide::Of, so that looking at a record doesn't begin a new day or season.
MissionRecord& MissionsOf(const Player& player, bool isForChips) {
  return MissionSide::RecordOfSide(player, SideOf(isForChips));
}
void GrantPremiumPass(Player& player, bool isForChips) {
  // Of renews an ended season first; otherwise the premium right would be set on a pass that is
  // about to be replaced.
  MissionSide::Of(player, SideOf(isForChips)).pass.isPremium = true;
}

void GrantMissionChange(Player& player, bool isForChips) {
  // Adds to what is left of today's changes and may go above the usual maximum.
  ++MissionSide::Of(player, SideOf(isForChips)).day.remainRefreshCount;
}

// --- missions -----------------------------------------------------------------------------------

RULE(ViewDailyMission_Req) { answer = MissionSide::Of(player, request.missionCategory).day; }
RULE(MissionCheck_Req) {}  // no mission counts what the player does on his screen

RULE(ViewCurrentDailyMission_Req) {
  MissionSide& side = MissionSide::Of(player, request.missionCategory);
  answer.maxDash = side.day.maxDash;
  answer.currentDash = side.day.currentDash;
  answer.maxStep = side.day.maxStep;
  answer.currentStep = side.day.currentStep;
  // Without a mission for the game the answer still tells the dash and step.
  if (const auto* mission = side.Find(request.gameCode)) answer.mission = *mission;
}

// Looks at both currency sides, which also starts their new day or season if one is due.
RULE(RemainMissionReward_Req) {
  auto count = [&](MISSION_CATEGORY category, int& missions, int& rewards) {
    MissionSide& side = MissionSide::Of(player, category);
    missions = side.WaitingMissions();
    rewards =
        static_cast<int>(side.WaitingRewards(false).size() + side.WaitingRewards(true).size());
  };
  count(MISSION_CATEGORY::FYXCOIN, answer.dailyMissionFyxCoinRewardCount,
        answer.missionPassFyxCoinRewardCount);
  count(MISSION_CATEGORY::POKERCHIP, answer.dailyMissionPokerChipRewardCount,
        answer.missionPassPokerChipRewardCount);
}

RULE(RecvDailyMissionReward_Req) {
  MissionSide& side = MissionSide::Of(player, request.missionCategory);
  DailyMission_Comm_Data* mission = side.Find(request.gameCode);
  if (!mission || !mission->isComplete) return Refuse(answer, ErrorCode::ErrorCode_InvalidAccess);
  // The reward and the points are read here, before the mission is overwritten at the end of the
  // rule.
  Reward(player, GIFTTYPE::GIFTTYPE_DAILY_MISSION, mission->rewardType, mission->rewardCount);
  answer.currentMissionPassPoint = side.pass.currentPoint += mission->rewardPoint;
  // Capped, because missions completed before the last step was claimed can still be claimed after
  // it: a fourth claim pays out but leaves the step at 3.
  answer.currentStep = side.day.currentStep = std::min(side.day.currentStep + 1, side.day.maxStep);
  answer.currentDash = side.day.currentDash;
  answer.missionCategory = request.missionCategory;
  answer.gameCode = request.gameCode;
  // The next mission for the same game takes the old one's place, so the list keeps its length and
  // order. With nothing passed as replaced, its kind follows from its number.
  answer.newMission = *mission = side.NewMission({mission->gameCode, mission->goTo});
}

RULE(RefreshMission_Req) {
  MissionSide& side = MissionSide::Of(player, request.missionCategory);
  DailyMission_Comm_Data* mission = side.Find(request.gameCode);
  // A completed mission can't be exchanged; its reward is to be claimed instead.
  if (!mission || mission->isComplete) return Refuse(answer, ErrorCode::ErrorCode_InvalidAccess);
  // Free changes are used up before crystals are asked for. If there are too few crystals, the
  // rule ends with the mission as it was.
  if (side.day.remainRefreshCount > 0)
    --side.day.remainRefreshCount;
  else if (!SpendCrystals(player, kRefreshCrystals))
    return Refuse(answer, ErrorCode::ErrorCode_NotEnoughCrystal);
  answer.missionCategory = request.missionCategory;
  answer.remainRefreshCount = static_cast<uint32_t>(side.day.remainRefreshCount);
  side.TellRefreshPrice(answer);
  // The old mission is passed along to be compared with, and is overwritten only when the new one
  // is finished.
  answer.refreshMission = *mission = side.NewMission({mission->gameCode, mission->goTo}, mission);
  answer.moneyInfo = BalancesOf<UserMoneyInfo>(player);
}

RULE(OpenDailyMissionNextDash_Req) {
  MissionSide& side = MissionSide::Of(player, request.missionCategory);
  // Opens the free dashes alone; those beyond maxDash have to be bought.
  if (!side.IsDashDone() || side.day.currentDash >= side.day.maxDash)
    return Refuse(answer, ErrorCode::ErrorCode_InvalidState);
  side.BeginDash();
  side.TellDash(answer);
}

RULE(DailyMissionDashPurchase_Req) {
  MissionSide& side = MissionSide::Of(player, request.missionCategory);
  // Dashes are sold after the free ones are done, and no more than two a day, so the current dash
  // can reach 4 while maxDash stays 2.
  if (!side.IsDashDone() || side.day.currentDash < side.day.maxDash ||
      side.day.missionDashPurchaseCount >= kExtraDashes)
    return Refuse(answer, ErrorCode::ErrorCode_InvalidState);
  // Comes after the other checks, so a refused purchase costs nothing.
  if (!SpendCrystals(player, kDashCrystals))
    return Refuse(answer, ErrorCode::ErrorCode_NotEnoughCrystal);
  ++side.day.missionDashPurchaseCount;
  side.BeginDash();
  side.TellDash(answer);
  answer.moneyInfo = BalancesOf<UserMoneyInfo>(player);
}

// --- the pass -----------------------------------------------------------------------------------

RULE(ViewMissionPass_Req) { answer = MissionSide::Of(player, request.missionCategory).pass; }

RULE(RecvMissionPassReward_Req) {
  auto waiting = MissionSide::Of(player, request.missionCategory).WaitingRewards(request.isPremium);
  // Searching just the waiting rewards makes one test do for all refusals: an unknown index, too
  // few points, a reward already received, or a premium one without the premium pass.
  auto reward = std::ranges::find(waiting, request.rewardIdx, &MissionPass_Comm_Data::idx);
  if (reward == waiting.end()) return Refuse(answer, ErrorCode::ErrorCode_InvalidAccess);
  HandOut(player, **reward);
  answer.missionCategory = request.missionCategory;
  answer.rewardIdx = request.rewardIdx;
  answer.isPremium = request.isPremium;
  answer.rewardType = (*reward)->rewardType;
  answer.rewardValue = (*reward)->rewardCount;
}

RULE(ReceiveAllMissionPassReward_Req) {
  answer.missionCategory = request.missionCategory;
  // Each list of waiting rewards is complete before its first reward is handed out, so marking
  // them as received doesn't disturb the loop.
  for (bool isPremium : {false, true})
    for (MissionPass_Comm_Data* reward :
         MissionSide::Of(player, request.missionCategory).WaitingRewards(isPremium)) {
      HandOut(player, *reward);
      auto& told = (isPremium ? answer.premiumReward : answer.normalReward).emplace_back();
      told.rewardType = reward->rewardType;
      // Rewards that are no items have no item id, so the number of their type is sent in its
      // place.
      told.itemID = reward->rewardType == REWARDTYPE::REWARDTYPE_ITEM
                        ? static_cast<int>(reward->rewardCount)
                        : static_cast<int>(reward->rewardType);
      told.totalRewardValue = reward->rewardCount;
    }
}

}  // namespace client::practice
