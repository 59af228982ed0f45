/*
 * Feeds each round played to the features that count it, and works out where the operator's day
 * begins. PayForSpin books a spin's price and turns it into a round for NoteRound, which hands
 * every round to the features one after another; NoteSignIn does the like when a player arrives.
 * DayStart derives midnight from the wall clock, and the date texts build on it. Two commands move
 * that clock or play made-up rounds for everybody in the lobby.
 */
#include "practice/missions/activity.h"

#include "app/data/game_code.h"
#include "app/texts/localize.h"
#include "app/texts/time.h"
#include "engine/text/datetime.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "practice/social/community.h"
#include "protocol/Kavrin/Lobby/ClientAliveCheck_Ans.h"
#include "terminal/commands.h"

namespace client::practice {

void NoteRound(Player& player, const PlayedRound& round) {
  ++player.gamesPlayed[round.gameCode];
  AddToRecord(player, round);
  AdvanceMission(player, round);
  AddExperience(player, round);
  AddLuckyBets(player, round);
  AddRankingScore(player, round);
  AdvanceChristmasMissions(player, round);
}

void PayForSpin(Player& player, int machine, int64_t bits) {
  AddBits(player, -bits);
  // A thousand bits make one chip, rounded down: 5,500,000 bits become a bet of 5,500 chips, of
  // which 5 go to the bank. The player still pays the full amount in bits.
  const int64_t chips = bits / 1000;
  player.account.goldBank += chips / kChipBankShare;
  NoteRound(player, {.gameCode = GAME_CODE_SLOT, .channel = machine, .bet = chips, .gain = -chips});
}

void NoteSignIn(Session& client) {
  auto& account = client.player->account;
  account.visitCount = Attend(*client.player);
  account.updateDateForDailyUserData = DayText(0);
  account.nextUpdateDateForDailyUserData = DayText(1);
  AnnounceChristmas(client);
  WatchRankingPeriods(client);
}

std::string DateText(int64_t time) {
  return Utils::Time::ToServerClock(time).ToText("yyyy-MM-dd HH:mm:ss", InvariantCulture());
}

int64_t DayStart(int daysFromToday) {
  int64_t now = WallSeconds();
  TimeSpan sinceMidnight = Utils::Time::ToServerClock(now).TimeOfDay();
  // At 10:00:05 this takes 36,005 seconds off the time, which gives today's midnight, and then
  // adds whole days of a fixed length.
  return now - sinceMidnight.Ticks() / TimeSpan::kTicksPerSecond +
         daysFromToday * Utils::Time::SECOND_PER_DAY;
}

std::string DayText(int daysFromToday) { return DateText(DayStart(daysFromToday)); }

// Goes through all sessions and compares the player's address, so without a session nothing is
// sent.
void Tell(const Player& player, const IRuxMsg& notice) {
  for (const auto& [connector, client] : Operator::Current().lobby.Sessions())
    if (client->player == &player) client->Send(notice);
}

void Reward(Player& player, Kavrin::GIFTTYPE from, Kavrin::REWARDTYPE type, int64_t amount) {
  Community::Current().Of(player).AddGift(from, type, amount);
}

COMMAND(later, "HOURS|midnight", "moves all clocks on, or to three seconds before the next day") {
  std::optional<double> hours = text::Parse<double>(arguments);
  if (arguments == "midnight")
    Clock::ShiftWall(static_cast<double>(DayStart(1) - WallSeconds() - 3));
  else if (hours && *hours > 0 && *hours <= 24 * 365)
    Clock::ShiftWall(*hours * 3600);
  else
    throw CommandError(Say("say a number of hours, or midnight"));
  // Filled after the shift, so that it carries the new time.
  Kavrin::Lobby::ClientAliveCheck_Ans clock;
  clock.serverTimestamp = WallSeconds();
  Operator::Current().lobby.Push(clock);
  return "";
}

COMMAND(played, "GAME ROUNDS",
        "counts so many won rounds of a game (2004: slots) for poker chips") {
  std::istringstream words{std::string(arguments)};
  int game = 0, rounds = 0;
  if (!(words >> game >> rounds) || rounds > 1000) {
    std::string known;
    for (int code : {GAME_CODE_POKER, GAME_CODE_BADUKI, GAME_CODE_NEWPOKER, GAME_CODE_HOLDEM,
                     GAME_CODE_BACCARAT, GAME_CODE_BLACKJACK, GAME_CODE_TAISAI, GAME_CODE_SLOT})
      known += Format("\n  {0} ({1})", code, Utils::Localize::GameCodeTo(code));
    throw CommandError(Say("say a game's code and up to 1000 rounds") + known);
  }
  // Slot rounds go to the featured machine, so that missions which name it advance too.
  const int channel = game == GAME_CODE_SLOT ? kFeaturedMachine : 3;
  for (const auto& [connector, client] : Operator::Current().lobby.Sessions())
    for (int i = 0; i < rounds; ++i)
      NoteRound(*client->player,
                {.gameCode = game, .channel = channel, .bet = 100'000, .gain = 100'000});
  return "";
}

}  // namespace client::practice
