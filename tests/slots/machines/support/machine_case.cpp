/*
 * Runs the tests that MACHINE_CASE generates for a machine. All styles of play go through
 * PlayEachRound, which takes the named rounds from the machine's description; the by-hand and
 * automatic runs then compare what the player met with the exceptions listed in the options. Soak
 * first gives odd answers and presses controls at random, then lets the dealer choose spin after
 * spin. A helper that returns false ends its caller.
 */
#include "slots/machines/support/machine_case.h"

#include <cstdlib>
#include <ctime>

#include "engine/text/format.h"
#include "environment.h"
#include "monkey.h"
#include "practice/slots/named_rounds.h"
#include "slots/host/slot_game_top_ui.h"
#include "slots/machines/support/odd_answers.h"

namespace slots {

namespace {

// ROUND=link plays that round alone.
bool PlayEachRound(MachinePlayer& player, PlayStyle style) {
  const char* only = std::getenv("ROUND");
  const client::practice::MachineDescription& description = player.Game().Machine();
  for (const std::string& name : description.RoundNames()) {
    const client::practice::NamedRound* round = description.FindRound(name);
    if (only && name != only) continue;
    if (style == PlayStyle::Leaving && (!round || !round->resumes)) continue;
    // What a machine forgets to reset shows only the second time.
    for (int times = style == PlayStyle::ByHand ? 2 : 1; times > 0; --times)
      if (!player.Play(name, style)) return false;
    if (style != PlayStyle::ByHand || (name != "lose" && name != "win")) continue;
    EXPECT_EQ(player.Game().LastSpin().earn > 0, name == "win") << "the round " << name;
  }
  // With ROUND set the result is false even after success, so the callers end without judging
  // states that the other rounds would have reached.
  return !only;
}

std::set<std::string> OwnStates(const SlotMachine& machine) {
  std::vector<std::string> names = machine.StateNames();
  std::set<std::string> own(names.begin(), names.end());
  Ref<SceneObject> plain = SceneObject::Create("Plain");
  plain->SetActive(false);
  for (const std::string& name : plain->AddComponent<SlotMachine>()->StateNames()) own.erase(name);
  plain->DestroyNow();
  return own;
}

// Own states that neither a losing nor a winning spin enters. Chance may lead into them without a
// named round, as when a collection becomes complete.
std::set<std::string> FeatureStates(MachinePlayer& player) {
  std::set<std::string> features = OwnStates(*player.Machine());
  // Play clears player.states at its start, so each pass removes what that one spin entered.
  for (const char* round : {"lose", "win"})
    if (player.Play(round))
      for (const std::string& state : player.states) features.erase(state);
  return features;
}

// Presses whatever the machine and its bar offer, in any state, and comes and goes.
void PressAnything(const MachineOptions& options, unsigned seed) {
  if (options.beforeSpin) return;  // among all the numbers of a board, chance hardly finds "play"
  MachinePlayer player(options, seed);
  std::mt19937 random(seed);
  client::practice::NamedRounds& rounds = client::practice::NamedRounds::Current();
  const std::vector<std::string> names = player.Game().Machine().RoundNames();
  auto isOfSlot = [](const client::ScreenSection&, const client::ScreenItem& item) {
    return item.name != "share" &&
           !item.control->object->GetComponentInParent<client::SlotGameTopUI>();
  };
  // The goal adds up over the visits: 8, 16, then 24 answers, so a visit that overshoots leaves
  // fewer for the next.
  int answers = 0;
  double next = 0;
  // PlayUntil calls this condition at each step, and the condition does the pressing. The pause
  // after a press is 0.05 to 2 seconds, from 1 to 40 times 0.05; until it is over the answers
  // aren't looked at either.
  auto hasPressedEnough = [&] {
    if (Clock::Real() < next) return false;
    next = Clock::Real() + 0.05 * (1 + random() % 40);
    if (!rounds.HasRequests()) EXPECT_TRUE(rounds.Request(names[random() % names.size()]));
    client::UseAnyControl(random, isOfSlot);
    return player.Game().Answers() >= answers;
  };
  for (int visit = 0; visit < 3; ++visit) {
    answers += 8;
    if (!player.Enter() || !player.PlayUntil(hasPressedEnough) || !player.Leave()) return;
  }
  rounds.ClearRequests();
  auto isIdle = [&] {
    return !player.Game().IsInRound() && player.Machine()->CurrentState == SlotMachineState::IDLE;
  };
  // Enter returns early if a feature is being restored, so the round left open has to be played to
  // idle before a win can be asked for.
  EXPECT_TRUE(player.Enter() && player.PlayUntil(isIdle) && player.Play("win"));
}

}  // namespace

void PlayRoundsByHand(const MachineOptions& options) {
  MachinePlayer player(options);
  player.app->OnProblem.Add([](LogLevel, const std::string& text) {
    EXPECT_EQ(text.find("out of range"), text.npos) << "a bound stops a sound answer: " << text;
  });
  if (!player.Enter() || !PlayEachRound(player, PlayStyle::ByHand)) return;
  std::set<std::string> own = OwnStates(*player.Machine());
  // The comparison works both ways: a state neither entered nor listed fails, and so does a listed
  // state that a round has entered.
  for (const std::string& state : own)
    EXPECT_NE(player.HasEntered(state), options.unreached.contains(state))
        << state << " must either be entered by a named round or be listed in .unreached";
  for (const auto& [state, reason] : options.unreached)
    EXPECT_TRUE(own.contains(state) && !reason.empty()) << state << " in .unreached";
}

void PlayRounds(const MachineOptions& options, PlayStyle style) {
  MachinePlayer player(options);
  if (!player.Enter() || !PlayEachRound(player, style) || style != PlayStyle::Automatic) return;
  // An entry must have been needed in these rounds; one for a state in which auto spin didn't ask
  // fails.
  for (const auto& [state, reason] : options.asksInAuto)
    EXPECT_TRUE(player.HasAskedInAuto(state) && !reason.empty()) << state << " in .asksInAuto";
}

void Soak(const MachineOptions& options) {
  PlayOddAnswers(options);
  std::optional<unsigned> wanted = EnvironmentNumber("SPINS");
  unsigned spins = wanted.value_or(4);
  // Without SPINS the run has 4 spins from seed 20. With SPINS and no SEED the seed is random, and
  // the trace shows it when a check fails.
  unsigned seed = EnvironmentNumber("SEED").value_or(wanted ? std::random_device()() : 20);
  SCOPED_TRACE(Format("SEED={0}", seed));
  PressAnything(options, seed);
  MachinePlayer player(options, seed);
  if (!player.Enter()) return;
  std::set<std::string> features = wanted ? FeatureStates(player) : std::set<std::string>();
  auto isFeature = [&](const std::string& state) { return features.contains(state); };
  // Pools and cached popups get their size from the rounds; that is no growth.
  if (wanted && !PlayEachRound(player, PlayStyle::ByHand)) return;

  size_t mostObjects[2] = {};  // in each half of the run
  unsigned plainSpins = 0;
  std::clock_t plainTime = 0;  // of the processor, so that other programs count less
  for (unsigned spin = 0; spin < spins; ++spin) {
    std::clock_t start = std::clock();
    if (!player.Play({}, spin % 2 == 0 ? PlayStyle::ByHand : PlayStyle::Skipping)) return;
    // With 5000 spins, 0 to 2499 count for the first half and the rest for the second. Growth up
    // to a tenth passes: after a peak of 1000 objects, 1100 is allowed.
    size_t& most = mostObjects[spin >= spins / 2];
    most = std::max(most, World::Current().ObjectCount());
    // Spins with a named round or a feature state are left out of both the time and the count, so
    // the speed is that of plain spins.
    if (!player.Game().RoundName().empty() || std::ranges::any_of(player.states, isFeature))
      continue;
    ++plainSpins;
    plainTime += std::clock() - start;
  }
  if (!wanted) return;
  EXPECT_LE(mostObjects[1], mostObjects[0] + mostObjects[0] / 10) << "objects pile up";
  std::cout << Format(
      "machine {0}: {1} spins, {2} rounds, {3:N0} plain spins a second, {4} -> {5} objects\n",
      options.id, spins, spins - plainSpins,
      plainSpins * double{CLOCKS_PER_SEC} / static_cast<double>(plainTime), mostObjects[0],
      mostObjects[1]);
}

}  // namespace slots
