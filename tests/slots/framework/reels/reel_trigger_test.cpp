/*
 * Lets a machine spin and checks the components that react to its reels: triggers by column and
 * mode, sounds for landed symbols, slower landings and shaking decorations. Each test attaches its
 * component, writes what it hears to a string or counts it, enters the machine and spins with a
 * fixed answer. Answers list the symbols row by row from the top, five to a row, so the reel of a
 * symbol is its place in the row.
 */
#include <gmock/gmock.h>

#include "engine/text/format.h"
#include "slots/framework/foundation/sound/sound_player.h"
#include "slots/framework/reels/reel_sound_player.h"
#include "slots/framework/reels/reel_speed_controller.h"
#include "slots/framework/reels/reel_state_condition_trigger.h"
#include "slots/framework/reels/reel_triggers.h"
#include "slots/framework/reels/vertical_reel_wiggle.h"
#include "slots/slot_rig.h"

namespace slots {
namespace {

const char* const kAnswer = R"({"syms":[1,1,1,1,1, 2,2,2,2,2, 3,3,3,3,3]})";

TEST(ReelTriggerTest, ConditionsByColumnAndMode) {
  SlotRig<> rig;
  auto trigger = rig->object->AddComponent<ReelStateConditionTrigger>();
  trigger->reelGroup = rig->reelGroup;
  trigger->slotMachine = rig.machine;
  std::string heard;
  // Called for each reel, whether a condition fits or not, and before the events of the
  // conditions: hence "2 any ".
  trigger->OnReelStateMatched.Add([&](int column) { heard += std::to_string(column) + " "; });
  // The second condition names no mode and fits in all those tried here, so in Free both fire on
  // reel 2, in the order of the list.
  trigger->conditions = {{.reelIndex = 2, .reelMode = ReelMode::Free}, {.reelIndex = 2}};
  trigger->conditions[0].OnFit.Add([&] { heard += "free "; });
  trigger->conditions[1].OnFit.Add([&] { heard += "any "; });
  rig.Enter();
  auto spin = [&] {
    heard.clear();
    rig.Spin(kAnswer);
    return heard;
  };
  EXPECT_EQ(spin(), "0 1 2 any 3 4 ");
  rig->OnChangeReelMode(ReelMode::Free);
  EXPECT_EQ(spin(), "0 1 2 free any 3 4 ");
  trigger->Deactive();
  EXPECT_EQ(spin(), "");
}

TEST(ReelTriggerTest, ModesMatchOrNot) {
  SlotRig<> rig;
  auto object = SceneObject::Create("Trigger", rig->object);
  object->SetActive(false);
  auto trigger = object->AddComponent<ReelModeMatchTrigger>();
  std::string heard;
  trigger->regularMatchInfo.matchEvent.Add([&](bool on) { heard += on ? "regular " : "other "; });
  // With this type the result goes to two separate events, where the info above has one event with
  // a flag.
  trigger->respinRegularMatchInfo.eventType = ReelModeMatchTrigger::EventType::Type2;
  trigger->respinRegularMatchInfo.successEvent.Add([&] { heard += "respin "; });
  trigger->respinRegularMatchInfo.failureEvent.Add([&] { heard += "none "; });
  rig.Enter();
  // Switching it on reports the current mode at once, which is the "regular none " before the
  // first bar.
  object->SetActive(true);
  for (bool respins : {false, true}) {
    heard += "| ";
    // With respins off, the three changes of mode make only two reports. With them on, each change
    // makes one, and the first includes "respin".
    trigger->regularRespinEnable = respins;
    for (ReelMode mode : {ReelMode::RespinOnRegular, ReelMode::Free, ReelMode::Regular})
      rig->OnChangeReelMode(mode);
  }
  EXPECT_EQ(heard,
            "regular none | other none regular none | other respin other none regular none ");
}

class TestSound : public SoundPlayer {
  COMPONENT(TestSound, SoundPlayer)
 public:
  // Play writes through this pointer, so it has to be set before the machine spins.
  std::string* heard = nullptr;
  void Play() override { *heard += object->name + " "; }
};
FIELDS(TestSound)

TEST(ReelTriggerTest, LandedSymbolsSound) {
  SlotRig<> rig;
  std::string heard;
  auto sound = [&](const char* name) {
    auto made = SceneObject::Create(name, rig->object)->AddComponent<TestSound>();
    made->heard = &heard;
    return made;
  };
  using Player = ReelSoundPlayer;
  auto object = SceneObject::Create("Sounds", rig->object);
  object->SetActive(false);
  auto player = object->AddComponent<Player>();
  // The sounds then follow the landed symbols alone and need no ReelEffect on the machine.
  player->useReelEffect = false;
  player->symbolID = {"5"};
  player->soundBySymbols = {{"2", sound("two")}, {"5", sound("five")}};
  player->soundBySymbolCount = {{1, sound("first")}, {2, sound("second")}};
  player->soundByReelIndexes = {{4, sound("last")}};
  object->SetActive(true);
  rig.Enter();
  auto spin = [&](Player::SoundTriggerType type) {
    player->soundTriggerType = type;
    heard.clear();
    // Reels 0, 2 and 4 show 5, 4, 3 from the top and reels 1 and 3 show 1, 2, 3, so by symbol the
    // sounds alternate between five and two.
    rig.Spin(R"({"syms":[5,1,5,1,5, 4,2,4,2,4, 3,3,3,3,3]})");
    return heard;
  };
  using enum Player::SoundTriggerType;
  EXPECT_EQ(spin(None), "");
  EXPECT_EQ(spin(Symbol), "five two five two five ");
  // Three reels bring a 5 but only two counts have a sound, so the third is silent. The second
  // spin gives the same, as the count starts anew.
  EXPECT_EQ(spin(SymbolCount), "first second ");
  EXPECT_EQ(spin(SymbolCount), "first second ");
  EXPECT_EQ(spin(ReelIndex), "last ");
  // The 4 silences its whole reel, although a 5 lies there too, and only the two reels with a 2
  // are left.
  player->exceptionSymbols = {"4"};
  EXPECT_EQ(spin(Symbol), "two two ");
}

// The landing of a reel that has the target takes longer than that of the others.
TEST(ReelTriggerTest, TargetsLandInSlowMotion) {
  for (ReelState state : {ReelState::Slowdown, ReelState::Bounce, ReelState::Nudge}) {
    SCOPED_TRACE(EnumName(state));
    SlotRig<> rig;
    std::map<int, double> begin, took;
    rig->reelGroup->OnStateStart.Add([&](int column, ReelState entered, Ref<BaseReel>) {
      if (entered == state) begin[column] = Clock::Game();
    });
    rig->reelGroup->OnStateEnd.Add([&](int column, ReelState left, Ref<BaseReel>) {
      if (left == state) took[column] = Clock::Game() - begin[column];
    });
    int started = 0, ended = 0;
    for (int column = 0; column < 5; ++column) {
      auto slow = rig->reelGroup->GetReel(column)->object->AddComponent<ReelSpeedController>();
      slow->reelState = state;
      slow->targetSymbolID = "5";
      slow->timeRate = 0.5f;
      slow->OnChangeSpeedStart.Add([&](Ref<BaseReel>) { ++started; });
      slow->OnChangeSpeedEnd.Add([&] { ++ended; });
    }
    rig.Enter();
    rig->OnReelGroupStopSpin.Add([&] {
      // A reel enters Nudge only if its stop asks for one. For the other states the answer stays
      // as it is.
      if (state != ReelState::Nudge) return;
      for (int column = 0; column < 5; ++column) {
        // This is a copy, so it must be written back. That happens before the reels use their
        // stops, as this event comes ahead of their landing.
        ReelStopInfo info = rig->Info->SpinResult.GetStopInfo(column);
        info.nudgeCount = 1;
        rig->Info->SpinResult.SetStopInfo(info);
      }
    });
    // Only reel 2 has the target 5, so of the five controllers only one may start and end.
    rig.Spin(R"({"syms":[1,1,4,1,1, 2,2,5,2,2, 3,3,6,3,3]})");
    EXPECT_EQ(started, 1);
    EXPECT_EQ(ended, 1);
    // Half the speed would double the time of the state. The check asks for 1.3 times, which
    // leaves room for the length of the steps.
    EXPECT_GT(took[2], took[1] * 1.3);
    // The controller must give the reel back its normal speed, or later spins would be slow too.
    EXPECT_EQ(rig->reelGroup->GetReel(2)->timeRate, 1);
    // Read from the bottom up: 6, 5, 4 are the three cells, with one neighbour at each end. The
    // slower landing must not change where the reel stops.
    EXPECT_EQ(Ids(*rig->reelGroup->GetReel(2)), "16543");
  }
}

TEST(ReelTriggerTest, DecorationsShakeWithTheReel) {
  SlotRig<> rig;
  Ref<BaseReel> reel = rig->reelGroup->GetReel(0);
  auto lamp = SceneObject::Create("Lamp", rig->object);
  lamp->SetLocalPosition({7, 8});
  auto wiggle = reel->object->AddComponent<VerticalReelWiggle>();
  wiggle->targetObjects = {lamp};
  wiggle->amplitude = 100;
  rig.Enter();
  // The answer is queued and the spin started by hand, because rig.Spin would run through it
  // without a chance to look at the lamp after each step.
  rig.answers = {kAnswer};
  rig->StartSpin();
  // Both begin at the lamp's own x, so the difference is the full width of its movement.
  float left = 7, right = 7;
  while (rig->CurrentState != "SpinEndState") {
    rig.app.Step();
    left = std::min(left, lamp->LocalPosition().x);
    right = std::max(right, lamp->LocalPosition().x);
  }
  // It must shake visibly but within bounds, and sideways only: y keeps its 8.
  EXPECT_GT(right - left, 1);
  EXPECT_LT(right - left, 25);
  EXPECT_EQ(lamp->LocalPosition().y, 8);
}

}  // namespace
}  // namespace slots
