/*
 * Reads the stated description of a slot machine into typed values, in two stages. MachineListing
 * checks the keys and takes the general values; MachineDescription builds on it and reads kept
 * values, reel sets and rounds from the same statement. Both stages keep pointers into that
 * statement, which must therefore outlive them.
 */
#include "practice/slots/machine_description.h"

namespace client::practice {

namespace {

KeptValues ReadKept(const ContentNode* stated) {
  KeptValues values;
  if (stated)
    for (const ContentNode& value : *stated) values.emplace(value.key, ReadNumbers(value));
  return values;
}

NamedRound ReadRound(const ContentNode& stated) {
  // A round is either a bare list of steps or an object that has them under "steps" beside its
  // options. steps points to the list in both cases.
  NamedRound round{.name = std::string(stated.key), .stated = &stated, .steps = &stated};
  if (!stated.IsList()) {
    CheckKeys(stated, {"steps", "weight", "resumes", "spin", "freeSpin", "linkSpin", "respinSpin"});
    round.steps = &Required(stated, "steps");
    Overlay(stated.Find("weight"), round.weight, {});
    Overlay(stated.Find("resumes"), round.resumes, {});
  }
  if (!round.steps->IsList() || round.steps->Count() == 0) round.steps->Fail("must list steps");
  return round;
}

}  // namespace

MachineListing::MachineListing(const ContentNode& statement) : stated(&statement) {
  CheckKeys(statement,
            {"id",      "name",     "badge",    "category",    "portrait", "grid",       "grids",
             "symbols", "wilds",    "strips",   "sendsStrips", "lines",    "lines2",     "reelSets",
             "bets",    "jackpots", "kept",     "keptPerBet",  "enter",    "bet",        "buy",
             "spin",    "freeSpin", "linkSpin", "respinSpin",  "rounds",   "roundEvery", "rules"});
  auto read = [&](std::string_view key, auto& value) { Overlay(statement.Find(key), value, {}); };
  id = static_cast<int>(Required(statement, "id").Integer());
  name = Required(statement, "name").Text();
  read("badge", badge);
  read("category", category);
  read("portrait", isPortrait);
  read("bets", bets);
  read("jackpots", jackpots);
  if (bets.empty()) statement.Fail("needs bets");
  // Read here just to count the lines and then dropped; the lasting reels are built by
  // MachineDescription.
  ReelLayout layout;
  layout.Read(statement, true);
  lineCount = static_cast<int>(layout.lines.size());
}

MachineDescription::MachineDescription(const MachineListing& listing) : MachineListing(listing) {
  const ContentNode& statement = *stated;
  Overlay(statement.Find("roundEvery"), roundEvery, {});
  Overlay(statement.Find("rules"), rules, {});
  kept = ReadKept(statement.Find("kept"));
  keptPerBet = ReadKept(statement.Find("keptPerBet"));

  // The base reels must be in place first, because every further set is built on top of them.
  reelSets.emplace(kBaseReels, ReelSet(statement, nullptr));
  if (const ContentNode* sets = statement.Find("reelSets")) {
    for (const ContentNode& set : *sets) {
      CheckKeys(set, {"grid", "grids", "symbols", "wilds", "strips", "sendsStrips", "lines"});
      reelSets.emplace(set.key, ReelSet(set, &BaseReels()));
    }
  }
  if (const ContentNode* all = statement.Find("rounds"))
    for (const ContentNode& round : *all) rounds.push_back(ReadRound(round));
}

// Gives null for an unknown name. The pointer leads into rounds and is good only while that list
// does not change.
const NamedRound* MachineDescription::FindRound(std::string_view roundName) const {
  auto found = std::ranges::find(rounds, roundName, &NamedRound::name);
  return found == rounds.end() ? nullptr : &*found;
}

std::vector<std::string> MachineDescription::RoundNames() const {
  // These two come first even if the machine states no such rounds, and a stated round with either
  // name is not listed again.
  std::vector<std::string> names = {"lose", "win"};
  for (const NamedRound& round : rounds)
    if (std::ranges::count(names, round.name) == 0) names.push_back(round.name);
  return names;
}

}  // namespace client::practice
