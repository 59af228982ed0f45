/*
 * Plays visits to a slot machine in which the operator's answers are damaged on their way to the
 * client. PlayOddAnswers picks the seed and the number of visits; each visit lets the practice
 * dealer answer first, may then remove the strips, and passes the answer through a Spoiler. The
 * choice of rounds and play styles draws on the same random numbers as the damage, so an added,
 * dropped or moved roll changes all that follows for a seed. A visit ends after its rounds or with
 * the first round that does not come to rest. An error box is an accepted end if confirming it
 * unloads the game; other failures are collected and reported with the seed.
 */
#include "slots/machines/support/odd_answers.h"

#include <gtest/gtest-spi.h>

#include "engine/text/json.h"
#include "environment.h"
#include "protocol/Kavrin/Lobby/Slot_S2_Ans.h"
#include "protocol/Kavrin/Lobby/Slot_S2_Req.h"
#include "slots/framework/ui/bottom_ui.h"
#include "slots/host/slot_game_process.h"

namespace slots {

namespace {

using Kavrin::Lobby::Slot_S2_Ans;
using Kavrin::Lobby::Slot_S2_Req;

// Spoils the extras of some of the answers.
class Spoiler {
 public:
  explicit Spoiler(unsigned seed) : random_(seed) {}

  // The sides are a divisor and must be above 0, so callers check for an empty list first or add
  // 1.
  size_t Roll(size_t sides) { return random_() % sides; }

  void Spoil(Slot_S2_Ans& answer, bool endsRound) {
    // A sound answer that ends a round is spoiled without a roll, so a finished round meets damage
    // at least once. Other answers are spoiled once in oneIn_ times; with 1 the roll is always 0
    // and none is spared.
    if (answer.errorCode != 0 || (!endsRound && Roll(oneIn_) != 0)) return;
    Json envelope = Json::Parse(answer.response);
    Json data = envelope["data"];
    auto extras = ReadRecord<std::vector<int64_t>>(data["extras"]);
    Spoil(extras);
    data.Set("extras", Json::Array({extras.begin(), extras.end()}));
    answer.response = envelope.Set("data", data).Write();
    // Printed at once, since a sanitizer ends the program.
    std::cout << "  " << answer.req << ": " << data["extras"].Write() << std::endl;
  }

 private:
  void Spoil(std::vector<int64_t>& extras) {
    if (extras.empty()) return;
    // Rolls 0 to 3 each have a shape of their own, while 4 to 7 share the default, so half of the
    // damage keeps the length and changes single numbers.
    switch (Roll(8)) {
      // The new length is below the old one, so at least one extra is lost and possibly all.
      case 0: return extras.resize(Roll(extras.size()));
      case 1: return extras.resize(extras.size() + 1 + Roll(8), OddNumber(extras.back()));
      case 2: return (void)extras.erase(extras.begin() + Roll(extras.size()));
      case 3: {  // a whole board, or one member of each group
        const int64_t odd = OddNumber(0);
        // With 15 extras, a start at 2 and a step of 5 the places 2, 7 and 12 are overwritten. At
        // most ten are changed.
        for (size_t at = Roll(extras.size()), step = 1 + Roll(6), left = 10;
             at < extras.size() && left > 0; at += step, --left)
          extras[at] = odd;
        return;
      }
      default:
        // Ten extras give one to six changes. A place may be drawn twice, and its second number is
        // then made from the first odd one.
        for (size_t count = 1 + Roll(1 + extras.size() / 2); count > 0; --count) {
          int64_t& number = extras[Roll(extras.size())];
          number = OddNumber(number);
        }
    }
  }

  // The large ones just pass the bounds on an extra and on Extras::Int.
  int64_t OddNumber(int64_t sound) {
    constexpr int64_t kLarge = 100'000'000'000'000'000, kLargeInt = 2'000'000'000;
    // Flipping the lowest bit turns 6 into 7 and 7 into 6, a neighbour that may still look valid.
    const int64_t near[] = {0, 1, -1, -2, sound ^ 1, sound / 2, 7, 40, 1000};
    const int64_t extreme[] = {INT32_MAX, INT32_MIN, kLargeInt, -kLargeInt,
                               kLarge,    -kLarge,   INT64_MAX, INT64_MIN};
    return Roll(2) == 0 ? near[Roll(std::size(near))] : extreme[Roll(std::size(extreme))];
  }

  // Must stay above oneIn_, whose initial value is already drawn from it; members are initialized
  // in the order of declaration.
  std::mt19937 random_;
  size_t oneIn_ = 1 + Roll(3);  // sound answers between the others lead deeper into a feature
};

Ref<client::PopupCommonMsg> ErrorBox() {
  return World::Current().FindComponent<client::PopupCommonMsg>();
}

// Returns false if the visit is over.
bool PlayOddRound(MachinePlayer& player, Spoiler& spoiler) {
  const client::practice::MachineDescription& machine = player.Game().Machine();
  std::vector<std::string> rounds = machine.RoundNames();
  if (rounds.size() > 2) std::erase(rounds, "lose");
  const std::string round = rounds[spoiler.Roll(rounds.size())];
  const client::practice::NamedRound* stated = machine.FindRound(round);
  PlayStyle style = spoiler.Roll(2) == 0 ? PlayStyle::ByHand : PlayStyle::Skipping;
  if (stated && stated->resumes && spoiler.Roll(4) == 0) style = PlayStyle::Leaving;
  std::cout << " round " << round << std::endl;

  if (spoiler.Roll(3) == 0 && engine::Press(player.Machine()->MachineUI->maxBetButton))
    player.app.Run(1);
  // Counted before the round begins. Without it the idle state left from the round before would
  // end the wait at once.
  const int answers = player.Game().Answers();
  player.Begin(round, style);
  auto isOver = [&] {
    // The search for the box runs on every 30th frame; the return below looks once more, so a box
    // between two searches still ends the visit.
    if (Clock::Frame() % 30 == 0 && ErrorBox()) return true;
    return player.Game().Answers() > answers && !player.Game().IsInRound() &&
           !player.states.empty() && player.states.back() == SlotMachineState::IDLE;
  };
  return player.PlayUntil(isOver) && !ErrorBox();
}

// An operator may leave the strips to the machine.
void TakeStrips(Slot_S2_Ans& answer) {
  Json envelope = Json::Parse(answer.response);
  Json data = envelope["data"];
  data.Remove("reels");
  answer.response = envelope.Set("data", data).Write();
}

void PlayOddVisit(MachineOptions options, unsigned seed, int rounds, bool hasStrips) {
  options.isSpoiled = true;
  std::cout << "SEED=" << seed << std::endl;
  Spoiler spoiler(seed);
  Object listener;
  MachinePlayer player(options, seed);
  player.app->OnProblem.Add(&listener, [&](LogLevel, const std::string& text) {
    if (player.app.TookError("")) std::cout << "  error: " << text << std::endl;
  });
  player.app.op.On<Slot_S2_Req>([&](client::practice::Session& client, const Slot_S2_Req& request) {
    Slot_S2_Ans answer;
    client::practice::SlotDealer::Current().Answer(*client.player, request, answer);
    if (!hasStrips && request.req == "enter") TakeStrips(answer);
    // The argument is worked out after the dealer has answered, so IsInRound tells whether this
    // spin has closed the round.
    spoiler.Spoil(answer, request.req == "spin" && !player.Game().IsInRound());
    client.Send(answer);
  });

  // The player takes the error box for a failure when it shows while he enters.
  testing::TestPartResultArray failures;
  {
    // Keeps failures from the real report until its scope ends. The checks below have to stay
    // outside, or they would be collected as well.
    testing::ScopedFakeTestPartResultReporter collect(&failures);
    if (player.Enter())
      while (rounds-- > 0 && PlayOddRound(player, spoiler)) continue;
  }
  if (ErrorBox()) {
    std::cout << "  box: " << player.app.Shown() << std::endl;
    player.app.Press(player.app.Message()->btnConfirm);
    EXPECT_TRUE(player.app.Until([] { return !client::SlotGameProcess::Instance().IsLoaded; }));
  } else if (failures.size() > 0) {
    ADD_FAILURE() << "SEED=" << seed << ": " << failures.GetTestPartResult(0).message();
  }
}

}  // namespace

void PlayOddAnswers(const MachineOptions& options) {
  std::optional<unsigned> wanted = EnvironmentNumber("ODD");
  // Without ODD the machine's id is the seed, which makes an ordinary run repeatable. ODD=3 with
  // SEED=50 plays the seeds 50, 51 and 52 with four rounds each, the first and the last without
  // strips.
  unsigned seed = EnvironmentNumber("SEED").value_or(wanted ? std::random_device()() : options.id);
  for (unsigned visit = 0; visit < wanted.value_or(1); ++visit)
    PlayOddVisit(options, seed + visit, wanted ? 4 : 1, visit % 2 == 1);
}

}  // namespace slots
