/*
 * Plays rounds on the older machines and answers the client's four requests about them. An open
 * round lies in the player's own records: Start opens it or goes on with its free games, NoteStep
 * marks how far the client has shown it, and End takes it out and pays it. The count of collected
 * symbols lies in the dealer, is copied into a round when it opens and comes back when it ends.
 * Machines are listed from their descriptions at once, but built in full by Find.
 */
#include "practice/legacy/legacy_dealer.h"

#include "engine/io/crypto.h"
#include "engine/io/files.h"
#include "practice/missions/activity.h"
#include "practice/rules.h"
#include "practice/slots/more_posters.h"
#include "practice/slots/named_rounds.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/Slot_End_Req.h"
#include "protocol/Kavrin/Lobby/Slot_Init_Req.h"
#include "protocol/Kavrin/Lobby/Slot_Start_Req.h"
#include "protocol/Kavrin/Lobby/Slot_Step_Req.h"
#include "slots/legacy/hub/logic.h"
#include "slots/legacy/records/game_restore.h"

namespace client::practice {

using Kavrin::Lobby::Slot_End_Req;
using Kavrin::Lobby::Slot_Init_Req;
using Kavrin::Lobby::Slot_Start_Req;
using Kavrin::Lobby::Slot_Step_Req;

namespace {

std::string RoundKey(const Player& player, int64_t gameID) {
  return player.account.pid + "/" + std::to_string(gameID);
}

constexpr int kRefused = static_cast<int>(Kavrin::ErrorCode::ErrorCode_Slot_Start_Request);

std::string JackpotsOf(const Player& player, const LegacyMachine& machine) {
  return WriteRecord(
      machine.JackpotProgress(LegacyDealer::Current().Collected(player, machine.id)));
}

std::vector<Kavrin::Slot::Slot_Display> LegacyPosters() {
  std::vector<Kavrin::Slot::Slot_Display> posters;
  for (const auto& [id, listing] : LegacyDealer::Current().Machines())
    posters.push_back(listing.poster);
  return posters;
}
// Registers the function and not its result, so the descriptions are read when somebody asks for
// the posters.
[[maybe_unused]] const bool arePostersAdded = (PosterSources().push_back(LegacyPosters), true);

// Other steps tell how far one spin was shown. The chosen direction holds for the whole series, and
// a machine that saves little doesn't send it again.
bool LastsThroughFreeGames(std::string_view step) {
  legacy::SlotInfoGameRestore record;
  // A step that isn't Base64 is parsed as no bytes at all.
  record.ParseRestoreData(crypto::FromBase64(step).value_or(crypto::Bytes()));
  return record.restoreStep == legacy::SavedStep::kDragonFreeStart;
}

}  // namespace

LegacyDealer::LegacyDealer() {
  std::error_code none;  // without the folder there are no machines
  std::string folder = App::Current().options.contentFolder + "/slots/legacy";
  for (const auto& entry : std::filesystem::directory_iterator(folder, none)) {
    std::string path = (entry.path() / "practice.json5").string();
    std::optional<std::string> text = entry.is_directory() ? files::Read(path) : std::nullopt;
    if (!text) continue;
    // A deque doesn't move its elements when it grows, so the pointers that the listings keep into
    // these files stay valid.
    const ContentNode& description = files_.emplace_back(path, *std::move(text)).Outline();
    Listing listing{LegacyMachine::Poster(description), &description};
    if (int id = listing.poster.GID; !listings_.emplace(id, std::move(listing)).second)
      description.Fail("the machine is described twice");
  }
}

const LegacyMachine* LegacyDealer::Find(int64_t gameID) {
  auto listed = listings_.find(static_cast<int>(gameID));
  if (listed == listings_.end()) return nullptr;
  // Built at the first call and found at later ones; a map's elements stay in place, so the
  // pointer remains good. If the description is faulty, the constructor throws, nothing is stored,
  // and the next call tries again.
  return &machines_.try_emplace(listed->first, *listed->second.description).first->second;
}

// The pointer holds until End takes the round out.
auto LegacyDealer::Round(const Player& player, int64_t gameID) -> OpenRound* {
  auto& rounds = RecordOf<OpenRounds>(player);
  auto found = rounds.find(RoundKey(player, gameID));
  return found == rounds.end() ? nullptr : &found->second;
}

// A round asked for by name goes first. Otherwise the rounds are tried in the order of their
// names, so an earlier one lowers the chance of a later: of two with oneIn 4, the second comes in
// 3/4 * 1/4 = 3/16 of the cases. An empty answer leaves all spins to the strips.
std::vector<LegacyMachine::StatedSpin> LegacyDealer::ChooseRound(const LegacyMachine& machine) {
  if (std::optional<std::string> name = NamedRounds::Current().Take())
    if (auto named = machine.rounds.find(*name); named != machine.rounds.end())
      return named->second.spins;
  for (const auto& [name, round] : machine.rounds)
    if (round.oneIn > 0 && random() % round.oneIn == 0) return round.spins;
  return {};
}

std::optional<std::string> LegacyDealer::Start(Player& player, const LegacyMachine& machine,
                                               int64_t betPerLine, bool travelsUp) {
  OpenRound* round = Round(player, machine.id);
  // A free spin takes no bet and ignores the one in the request; it is played with the bet that
  // opened the round.
  const bool isFree = round && round->progress.freeGamesLeft > 0;
  if (!isFree) {
    // Paid before the balance is looked at, so its win can cover the new bet, and paid even if
    // that bet is then refused. It destroys the old round, so the pointer can't be used until it
    // is set again below.
    End(player, machine.id);  // one that the client has never ended
    if (std::ranges::count(machine.bets, betPerLine) == 0) return std::nullopt;
    const int64_t bet = betPerLine * machine.LineCount();
    if (BitsOf(player) < bet) return std::nullopt;
    PayForSpin(player, machine.id, bet);
    round = &RecordOf<OpenRounds>(player)[RoundKey(player, machine.id)];
    round->progress.betPerLine = static_cast<int>(betPerLine);
    round->progress.collected = Collected(player, machine.id);
    round->stated = ChooseRound(machine);
  }
  LegacyMachine::StatedSpin stated;
  // Counts from the paid spin, which is 0. Past the stated ones the spin stays empty and the
  // machine draws from its strips.
  if (size_t spin = round->spins++; spin < round->stated.size()) stated = round->stated[spin];
  round->progress.travelsUp = travelsUp;
  if (!LastsThroughFreeGames(round->step)) round->step.clear();
  // The spin that wins the free games is still a main one. Each free spin overwrites the record of
  // the one before.
  std::string& record = isFree ? round->freeRecord : round->mainRecord;
  return record = machine.Spin(stated, round->progress, random);
}

// Starts at 0 for a new pair of player and machine.
int& LegacyDealer::Collected(const Player& player, int64_t gameID) {
  return collected_[RoundKey(player, gameID)];
}

void LegacyDealer::NoteStep(const Player& player, int64_t gameID, std::string step) {
  if (OpenRound* round = Round(player, gameID)) round->step = std::move(step);
}

// The round is taken out before it is paid, so a second call finds nothing and pays nothing.
void LegacyDealer::End(Player& player, int64_t gameID) {
  auto round = RecordOf<OpenRounds>(player).extract(RoundKey(player, gameID));
  if (!round) return;
  const int64_t won = round.mapped().progress.won;
  AddBits(player, won);
  NoteSlotWin(player, won / 1000);
  Collected(player, gameID) = round.mapped().progress.collected;
}

RULE(Slot_Init_Req) {
  TellBits(player, answer);
  const LegacyMachine* machine = LegacyDealer::Current().Find(request.gameId);
  if (!machine) return void(answer.errorCode = kRefused);
  player.lastSlot = machine->id;
  std::vector<std::string> names;
  for (const auto& [name, round] : machine->rounds) names.push_back(name);
  NamedRounds::Current().Offer(std::move(names));
  answer.initData = machine->InitRecord();
  answer.jackpot_progress = JackpotsOf(player, *machine);
  answer.betPerLineIndex = 1;
  // With a round still open, the client gets the last records and its own last step to go on from.
  if (const auto* round = LegacyDealer::Current().Round(player, machine->id)) {
    answer.restoreMainData = round->mainRecord;
    answer.restoreFreeData = round->freeRecord;
    answer.restoreStepData = round->step;
  }
}

RULE(Slot_Start_Req) {
  LegacyDealer& dealer = LegacyDealer::Current();
  const LegacyMachine* machine = dealer.Find(request.gameId);
  // Only exactly these two numbers mean upwards; any other option, also none, means downwards.
  const bool travelsUp =
      request.gameOption == std::vector<int>{legacy::SlotGameOption::GOD_FREE_DIR, 1};
  if (auto record =
          machine ? dealer.Start(player, *machine, request.betPerLine, travelsUp) : std::nullopt)
    answer.mainData = *std::move(record);
  else
    answer.errorCode = kRefused;
  // Comes after the spin, so that the balance in the answer has the bet taken off.
  TellBits(player, answer);
}

RULE(Slot_Step_Req) { LegacyDealer::Current().NoteStep(player, request.gameId, request.stepData); }

RULE(Slot_End_Req) {
  LegacyDealer& dealer = LegacyDealer::Current();
  // Ends the round first, because the jackpot progress and the balance below have to include it.
  dealer.End(player, request.gameId);
  if (const LegacyMachine* machine = dealer.Find(request.gameId))
    answer.jackpot_progress = JackpotsOf(player, *machine);
  TellBits(player, answer);
}

}  // namespace client::practice
