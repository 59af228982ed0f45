// Rankings that run for a day, in which the player's bets compete with those of computer players.
#include "app/data/game_code.h"
#include "practice/house.h"
#include "practice/missions/activity.h"
#include "practice/rules.h"
#include "practice/social/community.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/AllCRankingInfo_Req.h"
#include "protocol/Kavrin/Lobby/CRankingInfo_Ntf.h"
#include "protocol/Kavrin/Lobby/CRankingMyRank_Ntf.h"
#include "protocol/Kavrin/Lobby/CRankingMyRank_Req.h"
#include "protocol/Kavrin/Lobby/CRankingRankerInfoOfGroupEx_Req.h"
#include "protocol/Kavrin/Lobby/CRankingRankerInfoOfGroup_Req.h"
#include "protocol/Kavrin/Lobby/CRankingScheduleStatus_Ntf.h"
#include "protocol/Kavrin/Lobby/MyProfileRanking_Req.h"
#include "protocol/Kavrin/Lobby/RankingBannerItem.h"
#include "protocol/Kavrin/Lobby/RankingBanner_Req.h"
#include "protocol/Kavrin/Lobby/ScheduleStatus.h"
#include "protocol/Kavrin/Lobby/WinningInfo_Req.h"
#include "protocol/Kavrin/Promotion/PrizeEvent_Info_Req.h"
#include "protocol/Kavrin/Ranking/CRankingRankerData.h"
#include "protocol/Kavrin/WINNING_INFO_RANK_TYPE.h"
#include "protocol/Kavrin/WinningInfo.h"

namespace client::practice {

using namespace Kavrin;
using namespace Kavrin::Lobby;
using Kavrin::Ranking::CRankingRankerData;

namespace {

// The first three must follow the order of the game codes from GAME_CODE_BACCARAT on, because
// AddRankingScore derives them by subtraction. The slot ranking is chosen separately there.
constexpr int kBaccaratRanking = 1, kBlackjackRanking = 2, kTaisaiRanking = 3, kSlotRanking = 5;
constexpr int kAllRankings[] = {kBaccaratRanking, kBlackjackRanking, kTaisaiRanking, kSlotRanking};
// Every table has at least kRivals entries. Callers take up to ten from the front without
// checking, so fewer than ten rivals would make BestAndOwn read past the end.
constexpr int kRivals = 12, kRewardedRanks = 5;
constexpr double kCountingSeconds = 5;  // between two periods

// The player's bets, by the day's start, the ranking and the channel.
using RankingScores = std::map<std::tuple<int64_t, int, int>, int64_t>;

// The channels whose bets count; AddRankingScore ignores the others. Any ID but that of the slot
// ranking gets the table channels 3 to 5.
std::array<int, 3> RankedChannels(int rankingID) {
  return rankingID == kSlotRanking ? std::array{kFeaturedMachine, 1012, 1071} : std::array{3, 4, 5};
}

// Names the group of a table channel; a slot machine's group is its number as text, so 1012
// becomes "1012".
std::string GroupOf(int channel) {
  return channel == 3   ? "MASTER"
         : channel == 4 ? "GRAND"
         : channel == 5 ? "LEGEND"
                        : std::to_string(channel);
}

// Ranks count from 0 here, and each is worth half the one before: 1,000,000, 500,000, 250,000,
// 125,000 and 62,500. Any other rank, also the -1 of a player without bets, gets 0.
int64_t RewardOfRank(int rank) {
  return rank >= 0 && rank < kRewardedRanks ? 1'000'000 >> rank : 0;
}

// Wraps the number around the first kRanked residents, so the same number leads to the same place
// in the list.
const Resident& RivalAt(int64_t number) {
  constexpr size_t kRanked = Community::kInLobby + Community::kInGames;
  return Community::Current().residents[static_cast<size_t>(number) % kRanked];
}

// The table of one ranking, channel and day, worked out anew each time. Only the player's bets are
// stored; the rivals follow from the day, the ranking and the channel, so the payment after
// midnight can rebuild the table the player saw.
struct Standings {
  std::vector<CRankingRankerData> all;  // the best first
  CRankingRankerData own;

  Standings(const Player& player, int rankingID, int channel, int64_t day = DayStart()) {
    for (int i = 0; i < kRivals; ++i) {
      // Consecutive numbers give neighbouring residents, and the choice moves on by one each day.
      const auto& rival = RivalAt(day / 86400 + rankingID + (channel & 0xffff) + i).info;
      CRankingRankerData& ranker = all.emplace_back();
      ranker.PID = rival.playerId;
      ranker.nickName = rival.nickName;
      ranker.avatarCode = 1501 + i % 4;
      // Falls from 7,200,000 for the first rival through 6,050,000 and 5,000,000 to 50,000 for the
      // last, so the list is sorted as it is built.
      ranker.score = (kRivals - i) * (kRivals - i) * 50'000;
    }
    own.PID = player.account.pid;
    own.nickName = player.account.nickName;
    own.avatarCode = player.account.curAvatarItemGroupCode;
    // Looking a score up creates a zero entry if there is none. PayEndedRankings goes through the
    // same map meanwhile, which a std::map allows, as its iterators stay valid on insertion.
    own.score = RecordOf<RankingScores>(player)[{day, rankingID, channel}];
    own.rank = -1;
    // A player without bets stays out of the table and keeps rank -1. Otherwise the rank is the
    // number of rivals with at least as much, so a rival wins a tie: bets of 5,000,000 are behind
    // three rivals and get rank 3, worth 125,000.
    if (own.score > 0) {
      own.rank = static_cast<int>(
          std::ranges::count_if(all, [&](const auto& rival) { return rival.score >= own.score; }));
      own.reward = RewardOfRank(own.rank);
      all.insert(all.begin() + own.rank, own);
    }
    // Numbers everyone after the insertion, since it moves the rivals below the player down by
    // one.
    for (int rank = 0; CRankingRankerData & ranker : all)
      ranker.reward = RewardOfRank(ranker.rank = rank++);
  }

  // `count` must not exceed the size of `all`. The player's own entry comes last in any case, so
  // he appears twice if he is among the best.
  std::vector<CRankingRankerData> BestAndOwn(int count) const {
    std::vector<CRankingRankerData> list(all.begin(), all.begin() + count);
    list.push_back(own);
    return list;
  }
};

CRankingMyRank_Ntf OwnRank(const Player& player, int rankingID, int channel) {
  CRankingMyRank_Ntf mine;
  mine.rankingID = rankingID;
  mine.groupID = GroupOf(channel);
  mine.rankerData = Standings(player, rankingID, channel).own;
  return mine;
}

CRankingInfo_Ntf RankingOfToday(int id) {
  CRankingInfo_Ntf ranking;
  ranking.rankingID = ranking.rankingData.rankingID = ranking.scheduleData.rankingID = id;
  // A period runs from midnight to midnight, and its result is due the moment it ends.
  ranking.scheduleData.startDate = ranking.rankingData.startDate = DayStart();
  ranking.scheduleData.resultDate = ranking.scheduleData.endDate = ranking.rankingData.endDate =
      DayStart(1);
  ranking.scheduleStatus = ScheduleStatus::Progress;
  for (int channel : RankedChannels(id)) {
    auto& group = ranking.channelData.emplace_back();
    group.rankingID = id;
    group.channelCode = channel;
    group.groupID = GroupOf(channel);
  }
  for (int place = 1; place <= kRewardedRanks; ++place) {
    auto& band = ranking.rankData.emplace_back();
    // Each rewarded place is a band of its own. Places count from 1 here, so RewardOfRank gets one
    // less.
    band.rankID = band.minRank = band.maxRank = place;
    for (const auto& group : ranking.channelData)
      for (int type : {2, 100}) {  // as a single rank and as a band
        auto& reward = ranking.rewardData.emplace_back();
        reward.groupID = group.groupID;
        reward.rankID = place;
        reward.rewardType = type;
        reward.reward = RewardOfRank(place - 1);
      }
  }
  return ranking;
}

Msg<CRankingScheduleStatus_Ntf> ScheduleNotice(int id, ScheduleStatus status) {
  auto notice = std::make_shared<CRankingScheduleStatus_Ntf>();
  notice->rankingID = id;
  notice->scheduleData = RankingOfToday(id).scheduleData;
  notice->scheduleStatus = status;
  return notice;
}

// Puts the rewards of the periods that have ended into the storage box, each once.
void PayEndedRankings(Player& player) {
  struct Paid {
    int64_t before = 0;  // the start of a day
  };
  // Remembers today as the new limit before paying. If the last call was on Monday and today is
  // Wednesday, Monday and Tuesday are paid; a second call on Wednesday finds no day in the range.
  // The first call covers all earlier days.
  const int64_t from = std::exchange(RecordOf<Paid>(player).before, DayStart());
  for (const auto& [group, score] : RecordOf<RankingScores>(player)) {
    auto [day, id, channel] = group;
    if (day < from || day >= DayStart()) continue;
    if (int64_t reward = Standings(player, id, channel, day).own.reward)
      Reward(player, GIFTTYPE::GIFTTYPE_RANKING, REWARDTYPE::REWARDTYPE_COIN, reward);
  }
}

// Runs for as long as the client is connected, also while it is in a game.
Routine EndPeriodsAtMidnight(std::weak_ptr<Session> session) {
  // The weak pointer is held across the wait, so the routine does not keep a closed session alive.
  // The strong one lives only within a pass of the loop, and the routine ends once locking fails.
  for (int64_t end = DayStart(1);;) {
    co_await RealSeconds(1);
    std::shared_ptr<Session> client = session.lock();
    if (!client) co_return;
    if (WallSeconds() < end) continue;
    // Moves on to the next midnight first, so each one is handled once.
    end = DayStart(1);
    PayEndedRankings(*client->player);
    for (int id : kAllRankings) client->Send(*ScheduleNotice(id, ScheduleStatus::Result));
    // The beginning of the slot ranking makes a client ask for all rankings again.
    client->SendLater(kCountingSeconds, ScheduleNotice(kSlotRanking, ScheduleStatus::Progress));
  }
}

}  // namespace

void AddRankingScore(Player& player, const PlayedRound& round) {
  // Card games have no ranking.
  if (round.gameCode < GAME_CODE_BACCARAT) return;
  int id = round.gameCode == GAME_CODE_SLOT
               ? kSlotRanking
               : round.gameCode - GAME_CODE_BACCARAT + kBaccaratRanking;
  if (std::ranges::count(RankedChannels(id), round.channel) == 0) return;
  // The old rank must be read before the bet is added, because the client is told only of a
  // change. A first bet of 50,000 ties with the last rival and moves the player from -1 to 12;
  // 100,000 more makes it 11.
  int before = Standings(player, id, round.channel).own.rank;
  RecordOf<RankingScores>(player)[{DayStart(), id, round.channel}] += round.bet;
  if (CRankingMyRank_Ntf mine = OwnRank(player, id, round.channel); mine.rankerData.rank != before)
    Tell(player, mine);
}

void WatchRankingPeriods(Session& client) {
  // Pays for periods that ended while the player was away; the routine started next acts only from
  // the coming midnight on.
  PayEndedRankings(*client.player);
  Forget(EndPeriodsAtMidnight(client.weak_from_this()));
}

RULE(AllCRankingInfo_Req) {
  for (int id : kAllRankings) answer.rankingInfos.push_back(RankingOfToday(id));
}

RULE(CRankingMyRank_Req) {
  answer.rankingID = request.rankingID;
  answer.groupID = GroupOf(request.channelCode);
  answer.rankerData = Standings(player, request.rankingID, request.channelCode).own;
}

RULE(MyProfileRanking_Req) {
  // The Taisai ranking is left out of the profile.
  for (int id : {kBaccaratRanking, kBlackjackRanking, kSlotRanking})
    for (int channel : RankedChannels(id))
      answer.myRankList.push_back(OwnRank(player, id, channel));
}

RULE(CRankingRankerInfoOfGroupEx_Req) {
  answer.rankingID = request.rankingID;
  for (int channel : RankedChannels(request.rankingID)) {
    // Day 0 is today; any other value means yesterday. Today's list holds the best ten and the
    // player's own entry, yesterday's the whole table.
    Standings standings(player, request.rankingID, channel, DayStart(request.day == 0 ? 0 : -1));
    auto& group = answer.rankerInfo.emplace_back();
    group.groupID = GroupOf(channel);
    group.rankerInfo = request.day == 0 ? standings.BestAndOwn(10) : standings.all;
  }
}

RULE(CRankingRankerInfoOfGroup_Req) {
  answer.rankingID = request.rankingID;
  answer.channelCode = request.channelCode;
  answer.groupID = GroupOf(request.channelCode);
  answer.rankerInfo = Standings(player, request.rankingID, request.channelCode).BestAndOwn(4);
}

RULE(RankingBanner_Req) {
  answer.rankingID = request.rankingID;
  // The banner shows the best three of the ranking's first channel only.
  const int channel = RankedChannels(request.rankingID).front();
  const Standings standings(player, request.rankingID, channel);
  for (const CRankingRankerData& ranker : std::span(standings.all).first(3)) {
    RankingBannerItem& item = answer.rankingItemList.emplace_back();
    item.rankingID = request.rankingID;
    item.groupID = GroupOf(channel);
    item.rank = ranker.rank;
    item.pid = ranker.PID;
    item.nickName = ranker.nickName;
    item.avatarCode = ranker.avatarCode;
  }
}

RULE(WinningInfo_Req) {
  answer.gameCode = request.gameCode;
  answer.game_sub = request.game_sub;
  answer.channelCode = request.channelCode;
  std::optional<Channel> channel;
  // The request does not name the room type, so each is tried in turn. The codes of a card game
  // differ between the types, so at most one fits.
  for (GAMEROOM_TYPE type : {GAMEROOM_TYPE::GAMEROOM_TYPE_COMMON, GAMEROOM_TYPE::GAMEROOM_TYPE_GOLD,
                             GAMEROOM_TYPE::GAMEROOM_TYPE_1VS1})
    if (!channel) channel = House::FindChannel(request.gameCode, type, request.channelCode);
  if (!channel) {
    answer.errorCode = static_cast<int>(ErrorCode::ErrorCode_NotFoundChannel);
    return;
  }
  const ChannelWinning_Info best = House::BiggestWin(*channel);
  for (int rank = 1; rank <= 4; ++rank) {
    const auto& rival = RivalAt(channel->code + rank).info;
    WinningInfo& winner = answer.rank_list.emplace_back();
    winner.channelCode = channel->code;
    winner.rank = rank;
    // The first place is the channel's biggest win, as the lobby has it from House. The others are
    // residents with a fraction of it: 250,000 is followed by 125,000, 83,333 and 62,500.
    winner.pid = rank == 1 ? best.pid : rival.playerId;
    winner.nickName = rank == 1 ? best.nickName : rival.nickName;
    winner.avatarCode = best.avatarCode;
    winner.rank_type = best.rank_type;
    winner.value = best.value / rank;
  }
}

RULE(Kavrin::Promotion::PrizeEvent_Info_Req) {}  // no prize event runs

}  // namespace client::practice
