/*
 * Turns a player's request into a JSON record and moves the money that goes with it. Listings are
 * read at the start, while full machines and each player's games are made at first use and then
 * kept. Answer finds the game, lets Deal produce the record, pays out the winnings and wraps the
 * record in the response. Records queued for a kind of request are sent in place of dealt ones.
 */
#include "practice/slots/slot_dealer.h"

#include "engine/io/files.h"
#include "engine/text/format.h"
#include "engine/text/json.h"
#include "practice/missions/activity.h"
#include "practice/rules.h"
#include "practice/slots/machine_rules.h"
#include "practice/slots/named_rounds.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/Slot_GoldSavingBank_Ntf.h"
#include "protocol/Kavrin/Lobby/Slot_GoldSystemEventRate_Req.h"
#include "protocol/Kavrin/Lobby/Slot_S2_Req.h"

namespace client::practice {

using Kavrin::Lobby::Slot_GoldSavingBank_Ntf;
using Kavrin::Lobby::Slot_GoldSystemEventRate_Req;
using Kavrin::Lobby::Slot_S2_Ans;
using Kavrin::Lobby::Slot_S2_Req;

// --- machines

SlotDealer::SlotDealer() {
  std::error_code none;  // without the folder there are no machines
  std::string folder = App::Current().options.contentFolder + "/slots";
  for (const auto& entry : std::filesystem::directory_iterator(folder, none)) {
    std::string path = (entry.path() / "practice.json5").string();
    if (entry.is_directory())
      if (std::optional<std::string> text = files::Read(path)) AddMachine(path, *std::move(text));
  }
}

void SlotDealer::AddMachine(std::string fileName, std::string text) {
  // The listings keep pointers into these files. A deque doesn't move its elements when it grows
  // at the end, so the pointers stay valid.
  const ContentNode& description =
      files_.emplace_back(std::move(fileName), std::move(text)).Outline();
  MachineListing listing(description);
  if (int id = listing.id; !listings_.emplace(id, std::move(listing)).second)
    description.Fail(Format("machine {0} is described twice", id));
}

MachineDescription& SlotDealer::Machine(int slotID) {
  if (auto known = machines_.find(slotID); known != machines_.end()) return known->second;
  auto listed = listings_.find(slotID);
  if (listed == listings_.end()) throw DealError("the machine has no description");
  MachineDescription machine(listed->second);
  // Rehearsed before it is stored: if this throws, machines_ stays as it was and the next request
  // tries again.
  SlotGame::Rehearse(machine);
  return machines_.emplace(slotID, std::move(machine)).first->second;
}

SlotGame& SlotDealer::Game(const Player& player, int slotID) {
  std::pair key(player.account.pid, slotID);
  if (auto game = games_.find(key); game != games_.end()) return game->second;
  MachineDescription& machine = Machine(slotID);
  std::shared_ptr<MachineRules> rules = MachineRules::Make(machine.rules);
  // Make also returns null for a machine that names no rules, which is fine; only a stated name
  // without a factory is an error.
  if (!rules && !machine.rules.empty())
    throw DealError("no MACHINE_RULES(\"" + machine.rules + "\", ...) in src/practice/machines");
  return games_.try_emplace(key, machine, random, std::move(rules)).first->second;
}

int64_t SlotDealer::OpenStakes(const Player& player) const {
  int64_t stakes = 0;
  for (const auto& [key, game] : games_)
    if (key.first == player.account.pid) stakes += game.OpenStake();
  return stakes;
}

void SlotDealer::EndGame(const Player& player, int slotID) {
  // The next call of Game for this player and machine starts afresh.
  games_.erase({player.account.pid, slotID});
}

// --- requests

void SlotDealer::Queue(std::string_view req, std::string data) {
  queued_[std::string(req)].push_back(std::move(data));
}
std::optional<std::string> SlotDealer::TakeQueued(const std::string& req) {
  std::deque<std::string>& queue = queued_[req];
  if (queue.empty()) return std::nullopt;
  std::string data = std::move(queue.front());
  queue.pop_front();
  return data;
}

void SlotDealer::Answer(Player& player, const Slot_S2_Req& request, Slot_S2_Ans& answer) {
  using enum Kavrin::ErrorCode;
  answer.req = request.req;
  try {
    SlotGame& game = Game(player, request.slotid);
    std::optional<std::string> data = Deal(player, game, request);
    if (!data) {
      // Only a spin the player can't afford gets here, before any money has moved, so the rest is
      // skipped.
      answer.errorCode = static_cast<int>(ErrorCode_Slot_S2_spin_Error);
      return;
    }
    const int64_t won = game.TakeWinnings();
    AddBits(player, won);
    NoteSlotWin(player, won / 1000);
    // The id is sent as a quoted string, but the record goes in as bare JSON.
    answer.response = Format("{\"ret\":0,\"slotid\":\"{0}\",\"data\":{1}}", request.slotid, *data);
    const Numbers& bets = game.Machine().bets;
    // Counts from 1: with the default bets, 10,000,000 gives 3. A bet that isn't listed gives one
    // more than the last index, here 6.
    answer.betPerLineIndex =
        static_cast<int>(std::ranges::find(bets, game.TotalBet()) - bets.begin()) + 1;
  } catch (const std::exception& error) {
    LogError(Format("practice operator, machine {0}: {1}", request.slotid, error.what()));
    answer.errorCode = static_cast<int>(ErrorCode_Slot_S2_Exception);
  }
  // Also reached after an exception, unlike the refused spin above.
  TellBits(player, answer);
}

// A queued record counts like a dealt one: for the money, and for the spins to come.
std::optional<std::string> SlotDealer::Deal(Player& player, SlotGame& game,
                                            const Slot_S2_Req& request) {
  if (request.req == "spin") {
    int64_t price = game.Price(request.buyFeatureValue);
    if (BitsOf(player) < price) return std::nullopt;
    // Must come before the spin is dealt, so that this spin begins the bought round.
    if (price > 0 && !request.buyFeatureValue.empty()) game.DealNext(request.buyFeatureValue);
    std::optional<std::string> data = TakeQueued(request.req);
    if (data)
      game.Remember(ReadRecord<slots::SpinData>(*data));
    else
      data = WriteRecord(game.Spin());
    // The price is taken only when the record exists, so a spin that throws while being dealt
    // costs nothing.
    if (price > 0) {
      PayForSpin(player, request.slotid, price);
      game.Stake(price);
    }
    return data;
  }

  // Taken before the kind of request is looked at; spins have taken theirs above.
  std::optional<std::string> queued = TakeQueued(request.req);
  if (request.req == "enter") {
    player.lastSlot = request.slotid;
    // Dropped before Enter makes its record, so the player doesn't come back to such a round.
    game.DropRoundThatDoesNotResume();
    // From here on the deal command accepts this machine's rounds, and requests for names it lacks
    // are dropped.
    NamedRounds::Current().Offer(game.Machine().RoundNames());
    return queued ? *queued : WriteRecord(game.Enter());
  }
  if (request.req == "bet") {
    // A queued record's bet wins over the one the client asked for, so the game agrees with what
    // is sent.
    slots::BetData bet = game.Bet(queued ? ReadRecord<slots::BetData>(*queued).bet : request.bet);
    return queued ? *queued : WriteRecord(bet);
  }
  if (request.req == "choice") {
    if (queued) game.Remember(ReadRecord<slots::ChoiceData>(*queued));
    return queued ? *queued : WriteRecord(game.Choose(request.choice));
  }
  if (request.req != "special") throw DealError("there is no request " + request.req);
  Numbers sent;
  // The request is a whole JSON object, of which only "extras" counts; without a request the list
  // stays empty.
  if (!request.request.empty()) sent = ReadRecord<Numbers>(Json::Parse(request.request)["extras"]);
  return queued ? *queued : WriteRecord(game.Special(request.act, sent));
}

// --- rules

RULE(Slot_S2_Req) {
  // Remembered so that the notice goes out only if this answer changed the bank.
  int64_t bank = player.account.goldBank;
  SlotDealer::Current().Answer(player, request, answer);
  if (player.account.goldBank == bank) return;
  auto notice = std::make_shared<Slot_GoldSavingBank_Ntf>();
  Kavrin::GoldSavingUserData& user = notice->goldSavingUserData.emplace_back();
  user.playerId = player.account.pid;
  user.currentGold = player.account.goldBank;
  user.currentGoldFloat = player.account.goldBankFloat;
  user.limitGoldBank = 1'000'000;
  client.SendLater(0, notice);
}
// The rate is the reciprocal of the constant: 20 would give 0.05.
RULE(Slot_GoldSystemEventRate_Req) { answer.rate = 1.0 / kChipBankShare; }

}  // namespace client::practice
