// Has the practice operator do to an account what a real one does only after days of play.
#include "app/data/game_code.h"
#include "engine/io/files.h"
#include "engine/text/datetime.h"
#include "engine/text/format.h"
#include "practice/missions/activity.h"
#include "practice/profile/profiles.h"
#include "practice/security/safeguards.h"
#include "protocol/Kavrin/LawLimitBlockType.h"
#include "protocol/Kavrin/LawLimitMoneyInfo.h"
#include "protocol/Kavrin/Lobby/LawLimitMoneyInfo_Ntf.h"
#include "protocol/Kavrin/Lobby/OverMoney_Ntf.h"
#include "protocol/Kavrin/Lobby/RestrictionType.h"
#include "protocol/Kavrin/Lobby/Restriction_Status_Ntf.h"
#include "protocol/Kavrin/Lobby/UPPEnterGame_Ntf.h"
#include "protocol/Kavrin/UserInfo_VPClient.h"
#include "terminal/commands.h"

namespace client::practice {

using namespace Kavrin;
using namespace Kavrin::Lobby;

namespace {

// Gives the moment that many hours from now in Unix seconds, the form in which the notices below
// carry their ends.
int64_t InHours(int hours) { return DateTime::Now().AddHours(hours).ToUnixSeconds(); }

// Takes a snapshot of the balances and their limits. The fields for an excess or a gain stay at
// their defaults, and Befall fills in the one that its event is about.
OverMoney_Ntf BalancesOf(const UserInfo_VPClient& account) {
  OverMoney_Ntf notice;
  notice.pid = account.pid;
  notice.money = account.money;
  notice.gold = account.coin;
  notice.goldBank = account.goldBank;
  notice.limitMoney = account.members_limitMoney;
  notice.limitGold = account.members_limitGold;
  notice.limitGoldBank = account.members_limitGoldBank;
  return notice;
}

// Makes up losses for each card game, stores them in the player's safeguards and sends the same
// list, so that both agree.
void ReportLosses(Session& client, LawLimitBlockType block) {
  Safeguards& safeguards = SafeguardsOf(*client.player);
  // Without this a repeated event would add the same games a second time.
  safeguards.losses.clear();
  // This counts through the codes, so it relies on the card games having consecutive ones, from
  // Poker up to Hold'em.
  for (int gameCode = GAME_CODE_POKER; gameCode <= GAME_CODE_HOLDEM; ++gameCode) {
    LawLimitMoneyInfo& game = safeguards.losses.emplace_back();
    game.gameCode = gameCode;
    // Each game loses a quarter of the daily limit, and its total is the same sum as a negative
    // number. A limit of 100,000 gives a loss of 25,000 and a total of -25,000.
    game.dailyLossMoney = safeguards.dailyLossLimit / 4;
    game.dailyTotalMoney = -game.dailyLossMoney;
    game.dailyLossBlockTime = InHours(6);
    game.blockType = block;
  }
  LawLimitMoneyInfo_Ntf notice;
  notice.lawLimitMoneyList = safeguards.losses;
  notice.dailyLoseMoneyLimit = safeguards.dailyLossLimit;
  client.Send(notice);
}

// Tells the client of a restriction without recording anything on the account.
void Restrict(Session& client, RestrictionType type, int days) {
  Restriction_Status_Ntf notice;
  notice.type = type;
  notice.period = days;
  notice.reason = "Practice";
  // Seven days make 168 hours from now, and zero days give an end that is already reached.
  notice.endDate = DateText(InHours(24 * days));
  client.Send(notice);
}

// Applies one event to one signed-in client and returns false for an unknown name, before anything
// is changed or sent.
bool Befall(Session& client, std::string_view event) {
  UserInfo_VPClient& account = client.player->account;
  if (event == "bank") {
    // The bank is raised before the snapshot is taken, so the notice shows the new balance as well
    // as the gain.
    account.goldBank += 2'500'000;
    OverMoney_Ntf notice = BalancesOf(account);
    notice.overGoldBankGet = 2'500'000;
    client.Send(notice);
  } else if (event == "excess") {
    // Unlike the bank event, this leaves the account as it is; the excess and its end in 72 hours
    // exist in the notice alone.
    OverMoney_Ntf notice = BalancesOf(account);
    notice.overMoney = 300'000'000;
    notice.expireOverMoney = InHours(72);
    client.Send(notice);
  } else if (event == "losing" || event == "lost") {
    ReportLosses(client,
                 event == "lost" ? LawLimitBlockType::BLOCK_ALL : LawLimitBlockType::BLOCK_GAME);
  } else if (event == "protected") {  // one level higher each time
    UPPEnterGame_Ntf notice;
    // The new level is stored on the account, so repeated events climb until 4 and stay there.
    // Level 2 brings a play time of 7,320 and a sum of 240,000.
    notice.uppLevel = account.uppLevel = std::min(account.uppLevel + 1, 4);
    notice.uppPlayTime = 3660 * notice.uppLevel;
    notice.uppBillingMoney = 120'000 * notice.uppLevel;
    client.Send(notice);
  } else if (event == "warned") {
    Restrict(client, RestrictionType::Warning_OnLogin, 1);
  } else if (event == "restricted" || event == "kicked") {
    // Both events send the same type of restriction. A kick has a period of 0 days, the other
    // lasts 7.
    Restrict(client, RestrictionType::Kick_Block_Connection, event == "kicked" ? 0 : 7);
  } else {
    return false;
  }
  return true;
}

}  // namespace

COMMAND(account, "EVENT",
        "nameless (before signing in), bank, excess, losing, lost, protected, warned, restricted "
        "or kicked") {
  // This has to be handled before the check for sessions, as it is meant for a sign-in still to
  // come.
  if (arguments == "nameless") {
    Profiles::Current().nextIsNameless = true;
    return "";
  }
  const auto& sessions = Operator::Current().lobby.Sessions();
  if (sessions.empty()) throw CommandError(Say("nobody is signed in"));
  // The event befalls all sessions of the lobby. An unknown name already fails at the first one,
  // so no client is left changed when the error is thrown.
  for (const auto& [connector, client] : sessions)
    if (!Befall(*client, arguments)) throw CommandError(Say("there is no event {0}", arguments));
  return "";
}

}  // namespace client::practice
