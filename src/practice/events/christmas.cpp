/*
 * Runs the practice operator's Christmas event: missions earn tickets, and tickets are spent on
 * visits to a web page that pay coins. Each player has one ChristmasRecord, which the sign-in
 * notice, the played rounds and the request rules share. AnnounceChristmas counts attendance,
 * AdvanceChristmasMissions counts rounds and bets, and both go through ChristmasRecord::Advance,
 * where tickets are earned. The page first asks for a token, which opens a visit, and then for the
 * reward, which closes it. The season's three times decide what counts: missions advance before
 * the hot time, and the event as a whole runs until the end.
 */
#include "practice/events/christmas.h"

#include "app/data/game_code.h"
#include "engine/text/format.h"
#include "practice/missions/activity.h"
#include "practice/rules.h"
#include "practice/social/community.h"
#include "protocol/Kavrin/GIFTTYPE.h"
#include "protocol/Kavrin/Lobby/HaveWebViewEventCoupon_Req.h"
#include "protocol/Kavrin/Lobby/PXmas2023_Login_Ntf.h"
#include "protocol/Kavrin/Lobby/WebViewEventData.h"
#include "protocol/Kavrin/Lobby/WebViewEventReward_Req.h"
#include "protocol/Kavrin/Lobby/WebViewEventSchedule_Req.h"
#include "protocol/Kavrin/Lobby/WebViewEventToken_Req.h"
#include "protocol/Kavrin/Lobby/XmasRPSDailyLog.h"
#include "protocol/Kavrin/Lobby/XmasRPSLog.h"
#include "protocol/Kavrin/Lobby/XmasRPSLog_Req.h"
#include "protocol/Kavrin/REWARDTYPE.h"
#include "terminal/commands.h"

namespace client::practice {

using namespace Kavrin::Lobby;

namespace {

constexpr int kAttendanceMission = 0, kBettingMission = 2000;

// Days are only appended, so the last entry is the newest. Tickets are never removed from
// `earned`; the balance is the difference to `spent`.
struct ChristmasRecord {
  std::vector<XmasRPSDailyLog> days;
  int earned = 0, spent = 0;
  bool isPlaying = false;

  int Tickets() const { return earned - spent; }

  // Each `goal` earns a ticket, up to `maxGoal`.
  void Advance(int gameCode, int64_t by) {
    // The first progress of a new day adds that day's missions, so yesterday's progress no longer
    // counts toward them.
    if (days.empty() || days.back().missionDate != DayText(0)) BeginDay();
    for (XmasRPSLog& mission : days.back().dailyList) {
      if (mission.gameCode != gameCode) continue;
      mission.progress = std::min(mission.progress + by, mission.maxGoal);
      // Only the tickets not yet given are added. With the betting goal of 1,000,000, bets of
      // 2,500,000 give 2 tickets; another 3,000,000 is capped at 5,000,000 in total and gives 3
      // more.
      int more = static_cast<int>(mission.progress / mission.goal) - mission.ticketCount;
      if (more == 0) continue;
      earned += more;
      mission.ticketCount += more;
      mission.regDate = WallSeconds();
      // Marks a new ticket until the client asks for the log with bCheck 1.
      mission.bCheck = 1;
    }
  }

  void BeginDay() {
    days.emplace_back().missionDate = DayText(0);
    for (auto [gameCode, goal] : {std::pair(kAttendanceMission, 1),
                                  {kBettingMission, 1'000'000},
                                  {GAME_CODE_BACCARAT, 5},
                                  {GAME_CODE_BLACKJACK, 5},
                                  {GAME_CODE_SLOT, 30}}) {
      XmasRPSLog& mission = days.back().dailyList.emplace_back();
      mission.gameCode = gameCode;
      mission.goal = goal;
      // Bets can earn five tickets a day and the other four missions one each, so a day yields at
      // most nine.
      mission.maxGoal = gameCode == kBettingMission ? 5 * goal : goal;
    }
  }
};

void AnnounceToAll() {
  for (const auto& [connector, client] : Operator::Current().lobby.Sessions())
    AnnounceChristmas(*client);
}

}  // namespace

void Christmas::Begin(int daysToHotTime) {
  // With 7 days the missions stay open for a week and the event ends two days after that. With 0
  // the hot time has already come, so played rounds no longer count.
  start = DayStart();
  hotTime = DayStart(daysToHotTime);
  end = DayStart(daysToHotTime + 2);
  AnnounceToAll();
}

void Christmas::End() {
  // An empty period ends the event at once. The start is kept, so if the event had begun, clients
  // are still told of the change.
  hotTime = end = start;
  AnnounceToAll();
}

bool Christmas::IsRunning() const { return start <= WallSeconds() && WallSeconds() < end; }

void AnnounceChristmas(Session& client) {
  const Christmas& season = Christmas::Current();
  if (season.start == 0) return;
  ChristmasRecord& record = RecordOf<ChristmasRecord>(*client.player);
  // This comes before loginCount is read, since it may add today. Signing in again on the same day
  // earns nothing, as the attendance goal is capped at 1.
  if (season.IsRunning()) record.Advance(kAttendanceMission, 1);
  auto notice = std::make_shared<PXmas2023_Login_Ntf>();
  notice->xmasEventStart = notice->beforeXmasStart = season.start;
  notice->beforeXmasEnd = notice->whiteXmasStart = season.hotTime;
  notice->xmasEventEnd = notice->whiteXmasEnd = season.end;
  notice->loginCount = static_cast<int>(record.days.size());
  client.SendLater(0, notice);
}

void AdvanceChristmasMissions(Player& player, const PlayedRound& round) {
  // Both times are zero before the event is begun, so this also returns out of season.
  if (WallSeconds() >= Christmas::Current().hotTime || round.gameCode < GAME_CODE_BACCARAT) return;
  RecordOf<ChristmasRecord>(player).Advance(round.gameCode, 1);
  // The stake counts as well as the round, even for a game that has no mission of its own.
  RecordOf<ChristmasRecord>(player).Advance(kBettingMission, round.bet);
}

RULE(XmasRPSLog_Req) {
  ChristmasRecord& record = RecordOf<ChristmasRecord>(player);
  // The days are taken before the loop clears their marks, so the client still sees which missions
  // are new.
  answer.logs = record.days;
  answer.totalTicket = record.earned;
  for (XmasRPSDailyLog& day : record.days)
    for (XmasRPSLog& mission : day.dailyList) {
      answer.bCheck |= mission.bCheck;
      if (request.bCheck == 1) mission.bCheck = 0;
    }
}

RULE(HaveWebViewEventCoupon_Req) {
  answer.couponCount = RecordOf<ChristmasRecord>(player).Tickets();
}

RULE(WebViewEventSchedule_Req) {
  WebViewEventData& game = answer.lists.lists.emplace_back();
  game.eventUrl = "https://events.invalid/christmas";
  game.startTime = DateText(Christmas::Current().start);
  game.endTime = DateText(Christmas::Current().end);
  answer.couponCount = RecordOf<ChristmasRecord>(player).Tickets();
}

RULE(WebViewEventToken_Req) {
  // Opens one visit. Asking again before the reward is claimed does not add a second.
  RecordOf<ChristmasRecord>(player).isPlaying = true;
  answer.accessToken = "event-" + std::to_string(App::Current().Random()());
}

// The page has no game of its own: each visit spends a ticket and wins.
RULE(WebViewEventReward_Req) {
  ChristmasRecord& record = RecordOf<ChristmasRecord>(player);
  // The visit is closed even if no ticket is left, and a repeated request finds it closed and pays
  // nothing.
  if (std::exchange(record.isPlaying, false) && record.Tickets() > 0) {
    ++record.spent;
    Reward(player, Kavrin::GIFTTYPE::GIFTTYPE_EVENT, Kavrin::REWARDTYPE::REWARDTYPE_COIN, 50'000);
  }
  answer.couponCount = record.Tickets();
}

COMMAND(christmas, "on|hot|off", "begins the Christmas event, or its hot time, or ends it") {
  if (arguments == "off")
    Christmas::Current().End();
  else if (arguments == "on" || arguments == "hot")
    Christmas::Current().Begin(arguments == "on" ? 7 : 0);
  else
    throw CommandError(Say("say on, hot or off"));
  return Say("It shows after the next sign-in.");
}

}  // namespace client::practice
